#include "base/tables/misc.h"
#include "game/events/festivals/sakura/kitchen/sakura.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

Sakura& blossoms() { return model<Sakura>(); }
Sakura2018& harvest() { return model<Sakura2018>(); }
constexpr int someDish = 7;

const KeptReply kitchenReplies[] = {
    {"ACookedDish",
     Activities::Sakura,
     {{"used_items", Value::list()}},
     mid::COMPOSE_SAKURA_ITEM,
     Value::record(),
     [] { blossoms().composeItem(someDish); },
     [] { return blossoms().isItemMaked(someDish); },
     true},
    {"ARivalWhoHasCome",
     Activities::Sakura,
     {{"event_type", 0}},
     mid::OPEN_SAKURA_EVENT,
     {{"event_type", 6}},
     [] { blossoms().openEvent(someDish); },
     [] { return blossoms().eventType(); },
     6},
    {"ARivalWhoHasLost",
     Activities::Sakura,
     {{"event_type", 6}},
     mid::GET_ACTIVITY_REWARD,
     {{"awards", Value::list()}, {"event_type", 0}},
     [] {
       blossoms().getReward({{"award_id", 2}, {"sub_award_id", 3}}, {});
     },
     [] { return blossoms().eventType(); },
     0},
    {"ARivalOfWhomNothingIsSaid",
     Activities::Sakura,
     {{"event_type", 6}},
     mid::GET_ACTIVITY_REWARD,
     {{"awards", Value::list()}},
     [] {
       blossoms().getReward({{"award_id", 2}, {"sub_award_id", 3}}, {});
     },
     [] { return blossoms().eventType(); },
     0},
    {"TheNextStage",
     Activities::Sakura,
     {{"now_campaign_id", 1}},
     mid::SAKURA_FIGHT_RESULT,
     {{"awards", Value::list()}, {"now_campaign_id", 2}, {"passed_campaign_id", 1}},
     [] {
       blossoms().fightResult({{"campaign_id", 1}, {"star", 3}}, {});
     },
     [] { return blossoms().nowCampaign(); },
     2},
    {"TheVillage",
     Activities::Sakura2018,
     {{"base_info", {{"satisfaction", 1}}}},
     mid::SAKURA2018_COMPOSE_ITEM,
     {{"base_info", {{"satisfaction", 30}}}},
     [] { harvest().composeItem(someDish); },
     [] { return harvest().satisfaction(); },
     30},
    {"ADishOfTheVillage",
     Activities::Sakura2018,
     {{"base_info", {{"used_items", Value::list()}}}},
     mid::SAKURA2018_COMPOSE_ITEM,
     Value::record(),
     [] { harvest().composeItem(someDish); },
     [] { return harvest().isItemMaked(someDish); },
     true}};
INSTANTIATE_TEST_SUITE_P(Kitchens, ReplyKeptTest, testing::ValuesIn(kitchenReplies), nameOfKept);

TEST_F(ActivityTest, NobodyThanksForADishWhenTheServerNamesNobody) {
  run({timed(Activities::Sakura2018)});
  server.on(mid::SAKURA2018_COMPOSE_ITEM, Value::record());
  const std::vector<int> materials =
      tables::misc->getValue("activity_sakura3_cook_material").integers();
  for (int item : materials) Ask(*owner, mid::SAKURA2018_COMPOSE_ITEM).grant(item, 1);
  passTime(0.3);
  open("harvest_main");
  for (size_t place = 1; place <= materials.size(); ++place) {
    tap("materials[" + std::to_string(place) + "]");
  }
  tap("cook");
  EXPECT_FALSE(isOpen("toast"));
}

}  // namespace
}  // namespace vyn
