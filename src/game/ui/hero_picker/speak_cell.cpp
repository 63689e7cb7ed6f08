#include "game/ui/hero_picker/speak_cell.h"

#include "base/assets/preload.h"
#include "base/models/model.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "engine/scene/action.h"
#include "game/ui/hero_picker/hero_voice.h"

namespace vyn {

SpeakCell::SpeakCell(Speech speech) : speech_(std::move(speech)) {
  loadRes("windows/hero_picker/speak");
  if (speech_.noTouch) return;
  Node& speaker = *node("speaker");
  speaker.setPosition(speech_.touchPosition);
  speaker.setContentSize(speech_.touchAreaSize);
  speaker.touch().setSwallow(false);
  speaker.touch().listen([this](Touch& touch) { touched(touch); });
}

void SpeakCell::touched(const Touch& touch) {
  constexpr float stroke = 80, slip = 20;
  if (touch.phase != Touch::Phase::Ended) return;
  const float way = touch.point.x - touch.start.x;
  if (std::abs(way) >= stroke) {
    // Copied, since the call may remove this cell.
    const auto turn = way > 0 ? speech_.lastFunc : speech_.nextFunc;
    if (turn) turn();
  } else if (std::max(touch.reach.x, touch.reach.y) < slip) {
    onclick();
  }
}

void SpeakCell::onclick() {
  if (speech_.hero == 0) return sayNext();
  preloadCharacterSound({speech_.hero}, [this, tie = engine::Tie(*this)] {
    if (tie.holds()) sayNext();
  });
}

void SpeakCell::sayNext() {
  const size_t count = speech_.msgs.size();
  if (count == 0) return;
  if (!speech_.atRandom) {
    last_ = last_ ? (*last_ + 1) % count : 0;
  } else {
    last_ = last_ ? engine::dice().other(*last_, count)
                  : static_cast<size_t>(engine::dice().whole(0, static_cast<int>(count) - 1));
  }
  const size_t line = *last_;
  const double given = line < speech_.times.size() ? speech_.times[line] : 0;
  say(speech_.msgs[line], given > 0 ? given : tables::misc->dialogDefaultTime,
      given > 0 && line < speech_.sounds.size() ? speech_.sounds[line] : "");
}

void SpeakCell::say(const std::string& line, double seconds, const std::string& sound) {
  constexpr Size margin{44, 32};
  Label& words = *label("words");
  words.setText(line);
  const Size size{words.textBounds().width + margin.width,
                  words.contentSize().height + margin.height};
  const Ref<Node> paper = node("paper");
  paper->setContentSize(size);
  words.setPosition(0, paper->position().y + size.height / 2);
  setTexts({{"name", speech_.name}});
  node("name")->setPosition(12 - size.width / 2, paper->position().y + size.height);

  if (!sound.empty()) model<HeroVoice>().playHeroSound(sound, seconds);
  Node& bubble = *node("bubble");
  bubble.stopActions();
  bubble.setVisible(true);
  bubble.setScale(0.6f);
  bubble.run(sequence(ease(Ease::BackOut, scaleTo(0.18, 1)), delay(seconds), hide()));
}

void SpeakCell::removeDelay() {
  node("bubble")->stopActions();
  node("bubble")->setVisible(false);
}

}  // namespace vyn
