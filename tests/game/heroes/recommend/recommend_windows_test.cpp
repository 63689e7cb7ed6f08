#include "engine/widgets/list_view.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/game_test.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST_F(GameTest, EachRecommendedTeamHasACardThatStaysUnfolded) {
  const Value hero{
      {"partner_id", 1}, {"table_id", 10001002}, {"lev", 9}, {"star", 2}, {"color", 1}};
  const Value team{{"formation", Value::list({hero, Value::record(), hero})},
                   {"pet_info", {{"table_id", 10003002}, {"lev", 5}}},
                   {"formation_rank", 4},
                   {"chapter_id", 2}};
  const Value info{
      {"force_info", {{"my_hero_info", {{"force", 1234.2}}}, {"exceed_percent", 0.3203125}}},
      {"recommend_formations",
       {{"1", team},
        {"4", Value::list()},
        {"5", Value::list({team, team, team, team, team, team})}}}};
  open("hero_recommend_detail", {{"info", info}, {"table_id", 10001002}});
  EXPECT_EQ(text("exceed"), "32.03%");
  EXPECT_EQ(text("my_zhandouli"), "1,235");
  EXPECT_FALSE(isShown("no_record_tip_txt"));

  tap("scroll[1]/building_btn");
  EXPECT_EQ(text("scroll[7]/stage"), "Chapter 2");
  EXPECT_EQ(node("scroll[1]/formation_pos")->children().size(), 4u);
  tap("scroll[1]/fold_btn");
  EXPECT_FALSE(isShown("scroll[1]/formation_container"));
}

TEST_F(VeteranTest, TheLibraryBehindARecommendationKnowsAHeroWhoHasJustCome) {
  logIn();
  HeroRecommend& recommend = model<HeroRecommend>();
  walkTo("summon_hero");
  const int newest = selfPlayer().getHeros().back()->getFirstTableID();
  recommend.toTujianHeroDetail(newest);
  EXPECT_EQ(recommend.getCurrentIndex(newest), std::ssize(selfPlayer().getHeros()));
}

TEST_F(VeteranTest, AHeroWhoComesMeanwhileIsNoLongerMissing) {
  constexpr int pip = 10001004;
  walkTo("hero_recommend.groups");
  play("drag hero_recommend/scroll 0 200, wait 2");
  const auto scrolled = [] { return node("hero_recommend/scroll").as<ListView>()->scrolled(); };
  const float place = scrolled();
  EXPECT_GT(place, 0);
  HeroRecommend& recommend = model<HeroRecommend>();
  const size_t missing = recommend.unCollectedSubRankList[1].size();
  recommend.toRecommendDetailWindow(pip);
  openWindow("hero_info", {{"partner_table_id", pip}});
  passTime(1);
  EXPECT_FALSE(isShown("hero_info/train"));
  Hero::uncollected(pip)->stoneSummonHero({});
  passTime(1);
  EXPECT_TRUE(isShown("hero_info/train"));
  closeWindow("hero_info");
  passTime(1);
  EXPECT_FALSE(isShown("not_have_btn"));
  EXPECT_NE(text("my_zhandouli"), "0");
  EXPECT_EQ(recommend.unCollectedSubRankList[1].size(), missing - 1);
  EXPECT_EQ(scrolled(), place);
}

}  // namespace
}  // namespace vyn
