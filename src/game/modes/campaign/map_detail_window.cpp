#include "base/tables/item.h"
#include "base/tables/vip.h"
#include "base/widgets/price_button.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/team/rent_heroes.h"
#include "game/modes/campaign/stage_guide.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/trials/trial_tables.h"
#include "game/shops/energy/energy.h"
#include "game/state/backpack/item_count.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "game/ui/window.h"
#include "names/SelectTeamType.h"
#include "names/SweepType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The panel of a stage {campaignID}: who waits there, what they drop, and the ways to win it. With
// itemComposeID it shows how many of that item the player has. The levels of trials have it too.
class MapDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    stage_ = params["campaignID"].toInt();
    wanted_ = params["itemComposeID"].toInt();
    const std::vector<int>& monsters = stages_.monsterDisplay(stage_);
    setTexts({{"title", stages_.campaignName(stage_)},
              {"txt_desc", stages_.campaignDesc(stage_)},
              {"txt_energy", stages_.energyCost(stage_)}});
    showStageModel(*node("model_container"), stages_.smallBg(stage_),
                   monsters.empty() ? 0 : monsters.back(), 1.3f);
    showEnemies(*node("panel_enemy"),
                {monsters, stages_.monsterLevel(stage_), stages_.monsterQuality(stage_),
                 stages_.monsterStar(stage_)});
    showDrops();

    onTap("start", [this] { start(); });
    onTap("once_button", [this] { sweep(1); });
    onTap("multi_button", [this] { sweep(availableSweeps()); });
    onTap("reset_button", [this] { offerReset(); });
    listen(event::MAP_DETAIL_UPDATE, *this, [this](const Event&) { showState(); });
    follow(selfPlayer());  // whose energy limits the sweeps
  }

  void didOpen(const Value&) override { playGuide(); }
  void playGuide() override { stageGuide::playOnPanel(*node("start")); }

  void showDrops() {
    const bool isFirst = world_.starOf(stage_) == 0 && !stages_.firstDisplay(stage_).empty();
    std::vector<Reward> drops;
    for (int i = 0;
         int item : isFirst ? stages_.firstDisplay(stage_) : stages_.itemDisplay(stage_)) {
      drops.push_back({item, isFirst ? nth(stages_.firstNumber(stage_), ++i) : 0});
    }
    drops.push_back({MANA_ICON, stages_.gainMana(stage_)});
    setTexts({{"txt_equip", tr(isFirst ? "MAP_FIRST_DROP" : "NEW_MAP_GET_TXT")}});
    showRewards(*node("panel_equip"), drops, {.gap = 12, .align = 0});
  }

  void showState() override {
    const int stars = world_.starOf(stage_), gift = stages_.starGift(stage_);
    showStars(*this, stars);
    setTexts({{"sweep_item_num", tr("MAP_SWEEP_ITEM", num2ThousandsStr(itemCount(sweepItem)))},
              {"multi_button", tr("MAP_SWEEP_TIMES", availableSweeps())},
              {"star_gift", format("+%d", gift)},
              {"left_times",
               tr("MAP_TRIES", triesLeft(), trial() ? trial()->maxTimes : eliteTriesPerDay)},
              {"wanted", tr("MAP_WANTED", tables::item->name(wanted_), itemCount(wanted_))}});
    node<PriceButton>("once_button")->setPrice(stages_.energyCost(stage_));
    node<PriceButton>("multi_button")->setPrice(stages_.energyCost(stage_) * availableSweeps());
    setShown({{"panel_sweep", stars >= 3},
              {"three_stars", stars < 3},
              {"star_gift", gift > 0},
              {"multi_button", availableSweeps() > 1},
              {"left_times", isLimited()},
              {"reset_button", isElite() && !hasTries()},
              {"wanted", wanted_ != 0}});
  }

  bool isElite() const { return stages_.campaignType(stage_) == CampaignTable::ELITE_STAGE; }
  std::optional<TrialInfo> trial() const { return trialInfoOfStage(stage_); }
  bool isLimited() const { return isElite() || trial(); }
  int triesLeft() const { return trial() ? trial()->leftTimes : world_.triesLeft(stage_); }
  bool hasTries() const { return !isLimited() || triesLeft() > 0; }

  // As many as the player can have now.
  int availableSweeps() const {
    const int64_t energy = selfPlayer().getEnergy() / std::max(stages_.energyCost(stage_), 1);
    const int64_t allowed = isLimited() ? triesLeft() : maxSweeps;
    return static_cast<int>(std::min({allowed, energy, itemCount(sweepItem)}));
  }

  // Where something is missing, it offers the way to it.
  bool checkCanEnter() {
    if (world_.starOf(stage_) == 0 && selfPlayer().lev < stages_.openLv(stage_)) {
      toast(tr("FUNCTION_OPEN_TIP_LEVEL", stages_.openLv(stage_)));
    } else if (!hasTries()) {
      if (isElite()) {
        offerReset();
      } else {
        toast(tr("TRIAL_NO_TIMES_LEFT"));
      }
    } else if (selfPlayer().getEnergy() < stages_.energyCost(stage_)) {
      offerEnergy(*this);
    } else {
      return true;
    }
    return false;
  }

  void start() {
    if (!checkCanEnter()) return;
    const int story = nth(tables::battle->specialBefore(stages_.fightID(stage_)), 1);
    if (story <= 0 || model<WorldMap>().starOf(stage_) > 0) return selectTeam({});
    // Before its first fight, a story may offer a guest.
    const Ref<BaseWindow> told =
        vyn::openWindow("battle_special_story", {{"story_id", story},
                                                 {"story_state", 1},
                                                 {"campaign_id", stage_},
                                                 {"campaign_type", stages_.fightType(stage_)}});
    told->events().listen(event::STORY_COMPLETE, *this, [this](const Event& event) {
      after(0, [this, guest = event.params()["assistID"]] { selectTeam(guest); });
    });
  }

  void selectTeam(const Value& assistID) {
    stageGuide::onTeamSelectionOpened();
    selectTeamWithRent(*this,
                       {{"type", SelectTeamType::CAMPAIGN},
                        {"campaignID", stage_},
                        {"campaignType", stages_.fightType(stage_)},
                        {"assistID", assistID}},
                       [this] { close(); });
  }

  void sweep(int times) {
    if (itemCount(sweepItem) < 1) return toast(tr("MAP_NO_SWEEP_ITEM"));
    if (!checkCanEnter()) return;
    openWindow("sweep_window", {{"sweep_num", times},
                                {"campaign_id", stage_},
                                {"campaign_type", stages_.fightType(stage_)},
                                {"sweep_type", SweepType::ITEM_SWEEP}});
  }

  void offerReset() {
    const int resets = lookUp(world_.worldMaps, stage_).resetCount;
    if (resets >= tables::vip->resetFuben(selfPlayer().vip)) {
      return tellSoldOut(tr("MAP_RESET_SOLD_OUT"));
    }
    const int price = eliteResetCost(resets);
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("MAP_RESET_QUESTION", price)},
          [this] { world_.resetTries(stage_, ifOk([this] { showState(); })); });
  }

  const CampaignTable& stages_ = *tables::campaign;
  WorldMap& world_ = model<WorldMap>();
  int stage_ = 0, wanted_ = 0;
};
WINDOW(MapDetailWindow)

}  // namespace
}  // namespace vyn
