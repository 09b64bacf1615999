#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "storage/files/Record.h"

namespace storage {

// Leagues and teams in the form in which a season's data disk is distributed: the records of LRECS and TRECS.
// Installing it turns them into organizations. Anything that doesn't fit into these records, such as rules and
// ballparks, can be in ORG.001 and so on: the components of each league, found by their names.

// Record n is league n, counted from 1. Conferences, divisions and teams are counted from 1, too; 0: in none.
struct RDistributedLeague {
  static constexpr std::size_t Size = 458;

  struct RDivision {
    static constexpr std::size_t Size = 24;
    std::string Name;  // at most 21 characters
    std::uint8_t Conference = 0;

    template <class TCodec, class TRecord>
    static void Fields(const TCodec& codec, TRecord& division) {
      codec.Text(0, 22, division.Name);
      codec.U8(22, division.Conference);
    }
  };

  struct RTeam {
    static constexpr std::size_t Size = 8;
    std::uint16_t Number = 0;  // its record of TRECS
    std::uint8_t Conference = 0, Division = 0;
    std::uint16_t Wins = 0, Losses = 0;

    template <class TCodec, class TRecord>
    static void Fields(const TCodec& codec, TRecord& team) {
      codec.U16(0, team.Number);
      codec.U8(2, team.Conference);
      codec.U8(3, team.Division);
      codec.U16(4, team.Wins);
      codec.U16(6, team.Losses);
    }
  };

  std::uint8_t Flags = 0;  // 0: the record isn't used
  std::uint8_t ConferenceCount = 0, DivisionCount = 0, TeamCount = 0;
  std::string Name;                        // at most 25 characters
  std::array<std::string, 2> Conferences;  // at most 21 characters each
  std::array<RDivision, 6> Divisions;
  std::array<RTeam, 30> Teams;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& league) {
    codec.U8(0, league.Flags);
    codec.U8(1, league.ConferenceCount);
    codec.U8(2, league.DivisionCount);
    codec.U8(3, league.TeamCount);
    codec.Text(4, 26, league.Name);
    for (std::size_t i = 0; i < league.Conferences.size(); ++i) codec.Text(30 + 22 * i, 22, league.Conferences[i]);
    for (std::size_t i = 0; i < league.Divisions.size(); ++i) codec.Part(74 + 24 * i, league.Divisions[i]);
    for (std::size_t i = 0; i < league.Teams.size(); ++i) codec.Part(218 + 8 * i, league.Teams[i]);
  }
};

struct RDistributedTeam {
  static constexpr std::size_t Size = 262;

  struct RLineup {
    static constexpr std::size_t Size = 36;
    struct RSlot {
      std::uint8_t Place = 0;  // in the roster, counted from 1; 0: nobody
      std::uint8_t Position = 0;
    };
    std::string Name;  // at most 15 characters; none: not used
    std::array<RSlot, 10> Slots;

    template <class TCodec, class TRecord>
    static void Fields(const TCodec& codec, TRecord& lineup) {
      codec.Text(0, 16, lineup.Name);
      for (std::size_t i = 0; i < lineup.Slots.size(); ++i) {
        codec.U8(16 + 2 * i, lineup.Slots[i].Place);
        codec.U8(17 + 2 * i, lineup.Slots[i].Position);
      }
    }
  };

  std::string City;                        // at most 15 characters
  std::string Name;                        // at most 13 characters
  std::array<std::uint16_t, 26> Roster{};  // players' ids; 0: nobody
  std::array<RLineup, 5> Lineups;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& team) {
    codec.Text(0, 16, team.City);
    codec.Text(16, 14, team.Name);
    for (std::size_t i = 0; i < team.Roster.size(); ++i) codec.U16(30 + 2 * i, team.Roster[i]);
    for (std::size_t i = 0; i < team.Lineups.size(); ++i) codec.Part(82 + 36 * i, team.Lineups[i]);
  }
};

}  // namespace storage
