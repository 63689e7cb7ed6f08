#include "game/heroes/detail/skills/skill_notes.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"
#include "server/growth.h"
#include "tests/fixtures/veteran_test.h"

namespace server {
constexpr int countNotes = 900'021;
ANSWER(countNotes) {
  return {{"notes", loadHero(player, request["partner_id"])->getFerrowBookSkillNum()}};
}
}  // namespace server

namespace vyn {
namespace {

TEST_F(VeteranTest, TheLighthouseKeeperFightsWithWhatOthersHaveShownHim) {
  constexpr int lanternBeam = 20000101, fallingStar = 20000501, skyOfArrows = 20000701;
  const auto keeper = [] { return selfPlayer().getHeroIgnoreAwaken(10001144); };
  walkTo("board.skill_choice");
  EXPECT_EQ(keeper()->getSkillId(1), lanternBeam);
  play("cells[2], button_1");
  EXPECT_EQ(keeper()->getSkillId(1), fallingStar);
  EXPECT_EQ(recordOf(*keeper()).energySkill, fallingStar);

  play("cells[4]");  // no notes
  EXPECT_EQ(keeper()->getSkillId(1), fallingStar);
  const Value skyNotes{{"id", 50000003}, {"partner_id", keeper()->getHeroID()}};
  EXPECT_NE(errorCodeOf(mid::CHOOSE_SKILL, skyNotes), 0) << skyOfArrows;

  // His storm core counts these notes. The server has no bag, and counts those in the player's
  // record.
  keep(50000003, 1);
  const Value asked{{"partner_id", keeper()->getHeroID()}};
  EXPECT_EQ(world().ask(server::countNotes, backend().withSession(asked))["notes"].toInt(), 2);

  restart();
  play("wait 1");
  EXPECT_EQ(keeper()->getSkillId(1), fallingStar);
}

}  // namespace
}  // namespace vyn
