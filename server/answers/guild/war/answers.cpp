#include <set>

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/guild/war/war_tables.h"
#include "names/GuildWarPath.h"
#include "names/GuildWarStep.h"
#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/answers/guild/war/round.h"
#include "server/answers/tasks/ranks.h"
#include "server/fights.h"
#include "server/people.h"

namespace server::war {
namespace {

using vyn::mid, vyn::SubRankType;

constexpr int highestBuff = 5, crystalsOfBuff = 50;

int checkedPath(const Value& request) {
  const int path = request["path"].toInt();
  if (path < vyn::GuildWarPath::TOP || path > vyn::GuildWarPath::BOTTOM) throw Refusal{notPossible};
  return path;
}

const Value& pathOf(Value& player, int path) { return warOf(player)["match"]["paths"][path - 1]; }

// -- The player's troop

Value& troopToChange(Value& player) {
  if (isUnderWay(warOf(player))) throw Refusal{teamsHaveMarched};
  return warOf(player).edit("troop");
}

size_t placeOfTeam(const Value& troop, int id) {
  for (size_t place = 0; place < troop.size(); ++place) {
    if (troop[place]["team_id"].toInt() == id) return place;
  }
  throw Refusal{noSuchTeam};
}

void saveTeam(Value& player, int id, const std::string& formation, int pet) {
  Value troop = troopToChange(player);
  if (formation == "-1") {
    troop.remove(placeOfTeam(troop, id));
  } else {
    const Value members{{"formation", formation}, {"pet_id", pet}};
    const size_t named = loadTeam(player, formation, pet).size();
    if (named == 0 || named != vyn::split(formation).size() + (pet != 0))
      throw Refusal{notPossible};
    if (membersOf(player, members).size() != named) throw Refusal{memberTooLow};
    if (id == 0) {
      id = warOf(player)["last_team"].toInt() + 1;
      warOf(player).set("last_team", id);
      troop.add({{"team_id", id}, {"path", 0}});
    }
    troop.edit(placeOfTeam(troop, id)).set("formation", formation).set("pet_id", pet);
  }
  warOf(player).set("troop", troop);
}

void refuseBusyMembers(const Value& troop) {
  std::set<int> heroes, pets;
  for (const Value& team : troop) {
    for (int id : vyn::splitToNumber(team["formation"].text(), '|')) {
      if (!heroes.insert(id).second) throw Refusal{memberIsBusy};
    }
    const int pet = team["pet_id"].toInt();
    if (pet != 0 && !pets.insert(pet).second) throw Refusal{memberIsBusy};
  }
}

Value toldTroop(const Value& player) {
  Value troop = Value::list();
  for (Value team : player["guild_war"]["troop"])
    troop.add(team.set("player_id", player["player_id"]));
  return troop;
}

// -- Rankings

// Returns {rank_list, my_rank}; nothing when there is nobody. Each entry gets its `score`.
Value ranked(Value::List entries, const char* score, const char* idField, const Value& player) {
  if (entries.empty()) return {};
  std::ranges::stable_sort(entries, std::greater(),
                           [score](const Value& one) { return one[score].integer(); });
  Value own;
  for (size_t place = 0; place < entries.size(); ++place) {
    Value& entry = entries[place].set("score", entries[place][score]);
    if (entry[idField] == player[idField]) own = Value(entry).set("rank", place + 1);
  }
  return {{"rank_list", entries}, {"my_rank", own}};
}

// Among the members of the player's guild, by what they have sent.
Value sentRanking(const Value& player, const char* score) {
  Value::List members = fightersOf(player);
  std::erase_if(members, [&](const Value& one) { return one["guild_id"] != player["guild_id"]; });
  for (Value& member : members) member.remove("kill_num");
  return ranked(members, score, "player_id", player);
}

Value battleRanking(const Value& player) {
  return ranked(fightersOf(player), "kill_num", "player_id", player);
}

Value buffRanking(const Value& player) {
  const Value& level = player["guild_war"]["buff"];
  if (!level) return {};
  return ranked({asOthersSee(player).set("buff_lev", level)}, "buff_lev", "player_id", player);
}

// The other guilds win every other round, unless they have met the player's in it.
Value winRanking(const Value& player) {
  if (!isInGuild(player)) return {};
  const Value& war = player["guild_war"];
  const int rounds = vyn::tables::guildBattleTable->round(war["step_id"].toInt()) -
                     (stepOf(war) == vyn::GuildWarStep::ACCOUNT ? 0 : 1);
  auto isWon = [](const Value& result) { return result["round_win"].toInt() == 1; };
  Value::List guilds{ownGuild(player).set("win_num", std::ranges::count_if(war["results"], isWon))};
  for (int number = 0; number < guildsInRegion; ++number) {
    Value guild = otherGuild(number);
    if (guild["guild_id"] == player["guild_id"]) continue;
    int wins = 0;
    for (int round = 1; round <= rounds; ++round) {
      const auto met = std::ranges::find_if(war["results"], [&](const Value& result) {
        return result["round"] == Value(round) && result["enemy_guild_id"] == guild["guild_id"];
      });
      wins += met == war["results"].end() ? (number + round) % 2 : !isWon(*met);
    }
    guilds.push_back(guild.set("win_num", wins));
  }
  return ranked(guilds, "win_num", "guild_id", player);
}

// The same as the general lists have them.
Value listed(const Value& ranking) {
  return {{"rank_info", ranking["rank_list"].items()}, {"my_rank", ranking["my_rank"]}};
}
const Registered<OwnRanking> byHeroes{{SubRankType::GUILD_WAR_HEROES, [](const Value& player) {
                                         return listed(sentRanking(player, "hero_num"));
                                       }}};
const Registered<OwnRanking> byForce{{SubRankType::GUILD_WAR_FORCE, [](const Value& player) {
                                        return listed(sentRanking(player, "force"));
                                      }}};
const Registered<OwnRanking> byKills{{SubRankType::GUILD_WAR_BATTLE, [](const Value& player) {
                                        return listed(battleRanking(player));
                                      }}};
const Registered<OwnRanking> byWins{
    {SubRankType::GUILD_WAR_WINS, [](const Value& player) { return listed(winRanking(player)); }}};

}  // namespace

ANSWER(mid::GUILD_WAR_RED_POINT) {
  return {{"is_enroll", player["guild_war"]["is_enroll"].toInt()},
          {"step_id", vyn::tables::guildBattleTable->periodAt(world.now()).id}};
}

ANSWER(mid::GUILD_WAR_INFO) {
  const Value war = warOf(player), match = war["match"];
  auto& calendar = *vyn::tables::guildBattleTable;
  auto next = calendar.periodAt(war["end"].integer());
  for (int step = stepOf(war); step < calendar.stepsPerRound; ++step) {
    next = calendar.periodAt(next.end);
  }
  Value stepInfo{{"troop", toldTroop(player)}};
  if (match["is_fighting"]) {
    for (const Value& path : match["paths"]) stepInfo.edit("path_win").add(resultOf(path));
  }
  return {{"base_info",
           {{"is_in_war", true},
            {"step_id", war["step_id"]},
            {"start_time", war["start"]},
            {"end_time", war["end"]},
            {"next_enroll_start_time", next.start},
            {"is_enroll", war["is_enroll"].toInt()},
            {"is_finish_match", match["key"] == war["round_start"]},
            {"location", !match || match["is_blue"] ? 1 : 0},
            {"notice", war["notice"]},
            {"round_win_info", war["results"]},
            {"enemy_guild_info", match["enemy"]}}},
          {"step_info", stepInfo},
          {"buff_infos", {{"self_buff_info", {{"lev", war["buff"].toInt()}}}}}};
}

ANSWER(mid::GUILD_WAR_ENROLL) {
  requireOfficer(player);
  enrol(player);
  broadcastInGuild(world, player["player_name"].text() + " has signed the guild up for the war.");
  return Value::record();
}

ANSWER(mid::GUILD_WAR_NOTICE) {
  requireOfficer(player);
  const std::string notice = request["notice"].text();
  if (vyn::getTextLen(notice) > vyn::tables::misc->guildWarNoticeNum) throw Refusal{notPossible};
  warOf(player).set("notice", notice);
  return Value::record();
}

ANSWER(mid::GUILD_WAR_ADD_TEAM) {
  for (size_t k = 0; k < request["team_ids"].size(); ++k) {
    saveTeam(player, request["team_ids"][k].toInt(), request["formations"][k].text(),
             request["pet_ids"][k].toInt());
  }
  refuseBusyMembers(warOf(player)["troop"]);
  enlist(player);
  return {{"troop", toldTroop(player)}};
}

// The server works out the teams' strength itself.
ANSWER(mid::GUILD_WAR_UPDATE_FORCE) {
  enlist(player);
  return Value::record();
}

ANSWER(mid::GUILD_WAR_CHANGE_PATH) {
  const int path = checkedPath(request);
  Value& troop = troopToChange(player);
  for (int id : request["team_ids"].integers())
    troop.edit(placeOfTeam(troop, id)).set("path", path);
  enlist(player);
  return Value::record();
}

ANSWER(mid::GUILD_WAR_LOAD_PATH) {
  std::map<int, Value> byNumber;
  for (const Value& team : pathOf(player, checkedPath(request))["teams"][Own]) {
    if (!team.has("number")) continue;
    const Value& person = team["person"];
    Value& mate = byNumber[team["number"].toInt()];
    mate = {{"player_name", person["player_name"]},
            {"player_lev", person["lev"]},
            {"player_avatar", person["avatar_id"]},
            {"player_avatar_frame", person["avatar_frame_id"]},
            {"player_conquer_lev", person["conquer_lev"]},
            {"player_conquer_loop_id", person["conquer_loop_id"]},
            {"team_num", mate["team_num"].toInt() + 1},
            {"hero_num", mate["hero_num"].toInt() + team["hero_num"].toInt()}};
  }
  Value mates = Value::list();
  for (const auto& [number, mate] : byNumber) mates.add(mate);
  return {{"other_player_info", mates}};
}

// The key of a report is "match|path|fight".
ANSWER(mid::GUILD_WAR_FIGHT_LIST) {
  const int number = checkedPath(request);
  const Value match = warOf(player)["match"];
  if (!match["is_fighting"]) return Value::record();
  const Value& path = match["paths"][number - 1];
  const std::string key = match["key"].text() + "|" + std::to_string(number) + "|";
  return {{"self_queue", queueOf(path, Own, key)},
          {"enemy_queue", queueOf(path, Enemy, key)},
          {"self_team_num", path["teams"][Own].size()},
          {"enemy_team_num", path["teams"][Enemy].size()}};
}

ANSWER(mid::GUILD_WAR_REPLAY) {
  const Value key = vyn::split(request["report_key"].text());
  const Value& path = pathOf(player, key[1].toInt());
  const int fight = key[2].toInt() - 1;
  const bool isKept = key[0].integer() == warOf(player)["match"]["key"].integer();
  if (!isKept || !path["fights"][fight]) return Value::record();
  return {{"report", engine::toJson(reportOf(path, fight))}};
}

ANSWER(mid::GUILD_WAR_RANK) {
  requireGuild(player);
  return {{"hero_num_rank", sentRanking(player, "hero_num")},
          {"force_rank", sentRanking(player, "force")},
          {"buff_rank", buffRanking(player)},
          {"battle_rank", battleRanking(player)},
          {"guild_win_rank", winRanking(player)}};
}

// Each level lets all the guild's teams hit harder in this round.
ANSWER(mid::GUILD_WAR_ADD_BUFF) {
  const Value war = warOf(player);
  const int level = war["buff"].toInt() + 1;
  const bool isPreparing =
      war["is_enroll"].toInt() == 1 && stepOf(war) == vyn::GuildWarStep::PREPARE;
  if (!isPreparing || level > highestBuff) throw Refusal{notPossible};
  pay(player, "crystal", crystalsOfBuff * level);
  warOf(player).set("buff", level);
  enlist(player);
  return {{"buff_infos", {{"lev", level}}}};
}

}  // namespace server::war
