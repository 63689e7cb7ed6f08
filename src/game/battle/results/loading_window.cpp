#include "base/names/constants.h"
#include "base/pictures/effect.h"
#include "engine/core/fence.h"
#include "engine/core/random.h"
#include "game/battle/hud/battle_sound.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/end_traits.h"
#include "game/battle/results/loading_tips.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/scene/hidden_battle.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "battle_loading", whose params are those of a battle. Behind it the fight is played
// unseen and its result is sent; then it starts the replay, and closes with the scene. If that
// fails, it closes and shows the windows again that were hidden for it.
//
//   battle_report    of a fight that the server has played: nothing is fought here
//   reports, stars   the same for the rounds of a match
//   partner_favor    what such a fight has brought
//   returnWindow     opens again after the battle, instead of the mode's
//   gaveUp           is called when the fight can't be shown
class BattleLoadingWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    params_ = params;
    addBlockLayer({.color = {0, 0, 0, 0}, .closes = false});
    onTap("background", [this] { goOn(); }, {.scale = PressScale(), .sound = "none"});
    const int tips = tables::loadingTip->tipNum();
    setTexts({{"text_tip", tips > 0 ? tables::loadingTip->tip(dice().whole(1, tips)) : ""}});
    if (const Ref<SpineEffect> sign =
            createEffect("skeletons/ui_effect/battle_loading/battle_loading")) {
      node("effect_container")->addChild(sign);
      sign->play({}, true);
    }
    playBattleMusic(*this, traits().hasOwnMusic
                               ? tables::battle->sounds(params_["battleID"].toInt())
                               : std::string());
  }

  void didOpen(const Value&) override {
    constexpr double firstFrame = 0.03;
    after(firstFrame, [this] { attempt([this] { begin(); }); });
    after(minSeconds(), [this] { goOn(); });
  }

  void didClose(const Value&) override {
    if (isHandedOver_) return;
    for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
      if (!window->visible() && wereAllHidden_) window->setVisible(true);
    }
  }

 protected:
  // Long enough not to flash by. A tap skips the wait.
  virtual double minSeconds() const { return 1.5; }

 private:
  const EndTraits& traits() const { return endTraitsOf(params_["campaignType"].toInt()); }
  const BattleMode& mode() const { return battleModeOf(params_["campaignType"].toInt()); }

  void attempt(const std::function<void()>& step) {
    if (!fenced("making a fight ready", step)) giveUp();
  }

  void begin() {
    const bool isMatch = params_.has("reports");
    if (isMatch || params_.has("battle_report")) {
      params_.set("favorDegreeUp", raiseFavor(params_["partner_favor"]));
      return showReplay(isMatch ? matchReplayParams(params_["reports"], params_["stars"], params_)
                                : replayParams(params_["battle_report"], params_));
    }
    if (!traits().isFoughtHidden && !mode().hiddenResult) return giveUp();

    const Ref<BattleCreateReport> hidden = make<BattleCreateReport>(params_);
    addChild(hidden);
    listen(event::BATTLE_REPORT_CREATE, *this,
           [this, &fight = hidden->fight()](const Event& event) {
             attempt([&] { onReport(fight, event["response"]); });
           });
    hidden->run();
  }

  void onReport(Fight& fight, const Value& response) {
    fight.rewards.add(response["items"], FightRewards::Before);
    params_.set("responseData", {{"items", fight.rewards.take(FightRewards::Before)}});
    params_.set("favorDegreeUp", fight.rewards.params()["favorDegreeUp"]);
    for (const char* money : {"award_crystal", "award_glory"}) params_.set(money, response[money]);
    const bool isMatch = params_["herosA"].isRecord();
    showReplay(isMatch
                   ? matchReplayParams(Value(fight.roundReports()).add(fight.report()), {}, params_)
                   : replayParams(fight.report(), params_));
  }

  void showReplay(std::optional<BattleParams> replay) {
    if (!replay) return giveUp();
    replay->set("cancleMusic", true);
    WindowManager::get().deleteWindowHistory(name());
    const std::string window =
        params_.has("returnWindow") ? params_["returnWindow"].text() : traits().returnsTo;
    if (window.empty()) {
      WindowManager::get().retainHistory();
    } else {
      setReturnWindow(window, mode().returnStatus ? mode().returnStatus(*replay) : Value::record());
    }
    replay_ = *replay;
    handOver();
  }

  void goOn() {
    wasSeen_ = true;
    handOver();
  }

  void handOver() {
    if (!wasSeen_ || !replay_ || isHandedOver_) return;
    attempt([this] {
      pushBattleScene(replay_);
      isHandedOver_ = true;
    });
  }

  // The player keeps what the server has already granted for the fight.
  void giveUp() {
    toast(tr("BATTLE_CANNOT_SHOW"));
    Value awards = params_["awards"];
    for (const Value& item : params_["responseData"]["items"]) awards.add(item);
    if (!awards.empty()) selfPlayer().showRewards(awards);
    close();
    params_["gaveUp"]();
  }

  Value params_, replay_;
  bool wasSeen_ = false, isHandedOver_ = false;
  const bool wereAllHidden_ =
      std::ranges::none_of(WindowManager::get().windows(), [](const Ref<BaseWindow>& window) {
        return window->visible() && window->name() != "loading";
      });
};
WINDOW(BattleLoadingWindow)

// The window "battle_loading_new": the same for a duel, whose sides are shown first. It also takes
// myName, myGuild and selfRegionName, and enemyName, enemyGuild and enemyRegionName.
class BattleLoadingNewWindow : public BattleLoadingWindow {
 public:
  void willOpen(const Value& params) override {
    BattleLoadingWindow::willOpen(params);
    setTexts({{"my_name", params["myName"].text()},
              {"my_guild", params["myGuild"].text()},
              {"my_region", params["selfRegionName"].text()},
              {"enemy_name", params["enemyName"].text()},
              {"enemy_guild", params["enemyGuild"].text()},
              {"enemy_region", params["enemyRegionName"].text()}});
    showSide("my", params["herosA"], params["petsA"], -1);
    showSide("enemy", params["herosB"][0], params["petsB"], 1);
    node("versus")->setScale(0);
    node("versus")->run(sequence(delay(0.25), ease(Ease::BackOut, scaleTo(0.3, 1))));
  }

 private:
  double minSeconds() const override { return 2.2; }

  void showSide(const std::string& side, const Value& given, const Value& pets, float from) {
    std::vector<Ref<Hero>> heroes;
    for (const Value& hero : given) {
      if (hero.as<Hero>() && heroes.size() < MAX_TEAM_MEMBER_NUM) heroes.push_back(hero.as<Hero>());
    }
    setTeam(*node(side + "_team"), heroes, pets[0].as<Pet>(),
            {.cell = 76, .gap = 8, .showLevel = true});
    Node& card = *node(side + "_side");
    card.setPosition(card.position() + Point{800 * from, 0});
    card.run(ease(Ease::CubicOut, moveBy(0.35, {-800 * from, 0})));
  }
};
WINDOW(BattleLoadingNewWindow)

}  // namespace
}  // namespace vyn
