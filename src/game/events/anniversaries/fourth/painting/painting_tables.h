#pragma once

#include <deque>

#include "base/data/bands.h"
#include "base/data/config_table.h"
#include "base/tables/misc.h"
#include "game/events/anniversaries/fourth/painting/cell_picture.h"

namespace vyn {

// The six pictures, drawn by tools/art/painting_board.py.
class FourthAnniPaintingTable {
 public:
  static constexpr int pictures = 6;
  FourthAnniPaintingTable();

  // A row is a column of the picture.
  const std::vector<int>& getIdsByMapId(int picture) const { return sheet(picture).ids(); }
  const std::vector<int>& getData(int picture, int id) const { return sheet(picture).content(id); }
  CellPicture picture(int number) const;

 private:
  struct Sheet : ConfigTable {
    Column<std::vector<int>> content{this, "content"};
    explicit Sheet(int picture) { parse("activity_anni_4th_painting" + std::to_string(picture)); }
  };
  const Sheet& sheet(int picture) const { return sheets_.at(static_cast<size_t>(picture - 1)); }
  std::deque<Sheet> sheets_;
};

// What a finished picture brings.
struct FourthAnniPaintingGiftTable : ConfigTable {
  Column<int> getGift{this, "gift"};
  FourthAnniPaintingGiftTable() { parse("activity_anni_4th_painting_gift"); }
};

// The final prizes for the votes that the player's own drawing got, by rank.
struct FourthAnniPaintingRankTable : ConfigTable {
  Column<int> last{this, "range"};
  Column<int> gift{this, "gift"};
  Bands bands{&last};
  FourthAnniPaintingRankTable() { parse("activity_anni_4th_painting_rank"); }
};

struct PaintingMisc : MiscRows {
  PaintingMisc() : MiscRows(*tables::misc) {}
  // The items that colours 1 to 6 take.
  std::array<int, CellPicture::colors> paints{
      integer("activity_anni_4th_red"),   integer("activity_anni_4th_blue"),
      integer("activity_anni_4th_green"), integer("activity_anni_4th_yellow"),
      integer("activity_anni_4th_white"), integer("activity_anni_4th_black")};
  int paintOf(int color) const { return paints.at(static_cast<size_t>(color - 1)); }
  int voteTicket = integer("activity_anni_4th_vote_ticket");
};

TABLE(FourthAnniPaintingTable, fourthAnniPaintingTable)
TABLE(FourthAnniPaintingGiftTable, fourthAnniPaintingGiftTable)
TABLE(FourthAnniPaintingRankTable, fourthAnniPaintingRankTable)
TABLE(PaintingMisc, paintingMisc)

// What painting these cells changes on the board ({stage, map}). The last cell begins the next
// picture, or after all of them the player's own drawing.
void paintCells(Value& board, const std::vector<CellPicture::Cell>& cells);

}  // namespace vyn
