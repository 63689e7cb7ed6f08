#include "game/state/backpack/inscription_tables.h"

#include "base/data/lists.h"
#include "base/look_up.h"

namespace vyn {

const std::string& inscriptionMoney(int material) {
  static const std::map<int, std::string> names{
      {19, "degree_cer"}, {20, "graduate_cer"}, {21, "patent_cer"}};
  return lookUp(names, material);
}

std::vector<int> InscriptionTable::getItemIDsBaseOnTypeAndLevel(int kind, int wanted) const {
  std::vector<int> rows = ofType_(kind);
  std::erase_if(rows, [&](int id) { return level(id) != wanted; });
  return rows;
}

int InscriptionTable::getItemPos(std::optional<int> id, std::optional<int> item) const {
  if (id && (pos_(*id) != 0 || !has(*id))) return pos_(*id);
  if (!item) return 0;
  for (int row : slots_.ids()) {
    const std::vector<int>& items = slots_.items(row);
    if (isInTable(items, *item)) return slots_.slot(row);
  }
  return 0;
}

std::vector<int> InscriptionTable::getItemsByPosAndLevel(int pos, int wanted) const {
  std::vector<int> items;
  for (int id : ids()) {
    const bool hasLevel = pos_(id) == 0 ? wanted >= suitLevel : level(id) == wanted;
    if (!hasLevel) continue;
    for (int item : itemID(id)) {
      if (getItemPos(id, item) == pos) items.push_back(item);
    }
  }
  return items;
}

InscriptionSuitTable::InscriptionSuitTable() {
  parse("inscription_suit");
  for (int id : ids()) {
    if (attr_num(id).size() < attr(id).size()) {
      throw Error("item attr id does not match attr " + std::to_string(id));
    }
    for (size_t i = 0; i < attr(id).size(); ++i) attrs_[id][attr(id)[i]] = attr_num(id)[i];
  }
}

}  // namespace vyn
