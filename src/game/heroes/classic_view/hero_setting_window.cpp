#include "game/heroes/classic_view/hero_setting_window.h"

#include "engine/widgets/check_box.h"
#include "game/ui/window.h"
#include "names/AlertInfo.h"
#include "names/FormationType.h"

namespace vyn {

WINDOW(HeroSettingWindow)

void HeroSettingWindow::willOpen(const Value& params) {
  heroID_ = params["partner_id"].integer();
  for (const char* control : {"CheckBox_rep", "CheckBox_lock", "Button_update"}) {
    node(control)->touch().setEnabled(false);
  }
}

void HeroSettingWindow::didOpen(const Value&) {
  constexpr int defenders = 4;
  selfPlayer().loadBattleFormation(FormationType::DEFENSE, defenders,
                                   always([this] { showMarks(); }));
}

void HeroSettingWindow::showMarks() {
  const Ref<Hero> hero = selfPlayer().getHeroByID(heroID_);
  if (!hero) return;
  CheckBox& rep = *node<CheckBox>("CheckBox_rep");
  rep.setOn(hero->isRep() == 1);
  // One hero always represents the player: marking another one is the only way to unmark this one.
  rep.onChange([&rep](bool) { rep.setOn(true); });
  CheckBox& lock = *node<CheckBox>("CheckBox_lock");
  lock.setOn(hero->isLock() == 1);
  onTap("Button_update", [this] { update(); });
  for (const char* control : {"CheckBox_rep", "CheckBox_lock", "Button_update"}) {
    node(control)->touch().setEnabled(true);
  }
}

Done HeroSettingWindow::orAlert(std::function<void()> next) {
  return ifOk(std::move(next), [] { errorAlert({}); });
}

void HeroSettingWindow::update() {
  auto setLock = [this] {
    const int isLock = node<CheckBox>("CheckBox_lock")->isOn() ? 1 : 0;
    selfPlayer().setLockHero({{"partner_id", heroID_}, {"is_lock", isLock}},
                             orAlert([this] { close(); }));
  };
  if (!node<CheckBox>("CheckBox_rep")->isOn()) return setLock();
  selfPlayer().setRepHero({{"partner_id", heroID_}}, orAlert(setLock));
}

bool HeroSettingWindow::canDismissHero() {
  const Ref<Hero> hero = selfPlayer().getHeroByID(heroID_);
  if (!hero) return false;
  if (hero->isRep() == 1) {
    alertInfo_ = AlertInfo::DISMISS_REP_HERO;
  } else if (hero->isLock() == 1) {
    alertInfo_ = AlertInfo::DISMISS_LOCK_HERO;
  } else if (selfPlayer().isDefenceHero(heroID_)) {
    alertInfo_ = AlertInfo::DISMISS_DEFENCE_HERO;
  } else {
    return true;
  }
  return false;
}

void HeroSettingWindow::dismissHero() {
  selfPlayer().dismissHero({{"partner_id", heroID_}}, orAlert([this] { close(); }));
}

}  // namespace vyn
