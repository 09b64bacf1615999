#include "league/season/schedules/CSVSchedule.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "league/season/schedules/ScheduleDraft.h"
#include "league/season/schedules/ScheduleLimits.h"
#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/teams/Organization.h"

namespace season {

using platform::EqualsInAnyCase;
using storage::TComponentId;
using storage::TGameKind;
using storage::TTeam;

namespace {

enum TCSVColumn : std::size_t {
  DateColumn,
  GameColumn,
  TimeColumn,
  VisitorsColumn,
  HomeColumn,
  LeagueColumn = 7,  // the visitors', and both teams' unless the file is an inter-league one
  HomeLeagueColumn,
  ColumnCount
};

constexpr std::string_view InterLeagueMark = "InterLeague";

// A file names a team by its city, and in a longer form where that doesn't tell it from another of its league.
using TNameForm = std::string (TTeam::*)() const;
constexpr TNameForm CityForm = &TTeam::GetCity, FullNameForm = &TTeam::GetFullName,
                    AbbreviatedForm = &TTeam::GetNameWithAbbreviation;

[[noreturn]] void RefuseLine(int line, const std::string& reason) {
  throw EScheduleError("Error in or around line " + std::to_string(line) + " of the import file\n\n" + reason);
}

std::string TrimField(std::string_view field) {
  const std::size_t first = field.find_first_not_of(" \t");
  if (first == std::string_view::npos) return {};
  return std::string(field.substr(first, field.find_last_not_of(" \t") - first + 1));
}

// A field in quotes may hold commas, and quotes that are doubled. Those that the line lacks are empty.
std::vector<std::string> SplitFields(std::string_view line) {
  std::vector<std::string> fields(1);
  bool isQuoted = false;
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (line[i] == ',' && !isQuoted) {
      fields.emplace_back();
    } else if (line[i] != '"' || (!isQuoted && !TrimField(fields.back()).empty())) {
      fields.back() += line[i];
    } else if (isQuoted && line.substr(i).starts_with("\"\"")) {
      fields.back() += line[++i];
    } else {
      isQuoted = !isQuoted;
    }
  }
  fields.resize(ColumnCount);
  for (std::string& field : fields) field = TrimField(field);
  return fields;
}

std::string QuoteField(const std::string& field) {
  if (field.find_first_of(",\"") == std::string::npos) return field;
  std::string quoted = "\"";
  for (const char c : field) quoted.append(c == '"' ? 2 : 1, c);
  return quoted + '"';
}

std::optional<storage::RDate> ParseCSVDate(std::string text, int nearYear) {
  constexpr int firstYear = 1800, lastYear = 2999;
  const std::size_t yearAt = text.rfind('/') + 1;
  const std::string digits = text.substr(yearAt);
  if (!digits.empty() && digits.size() <= 2 && digits.find_first_not_of("0123456789") == std::string::npos) {
    const int year = std::stoi(digits);
    text = text.substr(0, yearAt) + std::to_string(year + (nearYear - year + 50) / 100 * 100);
  }
  const auto date = storage::ParseDateText(text);
  return date && date->Year >= firstYear && date->Year <= lastYear ? date : std::nullopt;
}

void ParseCSVLine(RScheduleFile& file, std::string_view line, int number, int nearYear) {
  const std::vector<std::string> fields = SplitFields(line);
  const std::string &first = fields[DateColumn], &gameOfDay = fields[GameColumn];
  if (first == InterLeagueMark) file.InterLeague = true;
  if (first == InterLeagueMark || first == "Date" || first == "ALTeams" || first == "NLTeams") return;
  if (gameOfDay != "1" && gameOfDay != "2") return;
  const auto date = ParseCSVDate(first, nearYear);
  if (!date) RefuseLine(number, "\"" + first + "\" is not a date. Write month/day/year.");
  const RScheduleFile::RGame game{
      .Line = number,
      .Date = *date,
      .GameOfDay = gameOfDay == "2" ? 2 : 1,
      .IsAtNight = fields[TimeColumn] != "D",
      .Visitors = {fields[VisitorsColumn], fields[LeagueColumn]},
      .Home = {fields[HomeColumn], fields[file.InterLeague ? HomeLeagueColumn : LeagueColumn]}};
  if (game.Visitors.Name.empty() || game.Home.Name.empty()) RefuseLine(number, "The game needs two teams.");
  if (game.Visitors == game.Home) RefuseLine(number, game.Home.Name + " can't play against itself.");
  file.Games.push_back(game);
}

std::string GetLeagueInitials(const TTeam& team) {
  return team.GetConference() ? team.GetConference()->GetAbbreviation() : "";
}

RScheduleKey GetOwnKey(const TTeam& team) {
  const auto getKey = [](const TTeam& of, TNameForm form) {
    return RScheduleKey{TrimField((of.*form)()), GetLeagueInitials(of)};
  };
  for (const TNameForm form : {CityForm, FullNameForm}) {
    const RScheduleKey key = getKey(team, form);
    const auto isSame = [&](const auto& other) { return getKey(*other, form) == key; };
    if (!key.Name.empty() && std::ranges::count_if(team.GetOrganization().GetTeams(), isSame) == 1) return key;
  }
  return getKey(team, AbbreviatedForm);
}

bool HasGamesBetweenLeagues(const storage::TSchedule& schedule, const TTeamMatches& keys) {
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      const auto home = keys.find(game->Home.Team), visitors = keys.find(game->Visitors.Team);
      if (home != keys.end() && visitors != keys.end() && home->second.League != visitors->second.League) return true;
    }
  }
  return false;
}

// Then it is listed on its new day.
bool IsMadeUpLater(const storage::TGame& game, int gameOfDay) {
  const storage::TGameHistory* history = game.GetGameHistory(gameOfDay);
  return history && history->Notes && history->Notes->GetMakeUpDay();
}

// Files from elsewhere call the first two leagues by other initials.
std::string_view GetOtherInitials(std::string_view league) {
  constexpr std::pair<std::string_view, std::string_view> same[] = {{"L1", "AL"}, {"L2", "NL"}};
  for (const auto& [one, other] : same) {
    if (EqualsInAnyCase(league, one)) return other;
    if (EqualsInAnyCase(league, other)) return one;
  }
  return {};
}

// How closely a key has to fit a team.
struct RKeyFit {
  TNameForm NameForm;
  bool IsWholeName;
  bool IsOwnLeague;  // else any will do, unless the league has initials that all files know

  bool Holds(const RScheduleKey& key, const TTeam& team) const {
    const std::string name = TrimField((team.*NameForm)()), league = GetLeagueInitials(team);
    if (name.empty() || !EqualsInAnyCase(IsWholeName ? key.Name : key.Name.substr(0, name.size()), name)) return false;
    const std::string_view other = GetOtherInitials(league);
    if (EqualsInAnyCase(key.League, league)) return true;
    return other.empty() ? !IsOwnLeague : EqualsInAnyCase(key.League, other);
  }
};

class TScheduleImport {
public:
  // `keepsDates`: what the file says of past days is known.
  TScheduleImport(const storage::TSchedule& schedule, const TTeamMatches& matches, bool keepsDates)
      : FSchedule(schedule), FKeepsDates(keepsDates), FDraft(schedule.GetSeasonSettings().StartDate) {
    for (const auto& [team, key] : matches) {
      if (const TTeam* found = schedule.GetOrganization().FindTeam(team)) FTeams[key] = found;
    }
  }

  bool IsEmpty() const { return FDraft.GetLength() == 0; }

  void Add(const RScheduleFile::RGame& game, int day) {
    const auto home = FTeams.find(game.Home), visitors = FTeams.find(game.Visitors);
    if (home == FTeams.end() || visitors == FTeams.end()) return;
    if (FKeepsDates && IsPast(day, *home->second, *visitors->second)) return;
    try {
      Place(game, day, *home->second, *visitors->second);
    } catch (const EScheduleError& reason) {
      RefuseLine(game.Line, reason.what());
    }
  }

  // A game that the schedule has already keeps its managers and lineups.
  void AddTo(storage::TSchedule& schedule) {
    for (int day = 0; day < FDraft.GetLength(); ++day) {
      for (const TScheduleDraft::RGame& game : std::vector(FDraft.GetGames(day))) {
        const storage::TGame* old = FSchedule.GetTeamGame(game.Home, day);
        if (old && old->Home.Team == game.Home && old->Visitors.Team == game.Visitors && old->Kind == game.Kind) {
          FDraft.Remove(game.Home, day);
        }
      }
    }
    FDraft.AddTo(schedule);
  }

private:
  // A day that has begun may still have open games.
  bool IsPast(int day, const TTeam& home, const TTeam& visitors) const {
    const storage::TGame* old = FSchedule.GetTeamGame(home.GetId(), day);
    return day < FSchedule.GetCurrentDay() || (old && old->Has(visitors.GetId()) && HasBegun(*old));
  }

  void Place(const RScheduleFile::RGame& game, int day, const TTeam& home, const TTeam& visitors) {
    CheckScheduleDay(day);
    if (day < FSchedule.GetCurrentDay()) throw EScheduleError("The game would be before the schedule's current day.");
    const TScheduleDraft::RGame* earlier = FDraft.Find(home.GetId(), day);
    const bool isSamePair = earlier == FDraft.Find(visitors.GetId(), day);
    for (const TTeam* team : {&visitors, &home}) {
      const storage::TGame* old = FSchedule.GetTeamGame(team->GetId(), day);
      if (old && HasBegun(*old)) throw EScheduleError(team->GetFullName() + " has already played on that day.");
      const bool isNew = FListed.emplace(day, team->GetId(), game.GameOfDay).second;
      if (!isNew || (!isSamePair && FDraft.Find(team->GetId(), day))) {
        throw EScheduleError(team->GetFullName() + " has another game on that day in this file.");
      }
    }
    if (earlier && game.GameOfDay == 1) return;  // the line of the second game came first
    const TGameKind single = game.IsAtNight ? TGameKind::Night : TGameKind::Day;
    FDraft.Remove(home.GetId(), day);
    FDraft.Add(day, {home.GetId(), visitors.GetId(), game.GameOfDay == 2 ? TGameKind::DoubleHeader : single});
  }

  const storage::TSchedule& FSchedule;
  const bool FKeepsDates;
  std::map<RScheduleKey, const TTeam*> FTeams;
  TScheduleDraft FDraft;
  std::set<std::tuple<int, TComponentId, int>> FListed;  // day, team, game of the day
};

}  // namespace

std::strong_ordering RScheduleKey::operator<=>(const RScheduleKey& other) const {
  const std::string own = platform::ToUpper(GetText()), others = platform::ToUpper(other.GetText());
  const auto getPlace = [](const std::string& text) {
    return std::tuple<bool, char, const std::string&>(text.back() != '1', text.back(), text);
  };
  return getPlace(own) <=> getPlace(others);
}

std::vector<RScheduleKey> RScheduleFile::GetKeys() const {
  constexpr std::size_t shortest = 3;
  std::set<RScheduleKey> keys;
  for (const RGame& game : Games) keys.insert({game.Visitors, game.Home});
  std::erase_if(keys, [](const RScheduleKey& key) { return key.GetText().size() < shortest; });
  return {keys.begin(), keys.end()};
}

RScheduleFile ParseCSVSchedule(std::string_view text, int nearYear) {
  constexpr std::string_view utf8Mark = "\xEF\xBB\xBF";
  const std::string converted = text.starts_with(utf8Mark) ? platform::FromUtf8(text.substr(utf8Mark.size())) : "";
  if (text.starts_with(utf8Mark)) text = converted;
  RScheduleFile file;
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    ParseCSVLine(file, text.substr(0, end), number, nearYear);
    text.remove_prefix(std::min(end + (text.substr(end).starts_with("\r\n") ? 2 : 1), text.size()));
  }
  if (file.Games.empty()) {
    throw EScheduleError(
        "The file has no games in it. A line for a game has: date, 1 or 2, D or N, visiting team, home team.");
  }
  return file;
}

RScheduleFile ReadCSVSchedule(const std::filesystem::path& file, const storage::TSchedule& schedule) {
  const platform::TBytes bytes = platform::GetDisk().Read(file);
  return ParseCSVSchedule(std::string(bytes.begin(), bytes.end()), schedule.GetSeasonSettings().StartDate.Year);
}

std::string MakeCSVSchedule(const storage::TSchedule& schedule) {
  TTeamMatches keys;
  for (const auto& team : schedule.GetOrganization().GetTeams()) keys[team->GetId()] = GetOwnKey(*team);
  const bool isInterLeague = schedule.GetSeasonSettings().InterLeague || HasGamesBetweenLeagues(schedule, keys);
  std::string text = "Date,Game,Time,Visiting Team,Home Team,Visiting Starter,Home Starter,";
  text += isInterLeague ? "Visiting League,Home League\r\n" + std::string(InterLeagueMark) + "\r\n" : "League\r\n";
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    std::string date = DateTextSlashYYYY(schedule.GetDate(day));
    date.erase(date.rfind('/') + 1, 2);  // the century
    for (const storage::TGame* game : schedule.GetGames(day)) {
      if (!keys.contains(game->Home.Team) || !keys.contains(game->Visitors.Team)) continue;
      const RScheduleKey &home = keys[game->Home.Team], &visitors = keys[game->Visitors.Team];
      int number = 0;
      for (int gameOfDay = 1; gameOfDay <= CountGames(game->Kind); ++gameOfDay) {
        if (IsMadeUpLater(*game, gameOfDay)) continue;
        text += date + "," + std::to_string(++number) + (game->Kind == TGameKind::Night ? ",N," : ",D,") +
                QuoteField(visitors.Name) + "," + QuoteField(home.Name) + ",,," + QuoteField(visitors.League) +
                (isInterLeague ? "," + QuoteField(home.League) : "") + "\r\n";
      }
    }
  }
  return text;
}

void ExportCSVSchedule(const std::filesystem::path& file, const storage::TSchedule& schedule) {
  const std::string text = MakeCSVSchedule(schedule);
  platform::SaveFile(file, platform::TBytes(text.begin(), text.end()));
}

TTeamMatches MatchTeams(const storage::TOrganization& organization, std::vector<RScheduleKey> keys) {
  constexpr RKeyFit fits[] = {{AbbreviatedForm, true, true}, {FullNameForm, true, true}, {CityForm, true, true},
                              {FullNameForm, true, false},   {CityForm, true, false},    {CityForm, false, true},
                              {CityForm, false, false}};
  TTeamMatches matches;
  for (const RKeyFit& fit : fits) {
    for (const auto& team : organization.GetTeams()) {
      if (matches.contains(team->GetId())) continue;
      const auto key = std::ranges::find_if(keys, [&](const RScheduleKey& each) { return fit.Holds(each, *team); });
      if (key == keys.end()) continue;
      matches[team->GetId()] = *key;
      keys.erase(key);
    }
  }
  return matches;
}

bool ImportCSVSchedule(storage::TSchedule& schedule, const RScheduleFile& file, const TTeamMatches& matches,
                       bool useStartDate) {
  const storage::RDate firstDate = file.Games.at(0).Date, startDate = schedule.GetSeasonSettings().StartDate;
  const bool isOfThisSeason = startDate <= firstDate && DaysBetween(startDate, firstDate) < schedule.GetSeasonLength();
  const storage::RDate dayZero = isOfThisSeason ? startDate : firstDate;
  TScheduleImport games(schedule, matches, isOfThisSeason);
  bool isInOrder = true;
  for (const RScheduleFile::RGame& game : file.Games) {
    const int day = DaysBetween(dayZero, game.Date);
    if (day >= 0) games.Add(game, day);
    isInOrder = isInOrder && day >= 0;
  }
  if (games.IsEmpty()) {
    throw EScheduleError(isOfThisSeason
                             ? "The file has no game between two matched teams on a day that hasn't been played yet."
                             : "The file has no game between two matched teams.");
  }
  games.AddTo(schedule);
  storage::RSeasonSettings settings = schedule.GetSeasonSettings();
  if (useStartDate) settings.StartDate = dayZero;
  settings.InterLeague = file.InterLeague;
  schedule.SetSeasonSettings(settings);
  return isInOrder;
}

}  // namespace season
