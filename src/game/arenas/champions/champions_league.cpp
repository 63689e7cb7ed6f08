#include "game/arenas/champions/champions_league.h"

#include <cmath>

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/arenas/champions/league_tables.h"
#include "game/arenas/champions/league_window.h"
#include "game/arenas/common/opponent_team.h"
#include "names/mid.h"

namespace vyn {

MODEL(ChampionsLeague)

static int wholePoints(const Value& point) { return Value(std::floor(point.number())).toInt(); }

LeagueInfo::LeagueInfo(const Value& reply) {
  update(serverTime, reply["server_time"]);
  update(defenseHeroes, reply["defense_info"]["heros"]);
  update(defensePet, reply["defense_info"]["pet"]);

  const Value& base = reply["base_info"];
  update(totalFight, base["total_fight"]);
  update(winFight, base["win_fight"]);
  update(lastAttacked, base["last_attacked_time"]);
  update(lastWinTime, base["last_win_time"]);
  update(lastDayGroup, base["last_day_group"]);
  update(lastDayRank, base["last_day_rank"]);
  canClaimDailyAward = base["can_daily_award"].toInt() == 1;

  const Value& standing = reply["rank_info"];
  rank = std::max(standing["rank"].toInt(), 0);
  point = wholePoints(standing["point"]);
  update(awardGroup, standing[standing.has("ori_group") ? "ori_group" : "group"]);
  update(awardRank, standing[standing.has("ori_rank") ? "ori_rank" : "rank"]);

  for (const Value& row : reply["enemy_info"]) {
    Enemy enemy{.playerID = row["player_id"].integer(),
                .lastAttacked = 0,
                .name = row["player_name"].text(),
                .point = wholePoints(row["point"]),
                .rank = std::max(row["rank"].toInt(), 0)};
    update(enemy.lastAttacked, row["last_attacked_time"]);
    enemies.push_back(enemy);
  }
}

std::string LeagueInfo::winRate() const {
  const int64_t hundredths =
      totalFight > 0 ? (int64_t{winFight} * 10'000 + totalFight - 1) / totalFight : 0;
  return Value(static_cast<double>(hundredths) / 100).text() + "%";
}

void ChampionsLeague::loadInfo(Done done) {
  ask(mid::CHAMPIONS_LEAGUE_GET_INFO)
      .quiet()
      .onOk([this](const Value& reply) {
        update(stage, reply["stage"]);
        isChangeGroup = reply["rank_info"]["group_check"].toInt() == 1;
        const Value& season = reply["base_info"]["season_count"];
        if (!season.isNothing()) seasonCount = season.toInt();
      })
      .then(done);
}

void ChampionsLeague::getEnemy(const Value& params, Done done) {
  ask(mid::CHAMPIONS_LEAGUE_GET_ENEMY, params).quiet().then(done);
}

void ChampionsLeague::getRecord(Done done) {
  ask(mid::CHAMPIONS_GET_FIGHT_RECORD).quiet().then(done);
}

void ChampionsLeague::getHonorRankInfo(Done done) {
  ask(mid::CHAMPIONS_GET_SEASON_TOP).quiet().then(done);
}

void ChampionsLeague::getDailyAward(Done done) {
  ask(mid::CHAMPIONS_GET_DAILY_AWARD).quiet().grant("awards").then(done);
}

int ChampionsLeague::getAwardPreviewInfo(int group, int rank) {
  if (group <= 0 || rank <= 0) {
    return tables::misc->getValue("cross_arena_special_first_win").toInt();
  }
  return tables::championsLeagueAwardInfo->getGiftIdByInfo(group, rank).value_or(0);
}

void ChampionsLeague::setDefense(const Value& params, Done done) {
  const std::string formation = joinText(defenseIDs(params["defenseHeroes"]), "|");
  ask(mid::CHAMPIONS_SET_DEFENSE_INFO,
      Value{{"formation", formation}}.set("pet_id", params["pet_id"]))
      .quiet()
      .then(done);
}

void ChampionsLeague::selectAwardGroup(const Value& params, Done done) {
  ask(mid::CHAMPIONS_SELECT_AWARD_GROUP, params)
      .quiet()
      .onOk([this](const Value&) {
        ChampionsLeagueWinodw::reloadIfOpen();
        isChangeGroup = false;
      })
      .then(done);
}

}  // namespace vyn
