#include "base/assets/asset_loader.h"
#include "engine/scene/clip.h"
#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/anniversaries/fourth/gold/gold_game.h"
#include "game/events/common/pausing_timestep.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

using Hook = GoldGame::Hook;
using Bag = ActivityAnni4thGoldLuckybagTable;

const std::string folder = "windows/anniversary4th/gold_catch/";
const std::string effects = "skeletons/ui_effect/gold_catch/";

std::string pictureOf(int kind) {
  constexpr const char* names[] = {"",          "gold_big",     "gold_middle", "gold_small",
                                   "stone_big", "stone_middle", "stone_small", "zuanshi",
                                   "bag"};
  return folder + names[kind] + ".png";
}

// Shows a GoldGame and lets the player play it. At the end, the result opens on top of it.
class FourthAnniGoldCatchWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    game_.emplace(params["bt_type"].toInt(GoldGame::Normal), dice());
    if (params["getInfo"]) game_->showAllThings();
    buildHook();
    buildLevel();
    setTexts({{"money_text", tr("FOURTH_ANNI_GOLD_TIP1") + ":"},
              {"time_text", tr("FOURTH_ANNI_GOLD_TIP3") + ":"}});
    for (const char* area : {"touchNode", "touchNode1"}) {
      node(area)->touch().listen([this](Touch& touch) {
        if (touch.phase == Touch::Phase::Began) throwHook();
      });
    }
    onTool("golden_water", &GoldGame::Tools::water, &GoldGame::useWater, "change", "magic");
    onTool("bomb", &GoldGame::Tools::bombs, &GoldGame::useBomb, "boom", "hit_heavy");
    onTool("clock", &GoldGame::Tools::clocks, &GoldGame::useClock, "", "bell_ring");
    onTap("control_btn", [this] {
      game_->pressPause();
      show();
    });
    onTap("rule_btn", [this] { openGuide([this] { cover(false); }); });
    onTap("close", [this] { leave(); });
    show();
  }

  // In each run of the program the guide comes before the first game.
  void didOpen(const Value&) override {
    if (std::exchange(event_.notFristIn, true)) return countDown("is_start");
    openWindow("gold_graphic",
               {{"nowPage", guidePage}, {"callback", [this] { countDown("is_start"); }}});
  }

  void willClose(const Value&) override { closeWindow("gold_start"); }

 private:
  static constexpr int guidePage = 6;

  // -- The course of a run

  void countDown(const char* which) {
    openWindow("gold_start", {{which, true}, {"callback", [this] { startLevel(); }}});
  }

  void startLevel() {
    if (game_->isOver()) return;
    game_->startLevel();
    if (!isRunning_) frames_ = eachFrame([this](double elapsed) { pass(elapsed); });
    isRunning_ = true;
    show();
  }

  void pass(double elapsed) {
    if (game_->isPaused()) steps_.skipFrame();
    for (int steps = steps_.advance(elapsed); steps > 0; --steps) {
      before_ = placeNow();
      switch (game_->step()) {
        case GoldGame::Step::Going:
          break;
        case GoldGame::Step::NextLevel:
          buildLevel();
          show();
          playSound("bell_ring");
          return countDown("is_next");
        case GoldGame::Step::Over:
          show();
          return end();
      }
      show();
    }
    drawHook(steps_.share());
  }

  void end() {
    closeWindow("gold_start");
    frames_.cancel();
    isRunning_ = false;
    event_.gold.finish(*this, game_->mode(), game_->points(), game_->levelsCleared());
  }

  // -- What the player does

  void throwHook() {
    if (!game_->throwHook()) return;
    playSound("swing");
    show();
  }

  // The button of a tool that has run out doesn't react.
  void onTool(const char* name, int GoldGame::Tools::*left, bool (GoldGame::*use)(),
              const std::string& effect, const char* sound) {
    const Ref<Node> button = node(name);
    button->touch().listen([=, this, tool = button.get()](Touch& touch) {
      const bool isPressed = touch.phase == Touch::Phase::Began && game_->tools().*left > 0;
      tool->setScale(isPressed ? 0.9f : 1);
      if (!isPressed) return;
      const int held = game_->held();
      if (!((*game_).*use)()) return;
      playSound(sound);
      if (!effect.empty()) playEffect(effect, game_->map().item(held).place);
      show();
    });
  }

  void openGuide(std::function<void()> closed) {
    cover(true);
    openWindow("gold_graphic", {{"nowPage", guidePage}, {"callback", closed}});
  }

  void leave() {
    if (!isRunning_) return close();
    cover(true);
    confirm(tr("ACTIVITY_CHOCOLATE_FRUIT_EXIT"), [this] { game_->leave(); },
            {{"lcallback", [this] { cover(false); }},
             {"showBegin", true},
             {"colorMode", ColorMode::ACTIVITY}});
  }

  void cover(bool covered) {
    game_->setCovered(covered);
    show();
  }

  // -- What is seen

  void buildHook() {
    // The rope goes on behind the hook, up to where the ground ends.
    const Size ground{1680, GoldGame::rest.y};
    Ref<ClipNode> clip = make<ClipNode>(ground);
    clip->setPosition(-200, 0);
    rope_ = loadSprite(folder + "rope.png");
    rope_->setAnchor(0.5f, 0);
    clip->addChild(rope_);
    node("container")->addChild(clip, 301);

    miner_ = createEffect(effects + "guangjinkuanggong", 0.6f);
    if (miner_) node("partner_pos")->addChild(miner_);
  }

  void buildLevel() {
    Node& field = *node("things");
    field.removeAllChildren();
    things_.clear();
    for (const GoldLevel::Item& item : game_->map().items()) {
      const Ref<Sprite> thing = loadSprite(pictureOf(item.kind));
      thing->setAnchor(0.5f, 0.5f);
      field.addChild(thing, 100 + static_cast<int>(things_.size()));
      things_.push_back({thing, item.kind});
    }
    before_ = placeNow();
    drawHook(1);
  }

  // Everything that changes with a step or a touch, except the hook's movement between two steps.
  void show() {
    const GoldGame& game = *game_;
    const int held = game.held();
    for (size_t i = 0; i < things_.size(); ++i) {
      const GoldLevel::Item& item = game.map().items()[i];
      Thing& thing = things_[i];
      thing.picture->setVisible(!item.taken);
      if (thing.kind != item.kind) thing.picture->setPicture(pictureOf(thing.kind = item.kind));
    }
    if (held > 0 && held != lastHeld_) playSound("hit");
    lastHeld_ = held;
    node("gou_left")->setRotation(held > 0 ? 10 : 30);
    node("gou_right")->setRotation(held > 0 ? -10 : -30);
    showMiner();
    for (const GoldGame::Gain& gain : game.gains()) {
      if (gain.number > shownGains_) showGain(gain);
    }

    event_.gold.keep(game.mode(), game.points(), game.levelsCleared());

    const GoldGame::Tools& tools = game.tools();
    setTexts({{"money_txt", game.points()},
              {"score_txt", game.threshold()},
              {"time_txt", secondsToString(game.secondsLeft())},
              {"level_txt",
               std::to_string(game.level()) +
                   (game.mode() == GoldGame::Normal ? "/" + std::to_string(game.levels()) : "")},
              {"golden_num", tools.water},
              {"bomb_num", tools.bombs},
              {"clock_num", tools.clocks}});
    const bool isPaused = game.isPaused() && !game.isHeld();
    setShown({{"pause", isPaused}, {"continue", !isPaused}});
    setGray(*node("control_btn"), game.pausePresses() == 0 && !isPaused);
    node("control_btn")->touch().setEnabled(game.pausePresses() > 0);
  }

  void showMiner() {
    if (!miner_ || shownHook_ == game_->hook()) return;
    shownHook_ = game_->hook();
    const bool isThrown = shownHook_ == Hook::GoingOut;
    miner_->play({}, !isThrown, {},
                 isThrown                         ? "idle_down"
                 : shownHook_ == Hook::ComingBack ? "idle_up"
                                                  : "idle");
  }

  struct HookPlace {
    Point place;
    float angle;
  };
  HookPlace placeNow() const { return {game_->hookPlace(), static_cast<float>(game_->angle())}; }

  void drawHook(float share) {
    const HookPlace now = placeNow();
    const Point place = before_.place + (now.place - before_.place) * share;
    // The angle may jump when the hook comes home, and such a jump isn't animated.
    const bool swings = std::abs(now.angle - before_.angle) < 2;
    const float angle = swings ? before_.angle + (now.angle - before_.angle) * share : now.angle;
    rope_->setPosition(place + Point{200, 0});
    rope_->setRotation(angle);
    node("gouzi_container")->setPosition(place);
    node("gouzi_container")->setRotation(angle);
    const int held = game_->held();
    for (size_t i = 0; i < things_.size(); ++i) {
      things_[i].picture->setPosition(game_->map().items()[i].place);
    }
    if (held == 0) return;
    Sprite& thing = *things_[static_cast<size_t>(held - 1)].picture;
    thing.setPosition(thing.position() + place - now.place);
    thing.setRotation(angle);
    thing.setZ(200 + held);
  }

  // Rises from the hook's home and flies to its counter.
  void showGain(const GoldGame::Gain& gain) {
    struct Counter {
      const char *node, *picture;
    };
    constexpr Counter counters[] = {{"target_pos1", ""},
                                    {"target_pos3", "bomb"},
                                    {"target_pos4", "clock"},
                                    {"target_pos2", "golden_water"}};
    const Counter& counter = counters[gain.tool];
    shownGains_ = gain.number;
    playSound("coin");
    const Ref<Label> shown = loadLabel("+" + std::to_string(gain.tool > 0 ? 1 : gain.points));
    shown->setStyle("banner");
    shown->setAnchor(0.5f, 0.5f);
    if (gain.tool > 0) {
      Sprite& tool = shown->add(loadSprite(folder + counter.picture + ".png"));
      tool.setAnchor(0.5f, 0.5f);
      tool.setPosition(-50, shown->contentSize().height / 2);
    }
    Node& field = *node("container");
    shown->setPosition(node("gain_pos")->position());
    shown->setOpacity(0);
    shown->cascadeOpacityBelow();
    const Point end = field.fromWorld(node(counter.node)->worldBounds().middle());
    shown->run(sequence(delay(0.12), together(moveBy(0.5, {0, 30}), fadeIn(0.5)), delay(0.5),
                        together(scaleTo(0.3, 0.3f), moveTo(0.3, end)), removeSelf()));
    field.addChild(shown, 1002);
  }

  void playEffect(const std::string& name, Point place) {
    Ref<SpineEffect> effect = createEffect(effects + name);
    if (!effect) return;
    effect->setPosition(place);
    node("boom_pos")->addChild(effect);
    effect->play([effect = effect.get()] { effect->run(removeSelf()); });
  }

  struct Thing {
    Ref<Sprite> picture;
    int kind;
  };

  FourthAnniversary& event_ = model<FourthAnniversary>();
  std::optional<GoldGame> game_;
  PausingTimestep steps_{*this};
  Timer frames_;
  bool isRunning_ = false;  // from the first countdown to the end

  std::vector<Thing> things_;
  Ref<Sprite> rope_;
  Ref<SpineEffect> miner_;
  HookPlace before_{};
  std::optional<Hook> shownHook_;
  int lastHeld_ = 0, shownGains_ = 0;
};

WINDOW(FourthAnniGoldCatchWindow)

}  // namespace
}  // namespace vyn
