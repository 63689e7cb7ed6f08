#include "base/figures/hero_animation.h"
#include "base/tables/gift.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity.h"
#include "game/events/anniversaries/fifth/board/board_tables.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// "fifth_anni_monopoly": a figure walks around the feast by the throw of a die, and each stop has
// its story. The model knows at once where the throw ends; the window shows the way there.
class FifthAnniMonopolyWindow : public BaseWindow {
  static constexpr int start = 1, turning = 10;  // the figure turns around there

  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "FIFTH_ANNI_MONOPOLY_RULE_TEXT",
                          .ruleTitle = "FIFTH_ANNI_MONOPOLY_RULE_TITLE"});
    for (int cell = 1; cell <= misc_.cells; ++cell) {
      const int kind = tables::fifthAnniMonopolyMap->typeId(cell);
      place(cell)->setPicture("windows/activities/1232/board/cell_" + std::to_string(kind) +
                              ".png");
    }
    figure_ = Ref<HeroAnimation>(&node("map")->add(make<HeroAnimation>(0, misc_.figure, 0.5f)));
    figure_->setName("figure");
    figure_->idle();
    showFace(1);
    showRewards(*node("gift"), {Reward{nth(tables::gift->items(misc_.gift), 1)}});
    onTap("pos_dice", [this] { throwDice(); }, {.sound = "none"});
    follow(board_);
  }

  bool mayShowState() const override { return !isBusy_; }

  void showState() override {
    cell_ = std::clamp(board_.monopolyPos(), 1, misc_.cells);
    lap_ = board_.monopolyCircles();
    figure_->setPosition(place(cell_)->position());
    figure_->flipX(cell_ >= turning);
    showTexts();
  }

  void showTexts() {
    const int throws = board_.monopolyTimes(), lapsToGo = misc_.lapsToGift(lap_);
    setTexts({{"txt_chat", throws > 0 ? tr("ACTIVITY_1232_MONOPOLY_2", throws) : noThrows()},
              {"txt_message", tr("ACTIVITY_1232_MONOPOLY_1", lapsToGo)}});
    const bool mayThrow = throws > 0 && !isBusy_;
    setShown({{"bg_message", lapsToGo > 0}, {"tap", mayThrow}});
    letDieHop(mayThrow);
  }

  std::string noThrows() const {
    return tr(board_.isPlayedTomorrow() ? "ACTIVITY_1232_MONOPOLY_3" : "FIFTH_ANNI_LAST_THROW");
  }

  // A hopping die asks to be thrown.
  void letDieHop(bool hops) {
    Node& die = *node("die");
    if (die.isActing() == hops) return;
    die.stopActions();
    die.setPosition(0, 0);
    if (!hops) return;
    die.run(forever(sequence(delay(1.2), ease(Ease::QuadOut, moveBy(0.2, {0, 16})),
                             ease(Ease::BounceOut, moveBy(0.5, {0, -16})))));
  }

  Ref<Sprite> place(int cell) const { return picture("pos_" + std::to_string(cell)); }

  // -- The die

  void showFace(int face) {
    for (int one = 1; one <= 6; ++one) {
      node("dice_" + std::to_string(one))->setVisible(one == face);
    }
  }

  void throwDice() {
    if (board_.monopolyTimes() < 1) return toast(noThrows());
    if (isBusy_) return;
    setBusy(true);
    board_.monopolyMove(
        ifOk([this](const Value& reply) { roll(reply["move_info"]); }, [this] { setBusy(false); }));
  }

  // The currency bar mustn't show what a stop brings before its story does.
  void setBusy(bool isBusy) {
    isBusy_ = isBusy;
    CurrencyBar& money = *node<CurrencyBar>("eco_sidebar");
    money.setLive(!isBusy);
    if (!isBusy) money.update();
  }

  void roll(const Value& legs) {
    legs_.assign(legs.items().begin(), legs.items().end());
    if (legs_.empty()) return rest();
    showTexts();
    int face = 0;
    for (const Value& leg : legs_) face += leg["move"].toInt();
    playSound("dice_roll");
    const Action flicker =
        sequence(call([this] { showFace(engine::dice().whole(1, 6)); }), delay(0.1));
    node("map")->run(sequence(repeat(10, flicker), call([this, face] { showFace(face); }),
                              delay(0.5), call([this] { walk(); })));
  }

  // -- The way, leg by leg. Passing the start ends a leg, since a new lap begins there.

  void walk() {
    std::vector<Action> steps;
    for (int left = std::min(legs_.front()["move"].toInt(), misc_.cells); left > 0; --left) {
      cell_ = cell_ % misc_.cells + 1;
      if (cell_ == start) ++lap_;
      steps.push_back(moveTo(0.5, place(cell_)->position()));
      if (cell_ == start || cell_ == turning) {
        steps.push_back(call([this] { figure_->flipX(!figure_->getFlipX()); }));
      }
    }
    showTexts();
    steps.push_back(call([this] { figure_->idle(); }));
    steps.push_back(delay(0.5));
    steps.push_back(call([this] { tell(); }));
    figure_->walk(true);
    figure_->run(sequence(std::move(steps)));
  }

  void tell() {
    const int kind = tables::fifthAnniMonopolyMap->typeId(cell_);
    const std::vector<std::string>& stories = tables::fifthAnniMonopolyAward->message(kind);
    openWindow("fifth_anni_story", {{"message", nth(stories, legs_.front()["award_id"].toInt())},
                                    {"callback", [this] { show(); }}});
  }

  void show() {
    if (legs_.empty()) return;  // the board closes with its story
    const Value awards = legs_.front()["awards"];
    legs_.erase(legs_.begin());
    const auto goOn = [this] {
      if (legs_.empty()) return rest();
      walk();
    };
    if (awards.empty()) return goOn();
    selfPlayer().showRewards(awards, always(goOn));
  }

  void rest() {
    setBusy(false);
    showState();
  }

  // The awards of the remaining stops are already in the bag, so they are only shown.
  void willClose(const Value&) override {
    node("map")->stopActions();
    figure_->stopActions();
    Value awards = Value::list();
    for (const Value& leg : std::exchange(legs_, {})) {
      for (const Value& award : leg["awards"]) awards.add(award);
    }
    if (!awards.empty()) selfPlayer().showRewards(awards);
  }

  FifthAnniversaryModel& board_ = model<FifthAnniversaryModel>();
  const FifthAnniMonopolyMisc& misc_ = *tables::fifthAnniMonopolyMisc;
  Ref<HeroAnimation> figure_;
  int cell_ = 1, lap_ = 1;  // where the figure is shown
  bool isBusy_ = false;
  std::vector<Value> legs_;  // still to be shown
};
WINDOW(FifthAnniMonopolyWindow)

// "fifth_anni_story" {message, delay, callback}: a line that stays until a tap. Taps count only
// after `delay` seconds, so that nobody misses it.
class FifthAnniStoryWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"text", params["message"]}});
    callback_ = params["callback"];
    after(params["delay"].number(1.5), [this] {
      node("more")->setVisible(true);
      onTap("touch", [this] { close(); }, {.scale = PressScale(), .sound = "none"});
    });
  }
  void didClose(const Value&) override { callback_(); }

  Value callback_;
};
WINDOW(FifthAnniStoryWindow)

const Registered<Feature> board{{.name = "fifth_anni_monopoly", .load = [](Done done) {
                                   model<FifthAnniversaryModel>().getInfo(std::move(done));
                                 }}};

const Registered<Activity> boardGame{
    {.id = Activities::FifthAnniversary,
     .entries = {{.text = "FIFTH_ANNI_GO_BOARD",
                  .feature = "fifth_anni_monopoly",
                  .hasNews = [](const ActivityFacts& facts) {
                    return facts["mono_info"]["move_time"].toInt() > 0;
                  }}}}};

}  // namespace
}  // namespace vyn
