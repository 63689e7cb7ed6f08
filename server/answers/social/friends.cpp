#include "server/answers/social/friends.h"
#include "server/answers/social/chat.h"

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/social/friends/friend_recall.h"
#include "game/social/friends/social_tables.h"
#include "game/ui/icons/item_icon.h"
#include "names/FriendInfoType.h"
#include "names/FriendMsgType.h"
#include "names/mid.h"
#include "server/answers/social/classes.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"

// "friend_requests" are those that the player has got and "friend_asked" those that were sent, each
// as {player_id, request_time}.
namespace server {
using vyn::mid;

namespace {

constexpr int alreadyAsked = 75'104, isBlockedByPlayer = 75'105, noGiftLeft = 75'106,
              tooManyBlocked = 75'117;
constexpr int coinsForGiving = 5, coinsOfGift = 10;
constexpr size_t maxNotices = 40, maxBlocked = 50, maxFriendMessageSize = 4000;
// The lines of the text FRIEND_NOTICES.
enum FriendNotice { GaveGift = 1, AcceptedRequest, CameBack };

const vyn::MiscTable& socialRules() { return *vyn::tables::misc; }

Value friendRecord(const Value& player, const Value& id, int64_t now) {
  const bool isGiftSent = holdsId(player["gifts_sent"], id);
  const Value& running = player["doing_recall"];
  return personOf(player, id, now)
      .set("is_gift_sent", isGiftSent ? 1 : 0)
      .set("social_time", isGiftSent ? player["social_times"][id.text()].integer(now) : 0)
      .set("recalling_friend", placeIn(running, "player_id", id) < running.size() ? 1 : 0);
}

Value friendRecords(const Value& player, int64_t now) {
  Value records = Value::list();
  for (const Value& id : player["friends"]) records.add(friendRecord(player, id, now));
  return records;
}

// Each entry with all that is known of its player.
Value withPeople(const Value& player, const char* list, int64_t now) {
  Value records = Value::list();
  for (const Value& entry : player[list]) {
    Value record = personOf(player, entry["player_id"], now);
    for (const auto& [name, value] : entry.fields()) record.set(name, value);
    records.add(record);
  }
  return records;
}

Value recallInfo(const Value& player, int64_t now) {
  return {{"friend_list", friendRecords(player, now)},
          {"got_recall", player["got_recall"].items()},
          {"doing_recall", withPeople(player, "doing_recall", now)},
          {"done_recall", withPeople(player, "done_recall", now)},
          {"recall_awarded", player["recall_awarded"].items()}};
}

bool hasEntry(const Value& player, const char* list, const Value& id) {
  return placeIn(player[list], "player_id", id) < player[list].size();
}

Value strangers(const Value& player, int64_t now) {
  std::vector<Value> ids;
  for (int number = 0; number < knownNeighbours; ++number) {
    const Value id = neighbour(number)["player_id"];
    const bool isKnown = isFriend(player, id) || holdsId(player["blacklist"], id) ||
                         hasEntry(player, "friend_asked", id) ||
                         hasEntry(player, "friend_requests", id);
    if (!isKnown && personOf(player, id, now)["is_online"].toInt() == 1) ids.push_back(id);
  }
  return peopleOf(player, engine::dice().draw(ids, 8), now);
}

void addFriendNotice(Value& player, const Value& id, FriendNotice type, int64_t now) {
  Value::List notices = player["friend_notices"].items();
  notices.insert(notices.begin(), {{"type", type},
                                   {"player_id", id},
                                   {"player_name", personOf(player, id, now)["player_name"]},
                                   {"time", now}});
  notices.resize(std::min(notices.size(), maxNotices));
  player.set("friend_notices", notices);
}

void addFriendRequest(Value& player, const Value& id, int64_t now) {
  constexpr const char* words[] = {"Shall we light lamps together?", "I saw you on the north road!",
                                   "I always send a gift back."};
  player.edit("friend_requests")
      .add({{"player_id", id}, {"request_time", now}, {"msg", words[id.integer() % 3]}});
}

void unfriend(Value& player, const Value& id) {
  if (isClassPartner(player, id)) throw Refusal{partnersStayFriends};
  removeFrom(player.edit("friends"), id.integer());
}

Value withNewFriends(Value reply) { return reply.set("flag_", {{"friend_list", 1}}); }

Value sendGifts(Value& player, const Value& ids, int64_t now) {
  for (const Value& id : ids) {
    requireFriend(player, id);
    if (holdsId(player["gifts_sent"], id) ||
        std::ssize(player["gifts_sent"]) >= socialRules().giftSendLimit) {
      throw Refusal{noGiftLeft};
    }
    player.edit("gifts_sent").add(id.integer());
    player.edit("social_times").set(id.text(), now);
    gainIntimacy(player, id);
    if (personOf(player, id, now)["is_online"].toInt() == 1) {
      plan(player, "gift", now + 12, {{"player_id", id.integer()}});
    }
  }
  earn(player, "friendship_coin", coinsForGiving * std::ssize(ids.items()));
  return withNewFriends({{"master_info", classBaseInfo(player, now)}});
}

// -- What the others do

const Registered<ScheduledAction> acceptRequest{
    {"accept", [](Value& player, World& world, const Value& plan) {
       const Value& id = plan["player_id"];
       if (!hasEntry(player, "friend_asked", id)) return;
       befriend(player, id);
       addFriendNotice(player, id, AcceptedRequest, world.now());
       pushReload(world, "friend_list", id);
       pushReload(world, "friend_notice");
     }}};

const Registered<ScheduledAction> giveBack{
    {"gift", [](Value& player, World& world, const Value& plan) {
       requireFriend(player, plan["player_id"]);
       addFriendNotice(player, plan["player_id"], GaveGift, world.now());
       pushReload(world, "friend_notice");
     }}};

Value payloadOfWords(const char* words) {
  return toJson(Value{{"message", words}, {"msgType", vyn::FriendMsgType::COMMON}});
}

// What was due while the client was away waits for the next list.
const Registered<ScheduledAction> writeBack{
    {"write", [](Value& player, World& world, const Value& plan) {
       constexpr const char* lines[] = {"Good to hear from you!", "Ha! Tell me more.",
                                        "I am stuck on a hard stage. Any advice?",
                                        "Shall we have a friendly fight later?"};
       requireFriend(player, plan["player_id"]);
       const Value message = payloadOfWords(lines[engine::dice().whole(0, std::size(lines) - 1)]);
       if (world.now() - plan["due"].integer() > 30) {
         player.edit("offline_messages")
             .add({{"player_id", plan["player_id"]}, {"message", message}, {"time", plan["due"]}});
         return;
       }
       world.push(player["region"].toInt(), mid::CHAT_FROM_FRIEND,
                  {{"friend_id", plan["player_id"]}, {"message", message}, {"time", world.now()}});
     }}};

const Registered<ScheduledAction> comeBack{
    {"come_back", [](Value& player, World& world, const Value& plan) {
       const Value& id = plan["player_id"];
       takeOut(player.edit("doing_recall"), id);
       const int level = personOf(player, id, world.now())["lev"].toInt();
       player.edit("done_recall")
           .add({{"player_id", id},
                 {"lev", level},
                 {"cur_lev", std::min(level + 12, player["max_lev"].toInt())},
                 {"partner_num", 7},
                 {"cur_partner_num", 8},
                 {"charge", 0},
                 {"cur_charge", level * 3}});
       countDeed(player, {deed::friendCameBack});
       addFriendNotice(player, id, CameBack, world.now());
       pushReload(world, "friend_notice", id);
     }}};

// Each day somebody asks to be a friend, and one of the friends thinks of the player.
const Registered<AtNewDay> friendsOfTheDay{{[](Value& player, World& world, int64_t) {
  const int64_t now = world.now();
  const Value asker = strangers(player, now)[0]["player_id"];
  if (asker && player["friend_requests"].size() < 5) {
    addFriendRequest(player, asker, now);
    pushReload(world, "friend_req");
  }
  const Value friends = player["friends"];
  if (friends.empty()) return;
  const Value giver =
      personOf(player, friends[static_cast<size_t>(dayOf(now)) % friends.size()], now);
  if (giver["is_online"].toInt() == 0) return;
  plan(player, "gift", now, {{"player_id", giver["player_id"]}});
  sendMail(player, {.title = "Thinking of you",
                    .content = "Cocoa for a long night. Don't let it get cold!",
                    .items = {{50001001, 2}},
                    .sender = giver["player_name"].text()});
}}};

}  // namespace

INITIAL_VALUE("friends") { return Value::list(); }
INITIAL_VALUE("blacklist") { return Value::list(); }
INITIAL_VALUE("friend_requests") { return Value::list(); }
INITIAL_VALUE("friend_asked") { return Value::list(); }
DAILY_RESET("gifts_sent") { return Value::list(); }
DAILY_RESET("gifts_taken") { return 0; }

// -- The lists

ANSWER(mid::LOAD_FRIENDS) {
  const int64_t now = world.now();
  Value reply = recallInfo(player, now);
  reply.set("server_time", now).set("count", socialRules().friendNumberLimit);
  reply.set("request_list", withPeople(player, "friend_requests", now));
  reply.set("notice_list", player["friend_notices"].items());
  reply.set("blacklist", peopleOf(player, player["blacklist"], now));
  reply.set("send_gift_count", player["gifts_sent"].size());
  reply.set("receive_gift_count", player["gifts_taken"]);
  reply.set("offline_msg_list", player["offline_messages"].items());
  player.remove("offline_messages");
  return reply;
}

ANSWER(mid::LOAD_FRIEND_INFO) {
  switch (request["list_type"].toInt()) {
    case vyn::FriendInfoType::FRIEND:
      return friendRecords(player, world.now());
    case vyn::FriendInfoType::REQUEST:
      return withPeople(player, "friend_requests", world.now());
    case vyn::FriendInfoType::BLACKLIST:
      return peopleOf(player, player["blacklist"], world.now());
    case vyn::FriendInfoType::NOTICE:
      return player["friend_notices"].items();
    default:
      return Value::list();
  }
}

ANSWER(mid::LOAD_GET_REQUEST_PLAYERS) {
  return {{"list", withPeople(player, "friend_requests", world.now())}};
}
ANSWER(mid::LOAD_SEND_REQUEST_PLAYERS) {
  return {{"list", withPeople(player, "friend_asked", world.now())}};
}
ANSWER(mid::LOAD_RECOMMEND_FRIENDS) { return {{"list", strangers(player, world.now())}}; }
ANSWER(mid::GET_RECOMMEND_FRIENDS) { return {{"list", strangers(player, world.now())}}; }

ANSWER(mid::LOAD_FRIEND_REP_HEROS) {
  Value heroes = Value::list();
  for (const Value& person : peopleOf(player, player["friends"], world.now())) {
    Value hero = heroesOf(*numberFromID(person["player_id"]), person["lev"].toInt())[0];
    for (const char* field : {"player_id", "player_name", "point"}) hero.set(field, person[field]);
    heroes.add(hero);
  }
  return {{"list", heroes}};
}

// `msg` is answered with all who fit, `player_name` with the one of that name.
ANSWER(mid::SEARCH_PLAYER) {
  if (!request.has("player_name")) return findPeople(player, request["msg"].text(), world.now());
  for (const Value& found : findPeople(player, request["player_name"].text(), world.now())) {
    if (found["player_name"] == request["player_name"]) return found;
  }
  throw Refusal{nobodyFound};
}

// -- Requests

ANSWER(mid::REQUEST_FRIEND) {
  const int64_t now = world.now();
  const Value person = personOf(player, request["player_id"], now), id = person["player_id"];
  if (isFriend(player, id)) throw Refusal{alreadyFriends};
  if (holdsId(player["blacklist"], id)) throw Refusal{isBlockedByPlayer};
  if (hasEntry(player, "friend_asked", id)) throw Refusal{alreadyAsked};
  if (std::ssize(player["friends"]) >= socialRules().friendNumberLimit ||
      std::ssize(player["friend_asked"]) >= socialRules().socialRequestLimit) {
    throw Refusal{tooManyFriends};
  }
  player.edit("friend_asked").add({{"player_id", id}, {"request_time", now}});
  plan(player, "accept", now + (person["is_online"].toInt() == 1 ? 8 : 3600), {{"player_id", id}});
  return Value(person).set("request_time", now).set("is_send_apply", true);
}

ANSWER(mid::CANCEL_REQUEST_FRIEND) {
  takeOut(player.edit("friend_asked"), request["player_id"]);
  return Value::record();
}

ANSWER(mid::ACCEPT_FRIEND_REQUEST) {
  if (!hasEntry(player, "friend_requests", request["player_id"])) throw Refusal{notPossible};
  befriend(player, request["player_id"]);
  pushReload(world, "friend_req");
  return withNewFriends({});
}

// As many as there is room for. Refuses when there is none.
ANSWER(mid::ACCEPT_ALL_FRIEND_REQUEST) {
  const Value requests = player["friend_requests"];
  for (const Value& asked : requests) {
    befriend(player, asked["player_id"]);
    if (std::ssize(player["friends"]) >= socialRules().friendNumberLimit) break;
  }
  pushReload(world, "friend_list");
  return {{"flag_", {{"friend_req", 1}}}};
}

ANSWER(mid::DENY_FRIEND_REQUEST) {
  for (const Value& id : request["player_ids"]) takeOut(player.edit("friend_requests"), id);
  return {{"flag_", {{"friend_req", 1}}}};
}

ANSWER(mid::IGNORE_FRIEND_REQUEST) {
  player.set("friend_requests", Value::list());
  return {{"flag_", {{"friend_req", 1}}}};
}

ANSWER(mid::DELETE_FRIEND) {
  requireFriend(player, request["player_id"]);
  unfriend(player, request["player_id"]);
  return withNewFriends({});
}

// -- The blacklist

ANSWER(mid::ADD_BLACK_LIST) {
  const Value id = personOf(player, request["player_id"], world.now())["player_id"];
  if (holdsId(player["blacklist"], id)) throw Refusal{notPossible};
  if (player["blacklist"].size() >= maxBlocked) throw Refusal{tooManyBlocked};
  unfriend(player, id);
  takeOut(player.edit("friend_asked"), id);
  if (takeOut(player.edit("friend_requests"), id)) pushReload(world, "friend_req");
  player.edit("blacklist").add(id);
  return withNewFriends({});
}

ANSWER(mid::REMOVE_BLACK_LIST) {
  removeFrom(player.edit("blacklist"), request["player_id"].integer());
  return Value::record();
}

ANSWER(mid::CLEAR_BLACK_LIST) {
  player.set("blacklist", Value::list());
  return Value::record();
}

// -- Gifts and talk

ANSWER(mid::SEND_SOCIAL_GIFT) { return sendGifts(player, request["player_ids"], world.now()); }
// The same from the classic screen.
ANSWER(mid::SEND_SOCIAL) {
  return sendGifts(player, Value::list({request["player_id"]}), world.now());
}

// Gifts beyond the day's limit wait for tomorrow.
ANSWER(mid::READ_NOTICE) {
  Value waiting = Value::list(), awards = Value::list();
  int64_t taken = 0;
  for (const Value& notice : player["friend_notices"]) {
    if (notice["type"].toInt() != GaveGift) continue;
    if (player["gifts_taken"].integer() + taken < socialRules().giftGetLimit) {
      ++taken;
    } else {
      waiting.add(notice);
    }
  }
  player.set("friend_notices", waiting);
  earn(player, "gifts_taken", taken);
  constexpr int friendshipCoins = -18;
  if (taken > 0) {
    awards.add(grantReward(player, {friendshipCoins, taken * coinsOfGift}));
    constexpr int sweetheartBubble = 10004;
    grantBubble(player, sweetheartBubble);
  }
  return {
      {"awards", awards}, {"notice_list", waiting}, {"receive_gift_count", player["gifts_taken"]}};
}

// The members of a team's room write to each other this way too, friends or not.
ANSWER(mid::CHAT_TO_FRIEND) {
  const int64_t now = world.now();
  const Value payload = engine::parseJson(request["msg"].view()).value_or(Value());
  if (!payload.isRecord() || request["msg"].view().size() > maxFriendMessageSize) {
    throw Refusal{notPossible};
  }
  if (payload.has("selectType")) {
    tellChatListeners(world, {.payload = payload, .receiver = request["player_id"].integer()});
    return {{"server_time", now}};
  }
  requireFriend(player, request["player_id"]);
  const bool isOnline = personOf(player, request["player_id"], now)["is_online"].toInt() == 1;
  if (isOnline) plan(player, "write", now + 3, {{"player_id", request["player_id"].integer()}});
  return {{"server_time", now}};
}

ANSWER(mid::EXCHANGE_ITEMS) {
  const vyn::FriendShopItemTable& goods = *vyn::tables::friendShopItem;
  const int id = request["id"].toInt(), count = request["num"].toInt();
  if (!goods.has(id) || count < 1 || count > socialRules().friendBuyLimit) {
    throw Refusal{notPossible};
  }
  requireRoom(player, goodsOfGift(goods.gift(id), count));
  pay(player, "friendship_coin", int64_t{goods.price(id)} * count);
  Value awards = Value::list();
  for (int unit = 0; unit < count; ++unit) {
    for (const Value& award : grantGift(player, goods.gift(id))) awards.add(award);
  }
  return {{"awards", awards}};
}

// -- Calling friends back

ANSWER(mid::recall_friend) {
  const int64_t now = world.now(), id = request["friend_id"].integer();
  requireFriend(player, id);
  if (!vyn::FriendRecall(recallInfo(player, now), now).isCanRecall(friendRecord(player, id, now)) ||
      player["doing_recall"].size() >= vyn::FriendRecall::maxRunning) {
    throw Refusal{notPossible};
  }
  player.edit("got_recall").add(id);
  player.edit("doing_recall").add({{"player_id", id}});
  plan(player, "come_back", now + 3600, {{"player_id", id}});
  countDeed(player, {vyn::deed::friendCalled});
  return {{"doing_recall", withPeople(player, "doing_recall", now)}};
}

ANSWER(mid::get_recall_award) {
  const int id = request["id"].toInt();
  const vyn::FriendRecall recall(recallInfo(player, world.now()), world.now());
  if (!holdsId(recall.getRecallAwardLists().canAward, id)) throw Refusal{notPossible};
  player.edit("recall_awarded").add(id);
  Value awards = grantGift(player, vyn::tables::friendRecall->gift(id));
  if (const int crystals = vyn::tables::friendRecall->crystal(id)) {
    awards.add(grantReward(player, {vyn::CRYSTAL_ICON, crystals}));
  }
  return {{"awards", awards}, {"recall_awarded", player["recall_awarded"]}};
}

VETERAN(friends, Features) {
  auto idOf = [](int number) { return neighbour(number)["player_id"]; };
  const int64_t now = world.now();
  for (int number : {1, 2, 3, 4, 5, 6, 8, 9, 11, 46, 69}) befriend(player, idOf(number));
  for (int number : {13, 14}) addFriendRequest(player, idOf(number), now - number * 60);
  player.edit("blacklist").add(idOf(55));
  addFriendNotice(player, idOf(2), GaveGift, now - 7200);
  player.edit("offline_messages")
      .add({{"player_id", idOf(1)},
            {"message", payloadOfWords("Are you coming to the lantern walk tonight?")},
            {"time", now - 1800}});
}

}  // namespace server
