#include "game/arenas/records/fight_reports.h"

#include <algorithm>

#include "base/requests/push.h"
#include "game/arenas/records/arena_storage.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/CheckMiddleRed.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(FightReports)

namespace {

FightReports& reports() { return model<FightReports>(); }

void notifyRedMark(int mark) { dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", mark}}); }

// Each key that was seen takes one equal key away.
bool hasUnseen(std::vector<std::string> keys, const ReportKeys& stored) {
  for (const std::string& key : stored.getAllReportKeys(selfPlayer().playerID)) {
    auto seen = std::ranges::find(keys, key);
    if (seen != keys.end()) keys.erase(seen);
  }
  return !keys.empty();
}

std::vector<std::string> reportKeysOf(const Value& records) {
  std::vector<std::string> keys;
  for (const Value& record : records) {
    if (record.has("report_key")) keys.push_back(record["report_key"].text());
  }
  return keys;
}

// What the player began is no news.
Value foughtByOthers(const Value& records) {
  Value others = Value::list();
  for (const Value& record : records) {
    const bool isOwn = record["is_attack"].toInt() == 1 ||
                       record["attacker_player_id"].integer() == selfPlayer().playerID;
    if (!isOwn) others.add(record);
  }
  return others;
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
       notifyRedMark(CheckMiddleRed::ARENA);
     }},
    {Push::Notice, NoticeType::TOP,
     [](const Value&) {
       reports().peakArenaRedMarkEnable = true;
       reports().loadPeakArenaReports();
       notifyRedMark(CheckMiddleRed::PEAK);
     }},
    {Push::Notice, NoticeType::CHAMPIONS_LEAGUE, [](const Value&) {
       reports().championsRedMarkEnable = true;
       dispatchEvent(event::CHAMPIONS_CHECK_REDMARK);
       dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY);
     }}};

}  // namespace

void FightReports::loadArenaReports() {
  ask(mid::LOAD_ARENA_FIGHT_RECORDS).onOk([this](const Value& reply) {
    loadArenaRecordEvent(reply["records"]);
  });
}

void FightReports::loadPeakArenaReports(Done done) {
  ask(mid::PEAK_RECORDS)
      .onOk([this](const Value& records) { peakRecordEvent(records); })
      .then(done.onlyOk());
}

void FightReports::cancelArenaRedMark(int campaignType) {
  const bool isPeak =
      campaignType == CampaignType::SUPER_ARENA || campaignType == CampaignType::SUPER_ARENA_OLD;
  if (campaignType == CampaignType::ARENA && std::exchange(arenaRedMarkEnable, false)) {
    db::record<ArenaReportKeys>().replace(selfPlayer().playerID, newReportKeyTable);
    notifyRedMark(CheckMiddleRed::ARENA_CANCEL);
  } else if (isPeak && std::exchange(peakArenaRedMarkEnable, false)) {
    db::record<PeakArenaReportKeys>().replace(selfPlayer().playerID, newPeakReportKeyTable);
    notifyRedMark(CheckMiddleRed::PEAK_CANCEL);
  }
}

void FightReports::loadArenaRecordEvent(const Value& records) {
  newReportKeyTable = reportKeysOf(records);
  arenaRedMarkEnable =
      hasUnseen(reportKeysOf(foughtByOthers(records)), db::record<ArenaReportKeys>());
  if (arenaRedMarkEnable) notifyRedMark(CheckMiddleRed::ARENA);
}

void FightReports::peakRecordEvent(const Value& records) {
  newPeakReportKeyTable = reportKeysOf(records);
  peakArenaRedMarkEnable =
      hasUnseen(reportKeysOf(foughtByOthers(records)), db::record<PeakArenaReportKeys>());
  if (peakArenaRedMarkEnable) notifyRedMark(CheckMiddleRed::PEAK);
}

}  // namespace vyn
