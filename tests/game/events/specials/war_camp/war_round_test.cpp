#include "base/time/server_time.h"
#include "game/events/specials/war_camp/war_camp.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

// Everything that one does on the map, for the moons. Their enemies' cities have the lower numbers.
class WarRoundTest : public EventRoundTest {
 protected:
  WarRoundTest() : EventRoundTest(Activities::WarCamp) {}
  WarCamp& war() { return model<WarCamp>(); }

  // Two teams at the moons' court. Heroes who are free and unhurt come first.
  void muster() {
    while (!war().teamInfos().empty()) {
      play("teams[1], teams[1]/dissolve, common_alert/right, wait 1");
    }
    for (int team = 0; team < 2; ++team) {
      play("btn_new, list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5]");
      play("button_ok, wait 1");
    }
  }

  // Each team fights until nobody is left standing, or no enemy is in reach.
  void fightAllDay() {
    for (size_t place = 0; place < war().teamInfos().size();) {
      const int64_t team = war().teamInfos()[place]["team_id"].integer();
      play(format("teams[%d]", place + 1));
      while (war().getTeamById(team) && goOn(war().getTeamById(team)["map_id"].toInt())) {
      }
      if (war().getTeamById(team)) ++place;
    }
  }
  // The chosen team attacks where the map shows swords, or else marches on towards the suns.
  bool goOn(int here) {
    // The camps attack every twenty minutes, and a city may change hands before the tap on it.
    while ((serverTime().getServerTime() + 10) % 1200 < 15) play("wait 1");
    for (int city : tables::warCamp->link(here)) {
      if (!isShown(format("city%d/swords", city))) continue;
      play(format("city%d/container, btn_attack, fight_out, wait 2, leave, wait 2", city));
      return true;
    }
    for (int city : tables::warCamp->link(here)) {
      if (city > here || !war().isMyCampCity(city)) continue;
      play(format("city%d/container, btn_move, wait 1", city));
      return true;
    }
    return false;
  }
  int cities(int camp) { return warCamp::cityCount(details()["map_infos"], camp); }
};

TEST_F(WarRoundTest, TenDaysFromTheAnnouncementToTheNextWar) {
  skipToStart();
  play("war_camp_entrance, btn_moons, common_alert/right, btn_map");
  muster();
  play("btn_edit, list_layer[11], button_ok, wait 1");
  fightAllDay();
  EXPECT_EQ(war().getFightTimes(), 0) << "the war begins tomorrow";

  for (int day = 2; day <= 8; ++day) {
    nextDay();
    play("war_camp_entrance, btn_missions, claims[1]/claim, see_awards, war_camp_missions/close");
    play("btn_map");
    muster();
    fightAllDay();
  }
  EXPECT_GE(war().getFightTimes(), 12);
  EXPECT_GE(war().getScore(), 300) << "an ordinary player reaches the first goals";

  nextDay();
  play("war_camp_entrance, btn_map");
  EXPECT_FALSE(isShown("btn_new")) << "the war is over";
  EXPECT_NE(errorCodeOf(mid::WAR_CAMP_BUY_REVIVE_ITEM), 0) << "nobody has to be woken any more";
  play("war_camp_map/return_btn, btn_rank, war_camp_rank/close, btn_shop");
  const int64_t coins = war().coins();
  play("goods[4]/buy, ok, see_awards, war_camp_shop/close");
  EXPECT_LT(war().coins(), coins);

  const int own = cities(WarCampSelectType::RIGHT), others = cities(WarCampSelectType::LEFT);
  skipToEnd();
  EXPECT_EQ(letters(own > others    ? "The moons have won"
                    : own == others ? "The war ends in a draw"
                                    : "The moons have fought well"),
            1);
  EXPECT_EQ(letters("Heroes of the war"), 1);
  skipToNextRound();
  EXPECT_EQ(war().getCampType(), 0);
  EXPECT_EQ(war().coins(), 0);
}

}  // namespace
}  // namespace vyn
