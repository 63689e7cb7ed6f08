#include "server/world.h"

#include <gtest/gtest.h>
#include <filesystem>

#include "base/requests/unconfirmed_requests.h"
#include "engine/core/singleton.h"
#include "engine/files/compress.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/mid.h"
#include "server/people.h"
#include "tests/fakes/fake_network.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/game_http.h"

namespace server {
namespace {

constexpr int spend = 900'001, breakDown = 900'002;

INITIAL_VALUE("test_coins") { return 10; }
INITIAL_VALUE("test_acquaintance") { return neighbour(1)["player_id"]; }
INITIAL_VALUE("test_heros") { return Value::list({{{"partner_id", 1}, {"table_id", 10101}}}); }

ANSWER(spend) {
  player.set("test_coins", player["test_coins"].integer() - request["coins"].integer());
  if (player["test_coins"].integer() < 0) throw Refusal{20'001};
  return {{"coins", player["test_coins"]}};
}

ANSWER(breakDown) {
  player.set("test_coins", 1'000);
  throw std::runtime_error("a bug");
}

class GameServerTest : public testing::Test {
 protected:
  GameServerTest() { engine::files().setSearchFolders({engine::contentFolder()}); }
  ~GameServerTest() override { engine::endRun(); }
  std::string folder = engine::freshTestFolder();
  World::Settings settings{.folder = folder + "state", .downloads = folder + "downloads"};
};

TEST_F(GameServerTest, RefusesWithoutTakingAnything) {
  std::string token;
  {
    World world(settings);
    EXPECT_EQ(world.ask(spend, {{"coins", 1}})["error_code"], Value(sessionEnded));
    Value login = world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 12}});
    token = login["token"].text();
    EXPECT_EQ(login["region"], Value(12));
    EXPECT_TRUE(login["detail"].isRecord());
    EXPECT_EQ(world.player["test_heros"][0]["table_id"], Value(10101));
    EXPECT_EQ(world.ask(spend, {{"token", token}, {"coins", 3}})["coins"], Value(7));
    EXPECT_EQ(world.ask(spend, {{"token", token}, {"coins", 8}})["error_code"], Value(20'001));
    EXPECT_EQ(world.ask(breakDown, {{"token", token}})["error_code"], Value(unknownRequest));
    EXPECT_EQ(world.ask(900'003, {{"token", token}})["error_code"], Value(unknownRequest));
  }
  // A server that was started again knows the player and the session.
  World world(settings);
  EXPECT_EQ(world.ask(spend, {{"token", token}, {"coins", 0}})["coins"], Value(7));
  EXPECT_EQ(engine::files().read(folder + "state/player.json")->find(token), std::string::npos);
}

TEST_F(GameServerTest, UnderstandsEachWayToAsk) {
  World world(settings);
  auto owner = engine::make<engine::Object>();
  engine::setHttp(std::make_unique<engine::FakeHttp>(answersOf(world)));
  auto ask = [&](engine::HttpRequest request) {
    engine::HttpReply reply;
    request.url = world.settings().address + "/api";
    engine::http().send(request, *owner, [&](const engine::HttpReply& came) { reply = came; });
    engine::director().advance(0);
    return engine::parseJson(reply.body).value_or(Value())["server_id"].integer();
  };
  const std::string centre = R"({"mid": 20480, "type": "100%25 & more"})";
  EXPECT_EQ(ask({.body = "payload=" + centre}), 1);
  EXPECT_EQ(ask({.body = "payload=" + engine::urlEncode(centre)}), 1);
  EXPECT_EQ(ask({.parts = {{"payload", engine::deflated(centre)}}}), 1);
  EXPECT_EQ(ask({.parts = {{"mid", "20480"}, {"photo", "..."}}}), 1);
  EXPECT_EQ(ask({.body = "payload=nonsense"}), 0);
  EXPECT_EQ(world.answer({"POST", "/api", {{"origin", "null"}}, "payload=" + centre}).status, 404)
      << "a page in a browser is refused";
}

TEST_F(GameServerTest, OffersTheUpdatesThatAClientLacks) {
  engine::writeFile(folder + "downloads/packs.json", R"([
      {"version": "1.0.1", "size": 5, "md5": "a", "volume": 1, "resource": "packs/1.0.1"},
      {"version": "1.0.2", "size": 6, "md5": "b", "volume": 1, "resource": "packs/1.0.2"}])");
  World world(settings);
  EXPECT_EQ(world.ask(2, {{"v", ""}})["res"].size(), 2u);
  Value reply = world.ask(2, {{"v", "1.0.1"}});
  EXPECT_EQ(reply["is_inapp"], Value(1));
  EXPECT_EQ(reply["res"].size(), 1u);
  EXPECT_EQ(reply["res"][0]["resource"], Value("http://127.0.0.1:9000/download/packs/1.0.2"));
  EXPECT_EQ(world.ask(2, {{"v", "1.0.2"}})["is_inapp"], Value(0));
}

TEST_F(GameServerTest, GivesFilesByPathOrByNameAndPieces) {
  engine::writeFile(folder + "downloads/res/web/a.png", "0123456789");
  engine::writeFile(folder + "downloads/res/web/other/a.png", "another");
  engine::writeFile(folder + "secret.txt", "secret");
  World world(settings);
  auto get = [&](const std::string& path, const std::string& range = "") {
    return world.answer({"GET", "/download/" + path, {{"range", range}}, ""});
  };
  EXPECT_EQ(get("res/web/a.png").body, "0123456789");
  EXPECT_EQ(get("a.png." + engine::md5("another")).body, "another");
  EXPECT_EQ(get("a.png." + engine::md5("neither")).status, 404);
  EXPECT_EQ(get("../secret.txt").status, 404);
  EXPECT_EQ(get(std::string(5000, 'a') + ".png").status, 404);
  struct {
    const char *range, *body, *answered;
    int status;
  } pieces[] = {{"bytes=7-", "789", "bytes 7-9/10", 206},
                {"bytes=2-4", "234", "bytes 2-4/10", 206},
                {"bytes=8-99", "89", "bytes 8-9/10", 206},
                {"bytes=10-", "", "bytes */10", 416}};
  for (const auto& piece : pieces) {
    Response response = get("res/web/a.png", piece.range);
    EXPECT_EQ(response.status, piece.status) << piece.range;
    EXPECT_EQ(response.body, piece.body) << piece.range;
    EXPECT_EQ(response.range, piece.answered) << piece.range;
  }
}

TEST_F(GameServerTest, ARetryIsKnownAfterARestart) {
  Value buying{{"coins", 3}};
  {
    World world(settings);
    buying.set("token", world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}}, "a-1")["token"]);
    world.ask(spend, buying, "a-2");
  }
  World world(settings);
  EXPECT_EQ(world.ask(spend, buying, "a-2")["coins"], Value(7));
  EXPECT_EQ(world.ask(spend, buying, "a-3")["coins"], Value(4));
  const std::string saved = *engine::files().read(folder + "state/player.json");
  EXPECT_EQ(saved.find(buying["token"].text()), std::string::npos);
}

TEST_F(GameServerTest, ARetryIsKnownHoweverOftenItComes) {
  World world(settings);
  Value buying{{"coins", 3}};
  buying.set("token", world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}}, "a-1")["token"]);
  for (int i = 0; i < 200; ++i) {
    if (i % 50 == 0) world.ask(spend, buying, "a-2");
    world.ask(spend, Value(buying).set("coins", -1), "a-" + std::to_string(3 + i));
  }
  EXPECT_EQ(world.player["test_coins"], Value(10 - 3 + 200));
}

TEST_F(GameServerTest, WhatComesAfterTheNextLoginIsNeverDoneAlsoAfterARestart) {
  Value asked{{"sid", "ann"}, {"coins", 3}};
  {
    World world(settings);
    asked.set("token", world.ask(vyn::mid::RETRIEVE_TOKEN, asked, "a-1")["token"]);
    world.ask(vyn::mid::RETRIEVE_TOKEN, asked, "a-12");
  }
  World world(settings);
  const Value never(vyn::UnconfirmedRequests::neverDone);
  EXPECT_EQ(world.ask(spend, asked, "a-9")["error_code"], never);
  EXPECT_EQ(world.ask(vyn::mid::RETRIEVE_TOKEN, asked, "a-10")["error_code"], never);
  EXPECT_EQ(world.ask(spend, asked, "a-11")["error_code"], never);
  EXPECT_EQ(world.ask(spend, asked, "a-13")["coins"], Value(7));
}

TEST_F(GameServerTest, EachRegionHasAPlayerOfItsOwn) {
  int welcomed = 0;
  settings.initNewPlayer = [&](World&) { ++welcomed; };
  const auto logIn = [](World& world, int region) {
    return world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", region}})["token"];
  };
  int64_t ahead = 0;
  {
    World world(settings);
    world.ask(spend, {{"token", logIn(world, 3)}, {"coins", 3}});
    world.player.set("friends", Value::list({340'001}));
    world.moveClock(OneDaySec);
    ahead = world.now();
    logIn(world, 2);
    EXPECT_EQ(world.player["player_id"], Value(230'001));
    EXPECT_EQ(world.player["test_coins"], Value(10));
    EXPECT_GE(world.now(), ahead) << "the clock is the server's";
  }
  World world(settings);
  EXPECT_EQ(world.player["region"], Value(2));
  logIn(world, 3);
  EXPECT_EQ(world.player["player_id"], Value(330'001));
  EXPECT_EQ(world.player["test_coins"], Value(7));
  EXPECT_EQ(world.player["friends"], Value::list({340'001}));
  EXPECT_EQ(welcomed, 2);
}

TEST_F(GameServerTest, ANewPlayerKnowsPeopleOfTheRegion) {
  World world(settings);
  world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 12}});
  EXPECT_EQ(world.player["test_acquaintance"], Value(1'240'001));
}

TEST_F(GameServerTest, AnEarlierSaveFindsItsFriendsInItsOwnRegion) {
  engine::writeFile(settings.folder + "/player.json", R"({"region": 2, "exp": 340001,
      "friends": [340001], "cards": {"340001": {"praise": [340002]}},
      "players_elsewhere": {"3": {"friends": [340001]}}})");
  const World world(settings);
  EXPECT_EQ(world.player["exp"], Value(340'001));
  EXPECT_EQ(world.player["friends"], Value::list({240'001}));
  EXPECT_EQ(world.player["cards"]["240001"]["praise"], Value::list({240'002}));
  EXPECT_EQ(world.player["players_elsewhere"]["3"]["friends"], Value::list({340'001}));
}

TEST_F(GameServerTest, AnEarlierSaveKeepsItsRedAndBlueStars) {
  engine::writeFile(settings.folder + "/player.json", R"({"degree_cer": 3, "graduate_cer": 5})");
  for (int start = 1; start <= 2; ++start) {
    World world(settings);
    world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}});
    EXPECT_EQ(world.player["degree_cer"], Value(5)) << start;
    EXPECT_EQ(world.player["graduate_cer"], Value(3)) << start;
  }
}

TEST_F(GameServerTest, AJobThatFailsChangesNothingAndHoldsUpNoOther) {
  const vyn::Registered<EachSecond> refused{{[](Value& player, World&) {
    player.set("test_coins", 0);
    throw Refusal{20'001};
  }}};
  const vyn::Registered<EachSecond> broken{{[](Value&, World& world) {
    world.push(0, vyn::mid::RECHARGE, {});
    throw std::runtime_error("a bug");
  }}};
  const vyn::Registered<EachSecond> next{
      {[](Value& player, World&) { player.set("test_ticks", 1); }}};
  World world(settings);
  world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}});
  world.tick();
  EXPECT_EQ(world.player["test_coins"], Value(10));
  EXPECT_EQ(world.player["test_ticks"], Value(1));
  const std::vector<World::Push> pushed = world.takePushed();
  EXPECT_EQ(std::ranges::count(pushed, vyn::mid::RECHARGE, &World::Push::mid), 0);
}

TEST_F(GameServerTest, ADamagedSaveIsSetAsideAndItsCopyTakesOver) {
  {
    World world(settings);
    world.ask(spend, {{"token", world.newToken()}, {"coins", 3}});
  }
  const std::string path = folder + "state/player.json";
  for (const char* damaged : {R"({"test_coins": 7)", "[1]", ""}) {
    engine::writeFile(path, damaged);
    EXPECT_EQ(World(settings).player["test_coins"], Value(7)) << damaged;
    EXPECT_EQ(World(settings).player["test_coins"], Value(7)) << damaged;
  }
  EXPECT_EQ(engine::files().read(path + ".damaged"), R"({"test_coins": 7)");
}

TEST_F(GameServerTest, ADamagedLetterKeepsNobodyOut) {
  engine::writeFile(
      settings.folder + "/player.json",
      R"({"region": 3, "mails": [{"id": 1, "title": "A word"}, 7, null], "pets": 5})");
  World world(settings);
  const Value reply = world.ask(vyn::mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 3}});
  EXPECT_TRUE(reply.has("token")) << toJson(reply);
  const Value letters = world.ask(vyn::mid::LOAD_MAIL_LIST, {{"token", reply["token"]}});
  ASSERT_EQ(letters["mail_list"].size(), 1u);
  EXPECT_EQ(letters["mail_list"][0]["title"], "A word");
}

TEST_F(GameServerTest, WhatCannotBeSavedIsRefused) {
  World world(settings);
  const Value buying{{"token", world.newToken()}, {"coins", 3}};
  engine::writeFile(settings.folder, "a file in the place of the folder");
  EXPECT_EQ(world.ask(spend, buying, "a-1")["error_code"], Value(cannotSave));
  EXPECT_EQ(world.player["test_coins"], Value(10));
  std::filesystem::remove(settings.folder);
  EXPECT_EQ(world.ask(spend, buying, "a-1")["coins"], Value(7));
  EXPECT_EQ(World(settings).player["test_coins"], Value(7));
}

}  // namespace
}  // namespace server
