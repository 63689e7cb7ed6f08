#include "server/answers/guild/guild.h"

#include "base/tables/misc.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::GuildApplyType;
using vyn::GuildJob;
using vyn::GuildLogType;
using vyn::mid;

namespace {

constexpr int tooLittleHuoyue = 75'312;
constexpr int veteransGuild = 3001;
constexpr size_t linesInLog = 60;
constexpr int huoyueOfMateEachDay = 20, daysAwayUntilDismissal = 14;

Value withPeople(Value card, const Value& leader, size_t members) {
  return card.set("guild_leader", leader["player_id"])
      .set("guild_leader_name", leader["player_name"])
      .set("member_num", members);
}

void enterLamplighters(Value& player, int64_t now) {
  const Value card{{"guild_id", player["guild_id"]},
                   {"name", "Lamplighters"},
                   {"icon", 4},
                   {"des", "We keep the lights on until everybody is home."},
                   {"apply_type", GuildApplyType::ByApproval},
                   {"min_allow_level", 15},
                   {"huoyue", 2860}};
  enterGuild(player, card, {7, 1, 2, 3, 4, 5, 6, 9, 10, 11, 22, 23}, now);
}

// A save may have the guild's id without its record.
const AsTimePasses namedGuild{[](Value& player, int64_t now) {
  if (!isInGuild(player) || player["guild"]["guild_id"] == player["guild_id"]) return;
  const std::optional<int> number = numberOfGuild(player["guild_id"]);
  if (!number) return enterLamplighters(player, now);
  enterGuild(player, guildCard(*number), matesOfGuild(*number), now);
}};

// The first mate leads the guild unless the player does.
void giveJob(Value& player, int job) {
  player.set("guild_job", job);
  Value& first = player.edit("guild_mates").edit(size_t{0});
  first.set("job", job == GuildJob::Leader ? GuildJob::Deputy : GuildJob::Leader);
}

void dismissPlayer(Value& player, World& world) {
  sendMail(player, {.title = "A word from your guild",
                    .content = "We have given your place to somebody else. All the best!",
                    .sender = ownGuild(player)["name"].text()});
  leaveGuild(player, world);
}

const Registered<AtNewDay> guildDay{{[](Value& player, World& world, int64_t passed) {
  if (!isInGuild(player)) return;
  addHuoyue(player, passed * huoyueOfMateEachDay * std::ssize(matesOf(player)));
  if (passed > daysAwayUntilDismissal && !vyn::isOfficer(player["guild_job"].toInt())) {
    dismissPlayer(player, world);
  }
}}};

const Registered<DeedListener> activeMember{{[](Value& player, const Deed& deed) {
  if (deed.name != "spent_energy" || !isInGuild(player)) return;
  const int64_t today = player["guild_today_huoyue"].integer();
  const int64_t points = std::min(deed.count, vyn::tables::misc->guildVitalitySelfLimit - today);
  player.set("guild_today_huoyue", today + points);
  player.set("guild_own_huoyue", player["guild_own_huoyue"].integer() + points);
  addHuoyue(player, points);
}}};

}  // namespace

INITIAL_VALUE("guild_id") { return 0; }
DAILY_RESET("guild_today_huoyue") { return 0; }

bool isInGuild(const Value& player) { return player["guild_id"].integer() != 0; }

void requireGuild(const Value& player) {
  if (!isInGuild(player)) throw Refusal{notInGuild};
}

void requireOfficer(const Value& player) {
  requireGuild(player);
  if (!vyn::isOfficer(player["guild_job"].toInt())) throw Refusal{jobForbids};
}

void requireLeader(const Value& player) {
  requireGuild(player);
  if (player["guild_job"].toInt() != GuildJob::Leader) throw Refusal{jobForbids};
}

std::vector<int> matesOf(const Value& player) {
  std::vector<int> numbers;
  if (!isInGuild(player)) return numbers;
  for (const Value& mate : player["guild_mates"]) numbers.push_back(mate["number"].toInt());
  return numbers;
}

std::vector<int> activeMatesOf(const Value& player, int64_t now) {
  std::vector<int> mates = matesOf(player);
  std::erase_if(mates, [&](int mate) {
    const Value person = personOf(player, neighbour(mate)["player_id"], now);
    return now - person["last_time"].integer() > 7 * OneDaySec;
  });
  return mates;
}

std::vector<int> matesOfGuild(int number, const Value& player) {
  constexpr int max = 20, generations = 300;
  const int first =
      number % guildsInRegion + number / guildsInRegion % generations * max * guildsInRegion;
  std::vector<int> numbers(9 + number * 5 % 11);
  for (int place = 0; place < std::ssize(numbers); ++place) {
    numbers[place] = first + place * guildsInRegion;
  }
  const std::vector<int> own = matesOf(player);
  std::erase_if(numbers, [&](int one) {
    return isInTable(own, one) || holdsId(player["guild_applicants"], one);
  });
  return numbers;
}

Value guildOfPerson(const Value& player, int number) {
  if (isInTable(matesOf(player), number)) return ownGuild(player);
  const int guild = number % guildsInRegion;
  const bool belongs =
      numberOfGuild(player["guild_id"]) != guild && isInTable(matesOfGuild(guild, player), number);
  return belongs ? otherGuild(guild) : Value::record();
}

Value petOfMate(int number) {
  const int level = neighbour(number)["lev"].toInt();
  const Ref<Pet> pet = Pet::from({{"pet_id", 1},
                                  {"table_id", 10003001 + (number + number / guildsInRegion) % 3},
                                  {"lev", level},
                                  {"star", std::min(1 + level / 25, 5)},
                                  {"color", 1 + level / 10}});
  pet->setExp(pet->totalExp(level - 1), level);
  return pet->toParams().set("is_born", 1).set("is_show", 1);
}

Value teamOfMate(int number, int team) {
  constexpr size_t places = 5;
  const Value all = heroesOf(number);
  Value heroes = Value::list();
  for (size_t place = team * places; place < all.size() && heroes.size() < places; ++place) {
    heroes.add(all[place]);
  }
  return {{"heros", heroes}, {"pet", team == 0 ? petOfMate(number) : Value()}};
}

std::vector<Ref<Unit>> unitsOfMate(int number, int team) {
  const Value records = teamOfMate(number, team);
  std::vector<Ref<Unit>> units;
  for (const Value& hero : records["heros"]) units.push_back(Hero::from(hero));
  if (records.has("pet")) units.push_back(Pet::from(records["pet"]));
  return units;
}

Value guildCard(int number, const Value& player) {
  constexpr const char* declarations[] = {
      "Beginners are welcome, and so are their questions.", "We go to war every round. Be there!",
      "Slow and steady. The kettle is always on.", "Old friends only, sorry.",
      "Lend your best, borrow ours."};
  constexpr int ways[] = {GuildApplyType::Open, GuildApplyType::ByApproval, GuildApplyType::Open,
                          GuildApplyType::Closed, GuildApplyType::ByApproval};
  const std::vector<int> mates = matesOfGuild(number, player);
  const int64_t huoyue = 230 * std::ssize(mates) + number * 37 % 200;
  return withPeople(otherGuild(number), mates.empty() ? Value() : neighbour(mates.front()),
                    mates.size())
      .set("icon_frame", 1)
      .set("des", declarations[number % 5])
      .set("apply_type", ways[number % 5])
      .set("min_allow_level", 15 + number % 4 / 2 * 15)
      .set("huoyue", huoyue)
      .set("three_huoyue", huoyue);
}

Value ownGuildCard(const Value& player) {
  Value leader = player;
  for (const Value& mate : player["guild_mates"]) {
    if (mate["job"].toInt() == GuildJob::Leader) leader = neighbour(mate["number"].toInt());
  }
  return withPeople(ownGuild(player), leader, matesOf(player).size() + 1)
      .set("three_huoyue", player["guild_huoyue"]);
}

std::optional<int> numberOfGuild(const Value& guildID) {
  const int64_t number = guildID.toInt() - otherGuild(0)["guild_id"].integer();
  if (number < 0 || number >= guildsInRegion) return {};
  return static_cast<int>(number);
}

void addHuoyue(Value& player, int64_t points) {
  player.set("guild_huoyue", std::min<int64_t>(player["guild_huoyue"].integer() + points,
                                               vyn::tables::misc->guildVitalityGuildLimit));
}

void spendHuoyue(Value& player, int64_t points) {
  if (player["guild_huoyue"].integer() < points) throw Refusal{tooLittleHuoyue};
  addHuoyue(player, -points);
}

void addGuildLog(Value& player, int type, const Value& playerName, int64_t now) {
  const Value line{{"type", type}, {"player_name", playerName}, {"time", now}};
  Value& log = player.edit("guild_log").add(line);
  if (log.size() > linesInLog) log.remove(size_t{0});
}

void broadcastInGuild(World& world, const std::string& text) {
  const Value guild = ownGuild(world.player);
  world.push(guild["guild_id"].toInt(), mid::GUILD_BROADCAST,
             {{"from_player_name", guild["name"]}, {"msg", text}});
}

void enterGuild(Value& player, const Value& card, const std::vector<int>& mates, int64_t now) {
  Value guild{{"icon_frame", 1}, {"region", player["region"]}};
  for (const char* field : {"guild_id", "name", "icon", "des", "apply_type", "min_allow_level"}) {
    guild.set(field, card[field]);
  }
  player.set("guild", guild).set("guild_id", card["guild_id"]);
  player.set("guild_huoyue", card["huoyue"].integer()).set("guild_own_huoyue", 0);
  player.set("guild_job", mates.empty() ? GuildJob::Leader : GuildJob::Member);
  player.set("guild_join_time", now);
  for (const char* field : {"guild_mates", "guild_log", "guild_applicants", "guild_applications"}) {
    player.set(field, Value::list());
  }
  for (size_t place = 0; place < mates.size(); ++place) {
    const int job = place == 0   ? GuildJob::Leader
                    : place == 1 ? GuildJob::Deputy
                                 : GuildJob::Member;
    player.edit("guild_mates")
        .add({{"number", mates[place]}, {"job", job}, {"since", now - (30 - place) * OneDaySec}});
  }
  addGuildLog(player, mates.empty() ? GuildLogType::Founded : GuildLogType::Joined,
              player["player_name"], now);
}

void admitMate(Value& player, int number, int64_t now) {
  if (std::ssize(matesOf(player)) + 1 >= vyn::tables::misc->teamPeopleLimit) {
    throw Refusal{guildIsFull};
  }
  removeFrom(player.edit("guild_applicants"), number);
  player.edit("guild_mates").add({{"number", number}, {"job", GuildJob::Member}, {"since", now}});
  addGuildLog(player, GuildLogType::Joined, neighbour(number)["player_name"], now);
}

void leaveGuild(Value& player, World& world) {
  for (const OnLeavingGuild& hook : Registered<OnLeavingGuild>::all()) hook.forget(player, world);
  world.push(player["guild_id"].toInt(), mid::CLOSE_GUILD_CHAT, Value::record());
  player.set("guild_id", 0).set("guild_job", GuildJob::Member);
  for (const char* field : {"guild", "guild_mates", "guild_log", "guild_applicants"}) {
    player.remove(field);
  }
}

PREPARATION(guild_job) { giveJob(player, words[0].toInt()); }
PREPARATION(thrown_out) { dismissPlayer(player, world); }

// Early, since what the guild's features give the veteran depends on it.
VETERAN(guild, Belongings) {
  constexpr int64_t month = 30 * OneDaySec;
  enterLamplighters(player.set("guild_id", veteransGuild), world.now() - month);
  giveJob(player, GuildJob::Leader);
  player.set("guild_own_huoyue", 4200).set("guild_applicants", Value::list({30, 31}));
  addGuildLog(player, GuildLogType::BecameLeader, player["player_name"], world.now() - month / 2);
  addGuildLog(player, GuildLogType::Joined, neighbour(23)["player_name"], world.now() - month / 9);
}

}  // namespace server
