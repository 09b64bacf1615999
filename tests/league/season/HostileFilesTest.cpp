#include <gmock/gmock.h>
#include <zlib.h>

#include "league/season/transfer/EntryNames.h"
#include "tests/league/season/LeagueHome.h"

namespace season {
namespace {

using platform::TBytes;
using storage::TOrganizationId;
using enum TTransferKind;
using enum TEntryType;

// A sound container is damaged: its entries before it is encoded, or its last entry afterwards.
struct RDamage {
  tCompressedFile Container;
  std::function<void(REntryHeader&, TBytes& stream)> Last;
  std::function<void(TBytes&)> Whole;

  TOrganizationId GetId() const { return Container.Entries.front().Organization; }

  void Add(TEntryType type, std::string name, TBytes content = {1, 2, 3}) {
    Container.Entries.push_back({GetId(), type, std::move(name), std::move(content)});
  }

  // It becomes the last one.
  RContainerEntry& Take(std::string_view form) {
    auto& entries = Container.Entries;
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return HasForm(entry.Name, form); });
    if (found == entries.end()) throw std::logic_error("There is no " + std::string(form));
    std::rotate(found, found + 1, entries.end());
    return entries.back();
  }

  void Halve(std::string_view form) {
    TBytes& content = Take(form).Content;
    content.resize(content.size() / 2);
  }

  // As when a download breaks off.
  void EndAfter(std::string_view form) {
    auto& entries = Container.Entries;
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return HasForm(entry.Name, form); });
    entries.erase(std::next(found), entries.end());
  }

  void ChangeRecord(const std::function<void(RLeagueFileHeader&)>& change) {
    TBytes& bytes = Container.Entries.front().Content;
    auto record = storage::ReadRecord<RLeagueFileHeader>(bytes);
    change(record);
    storage::WriteRecord(record, bytes);
  }

  void SetDisk(const std::string& name) {
    Container.Disk = name;
    if (Container.Kind != Franchise) ChangeRecord([&](auto& record) { record.Disk = name; });
  }

  TBytes Encode() const {
    TBytes bytes = EncodeContainer(Container);
    if (Last) {
      tCompressedFile before = Container;
      before.Entries.pop_back();
      const auto start = bytes.begin() + std::ssize(EncodeContainer(before));
      auto header = storage::ReadRecord<REntryHeader>({start, bytes.end()});
      TBytes stream(start + REntryHeader::Size, bytes.end());
      Last(header, stream);
      bytes.erase(start, bytes.end());
      std::ranges::copy(storage::ToRecordBytes(header), std::back_inserter(bytes));
      std::ranges::copy(stream, std::back_inserter(bytes));
    }
    if (Whole) Whole(bytes);
    return bytes;
  }
};

struct RCase {
  const char* Name;
  std::function<void(RDamage&)> Damage;
  enum { All, LeagueFiles, FranchiseFiles } For = All;
};

std::function<void(RDamage&)> InHeader(std::function<void(REntryHeader&)> change) {
  return [=](RDamage& file) { file.Last = [=](REntryHeader& header, TBytes&) { change(header); }; };
}

std::function<void(RDamage&)> InStream(std::function<void(TBytes&)> change) {
  return [=](RDamage& file) { file.Last = [=](REntryHeader&, TBytes& stream) { change(stream); }; };
}

std::function<void(RDamage&)> Named(std::string stem, std::string extension) {
  return InHeader([=](REntryHeader& header) {
    header.Stem = stem;
    header.Extension = extension;
  });
}

constexpr int Gigabyte = 1 << 30, TwoGigabytes = std::numeric_limits<int>::max();

// A flushed block of zeros can be repeated.
std::function<void(RDamage&)> AGigabyteOfZeros(int declared) {
  return [=](RDamage& file) {
    file.Last = [=](REntryHeader& header, TBytes& stream) {
      TBytes zeros(1 << 20), block(1 << 14);
      z_stream deflater{.next_in = zeros.data(), .avail_in = 1 << 20, .next_out = block.data(), .avail_out = 1 << 14};
      deflateInit(&deflater, Z_BEST_COMPRESSION);
      deflate(&deflater, Z_FULL_FLUSH);
      block.resize(deflater.total_out);
      deflateEnd(&deflater);
      stream = block;
      for (int i = 1; i < 1024; ++i) stream.insert(stream.end(), block.begin() + 2, block.end());
      header.DataSize = declared;
      header.CompressedSize = static_cast<int>(stream.size());
    };
  };
}

const RCase Cases[] = {
    {"empty file", [](RDamage& f) { f.Container.Entries.clear(); }},
    {"cut in a stream", InStream([](TBytes& s) { s.resize(s.size() / 2); })},
    {"cut in a header", InStream([](TBytes& s) { s.resize(s.size() + 20); })},
    {"bit flipped", InStream([](TBytes& s) { s[s.size() / 2] ^= 4; })},
    {"not zlib", InStream([](TBytes& s) { std::ranges::fill(s, 'x'); })},
    {"bytes behind the stream",
     [](RDamage& f) {
       f.Last = [](REntryHeader& h, TBytes& s) { s.resize(static_cast<std::size_t>(++h.CompressedSize)); };
     }},
    {"usual CRC", InHeader([](auto& h) { h.Checksum = ~h.Checksum; })},
    {"size one short", InHeader([](auto& h) { --h.DataSize; })},
    {"size one long", InHeader([](auto& h) { ++h.DataSize; })},
    {"size -1", InHeader([](auto& h) { h.DataSize = -1; })},
    {"size 2 GB", InHeader([](auto& h) { h.DataSize = TwoGigabytes; })},
    {"compressed 2 GB", InHeader([](auto& h) { h.CompressedSize = TwoGigabytes; })},
    {"walk stays in place", InHeader([](auto& h) { h.CompressedSize = -47; })},
    {"walk returns to the start",
     [](RDamage& f) {
       const int size = static_cast<int>(f.Encode().size());
       InHeader([=](auto& h) { h.CompressedSize -= size; })(f);
     }},
    {"zeros, declared truly", AGigabyteOfZeros(Gigabyte)},
    {"zeros, declared as small", AGigabyteOfZeros(100)},
    {"signature 0", InHeader([](auto& h) { h.Signature = 0; })},
    {"signature 12", InHeader([](auto& h) { h.Signature = 12; })},
    {"another letter", InHeader([](auto& h) { h.Letter = '1'; })},
    {"another kind", InHeader([](auto& h) { h.Kind ^= 1; })},
    {"another disk", InHeader([](auto& h) { h.Disk = "Other"; })},
    {"another disk number", InHeader([](auto& h) { ++h.DiskNumber; })},
    {"unknown type", InHeader([](auto& h) { h.Type = TEntryType{9}; })},
    {"name ../../ab", Named("../../ab", ".DAT")},
    {"name ..\\..\\ab", Named("..\\..\\ab", ".DAT")},
    {"absolute name", Named("/tmp/ab", ".DAT")},
    {"name .. and /ab", Named("..", "/ab")},
    {"empty name", Named("", "")},
    {"name with a line break", Named("a\nb", ".DAT")},
    {"LEAGUE.INI", Named("LEAGUE", ".INI")},
    {"side file", Named("~save-1", ".DAT")},
    {"name without its zero",
     [](RDamage& f) {
       f.Container.Entries.back().Name = "T00001RS.ORG";
       const std::size_t stream = EncodeContainer({.Entries = {f.Container.Entries.back()}}).size();
       f.Whole = [=](TBytes& bytes) { bytes[bytes.size() - stream + 41] = 'X'; };
     }},
    {"name twice",
     [](RDamage& f) {
       RContainerEntry again = f.Take(RosterForm);
       again.Name[0] = 't';
       f.Container.Entries.push_back(again);
     }},
    {"disk ../x", [](RDamage& f) { f.SetDisk("../x"); }},
    {"disk ..", [](RDamage& f) { f.SetDisk(".."); }},
    {"absolute disk", [](RDamage& f) { f.SetDisk("/tmp/x"); }},
    {"empty disk", [](RDamage& f) { f.SetDisk(""); }},
    {"disk with a comma", [](RDamage& f) { f.SetDisk("a,b"); }},
    {"disk with a line break", [](RDamage& f) { f.SetDisk("a\nb"); }},
    {"organization 0", InHeader([](auto& h) { h.Organization = 0; })},
    {"organization -1", InHeader([](auto& h) { h.Organization = -1; })},
    {"third organization", [](RDamage& f) { f.Take(RosterForm).Organization = TOrganizationId{3}; }},
    {"half a roster", [](RDamage& f) { f.Halve(RosterForm); }},
    {"half the lineups", [](RDamage& f) { f.Halve(LineupsForm); }},

    {"no record", [](RDamage& f) { f.Container.Entries.erase(f.Container.Entries.begin()); }, RCase::LeagueFiles},
    {"short record", [](RDamage& f) { f.Container.Entries[0].Content.pop_back(); }, RCase::LeagueFiles},
    {"long record", [](RDamage& f) { f.Container.Entries[0].Content.push_back(0); }, RCase::LeagueFiles},
    {"record of another disk", [](RDamage& f) { f.ChangeRecord([](auto& r) { r.Disk = "Other"; }); },
     RCase::LeagueFiles},
    {"record of the other kind", [](RDamage& f) { f.ChangeRecord([](auto& r) { r.IsBackup ^= 1; }); },
     RCase::LeagueFiles},
    {"record without players", [](RDamage& f) { f.ChangeRecord([](auto& r) { r.HasPlayerFiles = false; }); },
     RCase::LeagueFiles},
    {"wrong fingerprint", [](RDamage& f) { f.ChangeRecord([](auto& r) { ++r.Fingerprints[1]; }); }, RCase::LeagueFiles},
    {"description with a section",
     [](RDamage& f) { f.ChangeRecord([](auto& r) { r.Description = "x\r\n[COMMON]\r\na=b"; }); }, RCase::LeagueFiles},
    {"more entries than numbers",
     [](RDamage& f) {
       const TBytes one = EncodeContainer(
           {Backup, f.Container.Disk, f.Container.DiskNumber, {{f.GetId(), OrganizationFile, "GM100000.BXS"}}});
       f.Whole = [entry = one](TBytes& bytes) mutable {
         auto header = storage::ReadRecord<REntryHeader>(entry);
         for (int number = 100000; number < 166000; ++number) {
           header.Stem = "GM" + std::to_string(number);
           std::ranges::copy(storage::ToRecordBytes(header), entry.begin());
           bytes.insert(bytes.end(), entry.begin(), entry.end());
         }
       };
     },
     RCase::LeagueFiles},
    {"YEAR.DAT", [](RDamage& f) { f.Add(DataDiskFile, "YEAR.DAT"); }, RCase::LeagueFiles},
    {"the farm's lineups", [](RDamage& f) { f.Take(LineupsForm).Organization = TOrganizationId{2}; },
     RCase::LeagueFiles},
    {"half of ORG.DAT", [](RDamage& f) { f.Halve("ORG.DAT"); }, RCase::LeagueFiles},
    {"half of ORG.DAT, and no index",
     [](RDamage& f) {
       f.Take("ORG.I00");
       f.Container.Entries.pop_back();
       f.Halve("ORG.DAT");
     },
     RCase::LeagueFiles},
    {"an end among the rosters", [](RDamage& f) { f.EndAfter("T#####RS.ORG"); }, RCase::LeagueFiles},
    {"an end in the farm", [](RDamage& f) { f.Container.Entries.resize(f.Container.Entries.size() - 2); },
     RCase::LeagueFiles},
    {"half the schedule", [](RDamage& f) { f.Halve("SCHEDULE.ORG"); }, RCase::LeagueFiles},
    {"half the statistics", [](RDamage& f) { f.Halve("PLYROFF.DAT"); }, RCase::LeagueFiles},
    {"half the A.I.M. file", [](RDamage& f) { f.Halve("PLYRAPM.DAT"); }, RCase::LeagueFiles},
    {"half the players", [](RDamage& f) { f.Halve("PLAYERS.DAT"); }, RCase::LeagueFiles},

    {"a schedule", [](RDamage& f) { f.Add(OrganizationFile, "SCHEDULE.ORG"); }, RCase::FranchiseFiles},
    {"ORG.DAT", [](RDamage& f) { f.Add(TeamFile, "ORG.DAT"); }, RCase::FranchiseFiles},
    {"a standard boxscore", [](RDamage& f) { f.Add(OrganizationFile, "T00001G1.000"); }, RCase::FranchiseFiles},
    {"players", [](RDamage& f) { f.Add(DataDiskFile, "PLAYERS.DAT"); }, RCase::FranchiseFiles},
    {"of another disk", [](RDamage& f) { f.SetDisk("Other"); }, RCase::FranchiseFiles},
    {"a game for the farm", [](RDamage& f) { f.Take("T#####BX.###").Organization = TOrganizationId{2}; },
     RCase::FranchiseFiles},
    {"settings of garbage", [](RDamage& f) { std::ranges::fill(f.Take("T#####XX.ORG").Content, 'x'); },
     RCase::FranchiseFiles},
    {"settings of an unknown team", [](RDamage& f) { f.Take("T#####XX.ORG").Name = "T00999XX.ORG"; },
     RCase::FranchiseFiles},
    {"settings of another team", [](RDamage& f) { ++f.Take("T#####XX.ORG").Content[0]; }, RCase::FranchiseFiles},
};

TEST(HostileFiles, AreRefusedWholeAndByName) {
  const platform::TTestFolder mail("/dev/shm");
  TLeagueHome sender;
  sender.SetUpLeaguePlay();
  sender.PlaySeries(sender.GetHomeTeam(0));
  std::vector<tCompressedFile> sound;
  for (const TTransferKind kind : {Backup, Commissioner})
    sound.push_back(tCompressedFile::CreateRead(sender.Write(kind, mail.GetPath()), kind));
  sound.push_back(tCompressedFile::CreateRead(sender.Send(sender.GetHomeTeam(0), mail.GetPath()), Franchise));

  for (const tCompressedFile& container : sound) {
    TLeagueHome home;
    const TLeagueHome::TFiles before = home.Folder.GetContent();
    const auto load = [&](const RDamage& file) {
      platform::GetDisk().Write(mail / "hostile", file.Encode());
      home.Load(container.Kind, mail / "hostile");
    };
    for (const RCase& c : Cases) {
      if (c.For == (container.Kind == Franchise ? RCase::LeagueFiles : RCase::FranchiseFiles)) continue;
      SCOPED_TRACE(testing::Message() << c.Name << " in kind " << static_cast<int>(container.Kind));
      RDamage file{container};
      if (container.Kind != Franchise) {  // each is to be refused for its own reason
        file.ChangeRecord([](auto& record) { record.EntryCount = 0; });
      }
      c.Damage(file);
      EXPECT_THAT([&] { load(file); }, testing::ThrowsMessage<ETransferError>(testing::HasSubstr("hostile: ")));
      ASSERT_TRUE(home.Folder.GetContent() == before);
      EXPECT_FALSE(home.GetState().IsModified());
    }
    load({container});
    EXPECT_FALSE(home.Folder.GetContent() == before);
  }
}

}  // namespace
}  // namespace season
