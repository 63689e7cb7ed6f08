#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/boss_endings.h"
#include "game/battle/results/fight_figures.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/rent_heroes.h"
#include "game/coop/adventure/illusion/adventure_illusion.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/coop/illusion/illusion_views.h"
#include "game/coop/rooms/team_fight_windows.h"
#include "game/ui/window.h"
#include "names/AdventureEventType.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/mid.h"

namespace vyn {
namespace {

// "adventure_illusion": the boss of the adventure in `event_info`, and the two ways to fight it.
class AdventureIllusionWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value& event = params["event_info"];
    const int boss = event["special_data"].toInt();
    startTimeCount(event["end_time"].integer());
    showIllusionBoss(*this, boss);
    rewardLayer(*node("single_rewards"), tables::misc->adventureIllusionSingleGift);
    rewardLayer(*node("coop_rewards"), tables::misc->adventureIllusionCoopGift);
    onTap("btn_single", [this, boss] {
      selectTeamWithRent(*this, {{"type", SelectTeamType::ADVENTURE_ILLUSION_SINGLE},
                                 {"campaignType", CampaignType::ADVENTURE_ILLUSION_SINGLE},
                                 {"campaignID", boss},
                                 {"battleID", tables::illusionCampaign->fightId(boss)}});
    });
    onTap("btn_coop", [this] {
      room_.createTeamRoom(ifOk([this] {
        openWindow("adventure_illusion_prepare", {{"table_id", AdventureEventType::ILLUSION}});
      }));
    });
  }

  // The gift's items without their numbers. What is no item leaves its place empty.
  static void rewardLayer(Node& container, int gift) {
    const float side = container.contentSize().height;
    for (float place = 0; int item : tables::gift->items(gift)) {
      const float x = place++ * side * 1.25f;
      if (item == 0 || tables::item->type(item) == -1) continue;
      Node& icon = container.add(make<Node>());
      icon.setContentSize({side, side});
      icon.setPosition(x, 0);
      setItemBorder(icon, item);
      addTips(icon, {{"id", item}});
    }
  }

  void startTimeCount(int64_t end) {
    if (end <= serverTime().getServerTime()) return;
    timer_ = every(1, [this, end] {
      if (end <= serverTime().getServerTime()) endEvent();
    });
  }

  void endEvent() {
    timer_.cancel();
    toast(tr("ADVENTURE_END"));
    for (const char* name : {"adventure_illusion_prepare", "adventure_illusion_show_team"}) {
      withWindow(name, [this](BaseWindow& window) {
        room_.exitRoom(window.ifOk([&window] { window.close(); }));
      });
    }
    closeWindows({"adventure_illusion_invite", "adventure_illusion_select_hero", "alert"});
    close();
  }

  AdventureIllusion& room_ = model<AdventureIllusion>();
  Timer timer_;
};
WINDOW(AdventureIllusionWindow)

// -- Its room

struct AdventureIllusionInviteWindow : RoomInviteWindow {
  AdventureIllusionInviteWindow() : RoomInviteWindow(model<AdventureIllusion>()) {}
};
WINDOW(AdventureIllusionInviteWindow)

struct AdventureIllusionPrepareWindow : RoomPrepareWindow {
  AdventureIllusionPrepareWindow()
      : RoomPrepareWindow(model<AdventureIllusion>(), "adventure_illusion_invite",
                          {{"table_id", AdventureEventType::ILLUSION}}) {}
  void start() override { model<AdventureIllusion>().startChallenge(); }
};
WINDOW(AdventureIllusionPrepareWindow)

class AdventureIllusionShowTeamWindow : public TeamFightWindow {
 public:
  AdventureIllusionShowTeamWindow()
      : TeamFightWindow(model<AdventureIllusion>(),
                        {"adventure_illusion_select_hero", "adventure_event"}) {}

 private:
  void askToPrepare(bool, Done done) override { room_.prepareTeamFight(done); }
  void askToFight(Done done) override { room_.teamFight(done); }
  void askForReport(const Value& key, Done done) override { room_.getReport(key, done); }

  BattleParams battleParams() const override {
    return {{"campaignType", CampaignType::ADVENTURE_ILLUSION_COOPERATION},
            {"battleID", tables::illusionCampaign->fightId(tables::misc->adventureIllusionBoss)}};
  }

  AdventureIllusion& room_ = model<AdventureIllusion>();
};
WINDOW(AdventureIllusionShowTeamWindow)

struct AdventureIllusionSelectHeroWindow : TeamPickWindow {
  AdventureIllusionSelectHeroWindow() : TeamPickWindow(model<AdventureIllusion>()) {}
  void askToPick(Value pick, Done done) override {
    model<AdventureIllusion>().pickTeamFight(pick, done);
  }
};
WINDOW(AdventureIllusionSelectHeroWindow)

// -- The ends of its fights

struct AdventureIllusionBattleResultWindow : IllusionEndWindow {};
WINDOW(AdventureIllusionBattleResultWindow)

void adventureIllusionSingleResult(Fight& fight, bool exited) {
  const Value request = illusionFightRequest(fight);
  askResult(fight, mid::FIGHT_PARADISE_FIGHT, request, [&fight, exited](const Value& reply) {
    if (!exited)
      return finishAfter(fight, 2,
                         [&fight, reply] { finishAdventureIllusionSingle(fight, reply); });
    selfPlayer().handleRewardsWithoutShow(reply["awards"]);
    fight.leave();
  });
}

void adventureIllusionCooperationResult(Fight& fight, bool) {
  Value params = fighterLists(fight).set("petB", {});
  params.set("damage", model<AdventureIllusion>().getDamageResult());
  openEndWindow(fight, {"adventure_illusion_battle_result", params});
}

const Registered<BattleMode> adventureIllusionAlone{
    {.types = {CampaignType::ADVENTURE_ILLUSION_SINGLE}, .result = adventureIllusionSingleResult}};
const Registered<BattleMode> adventureIllusionTogether{
    {.types = {CampaignType::ADVENTURE_ILLUSION_COOPERATION},
     .result = adventureIllusionCooperationResult,
     .endsReplays = true}};

}  // namespace
}  // namespace vyn
