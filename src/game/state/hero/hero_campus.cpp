#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/state/attributes/course_table.h"
#include "game/state/attributes/favor_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"
#include "names/FavorState.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"
#include "names/mid.h"

// A hero's life outside the fights: favour, courses, its house, and what buildings add.
namespace vyn {

// -- Favour

void Hero::setFavorDegree(int degree) {
  favorDegree = degree;
  if (Ref<Hero> own = selfPlayer().getHeroByID(heroID_)) own->favorDegree = degree;
  dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", tableID_}});
}

int Hero::getFavorState() const {
  if (!tables::hero->isOpenDialog(tableID_)) return FavorState::NOT_OPEN;
  if (isHeroMarried()) return FavorState::MARRIED;
  return favorDegree >= tables::misc->libraryFavorLimit ? FavorState::FULL : FavorState::NOT_FULL;
}

int Hero::getFavorLev() const {
  const int level = tables::libraryAmour->getCurrentId(favorDegree);
  return getFavorState() == FavorState::MARRIED ? level + 1 : level;
}

void Hero::setMarried() {
  isMarried = 1;
  dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", tableID_}});
}

void Hero::setFeedAttrs(const Value& attrs) {
  feedAttrs = attrs;
  if (Ref<Hero> own = selfPlayer().getHeroByID(heroID_)) own->feedAttrs = attrs;
}

VoiceState Hero::getHeroVoiceState() const {
  const std::vector<int> order = {7, 8, 9, 6, 1, 2, 3, 4, 5};
  if (hasSuperRules_) return {order, std::vector<bool>(order.size(), true)};
  if (!isCollected_) {
    return {{1, 7, 8, 9, 6, 2, 3, 4, 5},
            {true, false, false, false, false, false, false, false, false}};
  }
  return {order,
          {true, true, true, true, true, level_ >= 10, getFavorLev() >= 2,
           Color2Quality[color_] >= 4, star_ >= 3}};
}

void Hero::setCollocation(std::optional<int> like, const Done& done) {
  const int mark = like.value_or(1 - isLike);
  Ask(selfPlayer(), mid::HERO_COLLOCATION, {{"is_like", mark}, {"partner_id", heroID_}})
      .onOk([self = Ref<Hero>(this), mark](const Value&) { self->isLike = mark; })
      .then(done);
}

// -- Courses

std::map<int, CourseRecord> Hero::getEqupedCoursesInfo() const {
  std::map<int, CourseRecord> attached = coursesInfo;
  std::erase_if(attached, [](const auto& course) { return course.second.add_skill <= 0; });
  return attached;
}

std::optional<CourseRecord> Hero::getCourseInfo(int courseID) const {
  if (!coursesInfo.contains(courseID)) return {};
  return coursesInfo.at(courseID);
}

std::map<int, int> Hero::getCourseSkills() const {
  std::map<int, int> skills;
  for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
    if (getSkillLevel(slot) > 0 && getSkillId(slot) > 0 &&
        tables::skillLevel->bookOpen(slot) == 1) {
      skills[slot] = getSkillId(slot);
    }
  }
  return skills;
}

bool Hero::canApplyCourse() const { return coursesInfo.size() < getCourseSkills().size(); }

int Hero::getSkillCourseId(int skillID) const {
  for (const auto& [id, course] : coursesInfo) {
    if (course.add_skill > 0 && getSkillId(course.add_skill) == skillID) return id;
  }
  return 0;
}

int Hero::getCourseIDByColor(int slot) const {
  for (const auto& [id, course] : coursesInfo) {
    if (slot != 0 && course.add_skill == slot) return id;
  }
  return 0;
}

int Hero::getCourseLevelByID(int courseID) const { return lookUp(coursesInfo, courseID).quality; }

int Hero::getCourseTypeByID(int courseID) { return tables::objectBook->bookType(courseID); }

// -- Its house

void Hero::setHouseInfo(const Value& info) {
  houseId = houseTableId = houseComfort = 0;
  update(houseId, info["house_id"]);
  update(houseTableId, info["house_table_id"]);
  update(houseComfort, info["house_comfort"]);
  update(houseExpandLev, info["house_expand_lev"]);
  update(houseEquips, info["house_equips"]);
}

Value Hero::getHouseInfo() const {
  return {{"house_id", houseId}, {"house_table_id", houseTableId}, {"houseComfort", houseComfort}};
}

void Hero::setHouseEquip(int slot, int itemID) {
  const size_t slots = std::max<size_t>(getDormItemList().size(), SUPER_HERO_TOTAL_STARS);
  if (slot < 1 || static_cast<size_t>(slot) > slots) return;
  houseEquips.resize(std::max<size_t>(houseEquips.size(), slot));
  houseEquips[slot - 1] = itemID;
}

const std::vector<int>& Hero::getDormItemList() const {
  return tables::hero->dormItem(getFirstTableID());
}

Ref<Item> Hero::getDormEquipItemByIndex(int slot) const {
  Ref<Item> item = Item::of(nth(getDormItemList(), slot));
  if (nth(houseEquips, slot) > 0) item->setCollected();
  return item;
}

std::vector<Ref<Item>> Hero::getHouseEquipsList(int count) const {
  std::vector<Ref<Item>> items;
  for (int slot = 1; slot <= count; ++slot) items.push_back(getDormEquipItemByIndex(slot));
  return items;
}

// -- What the player's buildings and progress add

void Hero::setConquerSchoolLev(int lev, std::optional<int> loopID) {
  conquerSchoolLev = lev;
  conquerLoopID = loopID ? *loopID : std::max(selfPlayer().conquerLoopID, 1);
}

void Hero::updateBookSkill(int skillID, int level) {
  if (!skill_book_.isRecord()) skill_book_ = {};  // servers write an empty record as a list
  skill_book_.set(std::to_string(skillID), level);
}

void Hero::setEvoInfo(const Value& info) {
  update(evoAttrPoints, info["evo_attr_points"]);
  update(evoStage, info["evo_stage"]);
}

}  // namespace vyn
