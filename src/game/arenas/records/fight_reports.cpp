#include "game/arenas/records/fight_reports.h"

#include <algorithm>

#include "base/requests/push.h"
#include "base/storage/database.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(FightReports)

namespace {

FightReports& reports() { return model<FightReports>(); }

void tellOfReports(int mark) { dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", mark}}); }

// Each key that was seen takes one equal key away.
bool hasUnseen(std::vector<std::string> keys, const std::string& table) {
  for (const Value& row : db::openGameData().rows(
           "SELECT report_key FROM " + table + " WHERE playerID = ?", {selfPlayer().playerID})) {
    auto seen = std::ranges::find(keys, row["report_key"].text());
    if (seen != keys.end()) keys.erase(seen);
  }
  return !keys.empty();
}

const OnPush reportPushes[] = {
    {Push::LoginPart, mid::LOAD_ARENA_FIGHT_RECORDS,
     [](const Value& reply) { reports().loadArenaRecordEvent(reply["records"]); }},
    {Push::LoginPart, mid::PEAK_RECORDS,
     [](const Value& records) { reports().peakRecordEvent(records); }},
    {Push::Notice, NoticeType::ARENA,
     [](const Value&) {
       reports().arenaRedMarkEnable = true;
       reports().loadArenaReports();
       tellOfReports(CheckMiddleRed::ARENA);
     }},
    {Push::Notice, NoticeType::TOP,
     [](const Value&) {
       reports().peakArenaRedMarkEnable = true;
       reports().loadPeakArenaReports();
       tellOfReports(CheckMiddleRed::PEAK);
     }},
    {Push::Notice, NoticeType::CHAMPIONS_LEAGUE, [](const Value&) {
       reports().championsRedMarkEnable = true;
       dispatchEvent(event::CHAMPIONS_CHECK_REDMARK);
     }}};

}  // namespace

void FightReports::loadArenaReports() {
  ask(mid::LOAD_ARENA_FIGHT_RECORDS).onOk([this](const Value& reply) {
    loadArenaRecordEvent(reply["records"]);
  });
}

void FightReports::loadPeakArenaReports(Done done) {
  ask(mid::PEAK_RECORDS)
      .onOk([this](const Value& records) { peakRecordEvent(records, true); })
      .then(done, Ask::OnlyOk);
}

void FightReports::loadArenaRecordEvent(const Value& records) {
  newReportKeyTable.clear();
  for (const Value& record : records) {
    if (record.has("report_key")) newReportKeyTable.push_back(record["report_key"].text());
  }
  arenaRedMarkEnable = hasUnseen(newReportKeyTable, "arenaReportKeys");
  if (arenaRedMarkEnable) tellOfReports(CheckMiddleRed::ARENA);
}

void FightReports::peakRecordEvent(const Value& records, bool countsOwnFights) {
  newPeakReportKeyTable.clear();
  std::vector<std::string> counted;
  for (const Value& record : records) {
    if (!record.has("report_key")) continue;
    newPeakReportKeyTable.push_back(record["report_key"].text());
    if (countsOwnFights || record["attacker_player_id"].integer() != selfPlayer().playerID) {
      counted.push_back(newPeakReportKeyTable.back());
    }
  }
  peakArenaRedMarkEnable = hasUnseen(counted, "peakArenaReportKeys");
  if (peakArenaRedMarkEnable) tellOfReports(CheckMiddleRed::PEAK);
}

}  // namespace vyn
