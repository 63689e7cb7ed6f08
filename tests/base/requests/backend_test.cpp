#include "base/requests/backend.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/console.h"
#include "base/models/events.h"
#include "base/program.h"
#include "base/requests/loading.h"
#include "base/requests/messages.h"
#include "base/requests/reply_extras.h"
#include "base/tables/translation.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fakes/fake_prompts.h"
#include "tests/fakes/fake_server.h"
#include "tests/fakes/folder.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

std::vector<std::string> steps;

const ReplyExtra redMarks{"redmarks_", [](const Value&) { steps.push_back("red marks"); }};
const ReplyExtra drops{"extra_drops_", [](const Value&) { steps.push_back("drops"); }};
const ReplyExtra missions{"", [](const Value&) { steps.push_back("missions"); }};

struct FakeLoading : Loading {
  void add(double) override { ++count; }
  void remove() override { --count; }
  void reset() override { count = 0; }
  int count = 0;
};

class BackendTest : public testing::Test {
 protected:
  void SetUp() override {
    files().setSearchFolders({engine::contentFolder()});
    auto made = std::make_unique<FakeLoading>();
    loading = made.get();
    setLoading(std::move(made));
    listen(event::ECONOMY, *owner, [](const Event&) { steps.push_back("economy"); });
    listen(event::LOAD_ARENA, *owner, [](const Event& event) {
      steps.push_back("event " + event.params()["rank"].text() + event["userdata"].text());
    });
    steps.clear();
  }
  void TearDown() override { endRun(); }

  void request(int mid, Value params = {}) { backend().request(mid, params, callback); }
  // Asks for the arena, and returns the steps that this reply led to.
  std::vector<std::string> stepsAfter(HttpReply reply) {
    steps.clear();
    server.on(mid::LOAD_ARENA, reply);
    request(mid::LOAD_ARENA);
    server.answer();
    return steps;
  }

  Backend::Callback callback = [](int code, const Value& reply, const Value& userdata) {
    steps.push_back((code == error::OK ? "ok " : "error ") + reply["rank"].text() +
                    userdata.text());
  };
  Ref<Node> owner = make<Node>();
  FakeServer server;
  FakePrompts& player = FakePrompts::install();
  FakeLoading* loading;
};

TEST_F(BackendTest, AReplyChangesTheCommonStateThenTheModelsThenCallsBack) {
  server.on(mid::LOAD_ARENA, {{"rank", 3}, {"redmarks_", 1}, {"extra_drops_", 1}, {"economy_", 1}});
  backend().request(mid::LOAD_ARENA, {}, callback, " mine");
  EXPECT_EQ(loading->count, 1);
  server.answer();
  EXPECT_THAT(
      steps, ElementsAre("economy", "drops", "missions", "red marks", "event 3 mine", "ok 3 mine"));
}

TEST_F(BackendTest, AFailureReachesNoModel) {
  // A refusal is a failure, but the common extras in its reply apply.
  EXPECT_THAT(stepsAfter({200, R"({"rank": 3, "error_code": 30001, "economy_": 1})"}),
              ElementsAre("economy", "missions", "error 3"));
  EXPECT_THAT(player.toasts, ElementsAre(tables::message->getContent(30001)));

  EXPECT_THAT(stepsAfter({500, R"({"rank": 3, "economy_": 1})"}), ElementsAre("error 3"));
  EXPECT_THAT(stepsAfter({200, "<html>"}), ElementsAre("error "));
  EXPECT_THAT(stepsAfter({200, R"({"rank": 3, "error_code": 0})"}),
              ElementsAre("missions", "event 3", "ok 3"));
  EXPECT_EQ(player.toasts.size(), 1u);
}

TEST_F(BackendTest, AnEmptyListIsAReplyWithoutFields) {
  EXPECT_THAT(stepsAfter({200, "[]"}), ElementsAre("missions", "event ", "ok "));
  EXPECT_THAT(stepsAfter({200, "[3]"}), ElementsAre("error "));
}

TEST_F(BackendTest, AnErrorTextOfTheServerLeadsToARestart) {
  for (int reply = 0; reply < 3; ++reply) {
    stepsAfter({200, R"({"error_code": 30001, "error_msg": "Your account is in use."})"});
  }
  EXPECT_EQ(player.text(), "Your account is in use.");
  player.pressRight();
  EXPECT_EQ(player.text(), "");
  EXPECT_EQ(dynamic_cast<DesktopHost&>(host()).wish(), DesktopHost::Wish::Restart);
}

TEST_F(BackendTest, UnansweredRequestsWaitForThePlayer) {
  server.on(mid::LOAD_ARENA, HttpReply{});
  server.on(mid::LOAD_SHOP, HttpReply{});
  request(mid::LOAD_ARENA);
  request(mid::LOAD_SHOP, {{"shop_type", 4}});
  server.answer();
  EXPECT_THAT(steps, IsEmpty());
  EXPECT_EQ(loading->count, 0);
  EXPECT_THAT(player.text(), StartsWith("The server can't be reached."));

  // The second try fails for one of the two, so the question comes back.
  server.forgetSent();
  player.pressRight();
  EXPECT_THAT(server.mids(), ElementsAre(mid::LOAD_ARENA, mid::LOAD_SHOP));
  EXPECT_EQ(server.lastParams()["shop_type"].integer(), 4);
  server.on(mid::LOAD_SHOP, {{"rank", 8}});
  server.answer();
  EXPECT_THAT(steps, ElementsAre("missions", "ok 8"));
  EXPECT_THAT(player.text(), StartsWith("The server can't be reached."));

  steps.clear();
  player.pressLeft();
  EXPECT_THAT(steps, ElementsAre("error "));
  EXPECT_EQ(player.text(), "");
}

TEST_F(BackendTest, ARequestRefusedAsTooLateIsRepeatedOnce) {
  const Value refusal{{"error_code", UnconfirmedRequests::neverDone}};
  server.on(mid::LOAD_ARENA, refusal);
  request(mid::LOAD_ARENA);
  for (int reply = 0; reply < 3; ++reply) server.answer();
  EXPECT_THAT(server.mids(), ElementsAre(mid::LOAD_ARENA, mid::LOAD_ARENA));
  EXPECT_EQ(steps.back(), "error ");
  EXPECT_EQ(loading->count, 0);
}

TEST_F(BackendTest, SomeRequestsFailWithoutAPrompt) {
  server.on(mid::LOAD_SHOP, HttpReply{});
  server.on(mid::LOAD_CHAT_ROOM_INFO, HttpReply{});
  backend().request(mid::LOAD_SHOP, {}, callback, {}, true);
  request(mid::LOAD_CHAT_ROOM_INFO);
  server.answer();
  EXPECT_THAT(steps, ElementsAre("error ", "error "));
  EXPECT_EQ(loading->count, 0);
  EXPECT_EQ(player.text(), "");

  // Nor does a chat room show the player the refusals that it gets every few seconds.
  server.on(mid::LOAD_CHAT_ROOM_INFO, {{"error_code", 30001}});
  request(mid::LOAD_CHAT_ROOM_INFO);
  server.answer();
  EXPECT_THAT(player.toasts, IsEmpty());
}

TEST_F(BackendTest, APromptWaitsForOtherAlertsAndSurvivesASceneChange) {
  player.otherAlert = true;
  stepsAfter({});
  EXPECT_EQ(player.text(), "");
  player.otherAlert = false;
  EXPECT_NE(player.text(), "");
  player.shown.reset();  // closed with its scene
  EXPECT_NE(player.text(), "");
}

TEST_F(BackendTest, ANewVersionSilencesAllRequests) {
  server.on(mid::LOAD_ARENA, {{"rank", 3}, {"v_", 1}, {"economy_", 1}, {"is_appstore", 0}});
  request(mid::LOAD_ARENA);
  request(mid::LOAD_SHOP);
  server.answer();
  EXPECT_THAT(steps, ElementsAre("economy", "missions"));
  EXPECT_THAT(stepsAfter({}), IsEmpty());
  EXPECT_EQ(loading->count, 0);
  EXPECT_EQ(player.text(), "A new version of the game is ready.");
  player.pressRight();
  EXPECT_EQ(dynamic_cast<DesktopHost&>(host()).wish(), DesktopHost::Wish::Restart);
}

TEST_F(BackendTest, EveryRequestNamesItsClient) {
  program().serverUrl = "http://game/api";
  program().version = "1.4.2";
  request(mid::LOAD_ARENA);
  EXPECT_EQ(server.last().url, "http://game/api");
  EXPECT_EQ(server.lastParams(), (Value{{"mid", int(mid::LOAD_ARENA)},
                                        {"v_", "1.4.2"},
                                        {"app_v", host().getVersionName()},
                                        {"platform", host().platform()}}));

  server.on(mid::RETRIEVE_TOKEN, {{"token", "secret"}, {"region", 7}});
  setHost(std::make_unique<DesktopHost>(DesktopHost::Settings{.debug = true}));
  testing::internal::CaptureStdout();
  request(mid::RETRIEVE_TOKEN, {{"region", 5}});
  EXPECT_EQ(server.lastParams()["region"].integer(), 5);
  server.answer();
  request(mid::LOAD_ARENA);
  std::string console = testing::internal::GetCapturedStdout();
  EXPECT_EQ(server.lastParams()["token"].text(), "secret");
  EXPECT_EQ(server.lastParams()["region"].integer(), 7);
  EXPECT_EQ(console.find("secret"), std::string::npos);
  EXPECT_NE(console.find("Sent to web 0x0001 (payload length: "), std::string::npos);
}

TEST_F(BackendTest, ALoginForWhichThePlayerDidntWaitStillBringsItsToken) {
  auto& network = static_cast<FakeHttp&>(http());
  server.on(mid::RETRIEVE_TOKEN, {{"token", "old"}});
  request(mid::RETRIEVE_TOKEN);
  server.answer();
  server.on(mid::RETRIEVE_TOKEN, HttpReply{});
  backend().markOutOfDate();
  server.answer();

  server.on(mid::RETRIEVE_TOKEN, {{"token", "new"}});
  network.delay = 2;
  scheduler().advance(3);
  EXPECT_EQ(server.mids().back(), mid::RETRIEVE_TOKEN);
  network.delay = 5;
  request(mid::LOAD_ARENA);
  EXPECT_EQ(server.lastParams(mid::LOAD_ARENA)["token"].text(), "old");
  steps.clear();
  scheduler().advance(2);
  EXPECT_THAT(steps, IsEmpty()) << "the rest comes with the next login";
  request(mid::LOAD_SHOP);
  EXPECT_EQ(server.lastParams(mid::LOAD_SHOP)["token"].text(), "new");
}

TEST_F(BackendTest, AfterAFirstLoginWasGivenUpAReloadShowsNoSign) {
  server.on(mid::RETRIEVE_TOKEN, HttpReply{});
  request(mid::RETRIEVE_TOKEN);
  server.answer();
  player.text();
  player.pressLeft();
  server.on(mid::RETRIEVE_TOKEN, {{"token", "mine"}});
  request(mid::RETRIEVE_TOKEN);
  server.answer();
  backend().markOutOfDate();
  EXPECT_EQ(server.mids().size(), 3u);
  EXPECT_EQ(loading->count, 0);
}

TEST_F(BackendTest, QuietFailuresInAnOutageRepeatNoLoginSooner) {
  server.on(mid::RETRIEVE_TOKEN, {{"token", "mine"}});
  request(mid::RETRIEVE_TOKEN);
  server.answer();
  server.on(mid::RETRIEVE_TOKEN, HttpReply{});
  server.on(mid::LOAD_ARENA, HttpReply{});
  backend().markOutOfDate();
  for (int second = 0; second < 90; ++second) {
    backend().askQuietly([this] { request(mid::LOAD_ARENA); });
    scheduler().advance(1);
  }
  EXPECT_LT(std::ranges::count(server.mids(), mid::RETRIEVE_TOKEN), 8);
}

TEST_F(BackendTest, BodiesComeInThreeForms) {
  Value fight{{"report", std::string(5000, 'x')}};
  request(mid::LOAD_ARENA, fight);
  const HttpRequest plain = server.last();
  EXPECT_THAT(plain.body, StartsWith("payload=%7B%22"));
  EXPECT_EQ(plain.timeout, 10);

  request(mid::ARENA_FIGHT_RESULT, fight);
  const HttpRequest packed = server.last();
  EXPECT_EQ(server.lastParams()["report"], fight["report"]);
  EXPECT_LT(packed.parts.at(0).text.size(), 300u);
  EXPECT_EQ(packed.timeout, 30);

  std::string path = freshTestFolder() + "me.png";
  Value face{{"form_name", "avatar"}, {"file_name", "me.png"}, {"file_path", path}};
  server.forgetSent();
  request(mid::UPLOAD_SPACE_AVATAR, face);  // no such file
  writeFile(path, "picture");
  request(mid::UPLOAD_SPACE_AVATAR, face);
  face.remove("file_name");
  request(mid::UPLOAD_SPACE_AVATAR, face);
  ASSERT_EQ(server.mids().size(), 1u);
  EXPECT_EQ(loading->count, 3);
  const HttpRequest upload = server.last();
  EXPECT_EQ(upload.parts.at(0).name, "avatar");
  EXPECT_EQ(upload.parts.at(0).path, path);
  EXPECT_EQ(server.lastParams()["file_name"].text(), "me.png");
}

TEST_F(BackendTest, GameMastersHaveTheirOwnAddress) {
  const int operation = 0x9001;
  request(operation);
  EXPECT_THAT(server.mids(), IsEmpty());
  stepsAfter({200, R"({"gm_url": "http://masters"})"});

  steps.clear();
  server.on(operation, {{"economy_", 1}, {"error_code", 30001}});
  request(operation);
  server.answer();
  EXPECT_EQ(server.last().url, "http://masters");
  EXPECT_EQ(server.lastParams(), (Value{{"mid", operation}}));
  EXPECT_THAT(steps, ElementsAre("economy", "missions"));
  EXPECT_THAT(player.toasts, IsEmpty());
}

TEST_F(BackendTest, UploadsLogsOnceItKnowsWhere) {
  std::vector<bool> taken;
  auto done = [&](bool accepted) { taken.push_back(accepted); };
  backend().log(Backend::ErrorRows, "[]", done);
  EXPECT_THAT(taken, ElementsAre(false));

  server.on(mid::RETRIEVE_TOKEN, {{"log_url", "http://logs"}});
  request(mid::RETRIEVE_TOKEN);
  server.answer();
  backend().log(Backend::ErrorRows, "[]", done);
  EXPECT_EQ(server.last().url, "http://logs");
  server.answer();
  server.on(0, HttpReply{404, ""});
  backend().log(Backend::CrashFile, {{"filename", "a.dmp"}, {"path", "/a.dmp"}}, done);
  EXPECT_EQ(server.last().parts.back().path, "/a.dmp");
  server.answer();
  EXPECT_THAT(taken, ElementsAre(false, true, false));
}

TEST(Messages, AreRoutedByTwoBits) {
  for (int mid : {0x8000, 0x8fff, 0xa000, 0x18000}) EXPECT_TRUE(isChatRoomMessage(mid)) << mid;
  for (int mid : {0x9000, 0x9fff, 0xb000}) EXPECT_TRUE(isGMOperation(mid)) << mid;
  for (int mid : {0x7fff, 0x5000, 1844}) {
    EXPECT_FALSE(isChatRoomMessage(mid) || isGMOperation(mid)) << mid;
  }
  EXPECT_TRUE(isChatRoomMessage(mid::SEND_CHAT_MESSAGE));
}

TEST(Messages, HaveAnEvent) {
  EXPECT_EQ(eventOf(mid::LOAD_ARENA), event::LOAD_ARENA);
  EXPECT_EQ(eventOf(mid::MARCH_OPEN_BOX), event::MARCH_UPDATE);
  EXPECT_EQ(eventOf(mid::RESTART_MARCH), event::LOAD_MARCH);
  EXPECT_EQ(eventOf(mid::REQUEST_FRIEND), std::nullopt);
  EXPECT_EQ(eventOf(mid::SUMMON_HERO), std::nullopt);
}

TEST(Console, ShowsNoTokens) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"token":"a\"b","x":1})", R"({"token":"***","x":1})"},
      {R"({"login_token" : 12, "x":"token"})", R"({"login_token" :"***", "x":"token"})"},
      {R"({"token":"cut off he)", R"({"token":"***")"},
      {R"(a token and a "token")", R"(a token and a "token")"},
  };
  for (auto [line, safe] : cases) EXPECT_EQ(redactTokens(line), safe);
}

}  // namespace
}  // namespace vyn
