#include "game/state/backpack/item.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/backpack/rune.h"
#include "game/state/backpack/scroll.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/player/self_player.h"
#include "names/AttributeType.h"
#include "names/ScrollCostType.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

class ItemTest : public GameTest {
 protected:
  ItemTest() {
    const std::string folder = freshTestFolder() + "content/";
    std::vector<std::string> folders = files().searchFolders();
    folders.insert(folders.begin(), folder);
    files().setSearchFolders(folders);
    writeFile(folder + "tables/test/extra/item.test.tsv",
              "id\ttype\tattr_ids\tattr_values\tattr_battle\tfumo\tfumo_value1\tfumo_value2\t"
              "compose\tcompose_num\tmoneng\n"
              "1\t7\t1\t10\t10\t10|20|30\t1\t2\n"
              "2\t7\t1|3\t10|10\t10|10\t0\n"
              "10\t7\t\t\t\t\t\t\t11|12\t2|1\n"
              "11\t7\t\t\t\t\t\t\t13\t2\n"
              "12\t7\n"
              "13\t7\t\t\t\t\t\t\t0\t0\t15\n"
              "14\t7\t\t\t\t\t\t\t12|12\t1|2\n"
              "15\t7\t\t\t\t\t\t\t16\t1\n"
              "16\t7\t\t\t\t\t\t\t15\t1\n");
  }
};

TEST_F(ItemTest, MainAttributesAreRoundedUpStepByStep) {
  using A = AttributeType;
  EXPECT_THAT(Item::of(1)->getAttrFloat(A::WISE),
              UnorderedElementsAre(Pair(A::STRENGTH, 10), Pair(A::HP, 180), Pair(A::HUJIA, 2)));
  Item::Attributes both = Item::of(2)->getAttrFloat(A::AGILE);
  EXPECT_EQ(both[A::HUJIA], 3);  // 1.4, then 2.7
  EXPECT_EQ(both[A::AD], 14);
  EXPECT_EQ(both[A::AD_BAOJI], 4);
}

TEST_F(ItemTest, PointsFillOneEnchantingLevelAfterTheOther) {
  struct {
    int points, level, inLevel;
    double strength;
  } cases[] = {{0, 0, 0, 0}, {10, 1, 0, 1}, {35, 2, 5, 3}, {60, 3, 30, 0}, {999, 3, 30, 0}};
  for (auto [points, level, inLevel, strength] : cases) {
    const Ref<Item> item = Item::from({{"table_id", 1}, {"moneng", points}});
    EXPECT_EQ(item->getFumoLev(), level) << points;
    EXPECT_EQ(item->getCurrentLevelMoneng(), inLevel) << points;
    EXPECT_EQ(lookUp(item->getFumoAttr(), 1), strength) << points;
  }
  const Ref<Item> plain = Item::of(2);
  plain->addFumo(13);
  EXPECT_EQ(plain->toParams()["moneng"].integer(), 15);
  EXPECT_EQ(plain->getMaxFumoStar(), 0);
  EXPECT_EQ(plain->getFumoLev(), 0);
}

TEST_F(ItemTest, EnhancingMultipliesThePlainItem) {
  auto rate = [](int level) { return tables::superEquipEnhance->getRate(level); };
  const Ref<Item> item = Item::of(1);
  EXPECT_THAT(item->getEnhanceEquipAttr(), IsEmpty());
  EXPECT_EQ(item->getEnhanceEquipAttrByLevel(1, 0), 10);
  item->addEquipLevel(12);
  EXPECT_THAT(item->getEnhanceEquipAttr(), ElementsAre(Pair(1, 10 * rate(12) - 10)));
  EXPECT_EQ(item->getEquipAttrFloat(0, 3)[1], 10 * (rate(12) - rate(9)));
}

TEST_F(ItemTest, MissingMaterialsAreMadeOnTheWay) {
  struct {
    int wanted;
    std::map<int, int> bag;
    bool canBeMade;
  } cases[] = {{10, {{11, 1}, {12, 1}, {13, 4}}, true},
               {10, {{12, 1}, {13, 4}}, true},
               {10, {{11, 1}, {12, 1}, {13, 1}}, false},
               {10, {{11, 2}}, false},
               {13, {{13, 5}}, false},  // no recipe
               {14, {{12, 2}}, false},  // a material that is listed twice
               {14, {{12, 3}}, true},
               {15, {}, false}};  // recipes that need each other
  for (const auto& [wanted, bag, canBeMade] : cases) {
    Value list = Value::list();
    for (auto [item, count] : bag) list.add({{"table_id", item}, {"item_num", count}});
    selfPlayer().applyBackpack({{"list", list}});
    EXPECT_EQ(Item::of(wanted)->isHasMaterial(), canBeMade) << wanted << toJson(list);
  }
}

TEST_F(ItemTest, ADropIsCarriedByAnEnemyOfTheFight) {
  Item::Stage stage{.shownItems = {1},
                    .shownMonsters = {7, 8},
                    .waves = {{5}, {5, 6, 7}, {}, {9}},
                    .dropWeights = {1, 1, 1, 1}};
  const Ref<Item> shown = Item::of(1), other = Item::of(2);
  shown->initDrop(stage);
  EXPECT_EQ(std::pair(shown->drop_.wave, shown->drop_.position), std::pair(2, 2));
  std::set<std::pair<int, int>> places;
  for (int i = 0; i < 300; ++i) {
    other->initDrop(stage);
    places.emplace(other->drop_.wave, other->drop_.position);
  }
  EXPECT_THAT(places, ElementsAre(Pair(1, 1), Pair(2, 1), Pair(2, 2), Pair(2, 3)));
}

TEST_F(GameTest, InscriptionsOfSuitsHaveTheirOwnSlots) {
  const InscriptionTable& table = *tables::inscription;
  EXPECT_EQ(table.getItemPos(21, 50016701), 2);
  EXPECT_EQ(table.getItemPos(47, 50016703), 3);
  EXPECT_EQ(table.getItemPos({}), 0);
  EXPECT_THAT(table.getItemsByPosAndLevel(1, 6), ElementsAre(50016161, 50016162));
  EXPECT_THAT(table.getItemsByPosAndLevel(1, 9), ElementsAre(50016701, 50016711));
  EXPECT_THAT(table.getItemIDsBaseOnTypeAndLevel(3, 2), ElementsAre(32));
  EXPECT_THAT(tables::inscriptionSuit->getSuitIdsByType(2), ElementsAre(2));
  EXPECT_THAT(tables::inscriptionSuit->attrs(1), ElementsAre(Pair(5, 20), Pair(13, 20)));
}

TEST_F(GameTest, AScrollCostsTheFirstMoneyThatItsRowNames) {
  for (auto [id, type] : {std::pair<int, int>(1, ScrollCostType::CRYSTAL),
                          {2, ScrollCostType::MANA},
                          {4, ScrollCostType::SOCIAL},
                          {5, ScrollCostType::UNKNOWN}}) {
    EXPECT_EQ(Scroll(Value{{"scroll_id", id}}).getCostType(), type) << id;
  }
  const Scroll pieces(Value{{"scroll_id", 2}, {"hero_id", 10001001}, {"num", 4}});
  EXPECT_EQ(pieces.getHeroPiece(), 10);
  EXPECT_TRUE(files().exists(pieces.getIcon()));
}

TEST_F(GameTest, RunesKeepTheirOrderAndTheirRecord) {
  const Value record{{"rune_id", 7},
                     {"table_id", 12},
                     {"star", 2},
                     {"power_lev", 3},
                     {"rarity", 5},
                     {"attr_main_id", 1},
                     {"attr_extra_id", 2},
                     {"attr_extra_value", 1500},
                     {"attr_bonus_2_id", 3},
                     {"attr_bonus_2_value", 1500}};
  RuneBag bag;
  for (int i = 0; i < 2; ++i) bag.populate({{"list", Value::list({record})}});
  EXPECT_FALSE(bag.hasNewRunes(1));
  const Ref<Rune> added = bag.addRuneWithRuneInfo({{"rune_id", 8}, {"table_id", 11}});
  const Ref<Rune> rune = bag.getRune(7);
  EXPECT_TRUE(bag.runesOf(1) == std::vector({added, rune}));
  EXPECT_TRUE(bag.hasNewRunes(1));

  EXPECT_EQ(rune->toParams(), record);
  EXPECT_EQ(rune->getName(), "+3 Mighty Flame rune of legend");
  EXPECT_EQ(rune->getExtraAttr().valueText(), "+15%");
  EXPECT_EQ(rune->getBonusAttr(2).valueText(), "+1500");
  EXPECT_EQ(rune->getSellPrice(), 1680);
  rune->populate({{"power_lev", 15}});
  EXPECT_EQ(rune->getMainAttr().value, 70);
  EXPECT_EQ(rune->getNextMainAttrValue(), "");
  EXPECT_TRUE(bag.removeRune(7) == rune);
  EXPECT_EQ(bag.count(), 1);
}

}  // namespace
}  // namespace vyn
