#include "base/assets/asset_loader.h"
#include "base/pictures/placing.h"
#include "base/text/typing.h"
#include "base/windows/base_scene.h"
#include "engine/scene/particles.h"
#include "engine/scene/shapes.h"
#include "game/guide/story/story_tables.h"
#include "game/ui/window.h"

namespace vyn {

// The window "cg_show" tells the story `open_story_id` in pictures that fill the screen, and ends
// in a flash of light. With `effect_type` 1 snow falls. Its `callback` runs once it has closed, be
// it played or skipped.
class CGShowWindow : public BaseWindow {
  using Steps = CGShowDataTable;

  void willOpen(const Value& params) override {
    steps_ = readStory<Steps>(params["open_story_id"].text());
    callback_ = params["callback"];
    onTap("skip", [this] { close(); });
    if (params["effect_type"].toInt() != 1) return;
    Node& snow = node("snow")->add(make<Particles>(
        "skeletons/ui_effect/common_effect_snow/xuehua_yuan_particle_texture.plist"));
    snow.setPosition(stageSize().width / 2, stageSize().height);
  }

  void didOpen(const Value&) override {
    addBlockLayer({.color = {0, 0, 0, 255}, .closes = false});
    CGShow();
  }

  void didClose(const Value&) override {
    if (callback_) callback_();
  }

  void CGShow() {
    if (!steps_ || playingIndex_ == steps_->ids().size()) return onEnd();
    const int step = steps_->ids()[playingIndex_++], kind = steps_->funcType(step);
    const double seconds = steps_->time(step) > 0 ? steps_->time(step) : 0.1;
    const std::string& text = steps_->dialog(step);
    const Point place{static_cast<float>(nth(steps_->pos(step), 1)),
                      static_cast<float>(nth(steps_->pos(step), 2))};
    const auto scale = static_cast<float>(steps_->scale(step));

    caption_.stop();
    setShown({{"middle_txt", !text.empty() && kind == Steps::Interlude},
              {"bottom_layer", !text.empty() && kind != Steps::Interlude}});
    setTexts({{"middle_txt", text}, {"txt", ""}});
    if (node("bottom_layer")->visible()) caption_.type(label("txt"), text, 0.06);

    const Action goOn = call([this] { CGShow(); });
    if (kind == Steps::Picture) {
      showPicture(steps_->params(step), place, scale);
      run(sequence(delay(seconds), goOn));
    } else if (kind == Steps::Interlude) {
      node("middle_txt")->setOpacity(0);
      run(sequence(closeBands(),
                   on(node("middle_txt"), sequence(fadeIn(2), delay(seconds), fadeOut(1))), goOn));
    } else if (kind == Steps::Pan) {
      if (img_) img_->run(together(moveTo(seconds, place), scaleTo(seconds, scale)));
      run(sequence(delay(seconds), goOn));
    }
  }

  void showPicture(const std::string& path, Point place, float scale) {
    removePicture();
    img_ = loadSprite(path);
    if (!img_) return;
    img_->setAnchor(0.5f, 0.5f);
    img_->setPosition(place);
    img_->setScale(scale);
    node("img_pos")->addChild(img_);
  }

  void removePicture() {
    if (img_) std::exchange(img_, {})->removeFromParent();
  }

  // Two black bands meet over the picture, which is gone behind them.
  Action closeBands() {
    constexpr double seconds = 0.1;
    const Size half{stageSize().width, stageSize().height / 2};
    for (float way : {-1.f, 1.f}) {
      Node& band = node("bands")->add(make<ColorLayer>(Color{0, 0, 0, 255}, half));
      band.setPosition(0, way < 0 ? 2 * half.height : -half.height);
      band.run(moveBy(seconds, {0, way * half.height}));
    }
    return sequence(delay(seconds), call([this] {
                      removePicture();
                      node("bands")->removeAllChildren();
                    }));
  }

  void onEnd() {
    Node& light = addPicture(*background(), "images/cg_show/light.png", {0.5f, 0.5f}, {640, 360});
    light.setName("light");
    light.setScale(0);
    light.run(sequence(together(scaleTo(2, 6), rotateBy(2, 240)), call([this] { close(); })));
  }

  std::unique_ptr<const Steps> steps_;
  size_t playingIndex_ = 0;
  Ref<Node> img_;
  Typewriter caption_;
  Value callback_;
};
WINDOW(CGShowWindow)

}  // namespace vyn
