#include "server/answers/guild/war/round.h"

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/guild/war/war_tables.h"
#include "names/CampaignType.h"
#include "names/GuildWarStep.h"
#include "names/PathWinType.h"
#include "server/answers/guild/guild.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

namespace server::war {
namespace {

using vyn::GuildWarStep, vyn::PathWinType, vyn::tables::guildBattleTable;
using Period = vyn::GuildBattleTable::Period;

constexpr size_t pathCount = 3, maxMatesAtWar = 8;
constexpr int coinsForComing = 100, coinsForKill = 30, coinsForSurvivor = 10, coinsForWin = 200;

bool isEnrolled(const Value& war) { return war["is_enroll"].toInt() == 1; }

int countPaths(const Value& match, int result) {
  return static_cast<int>(std::ranges::count(match["paths"], result, resultOf));
}
bool hasWon(const Value& match, Side side) {
  return match["is_fighting"] &&
         countPaths(match, side == Own ? PathWinType::WIN : PathWinType::LOSE) > 1;
}

// -- The match

// They take the paths in turn, and every fourth has a second team.
void sendOut(Value& match, Side side, const std::vector<int>& people) {
  size_t sent = 0;
  for (size_t place = 0; place < people.size(); ++place) {
    for (int which = 0; which < (place % 4 == 3 ? 2 : 1); ++which) {
      Value& path = match.edit("paths").edit(sent++ % pathCount);
      path.edit("teams").edit(side).add(teamOfOther(people[place], which));
    }
  }
}

// The rival sends about as many teams as the guild. A guild without other members meets no real
// one.
void makeMatch(Value& player) {
  Value& war = warOf(player);
  const int64_t key = war["round_start"].integer();
  int rival = static_cast<int>(dayOf(key) / 3 % guildsInRegion);
  if (numberOfGuild(player["guild_id"]) == rival) rival = (rival + 1) % guildsInRegion;

  std::vector<int> mates = matesOf(player), rivals = matesOfGuild(rival, player);
  mates.resize(std::min(mates.size(), maxMatesAtWar));
  rivals.resize(std::min(rivals.size(), std::max(mates.size() + 1, pathCount)));

  const Value card = guildCard(rival, player);
  Value enemy{{"guild_id", 0}};
  if (!mates.empty()) {
    for (const char* field : {"guild_id", "name", "icon", "des", "member_num"}) {
      enemy.set(field, card[field]);
    }
    enemy.set("leader_name", card["guild_leader_name"]);
  }
  const bool isBlue = !war["was_blue"];
  Value match{{"key", key}, {"enemy", enemy}, {"is_blue", isBlue}};
  for (size_t path = 0; path < pathCount; ++path) {
    match.edit("paths").add(newPath(static_cast<uint32_t>(key + 1000 * path), isBlue));
  }
  sendOut(match, Own, mates);
  sendOut(match, Enemy, rivals);
  war.set("match", match).set("was_blue", isBlue);
  enlist(player);
}

void fight(Value& war, int64_t now) {
  const int64_t start = war["start"].integer(), length = war["end"].integer() - start;
  for (size_t path = 0; path < pathCount; ++path) {
    fightUntil(war.edit("match").edit("paths").edit(path), now - start, length);
  }
}

void countOwnFights(Value& player, const Value& match) {
  for (const Value& path : match["paths"]) {
    for (size_t team = 0; team < path["teams"][Own].size(); ++team) {
      if (path["teams"][Own][team].has("number")) continue;
      const Tally tally = tallyOf(path, Own, team);
      countFights(player, vyn::CampaignType::GUILD_ARENA, 0, tally.fights, tally.wins);
    }
  }
}

void settleAccount(Value& player) {
  const Value war = warOf(player), match = war["match"];
  const bool isWin = hasWon(match, Own);
  warOf(player).edit("results").add({{"round", guildBattleTable->round(war["step_id"].toInt())},
                                     {"round_win", isWin ? 1 : 0},
                                     {"enemy_guild_id", match["enemy"]["guild_id"]},
                                     {"enemy_guild_name", match["enemy"]["name"]}});
  const Value::List fighters = fightersOf(player);
  const auto own = std::ranges::find(fighters, player["player_id"],
                                     [](const Value& one) { return one["player_id"]; });
  if (own == fighters.end()) return;
  const int place = static_cast<int>(own - fighters.begin()) + 1;
  const auto& gifts = *vyn::tables::guildBattleGiftTable;
  sendMail(player, {.title = isWin ? "Your guild has won its war" : "Your guild's war is over",
                    .content = "You reached rank " + std::to_string(place) +
                               " among the fighters of both guilds.",
                    .items = giftsOf(gifts.giftItem(place), gifts.giftNum(place)),
                    .money = {{"honor_coin", (*own)["guild_war_coin"].integer()}},
                    .sender = "The herald"});
  countOwnFights(player, match);
}

// -- The calendar

Period periodOf(const Value& war) {
  return guildBattleTable->period(war["step_id"].toInt(), war["days_later"].toInt());
}

Period enrolmentOf(const Period& period) {
  const int first =
      guildBattleTable->idOf(period.id, guildBattleTable->round(period.id), GuildWarStep::ENROLL);
  return guildBattleTable->period(first, period.daysLater);
}

bool isOtherRound(const Value& war, const Period& period) {
  return !war.has("step_id") || enrolmentOf(periodOf(war)).start != enrolmentOf(period).start;
}

// Where the player can't, the guild's officers enrol it at the last moment.
bool isEnrolledByMates(const Value& player) {
  return !vyn::isOfficer(player["guild_job"].toInt()) &&
         player["guild_huoyue"].integer() >= vyn::tables::misc->guildBattleCost;
}

void endStep(Value& player) {
  Value& war = warOf(player);
  if (stepOf(war) == GuildWarStep::ENROLL && !isEnrolled(war) && isEnrolledByMates(player)) {
    enrol(player);
  } else if (stepOf(war) == GuildWarStep::FIGHT && isEnrolled(war)) {
    fight(war, war["end"].integer());
  }
}

bool isUnsettled(const Value& war) {
  return isEnrolled(war) && stepOf(war) != GuildWarStep::ACCOUNT;
}

// A war that has begun takes every step. Rounds that went by without the player are left out.
Period nextPeriod(const Value& player, int64_t now) {
  const Value& war = player["guild_war"];
  if (isUnsettled(war)) {
    return guildBattleTable->period(war["step_id"].toInt() + 1, war["days_later"].toInt());
  }
  const Period running = guildBattleTable->periodAt(now);
  const bool isNewRound = war.has("step_id") && isOtherRound(war, running);
  return isNewRound && isEnrolledByMates(player) ? enrolmentOf(running) : running;
}

void beginStep(Value& player, const Period& period) {
  Value& war = warOf(player);
  if (isOtherRound(war, period)) {
    war.set("is_enroll", 0).set("buff", {}).set("round_start", enrolmentOf(period).start);
  }
  const Value season = Value::list({period.daysLater, guildBattleTable->season(period.id)});
  if (war["season"] != season) war.remove("results");
  war.remove("later_war");
  war.set("step_id", period.id).set("days_later", period.daysLater).set("season", season);
  war.set("start", period.start).set("end", period.end);
  if (!isEnrolled(war)) return;
  switch (stepOf(war)) {
    case GuildWarStep::MATCH:
      return war.remove("match");
    case GuildWarStep::PREPARE:
      return makeMatch(player);
    case GuildWarStep::WALK:
      enlist(player);
      warOf(player).edit("match").set("is_marching", true);
      return;
    case GuildWarStep::FIGHT:
      war.edit("match").set("is_fighting", true);
      return;
    case GuildWarStep::ACCOUNT:
      return settleAccount(player);
  }
}

bool hasEndedStep(const Value& war, int64_t now) { return war["end"].integer() <= now; }

void takeStep(Value& player, int64_t now) {
  endStep(player);
  beginStep(player, nextPeriod(player, now));
}

void followCalendar(Value& player, int64_t now) {
  if (!isInGuild(player)) return player.remove("guild_war");
  if (player["guild_war"]["guild_id"] != player["guild_id"]) {
    player.set("guild_war", {{"guild_id", player["guild_id"]}});
  }
  // The machine's clock was behind, and has been set right.
  while (const Value later = player["guild_war"]["later_war"]) {
    if (later["start"].integer() > now + OneDaySec) break;
    player.set("guild_war", later);
  }
  // The hours are those of this machine's zone. When that changes they move, and the step stays.
  const Period running = periodOf(player["guild_war"]);
  if (player["guild_war"]["start"] != running.start || player["guild_war"]["end"] != running.end) {
    warOf(player).set("start", running.start).set("end", running.end);
  }
  // No zone is so far away: the clock was ahead before, or is behind now. This war waits until the
  // next step, in case that it is behind only for a moment.
  if (running.start > now + OneDaySec) {
    const Value war = player["guild_war"];
    player.set("guild_war", {{"guild_id", player["guild_id"]}});
    for (const char* chosen : {"troop", "last_team", "notice"}) {
      warOf(player).set(chosen, war[chosen]);
    }
    takeStep(player, now);
    warOf(player).set("later_war", war);
  }
  while (hasEndedStep(player["guild_war"], now)) takeStep(player, now);
  const Value& war = player["guild_war"];
  if (isEnrolled(war) && stepOf(war) == GuildWarStep::FIGHT) fight(warOf(player), now);
}
const AsTimePasses warGoesOn(followCalendar);

// The guild may leave out a player who was away for long, after a war to which this player sent
// teams.
const Registered<OnLeavingGuild> foughtWarPays{{[](Value& player, World& world) {
  const int64_t now = world.now();
  while (isUnsettled(player["guild_war"]) && hasEndedStep(player["guild_war"], now)) {
    takeStep(player, now);
  }
}}};

void moveToStep(World& world, const std::string& name) {
  constexpr std::string_view names[] = {"enroll", "match", "prepare", "walk", "fight", "account"};
  const auto found = std::ranges::find(names, name);
  if (found == std::end(names)) throw vyn::Error("the guild war has no step '" + name + "'");
  for (world.passTime(); stepOf(warOf(world.player)) != found - names + 1; world.passTime()) {
    world.moveClock(std::max<int64_t>(warOf(world.player)["end"].integer() - world.now(), 1));
  }
}

}  // namespace

Value& warOf(Value& player) {
  requireGuild(player);
  return player.edit("guild_war");
}

int stepOf(const Value& war) { return guildBattleTable->step(war["step_id"].toInt()); }

bool isUnderWay(const Value& war) {
  return isEnrolled(war) &&
         (stepOf(war) == GuildWarStep::WALK || stepOf(war) == GuildWarStep::FIGHT);
}

void enrol(Value& player) {
  if (stepOf(warOf(player)) != GuildWarStep::ENROLL) throw Refusal{enrolmentClosed};
  if (isEnrolled(warOf(player))) throw Refusal{alreadyEnrolled};
  spendHuoyue(player, vyn::tables::misc->guildBattleCost);
  warOf(player).set("is_enroll", 1);
}

// Without those who are gone or have fallen too far behind the player's level.
std::vector<Ref<Unit>> membersOf(Value& player, const Value& team) {
  std::vector<Ref<Unit>> units;
  auto add = [&](const char* list, const char* field, int64_t id, auto load) {
    auto isIt = [&](const Value& record) { return record[field].integer() == id; };
    if (std::ranges::none_of(player[list], isIt)) return;
    const Ref<Unit> unit = load(player, id);
    const int min = player["lev"].toInt() - vyn::tables::misc->guildBattleLimit;
    if (unit->getLevel() >= min) units.push_back(unit);
  };
  for (int id : vyn::splitToNumber(team["formation"].text(), '|')) {
    add("heros", "partner_id", id, loadHero);
  }
  if (!units.empty()) add("pets", "pet_id", team["pet_id"].integer(), loadPet);
  return units;
}

void enlist(Value& player) {
  const Value war = warOf(player);
  if (!war.has("match") || war["match"]["is_marching"]) return;
  Value paths = war["match"]["paths"];
  for (size_t path = 0; path < pathCount; ++path) {
    Value::List teams = paths[path]["teams"][Own].items();
    std::erase_if(teams, [](const Value& team) { return !team.has("number"); });
    auto place = teams.begin();  // the player's go first
    for (const Value& team : war["troop"]) {
      if (team["path"] != Value(path + 1)) continue;
      if (const std::vector<Ref<Unit>> units = membersOf(player, team); !units.empty()) {
        place = teams.insert(place, teamOfPlayer(player, team["team_id"].toInt(), units)) + 1;
      }
    }
    paths.edit(path).set("buff", war["buff"]).edit("teams").edit(Own) = teams;
  }
  warOf(player).edit("match").set("paths", paths);
}

Value::List fightersOf(const Value& player) {
  const Value& match = player["guild_war"]["match"];
  std::map<int64_t, Value> byID;
  for (const Value& path : match["paths"]) {
    for (Side side : sides) {
      for (size_t place = 0; place < path["teams"][side].size(); ++place) {
        const Value& team = path["teams"][side][place];
        const Value person = team.has("number") ? team["person"] : asOthersSee(player);
        Value& fighter = byID[person["player_id"].integer()];
        if (!fighter) {
          fighter = person;
          fighter.set("guild_id", (side == Own ? player : match["enemy"])["guild_id"]);
          fighter.set("guild_war_coin", coinsForComing + (hasWon(match, side) ? coinsForWin : 0));
        }
        auto add = [&](const char* field, int64_t more) {
          fighter.set(field, fighter[field].integer() + more);
        };
        const Tally tally = tallyOf(path, side, place);
        add("team_num", 1);
        add("hero_num", team["hero_num"].integer());
        add("force", team["force"].integer());
        add("kill_num", tally.kills);
        add("alive_num", tally.alive);
        add("guild_war_coin", tally.kills * coinsForKill + tally.alive * coinsForSurvivor);
      }
    }
  }
  Value::List fighters;
  for (const auto& [id, fighter] : byID) fighters.push_back(fighter);
  std::ranges::stable_sort(fighters, std::greater(), [](const Value& one) {
    return std::pair(one["kill_num"].toInt(), one["alive_num"].toInt());
  });
  return fighters;
}

VETERAN(guild_war, Features) { followCalendar(player, world.now()); }

// Moves the clock to the next start of a step, unless that step is running: "war_step prepare".
PREPARATION(war_step) { moveToStep(world, words[0].text()); }

// The same in a war for which the guild has enrolled, and some minutes into the step if it says so:
// "war fight 10". The player has two heroes on the top path, and one who is sent nowhere.
PREPARATION(war) {
  moveToStep(world, "enroll");
  enrol(player);
  Value::List heroes = player["heros"].items();
  std::ranges::stable_sort(heroes, std::greater(),
                           [](const Value& hero) { return hero["lev"].toInt(); });
  auto idOf = [&](size_t place) { return heroes.at(place)["partner_id"].text(); };
  const Value troop = Value::list(
      {{{"team_id", 1}, {"formation", idOf(0) + "|" + idOf(3)}, {"pet_id", 0}, {"path", 1}},
       {{"team_id", 2}, {"formation", idOf(1)}, {"pet_id", 0}, {"path", 0}}});
  warOf(player).set("troop", troop).set("last_team", 2);
  moveToStep(world, words[0].text());
  world.moveClock(60 * words[1].integer());
}

}  // namespace server::war
