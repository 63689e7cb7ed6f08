#include "game/heroes/summon/summon.h"

#include <gmock/gmock.h>

#include "base/tables/hero.h"
#include "base/widgets/cell_list.h"
#include "base/windows/features.h"
#include "engine/files/files.h"
#include "game/activities/draws/draw_result.h"
#include "game/heroes/summon/summon_tables.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "game/ui/rewards/get_way.h"
#include "names/GuideStoryType.h"
#include "names/SummonType.h"
#include "server/belongings.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/ticker.h"
#include "tests/fixtures/veteran_test.h"
#include "walks/text_fit.h"

namespace vyn {
namespace {

using SummonTest = VeteranTest;

TEST_F(SummonTest, TheFirstSummonIsFreeAndBringsAHeroWhoStays) {
  walkTo("summon");
  const size_t heroes = selfPlayer().getHeros().size();
  const int64_t crystals = selfPlayer().crystal;
  play("crystal_one, summon_out");
  EXPECT_EQ(selfPlayer().crystal, crystals);
  EXPECT_TRUE(selfPlayer().isNewHero(selfPlayer().getHeros().back()->getHeroID()));
  play("button_again, summon_out, return");
  EXPECT_EQ(selfPlayer().crystal, crystals - 288);
  EXPECT_EQ(text("crystal_one/price"), "288");
  restart();
  EXPECT_GT(selfPlayer().getHeros().size(), heroes);
  EXPECT_GT(model<Summon>().getNextFreeCrystalSummonTime(), 0);
}

TEST_F(SummonTest, TheWayToMorePiecesLeadsBackToTheSummoningBelow) {
  walkTo("stone");
  play("stone/\"Summoning\", wait 1");
  EXPECT_EQ(whereAmI(), "MainScene, summon");
  // A list of heroes stays open, so the summoning comes in front of it.
  openFeature("hero_list");
  play("wait 1, hero_10001001, wait 1");
  navigateToHeroGetWay(6);
  play("wait 1");
  EXPECT_THAT(whereAmI(), testing::EndsWith("summon"));
}

TEST_F(SummonTest, DrawnGoldIsShownAsGold) {
  logIn();
  const Value gold{{"table_id", -1}, {"type", "mana"}, {"item_num", 3'000}};
  openDrawResult(selfPlayer(), {.items = Value::list({gold})});
  play("summon_out");
  EXPECT_EQ(text("draw_result/main/entry_1/name"), "Gold");
}

// An update may leave the table like this.
TEST_F(SummonTest, ACutListOfHeroesClosesTheBannerAndNothingElse) {
  const std::string update = freshTestFolder();
  writeFile(update + "tables/heroes/summon/summon_list.tsv",
            "id\tget_hero_id\n2\t10001003|10001006");
  std::vector<std::string> folders = files().searchFolders();
  folders.insert(folders.begin(), update);
  files().setSearchFolders(folders);
  logIn();
  ASSERT_EQ(tables::summonListShow->herolist(SummonType::Crystal).size(), 2u);
  EXPECT_NE(errorCodeOf(mid::SUMMON_HERO,
                        {{"summon_type", SummonType::Stone}, {"summon_index", SummonType::Single}}),
            0);
}

TEST_F(SummonTest, TheServerTakesWhatEachOrderCostsAndRefusesTheRest) {
  logIn();
  auto summon = [&](int type, int index) {
    Value answer;
    model<Summon>().summonHero({{"summon_type", type}, {"summon_index", index}},
                               {selfPlayer(), [&](int, const Value& reply) { answer = reply; }});
    settle();
    return answer;
  };
  const int64_t crystals = player()["crystal"].integer();
  const int64_t cards = server::itemCount(player(), 50001047);
  const Value ten =
      summon(SummonType::CrystalDiscountTen, SummonType::CrystalDiscountIndex)["result"];
  ASSERT_EQ(ten.size(), 10u);
  EXPECT_TRUE(ten[9]["is_partner"] || ten[9]["to_stone"]);
  EXPECT_EQ(player()["crystal"].integer(), crystals - 1990);
  EXPECT_EQ(server::itemCount(player(), 50001047), cards - 1);

  EXPECT_TRUE(summon(SummonType::Mana, SummonType::Free).has("result"));
  EXPECT_TRUE(summon(SummonType::Mana, SummonType::Free).has("error_code"));
  EXPECT_TRUE(summon(SummonType::Crystal, SummonType::Hundred).has("error_code"));
  player().set("crystal", 287);
  EXPECT_TRUE(summon(SummonType::Crystal, SummonType::Single).has("error_code"));
  restart();
}

TEST_F(SummonTest, ASuperHeroComesOnceToThoseWhoHaveItsMakers) {
  Value& heroes = player().edit("heros");
  for (size_t i = heroes.size(); i-- > 0;) {
    if (heroes[i]["table_id"] == Value(9001001)) heroes.remove(i);
  }
  logIn();
  const Ticker ticker;
  std::vector<int> codes;
  for (int time = 0; time < 2; ++time) {
    model<Summon>().summonSuperHero(
        {{"table_id", 9001001}},
        {selfPlayer(), [&](int code, const Value&) { codes.push_back(code); }});
    settle();
  }
  EXPECT_EQ(codes, (std::vector<int>{error::OK, error::ERROR}));
  EXPECT_TRUE(selfPlayer().getHeroByTableID(9001001)->isSuper());
  EXPECT_TRUE(ticker.hasTold("has summoned the super hero Ash"));
  EXPECT_EQ(ticker.news.size(), 1u);
}

TEST_F(SummonTest, TheFirstGuideTakesBothFreeSummonsAndLeadsOn) {
  logIn();
  StoryData::get().setGuideID(GuideStoryType::GUIDE_SUMMON_START, true);
  openFeature("summon");
  play("until guide, wait 1, mana_one, summon_out");
  EXPECT_EQ(StoryData::get().getGuideID(), GuideStoryType::GUIDE_SUMMON_FREE_THREE);
  play("wait 1, return, wait 1, crystal_one, summon_out, return, wait 1");
  EXPECT_GE(StoryData::get().getGuideID(), GuideStoryType::GUIDE_CAMPAIGN_START);
  EXPECT_FALSE(isOpen("summon"));
}

TEST(SummonResults, ComeInTheOrderOfTheirNumbers) {
  EXPECT_EQ(summonResults({{"result", {{"10", "c"}, {"2", "b"}, {"1", "a"}, {"note", "x"}}}}),
            Value::list({"a", "b", "c"}));
}

// At any level, so that each number is as long as it gets.
TEST_F(SummonTest, WhatHeroesCanDoFitsIntoTheirIntroduction) {
  walkTo("summon");
  for (int hero : tables::hero->ids()) {
    if (tables::hero->getSkill(hero, 2) == 0) continue;
    openWindow("hero_info", {{"partner_table_id", hero}, {"star", 5}, {"level", 100}});
    passTime(0.5);
    const Ref<CellList> skills = node("hero_info/skills").as<CellList>();
    for (size_t row = 0; row < 8; ++row) {
      skills->scrollToEntry(row);
      passTime(0.1);
      const TextFaults faults = findTextFaults(*WindowManager::get().getWindow("hero_info"));
      EXPECT_THAT(faults.misfits, testing::IsEmpty()) << hero;
    }
    closeWindow("hero_info");
    passTime(0.5);
  }
}

}  // namespace
}  // namespace vyn
