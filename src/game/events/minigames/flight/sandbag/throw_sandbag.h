#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/saved_run.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// The great pillow fight as the server keeps it: the games of the day, and the friends who can
// stand by the player.
class ThrowSandbag : public EventModel {
 public:
  ThrowSandbag() : EventModel(Activities::Sandbag) {}

  Detail<Value> baseInfo{*this, "base_info"};        // {daily_count, best_score, event}
  Detail<Value> friendInfos{*this, "friend_infos"};  // {player_info, invited_time} each

  int64_t inviteFriendID = 0;  // who was chosen for the next game; 0 for nobody
  int64_t gameFriendID = 0;    // who takes part in the one that is played
  static int gamesADay();
  int gamesLeft() const;
  int event() const { return baseInfo()["event"].toInt(); }  // what is special today

  // -- Each game goes through these in turn. Only beginGame() reports a failure, too.

  void loadInfo(Done done = {});
  void beginGame(Done done);
  // The reply lists the `gifts` that will fly by.
  void startGame(Done done);
  void sendResult(int score, const std::vector<int>& caught, Done done);
  SavedRun game{{.event = *this,
                 .place = "game",
                 .name = "sandbag_game",
                 .end = [this](const Value& reached, Done done) {
                   tellResult(reached[0].toInt(), reached[1].integers(), done);
                 }}};

  void refreshFriendList(Done done);

 private:
  void countGame(Value& details) const;
  void tellResult(int score, const std::vector<int>& caught, Done done);
};

// A friend comes three times; the server counts.
inline constexpr int gamesWithOneFriend = 3;
inline bool isTired(const Value& friendInfo) {
  return friendInfo["invited_time"].integer() >= gamesWithOneFriend;
}

}  // namespace vyn
