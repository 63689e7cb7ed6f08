#include "game/home/top_window.h"

#include "base/events.h"
#include "base/marked_text.h"
#include "base/server_time.h"
#include "base/tables/translation.h"
#include "base/text.h"
#include "engine/action.h"
#include "game/home/player_look.h"

namespace vyn {
namespace {

// Fields stand side by side, the first one at the right.
Ref<CurrencyField> addField(Node& row, const std::string& name, const std::string& more) {
  constexpr float step = 178;
  Ref<CurrencyField> field = make<CurrencyField>("images/icon/eco/icon_" + name + ".png", more);
  field->setName(name);
  field->setAnchor(1, 0.5f);
  field->setPosition(-step * static_cast<float>(row.children().size()), 0);
  row.addChild(field);
  return field;
}

}  // namespace

WINDOW(MainSceneTopWindow)

MainSceneTopWindow::MainSceneTopWindow() : HomeWindow(HomeBar::Right, {0, -94}, {0, 110}) {}

void MainSceneTopWindow::willOpen(const Value& params) {
  HomeWindow::willOpen(params);
  Node& row = *node("currencies");
  crystal_ = addField(row, "crystal", "vip_recharge");
  mana_ = addField(row, "coin", "golden_hand");
  energy_ = addField(row, "energy", "add_energy");
  onTap("player", [] { openFeature("player_info"); });
  onTap("settings", [] { openFeature("settings"); });

  updatePlayerInfo();
  updateMoney();
  listen(event::ECONOMY_AFTER, *this, [this](const Event&) {
    updateMoney();
    updatePlayerInfo();
  });
  for (int change : {event::PLAYER_LEVEL_UP, event::EDIT_NAME_FINISHED, event::PLAYER_INFO}) {
    listen(change, *this, [this](const Event&) { updatePlayerInfo(); });
  }
  every(1, [this] { updateMoney(); });  // energy comes back with time
}

void MainSceneTopWindow::updatePlayerInfo() {
  const SelfPlayer& player = selfPlayer();
  setTexts({{"name", player.playerName},
            {"level", player.lev},
            {"vip_text", tr("HOME_VIP", player.vip)}});
  node("vip")->setVisible(player.vip > 0);

  fillExpBar(*picture("exp"), 166, player);
  showFace(*node("face"), player);
}

void MainSceneTopWindow::updateMoney() {
  SelfPlayer& player = selfPlayer();
  mana_->show(num2ThousandsStr(player.mana));
  crystal_->show(num2ThousandsStr(player.crystal));
  energy_->show(energyText(player));

  const int64_t next = player.getNextEnergyIncrTime() - serverTime().getServerTime();
  const Ref<Label> time = label("energy_time");
  time->setVisible(next > 0);
  time->setText(tr("HOME_NEXT_ENERGY", next / 60, next % 60));
}

void MainSceneTopWindow::setBgVisible(bool visible) { node("strip")->setVisible(visible); }

void MainSceneTopWindow::showBroadcast(const Value& params) {
  broadcasts_.push_back(params);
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
