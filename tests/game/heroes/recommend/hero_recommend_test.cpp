#include "game/heroes/recommend/hero_recommend.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, RecommendationsKeepTheServersRanksAndKnowWhoIsOwned) {
  logIn();
  HeroRecommend& advice = model<HeroRecommend>();
  EXPECT_GT(advice.getHeroRecommendScore(10001001), 0);
  EXPECT_FALSE(advice.getHeroRecommendScore(1));
  // The second answer takes the place of the first.
  for (int time = 0; time < 2; ++time) advice.getRecommendInfo();
  settle();
  EXPECT_EQ(advice.totalRankList.size(), tables::hero->getWholeHeroes().size());
  std::vector<int> missing;
  for (const HeroRecommend::Ranked& hero : advice.unCollectedSubRankList[1]) {
    EXPECT_EQ(advice.totalSubRankList[1][hero.rank - 1].table_id, hero.table_id);
    missing.push_back(hero.table_id);
  }
  EXPECT_TRUE(isInTable(missing, 10001004));
  EXPECT_FALSE(isInTable(missing, 10001001)) << "awakened heroes count as their first form";

  Value detail, ranks;
  advice.getHeroRecommendDetail({{"table_id", 10001013}},
                                {advice, [&](int, const Value& reply) { detail = reply; }});
  advice.getForceRankList({{"table_id", 10001013}},
                          {advice, [&](int, const Value& reply) { ranks = reply; }});
  settle();
  EXPECT_EQ(detail["force_info"]["my_hero_info"]["force"], ranks["my_rank"]["force"]);
  EXPECT_EQ(detail["force_info"]["top_hero_info"]["force"], ranks["rank_list"][0]["force"]);
  const Value& team = detail["recommend_formations"]["5"][0];
  EXPECT_EQ(team["formation"].size(), 5u);
  EXPECT_EQ(team["formation"][4]["lev"], team["player_info"]["lev"])
      << "no hero is above its player's level";
}

}  // namespace
}  // namespace vyn
