#include "game/campus/dormitory/room/panel_mask.h"

#include "names/DormItemState.h"

namespace vyn {
namespace {

// Whether the top of the piece carries things at one of its own cells.
bool carriesAt(const FurnitureAttrs& piece, int i, int j) {
  const DormFurnitureItemTable& table = *tables::dormFurnitureItem;
  if (table.isPileLimit(piece.item_id) != 1) return true;
  if (piece.is_flipped) std::swap(i, j);
  const std::vector<int>& start = table.pileLimitCoordinateStart(piece.item_id);
  const std::vector<int>& end = table.pileLimitCoordinateEnd(piece.item_id);
  return i >= nth(start, 1) && i < nth(end, 1) && j >= nth(start, 2) && j < nth(end, 2);
}

FurnitureKey keyOnTopOf(const FurnitureKey& parent, FurnitureAttrs piece) {
  const RoomCell origin = cellOnPanel(parent);
  const int height = resolveKey(parent).size().height;
  piece.coord = piece.cell() + RoomCell{-origin.x - height, -origin.y - height};
  piece.parent_key = parent;
  return getKeyByAttrs(piece);
}

}  // namespace

PanelMask::PanelMask(RoomCell size, const std::vector<FurniturePile>& piles) : size_(size) {
  for (const FurniturePile& pile : piles) write(pile, pile.attrs.cell(), 0);
}

// A piece comes before its load, which takes the places that its top has offered.
void PanelMask::write(const FurniturePile& pile, RoomCell origin, int depth) {
  const FurnitureAttrs& piece = pile.attrs;
  const AreaSize size = piece.size();
  const Entry key = pile.key();
  const int layer = piece.rank() >= GROUND_LAYER ? GROUND_LAYER + depth : piece.rank();
  const bool carries =
      tables::dormFurnitureItem->canBePile(piece.item_id) == 1 && layer >= GROUND_LAYER;
  const RoomCell lift{size.height, size.height};
  for (int i = 0; i < size.length; ++i) {
    for (int j = 0; j < size.width; ++j) {
      const RoomCell cell = origin + RoomCell{i, j};
      // Marks the way to a top that is seen beyond the panel, along which things can be dragged.
      for (int k = 1; carries && k <= size.height; ++k) {
        const RoomCell behind = cell + RoomCell{k, k};
        if (behind.x >= size_.x || behind.y >= size_.y) set(behind, GROUND_LAYER, blocked);
      }
      set(cell, layer, layer <= GROUND_LAYER ? key : Entry());
      if (carries && carriesAt(piece, i, j)) set(cell + lift, layer + 1, key);
    }
  }
  for (const FurniturePile& carried : pile.load) {
    write(carried, origin + lift + carried.attrs.cell(), depth + 1);
  }
}

void PanelMask::set(RoomCell cell, int layer, const Entry& entry) {
  if (layer >= 0 && layer <= TOP_LAYER) cells_[cell][static_cast<size_t>(layer)] = entry;
}

const PanelMask::Entry& PanelMask::at(RoomCell cell, int layer) const {
  return layersOf(cell)[static_cast<size_t>(std::clamp(layer, 0, TOP_LAYER))];
}

bool PanelMask::isInside(RoomCell cell) const {
  return cell.x >= 0 && cell.y >= 0 && cell.x < size_.x && cell.y < size_.y;
}

bool PanelMask::isCanAddItem(int item, RoomCell cell) const {
  const FurnitureAttrs piece{item};
  const AreaSize size = piece.size();
  const int layer = std::min(piece.rank(), GROUND_LAYER);
  for (int i = 0; i < size.length; ++i) {
    for (int j = 0; j < size.width; ++j) {
      if (!at(cell + RoomCell{i, j}, layer).empty()) return false;
    }
  }
  return true;
}

std::vector<RoomCell> PanelMask::getFreeGrid() const {
  std::vector<RoomCell> free;
  for (int x = 0; x < size_.x; ++x) {
    for (int y = 0; y < size_.y; ++y) {
      if (!isTaken({x, y})) free.push_back({x, y});
    }
  }
  return free;
}

PanelMask::Trial PanelMask::getItemMask(const FurnitureAttrs& piece) const {
  const AreaSize size = piece.size();
  const RoomCell origin = piece.cell();
  const int rank = piece.rank();
  const int lowest = std::min(rank, GROUND_LAYER),
            highest = rank >= GROUND_LAYER ? TOP_LAYER : rank;
  Trial trial{std::vector<Entry>(static_cast<size_t>(std::max(size.length * size.width, 0))), {}};
  for (int layer = lowest; layer <= highest; ++layer) {
    const Entry& first = at(origin, layer);
    bool fits = layer <= GROUND_LAYER ? layer > 0 : !first.empty();
    for (size_t index = 0; index < trial.cells.size(); ++index) {
      const int number = static_cast<int>(index);
      const RoomCell cell = origin + RoomCell{number % size.length, number / size.length};
      const Entry& entry = at(cell, layer);
      if (layer <= GROUND_LAYER) {
        if (entry.empty() && isInside(cell)) continue;
        trial.cells[index] = blocked;
        fits = false;
      } else {
        const bool rests = !entry.empty() && resolveKey(entry).rank() < rank;
        if (rests) trial.cells[index] = entry;
        fits = fits && rests && entry == first;
      }
    }
    if (!fits) continue;
    trial.addKey = layer > GROUND_LAYER ? keyOnTopOf(first, piece)
                                        : getKeyByAttrs({piece.item_id, origin, piece.is_flipped});
  }
  return trial;
}

std::vector<int> PanelMask::Trial::states() const {
  auto rests = [](const Entry& entry) { return !entry.empty() && entry != blocked; };
  const bool straddles = std::ranges::all_of(cells, rests) &&
                         std::ranges::adjacent_find(cells, std::not_equal_to()) != cells.end();
  std::vector<int> states;
  for (const Entry& entry : cells) {
    states.push_back(straddles || entry == blocked ? DormItemState::Warmming
                     : entry.empty()               ? DormItemState::OnGround
                                                   : DormItemState::OnItem);
  }
  return states;
}

RoomCoord PanelMask::correctCoordByPanel(const FurnitureAttrs& piece, RoomCoord wanted) const {
  const AreaSize size = piece.size();
  const RoomCoord last(size_.x - size.length, size_.y - size.width), now = piece.coord;
  auto isBeyond = [last](RoomCoord coord) { return coord.x > last.x || coord.y > last.y; };
  auto isOverPiece = [this](RoomCoord coord) { return isTaken(getStandardCoord(coord)); };
  if (piece.rank() > GROUND_LAYER) {
    if (isOverPiece(wanted)) return wanted;
    if (isBeyond(wanted)) {
      if (isOverPiece({now.x, wanted.y})) return {now.x, wanted.y};
      if (isOverPiece({wanted.x, now.y})) return {wanted.x, now.y};
      if (isBeyond(now)) return now;
    }
  }
  return {std::max(std::min(wanted.x, last.x), 0.0), std::max(std::min(wanted.y, last.y), 0.0)};
}

}  // namespace vyn
