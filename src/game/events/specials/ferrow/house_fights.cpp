#include "base/data/lists.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_figures.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/win_rewards.h"
#include "game/battle/team/formation.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/road.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"

// The fights behind the small house: against the Lamp Eater, and for the keeper's notes.
namespace vyn {
namespace {

// The player's heroes, at the strength that all have by the lighthouse.
class FerrowSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    most_ = params["most_heroes"].toInt(ferrow::mostFighters);
    for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
      roster_.push_back(Hero::from(hero->toParams()));
      ferrow::train(*roster_.back());
    }
    for (const Ref<Pet>& pet : selfPlayer().getPets()) {
      if (pet->isBorn() != 1) continue;
      pets_.push_back(Pet::from(pet->toParams()));
      ferrow::train(*pets_.back());
    }
    std::vector<std::vector<int>> last = db::record<Formation>().getFormationData(campaignType);
    last.resize(2);
    for (int id : last[0]) {
      for (const Ref<Hero>& hero : roster_) {
        if (hero->getHeroID() == id && std::ssize(preHeros_) < most_) preHeros_.push_back(hero);
      }
    }
    for (const Ref<Pet>& pet : pets_) {
      if (isInTable(last[1], pet->getPetID())) prePet_ = {pet};
    }
  }

  Heroes getHeros() const override { return roster_; }
  Pets getPets() const override { return pets_; }

  bool checkClickNewAvatar(const Hero& hero) const override {
    if (std::ssize(selectedHeros()) < most_) return SelectTeamWindow::checkClickNewAvatar(hero);
    toast(tr("FERROW_MOST_HEROES", most_));
    return false;
  }

  int most_ = ferrow::mostFighters;
  Heroes roster_;
  Pets pets_;
};
SELECT_TEAM(FerrowSelectTeam, SelectTeamType::FERROW_BOSS, SelectTeamType::FERROW_NOTE)

// "ferrow_damage_wnd": what a fight against the Lamp Eater has done to it.
class FerrowDamageWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"damage", params["damage"].integer()},
              {"total", model<FerrowFestival>().getLocalBossInfo()["damage"].integer()}});
    onTap("leave", [this] { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); });
  }
};
WINDOW(FerrowDamageWindow)

const Registered<BattleMode> lampEater{endsBy(
    {.types = {CampaignType::FERROW_BOSS},
     .send = [](const Value& told,
                Done done) { model<FerrowFestival>().fightBoss(told, std::move(done)); },
     .report = bossReport,
     .awards = "",
     .finish =
         [](Fight& fight, const Value&, const Value& told) {
           openEndWindow(fight, {"ferrow_damage_wnd", {{"damage", told["damage"].integer()}}});
         }})};

Value noteReport(const Fight& fight) {
  return {{"is_win", fight.getBattleStar() > 0 ? 1 : 0},
          {"formation", fight.params["fightParams"]["formation"]},
          {"pet_id", petIDOf(fight)}};
}
const Registered<BattleMode> noteFights{endsBy(
    {.types = {CampaignType::FERROW_NOTE},
     .send = [](const Value& told,
                Done done) { model<FerrowFestival>().completeTask(told, std::move(done)); },
     .report = noteReport,
     .awards = "",
     .finish = [](Fight& fight, const Value& reply,
                  const Value&) { finishBattle(fight, {}, splitAwards(reply["awards"])); }})};

}  // namespace
}  // namespace vyn
