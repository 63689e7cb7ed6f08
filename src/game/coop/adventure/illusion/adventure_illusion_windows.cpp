#include "base/tables/misc.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/rent_heroes.h"
#include "game/coop/adventure/adventure_views.h"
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
class AdventureIllusionWindow : public AdventureWindow {
  void layout() override {
    const int boss = eventInfo["special_data"].toInt();
    showIllusionBoss(*this, boss);
    showGiftItems(*node("single_rewards"), tables::misc->adventureIllusionSingleGift, 0.25f);
    showGiftItems(*node("coop_rewards"), tables::misc->adventureIllusionCoopGift, 0.25f);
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

  void endEvent() override {
    for (const char* name : {"adventure_illusion_prepare", "adventure_illusion_show_team"}) {
      withWindow(name, [this](BaseWindow& window) {
        room_.exitRoom(window.ifOk([&window] { window.close(); }));
      });
    }
    closeWindow("alert");
  }

  AdventureIllusion& room_ = model<AdventureIllusion>();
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
  submitResult(fight, mid::FIGHT_PARADISE_FIGHT, request, [&fight, exited](const Value& reply) {
    fight.rewards.add(reply["awards"]);
    if (exited) return fight.leave();
    finishAfter(fight, 2, [&fight] { finishAdventureIllusionSingle(fight); });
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
