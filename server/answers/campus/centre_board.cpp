// The notice board: the missions of the day, the teams that are away, and what they bring home.

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/state/hero/hero.h"
#include "names/CampaignType.h"
#include "names/EventCentreBuildingType.h"
#include "names/mid.h"
#include "server/answers/campus/centre_buildings.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::mid;

const vyn::EventCentreMissionTable& boardMissions() {
  return *vyn::tables::eventCentreMissionTable;
}

Value boardOffer(int mission) {
  const bool isGold = boardMissions().deposit(mission) > 0;
  return {
      {"mission_id", mission}, {"award_id", mission}, {"type", isGold ? vyn::goldMissionType : 1}};
}

bool holdsMission(const Value& list, int mission) {
  return std::ranges::any_of(
      list, [=](const Value& entry) { return entry["mission_id"].toInt() == mission; });
}

// Each day the heroes' notes move on by one.
Value boardOffers(const Value& player, int64_t now) {
  std::vector<int> pinned;
  for (int hero : vyn::tables::eventCentreHeroTable->ids()) {
    for (int mission : vyn::tables::eventCentreHeroTable->missionId(hero))
      pinned.push_back(mission);
  }
  Value offers = Value::list();
  if (pinned.empty()) return offers;
  std::rotate(pinned.begin(), pinned.begin() + dayOf(now) % std::ssize(pinned), pinned.end());

  const int lev = centreLevel(player, vyn::EventCentreBuildingType::BOARD);
  int plain = vyn::tables::eventCentreNoticeBoardTable->taskLimit(lev);
  int gold = vyn::tables::eventCentreNoticeBoardTable->goldTask(lev);
  for (int mission : pinned) {
    if (--(boardMissions().deposit(mission) > 0 ? gold : plain) < 0) continue;
    if (holdsMission(player["board_taken"], mission) ||
        holdsMission(player["board_doing"], mission))
      continue;
    offers.add(boardOffer(mission));
  }
  return offers;
}

std::vector<int> heroesOn(const Value& mission) {
  std::vector<int> heroes = mission["partners"].integers();
  heroes.insert(heroes.begin(), mission["leader"].toInt());
  return heroes;
}

std::vector<int> heroesAway(const Value& player) {
  std::vector<int> away;
  for (const Value& mission : player["board_doing"]) {
    for (int hero : heroesOn(mission)) away.push_back(hero);
  }
  return away;
}

// The report of the fight with the mission's enemy; nothing when the team got past.
Value meetEnemy(Value& player, const Value& mission) {
  const int id = mission["mission_id"].toInt();
  if (engine::dice().whole(1, 100) > mission["enemy_rate"].toInt()) return {};
  std::vector<Ref<Unit>> team, enemies;
  for (int hero : heroesOn(mission)) {
    const auto isIt = [hero](const Value& record) { return record["partner_id"].toInt() == hero; };
    if (team.size() < vyn::MAX_TEAM_MEMBER_NUM && std::ranges::any_of(player["heros"], isIt)) {
      team.push_back(loadHero(player, hero));
    }
  }
  for (int i = 0; int enemy : boardMissions().enemy(id)) {
    ++i;
    enemies.push_back(Hero::from({{"table_id", enemy},
                                  {"lev", vyn::nth(boardMissions().monsterLevel(id), i)},
                                  {"star", vyn::nth(boardMissions().monsterStar(id), i)},
                                  {"color", vyn::nth(boardMissions().monsterQuality(id), i)}}));
  }
  if (team.empty() || enemies.empty()) return {};
  const auto seed = static_cast<uint32_t>(mission["start_time"].integer());
  return simulateFight(vyn::CampaignType::ARENA, team, enemies, seed);
}

void noteInHistory(Value& player, int mission, bool isWon, const Value& report) {
  constexpr size_t remembered = 10;
  Value entry{{"mission_id", mission}, {"is_win", isWon ? 1 : 0}, {"battle_id", 0}};
  if (report) {
    player.set("board_battles", player["board_battles"].integer() + 1);
    entry.set("battle_id", player["board_battles"]).set("report", toJson(report));
  }
  Value::List history = player["board_history"].items();
  history.insert(history.begin(), entry);
  history.resize(std::min(history.size(), remembered));
  player.set("board_history", history);
}

bool isUnderWay(const Value& mission, int64_t now) {
  return mission["start_time"].integer() + boardMissions().time(mission["mission_id"].integer()) >
         now;
}

void endMission(Value& player, const Value& mission) {
  const int id = mission["mission_id"].toInt();
  const Value report = meetEnemy(player, mission);
  const bool isWon = !report || report["star"].toInt() > 0;
  if (report) countFights(player, 0, 0, 1, isWon);
  noteInHistory(player, id, isWon, report);
  if (!isWon) return;
  const Value entry = boardOffer(id).set("wish_crystal", mission["wish_crystal"]);
  const vyn::MissionPay pay = vyn::MissionPay::earned(entry);
  if (pay.item != 0) grant(player, {{pay.item, pay.itemCount}});
  earnCentre(player, pay.money);
  player.edit("board_log").add(entry);
}

}  // namespace

DAILY_RESET("board_taken") { return Value::list(); }

// "given mission_away 3": the first two heroes have just left on it, and are sure to meet its
// enemy.
PREPARATION(mission_away) {
  player.edit("board_doing")
      .add({{"mission_id", words[0]},
            {"start_time", world.now()},
            {"leader", player["heros"][0]["partner_id"]},
            {"partners", Value::list({player["heros"][1]["partner_id"]})},
            {"wish_crystal", 1},
            {"enemy_rate", 100}});
}

ANSWER(mid::GET_NOTICE_BOARD_INFO) {
  Value away = Value::list();
  for (const Value& mission : Value(player["board_doing"])) {
    if (isUnderWay(mission, world.now())) {
      away.add(mission);
    } else {
      endMission(player, mission);
    }
  }
  player.set("board_doing", away);

  Value reply{{"mission_list", boardOffers(player, world.now())},
              {"doing_mission_list", away},
              {"award_log", player["board_log"].items()}};
  for (Value entry : player["board_history"])
    reply.edit("finish_mission_list").add(entry.set("report", {}));
  // If the log has to be sent again, the client has these items already.
  for (size_t i = 0; i < player["board_log"].size(); ++i)
    player.edit("board_log").edit(i).set("in_bag", 1);
  return reply;
}

ANSWER(mid::RECEIVE_MISSION) {
  const int id = request["mission_id"].toInt();
  const size_t members = request["partners"].items().size();
  if (!holdsMission(boardOffers(player, world.now()), id) || members < 1 ||
      members > vyn::maxMissionMembers) {
    throw Refusal{notPossible};
  }
  std::vector<int> taken = heroesAway(player);
  for (int hero : heroesOn(request)) {
    if (isInTable(taken, hero)) throw Refusal{notPossible};
    taken.push_back(hero);
  }
  const Ref<Hero> leader = loadHero(player, request["leader"]);
  vyn::MissionTeamPower power{leader->getZhandouli(), vyn::isMissionHero(*leader, id)};
  for (const Value& member : request["partners"]) {
    power.members.push_back(loadHero(player, member)->getZhandouli());
  }
  const bool isBlessed = request["wish_crystal"].toInt() == 1;
  if (isBlessed) takeItem(player, static_cast<int>(vyn::tables::misc->blessing_crystal), 1);
  pay(player, "mana", boardMissions().deposit(id));
  player.edit("board_taken").add({{"mission_id", id}});
  player.edit("board_doing")
      .add({{"mission_id", id},
            {"start_time", world.now()},
            {"leader", request["leader"].toInt()},
            {"partners", request["partners"].integers()},
            {"wish_crystal", isBlessed ? 1 : 0},
            {"enemy_rate", vyn::missionEnemyRate(power, boardMissions().fighting(id))}});
  countDeed(player, {.name = "centre_mission", .id = id});
  return Value::record();
}

ANSWER(mid::GIVE_UP_MISSION) {
  Value::List away = player["board_doing"].items();
  const auto isIt = [&](const Value& mission) {
    return mission["mission_id"] == request["mission_id"] && isUnderWay(mission, world.now());
  };
  if (std::erase_if(away, isIt) == 0) throw Refusal{notPossible};
  player.set("board_doing", away);
  return Value::record();
}

ANSWER(mid::CONFIRM_NEW_AWARD_LOG) {
  player.remove("board_log");
  return Value::record();
}

ANSWER(mid::GET_NOTICE_BOARD_REPORT) {
  for (const Value& entry : player["board_history"]) {
    if (entry.has("report") && entry["battle_id"] == request["battle_id"]) {
      return {{"report", Value::list({Value{{"content", entry["report"]}}})}};
    }
  }
  throw Refusal{notPossible};
}

ANSWER(mid::LOAD_USED_PARTNER) { return {{"used_partners", heroesAway(player)}}; }

}  // namespace server
