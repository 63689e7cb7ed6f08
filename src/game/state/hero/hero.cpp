#include "game/state/hero/hero.h"

#include <algorithm>
#include <cmath>

#include "base/models/record_fields.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/text/text.h"
#include "game/state/attributes/attr_values.h"
#include "game/state/attributes/entries.h"
#include "names/HeroClass.h"
#include "names/HeroFromType.h"
#include "names/HeroRarity.h"
#include "names/SKILL_INDEX.h"

// A hero's record, and the three ways to fill a hero.
namespace vyn {

static std::shared_ptr<const AttrValues> albumOfRecord(const Value& amounts) {
  const auto album = std::make_shared<AttrValues>();
  forEachEntry(amounts, [&](int type, double amount) { album->set(type, amount); });
  return album;
}

struct Hero::Fields {
  // A copy of a hero has these as well.
  static constexpr RecordField<Hero> copied[] = {
      {&Hero::playerID_, "player_id"},
      {&Hero::heroID_, "partner_id", nobody},
      {&Hero::tableID_, "table_id"},
      {&Hero::star_, "star"},
      {&Hero::level_, "lev", 1},
      {&Hero::color_, "color", 1},
      {&Hero::skinId_, "current_skin_id"},
      {&Hero::illusionSkinId_, "illusion_skin_id", -1},
      {&Hero::awakeTwiceStage_, "twice_awake_stage"},
      {&Hero::wearsTwiceItem_, "wears_twice_item"},
      {&Hero::isRep_, "is_rep"},
      {&Hero::isLock_, "is_lock"},
      {&Hero::isLike, "is_like"},
      {&Hero::favorDegree, "favor_degree"},
      {&Hero::isMarried, "is_married"},
      {&Hero::feedAttrs, "feed_attrs"},
      {&Hero::skill_book_, "skill_book_info"},
      {&Hero::skillIDs_, "skill_ids"},
      {&Hero::inscriptItems_, "inscript_items"},
      {&Hero::spiritItems_, "spirit_item"},
      {&Hero::region_arena_times, "region_arena_times"},
      {&Hero::bookshelfLev, "book_shelf_lev"},
      {&Hero::houseId, "house_id"},
      {&Hero::houseTableId, "house_table_id"},
      {&Hero::houseComfort, "house_comfort"},
      {&Hero::houseEquips, "house_equips"},
      {&Hero::houseExpandLev, "house_expand_lev"},
  };
  // Super heroes aren't in the album.
  static constexpr RecordField<Hero> album[] = {
      {&Hero::collectQualityStage, "collect_quality_stage"},
      {&Hero::collectStarStage, "collect_star_stage"},
  };
  static constexpr RecordField<Hero> onlyRead[] = {
      {&Hero::conquerSchoolLev, "conquer_lev"},
      {&Hero::conquerLoopID, "conquer_loop_id", 1},
      {&Hero::formationTime_, "formation_time"},
      {&Hero::isBoard, "is_board"},
      {&Hero::boardCard, "board_card", 1},
      {&Hero::boardModelID, "board_model_id"},
      {&Hero::courses, "courses"},
      {&Hero::coursesProgress, "courses_progress"},
      {&Hero::coursesSkill, "courses_skill"},
      {&Hero::coursesQuality, "courses_quality"},
      {&Hero::coursesExp, "courses_exp"},
      {&Hero::evoAttrPoints, "evo_attr_points"},
      {&Hero::buffs_, "buffs"},
  };
};

Ref<Hero> Hero::from(const Value& record) {
  auto hero = make<Hero>();
  hero->populate(record);
  return hero;
}

Ref<Hero> Hero::fromTable(int tableID, const Value& params) {
  auto hero = make<Hero>();
  hero->populateWithTableID(tableID, params);
  return hero;
}

Ref<Hero> Hero::uncollected(int tableID, const Value& params) {
  auto hero = make<Hero>();
  hero->initUnCollected(tableID, nobody, params);
  return hero;
}

void Hero::choose(int kind) {
  hasSuperRules_ = kind == PartnerType::SUPER;
  partnerType = hasSuperRules_ ? PartnerType::SUPER : PartnerType::NORMAL;
  dropEquipList();
}

bool Hero::isSuper() const { return partnerType == PartnerType::SUPER; }

int Hero::skillSlots() const { return SKILL_INDEX::TotalNum; }

int Hero::equipSlots() const { return MAX_ITEM_NUM; }

// -- The server's record

void Hero::populate(const Value& record) {
  const int kind = getPartnerTypeByTableID(record["table_id"].integer());
  choose(kind != 0 ? kind : getPartnerTypeByPartnerID(record["partner_id"].integer()));
  readRecord(Fields::copied, *this, record);
  readRecord(Fields::onlyRead, *this, record);
  reportFaults(record);
  if (hasSuperRules_) {
    color_ = 1;
    partnerType = 0;
    update(partnerType, record["partner_type"]);
  } else {
    readRecord(Fields::album, *this, record);
    readDynamicCards(record);
  }
  isCollected_ = true;
  exp_ = record["exp"].integer(totalExp(level_));
  force_ = Value(std::ceil(record["force"].number())).integer();
  evoStage = 1;
  if (record["evo_stage"].maybeNumber()) update(evoStage, record["evo_stage"]);
  if (record.has("album_attr")) ownersAlbum = albumOfRecord(record["album_attr"]);

  apartSkinIds(record["skin_ids"]);
  elements_ = {record["element_equips"].integers(), record["element_levels"].integers()};
  boundElements_ = {record["element_bak_equips"].integers(),
                    record["element_bak_levels"].integers()};
  spiritEquip_.clear();
  for (const Value& spirit : record["spirit_equip"]) spiritEquip_.push_back(spirit.integer());
  updatePractice(firstOf(record["practice_attr"], 3));
  readCourses();
  readChosenSkills();
  readSkills(record["skills"]);
  equips_ = firstOf(record["equips"], MAX_ITEM_NUM);
  fumo_ = firstOf(record["fumos"], MAX_ITEM_NUM);
  if (!record["fumo_levels"].empty()) fumoLev_ = firstOf(record["fumo_levels"], MAX_ITEM_NUM);
}

void Hero::readCourses() {
  coursesInfo.clear();
  int i = 0;
  for (int course : courses) {
    ++i;
    coursesInfo[course] = {.progress = nth(coursesProgress, i),
                           .quality = nth(coursesQuality, i),
                           .add_skill = nth(coursesSkill, i),
                           .exp = nth(coursesExp, i)};
  }
}

void Hero::readChosenSkills() {
  skillIDs_.resize(SKILL_INDEX::TotalNum);
  selfSkillIDs_.clear();
  if (!checkIsFerrow()) return;
  for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
    const int chosen = nth(skillIDs_, slot);
    selfSkillIDs_.push_back(chosen != 0 ? chosen
                                        : nth(tables::hero->getSkillTable(tableID_, slot), 1));
  }
}

void Hero::readDynamicCards(const Value& record) {
  unlockedDynamicCards = splitToNumber(record["unlocked_dynamic_card"].text(), '|');
  dynamicCardState = splitToNumber(record["dynamic_card_state"].text(), '|');
}

int Hero::getHeroClass() const {
  static const std::map<int, int> classes = {{HeroFromType::WEI, HeroClass::WATER},
                                             {HeroFromType::SHU, HeroClass::WIND},
                                             {HeroFromType::WU, HeroClass::FIRE},
                                             {HeroFromType::QUN, HeroClass::DEVIL}};
  return hasSuperRules_ ? int{HeroClass::GOD} : lookUp(classes, getFromType());
}

int Hero::getHeroRarity() const {
  if (isAwaken()) return HeroRarity::PURLE;
  return afterAwakenID() > 0 ? HeroRarity::BLUE : HeroRarity::WHITE;
}

Value Hero::toParams() const {
  Value record;
  writeRecord(Fields::copied, *this, record);
  if (hasSuperRules_) {
    record.set("partner_type", partnerType).set("color", 1);
  } else {
    writeRecord(Fields::album, *this, record);
  }
  if (conquerSchoolLev > 0) record.set("conquer_lev", conquerSchoolLev);
  if (conquerLoopID > 0) record.set("conquer_loop_id", conquerLoopID);
  if (!elements_.ids.empty()) {
    record.set("element_equips", elements_.ids).set("element_levels", elements_.levels);
  }
  if (!boundElements_.ids.empty()) {
    record.set("element_bak_equips", boundElements_.ids);
    record.set("element_bak_levels", boundElements_.levels);
  }
  if (!fumoLev_.empty()) record.set("fumo_levels", fumoLev_);
  // As they are now, so that a copy fights with what was learned since the login.
  Value ids = Value::list(), progress = ids, skill = ids, quality = ids;
  for (const auto& [id, course] : coursesInfo) {
    ids.add(id);
    progress.add(course.progress);
    skill.add(course.add_skill);
    quality.add(course.quality);
  }
  record.set("courses", ids).set("courses_progress", progress);
  record.set("courses_skill", skill).set("courses_quality", quality);
  record.set("exp", exp_);
  record.set("skin_ids", mergeSkinIds());
  record.set("unlocked_dynamic_card", joinText(unlockedDynamicCards, "|"));
  record.set("dynamic_card_state", joinText(dynamicCardState, "|"));
  record.set("spirit_equip", spiritEquip_);
  record.set("skills", writtenSkills());
  record.set("equips", firstOf(equips_, MAX_ITEM_NUM));
  record.set("fumos", firstOf(fumo_, MAX_ITEM_NUM));
  record.set("practice_attr", practice_attr_);
  return record;
}

// -- Heroes that the server doesn't know

void Hero::startFromRow(int tableID) {
  choose(getPartnerTypeByTableID(tableID));
  tableID_ = tableID;
  star_ = tables::hero->initialStar(tableID);
  color_ = 1;
  practice_attr_.assign(3, 0);
  practiceAwardAttrs.clear();
  skill_book_ = {};
  bookshelfLev = 0;
  selfSkillIDs_.clear();
}

void Hero::populateWithTableID(int tableID, const Value& params) {
  const HeroTable& table = *tables::hero;
  startFromRow(tableID);
  heroID_ = params["partner_id"].integer(nobody);
  playerID_ = 0;
  isCollected_ = false;
  update(star_, params["star"]);
  level_ = table.level(tableID);
  update(level_, params["level"]);
  if (!hasSuperRules_) {
    color_ = table.color(tableID);
    update(color_, params["color"]);
  }
  equips_ = table.equip(tableID);
  update(equips_, params["equips"]);
  fumo_.assign(MAX_ITEM_NUM, 0);
  inscriptItems_.clear();
  for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
    const bool isOpen =
        slot >= SKILL_INDEX::Awake ? table.getSkill(tableID, slot) > 0 : isSkillOpen(slot);
    setSkillLevel(slot, isOpen ? level_ : 0);
  }
}

void Hero::initUnCollected(int tableID, int64_t heroID, const Value& params) {
  startFromRow(tableID);
  heroID_ = heroID;
  update(star_, params["star"]);
  level_ = 1;
  update(level_, params["lev"]);
  if (!hasSuperRules_) {
    update(color_, params["color"]);
    readRecord(Fields::album, *this, {});
    readDynamicCards({});
  }
  isCollected_ = static_cast<bool>(params["isCollected"]);
  exp_ = params["exp"].integer();
  region_arena_times = 0;
  update(region_arena_times, params["region_arena_times"]);
  readSkills(params["skills"]);
  equips_ = firstOf(params["equip"], MAX_ITEM_NUM);
  fumo_ = firstOf(params["fumos"], MAX_ITEM_NUM);
}

// -- A hero that another player lends

void RepHero::populate(const Value& record) {
  Hero::populate(record);
  if (record.has("player_name")) playerName_ = record["player_name"].text();
  if (record.has("point")) point_ = record["point"].integer();
}

Value RepHero::toParams() const {
  Value record = Hero::toParams();
  if (playerName_) record.set("player_name", *playerName_);
  if (point_) record.set("point", *point_);
  return record;
}

}  // namespace vyn
