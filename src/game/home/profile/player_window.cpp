#include "base/models/events.h"
#include "base/tables/translation.h"
#include "base/text/progress.h"
#include "base/windows/base_window.h"
#include "game/ui/bars/eco_sidebar.h"
#include "game/ui/icons/player_look.h"
#include "names/EconomicType.h"
#include "names/event.h"

namespace vyn {

// The window "player_info": the player's name and picture, level, VIP level and money.
class PlayerInfoWindow : public BaseWindow {
  void willOpen(const Value&) override {
    auto showOwnFace = [this] { showFace(*node("face"), selfPlayer()); };
    showOwnFace();
    listen(event::REFRESH_AVATAR, *this, [showOwnFace](const Event&) { showOwnFace(); });
    onTap("change_face", [this] { openWindow("change_avatar"); });
    onTap("change_frame", [this] { openWindow("change_avatar_frame"); });
    show();
    for (int change : {event::ECONOMY_AFTER, event::PLAYER_LEVEL_UP, event::EDIT_NAME_FINISHED}) {
      listen(change, *this, [this](const Event&) { show(); });
    }
    onTap("rename", [this] { openWindow("edit_player_name"); });
    every(1, [this] { show(); });  // energy comes back with time
  }

  void show() {
    SelfPlayer& player = selfPlayer();
    setTexts({{"name", player.playerName},
              {"region", player.regionName},
              {"level", tr("HOME_LEVEL", player.lev)},
              {"vip", tr("HOME_VIP", player.vip)},
              {"player_id", tr("SETTINGS_PLAYER_ID", player.playerID)},
              {"mana", EcoSidebar::amount(EconomicType::MANA)},
              {"crystal", EcoSidebar::amount(EconomicType::CRYSTAL)},
              {"energy", EcoSidebar::amount(EconomicType::ENERGY)}});
    const int64_t charge = player.getVipLimit() - player.charge;
    label("vip_next")->setText(charge > 0 ? tr("PLAYER_NEXT_VIP", charge) : "");
    label("exp_text")->setText(progressText(player.getLevExp(), player.getLevExpTotal()));
    fillExpBar(*picture("exp"), 168, player);
    const bool isFull = player.getNextEnergyIncrTime() == 0;
    label("energy_time")
        ->setText(isFull ? "" : tr("RECOVER_ALL_ENERGY", player.getNextEnergyCoolTime().full));
  }
};
WINDOW(PlayerInfoWindow)

}  // namespace vyn
