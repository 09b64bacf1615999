#include "reports/ui/YoltCard.h"

#include <QGridLayout>
#include <QLabel>
#include <QPainter>

#include "desktop/Colors.h"
#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "reports/ReportColors.h"
#include "reports/YoltCard.h"

namespace reports {

namespace {

constexpr int Margin = 10, Corner = 20, Gap = 18;
constexpr int CardHelpTopic = 49590;

QLabel* MakeLabel(const std::string& text, TColor color, int points, Qt::Alignment alignment = Qt::AlignCenter) {
  auto* label = new QLabel(desktop::ToQString(text));
  QFont font("Roboto Condensed", points);
  font.setBold(true);
  label->setFont(font);
  QPalette palette = label->palette();
  palette.setColor(QPalette::WindowText, desktop::ToQColor(color));
  label->setPalette(palette);
  label->setAlignment(alignment);
  return label;
}

QGridLayout* MakeRatings(const RYoltCard& card) {
  auto* grid = new QGridLayout;
  grid->setHorizontalSpacing(6);
  grid->setVerticalSpacing(2);
  for (std::size_t line = 0; line < card.Ratings.size(); ++line) {
    for (std::size_t i = 0; i < 3; ++i) {
      const auto& [caption, value] = card.Ratings[line][i];
      const int row = static_cast<int>(line), column = 3 * static_cast<int>(i);
      grid->addWidget(MakeLabel(caption, Ink, 11, Qt::AlignLeft), row, column);
      grid->addWidget(MakeLabel(value, Red, 11, Qt::AlignLeft), row, column + 1);
      if (i < 2) grid->setColumnMinimumWidth(column + 2, Gap);
    }
  }
  return grid;
}

QGridLayout* MakeResults(const RYoltCard& card) {
  auto* grid = new QGridLayout;
  grid->setHorizontalSpacing(0);
  grid->setVerticalSpacing(1);
  for (std::size_t line = 0; line < card.Results.size(); ++line) {
    for (std::size_t i = 0; i < 3; ++i) {
      const RYoltCard::RResult& result = card.Results[line][i];
      const int row = static_cast<int>(line), column = 4 * static_cast<int>(i);
      grid->addWidget(MakeLabel(std::to_string(result.Dice) + "-  ", Ink, 11, Qt::AlignRight), row, column);
      grid->addWidget(MakeLabel(std::to_string(result.Result), Red, 11, Qt::AlignRight), row, column + 1);
      if (card.HasSecondColumn)
        grid->addWidget(MakeLabel("-" + std::to_string(result.Second), Red, 11, Qt::AlignLeft), row, column + 2);
      if (i < 2) grid->setColumnMinimumWidth(column + 3, Gap);
    }
  }
  return grid;
}

QHBoxLayout* InTheMiddle(QLayout* content) {
  auto* layout = new QHBoxLayout;
  layout->addStretch();
  layout->addLayout(content);
  layout->addStretch();
  return layout;
}

}  // namespace

TfrmYoltCard::TfrmYoltCard(const storage::TPlayer& player) {
  const RYoltCard card(player);
  setAttribute(Qt::WA_DeleteOnClose);
  setAttribute(Qt::WA_QuitOnClose, false);
  setWindowFlags(Qt::Window | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowSystemMenuHint |
                 Qt::WindowMinimizeButtonHint | Qt::WindowCloseButtonHint);
  setWindowTitle(desktop::ToQString(card.LastName + ", " + card.FirstName));
  desktop::SetHelpTopic(*this, CardHelpTopic);

  auto* layout = new QVBoxLayout(this);
  layout->setSizeConstraint(QLayout::SetFixedSize);
  layout->setContentsMargins(Margin + 18, Margin + 14, Margin + 18, Margin + 14);
  layout->setSpacing(4);
  layout->addLayout(InTheMiddle(MakeRatings(card)));
  layout->addSpacing(10);
  layout->addWidget(MakeLabel(card.FirstName, Red, 13));
  layout->addWidget(MakeLabel(card.LastName, Red, 20));
  layout->addWidget(MakeLabel(card.Fielding, Red, 12));
  layout->addSpacing(10);
  layout->addLayout(InTheMiddle(MakeResults(card)));
  layout->addSpacing(10);
  auto* foot = new QHBoxLayout;
  foot->addWidget(MakeLabel(card.InjuryRating, Red, 11));
  foot->addStretch();
  foot->addWidget(MakeLabel(card.Durability, Red, 11));
  layout->addLayout(foot);
}

void TfrmYoltCard::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.fillRect(rect(), desktop::ToQColor(Board));
  painter.setPen(Qt::NoPen);
  painter.setBrush(desktop::ToQColor(Paper));
  painter.drawRoundedRect(rect().adjusted(Margin, Margin, -Margin, -Margin), Corner, Corner);
}

}  // namespace reports
