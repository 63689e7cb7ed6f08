#pragma once

#include "game/activities/centre/event_model.h"
#include "names/Activities.h"

namespace vyn {

// The Bell-Tower Quiz. Twice a day the bell rings, and for half an hour fifteen questions can be
// answered. Then one more award may be chosen. The details hold open_time, subject_status (how many
// were answered) and ans_status (how many were right) for each of the day's times, counted from 1.
class BellQuiz : public EventModel {
 public:
  static constexpr int questions = 15;
  static constexpr int64_t duration = 1800;

  BellQuiz() : EventModel(Activities::Quiz) {}

  Detail<std::vector<int>> questionIDs{*this, "question_ids"};
  Detail<int> questionIndex{*this, "question_index"};
  int question() const { return nth(questionIDs(), questionIndex()); }
  int answered(int time) const { return entryAt(details()["subject_status"], time).toInt(); }
  int right(int time) const { return entryAt(details()["ans_status"], time).toInt(); }
  int64_t end(int time) const { return endOf(details(), time); }

  // The time that runs now; 0 when none does.
  static int runningTime(const Value& details, int64_t now);
  // When the bell rings next today; nothing after the last one.
  static std::optional<int64_t> nextBell(const Value& details, int64_t now);
  static int64_t endOf(const Value& details, int time) {
    return entryAt(details["open_time"], time).integer() + duration;
  }

  void openSubject(Done done);
  // What the answer has brought is in the player's bag when `done` is called.
  void answerQuestion(int answer, Done done);
  void selectExternalAward(int index, Done done);

 private:
  void countExtraAwards(int more);  // that are still to be chosen
};

// Lets the player choose one of these rewards.
void openExtraAward(const Value& chooseAwards);

}  // namespace vyn
