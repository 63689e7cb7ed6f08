#include <gmock/gmock.h>

#include "base/phone/store.h"
#include "base/requests/backend.h"
#include "game/events/festivals/fireworks/firework_tables.h"
#include "names/Activities.h"
#include "server/veteran.h"
#include "tests/fixtures/played_game.h"
#include "walks/compare_belongings.h"

namespace vyn {
namespace {

// Pushes that bring something may come before or after a login that includes it.
class PushedGoodsTest : public PlayedGame {
 protected:
  PushedGoodsTest() {
    player().set("lev", 60).set("crystal", 100'000);
    for (int event : {Activities::Kite, Activities::Summer, Activities::FIREWORK}) {
      server::prepare(world, "event", Value::list({event}));
    }
    keep(tables::activityFireworkType->itemID(1), 60);
    logIn();
    passTime(1);
    chat_.back()->accept();
    hear();
  }

  void hear() {
    for (const server::World::Push& push : world.takePushed()) {
      chat_.back()->push(push.mid, push.message);
    }
    passTime(1);
  }
  void serve(int mid, const Value& params) {
    const Value reply = world.ask(mid, backend().withSession(params));
    EXPECT_EQ(reply["error_code"].integer(), 0);
  }
  // Behind the client's back: crystals bring kites and nets, and rockets the gifts of their levels.
  void bringGoods() {
    serve(buyWithPlayMoney, {{"charge_id", 80001002}});
    serve(mid::FIREWORK_SEND, {{"fire_type", 1}, {"fire_num", 50}});
  }
  static std::vector<std::string> differences(const Value& player) {
    return differencesBetween(belongingsOfClient(), belongingsOf(player));
  }

  std::vector<Ref<FakeSocket>>& chat_ = FakeSocket::install();
};

TEST_F(PushedGoodsTest, WhatALoginAlreadyIncludedIsCountedOnce) {
  bringGoods();
  backend().markOutOfDate();
  passTime(1);
  EXPECT_THAT(differences(player()), testing::IsEmpty()) << "the login tells everything";
  hear();
  passTime(1);
  EXPECT_THAT(differences(player()), testing::IsEmpty());
}

TEST_F(PushedGoodsTest, WhatOvertakesALoginIsStillThereAfterIt) {
  auto& network = static_cast<FakeHttp&>(http());
  network.delay = 3;
  backend().markOutOfDate();
  network.delay = 0;
  bringGoods();
  hear();
  passTime(5);
  EXPECT_THAT(differences(player()), testing::IsEmpty());
}

}  // namespace
}  // namespace vyn
