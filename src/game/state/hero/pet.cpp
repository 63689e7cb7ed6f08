#include "game/state/hero/pet.h"

#include "base/models/record_fields.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/player/self_player.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {
constexpr int slots = 3;
}

struct Pet::Fields {
  // A copy of a pet has these as well.
  static constexpr RecordField<Pet> copied[] = {
      {&Pet::playerID_, "player_id"}, {&Pet::petID_, "pet_id", -1},  {&Pet::tableID_, "table_id"},
      {&Pet::star_, "star"},          {&Pet::level_, "lev", 1},      {&Pet::exp_, "exp"},
      {&Pet::color_, "color", 1},     {&Pet::birthday_, "birthday"}, {&Pet::is_born_, "is_born"},
      {&Pet::is_show_, "is_show"},
  };
  static constexpr RecordField<Pet> own[] = {
      {&Pet::activeStyle, "active_style"},
      {&Pet::petStyles, "pet_styles"},
  };
};

void Pet::populate(const Value& record) {
  readRecord(Fields::copied, *this, record);
  readRecord(Fields::own, *this, record);
  isCollected_ = true;
  readLists(record["skills"], record["equips"], record["fumos"]);
  practice_attr_ = firstOf(record["practice_attr"], 3);
}

Value Pet::toParams() const {
  Value record;
  writeRecord(Fields::copied, *this, record);
  record.set("skills", writtenSkills());
  record.set("equips", equips_);
  record.set("fumos", fumo_);
  record.set("practice_attr", practice_attr_);
  return record;
}

void Pet::initUnCollected(int tableID, int64_t petID, const Value& params) {
  readRecord(Fields::copied, *this, params);
  tableID_ = tableID;
  petID_ = petID;
  star_ = params["star"].toInt(tables::hero->initialStar(tableID));
  isCollected_ = static_cast<bool>(params["isCollected"]);
  readLists(params["skills"], params["equip"], params["fumos"]);
  practice_attr_.assign(3, 0);
}

void Pet::readLists(const Value& skills, const Value& equips, const Value& fumos) {
  readSkills(skills, SKILL_INDEX::Awake);
  equips_ = firstOf(equips, slots);
  fumo_ = firstOf(fumos, slots);
}

int Pet::getModelID() const {
  int grown = nth(getModelIDs(), star_ - 1);
  return grown != 0 ? grown : tables::hero->modelID(tableID_);
}

int64_t Pet::getAddExp() const { return tables::petExp->exp(level_); }

int64_t Pet::totalExp(int level) const { return tables::petExp->totalExp(level); }

int Pet::skillExtra(int skill) const { return PET_SKILL_EXTRA[skill]; }

int Pet::getEgg() const { return tables::hero->getEgg(tableID_); }

bool Pet::isHasEgg() const {
  return getSuiPian() >= TotalStarSuipian[star_] ||
         selfPlayer().getBackpack().getItemNumByID(getEgg()) > 0;
}

}  // namespace vyn
