#include "dialogs/lineups/LineupTexts.h"

#include <algorithm>

#include "dialogs/lineups/LineupEdits.h"
#include "reports/statistics/PositionText.h"

namespace dialogs {

using storage::TCondition;
using storage::TNameFormat;
using storage::TPosition;
using storage::TRole;

namespace {

struct RCondition {
  const char* Letter;
  const char* Word;
};
constexpr RCondition UnknownCondition = {"U", "(Unknown)"};
constexpr RCondition Conditions[] = {
    UnknownCondition,  {"", "Rested"}, {"", "Ready"},      {"T", "Tired"},
    {"W", "Worn Out"}, {"I", "Itchy"}, {"A", "Available"}, {"B", "Bushed"},
};

// By restriction. The others say nothing of his health.
constexpr const char* RestrictionTexts[] = {"", "INJURED(", "", "7DAYDL(", "10DAYDL(", "15DAYDL(", "60DAYDL("};

const RCondition& GetCondition(const storage::TPlayerStatus& status) {
  const auto condition = static_cast<std::size_t>(status.Condition->Condition);
  return condition < std::size(Conditions) ? Conditions[condition] : UnknownCondition;
}

std::string GetHandLetter(storage::THand hand) {
  constexpr const char* Letters[] = {"R", "L", "B"};
  return Letters[static_cast<std::size_t>(hand)];
}

std::string GetRestrictionText(const storage::TPlayerStatus& status) {
  if (!status.Condition) return "";
  const auto restriction = static_cast<std::size_t>(status.Condition->Restriction);
  const std::string text = restriction < std::size(RestrictionTexts) ? RestrictionTexts[restriction] : "";
  return text.empty() ? "" : text + std::to_string(status.Condition->RestrictionDays) + ")";
}

// Nothing for a player whose ratings are to be shown.
std::optional<std::string> GetStatusText(const storage::TPlayerStatus& status) {
  switch (status.Role) {
    case TRole::TakenOut: return "OUT";
    case TRole::Ejected: return "EJECTED";
    case TRole::Injured: return status.Value > 0 ? "INJURED(" + std::to_string(status.Value) + ")" : "INJURED";
    case TRole::HeldOut: return "BENCHED";
    case TRole::Restricted: return GetRestrictionText(status);
    default: return std::nullopt;
  }
}

bool IsRated(const storage::TPlayer& player, int group) {
  return player.GetRecord().FieldingRatings[static_cast<std::size_t>(group - 1)] != 0;
}

std::string GetGradeText(const storage::RPlayerRecord& card) {
  std::string text = card.StartingGrade > 0 ? std::to_string(card.StartingGrade) : "";
  if (card.ReliefGrade > 0) text += (text.empty() ? "" : "/") + std::to_string(card.ReliefGrade);
  return text;
}

// A fielder away from his own position.
std::optional<TLineupColor> GetPositionColor(const storage::TPlayer& player, TPosition position) {
  const int group = std::min(ToInt(position), OutfieldGroup);
  if (position == TPosition::DesignatedHitter || group == player.GetPrimaryPosition()) return std::nullopt;
  return IsRated(player, group) ? TLineupColor::OtherPosition : TLineupColor::OutOfPosition;
}

}  // namespace

TLineTexts GetPlayerRatings(const storage::TPlayer& player) {
  const storage::RPlayerRecord& card = player.GetRecord();
  const int primary = player.GetPrimaryPosition();
  std::string positions = statistics::GetCardPositionText(primary, statistics::TPositionForm::Short);
  for (int group = 1; group <= OutfieldGroup; ++group) {
    if (group == primary || !IsRated(player, group)) continue;
    positions += '+';
    break;
  }
  const bool isFielder = primary >= 1 && primary <= OutfieldGroup;
  const int fielding = isFielder ? player.GetFieldingRating(static_cast<TPosition>(primary)) : 0;
  return {{PlayersColumn::Position, positions, {}},
          {PlayersColumn::Fielding, std::to_string(fielding), {}},
          {PlayersColumn::Bats, GetHandLetter(card.Bats), {}},
          {PlayersColumn::Speed, std::to_string(card.Speed), {}}};
}

TLineTexts GetPitcherRatings(const storage::TPlayer& player) {
  const storage::RPlayerRecord& card = player.GetRecord();
  std::string control = player.GetCodeLetters();
  std::erase(control, ' ');
  TLineTexts texts = {{PitchersColumn::Throws, GetHandLetter(card.Throws), {}},
                      {PitchersColumn::Grade, GetGradeText(card), {}}};
  if (card.ReliefGrade > 0) texts.push_back({PitchersColumn::Relief, "*", {}});
  texts.push_back({PitchersColumn::Control, control, {}});
  if (const auto* season = player.GetSeasonStats()) {
    texts.push_back({PitchersColumn::GamesStarted, std::to_string(season->Pitching.GamesStarted), {}});
  }
  return texts;
}

TLineTexts GetRosterTexts(const storage::TPlayer& player, const storage::TPlayerStatus* status,
                          const RRosterDisplay& display, const TLineTexts& ratings) {
  TLineTexts texts;
  const bool hasCondition = status && status->Condition;
  if (display.DisplayAIM && hasCondition) {
    texts.push_back({RosterColumn::Condition, GetCondition(*status).Letter, TLineupColor::Status});
  }
  texts.push_back({RosterColumn::Name, player.GetName(TNameFormat::Last), {}});

  auto text = display.DisplayStatus && status ? GetStatusText(*status) : std::nullopt;
  if (!text && display.DisplayAIMExtended) text = hasCondition ? GetCondition(*status).Word : UnknownCondition.Word;
  if (text) {
    texts.push_back({RosterColumn::Status, *text, TLineupColor::Status});
  } else {
    texts.insert(texts.end(), ratings.begin(), ratings.end());
  }
  return texts;
}

TLineTexts GetBattingTexts(const engine::TLineupCard& card, int slot, const std::string& status) {
  const bool isPitchers = slot == engine::PitchersSlot;
  TLineTexts texts = {{BattingColumn::Number, isPitchers ? "P." : std::to_string(slot) + ".", {}}};
  const storage::TPlayer* player = card.GetPlayer(card.GetSlotPlayer(slot));
  if (!player) {
    texts.push_back({BattingColumn::Name, "", TLineupColor::LineupMarker});
    return texts;
  }

  const TPosition position = card.GetSlotPosition(slot);
  const bool isMarked = NeedsChange(card, slot);
  if (isMarked) texts.push_back({BattingColumn::Mark, "*", TLineupColor::Status});
  texts.push_back({BattingColumn::Name, player->GetName(TNameFormat::LastFirst), {}});
  if (position != TPosition::None) {
    const std::string text = statistics::GetPositionText(ToInt(position), statistics::TPositionForm::Short);
    texts.push_back({BattingColumn::Position, isMarked ? "(" + text + ")" : text, GetPositionColor(*player, position)});
  }
  texts.push_back({BattingColumn::Bats, GetHandLetter(player->GetRecord().Bats), {}});
  if (position != TPosition::None && position != TPosition::DesignatedHitter) {
    const std::string rating = std::to_string(player->GetFieldingRating(position));
    if (position <= TPosition::Shortstop) texts.push_back({BattingColumn::Infield, rating, {}});
    texts.push_back({BattingColumn::Defense, rating, {}});
  }
  if (!status.empty()) texts.push_back({BattingColumn::Status, status, TLineupColor::Status});
  return texts;
}

std::string GetConditionText(const storage::TPlayerStatus& status) {
  if (!status.Condition) return "";
  switch (status.Condition->Condition) {
    case TCondition::Tired:
    case TCondition::WornOut:
    case TCondition::Itchy:
    case TCondition::Bushed: return GetCondition(status).Word;
    default: return "";
  }
}

RLineupTexts GetLineupTexts(const storage::TLineup& lineup, const engine::TLineupCard* card) {
  const storage::TLineup::RInfo info = lineup.GetInfo();
  const storage::TPlayer* pitcher = card ? card->GetPlayer(card->FindPlayer(info.Pitcher)) : nullptr;
  const std::string hand = pitcher ? "(" + GetHandLetter(pitcher->GetRecord().Throws) + ")" : "";

  RLineupTexts texts;
  std::vector<std::string> notes;
  if (!lineup.IsTemporary()) {
    texts.Name = lineup.GetName();
    if (pitcher) notes.push_back(pitcher->GetName(TNameFormat::Last) + hand);
  } else if (pitcher) {
    texts.Name = pitcher->GetName(TNameFormat::LastFirst) + hand;
  }
  if (info.UsesDH) notes.emplace_back("DH");
  if (!lineup.GetBench().empty()) notes.push_back(std::to_string(lineup.GetBench().size()) + " Benched");
  if (info.Complete == lineup.IsTemporary()) notes.emplace_back(info.Complete ? "Complete" : "Incomplete");
  for (const std::string& note : notes) texts.Description += (texts.Description.empty() ? "" : ", ") + note;
  return texts;
}

}  // namespace dialogs
