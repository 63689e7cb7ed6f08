#pragma once

#include "base/registered.h"
#include "game/arenas/common/report_replay.h"

// Lists of past fights.
namespace vyn {

// What a row shows of a past fight.
struct RecordLine {
  Value opponent;  // player_name, lev, avatar_id, avatar_frame_id, conquer_lev, conquer_loop_id
  bool hasWon = false;
  std::string note = {};  // below the result
};

// For records with `is_attack` that name each side's fields with a prefix, as "attack_name".
Value opponentOfRecord(const Value& record, const std::string& attacker = "attack_",
                       const std::string& defender = "defend_");
// "05m00s ago", "02h ago"; empty without a time.
std::string timeAgo(const Value& time);
// Fills in the nodes face, name, time, win and lose, and `note` if the row has one.
void showRecordLine(LayoutHost& row, const RecordLine& line, const Value& time);

// Fills in the nodes that begin with `side`, "attacker" or "defender": _face, _name and _won. The
// params name its player as attackerName, attackerLev, attackerAvatar and attackerAvatarFrame.
void showDuelSide(LayoutHost& host, const std::string& side, const Value& params, bool hasWon);

// What every shared fight sends to the chat: both names, the sharer's id and the time.
Value sharePayload(const Value& record, const Value& opponent);
void shareRecord(const Value& payload);

// The window "arena_record". Takes type (CampaignType), records, and the `reports` of its cache.
class ArenaRecordWindow : public BaseWindow {
 public:
  // What brings this list back after a replay.
  ReplayOptions replayOptions() const;
  ReportCache cache;

 private:
  void willOpen(const Value& params) override;

  int type_ = 0;
  Value records_;
};

// How that window shows the records of one arena. It is registered in the arena's own .cpp:
//
//   static const Registered<RecordKind> peakRecords{
//       {.type = CampaignType::SUPER_ARENA, .line = peakLine, .share = ..., .replay = ...}};
struct RecordKind {
  using Action = std::function<void(ArenaRecordWindow& window, const Value& record)>;

  int type = 0;
  std::function<std::optional<RecordLine>(const Value& record)> line;  // nothing: not listed
  Action share, replay;
  // Without it the records are matches, and their button offers the choice of a round.
  Action showData = {};
  Action showOpponent = {};
};

}  // namespace vyn
