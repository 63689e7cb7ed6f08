#include "engine/scene/input.h"
#include "game/events/anniversaries/fourth/painting/painting_tables.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using Cell = CellPicture::Cell;

// -- Rules

CellPicture drawn(const std::vector<std::string>& lines) {
  CellPicture picture;
  for (int row = 0; row < std::ssize(lines); ++row) {
    for (int column = 0; column < std::ssize(lines[static_cast<size_t>(row)]); ++column) {
      const char letter = lines[static_cast<size_t>(row)][static_cast<size_t>(column)];
      picture.paint({column + 1, row + 1}, letter == '.' ? 0 : letter - 'A' + 1);
    }
  }
  return picture;
}

std::vector<std::pair<int, int>> filled(Cell tapped, int max, CellPicture painted = {}) {
  static const CellPicture wanted = drawn({"AA.B", "AB.A", "..A.", ".A.."});
  std::vector<std::pair<int, int>> cells;
  for (const Cell& cell : fillFrom(tapped, max, wanted, painted)) {
    EXPECT_NE(painted[cell], 0);
    cells.emplace_back(cell.column, cell.row);
  }
  return cells;
}

TEST(CellPictureTest, ATapFillsColumnByColumnAndThroughCornersAsFarAsThePaintLasts) {
  using Cells = std::vector<std::pair<int, int>>;
  EXPECT_EQ(filled({1, 1}, 1), (Cells{{1, 1}}));
  EXPECT_EQ(filled({1, 1}, 9), (Cells{{1, 1}, {1, 2}, {2, 1}}));
  EXPECT_EQ(filled({4, 2}, 9), (Cells{{4, 2}, {3, 3}, {2, 4}})) << "they touch at corners only";
  EXPECT_EQ(filled({4, 2}, 2), (Cells{{4, 2}, {3, 3}}));
  EXPECT_EQ(filled({4, 2}, 9, drawn({"", "", "..A"})), (Cells{{4, 2}}));
}

TEST(CellPictureTest, WhatComesFromOthersNeverLeavesTheGrid) {
  const CellPicture read = CellPicture::ofMap(Value::list({"0|3|9|-1|x", "", 5, "1|2"}));
  EXPECT_EQ(read[(Cell{1, 2})], 3);
  EXPECT_EQ(read[(Cell{1, 3})], 0);
  EXPECT_EQ(read[(Cell{4, 2})], 2);
  EXPECT_EQ(read[(Cell{4, 3})], 0) << "a short column is filled up with empty cells";
  EXPECT_EQ(read.asMap()[1].text().size(), 59u);
  CellPicture last;
  last.paint({48, 30}, 4);
  last.paint({48, 1}, 4);
  EXPECT_EQ(last.asMasks()[47].integer(), (1 << 29) + 1);
  EXPECT_EQ(CellPicture::ofMasks(last.asMasks()).countPainted(), 2);
}

// -- The board, by taps

class PaintingTest : public VeteranTest {
 protected:
  Value& board() {
    return player().edit("activities").edit("1324").edit("details").edit("act_paint");
  }
  // Of the canvas; a cell is 15 units wide.
  static Point placeOf(Cell cell) {
    const Ref<Node> grid = node("fourth_anni_paint/blocks");
    return grid->toWorld({15 * (static_cast<float>(cell.column) - 0.5f),
                          15 * (static_cast<float>(30 - cell.row) + 0.5f)});
  }
  void tapCell(Cell cell) { tapAt(placeOf(cell)); }
  void paintWhole(int picture) {
    const CellPicture wanted = tables::fourthAnniPaintingTable->picture(picture);
    for (int color = 1; color <= CellPicture::colors; ++color) {
      play("color" + std::to_string(color));
      for (int column = 1; column <= 48; ++column) {
        for (int row = 1; row <= 30; ++row) {
          const bool isLeft = board()["stage"].toInt() == picture &&
                              wanted[{column, row}] == color &&
                              CellPicture::ofMasks(board()["map"])[{column, row}] == 0;
          if (isLeft) tapCell({column, row});
        }
      }
    }
  }
};

TEST_F(PaintingTest, APictureIsPaintedToItsEndAndOpensItsChest) {
  walkTo("fourth_anni_paint");
  tapCell({1, 1});
  EXPECT_EQ(text("toast/message"), tr("FOURTH_ANNI_PAINT_TIP1"));
  paintWhole(1);
  EXPECT_EQ(board()["stage"].toInt(), 2);
  EXPECT_EQ(text("toast/message"), tr("FOURTH_ANNI_PAINT_TIP2"));
  const int64_t crystals = selfPlayer().crystal;
  play("btn_gift, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 25);
  EXPECT_TRUE(isShown("gift_open"));
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_AWARD, {{"award_id", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_AWARD, {{"award_id", 2}}), 0);
  play("wait 3, pages[3]");
  tapCell({20, 10});
  EXPECT_EQ(text("toast/message"), tr("FOURTH_ANNI_PAINT_TXT23"));
}

// A cell is narrower than a fingertip.
TEST_F(PaintingTest, AFingerThatRollsAsItLiftsPaintsWhereItCameDown) {
  walkTo("fourth_anni_paint");
  const CellPicture wanted = tables::fourthAnniPaintingTable->picture(1);
  Cell cell{1, 1};
  while (wanted[cell] == 0)
    cell = cell.row < 30 ? Cell{cell.column, cell.row + 1} : Cell{cell.column + 1, 1};
  play("color" + std::to_string(wanted[cell]));
  const Point middle = placeOf(cell);
  for (const float way : {40.f, 9.f}) {
    EXPECT_EQ(CellPicture::ofMasks(board()["map"])[cell], 0);
    input().touchBegan(1, middle);
    input().touchEnded(1, middle - Point{way, 0});
    play("wait 1");
  }
  EXPECT_EQ(CellPicture::ofMasks(board()["map"])[cell], 1);
}

TEST_F(PaintingTest, PaintedCellsAreKeptWhenTheReplyIsLost) {
  walkTo("fourth_anni_paint");
  play("lose_reply FOURTH_ANNI_PAINT_BLOCKS, color1");
  const CellPicture wanted = tables::fourthAnniPaintingTable->picture(1);
  for (int cell = 0; cell < 48 * 30; ++cell) {
    const Cell place{cell / 30 + 1, cell % 30 + 1};
    if (wanted[place] != 1) continue;
    tapCell(place);
    break;
  }
  play("until common_alert, common_alert/left, wait 1");
  EXPECT_GT(CellPicture::ofMasks(board()["map"]).countPainted(), 0);
  paintWhole(1);
  EXPECT_EQ(board()["stage"].toInt(), 2);
}

TEST_F(PaintingTest, AfterTheSixthPictureTheSheetIsThePlayersOwn) {
  play("given painted 6 3");
  walkTo("fourth_anni_paint");
  paintWhole(6);
  EXPECT_EQ(board()["stage"].toInt(), 7);
  play("pages[7]");
  tapCell({5, 7});
  play("color3");
  tapCell({6, 7});
  play("fourth_anni_paint/close, common_alert/right, wait 1");
  EXPECT_FALSE(isOpen("fourth_anni_paint"));
  const CellPicture kept = CellPicture::ofMap(board()["map"]);
  EXPECT_EQ(kept.countPainted(), 2);
  EXPECT_EQ(kept[(Cell{6, 7})], 3);

  // Others see it from now on, and the player's own vote counts too.
  play("paint_btn, btn_vote, btn_add, btn_add, btn_sure, common_alert/right, wait 1");
  EXPECT_EQ(text("fourth_anni_paint/vote_num"), "2");
  play("fourth_anni_paint/close, go_home, sleep 1d, wait 1");
  walkTo("fourth_anni_paint");
  const int votes = Value(text("vote_num")).toInt();
  EXPECT_GT(votes, 15);

  // Hiding the picture now and then doesn't make voters come sooner.
  for (int i = 0; i < 8; ++i) play("btn_hide, btn_hide, sleep 15m, wait 1");
  play("fourth_anni_paint/close, paint_btn");
  EXPECT_LE(Value(text("fourth_anni_paint/vote_num")).toInt(), votes + 3);
}

TEST_F(PaintingTest, TheServerTakesOnlyWhatTheBoardCouldSend) {
  walkTo("fourth_anni_paint");
  const auto blocks = [](std::initializer_list<Value> cells) {
    return Value{{"block_ids", Value::list(cells)}};
  };
  const Value red{{"i", 16}, {"j", 14}};
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_BLOCKS, blocks({red, red})), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_BLOCKS, blocks({{{"i", 1}, {"j", 1}}})), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_BLOCKS, blocks({{{"i", 99}, {"j", -4}}})), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_SAVE, {{"map", CellPicture().asMap()}}), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_VOTE, {{"voted_player", 5}, {"vote_num", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_PAINT_VISIT, {{"visited_player", 341'000}}), 0);
}

}  // namespace
}  // namespace vyn
