#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/text/localizer.h"
#include "engine/core/random.h"
#include "engine/widgets/gauge.h"
#include "game/events/common/pausing_timestep.h"
#include "game/events/minigames/fish/fishing/equip_picker.h"
#include "game/events/minigames/fish/fishing/fishing.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "activity_fishing_main": an angler at the end of a pier. The player casts, waits for
// the bite, and pulls while the float is under water.
class ActivityFishingMainWindow : public BaseWindow {
  enum State { NORMAL, PREPARE, SLIGHTLY_ROCK, STRONGLY_ROCK, END };
  static const inline std::vector<const FishingGear*> gears = {
      &FishingGear::rod, &FishingGear::hook, &FishingGear::bait};

  void willOpen(const Value&) override {
    follow(fishing_);
    angler_ = createEffect("skeletons/ui_effect/activity_fishing/tamsel");
    if (angler_) node("pos_hero")->addChild(angler_);
    play("idle", true);
    setPlayerAvatar(*node("player_avatar"),
                    {.avatarId = static_cast<int>(selfPlayer().getMyCurrentAvatarID()),
                     .avatarFrameId = static_cast<int>(selfPlayer().avatarFrame),
                     .isNew = true});
    const int coin = tables::fishMisc->fishingCoin;
    node("money")->addChild(make<EcoDisplaySidebar>(std::vector<EcoSlot>{{coin}}, colorMode()));

    onTap("return_btn", [this] { leave(); }, {.sound = "ui_close_window"});
    onTap("btn_rule", [] {
      vyn::openWindow("new_text_rule", {{"rule", "ACTIVITY_FISHING_RULE_TEXT"},
                                        {"title_name", "ACTIVITY_FISHING_RULE_TITLE"}});
    });
    whenIdle("btn_book", [this] { openBook(); });
    whenIdle("btn_shop", [this] { openWindow("activity_fishing_shop"); });
    for (const FishingGear* gear : gears) {
      whenIdle(gear->button, [this, gear] { openPicker(*gear); });
    }
    for (const char* name : {"btn_start_1", "btn_start_2"}) onTap(name, [this] { startGame(); });
    for (const char* name : {"btn_end_1", "btn_end_2"}) onTap(name, [this] { pull(); });
    enter(NORMAL);
    fishing_.line.endInterrupted();
  }

  void showState() override {
    const FishingLevel level = fishing_.level();
    const bool isLast = level.need == 0;
    setTexts({{"txt_lv", levelText(level.lev, "LV.")},
              {"txt_exp",
               isLast ? tr("ACTIVITY_FISHING_TEXT_7") : format("%'d/%'d", level.exp, level.need)}});
    node<Gauge>("bar")->setPercent(
        isLast ? 100 : 100 * static_cast<float>(level.exp) / static_cast<float>(level.need));
    showRedPoint(*node("btn_book"), isBookDue(fishing_.details()));
    for (const FishingGear* gear : gears)
      showGear(*node(gear->button), *gear, fishing_.chosen(*gear));
  }

  // The bait is already paid for, so a cast may be finished after the event ends.
  bool outlastsEvents() const override { return state_ != NORMAL; }

  void whenIdle(std::string_view name, std::function<void()> action) {
    onTap(name, [this, action = std::move(action)] {
      if (state_ == NORMAL) action();
    });
  }

  void enter(State state) {
    state_ = state;
    const bool isIdle = state == NORMAL;
    setShown({{"btn_start_1", isIdle},
              {"btn_start_2", isIdle},
              {"btn_end_1", !isIdle},
              {"btn_end_2", !isIdle}});
    for (const char* name : {"btn_book", "btn_shop"}) button(name)->setEnabled(isIdle);
    for (const char* name : {"btn_end_1", "btn_end_2"}) {
      button(name)->setEnabled(state == SLIGHTLY_ROCK || state == STRONGLY_ROCK);
    }
    setTexts({{"txt_tips", tr(state == STRONGLY_ROCK ? "ACTIVITY_FISHING_TEXT_38"
                                                     : "ACTIVITY_FISHING_TEXT_2")}});
  }

  void play(std::string_view animation, bool loop, std::function<void()> ended = {}) {
    if (angler_) return angler_->play(std::move(ended), loop, {}, animation);
    if (ended) after(0.5, std::move(ended));
  }

  // -- A cast. Each step begins only if the player hasn't pulled before.

  void startGame() {
    if (state_ != NORMAL) return;
    fishing_.line.next(always([this] { payBait(); }), always([this] { cast(); }));
  }

  void payBait() {
    if (fishing_.phase() != EventModel::Phase::Playing) return toast(tr("REEF_CLOSING"));
    if (fishing_.owned(FishingGear::bait, fishing_.chosen(FishingGear::bait)) == 0) {
      return toast(tr("ACTIVITY_FISHING_TEXT_6"));
    }
    enter(PREPARE);
    fishing_.start(ifOk([this] { cast(); }, [this] { enter(NORMAL); }));
  }

  void cast() {
    enter(PREPARE);
    fishing_.line.keep(false);
    playSound("reef_cast");
    play("start", false, [this] {
      play("wait", true);
      after(dice().whole(5, 20) / 10.0, [this] {
        enter(SLIGHTLY_ROCK);
        nibble(dice().whole(1, 3));
      });
    });
  }

  void nibble(int left) {
    if (state_ != SLIGHTLY_ROCK) return;
    if (left > 0) return play("reaction1", false, [this, left] { nibble(left - 1); });
    enter(STRONGLY_ROCK);
    playSound("reef_bite");
    play("reaction2", false, [this, here = AwayDetector()] {
      if (state_ != STRONGLY_ROCK) return;
      // A player who is away or reading the rules can't pull.
      const bool isCovered = WindowManager::get().windows().back().get() != this;
      if (!here.wasAway() && !isCovered) return endGame(false);
      enter(SLIGHTLY_ROCK);
      nibble(2);
    });
  }

  void pull() {
    if (state_ == STRONGLY_ROCK) return endGame(true);
    if (state_ == SLIGHTLY_ROCK) endGame(false);
  }

  void endGame(bool isLanded) {
    enter(END);
    fishing_.line.keep(isLanded);
    playSound("reef_reel");
    play(isLanded ? "success" : "fail", false, [this, isLanded] {
      play("idle", true);
      const auto show = [this, isLanded](const Value& reply) {
        if (isLanded) {
          openWindow("activity_fishing_success", reply);
        } else {
          openWindow("activity_fishing_failure");
        }
        enter(NORMAL);
      };
      fishing_.end(isLanded, ifOk(show, [this] { enter(NORMAL); }));
    });
  }

  // -- Beside it

  void openPicker(const FishingGear& gear) {
    const Ref<Node> button = node(gear.button);
    add(make<ChangeEquipWnd>(gear), 5).setPosition(fromWorld(button->toWorld(middleOf(*button))));
  }

  void openBook() {
    fishing_.loadBook(ifOk([this](const Value& reply) {
      Value params = reply;
      openWindow("activity_fishing_book", params.set("type_", 1));
    }));
  }

  void leave() {
    if (state_ == NORMAL) return close();
    confirm(tr("ACTIVITY_FISHING_TEXT_5"), [this] {
      closeWindows({"activity_fishing_success", "activity_fishing_failure"});
      close();
    });
  }

  Fishing& fishing_ = model<Fishing>();
  State state_ = NORMAL;
  Ref<SpineEffect> angler_;
};
WINDOW(ActivityFishingMainWindow)

}  // namespace
}  // namespace vyn
