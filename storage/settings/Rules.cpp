#include "storage/settings/Rules.h"

#include "storage/settings/Profile.h"

namespace storage {

namespace {

constexpr char RulesSection[] = "BASEBALL";
constexpr std::uint16_t LongestDecision = 20000;  // that the settings take

constexpr struct {
  const char* Key;
  bool TRules::*Flag;
  bool Usual;
} Flags[] = {
    {"DHAllowed", &TRules::DesignatedHitter, false},
    {"IWWithBasesFull", &TRules::WalkWithBasesFull, false},
    {"SACWith2Outs", &TRules::SacrificeWithTwoOuts, false},
    {"ExitDuringGame", &TRules::ExitDuringGame, true},
    {"BuntForHit", &TRules::BuntForHit, false},
    {"INForO1O2O12", &TRules::InfieldInWithThirdEmpty, false},
    {"BallparkEffects", &TRules::BallparkEffects, false},
};

}  // namespace

TRules::TRules(const TBlock& block) : Name("(Unidentified)"), FSource(block) {
  Fields(codec::TReader(block), *this);
}

TRules::TBlock TRules::GetBlock() const {
  TBlock block = FSource;
  WriteRecord(*this, block);
  return block;
}

void TRules::LoadGameDefaults(const TGenericProfile& profile) {
  const TGenericProfile::TLook look(profile);
  Name = "Game Default Rules";
  SecondText.clear();
  ThirdText.clear();
  SkillLevel = static_cast<std::uint16_t>(profile.ReadWord(RulesSection, "SkillLevel", 10000));
  for (const auto& row : Flags) this->*row.Flag = profile.ReadBool(RulesSection, row.Key, row.Usual);
}

void TRules::SaveGameDefaults(TGenericProfile& profile) const {
  profile.Change([&] {
    if (SkillLevel <= LongestDecision) profile.WriteInteger(RulesSection, "SkillLevel", SkillLevel);
    for (const auto& row : Flags) profile.WriteBool(RulesSection, row.Key, this->*row.Flag);
  });
}

}  // namespace storage
