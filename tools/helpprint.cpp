// Prints a help page as a manual: helpprint PAGE.html STYLE.css MANUAL.pdf

#include <cstdio>
#include <stdexcept>

#include <QFile>
#include <QGuiApplication>
#include <QPdfWriter>
#include <QTextDocument>

namespace {

void Open(QFile& file, QFile::OpenMode mode) {
  if (!file.open(mode)) throw std::runtime_error((file.fileName() + ": " + file.errorString()).toStdString());
}

QString ReadText(const char* name) {
  QFile file(QFile::decodeName(name));
  Open(file, QFile::ReadOnly);
  return QString::fromUtf8(file.readAll());
}

}  // namespace

int main(int argc, char** argv) try {
  if (argc != 4) throw std::runtime_error("helpprint PAGE.html STYLE.css MANUAL.pdf");
  qputenv("QT_QPA_PLATFORM", "offscreen");
  const QGuiApplication application(argc, argv);
  QTextDocument page;
  page.setDefaultFont(QFont("Roboto", 10));
  page.setDefaultStyleSheet(ReadText(argv[2]));
  page.setHtml(ReadText(argv[1]));

  QFile file(QFile::decodeName(argv[3]));
  Open(file, QFile::WriteOnly);
  QPdfWriter manual(&file);
  manual.setTitle(page.metaInformation(QTextDocument::DocumentTitle));
  manual.setPageSize(QPageSize(QPageSize::Letter));
  page.print(&manual);
  return file.flush() ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
