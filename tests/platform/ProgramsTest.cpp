#include <gtest/gtest.h>

#include "platform/Programs.h"

namespace platform {

TEST(Programs, StandInTheOrderOfTheirIds) {
  for (const RProgram& program : Programs) EXPECT_EQ(&GetProgram(program.Id), &program) << program.File;
}

}  // namespace platform
