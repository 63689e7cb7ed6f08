#include "base/storage/error_log.h"

#include <gmock/gmock.h>

#include "base/requests/backend.h"
#include "engine/files.h"
#include "engine/host.h"
#include "tests/support/game_test.h"

namespace vyn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ErrorLogTest : public GameTest {
 protected:
  ErrorLogTest() {
    db::setFolder(host().documentFolder());
    db::init();
    ErrorLogPoster::run();
  }

  static ErrorLog& log() { return db::record<ErrorLog>(); }
  static std::vector<std::string> stored() {
    std::vector<std::string> texts;
    for (const Value& row : log().getAll()) texts.push_back(row["log"].text());
    return texts;
  }
  void logIn() {
    server.on(mid::RETRIEVE_TOKEN, {{"log_url", "http://logs"}});
    backend().request(mid::RETRIEVE_TOKEN);
    server.answer();
    server.forgetSent();
  }
  // Reports come without a message's number; dumps tell their file's name.
  void logServerSays(int status) { server.on(0, HttpReply{status, "{}"}); }
};

TEST_F(ErrorLogTest, KeepsEachReportOnce) {
  log().add("");
  log().add("a");
  log().add("a");
  log().add("crash", true, "/dumps/1.dmp");
  log().add("a");
  EXPECT_THAT(stored(), ElementsAre("a", "crash", "a"));
  const Value crash = log().getAll()[1];
  EXPECT_EQ(crash["isCrash"].integer(), 1);
  EXPECT_EQ(crash["dump"].text(), "/dumps/1.dmp");
  EXPECT_EQ(crash["app_v"].text(), "1.0.0");
}

TEST_F(ErrorLogTest, ForgetsOnlyWhatTheServerTook) {
  log().add("before the login");
  passTime(31);
  EXPECT_THAT(server.mids(), IsEmpty());
  logIn();
  logServerSays(500);
  passTime(31);
  EXPECT_THAT(stored(), ElementsAre("before the login"));
  server.on(0, [&](const Value&) {
    log().add("meanwhile");
    return Value::record();
  });
  passTime(30);
  EXPECT_THAT(stored(), ElementsAre("meanwhile"));
}

TEST_F(ErrorLogTest, SendsDumpsUpToTheFirstThatIsRefused) {
  logIn();
  const std::string folder = host().supportFolder();
  for (const char* name : {"1.dmp", "2.dmp", "3.dmp", "other.txt"}) writeFile(folder + name, "x");
  int sent = 0;
  setHttp(std::make_unique<FakeHttp>([&](const HttpRequest&) {
    return HttpReply{++sent == 2 ? 500 : 200, "{}"};
  }));
  passTime(31);
  EXPECT_EQ(sent, 2);
  EXPECT_FALSE(files().exists(folder + "1.dmp"));
  EXPECT_TRUE(files().exists(folder + "2.dmp"));
  EXPECT_TRUE(files().exists(folder + "3.dmp"));
  EXPECT_TRUE(files().exists(folder + "other.txt"));
}

}  // namespace
}  // namespace vyn
