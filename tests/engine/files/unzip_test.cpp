#include "engine/files/unzip.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <zip.h>
#include <cerrno>
#include <csignal>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"

namespace engine {
namespace {

class UnzipTest : public testing::Test {
 protected:
  ~UnzipTest() override { endRun(); }

  void pack(const std::vector<std::pair<std::string, std::string>>& members, bool asLinks = false) {
    std::filesystem::remove(zip);
    zip_t* archive = zip_open(zip.c_str(), ZIP_CREATE, nullptr);
    for (const auto& [name, text] : members) {
      zip_int64_t place =
          zip_file_add(archive, name.c_str(),
                       zip_source_buffer(archive, text.data(), text.size(), 0), ZIP_FL_ENC_UTF_8);
      if (asLinks) {
        zip_file_set_external_attributes(archive, static_cast<zip_uint64_t>(place), 0,
                                         ZIP_OPSYS_UNIX, (S_IFLNK | 0777u) << 16);
      }
    }
    ASSERT_EQ(zip_close(archive), 0);
  }

  // The code and the detail.
  std::pair<int, int> unzip() {
    std::optional<std::pair<int, int>> end;
    processed = 0;
    UnzipUtils::unzipFile(
        zip, target, *owner, [this](int64_t bytes) { processed += bytes; },
        [&](int code, int detail) {
          end = {code, detail};
        });
    EXPECT_TRUE(playUntil([&] { return end.has_value(); }));
    return end.value_or(std::pair(-1, -1));
  }

  std::string folder = freshTestFolder(), zip = folder + "pack.zip", target = folder + "update";
  Ref<Object> owner = make<Object>();
  int64_t processed = 0;
};

TEST_F(UnzipTest, ReplacesFilesAndCountsTheArchive) {
  ASSERT_TRUE(writeFile(target + "/res/a.txt", "an older and longer text"));
  pack({{"res/a.txt", "new"}, {"res/deep/b.txt", std::string(100'000, 'b')}, {"empty.txt", ""}});
  EXPECT_EQ(unzip(), std::pair(0, 0));
  EXPECT_EQ(files().read(target + "/res/a.txt"), "new");
  EXPECT_EQ(files().read(target + "/res/deep/b.txt"), std::string(100'000, 'b'));
  EXPECT_EQ(files().read(target + "/empty.txt"), "");
  EXPECT_EQ(processed, static_cast<int64_t>(std::filesystem::file_size(zip)));
}

TEST_F(UnzipTest, RefusesMembersThatLeadElsewhere) {
  for (std::string name : {"../outside.txt", "/tmp/outside.txt", "a/../../outside.txt"}) {
    pack({{"good.txt", "good"}, {name, "bad"}});
    EXPECT_EQ(unzip(), std::pair(1, 0)) << name;
  }
  pack({{"link", "/etc"}}, true);
  EXPECT_EQ(unzip(), std::pair(1, 0));
  EXPECT_FALSE(std::filesystem::exists(target)) << "something was written";
  EXPECT_FALSE(std::filesystem::exists(folder + "outside.txt"));
}

TEST_F(UnzipTest, ReportsWhyItFailed) {
  EXPECT_EQ(unzip(), std::pair(1, ENOENT));
  ASSERT_TRUE(writeFile(zip, "no archive"));
  EXPECT_EQ(unzip().first, 1);

  // A limit on the size of files stands for a full disk.
  pack({{"a.txt", std::string(100'000, 'a')}});
  ASSERT_TRUE(writeFile(target + "/a.txt", "old"));
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  rlimit small{50'000, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  EXPECT_EQ(unzip(), std::pair(1, EFBIG));
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_EQ(files().read(target + "/a.txt"), "old");
  EXPECT_EQ(listFiles(target).size(), 1u) << "half a file was left";
}

}  // namespace
}  // namespace engine
