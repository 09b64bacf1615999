#pragma once

#include <array>
#include <cstdint>

#include "storage/files/Symbols.h"

namespace editor {

// How strictly a general manager takes the best candidate.
enum class TGMType : std::uint8_t {
  Professional,  // the best
  AAA,           // any within some points of the best
  AA,            // any of the first few
  Manual,        // he recommends the best, and a person picks
};

// What a roster needs in a game, in plate appearances or innings.
enum class TNeed { Catcher, FirstBase, Infielders, Outfielders, DesignatedHitter, Starters, Relievers };

// The amounts that can be chosen for a need. A profile holds a place on this scale.
struct RNeedScale {
  double Base, Step;
  int Count;
  bool FirstIsNone = false;

  double GetAmount(int place) const { return FirstIsNone && place == 0 ? 0 : Base + Step * place; }
};
RNeedScale GetNeedScale(TNeed need);

// How a general manager drafts. As it is made it is the policy of "DEFAULT".
struct RGMPolicy {
  static constexpr int MostWithinPoints = 100, MostTopPlayers = 25, MostStarterRounds = 25, MostBestPlayerRounds = 50;

  TGMType Type = TGMType::Professional;
  std::int16_t WithinPoints = 10;  // of AAA
  std::int16_t TopPlayers = 3;     // of AA

  // Up to these rounds he takes the best starting pitcher, or the best of all, whatever his team needs.
  bool TakesBestStarter = false, TakesBestPlayer = false;
  std::int16_t LastStarterRound = 1, LastBestPlayerRound = 1;

  std::array<std::int16_t, 7> Needs{5, 5, 3, 5, 0, 2, 4};  // by TNeed

  bool operator==(const RGMPolicy&) const = default;
  double GetNeed(TNeed need) const { return GetNeedScale(need).GetAmount(Needs[static_cast<std::size_t>(need)]); }
  void BringIntoRange();
};

// A computer general manager: a named policy for drafting.
struct tUserGM : storage::TSymbol {
  RGMPolicy Settings;
  std::int16_t NextNumber = 0;  // in the one numbered 0: what the next new one gets

  bool PicksByHimself() const { return Settings.Type != TGMType::Manual; }
  char GetTypeLetter() const { return "PABM"[static_cast<int>(Settings.Type)]; }

  static constexpr storage::TObjectId Id = storage::TObjectId::UserGeneralManager;
  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& manager) {
    auto& policy = manager.Settings;
    std::array<std::uint8_t, 36> unused{};
    TSymbol::Fields(stream, manager);
    stream.U8(policy.Type);
    stream.I16(policy.WithinPoints);
    stream.U8(policy.TakesBestStarter);
    stream.I16(policy.LastStarterRound);
    stream.U8(policy.TakesBestPlayer);
    stream.I16(policy.LastBestPlayerRound);
    for (auto& need : policy.Needs) stream.I16(need);
    stream.I16(policy.TopPlayers);
    stream.Bytes(unused);
    stream.I16(manager.NextNumber);
    if constexpr (TStream::IsReading) policy.BringIntoRange();
  }
};

}  // namespace editor
