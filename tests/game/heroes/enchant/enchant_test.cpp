#include "game/heroes/enchant/fumo_window.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class EnchantTest : public VeteranTest {
 protected:
  static Ref<Hero> hero() { return selfPlayer().getHeroByTableID(10001007); }
  static int points(int slot) { return hero()->getEquipByIndex(slot)->getMoneng(); }
  static int64_t price() {
    std::string written = text("txt_jinbi");
    std::erase(written, ',');
    return std::stoll(written);
  }
  void chooseSlot(int slot) {
    walkTo("fumo");
    withWindow<FumoWindow>("fumo", [](FumoWindow& window) { window.setHero(hero()); });
    play("equip_" + std::to_string(slot));
  }
};

TEST_F(EnchantTest, PickedMaterialsChangeNothingUntilTheyAreSent) {
  chooseSlot(1);
  const int before = points(1);
  const std::string held = text("item_list[1]/txt_num"), plain = text("txt_process");
  play("item_list[1]/item");
  EXPECT_EQ(text("item_list[1]/txt_num"), "1/" + held);
  EXPECT_EQ(points(1), before);
  play("item_list[1]/decrease");
  EXPECT_EQ(text("item_list[1]/txt_num"), held);
  play("item_list[1]/item, equip_2, equip_1");
  EXPECT_EQ(text("txt_process"), plain);

  play("item_list[1]/item");
  const int64_t gold = selfPlayer().mana - price();
  play("btn_fumo");
  EXPECT_GT(points(1), before);
  EXPECT_EQ(selfPlayer().mana, gold);
}

TEST_F(EnchantTest, AHeldMaterialFillsTheItemAndOnlyWhatItLackedIsPaid) {
  chooseSlot(1);
  play("hold item_list[1]/item, wait 6");
  const int64_t gold = selfPlayer().mana - price();
  play("btn_fumo");
  EXPECT_EQ(points(1), hero()->getEquipByIndex(1)->getTotalFumo());
  EXPECT_EQ(selfPlayer().mana, gold);
  EXPECT_FALSE(isShown("item_list"));
}

TEST_F(EnchantTest, ThePriceIsNoLongerRedOnceGoldWasBought) {
  player().set("mana", 0);
  chooseSlot(1);
  const auto color = [] { return node("txt_jinbi")->color(); };
  const Color affordable = color();
  play("item_list[1]/item");
  ASSERT_NE(color(), affordable);
  play("btn_fumo, @OK, until golden_hand");
  while (selfPlayer().mana < price()) play("use_btn, wait 1");
  play("golden_hand/close, wait 1");
  EXPECT_EQ(color(), affordable);
}

TEST_F(EnchantTest, TheDailyWayStopsAtItsLimitHoweverOftenGoldWasBought) {
  player().set("tenfold_gold_times", 12).set("full_enchant_times", 2);
  chooseSlot(1);
  play("btn_yijian, @OK, equip_2, btn_yijian");
  EXPECT_FALSE(isOpen("common_alert"));
  EXPECT_EQ(asked(mid::DAILY_CONSUNME).size(), 1u);
  EXPECT_EQ(hero()->getFumoLevels().at(0), hero()->getEquipByIndex(1)->getMaxFumoStar());
}

}  // namespace
}  // namespace vyn
