#include "engine/scene/clip.h"
#include "game/events/anniversaries/third/hammer/hammer_tables.h"
#include "game/events/anniversaries/third/hammer/mole_game.h"
#include "game/events/anniversaries/third/third_anniversary.h"
#include "game/events/common/pausing_timestep.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

// A hole in the ground. A mole is visible only above its rim.
class HoleView {
 public:
  explicit HoleView(Node& place) : place_(place) {
    const Size size = place.contentSize();
    ClipNode& above = place.add(make<ClipNode>(Size{size.width, size.height - rim}));
    above.setPosition(0, rim);
    mole_ = &above.add(make<Sprite>());
    mole_->setAnchor(0.5f, 0);
    mole_->setVisible(false);
  }

  void show(const MoleGame::Mole& mole) {
    mole_->setVisible(mole.kind != 0);
    if (mole.kind == 0) return;
    const ActivityDiglettTypeTable& types = *tables::activityDiglettType;
    const std::string picture = mole.isHit       ? types.icon3(mole.kind)
                                : mole.blows > 0 ? types.icon2(mole.kind)
                                                 : types.icon1(mole.kind);
    if (std::exchange(shown_, picture) != picture) mole_->setPicture(picture);
    const float tall = mole_->contentSize().height;
    mole_->setPosition(place_.contentSize().width / 2,
                       -tall * (1 - static_cast<float>(mole.height())));
  }

  void showPoints(const std::string& text) {
    Label& label = place_.add(make<Label>(text));
    label.setStyle("banner");
    label.setAnchor(0.5f, 0.5f);
    label.setPosition(place_.contentSize().width / 2, place_.contentSize().height);
    label.run(
        sequence(together(moveBy(0.6, {0, 60}), sequence(delay(0.3), fadeOut(0.3))), removeSelf()));
  }

 private:
  static constexpr float rim = 26;

  Node& place_;
  Sprite* mole_;
  std::string shown_;
};

// "third_diglett_hammer" {bt_type}: shows a MoleGame and swings the hammer. At the end, the result
// opens on top of it.
class ThirdDiglettHammerWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    game_.emplace(params["bt_type"].toInt(MoleGame::Normal), dice());
    const bool isEndless = game_->mode() == MoleGame::Unlimit;
    setTexts({{"left_title", tr(isEndless ? "THIRD_ANNI_HAMMER_LOST" : "THIRD_ANNI_HAMMER_TIME")}});
    for (int hole = 1; hole <= MoleGame::holes; ++hole) {
      Node& place = *node("hole_" + std::to_string(hole));
      holes_.emplace_back(place);
      place.touch().listen([this, hole](Touch& touch) {
        if (touch.phase == Touch::Phase::Began) strike(hole, touch.point);
      });
    }
    onTap("close", [this] { leave(); });
    show();
  }

  void didOpen(const Value&) override {
    openWindow("third_diglett_start",
               {{"is_start", true}, {"callback", [this] {
                                       isRunning_ = true;
                                       frames_ =
                                           eachFrame([this](double elapsed) { pass(elapsed); });
                                     }}});
  }

  void willClose(const Value&) override {
    closeWindow("third_diglett_start");
    frames_.cancel();
  }

 private:
  void pass(double elapsed) {
    if (isPaused_) return steps_.skipFrame();
    for (int steps = steps_.advance(elapsed); steps > 0; --steps) {
      if (!game_->step()) continue;
      frames_.cancel();
      isRunning_ = false;
      return model<ThirdAnniversaryModel>().diglett.finish(*this, game_->mode(), game_->points(),
                                                           game_->stage());
    }
    show();
  }

  void show() {
    for (int hole = 1; hole <= MoleGame::holes; ++hole) {
      holes_[static_cast<size_t>(hole - 1)].show(game_->mole(hole));
    }
    const int factor = game_->factor();
    setTexts({{"left", game_->left()},
              {"score", game_->points()},
              {"factor", factor > 1 ? tr("THIRD_ANNI_HAMMER_FACTOR", factor) : ""}});
    setShown({{"factor_plate", factor > 1}});
    model<ThirdAnniversaryModel>().diglett.keep(game_->mode(), game_->points(), game_->stage());
  }

  // The hammer comes down wherever the finger does, hit or not.
  void strike(int hole, Point finger) {
    if (!isRunning_ || isPaused_) return;
    Node& hammer = *node("hammer");
    hammer.stopActions();
    hammer.setPosition(node("field")->fromWorld(finger) + Point{60, 40});
    hammer.setVisible(true);
    hammer.setRotation(30);
    hammer.run(sequence(rotateTo(0.06, -40), delay(0.12), hide()));
    const MoleGame::Result result = game_->strike(hole);
    HoleView& view = holes_[static_cast<size_t>(hole - 1)];
    switch (result.blow) {
      case MoleGame::Blow::Missed:
        return playSound("mole_missed");
      case MoleGame::Blow::OnHelmet:
        playSound("mole_helmet");
        return view.showPoints(tr("THIRD_ANNI_HAMMER_KNOCK"));
      case MoleGame::Blow::Hit:
        playSound("mole_hit");
        return view.showPoints("+" + std::to_string(result.points));
    }
  }

  void leave() {
    if (!isRunning_) return close();
    isPaused_ = true;
    confirm(tr("ACTIVITY_CHOCOLATE_FRUIT_EXIT"),
            [this] {
              game_->leave();
              isPaused_ = false;
            },
            {{"lcallback", [this] { isPaused_ = false; }}, {"colorMode", ColorMode::ACTIVITY}});
  }

  std::optional<MoleGame> game_;
  std::vector<HoleView> holes_;
  PausingTimestep steps_{*this};
  Timer frames_;
  bool isRunning_ = false, isPaused_ = false;
};
WINDOW(ThirdDiglettHammerWindow)

class ThirdDiglettRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::activityDiglettRank);
  }
};
WINDOW(ThirdDiglettRuleWindow)

}  // namespace
}  // namespace vyn
