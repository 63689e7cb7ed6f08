// The categories of rankings that the arena's model builds.
#include <algorithm>

#include "game/arenas/arena/arena.h"
#include "game/guild/members/self_guild.h"
#include "game/modes/world_boss/boss_tables.h"
#include "game/state/player/self_player.h"
#include "names/RankType.h"
#include "names/mid.h"

namespace vyn {
namespace {

Value rankCategory(int type, const char* title, Value::List rankings) {
  return {{"type", type}, {"title", title}, {"subList", std::move(rankings)}};
}

Value bossRanking(const Value& told, const char* info, const std::string& title, int subType) {
  Value ranking{{"info_text", info},
                {"sub_type", subType},
                {"title", title + std::to_string(subType)},
                {"rankList", told["infos"]},
                {"boss_id", told["boss_id"]}};
  if (told["my_rank"].toInt() == 0) return ranking;
  return ranking.set("myRank", {{"rank", told["my_rank"]}, {"score", told["my_hurt"].integer()}});
}

Value::List worldBossRankings(const Value& bosses) {
  Value::List rankings;
  for (const Value& boss : bosses) {
    const int ordinal = lookUp(tables::worldBoss->ids_, boss["boss_id"].toInt());
    if (ordinal == 0) continue;
    rankings.push_back(bossRanking(boss, "BOSS_RANK_INFO", "BOSS_RANK_TITLE_", ordinal));
  }
  std::ranges::stable_sort(rankings, {}, [](const Value& one) { return one["sub_type"].toInt(); });
  return rankings;
}

Value casualRanking(const Value& told) {
  Value ranking{{"info_text", "REGION_CASUAL_RANK"},
                {"sub_type", 5},
                {"title", "REGION_CASUAL_TXT12"},
                {"rankList", told["rank_list"]}};
  if (told["my_rank"].toInt() == 0 || told["my_point"].number() == 0) return ranking;
  return ranking.set("myRank", {{"rank", told["my_rank"]}, {"damage", told["my_point"]}});
}

std::map<int, Value> rankCategories(const Value& reply) {
  std::map<int, Value> categories;
  if (const Value& bosses = reply["boss_rank"]; !bosses.empty()) {
    categories[RankType::WB] = rankCategory(RankType::WB, "WORLD_BOSS", worldBossRankings(bosses));
  }
  if (const Value& nian = reply["newyear_boss_rank"]) {
    Value::List rankings;
    if (nian["boss_id"].toInt() != 0) {
      rankings.push_back(bossRanking(nian, "NIAN_RANK_INFO", "NIAN_RANK_TITLE_", 1));
    }
    categories[RankType::NB] = rankCategory(RankType::NB, "NIAN_BOSS", rankings);
  }
  if (const Value& casual = reply["leisure_arena_rank"]; casual.has("rank_list")) {
    categories[RankType::PK] =
        rankCategory(RankType::PK, "ARENA_REPORT_DESC", {casualRanking(casual)});
  }
  return categories;
}

}  // namespace

void Arena::loadRankInfo(Done done) {
  const auto withGuilds = [this, done](const Value& ranks) {
    model<SelfGuild>().getGuildRank(doneIfOk(*this, [this, done, ranks] {
      rankData = rankCategories(ranks);
      done();
    }));
  };
  ask(mid::LOAD_ARENA_RANK).onOk(withGuilds).then(loggingFailure("save arena rank error!"));
}

void Arena::createIllusionTeamRank(Value& info, Value& category) {
  Value players = Value::list();
  int place = 0, shared = 0;
  std::optional<double> hurt;
  for (const Value& player : info["player_infos"]) {
    ++place;
    if (std::exchange(hurt, player["hurt"].number()) != player["hurt"].number()) shared = place;
    players.add(Value(player).set("illusion_rank", shared));
  }
  for (const Value& player : players) {
    if (player["player_id"].integer() != selfPlayer().playerID) continue;
    info.set("my_rank", player["illusion_rank"]);
  }
  info.set("player_infos", players);
  const Value own{{"rank", info["my_rank"]}, {"damage", info["my_hurt"]}};
  category.edit("subList").add({{"info_text", "PARADISE_THE_MOST_ATTACK"},
                                {"sub_type", 4},
                                {"title", "PARADISE_TEAM_RANK"},
                                {"myRank", info["my_rank"].toInt() > 0 ? own : Value(false)},
                                {"rankList", players}});
}

}  // namespace vyn
