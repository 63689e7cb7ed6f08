#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"

#include "base/names/state_names.h"
#include "base/storage/small_records.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/events/festivals/dragon_boat/common/rowers.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"

namespace vyn {

std::vector<Ref<Hero>> DragonBoat2017::getTeams() const {
  std::vector<Ref<Hero>> crew = selfPlayer().getHerosByHeroIDs(details()["base_info"]["formation"]);
  std::erase_if(crew, [](const Ref<Hero>& hero) { return !mayRow(hero->getFirstTableID()); });
  constexpr int wren = 10001001;
  if (crew.empty()) {
    if (const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(wren)) crew.push_back(hero);
  }
  return crew;
}

int DragonBoat2017::getBoatID() const {
  const Value stored =
      db::record<StateVariable>().getState(selfPlayer().playerID, state::DRAGON_BOAT2017_BOATID);
  return std::max(stored.toInt(), 1);
}

void DragonBoat2017::setBoatID(int boat) {
  db::record<StateVariable>().setState(selfPlayer().playerID, state::DRAGON_BOAT2017_BOATID,
                                       std::to_string(boat));
  changed();
}

void DragonBoat2017::startBoating(int boat, int tickets, Done done) {
  ask(mid::START_BOAT2017_FIGHT, {{"boat_id", boat}, {"ticket_num", tickets}})
      .spend(tables::misc->activityDragonBoatTicket, tickets)
      .onOk(keeps(Kept{"formation", "base_info.formation"},
                  Kept{"left_times", "base_info.left_times"},
                  Kept{"daily_ticket_num", "base_info.daily_ticket_num"}))
      .onOk([this, boat, tickets](const Value&) {
        race.begin({{"boat_id", boat}, {"tickets", tickets}});
      })
      .then(done.onlyOk());
}

void DragonBoat2017::endBoating(int passed, Done done, Show show) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", passed}})
      .grant("awards", show)
      .onOk([this](const Value&) { race.finish(); })
      .then(std::move(done));
}

void DragonBoat2017::applyCrew(const std::string& ids) {
  change([&ids](Value& details) {
    details.edit("base_info").set("formation", splitToNumber<int64_t>(ids, '|'));
  });
}

std::vector<Goods> DragonBoat2017::goods() const {
  const auto& shop = *tables::activityDragonshipShop;
  const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(shop.fansHero);
  const bool isFan = hero && hero->getStar() >= shop.fansStars;
  const Value bought = getBuyTimes();
  std::vector<Goods> goods;
  for (int row : shop.ids()) {
    if (row == shop.fansRow && !isFan) continue;
    const int limit = shop.buyLimit(row);
    goods.push_back({.id = row,
                     .reward = {shop.itemId(row), shop.itemNum(row)},
                     .price = shop.cost(row),
                     .bought = bought[std::to_string(row)].toInt(),
                     .limit = limit > 0 ? limit : Goods::noLimit});
  }
  return goods;
}

void DragonBoat2017::exchange(int goods, Done done) {
  ask(mid::DRAGON_BOAT2017_EXCHANGE, {{"id", goods}})
      .spend(tables::misc->activityDragonBoatReward, tables::activityDragonshipShop->cost(goods))
      .grant("awards")
      .onOk(keeps("buy_limit_info"))
      .then(std::move(done));
}

MODEL(DragonBoat2017)

static const Registered<Activity> moonlightRegatta{
    {.id = Activities::DragonBoat2017,
     .entries = {{.text = "DRAGON_BOAT2017_ENTER", .feature = "dragon_boat2017_main"}},
     .status = [](const Value&) {
       return tr("DRAGON_BOAT2017_TICKETS", itemCount(tables::misc->activityDragonBoatTicket));
     }}};

}  // namespace vyn
