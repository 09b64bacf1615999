#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/game/Play.h"
#include "engine/plays/TableLayout.h"
#include "platform/Files.h"
#include "platform/Notices.h"
#include "platform/Random.h"

namespace engine {

// A table file is missing or damaged, so no game can be played. The program shows the message under the title
// "Initialization Failed" and ends with the code.
class ETableFailure : public std::runtime_error {
public:
  ETableFailure(std::string_view what, std::string_view file, int code = -1);
  int GetCode() const { return FCode; }

private:
  int FCode;
};

// A named run of instructions. It lives in the tables that it comes from.
struct RCodeBlock {
  std::string_view Name;
  std::span<const std::uint8_t> Code;
};

// The tables that decide every play and choose the announcer's words. They lead from a situation of the game to a block
// of instructions, to a message or to a small code. Loaded once, they never change; all games refer to them.
//
// `runLead` is that of the batting side. Results, grades, dice, innings and halves
// count from 1. A value beyond a table takes its nearest row.
class TTables {
public:
  // From the folder "Tables". Throws ETableFailure; a table that nobody knows is only reported.
  static TTables LoadAnnouncerTables(const std::filesystem::path& folder, platform::TNotices& notices);

  // Where the block for a situation begins; below 0 there is none.
  int GetInitialBlock(TBaseSituation bases, TOffensivePlay play) const;
  int GetBattingOutcomeBlock(TOffensivePlay play, TBaseSituation bases, int result, TFieldingGrade grade) const;
  int GetRunningOutcomeBlock(TOffensivePlay play, TBaseSituation bases, int runningResult, TFieldingGrade grade) const;
  int GetWildThrowBlock(int base, TBaseSituation bases, int dice) const;  // a throw to 2 or 3
  int GetSubBeginBlock(int changeKind) const { return Get<TTable::SubBeginOT>(changeKind); }
  int GetSubBlock(int code) const { return Get<TTable::SubOT>(code); }
  int GetBeginHalfBlock(int broadcastLevel, storage::TSide batting, int inning) const;
  int GetUpNextBlock(int runLead, TBaseSituation bases) const;
  int GetStreaksLeaderBlock(int broadcastLevel) const;
  int GetSituationBlock(TBaseSituation bases, int outs, int runLead, int inning) const;
  int GetStepsInBlock(TBaseSituation bases, int runLead, int inning) const;
  int GetPitcherSetBlock(int index) const { return Get<TTable::FCPitcherSetOT>(index); }
  int GetTimeOutBlock(int index) const { return Get<TTable::TOOT>(index); }
  int GetScoringInInningBlock(int runLead, int runs) const;
  int GetScoringBlock(int runLead, int runs) const;  // 1 to 4 runs
  int GetEndHalfBlock(storage::TSide batting, int inning) const;
  int GetEndOfGameBlock(int index) const { return Get<TTable::EOGOT>(index); }

  // The block that begins there; none below 0. Throws "Invalid code position" where no block can be.
  std::optional<RCodeBlock> LoadCodeBlock(int offset) const;

  int GetPitcherCardResult(TBaseSituation bases, int result, int pitcherGrade) const;  // results 0 to 12, and 35
  int GetFielderForResult(TBaseSituation bases, int result) const;         // a position, or a group of fielders
  int GetRunningResult(TBaseSituation bases, int dice, int result) const;  // results 36 to 41
  int GetRunningFielder(TBaseSituation bases, int runningResult) const;
  int GetTenseLevel(TBaseSituation bases, int outs, int runLead, int inning) const;
  int GetInjuryDuration(int injuryRating, platform::TRandom& random) const;

  // The dice below which a fielder of this class earns the grade or a better one.
  static int GetFieldingThreshold(int fieldingClass, int fielder, TFieldingGrade grade);

  // Numbers of messages.
  int GetPositionNameMessage(int position, int form) const { return Get<TTable::MTAnnPosNames>(position, form); }
  int GetBaseNameMessage(int base) const { return Get<TTable::MTAnnBaseNames>(base); }
  int GetNounMessage(int noun, int form) const { return Get<TTable::MTNounsAnnounce>(noun, form); }
  int GetAdjectiveMessage(int index) const { return Get<TTable::MTAdjectivesAnn>(index); }
  int GetTeamPhraseMessage(int index) const { return Get<TTable::MTAnnTeam>(index); }
  int GetHalfInningMessage(int inning, int half) const { return Get<TTable::MTHalfInningAnn>(inning, half, 0); }
  int GetInningsPlayedMessage(int inning, int half) const { return Get<TTable::MTInningsPlayed>(inning, half, 0); }
  int GetScoreMessage(int runs, int otherRuns, platform::TRandom& random) const;
  int GetBaseSituationMessage(TBaseSituation bases, platform::TRandom& random) const;
  int GetOutSituationMessage(int outs, platform::TRandom& random) const;
  int GetDaysPerformanceMessage(int walks, int hits, int atBats, platform::TRandom& random) const;
  int GetInningsPitchedMessage(int outs) const { return Get<TTable::MTInningsPitche>(outs); }
  int GetRunsHitsErrorsMessage(int runs, int hits, int errors, platform::TRandom& random) const;

  // The number of a number phrase: `more` says whether digits other than 0 follow.
  int GetNumberPhraseMessage(int form, int more, int digit, int place) const;

  // Empty for a number without a text.
  std::string_view ReadAnnouncerMessage(int number) const { return FMessages.Read(number); }
  std::string_view ReadNumberPhraseText(int number) const { return FPhrases.Read(number); }

  // The content as a whole, for those who check or print it.
  std::span<const std::int32_t> GetElements(TTable table) const { return FTables[static_cast<std::size_t>(table)]; }
  int GetBlockFileSize() const { return static_cast<int>(FBlocks.size()); }
  int GetMessageCount() const { return FMessages.GetCount(); }

private:
  // The texts of a message file; its index gives each its place.
  class TTexts {
  public:
    void Load(const std::filesystem::path& folder, std::string_view name, std::string_view reading);
    std::string_view Read(int number) const;
    int GetCount() const;

  private:
    platform::TBytes FIndex, FTexts;
  };

  TTables() = default;
  void LoadTables(const std::filesystem::path& folder, std::string_view name, std::span<const RTableLayout> expected,
                  platform::TNotices& notices);

  // The element for these values of the table's indexes.
  template <TTable Table, class... TValues>
  int Get(TValues... values) const {
    constexpr const RTableLayout& layout = GetLayout(Table);
    static_assert(layout.GetIndexCount() == sizeof...(TValues));
    std::size_t element = 0, dimension = 0;
    const auto add = [&](int value) {
      const RTableIndex& index = layout.Indexes[dimension++];
      element = element * index.Count + std::clamp(value - index.First, 0, index.Count - 1);
    };
    (add(values), ...);
    return FTables[static_cast<std::size_t>(Table)][element];
  }

  std::array<std::vector<std::int32_t>, TableCount> FTables;
  platform::TBytes FBlocks;
  TTexts FMessages, FPhrases;
  platform::TBytes FInjuryDurations;
};

}  // namespace engine
