#include <gmock/gmock.h>

#include "base/requests/prompts.h"
#include "base/tables/item.h"
#include "game/state/attributes/breach_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/awakening.h"
#include "game/state/player/bottom_marks.h"
#include "names/event.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class OwnItemsTest : public PlayedGame {
 protected:
  static constexpr int plainSword = 50010011, sturdySword = 50010012, purse = 50013011;
  static constexpr int sparkJar = 50013021, feastParcel = 50014005;

  void logInWith(const std::vector<server::Gift>& items) {
    server::grant(world.player, items);
    logIn();
  }
  static Value amount(int item, int count) { return {{"item_id", item}, {"item_num", count}}; }
  int64_t held(int item) {
    const int64_t count = player.getBackpack().getItemNumByID(item);
    EXPECT_EQ(count, server::itemCount(world.player, item))
        << "client and server differ in item " << item;
    return count;
  }

  SelfPlayer& player = selfPlayer();
  std::vector<int> codes;
  Done done{*owner, [this](int code, const Value&) { codes.push_back(code); }};
};

TEST_F(OwnItemsTest, ComposingTakesMaterialsAndGoldForEachPiece) {
  logInWith({{plainSword, 9}});
  player.makeItem({{"item_id", sturdySword}}, done);
  player.makeItem(amount(sturdySword, 3), done);
  player.makeItem(amount(sturdySword, 1), done);
  passTime(0.1);
  EXPECT_THAT(codes, testing::ElementsAre(error::OK, error::OK));
  EXPECT_EQ(held(sturdySword), 4);
  EXPECT_EQ(held(plainSword), 1);
  EXPECT_EQ(player.mana, 20'000 - 4 * 200);
}

TEST_F(OwnItemsTest, TheBagKnowsWhenAnItemCame) {
  logInWith({{plainSword, 9}});
  player.makeItem(amount(sturdySword, 1), done);
  passTime(60);
  const int64_t came = player.getBackpack().getItemByID(sturdySword).itemTime;
  logIn();
  EXPECT_GT(came, 0);
  EXPECT_NEAR(player.getBackpack().getItemByID(sturdySword).itemTime, came, 1);
}

TEST_F(OwnItemsTest, AllEquipmentIsWornAndCanBeMadeOfWhatIsFound) {
  for (int item : tables::item->ids()) {
    const bool isFound = !tables::item->gainType(item).empty();
    if (isFound && tables::item->compose(item).empty()) server::grant(world.player, {{item, 40}});
  }
  logIn();
  for (int item = 50010011; item < 50011000; ++item) {
    if (!tables::item->has(item)) continue;
    EXPECT_FALSE(tables::item->hero(item).empty()) << item;
    if (tables::item->quality(item) > 1) EXPECT_TRUE(Item::of(item)->isHasMaterial()) << item;
  }
}

TEST_F(OwnItemsTest, OfSeveralItemsAllAreSoldOrNone) {
  logInWith({{purse, 3}, {plainSword, 1}});
  player.sellItems({{"items", Value::list({amount(purse, 2), amount(plainSword, 2)})}}, done);
  player.sellItem(amount(purse, -1), done);
  passTime(0.1);
  EXPECT_EQ(held(purse), 3);
  EXPECT_TRUE(codes.empty());
  player.sellItems({{"items", Value::list({amount(purse, 2), amount(plainSword, 1)})}}, done);
  passTime(0.1);
  EXPECT_EQ(held(purse), 1);
  EXPECT_EQ(held(plainSword), 0);
  EXPECT_EQ(player.mana, 22'100);
}

TEST_F(OwnItemsTest, AUsedItemBringsWhatItsRowSays) {
  logInWith({{sparkJar, 3}, {feastParcel, 2}});
  player.useMagicItems({{"items", Value::list({amount(sparkJar, 2)})}});
  player.openActItem(amount(feastParcel, 2), done);
  player.openActItem(amount(sparkJar, 1), done);
  passTime(0.1);
  EXPECT_EQ(player.magicEnergy, 200);
  EXPECT_EQ(held(sparkJar), 1);
  EXPECT_EQ(held(feastParcel), 1);
  EXPECT_EQ(held(50001004), 1);
  EXPECT_THAT(codes, testing::ElementsAre(error::OK, error::ERROR));
}

TEST_F(OwnItemsTest, StonesFillABreachStageAndOpenTheNext) {
  constexpr int piecesOfWren = 50020001;
  server::heroOf(world.player, 1).set("lev", 50).set("star", 4);
  logInWith({{piecesOfWren, 60}, {purse, 5}});
  auto add = [this](int attr, int count, int stone = piecesOfWren) {
    player.breachStoneAdd(
        {{"partner_id", 1}, {"attr_id", attr}, {"add_num", count}, {"cost_item", stone}});
  };
  add(30, 11);
  add(30, 1, purse);
  player.breachStoneEvolve({{"partner_id", 1}}, done);
  for (int attr : tables::stoneEvolution->attrs(1)) add(attr, 10);
  player.breachStoneEvolve({{"partner_id", 1}}, done);
  passTime(0.1);
  EXPECT_THAT(codes, testing::ElementsAre(error::ERROR, error::OK));
  EXPECT_EQ(held(piecesOfWren), 10);
  EXPECT_EQ(held(purse), 5);
  EXPECT_EQ(player.getHero(1)->getEvoStage(), 2);
  EXPECT_TRUE(player.getHero(1)->getEvoAttrPoints().empty());
}

TEST_F(OwnItemsTest, TheHeroesMarkLightsWhenSomethingCanBeWorn) {
  logIn();
  passTime(0.1);
  EXPECT_FALSE(model<BottomMarks>().hasHeroNews());
  player.getBackpack().addItem(player.getHero(1)->getEquipByIndex(1)->getTableID(), 1);
  passTime(0.1);
  EXPECT_TRUE(model<BottomMarks>().hasHeroNews());
}

TEST_F(OwnItemsTest, AnAwakeningItemLightsNoMarkBeforeItsMission) {
  constexpr int orange = 12, wickOfWren = 50030001;
  server::heroOf(world.player, 1).set("lev", 90).set("color", orange);
  logInWith({{wickOfWren, 1}});
  passTime(0.1);
  EXPECT_FALSE(model<BottomMarks>().hasHeroNews());
  const Registered<AwakeMissions> begun{{.isAwaking = [](int, int) { return 1; }}};
  model<BottomMarks>().checkEquipableAndSummon();
  passTime(0.1);
  EXPECT_TRUE(model<BottomMarks>().hasHeroNews());
}

TEST_F(OwnItemsTest, AFullStackDoesNotPushAnotherToastAway) {
  logInWith({{purse, 9999}});
  prompts().toast("first");
  passTime(0.1);
  player.getBackpack().addItemsByID(purse, 1);
  passTime(0.1);
  EXPECT_EQ(text("toast/message"), "first");
  passTime(5);
  player.getBackpack().addItemsByID(purse, 1, true);
  EXPECT_FALSE(isOpen("toast"));
  player.getBackpack().addItemsByID(purse, 1);
  EXPECT_TRUE(isOpen("toast"));
}

TEST_F(OwnItemsTest, TheHeroesMarkLightsWithTheLastPiece) {
  constexpr int piecesOfWren = 50020001;
  logIn();
  player.deleteHero(1);
  passTime(0.1);
  std::vector<Value> told;
  listen(event::MAIN_SCENE_BOTTOM_NOTIFY, *owner,
         [&](const Event& event) { told.push_back(event.params()); });
  for (int i = 0; i < 200; ++i) player.getBackpack().addItemsByID(piecesOfWren, 1);
  passTime(0.1);
  EXPECT_TRUE(model<BottomMarks>().hasHeroNews());
  player.getBackpack().delItem(piecesOfWren);
  passTime(0.1);
  EXPECT_THAT(told, testing::ElementsAre(Value{{"index", 6}, {"show", true}},
                                         Value{{"index", 6}, {"show", false}}));
}

}  // namespace
}  // namespace vyn
