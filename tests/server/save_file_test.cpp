#include "server/save_file.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace server {
namespace {
using engine::Value;

class SaveFileTest : public testing::Test {
 protected:
  ~SaveFileTest() override { engine::endRun(); }
  // As the next start finds it.
  Value saved() const { return SaveFile(path).load(); }
  size_t length() const { return std::filesystem::file_size(path); }

  const std::string path = engine::freshTestFolder() + "player.json";
  SaveFile file{path};
};

// A kill between two steps, or a full disk, leaves one of the two files.
TEST_F(SaveFileTest, TheBackupCopyTakesThePlaceOfAFileThatIsGoneOrDamaged) {
  EXPECT_TRUE(file.load().empty());
  ASSERT_TRUE(file.save({{"crystal", 7}}));
  ASSERT_TRUE(file.save({{"crystal", 77'777}}));
  testing::internal::CaptureStderr();
  std::filesystem::rename(path, path + ".damaged");
  EXPECT_EQ(saved()["crystal"].toInt(), 77'777);
  EXPECT_EQ(saved()["crystal"].toInt(), 77'777) << "the file was restored";
  for (const char* damaged :
       {"{\"crys", "{\"crystal\":7}\n+{\"crys\n+{}", "{\"crystal\":7}\n+[8]"}) {
    engine::writeFile(path, damaged);
    EXPECT_EQ(saved()["crystal"].toInt(), 77'777) << damaged;
  }
  EXPECT_NE(testing::internal::GetCapturedStderr().find("backup copy"), std::string::npos);
}

TEST_F(SaveFileTest, ASaveAddsOnlyWhatHasChanged) {
  const std::string report(10'000, 'r');
  const auto letter = [&](int id) { return Value{{"id", id}, {"report", report}}; };
  Value state{{"letters", Value::list({letter(1), letter(2), letter(3)})},
              {"teams", Value::list({5, Value::list({6, 7}), 5, {}, "six"})},
              {"tower", {{"floor", 3}, {"keys", 1}}}};
  ASSERT_TRUE(file.save(state));
  const size_t whole = length();
  const auto change = [&](const char* field, const Value& value) {
    ASSERT_TRUE(file.save(state.set(field, value)));
    EXPECT_EQ(saved(), state) << field << " " << toJson(value);
  };
  change("letters", Value::list({letter(3), letter(1).set("read", true), letter(2)}));
  change("letters", Value::list({letter(1), letter(2)}));
  change("letters", Value::list());
  for (const Value& teams : {Value::list({5, 5, Value::list({7}), {}, {}, 8}), Value::list({8}),
                             Value::record(), Value(), Value::list({{}})}) {
    change("teams", teams);
  }
  change("tower", {{"floor", 4}});
  change("tower", Value::record());
  EXPECT_LT(length(), whole + 1'000);
  EXPECT_EQ(engine::files().read(path), engine::files().read(path + ".spare"));
}

TEST_F(SaveFileTest, AKillInTheMiddleOfALineLosesOnlyThatLine) {
  ASSERT_TRUE(file.save({{"crystal", 7}}));
  ASSERT_TRUE(file.save({{"crystal", 8}}));
  const std::string before = *engine::files().read(path), line = "\n+{\"crystal\":[9]}";
  engine::removeFile(path + ".spare");
  for (size_t written = 1; written < line.size(); ++written) {
    engine::writeFile(path, before + line.substr(0, written));
    EXPECT_EQ(saved(), Value({{"crystal", 8}})) << written;
  }
  SaveFile next(path);
  ASSERT_TRUE(next.save(next.load().set("crystal", 10)));
  ASSERT_TRUE(next.save({{"crystal", 11}}));
  EXPECT_EQ(saved(), Value({{"crystal", 11}}));
}

TEST_F(SaveFileTest, EarlierVersionsReadWhatARunLeaves) {
  {
    SaveFile run(path);
    ASSERT_TRUE(run.save({{"crystal", 7}}));
    ASSERT_TRUE(run.save({{"crystal", 8}}));
  }
  EXPECT_EQ(engine::parseJson(*engine::files().read(path)), Value({{"crystal", 8}}));
}

TEST_F(SaveFileTest, AFullDiskLeavesWhatWasSaved) {
  ASSERT_TRUE(file.save({{"crystal", 7}}));
  ASSERT_TRUE(file.save({{"crystal", 8}}));
  // A limit on the size of files plays the full disk.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  const size_t before = length();
  const rlimit small{before + 5, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  EXPECT_FALSE(file.save({{"crystal", 9}, {"a", "name that is too long for it"}}));
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_EQ(length(), before) << "a part of the line was left";
  EXPECT_EQ(saved(), Value({{"crystal", 8}}));

  // The copy has missed something.
  std::filesystem::resize_file(path + ".spare", 5);
  ASSERT_TRUE(file.save({{"crystal", 10}}));
  std::filesystem::remove(path);
  EXPECT_EQ(saved(), Value({{"crystal", 10}}));
}

}  // namespace
}  // namespace server
