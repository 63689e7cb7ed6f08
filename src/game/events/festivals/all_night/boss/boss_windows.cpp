#include <numeric>

#include "base/phone/identity.h"
#include "base/pictures/rank_label.h"
#include "base/tables/hero.h"
#include "game/activities/centre/activity.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/team/rent_heroes.h"
#include "game/events/festivals/all_night/all_night.h"
#include "game/events/festivals/all_night/boss/boss_tables.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/RuleStyle.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

// "200M", "1000K": in steps of 100 millions and of 10,000.
std::string shortDamage(int64_t damage) {
  constexpr int64_t million = 1'000'000, thousand = 1000;
  return damage >= 100 * million ? std::to_string(damage / (100 * million)) + "00M"
                                 : std::to_string(damage / (10 * thousand)) + "0K";
}

// "all_night_boss": the guest of this night, what fighting him brings, and the way to fight him.
class AllNightBossWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("all_night_boss_rule", {{"title_name", "ALL_NIGHT_BOSS_RULE_TITLE"},
                                         {"rule", "ALL_NIGHT_BOSS_RULE_TEXT"},
                                         {"style", RuleStyle::BLUE}});
    }});
    setTexts({{"text_stone_num", 1}});  // bells for a fight
    follow(night_);
    onTap("btn_rank", [this] { showRanks(); });
    onTap("btn_battle", [this] { fight(); });
  }

  Value subject() const override { return bosses_.battleOn(night_.dayCount()); }

  void showState() override {
    const int boss = bosses_.monsterOn(night_.dayCount());
    if (std::exchange(shownBoss_, boss) != boss) showBoss(boss);
    const int rank = night_.bossInfo()["rank"].toInt();
    setTexts({{"text_rank_num", rank > 0 ? tr("ALL_NIGHT_BOSS_TEXT_2", rank) : ""},
              {"text_top_num", tickets()}});
    showMissions();
  }

  void showBoss(int boss) {
    setTexts({{"text_boss", tables::hero->name(boss)}});
    showStageModel(*node("node_hero"), {}, boss, 2);
    std::vector<int> skills;
    for (int slot = 1; slot <= 4; ++slot) skills.push_back(tables::hero->getSkill(boss, slot));
    showSkills(*node("container_skill"), skills);
  }

  // -- The missions

  bool isClaimed(int goal) const {
    return night_.bossInfo()["person_awarded"][goal - 1].toInt() != 0;
  }

  // Those that were claimed come last.
  void showMissions() {
    std::vector<int> order(night_.bossInfo()["person_awarded"].size());
    std::iota(order.begin(), order.end(), 1);
    std::ranges::stable_sort(order, {}, [this](int goal) { return isClaimed(goal); });
    list("list")->show(order, [this](LayoutHost& cell, int goal) { showMission(cell, goal); });
  }

  void showMission(LayoutHost& cell, int goal) {
    const int64_t damage = night_.bossInfo()["self_damage"].integer();
    const int64_t target = missions_.damage(goal);
    const bool wasClaimed = isClaimed(goal), isReached = damage >= target;
    cell.setTexts({{"title", missions_.title(goal)},
                   {"desc", missions_.desc(goal)},
                   {"text_progress", shortDamage(damage) + "/" + shortDamage(target)}});
    cell.setShown({{"text_progress", !wasClaimed && !isReached}, {"btn", wasClaimed || isReached}});
    // Money comes last.
    std::vector<Reward> gift = rewardsOfGift(missions_.gift(goal));
    std::stable_partition(gift.begin(), gift.end(),
                          [](const Reward& part) { return part.id >= 0; });
    showRewards(*cell.node("award_container"), gift, {.gap = 8, .align = 0, .countsBeside = true});
    Button& claim = *cell.button("btn");
    claim.setTitle(tr(wasClaimed ? "ACTIVITY_1130_TIP3" : "ACTIVITY_1130_TIP2"));
    claim.setEnabled(!wasClaimed);
    cell.onTap(claim, [this, goal] { night_.getBossAward(goal); });
  }

  // -- The buttons

  static int64_t tickets() { return itemCount(nightBoss::ticket()); }

  void showRanks() {
    Ask(*this, mid::POLAR_NIGHT_BOSS_RANK).then(ifOk([this](const Value& reply) {
      openWindow("all_night_boss_rank", reply);
    }));
  }

  void fight() {
    if (tickets() < 1) return toast(tr("ALL_NIGHT_BOSS_TEXT_9"));
    selectTeamWithRent(*this, {{"type", SelectTeamType::ALL_NIGHT_BOSS},
                               {"campaignType", CampaignType::ALL_NIGHT_BOSS},
                               {"battleID", bosses_.battleOn(night_.dayCount())}});
  }

  AllNight& night_ = model<AllNight>();
  const AllNightBossTable& bosses_ = *tables::activityPolarNightBoss;
  const AllNightBossMissionTable& missions_ = *tables::activityPolarNightBossMission;
  int shownBoss_ = 0;
};
WINDOW(AllNightBossWindow)

// "all_night_boss_rank": the reply to POLAR_NIGHT_BOSS_RANK.
class AllNightBossRankWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value& own = model<AllNight>().bossInfo();
    setTexts({{"rank", own["rank"].toInt()}, {"dmg", own["self_damage"].integer()}});
    showRanking(*this, {.players = params["rank_list"],
                        .person = "player_info",
                        .scoreTitle = tr("ALL_NIGHT_BOSS_TEXT_5"),
                        .scoreText = [](const Value& record) {
                          return tr("ALL_NIGHT_BOSS_TEXT_6", record["damage"].integer());
                        }});
  }
};
WINDOW(AllNightBossRankWindow)

class AllNightBossRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::activityPolarNightBossRule);
  }
};
WINDOW(AllNightBossRuleWindow)

// "all_night_boss_result": what a fight has brought, and who stands just above.
class AllNightBossResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"text_damage", withNumber("THIRD_ANNIVERSARY_BOSS_TEXT9", params["damage"])},
              {"text_total_damage",
               withNumber("THIRD_ANNIVERSARY_BOSS_TEXT10", params["totalDamage"])}});
    const int rank = params["rank"].toInt();
    if (rank > 0) setRankLabel(*node("node_rank"), rank, "middle");
    showPlayerAbove(params["pre_player"]);
    onTap("btn_data", [this, params] {
      openWindow("battle_result_data", {{"herosA", params["fighterA"]},
                                        {"herosB", params["fighterB"]},
                                        {"petA", params["petA"]}});
    });
    onTap("close",
          [this] {
            events().send({event::BATTLE_END_BACK_TO_MAIN, {}});
          },
          {.sound = "ui_close_window"});
  }

  void showPlayerAbove(const Value& player) {
    node("player_container")->setVisible(!player.empty());
    if (player.empty()) return node("own")->setPosition(0, 240);  // the middle of what is free
    setPlayerInfoContainer(*node("player_container"), player, {.opensCard = false});
    setTexts(
        {{"region", regionText(player["region"].toInt())},
         {"text_player_rank", withNumber("THIRD_ANNIVERSARY_BOSS_TEXT11", player["rank"])},
         {"text_player_damage", withNumber("THIRD_ANNIVERSARY_BOSS_TEXT12", player["damage"])}});
  }

  static std::string withNumber(const char* text, const Value& number) {
    return tr(text) + num2ThousandsStr(number.integer());
  }
};
WINDOW(AllNightBossResultWindow)

// -- The fight

const Registered<BattleMode> bossFights{makeBattleMode(
    {.types = {CampaignType::ALL_NIGHT_BOSS},
     .send = [](const Value& told,
                Done done) { model<AllNight>().bossFightResult(told, std::move(done)); },
     .report =
         [](const Fight& fight) {
           return bossReport(fight).set("star", bossDamage(fight).isKilled ? 1 : 0);
         },
     .finish =
         [](Fight& fight, Value reply, const Value& told) {
           finishAllNightBoss(fight, reply.set("now_hurt", told["damage"]));
         }})};

// -- The ways in, and back

void load(Done done) { model<AllNight>().AllNightInfo(std::move(done)); }

// Refuses while the boss is locked, if that is known. After the event, loading reports its end.
std::string whyNobodyComes() {
  const AllNight& night = model<AllNight>();
  const bool mayRing =
      !night.isOpen() || night.mapInfo().empty() || nightBoss::isOpen(night.details());
  return mayRing ? std::string() : tr("ALL_NIGHT_BOSS_LOCKED");
}
const Registered<Feature> boss{{.name = "all_night_boss", .refusal = whyNobodyComes, .load = load}};

const Registered<Activity> guests{{.id = Activities::AllNight,
                                   .entries = {{.text = "ALL_NIGHT_GO_BOSS",
                                                .feature = "all_night_boss",
                                                .hasNews = [](const ActivityFacts& facts) {
                                                  return nightBoss::hasGiftsWaiting(
                                                      facts.record["details"]);
                                                }}}}};

const Registered<ReopenAfterBattle> bossAfterFight{
    {.names = {"all_night_boss"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::AllNight}});
       openFeature("all_night_boss");
     }}};

}  // namespace
}  // namespace vyn
