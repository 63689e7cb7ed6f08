#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/stars.h"
#include "game/battle/team/select_team_window.h"
#include "game/modes/conquer_school/conquer_school.h"
#include "game/modes/conquer_school/school_tables.h"
#include "names/CampaignType.h"
#include "names/HeroFromType.h"
#include "names/SelectSpType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

// Heroes who have beaten one team of a stage rest until the stage is won or reset.
class ConquerSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    if (selectSpType != SelectSpType::ASSIST || !tables::hero->has(assistID)) return;
    guest_ = Hero::fromTable(assistID);
    guest_->notes.set("isAssist", true);
    preHeros_ = {guest_};
  }

  Heroes getHeros() const override {
    Heroes heroes = SelectTeamWindow::getHeros();
    if (guest_) heroes.push_back(guest_);
    return heroes;
  }

  bool isUsed(const char* kind, int64_t id) const {
    return isInTable(params_["conquerUsedTeam"][kind].integers(), id);
  }
  bool checkHeroIsNotUse(const Hero& hero) const override {
    return isUsed("heroIDs", hero.getHeroID());
  }
  bool canPetJoinBattle(const Pet& pet) const override { return !isUsed("petIDs", pet.getPetID()); }

  bool canHeroJoinBattle(const Hero& hero) const override {
    return (selectSpType != SelectSpType::QUN || hero.getFromType() == HeroFromType::QUN) &&
           SelectTeamWindow::canHeroJoinBattle(hero);
  }

  bool checkClickNewAvatar(const Hero& hero) const override {
    if (!checkHeroIsNotUse(hero)) return SelectTeamWindow::checkClickNewAvatar(hero);
    toast(tr("CONQUER_HERO_USED"));
    return false;
  }

  void requestFight(BattleParams battle) override {
    // The school takes no part in the fighting, so any of its defenders can stand for it.
    if (const Ref<Hero> defender = battle["herosB"][0][0].as<Hero>()) {
      battle.set("sceneFighter", Hero::fromTable(defender->getTableID()));
    }
    const Value request =
        Value(battle["fightParams"]).set("team_id", battle["conquerSchoolTeamID"]);
    model<ConquerSchool>().startFight(request, ifStarted([this, battle] { enterBattle(battle); }));
  }

  Ref<Hero> guest_;
};
SELECT_TEAM(ConquerSelectTeam, SelectTeamType::CONQUER_SCHOOL)

void setUpSchool(Fight& fight, BattleSetup& setup) {
  const ConquerSchool& school = model<ConquerSchool>();
  scaleDefenders(setup, school.getLoopID());
  if (!setup.school) return;
  setup.school->inspireBuffLev = school.getIsBuffOn();
  setup.school->buffType = tables::conquerSchoolCampaign->buffID(fight.campaignID());
}

void conquerSchoolResult(Fight& fight, bool) {
  if (fight.isReplayReport()) return finishAfter(fight, 2);
  if (const int teams = conquerTeamCount(fight.campaignID()); teams > 1) {
    fight.rewards.setWindowParams({{"hint", tr("CONQUER_LOST", teams)}});
  }
  Value request{{"campaign_id", fight.campaignID()},
                {"team_id", fight.params["conquerSchoolTeamID"]},
                {"is_win", fight.getBattleStar() > 0},
                {"formation", fight.params["formation"]},
                {"report", fight.writeReport()},
                {"report_invalid", false},
                {"total_damage", getTotalHarms(fight.battle(), TeamType::A)},
                {"alive_num", getAliveCount(fight.battle(), TeamType::A)}};
  model<ConquerSchool>().fightResult(
      request.set("pet_id", petIDOf(fight)),
      whenRecorded(fight, [&fight](const Value&) { finishAfter(fight, 2); }));
}

const Registered<BattleMode> conquerMode{{.types = {CampaignType::CONQUER_SCHOOL},
                                          .setUp = setUpSchool,
                                          .result = conquerSchoolResult,
                                          .endsReplays = true}};

}  // namespace
}  // namespace vyn
