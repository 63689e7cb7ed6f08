// Lets the rules play the chapters as a newcomer would, who raises the team only after a loss.
#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "game/battle/rules/stars.h"
#include "game/guide/guided_heroes.h"
#include "game/state/progress/campaign_tables.h"
#include "server/growth.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class CampaignCurve : public VeteranTest, public testing::WithParamInterface<uint32_t> {
 protected:
  void SetUp() override {
    resetAll(Who::Newcomer);
    prepare("first_start");
    // Whom the guide's two summons bring.
    for (int hero : {10001002, heroOfSecondFightID}) server::grantHero(player(), hero);
    start();
    dice().setSeed(GetParam());
    token_ = world().newToken();
  }

  bool ask(int mid, Value request) {
    return world().ask(mid, request.set("token", token_))["error_code"].toInt() == 0;
  }

  // Returns its stars.
  int fight(int stage) {
    const int type = tables::campaign->fightType(stage);
    const int heroes = static_cast<int>(player()["heros"].size());
    const Value request{{"campaign_id", stage},
                        {"campaign_type", type},
                        {"formation", heroes == 5 ? "1|2|3|4|5" : "1|2|3|4"}};
    EXPECT_TRUE(ask(mid::FIGHT, request)) << "no level or no energy for " << stage;
    BattleSetup setup;
    setup.rules = BattleRules::of(type);
    setup.seed = GetParam() * 1000 + ++fights_;
    setup.rules.autoA = true;
    for (int id = 1; id <= heroes; ++id)
      setup.teamA.push_back(recordOf(*server::loadHero(player(), id)));
    const int first = tables::campaign->firstFightID(stage);
    setup.waves = wavesOf(first ? first : tables::campaign->fightID(stage));
    const Battle battle = simulateBattle(setup);
    // The map, the team, the stories and the rewards take their time as well.
    minutes_ += (battle.ticks() / 30.0 + 60) / 60;
    const int star = getBattleStar(battle);
    ask(mid::FIGHT_RESULT, Value(request).set("star", star));
    return star;
  }

  // With all that the bag has.
  void raise(int hero) {
    const Value who{{"partner_id", hero}};
    for (int drink : {50001001, 50001002, 50001004}) {
      const Value sip = Value(who).set("item_id", drink).set("item_num", 1);
      while (server::loadHero(player(), hero)->getLevel() < player()["lev"].toInt() &&
             ask(mid::USE_EXP_ITEM, sip)) {
      }
    }
    do {
      for (int slot = 1; slot <= 6; ++slot) {
        ask(mid::SET_HERO_EQUIP, Value(who).set("equip_index", slot));
      }
    } while (ask(mid::POWERUP_HERO, who));
    for (int slot : {1, 1, 2}) ask(mid::SET_SKILL_LEVEL, Value(who).set("skill_index", slot));
  }

  // Returns how often it was lost. After two losses the player goes back for more experience and
  // gear.
  int win(int stage) {
    int losses = 0;
    while (losses < 10 && fight(stage) == 0) {
      if (++losses > 1) fight(tables::campaign->lastCampaignID(stage));
      for (int hero = 1; hero <= 5; ++hero) raise(hero);
    }
    return losses;
  }

  int winChapter(int chapter) {
    int losses = 0;
    for (int stage : tables::chapter->normal(chapter)) {
      losses += win(stage);
      // As the guide shows it.
      if (stage == 101003) {
        ask(mid::TAKE_MISSION_AWARD, {{"table_id", 30001}});
        server::grantHero(player(), pieceHeroID);
      }
      if (stage == 101004 || stage == 101005) raise(1);
    }
    return losses;
  }

  std::string token_;
  uint32_t fights_ = 0;
  double minutes_ = 0;
};

TEST_P(CampaignCurve, TheFirstChapterIsWonTheSecondTeachesToRaiseAndAllFitIntoAboutAnHour) {
  EXPECT_EQ(winChapter(1), 0);
  EXPECT_NEAR(minutes_, 15, 4);
  EXPECT_GE(player()["heros"][0]["color"].toInt(), 2) << "the gear for the guide's promotion";

  // A player with unlucky dice loses one more time.
  EXPECT_THAT(winChapter(2), testing::AllOf(testing::Ge(1), testing::Le(2)));
  EXPECT_GE(player()["lev"].toInt(), 10) << "the shop and the arena need this level";
  EXPECT_LT(minutes_, 45);

  EXPECT_LE(winChapter(3), 3);
  EXPECT_LT(minutes_, 65);
  for (int hero = 1; hero <= 5; ++hero) raise(hero);
  EXPECT_GT(fight(tables::chapter->super(1).front()), 0);
}
INSTANTIATE_TEST_SUITE_P(Seeds, CampaignCurve, testing::Values(1, 2, 3));

}  // namespace
}  // namespace vyn
