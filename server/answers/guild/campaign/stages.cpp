#include "base/tables/hero.h"
#include "base/tables/shop.h"
#include "game/battle/rules/battle_const.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "names/mid.h"
#include "server/answers/guild/campaign/campaign.h"
#include "server/answers/shops/shop.h"
#include "server/mail.h"

namespace server::guild_campaign {
using vyn::mid;
namespace tables = vyn::tables;

namespace {

constexpr int versionWithShop = 2;
constexpr int64_t secondsOfQuickWin = 7 * OneDaySec;

Value& editStage(Value& player, int stage) {
  return player.edit("guild_campaign").edit("stages").edit(keyOf(stage));
}

Value& editChapter(Value& player, int chapter) {
  return player.edit("guild_campaign").edit("chapters").edit(keyOf(chapter));
}

int chapterOfRequest(const Value& request) {
  const int chapter = request["chapter_id"].toInt();
  if (!tables::teamDungeonSelect->has(chapter)) throw Refusal{notPossible};
  return chapter;
}

// Two of the chapter's rewards, and the next two for the next stage that is won.
std::vector<int> dropForGuild(Value& player, int chapter) {
  const std::vector<int>& items = tables::teamDungeonSelect->itemDisplay(chapter);
  std::vector<int> dropped;
  while (!items.empty() && dropped.size() < 2) {
    const int item = items[chapterOf(player, chapter)["drops"].size() % items.size()];
    editChapter(player, chapter).edit("drops").add(item);
    Value& store = player.edit("guild_campaign").edit("store");
    store.set(keyOf(item), store[keyOf(item)].toInt() + 1);
    dropped.push_back(item);
  }
  return dropped;
}

void clearChapter(Value& player, World& world, int chapter, int64_t time) {
  const vyn::TeamDungeonSelectTable& chapters = *tables::teamDungeonSelect;
  editChapter(player, chapter).set("win_time", time);
  Value& campaign = player.edit("guild_campaign");
  campaign.set("cleared", std::max(campaign["cleared"].toInt(), chapter));
  if (!campaign["is_behind"]) {
    broadcastInGuild(world, "We have cleared " + chapters.chapterName(chapter) + "!");
  }

  const auto ranking = rankingOf(player, chapter);
  const auto own = std::ranges::find(ranking, self, &std::pair<int, int64_t>::first);
  if (own == ranking.end()) return;
  const int rank = static_cast<int>(own - ranking.begin()) + 1;
  const bool wasQuick =
      time - chapterOf(player, chapter)["start_time"].integer() < secondsOfQuickWin;
  const int64_t coins = chapters.coinReward(chapter) * (100 + vyn::bonusOfDamageRank(rank)) / 100 +
                        (wasQuick ? chapters.additionReward(chapter) : 0);
  sendMail(player, {.title = chapters.chapterName(chapter) + " is cleared",
                    .content = "Your best fight reached rank " + std::to_string(rank) +
                               " in the guild. Here is your share.",
                    .money = {{"team_dungeon_coin", coins}},
                    .sender = ownGuild(player)["name"].text()});
}

Value monsterStatus(const Value& player, int stage) {
  const Value lives = hpOf(player, stage);
  Value waves = Value::list();
  for (size_t wave = 0; wave < lives.size(); ++wave) {
    const std::vector<int> ids =
        tables::battle->monsters(tables::teamCampaign->fightID(stage), static_cast<int>(wave) + 1);
    Value monsters = Value::list();
    for (size_t place = 0; place < ids.size(); ++place) {
      const bool isWounded = !(lives[wave][place] == maxHpOf(stage)[wave][place]);
      monsters.add({{"table_id", ids[place]},
                    {"lev", tables::hero->level(ids[place])},
                    {"color", tables::hero->color(ids[place])},
                    {"health", isWounded ? 1 : 0},
                    {"hp", isWounded ? lives[wave][place] : Value()}});
    }
    waves.add(monsters);
  }
  return waves;
}

Value openForOfficer(const Value& request, Value& player, World& world, bool resets) {
  catchUp(player, world);
  requireOfficer(player);
  const int chapter = chapterOfRequest(request);
  if (!mayOpenChapter(player, chapter)) throw Refusal{chapterOutOfReach};
  if (static_cast<bool>(chapterOf(player, chapter)) != resets) throw Refusal{notPossible};
  spendHuoyue(player, tables::teamDungeonSelect->dungeonOpen(chapter));
  startChapter(player, chapter, world.now());
  return {{"guild_huoyue", player["guild_huoyue"]}, {"chapter_list", chapterList(player)}};
}

template <int shop>
bool isChapterShopOpen(const Value& player, int64_t) {
  return hasSeenStart(player, tables::shop->teamDungeonHomologousId(shop));
}
const Registered<ShopGate> outpostStore{{101, isChapterShopOpen<101>}};
const Registered<ShopGate> fortressStore{{102, isChapterShopOpen<102>}};

}  // namespace

Value recordOfMember(const Value& player, int member) {
  return member == self ? asOthersSee(player) : neighbour(member);
}

bool isMember(const Value& player, int member) {
  return member == self || isInTable(matesOf(player), member);
}

// -- Chapters

const Value& chapterOf(const Value& player, int chapter) {
  return player["guild_campaign"]["chapters"][keyOf(chapter)];
}

bool mayOpenChapter(const Value& player, int chapter) {
  return chapter <= player["guild_campaign"]["cleared"].toInt() + 1;
}

void startChapter(Value& player, int chapter, int64_t now) {
  editChapter(player, chapter) = Value{{"start_time", now}};
  for (int stage : tables::teamCampaign->stagesOf(chapter))
    editStage(player, stage) = Value::record();
}

bool hasSeenStart(const Value& player, int chapter) {
  return player["guild_join_time"].integer() < chapterOf(player, chapter)["start_time"].integer();
}

Value chapterList(const Value& player) {
  Value list = Value::list();
  for (int id : tables::teamDungeonSelect->ids()) {
    const Value& chapter = chapterOf(player, id);
    list.add({{"chapter_id", id},
              {"is_open", chapter ? 1 : 0},
              {"is_win", chapter.has("win_time") ? 1 : 0},
              {"can_open", mayOpenChapter(player, id) ? 1 : 0},
              {"chapter_version", versionWithShop},
              {"start_time", chapter["start_time"].integer()},
              {"guild_drop", chapter["drops"]}});
  }
  return list;
}

// -- Stages

int stageOf(const Value& request) {
  const int stage = request["copy_id"].toInt();
  if (!tables::teamCampaign->has(stage)) throw Refusal{notPossible};
  return stage;
}

bool isStageOpen(const Value& player, int stage) {
  const int before = tables::teamCampaign->lastCampaignID(stage);
  return chapterOf(player, tables::teamCampaign->chapter(stage)) &&
         (before == 0 || isStageWon(player, before));
}

const Value& maxHpOf(int stage) {
  static std::map<int, Value> known;
  Value& lives = known[stage];
  if (lives) return lives;
  lives = Value::list();
  for (const auto& monsters : vyn::wavesOf(tables::teamCampaign->fightID(stage))) {
    Value wave = Value::list();
    for (const vyn::FighterRecord& monster : monsters) wave.add(monster.getHpLimit(false));
    lives.add(wave);
  }
  return lives;
}

Value hpOf(const Value& player, int stage) {
  const Value& kept = player["guild_campaign"]["stages"][keyOf(stage)]["lives"];
  return kept.isNothing() ? maxHpOf(stage) : kept;
}

double sumOf(const Value& lives) {
  if (!lives.isList()) return lives.number();
  double sum = 0;
  for (const Value& part : lives) sum += sumOf(part);
  return sum;
}

int waveOf(const Value& lives) {
  size_t wave = 1;
  while (wave < lives.size() && sumOf(lives[wave - 1]) <= 0) ++wave;
  return static_cast<int>(wave);
}

std::vector<int> takeFight(Value& player, World& world, int stage, int member, const Value& lives,
                           int64_t damage, int64_t time) {
  const int chapter = tables::teamCampaign->chapter(stage);
  editStage(player, stage).set("lives", lives);
  Value& best = editChapter(player, chapter).edit("best");
  if (damage > best[keyOf(member)].integer()) best.set(keyOf(member), damage);
  setHold(player, world, stage, member, {});
  if (!isStageWon(player, stage)) return {};

  const std::vector<int> dropped = dropForGuild(player, chapter);
  if (tables::teamCampaign->nextCampaignID(stage) == 0) clearChapter(player, world, chapter, time);
  return dropped;
}

const Value& lastHoldOf(const Value& player, int stage) {
  return player["guild_campaign"]["stages"][keyOf(stage)]["hold"];
}

Value holdOf(const Value& player, int stage, int64_t time) {
  const Value& hold = lastHoldOf(player, stage);
  return vyn::holdSecondsLeft(hold, time) > 0 ? hold : Value();
}

void setHold(Value& player, World& world, int stage, int member, const Value& hold) {
  editStage(player, stage).set("hold", hold ? Value(hold).set("member", member) : hold);
  if (player["guild_campaign"]["is_behind"]) return;
  world.push(player["guild_id"].toInt(), mid::GUILD_FIGHT_NOTICE,
             {{"copy_id", stage},
              {"chapter_id", tables::teamCampaign->chapter(stage)},
              {"player_id", recordOfMember(player, member)["player_id"]}});
}

DAILY_RESET("guild_fights_today") { return Value::record(); }

int fightsToday(const Value& player, int stage, int member) {
  return player["guild_fights_today"][keyOf(stage)][keyOf(member)].toInt();
}

void countFight(Value& player, int stage, int member) {
  const int fights = fightsToday(player, stage, member) + 1;
  player.edit("guild_fights_today").edit(keyOf(stage)).set(keyOf(member), fights);
}

bool isRestTime(int64_t time) {
  return vyn::isGuildRestTime(static_cast<int>(time - startOfDay(dayOf(time))));
}

Value detailOf(const Value& player, int stage, int64_t now) {
  const Value hold = holdOf(player, stage, now);
  const Value holder = hold ? recordOfMember(player, hold["member"].toInt()) : Value();
  return {{"server_time", now},  // by which the hold is counted down
          {"current_index", waveOf(hpOf(player, stage))},
          {"monster_status", monsterStatus(player, stage)},
          {"is_open", isStageOpen(player, stage) ? 1 : 0},
          {"is_win", isStageWon(player, stage) ? 1 : 0},
          {"challenge_times", fightsToday(player, stage, self)},
          {"current_fight_player", holder["player_id"].integer()},
          {"fight_info", holder},
          {"stage", hold["stage"].toInt()},
          {"last_fight_time", hold["last_fight_time"].integer()},
          {"start_fight_time", hold["start_fight_time"].integer()}};
}

ANSWER(mid::LOAD_GUILD_CAMPAIGN_LIST) {
  catchUp(player, world);
  return {{"chapter_list", chapterList(player)}};
}

ANSWER(mid::LOAD_GUILD_MAP) {
  catchUp(player, world);
  Value copies = Value::list();
  for (int stage : tables::teamCampaign->ids()) {
    const double left = vyn::shareOf(sumOf(hpOf(player, stage)), sumOf(maxHpOf(stage)));
    copies.add({{"copy_id", stage},
                {"is_open", isStageOpen(player, stage) ? 1 : 0},
                {"is_win", isStageWon(player, stage) ? 1 : 0},
                {"progress", 1 - left}});
  }
  return {{"copy_list", copies}, {"chapter_list", chapterList(player)}};
}

ANSWER(mid::LOAD_GUILD_MAP_DETAIL) {
  catchUp(player, world);
  return detailOf(player, stageOf(request), world.now());
}

ANSWER(mid::OPEN_CHAPTER) { return openForOfficer(request, player, world, false); }
ANSWER(mid::RESET_CHAPTER) { return openForOfficer(request, player, world, true); }

}  // namespace server::guild_campaign
