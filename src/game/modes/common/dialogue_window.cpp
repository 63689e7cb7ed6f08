#include "game/modes/common/dialogue_window.h"

#include "base/pictures/effect.h"
#include "game/campus/dormitory/dorm_tables.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

std::vector<std::string> ChoiceTalkTable::img(int id) const {
  std::vector paths{left_(id), right_(id)};
  std::erase(paths, "");
  return paths;
}

void DialogueWindow::willOpen(const Value& params) {
  TalkWindow::willOpen(params);
  callback_ = params["callback"];
  line_ = nth(lines_.getStoryIDsByDialogueID(params["dialogueID"].toInt()), 1);
  node("bg")->setVisible(static_cast<bool>(params["showBG"]));
  onTap("touch", [this] { tap(); }, {.scale = PressScale(), .sound = "none"});
  after(1, [this] { takesTaps_ = true; });
}

void DialogueWindow::willClose(const Value&) {
  showBattleWindows(true);
  events().send({event::DIALOG_COMPLETE, {}});
}

void DialogueWindow::tap() {
  if (!takesTaps_ || node("list")->visible()) return;
  if (effect_) return onEffectEnded();
  nextPlay();
}

void DialogueWindow::play(int line) {
  node("list")->setVisible(false);
  line_ = line;
  nextPlay();
}

void DialogueWindow::nextPlay() {
  if (lines_.has(line_)) return update();
  finished();
  callback_(result());
  close();
}

void DialogueWindow::update() {
  played_.push_back(line_);
  const Place side = lines_.position(line_) == 1 ? Left : Right;
  showLine(withPlayerName(lines_.dialog(line_)));
  showName(side, withPlayerName(lines_.name(line_)));
  const Ref<Node> speaker = setPortrait(side, nth(lines_.img(line_), 1));
  highlightSpeaker(side);

  const std::string& expression = tables::expression->expression(lines_.expression(line_));
  const Ref<SpineEffect> effect =
      speaker && !expression.empty() ? createEffect(expression, 2) : Ref<SpineEffect>();
  if (!effect) return playSpeak();
  node("bottom")->setVisible(false);
  effect->setName("effect");
  effect->setPosition(speaker->position() + Point{side == Left ? 150.f : -150.f, 520});
  node("roles")->addChild(effect, 2);
  effect_ = effect;
  effect->play([this] { onEffectEnded(); });
}

void DialogueWindow::onEffectEnded() {
  if (!effect_) return;
  effect_->setVisible(false);
  std::exchange(effect_, {})->run(removeSelf());
  playSpeak();
}

void DialogueWindow::playSpeak() {
  const std::vector<int>& next = lines_.turnID(line_);
  const bool isChoice = next.size() > 1;
  setShown({{"bottom", true}, {"list", isChoice}, {"more", !isChoice}});
  if (!isChoice) {
    line_ = nth(next, 1);
    return;
  }
  list("list")->show(next, [this](LayoutHost& cell, int option) {
    cell.setTexts({{"txt", withPlayerName(lines_.buttonChoose(option))}});
    cell.onTap("btn", [this, option] { choose(option); });
  });
}

}  // namespace vyn
