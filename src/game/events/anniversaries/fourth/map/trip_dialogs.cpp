#include "base/tables/misc.h"
#include "game/activities/maps/stage_panel.h"
#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/anniversaries/fourth/map/trip.h"
#include "game/modes/common/dialogue_window.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

// What opens over the map of the balloon trip.
namespace vyn {
namespace {

int miscItem(const char* key) { return tables::misc->getValue(key).toInt(); }

// The map tells its own stories, and there are no heroes for hire.
class FourthAnniversaryMapDetail : public StagePanelWindow {
 public:
  FourthAnniversaryMapDetail()
      : StagePanelWindow({.stages = *tables::activityAnni4thCampaignTable,
                          .campaignType = CampaignType::FOURTH_ANNI_MAP,
                          .teamType = SelectTeamType::FOURTH_ANNI_MAP,
                          .sweepItem = miscItem("activity_anni4_campaign_sweep_item"),
                          .sweepText = "FOURTH_ANNI_MAP_SWEEP_ITEM",
                          .allowsRentedHeroes = false,
                          .tellsStories = false}) {}
};
WINDOW(FourthAnniversaryMapDetail)

// Some options choose the way of the trip. The callback gets it.
class FourthAnniversaryMapStoryWindow : public DialogueWindow {
 public:
  FourthAnniversaryMapStoryWindow() : DialogueWindow(*tables::activityAnni4thCampaignStoryTable) {}

 private:
  void willOpen(const Value& params) override {
    DialogueWindow::willOpen(params);
    follow(event_);
  }

  void choose(int option) override {
    const int branch = branchOf(option);
    if (branch == 0) return play(option);
    event_.mapChooseStory(Trip::headOf(branch), always([this] { showStateSoon(); }));
  }

  // At the fork the story follows the state of the trip: the reply to the choice may be lost, and
  // the games may close before the player chooses.
  void showState() override {
    if (playedLines().empty()) return;
    const int chosen = Trip(event_.details()["act_campaign"]).branch();
    for (int option : table_.turnID(playedLines().back())) {
      if (branchOf(option) == 0) continue;
      if (chosen == 0 && event_.stage() != 1) return play(end);
      if (chosen != branchOf(option)) continue;
      branch_ = chosen;
      return play(option);
    }
  }

  int branchOf(int option) const {
    const int type = table_.typeID(option);
    return type == table_.ChoosesFirst ? 1 : type == table_.ChoosesSecond ? 2 : 0;
  }

  Value result() const override { return branch_; }

  static constexpr int end = -1;  // as the last line's next one
  const ActivityAnni4thCampaignStoryTable& table_ = *tables::activityAnni4thCampaignStoryTable;
  FourthAnniversary& event_ = model<FourthAnniversary>();
  Value branch_;
};
WINDOW(FourthAnniversaryMapStoryWindow)

// What the stars will bring {canAward}.
class FourthAnniversaryMapBonusWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const ActivityAnni4thCampaignStarsTable& table = *tables::activityAnni4thCampaignStarsTable;
    const int award = params["canAward"].toInt();
    addBlockLayer({.color = {0, 0, 0, 0}});
    playSound("ui_tips");
    setTexts({{"reach_txt", tr("STAR_BONUS_DES_1")}, {"need", table.starNum(award)}});
    showRewards(*node("rewards"), rewardsOfGift(table.giftId(award)));
  }
};
WINDOW(FourthAnniversaryMapBonusWindow)

// Asks whether to restart the trip. The `callback` gets the answer, and is called only once.
class FourthAnniversaryMapRestartWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    addBlockLayerWithNoTouchEvent({0, 0, 0, 0});
    showRewards(*node("icon"), {Reward{ticket_}});
    const auto begin = [this, callback = params["callback"]] {
      if (itemCount(ticket_) <= 0) return toast(tr("FOURTH_ANNI_MAP_REST_NOT_ENOUGH"));
      playButtonSound();
      answer(callback, true);
    };
    onTap("btn_sure", begin, {.sound = "none"});
    onTap("btn_cancel", [this, callback = params["callback"]] { answer(callback, false); });
  }

  void showState() override {
    setTexts({{"txt_num", tr("FOURTH_ANNI_MAP_REST_NUM", itemCount(ticket_))}});
  }

  void answer(const Value& callback, bool isSure) {
    close([callback, isSure] { callback(isSure); });
  }

  const int ticket_ = miscItem("activity_anni4_campaign_reset_item");
};
WINDOW(FourthAnniversaryMapRestartWindow)

}  // namespace
}  // namespace vyn
