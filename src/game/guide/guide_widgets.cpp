#include "game/guide/guide_widgets.h"

#include "base/pictures/effect.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "base/windows/widget.h"
#include "engine/scene/action.h"
#include "game/state/hero/skins/skin_tables.h"

namespace vyn {

GuideHand::GuideHand(std::optional<Size> rect) {
  constexpr float swell = 50;
  setupContentView("windows/guide_window/guide_hand");
  const Ref<Node> frame = node(rect ? "rect" : "circle");
  Point max{1.5f, 1.5f};
  if (rect) {
    frame->setContentSize(*rect);
    max = {1 + swell / rect->width, 1 + swell / rect->height};
  }
  frame->setVisible(true);
  frame->run(forever(sequence(scaleTo(1, max.x, max.y), scaleTo(1, 1))));
  node("hand")->run(forever(sequence(moveBy(1, {30, -30}), moveBy(1, {-30, 30}))));
}

void GuideHand::setText(std::string_view text, Point position, float arrowShift, float arrowSkew) {
  constexpr float margins = 60;
  BaseNode& tip = addLayout(*this, "windows/function/function_open");
  tip.setPosition(position);
  addName(tip.node("tip_container"));
  const Ref<Label> words = tip.label("text_open");
  words->setText(text);
  Size size = tip.node("tip_container")->contentSize();
  size.width = std::max(size.width, words->contentSize().width + margins);
  tip.node("tip_container")->setContentSize(size);
  tip.node("bg")->setContentSize(size);
  words->setPosition(size.width / 2, words->position().y);
  Node& arrow = *tip.node("tip_arrow");
  arrow.setPosition(arrow.position() + Point{arrowShift, 0});
  arrow.setSkew({0, arrowSkew});
}

GuideTalkWin::GuideTalkWin(bool left) {
  setupContentView(left ? "windows/guide_window_win/guide_talk_left"
                        : "windows/guide_window_win/guide_talk_right");
}

Ref<Node> makeSpeaker(int model, bool mirrored) {
  const Value middle = tables::misc->getValue("guide_location");
  auto number = [](const Value& value) { return static_cast<float>(value.number()); };
  return make<EffectLoader>(tables::skinDynamic->path(model), EffectLoader::HomeCard,
                            number(tables::misc->getValue("guide_scailing")),
                            Point{number(middle[0]), number(middle[1])}, mirrored);
}

GuideTalk::GuideTalk(bool left) {
  setupContentView(left ? "windows/guide_window/guide_talk_left"
                        : "windows/guide_window/guide_talk_right");
  node("card_pos")->addChild(makeSpeaker(lanternGirl, !left));
}

}  // namespace vyn
