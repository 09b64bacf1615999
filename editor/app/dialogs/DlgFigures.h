#pragma once

#include <functional>
#include <vector>

#include <QLineEdit>

#include "desktop/DlgBBCommon.h"

namespace editor {

// A dialog of whole numbers. Each field is checked when the user leaves it, except for Cancel, Reset or Help, and again
// when he saves; a stored number that he hasn't touched is never refused.
class TDlgFiguresForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  ~TDlgFiguresForm() override;

  void accept() override;
  void reject() override;  // with save buttons it asks whether what was typed is to be lost

protected:
  struct RFigure {
    std::function<bool(int)> IsValid;
    QString Message;      // when it isn't
    QString SaveMessage;  // in its place when the user saves; empty: the same
    QString Characters;   // that can be typed: "[0-9]"
    int Length;
    std::function<int()> Get;
    std::function<void(int)> Set;  // while he types, with valid numbers only
  };

  TDlgFiguresForm(const QString& caption, int helpTopic, QWidget* parent);

  QLineEdit* MakeField(RFigure figure);
  template <class TNumber>
  QLineEdit* MakeField(TNumber& number, int from, int to) {
    return MakeField(MakeFigure(number, from, to));
  }
  template <class TNumber>
  QLineEdit* MakeRangeField(TNumber& number, int from, int to) {  // in other words when it is refused
    RFigure figure = MakeFigure(number, from, to);
    figure.Message = tr("Value is not in the range %1 to %2").arg(from).arg(to);
    return MakeField(std::move(figure));
  }
  template <class TNumber>
  static RFigure MakeFigure(TNumber& number, int from, int to) {
    return MakeFigure(
        from, to, [&number] { return number; }, [&number](int value) { number = static_cast<TNumber>(value); });
  }
  static RFigure MakeFigure(int from, int to, std::function<int()> get, std::function<void(int)> set);

  void AddSaveButtons();              // when all fields stand
  void ShowNumber(QLineEdit& field);  // again, after the dialog itself has changed it
  void ShowNumbers();                 // the same for all, and what depends on them
  bool CheckFields();                 // tells the user of the first that is wrong
  void Refuse(const QString& message, QLineEdit* field = nullptr);

  virtual void Reset() {}                   // the numbers as they were at first
  virtual void Follow() {}                  // shows what depends on the numbers
  virtual bool CheckAll() { return true; }  // how they fit together; tells the user what is wrong
  virtual void ShowRefusal(const QString& message);

private:
  struct RField {
    QLineEdit* Edit;
    RFigure Figure;
    QString Shown;  // before the user touched it
  };

  bool Check(const RField& field, const QString& message);
  void CheckWhenLeft(QWidget* left, QWidget* entered);

  std::vector<RField> FFields;
  bool FIsEdited = false;  // since the save buttons were added
};

// With the box of the draft's dialogs: "Validator".
class TDlgRangesForm : public TDlgFiguresForm {
  Q_OBJECT

protected:
  using TDlgFiguresForm::TDlgFiguresForm;

  void ShowRefusal(const QString& message) override;
};

}  // namespace editor
