#include <functional>

#include "bench/safety/LeagueAtPlay.h"
#include "bench/safety/Ordeals.h"
#include "bench/safety/Trials.h"
#include "game/league/Park.h"
#include "reports/ReportBBFieldProps.h"
#include "reports/ReportBoxscore.h"
#include "reports/ReportHtml.h"
#include "storage/disks/InstallDataDisk.h"
#include "storage/files/Texts.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Statistics.h"
#include "storage/teams/Organization.h"
#include "tests/engine/RuleFile.h"
#include "tests/support/Damage.h"

namespace fs = std::filesystem;

namespace bench {

namespace {

constexpr char League[] = "Data/Halcyon.WDD/ORG00001/";

// Whether it went through. A refusal with an exception is no fault here.
bool GoesThrough(const std::function<void()>& action) {
  try {
    action();
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

// A game with the announcer and its reports; applying, saving and reading again.
bool UseLeague(TLeagueAtPlay& league, const engine::RPark& park = {}) {
  const bool isPlayed = GoesThrough([&] {
    league.BeginGame(park);
    GoesThrough([&] { league.MakeGameReports(); });
    league.PlayGame();
    league.FinishGame();
    league.Save();
  });
  if (!isPlayed) return false;
  GoesThrough([&] { league.MakeGameReports(); });
  league.ReadAnew();
  return GoesThrough([&] { league.MakeSeasonReports(); });
}

bool UseBoxscore(TLeagueAtPlay& league, const fs::path& file) {
  return GoesThrough([&] {
    storage::TOrganization& organization = league.GetOrganization();
    const auto boxscore = storage::LoadBoxscore(organization, file.filename().string()).value();
    for (const storage::TOrganization* season : {&organization, static_cast<storage::TOrganization*>(nullptr)}) {
      GoesThrough([&] { reports::WriteHTML(reports::TReportBoxscore(boxscore, {.Season = season})); });
    }
    const storage::TComponentId home = boxscore.Home.Key.Team;
    const int day = std::stoi(file.extension().string().substr(1));
    if (storage::TGame* game = organization.GetSchedule().EditTeamGame(home, day))
      game->EditGameHistory(1).Applied = false;
    league.GetResults().ApplyGameResult(home, day, 1);
    league.Save();
    league.ReadAnew();
    league.MakeSeasonReports();
  });
}

bool UseBallpark(TLeagueAtPlay& league, const fs::path&) {
  return GoesThrough([&] {
    storage::TFieldOptions field(league.GetSettings(), "FL-DWIND");
    const storage::RDate date = league.GetOrganization().GetSchedule().GetDate(0);
    reports::WriteHTML(reports::tReportBBFieldProps(field, date));
    league.BeginGame(game::GetPark(field, date.Year));
    league.PlayGame();
    field.Save();
    storage::TFieldOptions(league.GetSettings(), "FL-DWIND");
  });
}

bool UseSeasonDisk(TLeagueAtPlay& league, const fs::path& file) {
  const auto install = [&] {
    const auto offer = storage::EvaluateFolder(league.GetSettings(), file.parent_path());
    Require(offer.InstallState == storage::RInstallOffer::TState::Installable, "It is no season.");
    storage::InstallDataDisk(league.GetSettings(), offer);
    league.ReadAnew();
  };
  return GoesThrough(install) && UseLeague(league);
}

bool UseAnyFile(TLeagueAtPlay& league, const fs::path&) {
  return UseLeague(league);
}

struct RKindOfFile {
  std::string_view Name;
  std::vector<std::string> Patterns;  // of paths in the home; "HH" stands for the next game's home team
  bool (*Use)(TLeagueAtPlay& league, const fs::path& file);
};

std::vector<RKindOfFile> GetKindsOfFiles() {
  const std::string league = League;
  return {{"players", {"Data/Halcyon.WDD/PLAYERS.DAT", "Data/Halcyon.WDD/?STAT.DAT"}, UseAnyFile},
          {"league", {league + "ORG.*", league + "SCHEDULE.ORG", league + "T000HH??.ORG"}, UseAnyFile},
          {"statistics", {league + "*Plyr*.DAT", league + "*Team*.DAT", league + "PlyrOff.I00"}, UseAnyFile},
          {"boxscores", {league + "T?????G1.000"}, UseBoxscore},
          {"rules", {"Data/Managers/*.MOB"}, UseAnyFile},
          {"ballparks", {"Data/BallParks/*.INI", "Data/Field Effects/*"}, UseBallpark},
          {"seasons", {"Source/*"}, UseSeasonDisk}};
}

// A short season with all kinds of files.
class THostileHome : public TSeasonHome {
public:
  THostileHome() : TSeasonHome(19, 5) {
    fs::copy(INSTALLATION "/Season Disks/Halcyon", *this / "Source");
    fs::copy_file(*this / League / "SCHEDULE.ORG", *this / "Source/SCHEDULE.001", fs::copy_options::overwrite_existing);
    for (const char* link : {"BallParks", "Field Effects"}) fs::remove(*this / "Data" / link);  // to the installation
    Put("Data/BallParks/DWIND.DIB", "");
    for (const std::string file : {"BallParks/FL-DWIND.INI", "Field Effects/FE-WIND.INI"}) {
      const auto bytes = platform::ReadIfPresent(INSTALLATION "/" + file);  // a build without windows has no parks
      if (bytes) Put("Data/" + file, std::string(bytes->begin(), bytes->end()));
    }
    storage::AppendInjury(FPlayed.GetOrganization(), {.Player = storage::TPlayerId{1}, .Length = 3});
    FPlayed.Save();
    FSound = GetContent();
  }

  std::vector<std::string> Find(const std::vector<std::string>& patterns) {
    const storage::TSchedule& schedule = FPlayed.GetOrganization().GetSchedule();
    const auto next = schedule.CreateGameList(schedule.GetCurrentDay(), {storage::TGameStatus::Ready},
                                              {storage::TGameControl::Manual, storage::TGameControl::Automatic});
    std::vector<std::string> files;
    for (std::string pattern : patterns) {
      if (const std::size_t at = pattern.find("HH"); at != pattern.npos) {
        pattern.replace(at, 2, storage::PadNumber(ToInt(next.at(0).HomeTeam), 2));
      }
      for (const auto& [file, content] : FSound) {
        if (platform::MatchesPattern(file, pattern)) files.push_back(file);
      }
    }
    Require(!files.empty(), "There is no such file.");
    return files;
  }

  // The league starts with the file changed, and with dice that the number decides.
  TLeagueAtPlay& Change(int number, const std::string& file, const std::function<void(platform::TBytes&)>& change) {
    Restore(FSound);
    platform::TBytes bytes = platform::ToBytes(FSound.at(file));
    change(bytes);
    platform::GetDisk().Write(*this / file, bytes);
    FPlayed.Notices.clear();
    FPlayed.Seed(static_cast<std::uint32_t>(number));
    FPlayed.ReadAnew();
    return FPlayed;
  }

private:
  TLeagueAtPlay FPlayed;
  TContent FSound;
};

struct RField {
  std::string File;
  std::size_t First, RecordSize;  // where the records begin, and how they follow
  std::size_t At, Size;
};

// Lists the numbers of a record.
struct TFieldLister {
  std::vector<RField>& Fields;
  RField Record;

  void Add(std::size_t at, std::size_t size) const {
    Fields.push_back({Record.File, Record.First, Record.RecordSize, Record.At + at, size});
  }
  void U8(std::size_t at, const auto&) const { Add(at, 1); }
  void I8(std::size_t at, const auto&) const { Add(at, 1); }
  void U16(std::size_t at, const auto&) const { Add(at, 2); }
  void I16(std::size_t at, const auto&) const { Add(at, 2); }
  void U32(std::size_t at, const auto&) const { Add(at, 4); }
  void I32(std::size_t at, const auto&) const { Add(at, 4); }
  void Text(std::size_t at, std::size_t size, const auto&) const { Add(at, size); }
  void ZeroText(std::size_t at, std::size_t size, const auto&) const { Add(at, size); }
  void FixedText(std::size_t at, std::size_t size, const auto&) const { Add(at, size); }
  void Bytes(std::size_t at, const auto& bytes) const { Add(at, bytes.size()); }
  template <class TPart>
  void Part(std::size_t at, const TPart& part) const {
    Add(at, TPart::Size);
    TFieldLister inner = *this;
    inner.Record.At += at;
    TPart::Fields(inner, part);
  }
};

std::vector<RField> ListFields() {
  using namespace storage;
  std::vector<RField> fields;
  const auto list = [&]<class TRecord>(const TRecord& record, const std::string& file, bool hasHeader) {
    TRecord::Fields(TFieldLister{fields, {file, hasHeader ? TRecord::Size : 0, TRecord::Size, 0, 0}}, record);
  };
  const std::string disk = "Data/Halcyon.WDD/", league = League;
  list(RPlayerRecord(), disk + "PLAYERS.DAT", false);
  list(RBattingRecord(), disk + "NSTAT.DAT", false);
  list(RPitchingRecord(), disk + "PSTAT.DAT", false);
  list(RExtraRecord(), disk + "XSTAT.DAT", false);
  list(RComponentRecord{.Kind = TComponentKind::Team}, league + "ORG.DAT", true);
  list(TPlayerAPMStatus(), league + "PLYRAPM.DAT", true);
  list(tYTDInjuredPlayer(), league + "PLYRINJ.DAT", false);
  const auto listStatistics = [&](const auto&... records) { (list(records, league + records.File, true), ...); };
  listStatistics(RPlayerBatting(), RPlayerFielding(), RPlayerPitching(), RTeamBatting(), RTeamFielding(),
                 RBattingStreaks(), RFieldingStreaks(), RPitchingStreaks(), RTeamStreaks());
  return fields;
}

}  // namespace

void UseDamagedCopies(std::string_view name, int first, int count) {
  const auto kinds = GetKindsOfFiles();
  const auto kind = std::ranges::find(kinds, name, &RKindOfFile::Name);
  Require(kind != kinds.end(), "There is no such kind of file.");
  THostileHome home;
  const std::vector<std::string> files = home.Find(kind->Patterns);
  RunTrials(name, first, count, [&](int number) {
    const std::string& file = files[static_cast<std::size_t>(number) % files.size()];
    platform::TRandom random(static_cast<std::uint32_t>(number) * 2654435761u);
    const auto damage = [&](platform::TBytes& bytes) { bytes = support::Damage(std::move(bytes), random); };
    return kind->Use(home.Change(number, file, damage), home / file);
  });
}

void UseExtremeFields(int first, int count) {
  constexpr std::uint8_t extremes[] = {0x7F, 0x80, 0xFF};
  const std::vector<RField> fields = ListFields();
  THostileHome home;
  const int all = static_cast<int>(fields.size() * std::size(extremes));
  RunTrials("fields", first, std::min(count, all - first), [&](int number) {
    const RField& field = fields[static_cast<std::size_t>(number) / std::size(extremes)];
    return UseLeague(home.Change(number, field.File, [&](platform::TBytes& bytes) {
      for (std::size_t at = field.First; at < bytes.size(); at += field.RecordSize) {
        std::fill_n(&bytes[at + field.At], field.Size,
                    extremes[static_cast<std::size_t>(number) % std::size(extremes)]);
      }
    }));
  });
}

void PlayWithHostileRules() {
  using namespace engine::rules;
  const TSeasonHome home(0);
  for (const RHostileCode& code : HostileCodes) {
    TRuleFile file;
    const int block = file.Block(code.Make(file) + Return(0));
    for (int type = 2; type <= 7; ++type)
      file.Rule(engine::TDecisionType(type), Symbol(block) + Call(0) + End, End, {});
    for (const std::string& manager : platform::FindFiles(home / "Data/Managers", "*.MOB")) {
      platform::GetDisk().Write(home / "Data/Managers" / manager, file.GetBytes());
    }
    RunTrials(code.What, 0, 1, [](int) {
      TLeagueAtPlay league;
      league.BeginGame();
      league.PlayGame();
      return true;
    });
  }
}

}  // namespace bench
