#include <gmock/gmock.h>

#include "game/shops/energy/energy.h"
#include "game/state/hero/pet.h"
#include "game/state/progress/story_data.h"
#include "names/event.h"
#include "names/mid.h"
#include "server/growth.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

// The server gets every request, but the client doesn't get every reply.
class LostReplyTest : public PlayedGame {
 protected:
  static constexpr int bottle = 50099001;

  LostReplyTest() {
    server.otherwise = [this, real = server::answersOf(world)](const HttpRequest& request) {
      if (std::exchange(losesNext, false)) return HttpReply();
      const HttpReply reply = real(request);
      if (instead.empty()) return reply;
      const HttpReply other = instead.front();
      instead.pop_front();
      return other;
    };
    logIn();
    sleep(20);  // past what the game asks for by itself at a full hour
    passTime(1);
    server.forgetSent();
  }

  void drink() {
    selfPlayer().useEnergyItem({{"item_id", bottle}, {"item_num", 1}});
    passTime(1);
  }
  void expectInStep() {
    EXPECT_EQ(selfPlayer().crystal, world.player["crystal"].integer());
    EXPECT_EQ(selfPlayer().getEnergy(), world.player["energy"].integer());
    EXPECT_EQ(selfPlayer().getBackpack().getItemNumByID(bottle), held(bottle));
  }

  std::deque<HttpReply> instead;  // of the next replies; {} is none at all
  bool losesNext = false;         // the next request, which never reaches the server
};

TEST_F(LostReplyTest, ARetryIsCarriedOutOnce) {
  const int64_t bottles = held(bottle);
  instead = {{}, {}};
  drink();
  tap("common_alert/right");
  passTime(1);
  // A reply that comes in between is newer than the one that the retry gets.
  change([](Value& player) { server::earn(player, "energy", 7); });
  tap("common_alert/right");
  passTime(1);
  EXPECT_EQ(held(bottle), bottles - 1);
  EXPECT_THAT(server.mids(), testing::Not(testing::Contains(int{mid::RETRIEVE_TOKEN})));
  expectInStep();
}

TEST_F(LostReplyTest, ARetryAfterHoursIsCarriedOutOnce) {
  const int64_t bottles = held(bottle);
  instead = {{}};
  drink();
  for (int i = 0; i < 100; ++i) {  // what comes meanwhile by itself
    change([](Value& player) { server::earn(player, "energy", 1); });
  }
  tap("common_alert/right");
  passTime(1);
  EXPECT_EQ(held(bottle), bottles - 1);
  expectInStep();
}

TEST_F(LostReplyTest, TwoRetriesAfterHoursAreEachCarriedOutOnce) {
  const int64_t bottles = held(bottle);
  losesNext = true;
  drink();
  instead = {{}};
  drink();
  for (int i = 0; i < 100; ++i) {
    change([](Value& player) { server::earn(player, "energy", 1); });
  }
  tap("common_alert/right");
  passTime(1);
  EXPECT_EQ(held(bottle), bottles - 2);
  expectInStep();
}

TEST_F(LostReplyTest, WhatWasGivenUpIsLoadedAgain) {
  const Ref<Hero> shown = selfPlayer().getHeroByID(1);
  const int step = StoryData::get().getGuideID() + 1;
  StoryData::get().setGuideID(step);
  const Value hero = server::grantHero(world.player, 10001003);
  instead = {{}};
  drink();
  tap("common_alert/left");
  passTime(1);
  expectInStep();
  EXPECT_TRUE(selfPlayer().getHeroByID(hero["partner_id"].integer()));
  EXPECT_EQ(selfPlayer().getHeroByID(1), shown);
  EXPECT_EQ(StoryData::get().getGuideID(), step);
}

TEST_F(LostReplyTest, AReloadKeepsThePetThatAWindowShows) {
  const int64_t id = server::grantPet(world.player, 10003002, world.now())["pet_id"].integer();
  auto reloaded = [&] {
    backend().markOutOfDate();
    passTime(1);
    return selfPlayer().getPetByID(id);
  };
  const Ref<Pet> shown = reloaded();
  ASSERT_TRUE(shown);
  EXPECT_EQ(reloaded(), shown);
}

TEST_F(LostReplyTest, AReplyThatWasOvertakenBringsBackNoOldAmounts) {
  auto& network = static_cast<FakeHttp&>(http());
  network.delay = 2;
  Ask(*owner, mid::LOAD_ARENA);
  network.delay = 0;
  server.on(mid::LOAD_ARENA, {{"economy_", {{"energy", selfPlayer().getEnergy()}}}});
  drink();
  passTime(2);
  expectInStep();
}

TEST_F(LostReplyTest, EnergyThatReturnedDuringAnOutageIsCountedOnce) {
  change([](Value& player) { player.set("energy", 5); });
  clock().setWall(clock().wall() + 3600);
  ask(mid::FUNCTION_CLICK);
  ask(mid::QUERY_SERVER_TIME);
  EXPECT_GT(selfPlayer().getEnergy(), 5);
  expectInStep();
}

TEST_F(LostReplyTest, AFailedReloadIsRepeatedAfterTheNextRequest) {
  for (const HttpReply& failure : {HttpReply{}, HttpReply{200, R"({"error_code": 20002})"}}) {
    server.forgetSent();
    instead = {{502, "Bad Gateway"}, failure};
    drink();
    EXPECT_FALSE(isOpen("common_alert"));
    EXPECT_EQ(server.mids().size(), 2u);
    drink();
    expectInStep();
  }
}

TEST_F(LostReplyTest, AnUnconfirmedActionShowsOnceTheNetworkIsBack) {
  instead = {{}, {}, {}};
  drink();
  tap("common_alert/left");
  passTime(12);
  expectInStep();
}

TEST_F(LostReplyTest, AnOutageOverNightHidesNoNewDay) {
  int days = 0;
  listen(event::NEW_DAY, *owner, [&](const Event&) { ++days; });
  sleep(static_cast<double>(server::startOfDay(server::dayOf(world.now()) + 1) - world.now()) - 10);
  instead.resize(99);
  backend().markOutOfDate();
  passTime(20);
  EXPECT_EQ(days, 0);
  instead.clear();
  passTime(30);
  EXPECT_EQ(days, 1);
}

TEST_F(LostReplyTest, ADaySeenInItsLastMinuteDoesNotHideTheNext) {
  int days = 0;
  listen(event::NEW_DAY, *owner, [&](const Event&) { ++days; });
  sleep(static_cast<double>(server::startOfDay(server::dayOf(world.now()) + 2) - world.now()) - 30);
  ask(mid::FUNCTION_CLICK);
  EXPECT_EQ(days, 1);
  instead.resize(99);
  backend().markOutOfDate();
  passTime(40);
  instead.clear();
  passTime(30);
  EXPECT_EQ(days, 2);
}

TEST_F(LostReplyTest, ADayThatBeginsWhileTheClockIsBehindBeginsOnce) {
  int days = 0;
  listen(event::NEW_DAY, *owner, [&](const Event&) { ++days; });
  sleep(static_cast<double>(server::startOfDay(server::dayOf(world.now()) + 1) - world.now()) - 2);
  serverTime().resetServerTime(static_cast<double>(world.now()) - 2);
  passTime(2);
  drink();
  EXPECT_EQ(days, 1);
  backend().markOutOfDate();
  passTime(5);
  EXPECT_EQ(days, 1);
}

TEST_F(LostReplyTest, RepeatingAnUnconfirmedActionCarriesItOutOnce) {
  const int64_t bottles = held(bottle);
  instead.resize(9);
  drink();
  tap("common_alert/left");
  passTime(1);
  instead.clear();
  drink();
  EXPECT_EQ(held(bottle), bottles - 1);
  expectInStep();
  drink();
  EXPECT_EQ(held(bottle), bottles - 2);
}

TEST_F(LostReplyTest, AfterAnUnconfirmedPurchaseThePlayerWaitsForTheReload) {
  static_cast<FakeHttp&>(http()).delay = 3;
  instead = {{}};
  model<AddEnergy>().addEnergy();  // asks for no retry
  passTime(5);
  EXPECT_TRUE(isOpen("loading"));
  model<AddEnergy>().addEnergy();  // by a tap that came too early for the sign
  passTime(9);
  EXPECT_FALSE(isOpen("loading"));
  EXPECT_EQ(player()["buy_energy_times"], Value(1));
  expectInStep();
}

TEST_F(LostReplyTest, ATapInAnOutageGoesAheadOfTheNextReload) {
  const int64_t bottles = held(bottle);
  instead.resize(2);  // the action, and the reload that the player waits for
  drink();
  tap("common_alert/left");
  auto& network = static_cast<FakeHttp&>(http());
  network.delay = 20;
  passTime(10);
  server.forgetSent();
  network.delay = 0;
  drink();
  EXPECT_EQ(server.mids().front(), mid::USE_ENERGY_ITEM);
  EXPECT_EQ(held(bottle), bottles - 1);
  expectInStep();
}

TEST_F(LostReplyTest, AReloadEndsNoSessionOnAnotherDevice) {
  const std::string token = world.newToken();
  backend().markOutOfDate();
  passTime(60);
  EXPECT_TRUE(world.isToken(token));
}

TEST_F(LostReplyTest, ARequestWaitsForTheReload) {
  backend().markOutOfDate();
  selfPlayer().useEnergyItem({{"item_id", bottle}, {"item_num", 1}});
  EXPECT_EQ(server.mids(), std::vector<int>{mid::RETRIEVE_TOKEN});
  passTime(1);
  EXPECT_EQ(server.mids().at(1), mid::USE_ENERGY_ITEM);
  expectInStep();
}

TEST_F(LostReplyTest, RequestsCausedByAReloadStartNoOtherReload) {
  listen(event::LOGIN_RELOADED, *owner, [this](const Event&) {
    Ask(*owner, mid::LOAD_ARENA);
    Ask(*owner, mid::LOAD_MAIL_LIST).onOk([this](const Value&) { Ask(*owner, mid::LOAD_ARENA); });
  });
  for (const HttpReply& failure : {HttpReply{}, HttpReply{500, ""}}) {
    server.on(mid::LOAD_ARENA, failure);
    server.forgetSent();
    backend().markOutOfDate();
    passTime(1);
    EXPECT_EQ(std::ranges::count(server.mids(), mid::RETRIEVE_TOKEN), 1);
    EXPECT_FALSE(isOpen("common_alert"));
  }
}

TEST_F(LostReplyTest, ALoadThatAlwaysFailsStopsCausingReloads) {
  listen(event::OUTDATED, *owner, [this](const Event&) { Ask(*owner, mid::LOAD_ARENA); });
  server.on(mid::LOAD_ARENA, HttpReply{});
  backend().markOutOfDate();
  passTime(200);
  server.forgetSent();
  passTime(100);
  EXPECT_EQ(std::ranges::count(server.mids(), mid::RETRIEVE_TOKEN), 0);
}

TEST_F(LostReplyTest, AReplyThatIsNotARecordIsAFailure) {
  for (const char* body : {"null", "[1]", "7", "\"x\""}) {
    server.on(mid::USE_ENERGY_ITEM, HttpReply{200, body});
    int code = error::OK;
    selfPlayer().useEnergyItem({{"item_id", bottle}, {"item_num", 1}},
                               {*owner, [&](int told, const Value&) { code = told; }});
    passTime(1);
    EXPECT_EQ(code, error::ERROR) << body;
    expectInStep();
  }
  server.on(mid::SEARCH_PLAYER, Value::list({1}));
  EXPECT_EQ(ask(mid::SEARCH_PLAYER).size(), 1u);
}

TEST_F(LostReplyTest, AReturnToTheChatLoadsTheLoginOnlyAfterWhatWasPushedMeanwhile) {
  const auto& sockets = singleton<std::vector<Ref<FakeSocket>>>();
  Ref<FakeSocket> room = sockets.front();  // the world's is entered first
  auto letIn = [&] {
    room->accept();
    room->push(mid::CHAT_ROOM_ENTERED, {{"last_news", world.lastPushNumber()}});
    passTime(1);
  };
  auto comeBack = [&] {
    room->close();
    passTime(6);
    room = sockets.back();
    letIn();
  };
  const auto reloads = [&] { return std::ranges::count(server.mids(), mid::RETRIEVE_TOKEN); };
  letIn();
  comeBack();
  EXPECT_EQ(reloads(), 0);
  server::grant(player(), {{bottle, 35}});
  world.pushToPlayer(mid::RECHARGE, Value::record());
  comeBack();
  EXPECT_EQ(reloads(), 1);
  expectInStep();
}

}  // namespace
}  // namespace vyn
