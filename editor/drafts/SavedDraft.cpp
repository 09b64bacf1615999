#include "editor/drafts/SavedDraft.h"

#include <algorithm>

#include "editor/drafts/DraftRules.h"
#include "storage/files/Texts.h"

namespace editor {

namespace {

constexpr std::string_view DraftLineEnd = "\r\n";
constexpr int NoTeamInFile = -1;

// Takes the text up to the separator off the front; without a separator, all of it.
std::string_view TakeUpTo(std::string_view& text, char separator) {
  const std::string_view front = text.substr(0, text.find(separator));
  text.remove_prefix(std::min(front.size() + 1, text.size()));
  return front;
}

std::string_view TakeDraftLine(std::string_view& text) {
  std::string_view line = TakeUpTo(text, '\n');
  if (line.ends_with('\r')) line.remove_suffix(1);
  return line;
}

// No blanks stand around a number in this file.
std::optional<int> ParseDraftNumber(std::string_view field) {
  return field.find(' ') == field.npos ? storage::ParseInt(field) : std::nullopt;
}

// The id itself when it fits; the others name nothing.
template <class TId>
TId ToStoredId(int number) {
  return number > 0 && number <= UINT16_MAX ? static_cast<TId>(number) : TId::None;
}

// None: the line is damaged.
std::optional<tDraftChoice> ParseChoice(std::string_view line, const TOrganization& organization, TDraftKind kind) {
  tDraftChoice choice;
  int player = 0, team = 0, originalTeam = 0;
  for (int* field : {&player, &team, &choice.Round, &choice.Pick, &choice.Scout, &choice.GM, &originalTeam}) {
    const std::optional<int> number = ParseDraftNumber(TakeUpTo(line, ','));
    if (!number) return std::nullopt;
    *field = *number;
  }
  if (choice.Round < RoundsRange.Low || choice.Round > RoundsRange.High) return std::nullopt;
  choice.Made = ParseDraftNumber(TakeUpTo(line, ',')) == 1 || player != 0;
  choice.Note = TakeUpTo(line, ',');
  choice.Cut = kind == TDraftKind::Waiver && ParseDraftNumber(line) == 1;

  const auto findTeam = [&organization](int number) {
    const TTeam* found = organization.FindTeam(ToStoredId<TComponentId>(number));
    return found ? found->GetId() : TComponentId::None;
  };
  choice.Team = findTeam(team);
  choice.OriginalTeam = findTeam(originalTeam);
  if (const TPlayer* found = organization.GetDataDisk().GetPlayerById(ToStoredId<TPlayerId>(player))) {
    choice.Player = found->GetId();
  }
  return choice;
}

void AppendChoice(std::string& text, const tDraftChoice& choice) {
  const auto team = [](TComponentId id) { return id == TComponentId::None ? NoTeamInFile : ToInt(id); };
  const bool isMade = choice.Made || choice.Player != TPlayerId::None;
  for (const int number : {ToInt(choice.Player), team(choice.Team), choice.Round, choice.Pick, choice.Scout, choice.GM,
                           team(choice.OriginalTeam), int{isMade}}) {
    text.append(std::to_string(number)).push_back(',');
  }
  text.append(choice.Note).append(choice.Cut ? ",1" : ",0").append(DraftLineEnd);
}

// The round or stage, and the number of picks made. They are for other readers: the entries say the same.
std::string FormatDraftHead(TDraftKind kind, const TDraftChoices& choices) {
  int round = 1, picks = 0;
  if (!choices.empty() && kind == TDraftKind::Waiver) {
    round = choices.back().Round;
    picks = CountPicksOfStage(choices, round);
  } else if (!choices.empty()) {
    const std::size_t next = FindOpenPick(choices);
    round = choices[std::min(next, choices.size() - 1)].Round;
    picks = static_cast<int>(next);
  }
  return std::to_string(round).append(DraftLineEnd).append(std::to_string(picks)).append(DraftLineEnd);
}

}  // namespace

std::string_view GetDraftFileName(TDraftKind kind) {
  return kind == TDraftKind::Waiver ? "WDRAFT.ORG" : "DRAFT.ORG";
}

bool HasSavedDraft(const TOrganization& organization, TDraftKind kind) {
  return !organization.GetFiles().Find(GetDraftFileName(kind)).empty();
}

TDraftChoices ReadSavedDraft(const TOrganization& organization, TDraftKind kind) {
  const storage::TFolderFiles& files = organization.GetFiles();
  const platform::TBytes bytes = files.Read(GetDraftFileName(kind)).value_or(platform::TBytes());
  std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  constexpr int HeadLines = 2;
  TDraftChoices choices;
  for (int number = 1; !text.empty(); ++number) {
    const std::string_view line = TakeDraftLine(text);
    if (number <= HeadLines ? ParseDraftNumber(line).has_value() : line.empty()) continue;
    const std::optional<tDraftChoice> choice =
        number > HeadLines ? ParseChoice(line, organization, kind) : std::nullopt;
    if (!choice) {
      throw platform::EFileError(platform::TFileErrorKind::Damaged, files.GetPath(GetDraftFileName(kind)),
                                 "line " + std::to_string(number) + " of the saved draft is damaged");
    }
    if (choice->Team != TComponentId::None) choices.push_back(*choice);
  }
  return choices;
}

void WriteSavedDraft(TOrganization& organization, TDraftKind kind, const TDraftChoices& choices) {
  std::string text = FormatDraftHead(kind, choices);
  for (const tDraftChoice& choice : choices) {
    if (choice.Round > 0) AppendChoice(text, choice);
  }
  organization.MarkModified();
  organization.GetFiles().Write(GetDraftFileName(kind), {text.begin(), text.end()});
}

void DeleteSavedDraft(TOrganization& organization, TDraftKind kind) {
  organization.MarkModified();
  organization.GetFiles().Remove(GetDraftFileName(kind));
}

std::size_t FindOpenPick(const TDraftChoices& order) {
  const auto isOpen = [](const tDraftChoice& choice) { return !choice.Made && choice.Team != TComponentId::None; };
  return static_cast<std::size_t>(std::ranges::find_if(order, isOpen) - order.begin());
}

int CountPicksOfStage(const TDraftChoices& waivers, int stage) {
  int picks = 0;
  for (auto choice = waivers.rbegin(); choice != waivers.rend() && choice->Round == stage; ++choice) {
    if (!choice->Cut) ++picks;
  }
  return picks;
}

}  // namespace editor
