#pragma once

#include <QString>

#include "reports/ReportShell.h"

// Where the user's files of reports go, and what they are called.
namespace reports {

// A new file with the report's title. Unless a folder is given, it lies where he last saved one, at first among his
// documents.
QString OfferReportFile(const TReportShell& report, const QString& suffix, const QString& folder = {});
void RememberReportFile(const QString& file);  // that he has saved

}  // namespace reports
