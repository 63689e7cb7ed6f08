#pragma once

#include "tests/game/activities/centre/activity_test.h"

namespace vyn {

// What a message changes in an event, with a server whose reply holds just its own fields:
//
//   const Told rows[] = {{"ABoughtRace", Activities::Regatta, {{"times", 0}},
//                         mid::DRAGON_BOAT_BUY_TIMES, {{"times", 1}},
//                         [] { model<Regatta>().buyTimes(); },
//                         [] { return model<Regatta>().races(); }, 1}};
//   INSTANTIATE_TEST_SUITE_P(Regatta, ToldByRepliesTest, testing::ValuesIn(rows), nameOfTold);
struct Told {
  const char* name;
  int activity;
  Value before;  // the event's details
  int mid;
  Value reply;
  std::function<void()> ask;
  std::function<Value()> read;
  Value then;
};
inline void PrintTo(const Told& row, std::ostream* out) { *out << row.name; }
inline std::string nameOfTold(const testing::TestParamInfo<Told>& row) { return row.param.name; }

class ToldByRepliesTest : public ActivityTest, public testing::WithParamInterface<Told> {};

}  // namespace vyn
