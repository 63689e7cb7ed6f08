#include "game/battle/team/team_sources.h"
#include "game/guild/lending/guild_lending.h"
#include "names/CampaignType.h"
#include "names/event.h"
#include "tests/fixtures/game_test.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class OffersTest : public GameTest {
 protected:
  // Returns the rent_count that the client has sent.
  Value load(const Value& params, int count, const std::vector<int>& owners, int rentType = 0) {
    Value sent, partners = Value::list();
    for (int owner : owners) {
      partners.add({{"table_id", 10001001}, {"player_id", owner}, {"can_rent", true}});
    }
    server.on(mid::GET_RENT_HEROS, [&](const Value& request) -> Value {
      sent = request["rent_count"];
      return {{"rent_count", count},
              {"guild_rent_heroes",
               {{"rent_count", count}, {"rent_type", rentType}, {"partners", partners}}}};
    });
    lending.loadAllTeamHeros(params, {});
    passTime(0.1);
    return sent;
  }
  GuildLending& lending = model<GuildLending>();
};

TEST_F(OffersTest, AListIsKeptUntilItsCountThePlaceOrTheLevelChanges) {
  EXPECT_FALSE(load({}, 5, {7}));
  EXPECT_EQ(load({}, 5, {7, 8}), 5);
  EXPECT_FALSE(load({{"rent_type", CampaignType::MARCH}}, 5, {7, 8}, CampaignType::MARCH));
  EXPECT_EQ(lending.getAllTeamHeros().size(), 1u);
  EXPECT_EQ(lending.getAllMarchTeamHeros().size(), 2u);

  EXPECT_FALSE(load({{"load_place", 1}}, 5, {7, 8, 9}));
  EXPECT_EQ(lending.getAllTeamHeros().size(), 3u);
  dispatchEvent(event::PLAYER_LEVEL_UP);
  EXPECT_FALSE(load({{"load_place", 1}}, 5, {}));
  EXPECT_TRUE(lending.getAllTeamHeros().empty());
}

TEST_F(OffersTest, UsingOneMarksAllOfItsOwnerUnlessItIsATutors) {
  load({}, 1, {7, 8, 7});
  const std::vector<Ref<Hero>> heroes = rentableHeros(lending.getAllTeamHeros());
  heroes[1]->notes.set("tutorInfo", 1);
  lending.setUseRent(*heroes[0]);
  lending.setUseRent(*heroes[1]);
  std::vector<bool> free;
  for (const Value& offer : lending.getAllTeamHeros()) free.emplace_back(offer["can_rent"]);
  EXPECT_EQ(free, std::vector({false, true, false}));
}

class LendingTest : public VeteranTest {
 protected:
  static constexpr const char* hireHero = "button_yongbing, list_layer[1]";
  static constexpr const char* hirePet = "button_yongbing, btn_rent_pet, wait 1, list_layer[1]";
  static constexpr const char* agree = "button_battle, confirm_rent/ok_btn";
};

TEST_F(LendingTest, ALoanEarnsByTheHourAndTheVipLevelLimitsTheirNumber) {
  player().set("vip", 5);
  walkTo("common_alert.lend");
  play("right, wait 1");
  EXPECT_FALSE(isOpen("choose_heros"));
  play("lend_btn, units[1]/plate");
  EXPECT_FALSE(isOpen("common_alert"));
  EXPECT_TRUE(isOpen("toast"));

  const int64_t gold = player()["mana"].integer();
  play("choose_heros/close, rows[1]/back_btn, wait 1");
  EXPECT_EQ(player()["mana"], gold + 9 * 200 + 2 * 11'000);
  EXPECT_EQ(model<GuildLending>().getSentHeros().size(), 1u);
}

TEST_F(LendingTest, EachFightThatHiresPaysTheFee) {
  const struct {
    const char *walk, *start;
  } fights[] = {{"map_detail_window", "start"},
                {"boss_map_detail_window", "start"},
                {"world_boss_battle_pre", "fight"},
                {"illusion", "btn_single"},
                {"adventure_illusion", "btn_single"},
                {"march", "stage_1"},
                {"adventure_defense_monster_detail", "btn_challenge"},
                {"guild_map_detail_window", "start"},
                {"all_night_boss", "btn_battle"},
                {"fifth_anni_boss", "btn_battle"},
                {"single_day_boss", "fight"},
                {"chocolate_map_detail", "start"}};
  for (const auto& [walk, start] : fights) {
    for (const char* hire : {hireHero, hirePet}) {
      SCOPED_TRACE(std::string(walk) + ": " + hire);
      resetAll();
      walkTo(walk);
      play(std::string(start) + ", list_layer[1], " + hire + ", " + agree + ", fight_out, wait 4");
      EXPECT_EQ(player()[hire == hirePet ? "pets_hired_from" : "heroes_hired_from"].size(), 1u);
      EXPECT_EQ(takeProblems(), std::vector<std::string>());
      if (isOpen("alert_award")) play("see_awards");
      play("wait 2, go_home");
      expectSameBelongings();
    }
  }
}

TEST_F(LendingTest, AMateLendsOnceADay) {
  walkTo("battle_select_team.hire");
  const int64_t gold = player()["mana"].integer();
  play(std::string(agree) + ", wait 2");
  const Value request = asked(mid::FIGHT).back();
  const int64_t fee = gold - player()["mana"].integer();
  play("fight_out, go_home");
  walkTo("hire_hero.offers");
  const Value& offers = model<GuildLending>().getAllTeamHeros();
  const auto hired = std::ranges::find(offers, request["rent_player_id"],
                                       [](const Value& offer) { return offer["player_id"]; });
  EXPECT_EQ((*hired)["rent_need_mana"], fee);
  EXPECT_FALSE((*hired)["can_rent"]);
  EXPECT_EQ(world().ask(mid::FIGHT, request)["error_code"], 75'321);
}

TEST_F(LendingTest, TheMarchKeepsItsHiredHeroForOneFee) {
  walkTo("march");
  play(std::string("stage_1, list_layer[1], list_layer[2], ") + hireHero + ", " + agree);
  play("fight_out, go_home, home march, box_1, go_home, home march");
  const int64_t gold = player()["mana"].integer();
  play(std::string("stage_2, ") + hireHero);
  EXPECT_EQ(text("list_layer[1]/rent_cost"), "0");
  play("button_battle, fight_out, wait 4");
  EXPECT_EQ(asked(mid::MARCH_FIGHT_RESULT).back()["hero_status"].size(), 3u);
  EXPECT_EQ(player()["march"]["map_info"]["stage_done"], 1);
  EXPECT_EQ(player()["mana"], gold);
}

TEST_F(LendingTest, AFightCountsThoughThePlayerIsThrownOutDuringIt) {
  walkTo("world_boss_battle_pre");
  play(std::string("fight, list_layer[1], ") + hireHero + ", " + agree);
  play(
      "wait 2, prepare thrown_out, fight_out, until world_boss_battle_over, wait 2, btn_return, "
      "go_home");
  EXPECT_EQ(player()["heroes_hired_from"].size(), 1u);
  walkTo("battle_select_team");
  EXPECT_FALSE(isShown("button_yongbing"));
}

}  // namespace
}  // namespace vyn
