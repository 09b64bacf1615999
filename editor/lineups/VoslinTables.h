#pragma once

#include <cstddef>

namespace lineups {

constexpr std::size_t VoslinStatistics = 18;

// What each statistic of a batter, measured against the other eight, is worth in each of the nine slots.
using TVoslinCoefficients = double[VoslinStatistics][9];

inline constexpr TVoslinCoefficients WithDesignatedHitter = {
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // batting average
    {0, 3.3703, 3.2814, 4.8029, 3.5488, 6.0091, 0, -4.8647, -5.058},           // slugging average
    {0, -1.9179, 0, 0, 0, 0, 0, 0, 0},                                         // isolated power
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // bases per plate appearance
    {6.0058, 3.2663, 0, 1.1785, 0, 1.9131, -4.8921, -2.4697, -4.4739},         // on-base rate
    {0, 0, 0, 0, 0, -8.7329, 0, 0, 0},                                         // runs created per 27 outs
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // singles rate
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // doubles rate
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // triples rate
    {1.9893, 1.745, 1.7521, 0, 0, 0, 0, -2.1225, -3.9452},                     // walk rate
    {0, 0, 0, 0, 0, 0, 0, 0, 1.7387},                                          // singles among hits
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // doubles among hits
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // triples among hits
    {-0.60831, 0, 0, -1.4075, -1.1612, 0, 0, 1.9821, 0},                       // home runs among hits
    {-1.2712, -1.2385, 0.43621, 0, 1.0679, 2.6718, 1.2948, 0.57133, -8.4127},  // balls in play
    {0, 0, 0, 0, 0, 1.348, 0, 0, -5.4807},                                     // strikeout rate
    {0, 0, 0, 0, 0, 0, 0, 0, 0},                                               // secondary average
    {-0.6072, 0, 0, 0, 0.45464, 0.79233, 0.38426, 0, -0.54931},                // steal attempts
};

// When the pitcher bats ninth.
inline constexpr TVoslinCoefficients WithPitcherBatting = {
    {-2.3341, 0, 0, 1.2467, 1.4658, 0, 0, 0, 0},                         // batting average
    {8.2918, 0, 0, 0, 0, 0, 2.0946, 0, -14.182},                         // slugging average
    {0, 0, 0, 0, 0, 0, 0, 0, 14.421},                                    // isolated power
    {-16.039, 0, 6.1753, 5.2021, 0, 8.2642, 0, -4.6802, -6.8395},        // bases per plate appearance
    {7.9233, 3.3042, 1.3708, 0, 0, 0, 0, 0, -4.6249},                    // on-base rate
    {5.2742, 1.9637, -3.0755, 0, 0, -7.8929, -6.2217, -2.7563, 10.479},  // runs created per 27 outs
    {-1.5123, 0, 0.60353, 0, 1.0043, 0, 0, 0, -1.5536},                  // singles rate
    {0, 0, -0.35073, 0, 0, 0, 0, 0, 0},                                  // doubles rate
    {0, 0, 0, 0, 3.3845, 0, 0, 0, -4.5603},                              // triples rate
    {0, 1.7635, 0, 0, 0, 0, -1.438, -2.5978, 0},                         // walk rate
    {4.9302, 0, 0, 0, -1.7699, 0, 0, 0, 3.7092},                         // singles among hits
    {2.0163, 0, 0, 0, 0, 0, 0, 0, 0},                                    // doubles among hits
    {0, 0, 0, 0, -2.8492, 0, 0, 0, 3.8208},                              // triples among hits
    {0, 0, 0, -0.64946, 0, 0, 0.90596, 1.5541, -3.4516},                 // home runs among hits
    {0, 0, 0, 0, 0.43596, 2.9788, 0.9656, 0, -1.5434},                   // balls in play
    {0, 0.97222, 0, 0, 0, 0, 0, 0, 0},                                   // strikeout rate
    {8.035, 0, 0, -1.0995, 0, -1.8709, 0, 1.2609, -3.9446},              // secondary average
    {-1.9673, 0, 0, 0, 0, 1.2707, 0.56405, 0, 0},                        // steal attempts
};

}  // namespace lineups
