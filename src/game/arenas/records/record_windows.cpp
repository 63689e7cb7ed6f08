#include "game/arenas/arena/arena.h"
#include "game/arenas/arena/arena_mode.h"
#include "game/arenas/common/opponent_team.h"
#include "game/arenas/common/record_list.h"
#include "game/battle/team/team_sources.h"
#include "game/home/restore.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {
namespace {

std::optional<RecordLine> arenaLine(const Value& record) {
  if (!record.has("attack_name")) return {};
  return RecordLine{opponentOfRecord(record), record["win"].toInt() == 1,
                    record.has("mode") ? tables::arenaMode->title(record["mode"].toInt())
                                       : tr("ARENA_REPORT_DESC")};
}

void showArenaOpponent(ArenaRecordWindow& window, const Value& record) {
  Ask(window,
      record.has("mode") ? mid::ARENA_MODE_RECORD_PLAYER_INFO : mid::ARENA_GET_RCORD_PLAYER_INFO,
      {{"id", record["id"]}})
      .onOk([&window, record](const Value& reply) {
        const Value& told = reply["records"];
        Value team = told;
        team.set("name", told["player_name"])
            .set("level", told["lev"])
            .set("guild", told["guild_name"])
            .set("is_attack", record["is_attack"])
            .set("has_win", record["win"].toInt())
            .set("heroes", OpponentTeam(told, {.isRobot = told["is_robot"].number() != 0}).heroes);
        window.openWindow("arena_record_player_info", {{"team", team}});
      });
}

void shareArenaRecord(ArenaRecordWindow&, const Value& record) {
  shareRecord(sharePayload(record, opponentOfRecord(record))
                  .set("is_attack", record["is_attack"])
                  .set("id", record["id"]));
}

template <bool isDataOnly>
void replayArenaRecord(ArenaRecordWindow& window, const Value& record) {
  const auto show = [&window, record](const Value& report) {
    replayRecord(report, isDataOnly, record["is_attack"].toInt() != 1, window.replayOptions());
  };
  window.cache.fetch(
      window, record["id"],
      record.has("mode") ? mid::ARENA_MODE_RECORD_DETAIL : mid::LOAD_ARENA_FIGHT_REPORT,
      {{"player_id", selfPlayer().playerID}, {"report_key", record["report_key"]}}, show);
}

const Registered<RecordKind> arenaRecordKind{{.type = CampaignType::ARENA,
                                              .line = arenaLine,
                                              .share = shareArenaRecord,
                                              .replay = replayArenaRecord<false>,
                                              .showData = replayArenaRecord<true>,
                                              .showOpponent = showArenaOpponent}};

// A fight that somebody has shared in the chat. `isAttack` and `win` are the sharer's.
class ArenaShareWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value report = params["report"];
    const Value replay = recordReplayParams(report).value_or(Value());
    const bool attackerWon = params["win"].toInt() == params["isAttack"].toInt();
    showSide(params, "attacker", replay["herosA"], attackerWon);
    showSide(params, "defender", replay["herosB"][0], !attackerWon);
    const bool isDefense = params["isAttack"].toInt() != 1;
    onTap("replay_btn", [=] { replayRecord(report, false, isDefense); });
    onTap("data_btn", [=] { replayRecord(report, true, isDefense); });
  }

  void showSide(const Value& params, const std::string& side, const Value& team, bool hasWon) {
    showDuelSide(*this, side, params, hasWon);
    node(side + "_lost")->setVisible(!hasWon);
    setTeam(*node(side + "_team"), unitsOf<Hero>(team), {},
            {.petPlace = TeamStrip::PetPlace::None, .cell = 72, .gap = 6, .showLevel = true});
  }
};
WINDOW(ArenaShareWindow)

const Registered<ReopenAfterBattle> recordsAfterReplay{
    {.names = {"arena_record", "new_arena_record"},
     .order = 3,
     .fits = [](const SuspendedWindow& window) { return window.status.has("records"); },
     // The arena below opens only after its own reply, and would cover this.
     .load = [](Done done) { model<Arena>().loadArenaInfo(done); },
     .open =
         [](const SuspendedWindow& window, const Value&) {
           openWindow(window.name, {{"records", window.status["records"]},
                                    {"type", window.status["mytype"]},
                                    {"reports", window.status["reports"]}});
         }}};

}  // namespace
}  // namespace vyn
