#include "game/events/anniversaries/fourth/gold/gold_level.h"

#include <map>

namespace vyn {
namespace {

// The field. Things may stick out of it by the margin, and the hook looks for them there.
constexpr int width = 1280, top = 720, margin = 100;

// The rows of goldCatchItem that make up each kind. A long shape is spread over several.
const std::vector<int>& rowsOf(int kind) {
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
    const auto& cell = tables::activityAnni4thGoldMap->level(slot, layout);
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
}

GoldLevel GoldLevel::ofAllThings() {
  GoldLevel level;
  for (int slot = 0; slot < ActivityAnni4thGoldMapTable::slots; ++slot) {
    const int row = slot / 10, column = slot % 10;
    level.place(slot + 1, row + 1,
                {static_cast<float>(70 + 115 * column), static_cast<float>(500 - 62 * row)});
  }
  return level;
}

// Where two things overlap, the pixel belongs to the later one.
int GoldLevel::at(int x, int y) const {
  if (x < -margin || x > width + margin || y < -margin || y > top) return -1;
  for (size_t number = placed_.size(); number > 0; --number) {
    const Item& item = placed_[number - 1];
    const int right = x - static_cast<int>(item.place.x), up = y - static_cast<int>(item.place.y);
    if (shapes_[static_cast<size_t>(item.kind)].has(right, up)) return static_cast<int>(number);
  }
  return x >= 0 && x < width && y >= 0 ? 0 : -1;
}

int GoldLevel::kindOfSlot(int slot) {
  for (int kind = GoldKind::last; kind > 0; --kind) {
    const std::vector<int>& slots = tables::activityAnni4thGoldItem->sequence(kind);
    if (slots.size() >= 2 && slot >= slots[0] && slot <= slots[1]) return kind;
  }
  return 0;
}

void GoldLevel::place(int slot, int kind, engine::Point place) {
  items_.push_back({.slot = slot, .kind = kind, .place = place});
  placed_.push_back(items_.back());
  Shape& shape = shapes_[static_cast<size_t>(kind)];
  if (!shape.isEmpty()) return;
  for (int row : rowsOf(kind)) {
    const std::vector<int>& offsets = tables::goldCatchItem->pos(row);
    for (size_t i = 0; i + 1 < offsets.size(); i += 2) shape.add(offsets[i], offsets[i + 1]);
  }
}

void GoldLevel::Shape::add(int right, int up) {
  if (isNear(right, up)) pixels_.set(bitOf(right, up));
}

}  // namespace vyn
