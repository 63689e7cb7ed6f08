#pragma once

#include "tests/support/veteran_test.h"

namespace vyn {

// Plays an event from its announcement to its next edition:
//
//   struct SparksTest : EventRoundTest {
//     SparksTest() : EventRoundTest(Activities::FIREWORK) {}
//   };
//   TEST_F(SparksTest, ANightOfSparksFromTheFirstRocketToTheLastTicket) {
//     hearOfIt();  // two days ahead, then it begins
//     play("firework_main, photograph 3, background");
//     nextDay();   // at home until midnight, then back on the event's page
//     seeItEnd();
//     EXPECT_EQ(letters("Night of Sparks"), 1);
//     seeItBeginAnew();
//   }
class EventRoundTest : public VeteranTest {
 protected:
  explicit EventRoundTest(int event) : event_(event) {}

  // Only small events come unannounced.
  void hearOfIt();
  // At noon.
  void nextDay(int days = 1);
  // However many days are left.
  void seeItEnd();
  void seeItBeginAnew();

  const Value& details();  // on the server
  // Whatever the page gives for nothing.
  void takeAll();
  // What a busy day counts, and back to the page.
  void beBusy();

 private:
  void turnToPage();
  const int event_;
};

}  // namespace vyn
