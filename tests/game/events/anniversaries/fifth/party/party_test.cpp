#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "server/answers/social/chat.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int balloon = 50172001, locket = 50172008;

class PartyOfPresentsTest : public VeteranTest {
 protected:
  Value& info() {
    return player().edit("activities").edit("1232").edit("details").edit("party_info");
  }
  // Somebody who has been given nothing yet.
  void chooseFor(int64_t person) {
    openWindow("fifth_anni_party_gift_select",
               {{"player_id", person}, {"player_name", "Shy owl"}, {"player_send_point", 0}});
    play("wait 0.5");
  }
  FifthAnniversaryModel& party() { return model<FifthAnniversaryModel>(); }
  static constexpr int64_t shyOwl = 340'011;
};

TEST_F(PartyOfPresentsTest, PresentsBringFriendshipAndThanks) {
  keep(balloon, 3);
  keep(locket, 2);
  play("given event 1232 0, activity_page 1232, fifth_anni_party_main");
  chooseFor(shyOwl);
  play("btn_send");
  EXPECT_TRUE(isOpen("fifth_anni_party_gift_select")) << "nothing was chosen, so nothing is sent";
  play("presents[1]/icon, presents[1]/icon, presents[1]/sub, hold presents[8]/icon, wait 1.2");
  EXPECT_EQ(text("presents[1]/txt_num"), "1/3");
  EXPECT_EQ(text("presents[8]/txt_num"), "2/2");
  EXPECT_EQ(text("receive_point"), "61");
  EXPECT_EQ(text("send_point"), "92")
      << "a present to somebody with less than 100 points earns half as much again";
  play("btn_send, wait 0.5");
  EXPECT_FALSE(isOpen("fifth_anni_party_gift_select"));
  EXPECT_EQ(text("fifth_anni_party_main/txt_friendship"), tr("FIFTH_ANNI_PARTY_TEXT_6", 92));
  EXPECT_EQ(held(locket), 0);

  const int64_t before = party().getReceivePoint();
  play("sleep 6h, btn_log, until fifth_anni_party_log");
  EXPECT_GE(party().getReceivePoint(), before + 30)
      << "the owl says thank you with a present of its own";
}

TEST_F(PartyOfPresentsTest, PresentsEarnLessOnceOthersHaveGivenSome) {
  keep(locket, 2);
  play("given event 1232 0, activity_page 1232, fifth_anni_party_main");
  chooseFor(shyOwl);
  play("presents[8]/icon");
  EXPECT_EQ(text("send_point"), "45");
  info().edit("given").add({{"player_id", shyOwl}, {"time", 0}, {"points", 500}});
  play("btn_send, wait 0.5");
  EXPECT_EQ(held(locket), 2);
  EXPECT_EQ(text("presents[8]/txt_num"), "1/2");
  EXPECT_EQ(text("send_point"), "30");
  play("btn_send, wait 0.5");
  EXPECT_EQ(held(locket), 1);
  EXPECT_EQ(party().getSendPoint(), 30);
}

TEST_F(PartyOfPresentsTest, PresentsWhoseReplyIsLostArentAskedForAgain) {
  keep(locket, 2);
  play("given event 1232 0, activity_page 1232, fifth_anni_party_main");
  chooseFor(shyOwl);
  play("presents[8]/icon, lose_reply FIFTH_ANNI_PARTY_SEND_GIFT, btn_send, until common_alert 30");
  play("common_alert/left, wait 0.5");
  EXPECT_FALSE(node("toast/message"));
  EXPECT_FALSE(isOpen("fifth_anni_party_gift_select"));
}

TEST_F(PartyOfPresentsTest, StrangersStayWhileTheirTabIsTappedAgain) {
  play("given event 1232 0, activity_page 1232, fifth_anni_party_main, btn_gift");
  wire().beforeAnswer = [](int mid) { ADD_FAILURE() << mid << " is sent"; };
  play("sources[1], wait 1");
  wire().beforeAnswer = nullptr;
}

TEST_F(PartyOfPresentsTest, AnUnknownPlayerIDIsReportedInTheWindowsOwnWords) {
  play("given event 1232 0, activity_page 1232, fifth_anni_party_main, btn_gift, sources[4]");
  play("type txt_input 9999999999, btn_search, wait 0.5");
  EXPECT_EQ(text("toast/message"), tr("FIFTH_ANNI_PARTY_TEXT_27"));
}

TEST_F(PartyOfPresentsTest, GoalsArePaidOnceAndTheRestComesByMail) {
  play("given event 1232 -6, given generosity 130, activity_page 1232, fifth_anni_party_main");
  ASSERT_GE(party().getCelebrationLev(), 3);
  play("list[1]/btn_get, see_awards");
  EXPECT_TRUE(party().getPartyIsAward(1));
  EXPECT_NE(errorCodeOf(mid::FIFTH_ANNI_PARTY_GET_AWARD, {{"award_id", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::FIFTH_ANNI_PARTY_GET_AWARD, {{"award_id", 10}}), 0);
  play("btn_get, see_awards, btn_get");
  EXPECT_EQ(text("toast/message"), tr("FIFTH_ANNI_PARTY_TEXT_9"));
  EXPECT_TRUE(party().getPartyIsAward(4));
  EXPECT_FALSE(party().getPartyIsAward(5)) << "too little was given";

  constexpr int nightSky = 4;  // doesn't expire
  server::grantTitle(player(), nightSky);
  play("prepare generosity 9000, go_home, sleep 5d, wait 1");
  EXPECT_EQ(letters("Thank you for a hundred presents"), 1);
  EXPECT_GE(letters("A Hundred Presents"), 1);
  EXPECT_EQ(player()["title_info"]["title_id"].toInt(), tables::fifthAnniPartyRank->titleId(1));
  play("sleep 31d, wait 1");
  EXPECT_EQ(player()["title_info"]["title_id"].toInt(), nightSky) << "it is worn for thirty days";
}

}  // namespace
}  // namespace vyn
