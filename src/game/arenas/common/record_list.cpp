#include "game/arenas/common/record_list.h"

#include "game/arenas/records/fight_reports.h"
#include "game/ui/icons/player_icon.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

void fillRecordRow(ArenaRecordWindow& window, const RecordKind& kind, LayoutHost& row,
                   const Value& record) {
  showRecordLine(row, *kind.line(record), record["time"]);
  row.setShown({{"data_btn", kind.showData != nullptr}, {"share_btn", kind.share != nullptr}});
  row.setTexts({{"replay_btn", tr(kind.showData ? "ARENA_RECORD_REPLAY" : "ARENA_RECORD_SELECT")}});
  if (!kind.showData) row.node("share_btn")->setPosition(row.node("data_btn")->position());
  const auto bind = [&](const char* name, const RecordKind::Action& action) {
    if (action) row.onTap(name, [&window, &action, record] { action(window, record); });
  };
  bind("face", kind.showOpponent);
  bind("share_btn", kind.share);
  bind("replay_btn", kind.replay);
  bind("data_btn", kind.showData);
}

}  // namespace

Value opponentOfRecord(const Value& record, const std::string& attacker,
                       const std::string& defender) {
  const std::string& side = record["is_attack"].toInt() == 1 ? defender : attacker;
  Value opponent{{"player_name", record[side + "name"]},
                 {"avatar_id", record[side + "avatar"]},
                 {"avatar_frame_id", record[side + "avatar_frame"]}};
  for (const char* field : {"lev", "conquer_lev", "conquer_loop_id"}) {
    opponent.set(field, record[side + field]);
  }
  return opponent;
}

std::string timeAgo(const Value& time) {
  if (time.isNothing()) return "";
  const double age = serverTime().getServerTime() - time.number();
  return secondsToString(std::max(age, 1.0), {.toText = true, .isShort = true}) + tr("BEFORE");
}

void showRecordLine(LayoutHost& row, const RecordLine& line, const Value& time) {
  setPlayerAvatar(*row.node("face"), playerBadge(line.opponent));
  row.setTexts({{"name", line.opponent["player_name"].text()}, {"time", timeAgo(time)}});
  row.setShown({{"win", line.hasWon}, {"lose", !line.hasWon}});
  if (!row.nodeByName("note")) return;
  row.setTexts({{"note", line.note}});
  if (line.note.empty()) return;
  Node& mark = *row.node(line.hasWon ? "win" : "lose");
  mark.setPosition(mark.position() + Point{0, 20});
}

void showDuelSide(LayoutHost& host, const std::string& side, const Value& params, bool hasWon) {
  host.label(side + "_name")->setText(params[side + "Name"].text());
  host.node(side + "_won")->setVisible(hasWon);
  setPlayerAvatar(*host.node(side + "_face"),
                  {.avatarId = params[side + "Avatar"].toInt(),
                   .avatarFrameId = params[side + "AvatarFrame"].toInt(),
                   .level = params[side + "Lev"].toInt(),
                   .showLevel = true});
}

Value sharePayload(const Value& record, const Value& opponent) {
  return {{"enemy_name", opponent["player_name"].text()},
          {"player_id", selfPlayer().playerID},
          {"player_name", selfPlayer().playerName},
          {"time", record["time"]}};
}

void shareRecord(const Value& payload) {
  openWindow("record_share_menu", {{"message", toJson(payload)}});
}

ReplayOptions ArenaRecordWindow::replayOptions() const {
  return {.window = name(),
          .status = {{"mytype", type_}, {"records", records_}, {"reports", cache.reports}}};
}

void ArenaRecordWindow::willOpen(const Value& params) {
  type_ = params["type"].toInt(CampaignType::ARENA);
  records_ = params["records"];
  cache.reports = params["reports"];
  model<FightReports>().cancelArenaRedMark(type_);

  const auto& kinds = Registered<RecordKind>::all();
  const auto kind = std::ranges::find(kinds, type_, &RecordKind::type);
  std::vector<Value> listed;
  for (const Value& record : records_) {
    if (kind != kinds.end() && kind->line(record)) listed.push_back(record);
  }
  list("list")->show(listed, [this, kind](LayoutHost& row, const Value& record) {
    fillRecordRow(*this, *kind, row, record);
  });
}
WINDOW(ArenaRecordWindow)

}  // namespace vyn
