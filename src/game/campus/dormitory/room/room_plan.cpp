#include "game/campus/dormitory/room/room_plan.h"

#include "base/data/lists.h"

namespace vyn {
using engine::Value;
namespace {

template <class Piles>
auto* findPile(Piles& piles, const FurnitureKey& key) {
  auto* level = &piles;
  decltype(&piles.front()) found = nullptr;
  for (size_t end = 0; end != key.npos; level = &found->load) {
    end = key.find('|', end + 1);
    const auto next = std::ranges::find(*level, key.substr(0, end), &FurniturePile::key);
    if (next == level->end()) return decltype(found){};
    found = &*next;
  }
  return found;
}

// An unknown piece is kept where it stands on a known one, so that it moves along.
bool belongsOn(int panel, const FurnitureKey& key) {
  if (!isPlacedKey(key)) return false;
  const FurnitureAttrs piece = resolveKey(key);
  return tables::dormFurnitureItem->has(piece.item_id) ? piece.panel() == panel : !isRootItem(key);
}

int panelOfKey(const FurnitureKey& key) { return resolveKey(key.substr(0, key.find('|'))).panel(); }

}  // namespace

RoomPlan::RoomPlan(AreaSize houseSize, const Value& record) : geometry_(houseSize) { load(record); }

void RoomPlan::load(const Value& record) {
  for (int panel : dormPanels) {
    const Value& written = record[panel - 1];
    PanelMap unread = parseMap(written);
    Panel& read = panelOf(panel) = {};
    for (const auto& [key, children] : written.fields()) {
      if (isRootItem(key) && belongsOn(panel, key)) {
        read.piles.push_back(readPile(panel, key, unread));
      }
    }
    for (const auto& [key, children] : unread) read.unread.set(key, written[key]);
    initMasks(panel);
  }
}

// The keys say what stands on what. The list of children only gives their order, so one that names
// a stranger or itself does no harm.
FurniturePile RoomPlan::readPile(int panel, const FurnitureKey& key, PanelMap& unread) {
  FurniturePile pile = newPiece(resolveKey(key));
  std::vector<FurnitureKey> children = std::move(unread.extract(key).mapped());
  const std::string prefix = key + "|";
  for (auto other = unread.lower_bound(prefix);
       other != unread.end() && other->first.starts_with(prefix); ++other) {
    children.push_back(other->first);
  }
  for (const FurnitureKey& child : children) {
    if (unread.contains(child) && resolveKey(child).parent_key == key && belongsOn(panel, child)) {
      pile.load.push_back(readPile(panel, child, unread));
    }
  }
  return pile;
}

Value RoomPlan::getFormationRecord() const {
  Value record = Value::list();
  for (const Panel& panel : panels_) {
    PanelMap map;
    for (const FurniturePile& pile : panel.piles) {
      pile.forEach([&](const FurniturePile& piece) {
        std::vector<FurnitureKey>& children = map[piece.key()];
        for (const FurniturePile& carried : piece.load) children.push_back(carried.key());
      });
    }
    for (const auto& [key, children] : panel.unread.fields()) {
      const auto parent = map.find(resolveKey(key).parent_key);
      if (parent != map.end()) parent->second.push_back(key);
    }
    Value written = getFormationMap(map);
    for (const auto& [key, children] : panel.unread.fields()) {
      if (!written.has(key)) written.set(key, children);
    }
    record.add(written);
  }
  return record;
}

const FurniturePile* RoomPlan::find(const FurnitureKey& key) const {
  return findPile(piles(panelOfKey(key)), key);
}

int comfortOf(const FurniturePile& pile) {
  int comfort = 0;
  pile.forEach([&](const FurniturePile& piece) {
    comfort += tables::dormFurnitureItem->comfort(piece.attrs.item_id);
  });
  return comfort;
}

int RoomPlan::getTotalComfort() const {
  int comfort = 0;
  for (const Panel& panel : panels_) {
    for (const FurniturePile& pile : panel.piles) comfort += comfortOf(pile);
  }
  return comfort;
}

std::optional<RoomCell> RoomPlan::getInitCoordinate(int item, bool isFlipped,
                                                    const std::vector<RoomCell>& avoided) const {
  const FurnitureAttrs piece{item, {}, isFlipped};
  const RoomCell last = geometry_.getItemMaxCoord(piece);
  for (RoomCell cell : geometry_.getSearchCoordinateList(piece.panel())) {
    if (cell.x < 0 || cell.y < 0 || cell.x > last.x || cell.y > last.y) continue;
    if (!isInTable(avoided, cell) && mask(piece.panel()).isCanAddItem(item, cell)) return cell;
  }
  return {};
}

bool RoomPlan::addItemTree(int panel, FurniturePile pile) {
  std::vector<FurniturePile>& roots = panelOf(panel).piles;
  const FurnitureKey parentKey = pile.attrs.parent_key;
  FurniturePile* parent = parentKey.empty() ? nullptr : findPile(roots, parentKey);
  if ((!parent && !parentKey.empty()) || findPile(roots, pile.key())) return false;
  pile.replaceParent(parentKey);
  (parent ? parent->load : roots).push_back(std::move(pile));
  initMasks(panel);
  return true;
}

std::optional<FurniturePile> RoomPlan::removeItemTree(const FurnitureKey& key) {
  const int panel = panelOfKey(key);
  std::vector<FurniturePile>& roots = panelOf(panel).piles;
  FurniturePile* found = findPile(roots, key);
  if (!found) return {};
  auto& siblings = isRootItem(key) ? roots : findPile(roots, found->attrs.parent_key)->load;
  FurniturePile pile = std::move(*found);
  siblings.erase(siblings.begin() + (found - siblings.data()));
  initMasks(panel);
  return pile;
}

void RoomPlan::initMasks(int panel) {
  panelOf(panel).mask = PanelMask(geometry_.getPanelSize(panel), piles(panel));
}

}  // namespace vyn
