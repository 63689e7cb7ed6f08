#include "game/coop/illusion/illusion.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/coop/rooms/team_fight_windows.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// Toggles the player's state with the reply, unless its push has done so already.
Done togglingStatus(Illusion& illusion, Done done) {
  return done.after(illusion, [&illusion, before = illusion.getSelfStatus()] {
    if (illusion.getSelfStatus() == before) illusion.updateSelfStatus();
  });
}

struct IllusionInviteWindow : RoomInviteWindow {
  IllusionInviteWindow() : RoomInviteWindow(model<Illusion>()) {}
};
WINDOW(IllusionInviteWindow)

// Here the mates say that they are ready before the master can start.
class IllusionPrepareWindow : public RoomPrepareWindow {
 public:
  IllusionPrepareWindow() : RoomPrepareWindow(model<Illusion>(), "illusion_invite") {}

 private:
  void willOpen(const Value& params) override {
    RoomPrepareWindow::willOpen(params);
    if (illusion_.isSelfMaster()) return;
    setShown({{"btn_prepare", true}, {"waiting", false}});
    onTap("btn_prepare", [this] {
      illusion_.prepareRoom(togglingStatus(illusion_, ifOk([this] { showState(); })));
    });
  }

  void showState() override {
    RoomPrepareWindow::showState();
    if (illusion_.isSelfMaster()) return;
    setTexts(
        {{"btn_prepare", tr(illusion_.getSelfStatus() ? "ROOM_NOT_READY" : "ROOM_GET_READY")}});
  }

  bool isReady(int place) const override { return illusion_.getPlayerStatus(place) == 1; }

  void start() override {
    if (isReady(2) && isReady(3)) return illusion_.prepareRoom();
    toast(tr("ILLUSION_TEAM_TIPS_16"));
  }

  Illusion& illusion_ = model<Illusion>();
};
WINDOW(IllusionPrepareWindow)

class IllusionShowTeamWindow : public TeamFightWindow {
 public:
  IllusionShowTeamWindow()
      : TeamFightWindow(model<Illusion>(), {"illusion_select_hero", "illusion"}) {}

 private:
  void askToPrepare(bool isReady, Done done) override {
    done = togglingStatus(illusion_, done);
    if (isReady) return illusion_.prepareFight(done);
    illusion_.cancelPrepareFight(done);
  }
  void askToFight(Done done) override { illusion_.startTeamFight(done); }
  void askForReport(const Value& key, Done done) override { illusion_.getReport(key, done); }

  BattleParams battleParams() const override {
    const int boss = illusion_.getTeamInfo()["paradise_id"].toInt(illusion_.id);
    return {{"campaignType", CampaignType::ILLUSION_COOPERATION},
            {"battleID", tables::illusionCampaign->fightId(boss)}};
  }

  Illusion& illusion_ = model<Illusion>();
};
WINDOW(IllusionShowTeamWindow)

struct IllusionSelectHeroWindow : TeamPickWindow {
  IllusionSelectHeroWindow() : TeamPickWindow(model<Illusion>()) {}
  void askToPick(Value pick, Done done) override { model<Illusion>().setPartner(pick, done); }
};
WINDOW(IllusionSelectHeroWindow)

}  // namespace
}  // namespace vyn
