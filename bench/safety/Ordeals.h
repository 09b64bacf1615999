#pragma once

#include <filesystem>
#include <string_view>

// Each prints what it has seen, and throws when the league has come to harm.
namespace bench {

void RefuseEachStep();
void MakeEachFileReadOnly();
void FillTheDisk(const std::filesystem::path& folder);  // on a small file system of its own

void KillSaves(int kills);
void PlayInTwoProcesses(int games);

void DamageEachFile();

void PlayWithHostileRules();
void UseDamagedCopies(std::string_view kind, int first, int count);
void UseExtremeFields(int first, int count);

}  // namespace bench
