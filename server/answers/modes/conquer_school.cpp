#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/modes/conquer_school/school_tables.h"
#include "names/CampaignType.h"
#include "names/ConquerSchoolBuff.h"
#include "names/FunctionID.h"
#include "names/HeroFromType.h"
#include "names/SystemBroadcast.h"
#include "names/mid.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/fights.h"
#include "server/formation.h"
#include "server/people.h"
#include "server/veteran.h"

// A loss inspires the player again. Those who beat a team rest until the stage is won or reset.
namespace server {
using vyn::CampaignType, vyn::ConquerSchoolBuff, vyn::mid;

INITIAL_VALUE("conquer") { return {{"current_id", 1}, {"passed_id", 0}}; }
DAILY_RESET("conquer_fights") { return 0; }
DAILY_RESET("conquer_bought") { return 0; }

namespace {

const vyn::ConquerSchoolCampaignTable& ladder() { return *vyn::tables::conquerSchoolCampaign; }

int maxLoops() { return vyn::tables::misc->conquerSchoolMaxLoop; }

const BoughtTries boughtConquests{"conquests_kept"};

int freeConquests(const Value& player) {
  return vyn::tables::misc->conquerSchoolChallengeNum - player["conquer_fights"].toInt();
}
int64_t conquerTriesLeft(const Value& player) {
  return boughtConquests.left(player, freeConquests(player));
}

Value conquerInfo(const Value& player) {
  const Value& state = player["conquer"];
  Value status = Value::list();
  for (int team = 1; team <= vyn::conquerTeamCount(state["current_id"].toInt()); ++team) {
    status.add(std::ranges::count(state["beaten"].integers(), team));
  }
  return {{"conquer_loop_id", player["conquer_loop_id"]},
          {"current_id", state["current_id"]},
          {"passed_id", state["passed_id"]},
          {"left_times", conquerTriesLeft(player)},
          {"buy_conquer_times", player["conquer_bought"]},
          {"is_buff_on", state["inspired"].toInt()},
          {"team_status", status},
          {"used_heroes", state["used_heroes"].integers()},
          {"used_pets", state["used_pets"].integers()}};
}

bool isAllowedByBuff(const Team& team, int buff) {
  static const std::map<int, int> factions{{ConquerSchoolBuff::WEI, vyn::HeroFromType::WEI},
                                           {ConquerSchoolBuff::SHU, vyn::HeroFromType::SHU},
                                           {ConquerSchoolBuff::WU, vyn::HeroFromType::WU},
                                           {ConquerSchoolBuff::QUN, vyn::HeroFromType::QUN}};
  if (team.pet && (buff == ConquerSchoolBuff::KOF || factions.contains(buff))) return false;
  return !factions.contains(buff) || std::ranges::all_of(team.heroes, [&](const Ref<Hero>& hero) {
    return hero->getFromType() == factions.at(buff);
  });
}

// The loop in which a player is after winning the stage in `loop`. After the very last stage it
// is one that doesn't exist.
int loopAfter(int stage, int loop) { return loop + (ladder().nextID(stage) == 0 ? 1 : 0); }

// The heroes' records keep both as well, since their attributes depend on them.
void setConquered(Value& player, int lev, int loop) {
  player.set("conquer_lev", lev).set("conquer_loop_id", loop);
  for (size_t i = 0; i < player["heros"].size(); ++i) {
    player.edit("heros").edit(i).set("conquer_lev", lev).set("conquer_loop_id", loop);
  }
}

// In older saves the last loop is still the player's when it is won.
const AsTimePasses leavesLastLoop{[](Value& player, int64_t) {
  const Value& state = player["conquer"];
  if (state["current_id"] == state["passed_id"] && player["conquer_loop_id"] == maxLoops()) {
    setConquered(player, player["conquer_lev"].toInt(), maxLoops() + 1);
  }
}};

void promoteInSchool(Value& player, Value& reply) {
  const int stage = player["conquer"]["current_id"].toInt();
  const int won = player["conquer_loop_id"].toInt(), loop = loopAfter(stage, won);
  int next = ladder().nextID(stage);
  std::vector<Gift> awards{{ladder().rewardItem(stage), ladder().rewardItemNum(stage)}};
  if (ladder().checkAttrOpen(ladder().region(stage), ladder().lev(stage))) {
    player.set("conquer_region",
               std::max(player["conquer_region"].toInt(), ladder().region(stage)));
  }
  if (next == 0) {
    const vyn::ConquerSchoolLoopTable& loops = *vyn::tables::ConquerSchoolLoop;
    awards.push_back({loops.rewardItem(won), loops.rewardItemNum(won)});
    next = loop > maxLoops() ? stage : ladder().ids().front();
  }
  player.set("conquer", {{"current_id", next}, {"passed_id", stage}});
  setConquered(player, ladder().lev(stage), loop);
  for (const char* field : {"conquer_lev", "conquer_loop_id", "conquer_region"}) {
    reply.set(field, player[field]);
  }
  reply.set("is_promote", true).set("awards", grant(player, awards));
}

// -- The records of others. A key names the loop, the stage, its team and the player.

constexpr int schoolRecords = 3;

Value winningTeam(int number) {
  Value heroes = Value::list();
  for (int id = 1; id <= 5; ++id) {
    heroes.add({{"partner_id", id},
                {"table_id", 10001001 + (number * 5 + id * 3) % 16},
                {"lev", 80},
                {"star", 5},
                {"color", 12 - number}});
  }
  return heroes;
}

// Nothing when that player has lost.
Value winningReport(int loop, int stage, int team, int number) {
  vyn::BattleSetup setup;
  setup.rules = vyn::BattleRules::of(CampaignType::CONQUER_SCHOOL);
  setup.rules.autoA = true;
  setup.seed = static_cast<uint32_t>(number);
  for (const Value& hero : winningTeam(number))
    setup.teamA.push_back(vyn::recordOf(*Hero::from(hero)));
  setup.waves = vyn::wavesOf(ladder().fightIDs(stage)[team]);
  if (setup.waves.empty()) return {};
  vyn::scaleDefenders(setup, loop);
  const vyn::Battle battle = vyn::simulateBattle(std::move(setup));
  return vyn::getBattleStar(battle) > 0 ? vyn::writeReport(battle) : Value();
}

}  // namespace

ANSWER(mid::GET_CONQUER_SCHOOL_INFO) { return {{"info", conquerInfo(player)}}; }

ANSWER(mid::BUY_CONQUER_TIMES) {
  const int bought = player["conquer_bought"].toInt();
  if (player["privilege_left_card_day"].toInt() <= 0 || bought >= vyn::maxConquerPurchases) {
    throw Refusal{notPossible};
  }
  const int price = vyn::tables::refreshCost->buyConquerCost(bought + 1);
  pay(player, "crystal", price);
  boughtConquests.add(player, 1, price);
  player.set("conquer_bought", bought + 1);
  return Value::record();
}

ANSWER(mid::RESET_CONQUER_SCHOOL) {
  for (const char* field : {"beaten", "used_heroes", "used_pets"})
    player.edit("conquer").remove(field);
  player.edit("fights").remove(std::to_string(CampaignType::CONQUER_SCHOOL));
  return {{"info", conquerInfo(player)}};
}

ANSWER(mid::START_CONQUER_SCHOOL_FIGHT) {
  const Value info = conquerInfo(player);
  const int stage = info["current_id"].toInt(), enemy = request["team_id"].toInt();
  const int buff = ladder().buffID(stage);
  const Team team = beginFight(world, {.campaignType = CampaignType::CONQUER_SCHOOL,
                                       .stage = stage,
                                       .team = request,
                                       .rules = {.allowsGuest = buff == ConquerSchoolBuff::ASSIST},
                                       .kept = {{"team_id", enemy}}});
  const auto isUsed = [&](const char* list, int64_t id) {
    return isInTable(info[list].integers(), id);
  };
  const bool hasUsed = (team.pet && isUsed("used_pets", team.pet->getPetID())) ||
                       std::ranges::any_of(team.heroes, [&](auto& hero) {
                         return isUsed("used_heroes", hero->getHeroID());
                       });
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_CONQUER_SCHOOL) ||
      request["campaign_id"] != stage || info["passed_id"] == stage || !ladder().isOpen(stage) ||
      info["team_status"][enemy - 1] != 0 || conquerTriesLeft(player) <= 0 || hasUsed ||
      !isAllowedByBuff(team, buff)) {
    throw Refusal{notPossible};
  }
  boughtConquests.use(player, freeConquests(player));
  player.set("conquer_fights", player["conquer_fights"].toInt() + 1);
  return Value::record();
}

ANSWER(mid::CONQUER_SCHOOL_FIGHT_RESULT) {
  constexpr int type = CampaignType::CONQUER_SCHOOL, maxInspired = 5;
  const int stage = request["campaign_id"].toInt(), loop = player["conquer_loop_id"].toInt();
  const BegunFight fight = endFight(player, type, stage);
  const Value& pet = fight.team["pet_id"];
  const std::vector<Ref<Unit>> team = loadTeam(player, fight.team["formation"], pet);
  const int enemy = fight.kept["team_id"].toInt();
  vyn::BattleSetup known = setupOf(type, team, ladder().fightIDs(stage)[enemy]);
  vyn::scaleDefenders(known, loop);
  const int guests = ladder().buffID(stage) == ConquerSchoolBuff::ASSIST ? 1 : 0;
  const int star = checkedStar(request["report"], type, known, guests);
  Value reply = settleFight(player, fight, star);
  Value& state = player.edit("conquer");
  if (star == 0) {
    state.set("inspired", std::min(state["inspired"].toInt() + 1, maxInspired));
  } else {
    state.edit("beaten").add(enemy);
    for (const Ref<Unit>& unit : team) {
      if (const Ref<Hero> hero = unit.as<Hero>()) state.edit("used_heroes").add(hero->getHeroID());
    }
    if (pet.toInt() != 0) state.edit("used_pets").add(pet);
    if (std::ssize(state["beaten"]) >= vyn::conquerTeamCount(stage)) promoteInSchool(player, reply);
  }
  if (reply["is_promote"] && ladder().checkAttrOpen(ladder().region(stage), ladder().lev(stage))) {
    tellRegion(world, vyn::SystemBroadcast::CONQUER_SCHOOL,
               {{"region", ladder().region(stage)},
                {"conquer_loop_id", loop},
                {"conquer_lev", ladder().lev(stage)}});
  }
  const Value info = conquerInfo(player);
  return reply.set("is_buff_on", info["is_buff_on"]).set("info", info);
}

ANSWER(mid::GET_CONQUER_SCHOOL_REPORT_LIST) {
  const int stage = request["campaign_id"].toInt(), team = request["team_id"].toInt();
  const int loop = std::min(request["conquer_loop_id"].toInt(), maxLoops());
  Value reports = Value::list();
  for (int number = 1; number <= schoolRecords; ++number) {
    if (!winningReport(loop, stage, team, number)) continue;
    Value record = neighbourOfLevel(80, number);
    record.set("conquer_lev", ladder().lev(stage)).set("conquer_loop_id", loopAfter(stage, loop));
    record.set("report_key", Value::list({loop, stage, team, number}));
    reports.add(record.set("heroes", winningTeam(number)));
  }
  return {{"reports", reports}};
}

ANSWER(mid::GET_CONQUER_SCHOOL_REPORT) {
  const std::vector<int> key = request["report_key"].integers();
  if (key.size() != 4 || key[3] < 1 || key[3] > schoolRecords) throw Refusal{notPossible};
  const Value report = winningReport(key[0], key[1], key[2], key[3]);
  if (!report) throw Refusal{notPossible};
  return {{"report", {{"report", engine::toJson(report)}}}};
}

// "given conquer_tries 1": one fight is left today.
PREPARATION(conquer_tries) {
  player.set("conquer_fights",
             player["conquer_fights"].toInt() + freeConquests(player) - words[0].toInt());
}
// "given conquer_stage 5": all before it are won.
PREPARATION(conquer_stage) {
  const int wanted = std::min(words[0].toInt(), ladder().ids().back());
  for (Value reply; player["conquer"]["current_id"].toInt() < wanted;) {
    promoteInSchool(player, reply);
  }
}

}  // namespace server
