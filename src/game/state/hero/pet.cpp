#include "game/state/hero/pet.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/models/record_fields.h"
#include "base/names/constants.h"
#include "base/registered.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/skill.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/pet_tables.h"
#include "game/state/player/self_player.h"
#include "names/PetStarType.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

// -- The server's record

struct Pet::Fields {
  // A preview can be given these.
  static constexpr RecordField<Pet> growth[] = {
      {&Pet::level_, "lev", 1},      {&Pet::exp_, "exp"},         {&Pet::color_, "color", 1},
      {&Pet::birthday_, "birthday"}, {&Pet::is_born_, "is_born"}, {&Pet::is_show_, "is_show"},
  };
  static constexpr RecordField<Pet> identity[] = {
      {&Pet::playerID_, "player_id"},
      {&Pet::petID_, "pet_id", nobody},
      {&Pet::tableID_, "table_id"},
      {&Pet::star_, "star"},
  };
  // A copy of a pet doesn't have these.
  static constexpr RecordField<Pet> home[] = {
      {&Pet::activeStyle, "active_style"},
      {&Pet::petStyles, "pet_styles"},
  };
};

Ref<Pet> Pet::from(const Value& record) {
  auto pet = make<Pet>();
  pet->populate(record);
  return pet;
}

Ref<Pet> Pet::uncollected(int tableID, const Value& params) {
  auto pet = make<Pet>();
  pet->initUnCollected(tableID, nobody, params);
  return pet;
}

void Pet::populate(const Value& record) {
  readRecord(Fields::identity, *this, record);
  readRecord(Fields::growth, *this, record);
  readRecord(Fields::home, *this, record);
  reportFaults(record);
  isCollected_ = true;
  readSkills(record["skills"]);
  setEquips(firstOf(record["equips"], equipSlots()));
  setFumos(firstOf(record["fumos"], equipSlots()));
  updatePractice(firstOf(record["practice_attr"], 3));
}

void Pet::initUnCollected(int tableID, int64_t petID, const Value& params) {
  readRecord(Fields::growth, *this, params);
  tableID_ = tableID;
  petID_ = petID;
  star_ = tables::hero->initialStar(tableID);
  update(star_, params["star"]);
  isCollected_ = static_cast<bool>(params["isCollected"]);
  std::vector<int> levels(SKILL_INDEX::Purple, 1);
  for (size_t i = 0; i < levels.size(); ++i) update(levels[i], params["skills"][i]);
  setSkillLevels(levels);
  setSkillLevel(SKILL_INDEX::Awake, 0);
  setEquips(firstOf(params["equip"], equipSlots()));
  setFumos(firstOf(params["fumos"], equipSlots()));
  practice_attr_.assign(3, 0);
}

Value Pet::toParams() const {
  Value record;
  writeRecord(Fields::identity, *this, record);
  writeRecord(Fields::growth, *this, record);
  record.set("skills", writtenSkills());
  record.set("equips", equips_);
  record.set("fumos", fumo_);
  record.set("practice_attr", practice_attr_);
  return record;
}

// -- How it looks

int Pet::getHeroType() const { return HeroType::NONE; }

int Pet::getModelID() const {
  const int grown = nth(getModelIDs(), star_ - 1);
  return grown != 0 ? grown : tables::hero->modelID(tableID_);
}

const std::string& Pet::getSmallCard() const {
  static const std::string card = "images/small_card/10001001.png";
  return card;
}

bool Pet::checkHomeStyleIsUsed(int itemID) const { return isInTable(petStyles, itemID); }

// -- Hatching

int Pet::getEgg() const { return tables::hero->getEgg(tableID_); }

bool Pet::isHasEgg() const {
  return getSuiPian() >= TotalStarSuipian[star_] || itemCount(getEgg()) > 0;
}

void Pet::stoneSummonHero(const Done& done) {
  const bool hasEgg = itemCount(getEgg()) > 0;
  Ask(selfPlayer(), mid::PET_SUMMON, {{"table_id", tableID_}})
      .spend(hasEgg ? getEgg() : getSuiPianID(), hasEgg ? 1 : TotalStarSuipian[star_])
      .onOk([self = Ref<Pet>(this)](const Value& reply) { self->applySummoned(reply); })
      .then(done);
}

void Pet::applySummoned(const Value& record) {
  if (!record.has("table_id")) return;
  populate(record);
  SelfPlayer& player = selfPlayer();
  playerID_ = player.playerID;
  player.addPet(this);
  for (const HatchWatcher& watcher : Registered<HatchWatcher>::all()) watcher.checkIsMakingChild();
}

int64_t Pet::getHatchEnd() const {
  return birthday_ + static_cast<int64_t>(tables::hero->getHatchTime(tableID_));
}

std::optional<int64_t> Pet::getHatchTimeLeft() const {
  if (is_show_ != 0 || !isCollected_) return {};
  return getHatchEnd() - serverTime().getServerTime();
}

int64_t Pet::getClearCDCost(int64_t now) const {
  const int64_t hours = (std::max<int64_t>(getHatchEnd() - now, 0) + 3599) / 3600;
  return hours * static_cast<int64_t>(tables::misc->petHatchCostParam);
}

void Pet::clearCD(const Done& done) {
  const Ref<Pet> self = this;
  // If hatching fails, the wait is still paid off: the egg is due, and its HatchWatcher retries.
  const auto wait = [self, done](int code, const Value& reply) {
    self->birthday_ -= std::max<int64_t>(self->getHatchTimeLeft().value_or(0), 0);
    done(code, reply);
  };
  const auto show = [self, done, wait] {
    self->setShow(doneIfOk(selfPlayer(), done, wait), self->petID_);
  };
  Ask(selfPlayer(), mid::PET_CLEAN_CD, {{"pet_id", petID_}})
      .then(doneIfOk(selfPlayer(), show, done));
}

void Pet::setShow(const Done& done, int64_t petID) {
  Ask(selfPlayer(), mid::PET_SET_SHOW, {{"pet_id", petID}})
      .onOk([self = Ref<Pet>(this)](const Value&) { self->is_show_ = 1; })
      .then(done);
}

// -- Growth

int64_t Pet::getAddExp() const { return tables::petExp->exp(level_); }

int64_t Pet::totalExp(int level) const { return tables::petExp->totalExp(level); }

static void spendDrink(Ask& ask, const Value& drink) {
  int item = 0;
  update(item, drink["item_id"]);
  ask.spend(item, drink["item_num"].integer());
}

void Pet::feed(Value params, const Done& done) {
  if (!params.has("pet_id")) params.set("pet_id", petID_);
  Ask ask(selfPlayer(), mid::PET_FEED, params);
  spendDrink(ask, params);
  ask.then(done);
}

void Pet::selfDrink(const Value& items, const Done& done) {
  Ask ask(selfPlayer(), mid::PET_USE_EXP_ITEMS, {{"items", items}, {"pet_id", petID_}});
  for (const Value& drink : items) spendDrink(ask, drink);
  ask.then(done);
}

void Pet::evolution(const Done& done) {
  Ask(selfPlayer(), mid::PET_EVOLVE, {{"pet_id", petID_}})
      .spend(getSuiPianID(), StarLevelSuipian[star_ + 1])
      .onOk([self = Ref<Pet>(this)](const Value&) { ++self->star_; })
      .then(done);
}

void Pet::powerUp(const Done& done) {
  if (color_ >= MAX_HERO_COLOR) return;
  Ask(selfPlayer(), mid::PET_ADVANCE, {{"pet_id", petID_}})
      .onOk([self = Ref<Pet>(this)](const Value&) { self->advanceColor(); })
      .then(done);
}

void Pet::oneKeyPowerUp(const Done& done) {
  Ask(selfPlayer(), mid::PET_ONE_KEY_UP, {{"pet_id", petID_}})
      .onOk([self = Ref<Pet>(this)](const Value&) {
        if (self->color_ < tables::misc->maxPetColor) {
          self->advanceColor();
        } else {
          self->wearAll();
        }
      })
      .then(done);
}

void Pet::equipItems(int slot, const Done& done) {
  if (petID_ == nobody) return done(error::ERROR);
  requestEquip(mid::PET_EQUIP, {{"pet_id", petID_}}, slot, done);
}

void Pet::oneKeyEquip(const std::vector<int>& slots, const Done& done) {
  Ask(selfPlayer(), mid::PET_ONE_KEY_EQUIP, {{"pet_id", petID_}})
      .onOk([self = Ref<Pet>(this), slots](const Value&) {
        for (int slot : slots) {
          self->wear(slot);
          dispatchEvent(event::HERO_EQUIP_CHANGED, {{"index", slot}});
        }
      })
      .then(done);
}

// -- Skills

int Pet::skillSlots() const { return SKILL_INDEX::Awake; }

// The awakening skill begins where a hero's does.
int Pet::skillExtra(int slot) const {
  return slot == SKILL_INDEX::Awake ? SKILL_EXTRA[slot] : PET_SKILL_EXTRA[slot];
}

int Pet::getPetStarSkillLevel(int skillID, int slot) const {
  if (slot <= 0 || !checkSkillChange(slot)) return 0;
  if (tables::skill->petStarType(skillID) != PetStarType::ADD_SKILL) return 0;
  return std::max(static_cast<int>(nth(tables::skill->desc4NumStep(skillID), 2)), 0);
}

int Pet::getSkillLimitLevel(int slot) const {
  return level_ + getPetStarSkillLevel(getSkillId(slot), slot);
}

int Pet::getSkillLevelByID(int skillID) const {
  if (skillID == tables::hero->pugong(tableID_)) return level_;
  for (int slot = 1; slot <= skillSlots(); ++slot) {
    if (getSkillId(slot) == skillID) return std::min(getSkillLevel(slot), getSkillLimitLevel(slot));
  }
  return 0;
}

int64_t Pet::getBooksSpent(int slot, int count) const {
  int64_t books = 0;
  for (int i = 1; i <= count; ++i)
    books += tables::petSkillBook->getBookNum(getSkillLevel(slot) - i);
  return books;
}

void Pet::skilllevelUp(const std::vector<int>& slots, const Done& done,
                       const std::vector<int>& counts) {
  if (slots.empty() || counts.empty()) return done(error::ERROR);
  // Counted now, as the player may go on training before the reply comes.
  int64_t books = 0;
  for (int i = 1; i <= static_cast<int>(slots.size()); ++i) {
    books += getBooksSpent(nth(slots, i), nth(counts, i));
  }
  Ask(selfPlayer(), mid::PET_UPGRADE_ALL_SKILL,
      {{"pet_id", petID_},
       {"skill_colors", joinText(slots, "|")},
       {"skill_counts", joinText(counts, "|")}})
      .spend(static_cast<int>(tables::misc->skillBookItem), books)
      .onOk([](const Value&) { dispatchEvent(event::PET_UPDATE_SKILL_BOOK); })
      .then(done);
}

}  // namespace vyn
