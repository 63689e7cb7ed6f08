#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/text/text.h"
#include "game/items/common/item_texts.h"
#include "game/items/element/element_equip.h"
#include "game/items/equip/equip_item.h"
#include "game/items/inscription/inscription.h"
#include "game/shops/shop/stock_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/ui/rewards/get_way.h"
#include "game/ui/window.h"
#include "names/AwakeTwiceStage.h"
#include "names/GuideStoryType.h"
#include "names/event.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class GearTest : public VeteranTest {
 protected:
  static Hero& wren() { return *selfPlayer().getHeroByTableID(11001001); }
  static Hero& bram() { return *selfPlayer().getHeroByTableID(11001002); }
  static Hero& mirelle() { return *selfPlayer().getHeroByTableID(10001006); }
  static bool says(const char* key) { return isShown(std::string("toast/@") + key); }
  static std::vector<int> worn(const Hero& hero) { return hero.getElementEquips().ids; }
};

TEST_F(GearTest, EqualMainAttributesShareARow) {
  logIn();
  const std::vector<AttrRow> rows = attrRows({{1, 10}, {2, 10}, {3, 10}, {5, -5}}, {{1, 2}});
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0].name + rows[0].valueText(), "Strength, Wisdom, Agility+10");
  EXPECT_EQ(rows[0].fumo, 2);
  EXPECT_EQ(rows[1].valueText(), "-5");
  EXPECT_EQ(attrRows({{1, 10}, {2, 10}, {3, 11}}).size(), 3u);
}

TEST_F(GearTest, MissingGearIsCraftedFromItsMaterialsAndThenWorn) {
  prepare("items", Value::list({50010105, 0}));
  prepare("items", Value::list({50010104, 0}));
  walkTo("equip_confirm");
  int told = 0;
  WindowManager::get()
      .getWindow("equip_confirm")
      ->events()
      .listen(event::HERO_EQUIP_CHANGED, selfPlayer(),
              [&](const Event& e) { told = e["item_index"].toInt(); });
  EXPECT_TRUE(isShown("compose_formula"));
  play("equip_confirm/button, compose_btn");
  EXPECT_TRUE(says("ITEM_COMPOSE_NOT_ENOUGH"));
  play("materials[1], compose_btn, compose_btn");
  EXPECT_FALSE(isOpen("item_compose"));
  EXPECT_TRUE(isShown("text_equip"));
  play("equip_confirm/button");
  EXPECT_EQ(told, 2);
  restart();
  EXPECT_TRUE(mirelle().getEquipByIndex(2)->isCollected());
}

TEST_F(GearTest, TheGainInPowerShowsAtOnceAndIsThereAfterARestart) {
  play("given hero_has 11001002 color 16, given hero_has 11001002 equips 1|1|1|1|1|1");
  prepare("hero_has", Value::list({11001002, "twice_awake_stage", int{AwakeTwiceStage::COMPLETE}}));
  logIn();
  for (const auto& [hero, taps] : {
           std::pair(&mirelle, "equip_container2, equip_confirm/button"),
           std::pair(&mirelle, "button_jingyan, button_selfdrink, btn_sure"),
           std::pair(&bram, "button_inscription, wait 1.5, socket1, list[1]/action_btn"),
           std::pair(&bram, "button_element, element_node_2, list_equip[1], btn_equip, @OK"),
           std::pair(&bram, "button_element, element_node_2, btn_strth, btn_right_strth"),
       }) {
    SCOPED_TRACE(taps);
    const int64_t before = hero().getZhandouli();
    play(format("via hero_list, hero_%d, %s, wait 2", hero().getFirstTableID(), taps));
    const int64_t power = hero().getZhandouli();
    EXPECT_GT(power, before);
    EXPECT_EQ(text("hero_main/zhandouli_txt"), num2ThousandsStr(power));
    restart();
    EXPECT_EQ(hero().getZhandouli(), power);
  }
}

TEST_F(GearTest, APreviewPutsNothingOn) {
  walkTo("equip_confirm.preview");
  play("equip_confirm/button");
  EXPECT_FALSE(isOpen("equip_confirm"));
  EXPECT_TRUE(asked(mid::SET_HERO_EQUIP).empty());
}

TEST_F(GearTest, TheCardIsUpdatedAfterASaleInTheEquipmentBag) {
  walkTo("equip_confirm");
  play("btn_equipment_backpack");
  selfPlayer().sellItem({{"item_id", 50010105}, {"item_num", itemCount(50010105)}});
  play("wait 1, equipment_backpack/return_btn");
  EXPECT_EQ(text("label_own_value"), "0");
  EXPECT_TRUE(isShown("compose_formula"));
}

TEST_F(GearTest, TheGuidePointsAtTheButtonAndMovesOn) {
  play("via hero_list, hero_10001006");
  StoryData::get().setGuideID(GuideStoryType::GUIDE_EQUIP_THREE, true);
  play("equip_container2");
  EXPECT_TRUE(isOpen("guide"));
  play("equip_confirm/button");
  EXPECT_EQ(StoryData::get().getGuideID(), GuideStoryType::GUIDE_EQUIP_FIVE);
  EXPECT_FALSE(asked(mid::SEND_OPERATION_LOG).empty());
}

TEST_F(GearTest, AnInscriptionsCardHasNoButtonAndSurvivesARefresh) {
  logIn();
  openWindow("equip_confirm", {{"inscript_id", 50016701}});
  play("btn_equipment_backpack, equipment_backpack/return_btn");
  EXPECT_FALSE(isShown("equip_confirm/button"));
  EXPECT_TRUE(isShown("equip_confirm/\"Dawn\""));
}

TEST_F(GearTest, AnEnchantingCellWorksOnACopy) {
  logIn();
  const Ref<Item> item =
      Item::from({{"table_id", 50010185}, {"moneng", 260}, {"is_collected", true}});
  const Ref<EquipItem> cell = make<EquipItem>();
  cell->setParams(*item);
  EXPECT_TRUE(cell->node("light_star2")->visible());
  EXPECT_TRUE(cell->node("gray_star3")->visible());
  cell->addItem({.itemID = 50013002});
  EXPECT_EQ(cell->getEquipItem()->getMoneng(), 310);
  EXPECT_EQ(item->getMoneng(), 260);
}

TEST_F(GearTest, AnInscriptionTakesThePlaceOfTheOneInItsSlot) {
  walkTo("inscription_equip");
  const int64_t held = itemCount(50016701);
  play("list[1]/action_btn");
  EXPECT_EQ(itemCount(50016701), held + 1);
  // What completes the suit that is begun comes before the other suit.
  EXPECT_EQ(Inscription::getInscriptionItemsBaseOnTypeAndLevel(1, 7, wren()).front().itemID,
            50016701);
  restart();
  EXPECT_EQ(wren().getInscriptItem(1), 50016161);
  EXPECT_EQ(wren().getInscriptItem(2), 50016702);
  walkTo("inscription_equip");
  play("remove_btn");
  EXPECT_EQ(wren().getInscriptItems().size(), 2u);
}

TEST_F(GearTest, APieceOfASuitTakesOnlyItsOwnSlot) {
  logIn();
  const Ref<Hero> copy = Hero::from(wren().toParams());
  copy->setInscriptItems({50016701, 50016261});
  copy->setInscriptItem(50016702);
  copy->setInscriptItem(50016703);
  EXPECT_EQ(copy->getInscriptItems(), (std::vector{50016701, 50016702, 50016703}));
}

TEST_F(GearTest, AnItemOfTheCloudLadderLeadsThere) {
  logIn();
  openWindow("backpack_item_detail_window", {{"itemID", 50001004}});
  play("\"Cloud ladder 1\", until cloud_city");
}

TEST_F(GearTest, InscriptionsAreMadeAndReshaped) {
  walkTo("inscription_make");
  const int64_t material = selfPlayer().degreeCer;
  play("list[4]/make_btn");
  EXPECT_EQ(selfPlayer().degreeCer, material - 320);
  EXPECT_EQ(itemCount(50016141) + itemCount(50016142), 121);
  walkTo("inscription_rebuild");
  play("list[1]/crystal_btn, common_alert/right, abandon_btn");
  EXPECT_EQ(itemCount(50016161), 60);
  play("list[1]/crystal_btn, common_alert/right, save_btn");
  EXPECT_EQ(itemCount(50016161), 59);
  EXPECT_EQ(itemCount(50016162), 61);
}

TEST_F(GearTest, OldCostItemsAreExchangedOnce) {
  prepare("items", Value::list({50092012, 7}));
  logIn();
  play("home backpack");
  EXPECT_EQ(text("num_txt1"), "x70");
  walkTo("backpack");
  EXPECT_EQ(asked(mid::EXCHANGE_MATERIALS).size(), 1u);
}

TEST_F(GearTest, ElementGearIsBoundStrengthenedAndKeepsItsLevel) {
  walkTo("element_equip.empty");
  EXPECT_EQ(text("txt_null"), tr("ELEMENT_EQUIP_TEXT28"));
  play("list_equip[1], btn_equip");  // Wren's own core
  EXPECT_TRUE(says("ELEMENT_EQUIP_TEXT20"));
  play("btn_sp, btn_equip, common_alert/right, btn_strth, btn_right_strth, btn_right_strth");
  EXPECT_EQ(worn(bram()), (std::vector{1, 0, 0, 0}));
  EXPECT_EQ(itemCount(50060001), 1);
  EXPECT_EQ(itemCount(50123001), 60 - 4 - 8);
  play("btn_return, list_equip[2], btn_equip");
  EXPECT_TRUE(says("ELEMENT_EQUIP_TEXT26"));
  play("list_equip[1], btn_equip, common_alert/right");
  EXPECT_EQ(worn(bram()), (std::vector{0, 0, 0, 0}));
  play("btn_equip");  // a bound piece goes into an empty slot without a question
  restart();
  EXPECT_EQ(bram().getElementEquips().levels, (std::vector{2, 0, 0, 0}));
}

TEST_F(GearTest, ElementGearOfAnotherSlotStaysAndTakenApartGivesMaterials) {
  walkTo("element_equip");
  EXPECT_EQ(text("txt_attr"),
            "Armour +20.16\nBase 12, strengthened +4.8\nFrom the hero's element +3.36");
  play("list_equip[2], btn_equip");
  EXPECT_TRUE(says("ELEMENT_EQUIP_TEXT30"));
  play("btn_decompose, btn_right_decompose, common_alert/right");
  EXPECT_EQ(worn(wren()), (std::vector{5, 2, 0, 14}));
  EXPECT_EQ(itemCount(50123001), 60 + 7);
  EXPECT_TRUE(isShown("equip_container"));
}

TEST_F(GearTest, TheCatalogueKeepsAnAwakenedHerosOwnGear) {
  walkTo("element_equip_tujian");
  play("btn_sp, filter[2], list_equip[3]");
  EXPECT_EQ(text("txt_name"), Item::of(50060005)->getName());
}

TEST_F(GearTest, TheElementMarkOutlastsARestart) {
  logIn();
  EXPECT_FALSE(db::record<ElementEquipRedMark>().getElementEquipRedMark(1, 2));
  db::record<ElementEquipRedMark>().updateElementEquipRedMark(1, 2, 1);
  restart();
  EXPECT_EQ(db::record<ElementEquipRedMark>().getElementEquipRedMark(1, 2), 1);
}

// "Where to get it" must not send the player to stages that don't have the item.
TEST_F(GearTest, ItemsThatNameStagesDropInOne) {
  constexpr int stages = 1, featherPillow = 50033001;
  // All later stages drop what a dormitory needs.
  const auto isForDormitory = [](int item) {
    return item / 1000 == 50160 || item == featherPillow;
  };
  std::set<int> found;
  for (int stage : tables::campaign->ids()) {
    for (int item : tables::campaign->itemDisplay(stage)) found.insert(item);
  }
  for (int item : tables::item->ids()) {
    if (!isInTable(tables::item->gainType(item), stages) || isForDormitory(item)) continue;
    EXPECT_TRUE(nth(tables::item->map(item), 1) != 0 || found.contains(item))
        << item << " " << tables::item->name(item);
  }
}

TEST_F(GearTest, ItemsThatNameAShopAreSoldThere) {
  for (int item : tables::item->ids()) {
    for (int way : tables::item->gainType(item)) {
      const int shop = tables::heroGetWayTable->shopType(way);
      const auto has = [item](const std::vector<int>& items) { return isInTable(items, item); };
      EXPECT_TRUE(shop == 0 || std::ranges::any_of(tables::shopGoods->items.all(shop), has))
          << tables::item->name(item) << " " << tables::heroGetWayTable->getName(way);
    }
  }
}

}  // namespace
}  // namespace vyn
