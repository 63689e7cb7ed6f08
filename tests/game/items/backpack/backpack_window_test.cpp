#include "game/items/backpack/backpack_window.h"

#include "base/tables/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/pet.h"
#include "game/ui/window.h"
#include "names/ConsumeItemType.h"
#include "names/ItemType.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class BagTest : public VeteranTest {
 protected:
  static BackpackWindow& bag() {
    return *WindowManager::get().getWindow("backpack").as<BackpackWindow>();
  }
  static std::vector<int> shownItems() {
    std::vector<int> items;
    for (const Backpack::Entry& entry : bag().shownEntries()) items.push_back(entry.itemID);
    return items;
  }
  void use(int item) {
    walkTo("backpack");
    play(format("pick %d, make_button", item));
  }
  static bool says(const std::string& text) { return isShown("toast/\"" + text + "\""); }
};

TEST_F(BagTest, EachTabListsItsKindsAndBeginsWithItsFirstItem) {
  using T = ItemType;
  const std::set<int> kinds[] = {{T::CONSUMABLES},
                                 {T::EQUIPMENT, T::PET_EQUIP},
                                 {T::REEL},
                                 {T::STONE},
                                 {T::EQUIPMENT_FRAGMENT, T::REEL_FRAGMENT},
                                 {T::INSCRIPTION}};
  walkTo("backpack");
  int tab = 1;
  for (const std::set<int>& wanted : kinds) {
    play(format("scroll[%d]", ++tab));
    std::set<int> found;
    for (int item : shownItems()) found.insert(tables::item->type(item));
    EXPECT_EQ(found, wanted) << tab;
    EXPECT_TRUE(std::ranges::is_sorted(shownItems(), std::greater()));
    EXPECT_EQ(text("name_txt"), tables::item->name(shownItems().front()));
    EXPECT_EQ(isShown("asset_container"), wanted.contains(T::INSCRIPTION));
  }
}

TEST_F(BagTest, GearWithoutAttributesIsDescribed) {
  constexpr int stickerSheet = 50191001;
  walkTo("backpack");
  play(format("pick %d", stickerSheet));
  EXPECT_EQ(text("desc1_txt"), tables::item->desc1(stickerSheet));
}

TEST_F(BagTest, TheSortHoldsForAllTabsAndAfterARestart) {
  auto isByQuality = [] {
    return std::ranges::is_sorted(bag().shownEntries(), {}, &Backpack::Entry::itemQuality);
  };
  walkTo("backpack_sort");
  play("quality_btn, inverted_order_btn, confirm_button, scroll[3]");
  EXPECT_TRUE(isByQuality());
  goHome();
  EXPECT_EQ(asked(mid::BACKPACK_SORT_TYPE).back()["sort_type"], 3);
  restart();
  walkTo("backpack");
  EXPECT_TRUE(isByQuality());
}

TEST_F(BagTest, ASaleSelectsTheFirstItemButUsingUpSelectsNothing) {
  walkTo("backpack");
  const int64_t gold = selfPlayer().mana;
  play("pick 50013011, sell_button, max_button, sell_detail/sell_button");
  EXPECT_EQ(selfPlayer().mana, gold + 60 * 1000);
  EXPECT_EQ(bag().itemID, shownItems().front());
  EXPECT_TRUE(isShown("item_detail"));

  play("pick 50099011, make_button, max_button, use_btn");
  EXPECT_EQ(asked(mid::USE_SKILL_POINT_ITEM).size(), 1u);
  EXPECT_FALSE(isShown("item_detail"));
  restart();
  EXPECT_EQ(itemCount(50013011) + itemCount(50099011), 0);
}

TEST_F(BagTest, InscriptionsAndRoomKeysAreTakenApart) {
  walkTo("backpack");
  const int64_t material = selfPlayer().degreeCer, cement = itemCount(50097001);
  play("pick 50016121, sell_button, increase_button, sell_detail/sell_button");
  EXPECT_EQ(selfPlayer().degreeCer, material + 2 * 40);
  play("pick 50092022, sell_button, sell_detail/sell_button");
  EXPECT_EQ(itemCount(50097001), cement + 5);
}

TEST_F(BagTest, EachKindOfItemHasItsAction) {
  struct Case {
    int item;
    const char *label, *window;
  };
  for (const auto& [item, label, window] :
       {Case{50001002, "BACKPACK_TEXT_1", "backpack_item_detail_window"},
        Case{50001013, "BACKPACK_TEXT_1", "backpack_item_detail_window"},
        Case{50099001, "BACKPACK_TEXT_4", "giftbag_use"},
        Case{50011015, "BACKPACK_TEXT_2", "fragment_make"},
        Case{50014006, "BACKPACK_TEXT_3", "exchange_item"},
        Case{50001188, "BACKPACK_TEXT_4", "select_sx"},
        Case{50001049, "BACKPACK_TEXT_4", "toast"}}) {
    use(item);
    EXPECT_EQ(text("backpack/detail_txt"), tr(label)) << item;
    EXPECT_TRUE(isOpen(window)) << item;
  }
}

TEST_F(BagTest, ATypedAmountMustBeInTheBag) {
  use(50014001);
  const int64_t dust = itemCount(50013001);
  play("type num_panel 61");
  EXPECT_TRUE(says(tr("BAG_IMPORT_TIP")));
  EXPECT_EQ(text("use_num_txt"), "1/60");
  play("type num_panel 12, use_btn");
  EXPECT_EQ(itemCount(50014001), 48);
  EXPECT_EQ(itemCount(50013001), dust + 12 * 5);
}

TEST_F(BagTest, PresentsStopWhereTheFavourIsFull) {
  logIn();
  for (const auto& [favor, amount] : {std::pair(93, "1/4"), std::pair(100, "0/0")}) {
    openWindow("giftbag_use", {{"item_id", 50015001},
                               {"item_type", ConsumeItemType::LOVE_ITEM},
                               {"favor_degree", favor}});
    settle();
    EXPECT_EQ(text("use_num_txt"), amount);
    goHome();
  }
}

TEST_F(BagTest, ChoicesAndParcelsBringTheChosenItem) {
  walkTo("exchage_code_hero");
  play("choose_1");
  EXPECT_EQ(itemCount(50014004), 60) << "the others are out of reach then, so it asks first";
  play("@OK");
  EXPECT_TRUE(selfPlayer().getHeroByTableID(10001004));
  EXPECT_EQ(itemCount(50014004), 59);
  play("see_awards, pick 50014004, make_button, choose_1, @OK, see_awards");
  EXPECT_EQ(itemCount(50014004), 58);
  restart();

  const int64_t bows = itemCount(50010063);
  use(50014003);
  play("increase_button, use_btn, select_equip/list[2]/choose, common_alert/right");
  EXPECT_EQ(itemCount(50010063), bows + 2);

  walkTo("select_sx");
  EXPECT_EQ(text("select_sx/list[1]/held"), tr("BACKPACK_HERO_IS_HERE", 80));

  walkTo("open_activity_item");
  play("open_btn");
  EXPECT_EQ(itemCount(50014005), 59);
}

TEST_F(BagTest, AnExchangeNeedsAChoiceAndSomethingToGive) {
  prepare("items", Value::list({50014006, 1}));
  use(50014006);
  play("button_ok");
  EXPECT_TRUE(says(tr("EXCHANGE_CHOOSE_TIP")));
  play("exchange_item/container[2], button_ok, button_ok");
  EXPECT_TRUE(says(tr("EXCHANGE_ITEM_ABSENCE")));
  EXPECT_EQ(asked(mid::EXCHANGE_ITEM).size(), 1u);
  EXPECT_EQ(itemCount(50001002), 61);
}

TEST_F(BagTest, SkinsAndHomesAreTakenOnlyOnce) {
  use(50031003);
  EXPECT_TRUE(selfPlayer().getHeroByTableID(10001006)->hasSkin());
  play("make_button");
  EXPECT_TRUE(says(tr("ACTIVITY_SKIN_ALREADYHAVA")));
  use(50123011);
  restart();
  use(50123011);
  EXPECT_TRUE(says(tr("HOME_STYLE_ALREADYHAVA")));
  EXPECT_EQ(selfPlayer().getPetIgnoreAwaken(10003001)->getHomeSkinID(), 50123011);
}

TEST_F(BagTest, AWishForAnOwnedItemAsksTwice) {
  play("prepare awakening 50061");
  use(50091003);
  const int64_t pearls = itemCount(50030006);
  play("alert_green/right");
  EXPECT_TRUE(asked(mid::GET_AWAKE_ITEM).empty());
  play("alert_green/right");
  EXPECT_EQ(itemCount(50030006), pearls + 1);
  EXPECT_TRUE(isOpen("alert_award"));
}

TEST_F(BagTest, TicketsAndCardsSummonAndAreUsedUp) {
  use(50001039);
  EXPECT_TRUE(isOpen("summon_result"));
  EXPECT_EQ(itemCount(50001039), 59);
  restart();
  use(50001046);
  play("alert_green/right");
  EXPECT_EQ(itemCount(50001046), 59);
  EXPECT_EQ(asked(mid::SUMMON_HERO).size(), 1u);
}

TEST_F(BagTest, APartWithoutAPriceIsNotForSale) {
  play("newcomer, given level 30, given items 50162002 10, home fragment, list[1]");
  EXPECT_FALSE(node("fragment/sell_button").as<Button>()->isEnabled());
}

TEST_F(BagTest, FragmentsLimitHowManyAreMade) {
  prepare("items", Value::list({50011015, 35}));
  use(50011015);
  const int64_t patterns = itemCount(50011005);
  play("add_button, sub_button, add_button");
  EXPECT_EQ(text("txt_from"), "35/30");
  EXPECT_EQ(text("txt_num"), "2/2");
  EXPECT_EQ(text("price_num"), "8,000");
  play("fragment_make/make_button");
  EXPECT_EQ(itemCount(50011005), patterns + 2);
  play("make_button, fragment_make/make_button");
  EXPECT_TRUE(says(tr("ITEM_COMPOSE_NOT_ENOUGH")));
}

}  // namespace
}  // namespace vyn
