#include "game/ui/hero_picker/speak_cell.h"

#include "base/models/model.h"
#include "base/tables/misc.h"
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
    // It may take this cell away.
    const auto turn = way > 0 ? speech_.lastFunc : speech_.nextFunc;
    if (turn) turn();
  } else if (std::max(touch.reach.x, touch.reach.y) < slip) {
    onclick();
  }
}

void SpeakCell::onclick() {
  constexpr Size margin{44, 32};
  if (speech_.msgs.empty()) return;
  const size_t line = next_++ % speech_.msgs.size();
  Label& words = *label("words");
  words.setText(speech_.msgs[line]);
  const Size size{words.textBounds().width + margin.width,
                  words.contentSize().height + margin.height};
  node("paper")->setContentSize(size);
  words.setPosition(0, node("paper")->position().y + size.height / 2);

  const double given = line < speech_.times.size() ? speech_.times[line] : 0;
  const double seconds = given > 0 ? given : tables::misc->dialogDefaultTime;
  if (line < speech_.sounds.size() && !speech_.sounds[line].empty()) {
    model<HeroVoice>().playHeroSound(speech_.sounds[line], seconds);
  }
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
