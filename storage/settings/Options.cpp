#include "storage/settings/Options.h"

#include <algorithm>

#include "storage/settings/Profile.h"

namespace storage {

namespace {

constexpr char Common[] = "COMMON";
constexpr char Baseball[] = "BASEBALL";

// Each option names its key once: the reader and the writer below go through the same lists.

template <class TSettings, class TOptions>
void ListPersonal(TSettings settings, TOptions& options) {
  settings.Value(Common, "LastName", options.LastName);
  settings.Value(Common, "FirstName", options.FirstName);
  settings.Value(Common, "Birthday", options.Birthday);
}

template <class TSettings, class TOptions>
void ListDisplay(TSettings settings, TOptions& options) {
  settings.Value(Baseball, "Animation", options.Animation);
  settings.Value(Baseball, "OutcomeText", options.OutcomeText);
  settings.Value(Baseball, "NoAutoDecisions", options.NoAutoDecisions);
  settings.Value(Baseball, "ShowSBLineups", options.ShowSBLineups);
  settings.Value(Baseball, "ShowButtons", options.ShowButtons);
  settings.Value(Baseball, "ShowStats", options.ShowStats);
  settings.Value(Baseball, "SplashScreen", options.SplashScreen);
  settings.Value(Baseball, "RunMaximized", options.RunMaximized);
}

template <class TSettings, class TOptions>
void ListSeries(TSettings settings, TOptions& options) {
  settings.Value(Baseball, "DefaultNumberGames", options.DefaultNumberGames);
  settings.Value(Baseball, "PauseBetweenGames", options.PauseBetweenGames);
  settings.Value(Baseball, "SaveStats", options.SaveStats);
  settings.Value(Baseball, "PrintBoxscore", options.PrintBoxscore);
  settings.Value(Baseball, "ToFileBoxscore", options.ToFileBoxscore);
  settings.Value(Baseball, "PrintScript", options.PrintScript);
  settings.Value(Baseball, "ToFileScript", options.ToFileScript);
}

template <class TSettings, class TOptions>
void ListPrinting(TSettings settings, TOptions& options) {
  settings.Value(Baseball, "PrintFont", options.PrintFont);
  settings.Value(Common, "ColorPrint", options.ColorPrint);
}

template <class TSettings, class TOptions>
void ListSpeed(TSettings settings, TOptions& options) {
  settings.Word(Baseball, "PlaySpeed", options.PlaySpeed);
  settings.Value(Baseball, "SlowSpeed", options.SlowSpeed);
  settings.Value(Baseball, "ConfirmPBats", options.ConfirmPBats);
  settings.Value(Baseball, "ConfirmIW", options.ConfirmIW);
  settings.Value(Baseball, "ConfirmSACWith2Outs", options.ConfirmSACWith2Outs);
  settings.Value(Baseball, "ConfirmExit", options.ConfirmExit);
  settings.Value(Baseball, "ConfirmManagerDefault", options.ConfirmManagerDefault);
}

template <class TSettings, class TOptions>
void ListSound(TSettings settings, TOptions& options) {
  settings.Value(Baseball, "Music", options.Music);
  settings.Word(Baseball, "BroadcastLevel", options.BroadcastLevel);
  settings.Word(Baseball, "AnnouncersTeam", options.AnnouncersTeam);
  settings.Value(Baseball, "Voice", options.Voice);
  settings.Value(Baseball, "LevelCrowd", options.LevelCrowd);
  settings.Value(Baseball, "LevelAnnouncer", options.LevelAnnouncer);
  settings.Value(Baseball, "LevelStadium", options.LevelStadium);
  settings.Value(Baseball, "SignalPReady", options.SignalPReady);
  settings.Value(Baseball, "SignalBaseAdv", options.SignalBaseAdv);
  settings.Value(Baseball, "SignalLUDialog", options.SignalLUDialog);
}

// Options missing in the settings stay as they are.
struct TReader {
  const TGenericProfile& Profile;
  const TGenericProfile::TLook Look{Profile};

  void Value(const char* section, const char* key, std::string& value) const {
    value = Profile.ReadString(section, key, value);
  }
  void Value(const char* section, const char* key, RDate& value) const {
    value = ParseDateText(Profile.ReadString(section, key)).value_or(value);
  }
  void Value(const char* section, const char* key, bool& value) const { value = Profile.ReadBool(section, key, value); }
  void Value(const char* section, const char* key, int& value) const {
    value = Profile.ReadInteger(section, key, value);
  }
  void Value(const char* section, const char* key, RFontDescriptor& value) const {
    value = Profile.ReadFont(section, key);
  }
  void Word(const char* section, const char* key, int& value) const { value = Profile.ReadWord(section, key, value); }
  void Word(const char* section, const char* key, TSide& side) const {
    side = static_cast<TSide>(std::min(Profile.ReadWord(section, key, ToInt(side)), ToInt(TSide::Home)));
  }
};

struct TWriter {
  TGenericProfile& Profile;

  void Value(const char* section, const char* key, const std::string& value) const {
    Profile.WriteString(section, key, value);
  }
  void Value(const char* section, const char* key, const RDate& value) const {
    Profile.WriteString(section, key, value.Day == 0 ? "" : DateText(value));
  }
  void Value(const char* section, const char* key, bool value) const { Profile.WriteBool(section, key, value); }
  void Value(const char* section, const char* key, int value) const { Profile.WriteInteger(section, key, value); }
  void Value(const char* section, const char* key, const RFontDescriptor& value) const {
    Profile.WriteFont(section, key, value);
  }
  void Word(const char* section, const char* key, int value) const { Profile.WriteInteger(section, key, value); }
  void Word(const char* section, const char* key, TSide side) const { Word(section, key, ToInt(side)); }
};

}  // namespace

RLocalOptions ReadGeneralOptions(const TGenericProfile& profile) {
  RLocalOptions options;
  ListPersonal(TReader{profile}, options);
  ListDisplay(TReader{profile}, options);
  ListSeries(TReader{profile}, options);
  ListPrinting(TReader{profile}, options);
  return options;
}

RSpeedOptions ReadSpeedOptions(const TGenericProfile& profile) {
  RSpeedOptions options;
  ListSpeed(TReader{profile}, options);
  return options;
}

RSoundOptions ReadSoundOptions(const TGenericProfile& profile) {
  RSoundOptions options;
  ListSound(TReader{profile}, options);
  options.BroadcastLevel = std::clamp(options.BroadcastLevel, 1, 4);
  return options;
}

void WriteGeneralOptions(TGenericProfile& profile, const RPersonalOptions& options) {
  profile.Change([&] { ListPersonal(TWriter{profile}, options); });
}

void WriteGeneralOptions(TGenericProfile& profile, const RDisplayOptions& options) {
  profile.Change([&] { ListDisplay(TWriter{profile}, options); });
}

void WriteGeneralOptions(TGenericProfile& profile, const RSeriesOptions& options) {
  profile.Change([&] { ListSeries(TWriter{profile}, options); });
}

void WriteGeneralOptions(TGenericProfile& profile, const RPrintOptions& options) {
  profile.Change([&] { ListPrinting(TWriter{profile}, options); });
}

void WriteSpeedOptions(TGenericProfile& profile, const RSpeedOptions& options) {
  profile.Change([&] { ListSpeed(TWriter{profile}, options); });
}

void WriteSoundOptions(TGenericProfile& profile, const RSoundOptions& options) {
  profile.Change([&] { ListSound(TWriter{profile}, options); });
}

}  // namespace storage
