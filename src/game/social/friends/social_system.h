#pragma once

#include <array>

#include "game/arenas/series/round_series.h"
#include "game/social/friends/friend_messages.h"
#include "game/social/friends/friend_recall.h"
#include "game/social/friends/social_tables.h"

namespace vyn {

// The player's friends and all that is done with them: requests, the blacklist, gifts, talk,
// fights, teacher and student, recalls and fundings. Players are records as the server sends them.
// What a request changes here is updated before `done`, which runs after a failure too.
class SocialSystem : public RoundSeries {
 public:
  void onRegister() override;

  // -- The lists

  void loadFriends(Done done = {});                          // replaces all four lists
  void loadFriendInfo(const Value& params, Done done = {});  // {list_type}: replaces that one

  Value socialSystemInfo;  // the last reply to LOAD_FRIENDS; nothing before the first
  Value friendlist = Value::list(), requestlist = Value::list();
  Value noticelist = Value::list(), blacklist = Value::list();
  int sendGiftCount = 0, receiveGiftCount = 0;  // today

  bool isInFriendList(int64_t playerID) const { return !getFriendInfo(playerID).isNothing(); }
  bool isInBlackList(int64_t playerID) const;
  Value getFriendInfo(int64_t playerID) const;
  int getFriendsCount() const { return static_cast<int>(friendlist.size()); }
  void removeFriend(int64_t playerID) { removeItemByPlayerID(friendlist, playerID); }
  void removeOnefromBlack(int64_t playerID) { removeItemByPlayerID(blacklist, playerID); }
  static void removeItemByPlayerID(Value& list, int64_t playerID);
  void setPlayerOnlineState(int64_t playerID, int state);

  // 1 when the list is reversed. Without an order it is toggled.
  void setFriendInvertedOrder(std::optional<int> order = {});
  int getFriendInvertedOrder() const;

  void requestFriend(const Value& params, Done done = {});        // {player_id, msg}
  void acceptFriendRequest(const Value& params, Done done = {});  // {player_id}
  void acceptAllFriendRequest(const Value& params, Done done = {});
  void denyFriendRequest(const Value& params, Done done = {});    // {player_ids}
  void ignoreFriendRequest(const Value& params, Done done = {});  // all of them
  void cancelRequestFriend(const Value& params, Done done = {});  // {player_id}
  void deleteFriend(const Value& params, Done done = {});         // {player_id}
  void sendSocialGift(const Value& params, Done done = {});       // {player_ids}
  void readNotice(const Value& params, Done done = {});           // all, with their gifts
  void addBlackList(const Value& player, Done done = {});         // a player's record
  void removeBlackList(const Value& params, Done done = {});      // {player_id}
  void clearBlackList(const Value& params, Done done = {});
  void searchPlayer(const Value& params, Done done = {});  // {msg}; the reply is a list
  void getRecommendFriends(const Value& params, Done done = {});
  void exchangeItems(const Value& params, Done done = {});  // {id, num}

  // -- How rows show a player

  static void setOnlineState(Label& label, const Value& record);
  static std::string getFriendStateTextBySeconds(int64_t seconds);
  // The plate has the nodes dengjiquan, lev_txt, name_txt and region_txt.
  static void setNameBg(Node& plate, const Value& record);

  // -- Red marks

  bool isFriendListRedMarkShow() const;
  bool isApplyListRedMarkShow() const { return !requestlist.empty(); }
  bool isNoticeListRedMarkShow() const;
  bool isHasRedMarkShow();
  void refreshRedMark();  // notifies the home screen of a change
  bool isHasRedMark = false;
  void setIsHasNewNoticeState(int state);
  void refreshNoticeCount();

  // -- Talk

  void chatToFriend(const Value& params, Done done = {});  // {player_id, msg}
  // {data: {text, msgType}, player_ids, select_type, room_id}. `done` runs for each receiver, with
  // its place in the list, from 1, as the reply's `index`.
  void chatToFriends(const Value& params, Done done = {});
  // The player's own message, which joins the conversation once the server has taken it.
  void sendFriendMessage(int64_t friendID, const std::string& text, int msgType, Done done = {});
  // The server sends these only once, to whichever request loads the friends first.
  void storeOfflineMessages(const Value& messages);
  void handleFriendMessageDB();  // keeps the conversations short

  // -- Fights

  void compare(const Value& params, Done done = {});            // {player_id, mode, rounds}
  void acceptFrientFight(const Value& params, Done done = {});  // {player_id}
  void rejectFriendFight(const Value& params, Done done = {});  // {player_id}
  // Fetches the first round of a fight's record.
  void startBattle(int64_t recordID, Done done);
  Value setBattleParams(const Value& reply, int round) override;
  Value setBattleParams(const Value& reply, int round, int fightMode);
  int64_t record_id = 0;
  int mode = FriendFightMode::OwnStrength;

  // -- Teacher and student

  enum Relation { TEACHER = 1, STUDENT = 2 };  // what the other one is to the player
  struct ClassSide {
    int64_t acceptTime = 0, brokeTime = 0;
    int applyTimes = 0, intimacyAdd = 0;  // today
    std::optional<int64_t> intimacy;
    Value idInfo;
    bool hasPartner() const { return idInfo.has("player_id"); }
  };
  ClassSide teacherInfo, studentInfo;
  ClassSide& classSide(int relation) { return relation == TEACHER ? teacherInfo : studentInfo; }
  Value classApplyList;
  Value classMissionList;  // two lists: as a student, and as a teacher
  std::array<int, 2> classMissionFinishNum{};

  void getClassInfo(Done done = {});
  void ApplyRelation(const Value& params, Done done = {});      // {player_id, relation_type, msg}
  void acceptTeachApply(const Value& params, Done done = {});   // {player_id, relation_type}
  void terminateRelation(const Value& params, Done done = {});  // {relation_type}
  void getFindingList(const Value& params, Done done = {});     // {relation_type, filter_str}
  void denyTeachApply(const Value& params, Done done = {});     // {player_id}
  void getClassAward(const Value& params, Done done = {});      // {table_id}

  void getStartTeacherInfo(const Value& info);
  void freshClassInfo(const Value& info);  // what it lacks stays
  void freshBaseInfo(const Value& baseInfo);
  // Finished ones first, without hidden and claimed ones. Returns whether one can be claimed.
  bool sortClassMissionList();
  bool checkHasTeacherApplyRed() const;

  // -- Calling friends back

  FriendRecall recall() const;
  void recallFriend(const Value& params, Done done = {});    // {friend_id}
  void getRecallAward(const Value& params, Done done = {});  // {id}

  // -- Fundings

  void loadFundingList(const Value& params, Done done = {});
  void loadFundingInfo(const Value& params, Done done = {});  // those with the player's stones
  void getInfoByID(const Value& params, Done done = {});      // {id}
  void releaseFunding(const Value& params, Done done = {});   // {table_id}
  void investFunding(const Value& params, Done done = {});    // {id}

  void onGiftSent(const Value& playerIDs, const Value& reply);

 private:
  void applyFriends(const Value& reply);
  void listsChanged();  // by a request or a push
  void settleRequests(int mid, const Value& params, Done done);
  Value* listOfKind(int kind);
  void reloadEvent_(const Value& flags);
  void onFriendChatMessage_(const Value& push);
  void storeReceived(int64_t friendID, const std::vector<FriendMessage>& messages);
  void showInChat(const FriendMessage& message);
  void changeClass(int mid, const Value& params, Done done);
  void reloadMissionEvent_(const Value& mission);
  void refreshMasterEvent_(const Value& info);
  RoundRequest roundRequest() const override;

  std::optional<int> sortOrder;
  int listChanges_ = 0;  // shows whether a reply to a load is outdated
};

}  // namespace vyn
