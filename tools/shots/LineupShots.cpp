#include <array>

#include "dialogs/lineups/DlgLineupEditor.h"
#include "dialogs/lineups/DlgLineupSaveAs.h"
#include "dialogs/lineups/DlgLineupsForSeries.h"
#include "dialogs/lineups/SeriesLineups.h"
#include "game/dialogs/DlgLineupDuringGame.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"
#include "tools/shots/Shots.h"

namespace {

using namespace storage;

// A team of 28 on a disk that is never written.
class TSampleTeam {
public:
  TSampleTeam() : FDisk("/nowhere", "Sample") {
    TOrganization& organization = FDisk.CreateOrganization("Lakeshore League");
    const TDivision& division = organization.AddDivision(nullptr, "East");
    FTeam = &organization.AddTeam(&division, "Thunderbirds", "Harbor City Heights");
    constexpr std::array Fielders = {"Alvarez",  "Whitlock", "Okafor",   "Brandt",          "Castellano", "Mercer",
                                     "Delacruz", "Hollis",   "Nakamura", "Fairbanks-Smith", "Kirkwood",   "Lomax",
                                     "Bauer",    "Espinoza", "Mu\xF1oz", "Wwwwwwwwwwwwwww", "Fontaine"};
    constexpr std::array Pitchers = {"Pruitt",  "Ashby", "Coyle",  "Dunning", "Ferro",          "Grady",
                                     "Haskell", "Ibsen", "Jessup", "Tillman", "Castellano-Ruiz"};
    for (std::size_t i = 0; i < Fielders.size(); ++i)
      Add(Fielders[i], static_cast<int>(i), static_cast<int>(2 + i % 6));
    for (std::size_t i = 0; i < Pitchers.size(); ++i) Add(Pitchers[i], static_cast<int>(i), 1);
  }

  const TTeam& Get() const { return *FTeam; }

  void AddLineup(const std::string& name, int first) {
    TLineup lineup(name);
    for (int slot = 1; slot <= 8; ++slot)
      lineup.SetSlot(slot, static_cast<TPlayerId>(first + slot), TPosition(slot + 1));
    lineup.SetSlot(9, static_cast<TPlayerId>(first + 9), TPosition::DesignatedHitter);
    lineup.SetSlot(10, static_cast<TPlayerId>(18 + first), TPosition::Pitcher);
    lineup.AddListed(static_cast<TPlayerId>(17));
    FTeam->EditLineups().AddSymbol(lineup);
  }

private:
  void Add(const char* name, int number, int position) {
    RPlayerRecord card{.PrimaryPosition = static_cast<std::uint8_t>(position)};
    card.LastName = name;
    card.FirstName = number % 5 == 0 ? "Maximilian" : "Emil";
    card.Bats = static_cast<THand>(number % 3);
    card.Throws = static_cast<THand>(number % 2);
    card.Speed = static_cast<std::uint8_t>(5 + number * 7 % 14);
    card.FieldingRatings[static_cast<std::size_t>(position - 1)] = static_cast<std::uint8_t>(1 + number % 10);
    if (number % 4 == 0) card.FieldingRatings[3] = 5;
    if (position == 1) {
      card.StartingGrade = static_cast<std::uint8_t>(number % 3 ? 8 + number % 10 : 0);
      card.ReliefGrade = static_cast<std::uint8_t>(number % 2 ? 0 : 6 + number % 9);
      card.PitchingCodes = static_cast<std::uint8_t>(16 << number % 4);
    }
    FTeam->AddPlayer(FDisk.AddPlayer(card)->GetId());
  }

  TDataDisk FDisk;
  TTeam* FTeam;
};

const storage::TPalette Evening = {MakeColor(16, 34, 28),    MakeColor(143, 211, 242), MakeColor(169, 184, 176),
                                   MakeColor(255, 163, 140), MakeColor(185, 143, 134), MakeColor(251, 246, 230),
                                   MakeColor(251, 246, 230), MakeColor(242, 194, 87),  MakeColor(242, 194, 87),
                                   MakeColor(207, 166, 245), MakeColor(242, 194, 87)};

dialogs::RLineupDialogOptions GetOptions(TSide side) {
  return {.Side = side, .Colors = Evening, .OnReportRequest = [](auto, auto, auto) {}};
}

// The teams of one evening: its objects outlive the windows.
struct RSample {
  TSampleTeam Team;
  engine::TLineupCard Card;

  RSample() {
    Team.AddLineup("vs. left-handers", 0);
    Team.AddLineup("The lineup for the second game of a doubleheader", 1);
    TRules rules;
    rules.DesignatedHitter = true;
    Card.SetRules(rules);
    Card.SetTeam(&Team.Get());
    Card.LoadLineup(Team.Get().FindLineup("vs. left-handers"));
  }
};

// A card in the middle of an inning: the fourth man is at bat, the second and third are on.
class TCardAtBat final : public engine::TLineupCard {
public:
  std::unique_ptr<TLineupCard> Clone() const override { return std::unique_ptr<TLineupCard>(new TCardAtBat(*this)); }
  int GetNextBattingSlot() const override { return 5; }
  int FindPlayerOnBase(TRosterIndex player) const override {
    constexpr std::array Bases = {-1, -1, 3, 1, 0, -1, -1, -1, -1, -1, -1};
    const auto* status = GetStatus(player);
    return status ? Bases.at(status->Slot) : -1;
  }
};

// Some players are tired, two can't play.
void TireOut(engine::TLineupCard& card) {
  TPlayerStatusCollection statuses;
  for (int i = 0; i < card.GetPlayerCount(); ++i) {
    TPlayerStatus status{.Condition = RConditionRecord{.Condition = static_cast<TCondition>(1 + i % 7)}};
    if (i == 4 || i == 20) {
      status.Role = TRole::Restricted;
      status.Condition->Restriction = i == 4 ? TRestriction::Injured : TRestriction::FifteenDayList;
      status.Condition->RestrictionDays = 12;
    }
    statuses.emplace_back(status);
  }
  card.ApplyPlayerStatuses(statuses);
}

const TShot BeforeGame("lineup", [] {
  static RSample sample;
  if (!sample.Card.HasStatuses()) TireOut(sample.Card);
  sample.Card.AssignSlot(7, engine::NoPlayer, TPosition::None);
  sample.Card.AssignSlot(3, sample.Card.GetSlotPlayer(3), TPosition::None);
  return std::make_unique<dialogs::TDlgLineupSelectOrDropForm>(sample.Card, GetOptions(TSide::Visitors));
});

const TShot Editor("lineup-editor", [] {
  static RSample sample;
  return std::make_unique<dialogs::TDlgLineupEditorForm>(sample.Card, GetOptions(TSide::None));
});

const TShot Series("lineups-for-series", [] {
  static RSample sample;
  const auto& lineups = sample.Team.Get().GetLineups();
  engine::RSeriesLineups series{.VsLeft = {lineups.back()}};
  for (int pitcher = 18; pitcher <= 22; ++pitcher) {
    series.Rotation.emplace_back(dialogs::MakePitcherLineup(static_cast<TPlayerId>(pitcher), true));
  }
  series.Rotation.emplace_back(lineups.front());
  return std::make_unique<dialogs::TDlgLineupsForSeriesForm>(sample.Card, series, GetOptions(TSide::Visitors));
});

const TShot SaveAs("lineup-save-as", [] { return std::make_unique<dialogs::TDlgLineupSaveAsForm>(nullptr); });

template <class TForm>
std::unique_ptr<QWidget> MakeDuringGame(game::TDuringGameMode mode) {
  static RSample sample;
  static TCardAtBat card;
  card.SetTeam(&sample.Team.Get());
  card.LoadLineup(sample.Team.Get().FindLineup("vs. left-handers"));
  card.SetPlayerStatus(card.GetSlotPlayer(5), TRole::Injured, 4, 5, card.GetSlotPosition(5));
  card.SetPlayerStatus(card.GetSlotPlayer(6), TRole::Ejected, 0, 6, card.GetSlotPosition(6));
  card.SetPlayerStatus(TRosterIndex{10}, TRole::TakenOut, 0, 0, TPosition::None);
  return std::make_unique<TForm>(card, GetOptions(TSide::Home), mode);
}

const TShot Defense("lineup-defense", [] {
  return MakeDuringGame<game::TDlgLineupDuringGameDefensiveForm>(game::TDuringGameMode::Substitute);
});
const TShot Offense("lineup-offense", [] {
  return MakeDuringGame<game::TDlgLineupDuringGameOffensiveForm>(game::TDuringGameMode::Substitute);
});
const TShot DisplayOnly("lineup-display", [] {
  return MakeDuringGame<game::TDlgLineupDuringGameDefensiveForm>(game::TDuringGameMode::Display);
});

}  // namespace
