#include "game/arenas/region/region_prizes.h"
#include "names/mid.h"
#include "server/answers/arenas/region.h"
#include "server/answers/arenas/series.h"
#include "server/answers/social/friends.h"
#include "server/mail.h"
#include "server/veteran.h"

// The season's "playoffs": `status` has the ids of each stage's players, of whom the first meets
// the second, the third the fourth, and so on. They are drawn and fought when somebody looks, or
// by the clock when the player takes part.
namespace server::region {
using vyn::mid, vyn::PlayoffStage, vyn::RegionSeason;

namespace {

const Value& playoffsOf(const Value& player) { return player["region_arena"]["playoffs"]; }
Value& editPlayoffs(Value& player) { return player.edit("region_arena").edit("playoffs"); }
int currentStage(const Value& player) {
  return playoffsOf(player)["stage"].toInt(PlayoffStage::Qualifying);
}
const Value& playersOfStage(const Value& player, int stage) {
  return playoffsOf(player)["status"][std::to_string(stage)];
}

bool hasQualified(const Value& player) {
  const Value& season = player["region_arena"];
  return season["total_fight"].toInt() > 0 &&
         RivalRanking::atEnd().rankOf(season["point"].toInt()) <= PlayoffStage::players;
}

// So that the best meet last: 1, 32, 16, 17, 8, 25 and so on.
std::vector<int> seeding() {
  std::vector<int> seeds{1};
  while (seeds.size() < PlayoffStage::players) {
    std::vector<int> doubled;
    for (int seed : seeds) {
      doubled.insert(doubled.end(), {seed, 2 * static_cast<int>(seeds.size()) + 1 - seed});
    }
    seeds = doubled;
  }
  return seeds;
}

void drawGroups(Value& player) {
  const bool takesPart = hasQualified(player);
  const int points = takesPart ? player["region_arena"]["point"].toInt() : 0;
  const Value best = RivalRanking::atEnd().ranking(player, points, PlayoffStage::players);
  Value ids = Value::list();
  for (int seed : seeding()) ids.add(best[seed - 1]["player_id"]);
  editPlayoffs(player)
      .set("stage", PlayoffStage::Groups)
      .edit("status")
      .set(std::to_string(PlayoffStage::Groups), ids);
  if (takesPart) player.set("playoffs_joined", player["playoffs_joined"].toInt() + 1);
}

int64_t idOfMatch(int stage, size_t pair) { return stage * 100 + static_cast<int>(pair) + 1; }
const Value& matchOf(const Value& player, int64_t id) {
  return playoffsOf(player)["matches"][std::to_string(id)];
}

// 1 for the champion, 2, 4, 8 and so on for the others; 0 for one who took no part.
int placeOf(const Value& player, const Value& id) {
  int place = 0;
  for (int stage = PlayoffStage::Groups; holdsId(playersOfStage(player, stage), id); ++stage) {
    place = static_cast<int>(playersOfStage(player, stage).size());
  }
  return place;
}

void payPlayoffs(Value& player) {
  const vyn::NewRegionAwardTable& prizes = *vyn::tables::newRegionAward;
  if (const int place = placeOf(player, player["player_id"]); place != 0) {
    const int band = prizes.bands.getID(place);
    Mail mail{.title = "The playoffs are over",
              .content = place == 1 ? "You are the champion!"
                                    : "You finished in the top " + std::to_string(place) + "."};
    for (const vyn::Reward& part : vyn::playoffPrizeOfBand(band)) mail.add({part.id, part.count});
    sendMail(player, mail);
    player.edit("region_arena")
        .set("ahead", {{"point", prizes.getScore(band)}, {"star", prizes.getScore2(band)}});
  }
  if (const int place = placeOf(player, playoffsOf(player)["support"]); place != 0) {
    sendMail(player, {.title = "Thank you for your support",
                      .content = "The playoffs are over. This is your share.",
                      .money = {{"king_coin", prizes.getToken2(prizes.bands.getID(place))}}});
  }
}

// Calls the player only to a match whose time has just come. A missed one is fought without them.
void beginMatch(Value& player, World& world, int stage, size_t pair, int64_t due) {
  constexpr int patience = 60;
  const Value ids = playersOfStage(player, stage), ownID = player["player_id"];
  const Value &a = ids[2 * pair], &b = ids[2 * pair + 1];
  if (a != ownID && b != ownID) {
    keepPlayoffMatch(player, stage,
                     fightBestOfThree(rivalSide(numberOf(a)), rivalSide(numberOf(b))));
    return;
  }
  if (hasRoom(player)) return;
  const int other = numberOf(a == ownID ? b : a);
  if (world.now() - due < patience) return openRoom(player, world, other, a == ownID, stage);
  keepPlayoffMatch(player, stage, fightWithoutPlayer(player, other, a == ownID));
}

// Returns whether all its matches are over.
bool playStage(Value& player, World& world, int stage, int64_t due) {
  const size_t pairs = playersOfStage(player, stage).size() / 2;
  Value winners = Value::list();
  for (size_t pair = 0; pair < pairs; ++pair) {
    const int64_t id = idOfMatch(stage, pair);
    if (!matchOf(player, id)) beginMatch(player, world, stage, pair, due);
    if (const Value& match = matchOf(player, id)) winners.add(winnerOf(match)["info"]["player_id"]);
  }
  if (winners.size() < pairs) return false;
  editPlayoffs(player)
      .set("stage", stage + 1)
      .edit("status")
      .set(std::to_string(stage + 1), winners);
  return true;
}

void playUpToNow(Value& player, World& world, const RegionSeason& season) {
  if (!season.isArenaClosed()) return;
  if (currentStage(player) == PlayoffStage::Qualifying) drawGroups(player);
  advanceRoom(player, world);
  for (int stage = currentStage(player); stage < PlayoffStage::Over; ++stage) {
    const int64_t due = season.timeOf(stage);
    if (world.now() < due || !playStage(player, world, stage, due)) return;
    if (stage == PlayoffStage::Final) payPlayoffs(player);
  }
}

void followPlayoffs(Value& player, World& world) {
  turnSeason(player, world);
  playUpToNow(player, world, RegionSeason(world.now()));
}

bool isAtStake(const Value& player) {
  return hasQualified(player) || playoffsOf(player).has("support");
}

const Registered<EachSecond> playoffsGoOn{{[](Value& player, World& world) {
  if (isAtStake(player)) followPlayoffs(player, world);
}}};

// -- What clients are sent

Value playoffState(const Value& player) {
  const int stage = currentStage(player);
  return {{"stage", stage}, {"is_open", stage >= PlayoffStage::Groups ? 1 : 0}};
}

Value contender(const Value& player, const Value& id) {
  constexpr const char* sayings[] = {"See you in the final!",
                                     "My owl believes in me.",
                                     "Lanterns high!",
                                     "Second place is not for me.",
                                     "Be gentle, I have only just got up.",
                                     "Last season was only a rehearsal.",
                                     "May the better team win. Mine.",
                                     "I came for the cake and stayed for the cup.",
                                     "We practised all night.",
                                     "Cheer loudly, it helps!",
                                     "One round at a time."};
  const int supported = playoffsOf(player)["support"] == id;
  if (id == player["player_id"]) {
    const Value& season = player["region_arena"];
    return ownInfo(player)
        .set("point", season["point"])
        .set("win_times", season["win_times"].toInt())
        .set("sign_up_times", player["playoffs_joined"].toInt())
        .set("fans", 20 + season["win_times"].toInt() + supported)
        .set("dec", player["playoffs_declaration"].text());
  }
  const int number = numberOf(id);
  // By the place in the draw, so that no two of a group say the same.
  const Value& drawn = playersOfStage(player, PlayoffStage::Groups);
  const auto place = static_cast<size_t>(std::ranges::find(drawn, id) - drawn.begin());
  return RivalRanking::atEnd()
      .rivalWithPoints(number)
      .set("sign_up_times", 1 + number * 3 % 5)
      .set("fans", 200 - 5 * number + supported)
      .set("dec", sayings[place % std::size(sayings)]);
}

// Those that are still to come have no record_id.
Value listedMatches(const Value& player, int stage) {
  const Value& ids = playersOfStage(player, stage);
  Value list = Value::list();
  for (size_t pair = 0; pair < ids.size() / 2; ++pair) {
    const Value& match = matchOf(player, idOfMatch(stage, pair));
    list.add({{"stage", stage},
              {"record_id", match ? Value(idOfMatch(stage, pair)) : Value()},
              {"A_player_id", ids[2 * pair]},
              {"B_player_id", ids[2 * pair + 1]},
              {"A_wins", match["A_wins"]},
              {"B_wins", match["B_wins"]}});
  }
  return list;
}

}  // namespace

int64_t keepPlayoffMatch(Value& player, int stage, Value match) {
  const Value& ids = playersOfStage(player, stage);
  const auto place = std::ranges::find(ids, match["A"]["info"]["player_id"]) - ids.begin();
  const int64_t id = idOfMatch(stage, static_cast<size_t>(place) / 2);
  editPlayoffs(player).edit("matches").set(std::to_string(id), std::move(match));
  return id;
}

void endPlayoffs(Value& player, World& world, const RegionSeason& season) {
  if (isAtStake(player)) playUpToNow(player, world, season);
}

ANSWER(mid::PLAYOFFS_GET_PLAYOFF_INFO) {
  followPlayoffs(player, world);
  Value players = Value::record();
  for (const Value& id : playersOfStage(player, PlayoffStage::Groups)) {
    players.set(id.text(), contender(player, id));
  }
  return {{"playoff_info", playoffState(player)},
          {"battle_status", playoffsOf(player)["status"]},
          {"players_info", players},
          {"player_info", contender(player, player["player_id"])},
          {"support_info", {{"support_player", playoffsOf(player)["support"].integer()}}}};
}

ANSWER(mid::PLAYOFFS_GET_GROUP_DETAILS) {
  followPlayoffs(player, world);
  const Value& ids = playersOfStage(player, PlayoffStage::Groups);
  const int group = request["index"].toInt();
  if (ids.empty() || group < 1 || group > PlayoffStage::groups) throw Refusal{notPossible};
  Value details;
  for (int place = 0; place < PlayoffStage::inGroup; ++place) {
    const Value& id = ids[(group - 1) * PlayoffStage::inGroup + place];
    details.set(id.text(), contender(player, id));
  }
  return details;
}

ANSWER(mid::PLAYOFFS_GET_MATCH_LIST) {
  followPlayoffs(player, world);
  Value list = Value::list();
  for (int stage = PlayoffStage::Final; stage >= PlayoffStage::Groups; --stage) {
    for (const Value& match : listedMatches(player, stage)) list.add(match);
  }
  return {{"fight_list", list}, {"playoff_info", playoffState(player)}};
}

ANSWER(mid::PLAYOFFS_RECORD) {
  followPlayoffs(player, world);
  const Value& id = request["player_id"];
  Value list = Value::list();
  for (const Value& match : listedMatches(player, request["stage"].toInt())) {
    if (match["A_player_id"] == id || match["B_player_id"] == id) list.add(match);
  }
  return {{"fight_list", list}};
}

ANSWER(mid::PLAYOFFS_BATTLE) {
  return roundReply(matchOf(player, request["record_id"].integer()), request["index"].toInt(),
                    matchIsOver);
}

ANSWER(mid::PLAYOFFS_SET_DECLARATION) {
  constexpr size_t maxBytes = 160;
  followPlayoffs(player, world);
  const std::string text = request["dec"].text();
  if (placeOf(player, player["player_id"]) == 0 || text.size() > maxBytes) {
    throw Refusal{notPossible};
  }
  player.set("playoffs_declaration", text);
  return Value::record();
}

ANSWER(mid::PLAYOFFS_SUPPORT) {
  followPlayoffs(player, world);
  if (currentStage(player) > PlayoffStage::lastSupportStage) throw Refusal{tooLateToSupport};
  const Value id = request["player_id"].integer();
  if (!holdsId(playersOfStage(player, currentStage(player)), id)) throw Refusal{notPossible};
  editPlayoffs(player).set("support", id);
  return {{"support_player", id}};
}

// "given playoffs_points 900": the player ends the qualifying with 900 points.
PREPARATION(playoffs_points) {
  player.edit("region_arena").set("point", words[0]).set("total_fight", 60).set("win_times", 48);
}
// "given playoffs 3 -10": the clock moves on to ten seconds before this stage's time.
PREPARATION(playoffs) {
  world.moveClock(RegionSeason(world.now()).timeOf(words[0].toInt()) + words[1].toInt() -
                  world.now());
}

}  // namespace server::region
