#include "base/tables/misc.h"
#include "game/events/anniversaries/second/friends_road.h"
#include "game/events/anniversaries/second/two_years.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class RoadRoundTest : public EventRoundTest {
 protected:
  RoadRoundTest() : EventRoundTest(Activities::TwoYears) {}
  TwoYears& road() { return model<TwoYears>(); }
  int64_t standing() {
    return std::ranges::count_if(road().invitedList(),
                                 [](const Value& one) { return one["hp"].number() >= 1; });
  }
  // Stage after stage with up to five friends, until all have fallen or the road ends.
  void walkOn() {
    while (standing() > 0 && road().starsOf(road().openCampaignID()) == 0) {
      play(format("point%d/container, fight", road().openCampaignID()));
      const int64_t team = std::min<int64_t>(standing(), friendsRoad::maxTeamSize);
      for (int64_t hero = 1; hero <= team; ++hero) play(format("list_layer[%d]", hero));
      play("button_battle, fight_out, wait 2, see_awards, btn_return, until two_years_main");
    }
  }
};

TEST_F(RoadRoundTest, AWeekOnTheRoadLeadsToTheReunion) {
  for (int souvenir : tables::misc->twoYearspresentItem) keep(souvenir, 0);
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    if (day > 1) nextDay();
    takeAll();
    play("two_years_main, btn_guests, claims[1]/claim, see_awards, two_years_guests/close");
    if (standing() < 4) play("btn_refresh, @OK, wait 1");
    EXPECT_GE(standing(), 4) << "nobody has to wait on day " << day;
    walkOn();
  }
  EXPECT_GE(road().openCampaignID(), 1008) << "most of the road can be walked without crystals";
  EXPECT_GE(road().baseInfo()["stars"].toInt(), 13);
  play("btn_stars, claims[1]/claim, see_awards, two_years_stars/close");

  skipToEnd();
  EXPECT_EQ(letters("The end of the road"), 1);
  EXPECT_EQ(letters("Old Friends' Road"), 1) << "a letter brings the unclaimed gifts for stars";
  skipToNextRound();
  EXPECT_EQ(road().openCampaignID(), 1001);
}

}  // namespace
}  // namespace vyn
