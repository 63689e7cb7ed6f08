#include "base/tables/translation.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_marks.h"
#include "game/activities/gifts/charge_tables.h"
#include "game/state/player/self_player.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using MilestonesTest = VeteranTest;

TEST_F(MilestonesTest, AWeekOfCrystalsFromItsStartToItsNextRound) {
  play("given event 1304 1, activity_page 1304");
  EXPECT_FALSE(activityList().isActivityOpen(Activities::Charge));
  server::charge(player(), 60);  // too early to count
  EXPECT_FALSE(node("awards[1]/claim").as<Button>()->isEnabled());

  play("sleep 1d, wait 1");
  server::charge(player(), 300);
  play("wait 1, go_home, activity_page 1304, see_awards");
  EXPECT_EQ(text("status"), "Bought so far: 300");
  const int64_t crystals = selfPlayer().crystal;
  play("awards[2]/claim, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 30);
  EXPECT_FALSE(isShown("awards[2]/claim"));

  play("sleep 7d, wait 1");
  EXPECT_EQ(text("time"), tr("ACTIVITY_FINISHED"));
  EXPECT_FALSE(node("awards[1]/claim").as<Button>()->isEnabled());
  EXPECT_EQ(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1304}, {"award_id", 1}}),
            server::eventIsOver);
  const auto letter = std::ranges::find_if(
      player()["mails"], [](const Value& mail) { return mail["title"].text() == "Crystal week"; });
  ASSERT_NE(letter, player()["mails"].end()) << "a letter brings what was earned but not claimed";
  EXPECT_EQ((*letter)["attach"].size(), 3u);

  play("sleep 1d, wait 1, sleep 1d, wait 1, go_home");
  EXPECT_TRUE(activityMarks().isHasNewRedpoint(Activities::Charge));
  play("activity_page 1304");
  EXPECT_EQ(text("status"), "Bought so far: 0");
}

TEST_F(MilestonesTest, AChoiceAsksFirstAndWhatItRulesOutIsNoLongerOffered) {
  play("given event 1439, activity_page 1439");
  server::charge(player(), 5'000);
  play("wait 1, go_home, activity_page 1439, see_awards");
  play("awards[2]/claim, wait 1");
  EXPECT_TRUE(node("awards[3]"));
  play("@OK, see_awards");
  EXPECT_TRUE(isShown("awards[2]/taken"));
  EXPECT_FALSE(node("awards[3]"));
}

TEST_F(MilestonesTest, TheTopPrizesAreAmongTheGifts) {
  play("wait 0");
  const auto check = [](const auto& finest, const auto& steps) {
    for (int row : finest.ids()) {
      const auto brings = [&](int step) {
        const std::vector<Reward> won = rewardsOfGift(steps.gift(step));
        const auto isIt = [&](const Reward& one) {
          return one.id == finest.itemID(row) && one.count == finest.num(row);
        };
        return std::ranges::any_of(won, isIt);
      };
      EXPECT_TRUE(std::ranges::any_of(steps.ids(), brings)) << finest.itemID(row);
    }
  };
  check(*tables::activityChargeGift, *tables::activityCharge2);
  check(*tables::activityConsumeGift, *tables::activityConsume2);
}

TEST_F(MilestonesTest, CrystalsSpentInTheShopCountOnThePageBelow) {
  play("given event 1310 0, activity_page 1310, shop, shop/refresh_button, common_alert/right");
  play("wait 1, shop/top_sidebar/return_btn, wait 1");
  EXPECT_EQ(text("status"), "Spent so far: 50");
}

}  // namespace
}  // namespace vyn
