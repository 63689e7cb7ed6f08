#include "game/coop/adventure/defense/adventure_defense.h"
#include "base/tables/misc.h"
#include "game/battle/modes/battle_params.h"
#include "game/battle/rules/battle_const.h"
#include "game/coop/adventure/adventure_tables.h"
#include "names/AdventureDefenseBusyType.h"
#include "names/AdventureEventType.h"
#include "names/AdventureFunctionType.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/RoomType.h"
#include "names/mid.h"
#include "server/answers/coop/adventures.h"
#include "server/answers/coop/rooms.h"
#include "server/answers/guild/lending.h"
#include "server/fights.h"
#include "server/mail.h"

// Three monsters at the gate. One member at a time holds a monster: first to choose a team, then to
// fight. Mates fight by the battle's rules and take as long as that does. When all three are down
// the gift comes by mail, also to a player who helps in another's room, a few times a day.
namespace server {
using vyn::mid;

DAILY_RESET("defenses_helped") { return 0; }

namespace {
using Busy = vyn::AdventureDefenseBusyType;
using GateNotice = vyn::AdventureFunctionType;

constexpr int gateRoom = vyn::ChatTextType::ADVENTURE_DEFENSE;
constexpr int gateAdventure = vyn::AdventureEventType::DEFENSE;
constexpr int gateMonsters = vyn::AdventureDefense::positions;
constexpr int rewardedDefenses = 3, expOfDefense = 120;
// Seconds. The last monster is left to the player for a while.
constexpr int matesChoose = 4, matesRest = 10, matesLeaveLast = 90, maxGateFightSeconds = 300;

int gateCampaignFor(int level) {
  const vyn::AdventureDefenseTable& table = *vyn::tables::adventureDefense;
  int found = table.ids().front();
  for (int id : table.ids()) {
    if (table.level(id) <= level) found = id;
  }
  return found;
}

// The monsters of a room. In its state each is {holder, busy_type, until, star, victor, tries}.
class Gate {
 public:
  explicit Gate(Room room) : room_(room) {}

  Value reply() {
    Value reply{{"room_info", room_.info()}, {"monster_statuses", victors()}};
    for (int pos = 1; pos <= gateMonsters; ++pos) {
      reply.edit("pos_statuses").add(statusOf(pos));
      reply.edit("challenge_times").add(triesOf(room_.self(), pos));
    }
    return reply;
  }

  int battleOf(int pos) const {
    return vyn::nth(vyn::tables::adventureDefense->battleId(campaign()), pos);
  }
  bool isStanding(int pos) { return !at(pos)["victor"]; }
  bool isFree(int pos) { return isStanding(pos) && !at(pos)["holder"]; }
  bool isHeld() { return count(&Gate::isStanding) == 0; }
  // 0 for none.
  int heldBy(int64_t member) {
    for (int pos = 1; pos <= gateMonsters; ++pos) {
      if (at(pos)["holder"].integer() == member) return pos;
    }
    return 0;
  }
  bool isFighting(int64_t member) {
    const int pos = heldBy(member);
    return pos != 0 && at(pos)["busy_type"].toInt() == Busy::BATTLE;
  }
  bool mayTake(int64_t member, int pos) {
    return pos >= 1 && pos <= gateMonsters && isFree(pos) &&
           triesOf(member, pos) < vyn::tables::misc->adventureDefenseChallengeTimesLimit;
  }

  void take(int64_t member, int pos, int64_t seconds) {
    release(member);
    const int tries = triesOf(member, pos) + 1;
    edit(pos).edit("tries").set(std::to_string(member), tries);
    hold(member, pos, Busy::PREPARE, seconds);
  }

  void release(int64_t member) {
    const int pos = heldBy(member);
    if (pos == 0) return;
    setFree(pos);
    tell(GateNotice::QUIT_ROOM_FIGHT, pos);
  }

  // The last victory ends the room.
  void settle(int64_t member, int pos, int star) {
    if (heldBy(member) == pos) setFree(pos);
    if (star > 0 && isStanding(pos)) {
      const Value name = room_.member(member)["player_name"];
      edit(pos).set("victor", name);
    }
    tell(GateNotice::ROOM_FIGHT, pos);
    if (isHeld()) reward();
  }

  void letAct(int64_t mate) {
    if (const int own = heldBy(room_.self()); own != 0 && isDue(own)) release(room_.self());
    const int pos = heldBy(mate);
    if (pos == 0) return chooseMonster(mate);
    if (!isDue(pos)) return;
    if (isFighting(mate)) return settle(mate, pos, at(pos)["star"].toInt());
    fight(mate, pos);
  }

 private:
  int campaign() const { return room_.info()["campaign_id"].toInt(); }
  int64_t now() const { return room_.world().now(); }
  Value at(int pos) { return room_.state()["monsters"][std::to_string(pos)]; }
  Value& edit(int pos) { return room_.state().edit("monsters").edit(std::to_string(pos)); }
  bool isDue(int pos) { return now() >= at(pos)["until"].integer(); }
  int triesOf(int64_t member, int pos) { return at(pos)["tries"][std::to_string(member)].toInt(); }

  int count(bool (Gate::*is)(int)) {
    int found = 0;
    for (int pos = 1; pos <= gateMonsters; ++pos) found += (this->*is)(pos);
    return found;
  }

  Value statusOf(int pos) {
    return {{"busy_type", at(pos)["busy_type"].toInt()},
            {"player_id", at(pos)["holder"].integer()}};
  }

  Value victors() {
    Value names;
    for (int pos = 1; pos <= gateMonsters; ++pos) names.add(at(pos)["victor"].text());
    return names;
  }

  void tell(int function, int pos) {
    room_.notify(
        function,
        {{"monster_pos", pos}, {"pos_status", statusOf(pos)}, {"monster_status", victors()}});
  }

  void hold(int64_t member, int pos, int busyType, int64_t seconds) {
    edit(pos).set("holder", member).set("busy_type", busyType).set("until", now() + seconds);
    tell(GateNotice::PREPARE_ROOM_FIGHT, pos);
  }

  void setFree(int pos) {
    for (const char* field : {"holder", "busy_type", "until", "star"}) edit(pos).remove(field);
  }

  // From the rear, so that the first monster waits longest for the player.
  void chooseMonster(int64_t mate) {
    Value& state = room_.state();
    if (!state.has("next_try")) state.set("next_try", now() + matesRest);
    if (now() < state["next_try"].integer()) return;
    for (int pos = gateMonsters; pos >= 1; --pos) {
      if (!mayTake(mate, pos)) continue;
      take(mate, pos, matesChoose);
      const int rest = count(&Gate::isFree) == 1 ? matesLeaveLast : matesRest;
      room_.state().set("next_try", now() + rest);
      return;
    }
  }

  void fight(int64_t mate, int pos) {
    std::vector<Ref<Unit>> enemies;
    const Value waves = vyn::monstersOf(battleOf(pos));
    for (const Value& monster : waves[0]) enemies.push_back(monster.as<Hero>());
    int ticks = 0;
    const Value report = simulateFight(vyn::CampaignType::ADVENTURE_DEFENSE, bestTeamOf(mate),
                                       enemies, static_cast<uint32_t>(now() + mate), &ticks);
    edit(pos).set("star", report["star"]);
    hold(mate, pos, Busy::BATTLE, ticks / vyn::battleConst::frames);
  }

  void reward() {
    World& world = room_.world();
    if (room_.isOwn()) {
      finishAdventure(world, gateAdventure);
    } else {
      earn(world.player, "defenses_helped", 1);
    }
    if (room_.isOwn() || world.player["defenses_helped"].toInt() <= rewardedDefenses) {
      mailGift(world.player, "The gate has held", "The town thanks all who stood there.",
               vyn::tables::adventureDefense->gift(campaign()));
    }
    Room::leave(world, gateRoom);
  }

  Room room_;
};

void beginAtGate(Room& room) {
  constexpr int64_t ofOthers = 1800;
  const World& world = room.world();
  const Value info = room.isOwn() ? activeAdventure(world, gateAdventure)
                                  : Value{{"special_data", gateCampaignFor(room.level())},
                                          {"end_time", world.now() + ofOthers}};
  room.setField("table_id", gateAdventure);
  room.setField("campaign_id", info["special_data"]);
  room.state().set("end_time", info["end_time"]);
}

// The master stays to the end, and nobody is sent away in the middle of a fight.
void leaveGate(Room& room, int64_t member) {
  Gate gate(room);
  if (gate.isHeld()) return;
  if (member == room.owner() || gate.isFighting(member)) throw Refusal{notPossible};
  gate.release(member);
}

const Registered<RoomKind> gateRooms{
    {.type = gateRoom,
     .selectType = vyn::FriendMsgSelectType::ADVENTURE_DEFENSE,
     .size = vyn::AdventureDefense::places,
     .levelSpan = [] { return vyn::tables::misc->adventureDefenseLevelLimit; },
     .takesAnyFriend = true,
     .roomType = vyn::RoomType::ADVENTURE,
     .changeFunction = GateNotice::ROOM_CHANGE,
     .offer =
         [](World& world) {
           const int opening = vyn::tables::adventureEvent->level(gateAdventure);
           return world.player["lev"].toInt() >= opening ? Value{{"table_id", gateAdventure}}
                                                         : Value();
         },
     .begin = beginAtGate,
     .reply = [](Room& room) { return Gate(room).reply(); },
     .act = [](Room& room, int64_t mate) { Gate(room).letAct(mate); },
     .leaves = leaveGate}};

// A player who comes from the board isn't fighting: a monster that was held before is set free.
Value ownGate(World& world, const Value& info) {
  if (Room::exists(world.player, gateRoom)) {
    Room room(world, gateRoom);
    if (room.isOwn() && room.state()["end_time"] == info["end_time"]) {
      Gate(room).release(room.self());
      return room.reply();
    }
  }
  return Room::open(world, gateRoom).reply();
}

const Registered<AdventureKind> sieges{
    {.kind = gateAdventure,
     .subject = [](World& world, int64_t) -> Value {
       return {{"special_data", gateCampaignFor(world.player["lev"].toInt())}};
     },
     .detail = ownGate}};

}  // namespace

ANSWER(mid::ADVENTURE_DEFENSE_PREPARE_ROOM_FIGHT) {
  const Room room(world, gateRoom);
  Gate gate(room);
  const int pos = request["monster_pos"].toInt();
  if (!gate.mayTake(room.self(), pos)) throw Refusal{notPossible};
  const auto toChoose =
      static_cast<int64_t>(vyn::tables::misc->adventureDefenseSelectTeamTimeLimit);
  gate.take(room.self(), pos, toChoose + maxGateFightSeconds);
  beginFight(world, {.campaignType = vyn::CampaignType::ADVENTURE_DEFENSE,
                     .stage = pos,
                     .kept = {{"room_id", room.id()}, {"battle", gate.battleOf(pos)}}});
  return Value::record();
}

ANSWER(mid::ADVENTURE_DEFENSE_QUIT_ROOM_FIGHT) {
  if (!Room::exists(player, gateRoom)) return Value::record();
  const Room room(world, gateRoom);
  Gate(room).release(room.self());
  return Value::record();
}

ANSWER(mid::ADVENTURE_DEFENSE_FIGHT_ROOM_RESULT) {
  const int pos = request["monster_pos"].toInt(), star = claimedStar(request["star"]);
  const Value kept = endFight(player, vyn::CampaignType::ADVENTURE_DEFENSE, pos).kept;
  payRent(player, request);
  const Value reply =
      settleFight(player, {.campaignType = vyn::CampaignType::ADVENTURE_DEFENSE,
                           .stage = kept["battle"].toInt(),
                           .star = star,
                           .formation = request["formation"],
                           .petID = request["rent_pet_id"] ? Value() : request["pet_id"],
                           .heroExp = expOfDefense,
                           .rentFormation = request["rent_formation"]});
  // A player who has taken long may find the monster beaten, or the gate closed. The fight counts
  // all the same.
  if (!Room::exists(player, gateRoom)) return reply;
  const Room room(world, gateRoom);
  if (room.id() == kept["room_id"].integer()) Gate(room).settle(room.self(), pos, star);
  return reply;
}

}  // namespace server
