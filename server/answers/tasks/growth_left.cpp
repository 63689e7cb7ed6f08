#include "server/answers/tasks/growth_left.h"

#include <map>

#include "base/names/constants.h"
#include "game/campus/courses/course_rules.h"
#include "game/state/backpack/item.h"
#include "game/state/player/player_table.h"
#include "names/FavorState.h"
#include "names/SKILL_INDEX.h"
#include "server/deeds.h"
#include "server/growth.h"

namespace server {
namespace {

int levelsToTrain(const Value& player, const Value& record) {
  const Ref<Hero> hero = Hero::from(record);
  const int highest = vyn::tables::player->heroMaxLev(player["max_lev"].integer());
  const int max = highest + hero->getBookShelfSkillLevel();
  int left = 0;
  for (int slot = 1; slot <= vyn::SKILL_INDEX::TotalNum; ++slot) {
    const int level = hero->getSkillLevel(slot);
    if (level > 0 && hero->getSkillId(slot) != 0) left += std::max(max - level, 0);
  }
  return left;
}

// Also of gear that isn't worn yet.
int piecesToEnchant(const Value& player, const Value& record) {
  const Ref<Hero> hero = Hero::from(record);
  if (hero->hasSuperRules()) return 0;
  if (hero->getColor() < player["max_color"].toInt()) return vyn::MAX_ITEM_NUM;
  int left = 0;
  for (int slot = 1; slot <= vyn::MAX_ITEM_NUM; ++slot) {
    const Ref<vyn::Item> item = hero->getEquipByIndex(slot);
    left += !item->isCollected() || item->getMoneng() < item->getTotalFumo();
  }
  return left;
}

int presentsToGet(const Value&, const Value& record) { return canGainFavor(record); }

int coursesToStudy(const Value&, const Value& record) {
  const Ref<Hero> hero = Hero::from(record);
  return hero->canApplyCourse() + std::ranges::count_if(hero->getCoursesInfo(), [](auto& course) {
           return !isLearned(course.second);
         });
}

}  // namespace

bool isLeftToDo(const Value& player, std::string_view deed, int times) {
  using Left = int (*)(const Value& player, const Value& hero);
  static const std::map<std::string_view, Left> endings{{deed::skillRaised, levelsToTrain},
                                                        {deed::gearEnchanted, piecesToEnchant},
                                                        {deed::presentGiven, presentsToGet},
                                                        {deed::courseStudied, coursesToStudy}};
  const auto ending = endings.find(deed);
  if (ending == endings.end()) return true;
  int left = 0;
  for (const Value& hero : player["heros"]) left += ending->second(player, hero);
  return left >= times || player["heros"].empty();  // nobody has come yet
}

bool canGainFavor(const Value& hero) {
  return Hero::from(hero)->getFavorState() == vyn::FavorState::NOT_FULL;
}

}  // namespace server
