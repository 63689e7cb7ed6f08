#include <cmath>

#include "base/console.h"
#include "base/names/constants.h"
#include "game/battle/modes/fight_setup.h"
#include "game/battle/rules/report.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr int testSlots = 5;

// {cost_time, teamA, teamB, aliveNumA, aliveNumB, winner}
Value summaryOf(const Value& reply) {
  const Value fighters = decodedReport(reply["battle_report"])["fighter"];
  Value summary{{"cost_time", reply["cost_time"]}};
  auto addSide = [&](const std::string& side) {
    std::map<int, Value> bySlot;
    for (const auto& [key, entry] : fighters.fields()) {
      const bool isHero = entry["summon_type"].toInt() == summonMonsterType::None;
      if (isHero && key.starts_with(side) && readFighterKey(key)) {
        bySlot[readFighterKey(key)->slot] = entry;
      }
    }
    Value lines = Value::list();
    std::pair<int, double> aliveAndHarms;
    for (const auto& [slot, entry] : bySlot) {
      lines.add({{"table_id", entry["hero"]["table_id"]},
                 {"harms", entry["harms"]},
                 {"bearHarms", entry["bear_harms"]},
                 {"die_count", entry["die_count"]}});
      aliveAndHarms.first += entry["die_count"].toInt() == -1;
      aliveAndHarms.second += entry["harms"].number();
    }
    summary.set("team" + side, lines).set("aliveNum" + side, aliveAndHarms.first);
    return aliveAndHarms;
  };
  const bool hasWon = addSide("A") >= addSide("B");
  return summary.set("winner", hasWon ? "A" : "B");
}

// Has the server simulate a fight between two teams, as often as the developer wants.
class BattleTestWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    constexpr const char* heroes[] = {"10001053", "10001213", "11004", "11005", "11007"};
    for (int team : {1, 2}) {
      for (int slot = 1; slot <= testSlots; ++slot) {
        field(team, slot, "partner_id").setText(team == 2 && slot == 5 ? "" : heroes[slot - 1]);
        field(team, slot, "star").setText("5");
      }
      field(team, 1, "skin_id").setText("40002053");
    }
    node<EditBox>("times")->setText("1");
    onTap("btn_start", [this] { start(); });
    onTap("btn_record", [this] {
      openWindow("battle_test_output", {{"reports", reports_}, {"replays", replays_}});
    });
    onTap("btn_clear", [this] {
      reports_ = replays_ = Value::list();
      toast("已清空");
    });
  }

 private:
  // The pet's slot is 0.
  EditBox& field(int team, int slot, const char* name) const {
    const std::string row = slot == 0 ? "node_pet" : "node_partner_" + std::to_string(slot);
    return *node("node_team_" + std::to_string(team))->find(row)->find(name).as<EditBox>();
  }

  // Nothing for a slot without an id.
  Value readSlot(int team, int slot) const {
    auto read = [&](const char* name, int otherwise) {
      return Value(Value(field(team, slot, name).text()).maybeNumber().value_or(otherwise)).toInt();
    };
    if (field(team, slot, "partner_id").text().empty()) return {};
    return {{"table_id", read("partner_id", 0)},
            {"star", read("star", 5)},
            {"skin_id", read("skin_id", 0)}};
  }

  Value readTeam(int team) const {
    const Value skills = Value::list({50050144, 20050144, 30050144, 40050144, 60050144, 0});
    Value heroes = Value::list();
    for (int slot = 1; slot <= testSlots && readSlot(team, slot); ++slot) {
      heroes.add(readSlot(team, slot).set("skill_ids", skills));
    }
    return {{"formation", heroes}, {"pet", readSlot(team, 0)}};
  }

  void start() {
    request_ = {{"formationA", readTeam(1)}, {"formationB", readTeam(2)}};
    left_ = Value(node<EditBox>("times")->text()).toInt();
    button("btn_start")->setEnabled(false);
    askNext();
  }

  void askNext() {
    if (left_-- <= 0) {
      button("btn_start")->setEnabled(true);
      console("拉戰報finish=========================");
      return toast("拉戰報finish");
    }
    Ask(*this, mid::GET_TEST_REPORT, request_)
        .then(ifOk(
            [this](const Value& reply) {
              keep(reply["report"]);
              askNext();
            },
            [this] { button("btn_start")->setEnabled(true); }));
  }

  void keep(const Value& report) {
    if (report.empty()) return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
    replays_.add(report);
    reports_.add(summaryOf(report));
    console(std::string(43, '=') + std::to_string(reports_.size()));
  }

  Value request_, reports_ = Value::list(), replays_ = Value::list();
  int left_ = 0;
};
WINDOW(BattleTestWindow)

// Lists how those fights have ended (`reports`), and shows one again (`replays`).
class BattleTestOutputWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    reports_ = params["reports"];
    replays_ = params["replays"];
    list("list")->show(reports_.items(), [this](LayoutHost& cell, const Value& summary, size_t i) {
      cell.setTexts({{"index", "戰鬥" + std::to_string(i + 1)},
                     {"winer", summary["winner"]},
                     {"time", summary["cost_time"].text() + "S"},
                     {"alive_num_1", summary["aliveNumA"]},
                     {"alive_num_2", summary["aliveNumB"]}});
      cell.onTap("btn_detail", [this, i] {
        printDetail(reports_[i]);
        confirm("是否回放", [this, i] { replay(replays_[i]); });
      });
    });
    const auto won = std::ranges::count_if(
        reports_, [](const Value& summary) { return summary["winner"].view() == "A"; });
    const double rate = shareOf(static_cast<double>(won), static_cast<double>(reports_.size()));
    setTexts({{"win_rate", "進攻方勝率：" + format("%0.3f", rate)}});
  }

 private:
  static void printDetail(const Value& summary) {
    auto whole = [](const Value& amount) {
      return std::to_string(Value(std::floor(amount.number())).integer());
    };
    console("battle detail==========================================");
    for (const char* team : {"teamA", "teamB"}) {
      for (const Value& line : summary[team]) {
        const Value& death = line["die_count"];
        console(std::string(48, ' '));
        console("table_id:" + line["table_id"].text() +
                "     死亡時間:" + (death.toInt() == -1 ? "存活" : death.text()));
        console("輸出傷害:" + whole(line["harms"]) + "     承受傷害" + whole(line["bearHarms"]));
      }
    }
  }

  void replay(const Value& reply) {
    const std::optional<BattleParams> params =
        replayParams(reply["battle_report"],
                     {{"campaignType", CampaignType::ARENA}, {"battleID", MapBattleID::ARENA}});
    if (!params) return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
    setReturnWindow("battle_test_output", {{"replays", replays_}, {"reports", reports_}});
    pushBattleScene(*params);
  }

  Value reports_, replays_;
};
WINDOW(BattleTestOutputWindow)

const Registered<ReopenAfterBattle> backToBattleTest{
    {.names = {"battle_test_output"}, .open = [](const SuspendedWindow& window, const Value&) {
       openWindow("battle_test");
       openWindow("battle_test_output", window.params);
     }}};

}  // namespace
}  // namespace vyn
