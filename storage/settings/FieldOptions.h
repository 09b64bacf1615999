#pragma once

#include <array>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "platform/Random.h"
#include "storage/settings/Colors.h"
#include "storage/settings/Fonts.h"
#include "storage/settings/Rules.h"

namespace storage {

class TBaseballProfile;

enum class TFieldFont { Field, Scores, Viewer, Lineups, FieldStats };
enum class TFieldPalette { Field, Scores, Lineups, Viewer, DlgLineup };

// The labels on the picture of the field.
enum class tFOFieldPosition {
  foPitcher,
  foCatcher,
  foFirstBaseman,
  foSecondBaseman,
  foThirdBaseman,
  foShortStop,
  foLeftFielder,
  foCenterFielder,
  foRightFielder,
  foBatter,
  foFirstBaseRunner,
  foSecondBaseRunner,
  foThirdBaseRunner,
  foAwayManager,
  foHomeManager,
  foAwayStats,
  foHomeStats
};

// Which part of a label is at its point. Vertically, alignLeft is the top and alignRight the bottom.
enum class tFOPositionAlignment { alignNone, alignLeft, alignCenter, alignRight };

enum class tFOScoreboardMode { fosbGrouped, fosbFloating };
enum class TScoreboardPlace { Grouped, Scores, AwayLineup, HomeLineup, Viewer };

// In points of the field's picture.
struct RFieldPoint {
  int X = 0, Y = 0;
  bool operator==(const RFieldPoint&) const = default;
};

struct RFigurePlace {
  RFieldPoint Point;
  tFOPositionAlignment Horizontal = tFOPositionAlignment::alignNone, Vertical = tFOPositionAlignment::alignNone;
  bool operator==(const RFigurePlace&) const = default;
};

struct RPaletteEntry {
  const char* Name;  // what the color dialogs call it
  TColor Default;
};
std::span<const RPaletteEntry> GetPaletteEntries(TFieldPalette palette);

// How the game window looks in one park on one size of screen. Each list is indexed by its enum.
struct RFieldLayout {
  std::array<RFontDescriptor, 5> Fonts;
  std::array<RFigurePlace, 17> Figures;
  tFOScoreboardMode ScoreboardMode = tFOScoreboardMode::fosbGrouped;
  std::array<RFieldPoint, 5> ScoreboardPlaces;
  std::optional<RFieldPoint> DecisionPanel;  // none: where the window puts it
  std::array<TPalette, 5> Palettes;

  RFieldLayout();
  bool operator==(const RFieldLayout&) const = default;

  const RFontDescriptor& GetFont(TFieldFont font) const { return Fonts[static_cast<std::size_t>(font)]; }
  const RFigurePlace& GetFigure(tFOFieldPosition figure) const { return Figures[static_cast<std::size_t>(figure)]; }
  const TPalette& GetPalette(TFieldPalette palette) const { return Palettes[static_cast<std::size_t>(palette)]; }
};

// What a season's wind and park do to the ball.
struct RFieldEffects {
  TWindStrength WindStrength = TWindStrength::None;
  int WindIn = 0, WindOut = 0, WindNone = 162;  // how often it blows so
  int BallparkRating = 0;                       // -36 to 36

  TWindDirection RandomWind(platform::TRandom& random) const;
};

// A ballpark: its names, its looks and its effects on the game. It is stored in an ini file in the folder
// "BallParks", with a section for each screen layout that it knows; the settings' section "GRAPHICS.GCI" lists those
// of the installation. Its picture is in the same folder, or with the programs. The profile must outlive this
// object.
class TFieldOptions {
public:
  // The park's name is its file's, without ".INI". Its layout is loaded unless only its names are wanted.
  TFieldOptions(const TBaseballProfile& profile, std::string_view parkName, bool load = true);
  // The park as it was installed, without the user's changes. It is never saved.
  static TFieldOptions OpenOriginal(const TBaseballProfile& profile, std::string_view parkName);
  const TBaseballProfile& GetProfile() const { return *FProfile; }

  const std::string& GetParkName() const { return FParkName; }
  const std::string& GetName() const { return FName; }
  const std::string& GetLocation() const { return FLocation; }
  bool IsDomed() const { return FDomed; }
  void SetDomed(bool domed) { FDomed = domed; }

  const std::string& GraphicsName() const { return FGraphicsName; }  // the section in use
  bool GraphicsUsable(std::string_view name) const;
  std::optional<std::string> FindUsableGraphics() const;
  std::optional<std::filesystem::path> GetPictureFile() const;  // a bitmap, whatever its extension says

  // Loads the layout of that name, otherwise the one in use, otherwise the first usable one; nothing if there is none.
  void Load(std::string_view graphicsName = {});
  void Choose(std::string_view graphicsName);  // loads it, and has it loaded from now on
  const RFieldLayout& GetLayout() const { return FLayout; }
  void SetLayout(const RFieldLayout& layout) { FLayout = layout; }
  // The colors that the park came with, also after the user has changed them; the usual ones for a park of his own.
  TPalette GetOriginalPalette(TFieldPalette palette) const;

  // Only what was changed here is written: another program may have changed the rest.
  bool Modified() const { return FIsChosen || FDomed != FStoredDomed || FLayout != FStoredLayout; }
  void Save();

  RFieldEffects GetFieldEffects(int year) const;

private:
  TFieldOptions(const TBaseballProfile& profile, std::string_view parkName, bool load, bool isOriginal);

  std::filesystem::path GetFolder() const;
  std::vector<std::string> GetOfferedGraphics() const;
  std::filesystem::path GetFile() const;
  std::optional<std::filesystem::path> FindPicture(std::string_view name) const;

  const TBaseballProfile* FProfile;
  std::string FParkName, FName, FLocation, FGraphicsName, FPictureName;
  bool FDomed, FStoredDomed;
  bool FIsOriginal;
  bool FIsChosen = false;
  RFieldLayout FLayout, FStoredLayout;
};

}  // namespace storage
