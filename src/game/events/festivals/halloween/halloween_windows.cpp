#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/events/festivals/halloween/element_counter.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// All the elements that the academy brews in the Pumpkin Cauldron are counted together. When they
// have reached the target, everybody who has brewed enough gets one more gift.
namespace vyn {
namespace {

constexpr const char* together = "halloween_award";

AwardSteps giftForAll(const ActivityFacts& facts) {
  constexpr int award = 301;  // comes after the ids of the cauldron's own steps
  const MiscTable& misc = *tables::misc;
  return {{.id = award,
           .shop = together,
           .text = tr("ACTIVITY_1076_TEXT_2"),
           .gifts = {misc.activityFusionServerGift},
           .progress = facts["region_element"],
           .target = misc.activityFusionServerTarget,
           .isOpen = facts["element_num"].integer() >= misc.activityFusionTargetRequire,
           .counter = "is_server_award"}};
}

const Registered<Activity> elementsOfAll{
    {.id = Activities::FUSION,
     .steps = giftForAll,
     .entries = {{.text = "ACTIVITY_FUSION_TOGETHER", .feature = together}}}};

// "halloween_award": how much has been brewed together, the gift for that, and who brews most.
class HalloweenAwardWindow : public BaseWindow {
  enum Page { Award, Rank };

  void willOpen(const Value&) override {
    const MiscTable& misc = *tables::misc;
    follow(activityList());
    setTexts(
        {{"text_collect_num", misc.activityFusionServerTarget},
         {"text_award_tips", tr("ACTIVITY_FUSION_AWARD_TIPS", misc.activityFusionTargetRequire)}});
    onTap("img_punpkin_2", [] { toast(tr("ACTIVITY_FUSION_AWARD_TIPS_2")); });
    onTap("btn_get", [] { claimStep(Activities::FUSION, gift(), {}); });
    tabs("pages")->setTabs({tr("ACTIVITY_1076_TEXT_2"), tr("ACTIVITY_1076_TEXT_3")},
                           [this](size_t page) { show(page); });
    tabs("pages")->setGuard([this](size_t page) { return tabs("pages")->chosen() != page; });
    tabs("pages")->choose(Award);
    counter_ = Ref<ElementCounter>(&node("progress_container")->add(make<ElementCounter>()));
    showRewards(*node("gifts"), gift().rewards());
  }

  void loadState(Done loaded) override {
    activityList().loadSingleActivity(Activities::FUSION,
                                      {*this, [this, loaded](int code, const Value& reply) {
                                         counter_->show(brewed());
                                         if (tabs("pages")->chosen() == Rank) loadRanks();
                                         pollLater();
                                         loaded(code, reply);
                                       }});
  }

  void showState() override {
    if (!activityList().isActivityOpen(Activities::FUSION)) return close();
    const AwardStep step = gift();
    const double target = std::max<double>(static_cast<double>(step.target), 1);
    fillBar(*picture("loading_bar"), 318,
            std::clamp(static_cast<float>(static_cast<double>(brewed()) / target), 0.f, 1.f));
    button("btn_get")->setEnabled(step.state() == AwardStep::Ready);
    setTexts({{"btn_get", tr(step.state() == AwardStep::Taken ? "CLAIM_DONE" : "OBTAIN")}});
  }

  static int64_t brewed() {
    return activityList().details(Activities::FUSION)["region_element"].integer();
  }
  static AwardStep gift() {
    const AwardSteps steps = stepsOf(Activities::FUSION, together);
    return steps.empty() ? AwardStep() : steps[0];
  }

  // Others go on brewing. If the server doesn't reply, the counter stays as it is.
  void pollLater() {
    constexpr double pause = 3;
    polling_ = after(pause, [this] {
      const auto showCount = [this] { counter_->rollTo(brewed(), [this] { pollLater(); }); };
      activityList().reloadQuietly(Activities::FUSION, ifOk(showCount));
    });
  }

  void show(size_t page) {
    setShown({{"award_container", page == Award}, {"rank_container", page == Rank}});
    if (page == Rank) loadRanks();
  }

  void loadRanks() {
    Ask(*this, mid::GET_HALLOWEEN_AWARD_RANK, Value::record())
        .then(ifOk([this](const Value& reply) {
          showRanking(*this, {.players = reply["infos"],
                              .score = "element_num",
                              .scoreTitle = tr("ACTIVITY_FUSION_ELEMENT_NUM"),
                              .own = reply["own"]});
        }));
  }

  Ref<ElementCounter> counter_;
  Timer polling_;
};
WINDOW(HalloweenAwardWindow)

}  // namespace
}  // namespace vyn
