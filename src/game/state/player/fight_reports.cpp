#include <algorithm>

#include "base/requests/push.h"
#include "base/storage/database.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/event.h"
#include "names/mid.h"

// Which reports of arena fights the player hasn't seen yet. The device remembers those that were.
namespace vyn {
namespace {

const OnPush arena{Push::LoginPart, mid::LOAD_ARENA_FIGHT_RECORDS,
                   [](const Value& reply) { selfPlayer().loadArenaRecordEvent(reply["records"]); }};
const OnPush peakArena{Push::LoginPart, mid::PEAK_RECORDS,
                       [](const Value& records) { selfPlayer().peakRecordEvent(records); }};

// Takes one equal key away for each that was seen, and tells whoever shows the mark.
bool checkUnseen(std::vector<std::string> keys, const std::string& table, int mark) {
  for (const Value& row : db::openGameData().rows(
           "SELECT report_key FROM " + table + " WHERE playerID = ?", {selfPlayer().playerID})) {
    auto seen = std::ranges::find(keys, row["report_key"].text());
    if (seen != keys.end()) keys.erase(seen);
  }
  if (!keys.empty()) dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", mark}});
  return !keys.empty();
}

}  // namespace

void SelfPlayer::loadArenaRecordEvent(const Value& records) {
  newReportKeyTable.clear();
  for (const Value& record : records) {
    if (record.has("report_key")) newReportKeyTable.push_back(record["report_key"].text());
  }
  arenaRedMarkEnable = checkUnseen(newReportKeyTable, "arenaReportKeys", CheckMiddleRed::ARENA);
}

void SelfPlayer::peakRecordEvent(const Value& records) {
  newPeakReportKeyTable.clear();
  std::vector<std::string> byOthers;
  for (const Value& record : records) {
    if (!record.has("report_key")) continue;
    newPeakReportKeyTable.push_back(record["report_key"].text());
    if (isSomebodyElse(record["attacker_player_id"]))
      byOthers.push_back(newPeakReportKeyTable.back());
  }
  peakArenaRedMarkEnable = checkUnseen(byOthers, "peakArenaReportKeys", CheckMiddleRed::PEAK);
}

}  // namespace vyn
