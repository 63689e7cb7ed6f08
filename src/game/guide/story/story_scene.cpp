#include "base/assets/asset_loader.h"
#include "base/pictures/placing.h"
#include "base/text/typing.h"
#include "base/windows/base_scene.h"
#include "base/windows/scenes.h"
#include "engine/device/sound.h"
#include "engine/scene/particles.h"
#include "game/ui/window.h"

// The other opening: four pages of a picture book, and then the player's name.
namespace vyn {

// The window "start_story" is the book's cover.
class StartStoryWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("begin", [] { director().replaceScene(makeScene("StoryScene")); });
    onTap("skip", [] { director().replaceScene(makeScene("EditNameScene")); });
  }
};
WINDOW(StartStoryWindow)

// Each page is a picture with things that move on it, and a text that is typed in.
class StoryScene : public BaseScene {
  static constexpr int pageCount = 4;
  static constexpr double typingStep = 0.15, turning = 3, appearing = 2;

  void onEnterTransitionFinish() override {
    BaseScene::onEnterTransitionFinish();
    sound().playMusic("sound/start.ogg", false);
    display();
  }

  void onExit() override {
    BaseScene::onExit();
    sound().stopMusic();
  }

  void display() {
    addPicture();
    beginPage();
  }

  void addPicture() {
    picture_ = loadSprite(format("images/story/%02d.png", page_));
    picture_->setName(format("page_%d", page_));
    picture_->setAnchor(0.5f, 0.5f);
    picture_->setPosition(middle());
    addChild(picture_);
  }

  void beginPage() {
    decorations_ = add(make<Node>(), 1);
    decorate();
    initLabel(call([this] { turnPage(); }));
  }

  void initLabel(const Action& next) {
    const std::string text = tr(format("BEGIN_STORY_%d", page_));
    label_ = add(make<Label>(text, 30), 2);
    label_->setName("story_text");
    label_->setAnchor(0, 1);
    label_->setPosition(100, stageSize().height - 40);
    label_->setOutline({43, 36, 64}, 2.5f);
    label_->setShadow({20, 16, 40, 255}, {2, -2}, 2);
    label_->setWrapWidth(stageSize().width - 200);
    // A page without a text turns all the same.
    const int steps = std::max(utf8len(text) + label_->lines() - 1, 0);
    label_->run(sequence(delay(steps * typingStep + 0.3), next));
    typewriter_.type(label_, text, typingStep);
  }

  void turnPage() {
    if (page_ == pageCount) return director().replaceScene(makeScene("EditNameScene"));
    label_->removeFromParent();
    decorations_->removeFromParent();
    const bool isFirst = page_++ == 1;
    if (isFirst) picture_->run(scaleBy(turning, 5));
    picture_->run(sequence(fadeOut(turning), removeSelf()));

    const double fading = isFirst ? 2.7 : 2;
    addPicture();
    picture_->setOpacity(0);
    picture_->run(sequence(delay(turning - fading), fadeIn(fading), call([this] { beginPage(); })));
  }

  // -- What moves

  static Point middle() { return {stageSize().width / 2, stageSize().height / 2}; }

  // With `wait` it stays hidden for that many seconds, and then fades in as it begins.
  Node& addLoop(std::string_view animation, Point place, float scale,
                std::optional<double> wait = {}) {
    const FrameAnimation frames = loadAnimation(animation);
    Sprite& sprite = decorations_->add(make<Sprite>());
    sprite.setAnchor(0.5f, 0.5f);
    sprite.setPosition(place);
    sprite.setScale(scale);
    sprite.run(sequence(delay(wait.value_or(0)), forever(animate(frames))));
    if (wait) {
      sprite.setOpacity(0);
      sprite.run(sequence(delay(*wait), fadeIn(appearing)));
    }
    return sprite;
  }

  void addBlinking(std::string_view path) {
    const Ref<Sprite> light = loadSprite(path);
    decorations_->setContentSize(stageSize());
    displaySpriteOnContainer(light, *decorations_);
    light->setOpacity(0);
    light->run(forever(sequence(fadeIn(1), fadeOut(1))));
  }

  void decorate() {
    struct Fire {
      Point place;
      float size;
    };
    if (page_ == 1) {
      constexpr Fire fires[] = {{{250, 420}, 0.45f}, {{1040, 470}, 0.5f}, {{170, 250}, 0.4f},
                                {{390, 520}, 0.3f},  {{900, 540}, 0.3f},  {{1130, 260}, 0.7f},
                                {{330, 150}, 0.3f}};
      addLoop("xuehe0", middle(), 4);
      double wait = -0.2;
      for (const Fire& fire : fires) addLoop("huo0", fire.place, 2 * fire.size, wait += 0.2);
    } else if (page_ == 2) {
      for (int i = 1; i <= 4; ++i) addLoop(format("huo0%d0", i), {260.f * i - 10, 250}, 0.8f);
      addLoop("yanT0", {640, 620}, 4);
      addLoop("yanRR0", {1120, 420}, 4);
      addLoop("yanBL0", {180, 180}, 4);
      addLoop("yanr0", {930, 150}, 4);
      addBlinking("images/shanguang.png");
      addLoop("moguang0", {650, 480}, 3, 32 * typingStep);
      Particles& sparks = decorations_->add(
          make<Particles>("atlases/start_story_2.plist", "atlases/start_story_2.png"));
      sparks.setPosition(middle());
      sparks.setRemovedAtEnd(true);
    } else if (page_ == 3) {
      addLoop("L010", {300, 380}, 4);
      addLoop("L020", {700, 460}, 4);
      addLoop("L030", {1020, 340}, 4);
      addLoop("wu0", {200, 120}, 4);
      addLoop("sd0", {795, 245}, 1);
      addBlinking("images/story/outline_03.png");
    } else {
      addLoop("040", {0, 0}, 4).setAnchor(0, 0);
    }
  }

  int page_ = 1;
  Ref<Node> picture_, decorations_;
  Ref<Label> label_;
  Typewriter typewriter_;
};
SCENE(StoryScene)

class EditNameScene : public BaseScene {
  void onEnterTransitionFinish() override {
    BaseScene::onEnterTransitionFinish();
    openWindow("edit_name");
  }
};
SCENE(EditNameScene)

}  // namespace vyn
