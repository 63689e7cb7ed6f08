#include "game/events/specials/war_camp/war_camp.h"

#include "game/events/specials/war_camp/war_camp_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int beacon = 6;

class WarCampTest : public VeteranTest {
 protected:
  static WarCamp& war() { return model<WarCamp>(); }
  Value& details() {
    return player().edit("activities").edit(std::to_string(Activities::WarCamp)).edit("details");
  }
  Value& city(int id) { return details().edit("map_infos").edit(static_cast<size_t>(id - 1)); }
};

TEST_F(WarCampTest, ARecruitBuildsATeamAndMarchesToWar) {
  walkTo("war_camp_entrance");
  play(
      "btn_suns, common_alert/right, wait 1, btn_map, btn_new, list_layer[1], list_layer[2], wait "
      "1");
  play("button_ok, wait 1");
  ASSERT_EQ(war().teamInfos().size(), 1u);
  EXPECT_TRUE(war().isMyCampCity(war().teamInfos()[0]["map_id"].toInt()));
  EXPECT_FALSE(war().canAttack(beacon)) << "the war begins tomorrow";
  const int64_t now = world().now();
  sleep(server::startOfDay(server::dayOf(now) + 1) - now + 60);  // before others have taken it
  EXPECT_TRUE(war().canAttack(beacon));
  EXPECT_FALSE(war().canAttack(7)) << "the gate opens on the third day";
  play("city3/container, btn_move, wait 1, city6/container, wait 1, troops[1]/btn_fight");
  play("fight_out, wait 2, btn_return, until war_camp_map");
  EXPECT_EQ(war().getFightTimes(), 1);
}

TEST_F(WarCampTest, ThePageSaysWhenItIsTooLateToJoin) {
  play("given event 1399 -7, activity_page 1399");
  EXPECT_EQ(text("status"), tr("WAR_CAMP_CANT_JOIN"));
}

TEST_F(WarCampTest, AKeeperWhoFallsLeavesTheCityAndWoundsStay) {
  walkTo("war_camp_map");
  city(beacon).set("camp", WarCampSelectType::RIGHT).set("hp", 900).set("peace", 0);
  details().edit("team_infos").edit(size_t{0}).set("map_id", 3);
  sleep(60);
  const int hero = war().getTeamById(1)["partner_ids"][1].toInt();
  play("city6/container");
  city(beacon).set("hp", 1);  // others have attacked it in the meantime
  play("btn_attack, fight_out, wait 2");
  EXPECT_EQ(text("war_camp_damage_wnd/damage"), "1");
  EXPECT_TRUE(war().getOldHeroStatus(hero)["hp"].isNothing());
  play("leave, wait 2");
  EXPECT_TRUE(isOpen("war_camp_map"));
  EXPECT_TRUE(war().isMyCampCity(beacon));
  EXPECT_EQ(war().getTeamById(1)["map_id"].toInt(), beacon);
  EXPECT_EQ(war().getOldBossMapInfo()["hp"].toInt(), 1);
  EXPECT_EQ(war().getHeroStatusByID(hero)["health"].toInt(), warCamp::Hurt);
  EXPECT_GT(war().getScore(), 900);
  EXPECT_FALSE(war().canAttack(beacon));
  // The same fight can be watched again.
  play(
      "go_home, activity_page 1399, war_camp_entrance, btn_records, people[1]/act, fight_out, wait "
      "2");
  EXPECT_TRUE(isOpen("war_camp_damage_wnd"));
  play("leave, until war_camp_entrance");
}

// Clients keep the reports that they have seen, by these ids.
TEST_F(WarCampTest, FightsOfTheNextWarHaveOtherIds) {
  walkTo("war_camp_damage_wnd");
  const int64_t last = player()["war_camp"]["records"][0]["id"].integer();
  play("leave, until war_camp_map, go_home, sleep 10d, wait 2");
  EXPECT_TRUE(player()["war_camp"]["records"].empty());
  play("prepare war_camp 1");
  restart();
  play("activity_page 1399, war_camp_entrance, btn_map");
  play("city6/container, btn_attack, fight_out, wait 2");
  ASSERT_EQ(player()["war_camp"]["records"].size(), 1u);
  EXPECT_GT(player()["war_camp"]["records"][0]["id"].integer(), last);
}

TEST_F(WarCampTest, TheWarGoesOnWithoutTheDismissed) {
  play("given war_camp 1, log_in, wait 1");
  player().set("formations", Value::record());
  const Value teams = details()["team_infos"];
  for (const Value& team : teams) {
    for (int hero : team["partner_ids"].integers()) {
      errorCodeOf(mid::DISMISS_HERO, {{"partner_id", hero}});
    }
  }
  restart();
  const int64_t bout = details()["bout"].integer();
  play("sleep 5d, wait 2");
  EXPECT_GT(details()["bout"].integer(), bout + 100);
}

TEST_F(WarCampTest, HeroesOfADissolvedTeamAreFreeAndTheFallenCanBeWoken) {
  constexpr int horn = 50194001;
  keep(horn, 0);
  walkTo("war_camp_map");
  play("btn_revive, common_alert/right, see_awards");
  EXPECT_EQ(held(horn), 1) << "a player without a horn is offered one";
  const std::string name = selfPlayer().getHeroByID(war().getDieHeros().front())->getName();
  const std::string fallen = name.substr(0, name.find(' '));
  play("btn_edit, list_layer/\"" + fallen + "\", common_alert/right, wait 1");
  EXPECT_TRUE(war().getDieHeros().empty());
  EXPECT_EQ(held(horn), 0);
  play("battle_select_team/return_btn");
  const int hero = war().getTeamById(1)["partner_ids"][0].toInt();
  play("teams[1]/dissolve, common_alert/right, wait 1");
  EXPECT_EQ(war().teamInfos().size(), 1u);
  EXPECT_EQ(war().getHeroStatusByID(hero)["team_id"].toInt(), 0);
}

TEST_F(WarCampTest, ANewTeamIsOfferedOnlyThoseWhoAreFree) {
  constexpr int horn = 50194001;
  keep(horn, 1);
  walkTo("war_camp_map");
  const std::string name = selfPlayer().getHeroByID(war().getDieHeros().front())->getName();
  play("btn_new, list_layer/\"" + name.substr(0, name.find(' ')) + "\", wait 1");
  EXPECT_FALSE(isOpen("common_alert")) << "a horn wouldn't bring them into this team";
  play("list_layer[1], list_layer[2], list_layer[3], wait 1, button_ok, wait 1");
  ASSERT_EQ(war().teamInfos().size(), 3u);
  EXPECT_FALSE(isShown("war_camp_map/btn_new")) << "no hero is left for a fourth team";
  play("teams[3], wait 1, teams[3]/dissolve, common_alert/right, wait 1");
  EXPECT_TRUE(isShown("war_camp_map/btn_new"));
}

TEST_F(WarCampTest, BothCampsFightOnWhileThePlayerIsAway) {
  walkTo("war_camp_map");
  const Value before = war().mapInfos();
  sleep(30 * 3600);
  EXPECT_NE(war().mapInfos(), before);
  const int suns = warCamp::cityCount(war().mapInfos(), WarCampSelectType::LEFT);
  EXPECT_GT(suns, 0);
  EXPECT_LT(suns, 10);
}

TEST_F(WarCampTest, WithoutAKnownBalanceTheServerDecidesOnPurchases) {
  walkTo("war_camp_shop");
  activityList().changeDetails(Activities::WarCamp,
                               [](Value& known) { known.edit("base_info").remove("coin"); });
  play("goods[4]/buy, ok, see_awards");
  EXPECT_LT(details()["base_info"]["coin"].toInt(), 900);
}

TEST_F(WarCampTest, TheServerKnowsTheRoadsAndTheTeams) {
  walkTo("war_camp_map");
  const Value team = war().getTeamById(1), other = war().getTeamById(2);
  EXPECT_NE(errorCodeOf(mid::WAR_CAMP_MOVE_TEAM, {{"team_id", 1}, {"map_id", 10}}), 0);
  EXPECT_NE(errorCodeOf(mid::WAR_CAMP_FIGHT_BOSS, {{"team_id", 2}, {"map_id", 8}}), 0);
  EXPECT_NE(errorCodeOf(mid::WAR_CAMP_NEW_TEAM, {{"partner_ids", other["partner_ids"]}}), 0);
  EXPECT_NE(errorCodeOf(mid::WAR_CAMP_APPLY, {{"group_id", 2}}), 0) << "players can't change camps";
  EXPECT_NE(errorCodeOf(mid::WAR_CAMP_BUY_ITEM, {{"id", 1}, {"num", 99}}), 0);
}

}  // namespace
}  // namespace vyn
