#include "base/tables/battle_config.h"
#include "base/tables/misc.h"
#include "base/windows/music.h"
#include "engine/scene/action.h"
#include "engine/widgets/check_box.h"
#include "game/battle/view/bar_motion.h"
#include "game/events/festivals/beach/beach.h"
#include "game/events/festivals/beach/beach_tables.h"
#include "game/events/festivals/beach/fish_board.h"
#include "game/events/festivals/beach/reef_duel.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// From 0 to 1, but never 1 for a boss that has lost life, nor 0 for one that has some left.
double shareOf(int hp, int all) { return PointTrack::Progress{hp, all}.percent() / 100; }

// "beach_main_wnd": a running game. The player joins fish on the board and lets them go at the
// boss.
class BeachMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "BEACH_RULE", .ruleTitle = "BEACH_RULE_TITLE", .back = [this] {
                            leave();
                          }});
    follow(beach_);
    const Ref<Node> stage = node("hero_attack_view"), sea = node("fish_board");
    duel_ = make<ReefDuel>(stage->contentSize());
    stage->addChild(duel_);
    board_ = make<FishBoard>([this] { showHarm(); });
    sea->addChild(board_);
    node("touch_layer")->touch().listen([this](Touch& touch) { touchBoard(touch); });
    onTap("attack_btn", [this] { attack(); });
    node<CheckBox>("crit_btn")->onChange([this](bool on) { switchCritical(on); });
    onTap("give_up_btn", [this] { giveUp(); });
    onTap("detail_btn", [this] { openWindow("beach_detail"); });
    drift("effect_pos_1", "beach_jelly_move", 1);
    drift("effect_pos_2", "beach_bubble_move", 0.7f);
    drift("effect_pos_3", "beach_bubble_move", 0.7f).setFlippedX(true);
    stopMusic(*this);
    after(1, [this] { playMusic(*this, "beach_bgm"); });
  }

  Skeleton& drift(const char* place, const std::string& effect, float scale) {
    Skeleton& drifting =
        node(place)->add(make<Skeleton>("skeletons/ui_effect/beach/" + effect, scale));
    drifting.play("texiao", true);
    return drifting;
  }

  // What the server has settled is shown blow by blow.
  bool mayShowState() const override { return !isStriking_ && !isDraining_ && !hasChest_; }
  void showState() override {
    if (!beach_.isStart() && !beach_.isGameOver()) return leave();
    board_->lay(beach_.matrixID());
    showAttacks();
    showBoss();
  }

  void showAttacks() {
    setTexts({{"left_attack_times", beach_.canAttackTimes()}});
    node("give_up_btn")->setVisible(beach_.isStart() && beach_.canAttackTimes() <= 0);
  }

  void showBoss() {
    const int boss = beach_.bossID();
    duel_->showBoss(boss);
    node("boss_icon")->removeAllChildren();
    setSpriteBorder(*node("boss_icon"), bosses_.getBossIcon(boss), {.quality = 1});
    setTexts({{"boss_name", tables::model->name(bosses_.modelOf(boss))},
              {"boss_progress", format("%'d/%'d", boss, bosses_.getBossCount())}});
    showHarm();
  }

  // -- The board

  void touchBoard(Touch& touch) {
    if (isStriking_) return;
    const auto onBoard = [this](Point world) { return board_->fromWorld(world); };
    if (touch.phase == Touch::Phase::Moved && !hasChest_) {
      board_->drag(onBoard(touch.previous), onBoard(touch.point));
    } else if (touch.phase == Touch::Phase::Began) {
      if (hasChest_) return toast(tr("BEACH_OPEN_CHEST"));
      board_->begin(onBoard(touch.point));
    }
  }

  int damage() const { return board_->shoal().damage(board_->path(), isCritical_); }

  // How much life the path would leave the boss.
  void showHarm() {
    const int hp = beach_.bossHp(), all = bosses_.getBossHp(beach_.bossID()),
              damage = this->damage();
    isDraining_ = false;
    setBarProgress(*node<Gauge>("hp_back"), shareOf(hp, all), false);
    setBarProgress(*node<Gauge>("hp_front"), shareOf(hp - damage, all), false);
    showNumbers(hp, all, damage);
  }
  void showNumbers(int hp, int all, int damage = 0) {
    setTexts({{"hp_txt", format("%'d / %'d", hp, all)},
              {"harm_txt", damage > 0 ? format("- %d", damage) : ""}});
  }

  // -- A critical stroke: paid for when it is sent

  void switchCritical(bool isOn) {
    setCritical(hasChest_ ? isCritical_ : isOn);
    if (hasChest_) return toast(tr("BEACH_OPEN_CHEST"));
    if (!isStriking_) showHarm();
  }
  void setCritical(bool isCritical) {
    isCritical_ = isCritical;
    node<CheckBox>("crit_btn")->setOn(isCritical);
    setTexts({{"crit_cost_num", beach_.critPrice()}});
    setShown({{"crit_cost", isCritical}, {"crit_light", isCritical}});
  }

  // -- A stroke

  void attack() {
    if (isStriking_) return;
    if (hasChest_) return toast(tr("BEACH_OPEN_CHEST"));
    if (beach_.isGameOver()) return toast(tr("BEACH_GAME_OVER"));
    if (board_->path().empty()) return toast(tr("BEACH_NOT_CONNECT"));
    if (beach_.canAttackTimes() > 0) return strike();
    const int price = beach_.attackPrice();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}}, .words = withTomorrow(tr("BEACH_BUY_ATTACK", price))},
          [this] { beach_.buyAttack(ifOk([this] { strike(); })); });
  }

  // Adds that tomorrow brings free attacks.
  std::string withTomorrow(const std::string& question) const {
    if (!beach_.isPlayedTomorrow()) return question;
    return question + "\n" + tr("BEACH_STROKES_TOMORROW", tables::misc->beachFreeAttackNum);
  }

  void strike() {
    if (isCritical_ && !checkFunds({{CRYSTAL_ICON, beach_.critPrice()}}, colorMode())) return;
    isStriking_ = true;
    const int boss = beach_.bossID();
    const ReefDuel::Blow blow{.fish = board_->shoal().kindAt(board_->path().front()),
                              .damage = damage(),
                              .isCritical = isCritical_};
    beach_.attack(board_->path(), isCritical_,
                  ifOk(
                      [this, boss, blow](const Value& reply) {
                        showAttacks();
                        board_->burst([this, boss, blow, awards = BeachActivity::awardsOf(reply)] {
                          letFly(boss, blow, awards);
                        });
                      },
                      [this] { isStriking_ = false; }));
  }

  void letFly(int boss, ReefDuel::Blow blow, const Value& awards) {
    setCritical(false);
    blow.isLast = beach_.bossID() != boss || beach_.isGameOver();
    duel_->strike(blow, [this, boss, blow, awards] {
      isStriking_ = false;
      board_->lay(beach_.matrixID());
      drainBar(bosses_.getBossHp(boss), blow.isLast ? 0 : beach_.bossHp());
      if (!awards.empty()) return dropChest(boss, awards);
      if (blow.isLast) showBoss();
    });
  }

  // From where it stood before the path was drawn: first the bar itself, then the trace of what it
  // has lost.
  void drainBar(int all, int hp) {
    showNumbers(hp, all);
    isDraining_ = true;
    const Ref<Gauge> front = node<Gauge>("hp_front"), back = node<Gauge>("hp_back");
    front->setPercent(back->percent());
    setBarProgress(*front, shareOf(hp, all), 0.2, [this, front, back] {
      const double from = back->percent(), lost = front->percent() - from;
      const BattleConfigTable& config = *tables::battleConfig;
      const auto fill = [back](double percent) { back->setPercent(static_cast<float>(percent)); };
      back->run(sequence(
          count(0.35 + config.hpProgressMoveStep * std::abs(lost), from, from + lost * 0.92, fill),
          count(config.hpProgressBrakeBase * 2.4, from + lost * 0.92, from + lost, fill),
          call([this] { isDraining_ = false; })));
    });
  }

  // The player has what is in it already.
  void dropChest(int boss, const Value& awards) {
    hasChest_ = true;
    duel_->dropChest(
        [this, boss] {
          after(0.4, [this, boss] { toast(tr("BEACH_MAIN_TXT_1", bosses_.getScore(boss))); });
        },
        [this, awards] {
          hasChest_ = false;
          if (beach_.isGameOver()) {
            leave();
          } else {
            showState();
          }
          vyn::openWindow("alert_award", {{"awards", awards}});
        });
  }

  // -- The ways out

  void giveUp() {
    const int started = beach_.startTimes();
    const bool isLast = started >= tables::misc->beachBuyGameLimit;
    confirm(withTomorrow(isLast ? tr("BEACH_GIVE_UP_LAST")
                                : tr("BEACH_GIVE_UP_TIP", beachGamePrice(started))),
            [this] { beach_.giveUpGame(ifOk([] {})); });
  }

  // When the game is over, the next one begins at the door.
  void leave() {
    if (beach_.isOpen() && !beach_.isStart()) vyn::openWindow("beach_enter_wnd");
    close();
  }

  BeachActivity& beach_ = model<BeachActivity>();
  const BeachBossTable& bosses_ = *tables::beachBoss;
  Ref<FishBoard> board_;
  Ref<ReefDuel> duel_;
  bool isCritical_ = false;
  bool isStriking_ = false;  // from the request to the moment when the blow lands
  bool isDraining_ = false;  // the boss's bar, after a blow
  bool hasChest_ = false;    // that waits to be opened
};
WINDOW(BeachMainWindow)

}  // namespace
}  // namespace vyn
