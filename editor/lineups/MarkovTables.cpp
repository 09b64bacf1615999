#include "editor/lineups/MarkovTables.h"

#include <algorithm>
#include <bit>

namespace lineups {

namespace {

struct RTransition {
  int From, To;
  double Chance;
};

constexpr RTransition RunningEvents[] = {
    {4, 1, 0.00012126},   {4, 2, 0.00679035},   {4, 7, 0.03370923},   {4, 10, 0.00254638},  {5, 3, 0.00424669},
    {5, 8, 0.0293408},    {5, 11, 0.00202683},  {6, 3, 0.00009846},   {6, 9, 0.0292438},    {6, 12, 0.00187082},
    {6, 25, 0.00531705},  {7, 1, 0.00037425},   {7, 2, 0.00374251},   {7, 10, 0.02732036},  {8, 2, 0.00075033},
    {8, 3, 0.00300131},   {8, 11, 0.03076346},  {9, 3, 0.00030821},   {9, 12, 0.02866389},  {9, 25, 0.00030821},
    {10, 1, 0.01595745},  {10, 2, 0.00177305},  {11, 2, 0.01831897},  {11, 3, 0.00161638},  {12, 3, 0.01974406},
    {12, 25, 0.00146252}, {13, 5, 0.00473934},  {13, 8, 0.00315956},  {13, 10, 0.00052659}, {13, 11, 0.00052659},
    {13, 16, 0.00263296}, {13, 19, 0.02106372}, {14, 6, 0.00144509},  {14, 9, 0.00144509},  {14, 11, 0.00024085},
    {14, 17, 0.00602119}, {14, 20, 0.02384393}, {15, 3, 0.00037679},  {15, 9, 0.00018839},  {15, 12, 0.00056518},
    {15, 18, 0.00263753}, {15, 21, 0.02373775}, {15, 25, 0.0035795},  {16, 5, 0.00109649},  {16, 7, 0.00986842},
    {16, 10, 0.00219298}, {16, 11, 0.00328947}, {16, 19, 0.00438596}, {17, 3, 0.00052715},  {17, 5, 0.0010543},
    {17, 6, 0.0010543},   {17, 8, 0.01897733},  {17, 9, 0.00052715},  {17, 11, 0.00210859}, {17, 12, 0.0010543},
    {17, 20, 0.00579863}, {18, 6, 0.00166182},  {18, 9, 0.01578729},  {18, 12, 0.00207727}, {18, 21, 0.01329456},
    {18, 25, 0.00498546}, {18, 26, 0.00083091}, {19, 8, 0.00191205},  {19, 10, 0.0210325},  {20, 2, 0.00073368},
    {20, 3, 0.00073368},  {20, 8, 0.00073368},  {20, 11, 0.01247249}, {20, 12, 0.00146735}, {21, 9, 0.00063492},
    {21, 12, 0.01904762}, {21, 25, 0.00063492}, {21, 26, 0.00063492}, {22, 19, 0.00580271}, {22, 20, 0.00193424},
    {23, 11, 0.00071327}, {23, 17, 0.00071327}, {23, 20, 0.02068474}, {24, 21, 0.01798561}, {24, 25, 0.00179856}};

// What is known of outs in the field. The corrections below 0 are meant to be added to the batter's hits and walks.
constexpr RTransition KnownOuts[] = {
    {1, 2, 0.98207642},    {1, 4, 0.00881042},   {1, 7, 0.00671532},   {1, 10, 0.00239784},   {3, 6, 0.00022095},
    {3, 9, 0.00478108},    {3, 12, 0.00138387},  {3, 25, 0.9936141},   {4, 2, 0.00049708},    {4, 3, 0.20007636},
    {4, 5, 0.6212133},     {4, 7, 0.00336649},   {4, 8, 0.12973896},   {4, 10, 0.00482187},   {4, 11, 0.00621355},
    {4, 13, 0.0086052},    {4, 16, 0.01635386},  {4, 19, 0.00911333},  {24, 9, 0.00417138},   {24, 12, 0.01187149},
    {24, 15, -0.00699266}, {24, 18, -0.0086437}, {24, 21, 0.00476729}, {24, 24, -0.03970495}, {24, 25, 1.00647554},
    {24, 26, 0.01052085},  {24, 27, 0.01402781}, {24, 28, 0.00350695}};

constexpr RHitAdvance HitAdvances[LastLiveState] = {{},
                                                    {},
                                                    {},
                                                    {0.7103, 0, 0.7302},
                                                    {0.6972, 0, 0.6813},
                                                    {0.69, 0, 0.5287},
                                                    {0.6558, 0.3442, 0},
                                                    {0.4701, 0.5299, 0},
                                                    {0.2332, 0.7668, 0},
                                                    {},
                                                    {},
                                                    {},
                                                    {0.4608, 0.3057, 0.8039},
                                                    {0.4055, 0.3726, 0.7309},
                                                    {0.2086, 0.428, 0.5451},
                                                    {0.764, 0, 0.7551},
                                                    {0.7421, 0, 0.7083},
                                                    {0.7124, 0, 0.573},
                                                    {0.6267, 0.3733, 0},
                                                    {0.5298, 0.4702, 0},
                                                    {0.2324, 0.7676, 0},
                                                    {0.4442, 0.3284, 0.8077},
                                                    {0.4607, 0.3436, 0.7463},
                                                    {0.3441, 0.2933, 0.5333}};

constexpr unsigned RunnersOfGroup[] = {
    0, OnFirst, OnSecond, OnThird, OnFirst | OnSecond, OnFirst | OnThird, OnSecond | OnThird, Loaded};

// A few outs are errors, on which everybody moves up. With fewer than two outs a man on first may be doubled up; else a
// man on third may score; else the runners may move up.
void AddUsualOuts(int state, TStateMatrix::value_type& row) {
  constexpr double Errors = 0.018, DoublePlays = 0.20, ScoresFromThird = 0.45, MovingUp = 0.17;
  const unsigned runners = GetRunners(state), movedUp = runners << 1 & Loaded;
  const int outs = GetOuts(state);
  double rest = 1;
  const auto take = [&](double share, int next) {
    row[next] += rest * share;
    rest *= 1 - share;
  };
  take(Errors, GetState(movedUp | OnFirst, outs));
  if (runners & OnFirst) take(DoublePlays, GetState(movedUp & ~OnSecond, outs + 2));
  if (runners & OnThird) take(ScoresFromThird, GetState(runners & ~OnThird, outs + 1));
  take(MovingUp, GetState(movedUp, outs + 1));
  take(1, GetState(runners, outs + 1));
}

}  // namespace

int GetState(unsigned runners, int outs) {
  if (outs >= 3) return InningOver;
  return 3 * static_cast<int>(std::ranges::find(RunnersOfGroup, runners) - RunnersOfGroup) + outs + 1;
}

unsigned GetRunners(int state) {
  return RunnersOfGroup[(state - 1) / 3];
}

int GetOuts(int state) {
  return (state - 1) % 3;
}

int GetRuns(int from, int to) {
  if (to >= InningOver) return to - InningOver;
  const int outsMade = GetOuts(to) - GetOuts(from);
  if (outsMade < 0) return 0;
  return std::max(0, std::popcount(GetRunners(from)) + 1 - std::popcount(GetRunners(to)) - outsMade);
}

const RHitAdvance& GetHitAdvance(int state) {
  return HitAdvances[state - 1];
}

TStateMatrix GetRunningEvents() {
  TStateMatrix events{};
  for (const RTransition& event : RunningEvents) events[event.From][event.To] = event.Chance;
  return events;
}

TStateMatrix GetFieldOuts() {
  TStateMatrix outs{};
  for (const RTransition& out : KnownOuts) outs[out.From][out.To] = out.Chance;
  for (int state = 1; state <= LastLiveState; ++state) {
    if (!std::ranges::count(KnownOuts, state, &RTransition::From)) AddUsualOuts(state, outs[state]);
  }
  return outs;
}

}  // namespace lineups
