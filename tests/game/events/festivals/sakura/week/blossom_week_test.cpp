#include "base/tables/translation.h"
#include "game/events/festivals/sakura/week/campaign_table.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, TheSignpostFindsSomethingOnceADay) {
  play("given event 1416, activity_page 1416, outing, go, wait 4");
  EXPECT_TRUE(isOpen("alert_award"));
  play("see_awards");
  EXPECT_EQ(text("outing/left"), tr("OUTING_LEFT", 0));
  EXPECT_NE(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1416}, {"sub_award_id", 1}}), 0);
  play("sleep 1d");
  EXPECT_EQ(text("outing/left"), tr("OUTING_LEFT", 1));
}

TEST_F(VeteranTest, AFightUnderTheBlossomsCountsForTheDayOnWhichItBegan) {
  constexpr int activity = Activities::SakuraCampaign;
  play(format("given event %d, activity_page %d, at 23:55", activity, activity));
  const auto details = [this] {
    return player()["activities"][std::to_string(activity)]["details"];
  };
  const int day = details()["day_count"].toInt();
  const Value fight{
      {"campaign_type", CampaignType::SAKURA_CAMPAIGN},
      {"campaign_id", tables::activitySakuraCampaign->campaignId(player()["lev"].toInt(), day)},
      {"formation", "1|2|3"},
      {"star", 3}};
  EXPECT_EQ(errorCodeOf(mid::START_SAKURA_FIGHT, fight), 0);
  play("sleep 10m");
  EXPECT_EQ(details()["day_count"].toInt(), day + 1);
  EXPECT_EQ(errorCodeOf(mid::SAKURA_FIGHT_RESULT, fight), 0);
  EXPECT_EQ(details()["won"].toInt(), 0);
  restart();
}

}  // namespace
}  // namespace vyn
