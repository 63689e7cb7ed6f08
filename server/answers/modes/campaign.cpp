#include "base/tables/vip.h"
#include "engine/core/random.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/answers/guild/lending.h"
#include "server/answers/modes/stages.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

namespace server {
using vyn::CampaignTable, vyn::CampaignType, vyn::ChapterTable, vyn::mid;

INITIAL_VALUE("chapter_events") { return Value::record(); }
INITIAL_VALUE("star_chests") { return Value::record(); }  // the last one opened, by mode
DAILY_RESET("elite_wins") { return Value::record(); }
DAILY_RESET("elite_resets") { return Value::record(); }

namespace {

// -- Stages

std::vector<int> stagesOfMode(int type) {
  std::vector<int> all;
  const ChapterTable& chapters = *vyn::tables::chapter;
  const auto& ofChapter = type == CampaignType::SUPER ? chapters.super : chapters.normal;
  for (int chapter : chapters.ids()) {
    all.insert(all.end(), ofChapter(chapter).begin(), ofChapter(chapter).end());
  }
  return all;
}

bool isEliteStage(int stage) {
  return vyn::tables::campaign->campaignType(stage) == CampaignTable::ELITE_STAGE;
}

bool hasReached(const Value& player, int stage) {
  const CampaignTable& rows = *vyn::tables::campaign;
  for (int needed : {rows.lastCampaignID(stage), rows.relateCampaign(stage)}) {
    if (needed && starOf(player, needed) == 0) return false;
  }
  return !isEliteStage(stage) ||
         isInTable(openFunctions(player), vyn::FunctionID::ID_SUPER_CAMPAGIN);
}

int eliteTriesLeft(const Value& player, int stage) {
  return vyn::eliteTriesPerDay - player["elite_wins"][std::to_string(stage)].toInt();
}

Value stageRecord(const Value& player, int stage) {
  Value record{{"campaign_id", stage}, {"star", starOf(player, stage)}};
  if (!isEliteStage(stage)) return record;
  return record.set("daily_limit", eliteTriesLeft(player, stage))
      .set("reset_count", player["elite_resets"][std::to_string(stage)].toInt());
}

Value reachedStages(const Value& player, int type) {
  Value records = Value::list();
  for (int stage : stagesOfMode(type)) {
    if (hasReached(player, stage)) records.add(stageRecord(player, stage));
  }
  return records;
}

// -- Stars

int starsOfMode(const Value& player, int type) {
  int stars = 0;
  for (int stage : stagesOfMode(type)) stars += starOf(player, stage);
  return stars;
}

// 0 when all are opened.
int nextChest(const Value& player, int type) {
  const vyn::CampaignStarBonusTable& chests = *vyn::tables::campaignBonus;
  if (const int last = player["star_chests"][std::to_string(type)].toInt()) {
    return chests.nextID(last);
  }
  for (int id : chests.ids()) {
    if (chests.bonusType(id) == type) return id;
  }
  return 0;
}

Value chapterInfo(const Value& player) {
  Value info;
  for (int type : {CampaignType::NORMAL, CampaignType::SUPER}) {
    const std::string mode = type == CampaignType::NORMAL ? "normal" : "super";
    const Value reached = reachedStages(player, type);
    const int furthest = reached[reached.size() - 1]["campaign_id"].toInt();
    info.set(mode + "_campaign_id", furthest);
    info.set(mode + "_chapter_id", vyn::tables::campaign->chapter(furthest));
    info.set(mode + "_stars", starsOfMode(player, type));
    info.set(mode + "_bonus_id", nextChest(player, type));
  }
  return info;
}

// -- Chapter events

void findChapterEvent(Value& player, int chapter) {
  const ChapterTable& rows = *vyn::tables::chapter;
  const auto isWon = [&](int stage) { return starOf(player, stage) > 0; };
  if (!rows.eventType(chapter) || !std::ranges::all_of(rows.eventCondition(chapter), isWon)) return;
  Value found{{"chapter_id", chapter}, {"left_times", rows.eventOpenTimes(chapter)}, {"cost", 0}};
  if (rows.eventType(chapter) == ChapterTable::HiddenBoss) {
    const double life = vyn::monsterRecord(rows.eventBossId(chapter)).getHpLimit(false);
    found.set("val", 0).set("record", std::llround(life));
  }
  player.edit("chapter_events").set(std::to_string(chapter), found);
}

// Energy that is spent in a chapter brings more tries of its event.
void feedChapterEvent(Value& player, int chapter, int energy) {
  const std::string key = std::to_string(chapter);
  if (!player["chapter_events"].has(key)) return findChapterEvent(player, chapter);
  Value& found = player.edit("chapter_events").edit(key);
  const int need = std::max(vyn::tables::chapter->eventEnergyNeed(chapter), 1);
  const int cost = found["cost"].toInt() + energy;
  found.set("left_times", found["left_times"].toInt() + cost / need);
  found.set("cost", cost % need);
}

// Takes one try.
Value& tryChapterEvent(Value& player, int chapter, ChapterTable::EventType type) {
  const std::string key = std::to_string(chapter);
  const int left = player["chapter_events"][key]["left_times"].toInt();
  if (vyn::tables::chapter->eventType(chapter) != type || left <= 0) throw Refusal{notPossible};
  return player.edit("chapter_events").edit(key).set("left_times", left - 1);
}

// -- Fights

void checkChapterStage(const Value& player, World&, int stage, int times) {
  if (!hasReached(player, stage)) throw Refusal{notPossible};
  if (isEliteStage(stage) && eliteTriesLeft(player, stage) < times) throw Refusal{notPossible};
}

void countChapterWins(Value& player, World&, int stage, int times, Value& reply) {
  const CampaignTable& rows = *vyn::tables::campaign;
  const std::string key = std::to_string(stage);
  if (isEliteStage(stage)) {
    player.edit("elite_wins").set(key, player["elite_wins"][key].toInt() + times);
  } else if (rows.fightType(stage) == CampaignType::NORMAL) {
    player.set("stage", std::max(player["stage"].toInt(), stage));
  }
  const int chapter = rows.chapter(stage);
  feedChapterEvent(player, chapter, rows.energyCost(stage) * times);
  reply.set("chapter_event", player["chapter_events"][std::to_string(chapter)]);
  reply.set("chapter_info", chapterInfo(player));

  // What it has opened, with its own next stage at the end.
  reply.edit("campaigns").add(stageRecord(player, stage));
  for (const auto* needs : {&rows.relateCampaign, &rows.lastCampaignID}) {
    for (int other : rows.ids()) {
      if ((*needs)(other) != stage || !hasReached(player, other)) continue;
      reply.edit("campaigns").add(stageRecord(player, other));
    }
  }
}

const Registered<StageKind> chapterStages{
    {{CampaignType::NORMAL, CampaignType::SUPER}, checkChapterStage, countChapterWins}};

void winStagesUpTo(Value& player, int type, int last) {
  for (int stage : stagesOfMode(type)) {
    player.edit("stage_stars").set(std::to_string(stage), stage <= last ? Value(3) : Value());
  }
  if (type != CampaignType::NORMAL) return;
  player.set("stage", last).set("chapter_events", Value::record());
  for (int chapter : vyn::tables::chapter->ids()) findChapterEvent(player, chapter);
}

}  // namespace

ANSWER(mid::LOAD_WORLD_MAP) {
  // The login reads the chapters' fields at the top.
  Value reply = chapterInfo(player);
  reply.set("chapter_info", Value(reply));
  reply.set("normal", reachedStages(player, CampaignType::NORMAL));
  reply.set("super", reachedStages(player, CampaignType::SUPER));
  for (const auto& [chapter, found] : player["chapter_events"].fields()) {
    reply.edit("chapter_events").add(found);
  }
  return reply;
}

ANSWER(mid::RESET_CAMPAIGN) {
  const int stage = request["campaign_id"].toInt();
  const std::string key = std::to_string(stage);
  const int resets = player["elite_resets"][key].toInt();
  if (!isEliteStage(stage) || eliteTriesLeft(player, stage) > 0 ||
      resets >= vyn::tables::vip->resetFuben(player["vip"].integer())) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", vyn::eliteResetCost(resets));
  player.edit("elite_resets").set(key, resets + 1);
  player.edit("elite_wins").remove(key);
  return {{"campaigns", Value::list({stageRecord(player, stage)})}};
}

ANSWER(mid::GET_BONUS_AWARD) {
  const vyn::CampaignStarBonusTable& chests = *vyn::tables::campaignBonus;
  const int chest = request["bonus_id"].toInt(), type = chests.bonusType(chest);
  if (!chests.has(chest) || chest != nextChest(player, type) ||
      starsOfMode(player, type) < chests.starNum(chest)) {
    throw Refusal{notPossible};
  }
  player.edit("star_chests").set(std::to_string(type), chest);
  Value awards = Value::list();
  for (const auto& [money, amount] : {std::pair{"crystal", chests.awardCrystal(chest)},
                                      std::pair{"mana", chests.awardMana(chest)}}) {
    earn(player, money, amount);
    if (amount > 0) awards.add({{"table_id", -1}, {"type", money}, {"item_num", amount}});
  }
  for (const Gift& gift : giftsOf(chests.awardID(chest), chests.awardNum(chest))) {
    awards.add(grant(player, {gift})[0]);
  }
  return {{"awards", awards}, {"chapter_info", chapterInfo(player)}};
}

ANSWER(mid::GET_CHAPTER_GACHA_AWARD) {
  const ChapterTable& rows = *vyn::tables::chapter;
  const int chapter = request["chapter_id"].toInt();
  const Value found = tryChapterEvent(player, chapter, ChapterTable::Gacha);
  const int prize = engine::dice().whole(1, static_cast<int>(rows.rewardDisplay(chapter).size()));
  const Gift drawn{vyn::nth(rows.rewardDisplay(chapter), prize),
                   vyn::nth(rows.rewardDisplayNums(chapter), prize)};
  return {{"awards", Value::list({grantReward(player, drawn)})}, {"chapter_event", found}};
}

// The boss keeps its wounds. Once it has fallen it pays, and comes back unhurt.
ANSWER(mid::FIGHT_CHAPTER_BOSS) {
  const int chapter = request["chapter_id"].toInt();
  // Rounded up, so that the blow which takes the last of its life counts as that.
  const int64_t damage = Value(std::ceil(request["total_damage"].number())).toInt();
  if (damage < 0) throw Refusal{implausibleResult};
  const BegunFight fight =
      fightFromResult(player, {CampaignType::CHAPTER_BOSS, chapter, request, {.allowsRent = true}});
  payRent(player, request);
  Value& found = tryChapterEvent(player, chapter, ChapterTable::HiddenBoss);
  const bool hasFallen = found["val"].integer() + damage >= found["record"].integer();
  const Value after = found.set("val", hasFallen ? 0 : found["val"].integer() + damage);
  Value reply = settleFight(player, fight, hasFallen ? 1 : 0);
  if (hasFallen) {
    const ChapterTable& rows = *vyn::tables::chapter;
    for (const Gift& prize :
         giftsOf(rows.rewardDisplay(chapter), rows.rewardDisplayNums(chapter))) {
      reply.edit("items").add(grantReward(player, prize));
    }
  }
  return reply.set("chapter_event", after);
}

// Something is left to win, and a chest to open.
VETERAN(campaign, Belongings) {
  winStagesUpTo(player, CampaignType::NORMAL, 103005);
  winStagesUpTo(player, CampaignType::SUPER, 103101);
  player.edit("stage_stars").set("103004", 2);
  player.edit("star_chests").set(std::to_string(CampaignType::NORMAL), 104);
}

// "given stages_won 101003": with three stars, and no others.
PREPARATION(stages_won) {
  winStagesUpTo(player, CampaignType::NORMAL, words[0].toInt());
  winStagesUpTo(player, CampaignType::SUPER, 0);
  player.set("star_chests", Value::record());
}

}  // namespace server
