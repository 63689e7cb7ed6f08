#include "base/storage/error_log.h"

#include <gmock/gmock.h>

#include "base/program.h"
#include "base/requests/backend.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/mid.h"
#include "server/server.h"
#include "tests/fakes/fake_host.h"
#include "tests/fakes/fake_server.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"

namespace vyn {
namespace {

class ErrorLogTest : public testing::Test {
 protected:
  ErrorLogTest() {
    setHost(std::make_unique<RecordingHost>(freshTestFolder()));
    files().setSearchFolders({contentFolder()});
    db::setFolder(host().documentFolder());
    db::init();
    ErrorLogPoster::run();
  }
  ~ErrorLogTest() override { endRun(); }

  // The next upload of each kind, and what the server says to it.
  void post() {
    scheduler().advance(30);
    server.answer();
    server.answer();
  }
  void logIn() {
    server.on(mid::RETRIEVE_TOKEN, {{"log_url", "http://server/log"}});
    backend().request(mid::RETRIEVE_TOKEN);
    server.answer();
    server.forgetSent();
  }
  static std::vector<std::string> logs() {
    std::vector<std::string> texts;
    for (const Value& row : db::record<ErrorLog>().getAll()) texts.push_back(row["log"].text());
    return texts;
  }

  FakeServer server;
};

TEST_F(ErrorLogTest, KeepsReportsUntilTheServerHasThem) {
  ErrorLog& log = db::record<ErrorLog>();
  for (const char* text : {"", "a", "a", "b", "a"}) log.add(text);
  log.add("crash", true, "/tmp/7.dmp");
  EXPECT_EQ(logs(), (std::vector<std::string>{"a", "b", "a", "crash"}));
  EXPECT_EQ(log.getAll()[3]["isCrash"], Value(1));
  post();
  EXPECT_EQ(logs().size(), 4u);  // the address isn't known yet

  logIn();
  scheduler().advance(30);
  log.add("while the others are on their way");
  server.answer();
  EXPECT_EQ(logs(), std::vector<std::string>{"while the others are on their way"});
}

TEST_F(ErrorLogTest, SendsDumpsOneByOne) {
  for (const char* name : {"1.dmp", "2.dmp", "2.txt"}) {
    writeFile(host().supportFolder() + name, name);
  }
  logIn();
  post();
  EXPECT_EQ(server.mids().size(), 2u);
  EXPECT_EQ(listFiles(host().supportFolder()),
            std::vector<std::string>{host().supportFolder() + "2.txt"});
}

TEST_F(ErrorLogTest, KeepsWhatTheServerRefuses) {
  db::record<ErrorLog>().add("a");
  for (const char* name : {"1.dmp", "2.dmp", "3.dmp"}) {
    writeFile(host().supportFolder() + name, name);
  }
  logIn();
  int dumps = 0;
  setHttp(std::make_unique<FakeHttp>([&](const HttpRequest& request) {
    const bool isDump = request.parts.size() > 1;
    return HttpReply{isDump && ++dumps == 1 ? 200 : 500, "{}"};
  }));
  post();
  EXPECT_EQ(dumps, 2);
  EXPECT_EQ(listFiles(host().supportFolder()).size(), 2u);
  EXPECT_EQ(logs(), std::vector<std::string>{"a"});
}

// The game's own server takes both kinds, over the machine's own network.
TEST_F(ErrorLogTest, ArrivesWhole) {
  const std::string folder = host().writableFolder() + "server/";
  server::Server real(0, 0, {.folder = folder});
  program().serverUrl = real.address() + "/api";
  setHttp(nullptr);
  backend().request(mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 1}});
  db::record<ErrorLog>().add("a \"quoted\" line\nand another");
  writeFile(host().supportFolder() + "7.dmp", std::string(100'000, '\0'));
  EXPECT_TRUE(playUntil([] { return logs().empty() && listFiles(host().supportFolder()).empty(); },
                        [&] { real.step(0.001); }, 0.5));
  const std::string kept = files().read(folder + "log.txt").value_or("");
  EXPECT_THAT(kept, testing::HasSubstr(R"("log":"a \"quoted\" line\nand another")"));
  EXPECT_THAT(kept, testing::HasSubstr("crash dump 7.dmp, 100000 bytes"));
}

}  // namespace
}  // namespace vyn
