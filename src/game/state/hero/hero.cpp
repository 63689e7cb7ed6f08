#include "game/state/hero/hero.h"

#include <algorithm>
#include <cmath>

#include "base/models/record_fields.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/player/self_player.h"
#include "names/AwakeTwiceStage.h"
#include "names/SKILL_INDEX.h"

namespace vyn {

// -- The server's record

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
      {&Hero::collectQualityStage, "collect_quality_stage"},
      {&Hero::collectStarStage, "collect_star_stage"},
      {&Hero::isRep_, "is_rep"},
      {&Hero::isLock_, "is_lock"},
      {&Hero::isLike, "is_like"},
      {&Hero::favorDegree, "favor_degree"},
      {&Hero::isMarried, "is_married"},
      {&Hero::feedAttrs, "feed_attrs"},
      {&Hero::skill_book_, "skill_book_info"},
      {&Hero::skillIDs_, "skill_ids"},
      {&Hero::inscriptItems_, "inscript_items"},
      {&Hero::elementEquips_, "element_equips"},
      {&Hero::elementEquipsLevel_, "element_levels"},
      {&Hero::elementBindingEquips_, "element_bak_equips"},
      {&Hero::elementBindingEquipsLevel_, "element_bak_levels"},
      {&Hero::spiritEquip_, "spirit_equip"},
      {&Hero::spiritItems_, "spirit_item"},
      {&Hero::region_arena_times, "region_arena_times"},
      {&Hero::bookshelfLev, "book_shelf_lev"},
      {&Hero::conquerSchoolLev, "conquer_lev"},
      {&Hero::conquerLoopID, "conquer_loop_id", 1},
      {&Hero::courses, "courses"},
      {&Hero::coursesProgress, "courses_progress"},
      {&Hero::coursesSkill, "courses_skill"},
      {&Hero::coursesQuality, "courses_quality"},
      {&Hero::houseId, "house_id"},
      {&Hero::houseTableId, "house_table_id"},
      {&Hero::houseComfort, "house_comfort"},
      {&Hero::houseEquips, "house_equips"},
      {&Hero::houseExpandLev, "house_expand_lev"},
  };
  static constexpr RecordField<Hero> own[] = {
      {&Hero::isBoard, "is_board"},
      {&Hero::boardCard, "board_card", 1},
      {&Hero::boardModelID, "board_model_id"},
      {&Hero::coursesExp, "courses_exp"},
      {&Hero::evoAttrPoints, "evo_attr_points"},
      {&Hero::evoStage, "evo_stage", 1},
  };
};

Ref<Hero> Hero::from(const Value& record) {
  auto hero = make<Hero>();
  hero->populate(record);
  return hero;
}

void Hero::populate(const Value& record) {
  int kind = getPartnerTypeByTableID(record["table_id"].integer());
  choose(kind != 0 ? kind : getPartnerTypeByPartnerID(record["partner_id"].integer()));
  readRecord(Fields::copied, *this, record);
  readRecord(Fields::own, *this, record);
  isCollected_ = true;
  if (hasSuperRules_) {
    color_ = 1;
    partnerType = record["partner_type"].toInt();
  }
  exp_ = record["exp"].integer(totalExp(level_));
  force_ = static_cast<int64_t>(std::ceil(record["force"].number()));
  readSkins(record["skin_ids"]);
  unlockedDynamicCards = splitToNumber(record["unlocked_dynamic_card"].text(), '|');
  dynamicCardState = splitToNumber(record["dynamic_card_state"].text(), '|');
  skillIDs_.resize(SKILL_INDEX::TotalNum);
  readSkills(record["skills"], SKILL_INDEX::TotalNum);
  equips_ = firstOf(record["equips"], MAX_ITEM_NUM);
  fumo_ = firstOf(record["fumos"], MAX_ITEM_NUM);
  practice_attr_ = firstOf(record["practice_attr"], 3);
  if (!record["fumo_levels"].empty()) fumoLev_ = firstOf(record["fumo_levels"], MAX_ITEM_NUM);
}

Value Hero::toParams() const {
  Value record;
  writeRecord(Fields::copied, *this, record);
  record.set("exp", exp_);
  record.set("skin_ids", writtenSkins());
  record.set("unlocked_dynamic_card", joinText(unlockedDynamicCards, "|"));
  record.set("dynamic_card_state", joinText(dynamicCardState, "|"));
  record.set("skills", writtenSkills());
  record.set("equips", equips_);
  record.set("fumos", fumo_);
  record.set("practice_attr", practice_attr_);
  if (!fumoLev_.empty()) record.set("fumo_levels", fumoLev_);
  if (hasSuperRules_) record.set("partner_type", partnerType);
  return record;
}

// -- Heroes that the server doesn't know

void Hero::populateWithTableID(int tableID, const Value& params) {
  const HeroTable& row = *tables::hero;
  choose(getPartnerTypeByTableID(tableID));
  tableID_ = tableID;
  heroID_ = params["partner_id"].integer(nobody);
  star_ = params["star"].toInt(row.initialStar(tableID));
  level_ = params["level"].toInt(row.level(tableID));
  if (!hasSuperRules_) color_ = params["color"].toInt(row.color(tableID));
  equips_ = params.has("equips") ? params["equips"].integers() : row.equip(tableID);
  fumo_.assign(MAX_ITEM_NUM, 0);
  practice_attr_.assign(3, 0);
  skillLev_.clear();
  for (int skill = 1; skill <= SKILL_INDEX::TotalNum; ++skill) {
    bool isOpen =
        skill >= SKILL_INDEX::Awake ? row.getSkill(tableID, skill) > 0 : isSkillOpen(skill);
    skillLev_.push_back(isOpen ? level_ : 0);
  }
}

void Hero::initUnCollected(int tableID, int64_t heroID, const Value& params) {
  choose(getPartnerTypeByTableID(tableID));
  tableID_ = tableID;
  heroID_ = heroID;
  star_ = params["star"].toInt(tables::hero->initialStar(tableID));
  level_ = params["lev"].toInt(1);
  if (!hasSuperRules_) color_ = params["color"].toInt(1);
  isCollected_ = static_cast<bool>(params["isCollected"]);
  exp_ = params["exp"].integer();
  region_arena_times = params["region_arena_times"].toInt();
  readSkills(params["skills"], SKILL_INDEX::TotalNum);
  equips_ = firstOf(params["equip"], MAX_ITEM_NUM);
  fumo_ = firstOf(params["fumos"], MAX_ITEM_NUM);
  practice_attr_.assign(3, 0);
}

void Hero::choose(int kind) {
  hasSuperRules_ = kind == PartnerType::SUPER;
  partnerType = hasSuperRules_ ? PartnerType::SUPER : PartnerType::NORMAL;
  color_ = 1;
}

// -- From its row

int Hero::getHeroType() const { return tables::hero->heroType(tableID_); }

int Hero::getFromType() const { return tables::hero->from(tableID_); }

int Hero::getDistanceType() const { return tables::hero->distanceType(tableID_); }

double Hero::getDistance() const { return tables::hero->distance(tableID_); }

int64_t Hero::getAddExp() const { return tables::partnerExp->exp(level_); }

int64_t Hero::totalExp(int level) const { return tables::partnerExp->totalExp(level); }

// -- How it looks

int Hero::getModelID() const {
  constexpr int none = -1, beforeAwaking = 0, asItIs = 1;
  switch (illusionSkinId_) {
    case none:
      return getOldModelID();
    case beforeAwaking:
      return tables::hero->modelID(getFirstTableID());
    case asItIs:
      return tables::hero->modelID(tableID_);
    default:
      return illusionSkinId_;
  }
}

int Hero::getOldModelID() const { return skinId_ != 0 ? skinId_ : tables::hero->modelID(tableID_); }

const std::string& Hero::getCard() const { return tables::model->card(getModelID()); }

const std::string& Hero::getSmallCard() const { return tables::model->smallCard(getModelID()); }

// -- Skins

void Hero::setSkinInfo(int skinId, const Value& skinIds, std::optional<int> illusionSkinId) {
  skinId_ = skinId;
  if (illusionSkinId) illusionSkinId_ = *illusionSkinId;
  if (!skinIds.empty()) readSkins(skinIds);
}

// A list holds skins that are kept for good, a record tells for each until when; -1 is for good.
void Hero::readSkins(const Value& skins) {
  skinIds_ = skins.integers();
  timeLimitSkins.clear();
  for (const auto& [id, until] : skins.fields()) {
    int skin = Value(id).toInt();
    if (until.integer() == -1) {
      skinIds_.push_back(skin);
    } else {
      timeLimitSkins[skin] = until.integer();
    }
  }
}

Value Hero::writtenSkins() const {
  Value skins = Value::record();
  for (int skin : skinIds_) skins.set(std::to_string(skin), -1);
  return skins;
}

// -- Skills

bool Hero::isSkillOpen(int skill) const {
  if (skill == SKILL_INDEX::AwakeTwice) return isAwakeTwice();
  return (hasSuperRules_ && skill < SKILL_INDEX::Awake) || Unit::isSkillOpen(skill);
}

int Hero::skillExtra(int skill) const { return SKILL_EXTRA[skill]; }

// -- Awakening

void Hero::setAwakeTwiceStage(int stage) {
  if (stage < 0) return;
  awakeTwiceStage_ = stage;
  if (isAwakeTwice()) {
    skillLev_.resize(SKILL_INDEX::TotalNum);
    skillLev_.back() = skillExtra(SKILL_INDEX::AwakeTwice);
  }
}

bool Hero::isAwakeTwice() const { return awakeTwiceStage_ == AwakeTwiceStage::COMPLETE; }

bool Hero::isCanAwakeTwice() const { return tables::hero->isCanAwakeTwice(tableID_) > 0; }

bool Hero::isCanBloodAwake() const {
  int awakened = afterAwakenID();
  return tables::hero->isCanAwakeTwice(awakened != 0 ? awakened : tableID_) > 0;
}

bool Hero::canOpenAwakeTwiceMission() const {
  return awakeTwiceStage_ == AwakeTwiceStage::UNSTART && isCanAwakeTwice() && isAwaken() &&
         level_ >= tables::misc->awakeTwiceOpenLev && color_ >= tables::misc->awakeTwiceOpenQua;
}

int Hero::getAwakenType() const {
  if (isCanBloodAwake()) return 2;
  return isCanAwaken() ? 1 : 3;
}

// -- What the player has for it

bool Hero::canSummon() const { return !isCollected_ && getSuiPian() >= TotalStarSuipian[star_]; }

bool Hero::canEnvolve() const {
  bool hasMoreStars = hasSuperRules_ ? star_ > MAX_STAR_LEVEL && star_ < SUPER_HERO_TOTAL_STARS
                                     : star_ < MAX_STAR_LEVEL;
  return hasMoreStars && getSuiPian() >= StarLevelSuipian[star_ + 1];
}

// -- What the player's buildings and progress add

void Hero::setConquerSchoolLev(int lev, std::optional<int> loopID) {
  conquerSchoolLev = lev;
  conquerLoopID = loopID.value_or(selfPlayer().conquerLoopID);
}

void Hero::setEvoInfo(const Value& info) {
  take(evoAttrPoints, info["evo_attr_points"]);
  take(evoStage, info["evo_stage"]);
}

// -- A hero that another player lends

void RepHero::populate(const Value& record) {
  Hero::populate(record);
  take(playerName_, record["player_name"]);
  take(point_, record["point"]);
}

Value RepHero::toParams() const {
  return Hero::toParams().set("player_name", playerName_).set("point", point_);
}

}  // namespace vyn
