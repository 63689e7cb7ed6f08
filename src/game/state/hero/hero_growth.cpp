#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/state/attributes/album.h"
#include "game/state/attributes/book_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"
#include "names/AwakeTwiceStage.h"
#include "names/CheckMiddleRed.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"
#include "names/mid.h"

// How a hero grows: stars, colours, equipment, skills and the second awakening.
namespace vyn {
int64_t Hero::getAddExp() const { return tables::heroExp->addExp(level_); }

int64_t Hero::totalExp(int level) const { return tables::partnerExp->totalExp(level); }

// -- Stars

bool Hero::canSummon() const { return !isCollected_ && getSuiPian() >= TotalStarSuipian[star_]; }

bool Hero::canEnvolve() const {
  const bool hasMoreStars = hasSuperRules_
                                ? star_ > MAX_STAR_LEVEL && star_ < SUPER_HERO_TOTAL_STARS
                                : star_ < MAX_STAR_LEVEL;
  return hasMoreStars && getSuiPian() >= StarLevelSuipian[star_ + 1];
}

void Hero::stoneSummonHero(const Done& done) {
  selfPlayer().stoneSummonHero(
      {{"table_id", tableID_}, {"stone", getSuiPianID()}, {"stone_num", TotalStarSuipian[star_]}},
      done);
}

void Hero::evolution(const Done& done) {
  auto rise = [self = Ref<Hero>(this), done](int code, const Value& reply) {
    if (code == error::OK) ++self->star_;
    if (!self->hasSuperRules_) {
      if (code == error::OK && self->star_ == HERO_TOTAL_STARS) {
        dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::SUPER_PARTNER}});
      }
      self->recheckAlbum();
    }
    done(code, reply);
  };
  selfPlayer().evolveHero({{"partner_id", heroID_}, {"hero", this}}, {selfPlayer(), rise});
}

void Hero::recheckAlbum() {
  model<Album>().checkSingleHeroAlbumNormal(*this);
  model<Album>().albumRedPointEvent();
}

// -- Colours

void Hero::powerUp(const Done& done) {
  if (hasSuperRules_) return;
  auto advance = [self = Ref<Hero>(this)](const Value&) {
    self->advanceColor();
    self->recheckAlbum();
  };
  selfPlayer().powerupHero({{"partner_id", heroID_}}, done.after(selfPlayer(), advance));
}

void Hero::oneKeyPowerUp(const Done& done) {
  if (hasSuperRules_) return;
  auto advance = [self = Ref<Hero>(this)](const Value&) {
    if (self->color_ < selfPlayer().maxHeroColor) {
      self->advanceColor();
    } else {
      self->wearAll();
    }
    self->recheckAlbum();
  };
  selfPlayer().oneKeyPowerUp({{"partner_id", heroID_}}, done.after(selfPlayer(), advance));
}

// -- Equipment

void Hero::equipItems(int slot, const Done& done) {
  if (heroID_ == nobody) return done(error::ERROR);
  requestEquip(mid::SET_HERO_EQUIP, {{"partner_id", heroID_}}, slot, done);
}

void Hero::oneKeyEquip(const Done& done) {
  auto applyEquips = [self = Ref<Hero>(this)](const Value& reply) {
    std::vector<int> equips = self->equips_;
    equips.resize(MAX_ITEM_NUM);
    for (size_t i = 0; i < equips.size(); ++i) update(equips[i], reply["equips"][i]);
    self->setEquips(std::move(equips));
  };
  selfPlayer().oneKeyEquip({{"partner_id", heroID_}}, done.after(selfPlayer(), applyEquips));
}

void Hero::enhanceSuperEquip(Value params, const Done& done) {
  int slot = 0, times = 0;
  update(slot, params["equip_index"]);
  update(times, params["enhance_times"]);
  if (!hasSuperRules_ || nth(equips_, slot) == 0) return done(error::ERROR);
  int64_t copies = 0;
  for (int level = getEquipLevel(slot) + 1; level <= getEquipLevel(slot) + times; ++level) {
    copies += tables::superEquipEnhance->needNum(SuperEquipEnhanceTable::rowForLevel(level));
  }
  Ask(selfPlayer(), mid::UPGRADE_SUPER_EQUIP, params.set("partner_id", heroID_))
      .spend(getEquipByIndex(slot)->getTableID(), copies)
      .onOk([self = Ref<Hero>(this), slot, times](const Value&) {
        self->equips_.at(slot - 1) += times;
      })
      .then(done);
}

int Hero::getEquipLevel(int slot) const { return hasSuperRules_ ? nth(equips_, slot) - 1 : 0; }

// -- Skills

bool Hero::isSkillOpen(int slot) const {
  return (hasSuperRules_ && slot < SKILL_INDEX::Awake) || Unit::isSkillOpen(slot);
}

int Hero::getSkillId(int slot) const {
  return selfSkillIDs_.empty() ? Unit::getSkillId(slot) : nth(selfSkillIDs_, slot);
}

int Hero::getSkillLevelByID(int skillID) const {
  int level = 0;
  if (skillID == tables::hero->pugong(tableID_)) {
    level = level_;
  } else {
    for (int slot = 1; slot <= SKILL_INDEX::TotalNum && level == 0; ++slot) {
      if (getSkillId(slot) != skillID) continue;
      level = getSkillLevel(slot);
      if (level == 0) return 0;
    }
  }
  return std::min(level, level_ + getBookShelfSkillLevel()) + getExtraSkillLevel();
}

int Hero::getBookShelfSkillLevel() const {
  return bookshelfLev == 0 ? 0 : tables::bookShelfTable->upperLimit(bookshelfLev);
}

void Hero::skilllevelUp(int slot, const Done& done) {
  const auto raise = [self = Ref<Hero>(this), slot] {
    const int cap = self->level_ + self->getBookShelfSkillLevel();
    self->setSkillLevel(slot, std::min(self->getSkillLevel(slot) + 1, cap));
  };
  if (heroID_ == nobody) return;
  selfPlayer().setSkillLevel({{"partner_id", heroID_}, {"skill_index", slot}},
                             done.onlyOk().after(selfPlayer(), raise));
}

// For heroes who choose their skills these lists contain slots, for all others the skills.
static bool choosesSkills(int tableID) {
  return tables::hero->getSkillTable(tableID, SKILL_INDEX::Energy).size() > 1;
}

std::vector<int> Hero::getCircle() const {
  return choosesSkills(tableID_) ? changeQueueSkill(Unit::getCircle()) : Unit::getCircle();
}

std::vector<int> Hero::getStartCircle() const {
  return choosesSkills(tableID_) ? changeQueueSkill(Unit::getStartCircle())
                                 : Unit::getStartCircle();
}

bool Hero::checkIsFerrow() const {
  constexpr int ferrow = 10001144;
  return tableID_ == ferrow || tableID_ == ferrow + AWAKEN_HERO_DIFF;
}

int Hero::getSkillIDByIndex(int slot) const { return nth(skillIDs_, slot); }

void Hero::setSkillIDByIndex(int slot, int skillID) {
  if (slot < 1 || slot > SKILL_INDEX::TotalNum) return;
  selfSkillIDs_ = getSkillId();
  skillIDs_.resize(SKILL_INDEX::TotalNum);
  selfSkillIDs_[slot - 1] = skillIDs_[slot - 1] = skillID;
}

// -- The second awakening

void Hero::setAwakeTwiceStage(int stage) {
  if (stage < 0) return;
  const bool wasComplete = isAwakeTwice();
  awakeTwiceStage_ = stage;
  if (stage == AwakeTwiceStage::UNSTART) wearsTwiceItem_ = 0;
  dropEquipList();
  if (isAwakeTwice() && !wasComplete) {
    setSkillLevel(SKILL_INDEX::AwakeTwice, 1 + SKILL_EXTRA[SKILL_INDEX::AwakeTwice]);
  }
}

bool Hero::isCanAwakeTwice() const { return tables::hero->isCanAwakeTwice(tableID_) > 0; }

bool Hero::isCanBloodAwake() const {
  const int awakened = afterAwakenID();
  return tables::hero->isCanAwakeTwice(awakened != 0 ? awakened : tableID_) > 0;
}

bool Hero::canOpenAwakeTwiceMission() const {
  return awakeTwiceStage_ == AwakeTwiceStage::UNSTART && isCanAwakeTwice() && isAwaken() &&
         level_ >= tables::misc->awakeTwiceOpenLev && color_ >= tables::misc->awakeTwiceOpenQua;
}

int Hero::getAwakenType() const {
  if (isCanBloodAwake()) return 2;
  return isCanAwaken() || isAwaken() ? 1 : 3;
}

}  // namespace vyn
