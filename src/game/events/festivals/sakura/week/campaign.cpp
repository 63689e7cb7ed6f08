#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/centre/event_model.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/rules/battle_table.h"
#include "game/events/festivals/sakura/kitchen/fights.h"
#include "game/events/festivals/sakura/week/campaign_table.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/shops/energy/energy.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"

// A Fight under the Blossoms: a new one each day, with a few tries.
namespace vyn {
namespace {

constexpr const char* window = "sakura_security";
constexpr int oneMore = 1;

class BlossomFights : public EventModel {
 public:
  BlossomFights() : EventModel(Activities::SakuraCampaign) {}
  int day() const { return static_cast<int>(activityList().today(activity)); }
  int64_t left() const { return boughtBlossomFights.left(details(), freeBlossomFights(details())); }
  // The server knows for which day it counts.
  void fightResult(const Value& result, Done done) {
    ask(mid::SAKURA_FIGHT_RESULT, result)
        .accept(battleConst::errorIdFightExist)
        .onOk([this](const Value&) { activityList().reloadQuietly(activity); })
        .then(std::move(done));
  }
};
MODEL(BlossomFights)

// Each further fight of a day costs more than the one before. A bought fight is kept until it is
// used.
AwardSteps furtherFights(const ActivityFacts& facts) {
  const std::vector<int>& prices = tables::misc->sakuraSecurityPrice;
  const auto bought = facts["tries_bought"].integer();
  const int price = nth(prices, std::min<int64_t>(bought + 1, std::ssize(prices)));
  return {{.id = oneMore,
           .shop = window,
           .text = tr("BLOSSOM_FIGHT_MORE"),
           .cost = {{CRYSTAL_ICON, price}},
           .isDeposit = true,
           .limit = tables::misc->sakuraSecurityBuyLimit,
           .isDaily = true,
           .counter = "tries_bought",
           .afterwards = [price](Value& details) { boughtBlossomFights.add(details, 1, price); }}};
}

const Registered<Activity> underTheBlossoms{
    {.id = Activities::SakuraCampaign,
     .counts = {{"day_count", deed::daysPassed}},
     .steps = furtherFights,
     .entries = {{.text = "BLOSSOM_FIGHT_GO", .feature = window}},
     .status = [](const Value&) {
       return tr("BLOSSOM_FIGHT_LEFT", model<BlossomFights>().left());
     }}};

// "sakura_security": who waits today, and what a win brings
class SakuraSecurityWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(fights_);
    onTap("fight", [this] { fight(); });
    onTap("more", [this] {
      for (const AwardStep& step : stepsOf(fights_.activity, window)) {
        if (step.state() == AwardStep::Taken) return toast(tr("BLOSSOM_FIGHT_ENOUGH"));
        claimStep(fights_.activity, step, {});
      }
    });
  }
  // Tomorrow somebody else waits.
  Value subject() const override { return stages_.campaignId(lev(), fights_.day()); }

  void showState() override {
    const int day = fights_.day(), battle = stages_.fightId(lev(), day);
    const std::vector<int> enemies = tables::battle->fight1(battle);
    setTexts({{"name", tables::battle->name(battle)},
              {"left", tr("BLOSSOM_FIGHT_LEFT", fights_.left())},
              {"energy", stages_.energyCost(lev(), day)}});
    showStageModel(*node("boss"), "", enemies.empty() ? 0 : enemies.back(), 1.7f);
    showRewards(*node("awards"),
                rewardsOf(stages_.items(lev(), day), stages_.itemNums(lev(), day)));
    button("fight")->setEnabled(fights_.left() > 0);
    setShown({{"more", fights_.left() < 1}});
  }

  static int lev() { return selfPlayer().lev; }

  void fight() {
    const int day = fights_.day();
    if (selfPlayer().getEnergy() < stages_.energyCost(lev(), day)) {
      return offerEnergy(*this, colorMode(), EnergyCap::Skip);
    }
    chooseTeam(CampaignType::SAKURA_CAMPAIGN, stages_.campaignId(lev(), day),
               stages_.fightId(lev(), day));
  }

  BlossomFights& fights_ = model<BlossomFights>();
  const ActivitySakuraCampaignTable& stages_ = *tables::activitySakuraCampaign;
};
WINDOW(SakuraSecurityWindow)

const Registered<BattleMode> fightsUnderBlossoms{makeBattleMode(
    {.types = {CampaignType::SAKURA_CAMPAIGN},
     .send = [](const Value& told,
                Done done) { model<BlossomFights>().fightResult(told, std::move(done)); },
     .finishDelay = 1})};

const Registered<ReopenAfterBattle> backUnderTheBlossoms{{.names = {window}}};

}  // namespace
}  // namespace vyn
