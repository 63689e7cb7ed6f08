#include "base/names/window_names.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "game/battle/rules/battle_table.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/common/ladder_window.h"
#include "game/modes/pet_tower/pet_campaign.h"
#include "game/modes/pet_tower/pet_campaign_table.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/PetCampaignFloorType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// "pet_campaign": the floors of the tower's type that the model is in. It opens at `now_floor`,
// else at the next one to fight.
class PetCampaignWindow : public LadderWindow {
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.title = tr("TOWER_TITLE")});
    showTower(params["now_floor"].toInt(tower_.now_floor));
    serverTime().every(1, *this, [this] {
      if (isSweeping()) refreshPanel();
      showNews();
    });
  }

  // Shows a climb that has gone on or was restarted from where it stands.
  void showState() override {
    if (climb_ == climb()) return refreshLadder();
    showClimb();
  }
  void showClimb() { showTower(tower_.now_floor); }
  // The tower stands on the ground. A low one shows its top.
  void showTower(int floor) {
    constexpr float barBottom = 648;
    climb_ = climb();
    showLadder(floor);
    showNews();
    CellList& storeys = *list("rungs");
    const float height = std::min(storeys.length(), barBottom);
    storeys.setContentSize({storeys.contentSize().width, height});
    node("top")->setPosition(node("top")->position().x, height);
    node("top")->setVisible(height < barBottom);
  }
  // A sweep of the normal floors ends while the super floors are shown.
  void showNews() { showRedPoint(*node("more"), tower_.isSuper() && tower_.has_red); }
  std::pair<int, int> climb() const { return {tower_.state, tower_.now_floor}; }

  void didOpen(const Value&) override { showAwards(tower_.takeAwards()); }

  void showAwards(const Value& awards) {
    if (!awards.empty()) openWindow("alert_award", {{"awards", awards}});
  }
  Done changed() {
    return ifOk([this](const Value& reply) {
      showClimb();
      showAwards(reply["awards"]);
    });
  }

  bool isSweeping() const { return !tower_.isSuper() && tower_.sweepEnd(); }
  // A super floor can be fought again; of the normal ones only the next can.
  int nextFloor() const { return tower_.isSuper() ? tower_.max_floor : tower_.real_now_floor; }
  std::string nameOf(int floor) const {
    return tr(tower_.isSuper() ? "TOWER_SUPER_FLOOR" : "TOWER_FLOOR", floor);
  }

  std::vector<Rung> rungs() const override {
    std::vector<Rung> all;
    for (int floor = floors_.getMaxLimitFloor(tower_.state); floor > 0; --floor) {
      all.push_back(sequentialRung(floor, nameOf(floor), floor, nextFloor()));
    }
    return all;
  }

  Panel panelOf(int floor) override {
    const int type = tower_.state;
    Panel panel{nameOf(floor), tr(tower_.isSuper() ? "TOWER_SUPER_DESC" : "TOWER_DESC"),
                nth(floors_.getMonster(type, floor), 1),
                nth(tables::battle->maps(floors_.getFightId(type, floor)), 1),
                floors_.rewards(type, floor, selfPlayer().vip, floor >= tower_.max_floor)};
    const bool canFight =
        tower_.isSuper() ? floor <= nextFloor() : floor == nextFloor() && !isSweeping();
    panel.choices = {{"fight", tr("MAP_FIGHT"), [this, floor] { fight(floor); }, canFight},
                     {"more", tr(tower_.isSuper() ? "TOWER_TO_NORMAL" : "TOWER_TO_SUPER"),
                      [this] { changeType(); }}};
    if (tower_.isSuper()) {
      addSuperChoices(panel, floor);
    } else {
      addNormalChoices(panel);
    }
    return panel;
  }

  void fight(int floor) {
    openWindow(WindowName::SelectTeamWnd,
               {{"type", SelectTeamType::PET_CAMPAIGN},
                {"campaignType", CampaignType::PET},
                {"campaignID", floors_.getCampaignId(tower_.state, floor)},
                {"battleID", floors_.getFightId(tower_.state, floor)},
                {"petFloor", floor},
                {"petFloorType", tower_.state}});
  }

  void changeType() {
    if (!tower_.openSuper) return toast(tr("TOWER_SUPER_LOCKED"));
    const int other = tower_.isSuper() ? PetCampaignFloorType::NORMAL : PetCampaignFloorType::SUPER;
    tower_.saveSuperFloor({{"state", other}, {"floor", tower_.super["now_floor"].toInt()}},
                          changed());
  }

  // -- The normal floors

  int64_t secondsLeft() const {
    return std::max<int64_t>(tower_.sweepEnd().value_or(0) - serverTime().getServerTime(), 0);
  }

  void addNormalChoices(Panel& panel) {
    if (isSweeping()) {
      const int64_t left = secondsLeft();
      panel.fact = {"images/battle/clock.png", tr(left > 0 ? "TOWER_SWEEPING" : "TOWER_SWEPT"),
                    format("%d:%02d", left / 60, left % 60)};
      panel.choices.push_back({"sweep", tr(left > 0 ? "TOWER_HURRY" : "TOWER_COLLECT"),
                               [this] { collect(); }, true, floors_.speedUpCost(left)});
      return;
    }
    const int restarts = std::max(floors_.restartsADay - tower_.challenge_times, 0);
    panel.fact = {"images/icon/function/peak.png", tr("TOWER_BEST"), tower_.max_floor - 1};
    panel.choices.push_back(
        {"sweep", tr("LADDER_SWEEP"), [this] { tower_.beginSweep(changed()); },
         tower_.real_now_floor < tower_.max_floor && tower_.can_sweep_times > 0});
    panel.choices.push_back({"buy", tr("TOWER_RESTART", restarts), [this] { restart(); },
                             restarts > 0 && tower_.real_now_floor > 1});
  }

  // At the top nothing is lost, so nothing is asked.
  void restart() {
    const auto begin = [this] { tower_.restart(changed()); };
    if (tower_.real_now_floor >= tower_.max_floor) return begin();
    confirm(tr("TOWER_RESTART_QUESTION"), begin);
  }

  void collect() {
    const int64_t price = floors_.speedUpCost(secondsLeft());
    auto finish = [this, price] { tower_.finishSweep(changed(), {{"price", price}}); };
    if (price == 0) return finish();
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("TOWER_HURRY_QUESTION", price)},
          finish);
  }

  // -- The super floors

  void addSuperChoices(Panel& panel, int floor) {
    const Value& left = tower_.superSweepInfo["left_times"];
    const int64_t passes = itemCount(tables::misc->skyCitySuperPaper);
    if (!left.isNothing()) panel.fact = {triesIcon, tr("TOWER_SWEEPS"), left.toInt()};
    auto sweep = [this, floor] {
      tower_.sweepSuper({{"floor", floor}}, ifOk([this](const Value& reply) {
                          refreshPanel();
                          showAwards(reply["awards"]);
                        }));
    };
    panel.choices.push_back({"sweep", tr("LADDER_SWEEP"), sweep,
                             floor < nextFloor() && left.toInt(1) > 0 && passes > 0, 1,
                             tables::item->icon(tables::misc->skyCitySuperPaper), passes});
    panel.choices.push_back({"buy", tr("TOWER_BUY"), [this] { buySweep(); }, true, priceOfSweep()});
  }

  int priceOfSweep() const {
    return tables::refreshCost->skycityHardCost(tower_.superBuyInfo["times"].toInt() + 1);
  }

  void buySweep() {
    const int price = priceOfSweep();
    if (price <= 0) return toast(tr("LADDER_SOLD_OUT"));
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("TOWER_BUY_QUESTION", price)},
          [this] { tower_.buySuper({}, ifOk([this] { refreshPanel(); })); });
  }

  const PetCampaignTable& floors_ = *tables::petCampaign;
  PetCampaign& tower_ = model<PetCampaign>();
  std::pair<int, int> climb_;  // what the ladder was last shown for
};
WINDOW(PetCampaignWindow)

void loadTower(Done done) { model<PetCampaign>().getCampaignInfo(done); }

// A way to an item names its stage as `campaignID`.
void openTower(const Value& params, const Value&) {
  PetCampaign& tower = model<PetCampaign>();
  tower.setStateBaseOnCampaignID(params["campaignID"].toInt());
  openWindow("pet_campaign", {{"now_floor", tower.openSuper ? params["now_floor"] : Value()}});
}

void returnToTower(const SuspendedWindow&, const Value&) {
  PetCampaign& tower = model<PetCampaign>();
  Value params = Value::record();
  if (tower.isSuper()) {
    tower.last_now_floor = tower.superFloor.value_or(0);
    const int top = tables::petCampaign->getMaxLimitFloor(tower.state);
    params.set("now_floor", std::min(tower.last_now_floor + 1, top));
  } else if (std::exchange(tower.last_now_floor, tower.now_floor) != tower.now_floor) {
    params.set("now_floor", tower.now_floor);
  }
  openWindow("sub_dev");
  openWindow("pet_campaign", params);
}

const Registered<Feature> towerFeature{
    {.name = "pet_campaign", .function = FunctionID::ID_PET, .load = loadTower, .open = openTower}};
const Registered<ReopenAfterBattle> towerRestore{
    {.names = {"pet_campaign"}, .order = 13, .load = loadTower, .open = returnToTower}};
const Registered<HomeButton> towerButton{{.id = "pet_campaign",
                                          .place = "wonders",
                                          .order = 70,
                                          .text = "TOWER_TITLE",
                                          .picture = "images/icon/hero_get_way/7.png",
                                          .function = FunctionID::ID_PET,
                                          .hasNews = [] { return model<PetCampaign>().has_red; }}};

}  // namespace
}  // namespace vyn
