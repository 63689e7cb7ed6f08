#include "server/save_file.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace server {
namespace {

// A kill between two steps, or a full disk, leaves one of the two files.
TEST(SaveFile, TheSpareCopyTakesThePlaceOfAFileThatIsGoneOrDamaged) {
  const std::string path = vyn::ownFolder() + "player.json";
  const SaveFile file(path);
  EXPECT_TRUE(file.load().empty());
  ASSERT_TRUE(file.save({{"crystal", 77'777}}));
  testing::internal::CaptureStderr();
  std::filesystem::rename(path, path + ".damaged");
  EXPECT_EQ(file.load()["crystal"].toInt(), 77'777);
  EXPECT_EQ(file.load()["crystal"].toInt(), 77'777) << "it is back";
  engine::writeFile(path, "{\"crys");
  EXPECT_EQ(file.load()["crystal"].toInt(), 77'777);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("spare copy"), std::string::npos);
  engine::endRun();
}

}  // namespace
}  // namespace server
