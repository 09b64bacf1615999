#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "storage/files/FolderFiles.h"
#include "storage/files/Ids.h"
#include "storage/files/Record.h"
#include "storage/files/WholeFile.h"
#include "storage/settings/Rules.h"
#include "storage/teams/Lineup.h"

namespace storage {

class TDataDisk;
class TDivision;
class TConference;
class TOrganization;
class TPlayer;
class TSchedule;
class TStatistics;
class TTeam;

enum class TComponentKind : std::uint8_t { None, Organization, Conference, Division, Team };

enum class TAffiliation : std::uint8_t { None, HasFarm, IsFarm };

// One 208-byte record of ORG.DAT: the organization itself, a conference, a division or a team. Texts are Windows-1252.
struct RComponentRecord {
  static constexpr std::size_t Size = 208;
  using TDraftRules = std::array<std::uint8_t, 14>;
  using TWaiverRules = std::array<std::uint8_t, 6>;

  TComponentId Id = TComponentId::None;
  TComponentId Parent = TComponentId::None;
  std::int16_t Sequence = 0;  // display order among those of one kind
  std::string Name;           // at most 35 characters; of a team its nickname
  std::string SecondName;     // at most 25 characters; of a team its city
  std::string Abbreviation;   // at most 4 characters
  TComponentKind Kind = TComponentKind::None;

  // Not of a team.
  bool HasRules = false;
  TRules::TBlock Rules{};

  // Of the organization and of a team.
  TAffiliation Affiliation = TAffiliation::None;
  std::uint16_t Partner = 0;  // the other organization's number, or the other team's id in it

  // Of the organization.
  std::uint16_t Flags = 0;  // of TOrganizationFlag
  bool HasDraftRules = false, HasWaiverRules = false;
  TDraftRules DraftRules{};
  TWaiverRules WaiverRules{};
  std::uint16_t LastDeletedTeam = 0;  // the highest id among them

  // Of a team. These four add up to its number of games. Those of the adjustment weren't played.
  std::int16_t Wins = 0, Losses = 0, Ties = 0, GamesAdjustment = 0;
  std::string Ballpark;                              // its code, at most 5 characters
  std::uint8_t FirstSortKey = 0, SecondSortKey = 0;  // its places in the two orders of a draft
  std::int32_t Scout = 0, GeneralManager = 0;        // 0: none; the manager's number is one less
  std::uint32_t ScoutMark = 0, ManagerMark = 0;      // by which their installation knows them again; 0: unknown
  std::uint32_t SentMark = 0;  // of what its owner last sent the commissioner of a shared league; 0: nothing

  bool operator==(const RComponentRecord&) const = default;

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
        codec.U8(111, component.HasDraftRules);
        codec.Bytes(112, component.DraftRules);
        codec.U8(126, component.HasWaiverRules);
        codec.Bytes(127, component.WaiverRules);
        codec.U16(133, component.LastDeletedTeam);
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
        codec.I32(92, component.Scout);
        codec.I32(96, component.GeneralManager);
        codec.U32(100, component.ScoutMark);
        codec.U32(104, component.ManagerMark);
        codec.U32(108, component.SentMark);
        break;
      case TComponentKind::None: break;
    }
  }
};

enum class TOrganizationFlag : std::uint16_t {
  StatisticsLocked = 2,         // statistics of games between its teams are not saved
  HasStatistics = 4,            // game statistics have been recorded
  HasInterConferenceGames = 8,  // games between teams of different conferences have been recorded
  AIMActive = 16,               // the season is played with injury management
};

// The organization, one of its conferences or divisions, or a team. The organization owns them all; change them only
// through operations that mark what has to be saved.
class TBBComponent {
public:
  virtual ~TBBComponent() = default;
  TBBComponent(const TBBComponent&) = delete;
  TBBComponent& operator=(const TBBComponent&) = delete;

  const RComponentRecord& GetRecord() const { return FRecord; }
  TComponentId GetId() const { return FRecord.Id; }
  TComponentKind GetKind() const { return FRecord.Kind; }
  int GetSequence() const { return FRecord.Sequence; }

  TOrganization& GetOrganization() const { return FOrganization; }  // can be changed: const covers only the component
  TBBComponent* GetParent() const;                                  // none for the organization
  const TConference* GetConference() const;        // itself, or the one that contains it; none for the organization
  const TDivision* GetDivision() const;            // itself, or the one that contains it
  bool Contains(const TBBComponent& other) const;  // true for an ancestor of the other
  bool ContainsTeam(TComponentId team) const;

  // All components of one kind that it contains, itself included, in their order.
  std::vector<TBBComponent*> CreateComponentList(TComponentKind kind) const;

  // The examples are those of a team and of its division.
  std::string GetName() const { return FRecord.Name; }                  // Gulls; East
  std::string GetCity() const { return FRecord.SecondName; }            // New Harbor
  std::string GetFullName() const;                                      // New Harbor Gulls; East
  std::string GetLongName() const;                                      // New Harbor Gulls; Coast East
  std::string GetNameWithAbbreviation() const;                          // New Harbor Gulls(NHG)
  std::string GetAbbreviation() const { return FRecord.Abbreviation; }  // NHG; E
  std::string GetLongAbbreviation() const;                              // NHG; C E

  // Its own rules, or those of the nearest component above it that has some, with the names of the one they belong to.
  std::optional<TRules> GetEffectiveRules() const;
  std::optional<TRules> GetRules() const;

  // Changes the record, but not its id and kind, and marks everything that has to be saved for it.
  void SetRecord(const RComponentRecord& record);
  void SetNames(std::string_view name, std::string_view secondName, std::string_view abbreviation);  // empty: as it was
  void SetRules(const std::optional<TRules>& rules);
  void SetAffiliation(TAffiliation kind, std::uint16_t partner);
  void SetParentComponent(const TBBComponent& parent);  // does nothing if that can't contain it
  virtual void MarkModified();

protected:
  friend class TOrganization;

  TBBComponent(TOrganization& organization, RComponentRecord record)
      : FOrganization(organization), FRecord(std::move(record)) {}

  TOrganization& FOrganization;
  RComponentRecord FRecord;
};

class TConference final : public TBBComponent {
public:
  TConference(TOrganization& organization, RComponentRecord record) : TBBComponent(organization, std::move(record)) {}
};

class TDivision final : public TBBComponent {
public:
  TDivision(TOrganization& organization, RComponentRecord record) : TBBComponent(organization, std::move(record)) {}
};

// A team with its roster and its named lineups, which are read when they are first asked for.
class TTeam final : public TBBComponent {
public:
  static constexpr int RosterLimit = 100;

  TTeam(TOrganization& organization, RComponentRecord record) : TBBComponent(organization, std::move(record)) {}

  std::string GetNameWithDivision() const;  // New Harbor Gulls (C E)

  void MarkModified() override;
  bool IsModified() const { return FModified; }

  void SetWinsLosses(int wins, int losses);
  int GetGamesTotal() const;
  int GetGamesAdjustment() const { return FRecord.GamesAdjustment; }
  int GetGamesPlayed() const { return GetGamesTotal() - GetGamesAdjustment(); }
  std::string GetBallparkCode() const;  // in capitals
  void SetBallparkCode(std::string_view code);

  // A team is or has a farm only as long as its organization does.
  TTeam* GetPartner() const;
  bool IsFarm() const { return FRecord.Affiliation == TAffiliation::IsFarm && GetPartner(); }
  bool HasFarm() const { return FRecord.Affiliation == TAffiliation::HasFarm && GetPartner(); }

  // The ids of its players, ascending. A place in this list is the player's roster index.
  const std::vector<TPlayerId>& GetRoster() const;
  void SetRoster(std::vector<TPlayerId> players);
  std::optional<TRosterIndex> GetRosterIndex(TPlayerId player) const;
  std::vector<const TPlayer*> GetRosterPlayers() const;  // none for an id that the disk doesn't have
  bool AddPlayer(TPlayerId player);                      // false: he is there already, isn't on the disk, or it is full
  bool RemovePlayer(TPlayerId player);                   // also from its lineups; true when one has changed

  // Sorted by name without regard to case.
  const std::vector<TLineup>& GetLineups() const { return LoadLineups().GetSymbols(); }
  const TLineup* FindLineup(std::string_view name) const;
  void SetLineups(std::vector<TLineup> lineups);
  TLineupCollection& EditLineups();  // marks the team

  // Its files: "RS" for the roster, "LU" for the lineups.
  std::filesystem::path GetFileName(std::string_view letters) const;

private:
  friend class TDataDiskSave;

  std::vector<TPlayerId>& LoadRoster() const;
  TLineupCollection& LoadLineups() const;

  bool FModified = false;
  mutable TWholeFile<std::vector<TPlayerId>> FRoster;
  mutable TWholeFile<TLineupCollection> FLineups;
};

// One league structure of a data disk, in a folder of its own. The disk owns it and outlives it.
class TOrganization final : public TBBComponent {
public:
  TOrganization(TDataDisk& disk, TOrganizationId id, RComponentRecord record);
  ~TOrganization() override;

  // From its folder; none when that has no file of an organization.
  static std::unique_ptr<TOrganization> LoadStructure(TDataDisk& disk, TOrganizationId id);

  TDataDisk& GetDataDisk() const { return FDisk; }
  TOrganizationId GetOrganizationId() const { return FId; }
  std::filesystem::path GetFolder() const;
  bool Is(TOrganizationFlag flag) const { return (FRecord.Flags & static_cast<unsigned>(flag)) != 0; }
  void SetFlag(TOrganizationFlag flag, bool on);

  // The other organization of a farm affiliation. The affiliation only counts if each names the other.
  TOrganization* GetPartner() const;
  bool IsFarm() const { return FRecord.Affiliation == TAffiliation::IsFarm && GetPartner(); }
  bool HasFarm() const { return FRecord.Affiliation == TAffiliation::HasFarm && GetPartner(); }
  void ClearAffiliation();  // of both organizations and of all their teams

  // Conferences and divisions in their sequence, teams by id.
  const std::vector<std::unique_ptr<TConference>>& GetConferences() const { return FConferences; }
  const std::vector<std::unique_ptr<TDivision>>& GetDivisions() const { return FDivisions; }
  const std::vector<std::unique_ptr<TTeam>>& GetTeams() const { return FTeams; }
  TBBComponent* FindComponent(TComponentId id) const;
  TTeam* FindTeam(TComponentId id) const;
  std::vector<TTeam*> GetTeamsOfPlayer(TPlayerId player) const;  // by ascending id; not those whose roster is damaged

  // Throws when the team isn't found because its record is damaged. A team that was deleted has no roster file either.
  void CheckTeamRecord(TComponentId team) const;

  // The first conference gets all divisions and the teams without one. A division gets the teams that belong directly
  // to the component where it is added. Missing abbreviations are made from the name, or from a team's city.
  TConference& AddConference(std::string_view name, std::string_view abbreviation = "");
  TDivision& AddDivision(const TConference* conference, std::string_view name, std::string_view abbreviation = "");
  TTeam& AddTeam(const TDivision* division, std::string_view name, std::string_view city,
                 std::string_view abbreviation = "");
  TBBComponent& AddComponent(RComponentRecord record);  // as it is; its id must be free
  void RemoveComponent(TBBComponent& component);        // with everything in it, and the files

  // Files in its folder that are always written completely. The next save writes them to the disk.
  TFolderFiles& GetFiles() { return FFiles; }
  const TFolderFiles& GetFiles() const { return FFiles; }

  // Read when first asked for; the season's statistics are those of the organization's nine files.
  TSchedule& GetSchedule() const;
  TStatistics& GetStatistics() const;

  // If `change` throws, the schedule, statistics, injuries, files and the records of the organization and its teams are
  // as before, and the next save writes none of it. `change` must change nothing else, and may end with the save.
  void ChangeWhole(const std::function<void()>& change);

  void MarkModified() override;
  bool IsModified() const { return FModified; }
  bool IsNew() const { return FStored.empty(); }  // it was never saved

private:
  friend class TBBComponent;
  friend class TDataDiskSave;

  bool Insert(const RComponentRecord& record);  // false: an organization can't contain this kind
  void SortComponents();
  RComponentRecord MakeRecord(TComponentKind kind, const TBBComponent* parent) const;

  TDataDisk& FDisk;
  TOrganizationId FId;
  bool FModified = false;
  std::vector<std::unique_ptr<TConference>> FConferences;
  std::vector<std::unique_ptr<TDivision>> FDivisions;
  std::vector<std::unique_ptr<TTeam>> FTeams;
  std::map<TComponentId, RComponentRecord> FStored;  // as its file has them
  std::set<TComponentId> FDamaged;                   // records of no known kind
  TFolderFiles FFiles;
  mutable std::shared_ptr<TSchedule> FSchedule;
  mutable std::shared_ptr<TStatistics> FStatistics;
};

}  // namespace storage
