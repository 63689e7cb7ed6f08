#include "game/events/festivals/sakura/kitchen/kitchen_tables.h"

#include "base/data/lists.h"
#include "engine/core/random.h"

namespace vyn {

int CookTable::canCompose(const std::vector<int>& selected) const {
  const auto isThere = [&selected](int item) { return isInTable(selected, item); };
  for (int dish : ids()) {
    if (!material(dish).empty() && std::ranges::all_of(material(dish), isThere)) return dish;
  }
  return 0;
}

int ActivitySakura2CaseTable::getRandomModel(int id) const {
  const std::vector<int>& models = model(id);
  return models.empty() ? 0 : engine::dice().drawOne(models);
}

int ActivitySakura2CampaignTable::first() const {
  const auto found =
      std::ranges::find_if(ids(), [this](int id) { return lastCampaignId(id) == 0; });
  return found == ids().end() ? 0 : *found;
}

int ActivitySakura2MonsterTable::getColorByLevel(int lev) const {
  const int colors = static_cast<int>(ids().size());
  for (int color = 1; color <= colors; ++color) {
    if (level(color) >= lev) return color;
  }
  return colors;
}

}  // namespace vyn
