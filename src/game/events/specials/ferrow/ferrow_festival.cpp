#include "game/events/specials/ferrow/ferrow_festival.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/LeftMenuType.h"

namespace vyn {

MODEL(FerrowFestival)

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
    if (!isLent) ferrow::train(*copy);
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
    ferrow::train(*copy);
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
  standing.resize(std::min<size_t>(standing.size(), ferrow::mostFighters));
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
      .onOk([this](const Value&) {
        front_.clear();
        seenLife.clear();
      })
      .then(std::move(done));
}

void FerrowFestival::setExtraPartner(const Value& friends, Done done) {
  ask(mid::FERROW_SET_EXTRA_PARTNER,
      {{"partner_ids", friends["partner_ids"]}, {"rent_partner_ids", friends["rent_partner_ids"]}})
      .then(std::move(done));
}

// -- At home

void FerrowFestival::recoverEnergy(int type, int count, Done done) {
  Ask request = ask(mid::FERROW_RECOVER_ENERGY, {{"recover_type", type}, {"num", count}});
  if (type == Sandwich) request.spend(tables::misc->ferrowRecoverEnergyItem, count);
  request.then(std::move(done));
}

// -- On the road

void FerrowFestival::endCurDialog(int dialogue, int index, const Value& extra, Done done) {
  Value params{{"event_id", getEventID()}, {"dialog_id", dialogue}, {"index", index}};
  if (!extra.empty()) params.set("params", extra);
  Ask request = ask(mid::FERROW_END_DIALOG, params);
  // After a fight they are seen once that has been shown.
  request.grant("awards", extra.empty() ? Show::AtOnce : Show::ByCaller);
  endsWalk(request);
  request.then(std::move(done));
}

void FerrowFestival::checkAvoidDamage(Done done) {
  ask(mid::FERROW_CHECK_AVOID_DAMAGE, getFormation()).then(std::move(done));
}

void FerrowFestival::avoidDamage(bool isAvoided, Done done) {
  ask(mid::FERROW_AVOID_DAMAGE, getFormation().set("is_avoid", isAvoided ? 1 : 0))
      .grant("awards")
      .then(std::move(done));
}

void FerrowFestival::buyShopItems(int item, int count, Done done) {
  const std::vector<int> items(static_cast<size_t>(count), item);
  ask(mid::FERROW_BUY_SHOP_ITEMS, {{"item_ids", joinText(items, "|")}})
      .grant("awards")
      .then(std::move(done));
}

void FerrowFestival::useItem(int item, int member, Done done) {
  ask(mid::FERROW_USE_ITEM, {{"item_id", item}, {"init_id", member}})
      .spend(item, 1)
      .then(std::move(done));
}

// -- The small house

void FerrowFestival::fightBoss(const Value& told, Done done) {
  Ask request = ask(mid::FERROW_FIGHT_BOSS, Value(told).set("use_item", isDelectBossItem_ ? 1 : 0));
  if (isDelectBossItem_) request.spend(tables::misc->ferrowTeleportItem, 1);
  request.grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) {
        for (const Value& award : reply["awards"]) bossAward_.add(award);
      })
      .then(std::move(done));
}

void FerrowFestival::showBossAwards(Done done) {
  const Value awards = std::exchange(bossAward_, Value::list());
  if (!awards.empty()) selfPlayer().showRewards(awards, std::move(done));
}

// The window of the won fight shows what it has brought, and gives it.
void FerrowFestival::completeTask(const Value& told, Done done) {
  ask(mid::FERROW_COMPLETE_TASK, told).then(std::move(done));
}

void FerrowFestival::summon(int chest, bool tenTimes, Done done) {
  ask(mid::FERROW_SUMMOM, {{"summon_type", chest}, {"summon_index", tenTimes ? 2 : 1}})
      .spend(ferrow::keyOf(chest), tenTimes ? 10 : 1)
      .grant("awards", Show::ByCaller)
      .then(std::move(done));
}

// What is left of the provisions stays on the road.
void FerrowFestival::endsWalk(Ask& ask) {
  if (!model<FerrowFestival>().isOnRoad()) return;
  ask.spend([](auto&) {
    return model<FerrowFestival>().isOnRoad() ? Value() : allOf(tables::ferrowShop->ids());
  });
}

}  // namespace vyn
