#include "game/events/festivals/sakura/kitchen/sakura.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class KitchenRoundTest : public EventRoundTest {
 protected:
  using EventRoundTest::EventRoundTest;

  // Cooks in each pot as long as there are ingredients for it.
  void cook(const std::vector<std::string>& pots) {
    for (const std::string& pot : pots) {
      play(pot + ", wait 0.5");
      while (node("cook").as<Button>()->isEnabled()) play("cook, see_awards, wait 0.5");
    }
  }
};

class BlossomRoundTest : public KitchenRoundTest {
 protected:
  BlossomRoundTest() : KitchenRoundTest(Activities::Sakura) {
    for (int item = 50182201; item < 50182230; ++item) keep(item, 0);
  }
  void listen() {
    play("wait 1");
    if (isOpen("school_story_talk")) play("skip, wait 1");
  }
  void win(const std::string& window) {
    listen();
    if (model<Sakura>().getPreHeros().empty()) play("list_layer[1], list_layer[2], list_layer[3]");
    play("button_battle, fight_out win, until battle_win, wait 3, see_awards, btn_return, wait 2");
    listen();
    play("until " + window);
  }
  void serveAll() {
    play("sakura_enjoy, wait 1");
    while (isShown("cells[1]")) {
      play("cells[1], wait 1");
      if (isShown("sakura_enjoy_playing/fight")) {
        play("sakura_enjoy_playing/fight");
        win("sakura_enjoy_playing");
        play("sakura_enjoy_playing/close, wait 1");
      } else {
        play("ok, see_awards");
      }
    }
    play("go_home, activity_page 1369");
  }
  void goOnAlongTheRoad() {
    play("sakura_battle, sakura_battle/fight");
    win("sakura_battle");
    play("go_home, activity_page 1369");
  }
};

TEST_F(BlossomRoundTest, AWeekOfDishesGuestsAndTheWholeRoad) {
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    simulateBusyDay();
    takeAll();
    play("sakura_main");
    if (day == 1)
      cook({"materials[1], materials[2]", "materials[3]", "materials[4], materials[6]"});
    if (day > 1 && day < 7) cook({"recipes[8]", "recipes[7]", "recipes[6]"});
    if (day == 7) cook({"materials[1], materials[6]"});
    play("go_home, activity_page 1369");
    serveAll();
    goOnAlongTheRoad();
    if (day < 7) nextDay();
  }
  goOnAlongTheRoad();
  play("sakura_battle");
  EXPECT_FALSE(isShown("sakura_battle/fight")) << "all eight rivals are beaten";
  play("go_home, activity_page 1369");
  skipToEnd();
  EXPECT_EQ(letters("Blossom Kitchen"), 1) << "a letter brings the gift for the fourth dish";
  skipToNextRound();
  EXPECT_TRUE(model<Sakura>().usedItems().empty());
}

class HarvestRoundTest : public KitchenRoundTest {
 protected:
  HarvestRoundTest() : KitchenRoundTest(Activities::Sakura2018) {
    for (int item = 50182211; item < 50182217; ++item) keep(item, 0);
  }
};

TEST_F(HarvestRoundTest, TheVillageGrowsHappierDayByDay) {
  const Sakura2018& village = model<Sakura2018>();
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    simulateBusyDay();
    takeAll();
    play("harvest_main");
    cook({"materials[1], materials[2], materials[6]", "recipes[8]", "recipes[5]"});
    if (day < 7) nextDay();
  }
  EXPECT_GE(village.satisfaction(), 250);
  const auto thanks = [&village] { return village.details()["base_info"]["thanks"].integer(); };
  const int64_t before = thanks();
  play("first, goods[1]/buy, @OK, see_awards");
  EXPECT_EQ(thanks(), before - 80);
  skipToEnd();
  skipToNextRound();
  EXPECT_EQ(village.satisfaction(), 0);
}

}  // namespace
}  // namespace vyn
