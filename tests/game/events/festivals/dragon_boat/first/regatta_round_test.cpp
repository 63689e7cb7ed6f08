#include "engine/scene/input.h"
#include "game/events/festivals/dragon_boat/common/rowers.h"
#include "game/events/festivals/dragon_boat/first/dragon_boat.h"
#include "game/events/festivals/dragon_boat/first/race_window.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class RegattaRoundTest : public VeteranTest {
 protected:
  DragonBoat& boats() { return model<DragonBoat>(); }
  // A whole race, from the main window and back there.
  void race(const std::string& boat = "") {
    play("button_boating, list[1], list[2], list[3]" + boat +
         ", dragon_boat_select_team/button_boating");
    if (!boat.empty()) play("@OK");
    play("row 200, until dragon_boat_result, see_awards, dragon_boat_result/close, wait 1");
  }
};

TEST_F(RegattaRoundTest, SevenDaysFromTheFirstRaceToThePrizes) {
  play("given event 1060 1, activity_page 1060, sleep 1d, wait 1, go_home");
  play("activity_page 1060, dragon_boat_main");
  EXPECT_EQ(text("label_num"), "2");
  const int64_t gold = selfPlayer().mana;
  race();
  EXPECT_EQ(text("label_num"), "1");
  EXPECT_EQ(selfPlayer().mana, gold + 8'000);
  const int slow = boats().getSelfRank(0)["rank"].toInt();
  EXPECT_TRUE(slow > 10 && slow <= 50) << slow;

  // A better boat costs crystals, and wins places.
  const int64_t crystals = selfPlayer().crystal;
  race(", button_switch_1");
  EXPECT_EQ(boats().getLastBoatID(), 4);
  EXPECT_EQ(selfPlayer().crystal, crystals - 30 + 5);
  const int fast = boats().getSelfRank(0)["rank"].toInt();
  EXPECT_LE(fast, 10);
  EXPECT_EQ(boats().getSelfRank(1)["rank"].toInt(), fast) << "so far there was only one day";
  EXPECT_TRUE(boats().getRankData(2)["rank_list"].empty());

  play("button_boating, @OK, until dragon_boat_select_team, dragon_boat_select_team/close");
  EXPECT_EQ(text("label_num"), "1");

  play("go_home, sleep 1d, wait 1, activity_page 1060, dragon_boat_main");
  EXPECT_EQ(boats().getTimes(), 3) << "what was bought stays";
  EXPECT_FALSE(boats().getRankData(2)["rank_list"].empty());

  play("go_home, sleep 7d, wait 1");
  EXPECT_GE(letters("Lantern Regatta"), 2)
      << "one brings the prize, one the races that were paid for";
  play("sleep 2d, wait 1, activity_page 1060, dragon_boat_main");
  EXPECT_EQ(boats().getSelfRank(0)["rank"].toInt(), 0);
  EXPECT_EQ(boats().getTimes(), 2);
}

TEST_F(RegattaRoundTest, TheFastestCrewIsShownAsItRowed) {
  play("activity_page 1060, dragon_boat_main");
  const Ref<Hero> wren = selfPlayer().getHeroIgnoreAwaken(10001001);
  const int64_t id = wren->getHeroID();
  EXPECT_EQ(errorCodeOf(mid::USE_ILLUSION_SKIN_ITEM, {{"partner_id", id}, {"item_id", 0}}), 0);
  wren->setIllusionSkinId(0);  // as before she awoke
  boats().startBoating(4, {});
  play("wait 25");
  boats().endBoating({.hundredths = 2'000, .crew = {id}, .boat = 4}, {});
  play("wait 1");
  const Value& leader = boats().getRankData(0)["rank_list"][0];
  EXPECT_EQ(Rower::listOf(leader["partners"]).at(0).modelID, wren->getModelID());
}

TEST_F(RegattaRoundTest, ARaceThatIsGivenUpIsOver) {
  play("activity_page 1060, dragon_boat_main, button_boating, list[1]");
  play("dragon_boat_select_team/button_boating, row 6, button_pause, wait 5");
  EXPECT_TRUE(isOpen("dragon_boat_paused"));
  const std::string time = text("dragon_boat_boating/label_time");
  play("btn_resume, wait 0.5, button_pause");
  EXPECT_GT(text("dragon_boat_boating/label_time"), time);
  EXPECT_LT(text("dragon_boat_boating/label_time"), "00'06");
  play("btn_exit, @OK, wait 1");
  EXPECT_FALSE(isOpen("dragon_boat_boating"));
  EXPECT_EQ(text("dragon_boat_main/label_num"), "1");
  EXPECT_EQ(boats().getSelfRank(0)["rank"].toInt(), 0);
}

// Each thumb comes down before the other has lifted.
TEST_F(RegattaRoundTest, DrummingFastMakesTheBoatFaster) {
  walkTo("dragon_boat_boating");
  const BoatRace& race = node("dragon_boat_boating").as<DragonBoatBoatingWindow>()->race();
  const Point left = node("knob_left")->toWorld({100, 100}),
              right = node("knob_right")->toWorld({100, 100});
  while (race.danger() || !race.isDue(BoatRace::Left)) play("row 0.1");
  for (int stroke = 0; stroke < 10; ++stroke) {
    const double before = race.speed();
    input().touchBegan(stroke % 2, stroke % 2 == 0 ? left : right);
    EXPECT_GT(race.speed(), before) << stroke;
    input().touchEnded(1 - stroke % 2, stroke % 2 == 0 ? right : left);
  }
}

TEST_F(RegattaRoundTest, ARaceWhoseStartIsntConfirmedIsPaidOnce) {
  play("activity_page 1060, dragon_boat_main, button_boating, list[1], list[2], list[3]");
  play("button_switch_1, lose_reply DRAGON_BOAT_START, dragon_boat_select_team/button_boating");
  play("@OK, until common_alert");
  restart();
  play("activity_page 1060, dragon_boat_main");
  const int64_t crystals = selfPlayer().crystal;
  play("button_boating, list[1], list[2], dragon_boat_select_team/button_boating, row 200");
  EXPECT_EQ(boats().getMatchPlayers().size(), 3);
  play("until dragon_boat_result, see_awards, dragon_boat_result/close, wait 1");
  EXPECT_GE(selfPlayer().crystal, crystals);
  EXPECT_EQ(text("label_num"), "1");
  EXPECT_GT(boats().getSelfRank(0)["rank"].toInt(), 0);
}

TEST_F(RegattaRoundTest, ARaceThatWasBegunInTimeIsPaidAfterTheEnd) {
  play("given event 1060 0, activity_page 1060, dragon_boat_main");
  boats().startBoating(1, {});
  play("wait 1, go_home, sleep 7d, wait 1");
  EXPECT_NE(errorCodeOf(mid::DRAGON_BOAT_START, {{"boat_id", 1}}), 0);
  const int64_t gold = selfPlayer().mana;
  const std::vector<int64_t> crew{selfPlayer().getHeros().front()->getHeroID()};
  for (int times = 0; times < 2; ++times) {
    boats().endBoating({.hundredths = 4'000, .crew = crew, .boat = 1}, {});
    play("wait 1");
    EXPECT_EQ(selfPlayer().mana, gold + 8'000) << "the reward comes only once";
  }
}

TEST_F(RegattaRoundTest, TheServerBelievesOnlyWhatACrewCanRow) {
  play("activity_page 1060, dragon_boat_main");
  const std::string hero = player()["heros"][0]["partner_id"].text();
  const auto end = [&](double seconds, const std::string& crew, int boat = 1) {
    return errorCodeOf(mid::DRAGON_BOAT_END_BOAT,
                       {{"cost_time", seconds}, {"partners", crew}, {"boat_id", boat}});
  };
  EXPECT_NE(end(40, hero), 0) << "no race was begun";
  EXPECT_NE(errorCodeOf(mid::DRAGON_BOAT_START, {{"boat_id", 5}}), 0);
  EXPECT_EQ(errorCodeOf(mid::DRAGON_BOAT_START, {{"boat_id", 1}}), 0);
  EXPECT_NE(end(30, hero), 0) << "the race has only begun";
  play("wait 45");
  EXPECT_NE(end(12, hero), 0);
  EXPECT_NE(end(40, hero, 4), 0) << "the race was begun with another boat";
  EXPECT_NE(end(40, "12345678"), 0) << "there is no such hero";
  EXPECT_EQ(end(-1, hero), 0);
  EXPECT_NE(end(40, hero), 0) << "the race was given up";
  boats().loadInfo();  // the client doesn't know about that race
  play("wait 1");
}

}  // namespace
}  // namespace vyn
