#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/requests/backend.h"
#include "base/tables/function_open.h"
#include "base/widgets/tab_bar.h"
#include "base/windows/features.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "game/modes/campaign/map_page.h"
#include "game/shops/battle_pass/battle_pass.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "game/tasks/achievements/achievement.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/tasks/missions/mission_link.h"
#include "game/tasks/missions/mission_table.h"
#include "game/tasks/missions/task.h"
#include "game/tasks/sign_in/sign_in.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

std::vector<ActivityCount> allCountsOf(const Activity& row) {
  std::vector<ActivityCount> counts = row.counts;
  if (row.countsOfTable) std::ranges::copy(row.countsOfTable(), std::back_inserter(counts));
  return counts;
}

class Missions : public VeteranTest {
 protected:
  static Task& task() { return model<Task>(); }
  static bool isListed(int id, int type = TaskType::DAILY) {
    return isInTable(task().getTaskByType(type), id, &MissionRecord::table_id);
  }
  static std::string rowOf(int id) {
    const Task::Missions list = task().getTaskByType(TaskType::DAILY);
    return format("missions[%d]",
                  std::ranges::find(list, id, &MissionRecord::table_id) - list.begin() + 1);
  }
  // Finished missions come first.
  int claimAll() {
    int claimed = 0;
    for (; isShown("task/missions[1]/claim"); ++claimed) play("missions[1]/claim, see_awards");
    return claimed;
  }
};

TEST_F(Missions, TwoDaysOfAVeteran) {
  logIn();
  for (int day = 1; day <= 2; ++day) {
    SCOPED_TRACE(day);
    walkTo("sign_in");
    if (isShown("sign_btn")) play("sign_btn, see_awards");
    EXPECT_FALSE(model<SignIn>().canSign());

    walkTo("task");
    EXPECT_EQ(task().getDailyHuoyue(), 0);
    EXPECT_FALSE(
        task().getTaskByID(MissionIDs::DAILY::CRYSTAL_TO_GOLD, TaskType::DAILY)->is_complete);
    walkTo("golden_hand");
    play("use_btn, wait 1");
    walkTo("shop_detail_window");
    play("shop_detail_window/ok, refresh_button, @OK, prepare deed fight_won 5 1");
    EXPECT_EQ(asked(mid::REFRESH_SHOP).size(), day);
    expectSameBelongings();

    walkTo("task");
    const int weekBefore = task().getWeekHuoyue();
    EXPECT_GE(claimAll(), 3);
    EXPECT_FALSE(isListed(MissionIDs::DAILY::CRYSTAL_TO_GOLD));
    EXPECT_EQ(task().getDailyHuoyue(), player()["day_activity"]["points"].toInt());
    EXPECT_EQ(task().getWeekHuoyue(), weekBefore + task().getDailyHuoyue());
    play("day_steps[3]/chest, see_awards");
    EXPECT_TRUE(isShown("day_steps[3]/opened"));
    expectSameBelongings();

    // The open list is reset automatically.
    play("sleep 1d, wait 3");
    EXPECT_TRUE(isListed(MissionIDs::DAILY::CRYSTAL_TO_GOLD));
    EXPECT_EQ(text("task/day_points"), "0");
    EXPECT_GT(task().getWeekHuoyue(), 0);
    expectSameBelongings();
  }
}

// These are fought out by the server, or by a team that is away.
TEST_F(Missions, EveryFightCountsWhereverItIsFought) {
  static int64_t fights;
  const Registered<server::DeedListener> listener{{[](Value&, const Deed& done) {
    if (done.name == deed::fought) fights += done.count;
  }}};
  const std::pair<const char*, const char*> fought[] = {
      {"adventure_battle", "btn_challenge, wait 1, list_layer[1], button_battle, until battle_top"},
      {"brannoc_world_campus", "btn_match, wait 1"},
      {"brannoc_story.after_fight", "touch, see_awards, wait 1"},
      {"ferrow_new_adventure.enemy", "choice_1, until battle_top"},
      {"occult_battle_result.swept", "wait 1"},
      {"board_task_bonus_window", "wait 1"}};
  for (const auto& [walk, steps] : fought) {
    SCOPED_TRACE(walk);
    resetAll();
    fights = 0;
    walkTo(walk);
    play(steps);
    EXPECT_GT(fights, 0);
  }
}

TEST_F(Missions, TheTipsOfAGiftStayOpenWhenTheListIsReloaded) {
  walkTo("gift_tips");
  backend().markOutOfDate();
  play("wait 2");
  EXPECT_GE(asked(mid::TASK_LOAD_BY_TYPE).size(), 2u);
  EXPECT_TRUE(isOpen("gift_tips"));
}

// "Go" is tapped by a player to whom the goal has only just come, and who hasn't joined a guild.
TEST_F(Missions, EachLeadsToItsPlaceFromTheLevelAtWhichItAppears) {
  const auto levelOf = [](int function) {
    return function ? tables::functionOpen->level(function) : 1;
  };
  std::map<int, std::vector<std::pair<int, MissionLink>>> goals;  // by that level
  for (int id : tables::mission->ids()) {
    const MissionLink link = MissionLink::of(id);
    const bool isAwakening = tables::mission->stage(id) > 0;
    const int level = isAwakening ? 100 : levelOf(tables::mission->neededFunction(id));
    if (link) goals[level].push_back({id, link});
    // Nor does it come later than its place opens.
    const Feature* place = featureNamed(link.feature);
    if (place && place->function && !isAwakening) {
      EXPECT_EQ(level, levelOf(place->function)) << id;
    }
  }
  const BattlePassMissionTable& pass = *tables::battlePassMission;
  for (int id : pass.ids()) {
    goals[levelOf(FunctionID::ID_BATTLE_PASS)].push_back(
        {id, MissionLink::to(pass.jumpWindow(id), pass.goal.kind(id))});
  }

  const std::map<std::string, std::string> windows{{"add_energy", "buy_tili"}};
  for (const auto& [level, ofLevel] : goals) {
    resetAll();
    prepare("level", Value::list({level}));
    player().set("guild_id", 0);
    logIn();
    for (const auto& [id, link] : ofLevel) {
      SCOPED_TRACE(format("goal %d at level %d", id, level));
      const std::string& last = link.inner.empty() ? link.feature : link.inner;
      link.follow();
      settle();
      EXPECT_TRUE(isOpen(link.isInGuild           ? link.inner.empty() ? "toast" : "team_main"
                         : windows.contains(last) ? windows.at(last)
                                                  : last));
      if (const int kind = link.params["chapter_type"].toInt(); kind && !link.isInGuild) {
        const auto page = static_cast<int>(*node("map_window/pages").as<TabBar>()->chosen());
        EXPECT_EQ(std::next(Registered<MapPage>::all().begin(), page)->type, kind);
      }
      goHome();
    }
  }
}

// The tasks that ask for the same action show where it is done.
TEST_F(Missions, NoEventAsksForSomethingThatOpensOnlyLater) {
  const auto levelFor = [](const ActivityCount& count) {
    int highest = 1;
    for (int id : tables::mission->ids()) {
      const GoalColumns& goal = tables::mission->goal;
      const int function = tables::mission->neededFunction(id);
      if (goal.deed(id) == count.deed && goal.kind(id) == count.kind && function != 0 &&
          MissionLink::of(id)) {
        highest = std::max(highest, tables::functionOpen->level(function));
      }
    }
    return highest;
  };
  for (const Activity& row : Registered<Activity>::all()) {
    const int level = tables::activities->levelReq(row.id);
    if (level == 1) continue;  // beginners gain levels during the event
    for (const ActivityCount& count : allCountsOf(row)) {
      EXPECT_LE(levelFor(count), level)
          << "event " << row.id << " counts " << count.deed << ' ' << count.kind;
    }
  }
}

// In the end, all heroes have learned and wear everything there is. Recurring tasks must still be
// possible then, unless another one replaces them. Beginners are far from that.
TEST_F(Missions, RecurringTasksStayPossibleForFullyGrownHeroes) {
  const auto hasEnd = [](std::string_view name) {
    constexpr std::string_view growth[] = {
        deed::heroGained,   deed::heroLevelled, deed::heroStarred,  deed::heroPromoted,
        deed::heroAwakened, deed::skillRaised,  deed::gearWorn,     deed::gearEnchanted,
        deed::petHatched,   deed::presentGiven, deed::courseStudied};
    return isInTable(growth, name);
  };
  for (const Activity& row : Registered<Activity>::all()) {
    if (tables::eventCalendar->cycle(row.id) == EventCalendarTable::OfPlayer) continue;
    std::map<std::string, bool> endless;  // by place: several actions may count for one
    for (const ActivityCount& count : allCountsOf(row)) {
      endless[count.place] = endless[count.place] || !hasEnd(count.deed);
    }
    for (const auto& [place, isEndless] : endless) {
      EXPECT_TRUE(isEndless) << "event " << row.id << ' ' << place;
    }
  }
  for (int task : tables::activitySingleMission->ids()) {
    EXPECT_FALSE(hasEnd(tables::activitySingleMission->goal.deed(task))) << "letter " << task;
  }
  for (int id : tables::battlePassMission->ids()) {
    EXPECT_FALSE(hasEnd(tables::battlePassMission->goal.deed(id))) << "pass " << id;
  }
  for (int id : tables::mission->ids()) {
    if (tables::mission->type(id) != TaskType::DAILY || !hasEnd(tables::mission->goal.deed(id)))
      continue;
    const auto comesInstead = [id](int other) { return tables::mission->insteadOf(other) == id; };
    EXPECT_TRUE(std::ranges::any_of(tables::mission->ids(), comesInstead)) << "mission " << id;
  }
}

TEST_F(Missions, FullyTrainedHeroesGetAnotherMission) {
  using Daily = MissionIDs::DAILY;
  const std::pair<int, int> others[] = {
      {Daily::SKILL_UP_COUNT, 10038}, {Daily::RUNE_POWERUP, 10039}, {Daily::HAOGAN, 10040}};
  const auto readTasksWith = [this](int learned, int enchanted, int favor) {
    for (size_t hero = 0; hero < player()["heros"].size(); ++hero) {
      player().edit("heros").edit(hero).set("skills", std::vector<int>(6, learned));
      player().edit("heros").edit(hero).set("equips", std::vector<int>(6, 1));
      player().edit("heros").edit(hero).set("fumos", std::vector<int>(6, enchanted));
      player()
          .edit("heros")
          .edit(hero)
          .set("color", player()["max_color"])
          .set("favor_degree", favor);
    }
    restart();
    play("sleep 1d, wait 1, go_home, home task");
  };
  logIn();
  readTasksWith(50, 0, 0);
  for (const auto& [first, other] : others)
    EXPECT_TRUE(isListed(first) && !isListed(other)) << first;
  readTasksWith(200, 1'000'000, 100);
  for (const auto& [first, other] : others)
    EXPECT_TRUE(!isListed(first) && isListed(other)) << first;
}

TEST_F(Missions, EveryMissionHasATarget) {
  for (int id : tables::mission->ids()) {
    EXPECT_GT(tables::mission->task_num(id), 0) << id;
  }
}

TEST_F(Missions, ACardPaysOnceOnEachOfItsDays) {
  using Daily = MissionIDs::DAILY;
  const struct {
    const char *offer, *money;
    int mission, gift, days;
  } cards[] = {{"Month card", "crystal", Daily::MONTH_CARD, 100, 30},
               {"Week card", "crystal", Daily::WEEK_CARD, 40, 7},
               {"Energy card", "energy", Daily::ENERGY_MONTH_CARD, 120, 30}};
  for (const auto& card : cards) {
    SCOPED_TRACE(card.offer);
    auto claim = [&] {
      const int64_t before = player()[card.money].integer();
      task().getTaskReward(card.mission, TaskType::DAILY, {});
      settle();
      return player()[card.money].integer() - before;
    };
    auto isDue = [&] {
      return bool(task().getTaskByID(card.mission, TaskType::DAILY)->is_complete);
    };
    walkTo("task");
    EXPECT_FALSE(isDue());
    MissionLink::of(card.mission).follow();
    play(format("wait 1, \"%s\", common_alert/right, wait 1, common_alert/middle", card.offer));
    ASSERT_TRUE(isDue());
    EXPECT_EQ(claim(), card.gift);
    EXPECT_FALSE(isDue());
    EXPECT_TRUE(isListed(card.mission));

    play(format("sleep %dd, wait 3, go_home, home task", card.days - 1));
    EXPECT_TRUE(isDue());
    const SelfPlayer& self = selfPlayer();
    EXPECT_EQ(self.leftCardDay + self.leftWeekCardDay + self.leftEnergyMonthCardDay, 1);
    play("sleep 1d, wait 3");
    EXPECT_FALSE(isDue());
  }
}

TEST_F(Missions, TheRandomMissionCountsAsItsGoalAndPaysItsOwnReward) {
  constexpr int random = MissionIDs::DAILY::RANDOM_TASK;
  const auto mission = [] { return *task().getTaskByID(random, TaskType::DAILY); };
  play("given mission_goal 10044, given deed fight_won 1 6, given deed fight_won 4 1, home task");
  EXPECT_EQ(std::pair(mission().goal, mission().count), std::pair(10044, int64_t{1}));
  EXPECT_FALSE(mission().is_complete);
  play(rowOf(random) + "/\"Win 2 fights in the arena.\", until arena, prepare deed fight_won 1 6");
  restart();
  const int64_t crystals = selfPlayer().crystal;
  play("home task, \"Surprise of the day\", see_awards");
  EXPECT_EQ(asked(mid::TAKE_MISSION_AWARD).back()["table_id"], random);
  EXPECT_EQ(selfPlayer().crystal, crystals + 30);
  EXPECT_FALSE(isListed(random));

  play("sleep 1d, wait 3");
  EXPECT_EQ(tables::mission->drawnFor(mission().goal), random);
  EXPECT_EQ(mission().count, 0);
}

TEST_F(Missions, NoGoalIsDrawnThatThePlayerCannotReach) {
  prepare("level", Value::list({12}));
  std::set<int> goals;
  for (int day = 0; day < 40; ++day) {
    world().moveClock(OneDaySec);
    world().passTime();
    goals.insert(player()["daily_missions"]["10030"]["goal"].toInt());
  }
  EXPECT_EQ(goals, (std::set{10041, 10042, 10043, 10044}));
}

TEST_F(Missions, TheShownInscriptionIsTheOneThatIsAwarded) {
  using Daily = MissionIDs::DAILY;
  walkTo("task");
  EXPECT_FALSE(isListed(Daily::INSCRIPTION_FINAL));
  play(rowOf(Daily::INSCRIPTION_FIRST) + "/icon_container, until equip_confirm");
  play("go_home, prepare deed mission_claimed 3 3, wait 1, home task");
  for (int id : {Daily::INSCRIPTION_FIRST, Daily::INSCRIPTION_FINAL}) {
    const int item = task().getTaskByID(id, TaskType::DAILY)->inscript_id;
    const int64_t held = itemCount(item);
    play(rowOf(id) + "/claim, see_awards");
    EXPECT_EQ(itemCount(item), held + 1);
    EXPECT_FALSE(isListed(id));
    play("prepare deed mission_claimed 6 3, wait 1");
  }
}

TEST_F(Missions, ChestsBringEssencesAndGlory) {
  constexpr int embers = 50122101;
  player().edit("day_activity").set("points", 100);
  logIn();
  selfPlayer().loadEssences();
  walkTo("task");
  const int64_t glory = selfPlayer().glory;
  play("day_steps[2]/chest, see_awards");
  play("day_steps[5]/chest, see_awards");
  EXPECT_EQ(selfPlayer().glory, glory + 60);
  EXPECT_EQ(selfPlayer().getEssences().at(embers), 26);
  EXPECT_EQ(player()["essences"][std::to_string(embers)], 26);
}

TEST_F(Missions, TheWeeksChestsAndSummonsBringTheMoneyOfTheirShops) {
  constexpr int starCoin = 50094001;
  player().edit("week_activity").set("points", 300);
  logIn();
  const Value before = player();
  const int64_t starCoins = itemCount(starCoin);
  walkTo("task");
  play("week_steps[1]/chest, see_awards");
  EXPECT_EQ(selfPlayer().skinFragment, before["skin_fragment"].integer() + 40);
  EXPECT_EQ(itemCount(starCoin), starCoins + 20);
  expectSameBelongings();

  play("go_home, home summon, crystal_one, summon_out");
  EXPECT_EQ(selfPlayer().summonCoin, before["summon_coin"].integer() + 20);
}

TEST_F(Missions, AMealIsServedOnlyInItsHours) {
  logIn();
  const int begin = tables::mission->task_times(MissionIDs::DAILY::DINNER)[0];
  sleep(server::startOfDay(server::dayOf(world().now())) + begin - 30 - world().now());
  play("home task");
  EXPECT_FALSE(isListed(MissionIDs::DAILY::DINNER));
  Value claim = asked(mid::TASK_LOAD_BY_TYPE).back();
  claim.set("table_id", MissionIDs::DAILY::DINNER);
  EXPECT_EQ(world().ask(mid::TAKE_MISSION_AWARD, claim)["error_code"].toInt(), server::notPossible);
  play("wait 40");
  ASSERT_TRUE(isListed(MissionIDs::DAILY::DINNER));
  EXPECT_TRUE(task().getTaskByID(MissionIDs::DAILY::DINNER, TaskType::DAILY)->is_complete);
}

TEST_F(Missions, AHeroAwakensStageByStage) {
  constexpr int mirelle = 10001006, pearl = 50030006;
  player().set("items", Value::list());
  prepare("stages_won", Value::list({103008}));
  logIn();
  play("home heroes, hero_10001006, equip_container1, @OK, go_home");
  play(
      "prepare deed fight_won 2 1 103004, prepare deed fight_won 5 1 101001, wait 1, home task, "
      "\"Awakening\"");
  EXPECT_EQ(text("missions[1]/progress"), "2/3");
  play("prepare deed fight_won 1 1 103004, missions[1]/claim, see_awards");
  EXPECT_EQ(itemCount(pearl), 1);

  // After giving up, the player continues at the same stage.
  play("missions[1]/give_up, @OK");
  EXPECT_EQ(task().isAwaking(mirelle, AwakeType::HERO), 0);
  play("missions[1]/go");
  EXPECT_EQ(task().isAwaking(mirelle, AwakeType::HERO), 50062);

  selfPlayer().getHeroByTableID(mirelle)->equipItems(1, {});
  settle();
  play("missions[1]/claim, missions[1]/go");
  play("map_detail_window/start, battle_select_team/button_battle, fight_out win, wait 5, go_home");
  play("home task, \"Awakening\", missions[1]/claim");
  EXPECT_TRUE(isOpen("awake_hero_wnd"));
  EXPECT_TRUE(selfPlayer().getHeroByTableID(11001006));
  EXPECT_EQ(task().isHasAwakeOpen(AwakeType::HERO), 0);
}

TEST_F(Missions, ASecondAwakeningEndsWithItsSkill) {
  constexpr int bram = 11001002;
  logIn();
  task().openAwakeTask(60021, AwakeType::HERO_TWICE);
  settle();
  play("home task, \"Awakening\", prepare deed fight_won 5 1 103003, missions[1]/claim");
  EXPECT_EQ(selfPlayer().getHeroByTableID(bram)->awakeTwiceStage(), 2);
  play("prepare deed fight_won 3 2 103102, missions[1]/claim");
  play("missions[1]/go, wait 0.5, list_layer[2], wait 0.5, button_battle, skip_dialog, defend win");
  play("skip_dialog, until battle_win, wait 3, btn_return, go_home");
  play("home task, \"Awakening\", missions[1]/claim");
  expectSameBelongings();
  restart();
  EXPECT_TRUE(selfPlayer().getHeroByTableID(bram)->isAwakeTwice());
}

TEST_F(Missions, AnAchievementIsAnnouncedAndItsLevelPaysOnce) {
  walkTo("achievement_get");
  EXPECT_EQ(text("achievement_get/desc_txt"), "Achieved: Midas");
  const Ref<Node> place = node("achievement_get/graph_pos");
  EXPECT_EQ(place->children()[0]->worldBounds().middle(), place->worldBounds().middle());
  walkTo("achievement");
  const int due = model<Achievement>().getCanAwardLev();
  const int item = tables::achievementLevel->items(due).at(0);
  const int64_t held = itemCount(item);
  play("get_award_btn, see_awards, wait 3");
  EXPECT_EQ(itemCount(item), held + tables::achievementLevel->itemNums(due).at(0));
  EXPECT_EQ(model<Achievement>().getCanAwardLev(), due + 1);
}

TEST_F(Missions, NewsOfAnAchievementSurvivesAReloadOfTheLogin) {
  logIn();
  model<Achievement>().newAchievementIds = {100001};
  backend().markOutOfDate();
  play("until achievement_get");
}

}  // namespace
}  // namespace vyn
