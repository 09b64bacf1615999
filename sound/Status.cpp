#include "sound/Status.h"

#include <array>

#include "platform/Text.h"
#include "sound/channels/WaveChannel.h"
#include "sound/devices/WaveDevice.h"

namespace sound {

namespace {

using TStatusRow = std::vector<std::string>;

RStatusColumn Figure(const char* heading) {
  return {heading, true};
}

// For the protocol's kinds, which count from 1.
std::string NameKind(auto kind, const std::vector<std::string>& names) {
  const auto index = static_cast<std::size_t>(kind) - 1;
  return index < names.size() ? names[index] : "?";
}

std::string Grouped(auto number) {
  std::string text = std::to_string(number);
  for (auto at = std::ssize(text) - 3; at > 0; at -= 3) text.insert(static_cast<std::size_t>(at), ",");
  return text;
}

std::string NameFormat(const RWaveFormat& format) {
  return format.IsPlayable() ? DescribeWaveFormat(format) : "Undefined";
}

void AddMeasure(TStatusRow& row, const RMeasure& measure) {
  const double average = static_cast<double>(measure.Total) / static_cast<double>(measure.Count);
  row.insert(row.end(),
             {Grouped(measure.Total), measure.Count > 0 ? WithOneDecimal(average) : "", Grouped(measure.Max)});
}

RStatusSection MakeSection(std::string title, std::vector<RStatusTable> tables) {
  std::erase_if(tables, [](const RStatusTable& table) { return table.Rows.empty(); });
  return {std::move(title), std::move(tables)};
}

RStatusSection DescribeSources(const TQNSSourceCollection& sources) {
  RStatusTable table{{Figure("Source"), {"Kind"}, Figure("Users"), Figure("Bytes"), {"Name"}}};
  for (const auto& [id, source] : sources) {
    table.Rows.push_back({Grouped(id),
                          NameKind(source->GetKind(), {"Wave Group", "Wave Directory", "VAX", "Midi Directory"}),
                          Grouped(sources.GetUseCount(id) + source->CountAcquisitions()), Grouped(source->MemorySize()),
                          source->GetName()});
  }
  return MakeSection("MEDIA DATA SOURCES", {table});
}

std::string NameOutputState(const RMediaStatus& status) {
  constexpr std::array names = {"CLOSED", "IDLE", "PLAY"};
  const std::string error = " [" + std::to_string(static_cast<int>(status.Error)) + "]";
  return names[static_cast<std::size_t>(status.State)] + (status.Error == TDeviceError::None ? "" : error);
}

RStatusSection DescribeDevices(const TQNSDeviceCollection& devices) {
  RStatusTable table{{Figure("Device"),
                      {"Kind"},
                      {"Mode"},
                      {"Sharing"},
                      Figure("Users"),
                      {"State"},
                      Figure("Patches"),
                      Figure("Clock"),
                      Figure("Position"),
                      Figure("Mixing ms"),
                      Figure("Average"),
                      Figure("Most"),
                      {"Format"}}};
  RStatusTable patches{
      {Figure("Device"), {"Output"}, {"Production.channel"}, Figure("Serving ms"), Figure("Average"), Figure("Most")}};
  for (const auto& [id, device] : devices) {
    const std::size_t before = patches.Rows.size();
    for (const auto& [ids, patch] : device->GetPatches()) {
      for (const char letter : patch.Letters) {
        const std::string channel = std::to_string(ids.first) + "." + std::to_string(ids.second) + "." + letter;
        AddMeasure(patches.Rows.emplace_back(TStatusRow{Grouped(id), {letter}, channel}), patch.RequestTime);
      }
    }
    TStatusRow& row = table.Rows.emplace_back(
        TStatusRow{Grouped(id), NameKind(device->GetKind(), {"WV", "MD"}), NameKind(device->GetMode(), {"CO", "BL"}),
                   NameKind(device->GetSharing(), {"MULT", "SNGL", "EXCL(0)"}), Grouped(devices.GetUseCount(id)),
                   NameOutputState(device->GetStatus()), Grouped(patches.Rows.size() - before),
                   FormatClock(device->GetClock()), Grouped(device->GetPosition())});
    if (const auto* wave = dynamic_cast<const TQNSDeviceWAVE*>(device.get())) {
      AddMeasure(row, wave->GetRefillTime());
      row.push_back(NameFormat(wave->GetFormat()));
    }
  }
  return MakeSection("DEVICES", {table, patches});
}

TStatusRow DescribeQueue(int channel, const std::string& name, const auto& queue) {
  TStatusRow row{Grouped(channel), name, Grouped(queue.GetCount())};
  if (const auto* head = queue.Head()) {
    row.insert(row.end(), {Grouped(head->At), head->IsOpen() ? "OPEN" : Grouped(head->Duration), head->Describe()});
  }
  return row;
}

void AddQueues(std::vector<TStatusRow>& rows, int id, const TLCHAudio& channel) {
  const auto& commands = channel.GetCommands();
  const std::string master = WithOneDecimal(AmplitudeToDecibels(channel.GetMaster()));
  rows.push_back({Grouped(id), "Ntfy", Grouped(channel.CountPendingNotices())});
  rows.push_back(DescribeQueue(id, "MsgQ", channel.GetMessages()));
  rows.push_back(
      {Grouped(id), "CmdQ", Grouped(commands.size()), "", "", commands.empty() ? "" : commands.front()->Describe()});
  rows.push_back(DescribeQueue(id, "VolQ(" + master + ")", channel.GetVolumes()));
}

RStatusSection DescribeProduction(int number, const TProduction& production) {
  RStatusTable channels{{Figure("Channel"),
                         {"Kind"},
                         Figure("Sources"),
                         Figure("Clock"),
                         Figure("Position"),
                         Figure("Gaps"),
                         Figure("Average"),
                         Figure("Most"),
                         {"Format"}}};
  RStatusTable sources{{Figure("Channel"), Figure("Source"), Figure("Buffered"), {"Name"}}};
  RStatusTable queues{{Figure("Channel"), {"Queue"}, Figure("Count"), Figure("First at"), Figure("Length"), {"First"}}};
  for (const auto& [id, channel] : production.GetChannels()) {
    TStatusRow& row = channels.Rows.emplace_back(TStatusRow{
        Grouped(id), NameKind(channel->GetKind(), {"MESSAGES", "STATE", "MIDI"}), Grouped(channel->GetSources().size()),
        FormatClock(channel->GetClock()), Grouped(channel->GetPosition())});
    if (const auto* wave = dynamic_cast<const TLCHAudioWAVE*>(channel.get())) {
      AddMeasure(row, wave->GetGaps());
      row.push_back(NameFormat(wave->GetFormat()));
    }
    for (const auto& [attached, source] : channel->GetSources()) {
      sources.Rows.push_back(
          {Grouped(id), std::to_string(attached), Grouped(source.Buffered.size()), source.Source->GetName()});
    }
    AddQueues(queues.Rows, id, *channel);
  }
  const std::string name = production.GetName().empty() ? "" : ": " + platform::ToUtf8(production.GetName());
  return MakeSection("Production " + std::to_string(number) + name, {channels, sources, queues});
}

}  // namespace

std::vector<RStatusSection> DescribeEngine(const TSoundEngine& engine) {
  std::vector<RStatusSection> sections{DescribeSources(engine.GetSources()), DescribeDevices(engine.GetDevices())};
  for (const auto& [id, production] : engine.GetProductions()) sections.push_back(DescribeProduction(id, *production));
  return sections;
}

}  // namespace sound
