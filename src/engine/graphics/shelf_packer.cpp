#include "engine/graphics/shelf_packer.h"

#include <algorithm>
#include <iterator>

namespace engine {

ShelfPacker::ShelfPacker(int width, int height) : width_(width) {
  shelves_.push_back({0, height, {{0, width}}, true});
}

std::map<int, int>::iterator ShelfPacker::gapFor(Shelf& shelf, int width) {
  return std::ranges::find_if(shelf.gaps, [&](auto& gap) { return gap.second >= width; });
}

ShelfPacker::Shelf* ShelfPacker::shelfFor(int width, int height) {
  // The lowest that is high enough. A used one that wastes more than a quarter comes last.
  auto cost = [&](const Shelf& shelf) {
    if (shelf.unused) return height / 4;
    int waste = shelf.height - height;
    return waste <= height / 4 ? waste : shelf.height + height;
  };
  Shelf* best = nullptr;
  for (Shelf& shelf : shelves_) {
    bool fits = shelf.height >= height && gapFor(shelf, width) != shelf.gaps.end();
    if (fits && (!best || cost(shelf) < cost(*best))) best = &shelf;
  }
  return best;
}

std::optional<ShelfPacker::Spot> ShelfPacker::take(int width, int height) {
  Shelf* shelf = shelfFor(width, height);
  if (!shelf) return std::nullopt;
  if (shelf->unused) {
    shelf->unused = false;
    Shelf below{shelf->y + height, shelf->height - height, {{0, width_}}, true};
    shelf->height = height;
    if (below.height > 0) {
      auto place = shelves_.begin() + (shelf - shelves_.data());
      shelf = &*std::prev(shelves_.insert(std::next(place), std::move(below)));
    }
  }
  auto gap = gapFor(*shelf, width);
  auto [x, room] = *gap;
  shelf->gaps.erase(gap);
  if (room > width) shelf->gaps.emplace(x + width, room - width);
  return Spot{x, shelf->y};
}

void ShelfPacker::giveBack(Spot spot, int width) {
  Shelf& shelf = *std::ranges::find(shelves_, spot.y, &Shelf::y);
  auto gap = shelf.gaps.emplace(spot.x, width).first;
  auto next = std::next(gap);
  if (next != shelf.gaps.end() && next->first == gap->first + gap->second) {
    gap->second += next->second;
    shelf.gaps.erase(next);
  }
  if (gap != shelf.gaps.begin()) {
    auto before = std::prev(gap);
    if (before->first + before->second == gap->first) {
      before->second += gap->second;
      shelf.gaps.erase(gap);
    }
  }
  shelf.unused = shelf.gaps.begin()->second == width_;
  if (shelf.unused) joinUnused();
}

void ShelfPacker::joinUnused() {
  for (size_t i = 1; i < shelves_.size();) {
    if (shelves_[i - 1].unused && shelves_[i].unused) {
      shelves_[i - 1].height += shelves_[i].height;
      shelves_.erase(shelves_.begin() + static_cast<std::ptrdiff_t>(i));
    } else {
      ++i;
    }
  }
}

}  // namespace engine
