#pragma once

#include <array>

#include "dialogs/lineups/DlgLineupCommon.h"

namespace game {

enum class TDuringGameMode { Substitute, ChangeManager, Display };

// A team's lineup while a game is played. The card is the game's own; it knows who may come in now.
class TDlgLineupDuringGameForm : public dialogs::TDlgLineupCommonForm {
  Q_OBJECT

public:
  void accept() override;

protected:
  struct ROptions {
    TDuringGameMode Mode;
    const char* Title;  // of the dialog that substitutes, with %1 for the team
    int HelpTopic;
  };
  TDlgLineupDuringGameForm(const engine::TLineupCard& card, dialogs::RLineupDialogOptions options, const ROptions& own,
                           QWidget* parent);

  bool CanSubstitute() const { return FMode == TDuringGameMode::Substitute; }
  dialogs::RLineupHint GetHint() const override;  // where nobody can be substituted

private:
  void AddReports(const QString& title, std::initializer_list<std::pair<QString, dialogs::TReportRequest>> reports);

  TDuringGameMode FMode;
};

// For the side in the field.
class TDlgLineupDuringGameDefensiveForm final : public TDlgLineupDuringGameForm {
  Q_OBJECT

public:
  TDlgLineupDuringGameDefensiveForm(const engine::TLineupCard& card, dialogs::RLineupDialogOptions options,
                                    TDuringGameMode mode = TDuringGameMode::Substitute, QWidget* parent = nullptr);

private:
  bool ValidateLineup() override;
  dialogs::RLineupHint GetHint() const override;
  std::string GetSlotStatusText(int slot) const override;
  void RunCommand(int command) override;
};

// For the side at bat: pinch hitters and runners.
class TDlgLineupDuringGameOffensiveForm final : public TDlgLineupDuringGameForm {
  Q_OBJECT

public:
  TDlgLineupDuringGameOffensiveForm(const engine::TLineupCard& card, dialogs::RLineupDialogOptions options,
                                    TDuringGameMode mode = TDuringGameMode::Substitute, QWidget* parent = nullptr);

private:
  void ResetDialog() override;
  bool ValidateLineup() override;
  dialogs::RLineupHint GetHint() const override;
  std::string GetSlotStatusText(int slot) const override;
  void RunCommand(int command) override;
  bool CanDropOnSlot(const dialogs::TBoard& source, int slot) override;
  void DropOnSlot(const dialogs::TBoard& source, int slot) override;
  int GetBase(int slot) const;  // where its player stands, 0 at bat; -1: nowhere
  void PinchPlayer(int base);

  std::array<int, engine::TLineupCard::SlotCount + 1> FBases{};  // by slot, when the dialog was opened
};

}  // namespace game
