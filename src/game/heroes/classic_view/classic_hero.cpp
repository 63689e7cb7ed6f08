#include "game/heroes/classic_view/classic_hero.h"

#include "base/assets/asset_loader.h"
#include "base/names/constants.h"
#include "base/node_limits.h"
#include "base/pictures/hero_signs.h"
#include "base/pictures/placing.h"
#include "base/tables/attr.h"
#include "base/tables/skill.h"
#include "base/tables/translation.h"
#include "base/text/localizer.h"
#include "game/heroes/classic_view/classic_tables.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/state/hero/hero.h"
#include "game/state/player/player_table.h"
#include "names/SkillType.h"

namespace vyn {
namespace {

template <class Read>
std::vector<int> ofSkillSlots(const Hero& hero, Read read) {
  constexpr int slots = 4;
  std::vector<int> values;
  for (int slot = 1; slot <= slots; ++slot) {
    const int skill = hero.getSkillId(slot), held = hero.getSkillLevel(slot);
    values.push_back(skill > 0 && held > 0 ? read(skill, held - SKILL_EXTRA[slot]) : 0);
  }
  return values;
}

}  // namespace

std::vector<int> getSkillIDs(const Hero& hero) {
  return ofSkillSlots(hero, [](int skill, int) { return skill; });
}

std::vector<int> getSkillLevels(const Hero& hero) {
  return ofSkillSlots(hero, [](int, int level) { return level; });
}

bool isPassiveSkill(int skill) { return tables::skill->skillType(skill) == SkillType::BUFF_SELF; }

std::string skillTextWithCooldown(const Hero& hero, int slot) {
  const int cd = tables::skillNote->cd(hero.getSkillId(slot));
  return skillText(hero, slot) + (cd > 1 ? "\n" + tr("CD_TIME", cd) : "");
}

int getMaxLevel() { return tables::player->heroMaxLev(static_cast<int>(tables::player->size())); }

// Most heroes have no other type than their main attribute.
std::string heroKindName(const Hero& hero) {
  const std::string name = heroTypeName(hero.getHeroType());
  return name.empty() ? tables::attr->name(hero.getHeroType()) : name;
}

void fillWithPicture(Node& container, const std::string& path) {
  container.removeAllChildren();
  if (const Ref<Sprite> picture = loadSprite(path)) displaySpriteOnContainer(picture, container);
}

void showOverlappingStars(Node& container, const Hero& hero) {
  container.removeAllChildren();
  float x = 0;
  for (int star = 0; star < decorationCount(hero.getStar()); ++star) {
    x += addPicture(container, heroStarMiddleIconName(hero.getHeroRarity()), {0, 0}, {x, 0})
             .contentSize()
             .width /
         2;
  }
}

}  // namespace vyn
