#include "base/tables/hero.h"
#include "base/text/text.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/RagnarokFunctionType.h"
#include "names/RagnarokType.h"
#include "names/RoomType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/coop/rooms.h"
#include "server/crowd.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

// The fights against the three giants. Their wounds last from battle to battle, until all have
// fallen or the time is up. The fight of a single player is in the details, and that of a room in
// its state. Both are {start_time, monsters, fallen}.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::RagnarokType;
using GiantNotice = vyn::RagnarokFunctionType;

using vyn::ragnarok::giants;
constexpr int giantRoom = vyn::ChatTextType::RAGNAROK;

int64_t timeLimit() { return vyn::ragnarok::setting("boss_time_limit").integer(); }

int64_t lifeOf(const Value& giant) { return vyn::ragnarok::lifeOf(giant["monster_id"].toInt()); }

Value newFight(int type, int64_t now) {
  Value fight{{"start_time", now}, {"fallen", Value::record()}};
  for (int position = 1; position <= giants; ++position) {
    const int monster = vyn::tables::ragnarokBoss->monsterId(type, position).value_or(0);
    fight.edit("monsters").add({{"monster_id", monster}, {"damage", 0}, {"is_dead", 0}});
  }
  return fight;
}

bool isOver(const Value& fight, int64_t now) {
  return now - fight["start_time"].integer() >= timeLimit();
}

bool haveAllFallen(const Value& fight) {
  return std::ranges::all_of(fight["monsters"],
                             [](const Value& one) { return one["is_dead"].toInt() == 1; });
}

// Nobody takes more from a giant than it has left.
int64_t strike(Value& fight, int position, int64_t damage) {
  Value& giant = fight.edit("monsters").edit(static_cast<size_t>(position - 1));
  const int64_t left = lifeOf(giant) - giant["damage"].integer();
  damage = std::min(damage, left);
  giant.set("damage", giant["damage"].integer() + damage).set("is_dead", damage == left ? 1 : 0);
  return damage;
}

// A fight costs its energy at once, but the ticket only when it is won.
void payForGiants(Value& player) {
  if (itemCount(player, vyn::ragnarok::ticket()) < 1) throw Refusal{notEnough};
  pay(player, "energy", vyn::ragnarok::setting("boss_energy_cost").integer());
}

// One battle of the player's, as the request reports it. The fallen are out until the fight is
// over.
void takeBattle(World& world, Value& fight, Value& fallen, const Value& request) {
  Value& player = world.player;
  const int position = request["pos"].toInt();
  const int64_t damage = request["damage"].integer();
  const std::vector<int> heroes = vyn::splitToNumber(request["formation"].text(), '|');
  const std::vector<int> standing = vyn::splitToNumber(request["hero_status"].text(), '|');
  const bool isKnown = position >= 1 && position <= giants && damage >= 0 &&
                       heroes.size() == standing.size() &&
                       fight["monsters"][position - 1]["is_dead"].toInt() == 0;
  if (!isKnown || isOver(fight, world.now())) throw Refusal{notPossible};
  for (size_t i = 0; i < heroes.size(); ++i) {
    const std::string id = std::to_string(heroes[i]);
    if (fallen.has(id)) throw Refusal{implausibleResult};
    if (standing[i] == 0) fallen.set(id, 1);
  }
  const int64_t harm = strike(fight, position, damage);
  const BegunFight fought =
      fightFromResult(player, {vyn::CampaignType::RAGNAROK, position, request});
  settleFight(player, fought, fight["monsters"][position - 1]["is_dead"].toInt());
  countForActivity(player, Activities::Ragnarok, "score", harm / 1000);
}

Value prizeOfGiants(Value& player, int type) {
  takeItem(player, vyn::ragnarok::ticket(), 1);
  countForActivity(player, Activities::Ragnarok, "wins", 1);
  if (type == RagnarokType::TEAM) countForActivity(player, Activities::Ragnarok, "carry", 1);
  countDeed(player, {.name = "giants_beaten", .kind = type});
  const char* gift = type == RagnarokType::TEAM ? "team_gift" : "single_gift";
  return grantGift(player, vyn::ragnarok::setting(gift).toInt());
}

// -- Alone

Value& fightAlone(World& world) {
  Value& details = detailsForGameEnd(world, Activities::Ragnarok);
  if (!details["fight"].has("monsters")) throw Refusal{notPossible};
  return details.edit("fight");
}

// -- Together

bool isRoomOpen(World& world) {
  return isActivityPlayable(world, Activities::Ragnarok) &&
         vyn::ragnarok::areRoomsOpen(
             keptRound(world.player, Activities::Ragnarok)["details"]["map"]["campaign_list"]);
}

// The room of three: its members get ready, and then each fights a giant of their own.
class GiantRoom {
 public:
  explicit GiantRoom(Room room) : room_(std::move(room)) {}

  bool isFighting() const { return room_.state().has("fight"); }

  void setReady(int64_t id, bool isReady) {
    Value members = room_.info()["member_infos"];
    for (size_t i = 0; i < members.size(); ++i) {
      if (members[i]["player_id"].integer() == id) members.edit(i).set("is_ready", isReady ? 1 : 0);
    }
    room_.setField("member_infos", members);
    room_.tellMembers();
  }

  bool areAllReady() const {
    return room_.isFull() && std::ranges::all_of(room_.members(), [this](int64_t id) {
             return id == room_.owner() || isReady(id);
           });
  }

  void begin() {
    if (!areAllReady() || isFighting()) throw Refusal{notAllReady};
    payForGiants(room_.player());
    const int64_t now = room_.world().now();
    room_.setField("start_time", now);
    room_.state().set("fight", newFight(RagnarokType::TEAM, now));
    room_.state().set("end_time", now + timeLimit() + 60);
    room_.lockRoom();
    room_.notify(GiantNotice::ENTER_TEAM_FIGHT,
                 told().set("room_info", room_.info()).set("pos_infos", room_.members()));
  }

  void takeBattle(const Value& request) {
    if (!isFighting() || positionOf(room_.self()) != request["pos"].toInt()) {
      throw Refusal{notPossible};
    }
    Value fight = room_.state()["fight"];
    Value fallen = fight["fallen"][std::to_string(room_.self())];
    if (!fallen) fallen = Value::record();
    server::takeBattle(room_.world(), fight, fallen, request);
    fight.edit("fallen").set(std::to_string(room_.self()), fallen);
    settle(fight, request["pos"].toInt());
  }

  // Mates take 40 to 90 seconds for a battle, and need two for a giant.
  void act(int64_t mate) {
    if (!isFighting()) return gather(mate);
    const int64_t now = room_.world().now();
    Value fight = room_.state()["fight"];
    if (isOver(fight, now)) return finish(false);
    const int position = positionOf(mate);
    if (fight["monsters"][position - 1]["is_dead"].toInt() == 1) return;
    const std::string id = std::to_string(mate);
    const int64_t until = room_.state()["until"][id].integer();
    const auto chance = static_cast<int64_t>(mixed(static_cast<uint64_t>(mate), now) % 1000);
    if (until == 0) {
      room_.state().edit("until").set(id, now + 40 + chance % 51);
      room_.notify(GiantNotice::START_TEAM_FIGHT, {{"pos", position}, {"is_fighting", 1}});
    } else if (now >= until) {
      room_.state().edit("until").set(id, 0);
      const Value& giant = fight["monsters"][position - 1];
      strike(fight, position, lifeOf(giant) * (500 + chance % 200) / 1000);
      for (int64_t one = 0; one <= chance % 3; ++one) {
        fight.edit("fallen").edit(id).set(std::to_string(now + one), 1);
      }
      settle(fight, position);
    }
  }

  void finish(bool isWon) {
    Value outcome{{"is_finish", 1}, {"is_pass", isWon ? 1 : 0}};
    if (isWon) {
      outcome.set(std::to_string(room_.self()),
                  {{"awards", prizeOfGiants(room_.player(), RagnarokType::TEAM)}});
    }
    room_.notify(GiantNotice::FINISH_TEAM_FIGHT, outcome);
    room_.close();
  }

  // For a client which says that the time is up.
  void finishInTime() {
    if (!isFighting()) throw Refusal{notPossible};
    if (isOver(room_.state()["fight"], room_.world().now())) finish(false);
  }

 private:
  bool isReady(int64_t id) const { return room_.member(id)["is_ready"].toInt() == 1; }

  int positionOf(int64_t member) const {
    const std::vector<int64_t> members = room_.members();
    return static_cast<int>(std::ranges::find(members, member) - members.begin()) + 1;
  }

  void gather(int64_t mate) {
    if (mate != room_.owner()) {
      if (!isReady(mate)) setReady(mate, true);
    } else if (areAllReady()) {
      begin();
    }
  }

  Value told() const {
    const Value& fight = room_.state()["fight"];
    return {{"monster_infos", fight["monsters"]}, {"hero_infos", fight["fallen"]}};
  }

  void settle(const Value& fight, int position) {
    room_.state().set("fight", fight);
    const bool isWon = haveAllFallen(fight);
    room_.notify(GiantNotice::TEAM_FIGHT_RESULT, told()
                                                     .set("pos", position)
                                                     .set("is_fighting", 0)
                                                     .set("is_finish", isWon ? 1 : 0)
                                                     .set("is_pass", isWon ? 1 : 0));
    if (isWon) finish(true);
  }

  mutable Room room_;
};

const Registered<RoomKind> giantRooms{
    {.type = giantRoom,
     .selectType = vyn::FriendMsgSelectType::RAGNAROK,
     .takesAnyFriend = true,
     .newcomer = {{"is_ready", 0}},
     .roomType = vyn::RoomType::RAGNAROK,
     .changeFunction = GiantNotice::ROOM_CHANGE,
     .offer = [](World& world) -> Value {
       if (!isRoomOpen(world)) return {};
       const int boss = vyn::tables::ragnarokBoss->monsterId(RagnarokType::TEAM, 1).value_or(0);
       return {{"boss_name", vyn::tables::hero->name(boss)}};
     },
     .begin =
         [](Room& room) {
           constexpr int64_t patience = 1800;
           if (!isRoomOpen(room.world())) throw Refusal{notPossible};
           room.setField("is_public", 1);
           room.state().set("end_time", room.world().now() + patience);
         },
     .act = [](Room& room, int64_t mate) { GiantRoom(room).act(mate); }}};

GiantRoom giantRoomOf(World& world) { return GiantRoom(Room(world, giantRoom)); }

}  // namespace

// A player whose game was interrupted comes back to a fight that isn't over.
ANSWER(mid::RAGNAROK_ENTER_SINGLE_FIGHT) {
  Value fight = playableDetails(world, Activities::Ragnarok)["fight"];
  Room::leave(world, giantRoom);
  if (!fight.has("monsters") || isOver(fight, world.now())) {
    payForGiants(player);
    fight = newFight(RagnarokType::SINGLE, world.now());
    playableDetails(world, Activities::Ragnarok).set("fight", fight);
  }
  return {{"single_start_time", fight["start_time"]},
          {"moster_status", fight["monsters"]},
          {"hero_status", fight["fallen"]}};
}

ANSWER(mid::RAGNAROK_SINGLE_FIGHT_RESULT) {
  Value fight = fightAlone(world);
  Value fallen = fight["fallen"];
  takeBattle(world, fight, fallen, request);
  fight.set("fallen", fallen);
  const bool isWon = haveAllFallen(fight);
  Value reply{{"monster_status", fight["monsters"]},
              {"hero_status", fallen},
              {"is_finish", isWon ? 1 : 0},
              {"is_pass", isWon ? 1 : 0}};
  if (!isWon) {
    fightAlone(world) = fight;
    return reply;
  }
  reply.set("awards", prizeOfGiants(player, RagnarokType::SINGLE));
  fightAlone(world) = {{"won", reply["awards"]}};
  return reply;
}

// When the time is up, or the player has had enough. It may be won already, without the client
// knowing.
ANSWER(mid::RAGNAROK_END_SINGLE_FIGHT) {
  Value& details = detailsForGameEnd(world, Activities::Ragnarok);
  const Value won = details["fight"]["won"];
  details.remove("fight");
  return {{"is_finish", 1}, {"is_pass", won ? 1 : 0}, {"awards", won}};
}

ANSWER(mid::RAGNAROK_GET_ROOM_LIST) {
  return {{"room_list", isRoomOpen(world) ? Room::openOnes(world, giantRoom) : Value::list()}};
}

ANSWER(mid::RAGNAROK_CREATE_ROOM) {
  Room room = Room::open(world, giantRoom);
  room.showToStrangers();
  return room.reply();
}

ANSWER(mid::RAGNAROK_JOIN_ROOM) { return Room::join(world, giantRoom, request["room_id"]).reply(); }

ANSWER(mid::RAGNAROK_QUICK_JOIN_ROOM) {
  const Value rooms = isRoomOpen(world) ? Room::openOnes(world, giantRoom) : Value::list();
  if (rooms.empty()) throw Refusal{roomIsGone};
  return Room::join(world, giantRoom, rooms[0]["room_id"]).reply();
}

ANSWER(mid::RAGNAROK_EXIT_ROOM) {
  Room::leave(world, giantRoom);
  return Value::record();
}

ANSWER(mid::RAGNAROK_SET_ROOM_PUBLIC) {
  Room room(world, giantRoom);
  room.requireOwn();
  const bool isPublic = request["public"].toInt() != 0;
  room.setField("is_public", isPublic ? 1 : 0);
  if (isPublic) room.showToStrangers();
  return {{"is_public", room.info()["is_public"]}};
}

ANSWER(mid::RAGNAROK_INVITE_FRIEND) {
  Room(world, giantRoom).invite(request["player_id"]);
  return Value::record();
}

ANSWER(mid::RAGNAROK_KICK_MEMBER) {
  Room(world, giantRoom).kick(request["player_id"]);
  return Value::record();
}

ANSWER(mid::RAGNAROK_PREPARE_ROOM) {
  const Room room(world, giantRoom);
  GiantRoom(room).setReady(room.self(), room.member(room.self())["is_ready"].toInt() == 0);
  return Value::record();
}

ANSWER(mid::RAGNAROK_ENTER_TEAM_FIGHT) {
  Room(world, giantRoom).requireOwn();
  giantRoomOf(world).begin();
  return Value::record();
}

ANSWER(mid::RAGNAROK_TEAM_FIGHT_RESULT) {
  giantRoomOf(world).takeBattle(request);
  return Value::record();
}

ANSWER(mid::RAGNAROK_FINISH_TEAM_FIGHT) {
  giantRoomOf(world).finishInTime();
  return Value::record();
}

// The three of the room are beaten at once.
PREPARATION(giants_fall) { giantRoomOf(world).finish(true); }

}  // namespace server
