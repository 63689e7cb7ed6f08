#include "game/events/anniversaries/fourth/gold/gold_level.h"

#include <array>
#include <cmath>
#include <map>

#include "game/events/anniversaries/fourth/gold/gold_tables.h"

namespace vyn {
namespace {

// The map reaches beyond the field, where things stick out and the hook looks for them.
constexpr int mapLeft = -100, mapRight = 1380, mapBottom = -100, mapTop = 720;
constexpr int fieldColumns = 1280;
constexpr int columns = mapRight - mapLeft + 1, rows = mapTop - mapBottom + 1;

bool isOnMap(int x, int y) {
  return x >= mapLeft && x <= mapRight && y >= mapBottom && y <= mapTop;
}
size_t cellOf(int x, int y) { return static_cast<size_t>((y - mapBottom) * columns + x - mapLeft); }

// The rows of goldCatchItem that make up each kind. A long shape is spread over several.
const std::vector<int>& shapeOf(int kind) {
  static const std::array<std::vector<int>, GoldKind::last + 1> shapes{
      {{}, {1, 2, 3}, {7, 8}, {11}, {4, 5, 6}, {9, 10}, {12}, {14}, {13}}};
  return shapes[static_cast<size_t>(kind)];
}

engine::Point pairOf(const std::vector<int>& numbers, size_t pair) {
  return {static_cast<float>(numbers[2 * pair]), static_cast<float>(numbers[2 * pair + 1])};
}

size_t drawPair(const std::vector<int>& numbers, engine::Dice& dice) {
  return static_cast<size_t>(dice.whole(0, static_cast<int>(numbers.size() / 2) - 1));
}

}  // namespace

GoldLevel::GoldLevel(int layout, engine::Dice& dice) {
  std::map<int, std::vector<int>> pools;  // by group
  for (int slot = 1; slot <= ActivityAnni4thGoldMapTable::slots; ++slot) {
    const std::vector<int>& cell = tables::activityAnni4thGoldMap->level(slot, layout);
    const int kind = kindOfSlot(slot);
    if (cell.size() < 2 || kind == 0) continue;
    if (cell[0] > 0) {
      place(slot, kind, pairOf(cell, drawPair(cell, dice)));
      continue;
    }
    std::vector<int>& pool = pools[std::abs(cell[1])];
    if (pool.size() < 2) pool.assign(cell.begin() + 2, cell.end());
    if (pool.size() < 2) continue;
    const size_t pair = drawPair(pool, dice);
    place(slot, kind, pairOf(pool, pair));
    const auto drawn = pool.begin() + static_cast<std::ptrdiff_t>(2 * pair);
    pool.erase(drawn, drawn + 2);
  }
  fillShapes();
}

GoldLevel GoldLevel::ofAllThings() {
  GoldLevel level;
  for (int slot = 0; slot < ActivityAnni4thGoldMapTable::slots; ++slot) {
    const int row = slot / 10, column = slot % 10;
    level.place(slot + 1, row + 1,
                {static_cast<float>(70 + 115 * column), static_cast<float>(500 - 62 * row)});
  }
  level.fillShapes();
  return level;
}

int GoldLevel::at(int x, int y) const { return isOnMap(x, y) ? map_[cellOf(x, y)] : -1; }

int GoldLevel::kindOfSlot(int slot) {
  for (int kind = GoldKind::last; kind > 0; --kind) {
    const std::vector<int>& slots = tables::activityAnni4thGoldItem->sequence(kind);
    if (slots.size() >= 2 && slot >= slots[0] && slot <= slots[1]) return kind;
  }
  return 0;
}

void GoldLevel::place(int slot, int kind, engine::Point place) {
  items_.push_back({.slot = slot, .kind = kind, .place = place});
}

// Where two shapes meet, the later thing has the pixel.
void GoldLevel::fillShapes() {
  map_.assign(static_cast<size_t>(columns) * rows, -1);
  for (int y = 0; y <= mapTop; ++y) {
    std::fill_n(map_.begin() + static_cast<std::ptrdiff_t>(cellOf(0, y)), fieldColumns, int8_t{0});
  }
  int8_t number = 0;
  for (const Item& item : items_) {
    ++number;
    for (int row : shapeOf(item.kind)) {
      const std::vector<int>& offsets = tables::goldCatchItem->pos(row);
      for (size_t i = 0; i + 1 < offsets.size(); i += 2) {
        const int x = static_cast<int>(std::ceil(item.place.x + static_cast<float>(offsets[i])));
        const int y =
            static_cast<int>(std::ceil(item.place.y + static_cast<float>(offsets[i + 1])));
        if (isOnMap(x, y)) map_[cellOf(x, y)] = number;
      }
    }
  }
}

}  // namespace vyn
