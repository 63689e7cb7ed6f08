#pragma once

#include "game/activities/centre/event_model.h"
#include "names/mid.h"

namespace vyn {

// Whose Voice Is It? Six heroes speak each day, and the player says which actor lends each of them
// the voice. There is one answer a day.
class CvLink : public EventModel {
 public:
  CvLink();

  Detail<std::vector<int>> dailyIDs{*this, "base_info.daily_ids"};
  Detail<bool> isAnswered{*this, "base_info.is_daily_answer"};
  Detail<std::string> url{*this, "url"};  // a page that shows who speaks for whom

  // Today's answer: the heroes, and the name that each was given. Empty before.
  struct Answer {
    std::vector<int> ids;
    std::vector<std::string> names;
    int rightOnes() const;
  };
  Answer given() const { return answerIn(details()); }
  static Answer answerIn(const Value& details);

  Request<std::vector<int>, std::vector<std::string>> answer{
      *this, mid::CV_LINK_ANSWER, {"ids", "names"}, grants, keeps("base_info")};

  static constexpr int heroesADay = 6, rightForPrize = 3;
};

}  // namespace vyn
