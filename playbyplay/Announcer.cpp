#include "playbyplay/Announcer.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"
#include "playbyplay/NumberText.h"
#include "playbyplay/SoundSources.h"
#include "storage/teams/Organization.h"

namespace playbyplay {

using engine::TPlayerIdentity;
using engine::TSideSelector;
using engine::TStatisticCategory;
using statistics::TStatId;
using statistics::TStatSource;
using storage::TPosition;
using storage::TRosterIndex;
using storage::TSide;
using TVariable = TLanguageVariable;

namespace {

// Rows of the tables of nouns and adjectives.
constexpr int Days = 0, Times = 1, Innings = 2, Zero = 3;
constexpr int UnknownCount = 1, No = 2, Never = 4;  // then once and twice
constexpr int HomeTeam = 2, VisitingTeam = 3;

constexpr int SeasonBoards = engine::TGameStatistics::SeasonBoards;

// Variables that name somebody whose side is clear.
struct RPerson {
  TVariable Variable;
  TSideSelector Side;
  TPlayerIdentity Identity;
};
constexpr TPlayerIdentity At(TPosition position) {
  return static_cast<TPlayerIdentity>(static_cast<int>(TPlayerIdentity::Pitcher) + ToInt(position) - 1);
}
constexpr RPerson Persons[] = {
    {TVariable::Batter, TSideSelector::Offense, TPlayerIdentity::Batter},
    {TVariable::OnFirst, TSideSelector::Offense, TPlayerIdentity::OnFirst},
    {TVariable::OnSecond, TSideSelector::Offense, TPlayerIdentity::OnSecond},
    {TVariable::OnThird, TSideSelector::Offense, TPlayerIdentity::OnThird},
    {TVariable::Catcher, TSideSelector::Defense, At(TPosition::Catcher)},
    {TVariable::FirstBase, TSideSelector::Defense, At(TPosition::FirstBase)},
    {TVariable::SecondBase, TSideSelector::Defense, At(TPosition::SecondBase)},
    {TVariable::ThirdBase, TSideSelector::Defense, At(TPosition::ThirdBase)},
    {TVariable::Shortstop, TSideSelector::Defense, At(TPosition::Shortstop)},
    {TVariable::LeftField, TSideSelector::Defense, At(TPosition::LeftField)},
    {TVariable::CenterField, TSideSelector::Defense, At(TPosition::CenterField)},
    {TVariable::RightField, TSideSelector::Defense, At(TPosition::RightField)},
    {TVariable::DesignatedHitter, TSideSelector::Defense, At(TPosition::DesignatedHitter)},
    {TVariable::Loser, TSideSelector::Behind, TPlayerIdentity::LosingPitcher},
    {TVariable::Winner, TSideSelector::Ahead, TPlayerIdentity::WinningPitcher},
    {TVariable::Saver, TSideSelector::Ahead, TPlayerIdentity::SavingPitcher},
};

std::string WithPoint(int value, std::size_t decimals) {
  std::string text = std::to_string(value);
  if (text.size() <= decimals) text.insert(0, decimals + 1 - text.size(), '0');
  return text.insert(text.size() - decimals, ".");
}

// What stands in the parentheses of a variable. A parameter that is missing has a usual value.
class TArguments {
public:
  TArguments(const TMSGComponent& component, const RLanguageVariable& variable)
      : FComponent(component), FVariable(variable) {}

  TVariable GetVariable() const { return FVariable.Id; }

  template <class T>
  T Get(TKeyword keyword, T usual) const {
    return static_cast<T>(Find(keyword).value_or(static_cast<int>(usual)));
  }
  TPersonName GetPersonName() const { return Get(TKeyword::PersonName, TPersonName::Last); }
  TPlayerIdentity GetIdentity() const { return Get(TKeyword::PlayerIdentity, TPlayerIdentity::Batter); }
  TStatId GetStatId() const { return Get(TKeyword::StatAID, TStatId::None); }
  TStatId GetPlayerStat() const {
    return static_cast<TStatId>(engine::PlayerStats[Get(TKeyword::PlayerStat, std::size_t{0})].Statistic);
  }
  std::optional<TSideSelector> FindSide() const {
    const std::optional<int> side = Find(TKeyword::TeamSide);
    return side ? std::optional(static_cast<TSideSelector>(*side)) : std::nullopt;
  }
  TNumberForm GetNumberForm() const { return Get(TKeyword::NumberForm, TNumberForm::Cardinal); }
  int GetNumber() const { return Get(TKeyword::Number, 0); }

  int GetNumber(int usual, int lowest, int highest) const {
    const int number = Get(TKeyword::Number, usual);
    if (number >= lowest && number <= highest) return number;
    throw std::out_of_range("SVC Invalid Number-Value \"" + std::to_string(number) +
                            "\". Min..Max=" + std::to_string(lowest) + ".." + std::to_string(highest));
  }

private:
  std::optional<int> Find(TKeyword keyword) const {
    const auto found = std::ranges::find(FVariable.Parameters, keyword);
    return ReadKeyword(FComponent, static_cast<std::size_t>(found - FVariable.Parameters.begin()), keyword);
  }

  const TMSGComponent& FComponent;
  const RLanguageVariable& FVariable;
};

// One message on its way into words.
class TAnnouncerText {
public:
  TAnnouncerText(const RAnnouncer& announcer, TSide side)
      : FGame(announcer.Game),
        FTables(FGame.GetTables()),
        FSymbols(announcer.Symbols),
        FRandom(announcer.Random),
        FNotices(announcer.Notices),
        FNames(announcer.Names),
        FInning(FGame.GetInning()) {
    FLine.Side = side;
    if (FNames) FSequence = &FLine.Speech;
  }

  RAnnouncement Build(int message) {
    ExpandAnnouncerMessage(message);
    return std::move(FLine);
  }

private:
  void ExpandAnnouncerMessage(int message) {
    constexpr int deepest = 10;
    if (FDepth == deepest) throw std::runtime_error("Message " + std::to_string(message) + " leads back to itself.");
    ++FDepth;
    sound::TQNSMssgSeqCollection* const sequence = FSequence;
    sound::TQNSMssgDescriptor* const item = AddSpeech(MessageSource, message);
    for (const TMSGComponent& component : ParseMessageText(FTables.ReadAnnouncerMessage(message)).Components) {
      if (item && component.IsVariable()) FSequence = &item->AddVariableSequence();  // also for a silent one
      component.IsText() ? AppendAnnouncerText(component.GetText()) : ExpandLanguageVariable(component);
    }
    FSequence = sequence;
    --FDepth;
  }

  sound::TQNSMssgDescriptor* AddSpeech(int source, int entry) {
    return FSequence ? &FSequence->AddMessageItem(source, entry) : nullptr;
  }

  // A line doesn't begin with blanks.
  void AppendAnnouncerText(std::string_view text) {
    if (FLine.Text.empty()) text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    FLine.Text += text;
  }

  void ExpandLanguageVariable(const TMSGComponent& component) {
    try {
      const RLanguageVariable* variable = FSymbols.FindVariable(component.VariableName());
      if (!variable && FSymbols.FindNumberVariable(component.VariableName())) {
        throw std::runtime_error("SVC Unimplemented language variable " + component.AsText() + ".");
      }
      if (!variable) throw std::runtime_error("SVC Undefined language variable \"" + component.AsText() + "\".");
      SayVariable({component, *variable});
    } catch (const std::exception& error) {
      FNotices.Notify(platform::TNoticeKind::Error, "VIEWER SYSTEM ERROR", error.what());
      AppendAnnouncerText("??MSSGS(" + component.AsText() + ")");
    }
  }

  void SayVariable(const TArguments& arguments) {
    arguments.Get(TKeyword::Stress, 0);  // changes nothing, but has to be right
    const auto person = std::ranges::find(Persons, arguments.GetVariable(), &RPerson::Variable);
    if (person != std::end(Persons)) {
      SayPlayer(ResolveTeamSide(FGame, person->Side, FRandom), person->Identity, arguments.GetPersonName());
    } else if (!SaySituation(arguments.GetVariable()) && !SayStatistic(arguments)) {
      SayOther(arguments);
    }
  }

  // Variables without parameters.
  bool SaySituation(TVariable variable) {
    const TSide batting = FGame.GetBattingSide(), fielding = FGame.GetFieldingSide();
    switch (variable) {
      case TVariable::OffenseDecides: MarkDecision(batting); break;
      case TVariable::DefenseDecides: MarkDecision(fielding); break;
      case TVariable::StatusCount: SayStatusCount(); break;
      case TVariable::Base: ExpandAnnouncerMessage(FTables.GetBaseNameMessage(FGame.GetLastLineupChange().Base)); break;
      case TVariable::InningsPlayed:
        ExpandAnnouncerMessage(FTables.GetInningsPlayedMessage(FGame.GetInning(), ToInt(batting)));
        break;
      case TVariable::HalfInning: SayHalfInning(0); break;
      case TVariable::NextHalf: SayHalfInning(1); break;
      case TVariable::Score: {
        const auto [less, more] = std::minmax({FGame.GetRuns(TSide::Visitors), FGame.GetRuns(TSide::Home)});
        ExpandAnnouncerMessage(FTables.GetScoreMessage(more, less, FRandom));
        break;
      }
      case TVariable::Lead: SayNumber(std::abs(FGame.GetRunLead(TSide::Home))); break;
      case TVariable::BaseSituation:
        ExpandAnnouncerMessage(FTables.GetBaseSituationMessage(FGame.GetBaseSituation(), FRandom));
        break;
      case TVariable::OutSituation:
        ExpandAnnouncerMessage(FTables.GetOutSituationMessage(FGame.GetOuts(), FRandom));
        break;
      case TVariable::RunsHitsErrors: {
        const storage::TInningStats& inning = GetInning();
        ExpandAnnouncerMessage(FTables.GetRunsHitsErrorsMessage(inning.Of(batting).Runs, inning.Of(batting).Hits,
                                                                inning.Of(fielding).Errors, FRandom));
        break;
      }
      default: return false;
    }
    return true;
  }

  // Variables that name a side's figure.
  bool SayStatistic(const TArguments& arguments) {
    switch (arguments.GetVariable()) {
      case TVariable::PlayerGameStat:
        SayPlayerStat(arguments, TStatisticCategory::InGame, arguments.GetPlayerStat());
        break;
      case TVariable::PlayerSeasonStat:
        SayPlayerStat(arguments, TStatisticCategory::Season, arguments.GetPlayerStat());
        break;
      case TVariable::PlayerCurrentStat:
        SayPlayerStat(arguments, TStatisticCategory::Current, arguments.GetPlayerStat());
        break;
      case TVariable::PlayerStatistic:
        SayPlayerStat(arguments, TStatisticCategory::Season, arguments.GetStatId());
        break;
      case TVariable::TeamGameStat:
        SayTeamStat(arguments, TStatisticCategory::InGame, arguments.GetPlayerStat());
        break;
      case TVariable::TeamStatistic: SayTeamStat(arguments, TStatisticCategory::Season, arguments.GetStatId()); break;
      case TVariable::TeamInningStat:
        SayNumber(GetInningStat(GetSide(arguments), arguments.GetPlayerStat()) + arguments.GetNumber(),
                  arguments.GetNumberForm());
        break;
      case TVariable::PlayerRank: {
        const RWho who = GetPlayer(arguments);
        const auto place =
            FGame.GetStatistics().FindPlayerPlace(who.Side, who.Player, SeasonBoards, arguments.GetStatId());
        if (place) SayNumber(place->Rank, TNumberForm::Ordinal);
        break;
      }
      case TVariable::TeamRank: {
        const auto place = FGame.GetStatistics().FindTeamPlace(GetSide(arguments), SeasonBoards, arguments.GetStatId());
        if (place) SayNumber(place->Rank, arguments.GetNumberForm());
        break;
      }
      case TVariable::DaysPerformance: {
        const RWho who = GetPlayer(arguments);
        const auto count = [&](TStatId statistic) {
          return FGame.GetStatistics().GetPlayerStat(who.Side, who.Player, TStatSource::sdsGM, statistic);
        };
        ExpandAnnouncerMessage(FTables.GetDaysPerformanceMessage(count(TStatId::aidbBB), count(TStatId::aidbH),
                                                                 count(TStatId::aidbAB), FRandom));
        break;
      }
      default: return false;
    }
    return true;
  }

  void SayOther(const TArguments& arguments) {
    const engine::RLineupChange& change = FGame.GetLastLineupChange();
    switch (arguments.GetVariable()) {
      case TVariable::OnDeck: {
        const int place = arguments.GetNumber(1, 1, 9);
        const auto identity = place == 9 ? TPlayerIdentity::OnDeck9 : static_cast<TPlayerIdentity>(8 - place);
        SayPlayer(GetSide(arguments), identity, arguments.GetPersonName());
        break;
      }
      case TVariable::Pitcher:
        SayPlayer(GetSide(arguments), TPlayerIdentity::Pitcher, arguments.GetPersonName());
        break;
      case TVariable::Replaced: SayPlayer(change.Side, TPlayerIdentity::Replaced, arguments.GetPersonName()); break;
      case TVariable::Substitute: SayPlayer(change.Side, TPlayerIdentity::Substitute, arguments.GetPersonName()); break;
      case TVariable::Manager: SayManager(GetSide(arguments), arguments.GetPersonName()); break;
      case TVariable::Team: SayTeam(GetSide(arguments), arguments.Get(TKeyword::TeamName, TTeamName::City)); break;
      case TVariable::BattingSlot: {
        const int slot = GetIdentityBattingSlot(FGame, GetSide(arguments), arguments.GetIdentity());
        slot == 0 ? AppendAnnouncerText("??op") : SayNumber(slot, arguments.GetNumberForm(), TNumberText::Words);
        break;
      }
      case TVariable::ReplacedPosition:
        if (change.Slot == 0) return AppendAnnouncerText("??rd");
        SayPosition(FGame.GetLineupCard(change.Side).GetSlotPosition(change.Slot), arguments);
        break;
      case TVariable::NewPosition: SayPosition(change.Position, arguments); break;
      case TVariable::Inning: SayNumber(FInning, arguments.GetNumberForm()); break;
      case TVariable::NextInning: SayNumber(FGame.GetInning() + 1, arguments.GetNumberForm()); break;
      case TVariable::PreviousInning: SayNumber(FGame.GetInning() - 1, arguments.GetNumberForm()); break;
      default: throw std::logic_error("A language variable has no action.");
    }
  }

  void MarkDecision(TSide side) {
    FLine.Side = side;
    FLine.IsDecision = true;
  }

  TSide GetSide(const TArguments& arguments) const {
    if (const auto selector = arguments.FindSide()) return ResolveTeamSide(FGame, *selector, FRandom);
    const TSide changed = FGame.GetLastLineupChange().Side;
    switch (arguments.GetVariable()) {
      case TVariable::Pitcher:
      case TVariable::Manager: return FGame.GetFieldingSide();
      case TVariable::BattingSlot: return changed;
      case TVariable::Team: return changed == TSide::None ? FGame.GetBattingSide() : changed;
      default: return FGame.GetBattingSide();
    }
  }

  struct RWho {
    TSide Side;
    TRosterIndex Player;
  };
  RWho GetPlayer(const TArguments& arguments) const {
    const TSide side = GetSide(arguments);
    return {side, GetPlayerByIdentity(FGame, side, arguments.GetIdentity())};
  }

  void SayPlayer(TSide side, TPlayerIdentity identity, TPersonName form) {
    const TRosterIndex index = FindPlayerByIdentity(FGame, side, identity);
    const storage::TPlayer* player = index == engine::NoPlayer ? nullptr : FGame.GetLineupCard(side).GetPlayer(index);
    if (!player) return AppendAnnouncerText("??pl");
    SayName(form, player->GetRecord().FirstName, player->GetRecord().LastName);
  }

  void SayManager(TSide side, TPersonName form) {
    const engine::TLineupCard& card = FGame.GetLineupCard(side);
    if (card.GetManagerMode() == storage::TManagerMode::Manual) {
      SayName(form, FGame.GetLocalOptions().FirstName, FGame.GetLocalOptions().LastName);
    } else {
      const storage::RManagerRecord& manager = card.GetManager()->GetDefinition();
      SayName(form, manager.FirstName, manager.LastName);
    }
  }

  void SayName(TPersonName form, const std::string& first, const std::string& last) {
    if (form != TPersonName::Last) AppendAnnouncerText(first);
    if (form == TPersonName::Both && !first.empty() && !last.empty()) AppendAnnouncerText(" ");
    if (form == TPersonName::Last || form == TPersonName::Both) AppendAnnouncerText(last);
    if (!FNames) return;
    const bool isFirst = form == TPersonName::First || form == TPersonName::Nickname;
    const int firstClip = isFirst ? LookUpNameClip(FNames->FirstNames, first) : NoClip;
    firstClip != NoClip ? AddSpeech(FirstNameSource, firstClip)
                        : AddSpeech(LastNameSource, LookUpNameClip(FNames->LastNames, last));
  }

  void SayTeam(TSide side, TTeamName form) {
    const storage::TTeam* team = FGame.GetLineupCard(side).GetTeam();
    if (!team) return AppendAnnouncerText("??tm");
    const int phrase = FTables.GetTeamPhraseMessage(side == TSide::Home ? HomeTeam : VisitingTeam);
    if (form == TTeamName::Name && team->GetName().empty()) {
      return FTables.ReadAnnouncerMessage(phrase).empty() ? AppendAnnouncerText("??tn")
                                                          : ExpandAnnouncerMessage(phrase);
    }
    if (FNames) SpeakTeam(*team, form, phrase);
    switch (form) {
      case TTeamName::City: return AppendAnnouncerText(team->GetCity());
      case TTeamName::Name: return AppendAnnouncerText(team->GetName());
      case TTeamName::Full: return AppendAnnouncerText(team->GetFullName());
      case TTeamName::Member: return AppendAnnouncerText("??tnmn");
    }
  }

  // A team whose name isn't recorded is "the visitors" or "the home team".
  void SpeakTeam(const storage::TTeam& team, TTeamName form, int phrase) {
    const auto speak = [&](TTeamName part, const std::string& name) {
      const int clip = form == part || form == TTeamName::Full ? LookUpNameClip(FNames->Teams, name) : NoClip;
      return clip != NoClip && AddSpeech(TeamNameSource, clip);
    };
    const bool hasCity = speak(TTeamName::City, team.GetCity()), hasName = speak(TTeamName::Name, team.GetName());
    if (!hasCity && !hasName) AddSpeech(MessageSource, phrase);
  }

  void SayPosition(TPosition position, const TArguments& arguments) {
    if (position < TPosition::Pitcher || position > TPosition::RightField) {
      throw std::out_of_range("No position in the field.");
    }
    // The table has the noun first, then two clauses.
    const int form =
        arguments.Get(TKeyword::WFNoun, TPositionForm::VerbClause) == TPositionForm::Noun ? 0 : FRandom.Draw(2) + 1;
    ExpandAnnouncerMessage(FTables.GetPositionNameMessage(ToInt(position), form));
  }

  // The half inning that is being played, or with an offset of 1 the next.
  void SayHalfInning(int offset) {
    const int half = 2 * FGame.GetInning() + (FGame.GetBattingSide() == TSide::Home ? 1 : 0) + offset;
    const int inning = std::exchange(FInning, half / 2);
    ExpandAnnouncerMessage(FTables.GetHalfInningMessage(FInning, half % 2 + 1));
    FInning = inning;
  }

  // For how many days the man is out who was just hurt.
  void SayStatusCount() {
    const engine::RPlay& play = FGame.GetPlay();
    bool several = true;
    if (play.InjuredPlayer == engine::NoPlayer) {
      ExpandAnnouncerMessage(FTables.GetAdjectiveMessage(UnknownCount));
    } else {
      const int days = GetPlayerGameStatus(FGame, play.InjuredSide, play.InjuredPlayer).Value;
      several = days >= 2;
      days == 0 ? ExpandAnnouncerMessage(FTables.GetAdjectiveMessage(No))
                : SayNumber(days, TNumberForm::Cardinal, TNumberText::Choice);
    }
    SayNoun(Days, several);
  }

  void SayNoun(int noun, bool several) {
    AppendAnnouncerText(" ");
    ExpandAnnouncerMessage(FTables.GetNounMessage(noun, several));
  }

  const storage::TInningStats& GetInning() const {
    return FGame.GetInnings().at(static_cast<std::size_t>(FGame.GetInning() - 1));
  }

  int GetInningStat(TSide side, TStatId statistic) const {
    const auto& half = GetInning().Of(side);
    switch (statistic) {
      case TStatId::aidbR: return half.Runs;
      case TStatId::aidbH: return half.Hits;
      case TStatId::aidfE: return half.Errors;
      case TStatId::aidtsrLOBTotal: return half.LeftOnBase;
      default: throw std::out_of_range("BBE Invalid CASE case.");
    }
  }

  void SayPlayerStat(const TArguments& arguments, TStatisticCategory category, TStatId statistic) {
    const RWho who = GetPlayer(arguments);
    const int value = FGame.GetStatistics().GetPlayerStat(who.Side, who.Player, GetStatSource(category), statistic);
    SayNumber(value + arguments.GetNumber(), arguments.GetNumberForm());
  }

  void SayTeamStat(const TArguments& arguments, TStatisticCategory category, TStatId statistic) {
    SayNumber(FGame.GetStatistics().GetTeamStat(GetSide(arguments), category, statistic) + arguments.GetNumber(),
              arguments.GetNumberForm());
  }

  void SayNumber(int value, TNumberForm form = TNumberForm::Cardinal, TNumberText text = TNumberText::Digits) {
    constexpr int lastPhrase = 33;  // outs
    switch (form) {
      case TNumberForm::Cardinal: return Speak(value, TPhraseForm::Cardinal, text);
      case TNumberForm::Ordinal:
        if (value > 0) Speak(value, TPhraseForm::Ordinal, text);
        return;
      case TNumberForm::Adverbial:
        if (value < 0) return;
        if (value <= 2) return ExpandAnnouncerMessage(FTables.GetAdjectiveMessage(Never + value));
        Speak(value, TPhraseForm::Cardinal);
        return SayNoun(Times, true);
      case TNumberForm::Average:
        if (value >= 0) AppendAnnouncerText(WithPoint(value, 3).substr(value < 1000 ? 1 : 0));
        return SpeakFraction(value, 0, TPhraseForm::Average);
      case TNumberForm::Digit2:
        if (value >= 0) AppendAnnouncerText(WithPoint(value, 2));
        return SpeakFraction(value, 2, TPhraseForm::Cardinal);
      case TNumberForm::InningsPitched:
      case TNumberForm::SeasonInningsPitched:
        if (value >= 0 && value <= lastPhrase) return ExpandAnnouncerMessage(FTables.GetInningsPitchedMessage(value));
        Speak(value / 3, TPhraseForm::Cardinal, text);
        if (form == TNumberForm::SeasonInningsPitched) SayNoun(Innings, true);
        return;
      case TNumberForm::GamesBehind:
        if (value != 1) Speak(value / 2, TPhraseForm::Cardinal, text);
        if (value <= 0 || value % 2 == 0) return;
        AppendAnnouncerText(value == 1 ? " a half" : " and a half");
        AddSpeech(MessageSource, value == 1 ? FSymbols.AHalf : FSymbols.AndAHalf);
        return;
    }
  }

  void Speak(int value, TPhraseForm form, TNumberText text = TNumberText::Digits) {
    AppendAnnouncerText(TNumberSpeaker(FTables, FSymbols, FNotices).SpeakNumber(value, form, text, FSequence));
  }

  // Only the speech: the caller writes the figure.
  void SpeakFraction(int value, int decimals, TPhraseForm form) {
    if (value == 0) AddSpeech(MessageSource, FTables.GetNounMessage(Zero, 0));
    if (value > 0 && FSequence)
      TNumberSpeaker(FTables, FSymbols, FNotices).SayInWords(value, decimals, form, FSequence);
  }

  const engine::TBaseballEngineExecutor& FGame;
  const engine::TTables& FTables;
  const TAnnouncerSymbols& FSymbols;
  platform::TRandom& FRandom;
  platform::TNotices& FNotices;
  const RNameIndexes* FNames;
  RAnnouncement FLine;
  sound::TQNSMssgSeqCollection* FSequence = nullptr;  // where speech goes now; none without speech
  int FInning;                                        // that is spoken of
  int FDepth = 0;
};

}  // namespace

RAnnouncement BuildAnnouncerText(const RAnnouncer& announcer, int message, TSide side) {
  return TAnnouncerText(announcer, side).Build(message);
}

}  // namespace playbyplay
