#include "game/events/specials/tutor/sit_exam.h"

#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "game/guild/lending/guild_lending.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/ConfirmRent.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

// The choice of a team from the heroes that the academy lends, with a tab of paid tutors.
class ExamSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    noPreset = banPet = true;
    lent_ = lentNow();
  }
  // Closes when the next day lends other heroes.
  void showState() override {
    if (lentNow() != lent_) close();
  }
  const Value& lentNow() const { return model<Tutor>().campaignInfo(campaignID)["rent_heroes"]; }
  Heroes getHeros() const override { return lentHeroes(campaignID, model<Tutor>().getMode()); }
  Pets getPets() const override { return {}; }
  bool checkCanLoadPreFormation() const override { return false; }
  bool checkHeroIsNotUse(const Hero& hero) const override {
    return !isRented(hero) && hero.notes["useTime"].toInt() < 1;
  }
  void sortTables(Heroes& heroes) const override { sortByAvailability(heroes); }
  bool checkClickNewAvatar(const Hero& hero) const override {
    if (!checkHeroIsNotUse(hero)) return SelectTeamWindow::checkClickNewAvatar(hero);
    toast(tr("TUTOR_USED_TIP"));
    return false;
  }
  void beforeStartBattle() override {
    const Ref<Hero> tutor = selectMerHero();
    if (!tutor) return beginBattle();
    openWindow("confirm_rent", {{"hero", tutor}, {"type", ConfirmRent::TUTOR}, {"window", name()}});
  }

  Value lent_;
};
SELECT_TEAM(ExamSelectTeam, SelectTeamType::TUTOR)

Tutor::Heroes tutorsFor(int campaign, int mode) {
  if (tables::activityTutorCampaign->canRentFunc(campaign) != 1) return {};
  Tutor::Heroes tutors = model<Tutor>().getRentHeros(model<GuildLending>().tutorRentHeroes,
                                                     exams::levelOf(campaign, mode));
  // A hero who is lent today comes free, and isn't offered as a paid tutor.
  const Value& lent = model<Tutor>().campaignInfo(campaign)["rent_heroes"];
  std::erase_if(tutors, [&lent](const Ref<Hero>& tutor) {
    return lent[std::to_string(tutor->getFirstTableID())].toInt() > 0;
  });
  for (const Ref<Hero>& tutor : tutors) {
    tutor->notes.set("player_name", tr("TUTOR_RENT_TITLE_TEXT"))
        .set("rent_need_mana", exams::tutorsFee(campaign, mode));
  }
  return tutors;
}

// -- The result

Value examReport(const Fight& fight) {
  return {{"campaign_id", fight.params["campaignID"]},
          {"begun", fight.params["begun"]},
          {"star", fight.getBattleStar()},
          {"alive_num", getAliveCount(fight.battle(), TeamType::A)},
          {"hero_ids", originFormation(fight)},
          {"hero_stars", heroStars(fight)}};
}

void gainOfExam(FightRewards& rewards, const Value& reply) {
  rewards.add(reply["items"]);
  rewards.setWindowParams({{"tutorCoin", reply["awards"][0]["tutor_coin"]}});
}

// If the server has refused, its reason was shown already.
void failExam(Fight& fight, const Value& reply) {
  if (!reply.has("error_code")) {
    openWindow("toast", {{"message", tr("NETWORK_ERROR")}, {"delay", 600}});
  }
  finishBattle(fight);
}

const Registered<BattleMode> examFights{makeBattleMode(
    {.types = {CampaignType::TUTOR},
     .send = [](const Value& told,
                Done done) { model<Tutor>().tutorEndCampaign(told, std::move(done)); },
     .report = examReport,
     .reportsExits = false,
     .addRewards = gainOfExam,
     .finishDelay = 0,
     .failed = failExam})};

}  // namespace

Tutor::Heroes lentHeroes(int campaign, int mode) {
  Tutor::Heroes heroes = model<Tutor>().getHeros(campaign, exams::levelOf(campaign, mode));
  std::ranges::sort(heroes, heroNormalSort);
  std::stable_partition(heroes.begin(), heroes.end(),
                        [](const Ref<Hero>& hero) { return hero->notes["useTime"].toInt() > 0; });
  return heroes;
}

void sitExam(BaseWindow& asker, int campaign) {
  const auto open = [campaign] {
    const int mode = model<Tutor>().getMode();
    const Tutor::Heroes tutors = tutorsFor(campaign, mode);
    openWindow(WindowName::SelectTeamWnd,
               {{"type", SelectTeamType::TUTOR},
                {"campaignType", CampaignType::TUTOR},
                {"campaignID", campaign},
                {"battleID", tables::activityTutorCampaign->fightId(campaign, mode)},
                {"isMercenary", !tutors.empty()},
                {"allTeamHeros", tutors}});
  };
  model<GuildLending>().loadAllTeamHeros({{"campaign_type", CampaignType::TUTOR}},
                                         asker.ifOk(open));
}

}  // namespace vyn
