#include "server/answers/coop/rooms.h"

#include <climits>
#include <numeric>

#include "base/models/merge.h"
#include "base/tables/function_open.h"
#include "names/FriendMsgType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/answers/social/chat.h"
#include "server/answers/social/friends.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
namespace {

constexpr int secondsToAccept = 2, secondsBetweenOffers = 75, secondsOfOffer = 600;
constexpr size_t strongestHeroes = 5;
// Strangers are found among this many of the others, who have every level from 20 up.
constexpr int roomGoers = 162;

const RoomKind* findRoomKind(int RoomKind::*field, int value) {
  const auto& kinds = Registered<RoomKind>::all();
  const auto found = std::ranges::find(kinds, value, field);
  return found == kinds.end() ? nullptr : &*found;
}

const RoomKind& roomKind(int type) {
  const RoomKind* kind = findRoomKind(&RoomKind::type, type);
  if (!kind) throw Refusal{notPossible};
  return *kind;
}

bool isKindOpen(const RoomKind& kind, const Value& player) {
  return kind.function == 0 || isInTable(openFunctions(player), kind.function);
}

int64_t forceOfBest(const Value& heroes) {
  std::vector<int64_t> forces;
  for (const Value& hero : heroes) forces.push_back(Hero::from(hero)->getZhandouli());
  std::ranges::sort(forces, std::greater());
  forces.resize(std::min(forces.size(), strongestHeroes));
  return std::reduce(forces.begin(), forces.end());
}

Value ownMemberRecord(const Value& player) {
  return asOthersSee(player)
      .set("force", forceOfBest(wholeHeroes(player)))
      .set("guild_name", ownGuild(player)["name"])
      .set("is_online", 1);
}

Value mateRecord(World& world, int64_t id) {
  Value mate = personOf(world.player, id, world.now());
  return mate.set("force", forceOfBest(heroesOf(*numberFromID(id))));
}

bool levelFits(const RoomKind& kind, int level, int roomLevel) {
  if (kind.function != 0 && level < vyn::tables::functionOpen->level(kind.function)) return false;
  return !kind.levelSpan || std::abs(level - roomLevel) <= kind.levelSpan();
}

bool isAround(const World& world, const Value& person) {
  return person["is_online"].toInt() == 1 &&
         !holdsId(world.player["blacklist"], person["player_id"]);
}

// Those among `ids` who could be in a room of this level now.
std::vector<int64_t> companions(World& world, const RoomKind& kind, int level, const Value& ids) {
  std::vector<int64_t> found;
  for (const Value& person : peopleOf(world.player, ids, world.now())) {
    if (isAround(world, person) && levelFits(kind, person["lev"].toInt(), level)) {
      found.push_back(person["player_id"].integer());
    }
  }
  return found;
}

Value guildMateIDs(const Value& player) {
  Value ids = Value::list();
  for (int number : matesOf(player)) ids.add(neighbour(number)["player_id"]);
  return ids;
}

void planInRoom(Room& room, const char* action, int seconds, Value fields = Value::record()) {
  plan(room.player(), action, room.world().now() + seconds,
       fields.set("type", room.kind().type).set("room_id", room.id()));
}

Room roomOfPlan(World& world, const Value& plan) {
  Room room(world, plan["type"].toInt());
  if (room.id() != plan["room_id"].integer()) throw Refusal{roomIsGone};
  return room;
}

// Those who follow no posted invitation: the members, and those who were kicked.
Value knownInRoom(Room& room) {
  Value ids = room.info()["members"];
  for (const Value& id : room.state()["kicked"]) ids.add(id);
  return ids;
}

// One after the other.
void callStrangers(Room& room) {
  for (int place = 1; place <= room.freePlaces(); ++place) {
    planInRoom(room, "room_entry", place * secondsToAccept);
  }
}

void callGuildMates(Room& room) {
  World& world = room.world();
  const Value mates = guildMateIDs(world.player), known = knownInRoom(room);
  int called = 0;
  for (int64_t id : companions(world, room.kind(), room.level(), mates)) {
    if (holdsId(known, id) || called == room.freePlaces()) continue;
    planInRoom(room, "room_entry", ++called * secondsToAccept, {{"player_id", id}});
  }
  if (called > 0 || room.isFull()) return;
  for (const Value& mate : peopleOf(world.player, mates, world.now())) {
    if (!isAround(world, mate) || holdsId(known, mate["player_id"])) continue;
    return say(world, world.player["guild_id"].toInt(), mate,
               "None of us can come right now. Try asking everybody!");
  }
}

// -- The others' invitations

enum class Host { Stranger, GuildMate, Friend };

int64_t findHost(World& world, const RoomKind& kind, Host who, int64_t turn) {
  const Value player = world.player;
  const int level = player["lev"].toInt();
  if (who == Host::Stranger) return strangerNear(world, level, {}, turn);
  const std::vector<int64_t> hosts = companions(
      world, kind, level, who == Host::Friend ? player["friends"] : guildMateIDs(player));
  return hosts.empty() ? 0 : hosts[static_cast<size_t>(turn) % hosts.size()];
}

// A host's invitation to the room, which can be joined for a while; nothing when the player
// couldn't.
Value makeOffer(World& world, const RoomKind& kind, int64_t roomID, int64_t hostID) {
  Value& player = world.player;
  if (!kind.offer || !isKindOpen(kind, player) || hostID == 0) return {};
  Value offer = kind.offer(world);
  if (!offer) return {};
  const Value host = mateRecord(world, hostID);
  offer.set("type", kind.type).set("room_id", roomID).set("room_lev", host["lev"]);
  offer.set("force", host["force"]);
  Value offers = Value::list({Value(offer).set("host", hostID).set("time", world.now())});
  for (const Value& earlier : player["room_offers"]) {
    if (world.now() - earlier["time"].integer() < secondsOfOffer) offers.add(earlier);
  }
  player.set("room_offers", offers);
  return offer;
}

// A stranger asks everybody, a guild mate the guild, and a friend the player alone.
void postOffer(World& world, const RoomKind& kind, int64_t roomID, Host who) {
  const int64_t hostID = findHost(world, kind, who, roomID);
  const Value offer = makeOffer(world, kind, roomID, hostID);
  if (!offer) return;
  if (who == Host::Friend) return whisper(world, hostID, toJson(offer), kind.type);
  const int room = who == Host::GuildMate ? world.player["guild_id"].toInt() : crossServerRoom;
  say(world, room, personOf(world.player, hostID, world.now()), toJson(offer), kind.type);
}

void offerNowAndThen(Value& player, World& world) {
  using enum Host;
  constexpr Host hosts[] = {Stranger, Stranger, Friend, Stranger, Stranger, GuildMate, Stranger};
  const auto& kinds = Registered<RoomKind>::all();
  if (world.now() % secondsBetweenOffers != 0 || player["chat_is_quiet"] || kinds.empty()) return;
  const int64_t turn = world.now() / secondsBetweenOffers;
  postOffer(world, *std::next(kinds.begin(), turn % std::ssize(kinds)), 100'000 + turn % 900'000,
            hosts[turn % std::ssize(hosts)]);
}

// -- In the room

void takeTurn(Room room) {
  const int64_t now = room.world().now();
  const Value end = room.state()["end_time"];
  if (end && now >= end.integer()) return room.close();
  const std::vector<int64_t> mates = room.mates();
  if (mates.empty() || !room.kind().act) return;
  room.kind().act(room, mates[static_cast<size_t>(now) % mates.size()]);
}

void takeTurns(Value& player, World& world) {
  for (const RoomKind& kind : Registered<RoomKind>::all()) {
    if (!Room::exists(player, kind.type)) continue;
    const Value before = player;
    try {
      takeTurn(Room(world, kind.type));
    } catch (const Refusal&) {
      player = before;
    }
  }
}

const Registered<EachSecond> roomOffers{{offerNowAndThen}}, roomTurns{{takeTurns}};

const Registered<ScheduledAction> roomEntry{
    {"room_entry", [](Value&, World& world, const Value& plan) {
       Room room = roomOfPlan(world, plan);
       const int64_t invited = plan["player_id"].integer();
       const bool isHidden = room.info()["is_public"].toInt(1) == 0;
       if (plan["from_list"] && isHidden) return;
       if (invited) return room.admit(invited);
       room.admitStranger();
     }}};

const Registered<ScheduledAction> roomAnswer{
    {"room_answer", [](Value&, World& world, const Value& plan) {
       constexpr const char* lines[] = {"Hello! Let's do this.", "I'm with you.",
                                        "Bring somebody who can take a hit.", "Good luck to us!"};
       Room room = roomOfPlan(world, plan);
       if (!room.member(plan["player_id"].integer())) return;
       room.say(plan["player_id"].integer(), lines[world.now() % std::size(lines)]);
     }}};

void hearOfRooms(World& world, const SaidRecord& said) {
  const Value& payload = said.payload;
  const RoomKind* kind = said.receiver != 0
                             ? findRoomKind(&RoomKind::selectType, payload["selectType"].toInt())
                             : findRoomKind(&RoomKind::type, payload["type"].toInt());
  if (!kind || !Room::exists(world.player, kind->type)) return;
  Room room(world, kind->type);
  if (said.receiver == 0) {
    if (payload["room_id"].integer() != room.id()) return;
    if (said.room == crossServerRoom) {
      callStrangers(room);
    } else {
      callGuildMates(room);
    }
  } else if (const auto mates = room.mates(); !mates.empty() && mates[0] == said.receiver) {
    planInRoom(room, "room_answer", secondsToAccept, {{"player_id", mates[0]}});
  }
}
const Registered<ChatListener> roomListener{{hearOfRooms}};

}  // namespace

int64_t strangerNear(World& world, int level, const Value& taken, int64_t turn) {
  int64_t best = 0;
  int bestDistance = INT_MAX;
  for (int step = 0; step < roomGoers; ++step) {
    const Value id = neighbour(static_cast<int>((turn + step) % roomGoers))["player_id"];
    const Value person = personOf(world.player, id, world.now());
    if (!isAround(world, person) || holdsId(taken, id)) continue;
    const int distance = std::abs(person["lev"].toInt() - level) / 4;
    if (distance >= bestDistance) continue;
    bestDistance = distance;
    best = id.integer();
  }
  return best;
}

std::vector<Ref<Unit>> bestTeamOf(int64_t otherID) {
  std::vector<Ref<Unit>> team;
  for (const Value& hero : heroesOf(*numberFromID(otherID))) {
    if (team.size() < strongestHeroes) team.push_back(Hero::from(hero));
  }
  std::ranges::stable_sort(team, {}, [](const Ref<Unit>& hero) { return hero->getDistance(); });
  return team;
}

// -- Coming and going

Room::Room(World& world, int type) : world_(world), kind_(roomKind(type)) {
  if (!exists(world.player, type)) throw Refusal{roomIsGone};
}

bool Room::exists(const Value& player, int type) {
  return player["rooms"].has(std::to_string(type));
}

Room Room::found(World& world, int type, int64_t id, Value owner, Value fields, Value state) {
  if (!isKindOpen(roomKind(type), world.player)) throw Refusal{notPossible};
  fields.set("room_id", id).set("owner", owner["player_id"]);
  world.player.edit("rooms").set(std::to_string(type), {{"info", fields}, {"state", state}});
  Room room(world, type);
  room.seat(owner);
  return room;
}

Room Room::open(World& world, int type, Value fields) {
  const int64_t id = 1000 + world.player["rooms_opened"].integer() % 6000;
  earn(world.player, "rooms_opened", 1);
  Room room = found(world, type, id, ownMemberRecord(world.player), fields, Value::record());
  if (room.kind_.begin) room.kind_.begin(room);
  return room;
}

Room Room::join(World& world, int type, const Value& roomID) {
  const Value offers = world.player["room_offers"];
  const size_t place = placeIn(offers, "room_id", roomID);
  const Value& offer = offers[place];
  if (offer["type"].toInt() != type || world.now() - offer["time"].integer() >= secondsOfOffer) {
    throw Refusal{roomIsGone};
  }
  world.player.edit("room_offers").remove(place);
  Room room = found(world, type, roomID.integer(), mateRecord(world, offer["host"].integer()),
                    Value::record(), {{"offer", offer}});
  if (!room.fits(world.player["lev"].toInt())) throw Refusal{levelDoesNotFit};
  room.seat(ownMemberRecord(world.player));
  if (room.kind_.begin) room.kind_.begin(room);
  callStrangers(room);
  return room;
}

Value Room::openOnes(World& world, int type) {
  constexpr int64_t listed = 5, secondsListed = 300;
  const int64_t first = 1'000'000 + world.now() / secondsListed % 100'000 * listed;
  Value rooms = Value::list(), hosts = Value::list();
  for (int64_t id = first; id < first + listed; ++id) {
    const int64_t hostID = strangerNear(world, world.player["lev"].toInt(), hosts, first);
    const size_t place = placeIn(world.player["room_offers"], "room_id", id);
    const Value known = world.player["room_offers"][place];
    const Value offer = known ? known : makeOffer(world, roomKind(type), id, hostID);
    if (!offer) continue;
    hosts.add(hostID);
    rooms.add(mateRecord(world, hostID).set("room_id", id));
  }
  return rooms;
}

void Room::leave(World& world, int type) {
  if (!exists(world.player, type)) return;
  Room room(world, type);
  room.unseat(room.self());
  world.player.edit("rooms").remove(std::to_string(type));
}

void Room::close(RoomKind::Change why) {
  if (why == RoomKind::Kicked) unseat(self());
  tell(why);
  player().edit("rooms").remove(std::to_string(kind_.type));
}

void Room::invite(const Value& friendID) {
  requireFriend(player(), friendID);
  const Value person = personOf(player(), friendID, world_.now());
  if (isFull()) throw Refusal{roomIsFull};
  if (!kind_.takesAnyFriend && !fits(person["lev"].toInt())) throw Refusal{levelDoesNotFit};
  if (person["is_online"].toInt() != 1) return;
  planInRoom(*this, "room_entry", secondsToAccept, {{"player_id", friendID.integer()}});
}

void Room::admit(int64_t playerID) {
  if (isFull() || member(playerID) || state()["is_shut"]) throw Refusal{roomIsFull};
  seat(mateRecord(world_, playerID));
  tellMembers();
}

void Room::admitStranger() {
  admit(strangerNear(world_, level(), knownInRoom(*this), world_.now()));
}

void Room::showToStrangers() {
  constexpr int secondsToBeSeen = 12;
  for (int place = 1; place <= freePlaces(); ++place) {
    planInRoom(*this, "room_entry", place * secondsToBeSeen, {{"from_list", 1}});
  }
}

void Room::kick(const Value& memberID) {
  requireOwn();
  if (memberID.integer() == self() || !member(memberID.integer())) throw Refusal{notPossible};
  if (state()["is_shut"]) throw Refusal{notPossible};
  unseat(memberID.integer());
  state().edit("kicked").add(memberID.integer());
  tellMembers();
}

void Room::seat(const Value& member) {
  Value& info = record().edit("info");
  Value told = member;
  vyn::tableMerge(told, kind_.newcomer);
  info.edit("members").add(member["player_id"]);
  info.edit("member_infos").add(told);
}

void Room::unseat(int64_t id) {
  if (kind_.leaves) kind_.leaves(*this, id);
  Value& info = record().edit("info");
  removeFrom(info.edit("members"), id);
  takeOut(info.edit("member_infos"), id);
}

// -- The current state

Value& Room::record() const { return player().edit("rooms").edit(std::to_string(kind_.type)); }

const Value& Room::info() const { return player()["rooms"][std::to_string(kind_.type)]["info"]; }

void Room::setField(const char* name, Value value) {
  record().edit("info").set(name, std::move(value));
}

Value& Room::state() { return record().edit("state"); }

Value Room::reply() { return kind_.reply ? kind_.reply(*this) : Value{{"room_info", info()}}; }

void Room::requireOwn() const {
  if (!isOwn()) throw Refusal{notTheMaster};
}

std::vector<int64_t> Room::members() const {
  std::vector<int64_t> ids;
  for (const Value& id : info()["members"]) ids.push_back(id.integer());
  return ids;
}

std::vector<int64_t> Room::mates() const {
  std::vector<int64_t> ids = members();
  std::erase(ids, self());
  return ids;
}

const Value& Room::member(int64_t id) const {
  const Value& members = info()["member_infos"];
  return members[placeIn(members, "player_id", id)];
}

int Room::freePlaces() const {
  return info()["room_size"].toInt(kind_.size) - static_cast<int>(info()["members"].size());
}

bool Room::fits(int memberLevel) const { return levelFits(kind_, memberLevel, level()); }

// -- Notifying the client

void Room::notify(int function, Value params) {
  params.set("room_type", kind_.roomType).set("function_type", function).set("room_id", id());
  world_.pushNotice(vyn::NoticeType::ROOM_NOTICE, params);
}

void Room::tellMembers() { tell(RoomKind::Members); }

void Room::tell(RoomKind::Change change) {
  if (kind_.tell) return kind_.tell(*this, change);
  Value params{{"self_info", {{"room_id", change == RoomKind::Members ? id() : 0}}}};
  if (change != RoomKind::Closed) params.set("room_info", info());
  notify(kind_.changeFunction, params);
}

void Room::say(int64_t mate, const std::string& text) {
  const Value message{{"message", text},
                      {"msgType", vyn::FriendMsgType::COMMON},
                      {"selectType", kind_.selectType},
                      {"roomID", vyn::chatNamesRoom(kind_.type) ? id() : 0}};
  world_.push(player()["region"].toInt(), vyn::mid::CHAT_FROM_FRIEND,
              {{"friend_id", mate}, {"message", toJson(message)}, {"time", world_.now()}});
}

PREPARATION(room_offer) {
  const std::string_view host = words[1].view();
  postOffer(world, roomKind(words[0].toInt()), 7000 + words[0].toInt(),
            host == "friend"  ? Host::Friend
            : host == "guild" ? Host::GuildMate
                              : Host::Stranger);
}

PREPARATION(room_fills) {
  for (Room room(world, words[0].toInt()); !room.isFull();) room.admitStranger();
}

// Two who are online. The veteran has them already.
PREPARATION(friends_of_own_level) {
  const int level = player["lev"].toInt();
  const RoomKind near{.type = 0, .selectType = 0, .levelSpan = [] { return 5; }};
  while (companions(world, near, level, player["friends"]).size() < 2) {
    befriend(player, strangerNear(world, level, player["friends"], 0));
  }
}

PREPARATION(room_closes) { Room(world, words[0].toInt()).close(); }
PREPARATION(room_kicks) { Room(world, words[0].toInt()).close(RoomKind::Kicked); }

}  // namespace server
