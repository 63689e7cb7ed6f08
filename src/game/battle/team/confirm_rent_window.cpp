#include "base/names/window_names.h"
#include "base/text/marked_text.h"
#include "game/battle/team/battle_starter.h"
#include "game/state/hero/unit.h"
#include "game/ui/window.h"
#include "names/ConfirmRent.h"

namespace vyn {
namespace {

// The window "confirm_rent" shows whose hero or pet (`hero`) is hired and for how much, and lets
// the BattleStarter named `window` begin. The fee is paid with the fight.
class ConfirmRentWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Unit> unit = params["hero"].as<Unit>();
    if (!unit) throw Error("confirm_rent: nobody to rent");
    const int type = params["type"].toInt();
    const bool isTutor = type == ConfirmRent::TUTOR, isHero = type == ConfirmRent::HERO;
    const std::string owner = unit->notes["player_name"].text();
    setTexts({{"text_player", isTutor ? tr("TUTOR_RENT_TITLE_TEXT") : owner},
              {"word_hero", tr(isHero || isTutor ? "CONFRIM_RENT_TEXT5" : "CONFRIM_RENT_TEXT6")},
              {"text_hero", unit->getName()},
              {"cost", unit->notes["rent_need_mana"].integer()}});
    if (!isTutor) showTip(isHero ? "CONFRIM_RENT_TEXT7" : "CONFRIM_RENT_TEXT8", owner);

    onTap("ok_btn", [this, window = params["window"].text()] {
      close();
      const auto begin = [](BattleStarter& starter) { starter.beginBattle(); };
      if (!window.empty()) {
        withWindow<BattleStarter>(window, begin);
      } else if (!withWindow<BattleStarter>("select_team_old", begin)) {
        withWindow<BattleStarter>(WindowName::SelectTeamWnd, begin);
      }
    });
  }

  // Braces in a player's name would be read as colour tags.
  void showTip(const char* key, std::string owner) {
    std::ranges::replace(owner, '{', '(');
    std::ranges::replace(owner, '}', ')');
    setColoredText(*label("text_tips"), tr(key, owner));
  }
};
WINDOW(ConfirmRentWindow)

}  // namespace
}  // namespace vyn
