#include <cmath>

#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/state/attributes/course_table.h"
#include "game/state/attributes/entries.h"
#include "game/state/attributes/favor_tables.h"
#include "game/state/attributes/sources.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/hero/hero.h"
#include "names/SKILL_INDEX.h"

// The one number by which heroes are compared. Nothing is rounded before the end.
namespace vyn {
namespace {

double heroScore(const AttrValues& values) { return values.score(AttributeType::TOTAL_ATTR_NUM); }

}  // namespace

int64_t Hero::getZhandouli() const {
  return Value(std::ceil(getBasicForce() + getEquipForce() + getSkillForce() + getBookSkillForce() +
                         getInscriptionForce() + getConquerSchoolForce() + getFeedForce() +
                         getCoursesForce() + getStoneEvolutionForce() + getWhiteAlbumForce()))
      .integer();
}

double Hero::getBasicForce() const {
  AttrValues values = sources::initial(*this);
  for (int type = 1; type <= AttributeType::AGILE; ++type) {
    values.set(type, getGrowAttr(tableID_, type, star_, level_) + sources::colorTerm(color_) +
                         values[type]);
  }
  return heroScore(values);
}

double Hero::getEquipForce() const {
  AttrValues values = sources::previousEquipment(*this);
  values += sources::equipment(*this);
  values += sources::enchantments(*this);
  values += sources::practice(*this);
  values += sources::elements(*this, sources::For::Show);
  values += sources::spirits(*this);
  return heroScore(values);
}

double Hero::getSkillForce() const {
  double power = tables::hero->initPower(tableID_);
  for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
    if (slot == SKILL_INDEX::Awake && !isAwaken()) continue;
    if (slot == SKILL_INDEX::AwakeTwice && !isAwakeTwice()) continue;
    const int level = getSkillLevel(slot);
    if (level <= 0 || tables::hero->getSkill(tableID_, slot) <= 0) continue;
    power += (slot < SKILL_INDEX::Awake ? 4 : 4.5) * level;
  }
  return power;
}

double Hero::getBookSkillForce() const { return heroScore(sources::skillBooks(*this)); }

double Hero::getInscriptionForce() const {
  double power = 0;
  for (int item : inscriptItems_) {
    power += tables::inscription->fightingCapacity(tables::item->inscriptId(item));
  }
  for (const auto& [suit, isWhole] : getSuitInfo()) {
    if (isWhole) power += tables::inscriptionSuit->fightingCapacity(suit);
  }
  return power;
}

double Hero::getConquerSchoolForce() const { return heroScore(sources::conquerSchool(*this)); }

double Hero::getFeedForce() const {
  double power = 0;
  forEachEntry(feedAttrs, [&](int row, double amount) {
    power += amount * tables::attr->attrScore(tables::libraryFeedAttr->attrType(row));
  });
  return power;
}

double Hero::getCoursesForce() const {
  double power = 0;
  for (const auto& [id, course] : coursesInfo) {
    if (course.add_skill <= 0) continue;
    power += tables::objectBook->power(id) + course.quality * tables::objectBook->stepPower(id);
  }
  return power;
}

double Hero::getStoneEvolutionForce() const { return heroScore(sources::breach(*this)); }

double Hero::getWhiteAlbumForce() const {
  return sources::album(*this, sources::For::Show).score(AttrValues::lastType);
}

double Hero::getBookShelfForce() const {
  AttrValues values;
  for (int type = 1; type <= AttributeType::AGILE; ++type) values.set(type, getBookShelfAttr(type));
  return heroScore(values);
}

}  // namespace vyn
