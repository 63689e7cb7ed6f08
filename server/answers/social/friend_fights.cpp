#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/state/hero/arena_standard.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/fights.h"
#include "server/veteran.h"

// The last "friend_fight" is kept as its two sides and the seeds of its rounds, which are fought
// again when they are asked for. A "challenge" is the one invitation that waits for its answer.
namespace server {
using vyn::mid;

namespace {

constexpr int friendIsOffline = 75'111, challengeIsOver = 75'112;
constexpr int equalFooting = 2;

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

std::vector<Ref<Unit>> duelTeam(const Value& side, int mode) {
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : side["team"]) heroes.push_back(Hero::from(record));
  if (mode == equalFooting) vyn::formatRegionArenaHerosAwake(heroes);
  return {heroes.begin(), heroes.end()};
}

Value duelRound(const Value& fight, const Value& seed) {
  const int mode = fight["mode"].toInt();
  return fightOut(vyn::CampaignType::FRIEND_FIGHT, duelTeam(fight["A"], mode),
                  duelTeam(fight["B"], mode), static_cast<uint32_t>(seed.integer()));
}

// Fights the waiting challenge until one side has won most of its rounds. Answers the record's id.
int64_t fightChallenge(Value& player, int64_t now) {
  const Value challenge = player["challenge"];
  player.remove("challenge");
  requireFriend(player, challenge["player_id"]);
  const Value own = duelSide(asOthersSee(player)
                                 .set("region_name", player["region_name"])
                                 .set("guild_name", ownGuild(player)["name"]),
                             player["heros"]);
  const Value other = duelSide(personOf(player, challenge["player_id"], now),
                               heroesOf(*numberOfOther(challenge["player_id"])));
  const bool isOwn = static_cast<bool>(challenge["is_own"]);
  Value fight{{"id", player["friend_fight"]["id"].integer() + 1},
              {"mode", challenge["mode"]},
              {"A", isOwn ? own : other},
              {"B", isOwn ? other : own}};
  int wins[2] = {};
  while (std::max(wins[0], wins[1]) <= challenge["rounds"].toInt() / 2) {
    const Value seed = engine::dice().whole(1, 2'000'000'000);
    fight.edit("seeds").add(seed);
    ++wins[(duelRound(fight, seed)["star"].toInt() > 0) == isOwn ? 0 : 1];
  }
  player.set("friend_fight", fight);
  return fight["id"].integer();
}

void pushChallenge(Game& game, const Value& challenge, const Value& recordID = {}) {
  pushNotice(game, vyn::NoticeType::FRIEND_FIGHT,
             {{"player_info", personOf(game.player, challenge["player_id"], game.now())},
              {"mode", challenge["mode"]},
              {"rounds", challenge["rounds"]},
              {"record_id", recordID}});
}

void challengePlayer(Value& player, Game& game, const Value& terms) {
  requireFriend(player, terms["player_id"]);
  player.set(
      "challenge",
      {{"player_id", terms["player_id"]}, {"mode", terms["mode"]}, {"rounds", terms["rounds"]}});
  pushChallenge(game, player["challenge"]);
}

// Those who stay offline never get one; every fifth of the rest is always busy.
const Registered<Errand> answerChallenge{
    {"duel", [](Value& player, Game& game, const Value& planned) {
       const Value challenge = player["challenge"];
       if (!challenge["is_own"] || challenge["player_id"] != planned["player_id"]) return;
       if (*numberOfOther(challenge["player_id"]) % 5 == 0) {
         player.remove("challenge");
         return pushNotice(game, vyn::NoticeType::REJECT_FRIEND_FIGHT, Value::record());
       }
       pushChallenge(game, challenge, fightChallenge(player, game.now()));
       plan(player, "rematch", game.now() + 900, challenge);
     }}};

const Registered<Errand> askForRematch{
    {"rematch", [](Value& player, Game& game, const Value& planned) {
       const bool isLate = game.now() - planned["due"].integer() > 30;
       if (!isLate && !player["challenge"]["is_own"]) challengePlayer(player, game, planned);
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
  if (personOf(player, id, game.now())["is_online"].toInt() == 0) throw Refusal{friendIsOffline};
  player.set("challenge",
             {{"player_id", id}, {"mode", mode}, {"rounds", rounds}, {"is_own", true}});
  plan(player, "duel", game.now() + 3, {{"player_id", id}});
  return Value::record();
}

ANSWER(mid::ACCEPT_FRIEND_FIGHT) {
  const Value& challenge = player["challenge"];
  if (!challenge || challenge["is_own"] || challenge["player_id"] != request["player_id"]) {
    throw Refusal{challengeIsOver};
  }
  return {{"record_id", fightChallenge(player, game.now())}};
}

// Also takes the player's own challenge back.
ANSWER(mid::REJECT_FRIEND_FIGHT) {
  if (player["challenge"]["player_id"] == request["player_id"]) player.remove("challenge");
  return Value::record();
}

ANSWER(mid::FRIEND_FIGHT_RECORD) {
  const Value& fight = player["friend_fight"];
  const Value& seed = fight["seeds"][request["index"].toInt() - 1];
  if (!seed || fight["id"] != request["record_id"]) throw Refusal{challengeIsOver};
  Value reply{{"report", Value::list({{{"content", toJson(duelRound(fight, seed))}}})}};
  Value record{{"battle_count", fight["seeds"].size()}};
  std::vector<std::string> teams;
  for (const std::string side : {"A", "B"}) {
    std::vector<std::string> ids;
    for (const Value& hero : fight[side]["team"]) {
      ids.push_back(hero["partner_id"].text());
      Value& shown = reply.edit(side + "_partners_info").edit(ids.back());
      for (const char* field :
           {"table_id", "star", "color", "current_skin_id", "skin_ids", "illusion_skin_id"}) {
        shown.set(field, hero[field]);
      }
    }
    teams.push_back(vyn::joinText(ids, ":"));
    record.set(side + "_player_id", fight[side]["info"]["player_id"]);
    reply.set(side + "_player_info", fight[side]["info"]);
  }
  const std::string round = request["index"].text();
  record.set("team_" + round, vyn::joinText(teams, "|")).set("pet_id_" + round, "0|0");
  return reply.set("record_info", record);
}

// "prepare friend_challenge 3": a friend challenges the player to so many rounds.
PREPARATION(friend_challenge) {
  challengePlayer(
      player, game,
      {{"player_id", neighbour(9)["player_id"]}, {"mode", equalFooting}, {"rounds", words[0]}});
}

}  // namespace server
