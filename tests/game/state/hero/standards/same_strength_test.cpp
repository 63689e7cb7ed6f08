#include "game/arenas/common/opponent_team.h"
#include "game/state/attributes/attr_values.h"
#include "game/state/hero/teams/saved_teams.h"
#include "names/AttributeType.h"
#include "names/SKILL_INDEX.h"
#include "server/answers/arenas/ladder.h"
#include "server/answers/guild/war/path.h"
#include "server/veteran.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

// A hero is as strong on the server, in a record and in a saved team as on its own screen.
class SameStrength : public PlayedGame {
 protected:
  static constexpr int wren = 11001001, pip = 10001004;

  // Wren has spirits and a breach; the album and the conquer school add to everybody.
  SameStrength() {
    server::makeVeteran(world);
    server::prepare(world, "conquer_stage", Value::list({12}));
    server::heroOf(world.player, 1).set("collect_quality_stage", 2);
    server::grantHero(world.player, pip);
    logIn();
    passTime(0.1);
  }

  static Ref<Hero> own(int tableID) { return selfPlayer().getHeroByTableID(tableID); }
  Ref<Hero> kept(int tableID) { return server::loadHero(world.player, own(tableID)->getHeroID()); }

  static void expectSame(const Unit& one, const Unit& other) {
    EXPECT_EQ(one.getZhandouli(), other.getZhandouli()) << one.getName();
    const AttrValues ones = one.getTotalAttrs(), others = other.getTotalAttrs();
    for (int type = 1; type <= AttributeType::TOTAL_ATTR_NUM; ++type) {
      EXPECT_EQ(ones[type], others[type]) << one.getName() << " " << type;
    }
  }
};

TEST_F(SameStrength, OnTheServerAndInItsRecords) {
  ASSERT_GT(own(pip)->getConquerSchoolForce(), 0);
  ASSERT_GT(own(pip)->getWhiteAlbumForce(), 0);
  for (const Value& record : server::wholeHeroes(world.player)) {
    const int tableID = record["table_id"].toInt();
    expectSame(*own(tableID), *kept(tableID));
    expectSame(*own(tableID), *Hero::from(*parseJson(toJson(record))));
  }
}

TEST_F(SameStrength, InTeamsThatAreKeptForLater) {
  ASSERT_GT(own(wren)->getStoneEvolutionForce(), 0);
  expectSame(*own(wren), *model<SavedTeams>().getSaveTeams()[0].team[0]);
  const Value sentToWar = server::war::teamOfPlayer(world.player, 1, {kept(wren)});
  expectSame(*own(wren), *Hero::from(sentToWar["heros"][0]));
  const OpponentTeam shown(server::teamRecord({kept(wren)}), {.keepsBookShelf = true});
  expectSame(*own(wren), *shown.heroes[0]);
}

TEST_F(SameStrength, ARivalHasTheStrengthOfItsRecord) {
  const Ref<Hero> rival =
      server::generateHero(10001001, {{"partner_id", 1}, {"level", 80}, {"color", 9}});
  EXPECT_EQ(rival->getSkillLevel(SKILL_INDEX::Awake), 0);
  expectSame(*rival, *OpponentTeam(server::teamRecord({rival})).heroes[0]);
}

TEST_F(SameStrength, ARivalHasItsOwnLoopOfTheConquerSchool) {
  selfPlayer().conquerLoopID = 2;
  const Value record{{"table_id", pip}, {"conquer_loop_id", 1}};
  EXPECT_EQ(opponentHero(record, {.conquerLev = 1})->conquerLoopID, 1);
  EXPECT_EQ(opponentHero({{"table_id", pip}}, {.conquerLev = 1})->conquerLoopID, 2);
}

}  // namespace
}  // namespace vyn
