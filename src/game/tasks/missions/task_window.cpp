#include "base/text/progress.h"
#include "game/home/home_button.h"
#include "game/shops/battle_pass/battle_pass.h"
#include "game/state/player/redmark.h"
#include "game/state/progress/world_map.h"
#include "game/tasks/missions/mission_cell.h"
#include "game/tasks/missions/mission_link.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/redmark.h"

namespace vyn {
namespace {

// The windows "task" and "mission": a tab for each TaskType, beginning with the model's current
// one.
class TaskWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    std::vector<std::string> titles;
    for (int type : types_) titles.push_back(tr("TASK_TAB_" + std::to_string(type)));
    tabs("pages")->setTabs(titles, [this](size_t tab) { turnTo(types_[tab]); });
    tabs("pages")->setLoader(
        [this](size_t tab, const Done& loaded) { task_.loadTaskByType(types_[tab], loaded); });
    tabs("pages")->setTabVisible(types_.size() - 1, pass_.isOpen() && pass_.isFuncOpen());
    barWidth_ = node("bar")->contentSize().width;
    onTap("pass_btn", [this] {
      openFeature("battle_pass_main");
      close();
    });
    listen(event::BACKEND_REDMARK, *this, [this](const Event&) { markTabs(); });
    for (int name : {event::NEW_DAY, event::UPDATE_MISSION_ONTIME}) {
      listen(name, *this, [this](const Event&) { reloadSoon(); });
    }
    follow(task_);
    follow(pass_);
    if (!showsPassMissions()) tabs("pages")->choose(tabOf(task_.getCurTaskType()));
  }
  void showState() override { update(); }
  void afterCompleteOpenWindow() override { showStateSoon(); }
  void willClose(const Value&) override { task_.clearTaskCache(); }

 private:
  bool showsPassMissions() const { return task_.getCurTaskType() == TaskType::CHALLENGE; }

  size_t tabOf(int type) const { return std::ranges::find(types_, type) - types_.begin(); }

  void turnTo(int type) {
    task_.setCurTaskType(type);
    update();
    list("missions")->scrollTo(0);
  }

  // Several reasons may come at once.
  void reloadSoon() {
    if (std::exchange(isReloadDue_, true)) return;
    after(0, [this] {
      isReloadDue_ = false;
      reload();
    });
  }
  void reload() {
    task_.loadTaskByType(0, ifOk([this] { showStateSoon(); }), true);
  }

  void update() {
    const int type = task_.getCurTaskType();
    const bool isDaily = type == TaskType::DAILY;
    markTabs();
    setShown({{"activity", isDaily},
              {"season", showsPassMissions()},
              {"about", !isDaily && !showsPassMissions()}});
    if (showsPassMissions()) return battlePassRefreshList();
    if (isDaily) {
      showActivity();
    } else {
      setTexts({{"about", tr("TASK_ABOUT_" + std::to_string(type))}});
    }
    list("missions")
        ->show(task_.getTaskByType(type), [type](LayoutHost& cell, const MissionRecord& mission) {
          DailyMissionItemCell(mission, type).layout(cell);
        });
  }

  void markTabs() {
    const Redmark& marks = model<Redmark>();
    for (size_t tab = 0; tab < types_.size(); ++tab) {
      const int type = types_[tab];
      if (type == task_.getCurTaskType()) tabs("pages")->highlight(tab);
      showRedPoint(
          tabs("pages")->tab(tab),
          type == TaskType::CHALLENGE
              ? marks.isRedmark(FunctionID::ID_BATTLE_PASS, redmark::BATTLE_PASS_MISSION_COMPLETE)
              : marks.isRedmark(FunctionID::MISSION, type));
    }
  }

  // -- Activity points

  void showActivity() {
    const MissionRewardTable& steps = *tables::missionReward;
    setTexts({{"day_points", task_.getDailyHuoyue()}, {"week_points", task_.getWeekHuoyue()}});
    const int max = std::max(steps.medal(steps.dailySteps()), 1);
    fillBar(*picture("bar"), barWidth_, std::min(1.f, float(task_.getDailyHuoyue()) / float(max)));
    list("day_steps")->showCount(steps.dailySteps(), [this](LayoutHost& cell, size_t index) {
      showStep(cell, false, static_cast<int>(index) + 1);
    });
    list("week_steps")->showCount(steps.weeklySteps(), [this](LayoutHost& cell, size_t index) {
      showStep(cell, true, static_cast<int>(index) + 1);
    });
  }

  void showStep(LayoutHost& cell, bool isWeekly, int index) {
    const MissionRewardTable& steps = *tables::missionReward;
    const int row = index + (isWeekly ? MissionRewardTable::lastDailyStep : 0);
    const bool isTaken =
        nth(isWeekly ? task_.getWeeklyHuoyueAwards() : task_.getDailyHuoyueAwards(), index) == 1;
    const int points = isWeekly ? task_.getWeekHuoyue() : task_.getDailyHuoyue();
    cell.setTexts({{"needed", steps.medal(row)}});
    cell.setShown({{"closed", !isTaken}, {"opened", isTaken}});
    Node& chest = *cell.node("chest");
    if (isTaken || points < steps.medal(row)) {
      const bool isAtTop = selfPlayer().lev >= selfPlayer().maxTeamLev;
      return addGiftTips(chest, {{"gift_id", isAtTop ? steps.gift2(row) : steps.gift(row)}});
    }
    showRedPoint(chest, true);
    cell.node("closed")->run(
        forever(sequence(rotateTo(0.1, -8), rotateTo(0.2, 8), rotateTo(0.1, 0), delay(0.8))));
    cell.onTap(chest, [this, isWeekly, index] { openChest(isWeekly, index); });
  }

  void openChest(bool isWeekly, int index) {
    const Done take = ifOk([this] { update(); }).after(task_, [=, &task = task_] {
      if (isWeekly) return task.setWeeklyHuoyueAwards(index);
      task.setDailyHuoyueAwards(index);
    });
    if (isWeekly) return task_.getWeekHuoyueAward(index, take);
    task_.getDailyHuoyueAward(index, take);
  }

  // -- The missions of the pass

  // It begins with the newest week that has a reward to claim, or else with the newest.
  void battlePassRefreshList() {
    TabBar& weeks = *tabs("weeks");
    const std::vector<std::vector<BattlePass::TaskData>> missions = pass_.getTaskDatas();
    const auto count = static_cast<size_t>(pass_.getWeek());
    const auto isMarked = [&](size_t tab) {
      return std::ranges::any_of(nth(missions, static_cast<int>(count - tab)),
                                 &BattlePass::TaskData::isClaimable);
    };
    if (weeks.tabs().size() != count) {
      std::vector<std::string> titles;
      for (size_t week = count; week > 0; --week) titles.push_back(tr("TASK_WEEK", week));
      weeks.setTabs(titles, [this](size_t) { battlePassRefreshList(); });
      size_t first = 0;
      while (first < count && !isMarked(first)) ++first;
      if (count > 0) weeks.highlight(first < count ? first : 0);
    }
    for (size_t tab = 0; tab < count; ++tab) showRedPoint(weeks.tab(tab), isMarked(tab));
    setTexts({{"pass_btn", tr("TASK_PASS_LEVEL", pass_.getLevel())}});
    const int week = static_cast<int>(count - weeks.chosen().value_or(0));
    list("missions")
        ->show(nth(missions, week), [this](LayoutHost& cell, const BattlePass::TaskData& mission) {
          showPassMission(cell, mission);
        });
  }

  void showPassMission(LayoutHost& cell, const BattlePass::TaskData& mission) {
    const BattlePassMissionTable& table = *tables::battlePassMission;
    const int id = mission.id;
    cell.setTexts(
        {{"title", tr(format("PASS_MISSION_%d", table.type(id)))}, {"desc", table.desc(id)}});
    setSpriteBorder(*cell.node("icon_container"), "images/icon/function/battle_pass.png",
                    {.quality = 1});
    showRewards(*cell.node("awards"), {moneyReward("pass_point", table.score(id))},
                {.align = 0, .countsBeside = true});
    if (mission.is_award) return showMissionState(cell, false, tr("MISSION_TAKEN"), "", {});
    const std::string progress = progressText(mission.count, table.count(id));
    if (mission.isClaimable()) {
      return showMissionState(cell, true, progress, "OBTAIN", [this, mission, &table] {
        pass_.getMissionAward({{"id", mission.list_id}}, ifOk([] { playSound("coin"); }),
                              table.score(mission.id));
      });
    }
    showMissionState(cell, false, progress, table.jumpWindow(id).empty() ? "" : "MISSION_GO",
                     [id, &table] {
                       if (table.functionId(id) && !requireFunction(table.functionId(id))) return;
                       MissionLink::to(table.jumpWindow(id), table.goal.kind(id)).follow();
                     });
  }

  static constexpr std::array<int, 6> types_{TaskType::DAILY, TaskType::GROW,
                                             TaskType::STORY, TaskType::PARTNER,
                                             TaskType::AWAKE, TaskType::CHALLENGE};
  Task& task_ = model<Task>();
  BattlePass& pass_ = model<BattlePass>();
  float barWidth_ = 0;
  bool isReloadDue_ = false;
};
WINDOW(TaskWindow)

// The links to stages need the map, but the list can do without it.
void loadTasks(Done done) {
  Task& task = model<Task>();
  task.loadTaskByType(0, doneIfOk(task, [done, &task] {
                        model<WorldMap>().loadWorldMap({task, [done] { done(); }});
                      }));
}
const Registered<Feature> taskFeature{{.name = "task", .load = loadTasks}};
const Registered<Feature> missionFeature{{.name = "mission", .load = loadTasks}};

const Registered<HomeButton> taskButton{
    {.id = "task",
     .bar = HomeBar::Bottom,
     .order = 50,
     .text = "TASK_TITLE",
     .picture = "images/icon/function/tasks.png",
     .hasNews = [] { return model<Redmark>().isRedmark(FunctionID::MISSION); }}};

}  // namespace
}  // namespace vyn
