#pragma once

#include "tests/game/activities/centre/activity_test.h"

namespace vyn {

// What a message changes in an event, with a server whose reply holds just its own fields:
//
//   const KeptReply rows[] = {{"ABoughtRace", Activities::Regatta, {{"times", 0}},
//                              mid::DRAGON_BOAT_BUY_TIMES, {{"times", 1}},
//                              [] { model<Regatta>().buyTimes(); },
//                              [] { return model<Regatta>().races(); }, 1}};
//   INSTANTIATE_TEST_SUITE_P(Regatta, ReplyKeptTest, testing::ValuesIn(rows), nameOfKept);
struct KeptReply {
  const char* name;
  int activity;
  Value before;  // the event's details
  int mid;
  Value reply;
  std::function<void()> ask;
  std::function<Value()> read;
  Value then;
};
inline void PrintTo(const KeptReply& row, std::ostream* out) { *out << row.name; }
inline std::string nameOfKept(const testing::TestParamInfo<KeptReply>& row) {
  return row.param.name;
}

class ReplyKeptTest : public ActivityTest, public testing::WithParamInterface<KeptReply> {};

}  // namespace vyn
