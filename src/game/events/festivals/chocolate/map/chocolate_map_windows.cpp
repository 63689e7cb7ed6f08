#include "base/tables/misc.h"
#include "game/activities/maps/event_map_window.h"
#include "game/activities/maps/map_fight.h"
#include "game/activities/maps/map_view.h"
#include "game/activities/maps/stage_panel.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "game/home/restore.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

const Registered<BattleMode> mapFights{
    mapFight({.type = CampaignType::CHOCOLATE,
              .mid = mid::CHOCOLATE_FIGHT_RESULT,
              .ended = [](const MapResult& result) { model<Chocolate>().lastFight = result; }})};

const Registered<ReopenAfterBattle> mapAfterFight{
    {.names = {"chocolate_map"},
     .load = [](Done done) { model<Chocolate>().chocolateInfo(std::move(done)); },
     .open =
         [](const SuspendedWindow&, const Value&) {
           openWindow("chocolate_main");
           model<Chocolate>().enterMap();
         }}};

// The bonus for the player's skins; empty without any.
std::string skinBonus() {
  const MiscTable& misc = *tables::misc;
  const int owned = ownedSkins(misc.getValue("activity_chocolate_campaign_skin").integers());
  const double each = misc.getValue("activity_chocolate_campaign_skin_add").number();
  return owned == 0 ? "" : tr("ACTIVITY_MAP_SWEEP_ADD_TXT", owned, std::lround(owned * each * 100));
}

class ChocolateMapWindow : public Preloaded<EventMapWindow> {
  void willOpen(const Value&) override {
    const MiscTable& misc = *tables::misc;
    open({.stages = *tables::chocolateCampaignTable,
          .folder = "windows/chocolate/map/",
          .info = feast_.mapInfo,
          .activity = feast_.activity,
          .bagItems = {misc.activityChocolateItem, misc.activityChocolateCampaignSweepItem,
                       misc.activityChocolateFruitItem, misc.activityChocolateSlotMachineItemCoin,
                       misc.activityChocolatePoolResetItem},
          .bonuses = &*tables::chocolateStarBonusTable,
          .openStage = [this](int stage, int star) { openStage(stage, star); },
          .unlock = [this](int stage, Done done) { feast_.unlockCampaign(stage, std::move(done)); },
          .claimBonus = [this](int bonus,
                               Done done) { feast_.claimStars(bonus, std::move(done)); }});
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("pic_tip", {{"path", "windows/chocolate/rule/img6.png"}});
    }});
    if (const auto fight = std::exchange(feast_.lastFight, {})) {
      playResult(fight->stage, fight->told["star"].toInt());
    }
  }

  void didOpen(const Value&) override {
    if (feast_.mapInfo["base_info"]["first_enter"].toInt() != 1) return;
    playFirstEntry();
    feast_.firstEnterMap(ifOk([this] { feast_.mapInfo.edit("base_info").set("first_enter", 0); }));
  }

  void reloadState(Done loaded) override { feast_.loadMap(std::move(loaded)); }

  void didClose(const Value&) override { feast_.leaveMap(); }

  void openStage(int stage, int star) {
    openWindow("chocolate_map_detail", {{"campaignID", stage},
                                        {"star", star},
                                        {"tipMessage", skinBonus()},
                                        {"callback", [this] { showBag(); }}});
  }

  Chocolate& feast_ = model<Chocolate>();
};
WINDOW(ChocolateMapWindow)

class ChocolateMapDetailWindow : public StagePanelWindow {
 public:
  ChocolateMapDetailWindow()
      : StagePanelWindow({.stages = *tables::chocolateCampaignTable,
                          .campaignType = CampaignType::CHOCOLATE,
                          .teamType = SelectTeamType::CHOCOLATE,
                          .sweepItem = tables::misc->activityChocolateCampaignSweepItem,
                          .sweepText = "CHOCOLATE_MAP_SWEEP_TIP"}) {}
};
WINDOW(ChocolateMapDetailWindow)

}  // namespace
}  // namespace vyn
