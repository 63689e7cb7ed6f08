#include "base/tables/item.h"

#include <set>

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "names/ConsumeItemType.h"
#include "names/ItemType.h"

namespace vyn {

ItemTable::ItemTable() {
  parse("item");
  refuseRepeats("item id is duplicated %s");
  for (int id : ids()) {
    if (!attrIds(id).empty()) readAttributes(id);
    for (int material : std::set<int>(compose(id).begin(), compose(id).end())) {
      if (material > 0) madeFrom_[material].push_back(id);
    }
  }
  findPetDrinks();
}

void ItemTable::readAttributes(int id) {
  const std::vector<int>& keys = attrIds(id);
  if (battleValues_(id).size() < keys.size() || attrValues(id).size() < keys.size()) {
    throw Error("item attr id does not match attr " + std::to_string(id));
  }
  AllAttributes& all = attributes_[id];
  for (size_t i = 0; i < keys.size(); ++i) {
    all.values[keys[i]] = attrValues(id)[i];
    all.inBattle[keys[i]] = battleValues_(id)[i];
  }
  for (int level = 1; level <= fumoValues.count() && !fumoValues(id, level).empty(); ++level) {
    const std::vector<double>& values = fumoValues(id, level);
    Attributes added, sum;
    for (size_t i = 0; i < keys.size() && i < values.size(); ++i) {
      added[keys[i]] = values[i];
      // An attribute that the level before didn't have begins at 0.
      sum[keys[i]] = values[i] + (level > 1 ? all.enchantingUpTo.back()[keys[i]] : 0);
    }
    all.enchanting.push_back(std::move(added));
    all.enchantingUpTo.push_back(std::move(sum));
  }
}

void ItemTable::findPetDrinks() {
  std::vector<int> againstFatigue, forExperience;
  for (int id : ids()) {
    if (subType(id) != ConsumeItemType::PET_DRINK_ITEM) continue;
    (fatigue(id) > 0 ? againstFatigue : forExperience).push_back(id);
  }
  std::ranges::stable_sort(againstFatigue, {}, [this](int id) { return fatigue(id); });
  std::ranges::stable_sort(forExperience, {}, [this](int id) { return exp(id); });
  petDrinks_ = std::move(againstFatigue);
  petDrinks_.insert(petDrinks_.end(), forExperience.begin(), forExperience.end());
}

bool ItemTable::liesInBag(int id) const {
  const int kind = type(id);
  return kind != ItemType::AVATAR && kind != ItemType::AVATAR_FRAME && kind != ItemType::ESSENCE &&
         kind != ItemType::HUNQI;
}

int64_t ItemTable::room(int id, int64_t held) const {
  const bool isLimited = has(id) && stack(id) > 0;  // money and heroes aren't items
  return isLimited ? std::max<int64_t>(stack(id) - held, 0) : INT64_MAX;
}

std::vector<int> ItemTable::hero(int id) const {
  std::vector<int> wearers;
  std::ranges::copy_if(
      tables::hero->getOriginHeroIds(), std::back_inserter(wearers), [&](int hero) {
        return std::ranges::any_of(tables::hero->equipList(hero), [&](const auto& ofColor) {
          return isInTable(ofColor.second, id);
        });
      });
  return wearers;
}

std::vector<int> ItemTable::chooseGift(int id) const {
  if (giftsCell_(id) == "0") return {};
  return chooseGift_(id);
}

}  // namespace vyn
