#include <gtest/gtest.h>

#include "base/storage/rows.h"
#include "base/storage/settings.h"
#include "base/storage/small_records.h"
#include "engine/core/singleton.h"
#include "engine/device/sound.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"

namespace vyn {
namespace {

class StorageTest : public testing::Test {
 protected:
  void SetUp() override {
    folder = freshTestFolder();
    db::setFolder(folder);
  }
  void TearDown() override { endRun(); }
  std::string folder;
};

TEST_F(StorageTest, AFirstStartMakesEveryFileAndALaterOneLosesNothing) {
  db::init();
  for (const char* name : {"log.db", "defaults.db", "game.db", "chat.db", "friendnew.db",
                           "msgcntnew.db", "msgnewesttime.db", "state.db"}) {
    EXPECT_TRUE(files().exists(folder + name)) << name;
  }
  EXPECT_TRUE(db::openGameData().run("INSERT INTO formation VALUES (?, ?, ?)", {1, 17, "1|2|3"}));
  EXPECT_FALSE(db::openGameData().run("INSERT INTO formation VALUES (?, ?, ?)", {2, 17, nullptr}));
  db::setFolder(folder);
  db::init();
  db::clearGameData();
  EXPECT_EQ(db::openGameData().rows("SELECT * FROM Formation")[0]["formationData"].text(), "1|2|3");
}

TEST_F(StorageTest, AnOlderFileGetsItsMissingColumns) {
  db::openUserDefaults().run(
      "CREATE TABLE settings (id INT NOT NULL PRIMARY KEY, battleSpeed INT NOT NULL DEFAULT 1);"
      "INSERT INTO settings VALUES (0, 2)");
  db::init();
  Value row = db::openUserDefaults().rows("SELECT * FROM settings")[0];
  EXPECT_EQ(row["battleSpeed"].integer(), 2);
  EXPECT_EQ(row["soundEffectOn"].integer(), 1);
  EXPECT_EQ(row["live2dOn"].integer(), 0);
}

TEST_F(StorageTest, SettingsStayWithTheDevice) {
  db::init();
  auto speakers = std::make_unique<SilentSound>();
  SilentSound& heard = *speakers;
  setSound(std::move(speakers));
  auto& settings = db::record<Settings>();
  settings.setSoundEffect(false);
  EXPECT_EQ(heard.volume, 0);
  settings.setBattleSpeed(1.5);  // saves them all
  db::clearGameData();
  db::init();
  EXPECT_EQ(db::record<Settings>().getSoundEffect(), 0);
  EXPECT_EQ(db::record<Settings>().battleSpeed, 1.5);
  db::clean();
  EXPECT_EQ(db::record<Settings>().battleSpeed, 1);
  EXPECT_EQ(heard.volume, 1);
}

TEST_F(StorageTest, StatesArePerPlayerAndOutliveAChangeOfThePlayer) {
  db::init();
  auto& states = db::record<StateVariable>();
  EXPECT_TRUE(states.getState(1, "last_fellow_id").isNothing());
  states.setState(1, "last_fellow_id", 0);
  states.setState(1, "last_fellow_id", 42);
  states.setState(1, "last_fellow_id", {});
  db::clearGameData();
  EXPECT_EQ(states.getState(1, "last_fellow_id").integer(), 42);
  EXPECT_EQ(states.getState(2, "last_fellow_id").integer(), 0);
  EXPECT_EQ(db::openStateVariableData().rows("SELECT * FROM stateVariable").size(), 1u);
}

TEST_F(StorageTest, ADamagedFileIsMovedAsideAndDoesNotLockThePlayerOut) {
  writeFile(folder + "game.db", std::string(5000, 'x'));
  testing::internal::CaptureStderr();
  db::init();
  EXPECT_NE(testing::internal::GetCapturedStderr().find("game.db is damaged"), std::string::npos);
  EXPECT_TRUE(files().exists(folder + "game.db.broken"));
  EXPECT_TRUE(db::openGameData().run("INSERT INTO mapLevel VALUES (0, 3)"));
}

TEST_F(StorageTest, ALongLogMovesIntoItsFileWhileTheGameGoesOn) {
  Sqlite& file = db::file("notes.db");
  file.run("CREATE TABLE notes (text TEXT)");
  const int64_t bytes = 5'000'000;
  file.run("INSERT INTO notes VALUES (?)", {std::string(bytes, 'n')});
  EXPECT_TRUE(playUntil([&] { return std::filesystem::file_size(folder + "notes.db") > bytes; }));
}

TEST_F(StorageTest, RowsAreKeptByKeyAndALogStaysShort) {
  db::init();
  db::Rows log("friendMessageRecord");
  for (int time : {30, 10, 40, 20}) log.add({{"friendID", 1}, {"time", time}, {"message", "';--"}});
  log.add({{"friendID", 2}, {"time", 5}});
  log.trim({{"friendID", 1}}, "time", 3);
  EXPECT_EQ(log.count(), 4);
  const std::vector<Value> last = log.all({{"friendID", 1}}, "time", 2);
  ASSERT_EQ(last.size(), 2u);
  EXPECT_EQ(last[0]["time"].toInt(), 30);
  EXPECT_EQ(last[1]["message"].text(), "';--");

  db::Rows counts("friendNewMessagesCount");
  for (int count : {1, 2}) counts.put({{"friendID", 7}}, {{"count", count}});
  counts.put({{"friendID", 8}});
  EXPECT_EQ(counts.get({{"friendID", 7}})["count"].toInt(), 2);
  counts.remove({{"friendID", 7}});
  EXPECT_EQ(counts.count(), 1);
  EXPECT_THROW(counts.remove({{"1 OR friendID", 7}}), Error);
}

}  // namespace
}  // namespace vyn
