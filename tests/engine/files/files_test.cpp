#include "engine/files/files.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/file_index.h"
#include "engine/graphics/read_ahead.h"
#include "tests/fakes/folder.h"

namespace engine {
namespace {

TEST(Files, WhatAnUpdateBroughtStandsInFront) {
  std::string folder = freshTestFolder();
  ASSERT_TRUE(writeFile(folder + "shipped/a.txt", "old"));
  ASSERT_TRUE(writeFile(folder + "shipped/b.txt", "b"));
  ASSERT_TRUE(writeFile(folder + "update/a.txt", "new"));
  files().setSearchFolders({folder + "update/", folder + "shipped/"});
  EXPECT_EQ(files().read("a.txt"), "new");
  EXPECT_EQ(files().read("b.txt"), "b");
  EXPECT_FALSE(files().read("c.txt"));
  EXPECT_EQ(md5OfFile(folder + "shipped/b.txt"), "92eb5ffee6ae2fec3ad71c777531578f");
  EXPECT_FALSE(writeFile(folder + "shipped/b.txt/inside", "x"));
  EXPECT_FALSE(writeFile(folder + "shipped", "x"));
  endRun();
}

TEST(Files, TheIndexAnswersForTheDiskUntilItIsRenewed) {
  const std::string folder = freshTestFolder();
  ASSERT_TRUE(writeFile(folder + "shipped/a.txt", "old"));
  const std::vector<std::string> folders{folder + "update/", folder + "shipped/"};
  files().setSearchFolders(folders);
  fileIndex().fill(folders, learnFiles(folders));
  ASSERT_TRUE(writeFile(folder + "update/a.txt", "new"));
  ASSERT_TRUE(writeFile(folder + "update/late.txt", "late"));
  EXPECT_EQ(files().read("a.txt"), "old");
  EXPECT_FALSE(files().exists("late.txt"));
  for (const char* path : {"a.txt", "late.txt"}) fileIndex().renew(path);
  EXPECT_EQ(files().read("a.txt"), "new");
  EXPECT_EQ(files().read("late.txt"), "late");
  EXPECT_EQ(files().read("./a.txt"), "new");

  files().setSearchFolders({folder + "shipped/"});
  EXPECT_EQ(files().read("a.txt"), "old");
  endRun();
}

TEST(Files, KnowsPathsThatLeaveTheirFolder) {
  for (const char* path : {"a", "res/a..b/c.png", "a/.hidden"})
    EXPECT_TRUE(staysInside(path)) << path;
  for (const char* path : {"", "/etc/passwd", "..", "a/../../b", "a\\b", "c:evil", "a/.."}) {
    EXPECT_FALSE(staysInside(path)) << path;
  }
}

}  // namespace
}  // namespace engine
