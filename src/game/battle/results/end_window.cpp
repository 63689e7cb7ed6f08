#include "game/battle/results/end_window.h"

#include "base/names/window_names.h"
#include "base/pictures/effect.h"
#include "game/ui/window.h"
#include "names/BattleType.h"
#include "names/event.h"

namespace vyn {

static const std::string effectFolder = "skeletons/ui_effect/battle_end/";

void BattleEndWindow::clickReturnButton() { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); }

void BattleEndWindow::putOwnSideFirst(const Value& location) {
  if (location.toInt(1) != 0) return;
  const Value told = params_;
  params_.set("fighterA", told["fighterB"]).set("fighterB", told["fighterA"]);
  params_.set("petA", told["petB"]).set("petB", told["petA"]);
}

void BattleEndWindow::addLastingEffect(const std::string& name, Node& place) {
  const Ref<SpineEffect> effect = createEffect(effectFolder + name);
  if (!effect) return;
  place.addChild(effect);
  effect->play([effect = effect.get()] { effect->play({}, true, {}, "texiao02"); }, false, {},
               "texiao01");
}

Ref<SpineEffect> BattleEndWindow::addEffects(const std::string& kind) {
  addLastingEffect(kind + "_light", *node("light_pos"));
  const Ref<SpineEffect> star = createEffect(effectFolder + kind + "_star");
  if (star) node("star_layer")->addChild(star);
  return star;
}

void BattleEndWindow::backgroundAction(double growing, double bandsWait, double bandsSlide) {
  const Ref<Node> back = node("back");
  back->setVisible(true);
  back->setScaleX(0);
  back->run(scaleTo(growing, 1));
  for (const auto& [name, way] : {std::pair{"back_up", 1080.f}, {"back_down", -1080.f}}) {
    const Ref<Node> band = node(name);
    band->setPosition(band->position() - Point{way, 0});
    band->run(sequence(delay(bandsWait), show(), moveBy(bandsSlide, {way, 0})));
  }
}

void BattleEndWindow::popTitle(std::string_view name) {
  const Ref<Node> title = node(name);
  title->setVisible(true);
  title->setScale(1.25f);
  title->run(sequence(scaleTo(0.1, 0.9f), scaleTo(0.13, 1.1f), scaleTo(0.2, 1)));
}

void BattleEndWindow::setUpButtons(bool hasData) {
  auto offer = [this](const char* name, std::function<void()> action) {
    buttons_.push_back(node(name));
    onTap(name, std::move(action));
    node(name)->touch().setEnabled(false);
  };
  offer("btn_return", [this] { onReturnButton(); });
  if (hasData) offer("btn_data", [this] { showData(); });
  if (canReplay()) offer("btn_replay", [this] { replay(); });
}

void BattleEndWindow::showButtons(double seconds) {
  for (const Ref<Node>& button : buttons_) fadeInAll(*button, seconds);
}

void BattleEndWindow::enableButtons() {
  for (const Ref<Node>& button : buttons_) button->touch().setEnabled(true);
}

void BattleEndWindow::fadeInAll(Node& node, double seconds) {
  node.cascadeOpacityBelow();
  node.setOpacity(0);
  node.setVisible(true);
  node.run(fadeIn(seconds));
}

void BattleEndWindow::showData() {
  openWindow(WindowName::battleResultDataWnd, {{"herosA", params_["fighterA"]},
                                               {"herosB", params_["fighterB"]},
                                               {"petA", params_["petA"]},
                                               {"petB", params_["petB"]},
                                               {"campaignID", params_["campaignID"]},
                                               {"campaignType", params_["campaignType"]}});
}

bool BattleEndWindow::canReplay() const {
  const Value& battle = params_["allParams"];
  return battle["battleType"].toInt() == BattleType::ReplayReport && !battle["peak_fight_first"] &&
         !traits().hidesReplay;
}

// The fight starts the replay, once this window has gone.
void BattleEndWindow::replay() {
  events().send({traits().watchesRegionReplay ? event::BATTLE_END_WATCH_REGION_REPLAY
                                              : event::BATTLE_END_BACK_TO_MAIN,
                 {{"replay", params_["allParams"]}}});
}

}  // namespace vyn
