#include "platform/Programs.h"

#include <gtest/gtest.h>

namespace platform {

TEST(Programs, StandInTheOrderOfTheirIds) {
  for (const RProgram& program : Programs) EXPECT_EQ(&GetProgram(program.Id), &program) << program.File;
}

}  // namespace platform
