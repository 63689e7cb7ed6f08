#include "game/heroes/list/roster.h"

#include "game/heroes/list/hero_card_status.h"
#include "game/heroes/list/hero_collect_window.h"
#include "game/heroes/list/hero_list_cell.h"
#include "game/home/restore.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/teams/saved_teams.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/event.h"
#include "tests/fixtures/played_game.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// Owns a few heroes, each {table id, level, stars}, and has no pieces.
class RosterTest : public PlayedGame {
 protected:
  RosterTest() {
    for (int mid : {mid::SAVE_STORY, mid::LOAD_SINGLE_ACTIVITY}) server.on(mid, Value::record());
    StoryData::get().setGuideID(GuideStoryType::GUIDE_END, true);
    own({{10001002, 30, 2}, {11001001, 50, 5}, {10001003, 30, 3}, {9001001, 1, 5}});
  }
  void own(const std::vector<std::array<int, 3>>& heroes) {
    for (const auto& [row, level, star] : heroes) {
      records_.add({{"partner_id", row % 1000 + (row < 10'000'000 ? 100 : 0)},
                    {"table_id", row},
                    {"lev", level},
                    {"star", star},
                    {"color", 1}});
    }
    selfPlayer().applyHeros({{"heros", records_}}, {});
  }
  static void holdPieces(int hero, int count) {
    selfPlayer().getBackpack().addItemsByID(50020000 + hero, count);
  }
  static std::vector<int> listed(const RosterQuery& query, size_t max = SIZE_MAX) {
    std::vector<int> ids;
    for (const Ref<Hero>& hero : getHeroesData(query)) {
      if (ids.size() < max) ids.push_back(hero->getTableID());
    }
    return ids;
  }

  Value records_;
};

TEST_F(RosterTest, ThoseWhoWaitForATapStayInFrontInBothOrders) {
  holdPieces(4, 10);
  holdPieces(2, 50);
  EXPECT_EQ(listed({}, 5), (std::vector{10001004, 10001002, 9001001, 11001001, 10001003}));
  EXPECT_EQ(listed({.isInverted = true}, 5),
            (std::vector{10001004, 10001002, 9001001, 10001003, 11001001}));
  EXPECT_EQ(std::ranges::count(listed({}), 10001001), 0)
      << "the hero is listed in its awakened form instead";
}

TEST_F(RosterTest, ASearchAndAFilterNeverActTogether) {
  const Value backRow{{"posFilter", "4|"}, {"attrFilter", "3|"}};
  EXPECT_EQ(listed({.filterParams = backRow}, 2), (std::vector{10001004, 10001007}));
  EXPECT_EQ(listed({.heroName = "isol", .filterParams = backRow}), std::vector{10001003});
  EXPECT_TRUE(listed({.collocation = true}).empty());

  open("hero_list");
  dispatchEvent(event::HERO_SEARCH, {{"heroName", "isol"}});
  dispatchEvent(event::HERO_SEARCH, {{"heroName", tr("HERO_SEARCH_TIPS")}});
  EXPECT_TRUE(node("hero_10001003") && !node("hero_10001002"));
  dispatchEvent(event::HERO_FILTER, {{"filterParams", backRow}});
  EXPECT_TRUE(node("hero_10001007") && !node("hero_10001003"));
}

TEST_F(RosterTest, ThePieceBarKnowsEveryKindOfHero) {
  holdPieces(5, 15);
  holdPieces(4, 10);
  const struct {
    int row, star;
    bool isOwned;
    PieceStatus::State state;
    float percent;
  } cases[] = {{10001005, 2, false, PieceStatus::Gathering, 50},
               {10001005, 2, true, PieceStatus::Gathering, 30},
               {10001005, 5, true, PieceStatus::AllStars, 100},
               {10001004, 1, false, PieceStatus::CanSummon, 100},
               {9001001, 5, true, PieceStatus::ByItsHeroes, 100},
               {9001001, 7, true, PieceStatus::Gathering, 0},
               {9001001, 8, true, PieceStatus::AllStars, 100}};
  for (const auto& [row, star, isOwned, state, percent] : cases) {
    const PieceStatus status =
        PieceStatus::of(*Hero::uncollected(row, {{"star", star}, {"isCollected", isOwned}}));
    EXPECT_EQ(status.state, state) << row << " " << star;
    EXPECT_FLOAT_EQ(status.percent(), percent) << row << " " << star;
  }
}

TEST_F(RosterTest, ACardOfAnotherScreenTurnsOnlyIfItHasEvents) {
  const Ref<Hero> hero = selfPlayer().getHeroByTableID(10001002);
  const Ref<HeroListCell> hearing = createHeroSmallCard(hero, 101);
  const auto deaf = make<HeroListCell>(hero, HeroListDisplayType::HERO, false);
  dispatchEvent(event::HERO_CELL_STATE_CHANGE, {{"state", HeroListDisplayType::EQUIP}});
  EXPECT_FLOAT_EQ(hearing->scaleX(), 0.5f);
  EXPECT_TRUE(hearing->find("back_equip_6"));
  EXPECT_FALSE(deaf->find("back_equip_6"));
  EXPECT_FALSE(createHeroSmallCard({}));
}

TEST_F(RosterTest, GearToPutOnHidesNoFacesAndIsFoundByItsMark) {
  const Ref<Hero> hero = selfPlayer().getHeroByTableID(10001002);
  selfPlayer().getBackpack().addItemsByID(hero->getEquipByIndex(1)->getTableID(), 1);
  open("hero_list");
  EXPECT_FALSE(node("hero_10001002")->find("back_equip_1"));
  EXPECT_TRUE(node("left_sidebar")->find("red_point"));
  selfPlayer().getBackpack().removeItem(hero->getEquipByIndex(1)->getTableID(), 1);
  passTime(0);
  withWindow("hero_list", [](BaseWindow& roster) { roster.showState(); });
  EXPECT_FALSE(node("left_sidebar")->find("red_point"));
}

TEST_F(RosterTest, TheGuideGoesOnWhenTheRosterOpensAndCloses) {
  using Step = GuideStoryType;
  const struct {
    int before, whileOpen, atHome;
  } cases[] = {
      {Step::GUIDE_EQUIP_START, Step::GUIDE_EQUIP_TWO, 0},
      {Step::GUIDE_EQUIP_END, Step::GUIDE_EQUIP_END, Step::GUIDE_FIGHT_2_START},
      {Step::GUIDE_LEVUP_ONE, Step::GUIDE_LEVUP_TWO, 0},
      {Step::GUIDE_SKILL_END - 1, Step::GUIDE_SKILL_TWO, 0},
      {Step::GUIDE_EQUIP_JINJIE_NINE, Step::GUIDE_EQUIP_JINJIE_END, Step::GUIDE_FIGHT_5_START},
      {Step::ACTIVITY_START, Step::ACTIVITY_THREE, Step::ACTIVITY_THREE},
      {Step::GUIDE_FIGHT_6_START, Step::GUIDE_FIGHT_6_ONE, Step::GUIDE_FIGHT_6_ONE}};
  int played = 0;
  listen(event::PLAY_GUIDE, selfPlayer(),
         [&](const Event& next) { played = next.params()["guide_id"].toInt(); });
  for (const char* window : {"hero_list", "hero_collect"}) {
    for (const auto& [before, whileOpen, atHome] : cases) {
      StoryData::get().setGuideID(before, true);
      played = 0;
      open(window);
      EXPECT_TRUE(isOpen("guide")) << window << " " << before;
      EXPECT_EQ(StoryData::get().getGuideID(), whileOpen) << window << " " << before;
      closeWindow(window);
      passTime(1);
      EXPECT_EQ(played, atHome) << window << " " << before;
    }
  }
}

TEST_F(RosterTest, TheCollectionScrollsToAHeroUnlessItIsTheThird) {
  own({{10001005, 20, 2},
       {10001006, 19, 3},
       {10001007, 18, 1},
       {10001008, 17, 2},
       {10001009, 16, 3},
       {10001010, 15, 1}});
  const Ref<HeroCollectWindow> window = open("hero_collect").as<HeroCollectWindow>();
  // The strip ends at 800.
  for (const auto& [heroID, offset] : {std::pair{5, 311}, {3, 311}, {9, 800}, {1, 0}}) {
    window->scrollToHero(heroID);
    EXPECT_FLOAT_EQ(window->list("hero_list_layer")->scrolled(), offset) << heroID;
  }
}

TEST_F(VeteranTest, TheCollectionLeadsFromItsEndToAShorterTab) {
  walkTo("hero_collect");
  play("button_search, type input_box Wren, search_btn");
  play("button_all, drag hero_list_layer -1500 0, wait 1, button_search, close");
  EXPECT_EQ(text("hero_list_layer[1]/name_text"), "Wren Halloway");
}

TEST_F(VeteranTest, ACardSummonsItsHeroAndThenOpensIt) {
  walkTo("hero_list");
  play("hero_10001004, @OK, until summon_hero");
  ASSERT_TRUE(selfPlayer().getHeroByTableID(10001004));
  walkTo("hero_list");
  play("hero_10001004, until hero_main");
  EXPECT_EQ(asked(mid::STONE_SUMMON_HERO).size(), 1u);
}

TEST_F(VeteranTest, WithoutGoldACardAsksForNoSummon) {
  player().set("mana", 0);
  walkTo("hero_list");
  play("hero_10001004, @OK, @OK, until golden_hand");
  EXPECT_TRUE(asked(mid::STONE_SUMMON_HERO).empty());
}

TEST_F(VeteranTest, ADefeatLeadsToTheBestHeroWhoCanWearSomething) {
  logIn();
  openAdvice(1);
  play("until hero_main");
  EXPECT_EQ(text("hero_main/lev_txt"), "80") << "Sable, who waits for a star, stands in front";
}

TEST_F(VeteranTest, ASavedTeamKeepsItsPetWhenAdjustedAndGoesWhenDeleted) {
  walkTo("hero_preset");
  play("list[1]/btn_adjust, button_ok");
  EXPECT_TRUE(model<SavedTeams>().getSaveTeams().at(0).pet);
  play("list[1]/btn_delete, @OK");
  EXPECT_EQ(text("list[1]/text_name"), "Night watch");

  play("hero_preset/button_all");
  EXPECT_TRUE(isOpen("hero_collect") && !isOpen("hero_preset"));
  play("button_preset, hero_preset/return_btn");
  EXPECT_FALSE(isOpen("hero_collect"));
}

TEST_F(VeteranTest, ANewTeamIsCalledLikeNoOtherThoughOneWasDeleted) {
  walkTo("hero_list.teams");
  constexpr const char* add = "btn_new_preset, list_layer[1], button_ok";
  play(add);
  play("presets[1]/btn_delete, @OK");
  play(add);
  EXPECT_EQ(text("presets[2]/txt_team_name"), "Team 3");
  EXPECT_EQ(text("presets[3]/txt_team_name"), "Team 4");
}

TEST_F(VeteranTest, RecommendationsAreLoadedOnceForEachVisitOfTheRoster) {
  walkTo("hero_recommend");
  play("hero_recommend/return_btn, @HERO_LIST_BTN_RECOMMEND, until hero_recommend");
  EXPECT_EQ(asked(mid::GET_RECOMMEND_INFO).size(), 1u);
  walkTo("hero_recommend");
  EXPECT_EQ(asked(mid::GET_RECOMMEND_INFO).size(), 2u);
}

TEST_F(VeteranTest, TheForumKeepsWordsAndLikes) {
  walkTo("senior_forum");
  play("comments[1]/like, type input Lovely, send");
  restart();
  walkTo("senior_forum");
  EXPECT_EQ(text("comments[1]/content"), "Lovely");
  EXPECT_TRUE(isShown("comments[2]/liked"));
}

}  // namespace
}  // namespace vyn
