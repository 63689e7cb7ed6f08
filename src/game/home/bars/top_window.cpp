#include "game/home/bars/top_window.h"

#include "base/models/events.h"
#include "base/tables/translation.h"
#include "base/text/marked_text.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "engine/scene/action.h"
#include "game/home/main_scene.h"
#include "game/state/player/player_hooks.h"
#include "game/ui/bars/eco_sidebar.h"
#include "game/ui/icons/player_look.h"
#include "names/event.h"

namespace vyn {

WINDOW(MainSceneTopWindow)

// A purchase ends some offers and begins the days of a card.
static const Registered<OnRecharge> offersAfterPurchase{
    {OnRecharge::Cards, [](const Value&) {
       withWindow<MainSceneTopWindow>("main_scene_top",
                                      [](MainSceneTopWindow& top) { top.updateButtons(); });
     }}};

MainSceneTopWindow::MainSceneTopWindow() : HomeWindow(HomeBar::Right, {0, -94}, 5, {0, 110}) {}

void MainSceneTopWindow::willOpen(const Value& params) {
  HomeWindow::willOpen(params);
  Ref<EcoSidebar> money = make<EcoSidebar>(colorMode());
  money->setAnchor(1, 0.5f);
  node("money")->addChild(money);
  const Ref<MainScene> home = director().runningScene().as<MainScene>();
  if (home && home->isWinter()) money->addSnow();
  setGuideBtns(money->node("coin"), "coin_btn");
  onTap("player", [] { openFeature("player_info"); });
  onTap("settings", [] { openFeature("settings"); });

  updatePlayerInfo();
  for (int change : {event::ECONOMY_AFTER, event::PLAYER_LEVEL_UP, event::EDIT_NAME_FINISHED,
                     event::REFRESH_AVATAR}) {
    listen(change, *this, [this](const Event&) { updatePlayerInfo(); });
  }
  every(1, [this] { showEnergyNotice(); });
}

void MainSceneTopWindow::updatePlayerInfo() {
  SelfPlayer& player = selfPlayer();
  setTexts({{"name", player.playerName},
            {"level", player.lev},
            {"vip_text", tr("HOME_VIP", player.vip)}});
  node("vip")->setVisible(player.vip > 0);

  fillExpBar(*picture("exp"), 166, player);
  showFace(*node("face"), player);
  showEnergyNotice();
}

void MainSceneTopWindow::showEnergyNotice() {
  const int64_t next = selfPlayer().getNextEnergyIncrTime() - serverTime().getServerTime();
  const Ref<Label> time = label("energy_time");
  time->setVisible(next > 0);
  time->setText(tr("HOME_NEXT_ENERGY", next / 60, next % 60));
}

void MainSceneTopWindow::setBgVisible(bool visible) { node("strip")->setVisible(visible); }

// Of the news that arrives in the background, only the latest few are shown on return.
void MainSceneTopWindow::showBroadcast(const Value& params) {
  constexpr size_t maxWaiting = 5;
  broadcasts_.push_back(params);
  if (broadcasts_.size() > maxWaiting) broadcasts_.pop_front();
  if (!node("broadcast")->visible()) showNextBroadcast();
}

void MainSceneTopWindow::showNextBroadcast() {
  node("broadcast")->setVisible(!broadcasts_.empty());
  if (broadcasts_.empty()) return;

  const Value news = broadcasts_.front();
  broadcasts_.pop_front();
  constexpr double usualSeconds = 7;
  const double seconds = std::max(news["time"].number(usualSeconds), 1.0);
  Node& band = *node("band");
  band.removeAllChildren();
  addRollingWorld(band, news["msg"].text(), seconds, 19);
  band.run(sequence(delay(seconds), call([this] { showNextBroadcast(); })));
}

}  // namespace vyn
