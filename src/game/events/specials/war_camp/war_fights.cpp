#include "game/events/specials/war_camp/war_fights.h"

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/specials/war_camp/war_camp.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"

namespace vyn {
namespace {

// -- "battle_select_team" {team}: only puts a team together.

class WarCampSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    heroStatus_ = {{"self_list", war_.wounds()}};
    roster_ = WarCamp::soldiers();
    pets_ = WarCamp::companions();
    noPreset = true;
    const std::vector<int> members = params["team"]["partner_ids"].integers();
    for (const Ref<Hero>& hero : roster_) {
      const bool isMember = isInTable(members, hero->getHeroID());
      if (isMember && !checkHeroIsDead(*hero)) preHeros_.push_back(hero);
    }
    for (const Ref<Pet>& pet : pets_) {
      if (params["team"]["pet_id"].integer() == pet->getPetID()) prePet_ = {pet};
    }
  }
  // Wounds heal overnight.
  void showState() override {
    const Value now = war_.wounds();
    if (now == heroStatus_["self_list"]) return;
    heroStatus_.set("self_list", now);
    reloadHeros();
  }
  Heroes getHeros() const override { return roster_; }
  Pets getPets() const override { return pets_; }
  bool checkCanLoadPreFormation() const override { return false; }
  int64_t team() const { return params_["team"]["team_id"].integer(); }

  bool checkHeroIsNotUse(const Hero& hero) const override {
    return war_.checkHeroIsSelect(hero, team());
  }
  void sortTables(Heroes& heroes) const override { sortByAvailability(heroes); }
  // Fallen heroes can be woken here, too, but only for a team that can have them.
  void beforeClickAvatar(const Ref<Hero>& hero) override {
    if (!checkHeroIsDead(*hero) || checkHeroIsNotUse(*hero)) {
      return SelectTeamWindow::beforeClickAvatar(hero);
    }
    if (itemCount(tables::misc->campWarReviveItem) < 1) {
      return toast(tr("WAR_CAMP_NO_HORN"));
    }
    vyn::offer(*this,
               {.cost = {{tables::misc->campWarReviveItem, 1}},
                .words = tr("WAR_CAMP_REVIVE_ONE", hero->getName())},
               [this, hero] { war_.rebornHero(hero->getHeroID(), ifOk([this] { showState(); })); });
  }
  bool checkClickNewAvatar(const Hero& hero) const override {
    if (!checkHeroIsNotUse(hero)) return SelectTeamWindow::checkClickNewAvatar(hero);
    toast(tr("WAR_CAMP_IN_TEAM"));
    return false;
  }
  bool canPetJoinBattle(const Pet& pet) const override {
    return !war_.checkPetIsSelect(pet, team());
  }

  Ref<Button> getBattleBtn() override {
    return useOkButton([this] {
      Value heroes = Value::list();
      for (const Ref<Hero>& hero : selectedHeros()) heroes.add(hero->getHeroID());
      Value members{{"partner_ids", heroes}, {"pet_id", selectedPetID()}};
      const Done done = ifOk([this] { close(); });
      if (team() == 0) return war_.createNewTeam(members, done);
      war_.modifyTeam(members.set("team_id", team()), done);
    });
  }

  WarCamp& war_ = model<WarCamp>();
  Heroes roster_;
  Pets pets_;
};
SELECT_TEAM(WarCampSelectTeam, SelectTeamType::WAR_CAMP)

// -- "war_camp_damage_wnd" {fighterA, fighterB, petA}: what a fight against a keeper has done.

class WarCampDamageWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const WarCamp& war = model<WarCamp>();
    const Value& result = war.getDamageResult();
    const Value& before = war.getOldBossMapInfo();
    const double life = std::max(before["max_hp"].number(), 1.0);
    const double left = std::max(before["hp"].number() - result["damage"].number(), 0.0);
    const bool isTaken = static_cast<bool>(result["is_taken"]);
    setTexts({{"damage", result["damage"].integer()},
              {"score", result["score"].integer()},
              {"outcome",
               isTaken ? tr("WAR_CAMP_TAKEN", tables::warCamp->name(before["map_id"].integer()))
                       : tr("WAR_CAMP_HOLDS")}});
    const double from = before["hp"].number() / life;
    fillBar(*node("life"), from);
    run(ease(Ease::SineOut, count(1.2, from, left / life,
                                  [this](double share) { fillBar(*node("life"), share); })));
    onTap("btn_data", [this, params] {
      openWindow("battle_result_data", {{"herosA", params["fighterA"]},
                                        {"herosB", params["fighterB"]},
                                        {"petA", params["petA"]}});
    });
    onTap("leave", [this] { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); });
  }
};
WINDOW(WarCampDamageWindow)

const Registered<BattleMode> keepers{
    makeBattleMode({.types = {CampaignType::WAR_CAMP},
                    .finishDelay = 0,
                    .finish =
                        [](Fight& fight, const Value&, const Value&) {
                          openEndWindow(fight, {"war_camp_damage_wnd", fighterLists(fight)});
                        },
                    .endsReplays = true})};
const Registered<BattleMode> troops{
    makeBattleMode({.types = {CampaignType::WAR_CAMP_ENEMY}, .endsReplays = true})};

}  // namespace

void showWarFight(const Value& reply, int type, const char* window, bool isWatched) {
  const int ground = tables::warCampCampaign->fightId(tables::warCampCampaign->ids().front());
  const auto replay = replayParams(
      reply["report"], {{"campaignType", type}, {"battleID", ground}, {"is_replay", isWatched}});
  if (!replay) return toast(tr("WAR_CAMP_NO_REPORT"));
  setReturnWindow(window);
  pushBattleScene(*replay);
}

void editWarTeam(const Value& team) {
  openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::WAR_CAMP},
                                         {"campaignType", CampaignType::WAR_CAMP},
                                         {"team", team}});
}

}  // namespace vyn
