#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/events/anniversaries/fourth/claw/claw_news.h"
#include "game/events/anniversaries/fourth/claw/claw_show.h"
#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/common/fixed_timestep.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/speech/marquee.h"
#include "game/ui/window.h"
#include "names/EconomicType.h"

namespace vyn {
namespace {

const std::string pictures = "windows/anniversary4th/claw/";
const std::string effects = "skeletons/ui_effect/activity_anniversary_4th/ufocatcher/";

// The claw machine. A coin buys a game, in which the player steers the claw until it holds a doll
// or the time is over; a ticket buys a catch that never fails. The server decides what holds.
class FourthAnniUfocatcherWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    follow(event_);
    follow(selfPlayer());
    addTopSidebar(*this, {.rule = "ACTIVITY_ANNI_UFOCATCHER_RULE",
                          .ruleTitle = "ACTIVITY_ANNI_UFOCATCHER_RULE_TITLE",
                          .money = {{misc_.ticket}, {EconomicType::CRYSTAL}, {misc_.coin}},
                          .back = [this] { leave(); }});
    lamps_ = createEffect(effects + "wawaji");
    if (lamps_) node("lamps")->addChild(lamps_);
    show_.emplace(*this, misc_.speed);
    addPrizes();
    showJackpot(*node("super_reward_container"));
    addRocker();
    tabs("modes")->look.size = {120, 50};
    tabs("modes")->setGuard([this](size_t) { return isResting(); });
    tabs("modes")->setTabs(
        {tr("ACTIVITY_ANNI_UFOCATCHER_HAND"), tr("ACTIVITY_ANNI_UFOCATCHER_AUTO")},
        [this](size_t) { showState(); });
    tabs("modes")->highlight(0);
    onTap("btn_one", [this] { pressOne(); });
    onTap("btn_ten", [this] {
      if (isResting() && !goOn()) askAuto(10);
    });
    onTap("btn_reset", [this] { askRefresh(); });
    onTap("btn_switch", [this] { switchJackpot(); });
    eachFrame([this](double) { lightSwitch(); });
    onTap("gift", [this] { tapBonus(); }, {.swallow = false});
    deal();
    every(10, [this] { loadNews(); });
    every(3, [this] { showNews(); });
  }

  void didOpen(const Value&) override { goOn(); }

  void showState() override {
    // The reply to the catch that ended the game was lost.
    if (state_ == State::Playing && !isAsking_ && machine()["is_catching"].toInt() != 1) {
      endGame();
      return rest();
    }
    const bool isHand = isByHand();
    const int64_t owned = itemCount(isHand ? misc_.coin : misc_.ticket);
    setShown({{"rocker", isHand},
              {"btn_ten", !isHand},
              {"gold_coin", isHand},
              {"charge_coin", !isHand},
              {"btn_reset", isResting()}});
    node("btn_one")->setPosition(isHand ? tenPlace_ : onePlace_);
    button("btn_one")->setEnabled(isHand || isResting());
    button("btn_ten")->setEnabled(isResting());
    tabs("modes")->tab(isHand ? 1 : 0).setEnabled(isResting());
    setTexts({{"txt_coin_num", countText(owned)},
              {"btn_one", tr(state_ == State::Playing ? "ACTIVITY_ANNI_UFOCATCHER_TIP9"
                                                      : "ACTIVITY_ANNI_UFOCATCHER_TIP7")}});
    showPrices(isHand, owned);
    showBonus();
    if (isResting()) deal();
  }
  // While an animation runs, the window keeps showing the state before it.
  bool mayShowState() const override { return !show_->isMoving() && !isTimeOver_; }

  bool outlastsEvents() const override { return !isResting(); }

  // Shows the prizes of an animation that was cut short.
  void willClose(const Value&) override { showPrizes(); }

 private:
  enum class State { Resting, Playing, Fetching };

  const Value& machine() const { return event_.details()["act_catch"]; }
  bool isByHand() const { return tabs("modes")->chosen().value_or(0) == 0; }
  bool isResting() const {
    return state_ == State::Resting && !show_->isMoving() && !isTimeOver_ && !isAsking_;
  }

  void deal() {
    const std::vector<int> dolls = machine()["pos_info"].integers();
    if (std::exchange(dealt_, dolls) != dolls || show_->slot() != 0) show_->deal(dolls);
    light(false);
  }

  // The lamps blink slowly at rest, and flash up before they run.
  void light(bool isWorking) {
    if (!lamps_ || std::exchange(isLit_, isWorking) == isWorking) return;
    if (!isWorking) return lamps_->play({}, true, {}, "texiao01");
    const auto run = [this] {
      if (isLit_ == true) lamps_->play({}, true, {}, "texiao04");
    };
    lamps_->play(run, false, {}, "texiao02");
  }

  void setState(State state) {
    state_ = state;
    if (state != State::Resting) light(true);
    showState();
  }

  // The dolls as they are now, and the machine at rest.
  void rest() {
    state_ = State::Resting;
    prizes_ = Value::list();
    show_->deal(dealt_ = machine()["pos_info"].integers());
    showState();
  }

  // -- A game by hand

  // Resumes a game that was interrupted, or whose start wasn't confirmed; if its time is over, ends
  // it. Once the server has refused that end, a new game can begin.
  bool goOn() {
    const int64_t end = machine()["end_time"].integer();
    if (machine()["is_catching"].toInt() != 1 || end == refusedEnd_) return false;
    endTime_ = end;
    if (secondsLeft() >= 0) {
      play();
    } else {
      endByTime();
    }
    return true;
  }

  void pressOne() {
    if (state_ == State::Playing) return catchDoll();
    if (!isResting() || goOn()) return;
    if (isByHand()) return askGame();
    askAuto(1);
  }

  // A game by hand costs crystals if the player has no coin.
  void showPrices(bool isHand, int64_t owned) {
    PriceButton& one = *node<PriceButton>("btn_one");
    if (state_ == State::Playing) {
      one.hidePrice();
    } else if (isHand && owned < 1) {
      setPrice(one, {CRYSTAL_ICON, misc_.price});
    } else {
      setPrice(one, {isHand ? misc_.coin : misc_.ticket, 1});
    }
    setPrice(*node<PriceButton>("btn_ten"), {misc_.ticket, 10});
  }

  void askGame() {
    const auto start = [this] { event_.ufocatcherStartCatch(ifOk([this] { play(); })); };
    if (itemCount(misc_.coin) > 0) {
      return offer(*this, {.cost = {{misc_.coin, 1}}, .words = tr("ACTIVITY_ANNI_UFOCATCHER_TIP3")},
                   start);
    }
    offer(*this,
          {.cost = {{CRYSTAL_ICON, misc_.price}},
           .words = tr("ACTIVITY_ANNI_UFOCATCHER_TIP4", misc_.price)},
          start);
  }

  int64_t secondsLeft() const { return endTime_ - serverTime().getServerTime(); }

  void play() {
    hasCaught_ = false;
    endTime_ = machine()["end_time"].integer();
    if (!isByHand()) tabs("modes")->highlight(0);
    setState(State::Playing);
    frames_ = eachFrame([this](double elapsed) { pass(elapsed); });
  }

  void pass(double elapsed) {
    if (!isAsking_) {
      for (int steps = steps_.advance(elapsed); steps > 0; --steps) show_->steer(pushed_);
      show_->draw(steps_.share());
    }
    if (secondsLeft() < 0 && !hasCaught_ && !isAsking_) return endByTime();
    setTexts({{"txt_time", format("%02d", std::max<int64_t>(secondsLeft(), 0))}});
  }

  void catchDoll() {
    if (show_->isMoving() || isAsking_ || show_->slot() == 0) return;
    isAsking_ = true;
    playSound("swing");
    event_.ufocatcherCatch(show_->slot(), choice_,
                           ifOk(
                               [this](const Value& reply) {
                                 isAsking_ = false;
                                 if (reply["is_success"].toInt() == 1) return hold(reply);
                                 miss();
                               },
                               [this] { isAsking_ = false; }));
  }

  void hold(const Value& reply) {
    hasCaught_ = true;
    prizes_ = FourthAnniversary::caughtIn(reply);
    show_->lift([this] {
      playSound("bell_ring");
      endGame();
      showPrizes();
      rest();
    });
  }

  void miss() {
    show_->slip([this] {
      playSound("hit");
      if (state_ != State::Playing) timeOver();
    });
  }

  void endGame() {
    state_ = State::Resting;
    frames_.cancel();
    setTexts({{"txt_time", "00"}, {"btn_one", tr("ACTIVITY_ANNI_UFOCATCHER_TIP7")}});
  }

  // A player who has caught nothing gets a consolation prize.
  void endByTime() {
    endGame();
    isAsking_ = true;
    event_.ufocatcherEndCatch(ifOk(
        [this](const Value& reply) {
          isAsking_ = false;
          prizes_ = FourthAnniversary::caughtIn(reply);
          if (!show_->isMoving() && !isTimeOver_) timeOver();
        },
        [this](const Value& refusal) {
          isAsking_ = false;
          if (refusal.has("error_code")) refusedEnd_ = endTime_;
          if (!show_->isMoving()) rest();
        }));
  }

  void timeOver() {
    isTimeOver_ = true;
    playSound("bell_ring");
    const auto over = [this] {
      isTimeOver_ = false;
      showPrizes();
      rest();
    };
    const Ref<SpineEffect> bell = createEffect(effects + "wawajishijian");
    if (!bell) return over();
    node("time_over")->addChild(bell);
    bell->play([this, over, bell = bell.get()] {
      after(0.1, [over, bell] {
        bell->removeFromParent();
        over();
      });
    });
  }

  // The player has them already.
  void showPrizes() { selfPlayer().showRewards(std::exchange(prizes_, {})); }

  // -- Catches that never fail

  void askAuto(int times) {
    const char* question =
        times == 1 ? "ACTIVITY_ANNI_UFOCATCHER_TIP1" : "ACTIVITY_ANNI_UFOCATCHER_TIP2";
    Deal deal{.cost = {{misc_.ticket, times}}, .words = tr(question)};
    deal.check = [this, times] {
      if (itemCount(misc_.ticket) >= times) return true;
      confirm(tr("ACTIVITY_ANNI_UFOCATCHER_TIP6"), [] { openFeature("vip_recharge"); });
      return false;
    };
    offer(*this, deal, [this, times] {
      event_.ufocatcherAutoCatch(times, choice_, ifOk([this](const Value& reply) {
                                   prizes_ = FourthAnniversary::caughtIn(reply);
                                   setState(State::Fetching);
                                   const int slot =
                                       std::clamp(reply["first_pos"].toInt(), 1, Claw::slots);
                                   show_->fetch(slot, [this] {
                                     showPrizes();
                                     rest();
                                   });
                                 }));
    });
  }

  // -- New dolls

  void askRefresh() {
    if (!isResting()) return;
    const int price = clawRefreshPrice(machine()["refresh_times"].toInt());
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}}, .words = tr("ACTIVITY_ANNI_UFOCATCHER_REFRESH", price)},
          [this] { event_.ufocatcherRefresh(ifOk([this] { rest(); })); });
  }

  // -- The rocker

  void addRocker() {
    onePlace_ = node("btn_one")->position();
    tenPlace_ = node("btn_ten")->position();
    node("rocker")->touch().setSwallow(false);
    node("rocker")->touch().listen([this](const Touch& touch) {
      const bool isHeld = touch.phase == Touch::Phase::Began || touch.phase == Touch::Phase::Moved;
      push(isHeld ? Claw::directionOf(touch.point - touch.start) : Claw::still);
    });
    push(Claw::still);
  }

  void push(int direction) {
    pushed_ = direction;
    picture("stick")->setPicture(pictures + "rocker_" + std::to_string(direction + 1) + ".png");
  }

  // -- The jackpot, whose prize the player chooses

  void showJackpot(Node& container) {
    container.removeAllChildren();
    addJackpot(container, 0);
  }

  Node& addJackpot(Node& container, float y) {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/anniversary4th/claw/super_reward_item");
    showRewards(*cell->node("rewards"),
                rewardsOfGift(clawGift(ActivityUfocatcherTable::jackpot, choice_)),
                {.countsBeside = true});
    cell->setPosition(0, y);
    return container.add(cell);
  }

  void lightSwitch() {
    Button& other = *button("btn_switch");
    if (other.isEnabled() == show_->isMoving()) other.setEnabled(!show_->isMoving());
  }

  void switchJackpot() {
    if (isSwitching_) return;
    constexpr float height = 71;
    constexpr double seconds = 0.5;
    isSwitching_ = true;
    choice_ = 3 - choice_;
    Node& container = *node("super_reward_container");
    const Ref<Node> old = container.children().front();
    old->run(sequence(ease(Ease::SineOut, moveBy(seconds, {0, height})), removeSelf()));
    addJackpot(container, -height)
        .run(sequence(ease(Ease::SineOut, moveBy(seconds, {0, height})),
                      call([this] { isSwitching_ = false; })));
  }

  // -- The bonus for many games

  int64_t bonusCount() const { return machine()["award_times"].integer(); }

  void showBonus() {
    const int target = std::max(misc_.bonusAt, 1);
    setTexts({{"txt_gift", format("%'d/%d", bonusCount(), target)}});
    node<Gauge>("bar")->setPercent(100 * static_cast<float>(bonusCount()) /
                                   static_cast<float>(target));
    Node& gift = *node("gift_sign");
    const bool isDue = bonusCount() >= target;
    if (isDue == gift.isActing()) return;
    gift.stopActions();
    gift.setRotation(0);
    if (!isDue) return;
    const double part = misc_.wiggle / 4;
    const auto swing = [part](float degrees) {
      return sequence(rotateTo(part, degrees), rotateTo(part, 0));
    };
    gift.run(forever(sequence(swing(-20), swing(20), swing(-20), swing(20), delay(1))));
  }

  void tapBonus() {
    if (bonusCount() >= misc_.bonusAt) return event_.ufocatcherCatchGetExtra(choice_);
    openWindow("fourth_anni_award_items", {{"items", listOf(rewardsOfGift(clawBonus(choice_)))}});
  }

  // -- What the dolls bring, except the jackpot, which is shown elsewhere

  void addPrizes() {
    std::vector<int> kinds = tables::fourthAnniUfocatcherTable->ids();
    std::erase(kinds, ActivityUfocatcherTable::jackpot);
    list("list_reward")->show(kinds, [](LayoutHost& cell, int kind) {
      cell.picture("doll")->setPicture(pictures + "doll" + std::to_string(kind) + ".png");
      showRewards(*cell.node("rewards"), rewardsOfGift(clawGift(kind, 0)),
                  {.align = 0, .countsBeside = true});
    });
  }

  // -- What others have caught

  void loadNews() {
    if (news_.size() >= 10 || isLoadingNews_) return;
    isLoadingNews_ = true;
    event_.ufocatcherCatchList(ifOk(
        [this](const Value& reply) {
          isLoadingNews_ = false;
          for (const Value& message : reply["messages"]) news_.push_back(message);
        },
        [this] { isLoadingNews_ = false; }));
  }

  void showNews() {
    if (isNewsShown_ || news_.empty()) return;
    const Value message = news_.front();
    news_.erase(news_.begin());
    const int kind = message["table_id"].toInt();
    isNewsShown_ = true;
    node("barrage")->setVisible(true);
    startMarquee(*node("barrage_clip"),
                 {.text = tr("ACTIVITY_ANNI_UFOCATCHER_BARRAGE", message["name"], kind,
                             clawPrizeText(kind, message["sub_id"].toInt())),
                  .seconds = misc_.newsSeconds,
                  .y = node("barrage_clip")->contentSize().height / 2,
                  .fontSize = 21,
                  .done = [this] {
                    isNewsShown_ = false;
                    node("barrage")->setVisible(false);
                  }});
  }

  // -- Leaving

  void leave() {
    if (isResting()) return close();
    confirm(tr("ACTIVITY_ANNI_UFOCATCHER_TIP5"), [this] {
      if (state_ != State::Playing || hasCaught_) return close();
      event_.ufocatcherEndCatch(ifOk([this](const Value& reply) {
        prizes_ = FourthAnniversary::caughtIn(reply);
        close();
      }));
    });
  }

  FourthAnniversary& event_ = model<FourthAnniversary>();
  const ClawMisc& misc_ = *tables::clawMisc;
  std::optional<ClawShow> show_;
  Ref<SpineEffect> lamps_;
  std::optional<bool> isLit_;
  std::vector<int> dealt_;  // the dolls on show
  Point onePlace_, tenPlace_;

  State state_ = State::Resting;
  bool isAsking_ = false;         // waits for the result of a grab or a game
  bool hasCaught_ = false;        // in this game
  int64_t endTime_ = 0;           // of this game; the clock goes on while a doll is lifted
  int64_t refusedEnd_ = -1;       // of a game that the server wouldn't end
  bool isTimeOver_ = false;       // while the window shows that
  Value prizes_ = Value::list();  // not shown yet
  FixedTimestep steps_;
  Timer frames_;
  int pushed_ = Claw::still;

  int choice_ = 1;  // of the jackpot's prize, and of the bonus
  bool isSwitching_ = false;
  std::vector<Value> news_;
  bool isLoadingNews_ = false, isNewsShown_ = false;
};

WINDOW(FourthAnniUfocatcherWindow)

}  // namespace
}  // namespace vyn
