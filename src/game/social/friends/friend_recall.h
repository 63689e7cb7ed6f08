#pragma once

#include <string_view>
#include <vector>

#include "base/vyn.h"

namespace vyn {

namespace deed {
inline constexpr std::string_view friendCalled = "friend_called",
                                  friendCameBack = "friend_came_back";
}

// Calling back friends who stay away, by rules that the server shares. It reads a reply to
// LOAD_FRIENDS: friend_list, got_recall, doing_recall, done_recall and recall_awarded.
class FriendRecall {
 public:
  static constexpr size_t maxRunning = 3;
  FriendRecall(Value info, int64_t now) : info_(std::move(info)), now_(now) {}

  bool isInGotRecallList(int64_t playerID) const;
  bool isOfflineOverTimeLimit(int64_t lastTime) const;
  bool isCanRecall(const Value& record) const;
  Value getCanRecallList() const;

  // The best figures among the friends who came back.
  struct Summary {
    int64_t level = 0, chargeGain = 0, heroGain = 0;
  };
  Summary summaryDoneFriendsInfo() const;
  size_t getRecallFriendNum() const { return info_["done_recall"].size(); }
  int64_t progress(int type) const;  // of a FriendRecallTable::Type
  bool isInAwardedList(int id) const;
  // Claimed rewards are in neither.
  struct Awards {
    std::vector<int> canAward, cannotAward;
  };
  Awards getRecallAwardLists() const;

  struct Lists : Awards {
    Value canRecall, onDoing, doneRecall, awarded;
  };
  Lists getRecallFriendLists() const;

  bool isGetRecallRedPointShow() const;
  bool isRecallAwardRedPointShow() const;
  bool isRecallRedPointShow() const {
    return isGetRecallRedPointShow() || isRecallAwardRedPointShow();
  }

 private:
  Value info_;
  int64_t now_;
};

}  // namespace vyn
