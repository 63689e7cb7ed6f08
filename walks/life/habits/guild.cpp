#include "base/windows/window_manager.h"
#include "walks/life/search.h"

// Who pays founds a guild as soon as that is possible, and looks after it.
namespace vyn {
namespace {

void leadGuild(Resident& player) {
  if (!player.manner.pays || !player.enter("guild")) return;
  if (player.tap("team_main/create_btn")) player.wait(0.5);
  if (WindowManager::get().isWindowOpen("guild_setting")) {  // not below its level
    player.game.type("guild_setting/name", "Wicks");
    player.tap("guild_setting/ok_btn");
    player.wait(0.5);
    player.tap("common_alert/right");
    player.answerAll();
  }
  Search(player, Search::Care::Curious).look();
}

const Registered<Habit> guild{{"guild", 15, leadGuild}};

}  // namespace
}  // namespace vyn
