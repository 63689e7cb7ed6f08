#include "game/events/specials/ferrow/ferrow_festival.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/LeftMenuType.h"

namespace vyn {

MODEL(FerrowFestival)

namespace {

// Provisions left over at the end of a walk are lost.
Value provisionsLeft(const Value&) { return ownedAmounts(tables::ferrowShop->ids()); }
Value provisionsLeftIfHome(const Value& reply) {
  const bool isHome =
      reply["is_complete"].toInt() == 1 || hasValue(reply["base_info"]["is_on_road"], 0);
  return isHome ? provisionsLeft(reply) : Value();
}

}  // namespace

FerrowFestival::FerrowFestival() : EventModel(Activities::FerrowFestival) {}

// -- The party

std::vector<Ref<Hero>> FerrowFestival::getMemberHeros() const {
  std::vector<Ref<Hero>> heroes;
  for (const Value& member : getMemberInfos()) {
    if (!ferrow::isFighter(member)) continue;
    const int tableID = member["table_id"].toInt();
    const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(tableID);
    const bool isLent = member["partner_type"].toInt() == ferrow::LentHero || !own;
    const Ref<Hero> copy =
        isLent ? ferrow::lentMember(tableID, false).as<Hero>() : Hero::from(own->toParams());
    if (!isLent) ferrow::equaliseStrength(*copy);
    copy->notes.set("type", isLent ? LeftMenuType::RENT_HERO : LeftMenuType::SELF_HERO);
    copy->notes.set("member", member);
    heroes.push_back(copy);
  }
  return heroes;
}

Ref<Pet> FerrowFestival::getMemberPet() const {
  for (const Value& member : getMemberInfos()) {
    if (ferrow::isFighter(member)) continue;
    const bool isLent = member["partner_type"].toInt() == ferrow::LentPet;
    const Ref<Pet> own =
        isLent ? Ref<Pet>() : selfPlayer().getPetByID(member["partner_id"].integer());
    if (!own) return ferrow::lentMember(member["table_id"].toInt(), true).as<Pet>();
    const Ref<Pet> copy = Pet::from(own->toParams());
    ferrow::equaliseStrength(*copy);
    return copy;
  }
  return {};
}

const Value& FerrowFestival::getHeroStatus(int tableID) const {
  static const Value nobody;
  const int before = tables::hero->beforeAwaken(tableID);
  for (const Value& member : getMemberInfos()) {
    const int id = member["table_id"].toInt();
    if (id == tableID || id == before) return member;
  }
  return nobody;
}

bool FerrowFestival::checkTeamHasAlive() const {
  return std::ranges::any_of(getMemberInfos(), [](const Value& member) {
    return ferrow::isFighter(member) && ferrow::isAlive(member);
  });
}

std::vector<int> FerrowFestival::front() const {
  std::vector<int> standing;
  for (const Value& member : getMemberInfos()) {
    if (ferrow::isFighter(member) && ferrow::isAlive(member)) {
      standing.push_back(member["init_id"].toInt());
    }
  }
  std::vector<int> chosen;
  for (int member : front_) {
    if (isInTable(standing, member)) chosen.push_back(member);
  }
  if (!chosen.empty()) return chosen;
  standing.resize(std::min<size_t>(standing.size(), ferrow::maxFighters));
  return standing;
}

void FerrowFestival::setFront(std::vector<int> members) {
  front_ = std::move(members);
  changed();
}

Value FerrowFestival::getFormation() const {
  int pet = 0;
  for (const Value& member : getMemberInfos()) {
    if (!ferrow::isFighter(member)) pet = member["init_id"].toInt();
  }
  return {{"partner_ids", joinText(front(), "|")}, {"pet_id", pet}};
}

void FerrowFestival::setSelectTeam(const Value& team, Done done) {
  ask(mid::FERROW_SELECT_TEAM, team)
      .onOk(keepsAll())
      .onOk([this](const Value&) {
        front_.clear();
        seenLife.clear();
      })
      .then(std::move(done));
}

void FerrowFestival::setExtraPartner(const Value& friends, Done done) {
  ask(mid::FERROW_SET_EXTRA_PARTNER,
      {{"partner_ids", friends["partner_ids"]}, {"rent_partner_ids", friends["rent_partner_ids"]}})
      .onOk(keepsAll())
      .then(std::move(done));
}

// -- What replies contain

FerrowFestival::TakeOver FerrowFestival::keepsAll() {
  return [this](const Value& reply) {
    if (reply.empty()) return;
    isComplete_ = isFirstComplete_ = false;
    change([&reply](Value& details) {
      for (const char* field : {"base_info", "member_infos", "awards", "map_info"}) {
        details.set(field, reply[field]);
      }
    });
    keeps("boss_info")(reply);
  };
}

FerrowFestival::TakeOver FerrowFestival::keepsStep() {
  return [this](const Value& reply) {
    update(skillEffect_, reply["skill_effect"]);
    isComplete_ = reply["is_complete"].toInt() == 1;
    isFirstComplete_ = reply["is_first_complete"].toInt() == 1;
    keeps("map_info", "base_info", "member_infos")(reply);
  };
}

FerrowFestival::TakeOver FerrowFestival::listsAwards() {
  return [this](const Value& reply) {
    change([&reply](Value& details) {
      for (const Value& award : reply["awards"]) details.edit("awards").add(award);
    });
  };
}

// -- At home

bool FerrowFestival::hasEnergyFor(int cost) const {
  return details()["base_info"]["energy"].isNothing() || energy() >= cost;
}

void FerrowFestival::recoverEnergy(int type, int count, Done done) {
  Ask request = ask(mid::FERROW_RECOVER_ENERGY, {{"recover_type", type}, {"num", count}});
  if (type == Sandwich) request.spend(tables::misc->ferrowRecoverEnergyItem, count);
  request.onOk(keeps("base_info")).then(std::move(done));
}

void FerrowFestival::startAdventure(Done done) {
  ask(mid::FERROW_START_ADVENTURE)
      .onOk(keepsStep())
      .onOk([this](const Value&) {
        change([](Value& details) { details.set("awards", Value::list()); });
      })
      .then(std::move(done));
}

// A guide who takes over on the road brings the party home.
void FerrowFestival::sweep(Done done) {
  const bool wasOnRoad = isOnRoad();
  Ask request = ask(mid::FERROW_SWEEP);
  if (wasOnRoad) request.spend(provisionsLeft);
  request.grant("awards", Show::ByCaller)
      .onOk(keeps("base_info"))
      .onOk(listsAwards())
      .onOk([this, wasOnRoad](const Value&) {
        change([wasOnRoad](Value& details) {
          details.set("member_infos", ferrow::atHome(details["member_infos"]));
          if (wasOnRoad) details.edit("base_info").set("is_on_road", 0);
        });
      })
      .then(std::move(done));
}

// -- On the road

// If the server doesn't say so, its map shows it.
bool FerrowFestival::isOnRoad() const {
  const Value& told = details()["base_info"]["is_on_road"];
  if (!told.isNothing()) return told.toInt() == 1;
  return !isComplete_ && !details()["map_info"]["points"].empty();
}

int FerrowFestival::point() const { return ferrow::pointOn(details()["map_info"]); }

void FerrowFestival::getEvent(Done done) {
  ask(mid::FERROW_GET_EVENT)
      .onOk(keeps(Kept{"", "base_info"}))
      .onOk([this](const Value& reply) {
        change([&reply](Value& details) { ferrow::meet(details, reply["event_id"].toInt()); });
      })
      .then(std::move(done));
}

void FerrowFestival::selectBranch(Done done) {
  ask(mid::FERROW_SELECT_BRANCH)
      .onOk([this](const Value& reply) {
        const int event = reply["event_id"].toInt(getEventID());
        change([event](Value& details) { ferrow::meet(details, event); });
      })
      .then(std::move(done));
}

// The reply names the next dialogue only where the server has drawn it at random.
void FerrowFestival::selectDialog(int index, Done done) {
  const int chosen = nth(ferrow::nextDialogues(getEventID(), dialogue()), index);
  ask(mid::FERROW_SELECT_DIALOG, {{"index", index}})
      .onOk(keeps("map_info", "base_info"))
      .onOk([this, chosen](const Value& reply) {
        if (reply["base_info"].has("dialog_id")) return;
        change([chosen](Value& details) { details.edit("base_info").set("dialog_id", chosen); });
      })
      .then(std::move(done));
}

void FerrowFestival::skipAdventure(Done done) {
  ask(mid::FERROW_SKIP_ADVENTURE)
      .spend(provisionsLeftIfHome)
      .grant("awards")
      .onOk(keepsStep())
      .onOk(listsAwards())
      .then(done.onlyOk());
}

void FerrowFestival::resetAdventure(Done done) {
  ask(mid::FERROW_RESET_ADVENTURE).spend(provisionsLeft).onOk(keepsAll()).then(std::move(done));
}

void FerrowFestival::endCurDialog(int dialogue, int index, const Value& extra, Done done) {
  Value params{{"event_id", getEventID()}, {"dialog_id", dialogue}, {"index", index}};
  if (!extra.empty()) params.set("params", extra);
  ask(mid::FERROW_END_DIALOG, params)
      .spend(provisionsLeftIfHome)
      // After a fight the awards wait until it has been shown.
      .grant("awards", extra.empty() ? Show::AtOnce : Show::ByCaller)
      .onOk(keepsStep())
      .onOk(listsAwards())
      .then(std::move(done));
}

void FerrowFestival::checkAvoidDamage(Done done) {
  ask(mid::FERROW_CHECK_AVOID_DAMAGE, getFormation()).onOk(keepsAll()).then(std::move(done));
}

// The reply lists all that the walk has brought. The new ones come last.
void FerrowFestival::avoidDamage(bool isAvoided, Done done) {
  ask(mid::FERROW_AVOID_DAMAGE, getFormation().set("is_avoid", isAvoided ? 1 : 0))
      .grant([this](const Value& reply) {
        Value fresh = Value::list();
        const Value& all = reply["awards"];
        for (size_t place = getAwards().size(); place < all.size(); ++place) fresh.add(all[place]);
        return fresh;
      })
      .onOk(keepsAll())
      .then(std::move(done));
}

void FerrowFestival::buyShopItems(int item, int count, Done done) {
  const std::vector<int> items(static_cast<size_t>(count), item);
  ask(mid::FERROW_BUY_SHOP_ITEMS, {{"item_ids", joinText(items, "|")}})
      .grant(item, count, Show::AtOnce)
      .onOk(keeps(Kept{"", "base_info"}))
      .then(std::move(done));
}

void FerrowFestival::useItem(int item, int member, Done done) {
  ask(mid::FERROW_USE_ITEM, {{"item_id", item}, {"init_id", member}})
      .spend(item, 1)
      .onOk(keeps("member_infos"))
      .then(std::move(done));
}

// -- The small house

void FerrowFestival::fightBoss(const Value& told, Done done) {
  Ask request = ask(mid::FERROW_FIGHT_BOSS, Value(told).set("use_item", isDelectBossItem_ ? 1 : 0));
  if (isDelectBossItem_) request.spend(tables::misc->ferrowTeleportItem, 1);
  request.grant("awards", Show::ByCaller)
      .onOk(keeps("boss_info"))
      .onOk([this](const Value& reply) {
        for (const Value& award : reply["awards"]) bossAward_.add(award);
      })
      .then(std::move(done));
}

void FerrowFestival::showBossAwards(Done done) {
  const Value awards = std::exchange(bossAward_, Value::list());
  if (!awards.empty()) selfPlayer().showRewards(awards, std::move(done));
}

// The awards are granted and shown by the victory window.
void FerrowFestival::completeTask(const Value& told, Done done) {
  ask(mid::FERROW_COMPLETE_TASK, told).onOk(keeps("note_info")).then(std::move(done));
}

void FerrowFestival::summon(int chest, bool tenTimes, Done done) {
  ask(mid::FERROW_SUMMOM, {{"summon_type", chest}, {"summon_index", tenTimes ? 2 : 1}})
      .spend(ferrow::keyOf(chest), tenTimes ? 10 : 1)
      .grant("awards", Show::ByCaller)
      .then(std::move(done));
}

void FerrowFestival::changeSummonType(int chest, Done done) {
  ask(mid::FERROW_CHANGE_SUMMON_TYPE, {{"summon_type", chest}})
      .onOk([this, chest](const Value&) {
        activityList().mergeDetails(activity, {{"summon_info.white", chest}});
      })
      .then(std::move(done));
}

void FerrowFestival::exchangeSkillBook(int notes, Done done) {
  ask(mid::FERROW_EXCHANGE_SKILL_BOOK, {{"id", notes}})
      .spend(ferrow::lampOil, ferrow::priceOfSkillNotes)
      .grant(notes, 1, Show::AtOnce)
      .onOk(keeps("base_info"))
      .then(std::move(done));
}

}  // namespace vyn
