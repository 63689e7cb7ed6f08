#include "game/events/festivals/dragon_boat/common/race_stage.h"

#include <cmath>

#include "base/text/format.h"
#include "engine/scene/action.h"

namespace vyn {
RaceStage::RaceStage(LayoutHost& race, std::string words, std::string digits)
    : race_(race), words_(std::move(words)), digits_(std::move(digits)) {
  placeSea(0);
}

void RaceStage::show(const std::string& kind, int& shown, int number) {
  if (shown != 0) race_.node(kind + std::to_string(shown))->setVisible(false);
  shown = number;
  if (number == 0) return;
  const Ref<Node> next = race_.node(kind + std::to_string(number));
  next->stopActions();
  next->setOpacity(255);
  next->setVisible(true);
}

void RaceStage::showDigit(int digit) {
  show(digits_, digit_, digit);
  if (digit == 0) return;
  const Ref<Node> shown = race_.node(digits_ + std::to_string(digit));
  shown->setScale(1.6f);
  shown->run(ease(Ease::BackOut, scaleTo(0.25, 1)));
}

void RaceStage::showWord(int word) { show(words_, word_, word); }

void RaceStage::showWordBriefly(int word) {
  showWord(word);
  const auto end = [this, word] {
    if (word_ == word) showWord(0);
  };
  race_.node(words_ + std::to_string(word))->run(sequence(delay(1), fadeOut(0.4), call(end)));
}

void RaceStage::flash(double delaySeconds) {
  const Ref<Node> red = race_.node("mask_red");
  red->stopActions();
  red->setOpacity(110);
  red->setVisible(true);
  red->run(sequence(delay(delaySeconds), fadeOut(0.5), hide()));
}

void RaceStage::placeSea(double way) {
  const Ref<Node> first = race_.node("dragon_boat_back_sea1"),
                  second = race_.node("dragon_boat_back_sea2");
  const float width = first->contentSize().width;
  const auto passed = static_cast<float>(std::fmod(way, width));
  first->setPosition(-passed, first->position().y);
  second->setPosition(width - passed, second->position().y);
}

std::string raceClock(int64_t hundredths) {
  return format("%02d'%02d\"%02d", hundredths / 6000, hundredths / 100 % 60, hundredths % 100);
}

int64_t hundredthsOf(const Value& seconds) {
  constexpr double imprecision = 1e-6;  // 1.13 s is a little less than 113 hundredths
  return Value(std::floor(seconds.number() * 100 + imprecision)).integer();
}

}  // namespace vyn
