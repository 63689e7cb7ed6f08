#include <cmath>

#include "game/arenas/champions/league_window.h"
#include "game/arenas/common/pvp_select_team.h"
#include "game/arenas/common/record_list.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The team that attacks in the league, or the one that defends the player's rank.
class ChampionsLeagueSelectTeamWindow : public PvpSelectTeamWindow {
 public:
  ChampionsLeagueSelectTeamWindow() : PvpSelectTeamWindow(Look::Newer) {}

 private:
  bool checkCanLoadPreFormation() const override { return campaignType == CampaignType::CHAMPIONS; }

  Ref<Button> getBattleBtn() override {
    return type == SelectTeamType::CHAMPIONS_DEFENSE
               ? useDefenseButton(event::CHAMPIONS_DEFENSE_UPDATE)
               : PvpSelectTeamWindow::getBattleBtn();
  }

  void startBattle() override {
    if (enemyHeroes_.empty()) return;
    recordFormation();
    startFight({.mid = mid::CHAMPIONS_LEAGUE_FIGHT,
                .request = fightParams(),
                .battle = battleParams().set("returnWindow", "champions_league"),
                .readyKey = "report_key",
                .ownTeamKey = "self_formation",
                .failed = tellRefusal,
                .replayFailed = backToList});
  }

  static void tellRefusal(const Value&) {
    toast(tr("CHAMPIONS_LEAGUE_NOT_CHALLENGE"));
    ChampionsLeagueWinodw::reloadIfOpen();
  }

  // The fight has counted: points have moved, and the opponent is protected now.
  static void backToList() {
    vyn::closeWindow("champions_rank");
    ChampionsLeagueWinodw::reloadIfOpen();
  }
};
WINDOW(ChampionsLeagueSelectTeamWindow)

// The player's last fights in the league, and the points that each has brought or cost. Takes
// records, and perhaps a type (CampaignType) and the `reports` that were fetched before.
class ChampionsLeagueRecordWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    cache_.reports = params["reports"];
    const bool isArena = params["type"].toInt(CampaignType::ARENA) == CampaignType::ARENA;
    updateRecordList(isArena ? params["records"] : Value());
  }

  void updateRecordList(const Value& records) {
    std::vector<Value> listed;
    std::ranges::copy_if(records, std::back_inserter(listed),
                         [](const Value& record) { return record.has("attack_name"); });
    list("inner")->show(listed,
                        [this](LayoutHost& row, const Value& record) { fill(row, record); });
  }

  void fill(LayoutHost& row, const Value& record) {
    const bool hasWon = record["win"].toInt() != 0;
    const double change = record["change_point"].number();
    const int points = Value(std::ceil(hasWon ? change : -change)).toInt();
    showRecordLine(
        row, {opponentOfRecord(record), hasWon, (hasWon ? "+" : "-") + std::to_string(points)},
        record["time"]);
    Label& note = *row.label("note");
    note.setFontSize(24);
    note.setTextColor({255, 255, 255});
    note.setOutline(hasWon ? Color{19, 112, 29} : Color{147, 24, 24}, 2);

    const TapOptions gently{.scale = PressScale::times(0.95f)};
    row.setShown({{"share_btn", false}});
    row.onTap(
        "replay_btn", [this, record] { replay(record, false); }, gently);
    row.onTap(
        "data_btn", [this, record] { replay(record, true); }, gently);
  }

  void replay(const Value& record, bool isDataOnly) {
    const bool isDefense = record["is_attack"].toInt() != 1;
    cache_.fetch(*this, record["id"], mid::CHAMPIONS_GET_FIGHT_RECORD, {{"id", record["id"]}},
                 [=](const Value& report) {
                   replayRecord(report, isDataOnly, isDefense, {.window = "champions_league"});
                 });
  }

  ReportCache cache_;
};
WINDOW(ChampionsLeagueRecordWindow)

}  // namespace
}  // namespace vyn
