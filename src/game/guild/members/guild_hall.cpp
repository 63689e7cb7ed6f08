#include "game/guild/members/guild_hall.h"

#include "base/tables/misc.h"
#include "game/guild/members/self_guild.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

std::string guildRefusal() {
  return model<SelfGuild>().guild_id == 0 ? tr("HAS_NOT_JOIN_GUILD") : std::string();
}

void closeWithAllAbove(BaseWindow& window) {
  std::vector<Ref<BaseWindow>> open = WindowManager::get().windows();
  std::ranges::reverse(open);
  const int layer = window.windowType();
  for (const Ref<BaseWindow>& one : open) {
    if (one->windowType() == layer) one->close();
    if (one.get() == &window) break;
  }
}

void closeOnGuildLoss(BaseWindow& window) {
  const auto closeIfLost = [&window] {
    if (model<SelfGuild>().guild_id != 0 || !WindowManager::isReady(window)) return;
    closeWithAllAbove(window);
    toast(tr("GUILD_NO_LONGER_MEMBER", model<SelfGuild>().guild_name));
  };
  listen(event::DRINK_NOTIF, window, [closeIfLost](const Event&) { closeIfLost(); });
  closeIfLost();  // the guild may have gone while the window was on its way
}

void showGuildIcon(Node& place, const std::string& icon) {
  const bool isPlain = !icon.empty() && std::ranges::all_of(icon, [](unsigned char letter) {
    return std::isalnum(letter) || letter == '_';
  });
  place.removeAllChildren();
  setTeamBorder(isPlain ? icon : nth(tables::misc->teamIcons, 1), place);
}

}  // namespace vyn
