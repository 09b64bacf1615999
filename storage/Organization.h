#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "storage/Ids.h"
#include "storage/Lineup.h"
#include "storage/Record.h"

namespace storage {

class TDataDisk;
class TDivision;
class TConference;
class TOrganization;
class TPlayer;
class TSchedule;
class TStatistics;

enum class TComponentKind : std::uint8_t { None, Organization, Conference, Division, Team };

enum class TAffiliation : std::uint8_t { None, HasFarm, IsFarm };

// One 208-byte record of ORG.DAT: the organization itself, a conference, a division or a team. Texts are Windows-1252.
struct RComponentRecord {
  static constexpr std::size_t Size = 208;
  using TRulesBlock = std::array<std::uint8_t, 31>;

  TComponentId Id = TComponentId::None;
  TComponentId Parent = TComponentId::None;
  std::int16_t Sequence = 0;  // display order among those of one kind
  std::string Name;           // at most 35 characters; of a team its nickname
  std::string SecondName;     // at most 25 characters; of a team its city
  std::string Abbreviation;   // at most 4 characters
  TComponentKind Kind = TComponentKind::None;

  // Not of a team.
  bool HasRules = false;
  TRulesBlock Rules{};

  // Of the organization and of a team.
  TAffiliation Affiliation = TAffiliation::None;
  std::uint16_t Partner = 0;  // the other organization's number, or the other team's id in it

  std::uint16_t Flags = 0;  // of the organization: TOrganizationFlag

  // Of a team. Ties and games to adjust by count in the games total, the latter not as played.
  std::int16_t Wins = 0, Losses = 0, Ties = 0, GamesAdjustment = 0;
  std::string Ballpark;  // its code, at most 5 characters
  std::uint8_t FirstSortKey = 0, SecondSortKey = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& component) {
    codec.U16(0, component.Id);
    codec.U16(2, component.Parent);
    codec.I16(4, component.Sequence);
    codec.ZeroText(6, 36, component.Name);
    codec.ZeroText(42, 26, component.SecondName);
    codec.ZeroText(68, 5, component.Abbreviation);
    codec.U8(73, component.Kind);
    switch (component.Kind) {
      case TComponentKind::Organization:
        codec.U16(74, component.Flags);
        codec.U8(76, component.HasRules);
        codec.Bytes(77, component.Rules);
        codec.U8(108, component.Affiliation);
        codec.U16(109, component.Partner);
        break;
      case TComponentKind::Conference:
      case TComponentKind::Division:
        codec.U8(74, component.HasRules);
        codec.Bytes(75, component.Rules);
        break;
      case TComponentKind::Team:
        codec.I16(74, component.Wins);
        codec.I16(76, component.Losses);
        codec.I16(78, component.Ties);
        codec.I16(80, component.GamesAdjustment);
        codec.FixedText(82, 5, component.Ballpark);
        codec.U8(87, component.Affiliation);
        codec.U16(88, component.Partner);
        codec.U8(90, component.FirstSortKey);
        codec.U8(91, component.SecondSortKey);
        break;
      case TComponentKind::None:
        break;
    }
  }
};

enum class TOrganizationFlag : std::uint16_t {
  StatisticsLocked = 2,      // statistics of games between its teams are not saved
  HasStatistics = 4,         // game statistics have been recorded
  InterConferenceGames = 8,  // games between teams of different conferences were
  AIMActive = 16,            // the season is played with injury management
};

// The organization, one of its conferences or divisions, or a team. The organization owns them all; whoever changes one
// goes through operations that mark what has to be saved.
class TBBComponent {
public:
  virtual ~TBBComponent() = default;
  TBBComponent(const TBBComponent&) = delete;
  TBBComponent& operator=(const TBBComponent&) = delete;

  const RComponentRecord& GetRecord() const { return FRecord; }
  TComponentId GetId() const { return FRecord.Id; }
  TComponentKind GetKind() const { return FRecord.Kind; }
  int GetSequence() const { return FRecord.Sequence; }

  virtual TOrganization& GetOrganization() const = 0;
  TBBComponent* GetParent() const;                 // none for the organization
  const TConference* GetConference() const;        // itself or the one it lies in; none for the organization
  const TDivision* GetDivision() const;            // itself or the one it lies in
  bool Contains(const TBBComponent& other) const;  // true for an ancestor of the other
  bool ContainsTeam(TComponentId team) const;

  // A team has nine formats and a division two; the others have one.
  virtual std::string GetName(int format = 0) const;
  virtual std::string GetAbbreviation(int format = 0) const;

  // Its own rules, else those of the nearest above it that has some.
  const RComponentRecord::TRulesBlock* GetEffectiveRules() const;

  // Changes the record and marks everything that has to be saved for it.
  void SetRecord(const RComponentRecord& record);
  void SetNames(std::string_view name, std::string_view secondName, std::string_view abbreviation);
  void SetRules(const RComponentRecord::TRulesBlock* rules);
  void SetAffiliation(TAffiliation kind, std::uint16_t partner);
  virtual void MarkModified();

protected:
  explicit TBBComponent(RComponentRecord record) : FRecord(std::move(record)) {}

  RComponentRecord FRecord;
};

class TConference final : public TBBComponent {
public:
  TConference(TOrganization& organization, RComponentRecord record);
  TOrganization& GetOrganization() const override { return FOrganization; }

private:
  TOrganization& FOrganization;
};

class TDivision final : public TBBComponent {
public:
  TDivision(TOrganization& organization, RComponentRecord record);
  TOrganization& GetOrganization() const override { return FOrganization; }
  std::string GetName(int format = 0) const override;          // 1: with the conference's before it
  std::string GetAbbreviation(int format = 0) const override;  // 1: with the conference's before it

private:
  TOrganization& FOrganization;
};

// A team with its roster and its named lineups, which are read when they are first asked for.
class TTeam final : public TBBComponent {
public:
  static constexpr int RosterLimit = 100;

  TTeam(TOrganization& organization, RComponentRecord record);
  TOrganization& GetOrganization() const override { return FOrganization; }

  // 0, 3 the name; 2 the city; 1, 4 both; 5 both and "(ABBR)"; 6 the city, 7 both, and the division in brackets.
  std::string GetName(int format = 0) const override;
  void MarkModified() override;
  bool IsModified() const { return FModified; }
  void ClearModified() { FModified = false; }

  void SetWinsLosses(int wins, int losses);  // marks nothing
  int GetGamesTotal() const;
  int GetGamesAdjustment() const { return FRecord.GamesAdjustment; }
  int GetGamesPlayed() const { return GetGamesTotal() - GetGamesAdjustment(); }
  std::string GetBallparkCode() const;  // in capitals
  bool IsFarm() const { return FRecord.Affiliation == TAffiliation::IsFarm && FRecord.Partner > 0; }
  bool HasFarm() const { return FRecord.Affiliation == TAffiliation::HasFarm && FRecord.Partner > 0; }

  // The ids of its players, ascending. A place in this list is the player's roster index.
  const std::vector<TPlayerId>& GetRoster() const;
  void SetRoster(std::vector<TPlayerId> players);
  std::optional<TRosterIndex> GetRosterIndex(TPlayerId player) const;
  std::vector<const TPlayer*> GetRosterPlayers() const;  // none for an id that the disk doesn't have

  // Sorted by name without regard to case.
  const std::vector<TLineup>& GetLineups() const;
  const TLineup* FindLineup(std::string_view name) const;
  void SetLineups(std::vector<TLineup> lineups);

private:
  TOrganization& FOrganization;
  bool FModified = false;
  mutable std::optional<std::vector<TPlayerId>> FRoster;
  mutable std::optional<std::vector<TLineup>> FLineups;
};

// One league structure of a data disk, in a folder of its own. The disk owns it and outlives it.
class TOrganization final : public TBBComponent {
public:
  TOrganization(TDataDisk& disk, TOrganizationId id, RComponentRecord record);
  ~TOrganization() override;

  TOrganization& GetOrganization() const override { return const_cast<TOrganization&>(*this); }
  TDataDisk& GetDataDisk() const { return FDisk; }
  TOrganizationId GetOrganizationId() const { return FId; }
  std::string GetFolder() const;  // its folder's full path
  bool Is(TOrganizationFlag flag) const { return (FRecord.Flags & static_cast<unsigned>(flag)) != 0; }
  void SetFlag(TOrganizationFlag flag, bool on);
  bool IsFarm() const { return FRecord.Affiliation == TAffiliation::IsFarm && FRecord.Partner > 0; }
  bool HasFarm() const { return FRecord.Affiliation == TAffiliation::HasFarm && FRecord.Partner > 0; }

  // Conferences and divisions in their sequence, teams by id.
  const std::vector<std::unique_ptr<TConference>>& GetConferences() const { return FConferences; }
  const std::vector<std::unique_ptr<TDivision>>& GetDivisions() const { return FDivisions; }
  const std::vector<std::unique_ptr<TTeam>>& GetTeams() const { return FTeams; }
  TBBComponent* FindComponent(TComponentId id) const;
  TTeam* FindTeam(TComponentId id) const;
  std::vector<TTeam*> GetTeamsOfPlayer(TPlayerId player) const;  // by ascending id

  // Read when first asked for; the season's statistics are those of the organization's nine files.
  TSchedule& GetSchedule() const;
  TStatistics& GetStatistics() const;

  void MarkModified() override;
  bool IsModified() const { return FModified; }
  void ClearModified() { FModified = false; }

private:
  TDataDisk& FDisk;
  TOrganizationId FId;
  bool FModified = false;
  std::vector<std::unique_ptr<TConference>> FConferences;
  std::vector<std::unique_ptr<TDivision>> FDivisions;
  std::vector<std::unique_ptr<TTeam>> FTeams;
  mutable std::unique_ptr<TSchedule> FSchedule;
  mutable std::unique_ptr<TStatistics> FStatistics;
};

}  // namespace storage
