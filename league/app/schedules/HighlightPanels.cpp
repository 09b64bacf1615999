#include "league/app/schedules/HighlightPanels.h"

#include <algorithm>

#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QMessageBox>

namespace league {

using season::THighlightGroup;

namespace {

class TCutoffField final : public TRangeField {
public:
  explicit TCutoffField(const season::RHighlightKind& kind)
      : TRangeField(kind.Caption, 0, {kind.LeastCutoff, kind.MostCutoff}, 2) {
    setFixedWidth(fontMetrics().horizontalAdvance("00000"));
  }

private:
  void Complain(RRange range) override {
    QMessageBox::information(this, tr("Validator"),
                             tr("Value is not in the range %1 to %2").arg(range.Minimum).arg(range.Maximum));
  }

  // Enter doesn't close the dialog.
  void keyPressEvent(QKeyEvent* event) override {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) return home(false);
    TRangeField::keyPressEvent(event);
  }
};

}  // namespace

THighlightPanels::THighlightPanels(TCutoffs cutoffs) {
  using enum THighlightGroup;
  const auto addColumn = [row = new QHBoxLayout(this)](std::initializer_list<QWidget*> panels) {
    auto* column = new QVBoxLayout;
    for (QWidget* panel : panels) column->addWidget(panel);
    row->addLayout(column, 1);
  };
  layout()->setContentsMargins(0, 0, 0, 0);
  layout()->setSpacing(10);
  addColumn({MakePanel(tr("Player Batting (b)"), Batting, false, cutoffs),
             MakePanel(tr("Player Fielding (f)"), Fielding, false, cutoffs)});
  addColumn({MakePanel(tr("Player Pitching (p)"), Pitching, false, cutoffs),
             MakePanel(tr("Team Pitching (p)"), Pitching, true, cutoffs)});
  addColumn({MakePanel(tr("Team Batting (b)"), Batting, true, cutoffs),
             MakePanel(tr("Team Fielding (f)"), Fielding, true, cutoffs)});
}

QWidget* THighlightPanels::MakePanel(const QString& title, THighlightGroup group, bool isOfTeam, TCutoffs cutoffs) {
  constexpr int rowHeight = 24;
  auto* panel = new QGroupBox(title);
  auto* grid = new QGridLayout(panel);
  grid->setVerticalSpacing(3);
  grid->setColumnStretch(0, 1);
  int line = 0;
  for (const season::RHighlightKind& kind : season::GetHighlightKinds()) {
    if (kind.Group != group || kind.IsOfTeam() != isOfTeam) continue;
    const bool isTriplePlayCount = cutoffs == TCutoffs::Shown && kind.Kind == season::THighlight::TriplePlay;
    RRow& row = FRows.emplace_back(RRow{kind.Kind, new QCheckBox(isTriplePlayCount ? tr("TP >") : tr(kind.Caption))});
    connect(row.Box, &QCheckBox::toggled, this, &THighlightPanels::ChecksChanged);
    grid->setRowMinimumHeight(line, rowHeight);
    grid->addWidget(row.Box, line, 0);
    if (cutoffs == TCutoffs::Edited && kind.HasCutoff()) {
      grid->addWidget(row.Field = new TCutoffField(kind), line, 1);
    } else if (kind.HasCutoff() || isTriplePlayCount) {
      grid->addWidget(row.Figure = new QLabel, line, 1, Qt::AlignRight);
    }
    ++line;
  }
  grid->setRowStretch(line, 1);
  return panel;
}

season::THighlightSet THighlightPanels::GetChecked() const {
  season::THighlightSet kinds = 0;
  for (const RRow& row : FRows) {
    if (row.Box->isChecked()) kinds |= GetHighlightBit(row.Kind);
  }
  return kinds;
}

void THighlightPanels::SetChecked(season::THighlightSet kinds) {
  for (const RRow& row : FRows) row.Box->setChecked(kinds & GetHighlightBit(row.Kind));
}

season::THighlightCutoffs THighlightPanels::GetCutoffs() const {
  season::THighlightCutoffs cutoffs = FCutoffs;
  for (const RRow& row : FRows) {
    if (row.Field) cutoffs[GetHighlightIndex(row.Kind)] = row.Field->GetValue();
  }
  return cutoffs;
}

void THighlightPanels::SetCutoffs(const season::THighlightCutoffs& cutoffs) {
  FCutoffs = cutoffs;
  for (const RRow& row : FRows) {
    const QString text = QString::number(cutoffs[GetHighlightIndex(row.Kind)]);
    if (row.Field) row.Field->setText(text);
    if (row.Figure) row.Figure->setText(text);
  }
}

bool THighlightPanels::CheckCutoffs() {
  return std::ranges::all_of(FRows, [](const RRow& row) { return !row.Field || row.Field->Check(); });
}

}  // namespace league
