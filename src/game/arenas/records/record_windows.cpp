#include "base/names/constants.h"
#include "game/arenas/arena/opponent.h"
#include "game/arenas/records/fight_reports.h"
#include "game/battle/modes/battle_params.h"
#include "game/home/restore.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {
namespace {

std::optional<BattleParams> arenaReplay(const Value& report) {
  if (report.empty()) return {};
  return replayParams(report[0]["content"],
                      {{"campaignType", CampaignType::ARENA}, {"battleID", MapBattleID::ARENA}});
}

// Shows the first fight of a list of reports again, or only its figures. `status` is what
// `window` comes back with.
void replayRecord(const Value& report, bool isDataOnly, std::string_view window = "arena_record",
                  const Value& status = {}) {
  std::optional<BattleParams> replay = arenaReplay(report);
  if (!replay) return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
  if (isDataOnly) {
    openWindow("battle_result_data", replay->set("isBeforeBattle", true));
    return;
  }
  returnTo(window, status);
  pushBattleScene(*replay);
}

// The player's last fights. Takes type (CampaignType), records, and the reports that were fetched
// before, by their record's id.
class ArenaRecordWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    type_ = params["type"].toInt(CampaignType::ARENA);
    records_ = params["records"];
    reports_ = params["reports"];
    model<FightReports>().cancelArenaRedMark(type_);
    std::vector<Value> listed;
    for (const Value& record : records_) {
      if (record.has("attack_name")) listed.push_back(record);
    }
    list("list")->show(listed,
                       [this](LayoutHost& cell, const Value& record) { fill(cell, record); });
  }

  static Value ofOpponent(const Value& record, const std::string& field) {
    return record[(record["is_attack"].toInt() == 1 ? "defend_" : "attack_") + field];
  }

  void fill(LayoutHost& cell, const Value& record) {
    setPlayerAvatar(*cell.node("face"),
                    {.avatarId = ofOpponent(record, "avatar").toInt(),
                     .avatarFrameId = ofOpponent(record, "avatar_frame").toInt(),
                     .level = ofOpponent(record, "lev").toInt(),
                     .conquerLev = ofOpponent(record, "conquer_lev").toInt(),
                     .conquerLoopID = ofOpponent(record, "conquer_loop_id").toInt(1),
                     .showLevel = true});
    const double age = serverTime().getServerTime() - record["time"].number();
    const std::string ago = secondsToString(std::max(age, 1.0), {.toText = true, .isShort = true});
    cell.setTexts({{"name", ofOpponent(record, "name").text()},
                   {"time", record.has("time") ? ago + tr("BEFORE") : ""}});
    const bool hasWon = record["win"].toInt() == 1;
    cell.setShown({{"win", hasWon}, {"lose", !hasWon}});
    cell.onTap("face", [this, record] { showOpponent(record); });
    cell.onTap("share_btn", [this, record] { share(record); });
    cell.onTap("replay_btn", [this, record] { replay(record, false); });
    cell.onTap("data_btn", [this, record] { replay(record, true); });
  }

  void showOpponent(const Value& record) {
    Ask(*this,
        record.has("mode") ? mid::ARENA_MODE_RECORD_PLAYER_INFO : mid::ARENA_GET_RCORD_PLAYER_INFO,
        {{"id", record["id"]}})
        .onOk([this, record](const Value& reply) {
          const Value& told = reply["records"];
          Value team = told;
          team.set("name", told["player_name"])
              .set("level", told["lev"])
              .set("guild", told["guild_name"])
              .set("is_attack", record["is_attack"])
              .set("has_win", record["win"].toInt())
              .set("heroes",
                   OpponentTeam(told, {.isRobot = told["is_robot"].number() != 0}).heroes);
          openWindow("arena_record_player_info", {{"team", team}});
        });
  }

  void share(const Value& record) {
    const Value payload{
        {"enemy_name", ofOpponent(record, "name")}, {"player_id", selfPlayer().playerID},
        {"player_name", selfPlayer().playerName},   {"time", record["time"]},
        {"is_attack", record["is_attack"]},         {"id", record["id"]}};
    openWindow("record_share_menu", {{"message", toJson(payload)}});
  }

  void replay(const Value& record, bool isDataOnly) {
    const std::string id = record["id"].text();
    const auto show = [this, id, isDataOnly] {
      replayRecord(reports_[id], isDataOnly, name(),
                   {{"mytype", type_}, {"records", records_}, {"reports", reports_}});
    };
    if (reports_.has(id)) return show();
    Ask(*this, record.has("mode") ? mid::ARENA_MODE_RECORD_DETAIL : mid::LOAD_ARENA_FIGHT_REPORT,
        {{"player_id", selfPlayer().playerID}, {"report_key", record["report_key"]}})
        .onOk([this, id, show](const Value& reply) {
          if (reply.has("report")) reports_.set(id, reply["report"]);
          show();
        });
  }

  int type_ = 0;
  Value records_, reports_;
};
WINDOW(ArenaRecordWindow)

// A fight that somebody has shared in the chat. `isAttack` and `win` are told from that one's side.
class ArenaShareWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value report = params["report"];
    const Value replay = arenaReplay(report).value_or(Value());
    const bool attackerWon = params["win"].toInt() == params["isAttack"].toInt();
    showSide(params, "attacker", replay["herosA"], attackerWon);
    showSide(params, "defender", replay["herosB"][0], !attackerWon);
    onTap("replay_btn", [report] { replayRecord(report, false); });
    onTap("data_btn", [report] { replayRecord(report, true); });
  }

  void showSide(const Value& params, const std::string& side, const Value& team, bool hasWon) {
    label(side + "_name")->setText(params[side + "Name"].text());
    node(side + "_won")->setVisible(hasWon);
    node(side + "_lost")->setVisible(!hasWon);
    setPlayerAvatar(*node(side + "_face"), {.avatarId = params[side + "Avatar"].toInt(),
                                            .avatarFrameId = params[side + "AvatarFrame"].toInt(),
                                            .level = params[side + "Lev"].toInt(),
                                            .showLevel = true});
    std::vector<Ref<Hero>> heroes;
    for (const Value& hero : team) {
      if (hero.as<Hero>()) heroes.push_back(hero.as<Hero>());
    }
    setTeam(*node(side + "_team"), heroes, {},
            {.petPlace = TeamStrip::PetPlace::None, .cell = 72, .gap = 6, .showLevel = true});
  }
};
WINDOW(ArenaShareWindow)

const Registered<Restore> recordsAfterReplay{
    {.names = {"arena_record", "new_arena_record"},
     .order = 3,
     .fits = [](const LeftWindow& window) { return window.status.has("records"); },
     // The arena below opens only after its own reply, and would cover this.
     .load = [](Done done) { model<Arena>().loadArenaInfo(done); },
     .open =
         [](const LeftWindow& window, const Value&) {
           openWindow(window.name, {{"records", window.status["records"]},
                                    {"type", window.status["mytype"]},
                                    {"reports", window.status["reports"]}});
         }}};

}  // namespace
}  // namespace vyn
