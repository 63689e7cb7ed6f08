#include "base/models/events.h"
#include "base/names/constants.h"
#include "base/phone/store.h"
#include "base/windows/features.h"
#include "desktop/play_money.h"
#include "engine/device/bridge.h"
#include "engine/scene/label.h"
#include "game/shops/energy/energy.h"
#include "game/state/backpack/item_count.h"
#include "names/ChargeState.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class VipRechargeTest : public PlayedGame {
 protected:
  VipRechargeTest() {
    setBridge(std::make_unique<PlayMoneyStore>());
    logIn();
    passTime(0.1);
    chat.back()->accept();
  }

  void enter(const Value& params = {}) {
    openFeature("vip_recharge", params);
    passTime(0.5);
  }
  // Lets the server's pushes arrive through the chat room.
  void hear() {
    for (const server::World::Push& push : world.takePushed()) {
      chat.back()->push(push.mid, push.message);
    }
    passTime(0.5);
  }
  // What is written on a heap below its price.
  std::string bonusOf(std::string_view heap) {
    return node(heap)->find("bonus").as<Label>()->text();
  }

  std::vector<Ref<FakeSocket>>& chat = FakeSocket::install();
};

TEST_F(VipRechargeTest, APurchaseBringsCrystalsAndAHigherVIPLevel) {
  enter();
  EXPECT_EQ(bonusOf("Pouch of crystals"), "+680 the first time");
  tap("Pouch of crystals");
  EXPECT_EQ(selfPlayer().crystal, 600) << "nothing is bought without a yes";
  tap("common_alert/right");
  hear();
  EXPECT_EQ(text("common_alert/text"), "        1,360 crystals are yours. Thank you!");
  tap("common_alert/middle");
  passTime(2);
  EXPECT_EQ(selfPlayer().crystal, 600 + 1360);
  EXPECT_EQ(text("vip_recharge/vip"), "VIP 3");
  EXPECT_EQ(text("vip_recharge/vip_next"), "Buy 600 more crystals for VIP 4");
  EXPECT_EQ(bonusOf("Pouch of crystals"), "+80 extra");
}

TEST_F(VipRechargeTest, TheCardAllowsMoreEnergyForItsDays) {
  const int before = AddEnergy::allowed();
  enter({{"windowState", false}});
  tap("card_buy");
  tap("common_alert/right");
  hear();
  EXPECT_EQ(text("card_days"), "30 days left");
  EXPECT_EQ(AddEnergy::allowed(), before + 2 + 2) << "2 from the card and 2 from VIP 2";
  sleep(28.5 * OneDaySec);
  logIn();
  EXPECT_EQ(selfPlayer().privilegeLeftCardDay, 2);
}

TEST_F(VipRechargeTest, TheDaysOfCardsRunDownWhileTheGameIsOpen) {
  enter();
  tap("Month card");
  tap("common_alert/right");
  hear();
  EXPECT_EQ(selfPlayer().leftCardDay, 30);
  sleep(3 * OneDaySec);
  ask(mid::FUNCTION_CLICK);
  EXPECT_EQ(selfPlayer().leftCardDay, 27);
}

TEST_F(VipRechargeTest, AnOwnedCardShowsItsRemainingDays) {
  enter();
  auto days = [&] { return node("Month card")->find("days").as<Label>()->text(); };
  EXPECT_EQ(days(), "");
  tap("Month card");
  tap("common_alert/right");
  hear();
  EXPECT_EQ(days(), "30 days left");
}

// A phone's store may finish long after the player has left the shop.
TEST_F(VipRechargeTest, APurchaseArrivesAnywhere) {
  std::vector<int> levelsBefore;
  listen(event::VIP_LEVEL_CHANGE, *owner,
         [&](const Event& event) { levelsBefore.push_back(event.params()["vip"].toInt()); });
  const Value items = Value::list({{{"table_id", 50001013}, {"item_num", 5}}});
  const int64_t owned = itemCount(50001013);
  server.forgetSent();
  chat.back()->push(mid::RECHARGE, {{"params",
                                     {{"charge_id", 80001002},
                                      {"items", items},
                                      {"total", 777},
                                      {"vip", 1},
                                      {"charge", "60"}}}});
  EXPECT_EQ(selfPlayer().crystal, 777);
  EXPECT_EQ(itemCount(50001013), owned + 5);
  EXPECT_EQ(levelsBefore, std::vector{0});
  passTime(0.5);
  EXPECT_TRUE(isOpen("alert_award"));
  EXPECT_EQ(std::ranges::count(server.mids(), mid::QUERY_CHARGE_DATA), 1);
}

TEST_F(VipRechargeTest, OffersBringTheirGiftAndAreOver) {
  constexpr int basket = 80003001, wishes = 50001013;
  world.player.set("gift_infos", Value::list({{{"gift_id", basket}}}));
  const int64_t owned = itemCount(wishes);
  ask(buyWithPlayMoney, {{"charge_id", basket}});
  hear();
  EXPECT_TRUE(isOpen("alert_award"));
  EXPECT_EQ(itemCount(wishes), owned + 30);
  EXPECT_EQ(selfPlayer().mana, 20'000 + 50'000);
  EXPECT_TRUE(world.player["gift_infos"].empty());
  EXPECT_NE(ask(buyWithPlayMoney, {{"charge_id", basket}})["error_code"].toInt(), 0);
}

TEST_F(VipRechargeTest, OpensWhereThePlayerWasSent) {
  const struct {
    Value params;
    bool isForPrivileges;
  } ways[] = {{{}, false},
              {{{"windowState", true}}, false},
              {{{"windowState", false}}, true},
              {{{"windowState", true}, {"chargeState", ChargeState::monthlyPrivilege}}, true},
              {{{"windowState", false}, {"chargeState", ChargeState::diamond}}, false}};
  for (const auto& way : ways) {
    enter(way.params);
    EXPECT_EQ(isShown("privileges"), way.isForPrivileges) << toJson(way.params);
    EXPECT_EQ(isShown("offers"), !way.isForPrivileges) << toJson(way.params);
    closeWindow("vip_recharge", {.immediately = true});
  }
}

TEST_F(VipRechargeTest, ADesktopWithoutAStoreSaysSo) {
  setBridge(nullptr);
  enter();
  tap("Pinch of crystals");
  EXPECT_EQ(text("toast/message"), "Crystals are sold on phones.");
}

}  // namespace
}  // namespace vyn
