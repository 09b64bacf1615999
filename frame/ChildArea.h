#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include <QMdiArea>

#include "frame/Backdrop.h"
#include "frame/ChildWindow.h"

namespace frame {

class TChildBorder;

// The windows of a frame, on their backdrop. It owns them. A window that has closed is none of them any more, though it
// is deleted later.
class TChildArea final : public QMdiArea {
  Q_OBJECT

public:
  using TCreateChild = std::function<std::unique_ptr<TChildWindow>()>;

  TChildArea();
  ~TChildArea() override;

  // Brings the window of that key to the front, or makes it. An empty key always gives a new one. Null when the new
  // window has nothing to show.
  TChildWindow* OpenChild(const std::string& key, const TCreateChild& create);
  void OpenMany(const std::function<void()>& open);  // all that are opened within appear together
  TChildWindow* FindChild(const std::string& key) const;
  void RaiseChild(const TChildWindow& child);

  TChildWindow* GetActiveChild() const;            // also while another program has the keyboard
  std::vector<TChildWindow*> GetChildren() const;  // in the order of their opening
  template <class TKind>
  std::vector<TKind*> GetChildrenOf() const;

  void Arrange(TWindowDisplay mode);  // only the cascaded and the tiled modes move windows
  void MinimizeAll();
  void ArrangeIcons();
  void CloseActiveChild();
  bool CanCloseAll() const;
  void CloseAll();        // from the last to the first; each is asked
  void DeleteChildren();  // at once, without a question

  void SetPreferences(const tMDIPreferences& preferences);
  void SetEmptyText(const QString& title, const QString& text);  // tells a newcomer what to do while no window is open

signals:
  void ActiveChildChanged();

protected:
  void paintEvent(QPaintEvent* event) override;

private:
  void ShowNewChildren();
  void Place(TChildBorder& border, int index);
  void Remove(TChildBorder& border);
  void SetActive(TChildBorder* border);
  void PaintEmptyText(QPainter& painter) const;

  std::vector<TChildBorder*> FBorders;
  std::vector<TChildBorder*> FNew;  // those among them that aren't shown yet
  QWidget FClosed;                  // holds those that wait to be deleted
  TChildBorder* FActive = nullptr;
  bool FIsOpeningMany = false;
  TWindowDisplay FDisplay = TWindowDisplay::Cascaded;
  QFont FFont;
  TBackdrop FBackdrop;
  QString FEmptyTitle, FEmptyText;
};

template <class TKind>
std::vector<TKind*> TChildArea::GetChildrenOf() const {
  std::vector<TKind*> found;
  for (TChildWindow* child : GetChildren()) {
    if (auto* ofKind = dynamic_cast<TKind*>(child)) found.push_back(ofKind);
  }
  return found;
}

}  // namespace frame
