#include <cstdio>
#include "bench/Season.h"
#include "tests/support/ReportText.h"
#include "league/reports/ScheduleReports.h"
#include "league/reports/StarterReports.h"
#include "league/reports/ScheduledBoxscore.h"
#include "reports/ReportInjuries.h"
#include <gtest/gtest.h>
using namespace reports;
void P(const TReportShell&r,size_t n=14){puts(("=== "+r.GetTitle()).c_str());for(auto&l:support::GetText(r)){if(!n--)break;puts(l.c_str());}}
TEST(A,B){bench::TSeason s(30,storage::TInjuryRules::AllInjuries);auto&o=s.GetOrganization();auto&c=o.GetSchedule();auto t=c.GetGames(20)[0]->Home.Team;
P(*MakeScheduledBoxscore(c,t,20,1,TBoxscoreStyle::Newspaper),99);P(*MakeScheduledBoxscore(c,t,20,1,TBoxscoreStyle::Standard),26);P(tType36Report(o));P(tAllStartersReport(c,30,{}));P(tStartingPitcherReport(c,c.GetGames(30)[0]->Home.Team,30,1,{}));P(tInjuriesReport(o));P(tYTDInjuriesReport(o,GetInjuries(o)));}
