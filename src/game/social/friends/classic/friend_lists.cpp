#include "game/social/friends/classic/friend_lists.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/message_box.h"
#include "game/social/friends/social_system.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Friends)
MODEL(GetRequestPlayers)
MODEL(SendRequestPlayers)
MODEL(RecommendFriends)

int ArenaAwardTable::getID(int64_t points, int place) const {
  for (int id : ids()) {
    if (points >= point(id) && (rank(id) == 0 || (place > 0 && place <= rank(id)))) return id;
  }
  return 0;
}

void ListedPlayer::populate(const Value& told) {
  Player::populate(told);
  record = told;
  lastTime_ = told["last_time"].integer();
  point = told["point"].toInt();
  rank = told["rank"].toInt();
  repHero_ = told.has("rep_hero") ? Hero::uncollected(told["rep_hero"].toInt()) : Ref<Hero>();
}

void FriendPlayer::populate(const Value& told) {
  ListedPlayer::populate(told);
  socialTime_ = told["social_time"].integer();
}

void NonFriendPlayer::populate(const Value& told) {
  ListedPlayer::populate(told);
  update(requestTime_, told["request_time"]);
}

// -- What all lists do

void PlayerList::onRegister() {
  if (!reloadFlag_) return;
  const auto outdate = [this] {
    loaded_ = false;
    tellOfChange();
  };
  registerEvent(event::RELOAD, [this, outdate](const Event& event) {
    if (event.params()[reloadFlag_].toInt() == 1) outdate();
  });
  registerEvent(event::OUTDATED, [outdate](const Event&) { outdate(); });
}

void PlayerList::load(Done done) {
  if (loaded_) return done();
  ask(mid_)
      .onOk([this](const Value& reply) {
        if (reloadFlag_ || !loaded_) fill(reply);
      })
      .then(done);
}

void PlayerList::fill(const Value& reply) {
  players_.clear();
  for (const Value& record : reply[reply.has("list") ? "list" : "friend_list"]) {
    players_.push_back(makePlayer());
    players_.back()->populate(record);
  }
  loaded_ = true;
}

void PlayerList::append(const Value& record) {
  deletePlayer(record["player_id"].integer());
  players_.push_back(makePlayer());
  players_.back()->populate(record);
  tellOfChange();
}

void PlayerList::drop(const Value& playerIDs) {
  const size_t before = size();
  for (const Value& id : playerIDs) deletePlayer(id.integer());
  if (size() != before) tellOfChange();
}

static Value idsOfRequest(const Value& params) { return Value::list({params["player_id"]}); }

// -- Friends

Friends::Friends() : PlayerList(mid::LOAD_FRIENDS, event::FRIENDS_UPDATE, "friend_list") {}

void Friends::onRegister() {
  PlayerList::onRegister();
  registerEvent(event::ACCEPT_FRIEND_REQUEST,
                [this](const Event& event) { append(event.params()); });
}

void Friends::fill(const Value& reply) {
  PlayerList::fill(reply);
  maxFriendNumLimit_ = reply["count"].toInt(tables::misc->maxFriendNum);
  model<SocialSystem>().storeOfflineMessages(reply["offline_msg_list"]);
}

void Friends::sendSocial(const Value& params, Done done) {
  ask(mid::SEND_SOCIAL, params)
      .onOk([this, id = params["player_id"].integer()](const Value& reply) {
        model<SocialSystem>().onGiftSent(Value::list({id}), reply);
        if (const auto gifted = getPlayerByID(id).as<FriendPlayer>()) {
          gifted->socialTime_ = serverTime().getServerTime();
        }
        tellOfChange();
      })
      .then(done.onlyOk());
}

void Friends::deleteFriend(const Value& params, Done done) {
  model<SocialSystem>().deleteFriend(params,
                                     doneIfOk(*this, [this, params, done](const Value& reply) {
                                       drop(idsOfRequest(params));
                                       done(error::OK, reply);
                                     }));
}

// -- Requests

GetRequestPlayers::GetRequestPlayers()
    : PlayerList(mid::LOAD_GET_REQUEST_PLAYERS, event::GET_REQUEST_PLAYERS_UPDATE, "friend_req") {}

void GetRequestPlayers::acceptFriendRequest(const Value& params) {
  model<SocialSystem>().acceptFriendRequest(
      params, doneIfOk(*this, [this, params] {
        const auto asker = getPlayerByID(params["player_id"].integer()).as<ListedPlayer>();
        drop(idsOfRequest(params));
        if (asker) dispatchEvent(event::ACCEPT_FRIEND_REQUEST, {{"params", asker->record}});
      }));
}

void GetRequestPlayers::denyFriendRequest(const Value& params) {
  model<SocialSystem>().denyFriendRequest(
      params, doneIfOk(*this, [this, params] { drop(params["player_ids"]); }));
}

SendRequestPlayers::SendRequestPlayers()
    : PlayerList(mid::LOAD_SEND_REQUEST_PLAYERS, event::SEND_REQUEST_PLAYERS_UPDATE) {}

void SendRequestPlayers::onRegister() {
  PlayerList::onRegister();
  registerEvent(event::SEND_REQUEST_PLAYERS, [this](const Event& event) { fill(event.params()); });
  // A request ends when that player has become a friend.
  registerEvent(event::RELOAD, [this](const Event& event) {
    if (event.params()["friend_list"].toInt() == 1) drop(idsOfRequest(event.params()));
  });
}

void SendRequestPlayers::requestFriend(const Value& params, Done done) {
  ask(mid::REQUEST_FRIEND, params)
      .onOk([this](const Value& record) {
        append(record);
        dispatchEvent(event::REQUEST_FRIEND, {{"params", record}});
      })
      .then(done);
}

void SendRequestPlayers::cancelFriendRequest(const Value& params, Done done) {
  ask(mid::CANCEL_REQUEST_FRIEND, params)
      .onOk([this, params](const Value&) { drop(idsOfRequest(params)); })
      .then(done);
}

RecommendFriends::RecommendFriends()
    : PlayerList(mid::LOAD_RECOMMEND_FRIENDS, event::RECOMMEND_FRIENDS_UPDATE) {}

void RecommendFriends::onRegister() {
  PlayerList::onRegister();
  registerEvent(event::RECOMMEND_FRIENDS, [this](const Event& event) { fill(event.params()); });
  registerEvent(event::REQUEST_FRIEND,
                [this](const Event& event) { drop(idsOfRequest(event.params())); });
}

// -- Asking somebody

namespace {

// Loads a list and goes on, or shows the text whose key `objection` returns.
template <class List>
void unlessObjected(std::function<const char*(const List&)> objection, std::function<void()> next) {
  List& list = model<List>();
  const auto loaded = [&list, objection, next] {
    const char* text = objection(list);
    if (!text) return next();
    notice(tr(text));
  };
  list.load(doneIfOk(list, loaded, [](const Value& reply) { errorAlert(reply); }));
}

void askToBeFriend(int64_t id, size_t maxRequests, const char* failure) {
  auto ofFriends = [id](const Friends& friends) -> const char* {
    if (std::cmp_greater_equal(friends.size(), friends.maxFriendNumLimit_))
      return "SELF_FRIEND_FULL";
    return friends.getPlayerByID(id) ? "ALREADY_BE_FRIEND" : nullptr;
  };
  auto ofSent = [id, maxRequests](const SendRequestPlayers& sent) -> const char* {
    if (sent.size() >= maxRequests) return "FRIEND_REQUEST_FULL";
    return sent.getPlayerByID(id) ? "ALREADY_SEND_FRIEND_REQUEST" : nullptr;
  };
  auto ofReceived = [id](const GetRequestPlayers& received) -> const char* {
    return received.getPlayerByID(id) ? "ALREADY_GET_FRIEND_REQUEST" : nullptr;
  };
  auto send = [id, failure] {
    SendRequestPlayers& sent = model<SendRequestPlayers>();
    sent.requestFriend({{"player_id", id}},
                       doneIfOk(
                           sent, [] { notice(tr("REQUEST_FRIEND_COMPLETE")); },
                           [failure](const Value& reply) { errorAlert(reply, tr(failure)); }));
  };
  unlessObjected<Friends>(ofFriends, [=] {
    unlessObjected<SendRequestPlayers>(
        ofSent, [=] { unlessObjected<GetRequestPlayers>(ofReceived, send); });
  });
}

}  // namespace

void requestFriend(int64_t playerID) {
  askToBeFriend(playerID, static_cast<size_t>(tables::misc->socialRequestLimit),
                "PLAYER_FRINED_FULL");
}

void checkFriend(int64_t playerID) { askToBeFriend(playerID, SIZE_MAX, "NETWORK_DELAY"); }

}  // namespace vyn
