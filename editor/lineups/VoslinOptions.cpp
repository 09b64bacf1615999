#include "editor/lineups/VoslinOptions.h"

#include "platform/Programs.h"

namespace lineups {

namespace {

constexpr std::string_view EditorSection = platform::GetProgram(platform::TProgram::Editor).Section;

}  // namespace

RVoslinOptions ReadVoslinOptions(const storage::TGenericProfile& settings) {
  const auto readFactor = [&](const char* key, int usual) {
    const int factor = settings.ReadInteger(EditorSection, key, usual);
    return factor >= 0 && factor <= RPlatoonFactors::Highest ? factor : usual;
  };
  const RPlatoonFactors usual;
  return {settings.ReadBool(EditorSection, "VoslinHand", true) ? storage::THand::Right : storage::THand::Left,
          settings.ReadBool(EditorSection, "VoslinDisplay", true),
          {readFactor("VoslinBatting", usual.Hits), readFactor("VoslinSlugging", usual.ExtraBaseHits)}};
}

void WriteVoslinOptions(storage::TGenericProfile& settings, const RVoslinOptions& options) {
  settings.Change([&] {
    settings.WriteInteger(EditorSection, "VoslinBatting", options.Factors.Hits);
    settings.WriteInteger(EditorSection, "VoslinSlugging", options.Factors.ExtraBaseHits);
    settings.WriteBool(EditorSection, "VoslinDisplay", options.ShowsMarks);
    settings.WriteBool(EditorSection, "VoslinHand", options.PitcherHand == storage::THand::Right);
  });
}

}  // namespace lineups
