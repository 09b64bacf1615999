#pragma once

#include <filesystem>
#include <string>

#include "reports/ReportShell.h"

namespace reports {

// The report as a page for a browser.
std::string WriteHTML(const TReportShell& report);

void SaveReportAsHTML(const TReportShell& report, const std::filesystem::path& file);

std::filesystem::path GetUnattendedFolder();  // the data folder's "Reports"

// In that folder, under the first free name: RPT00000000.html and so on.
std::filesystem::path SaveReportAsHTML(const TReportShell& report);

}  // namespace reports
