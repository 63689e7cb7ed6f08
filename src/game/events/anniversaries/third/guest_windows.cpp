#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "engine/widgets/gauge.h"
#include "game/activities/centre/award_list.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/rules/battle_const.h"
#include "game/events/anniversaries/third/fair.h"
#include "game/events/anniversaries/third/third_anniversary.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "game/events/common/loaded_ranking.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/common/standardised_team.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/preloaded.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

// The guest of the day, whom all players wear down together.
namespace vyn {
namespace {

ThirdAnniversaryModel& fairModel() { return model<ThirdAnniversaryModel>(); }
int drumstick() { return tables::misc->thirdAnniversaryBossTicket; }

std::string clockAt(double secondOfDay) {
  const int wait = serverTime().secondsUntil(static_cast<int>(secondOfDay));
  return date("%H:%M", serverTime().getServerTime() + wait);
}

// Says when he comes if he isn't there.
bool findsGuest() {
  if (fair::isGuestThere(serverTime().getSecondsOfDay())) return true;
  const MiscTable& misc = *tables::misc;
  const int wait = serverTime().secondsUntil(static_cast<int>(misc.thirdAnniversaryBossStartTime));
  if (serverTime().getServerTime() + wait >= fairModel().period().end) {
    toast(tr("THIRD_ANNI_GUESTS_BEATEN"));
    return false;
  }
  toast(tr("THIRD_ANNI_GUEST_AWAY", clockAt(misc.thirdAnniversaryBossStartTime),
           clockAt(misc.thirdAnniversaryBossEndTime)));
  return false;
}

// "third_anniversary_boss"
class ThirdAnniversaryBossWindow : public Preloaded<> {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("third_anniversary_boss_rule"); }});
    follow(fair_);
    onTap("btn_rank", [this] {
      openLoadedRanking(*this, {.title = "RANKING_LIST", .window = "third_anniversary_boss_rank"},
                        std::cref(fair_.getBossRankList), [](const Value& reply) {
                          return rankingFromReply(reply, "damage", tr("THIRD_ANNI_DAMAGE"));
                        });
    });
    onTap("btn_battle", [this] { fight(); });
  }

  void reloadState(Done loaded) override { fair_.loadInfo(loaded); }

  void showState() override {
    const int boss = fair_.getBossID();
    if (std::exchange(shownBoss_, boss) != boss) showBoss(boss);
    const int64_t left = fair_.bossHp(), whole = std::max<int64_t>(fair_.bossHpLimit(), 1);
    const double percent = 100.0 * static_cast<double>(left) / static_cast<double>(whole);
    node<Gauge>("life")->setPercent(static_cast<float>(percent));
    const int rank = fair_.totalRank();
    const int64_t sticks = itemCount(drumstick());
    setTexts({{"txt_life", format("%.1f%%", percent)},
              {"own_damage", tr("THIRD_ANNI_OWN_DAMAGE", num2ThousandsStr(fair_.selfDamage()))},
              {"own_rank", rank > 0 ? tr("THIRD_ANNI_OWN_RANK", rank) : tr("THIRD_ANNI_NO_RANK")},
              {"fights", tr("THIRD_ANNI_FIGHTS", fair_.challengeTimes())},
              {"tickets", sticks}});
    showClaims(*this, {.rows = [this] { return claimsOf(fair_.activity, name()); },
                       .claim = [this](const Claim& row,
                                       Done done) { fair_.thirdAnniPersonAward(row.id, done); },
                       .readyFirst = true});
  }

  void showBoss(int boss) {
    setTexts({{"boss_name", tables::hero->name(boss)}});
    showStageModel(*node("boss"), {}, boss, 1.7f);
    std::vector<int> skills;
    for (int slot = 1; slot <= 4; ++slot) skills.push_back(tables::hero->getSkill(boss, slot));
    showSkills(*node("skills"), skills);
  }

  void fight() {
    if (!findsGuest()) return;
    if (fair_.bossHp() == 0) {
      return toast(
          tr(fair_.isPlayedTomorrow() ? "THIRD_ANNI_GUEST_BEATEN" : "THIRD_ANNI_GUESTS_BEATEN"));
    }
    if (itemCount(drumstick()) < 1) {
      return toast(tr("THIRD_ANNI_NO_DRUMSTICK"));
    }
    openWindow(WindowName::SelectTeamWnd,
               {{"type", SelectTeamType::THIRD_ANNIVERSARY_BOSS},
                {"campaignType", CampaignType::THIRD_ANNIVERSARY_BOSS},
                {"battleID", tables::thirdAnniversaryBoss->battleID(fair_.dayCount())}});
  }

  ThirdAnniversaryModel& fair_ = fairModel();
  int shownBoss_ = 0;
};
WINDOW(ThirdAnniversaryBossWindow)

class ThirdAnniversaryBossRuleWindow : public RewardRuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen({{"title_name", "THIRD_ANNI_GUEST"}, {"rule", "THIRD_ANNI_GUEST_RULE"}});
  }
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::thirdAnniversaryBossAward);
  }
};
WINDOW(ThirdAnniversaryBossRuleWindow)

// -- The fight: all teams are equally strong, and meet the guest of the moment.

class FairSelectTeam : public StandardisedSelectTeam {
  void readParams(const Value& params) override {
    StandardisedSelectTeam::readParams(params);
    enemyHeroes_ = {Hero::fromTable(fairModel().getBossID())};
  }
  bool checkCanStartBattle() const override {
    return findsGuest() && StandardisedSelectTeam::checkCanStartBattle();
  }
};
SELECT_TEAM(FairSelectTeam, SelectTeamType::THIRD_ANNIVERSARY_BOSS)

Value reportOf(const Fight& fight) {
  const int64_t damage = bossDamage(fight).boss;
  return bossReport(fight).set("damage", damage > 1 ? damage : 0);
}

// The drumstick is used up with the result, however the fight has ended.
void sendResult(const Value& told, Done done) {
  Ask(fairModel(), mid::THIRD_ANNIVERSARY_BOSS_FIGHT_RESULT, told)
      .accept(battleConst::errorIdFightExist)
      .spend(drumstick(), 1)
      .then(std::move(done));
}

const Registered<BattleMode> guestFights{makeBattleMode(
    {.types = {CampaignType::THIRD_ANNIVERSARY_BOSS},
     .send = sendResult,
     .report = reportOf,
     .finish = [](Fight& fight, Value reply, const Value&) {
       finishThirdAnniversaryBoss(fight, reply.set("selfHarms", bossDamage(fight).boss));
     }})};

const Registered<ReopenAfterBattle> guestAfterFight{
    {.names = {"third_anniversary_boss"},
     .load = [](Done done) { fairModel().loadInfo(std::move(done)); },
     .open =
         [](const SuspendedWindow&, const Value&) {
           openWindow("third_anni_main");
           openWindow("third_anniversary_boss");
         }}};

}  // namespace
}  // namespace vyn
