#include "game/state/backpack/scroll.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "game/state/hero/hero.h"
#include "names/ScrollCostType.h"

namespace vyn {

int ScrollTable::initialStar(int hero) { return tables::hero->initialStar(hero); }

int ScrollTable::piece(int hero) {
  return tables::hero->has(hero) ? TotalStarSuipian[initialStar(hero)] : 0;
}

Scroll::Scroll(const Value& record)
    : scrollID_(record["scroll_id"].toInt()),
      heroID_(record["hero_id"].toInt()),
      num_(record["num"].integer()) {}

const std::string& Scroll::getIcon() const {
  if (heroID_ == 0) return tables::scroll->icon(scrollID_);
  Ref<Hero> hero = make<Hero>();
  hero->initUnCollected(heroID_);
  return hero->getAvatar();
}

std::pair<int, int> Scroll::price() const {
  const ScrollTable& table = *tables::scroll;
  if (table.social(scrollID_) > 0) return {ScrollCostType::SOCIAL, table.social(scrollID_)};
  if (table.crystal(scrollID_) > 0) return {ScrollCostType::CRYSTAL, table.crystal(scrollID_)};
  if (table.mana(scrollID_) >= 0) return {ScrollCostType::MANA, table.mana(scrollID_)};
  return {ScrollCostType::UNKNOWN, 0};
}

}  // namespace vyn
