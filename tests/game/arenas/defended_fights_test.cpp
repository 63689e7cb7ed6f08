#include "tests/fixtures/veteran_test.h"

namespace vyn {

class DefendedFightsTest : public VeteranTest {};

TEST_F(DefendedFightsTest, TheirReplaysEndAsTheirRecordsSay) {
  const struct {
    const char *walk, *then, *won, *watch;
  } fights[] = {
      {"new_arena_record", "", "list[1]/win", "list[1]/replay_btn"},
      {"champions_record", "", "inner[1]/win", "inner[1]/replay_btn"},
      {"battle_scores", "sleep 1d, go_home, home region_arena, scores_btn, tabs[2]",
       "fights[1]/win", "fights[1]/replay_btn"},
      {"region_casual_report", "", "defender_won", "rounds[1]/replay_btn"},
      {"peak_arena_report", "", "rounds[1]/defenders/won", "rounds[1]/watch_btn"},
      {"peak_arena_report", "", "rounds[1]/defenders/won", "peak_arena_report/replay_btn"}};
  for (const auto& [walk, then, won, watch] : fights) {
    SCOPED_TRACE(watch);
    resetAll();
    walkTo(walk);
    play(then);
    const bool hasHeld = isShown(won);
    play(watch);
    play("until battle_top, fight_out, wait 3");
    EXPECT_EQ(isOpen("battle_win"), hasHeld) << whereAmI();
    EXPECT_EQ(isOpen("battle_lose"), !hasHeld);
    if (!hasHeld) EXPECT_FALSE(isShown("option1"));  // nothing to advise any more
  }
}

}  // namespace vyn
