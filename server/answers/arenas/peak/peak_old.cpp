// The older form of the peak arena: one league of points.
#include "game/arenas/peak/peak_arena_old.h"

#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/arenas/peak/match.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/people.h"
#include "server/veteran.h"

namespace server {
using vyn::mid, vyn::PeakArenaOld;

namespace {

constexpr PeakLeague oldLeague{
    {.key = "old_peak", .size = 150, .baseNumber = 1500, .lowestLevel = 25}, 1000};
constexpr FightRecords oldRecords{.key = "old_peak", .max = 5};
const BoughtTries boughtOldChallenges{"old_peak_kept"};
constexpr int oldRest = 300;
// Shared fights of both arenas are asked for by one message: the ordinary arena's ids lie below.
constexpr int firstOldRecord = 1'000'000;

int64_t oldTimesLeft(const Value& player) {
  return boughtOldChallenges.left(player, player["old_peak_times"].integer());
}

int64_t oldRestLeft(const Value& player, int64_t now) {
  return std::max<int64_t>(player["old_peak"]["last_fight_time"].integer() + oldRest - now, 0);
}

void addOldTeams(Value& record, const RoundTeams& teams) {
  for (int round = 1; const Value& team : formationsOf(teams)) {
    record.set("team" + std::to_string(round), team["formation_info"]);
    record.set("pet" + std::to_string(round++), team["pet_info"]);
  }
}

Value oldMatches(Value& player) {
  Value matches = Value::list();
  for (const int number : oldLeague.offered(player)) {
    Value entry = oldLeague.ladder.person(number);
    entry.set("level", entry["lev"].toInt())
        .set("score", oldLeague.pointsOf(number))
        .set("rank", oldLeague.rankOf(player, number))
        .set("wins", oldLeague.ladder.size - number + number % 7)
        .set("is_robot", false)
        .set("seed", peakSeed(player));
    addOldTeams(entry, oldLeague.teams(number));
    matches.add(entry);
  }
  return matches;
}

void settleOldMatch(Value& player, const PeakMatch& match, int number, bool isAttack, int64_t now) {
  const bool hasWon = match.isWon == isAttack;
  oldLeague.settle(player, number, hasWon);
  oldRecords.add(player,
                 duelRecord(player, oldLeague.ladder.person(number), isAttack, hasWon, "attacker_",
                            "defencer_")
                     .set("kept", {{"reports", match.reports}, {"rival", number}}),
                 now);
}

void attackOldPlayer(Value& player, World& world, int number) {
  const std::optional<PeakMatch> match =
      attackPeakDefense(player, oldLeague.teams(number), Value(player["old_peak"]["defense"]));
  if (!match) return;
  settleOldMatch(player, *match, number, false, world.now());
  world.pushNotice(vyn::NoticeType::TOP);
}

// The chat shows one fight: the round that decided.
const Registered<SharedFights> oldMatchesInChat{{[](const Value& player, const Value& id) -> Value {
  const Value record = oldRecords.find(player, "id", id);
  if (!record) return {};
  return duelRecord(player, oldLeague.ladder.person(record["kept"]["rival"].toInt()),
                    record["is_attack"].toInt() == 1, record["win"].toInt() == 1)
      .set("report", reportList(record["kept"]["reports"].items().back()));
}}};

const Registered<ArenaPlayers> cardsOfOldPeak{
    {oldLeague.ladder.baseNumber + 1, oldLeague.ladder.size,
     [](int one) { return oldLeague.ladder.personOfAll(one); }}};

const Registered<EachSecond> oldRivalsAttack{{[](Value& player, World& world) {
  if (const int number = oldLeague.dueAttacker(player, world.now())) {
    attackOldPlayer(player, world, number);
  }
}}};

}  // namespace

INITIAL_VALUE("old_peak") { return oldLeague.beginning().set("last_record", firstOldRecord); }
DAILY_RESET("old_peak_times") { return PeakArenaOld::boughtTimes; }
DAILY_RESET("old_peak_bought") { return 0; }

bool isOldPeakRival(const Value& id) {
  const int number = numberFromID(id).value_or(0) - oldLeague.ladder.baseNumber;
  return number >= 1 && number <= oldLeague.ladder.size;
}

Value takeOldPeakResult(const Value& request, Value& player, World& world) {
  requirePeak(player);
  const int free = player["old_peak_times"].toInt();
  if (oldTimesLeft(player) <= 0 || oldRestLeft(player, world.now()) > 0) throw Refusal{notPossible};
  const int number = oldLeague.offeredRival(player, request["enemy_id"]);
  const PeakMatch match = takePeakMatch(player, request, oldLeague.teams(number));
  settleOldMatch(player, match, number, true, world.now());
  oldLeague.ladder.drawAgain(player);
  oldLeague.ladder.scheduleAttack(player, world.now());
  boughtOldChallenges.use(player, free);
  player.set("old_peak_times", std::max(free - 1, 0));
  Value& kept = player.edit("old_peak").set("last_fight_time", world.now());
  if (!kept.has("defense")) kept.set("defense", roundTeamTexts(request));
  return Value::record();
}

Value oldPeakReportKeys(const Value& player) {
  Value keys = Value::list();
  for (const Value& record : oldRecords.all(player)) {
    const Value rival = oldLeague.ladder.person(record["kept"]["rival"].toInt());
    const Value& attacker = record["is_attack"].toInt() == 1 ? player : rival;
    keys.add({{"report_key", record["report_key"]}, {"attacker_player_id", attacker["player_id"]}});
  }
  return keys;
}

ANSWER(mid::OLD_PEAK_LOAD_INFO) {
  requirePeak(player);
  Value own{{"score", oldLeague.points(player)},
            {"challenge_times", oldTimesLeft(player)},
            {"left_time", oldRestLeft(player, world.now())},
            {"buy_times", player["old_peak_bought"]}};
  try {
    addOldTeams(own, loadRoundTeams(player, Value(player["old_peak"]["defense"])));
  } catch (const Refusal&) {
    player.edit("old_peak").remove("defense");  // there is none, or it isn't whole any more
  }
  Value enemies = Value::list();
  for (const Value& record : oldRecords.all(player)) {
    if (record["is_attack"].toInt() == 1 || record["win"].toInt() == 1) continue;
    enemies.add(oldLeague.ladder.person(record["kept"]["rival"].toInt()));
  }
  return {{"self_info", own}, {"rank", oldLeague.rank(player)}, {"enemies", enemies}};
}

ANSWER(mid::OLD_PEAK_CHANGE_TEAMS) {
  requirePeak(player);
  loadRoundTeams(player, roundTeamTexts(request));
  player.edit("old_peak").set("defense", roundTeamTexts(request));
  return Value::record();
}

ANSWER(mid::OLD_PEAK_MATCH_ENEMIES) {
  requirePeak(player);
  oldLeague.ladder.drawAgain(player);
  return oldMatches(player);
}

ANSWER(mid::OLD_PEAK_GET_RANK_INFO) {
  requirePeak(player);
  return oldLeague.ranking(player);
}

ANSWER(mid::OLD_PEAK_BUY_TIMES) {
  requirePeak(player);
  const int bought = player["old_peak_bought"].toInt() + 1;
  const int price = vyn::tables::refreshCost->peakCost(bought);
  if (oldTimesLeft(player) > 0 || price == 0) throw Refusal{notPossible};
  pay(player, "crystal", price);
  boughtOldChallenges.add(player, PeakArenaOld::boughtTimes, price);
  player.set("old_peak_bought", bought);
  player.edit("old_peak").remove("last_fight_time");
  return Value::record();
}

ANSWER(mid::OLD_PEAK_RESET_TIMES) {
  if (oldRestLeft(player, world.now()) == 0) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::misc->topRefreshCost);
  player.edit("old_peak").remove("last_fight_time");
  return Value::record();
}

ANSWER(mid::OLD_PEAK_GET_RECORDS) { return oldRecords.listed(player); }

ANSWER(mid::OLD_PEAK_GET_REPORT) {
  const Value record = oldRecords.find(player, "report_key", request["report_key"]);
  Value reports = Value::list();
  for (const Value& text : record["kept"]["reports"]) reports.add({{"content", text}});
  return reports;
}

VETERAN(old_peak, Features) { player.edit("old_peak").set("defense", dealtTeams(player)); }

PREPARATION(old_peak_times) { player.set("old_peak_times", words[0].toInt()); }
// The rival of that number attacks.
PREPARATION(old_peak_attack) { attackOldPlayer(player, world, words[0].toInt()); }

}  // namespace server
