#include "base/data/lists.h"
#include "base/widgets/frames.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/select_team_window.h"
#include "game/coop/occult/occult_rules.h"
#include "game/coop/occult/occult_tables.h"
#include "game/coop/occult/occult_windows.h"
#include "game/modes/common/wounds.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

std::string dispatchedText() {
  return tr("OCCULT_SENT", model<Occult>().dispatchInfo.size(), model<Occult>().dispatchLimit());
}

// -- Alone

// "occult_select_team". Heroes who haven't been on the map yet count against its limit.
class OccultSelectTeamWindow : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(Value(params).set("type", SelectTeamType::WOUNDED));
    heroStatus_ = {{"self_list", occult_.dispatchInfo}};
    noPreset = true;
  }
  void initTextOfList() override { showLine(dispatchedText()); }

  bool hasRoomFor(const Hero& hero) const {
    const auto isNew = [this](const Hero& one) {
      return !occult_.isDispatchedHero(one.getHeroID());
    };
    const auto added = std::ranges::count_if(
        selectedHeros(), [&](const Ref<Hero>& chosen) { return isNew(*chosen); });
    return !isNew(hero) || added + std::ssize(occult_.dispatchInfo) < occult_.dispatchLimit();
  }
  bool checkPreHeroCanLoad(const Hero& hero) const override {
    return SelectTeamWindow::checkPreHeroCanLoad(hero) && hasRoomFor(hero);
  }
  bool checkClickNewAvatar(const Hero& hero) const override {
    if (hasRoomFor(hero)) return SelectTeamWindow::checkClickNewAvatar(hero);
    toast(tr("OCCULT_DISPATCH_FULL"));
    return false;
  }

  void requestFight(BattleParams battle) override {
    const Value subID = params_["sub_id"];
    const auto enter = [this, battle, subID = subID.toInt()]() mutable {
      heroStatus_ = {{"self_list", occult_.dispatchInfo}};
      const Value& wounds = occult_.campaign(campaignID)["fights"][subID - 1]["monster_status"];
      hasEntered_ = true;
      enterBattle(battle.set("herosB", Value::list({occultMonsters(campaignID, subID, wounds)})));
    };
    occult_.startSingleFight(Value(battle["fightParams"]).set("sub_id", subID),
                             occult_.applying(ifStarted(enter)));
  }

  // The fight is free for the others again.
  void willClose(const Value& params) override {
    SelectTeamWindow::willClose(params);
    if (!hasEntered_ && occult_.isDirectedToMap()) occult_.quitSingleFight(occult_.applying());
  }

  Occult& occult_ = model<Occult>();
  bool hasEntered_ = false;
};
WINDOW(OccultSelectTeamWindow)

void occultResult(Fight& fight, bool exited) {
  if (exited) return;
  const Value heroes = occultStatuses(fight.battle(), TeamType::A);
  const auto recorded = [&fight, heroes](const Value& reply) {
    Occult& occult = model<Occult>();
    for (const auto& [id, status] : heroes.fields()) {
      if (!occult.dispatchInfo.has(id)) continue;
      occult.dispatchInfo.edit(id).set("hp", status["hp"]).set("mp", status["mp"]);
    }
    occult.handleResponse(reply);
    finishAfter(fight, 2);
  };
  // The reason for a refusal has been shown already.
  const auto failed = [&fight](const Value& reply) {
    if (!reply.has("error_code")) toast(tr("NETWORK_ERROR"));
    finishBattle(fight);
  };
  model<Occult>().singleFight({{"campaign_id", fight.params["campaignID"]},
                               {"formation", fight.params["fightParams"]["formation"]},
                               {"sub_id", fight.params["sub_id"]},
                               {"star", fight.getBattleStar()},
                               {"pet_id", petIDOf(fight)},
                               {"hero_status", heroes},
                               {"monster_status", occultStatuses(fight.battle(), TeamType::B)}},
                              whenRecorded(fight, recorded, failed));
}

const Registered<BattleMode> occultAlone{{.types = {CampaignType::OCCULT},
                                          .setUp =
                                              [](Fight& fight, BattleSetup& setup) {
                                                addChapterBuffs(setup,
                                                                fight.params["chapter_id"].toInt());
                                              },
                                          .result = occultResult,
                                          .leavesEarly = true}};

// -- Together

const Registered<BattleMode> occultTogether{
    {.types = {CampaignType::OCCULT_COOPERATION},
     .result = [](Fight& fight, bool) { finishBattle(fight); },
     .endsReplays = true}};

// Counts down to the end of the team fight, where that is known.
void countToEnd(LayoutHost& host, const Value& fight, AtZero atZero) {
  host.setShown({{"time", fight.has("end_time")}});
  if (!fight.has("end_time")) return;
  host.countdown("time", fight["end_time"].integer(),
                 {.style = DurationStyle::Clock, .atZero = atZero});
}

// "occult_confirm_invited" {start_player, campaign_id, end_time}
class OccultConfirmInvitedWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value starter = occult_.getPlayerInfoByID(params["start_player"].integer());
    setPlayerAvatar(*node("avatar"), playerBadge(starter));
    setTexts({{"text", tr("OCCULT_INVITED", inOneLine(starter["player_name"].text()),
                          tables::creatsCampaign->campaignName(params["campaign_id"].toInt()))}});
    countToEnd(*this, params, AtZero::Close);
    onTap("btn_refuse", [this] {
      occult_.acceptTeamInvite({{"is_accept", 0}}, always([this] { close(); }));
    });
    onTap("btn_accept", [this] { accept(); });
  }

  // A call reaches the player anywhere at home. The fight's outcome is shown on the map.
  void accept() {
    if (!WindowManager::get().isWindowOpen("occult_sub_map")) vyn::openWindow("occult_sub_map");
    const auto wait = [this] {
      const bool isFormed = occult_.subCampaignInfo.has("team_fight_infos");
      if (!isFormed) vyn::openWindow("occult_cooperate_waiting");
      close();
    };
    occult_.acceptTeamInvite({{"is_accept", 1}}, ifOk(wait, [this] { close(); }));
  }

  Occult& occult_ = model<Occult>();
};
WINDOW(OccultConfirmInvitedWindow)

class OccultSelectHeroWindow : public TeamPickWindow {
 public:
  OccultSelectHeroWindow() : TeamPickWindow(model<Occult>()) {}

 private:
  void askToPick(Value pick, Done done) override {
    occult_.pickTeamFormation(pick, occult_.applying(done));
  }

  bool checkCanSelect(const Unit& unit) const override {
    const auto* hero = dynamic_cast<const Hero*>(&unit);
    if (!TeamPickWindow::checkCanSelect(unit)) return false;
    return !hero || (!hasFallen(occult_.dispatchInfo, hero->getHeroID()) &&
                     !occult_.checkIsDispatchFull(hero, place()));
  }
  const char* whyNot(const Unit& unit) const override {
    const auto* hero = dynamic_cast<const Hero*>(&unit);
    if (!hero || occult_.isHeroSelected(unit)) return TeamPickWindow::whyNot(unit);
    return occult_.isDispatchedHero(hero->getHeroID()) ? "OCCULT_FALLEN" : "OCCULT_STAYS_HOME";
  }
  std::optional<double> lifeLeft(const Unit& unit) const override {
    const auto* hero = dynamic_cast<const Hero*>(&unit);
    if (!hero || !occult_.isDispatchedHero(hero->getHeroID())) return {};
    const Value& status = occult_.dispatchInfo[std::to_string(hero->getHeroID())];
    return std::clamp(status["hp"].number() / std::max(status["total_hp"].number(), 1.0), 0.0, 1.0);
  }

  Occult& occult_ = model<Occult>();
};
WINDOW(OccultSelectHeroWindow)

}  // namespace

WINDOW(OccultCooperateWaitingWindow)

void OccultCooperateWaitingWindow::willOpen(const Value&) {
  countToEnd(*this, occult_.subCampaignInfo, AtZero::Close);
  onTap("close", [this] { occult_.quitTeamFight(occult_.applying(always([this] { close(); }))); });
  follow(occult_);
}

void OccultCooperateWaitingWindow::showState() {
  list("members")->show(occult_.memberIDs(), [this](LayoutHost& row, int64_t id) {
    const Value member = occult_.getPlayerInfoByID(id);
    const bool hasAccepted = isInTable(occult_.subCampaignInfo["accept_players"], id,
                                       [](const Value& one) { return one.integer(); });
    setPlayerAvatar(*row.node("avatar"), playerBadge(member));
    row.setTexts({{"name", inOneLine(member["player_name"].text())}});
    row.setShown({{"accepted", hasAccepted}, {"asked", !hasAccepted}});
  });
}

WINDOW(OccultShowTeamWindow)

OccultShowTeamWindow::OccultShowTeamWindow()
    : TeamFightWindow(model<Occult>(),
                      {"occult_select_hero", "occult_sub_map", "OCCULT_QUIT_QUESTION"}) {}

void OccultShowTeamWindow::willOpen(const Value& params) {
  TeamFightWindow::willOpen(params);
  // A push may open it before the chapter is known.
  const int chapter = std::max(occult_.chapter(), 1);
  node<PageFrame>("background")->setBackdrop(tables::creatsChapterSelect->cooperateMap(chapter));
  const Value& fight = occult_.subCampaignInfo;
  setTexts({{"title", tables::creatsCampaign->campaignName(fight["campaign_id"].toInt())}});
  limits_ = &addPiece(*background(), "windows/occult/limits", {900, 624});
  limits_->setShown({{"time_title", fight.has("end_time")}});
  countToEnd(*limits_, fight, AtZero::Stay);
}

void OccultShowTeamWindow::showState() {
  TeamFightWindow::showState();
  limits_->setTexts({{"sent", dispatchedText()}});
}

void OccultShowTeamWindow::askToPrepare(bool isReady, Done done) {
  occult_.prepareTeamFight({{"is_prepare", isReady ? 1 : 0}}, occult_.applying(done));
}

void OccultShowTeamWindow::askForReport(const Value& reportKey, Done done) {
  occult_.getTeamFightReport({{"report_key", reportKey}}, done);
}

void OccultShowTeamWindow::askToLeave(Done done) { occult_.quitTeamFight(occult_.applying(done)); }

BattleParams OccultShowTeamWindow::battleParams() const {
  const Value& fight = occult_.subCampaignInfo;
  const int id = fight["campaign_id"].toInt();
  return {{"campaignType", CampaignType::OCCULT_COOPERATION},
          {"campaignID", id},
          {"battleID", tables::creatsCampaign->getFightId(id, fight["sub_id"].toInt())}};
}

bool OccultShowTeamWindow::isLeader() const {
  return occult_.checkIsFightStarter(selfPlayer().playerID);
}

}  // namespace vyn
