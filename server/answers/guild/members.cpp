#include "base/tables/misc.h"
#include "names/FunctionID.h"
#include "names/NoticeType.h"
#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/answers/tasks/ranks.h"
#include "server/mail.h"

// Finding, founding, running and leaving a guild.
namespace server {
using vyn::GuildApplyType;
using vyn::GuildJob;
using vyn::GuildLogType;
using vyn::mid;
using vyn::SubRankType;

namespace {

constexpr int hasGuildAlready = 75'303, levelTooLowForGuild = 75'305, guildNameTaken = 75'306,
              guildTextUnfit = 75'307, guildIsClosed = 75'308, tooManyApplications = 75'309,
              tooManyDeputies = 75'310, leaderStays = 75'311;
constexpr int firstFoundedGuild = 3101, firstStranger = 100;
constexpr int secondsToDecide = 20, secondsBetweenApplicants = 900;
constexpr size_t maxApplicants = 5;

void requireNoGuild(const Value& player) {
  if (isInGuild(player)) throw Refusal{hasGuildAlready};
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_GUILD)) {
    throw Refusal{levelTooLowForGuild};
  }
}

int guildNamedBy(const Value& request) {
  const std::optional<int> number = numberOfGuild(request["guild_id"]);
  if (!number) throw Refusal{notPossible};
  return *number;
}

// The player's oldest friend keeps a place free.
bool isInvitedTo(const Value& player, int guild) {
  const std::optional<int> friendNumber = numberFromID(player["friends"][0]);
  return friendNumber && *friendNumber % guildsInRegion == guild;
}

// All guilds of the region, the most active one first.
Value guildRanking(const Value& player) {
  Value::List cards;
  if (isInGuild(player)) cards.push_back(ownGuildCard(player));
  for (int number = 0; number < guildsInRegion; ++number) {
    if (numberOfGuild(player["guild_id"]) == number) continue;
    cards.push_back(
        guildCard(number, player).set("is_invited", isInvitedTo(player, number) ? 1 : 0));
  }
  std::ranges::stable_sort(cards, std::greater(),
                           [](const Value& card) { return card["three_huoyue"].integer(); });
  for (size_t place = 0; place < cards.size(); ++place) cards[place].set("guild_rank", place + 1);
  return cards;
}

Value rankedCard(const Value& player, const Value& guildID) {
  const Value cards = guildRanking(player);
  return cards[placeIn(cards, "guild_id", guildID)];
}

// The same guilds for the general lists, by another score.
Value guildsRankedBy(const Value& player,
                     int64_t (*scoreOf)(const Value& player, const Value& card)) {
  Value::List cards = guildRanking(player).items();
  for (Value& card : cards) card.set("score", scoreOf(player, card));
  std::ranges::stable_sort(cards, std::greater(),
                           [](const Value& card) { return card["score"].integer(); });
  const size_t own = placeIn(cards, "guild_id", player["guild_id"]);
  if (own == cards.size()) return {{"rank_info", cards}};
  return {{"rank_info", cards}, {"my_rank", {{"rank", own + 1}, {"score", cards[own]["score"]}}}};
}

int64_t recentActivity(const Value&, const Value& card) { return card["three_huoyue"].integer(); }

// All that the members have ever done shows in their levels.
int64_t levelsOfMembers(const Value& player, const Value& card) {
  const bool isOwn = card["guild_id"] == player["guild_id"];
  int64_t levels = isOwn ? player["lev"].integer() : 0;
  for (int mate :
       isOwn ? matesOf(player) : matesOfGuild(*numberOfGuild(card["guild_id"]), player)) {
    levels += neighbour(mate)["lev"].integer();
  }
  return levels;
}

int64_t allActivity(const Value& player, const Value& card) {
  return recentActivity(player, card) + 40 * levelsOfMembers(player, card);
}

int64_t illusionDamage(const Value& player, const Value& card) {
  const bool isOwn = card["guild_id"] == player["guild_id"];
  return 2500 * levelsOfMembers(player, card) + (isOwn ? player["illusion"]["best"].integer() : 0);
}

const Registered<OwnRanking> activeGuilds{{SubRankType::GUILD_RANK_INFO, [](const Value& player) {
                                             return guildsRankedBy(player, recentActivity);
                                           }}};
const Registered<OwnRanking> guildsOfAllTime{
    {SubRankType::TOTAL_GUILD_RANK,
     [](const Value& player) { return guildsRankedBy(player, allActivity); }}};
const Registered<OwnRanking> guildsByDamage{
    {SubRankType::PARADISE_GUILD_DAMAGE,
     [](const Value& player) { return guildsRankedBy(player, illusionDamage); }}};

Value membersOf(const Value& player, int64_t now) {
  Value members = Value::list({asOthersSee(player)
                                   .set("job", player["guild_job"])
                                   .set("is_online", 1)
                                   .set("last_time", now)
                                   .set("huoyue_num", player["guild_own_huoyue"])});
  for (const Value& mate : player["guild_mates"]) {
    const int number = mate["number"].toInt();
    const int64_t days = dayOf(now) - dayOf(mate["since"].integer());
    members.add(personOf(player, neighbour(number)["player_id"], now)
                    .set("job", mate["job"])
                    .set("huoyue_num", days * (12 + number * 7 % 17)));
  }
  return members;
}

Value applicantsOf(const Value& player, int64_t now) {
  Value people = Value::list();
  for (int number : player["guild_applicants"].integers()) {
    people.add(personOf(player, neighbour(number)["player_id"], now));
  }
  return people;
}

int takeApplicant(Value& player, const Value& request) {
  requireOfficer(player);
  const std::optional<int> number = numberFromID(request["player_id"]);
  if (!number || !removeFrom(player.edit("guild_applicants"), *number)) throw Refusal{notPossible};
  return *number;
}

size_t placeOfMate(const Value& player, const Value& request) {
  const Value& mates = player["guild_mates"];
  const size_t place = placeIn(mates, "number", numberFromID(request["player_id"]).value_or(-1));
  if (place == mates.size()) throw Refusal{notPossible};
  return place;
}

bool isMate(const Value& player, int number) { return isInTable(matesOf(player), number); }

// Writes the settings of a request into a guild's record.
Value withSettings(Value guild, const Value& request) {
  const auto& misc = *vyn::tables::misc;
  const std::string name = request["name"].text();
  const int level = request["min_allow_level"].toInt(), way = request["apply_type"].toInt();
  if (!vyn::isValidGuildName(name)) throw Refusal{guildTextUnfit};
  for (int number = 0; number < guildsInRegion; ++number) {
    if (otherGuild(number)["name"].view() == name) throw Refusal{guildNameTaken};
  }
  if (!isInTable(misc.teamIcons, request["icon"].text()) || level < misc.teamLevelMin ||
      level > misc.teamLevelMax || way < GuildApplyType::Open || way > GuildApplyType::Closed) {
    throw Refusal{notPossible};
  }
  guild.set("name", name).set("icon", request["icon"].toInt());
  return guild.set("min_allow_level", level).set("apply_type", way);
}

void joinGuild(Value& player, World& world, int number) {
  enterGuild(player, guildCard(number), matesOfGuild(number), world.now());
}

void welcomeMate(Value& player, World& world, int number) {
  admitMate(player, number, world.now());
  broadcastInGuild(world, neighbour(number)["player_name"].text() + " has joined the guild.");
}

void tellOfApplication(World& world) { world.pushNotice(vyn::NoticeType::GUILD_BE_APPLYED); }

const Registered<ScheduledAction> applicationAnswered{
    {"guild_answers", [](Value& player, World& world, const Value& planned) {
       if (!holdsId(player["guild_applications"], planned["guild_id"])) return;
       joinGuild(player, world, guildNamedBy(planned));
       tellOfApplication(world);
     }}};

const Registered<ScheduledAction> invitationAnswered{
    {"friend_joins_guild", [](Value& player, World& world, const Value& planned) {
       const int number = planned["number"].toInt();
       if (planned["guild_id"] != player["guild_id"] || isMate(player, number)) return;
       welcomeMate(player, world, number);
     }}};

int nextStranger(Value& player) {
  const int lowestLevel = ownGuild(player)["min_allow_level"].toInt();
  int number = player["guild_last_stranger"].toInt(firstStranger);
  do ++number;
  while (isMate(player, number) || neighbour(number)["lev"].toInt() < lowestLevel);
  player.set("guild_last_stranger", number < 50'000 ? number : firstStranger);
  return number;
}

// A fight that is under way keeps whom it has hired.
void partWithMate(Value& player, size_t place, int logType, int64_t now) {
  const int number = player["guild_mates"][place]["number"].toInt();
  player.edit("guild_mates").remove(place);
  player.edit("former_mates").add(number);
  addGuildLog(player, logType, neighbour(number)["player_name"], now);
}

// An ordinary member moves on. Where others lead, they find somebody new.
const Registered<ScheduledAction> mateLeaves{
    {"mate_leaves", [](Value& player, World& world, const Value&) {
       constexpr size_t fewest = 5;
       const Value& mates = player["guild_mates"];
       if (!isInGuild(player) || mates.size() < fewest) return;
       const size_t place = static_cast<size_t>(weekOfDay(dayOf(world.now()))) % mates.size();
       if (vyn::isOfficer(mates[place]["job"].toInt())) return;
       partWithMate(player, place, GuildLogType::Left, world.now());
       if (vyn::isOfficer(player["guild_job"].toInt())) return;
       admitMate(player, nextStranger(player), world.now());
     }}};

// Not at midnight, when former mates are forgotten: a running fight may have hired from this one.
const Registered<AtNewWeek> partings{{[](Value& player, World& world, int64_t) {
  plan(player, "mate_leaves", world.now() + 3600, {});
}}};

// Strangers apply now and then. If the player isn't an officer, the officers deal with them.
const Registered<EachSecond> strangers{{[](Value& player, World& world) {
  if (!isInGuild(player) || !vyn::isOfficer(player["guild_job"].toInt())) return;
  const int64_t due = player["guild_next_applicant"].integer(), wait = due - world.now();
  if (wait > 0 && wait <= secondsBetweenApplicants) return;  // a wrong clock may have set it
  player.set("guild_next_applicant", world.now() + secondsBetweenApplicants);
  const Value guild = ownGuild(player);
  if (due == 0 || guild["apply_type"].toInt() == GuildApplyType::Closed ||
      player["guild_applicants"].size() >= maxApplicants ||
      std::ssize(matesOf(player)) + 1 >= vyn::tables::misc->teamPeopleLimit) {
    return;
  }
  const int number = nextStranger(player);
  if (guild["apply_type"].toInt() == GuildApplyType::Open)
    return welcomeMate(player, world, number);
  player.edit("guild_applicants").add(number);
  tellOfApplication(world);
}}};

}  // namespace

// With a guild_id it asks about that guild.
ANSWER(mid::GET_SELF_GUILD) {
  const bool isOwn = !request.has("guild_id");
  const Value card = rankedCard(player, isOwn ? player["guild_id"] : request["guild_id"]);
  if (!card) return Value::record();
  Value reply{{"guild_info", card}, {"member_nums", card["member_num"]}};
  if (!isOwn) return reply;
  return reply.set("apply_num", player["guild_applicants"].size())
      .set("self_info", {{"job", player["guild_job"]},
                         {"today_huoyue", player["guild_today_huoyue"]},
                         {"huoyue_num", player["guild_own_huoyue"]},
                         {"join_time", player["guild_join_time"]}});
}

ANSWER(mid::LOAD_TEAM_BY_ID) {
  Value guild = ownGuild(player);
  return guild.empty() ? guild : guild.set("members", membersOf(player, world.now()));
}

ANSWER(mid::GET_GUILD_INFO) {
  return Value::record().set("guild_info", rankedCard(player, request["guild_id"]));
}

ANSWER(mid::LOAD_ALL_TEAMS) { return {{"guild_infos", guildRanking(player)}}; }
ANSWER(mid::GUILD_RANK) { return {{"rank_list", guildRanking(player)}}; }

ANSWER(mid::GET_DATA_TEAM) {
  requireGuild(player);
  return {{"guild_log", player["guild_log"]}};
}

// -- Coming and going

ANSWER(mid::CREATE_TEAM) {
  requireNoGuild(player);
  if (player["lev"].toInt() < vyn::tables::misc->guildCreateLevel) {
    throw Refusal{levelTooLowForGuild};
  }
  const int founded = player["guilds_founded"].toInt();
  const Value card =
      withSettings({{"guild_id", firstFoundedGuild + founded % 800}, {"des", ""}}, request);
  pay(player, "crystal", vyn::tables::misc->guildCreateDiamond);
  enterGuild(player, card, {}, world.now());
  player.set("guilds_founded", founded + 1);
  player.set("guild_next_applicant", world.now() + secondsToDecide);
  return {{"guild_id", card["guild_id"]}};
}

ANSWER(mid::APPLY_TEAM) {
  requireNoGuild(player);
  const int number = guildNamedBy(request);
  const Value card = guildCard(number), id = card["guild_id"];
  if (card["apply_type"].toInt() == GuildApplyType::Closed) throw Refusal{guildIsClosed};
  if (player["lev"].toInt() < card["min_allow_level"].toInt()) throw Refusal{levelTooLowForGuild};
  if (card["apply_type"].toInt() == GuildApplyType::Open) {
    joinGuild(player, world, number);
  } else if (!holdsId(player["guild_applications"], id)) {
    if (std::ssize(player["guild_applications"]) >= vyn::tables::misc->guildRequstLimit) {
      throw Refusal{tooManyApplications};
    }
    player.edit("guild_applications").add(id);
    plan(player, "guild_answers", world.now() + secondsToDecide, {{"guild_id", id}});
  }
  return Value::record();
}

ANSWER(mid::CANCEL_APPLY_TEAM) {
  if (!removeFrom(player.edit("guild_applications"), request["guild_id"].integer())) {
    throw Refusal{notPossible};
  }
  return Value::record();
}

ANSWER(mid::PLAYER_LOAD_APPLY_LIST_TEAM) { return player["guild_applications"].items(); }

ANSWER(mid::ACCEPT_INVITE_TO_GUILD) {
  requireNoGuild(player);
  const int number = guildNamedBy(request);
  if (!isInvitedTo(player, number)) throw Refusal{notPossible};
  joinGuild(player, world, number);
  return Value::record();
}

ANSWER(mid::LEAVE_TEAM) {
  requireGuild(player);
  if (player["guild_job"].toInt() == GuildJob::Leader) throw Refusal{leaderStays};
  leaveGuild(player, world);
  return Value::record();
}

ANSWER(mid::DISSOLUTION_TEAM) {
  requireLeader(player);
  leaveGuild(player, world);
  return Value::record();
}

// -- Running it

ANSWER(mid::LOAD_APPLY_LIST_TEAM) {
  requireOfficer(player);
  return applicantsOf(player, world.now());
}

ANSWER(mid::ACCEPT_APPLY_TEAM) {
  welcomeMate(player, world, takeApplicant(player, request));
  return applicantsOf(player, world.now());
}

ANSWER(mid::REFUSE_APPLY_TEAM) {
  takeApplicant(player, request);
  return applicantsOf(player, world.now());
}

ANSWER(mid::INVITE_TO_GUILD) {
  requireOfficer(player);
  requireFriend(player, request["player_id"]);
  plan(player, "friend_joins_guild", world.now() + secondsToDecide,
       {{"guild_id", player["guild_id"]}, {"number", *numberFromID(request["player_id"])}});
  return Value::record();
}

ANSWER(mid::KICK_TEAM) {
  requireGuild(player);
  const size_t place = placeOfMate(player, request);
  const Value mate = player["guild_mates"][place];
  if (!vyn::mayKick(player["guild_job"].toInt(), mate["job"].toInt())) throw Refusal{jobForbids};
  partWithMate(player, place, GuildLogType::Kicked, world.now());
  return membersOf(player, world.now());
}

ANSWER(mid::APPOINT_JOB_TEAM) {
  requireLeader(player);
  const size_t place = placeOfMate(player, request);
  const int job = request["job"].toInt();
  const Value mate = player["guild_mates"][place];
  if (job < GuildJob::Member || job > GuildJob::Deputy || job == mate["job"].toInt()) {
    throw Refusal{notPossible};
  }
  const auto holders = std::ranges::count(player["guild_mates"], job,
                                          [](const Value& one) { return one["job"].toInt(); });
  if (job == GuildJob::Deputy && holders >= vyn::maxDeputies) throw Refusal{tooManyDeputies};
  player.edit("guild_mates").edit(place).set("job", job);
  if (job == GuildJob::Leader) player.set("guild_job", GuildJob::Member);
  constexpr int lines[] = {GuildLogType::BecameMember, GuildLogType::BecameLeader,
                           GuildLogType::BecameDeputy};
  addGuildLog(player, lines[job], neighbour(mate["number"].toInt())["player_name"], world.now());
  return Value::record();
}

ANSWER(mid::SETTING_TEAM) {
  requireLeader(player);
  player.set("guild", withSettings(player["guild"], request));
  return Value::record();
}

ANSWER(mid::UPDATE_DES_TEAM) {
  requireOfficer(player);
  const std::string text = request["des"].text();
  if (!vyn::isValidGuildText(text, vyn::tables::misc->guildDescMinCharNum,
                             vyn::tables::misc->guildDescMaxCharNum)) {
    throw Refusal{guildTextUnfit};
  }
  player.edit("guild").set("des", text);
  return Value::record();
}

// The writer is a member too.
ANSWER(mid::MESSAGE_TEAM) {
  requireOfficer(player);
  const Mail letter{.title = request["title"].text(),
                    .content = request["content"].text(),
                    .sender = player["player_name"].text(),
                    .isNew = false};
  if (!vyn::isValidGuildText(letter.title, 1, vyn::tables::misc->teamMailTitleLimit) ||
      !vyn::isValidGuildText(letter.content, 1, vyn::tables::misc->teamMailBodyLimit)) {
    throw Refusal{guildTextUnfit};
  }
  sendMail(player, letter);
  return Value::record();
}

}  // namespace server
