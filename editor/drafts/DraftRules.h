#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "editor/leagues/Changes.h"

namespace editor {

// What a number of the rules may be.
struct RRuleRange {
  int Low, High;
};
inline constexpr RRuleRange RosterLimitRange{9, 100}, RoundsRange{1, 100}, MinutesRange{1, 60}, WaiverPicksRange{1, 4};

enum class TDraftType : std::uint8_t { Straight, Serpentine };
enum class TDraftLength : std::uint8_t { SetRounds, RosterLimit, AllPlayers };
enum class TDraftPauses : std::uint8_t { BetweenRounds = 0, None = 2 };
enum class TTimeLimit : std::uint8_t { None, DefaultPlayer, Pass };

// The rules of an organization's player draft: 14 bytes of its record.
struct RDraftRules {
  static constexpr std::size_t Size = 14;

  TDraftType Type = TDraftType::Straight;
  int RosterLimit = 26;
  int Rounds = 26;
  TDraftLength Length = TDraftLength::SetRounds;
  TDraftPauses Pauses = TDraftPauses::BetweenRounds;
  TTimeLimit TimeLimit = TTimeLimit::None;
  int Minutes = 15;
  bool Announce = false;  // the picks of computer GMs

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& rules) {
    codec.U8(0, rules.Type);
    codec.U8(1, rules.RosterLimit);
    codec.U8(3, rules.Rounds);
    codec.U8(5, rules.Length);
    codec.U8(6, rules.Pauses);
    codec.U8(7, rules.TimeLimit);
    codec.U8(8, rules.Minutes);
    codec.U8(9, rules.Announce);
  }
};

enum class TWaiverType : std::uint8_t { CutOnly, FromWaiverList, FromAvailable };

// Its number in a saved waiver draft: 1 to 3.
constexpr int GetStage(TWaiverType type) {
  return static_cast<int>(type) + 1;
}

// The rules of its waiver draft: 6 bytes of its record.
struct RWaiverRules {
  static constexpr std::size_t Size = 6;

  TWaiverType Type = TWaiverType::CutOnly;
  int RosterLimit = 26;  // for a team and its farm team together
  int Picks = 1;         // of each team
  bool HasTimeLimit = false;
  int Minutes = 1;
  bool Announce = false;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& rules) {
    codec.U8(0, rules.Type);
    codec.U8(1, rules.RosterLimit);
    codec.U8(2, rules.Picks);
    codec.U8(3, rules.HasTimeLimit);
    codec.U8(4, rules.Minutes);
    codec.U8(5, rules.Announce);
  }
};

// What is stored, with every field brought into its range. Without stored rules they give those to propose.
RDraftRules GetDraftRules(const TOrganization& organization);
RWaiverRules GetWaiverRules(const TOrganization& organization);
void SetDraftRules(TOrganization& organization, const RDraftRules& rules);
void SetWaiverRules(TOrganization& organization, const RWaiverRules& rules);

// The games of each team, for its schedule and its game rules, and those that players' roles are based on.
void SetSeasonLength(TOrganization& organization, int gamesPerTeam, int roleGames);

inline bool HasDraftRules(const TOrganization& organization) {
  return organization.GetRecord().HasDraftRules;
}

inline bool HasWaiverRules(const TOrganization& organization) {
  return organization.GetRecord().HasWaiverRules;
}

// A team's place in the order of that kind of draft, from 1; 0: it doesn't take part.
inline constexpr int LastDraftPosition = 255;
int GetDraftPosition(const TTeam& team, TDraftKind kind);
void SetDraftPosition(TTeam& team, TDraftKind kind, int position);  // marks nothing when it is the same

std::vector<TTeam*> GetDraftTeams(const TOrganization& organization, TDraftKind kind);  // in their order

}  // namespace editor
