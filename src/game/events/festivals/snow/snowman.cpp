#include "game/events/festivals/snow/snowman.h"

#include <algorithm>
#include <numeric>

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/state/hero/standards/hero_standard.h"

namespace vyn::snowman {

Ref<ActivityHero> of(const Value& details) {
  const Value& record = details["snowman_info"];
  if (record.empty()) return {};
  Ref<ActivityHero> snowman = ActivityHero::from(record);
  const int effect = details["base_info"]["effect_id"].toInt();
  snowman->setEffectBuffID(tables::activitySnowEffect->buff(effect));
  return snowman;
}

Value sideOf(const Value& rival) {
  return {{"base_info", {{"effect_id", rival["effect_id"]}}},
          {"snowman_info", rival["snowman_info"]}};
}

int colorAt(int level) {
  const auto isReached = [level](int needed) { return needed <= level; };
  const auto reached = std::ranges::count_if(tables::hero->colorLev(tableID), isReached);
  return std::max(static_cast<int>(reached), 1);
}

int roomFor(const ActivityHero& snowman, int position) {
  const double max = nth(tables::hero->maxAttrPoint(snowman.getTableID()), position);
  return std::max(static_cast<int>(max) - nth(snowman.promoteAttrs(), position), 0);
}

int64_t progressOf(const Value& details, int effect) {
  const Value& snowman = details["snowman_info"];
  switch (tables::activitySnowEffect->reqType(effect)) {
    case ActivitySnowEffectTable::Level:
      return snowman["lev"].integer();
    case ActivitySnowEffectTable::Color:
      return snowman["color"].integer();
    case ActivitySnowEffectTable::FightsWon:
      return details["arena_info"]["wins"].integer();
    case ActivitySnowEffectTable::GachaTurns:
      return details["gacha"]["turns"].integer();
    case ActivitySnowEffectTable::AttrPoints: {
      const std::vector<int> points = snowman["promote_attrs"].integers();
      return std::accumulate(points.begin(), points.end(), 0);
    }
    default:
      return 0;
  }
}

void formatNewHeros(const std::vector<Ref<Hero>>& heroes, int level, int color) {
  const HeroStandard inWinter{.rows = {{nullptr, {level, level, level, level, 0, 0}, {}}},
                              .level = level,
                              .color = color,
                              .first = HeroStandard::Never,
                              .second = HeroStandard::Never,
                              .enchanting = HeroStandard::None,
                              .includesSkillExtra = true};
  for (const Ref<Hero>& hero : heroes) {
    hero->setSkinInfo(0);
    hero->setInscriptItems({});
    inWinter.apply(*hero);
  }
}

int coin() { return tables::misc->getValue("snowman_gacha_coin").toInt(); }

bool isGlobe(int itemID) {
  const SnowGlobeSetTable& sets = *tables::snowGlobeSet;
  return std::ranges::any_of(sets.ids(),
                             [&](int set) { return isInTable(sets.globes(set), itemID); });
}

PrizePool globes(bool areOnlyRare) {
  constexpr double shares[] = {0, 20, 8, 3};  // by rarity
  const SnowGachaCollectionTable& table = *tables::snowGachaCollection;
  PrizePool pool;
  for (int row : table.ids()) {
    const int rarity = std::clamp(table.rarity(row), 0, 3);
    if (!areOnlyRare || rarity > 1) pool.prizes.push_back({.id = row, .weight = shares[rarity]});
  }
  return pool;
}

}  // namespace vyn::snowman
