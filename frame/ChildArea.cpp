#include "frame/ChildArea.h"

#include <algorithm>
#include <ranges>

#include <QPaintEvent>
#include <QScopeGuard>

#include "desktop/DeleteWhenUnused.h"
#include "desktop/Fonts.h"
#include "desktop/HelpWindow.h"
#include "desktop/WaitCursor.h"
#include "frame/Arrangement.h"
#include "frame/ChildBorder.h"

namespace frame {

TChildArea::TChildArea() : FClosed(this) {
  FClosed.hide();
  setBackground(QColor("#27463b"));
  setActivationOrder(CreationOrder);
  // Qt also reports none when the program loses the keyboard: the active window stays the same then.
  connect(this, &QMdiArea::subWindowActivated, this, [this](QMdiSubWindow* window) {
    const auto found = std::ranges::find(FBorders, window);
    if (found != FBorders.end() && FNew.empty()) SetActive(*found);
  });
}

TChildArea::~TChildArea() {
  disconnect();
  DeleteChildren();
}

TChildWindow* TChildArea::OpenChild(const std::string& key, const TCreateChild& create) {
  if (TChildWindow* open = FindChild(key)) {
    RaiseChild(*open);
    return open;
  }
  const desktop::TWaitCursor wait;
  std::unique_ptr<TChildWindow> child = create();
  if (!child || !child->HasContent()) return nullptr;
  child->SetScreenFont(FFont);
  desktop::SetHelpTopic(*child, child->GetHelpTopic());
  auto* border = new TChildBorder(std::move(child), key);
  connect(&border->GetChild(), &TChildWindow::Closed, this, [this, border] { Remove(*border); });
  FBorders.push_back(border);
  FNew.push_back(border);
  if (!FIsOpeningMany) ShowNewChildren();
  return &border->GetChild();
}

void TChildArea::OpenMany(const std::function<void()>& open) {
  FIsOpeningMany = true;
  const auto show = qScopeGuard([this] {  // what was opened before a failure, too
    FIsOpeningMany = false;
    ShowNewChildren();
  });
  open();
}

void TChildArea::ShowNewChildren() {
  if (FNew.empty()) return;
  const bool isMaximized = FActive && FActive->isMaximized();
  auto index = static_cast<int>(FBorders.size() - FNew.size());
  for (TChildBorder* border : FNew) {
    addSubWindow(border);
    border->ensurePolished();
    Place(*border, index++);
    border->show();
  }
  const TChildBorder& last = *std::exchange(FNew, {}).back();
  if (!isMaximized) Arrange(FDisplay);
  RaiseChild(last.GetChild());
  viewport()->update();
}

void TChildArea::Place(TChildBorder& border, int index) {
  const QSize area = viewport()->size();
  border.setGeometry(FDisplay == TWindowDisplay::FullScreen
                         ? QRect({}, border.GetChild().FillClientArea(area, border.GetWholeSize(area)))
                         : GetCascadePlace(area, index, border.GetWholeSize(area), border.GetTitleHeight()));
}

TChildWindow* TChildArea::FindChild(const std::string& key) const {
  const auto found = std::ranges::find(FBorders, key, &TChildBorder::GetKey);
  return key.empty() || found == FBorders.end() ? nullptr : &(*found)->GetChild();
}

void TChildArea::RaiseChild(const TChildWindow& child) {
  const auto found = std::ranges::find(FBorders, child.parentWidget());
  if (found == FBorders.end() || std::ranges::count(FNew, *found) > 0) return;
  TChildBorder* border = *found;
  if (border->isMinimized()) border->showNormal();
  setActiveSubWindow(border);
  border->raise();
  SetActive(border);
}

void TChildArea::SetActive(TChildBorder* border) {
  FActive = border;
  emit ActiveChildChanged();
}

// The window that lay below takes over first: Qt would bring the next by age to the front.
void TChildArea::Remove(TChildBorder& border) {
  if (std::erase(FBorders, &border) == 0) return;
  if (FActive == &border) {
    QList<QMdiSubWindow*> rest = subWindowList(StackingOrder);
    rest.removeOne(&border);
    if (!rest.empty()) setActiveSubWindow(rest.last());
    SetActive(rest.empty() ? nullptr : static_cast<TChildBorder*>(rest.last()));
  }
  if (border.isMaximized()) border.showNormal();  // which takes its buttons out of the menu bar
  if (std::erase(FNew, &border) == 0) removeSubWindow(&border);
  border.setParent(&FClosed);
  desktop::DeleteWhenUnused(border);
  viewport()->update();
}

TChildWindow* TChildArea::GetActiveChild() const {
  return FActive ? &FActive->GetChild() : nullptr;
}

std::vector<TChildWindow*> TChildArea::GetChildren() const {
  std::vector<TChildWindow*> children;
  for (const TChildBorder* border : FBorders) children.push_back(&border->GetChild());
  return children;
}

// A cascade follows the order in which the windows lie on each other, so that every title bar shows.
void TChildArea::Arrange(TWindowDisplay mode) {
  if (mode == TWindowDisplay::Standard || mode == TWindowDisplay::FullScreen) return;
  const bool isCascade = mode == TWindowDisplay::Cascaded;
  QList<QMdiSubWindow*> windows = subWindowList(isCascade ? StackingOrder : CreationOrder);
  windows.removeIf([](const QMdiSubWindow* window) { return window->isMinimized(); });
  const QSize area = viewport()->size();
  const auto count = static_cast<int>(windows.size());
  const std::vector<QRect> tiles =
      GetTiles(area, count, mode == TWindowDisplay::VerticallyTiled ? Qt::Vertical : Qt::Horizontal);
  for (int index = 0; index < count; ++index) {
    auto& border = static_cast<TChildBorder&>(*windows[index]);
    if (border.isMaximized()) border.showNormal();
    border.setGeometry(isCascade ? GetCascadePlace(area, index, border.GetWholeSize(area), border.GetTitleHeight())
                                 : tiles[static_cast<std::size_t>(index)]);
  }
}

void TChildArea::MinimizeAll() {
  for (QMdiSubWindow* window : subWindowList()) window->showMinimized();
  ArrangeIcons();
}

void TChildArea::ArrangeIcons() {
  int index = 0;
  for (QMdiSubWindow* window : subWindowList()) {
    if (window->isMinimized()) window->move(GetIconPlace(viewport()->size(), index++, window->size()));
  }
}

void TChildArea::CloseActiveChild() {
  if (FActive) FActive->close();
}

bool TChildArea::CanCloseAll() const {
  return std::ranges::all_of(GetChildren(), [](TChildWindow* child) { return child->CanClose(); });
}

void TChildArea::CloseAll() {
  const std::vector<TChildBorder*> borders = FBorders;
  const auto isOpen = [this](const TChildBorder* border) { return std::ranges::count(FBorders, border) > 0; };
  for (TChildBorder* border : borders | std::views::reverse) {
    if (isOpen(border)) border->close();  // one window may take others with it
    if (isOpen(border)) return;           // it has refused, or the user has cancelled
  }
}

// Also those that have closed and wait to be deleted.
void TChildArea::DeleteChildren() {
  FNew.clear();
  FActive = nullptr;
  qDeleteAll(std::exchange(FBorders, {}));
  qDeleteAll(FClosed.findChildren<QMdiSubWindow*>(Qt::FindDirectChildrenOnly));
}

void TChildArea::SetPreferences(const tMDIPreferences& preferences) {
  FDisplay = preferences.ReportDisplay;
  FBackdrop.LoadBackdrop(preferences.MDIBackdrop, preferences.DisplayBackdropAs);
  viewport()->update();
  const QFont font = desktop::ApplyFontDescriptor(preferences.Font);
  if (std::exchange(FFont, font) == font) return;
  for (TChildWindow* child : GetChildren()) child->SetScreenFont(font);
}

void TChildArea::SetEmptyText(const QString& title, const QString& text) {
  FEmptyTitle = title;
  FEmptyText = text;
  viewport()->update();
}

void TChildArea::paintEvent(QPaintEvent* event) {
  QPainter painter(viewport());
  painter.fillRect(event->rect(), background());
  FBackdrop.Paint(painter, viewport()->rect());
  if (FBorders.empty() && !FBackdrop.IsShown()) PaintEmptyText(painter);
}

void TChildArea::PaintEmptyText(QPainter& painter) const {
  constexpr int Width = 600, Gap = 12, TitleSize = 22, TextSize = 12;
  const QRect area = viewport()->rect();
  const int left = (area.width() - Width) / 2, middle = area.height() * 2 / 5;
  painter.setPen(QColor("#fbf6e6"));
  painter.setFont(QFont("Roboto Condensed", TitleSize, QFont::Bold));
  painter.drawText(QRect(left, 0, Width, middle), Qt::AlignHCenter | Qt::AlignBottom, FEmptyTitle);
  QFont text = font();
  text.setPointSize(TextSize);
  painter.setFont(text);
  painter.drawText(QRect(left, middle + Gap, Width, area.height()), Qt::AlignHCenter | Qt::TextWordWrap, FEmptyText);
}

}  // namespace frame
