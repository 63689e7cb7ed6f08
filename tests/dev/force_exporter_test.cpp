#include "dev/force_exporter.h"

#include <fstream>

#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using ForceExporterTest = GameTest;

TEST_F(ForceExporterTest, WritesARowForEveryStateThatExists) {
  ForceExporter exporter{freshTestFolder()};
  auto linesOf = [&](const std::string& name) {
    std::vector<std::string> lines;
    std::ifstream file(exporter.folder + name + ".csv");
    for (std::string line; std::getline(file, line);) lines.push_back(line);
    return lines;
  };
  ASSERT_TRUE(exporter.saveEquipForce());
  EXPECT_EQ(linesOf("force_equip_10001001").size(), 2u + 16 * 64 * 2);
  EXPECT_EQ(linesOf("force_equip_10001003").size(), 2u + 16 * 64);  // never awakens
  EXPECT_EQ(linesOf("force_equip_9001001").size(), 2u + 64);
  EXPECT_TRUE(linesOf("force_equip_10001003")[3].starts_with("10001003\t1\t0|0|0|0|0|1\t0\t"));

  ASSERT_TRUE(exporter.saveSkillForce());
  EXPECT_EQ(std::ranges::count_if(linesOf("force_skill"),
                                  [](auto& line) { return line.starts_with("10001003\t"); }),
            4 * 110);
  EXPECT_TRUE(exporter.saveEquipFumoForce());
  exporter.verify();

  exporter.folder += "missing";
  EXPECT_FALSE(exporter.savePetEquipForce());
}

}  // namespace
}  // namespace vyn
