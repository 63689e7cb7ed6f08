#include "game/state/backpack/backpack.h"

#include <gmock/gmock.h>

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "names/ItemType.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

constexpr int ticket = 50001013, sword = 50010011, fineSword = 50010013, pieceOfJuno = 50020013;

class BackpackTest : public PlayedGame {
 protected:
  BackpackTest() {
    logIn();
    listen(event::PLAY_FUNC_GUIDE, *owner,
           [this](const Event& event) { guides.push_back(event.params()["guide_id"].integer()); });
  }
  Backpack& bag = selfPlayer().getBackpack();
  std::vector<int64_t> guides;
};

TEST_F(BackpackTest, HeroPiecesAndNothingElseHaveTheirType) {
  for (int hero : tables::hero->getOriginHeroIds()) {
    const int pieces = tables::hero->stoneID(hero);
    if (pieces != 0) EXPECT_EQ(tables::item->type(pieces), ItemType::STONE) << pieces;
  }
  for (int item : tables::item->ids()) {
    if (tables::item->type(item) == ItemType::STONE)
      EXPECT_NE(tables::item->heroID(item), 0) << item;
  }
}

TEST_F(BackpackTest, HoldsAtMostAStackAndNeverLessThanNone) {
  struct {
    int item;
    int64_t change, left;
  } steps[] = {{sword, -1, 0},      {sword, 12'000, 12'000}, {sword, -1, 11'999}, {sword, 5, 9'999},
               {sword, -20'000, 0}, {sword, 0, 0},           {123, 5, 0}};  // nobody knows item 123
  for (auto [item, change, left] : steps) {
    bag.addItemsByID(item, change);
    EXPECT_EQ(bag.getItemNumByID(item), left) << change;
  }
}

// An item that no longer fits into its stack would come by mail for ever.
TEST_F(BackpackTest, TakesAllThatAYearBrings) {
  constexpr int fewAreEnough = 10;
  for (int item : tables::item->ids()) {
    const int stack = tables::item->stack(item);
    EXPECT_TRUE(stack < fewAreEnough || stack >= 9'999) << tables::item->name(item);
  }
}

TEST_F(BackpackTest, ShowsKindsAndQualitiesInOrder) {
  for (int item : {fineSword, pieceOfJuno, sword}) bag.addItemsByID(item, 1);
  std::vector<int> shown;
  for (const auto& entry :
       bag.getItemsByTypes({ItemType::STONE, ItemType::EQUIPMENT, ItemType::CONSUMABLES})) {
    shown.push_back(entry.itemID);
  }
  EXPECT_THAT(shown,
              ElementsAre(ticket, 50099001, 50091002, sword, fineSword, 50020005, pieceOfJuno));
}

TEST_F(BackpackTest, AHeroThatCanBeSummonedHasOneGuide) {
  bag.addItem(pieceOfJuno, 9);
  EXPECT_THAT(guides, ElementsAre());
  bag.addItem(pieceOfJuno, 1);
  bag.addItem(pieceOfJuno, 1);
  bag.addItem(50020001, 50);  // she is here already
  EXPECT_THAT(guides, ElementsAre(10001013));
}

TEST_F(BackpackTest, ItemsAreSpentOnlyWhenTheServerAccepts) {
  auto sell = [this](int64_t count) {
    Ask(*owner, mid::SELL_ITEM, {{"item_id", ticket}, {"item_num", count}}).spend(ticket, count);
    passTime(0.1);
    return bag.getItemNumByID(ticket);
  };
  EXPECT_EQ(sell(21), 20);
  EXPECT_EQ(sell(3), 17);
  EXPECT_EQ(held(ticket), 17);
  closeWindow("toast", {.immediately = true});
}

}  // namespace
}  // namespace vyn
