// What only the server may know of the activities with missions.

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/activities/missions/mission_tables.h"
#include "game/activities/missions/pendants.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/belongings.h"

namespace server {
using vyn::Activities;
using vyn::mid;

namespace {

const Registered<ServedActivity> goodDeeds{
    {.id = Activities::PointExchange, .begin = [](const Value&, World&) -> Value {
       return {{"mission_ids", vyn::tables::activityMission->ids()}};
     }}};

// -- The Sealed Pendants

Value toldMissions(const Value& details) {
  int id = 0;
  Value missions = Value::list();
  for (Value mission : details["mission_list"]) {
    missions.add(mission.set("mission_id", ++id).set("is_award", mission["is_complete"]));
  }
  return missions;
}

// Behind each seal is a pendant that the player lacks. Returns 0 if none can be opened.
int openSeal(Value& details) {
  const std::vector<std::string> held = details["collect_items"].texts();
  std::vector<int> sealed = vyn::tables::misc->activityDecodePandent;
  std::erase_if(sealed, [&](int pendant) { return isInTable(held, std::to_string(pendant)); });
  const Value told = Value(details).set("mission_list", toldMissions(details));
  if (sealed.empty() || !vyn::canOpenSeal(told)) return 0;
  const int found = engine::dice().drawOne(sealed);
  details.edit("collect_items").add(std::to_string(found));
  return found;
}

const Registered<ServedActivity> sealedPendants{
    {.id = Activities::Decode,
     .tell = [](Value& details, const Value&,
                World&) { details.set("mission_list", toldMissions(details)); },
     .hasRedMark =
         [](const vyn::ActivityFacts& facts) { return vyn::canOpenSeal(facts.record["details"]); },
     .claim = [](const Value&, Value&, World& world) -> Value {
       const int found = openSeal(playableDetails(world, Activities::Decode));
       if (found == 0) throw Refusal{notPossible};
       return {{"pendant", found}};
     },
     .playOut =
         [](Value& details, Value&) {
           while (openSeal(details) != 0) {
           }
         }}};

// -- The Bargain Cellar

const Registered<PrizeAnnouncer> bargainsOfOthers{
    {.activity = Activities::SPShop, .prize = [](const Crowd::Deed& luck) -> Value {
       const std::vector<int>& goods = vyn::tables::discountShopLocked->ids();
       const int which = luck.number(1, static_cast<int>(goods.size()));
       return {{"table_id", vyn::nth(goods, which)}};
     }}};

ANSWER(mid::DISCOUNT_SHOP_GET_TASK) {
  return {{"awards", claimStep(world, Activities::SPShop, request["mission_id"].toInt(),
                               {{"sub_award_id", vyn::asTask}})}};
}

}  // namespace
}  // namespace server
