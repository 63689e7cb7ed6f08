#include "base/assets/asset_loader.h"
#include "base/names/state_names.h"
#include "base/storage/small_records.h"
#include "base/tables/battle_config.h"
#include "game/events/common/pausing_timestep.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/fruit/fruit_game.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

using Fruits = ActivityChocolateFruitTable;
using FruitEvent = FruitGame::Event;

const std::string effects = "skeletons/ui_effect/chocolate_fruit/";
constexpr double lingers = 0.4;  // seconds that show how a fruit has ended

// Something that flies. Its position is its foot.
class FruitNode : public Node {
 public:
  explicit FruitNode(int kind) : kind(kind) {
    picture_ = &add(loadSprite(tables::activityChocolateFruit->icon(kind)));
    picture_->setAnchor(0.5f, 0);
    if (kind == Fruits::Bomb) {
      mark_ = &add(loadSprite("windows/chocolate_fruits/catch/exclamatory_mark.png"));
      mark_->setAnchor(0.5f, 0);
      warning_ = addEffect("warning", middle);
      end_ = addEffect("bomb", middle);
    } else {
      end_ = addEffect(kind == Fruits::Star ? "catch" : "miss", kind == Fruits::Star ? middle : 0);
    }
  }
  const int kind;

  void begin() {
    const bool isBomb = kind == Fruits::Bomb;
    hold(false);
    picture_->setVisible(!isBomb);
    if (end_) end_->setVisible(false);
    if (!isBomb) return;
    mark_->setVisible(true);
    warn("texiao01", false);
  }

  // `steps` are left until the bomb falls.
  void showWarning(int steps) {
    if (steps == 27) warn("texiao02", true);
    if (steps == 3) warn("texiao03", false);
    if (steps > 0 || picture_->visible()) return;
    picture_->setVisible(true);
    mark_->setVisible(false);
    if (warning_) warning_->setVisible(false);
  }

  void hold(bool held) {
    for (SpineEffect* effect : {warning_, end_}) {
      if (effect) {
        if (held) {
          effect->pause();
        } else {
          effect->resume();
        }
      }
    }
  }

  void hidePicture() { picture_->setVisible(false); }
  void playEnd(std::string_view track) {
    hidePicture();
    if (!end_) return;
    end_->setVisible(true);
    end_->play({}, false, {}, track);
  }

 private:
  static constexpr float middle = 34;

  SpineEffect* addEffect(const char* name, float height) {
    const Ref<SpineEffect> effect = createEffect(effects + name);
    if (!effect) return nullptr;
    effect->setPosition(0, height);
    effect->setVisible(false);
    addChild(effect);
    return effect.get();
  }
  void warn(const char* track, bool goesOn) {
    if (!warning_) return;
    warning_->setVisible(true);
    warning_->play({}, goesOn, {}, track);
  }

  Sprite *picture_, *mark_ = nullptr;
  SpineEffect *warning_ = nullptr, *end_ = nullptr;
};

// Shows a FruitGame and lets the player play it. At the end, the result opens on top of it.
class ChocolateFruitsCatchWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    game_.emplace(params["bt_type"].toInt(FruitGame::Normal), dice());
    field_ = node("fruit_pos").get();
    catcher_ = addEffect("fruit", {game_->catcher(), FruitGame::ground}, 20);
    basket_ = addEffect("basket", {1142, 55}, 5);
    for (int side : {-1, 1}) {
      const Ref<SpineEffect> stars = createEffect(effects + "boom_effect");
      if (!stars || !catcher_) continue;
      stars->setPosition(static_cast<float>(122 * side), 146);
      stars->play({}, true);
      catcher_->addChild(stars);
      stunStars_.push_back(stars.get());
    }
    act("idle");
    node("touch_area")->touch().listen([this](Touch& touch) { steer(touch); });
    onTap("control_btn", [this] { pause(!game_->isPaused()); }, {.scale = PressScale()});
    onTap("rule_btn", [this] {
      pause(true);
      openWindow("chocolate_fruits_graphic", {{"callback", [this] { pause(false); }}});
    });
    onTap("close", [this] { leave(); });
    show();
  }

  // The guide comes before the player's first game on this device.
  void didOpen(const Value&) override {
    const int64_t player = selfPlayer().playerID;
    auto& states = db::record<StateVariable>();
    if (states.getState(player, state::CHOCOLATE_FRUIT_ALREADY_PLAYED).toInt() == 1) return begin();
    states.setState(player, state::CHOCOLATE_FRUIT_ALREADY_PLAYED, "1");
    openWindow("chocolate_fruits_graphic", {{"callback", [this] { begin(); }}});
  }

  void willClose(const Value&) override {
    closeWindow("chocolate_fruits_start");
    frames_.cancel();
    while (!nodes_.empty()) putAway(nodes_.back());
  }

 private:
  // -- The course of a run

  void begin() {
    openWindow("chocolate_fruits_start",
               {{"is_start", true}, {"callback", [this] {
                                       frames_ =
                                           eachFrame([this](double elapsed) { pass(elapsed); });
                                       isRunning_ = true;
                                       pause(false);
                                       act("open");
                                     }}});
  }

  void pass(double elapsed) {
    if (game_->isPaused()) steps_.skipFrame();
    for (int steps = steps_.advance(elapsed); steps > 0; --steps) {
      before_ = game_->catcher();
      for (Shown& shown : shown_) shown.before = shown.place;
      switch (game_->step()) {
        case FruitGame::Step::Going:
          break;
        case FruitGame::Step::NextStage:
          openWindow("chocolate_fruits_start",
                     {{"is_next", true}, {"callback", [this] { beginStage(); }}});
          return;
        case FruitGame::Step::Over:
          return end();
      }
      for (const FruitEvent& event : game_->events()) handleEvent(event);
      show();
    }
    place(steps_.share());
  }

  void beginStage() {
    game_->startStage();
    for (const Shown& shown : std::exchange(shown_, {})) putAway(shown.node);
    show();
  }

  // The player can't leave until the server has the points.
  void end() {
    frames_.cancel();
    isEnding_ = true;
    for (SpineEffect* stars : stunStars_) stars->setVisible(false);
    if (!catcher_) return sendEnd();
    catcher_->play([this] { sendEnd(); }, false, {}, "open");
  }

  void sendEnd() {
    for (const Shown& shown : std::exchange(shown_, {})) putAway(shown.node);
    feast_.fruit.finish(*this, game_->mode(), game_->points(), game_->stagesCleared());
  }

  // -- What the player does

  void steer(Touch& touch) {
    const float x = node("container")->fromWorld(touch.point).x;
    if (isEnding_) return;
    if (touch.phase == Touch::Phase::Began && game_->touch(x)) act("run");
    if (touch.phase == Touch::Phase::Moved) game_->moveTouch(x);
    if (touch.phase != Touch::Phase::Ended && touch.phase != Touch::Phase::Cancelled) return;
    game_->endTouch();
    act("idle");
  }

  void pause(bool paused) {
    game_->setPaused(paused);
    for (const Ref<FruitNode>& fruit : nodes_) fruit->hold(paused);
    setShown({{"pause", paused}, {"continue", !paused}});
  }

  void leave() {
    if (isEnding_) return;
    pause(true);
    if (!isRunning_) return close();
    confirm(tr("ACTIVITY_CHOCOLATE_FRUIT_EXIT"), [this] { game_->leave(); },
            {{"lcallback", [this] { pause(false); }}, {"colorMode", ColorMode::ACTIVITY}});
  }

  // -- What is seen

  struct Shown {
    int fruit;
    Ref<FruitNode> node;
    Point before, place;
  };

  void show() {
    for (Shown& shown : shown_) {
      const auto fruit = std::ranges::find(game_->fruits(), shown.fruit, &FruitGame::Fruit::number);
      if (fruit == game_->fruits().end()) continue;
      shown.place = fruit->place;
      shown.node->setZ(fruit->isLost() ? 10 : 30);
      if (fruit->kind == Fruits::Bomb) shown.node->showWarning(fruit->warning);
    }
    for (SpineEffect* stars : stunStars_) stars->setVisible(game_->isStunned());
    setTexts({{"time_txt", secondsToString(game_->secondsShown())},
              {"score_txt", game_->points()},
              {"bomb_txt", game_->bombs()}});
    feast_.fruit.keep(game_->mode(), game_->points(), game_->stagesCleared());
  }

  void place(float share) {
    if (catcher_) {
      const float now = game_->catcher();
      catcher_->setPosition(before_ + (now - before_) * share, FruitGame::ground);
    }
    for (const Shown& shown : shown_) {
      shown.node->setPosition(shown.before + (shown.place - shown.before) * share);
    }
  }

  void handleEvent(const FruitEvent& event) {
    if (event.what == FruitEvent::Spawned) return spawn(event);
    if (event.what == FruitEvent::ThrownOn) return playAt("catch", "texiao01", event.place);

    const auto shown = std::ranges::find(shown_, event.fruit, &Shown::fruit);
    if (shown == shown_.end()) return;
    const Ref<FruitNode> node = shown->node;
    shown_.erase(shown);
    node->setPosition(event.place);
    if (event.what == FruitEvent::InBasket) {
      putAway(node);
      if (basket_)
        basket_->play([this] { basket_->play({}, true, {}, "idle"); }, false, {}, "fruit");
      playAt("basket_effect", "texiao", {1142, 275});
      playSound("fruit_catch");
    } else {
      showEnd(*node, event);
      after(lingers, [this, node] { putAway(node); });
    }
    const bool isCaught = event.what == FruitEvent::InBasket || event.what == FruitEvent::OnCloth;
    if (isCaught) showPoints(event);
  }

  void showEnd(FruitNode& node, const FruitEvent& event) {
    constexpr const char* splashes[] = {"texiao04", "texiao03", "texiao01", "texiao02"};
    const bool isCaught = event.what == FruitEvent::OnCloth;
    if (event.kind == Fruits::Bomb) {
      node.playEnd("texiao");
      if (event.what != FruitEvent::OnGround) playSound("fruit_burst");
    } else if (event.kind == Fruits::Star) {
      if (isCaught) {
        node.playEnd("texiao02");
      } else {
        node.hidePicture();
      }
      if (isCaught) playSound("fruit_catch");
    } else if (isCaught) {
      node.hidePicture();
    } else {
      node.playEnd(splashes[std::clamp(event.kind - 3, 0, 3)]);
    }
  }

  void showPoints(const FruitEvent& event) {
    const double rise = 5 * tables::battleConfig->floatAnimationDuration,
                 stay = 5 * tables::battleConfig->floatFadeOutDelay;
    Label& label = field_->add(loadLabel(format("%+d", event.points)));
    label.setStyle("banner");
    label.setAnchor(0.5f, 0.5f);
    label.setPosition(event.place + Point{0, 100});
    label.setZ(40);
    label.run(sequence(together(moveBy(rise, {0, 400}),
                                sequence(delay(stay), fadeOut(std::max(rise - stay, 0.0)))),
                       removeSelf()));
  }

  void act(std::string_view track) {
    if (!catcher_ || isEnding_) return;
    if (track != "open") return catcher_->play({}, true, {}, track);
    catcher_->play([this] { act("idle"); }, false, {}, track);
  }

  SpineEffect* addEffect(const char* name, Point place, int z) {
    const Ref<SpineEffect> effect = createEffect(effects + name);
    if (!effect) return nullptr;
    effect->setPosition(place);
    effect->play({}, true, {}, "idle");
    field_->addChild(effect, z);
    return effect.get();
  }

  // -- Idle nodes wait in the model, and are used again for the next thing of their kind.

  void spawn(const FruitEvent& event) {
    auto& waiting = feast_.fruitsPool[event.kind];
    Ref<FruitNode> node;
    if (!waiting.empty()) {
      node = waiting.back().as<FruitNode>();
      waiting.pop_back();
    } else {
      node = make<FruitNode>(event.kind);
    }
    node->begin();
    node->setPosition(event.place);
    field_->addChild(node, 30);
    nodes_.push_back(node);
    shown_.push_back({event.fruit, node, event.place, event.place});
  }

  void putAway(const Ref<FruitNode> node) {
    if (std::erase(nodes_, node) == 0) return;
    node->removeFromParent();
    feast_.fruitsPool[node->kind].push_back(node);
  }

  void playAt(const char* name, const char* track, Point place) {
    auto& waiting = feast_.effectsPool[name];
    Ref<SpineEffect> effect;
    if (!waiting.empty()) {
      effect = waiting.back().as<SpineEffect>();
      waiting.pop_back();
    } else {
      effect = createEffect(effects + name);
    }
    if (!effect) return;
    effect->setPosition(place);
    field_->addChild(effect, 35);
    effect->play({}, false, {}, track);
    after(lingers, [&waiting, effect] {
      effect->removeFromParent();
      waiting.push_back(effect);
    });
  }

  Chocolate& feast_ = model<Chocolate>();
  std::optional<FruitGame> game_;
  PausingTimestep steps_{*this};
  Timer frames_;
  bool isRunning_ = false;  // from the countdown's end to the result
  bool isEnding_ = false;

  Node* field_ = nullptr;
  SpineEffect *catcher_ = nullptr, *basket_ = nullptr;
  std::vector<SpineEffect*> stunStars_;
  std::vector<Shown> shown_;           // what flies
  std::vector<Ref<FruitNode>> nodes_;  // those, and what has just ended
  float before_ = 640;
};

WINDOW(ChocolateFruitsCatchWindow)

}  // namespace
}  // namespace vyn
