#include "engine/files/sqlite.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace engine {
namespace {

class SqliteTest : public testing::Test {
 protected:
  SqliteTest() {
    Sqlite fresh(path);
    fresh.run("CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)");
    for (int i = 0; i < 200; ++i) fresh.run("INSERT INTO notes (text) VALUES (?)", {filler});
  }
  ~SqliteTest() override { endRun(); }

  void damage(size_t from, const std::string& bytes) {
    std::string content = *files().read(path);
    writeFile(path, content.replace(from, bytes.size(), bytes));
  }
  static bool writes(Sqlite& file) {
    return file.run("CREATE TABLE IF NOT EXISTS notes (id INTEGER PRIMARY KEY, text TEXT)") &&
           file.run("INSERT INTO notes (text) VALUES ('new')");
  }

  const std::string path = vyn::freshTestFolder() + "notes.db", filler = std::string(500, 'n');
};

// Byte 47 is the format of the schema, and 18 that in which the file may be written.
TEST_F(SqliteTest, AHeaderThatNoVersionKnowsBeginsAnew) {
  for (const auto& [at, value] : {std::pair{size_t{47}, '\x05'}, {size_t{18}, '\x03'}}) {
    damage(at, std::string(1, value));
    testing::internal::CaptureStderr();
    { Sqlite(path).run("INSERT INTO notes (text) VALUES ('x')"); }
    Sqlite next(path);
    EXPECT_TRUE(writes(next)) << at;
    EXPECT_NE(testing::internal::GetCapturedStderr().find("is damaged"), std::string::npos) << at;
    EXPECT_TRUE(files().exists(path + ".broken"));
  }
}

TEST_F(SqliteTest, DamageFurtherInCostsOneRunAtMost) {
  damage(4096, std::string(20 * 4096, '\xff'));
  testing::internal::CaptureStderr();
  {
    Sqlite file(path);
    EXPECT_FALSE(file.run("INSERT INTO notes (text) VALUES ('x')"));
  }
  Sqlite next(path);
  EXPECT_TRUE(writes(next));
  EXPECT_NE(testing::internal::GetCapturedStderr().find("is damaged"), std::string::npos);
}

// New rows would still be taken, but never be seen again.
TEST_F(SqliteTest, DamageThatOnlyReadingMeetsBeginsAnewToo) {
  damage(10 * 4096, std::string(4096, '\xff'));
  testing::internal::CaptureStderr();
  EXPECT_LT(Sqlite(path).rows("SELECT * FROM notes").size(), 200u);
  Sqlite next(path);
  EXPECT_TRUE(writes(next));
  EXPECT_EQ(next.rows("SELECT * FROM notes").size(), 1u);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("is damaged"), std::string::npos);
}

}  // namespace
}  // namespace engine
