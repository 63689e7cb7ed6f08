#include "server/answers/coop/adventures.h"

#include "base/data/lists.h"
#include "game/coop/adventure/adventure_tables.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/coop/rooms.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

constexpr int64_t winsForAdventure = 15;

const AdventureKind& adventureKind(int kind) {
  const auto& kinds = Registered<AdventureKind>::all();
  const auto found = std::ranges::find(kinds, kind, &AdventureKind::kind);
  if (found == kinds.end()) throw Refusal{notPossible};
  return *found;
}

bool isUnderWay(const World& world, int kind, int64_t grace = 0) {
  const Value& adventure = world.player["adventures"][std::to_string(kind)];
  return adventure["end_time"].integer() + grace > world.now();
}

// Returns its info, or nothing when the player can't meet it.
Value beginAdventure(World& world, int kind, int64_t seconds) {
  if (world.player["lev"].toInt() < vyn::tables::adventureEvent->level(kind)) return {};
  const int64_t turn = world.player["adventures_met"][std::to_string(kind)].integer();
  Value info = adventureKind(kind).subject(world, turn);
  if (!info) return {};
  info.set("table_id", kind).set("end_time", world.now() + seconds);
  world.player.edit("adventures").set(std::to_string(kind), info);
  world.player.edit("adventures_met").set(std::to_string(kind), turn + 1);
  return info;
}

Value beginAdventure(World& world, int kind) {
  return beginAdventure(world, kind, vyn::tables::adventureEvent->timeLimit(kind));
}

bool letAdventureOccur(World& world, int kind) {
  Value info = beginAdventure(world, kind);
  if (!info) return false;
  world.pushNotice(vyn::NoticeType::ADVENTURE_EVENT_OCCUR, info);
  return true;
}

// The kinds take turns.
void meetAdventure(Value& player, World& world, const Value&) {
  const std::vector<int> kinds = vyn::tables::adventureEvent->getEventTableIds();
  for (size_t tried = 0; tried < kinds.size(); ++tried) {
    const int64_t turn = player["adventure_turn"].integer();
    player.set("adventure_turn", turn + 1);
    const int kind = vyn::inTurn(kinds, turn);
    if (!isUnderWay(world, kind) && letAdventureOccur(world, kind)) return;
  }
}

void countTowardsAdventure(Value& player, const Deed& done) {
  if (!done.countsFor({deed::fightWon, vyn::CampaignType::NORMAL})) return;
  const int64_t wins = player["adventure_wins"].integer() + done.count;
  player.set("adventure_wins", wins % winsForAdventure);
  if (wins >= winsForAdventure) plan(player, "adventure_met", 0, Value::record());
}

const Registered<DeedListener> adventurousDeeds{{countTowardsAdventure}};
const Registered<ScheduledAction> adventureMet{{"adventure_met", meetAdventure}};
const Registered<ScheduledAction> adventureFinished{
    {"adventure_finished", [](Value&, World& world, const Value& plan) {
       if (isUnderWay(world, plan["table_id"].toInt())) return;  // another one has begun
       world.pushNotice(vyn::NoticeType::ADVENTURE_EVENT_FINISH, {{"table_id", plan["table_id"]}});
     }}};

}  // namespace

Value activeAdventure(const World& world, int kind, int64_t grace) {
  if (!isUnderWay(world, kind, grace)) throw Refusal{vyn::adventureIsOver};
  return world.player["adventures"][std::to_string(kind)];
}

void finishAdventure(World& world, int kind, int seconds) {
  world.player.edit("adventures").remove(std::to_string(kind));
  countDeed(world.player, {.name = "adventure_finished", .kind = kind});
  plan(world.player, "adventure_finished", world.now() + seconds, {{"table_id", kind}});
}

ANSWER(mid::GET_ADVENTURE_LIST) {
  Value list = Value::record();
  for (int kind : vyn::tables::adventureEvent->getEventTableIds()) {
    if (isUnderWay(world, kind)) list.set(std::to_string(kind), activeAdventure(world, kind));
  }
  constexpr int gate = vyn::ChatTextType::ADVENTURE_DEFENSE;
  return {
      {"adventure_list", {{"list", list}}},
      {"defense_room", Room::exists(player, gate) ? Room(world, gate).reply() : Value::record()}};
}

ANSWER(mid::GET_ADVENTURE_INFO) {
  const AdventureKind& kind = adventureKind(request["table_id"].toInt());
  const Value info = activeAdventure(world, kind.kind);
  return {{"detail", kind.detail ? kind.detail(world, info) : Value::record()}};
}

VETERAN(adventures, Features) {
  for (int kind : vyn::tables::adventureEvent->getEventTableIds()) beginAdventure(world, kind);
}

PREPARATION(adventure) {
  const int kind = words[0].toInt();
  const int64_t end = beginAdventure(world, kind, words[1].integer(3600))["end_time"].integer();
  for (int other : vyn::tables::adventureEvent->getEventTableIds()) {
    if (other == kind || !isUnderWay(world, other)) continue;
    Value& info = player.edit("adventures").edit(std::to_string(other));
    info.set("end_time", std::max(info["end_time"].integer(), end + 60));
  }
}
PREPARATION(adventure_occurs) { letAdventureOccur(world, words[0].toInt()); }
PREPARATION(no_adventures) { player.set("adventures", Value::record()); }

}  // namespace server
