#pragma once

#include <set>

#include <QTreeWidget>

namespace league {

// Lines of texts under headings, of which one is the current one. Without lines it says why.
class TLinesTable final : public QTreeWidget {
public:
  // No headings: a plain list.
  explicit TLinesTable(const QStringList& headings = {}, std::set<int> rightAligned = {});

  void SetLines(const std::vector<QStringList>& lines, int current = 0);  // the nearest that there is; -1: none
  void SetLineGround(int line, const QColor& color);                      // until the lines are set anew
  void SetEmptyText(const QString& text);
  int GetCurrentLine() const;  // -1: none
  void SetCurrentLine(int line);

protected:
  void paintEvent(QPaintEvent* event) override;

private:
  std::set<int> FRightAligned;
  QString FEmptyText;
};

}  // namespace league
