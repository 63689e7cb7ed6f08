#include "base/tables/misc.h"
#include "game/battle/rules/report.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgType.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/events/specials/war_camp/war.h"
#include "server/answers/social/chat.h"
#include "server/crowd.h"
#include "server/mail.h"
#include "server/people.h"

// The front: what both camps do by themselves, and how the war ends.
namespace server::war {
namespace {

using vyn::Activities, vyn::mid;

constexpr int64_t bout = 1200;  // seconds between two attacks of a camp

const Value& roundOf(const Value& player) { return keptRound(player, Activities::WarCamp); }

Value begin(const Value&, World& world) {
  Value cities = Value::list();
  const vyn::WarCampTable& table = *vyn::tables::warCamp;
  for (int city : table.ids()) {
    cities.add({{"map_id", city},
                {"camp", table.camp(city)},
                {"hp", table.bossHp(city)},
                {"max_hp", table.bossHp(city)},
                {"peace", 0}});
  }
  return {{"base_info",
           {{"group_id", 0},
            {"score", 0},
            {"coin", 0},
            {"wins", 0},
            {"fight_times", 0},
            {"damage", 0},
            {"defense_wins", Value::list()},
            {"missions", Value::record()},
            {"bought", Value::record()}}},
          {"partner_infos", Value::list()},
          {"pet_infos", Value::list()},
          {"team_infos", Value::list()},
          {"map_infos", cities},
          {"beaten", Value::record()},
          {"bout", world.now() / bout}};
}

// In the morning everybody is fit again, and new troops stand in the cities.
void rest(Value& details) {
  Value rested = Value::list();
  for (const Value& hero : details["partner_infos"]) {
    if (hero["team_id"].integer() != 0) {
      rested.add({{"partner_id", hero["partner_id"]}, {"team_id", hero["team_id"]}});
    }
  }
  details.set("partner_infos", rested).set("beaten", Value::record());
  Value& teams = details.edit("team_infos");
  for (size_t i = 0; i < teams.size(); ++i) teams.edit(i).remove("has_defended");
}

// -- Attacks of the camps

// Where a camp attacks: where the keeper is weakest already.
int targetOf(const Value& map, int camp, int day, int64_t now, uint64_t chance) {
  int target = 0;
  double min = 2;
  for (const Value& city : map) {
    const int id = city["map_id"].toInt();
    if (!vyn::warCamp::canAttack(map, id, camp, day, now)) continue;
    const double whim = static_cast<double>(mixed(chance, static_cast<uint64_t>(id)) % 100) / 400;
    const double left = city["hp"].number() / std::max(city["max_hp"].number(), 1.0) + whim;
    if (left < min) {
      min = left;
      target = id;
    }
  }
  return target;
}

// A team of the player's in a city that is attacked has to hold it, now and then, but only once a
// day: there must be somebody left in the morning.
bool defends(Value& player, Value& details, int city, int64_t now, uint64_t chance) {
  int64_t team = 0;
  for (const Value& own : details["team_infos"]) {
    const bool isThere = own["map_id"].toInt() == city && !own["has_defended"];
    if (team == 0 && isThere) team = own["team_id"].integer();
  }
  if (team == 0 || chance % 4 != 0) return false;
  if (ableFighters(player, details, teamOf(details, team)).empty()) return false;
  teamOf(details, team).set("has_defended", 1);
  const int attacker = soldiers / 2 + static_cast<int>(chance / 4 % (soldiers / 2)) + 1;
  const int other = vyn::warCamp::otherCamp(campOf(details));
  const vyn::Battle battle = simulateFight(player, details, team, vyn::CampaignType::WAR_CAMP_ENEMY,
                                           fightersOf(troopOf(attacker), details, other));
  records.add(player,
              {{"is_attack", 0},
               {"is_win", isWon(battle)},
               {"map_id", city},
               {"rival", soldier(attacker)},
               {"kept", {{"report", vyn::writeReport(battle)}}}},
              now);
  if (!isWon(battle)) return false;
  details.edit("base_info").edit("defense_wins").add(city);
  reward(details, 0, felled(battle) * vyn::tables::misc->campWarHeroHonor);
  return true;
}

void attack(Value& player, Value& details, int camp, int64_t number) {
  const int64_t now = number * bout;
  const int day = dayOfWar(player, now);
  const uint64_t chance =
      mixed(static_cast<uint64_t>(firstDay(player)) * 2 + camp, static_cast<uint64_t>(number));
  const int city = targetOf(details["map_infos"], camp, day, now, chance);
  if (city == 0) return;
  const bool isOwn = cityOf(details["map_infos"], city)["camp"].toInt() == campOf(details);
  if (isOwn && defends(player, details, city, now, chance)) return;

  // Those who have lost many cities fight the harder.
  const Value& map = details["map_infos"];
  const int behind = vyn::warCamp::cityCount(map, vyn::warCamp::otherCamp(camp)) -
                     vyn::warCamp::cityCount(map, camp);
  const bool isPressed = behind >= vyn::tables::misc->campWarNumDifference;
  const double share = (0.02 + static_cast<double>(chance % 100) / 2500) * (isPressed ? 1.6 : 1);
  Value& record = recordOf(details, "map_infos", "map_id", city);
  const int64_t left = record["hp"].integer() - std::llround(share * record["max_hp"].number());
  record.set("hp", std::max<int64_t>(left, 0));
  if (left <= 0) takeCity(details, city, camp, neighbour(static_cast<int>(chance % 600)), now);
}

// Plays all bouts until then, with the nights between them. False if there were none.
bool fightOn(Value& details, Value& player, int64_t until) {
  const int64_t last = details["bout"].integer(), next = until / bout;
  if (last == 0 || last >= next) return false;
  for (int64_t number = last + 1; number <= next; ++number) {
    if (dayOf(number * bout) > dayOf((number - 1) * bout)) rest(details);
    const int first = number % 2 ? WarCampSelectType::LEFT : WarCampSelectType::RIGHT;
    attack(player, details, first, number);
    attack(player, details, vyn::warCamp::otherCamp(first), number);
  }
  details.set("bout", next);
  return true;
}

// Fights all bouts until this morning, however long the player was away: prizes depend on them.
void fightOutTheNight(Value& details, Value& player) {
  fightOn(details, player, startOfDay(player["day"].integer()));
}

void goOn(Value& player, int64_t now) {
  const Value& round = roundOf(player);
  Value details = round["details"];
  if (round["is_over"] || !fightOn(details, player, now)) return;
  editRound(player, Activities::WarCamp).set("details", details);
}
const AsTimePasses campsFightOn{goOn};

// A conquest is announced to the region and to the camp.
const Registered<EachSecond> heralds{{[](Value& player, World& world) {
  goOn(player, world.now());
  const Value news = roundOf(player)["details"]["news"];
  if (!news || roundOf(player)["is_over"]) return;
  editRound(player, Activities::WarCamp).edit("details").remove("news");
  constexpr int64_t stale = 120;
  if (world.now() - news["time"].integer() > stale) return;
  world.push(player["region"].toInt(), mid::ACTIVITY_BROADCAST, {{"msg", news}});
  if (news["group_id"].toInt() != campOf(roundOf(player)["details"])) return;
  const std::string words = news["player_name"].text() + " has taken " +
                            vyn::tables::warCamp->name(news["map_id"].integer()) + "!";
  const Value payload{{"type", vyn::ChatTextType::WAR_CAMP},
                      {"message", words},
                      {"msgType", vyn::FriendMsgType::COMMON},
                      {"roomID", 0},
                      {"camp", news["group_id"]}};
  say(world, crossServerRoom, neighbour(static_cast<int>(world.now() % 600)),
      engine::toJson(payload), vyn::ChatTextType::WAR_CAMP);
}}};

// -- The end

Standings heroesOfWar(const Value& player, int64_t now = atEndOfRound) {
  return inRound(Activities::WarCamp, player, now,
                 {.best = 12'000, .middle = 3'000, .unit = 5, .lowestLevel = 40});
}

void payCamps(const Value& details, Value& player) {
  // The next war has its own, under other numbers: clients keep the reports that they have seen.
  player.edit(records.key).set("records", Value::list());
  const int camp = campOf(details);
  if (camp == 0) return;
  const Value& map = details["map_infos"];
  const int own = vyn::warCamp::cityCount(map, camp),
            others = vyn::warCamp::cityCount(map, vyn::warCamp::otherCamp(camp));
  const std::string name = "The " + vyn::warCamp::campName(camp);
  Mail letter{.title = own > others    ? name + " have won"
                       : own == others ? "The war ends in a draw"
                                       : name + " have fought well"};
  const auto& misc = *vyn::tables::misc;
  const char* prize = own >= others ? "camp_war_win_gift" : "camp_war_lose_gift";
  letter.unwrap(player, misc.getValue(prize).toInt());
  sendMail(player, letter);

  const vyn::WarCampRankTable& ranks = *vyn::tables::warCampRank;
  const int rank = heroesOfWar(player).rank(details["base_info"]["score"].integer());
  const int band = mailRankGift(player, "Heroes of the war", ranks, rank);
  if (const int title = band > 0 ? ranks.title(band) : 0) grantTitle(player, title);
}

const Registered<ServedActivity> sunsAndMoons{
    {.id = Activities::WarCamp,
     .begin = begin,
     .endDay = fightOutTheNight,
     .tell =
         [](Value& details, const Value& player, World& world) {
           details.edit("base_info").set("day_count", dayOfWar(player, world.now()));
           for (const char* own : {"beaten", "bout", "news"}) details.remove(own);
         },
     .end = payCamps}};

Value ranking(World& world, const char* field, int64_t factor) {
  const Value& base = activityDetails(world, Activities::WarCamp)["base_info"];
  const int64_t own = base[field].integer();
  Standings standings = heroesOfWar(world.player, world.now());
  standings.best *= factor;
  standings.middle *= factor;
  standings.field = field;
  return {{"rank_list", standings.list(world.player, own)},
          {"self_rank", standings.rank(own)},
          {field, own}};
}

}  // namespace

ANSWER(mid::WAR_CAMP_GET_SCORE_RANK) { return ranking(world, "score", 1); }
ANSWER(mid::WAR_CAMP_GET_HURT_RANK) { return ranking(world, "damage", 500); }

int64_t firstDay(const Value& player) { return roundOf(player)["first_day"].integer(); }

int dayOfWar(const Value& player, int64_t now) {
  return static_cast<int>(dayOf(now) - firstDay(player)) + 1;
}

void takeCity(Value& details, int city, int camp, const Value& taker, int64_t now) {
  Value& record = recordOf(details, "map_infos", "map_id", city);
  record.set("camp", camp)
      .set("hp", record["max_hp"])
      .set("peace", now + vyn::tables::warCamp->freeWordTime(city));
  details.edit("beaten").remove(std::to_string(city));
  details.set("news", {{"activity_id", Activities::WarCamp},
                       {"group_id", camp},
                       {"player_name", taker["player_name"]},
                       {"map_id", city},
                       {"time", now}});
  if (camp == campOf(details)) return;
  Value& teams = details.edit("team_infos");
  for (size_t i = 0; i < teams.size(); ++i) {
    if (teams[i]["map_id"].toInt() == city) {
      teams.edit(i).set("map_id", vyn::warCamp::homeOf(campOf(details)));
    }
  }
}

}  // namespace server::war
