#include "base/data/lists.h"
#include "engine/core/random.h"
#include "game/campus/dormitory/house.h"
#include "game/campus/dormitory/room/residents.h"
#include "game/campus/dormitory/room/room_editor.h"
#include "names/DormItemState.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

// A bed of 3 by 2, a table of 2 by 2, and a desk of 3 by 1 whose last cell carries nothing. Books
// stand on them and carry the vase.
constexpr int bed = 50160001, dresser = 50160003, table = 50160004, desk = 50160009;
constexpr int books = 50160012, vase = 50160013, window = 50160017, parquet = 50160021;

FurnitureKey keyAt(int item, int x, int y, FurnitureKey parent = {}, bool isFlipped = false) {
  return getKeyByAttrs({item, RoomCell{x, y}, isFlipped, std::move(parent)});
}

Value floorWith(const std::vector<FurnitureKey>& keys) {
  Value panel = Value::record();
  for (const FurnitureKey& key : keys) panel.set(key, "");
  return Value::list({panel, Value::record(), Value::record()});
}

class DormRoomTest : public GameTest {
 protected:
  void dragTo(RoomCoord coord) {
    FurnitureAttrs there = editor.selection()->pile.attrs;
    there.coord = coord;
    editor.dragTo(plan.geometry().calculatePosition(there));
  }
  FurnitureKey addKey() const { return editor.selection()->trial.addKey.value_or("none"); }

  RoomPlan plan{{8, 8, 6}, {}};
  RoomEditor editor{plan, 5, {}};
};

TEST_F(DormRoomTest, CellsAndPixelsAgreeOnEveryPanel) {
  for (int panel : dormPanels) {
    EXPECT_EQ(getCoordinateByPiexl(getPiexlPosition({2.5, -0.5}, panel), panel),
              RoomCoord(2.5, -0.5));
  }
  EXPECT_EQ(getStandardCoord({2.5, -0.5}), (RoomCell{3, 0}));
  EXPECT_EQ(RoomGeometry({6, 6, 6}).calculateZOrder({table}), 20632);
  EXPECT_EQ(plan.geometry().getItemSearchCoordinate({dresser}),
            (std::vector<RoomCell>{{1, 1}, {0, 1}, {2, 0}}));
}

TEST_F(DormRoomTest, ASmallPieceLandsOnTheHighestTopUnderIt) {
  const FurnitureKey onFloor = keyAt(table, 1, 1), stack = keyAt(books, 1, 1, onFloor);
  const FurnitureKey atWall = keyAt(desk, 2, 7);
  plan.load(floorWith({onFloor, stack, atWall, keyAt(vase, 7, 0)}));
  editor.selectItemTree(keyAt(vase, 7, 0));
  const std::pair<RoomCell, FurnitureKey> cases[] = {
      {{2, 2}, keyAt(vase, 0, 0, onFloor)}, {{4, 4}, keyAt(vase, 0, 0, stack)},  {{1, 1}, "none"},
      {{6, 2}, keyAt(vase, 6, 2)},          {{4, 8}, keyAt(vase, 1, 0, atWall)}, {{5, 8}, "none"}};
  for (const auto& [cell, key] : cases) {
    dragTo(cell);
    EXPECT_EQ(addKey(), key) << cell.x << "," << cell.y;
  }
  EXPECT_EQ(editor.selection()->trial.states(), std::vector<int>{DormItemState::Warmming});
  EXPECT_EQ(editor.confirmSelectItem(), "DORM_PLACE_CURRENT_SELECT");
}

TEST_F(DormRoomTest, APileTurnsTogetherAndDropsItsLoadWhenItsFootGoes) {
  const FurnitureKey before = keyAt(desk, 2, 3), turned = keyAt(desk, 4, 1, {}, true);
  plan.load(floorWith({before, keyAt(vase, 1, 0, before)}));
  editor.selectItemTree(before);
  editor.flipSelectItem();
  EXPECT_EQ(editor.confirmSelectItem(), "");
  EXPECT_TRUE(plan.find(keyAt(vase, 0, 1, turned, true)));

  editor.selectItemTree(turned);
  editor.deleteSelectItem();
  EXPECT_EQ(plan.getFormationRecord(), floorWith({keyAt(vase, 4, 2, {}, true)}));
}

TEST_F(DormRoomTest, AWidePieceChangesWallsOnceOnItsWayRoundTheCorner) {
  editor.initItem(window);
  editor.selectItemTree(plan.piles(DormPanelType::LeftWall)[0].key());
  std::vector<int> walls{DormPanelType::LeftWall};
  for (int step = -40; step < 120; ++step) {
    editor.dragTo({static_cast<float>(step < 40 ? step : 80 - step) * 4, 60});
    const int wall = editor.selection()->pile.attrs.panel();
    if (wall != walls.back()) walls.push_back(wall);
  }
  EXPECT_EQ(walls, (std::vector<int>{2, 3, 2}));
}

TEST_F(DormRoomTest, AFullRoomKeepsCellsForItsResidentsAndClearingKeepsTheDresser) {
  plan.load(floorWith({keyAt(dresser, 0, 0)}));
  while (editor.initItem(vase).empty()) continue;
  EXPECT_EQ(plan.floor().getFreeGrid().size(), 5u);
  editor.initItem(parquet);
  editor.initItem(parquet + 1);
  EXPECT_EQ(editor.inUse(parquet), 0);
  editor.clearMaps();
  EXPECT_EQ(plan.getFormationRecord(), floorWith({keyAt(dresser, 0, 0)}));
  EXPECT_EQ(editor.inUse(vase), 0);
}

// With fewer cells than that, no piece that is lifted could be put down again.
TEST_F(DormRoomTest, ADroppedLoadTakesNoCellOfTheResidents) {
  const FurnitureKey onFloor = keyAt(table, 0, 0), stack = keyAt(books, 0, 0, onFloor);
  plan.load(floorWith({onFloor, stack, keyAt(vase, 0, 0, stack)}));
  while (editor.initItem(vase).empty()) continue;
  editor.selectItemTree(stack);
  dragTo(*plan.floor().getFreeGrid().begin());
  editor.deleteSelectItem();
  EXPECT_FALSE(editor.selection());
  EXPECT_EQ(plan.floor().getFreeGrid().size(), 5u);
}

TEST_F(DormRoomTest, WhateverTheEditorMakesIsSavedAndLoadedUnchanged) {
  std::vector<int> items = tables::dormFurnitureItem->getIds();
  items.insert(items.end(), {table, table, books, books, books, vase, vase});
  auto pieces = [this] {
    std::vector<FurnitureKey> keys;
    for (int panel : dormPanels) {
      for (const FurniturePile& pile : plan.piles(panel)) {
        pile.forEach([&](const FurniturePile& piece) { keys.push_back(piece.key()); });
      }
    }
    return keys;
  };
  int piled = 0;
  for (int step = 0; step < 600; ++step) {
    if (step % 150 == 0) editor.clearMaps();
    editor.initItem(dice().drawOne(items));
    editor.selectItemTree(dice().drawOne(pieces()));
    for (int tries = 0; editor.selection() && tries < 3000; ++tries) {
      dragTo({dice().real() * 11 - 1, dice().real() * 11 - 1});
      editor.snap();
      if (dice().chance(0.3)) editor.flipSelectItem();
      if (dice().chance(0.1)) editor.deleteSelectItem();
      editor.confirmSelectItem();
    }
    ASSERT_FALSE(editor.selection());

    const Value saved = plan.getFormationRecord();
    const RoomPlan loaded(plan.geometry().houseSize(), *parseJson(toJson(saved)));
    ASSERT_EQ(loaded.getFormationRecord(), saved);
    ASSERT_EQ(loaded.getTotalComfort(), editor.comfort());
    std::map<int, int> counts;
    for (const FurnitureKey& key : pieces()) {
      ASSERT_TRUE(loaded.find(key)) << key;
      ++counts[resolveKey(key).item_id];
      piled += !isRootItem(key);
    }
    for (int item : items) ASSERT_EQ(editor.inUse(item), counts[item]);
  }
  EXPECT_GT(piled, 100);
}

TEST_F(DormRoomTest, ABrokenRecordOpensWithTheRestAndLosesNothing) {
  const FurnitureKey good = keyAt(table, 1, 1), unknownOnIt = keyAt(77, 0, 0, good);
  const std::vector<FurnitureKey> strange{"77#1#1#0",          "77#1#1#0|78#1#1#0", "junk",     "|",
                                          keyAt(window, 0, 0), "50160004#1e9#1#0",  "1#1#1#0|x"};
  Value record = floorWith(strange);
  record.edit(size_t{0}).set(good, good + "@junk@" + unknownOnIt).set(unknownOnIt, good);
  plan.load(record);
  EXPECT_EQ(plan.piles(DormPanelType::Floor).size(), 1u);

  editor.selectItemTree(good);
  dragTo({4, 4});
  editor.confirmSelectItem();
  const Value saved = plan.getFormationRecord()[0];
  for (const FurnitureKey& key : strange) EXPECT_TRUE(saved.has(key)) << key;
  EXPECT_EQ(saved[keyAt(table, 4, 4)].text(), keyAt(77, 0, 0, keyAt(table, 4, 4)));
}

TEST_F(DormRoomTest, ResidentsAreDrawnBeforeOrBehindALongPiece) {
  plan.load(floorWith({keyAt(desk, 2, 3)}));
  const auto z = floorDrawingOrder(plan);
  EXPECT_GT(z.at(residentKey({4, 2})), z.at(keyAt(desk, 2, 3)));
  EXPECT_LT(z.at(residentKey({2, 4})), z.at(keyAt(desk, 2, 3)));
}

TEST_F(DormRoomTest, NewcomersStandOnTheFirstFreeCellsFromTheMiddle) {
  plan.load(floorWith({keyAt(table, 4, 4)}));
  RoomResidents::Watcher nobody;
  RoomResidents residents(plan, nobody);
  residents.changeHeros({1});
  residents.changeHeros({1, 2, 3});
  std::vector<RoomCell> cells;
  for (const RoomResident& one : residents.all()) cells.push_back(one.at.cell());
  EXPECT_EQ(cells, (std::vector<RoomCell>{{3, 4}, {4, 3}, {3, 5}}));
}

TEST_F(DormRoomTest, ResidentsWalkRoundEverythingShareNoBedAndLeaveOneThatHasMoved) {
  plan.load(floorWith({keyAt(bed, 2, 2), keyAt(table, 5, 5)}));
  RoomResidents::Watcher nobody;
  RoomResidents residents(plan, nobody);
  residents.changeHeros({1, 2, 3, 4});
  auto sleeper = [&] { return residents.getBedAddHero(keyAt(bed, 2, 2)); };
  for (int tick = 0; tick < 2000 || !sleeper(); ++tick) {
    ASSERT_LT(tick, 10000);
    residents.updateHeroModel();
    std::vector<RoomCell> cells;
    for (const RoomResident& one : residents.all()) {
      ASSERT_TRUE(plan.geometry().contains(one.at.cell(), DormPanelType::Floor));
      ASSERT_EQ(plan.floor().isTaken(one.at.cell()), one.sleeps());
      ASSERT_FALSE(isInTable(cells, one.at.cell()));
      cells.push_back(one.at.cell());
    }
  }
  const RoomResident& woken = *sleeper();
  plan.load(floorWith({keyAt(bed, 2, 3)}));
  residents.reInitHeroItems();
  EXPECT_EQ(plan.floor().isTaken(woken.at.cell()), woken.sleeps());
  EXPECT_NE(woken.bedKey, keyAt(bed, 2, 2));
}

TEST_F(DormRoomTest, AVillaGetsNoLevelThatItsExpansionsDontAllow) {
  const HouseRecord villa = HouseRecord::from({{"table_id", 2}, {"expand_lev", 1}});
  const ComfortLevel level(villa, 1800);
  EXPECT_TRUE(level.needsExpansion);
  EXPECT_EQ(level.face, 3);
  EXPECT_EQ(level.nextComfort, 1700);
  EXPECT_EQ(level.growth, getHouseCurrentAttrs(2, 1800, 1));
  EXPECT_TRUE(ComfortLevel(villa, 0).growth.empty());
}

}  // namespace
}  // namespace vyn
