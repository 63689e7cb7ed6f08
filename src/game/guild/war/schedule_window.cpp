#include "base/tables/misc.h"
#include "base/widgets/mixed_rows.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_tables.h"
#include "game/guild/war/war_view.h"
#include "game/ui/preloaded.h"
#include "names/GuildWarStep.h"

namespace vyn {
namespace {

// The rounds of the season, and the steps of the one that runs. Officers enrol the guild here.
class GuildWarScheduleWindow : public Preloaded<> {
  // One line of the schedule.
  struct Line {
    const char* layout;
    int id;  // the row of the calendar whose start it shows; 0 for a heading without ground
    bool selected = false;
    Value texts = {};
    const char* countdown = nullptr;  // the label that counts down
    std::optional<int64_t> target = {};
    bool offersEnrolment = false;
  };
  static constexpr const char *oneLine = "schedule/item_1", *stepLine = "schedule/item_2",
                              *threeLines = "schedule/item_3";

  void willOpen(const Value&) override {
    onTap("rule_btn", [this] {
      openWindow("text_rule",
                 {{"title_name", "GUILD_BATTLE_RULE_TITLE"}, {"rule", "GUILD_BATTLE_RULE"}});
    });
    // The map below loads the next step when it is due.
    every(1, [this] {
      if (shownStep_ == war_.warStep) return updateTimeStr();
      updateList();
    });
  }

  void reloadState(Done loaded) override { war_.loadGuildWarInfo(std::move(loaded)); }
  void showState() override { updateList(); }

  static std::string numberWord(int number) {
    return number >= 1 && number <= 10 ? tr("NUM_" + std::to_string(number))
                                       : std::to_string(number);
  }
  int idOf(int round, int step) const { return calendar_.idOf(war_.warStep, round, step); }

  // -- The lines

  std::vector<Line> updateListData() const {
    const int current = calendar_.round(war_.warStep);
    const bool hasMissed = !war_.isEnrolled() && war_.step() > GuildWarStep::ENROLL;
    std::vector<Line> lines;
    for (int round = 1; round <= tables::misc->guildBattleTurn; ++round) {
      const int first = idOf(round, GuildWarStep::ENROLL);
      const bool isUnfolded = round == (hasMissed ? current + 1 : current);
      lines.push_back(heading(round, isUnfolded ? 0 : first, hasMissed && round == current));
      if (!isUnfolded) continue;
      if (hasMissed) {
        lines.push_back({threeLines,
                         first,
                         false,
                         {{"line_1", tr("ENROLL")}, {"line_2", tr("TILL_ENROLL_TIME")}},
                         "line_3",
                         war_.warNextStartTime});
      } else if (war_.isEnrolled()) {
        for (int step = GuildWarStep::ENROLL; step <= GuildWarStep::ACCOUNT; ++step) {
          lines.push_back(stepOfRound(round, step));
        }
      } else {
        lines.push_back(openEnrolment());
      }
    }
    return lines;
  }

  Line heading(int round, int id, bool selected) const {
    const auto result = war_.roundWinInfo.find(round);
    if (result == war_.roundWinInfo.end()) {
      return {oneLine, id, selected, {{"line_1", tr("NUM_LUN", numberWord(round))}}};
    }
    const auto& [isWin, enemy] = result->second;
    const std::string outcome = tr(isWin == 0 ? "REGION_ARENA_TIP30" : "REGION_ARENA_TIP29");
    return {threeLines,
            id,
            selected,
            {{"line_1", tr("GUILD_SCHEDULE_TITLE", numberWord(round), outcome)},
             {"line_2", tr("GUILD_SCHEDULE_ENEMY")},
             {"line_3", enemy.empty() ? standInName() : enemy}}};
  }

  Line openEnrolment() const {
    const bool isAllowed = isOfficer(model<SelfGuild>().job);
    return {threeLines,
            war_.warStep,
            true,
            {{"line_1", tr("ENROLL")}, {"aside", isAllowed ? "" : tr("GUILD_WAR_SIGN_DES")}},
            "line_2",
            war_.warEndTime,
            isAllowed};
  }

  Line stepOfRound(int round, int step) const {
    struct Words {
      const char *toCome, *running, *done;
    };
    static constexpr Words words[] = {{"STATE_MATCH", "STATE_MATCHING", "STATE_MATCHED"},
                                      {"STATE_PREPARE", "STATE_PREPARING", "STATE_PREPARED"},
                                      {"STATE_WALK", "STATE_WALKING", "STATE_WALKED"},
                                      {"STATE_FIGHT", "STATE_FIGHTING", "STATE_FIGHTED"}};
    Line line{stepLine, idOf(round, step), step == war_.step()};
    auto say = [&](const char* key) { line.texts.set("line_1", tr(key)); };
    const int index = step - GuildWarStep::MATCH;
    if (step == GuildWarStep::ENROLL) {
      line.layout = oneLine;
      say("ENROLLED");
    } else if (step == GuildWarStep::ACCOUNT) {
      say("STATE_ACCOUNT");
    } else if (step > war_.step()) {
      say(words[index].toCome);
    } else if (line.selected) {
      say(words[index].running);
      line.countdown = "line_2";
      line.target = war_.warEndTime;
      if (step == GuildWarStep::PREPARE) line.texts.set("aside", tr("SET_TEAM_PATH"));
    } else {
      say(words[index].done);
      if (step == GuildWarStep::MATCH && war_.warEnemy) line.texts.set("line_2", enemyName());
    }
    return line;
  }

  // -- The list

  void updateList() {
    shownStep_ = war_.warStep;
    daysLater_ = war_.warStartTime ? calendar_.periodAt(*war_.warStartTime).daysLater : 0;
    countdown_ = {};
    setTexts({{"title",
               tr("SCHEDULE_TITLE", numberWord(calendar_.seasonOfTurn(war_.warStep, daysLater_)))},
              {"wins", tr("GUILD_WAR_ROUND_WIN", war_.roundWinNum)}});
    std::vector<MixedRow> rows;
    size_t selected = 0;
    for (const Line& line : updateListData()) {
      if (line.selected) selected = rows.size();
      if (line.offersEnrolment && !canAfford()) toast(tr("CANT_ENROLL"));
      rows.push_back({line.layout, [this, line](LayoutHost& row) { initCell(row, line); }});
    }
    showMixedRows(*list("list"), "windows/guild_war", std::move(rows));
    list("list")->scrollToEntry(selected);
  }

  void initCell(LayoutHost& row, const Line& line) {
    const int start = calendar_.getStartTime(line.id);

    row.setTexts(line.texts);
    row.setTexts(
        {{"date", tr("TEAM_DATA_DATE", std::to_string(calendar_.getStartMonth(line.id, daysLater_)),
                     std::to_string(calendar_.getStartDate(line.id, daysLater_)))},
         {"clock", format("%02d:%02d", start / 3600, start % 3600 / 60)}});
    row.setShown({{"ground", line.id != 0}, {"plain", !line.selected}, {"chosen", line.selected}});
    if (line.layout == oneLine) row.setShown({{"heading", line.id == 0}});
    if (line.countdown && line.target) {
      countdown_ = row.label(line.countdown);
      target_ = *line.target;
      updateTimeStr();
    }
    if (!line.offersEnrolment) return;
    row.setShown({{"enroll", true}});
    row.setTexts({{"cost", tables::misc->guildBattleCost}});
    row.button("enroll_btn")->setEnabled(canAfford());
    row.onTap("enroll_btn", [this] { war_.guildWarEnroll(ifOk([this] { updateList(); })); });
  }

  static bool canAfford() { return model<SelfGuild>().huoyue >= tables::misc->guildBattleCost; }

  void updateTimeStr() {
    if (countdown_) countdown_->setText(warCountdown(target_));
  }

  GuildWar& war_ = model<GuildWar>();
  const GuildBattleTable& calendar_ = *tables::guildBattleTable;
  int shownStep_ = 0, daysLater_ = 0;
  Ref<Label> countdown_;
  int64_t target_ = 0;
};

WINDOW(GuildWarScheduleWindow)

}  // namespace
}  // namespace vyn
