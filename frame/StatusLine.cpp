#include "frame/StatusLine.h"

#include <optional>

#include <QHBoxLayout>
#include <QSizeGrip>
#include <QTime>
#include <QTimer>

#include "desktop/Text.h"
#include "platform/Files.h"
#include "reports/statistics/entities/ReportEntityStructure.h"
#include "storage/disks/DataDisks.h"

namespace frame {

namespace {

using statistics::TStatId;

constexpr std::pair<TStatId, const char*> StructureItems[] = {{TStatId::colYear, "#d5dfd6"},
                                                              {TStatId::colOrganizationName, "#fbf6e6"},
                                                              {TStatId::colLeagueName, "#f2c257"},
                                                              {TStatId::colDivisionName, "#b4dfa6"},
                                                              {TStatId::colTeamName, "#8fd3f2"}};

std::optional<statistics::tStructureEntity> FindStructure(const storage::TDataDiskCollection& disks,
                                                          const storage::RComponentKey& key) {
  const storage::TDataDisk* disk = key.IsEmpty() ? nullptr : disks.FindDataDisk(key.Disk);
  if (disk && key.Kind == storage::TComponentKind::None) return statistics::tStructureEntity(*disk);
  try {
    if (const auto* component = FindComponentInDataDisks(disks, key)) return statistics::tStructureEntity(*component);
  } catch (const platform::EFileError&) {
    // The command that needs the file tells what is wrong with it; a click on a window shouldn't.
  }
  return std::nullopt;
}

}  // namespace

tStatusLine::tStatusLine(const storage::TDataDiskCollection& disks)
    : FDisks(disks), FTime(new QLabel), FSelections(new QLabel) {
  constexpr int Height = 30, Margin = 14, Tick = 1000;
  setStyleSheet(
      "* { background: #1b342b; color: #d5dfd6; font: bold 11pt 'Roboto Condensed'; }"
      "#time { border-right: 1px solid #3c5e50; padding-right: 10px; margin: 6px 0; }");
  setFixedHeight(Height);
  FTime->setObjectName("time");
  FSelections->setObjectName("selections");
  FSelections->setTextFormat(Qt::RichText);
  FSelections->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);  // long names don't widen the window
  auto* layout = new QHBoxLayout(this);
  layout->setContentsMargins(Margin, 0, 0, 0);
  layout->setSpacing(Margin);
  layout->addWidget(FTime);
  layout->addWidget(FSelections, 1);
  layout->addWidget(new QSizeGrip(this), 0, Qt::AlignBottom);

  auto* timer = new QTimer(this);
  connect(timer, &QTimer::timeout, this, &tStatusLine::DisplayTime);
  timer->start(Tick);
  DisplayTime();
  DisplaySelections();
}

void tStatusLine::SetObject(const storage::RComponentKey& object) {
  FObject = object;
  DisplaySelections();
}

void tStatusLine::DisplayTime() {
  FTime->setText(QTime::currentTime().toString("h:mm AP"));
}

void tStatusLine::DisplaySelections() {
  const auto structure = FindStructure(FDisks, FObject);
  if (!structure) {
    FObject = {};
    return FSelections->setText(tr("No Selections Made"));
  }
  QStringList items;
  for (const auto& [id, color] : StructureItems) {
    const QString text = desktop::ToQString(structure->GetValue({.Id = id}).GetText()).toHtmlEscaped();
    if (!text.isEmpty()) items << QString("<font color='%1'>%2</font>").arg(color, text);
  }
  FSelections->setText(items.join("<font color='#3c5e50'>&nbsp; | &nbsp;</font>"));
}

}  // namespace frame
