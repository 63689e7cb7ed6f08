#include "game/shops/gift_push/gift_push.h"
#include "base/names/constants.h"

#include "base/phone/store.h"
#include "base/tables/translation.h"
#include "base/windows/alert_window.h"
#include "base/windows/message_box.h"
#include "engine/scene/input.h"
#include "game/shops/energy/energy.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fakes/phone_calls.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

constexpr int basket = 80003001, evening = 80003002, learners = 80003003, shelf = 80003004;

class GiftPushTest : public PlayedGame {
 protected:
  GiftPushTest() {
    world.player.set("lev", 10);
    world.player.set("crystal", 5000);
    logIn();
    passTime(0.1);
  }

  // Lets notices arrive, and returns the current offers.
  std::vector<int> offers() {
    passTime(0.1);
    for (const auto& push : world.takePushed()) {
      dispatchEvent(event::PLAYER_NOTICE, {{"params", push.message}});
    }
    std::vector<int> ids;
    for (const GiftPush::Offer& offer : gifts.getGiftInfo()) ids.push_back(offer.gift_id);
    return ids;
  }
  size_t requests() {
    return static_cast<size_t>(std::ranges::count(server.mids(), mid::GIFT_PUSH_NEW));
  }

  GiftPush& gifts = model<GiftPush>();
};

TEST_F(GiftPushTest, AnOfferComesOnceAndStaysUntilItIsBought) {
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(offers().size(), 0u);
    model<AddEnergy>().addEnergy();
  }
  EXPECT_EQ(offers(), std::vector({basket}));
  gifts.checkGiftByConditionIndex(GiftCondition::ENERGY_BOUGHT);
  EXPECT_EQ(requests(), 1u);

  dispatchEvent(event::RECHARGE, {{"params", {{"params", {{"charge_id", evening}}}}}});
  EXPECT_EQ(offers(), std::vector({basket}));
  dispatchEvent(event::RECHARGE, {{"params", {{"params", {{"charge_id", basket}}}}}});
  EXPECT_FALSE(gifts.giftExist());
}

TEST_F(GiftPushTest, ABoughtOfferComesAgainOnTheNextDay) {
  constexpr int limit = GiftCondition::LIMIT_REACHED;
  gifts.setSceneCondition(limit);
  EXPECT_EQ(offers(), std::vector({evening}));
  ask(buyWithPlayMoney, {{"charge_id", evening}});
  world.takePushed();
  gifts.removeGift(evening);
  gifts.setSceneCondition(limit);
  EXPECT_EQ(offers().size(), 0u);
  sleep(OneDaySec);
  gifts.setSceneCondition(limit);
  EXPECT_EQ(offers(), std::vector({evening}));
}

TEST_F(GiftPushTest, AlertsThatSpeakOfAHigherLevelCount) {
  const std::string limit = tr("GIFT_PUSH_TEXT_3");
  notice(limit);
  notice(std::vector{limit, std::string("No.")});
  EXPECT_EQ(gifts.getSceneCondition(GiftCondition::LIMIT_REACHED), 0);
  AlertWindow::open(0, std::vector<std::string>{"No.", "For a " + limit + "."}, {});
  EXPECT_EQ(offers(), std::vector({evening}));
}

TEST_F(GiftPushTest, AnOfferComesWhenNoMoreEnergyCanBeBoughtToday) {
  selfPlayer().buyEnergyTimes = AddEnergy::allowed();
  offerEnergy(*owner);
  passTime(0.5);
  EXPECT_EQ(offers(), std::vector({evening}));
  tap("buy_tili/btn_buy");  // an alert says that a higher VIP level could
  EXPECT_EQ(gifts.getSceneCondition(GiftCondition::LIMIT_REACHED), 2);
}

TEST_F(GiftPushTest, NoOfferIsRequestedBelowItsLevelOrAboveItsSpending) {
  selfPlayer().lev = 4;
  gifts.setSceneCondition(GiftCondition::LIMIT_REACHED);
  selfPlayer().lev = 10;
  selfPlayer().charge = 1'000'000;
  gifts.setSceneCondition(GiftCondition::LIMIT_REACHED);
  EXPECT_EQ(requests(), 0u);
  selfPlayer().charge = 0;
  gifts.setSceneCondition(GiftCondition::LIMIT_REACHED, 0);
  EXPECT_EQ(requests(), 1u);
}

TEST_F(GiftPushTest, AnOfferNeedsAllItsConditions) {
  gifts.setSceneCondition(GiftCondition::SKILL_POINTS_BOUGHT, 3);
  EXPECT_EQ(offers().size(), 0u);  // there are skill points left
  selfPlayer().skillPoint = 5;
  for (const Backpack::Entry& entry : std::vector(selfPlayer().getBackpack().getItems())) {
    selfPlayer().getBackpack().delItem(entry.itemID);
  }
  gifts.checkGiftByConditionIndex(GiftCondition::SKILL_POINTS_BOUGHT);
  EXPECT_EQ(offers(), std::vector({learners}));
}

TEST_F(GiftPushTest, ARoundOfTheCourseMustNotTakeTooLong) {
  constexpr int rounds = GiftCondition::COURSE_ROUNDS;
  auto step = [&](int number, double pause) {
    gifts.setSpecialTag(rounds, number);
    sleep(pause);
    return gifts.getSceneCondition(rounds);
  };
  step(1, 170);
  step(2, 181);
  EXPECT_TRUE(gifts.getSpecialTag(rounds).empty());
  EXPECT_EQ(step(3, 1), 0);
  step(1, 170);
  EXPECT_EQ(step(2, 1000), 1);
  EXPECT_EQ(step(3, 0), 2);
}

TEST_F(GiftPushTest, PendingOffersOfTheLoginKeepTheirOrder) {
  const int64_t now = world.now();
  world.player.set("gift_infos", Value::list({{{"gift_id", shelf}, {"push_time", now - 60}},
                                              {{"gift_id", evening}, {"push_time", now - 90}},
                                              {{"gift_id", learners}, {"push_time", 5}}}));
  ModelManager::get().reset();
  selfPlayer();
  logIn();
  std::vector<int> ids;
  for (const GiftPush::Offer& offer : model<GiftPush>().getGiftInfo()) ids.push_back(offer.gift_id);
  EXPECT_EQ(ids, std::vector({evening, shelf}));
}

TEST_F(GiftPushTest, TheWindowLeadsFromOfferToOffer) {
  for (int gift : {basket, evening}) {
    gifts.setGift({{"gift_id", gift}, {"push_time", world.now()}});
  }
  passTime(2);
  ASSERT_TRUE(isOpen("gift_push"));
  EXPECT_EQ(text("text_name"), "The long evening");
  EXPECT_EQ(text("text_off"), "60");
  EXPECT_FALSE(isShown("right_container"));
  tap("left_container");
  EXPECT_EQ(text("text_name"), "A basket for the road");
  EXPECT_EQ(text("right_container"), "The long evening");
  sleep(7200);
  passTime(2);
  EXPECT_EQ(text("text_time"), "");

  const Point button = node("gift_push/btn")->worldBounds().middle();
  const std::string calls = callsOn(Host::IPhone, {}, [&] {
    for (int tap = 0; tap < 2; ++tap) {
      input().touchBegan(1, button);
      input().touchEnded(1, button);
    }
  });
  EXPECT_EQ(std::ranges::count(calls, '\n'), 1) << calls;
  EXPECT_NE(calls.find("lanternreach.basket"), std::string::npos) << calls;
}

TEST_F(GiftPushTest, ABoughtOfferIsOverEvenIfThePushWasLost) {
  model<AddEnergy>().addEnergy();
  model<AddEnergy>().addEnergy();
  model<AddEnergy>().addEnergy();
  ASSERT_TRUE(!offers().empty());
  world.player.remove("gift_infos");
  backend().markOutOfDate();
  passTime(1);
  EXPECT_FALSE(gifts.giftExist());
}

}  // namespace
}  // namespace vyn
