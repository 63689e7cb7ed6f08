#include "base/tables/misc.h"
#include "game/social/friends/social_tables.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/arenas/series.h"
#include "server/answers/social/friends.h"
#include "server/answers/tasks/achievements.h"
#include "server/growth.h"
#include "server/veteran.h"

// The last match is kept as "friend_fight". A "challenge" is the one invitation that waits for its
// answer.
namespace server {
using vyn::mid;

namespace {

constexpr int friendIsOffline = 75'111, challengeIsOver = 75'112;
constexpr int equalFooting = vyn::FriendFightMode::EqualFooting;

// Each side sends its five strongest.
Value duelSide(const Value& info, const Value& records) {
  std::vector<std::pair<int64_t, Value>> byPower;
  for (const Value& record : records)
    byPower.push_back({Hero::from(record)->getZhandouli(), record});
  std::ranges::stable_sort(byPower, std::greater(), [](const auto& hero) { return hero.first; });
  Value team = Value::list();
  for (size_t place = 0; place < std::min<size_t>(byPower.size(), 5); ++place) {
    team.add(byPower[place].second);
  }
  return {{"info", info}, {"team", team}};
}

// Fights the waiting challenge until one side has won most of its rounds. Returns the record's id.
int64_t fightChallenge(Value& player, int64_t now) {
  const Value challenge = player["challenge"];
  player.remove("challenge");
  requireFriend(player, challenge["player_id"]);
  const Value own = duelSide(asOthersSee(player)
                                 .set("region_name", player["region_name"])
                                 .set("guild_name", ownGuild(player)["name"]),
                             wholeHeroes(player));
  Value rival = personOf(player, challenge["player_id"], now);
  if (!rival.has("region_name")) rival.set("region_name", player["region_name"]);
  const Value other =
      duelSide(rival, heroesOf(*numberFromID(challenge["player_id"]), rival["lev"].toInt()));
  const bool isOwn = static_cast<bool>(challenge["is_own"]);
  const int64_t id = player["friend_fight"]["id"].integer() + 1;
  const MatchTerms terms{vyn::CampaignType::FRIEND_FIGHT, challenge["rounds"].toInt(),
                         challenge["mode"].toInt() == equalFooting};
  const Value match = fightMatch(terms, isOwn ? own : other, isOwn ? other : own);
  const bool hasWon = winnerOf(match)["info"]["player_id"] == player["player_id"];
  countFriendlyFight(player, hasWon);
  player.set("friend_fight", Value(match).set("id", id));
  return id;
}

void pushChallenge(World& world, const Value& challenge, const Value& recordID = {}) {
  world.pushNotice(vyn::NoticeType::FRIEND_FIGHT,
                   {{"player_info", personOf(world.player, challenge["player_id"], world.now())},
                    {"mode", challenge["mode"]},
                    {"rounds", challenge["rounds"]},
                    {"record_id", recordID}});
}

void challengePlayer(Value& player, World& world, const Value& terms) {
  requireFriend(player, terms["player_id"]);
  player.set(
      "challenge",
      {{"player_id", terms["player_id"]}, {"mode", terms["mode"]}, {"rounds", terms["rounds"]}});
  pushChallenge(world, player["challenge"]);
}

// Those who stay offline never get one; every fifth of the rest is always busy.
const Registered<ScheduledAction> answerChallenge{
    {"duel", [](Value& player, World& world, const Value& planned) {
       const Value challenge = player["challenge"];
       if (!challenge["is_own"] || challenge["player_id"] != planned["player_id"]) return;
       if (*numberFromID(challenge["player_id"]) % 5 == 0) {
         player.remove("challenge");
         return world.pushNotice(vyn::NoticeType::REJECT_FRIEND_FIGHT);
       }
       pushChallenge(world, challenge, fightChallenge(player, world.now()));
       plan(player, "rematch", world.now() + 900, challenge);
     }}};

const Registered<ScheduledAction> askForRematch{
    {"rematch", [](Value& player, World& world, const Value& planned) {
       const bool isLate = world.now() - planned["due"].integer() > 30;
       if (!isLate && !player["challenge"]["is_own"]) challengePlayer(player, world, planned);
     }}};

}  // namespace

ANSWER(mid::INVITE_FRIEND_FIGHT) {
  const Value id = request["player_id"].integer();
  const int mode = request["mode"].toInt(), rounds = request["rounds"].toInt(1);
  requireFriend(player, id);
  if ((mode != 0 && mode != equalFooting) || (rounds != 1 && rounds != 3) ||
      player["lev"].toInt() < vyn::tables::misc->friendBattleLevel) {
    throw Refusal{notPossible};
  }
  if (personOf(player, id, world.now())["is_online"].toInt() == 0) throw Refusal{friendIsOffline};
  player.set("challenge",
             {{"player_id", id}, {"mode", mode}, {"rounds", rounds}, {"is_own", true}});
  plan(player, "duel", world.now() + 3, {{"player_id", id}});
  return Value::record();
}

ANSWER(mid::ACCEPT_FRIEND_FIGHT) {
  const Value& challenge = player["challenge"];
  if (!challenge || challenge["is_own"] || challenge["player_id"] != request["player_id"]) {
    throw Refusal{challengeIsOver};
  }
  return {{"record_id", fightChallenge(player, world.now())}};
}

// Also takes the player's own challenge back.
ANSWER(mid::REJECT_FRIEND_FIGHT) {
  if (player["challenge"]["player_id"] == request["player_id"]) player.remove("challenge");
  return Value::record();
}

ANSWER(mid::FRIEND_FIGHT_RECORD) {
  const Value& fight = player["friend_fight"];
  if (fight["id"] != request["record_id"]) throw Refusal{challengeIsOver};
  return roundReply(fight, request["index"].toInt(), challengeIsOver);
}

// "prepare friend_challenge 3": a friend challenges the player to three rounds.
PREPARATION(friend_challenge) {
  challengePlayer(
      player, world,
      {{"player_id", neighbour(9)["player_id"]}, {"mode", equalFooting}, {"rounds", words[0]}});
}

}  // namespace server
