#include "storage/settings/FieldOptions.h"

#include <algorithm>

#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"
#include "storage/settings/Profile.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

constexpr char Field[] = "FIELD";
constexpr char Folder[] = "BallParks";

constexpr TColor Black = MakeColor(0, 0, 0), White = MakeColor(255, 255, 255), Red = MakeColor(255, 0, 0),
                 Cyan = MakeColor(0, 255, 255), Yellow = MakeColor(255, 255, 0), Green = MakeColor(0, 255, 0);

constexpr RPaletteEntry FieldEntries[] = {
    {"Player/Manager Border", Black},
    {"Visiting Player Background", Cyan},
    {"Visiting Player Text", Black},
    {"Visiting Manager Background", White},
    {"Visiting Manager Text", Cyan},
    {"Home Player Background", Red},
    {"Home Player Text", Black},
    {"Home Manager Background", White},
    {"Home Manager Text", Red},
    {"Ineligible Player Background", Black},
    {"Ineligible Player Text", White},
    {"Player Data Border", Black},
    {"Player Data Background", White},
    {"Player Data Text", Black},
    {"Status Border", Black},
    {"Status Background", Yellow},
    {"Status Text", Black},
    {"Ball Border", Black},
    {"Ball", White},
};
constexpr RPaletteEntry ScoresEntries[] = {
    {"Border", White},           {"Background", Black},    {"Visiting Team", Cyan}, {"Home Team", Red},
    {"Fixed Text", Yellow},      {"Variable Text", White}, {"Game Number", Yellow}, {"Score Keeper", White},
    {"Clock Background", White}, {"Clock Text", Black},
};
constexpr RPaletteEntry LineupsEntries[] = {
    {"Border", White},
    {"Background", Black},
    {"Visiting Banner Background", Cyan},
    {"Visiting Banner Text", Black},
    {"Visiting Player Text", Cyan},
    {"Home Banner Background", Red},
    {"Home Banner Text", Black},
    {"Home Player Text", Red},
    {"AtBat Player Text", White},
    {"First Up Indicator", White},
    {"No Position Indicator", White},
};
constexpr RPaletteEntry ViewerEntries[] = {
    {"Border", White},
    {"Background", Black},
    {"Visiting Team Decision Text", Cyan},
    {"Home Team Decision Text", Red},
    {"Outcome Text", Green},
    {"Commentary Text", Yellow},
    {"End of Game Background", Red},
    {"End of Game Text", Black},
};
constexpr RPaletteEntry DlgLineupEntries[] = {
    {"Background", Black},
    {"Visitor Not In Lineup", Cyan},
    {"Visitor In Lineup", MakeColor(192, 192, 192)},
    {"Home Not In Lineup", Red},
    {"Home In Lineup", MakeColor(128, 0, 0)},
    {"Lineup Name", White},
    {"Lineup Marker", White},
    {"Status", Yellow},
    {"Other Position", Yellow},
    {"Out of Position", MakeColor(128, 0, 128)},
    {"Focus Frame", Yellow},
};

struct RPaletteKey {
  const char* Key;
  std::span<const RPaletteEntry> Entries;
};
constexpr RPaletteKey PaletteKeys[] = {
    {"FieldPalette", FieldEntries},   {"ScoresPalette", ScoresEntries},       {"LineupsPalette", LineupsEntries},
    {"ViewerPalette", ViewerEntries}, {"DlgLineupPalette", DlgLineupEntries},
};
constexpr const char* FontKeys[] = {"FieldFont", "ScoresFont", "ViewerFont", "LineupsFont", "FieldStatsFont"};
constexpr const char* ScoreboardKeys[] = {"SB", "SBScores", "SBAwayLineup", "SBHomeLineup", "SBViewer"};

constexpr std::string_view Words[] = {"Left", "Center", "Right", "Top", "Bottom"};
constexpr std::array<std::string_view, 4> HorizontalWords = {"", "Left", "Center", "Right"};
constexpr std::array<std::string_view, 4> VerticalWords = {"", "Top", "Center", "Bottom"};

// A position text is "120,Right,45,Bottom". A token that is missing or makes no sense leaves its part of the place
// alone.
RFigurePlace ParsePlace(std::string_view text, RFigurePlace place) {
  int done = 0;  // the last field that had what belongs there
  for (const RToken& token : ScanTokens(text, Words)) {
    const bool isFirst = token.Field <= 2;  // of the numbers, or of the words
    const bool wantsNumber = token.Field % 2 == 1;
    if (token.Field == done || token.Field > 4 || wantsNumber != (token.Kind == TTokenKind::Number)) continue;
    done = token.Field;
    if (wantsNumber) {
      const auto value = ParseInt(token.Text);
      if (value && *value >= -32768 && *value <= 32767) (isFirst ? place.Point.X : place.Point.Y) = *value;
    } else {
      const auto& words = isFirst ? HorizontalWords : VerticalWords;
      const auto word = std::find(words.begin(), words.end(), token.Text);
      if (word == words.end()) continue;
      (isFirst ? place.Horizontal : place.Vertical) = static_cast<tFOPositionAlignment>(word - words.begin());
    }
  }
  return place;
}

std::string PlaceToStr(const RFigurePlace& place) {
  std::string text = std::to_string(place.Point.X) + ',';
  text += HorizontalWords[static_cast<std::size_t>(place.Horizontal)];
  text += ',' + std::to_string(place.Point.Y) + ',';
  text += VerticalWords[static_cast<std::size_t>(place.Vertical)];
  return text;
}

std::string GetFigureKey(std::size_t index) {
  return "Pos" + std::to_string(index + 1);
}

RFieldLayout ReadLayout(const TGenericProfile& file, const std::string& section, RFieldLayout layout) {
  for (std::size_t i = 0; i < layout.Fonts.size(); ++i) {
    layout.Fonts[i] = file.ReadFont(section, FontKeys[i]);
    if (layout.Fonts[i] == RFontDescriptor()) layout.Fonts[i] = layout.Fonts[0];
  }
  for (std::size_t i = 0; i < layout.Figures.size(); ++i) {
    layout.Figures[i] = ParsePlace(file.ReadString(section, GetFigureKey(i)), layout.Figures[i]);
  }
  const bool floating = platform::EqualsInAnyCase(file.ReadString(section, "SBMode"), "Floating");
  layout.ScoreboardMode = floating ? tFOScoreboardMode::fosbFloating : tFOScoreboardMode::fosbGrouped;
  for (std::size_t i = 0; i < layout.ScoreboardPlaces.size(); ++i) {
    RFieldPoint& point = layout.ScoreboardPlaces[i];
    point = ParsePlace(file.ReadString(section, ScoreboardKeys[i]), {point}).Point;
  }
  // Files of old hold this point, outside every picture, for a panel that was never placed.
  constexpr RFieldPoint NeverPlaced = {1024, 1024};
  const RFigurePlace panel = ParsePlace(file.ReadString(section, "DecisionPanel"), {NeverPlaced});
  const bool placed = panel.Horizontal != tFOPositionAlignment::alignNone && panel.Point != NeverPlaced;
  layout.DecisionPanel = placed ? std::optional(panel.Point) : std::nullopt;
  for (std::size_t i = 0; i < layout.Palettes.size(); ++i) {
    layout.Palettes[i] = file.ReadPalette(section, PaletteKeys[i].Key, RFieldLayout().Palettes[i]);
  }
  return layout;
}

// The changes alone.
void WriteLayout(TGenericProfile& file, const std::string& section, const RFieldLayout& layout,
                 const RFieldLayout& stored) {
  using enum tFOPositionAlignment;
  for (std::size_t i = 0; i < layout.Fonts.size(); ++i) {
    const bool followedFirst = file.ReadFont(section, FontKeys[i]) == RFontDescriptor();
    if (layout.Fonts[i] != stored.Fonts[i] || (followedFirst && layout.Fonts[0] != stored.Fonts[0])) {
      file.WriteFont(section, FontKeys[i], layout.Fonts[i]);
    }
  }
  for (std::size_t i = 0; i < layout.Figures.size(); ++i) {
    if (layout.Figures[i] == stored.Figures[i]) continue;
    file.WriteString(section, GetFigureKey(i), PlaceToStr(layout.Figures[i]));
  }
  if (layout.ScoreboardMode != stored.ScoreboardMode) {
    const bool isFloating = layout.ScoreboardMode == tFOScoreboardMode::fosbFloating;
    file.WriteString(section, "SBMode", isFloating ? "Floating" : "Grouped");
  }
  for (std::size_t i = 0; i < layout.ScoreboardPlaces.size(); ++i) {
    if (layout.ScoreboardPlaces[i] == stored.ScoreboardPlaces[i]) continue;
    const bool grouped = i == static_cast<std::size_t>(TScoreboardPlace::Grouped);
    file.WriteString(
        section, ScoreboardKeys[i],
        PlaceToStr({layout.ScoreboardPlaces[i], grouped ? alignCenter : alignLeft, grouped ? alignRight : alignLeft}));
  }
  if (!layout.DecisionPanel && stored.DecisionPanel) {
    file.DeleteKey(section, "DecisionPanel");
  } else if (layout.DecisionPanel != stored.DecisionPanel) {
    file.WriteString(section, "DecisionPanel", PlaceToStr({*layout.DecisionPanel, alignLeft, alignLeft}));
  }
  for (std::size_t i = 0; i < layout.Palettes.size(); ++i) {
    if (layout.Palettes[i] != stored.Palettes[i]) {
      file.WritePalette(section, PaletteKeys[i].Key, layout.Palettes[i]);
    }
  }
}

TWindStrength ParseWindStrength(std::string_view text) {
  if (platform::EqualsInAnyCase(text, "EXTREME")) return TWindStrength::Extreme;
  if (platform::EqualsInAnyCase(text, "ABOVEAVERAGE")) return TWindStrength::AboveAverage;
  return platform::EqualsInAnyCase(text, "AVERAGE") ? TWindStrength::Average : TWindStrength::None;
}

}  // namespace

std::span<const RPaletteEntry> GetPaletteEntries(TFieldPalette palette) {
  return PaletteKeys[static_cast<std::size_t>(palette)].Entries;
}

RFieldLayout::RFieldLayout() {
  for (std::size_t i = 0; i < Palettes.size(); ++i) {
    for (const RPaletteEntry& entry : PaletteKeys[i].Entries) Palettes[i].push_back(entry.Default);
  }
}

TWindDirection RFieldEffects::RandomWind(platform::TRandom& random) const {
  if (WindStrength == TWindStrength::None) return TWindDirection::None;
  const int total = WindIn + WindOut + WindNone, draw = total > 0 ? random.Draw(total) : 0;
  if (draw < WindIn) return TWindDirection::In;
  return draw < WindIn + WindNone ? TWindDirection::None : TWindDirection::Out;
}

TFieldOptions::TFieldOptions(const TBaseballProfile& profile, std::string_view parkName, bool load)
    : TFieldOptions(profile, parkName, load, false) {}

TFieldOptions TFieldOptions::OpenOriginal(const TBaseballProfile& profile, std::string_view parkName) {
  return {profile, parkName, true, true};
}

TFieldOptions::TFieldOptions(const TBaseballProfile& profile, std::string_view parkName, bool load, bool isOriginal)
    : FProfile(&profile), FParkName(parkName), FIsOriginal(isOriginal) {
  const TGenericProfile file(GetFile());
  const TGenericProfile::TLook look(file);
  FName = file.ReadString(Field, "Name", "Memorial Stadium");
  FLocation = file.ReadString(Field, "Location", "Baseball Town, USA");
  FDomed = FStoredDomed = platform::EqualsInAnyCase(file.ReadString(Field, "Domed"), "Yes");
  FGraphicsName = file.ReadString(Field, "GCI");
  if (load) Load();
}

fs::path TFieldOptions::GetFolder() const {
  return (FIsOriginal ? FProfile->GetProgramsFolder() : FProfile->GetDataFolder()) / Folder;
}

// An original goes by its own file's sections: the settings may be damaged, too.
std::vector<std::string> TFieldOptions::GetOfferedGraphics() const {
  std::vector<std::string> names = FProfile->ReadGraphicsNames();
  if (FIsOriginal) names.push_back(FGraphicsName);
  return names;
}

fs::path TFieldOptions::GetFile() const {
  return GetFolder() / (FParkName + ".INI");
}

std::optional<fs::path> TFieldOptions::FindPicture(std::string_view name) const {
  if (!platform::IsPlainFileName(name)) return std::nullopt;
  for (const fs::path& folder : {GetFolder(), FProfile->GetProgramsFolder() / Folder}) {
    const fs::path file = platform::FindInAnyCase(folder / (std::string(name) + ".DIB"));
    if (platform::IsOrdinaryFile(file)) return file;
  }
  return std::nullopt;
}

std::optional<fs::path> TFieldOptions::GetPictureFile() const {
  return FindPicture(FPictureName);
}

bool TFieldOptions::GraphicsUsable(std::string_view name) const {
  const std::vector<std::string> offered = GetOfferedGraphics();
  const bool isOffered = std::any_of(offered.begin(), offered.end(),
                                     [&](const std::string& offer) { return platform::EqualsInAnyCase(offer, name); });
  return isOffered && FindPicture(TGenericProfile(GetFile()).ReadString(name, "Field"));
}

std::optional<std::string> TFieldOptions::FindUsableGraphics() const {
  for (const std::string& name : GetOfferedGraphics()) {
    if (GraphicsUsable(name)) return name;
  }
  return std::nullopt;
}

void TFieldOptions::Load(std::string_view graphicsName) {
  std::optional<std::string> name(graphicsName.empty() ? FGraphicsName : graphicsName);
  if (!GraphicsUsable(*name)) name = FindUsableGraphics();
  if (!name) return;
  const TGenericProfile file(GetFile());
  const TGenericProfile::TLook look(file);
  FLayout = FStoredLayout = ReadLayout(file, *name, FLayout);
  FPictureName = file.ReadString(*name, "Field");
  FGraphicsName = *name;
}

void TFieldOptions::Choose(std::string_view graphicsName) {
  Load(graphicsName);
  FIsChosen = true;
}

TPalette TFieldOptions::GetOriginalPalette(TFieldPalette palette) const {
  const fs::path file = FProfile->GetProgramsFolder() / Folder / (FParkName + ".INI");
  const auto& [key, entries] = PaletteKeys[static_cast<std::size_t>(palette)];
  const TPalette usual = RFieldLayout().GetPalette(palette);
  return platform::GetDisk().Exists(file) ? TGenericProfile(file).ReadPalette(FGraphicsName, key, usual) : usual;
}

void TFieldOptions::Save() {
  if (FIsOriginal || !Modified()) return;
  TGenericProfile file(GetFile());
  file.Change([&] {
    if (FDomed != FStoredDomed) file.WriteString(Field, "Domed", FDomed ? "Yes" : "No");
    if (FPictureName.empty()) return;  // no layout was loaded: the file's own stay as they are
    if (FIsChosen) file.WriteString(Field, "GCI", FGraphicsName);
    WriteLayout(file, FGraphicsName, FLayout, FStoredLayout);
  });
  FIsChosen = false;
  FStoredDomed = FDomed;
  FStoredLayout = FLayout;
}

RFieldEffects TFieldOptions::GetFieldEffects(int year) const {
  constexpr std::size_t Prefix = 4;  // "FL-" and the letter of a park's variant
  if (FParkName.size() <= Prefix) return {};
  const fs::path path = FProfile->DataFilePath("Field Effects", "FE-" + FParkName.substr(Prefix) + ".INI");
  try {
    if (!platform::GetDisk().Exists(path)) return {};
    const TGenericProfile file(path);
    const int first = file.ReadInteger("COMMON", "FirstYear", 0), last = file.ReadInteger("COMMON", "LastYear", 99999);
    const std::string section = std::to_string(std::max(first, std::min(last, year)));
    RFieldEffects effects;
    effects.WindStrength = ParseWindStrength(file.ReadString(section, "WindStrength"));
    effects.WindIn = file.ReadWord(section, "WindIN", 0);
    effects.WindOut = file.ReadWord(section, "WindOUT", 0);
    effects.WindNone = file.ReadWord(section, "WindNONE", 0);
    effects.BallparkRating = std::clamp(file.ReadInteger(section, "BallparkRating", 0), -36, 36);
    return effects;
  } catch (const platform::EFileError&) {
    return {};  // the game goes on without them
  }
}

}  // namespace storage
