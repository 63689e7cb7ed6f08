#include "game/social/friends/social_system.h"

#include "base/models/on_login.h"
#include "base/names/constants.h"
#include "base/names/state_names.h"
#include "base/phone/identity.h"
#include "base/storage/small_records.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "game/social/chat/chat_message.h"
#include "game/social/friends/classic/friend_lists.h"
#include "game/social/friends/social_tables.h"
#include "game/social/invitations/invite_friends.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/rewards/reward.h"
#include "names/FriendInfoType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(SocialSystem)

namespace {

size_t placeOfPlayer(const Value& list, int64_t playerID) {
  const auto found = std::ranges::find(
      list, playerID, [](const Value& record) { return record["player_id"].integer(); });
  return static_cast<size_t>(found - list.begin());
}

Value storedState(std::string_view name) {
  return db::record<StateVariable>().getState(selfPlayer().playerID, name);
}

void storeState(std::string_view name, int number) {
  db::record<StateVariable>().setState(selfPlayer().playerID, name, std::to_string(number));
}

// Dormitory, garden and team rooms offer the friends without loading them.
const OnLogin friendsAtLogin{[](const Value&) { model<SocialSystem>().loadFriends(); }};

}  // namespace

void SocialSystem::onRegister() {
  auto hear = [this](int name, void (SocialSystem::*handler)(const Value&)) {
    registerEvent(name, [this, handler](const Event& event) {
      if (event.params()) (this->*handler)(event.params());
    });
  };
  hear(event::RELOAD, &SocialSystem::reloadEvent_);
  hear(event::FRIEND_CHAT_MESSAGE, &SocialSystem::onFriendChatMessage_);
  hear(event::UPDATE_MASTER_MISSION, &SocialSystem::reloadMissionEvent_);
  hear(event::REFRESH_MASTER, &SocialSystem::refreshMasterEvent_);
  // Requests and words of friends may have come while the phone was away.
  for (int name : {event::LOGIN_RELOADED, event::APP_ENTER_FOREGROUND_EVENT}) {
    registerEvent(name, [this](const Event&) {
      if (selfPlayer().hasLogin()) loadFriends();
    });
  }
}

// -- The lists

void SocialSystem::loadFriends(Done done) {
  ask(mid::LOAD_FRIENDS)
      .onOk([this, before = listChanges_](const Value& reply) {
        if (!socialSystemInfo || before == listChanges_) return applyFriends(reply);
        // The lists have changed since this was asked for, so it may be outdated.
        storeOfflineMessages(reply["offline_msg_list"]);
        loadFriends();
      })
      .thenOrQuietly(done);
}

void SocialSystem::applyFriends(const Value& reply) {
  socialSystemInfo = reply;
  blacklist = reply["blacklist"].items();
  friendlist = reply["friend_list"].items();
  noticelist = reply["notice_list"].items();
  requestlist = reply["request_list"].items();
  sendGiftCount = reply["send_gift_count"].toInt();
  receiveGiftCount = reply["receive_gift_count"].toInt();
  storeOfflineMessages(reply["offline_msg_list"]);
  refreshRedMark();
  changed();
}

void SocialSystem::listsChanged() {
  ++listChanges_;
  changed();
}

Value* SocialSystem::listOfKind(int kind) {
  switch (kind) {
    case FriendInfoType::FRIEND:
      return &friendlist;
    case FriendInfoType::REQUEST:
      return &requestlist;
    case FriendInfoType::BLACKLIST:
      return &blacklist;
    case FriendInfoType::NOTICE:
      return &noticelist;
    default:
      return nullptr;
  }
}

void SocialSystem::loadFriendInfo(const Value& params, Done done) {
  ask(mid::LOAD_FRIEND_INFO, params)
      .quiet()
      .onOk([list = listOfKind(params["list_type"].toInt())](const Value& reply) {
        if (list) *list = reply.items();
      })
      .then({*this, [this, done](int code, const Value& reply) {
               refreshRedMark();
               done(code, reply);
             }});
}

void SocialSystem::reloadEvent_(const Value& flags) {
  Value kind;
  if (flags["friend_list"].toInt() == 1) {
    kind = FriendInfoType::FRIEND;
  } else if (flags["friend_req"].toInt() == 1) {
    kind = FriendInfoType::REQUEST;
  } else if (flags["friend_notice"].toInt() == 1) {
    kind = FriendInfoType::NOTICE;
    setIsHasNewNoticeState(1);
  }
  if (flags["player_id"].integer() > 0) setPlayerOnlineState(flags["player_id"].integer(), 1);
  loadFriendInfo({{"list_type", kind}}, doneIfOk(*this, [this] {
                   refreshNoticeCount();
                   listsChanged();
                 }));
}

bool SocialSystem::isInBlackList(int64_t playerID) const {
  return placeOfPlayer(blacklist, playerID) < blacklist.size();
}

Value SocialSystem::getFriendInfo(int64_t playerID) const {
  return friendlist[placeOfPlayer(friendlist, playerID)];
}

void SocialSystem::removeItemByPlayerID(Value& list, int64_t playerID) {
  const size_t place = placeOfPlayer(list, playerID);
  if (place < list.size()) list.remove(place);
}

void SocialSystem::setPlayerOnlineState(int64_t playerID, int state) {
  for (size_t i = 0; i < friendlist.size(); ++i) {
    if (friendlist[i]["player_id"].integer() != playerID) continue;
    friendlist.edit(i).set("is_online", state);
  }
}

void SocialSystem::setFriendInvertedOrder(std::optional<int> order) {
  sortOrder = order.value_or(getFriendInvertedOrder() == 1 ? 0 : 1);
  storeState(state::FRIEND_INVERTED_ORDER, *sortOrder);
}

int SocialSystem::getFriendInvertedOrder() const {
  return sortOrder ? *sortOrder : storedState(state::FRIEND_INVERTED_ORDER).toInt();
}

// -- Requests

void SocialSystem::sendSocialGift(const Value& params, Done done) {
  ask(mid::SEND_SOCIAL_GIFT, params)
      .onOk([this, ids = params["player_ids"]](const Value& reply) { onGiftSent(ids, reply); })
      .then(done);
}

void SocialSystem::onGiftSent(const Value& playerIDs, const Value& reply) {
  for (const Value& id : playerIDs) {
    const size_t place = placeOfPlayer(friendlist, id.integer());
    if (place < friendlist.size()) friendlist.edit(place).set("is_gift_sent", 1);
    ++sendGiftCount;
  }
  if (reply.has("master_info")) freshBaseInfo(reply["master_info"]);
  listsChanged();
}

void SocialSystem::requestFriend(const Value& params, Done done) {
  model<SendRequestPlayers>().requestFriend(params, std::move(done));
}

// The reply's reload flag brings the new friend.
void SocialSystem::acceptFriendRequest(const Value& params, Done done) {
  ask(mid::ACCEPT_FRIEND_REQUEST, params)
      .onOk([this, id = params["player_id"].integer()](const Value&) {
        removeItemByPlayerID(requestlist, id);
        listsChanged();
      })
      .then(done);
}

void SocialSystem::acceptAllFriendRequest(const Value& params, Done done) {
  settleRequests(mid::ACCEPT_ALL_FRIEND_REQUEST, params, done);
}

void SocialSystem::denyFriendRequest(const Value& params, Done done) {
  ask(mid::DENY_FRIEND_REQUEST, params)
      .onOk([this, ids = params["player_ids"]](const Value&) {
        for (const Value& id : ids) removeItemByPlayerID(requestlist, id.integer());
        listsChanged();
      })
      .then(done);
}

void SocialSystem::ignoreFriendRequest(const Value& params, Done done) {
  settleRequests(mid::IGNORE_FRIEND_REQUEST, params, done);
}

// The reply's reload flag brings the requests that are left over.
void SocialSystem::settleRequests(int mid, const Value& params, Done done) {
  ask(mid, params)
      .onOk([this](const Value&) {
        requestlist = Value::list();
        listsChanged();
      })
      .then(done);
}

void SocialSystem::cancelRequestFriend(const Value& params, Done done) {
  model<SendRequestPlayers>().cancelFriendRequest(params, std::move(done));
}

void SocialSystem::deleteFriend(const Value& params, Done done) {
  ask(mid::DELETE_FRIEND, params)
      .onOk([this, id = params["player_id"].integer()](const Value&) {
        const int64_t self = selfPlayer().playerID;
        removeFriend(id);
        db::record<FriendMessageRecord>().deleteFriendMessage(self, id);
        db::record<FriendNewMessagesCount>().deleteCount(self, id);
        db::record<FriendMessagesNewestTime>().deleteTime(self, id);
        listsChanged();
      })
      .then(done);
}

void SocialSystem::readNotice(const Value& params, Done done) {
  ask(mid::READ_NOTICE, params)
      .grant("awards")
      .onOk([this](const Value& reply) {
        noticelist = reply["notice_list"].items();  // gifts that wait for tomorrow
        update(receiveGiftCount, reply["receive_gift_count"]);
        listsChanged();
      })
      .then(done);
}

void SocialSystem::addBlackList(const Value& player, Done done) {
  ask(mid::ADD_BLACK_LIST, {{"player_id", player["player_id"]}})
      .onOk([this, player](const Value&) {
        blacklist.add(player);
        removeItemByPlayerID(classApplyList, player["player_id"].integer());
        listsChanged();
      })
      .then(done);
}

void SocialSystem::removeBlackList(const Value& params, Done done) {
  ask(mid::REMOVE_BLACK_LIST, params)
      .onOk([this, id = params["player_id"].integer()](const Value&) {
        removeOnefromBlack(id);
        listsChanged();
      })
      .then(done);
}

void SocialSystem::clearBlackList(const Value& params, Done done) {
  ask(mid::CLEAR_BLACK_LIST, params)
      .onOk([this](const Value&) {
        blacklist = Value::list();
        listsChanged();
      })
      .then(done);
}

void SocialSystem::searchPlayer(const Value& params, Done done) {
  ask(mid::SEARCH_PLAYER, params).then(done);
}

void SocialSystem::getRecommendFriends(const Value& params, Done done) {
  ask(mid::GET_RECOMMEND_FRIENDS, params).then(done);
}

// Each item once, and the gold last.
static Value sumOfGoods(const Value& reply) {
  std::map<int, int64_t> items;
  int64_t mana = 0;
  for (const Value& award : reply["awards"]) {
    const int id = award["table_id"].toInt();
    if (id > 0) items[id] += award["item_num"].toInt();
    if (id == -1) mana += std::max(award["mana"].toInt(), 0);
  }
  Value sums = Value::list();
  for (const auto& [id, count] : items) sums.add({{"table_id", id}, {"item_num", count}});
  if (mana > 0) sums.add({{"table_id", -1}, {"mana", mana}, {"item_num", mana}});
  return sums;
}

void SocialSystem::exchangeItems(const Value& params, Done done) {
  ask(mid::EXCHANGE_ITEMS, params).grant(sumOfGoods).then(done);
}

void SocialSystem::loadFundingList(const Value& params, Done done) {
  ask(mid::INDIEGOGO_GET_FUNDING_LIST, params).then(done);
}

void SocialSystem::loadFundingInfo(const Value& params, Done done) {
  ask(mid::INDIEGOGO_GET_FUNDING_INFO, params).then(done);
}

void SocialSystem::getInfoByID(const Value& params, Done done) {
  ask(mid::INDIEGOGO_GET_INFO_BY_ID, params).then(done);
}

void SocialSystem::releaseFunding(const Value& params, Done done) {
  ask(mid::INDIEGOGO_RELEASE_FUNDING, params).then(done);
}

void SocialSystem::investFunding(const Value& params, Done done) {
  ask(mid::INDIEGOGO_INVEST_FUNDING, params).then(done);
}

// -- Calling friends back

FriendRecall SocialSystem::recall() const {
  Value info = socialSystemInfo;
  if (info) info.set("friend_list", friendlist);
  return {info, serverTime().getServerTime()};
}

void SocialSystem::recallFriend(const Value& params, Done done) {
  ask(mid::recall_friend, params)
      .onOk([this, id = params["friend_id"]](const Value& reply) {
        ++listChanges_;
        socialSystemInfo.set("doing_recall", reply["doing_recall"]);
        socialSystemInfo.set("got_recall", Value(socialSystemInfo["got_recall"].items()).add(id));
      })
      .then(done);
}

void SocialSystem::getRecallAward(const Value& params, Done done) {
  const Value goods = listOf(tables::friendRecall->rewards(params["id"].toInt()));
  ask(mid::get_recall_award, params)
      .grant([goods](const Value&) { return goods; })
      .onOk([this](const Value& reply) {
        ++listChanges_;
        socialSystemInfo.set("recall_awarded", reply["recall_awarded"]);
      })
      .then(done);
}

// -- How rows show a player

void SocialSystem::setOnlineState(Label& label, const Value& record) {
  if (record["is_online"].toInt() == 1) {
    label.setText(tr("FRIEND_ONLINE_TEXT"));
    return label.setTextColor({32, 193, 62, 255});
  }
  const int64_t now = serverTime().getServerTime();
  const int64_t lastTime = std::clamp<int64_t>(record["last_time"].integer(), 0, now);
  label.setText(getFriendStateTextBySeconds(now - lastTime));
  label.setTextColor({128, 128, 128, 255});
}

std::string SocialSystem::getFriendStateTextBySeconds(int64_t seconds) {
  auto ago = [](int64_t count, const char* unit) {
    return tr("LAST_TIME_ONLINE_TEXT") + std::to_string(count) + tr(unit) + tr("BEFORE");
  };
  constexpr int64_t hour = 3600, day = OneDaySec, month = 30 * day;
  if (seconds >= month) return ago(seconds / month, "UNIT_MONTH");
  if (seconds >= day) return ago(seconds / day, "UNIT_DAY");
  if (seconds >= hour) return ago(seconds / hour, "UNIT_HOUR");
  return ago(std::max<int64_t>(seconds / 60, 1), "UNIT_MINUTE");
}

void SocialSystem::setNameBg(Node& plate, const Value& record) {
  auto write = [&](const char* name, const std::string& text) {
    if (const Ref<Label> label = plate.find(name).as<Label>()) label->setText(text);
  };
  write("lev_txt", std::to_string(record["lev"].toInt()));
  setConquerLev(
      plate.find("lev_txt").as<Label>(), plate.find("dengjiquan"),
      {.conquerLev = record["conquer_lev"].toInt(), .loopID = record["conquer_loop_id"].toInt()});
  write("name_txt", inOneLine(record["player_name"].text()));
  write("region_txt", regionText(getPlayerRegion(record["player_id"])));
}

// -- Red marks

bool SocialSystem::isFriendListRedMarkShow() const {
  return std::ranges::any_of(
      db::record<FriendNewMessagesCount>().getAllCounts(), [this](const Value& row) {
        return row["playerID"].integer() == selfPlayer().playerID && row["count"].integer() > 0 &&
               isInFriendList(row["friendID"].integer());
      });
}

bool SocialSystem::isNoticeListRedMarkShow() const {
  return !noticelist.empty() && storedState(state::IS_HAS_NEW_NOTICE).toInt() == 1;
}

bool SocialSystem::isHasRedMarkShow() {
  if (!socialSystemInfo) return false;
  return isNoticeListRedMarkShow() || isApplyListRedMarkShow() || isFriendListRedMarkShow() ||
         model<InviteFriends>().isInviteRedMarkShow() || recall().isRecallRedPointShow() ||
         sortClassMissionList() || checkHasTeacherApplyRed();
}

void SocialSystem::refreshRedMark() {
  const bool isShown = isHasRedMarkShow();
  if (std::exchange(isHasRedMark, isShown) != isShown) model<BottomMarks>().refreshFriendRedMark();
}

void SocialSystem::setIsHasNewNoticeState(int state) {
  storeState(state::IS_HAS_NEW_NOTICE, state);
}

void SocialSystem::refreshNoticeCount() {
  storeState(state::NOTICE_COUNT, static_cast<int>(noticelist.size()));
}

}  // namespace vyn
