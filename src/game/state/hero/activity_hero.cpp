#include "game/state/hero/activity_hero.h"

#include <algorithm>
#include <cmath>

#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "game/state/attributes/derived.h"
#include "game/state/attributes/positions.h"
#include "game/state/attributes/sources.h"
#include "game/state/hero/growth_tables.h"
#include "names/SKILL_INDEX.h"

namespace vyn {

// Only event heroes have an item of their own that raises their level.
bool ActivityHero::isRow(int tableID) { return tables::hero->levelItem(tableID) > 0; }

Ref<ActivityHero> ActivityHero::from(const Value& record) {
  auto hero = make<ActivityHero>();
  hero->populate(record);
  return hero;
}

Ref<ActivityHero> ActivityHero::fromTable(int tableID, const Value& params) {
  auto hero = make<ActivityHero>();
  hero->tableID_ = tableID;
  hero->star_ = params["star"].toInt(tables::hero->initialStar(tableID));
  hero->level_ = params["level"].toInt(tables::hero->level(tableID));
  hero->color_ = params["color"].toInt(tables::hero->color(tableID));
  hero->promoteAttrs_ = params["promote_attrs"].integers();
  return hero;
}

void ActivityHero::populate(const Value& record) {
  playerID_ = record["player_id"].integer();
  heroID_ = record["partner_id"].integer();
  tableID_ = record["table_id"].toInt();
  star_ = record["star"].toInt();
  level_ = record["lev"].toInt(1);
  exp_ = record["exp"].integer(totalExp(level_));
  color_ = record["color"].toInt(1);
  skillIDs_ = firstOf(record["skill_ids"], static_cast<size_t>(skillSlots()));
  promoteAttrs_ = record["promote_attrs"].integers();
  isCollected_ = true;
  reportFaults(record);
}

Value ActivityHero::toParams() const {
  return {{"player_id", playerID_},
          {"partner_id", heroID_},
          {"table_id", tableID_},
          {"star", star_},
          {"lev", level_},
          {"exp", exp_},
          {"color", color_},
          {"skill_ids", getSkillId()},
          {"promote_attrs", promoteAttrs_}};
}

// A hero with several looks changes to the next one at green, blue, purple, orange and red.
int ActivityHero::getModelID() const {
  constexpr int kinds[] = {EquipQuality::GREEN, EquipQuality::BLUE, EquipQuality::PURPLE,
                           EquipQuality::ORANGE, EquipQuality::RED};
  const auto reached = std::ranges::count_if(kinds, [this](int kind) { return kind <= color_; });
  const int look = nth(getModelIDs(), 1 + static_cast<int>(reached));
  return look != 0 ? look : tables::hero->modelID(tableID_);
}

const std::string& ActivityHero::getSmallCard() const {
  return tables::model->smallCard(getModelID());
}

int64_t ActivityHero::getAddExp() const { return tables::heroExp->addExp(level_); }

int64_t ActivityHero::totalExp(int level) const { return tables::partnerExp->totalExp(level); }

// -- Skills

int ActivityHero::skillSlots() const { return SKILL_INDEX::TotalNum; }

int ActivityHero::getSkillId(int slot) const {
  return skillIDs_.empty() ? Unit::getSkillId(slot) : nth(skillIDs_, slot);
}

int ActivityHero::getSkillLevelByID(int skillID) const {
  if (skillID == tables::hero->pugong(tableID_)) return level_;
  const int slot = positionOf(getSkillId(), skillID);
  return slot > 0 ? getSkillLevel(slot) : 0;
}

std::vector<int> ActivityHero::getCircle() const {
  return changeQueueSkill(Unit::getCircle(), true);
}

std::vector<int> ActivityHero::getStartCircle() const {
  return changeQueueSkill(Unit::getStartCircle());
}

// -- Attributes

namespace {

// All sources, each worked out once.
struct EventHeroSheet {
  const ActivityHero& hero;
  const AttrValues initial = sources::initial(hero), skill = sources::skills(hero);

  double growth(int type) const {
    return tables::hero->getHeroMainAttr(hero.getTableID(), type, hero.getStar(), hero.getLevel()) +
           sources::colorTerm(hero.getColor());
  }
  double main(int type) const { return growth(type) + initial[type]; }
  double derived(int type) const {
    const auto ofMain = [this](int one) { return main(one); };
    return std::floor(derivedForHero(type, hero.getHeroType(), ofMain) + initial[type]);
  }
  double derivedFromSkills(int type) const {
    return derivedForHero(type, hero.getHeroType(), [this](int one) { return skill[one]; });
  }
  double total(int type) const {
    const double added = skill[type] + hero.getPromoteAttr(type);
    if (isMainAttr(type)) return main(type) + added;
    if (isDerivedAttr(type)) return derived(type) + derivedFromSkills(type) + added;
    if (type == AttributeType::ENERGY_RATE) return 1;
    return initial[type] + added;
  }
};

}  // namespace

AttrValues ActivityHero::getTotalAttrs() const {
  const EventHeroSheet sheet{*this};
  AttrValues totals;
  for (int type = 1; type <= AttrValues::lastType; ++type) totals.set(type, sheet.total(type));
  return totals;
}

double ActivityHero::getMainAttr(int type) const { return EventHeroSheet{*this}.main(type); }

double ActivityHero::getDerivedAttr(int type) const { return EventHeroSheet{*this}.derived(type); }

double ActivityHero::getSkill2Attr(int type) const {
  return EventHeroSheet{*this}.derivedFromSkills(type);
}

double ActivityHero::promoted(int position) const {
  const std::vector<double>& limits = tables::hero->maxAttrPoint(tableID_);
  const double full = position <= std::ssize(limits) ? nth(limits, position) : 1;
  if (full <= 0) return 0;
  return nth(promoteAttrs_, position) / full * nth(tables::hero->attrStar(tableID_), position) *
         level_;
}

// If two positions have the same attribute, only the first counts here, but both add to the power.
double ActivityHero::getPromoteAttr(int type) const {
  const std::vector<double>& types = tables::hero->promoteAttr(tableID_);
  const auto first = std::ranges::find(types, type);
  return first == types.end() ? 0 : promoted(static_cast<int>(first - types.begin()) + 1);
}

// -- Power

int64_t ActivityHero::getZhandouli() const {
  return Value(std::ceil(getBasicForce() + getSkillForce() + getPromoteAttrForce())).integer();
}

double ActivityHero::getBasicForce() const {
  const EventHeroSheet sheet{*this};
  AttrValues values = sheet.initial;
  for (int type = 1; type <= AttributeType::AGILE; ++type) values.set(type, sheet.main(type));
  return values.score(AttributeType::TOTAL_ATTR_NUM);
}

double ActivityHero::getSkillForce() const {
  double power = tables::hero->initPower(tableID_);
  for (int slot = SKILL_INDEX::Energy; slot <= SKILL_INDEX::Purple; ++slot) {
    const int skill = tables::hero->getSkill(tableID_, slot);
    if (skill > 0) power += tables::skill->stepPower(skill) * getSkillLevel(slot);
  }
  return power;
}

double ActivityHero::getPromoteAttrForce() const {
  double power = 0;
  int position = 0;
  for (double type : tables::hero->promoteAttr(tableID_)) {
    power += promoted(++position) * tables::attr->attrScore(static_cast<int>(type));
  }
  return power;
}

}  // namespace vyn
