#include "base/tables/misc.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/events/specials/ferrow/walk.h"
#include "server/answers/modes/wounds.h"
#include "server/veteran.h"

// The road to the old lighthouse. Each answer is a step of the party's walk.
namespace server {
namespace {

using namespace vyn::ferrow;
using vyn::Activities, vyn::mid, vyn::tables::misc, vyn::FerrowShopTable, vyn::FerrowEventTable;

const Registered<ServedActivity> lighthouseRoad{
    {.id = Activities::FerrowFestival,
     .begin = [](const Value&, World&) -> Value {
       return {{"base_info", {{"energy", misc->ferrowMaxEnergy}, {"passes", 0}}},
               {"member_infos", Value::list()},
               {"met", Value::record()}};
     },
     .newDay =
         [](Value& details, const Value&, World&) {
           Value& base = details.edit("base_info");
           base.set("energy", std::max(base["energy"].integer(),
                                       boughtEnergy.left(base, misc->ferrowMaxEnergy)));
         },
     .tell =
         [](Value& details, const Value&, World&) {
           boughtEnergy.clear(details.edit("base_info"));
           // The client asks for these separately.
           details.remove("log");
           details.remove("met");
         },
     .playOut =
         [](Value& details, Value& player) {
           refundTries(boughtEnergy, details.edit("base_info"), player, Activities::FerrowFestival);
         }}};

void requireLantern(const Value& player) {
  if (player["vip"].toInt() < lanternVip) throw Refusal{notPossible};
}

using Fields = std::vector<const char*>;
const Fields wholeRecord{"base_info", "member_infos", "awards", "map_info", "boss_info"},
    progress{"map_info", "base_info", "member_infos"};

Value step(World& world, void (Walk::*take)(), const Fields& told) {
  Walk walk(world);
  (walk.*take)();
  return walk.end(told);
}

Value baseNow(World& world) {
  return detailsNow(world, Activities::FerrowFestival, {"base_info"})["base_info"];
}

}  // namespace

// -- At home

ANSWER(mid::FERROW_SELECT_TEAM) {
  Walk walk(world);
  walk.choose(request);
  return walk.end(wholeRecord);
}

ANSWER(mid::FERROW_SELECT_VIP) {
  Walk walk(world);
  const bool wanted = request["is_vip"].number() != 0;
  if (walk.isOnRoad()) throw Refusal{notPossible};
  if (wanted) requireLantern(player);
  walk.editBase().set("is_vip", wanted ? 1 : 0);
  walk.end();
  return baseNow(world);
}

// By a sandwich (1) or for crystals (2).
ANSWER(mid::FERROW_RECOVER_ENERGY) {
  Walk walk(world);
  const int type = request["recover_type"].toInt(), count = request["num"].toInt();
  if (count < 1 || count > 99 || (type != 1 && type != 2)) throw Refusal{notPossible};
  if (type == 1) takeItem(player, misc->ferrowRecoverEnergyItem, count);
  const int64_t price = type == 2 ? int64_t{misc->ferrowRecoverEnergyCost} * count : 0;
  const int energy = misc->ferrowRecoverEnergy * count;
  buyTries(boughtEnergy, walk.editBase(), player, energy, price);
  walk.editBase().set("energy", walk.base()["energy"].toInt() + energy);
  return walk.end({"base_info"});
}

ANSWER(mid::FERROW_START_ADVENTURE) {
  return step(world, &Walk::setOut, {"base_info", "map_info"});
}
ANSWER(mid::FERROW_RESET_ADVENTURE) { return step(world, &Walk::goHome, wholeRecord); }

// Somebody else walks the rest of the way, and brings what lies at its end.
ANSWER(mid::FERROW_SWEEP) {
  Walk walk(world);
  return walk.sweep();
}

// -- On the road

ANSWER(mid::FERROW_GET_EVENT) {
  step(world, &Walk::arrive, {});
  return baseNow(world);
}

ANSWER(mid::FERROW_SELECT_BRANCH) {
  Walk walk(world);
  walk.leaveFog();
  walk.end();
  return {{"event_id", walk.event()}};
}

ANSWER(mid::FERROW_SELECT_DIALOG) {
  Walk walk(world);
  walk.answer(request["index"].toInt());
  return walk.end({"map_info", "base_info"});
}

ANSWER(mid::FERROW_END_DIALOG) {
  Walk walk(world);
  if (request["event_id"].toInt() != walk.event()) throw Refusal{notPossible};
  walk.endDialogue(request["dialog_id"].toInt(), request["params"]);
  return walk.end(progress);
}

ANSWER(mid::FERROW_CHECK_AVOID_DAMAGE) { return step(world, &Walk::tryToAvoid, wholeRecord); }
ANSWER(mid::FERROW_AVOID_DAMAGE) { return step(world, &Walk::faceDanger, wholeRecord); }
ANSWER(mid::FERROW_ADVENTURE_SPY) { return step(world, &Walk::spy, {"base_info"}); }
ANSWER(mid::FERROW_SKIP_ADVENTURE) { return step(world, &Walk::hurryOn, progress); }

ANSWER(mid::FERROW_SET_EXTRA_PARTNER) {
  Walk walk(world);
  walk.addFriends(request);
  return walk.end(wholeRecord);
}

ANSWER(mid::FERROW_ADVENTURE_LOG) {
  const Value& details = activityDetails(world, Activities::FerrowFestival);
  return {{"log", details["log"]}, {"met", details["met"]}};
}

// -- Provisions

ANSWER(mid::FERROW_BUY_SHOP_ITEMS) {
  Walk walk(world);
  int64_t held = 0;
  for (int item : vyn::tables::ferrowShop->ids()) held += itemCount(player, item);
  int64_t left = walk.base()["shells"].integer();
  std::vector<Gift> goods;
  for (int item : heroIDsOf(request["item_ids"])) {
    if (!vyn::tables::ferrowShop->has(item)) throw Refusal{notPossible};
    left -= priceOfProvision(walk.members(), item);
    goods.push_back({item, 1});
    ++held;
  }
  const bool isAtStall = vyn::tables::ferrowEvent->type(walk.event()) == FerrowEventTable::Stall;
  if (!isAtStall || held > misc->ferrowForestBagMaxNum) throw Refusal{notPossible};
  if (left < 0) throw Refusal{notEnough};
  requireRoom(player, goods);
  walk.editBase().set("shells", left);
  walk.end();
  grant(player, goods);
  return baseNow(world);
}

ANSWER(mid::FERROW_USE_ITEM) {
  Walk walk(world);
  walk.useProvision(request["item_id"].toInt(), request["init_id"].toInt());
  return walk.end({"member_infos"});
}

// -- For walks and tests

// "given ferrow_passed 3": the lighthouse has been reached this many times.
PREPARATION(ferrow_passed) {
  Walk walk(world);
  walk.editBase().set("is_passed", words[0].toInt() > 0 ? 1 : 0).set("passes", words[0]);
  walk.end();
}

// "given ferrow_party": the first five heroes and a pet are ready to go.
PREPARATION(ferrow_party) {
  Walk walk(world);
  std::vector<int> heroes;
  for (const Value& hero : player["heros"]) {
    if (heroes.size() < 5) heroes.push_back(hero["partner_id"].toInt());
  }
  walk.choose({{"partner_ids", heroes}, {"rent_pet_id", 10003002}});
  walk.end();
}

// "given ferrow_event 301 7": the party is on the road, and this event is at the seventh point.
PREPARATION(ferrow_event) {
  prepare(world, "ferrow_party");
  const int event = words[0].toInt(), point = words[1].toInt(1);
  Walk walk(world);
  walk.setOut();
  walk.editBase().set("event_id", event).set("shells", 40);
  walk.edit("map_info")
      .edit("points")
      .edit(static_cast<size_t>(point - 1))
      .set("event_id", event)
      .set("state", Here);
  walk.end();
}

// "given ferrow_fallen 1 3": these of the party have fallen.
PREPARATION(ferrow_fallen) {
  Walk walk(world);
  for (int number : words.integers()) {
    walk.edit("member_infos")
        .edit(static_cast<size_t>(number - 1))
        .set("hp", 0)
        .set("health", Fallen);
  }
  walk.end();
}

}  // namespace server
