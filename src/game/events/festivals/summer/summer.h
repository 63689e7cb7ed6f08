#pragma once

#include "game/activities/centre/event_model.h"
#include "game/events/common/event_news.h"

namespace vyn {

// The Goldfish Pond. The details hold two games:
//
//   goldfish_info   points to spend, total_point for the ranking, caught (by kind), bought (by row
//                   of the shop), and task_list with each open errand's {task_id, count}
//   big_pass_info   the day's climb up the quiz stair: now_pos, the step that comes next; question;
//                   point; and revive_at while the player has slipped
class Summer : public EventModel {
 public:
  Summer();
  EventNews news() const;

  // -- The pond

  Detail<int> points{*this, "goldfish_info.points"}, totalPoint{*this, "goldfish_info.total_point"};
  const Value& tasks() const { return details()["goldfish_info"]["task_list"]; }
  static bool isTaskDone(const Value& task);
  int caught(int fish) const;
  int bought(int row) const;
  // The chance that this net holds this fish, from 0 to 1.
  static double chance(int fish, int net);

  // A caught one brings points.
  void catchFish(int fish, int net, Done done);
  void buyNet(Done done = {});
  void updateFishNet(const Value& params);  // `awards` came without a request
  void buyGoldfishItem(int row, int count, Done done);
  void getGoldfishRankList(Done done);
  const Value& fishingRankInfo() const { return fishingRankInfo_; }  // the best first
  void getReward(int task, Done done = {});

  // -- The quiz stair

  const Value& climb() const { return details()["big_pass_info"]; }
  Detail<int> nowPos{*this, "big_pass_info.now_pos", 1};
  static int steps();
  static bool isOver(const Value& climb) { return climb["now_pos"].toInt(1) > steps(); }
  static bool hasSlipped(const Value& climb) { return climb["revive_at"].integer() > 0; }
  // A boss waits there instead of a question: his battle, or 0.
  static int bossAt(int step);
  // The first and the last second of the opening hours don't count.
  static bool isQuizTime(int secondsOfDay);
  static int64_t nextQuizChange();  // when the stair opens or closes next
  bool opensQuizAgain() const { return nextQuizChange() < period().end; }  // while it is closed
  // The stair is open, and today's climb hasn't begun.
  bool isSummerRedPointShow() const;

  void anserQuiz(int answer, Done done);
  void quizRevive(Done done = {});
  void fightQuizBoss(const Value& team, Done done);
  void getQuizRankList(Done done);
  const Value& quizRankInfo() const { return quizRankInfo_; }

 private:
  void handleResponse(const Value& reply);
  void takeOver(const Value& reply);

  Value fishingRankInfo_, quizRankInfo_;  // as last loaded
};

}  // namespace vyn
