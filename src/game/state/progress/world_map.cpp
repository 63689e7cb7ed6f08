#include "game/state/progress/world_map.h"

#include "base/models/record_fields.h"
#include "base/requests/push.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/InstanceType.h"
#include "names/NoticeType.h"
#include "names/StageLevel.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(WorldMap)

namespace {

constexpr RecordField<WorldMap> chapterFields[] = {
    {&WorldMap::normal_chapter_id, "normal_chapter_id"},
    {&WorldMap::normal_campaign_id, "normal_campaign_id"},
    {&WorldMap::normal_stars, "normal_stars"},
    {&WorldMap::normal_bonus_id, "normal_bonus_id"},
    {&WorldMap::super_chapter_id, "super_chapter_id"},
    {&WorldMap::super_campaign_id, "super_campaign_id"},
    {&WorldMap::super_stars, "super_stars"},
    {&WorldMap::super_bonus_id, "super_bonus_id"}};
constexpr RecordField<ChapterEvent> eventFields[] = {{&ChapterEvent::chapter_id, "chapter_id"},
                                                     {&ChapterEvent::left_times, "left_times"},
                                                     {&ChapterEvent::cost, "cost"},
                                                     {&ChapterEvent::val, "val"},
                                                     {&ChapterEvent::record, "record"}};
constexpr RecordField<TrialInfo> trialFields[] = {{&TrialInfo::id, "id"},
                                                  {&TrialInfo::leftTimes, "left_times"},
                                                  {&TrialInfo::isOpen, "is_open"},
                                                  {&TrialInfo::maxTimes, "max_times"},
                                                  {&TrialInfo::lastID, "last_id"}};

void applyTrial(std::map<int, TrialInfo>& infos, const Value& record) {
  if (record["id"].maybeNumber()) readRecord(trialFields, infos[record["id"].toInt()], record);
}

ChapterEvent chapterEventOf(const Value& record) {
  ChapterEvent found;
  readRecord(eventFields, found, record);
  return found;
}

const OnPush chaptersAtLogin{Push::LoginPart, mid::LOAD_WORLD_MAP,
                             [](const Value& info) { model<WorldMap>().applyChapterInfo(info); }};
const OnPush trialsAtLogin{Push::LoginPart, mid::LOAD_TRIAL_INFOS,
                           [](const Value& reply) { model<WorldMap>().applyTrialInfos(reply); }};
const OnPush campaignOpened{Push::Notice, NoticeType::OPEN_CAMPAIGN,
                            [](const Value&) { model<WorldMap>().reloadWorldMap(); }};
const OnPush trialOpened{Push::Notice, NoticeType::OPEN_TRIAL,
                         [](const Value&) { model<WorldMap>().reloadTrialInfos(); }};

}  // namespace

WorldMap::WorldMap()
    : worldMapOnce_(*this, mid::LOAD_WORLD_MAP,
                    [this](const Value& reply) {
                      applyWorldMap(reply);
                      dispatchEvent(event::MAP_DETAIL_UPDATE);
                    }),
      trialsOnce_(*this, mid::LOAD_TRIAL_INFOS,
                  [this](const Value& reply) { applyTrialInfos(reply); }) {}

void WorldMap::onRegister() {
  registerEvent(event::BATTLE_ENDED, [this](const Event& event) { onBattleEnded(event); });
  registerEvent(event::NEW_DAY, [this](const Event&) {
    worldMapOnce_.forget();
    trialsOnce_.forget();
  });
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) { worldMapOnce_.forget(); });
  registerEvent(event::NEW_FUNC_OPEN, [this](const Event& event) {
    if (event["params"].toInt() == FunctionID::ID_SUPER_CAMPAGIN) reloadWorldMap();
  });
}

void WorldMap::reloadWorldMap() {
  worldMapOnce_.forget();
  loadWorldMap();
}

void WorldMap::reloadTrialInfos() {
  trialsOnce_.forget();
  loadTrialInfos();
}

int WorldMap::triesLeft(int stage) const {
  return lookUp(worldMaps, stage).dailyLimit.value_or(eliteTriesPerDay);
}

int WorldMap::chestOf(int type) const {
  return type == CampaignType::SUPER ? super_bonus_id : normal_bonus_id;
}

int WorldMap::starsOf(int type) const {
  return type == CampaignType::SUPER ? super_stars : normal_stars;
}

bool WorldMap::canOpenChest(int type) const {
  return chestOf(type) && starsOf(type) >= tables::campaignBonus->starNum(chestOf(type));
}

void WorldMap::openChest(int type, Done done) {
  ask(mid::GET_BONUS_AWARD, {{"bonus_id", chestOf(type)}})
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) { applyChapterInfo(reply["chapter_info"]); })
      .then(done);
}

void WorldMap::sweep(const Value& params, Done done) {
  const auto allSweeps = [](const Value& reply) {
    Value awards = Value::list();
    for (const Value& one : reply["sweeps"]) {
      for (const Value& award : one["awards"]) awards.add(award);
    }
    return awards;
  };
  ask(mid::SWEEP_CAMPAIGN, params)
      .spend([](const Value& reply) { return reply["spent"]; })
      .grant(allSweeps, Show::ByCaller)
      .grant("bonus", Show::ByCaller)
      .onOk([this](const Value& reply) {
        applyProgress(reply);
        dispatchEvent(event::MAP_DETAIL_UPDATE);
      })
      .then(done);
}

void WorldMap::resetTries(int stage, Done done) {
  ask(mid::RESET_CAMPAIGN, {{"campaign_id", stage}})
      .onOk([this](const Value& reply) { applyStages(reply["campaigns"]); })
      .then(done);
}

void WorldMap::drawGacha(int chapter, Done done) {
  ask(mid::GET_CHAPTER_GACHA_AWARD, {{"chapter_id", chapter}})
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) { handleChapterEvent(reply); })
      .then(done);
}

void WorldMap::applyChapterInfo(const Value& info) {
  readChanges(chapterFields, *this, info);
  // A player who has reached a stage has won the one before it.
  StoryData::get().setStageID(tables::campaign->lastCampaignID(normal_campaign_id));
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY);
}

void WorldMap::applyStages(const Value& records) {
  for (const Value& record : records) {
    if (!record["campaign_id"].maybeNumber()) continue;
    const int id = record["campaign_id"].toInt();
    StageProgress& stage = worldMaps[id] = {};
    stage.star = record["star"].toInt();
    if (record.has("daily_limit")) stage.dailyLimit = record["daily_limit"].toInt();
    stage.resetCount = record["reset_count"].toInt();
    stage.is_partner_drop = record["is_partner_drop"].toInt();
    if (stage.star > 0 && tables::campaign->campaignType(id) == CampaignTable::NORMAL_STAGE) {
      StoryData::get().setStageID(id);
    }
  }
}

void WorldMap::applyWorldMap(const Value& reply) {
  for (const char* mode : {"normal", "super", "challenge"}) applyStages(reply[mode]);
  for (const Value& record : reply["chapter_events"]) {
    chapterEvents[record["chapter_id"].toInt()] = chapterEventOf(record);
  }
  applyChapterInfo(reply["chapter_info"]);
}

void WorldMap::applyTrialInfos(const Value& reply) {
  const auto replace = [this](auto& infos, const Value& records, const Value& stages) {
    infos.clear();
    for (const Value& record : records) applyTrial(infos, record);
    for (const Value& stage : stages) {
      if (!stage["campaign_id"].maybeNumber()) continue;
      (worldMaps[stage["campaign_id"].toInt()] = {}).star = stage["star"].toInt();
    }
  };
  const Value &trials = reply["trial_info"], &challenges = reply["challenge_info"];
  replace(trialInfos, trials["trials"], trials["campaigns"]);
  replace(challengeInfos, challenges["challenges"], challenges["campaigns"]);
  trialsOnce_.setLoaded();
}

void WorldMap::handleChapterEvent(const Value& reply) {
  if (!reply["chapter_event"].has("chapter_id")) return;
  ChapterEvent found = chapterEventOf(reply["chapter_event"]);
  found.is_new = !chapterEvents.contains(found.chapter_id);
  chapterEvents[found.chapter_id] = found;
}

void WorldMap::applyProgress(const Value& reply) {
  applyChapterInfo(reply["chapter_info"]);
  handleChapterEvent(reply);
  applyStages(reply["campaigns"]);
  applyTrial(trialInfos, reply["trial"]);
  applyTrial(challengeInfos, reply["challenge"]);
}

void WorldMap::applyResult(const Value& reply, int stage) {
  applyProgress(reply);
  for (const Value& record : reply["campaigns"]) {
    const Value& id = record["campaign_id"];
    if (!id.maybeNumber() || id.toInt() == stage || record["star"].maybeNumber() != 0) continue;
    newOpenCampaignId = id.toInt();
    oldCampaignId = stage;
  }
}

void WorldMap::onBattleEnded(const Event& event) {
  if (event["instance_type"].toInt() != InstanceType::INSTANCE || !event["is_win"]) return;
  const int stage = event["instance_id"].toInt(), map = tables::stage->mapID(stage);
  const auto entry = worldMaps.find(map);
  if (entry == worldMaps.end() || !entry->second.pass(stage, StageLevel::HELL)) return;

  const int next = tables::map->nextMapID(map).value_or(0);
  if (!next || stage != tables::stage->lastStageAtLevel(map, StageLevel::NORMAL)) return;
  const int first = tables::map->firstStage(next).value_or(0);
  (worldMaps[next] = {}).current_stage_id = first;
  levels[next] = tables::stage->lev(first);
  newMap = next;
}

int WorldMap::getLastOpenStage(int mapID) const {
  const int passed = lookUp(worldMaps, mapID).passed_stage_id;
  const int next = tables::stage->nextStageID(passed);
  return tables::stage->hasStage(next) ? next : passed;
}

int getMissionGoIDs(const std::vector<int>& goIDs) {
  int best = nth(goIDs, 1);
  for (int stage : goIDs) {
    if (model<WorldMap>().starOf(stage) == 3) best = std::max(best, stage);
  }
  return best;
}

}  // namespace vyn
