// The notice board with its three lists, and the log of what the missions have brought.

#include "base/names/constants.h"
#include "base/widgets/chosen_tab.h"
#include "engine/widgets/gauge.h"
#include "game/battle/modes/battle_params.h"
#include "game/campus/event_centre/building_window.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/preloaded.h"
#include "names/CampaignType.h"
#include "names/currencyType.h"
#include "names/event.h"

namespace vyn {
namespace {

const std::string& missionName(const Value& mission) {
  return tables::eventCentreMissionTable->name(mission["mission_id"].integer());
}

EventCentre::Work journeyOf(const Value& mission) {
  EventCentre::Work work{
      .needTime = tables::eventCentreMissionTable->time(mission["mission_id"].integer())};
  update(work.startTime, mission["start_time"]);
  return work;
}

class BoardMainWindow : public Preloaded<BuildingWindow> {
 public:
  BoardMainWindow() : Preloaded({.type = EventCentreBuildingType::BOARD, .asksWhenOver = false}) {}

 private:
  enum Tab { Offered, UnderWay, Finished };
  static constexpr const char* tabButtons[] = {"request_button", "attack_button", "history_button"};

  void willOpen(const Value&) override {
    label("title")->setText(tables::eventCentreTable->name(type()));
    refreshTaskList();
    for (int name : {event::BOARD_MISSION_RECEIVE, event::BOARD_MISSION_GIVE_UP}) {
      listen(name, *this, [this](const Event&) { refreshTaskList(); });
    }
    runUpgradeCycle();
    for (Tab tab : {Offered, UnderWay, Finished})
      onTap(tabButtons[tab], [this, tab] { show(tab); });
    serverTime().every(1, *this, [this] { tick(); });
  }

  int topLevel() const override { return 5; }
  void upgradeConfirmed() override { refreshTaskList(); }

  void refreshTaskList() {
    loadBoard(ifOk([this] { show(Offered); }));
    show(Offered);
  }
  void loadBoard(Done done) {
    centre_.getNoticeBoardInfo(ifOk([this, done](const Value& reply) {
      applyBoard(reply);
      done();
    }));
  }

  void reloadState(Done loaded) override { loadBoard(loaded); }
  void showState() override { show(tab_); }

  void applyBoard(const Value& reply) {
    offered_ = reply["mission_list"].items();
    std::stable_partition(offered_.begin(), offered_.end(), [](const Value& mission) {
      return mission["type"].toInt() != goldMissionType;
    });
    underWay_ = reply["doing_mission_list"].items();
    finished_ = reply["finish_mission_list"].items();
    watchedSince_ = serverTime().getServerTime();
    if (!reply["award_log"].empty()) showLog(reply["award_log"]);
  }

  // Adds it to an earlier log that is still open.
  void showLog(const Value& log) {
    constexpr const char* window = "board_task_bonus_window";
    if (!WindowManager::get().isWindowOpen(window)) confirmedLog_ = {};
    Value all = confirmedLog_;
    for (const Value& entry : log) all.add(entry);
    openAnew(window, all);
    centre_.confirmNewAwardLog(ifOk([this, all] {
      confirmedLog_ = all;
      dispatchEvent(event::REFRESH_MAGIC_RES);
      dispatchEvent(event::ALERT_AWARD_CLOSE);
    }));
  }

  void show(Tab tab) {
    tab_ = tab;
    for (Tab other : {Offered, UnderWay, Finished}) {
      showChosen(*button(tabButtons[other]), other == tab);
    }
    setShown({{"refresh_time", tab == Offered},
              {"offered", tab == Offered},
              {"under_way", tab == UnderWay},
              {"finished", tab == Finished}});
    const auto fill = [this](const char* name, const Value::List& missions, auto row) {
      list(name)->show(missions, [this, row](LayoutHost& cell, const Value& mission) {
        cell.setTexts({{"task_name", missionName(mission)}});
        (this->*row)(cell, mission);
      });
    };
    if (tab == Offered) fill("offered", offered_, &BoardMainWindow::showOffer);
    if (tab == UnderWay) fill("under_way", underWay_, &BoardMainWindow::showJourney);
    if (tab == Finished) fill("finished", finished_, &BoardMainWindow::showHistory);
  }

  void showOffer(LayoutHost& cell, const Value& mission) {
    const EventCentreMissionTable& table = *tables::eventCentreMissionTable;
    const int id = mission["mission_id"].toInt();
    const bool isGold = mission["type"].toInt() == goldMissionType;
    setAvatarBorder(table.heroId(id), *cell.node("character_icon"), {.star = 0});
    cell.setTexts({{"character", table.hero(id)}, {"task_time", table.time(id) / 3600.0}});
    cell.setShown({{"gold_task", isGold}, {"plain_task", !isGold}});
    MissionPay pay = MissionPay::of(mission);
    if (isGold) {
      showCentreAmounts(*cell.node("deposit"),
                        centreAmounts({currencyType::MANA}, {table.deposit(id)}));
    } else {  // gold is shown only in the details
      std::erase_if(pay.money, [](const CentreAmount& amount) { return !amount.money->resource; });
    }
    showCentreAmounts(*cell.node(isGold ? "gold" : "rewards"), pay.money,
                      {.item = pay.item, .itemCount = pay.itemCount});
    cell.onTap("container", [this, mission] { openWindow("board_task_info_window", mission); },
               {.scale = PressScale::to(0.95f), .limit = {20, 10}});
  }

  void showJourney(LayoutHost& cell, const Value& mission) {
    const auto showHero = [&](const std::string& place, const Value& id) {
      const Ref<Hero> hero = selfPlayer().getHero(id.integer());
      if (hero) setAvatarBorder(*hero, *cell.node(place), {.star = 0});
    };
    showHero("leader_icon", mission["leader"]);
    for (size_t slot = 0; slot < maxMissionMembers; ++slot) {
      showHero(format("character_icon%d", slot + 1), mission["partners"][slot]);
    }
    showTimeLeft(cell, mission);
    cell.onTap("cancel_button", [this, mission] {
      const auto callBack = [this, id = mission["mission_id"].toInt()] {
        centre_.giveUpMission(id, ifOk([] { dispatchEvent(event::BOARD_MISSION_GIVE_UP); }));
      };
      confirm(tr("EVENT_CENTRE_BOARD_WARNING_LABEL"), callBack,
              {{"until", journeyOf(mission).end()}});
    });
  }

  static void showTimeLeft(LayoutHost& cell, const Value& mission) {
    const EventCentre::Work journey = journeyOf(mission);
    if (!journey.isRunning()) return cell.node<Gauge>("task_progress")->setPercent(0);
    const auto left = static_cast<double>(std::max<int64_t>(journey.secondsLeft(), 0));
    cell.setTexts({{"task_rest_time", secondsToString1(left)}});
    cell.node<Gauge>("task_progress")->setPercent(journey.percentDone());
  }

  void tick() {
    const int64_t now = serverTime().getServerTime(), since = std::exchange(watchedSince_, now);
    bool someoneIsBack = false;
    for (size_t i = 0; i < underWay_.size(); ++i) {
      const EventCentre::Work journey = journeyOf(underWay_[i]);
      someoneIsBack |= journey.isRunning() && journey.end() > since && journey.end() <= now;
      if (tab_ != UnderWay) continue;
      if (const Ref<LayoutHost> cell = list("under_way")->cell(i))
        showTimeLeft(*cell, underWay_[i]);
    }
    if (someoneIsBack) refreshTaskList();
  }

  void showHistory(LayoutHost& cell, const Value& mission) {
    const bool isWon = mission["is_win"].toInt() == 1;
    const int64_t battle = mission["battle_id"].integer();
    cell.setShown({{"win_label", isWon}, {"fail_label", !isWon}, {"battle_button", battle != 0}});
    cell.onTap("battle_button",
               [this, battle] { centre_.getNoticeBoardReport(battle, ifOk(replay)); });
  }

  static void replay(const Value& reply) {
    const std::optional<BattleParams> params =
        replayParams(reply["report"][0]["content"], {{"campaignType", CampaignType::ARENA},
                                                     {"battleID", MapBattleID::ARENA},
                                                     {"is_replay", true}});
    if (!params) return toast(tr("EVENT_CENTRE_BOARD_BAD_REPORT"));
    setReturnWindow("board_main_window");
    pushBattleScene(*params);
  }

  Value::List offered_, underWay_, finished_;
  Tab tab_ = Offered;
  int64_t watchedSince_ = 0;  // missions that ended before have been asked about
  Value confirmedLog_;        // what the log's window shows and the server won't send again
};

// Its params are the award log.
class BoardTaskBonusWindow : public BaseWindow {
  void willOpen(const Value& log) override {
    list("bonus_list")->show(log.items(), [](LayoutHost& cell, const Value& entry) {
      const bool isDoubled = entry["wish_crystal"].toInt() == 1;
      const MissionPay pay = MissionPay::earned(entry);
      cell.setTexts({{"task_name", missionName(entry)}});
      cell.setShown({{"double_label", isDoubled}});
      showCentreAmounts(*cell.node("rewards"), pay.money,
                        {.kind = isDoubled ? AmountRow::Doubled : AmountRow::Gain,
                         .item = pay.item,
                         .itemCount = pay.itemCount});
    });
  }
};

}  // namespace

WINDOW(BoardMainWindow)
WINDOW(BoardTaskBonusWindow)

}  // namespace vyn
