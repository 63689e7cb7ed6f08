#include "base/tables/function_open.h"
#include "game/shops/battle_pass/battle_pass_tables.h"
#include "game/shops/recharge/charge_table.h"
#include "names/FunctionID.h"
#include "names/ShopType.h"
#include "names/TaskType.h"
#include "names/mid.h"
#include "names/redmark.h"
#include "server/answers/shops/store.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/red_marks.h"
#include "server/veteran.h"

// "battle_pass" is there while a season runs for the player: the `season` by its start, the
// `first_week` of the player in it, the `base` record, and `missions` as {id, count, is_award}. A
// senior pass is good until `senior_until`, once its season is over. "last_battle_pass" is that of
// the season before.
namespace server {
using vyn::mid;

namespace {

const vyn::PassSeason& passSeason() { return *vyn::tables::passSeason; }

bool isPassMissionDone(const Value& mission) {
  return mission["count"].toInt() >= vyn::tables::battlePassMission->count(mission["id"].toInt());
}

// The gifts that wait on the tracks that the player owns.
std::vector<int> duePassGifts(const Value& base) {
  const int level = passSeason().levelOf(base["point"].integer());
  std::vector<int> gifts;
  auto addTrack = [&](const char* claimed, bool senior) {
    for (int next = base[claimed].toInt() + 1; next <= level; ++next) {
      if (const int gift = vyn::tables::battlePassReward->giftOfTrack(next, senior))
        gifts.push_back(gift);
    }
  };
  addTrack("awarded_lev", false);
  if (base["is_advanced"].toInt() == 1) addTrack("adv_awarded_lev", true);
  return gifts;
}

void claimReached(Value& base) {
  const int level = passSeason().levelOf(base["point"].integer());
  base.set("awarded_lev", level);
  if (base["is_advanced"].toInt() == 1) base.set("adv_awarded_lev", level);
}

// Mails the gifts that were reached but not claimed, and marks them as claimed: if the machine's
// clock was wrong, the season comes back.
void endPass(Value& player) {
  Value pass = player["battle_pass"];
  for (size_t place = 0; place < pass["missions"].size(); ++place) {
    const Value mission = pass["missions"][place];
    if (mission["is_award"].toInt() == 1 || !isPassMissionDone(mission)) continue;
    pass.edit("missions").edit(place).set("is_award", 1);
    earn(pass.edit("base"), "point", vyn::tables::battlePassMission->score(mission["id"].toInt()));
  }
  Mail letter{.title = "Season pass",
              .content = "The season is over. These rewards were still waiting for you."};
  for (int gift : duePassGifts(pass["base"])) letter.unwrap(player, gift);
  claimReached(pass.edit("base"));
  if (pass["base"]["is_advanced"].toInt() == 1) {
    const int64_t end = passSeason().at(pass["season"].integer()).end;
    pass.set("senior_until", std::max(pass["senior_until"].integer(), end));
  }
  player.set("last_battle_pass", pass);
  sendMailUnlessEmpty(player, letter);
}

// In older saves a season was to last until 2030. It goes on as today's, and its senior pass is
// good for as long as it was sold.
void endLongSeason(Value& player, int64_t today) {
  constexpr int64_t start = 1'672'531'200, end = 1'893'456'000;
  if (player["battle_pass"]["season"] != Value(start)) return;
  Value& pass = player.edit("battle_pass").set("season", today);
  if (pass["base"]["is_advanced"].toInt() == 1) pass.set("senior_until", end);
}

void followSeason(Value& player, int64_t now) {
  const vyn::BattlePassMissionTable& table = *vyn::tables::battlePassMission;
  const bool isOpen =
      vyn::tables::functionOpen->is_open(vyn::FunctionID::ID_BATTLE_PASS, player["lev"].toInt(),
                                         player["stage"].toInt(), player["vip"].toInt());
  const bool isRunning = passSeason().isRunning(now);
  const int64_t season = passSeason().at(now).start;
  endLongSeason(player, season);
  const Value last = player["last_battle_pass"];
  const bool isNew = player["battle_pass"]["season"] != Value(season);
  if (player.has("battle_pass") && (isNew || !isRunning)) endPass(player);
  if (!isOpen || !isRunning) return player.remove("battle_pass");
  const int64_t week = weekOfDay(dayOf(now));
  if (isNew) {
    const int64_t seniorUntil = player["last_battle_pass"]["senior_until"].integer();
    Value pass{{"season", season},
               {"first_week", week},
               {"senior_until", seniorUntil},
               {"base", {{"point", 0}, {"is_advanced", seniorUntil > now ? 1 : 0}}}};
    // A wrong clock had ended it, or had begun it early.
    if (last["season"] == pass["season"]) {
      pass = Value(last).set("first_week", std::min(week, last["first_week"].integer()));
    }
    player.set("battle_pass", pass);
    player.edit("shops").remove(std::to_string(vyn::ShopType::BATTLE_PASS_SHOP));
  }
  const int64_t weeks = week - player["battle_pass"]["first_week"].integer() + 1;
  const int64_t due = table.size() > 0 ? weeks * passSeason().missionsPerWeek : 0;
  for (int64_t place = std::ssize(player["battle_pass"]["missions"]); place < due; ++place) {
    const int64_t id = place % table.getItemNum() + 1;
    player.edit("battle_pass").edit("missions").add({{"id", id}, {"count", 0}, {"is_award", 0}});
  }
}
const AsTimePasses seasons{followSeason};

Value& runningPass(Value& player) {
  if (!player.has("battle_pass")) throw Refusal{notPossible};
  return player.edit("battle_pass");
}

Value& passBase(Value& player) { return runningPass(player).edit("base"); }

void addPassLevels(Value& player, int levels) {
  earn(passBase(player), "point", int64_t{levels} * passSeason().pointsPerLevel);
}

void countForPass(Value& player, const Deed& done) {
  const vyn::BattlePassMissionTable& table = *vyn::tables::battlePassMission;
  for (size_t i = 0; i < player["battle_pass"]["missions"].size(); ++i) {
    const Value mission = player["battle_pass"]["missions"][i];
    const int id = mission["id"].toInt();
    if (!table.goal.counts(id, done) || isPassMissionDone(mission)) continue;
    const int64_t count =
        std::min<int64_t>(mission["count"].integer() + done.count, table.count(id));
    runningPass(player).edit("missions").edit(i).set("count", count);
  }
}
const Registered<DeedListener> passDeeds{{countForPass}};

std::vector<int> marksOfPass(const Value& player) {
  const Value& pass = player["battle_pass"];
  std::vector<int> marks;
  if (!duePassGifts(pass["base"]).empty()) marks.push_back(vyn::redmark::BATTLE_PASS_LEVEL_UP);
  if (std::ranges::any_of(pass["missions"], [](const Value& mission) {
        return mission["is_award"].toInt() == 0 && isPassMissionDone(mission);
      })) {
    marks.push_back(vyn::redmark::BATTLE_PASS_MISSION_COMPLETE);
  }
  return marks;
}
const Registered<RedMarks> passMarks{{vyn::FunctionID::ID_BATTLE_PASS, marksOfPass}};

Value sellSeniorPass(int id, Value& player, World&) {
  Value& base = passBase(player);
  if (base["is_advanced"].toInt() == 1) throw Refusal{notPossible};
  base.set("is_advanced", 1);
  if (id == passSeason().deluxeCharge) {
    const int64_t points = int64_t{passSeason().deluxeLevel} * passSeason().pointsPerLevel;
    if (base["point"].integer() >= points) throw Refusal{notPossible};
    base.set("point", points);
  }
  const Value items = grantGift(player, passSeason().bonusGift);
  countTowardsVip(player, vyn::tables::charge->charge(id), items);
  return {{"items", items}};
}
const Registered<StoreProduct> seniorPasses{{[](int id, World&) {
                                               return id == passSeason().seniorCharge ||
                                                      id == passSeason().deluxeCharge;
                                             },
                                             sellSeniorPass}};

}  // namespace

ANSWER(mid::BATTLE_PASS_GET_INFO) {
  Value ids = Value::list(), counts = Value::list(), claimed = Value::list();
  for (const Value& mission : player["battle_pass"]["missions"]) {
    ids.add(mission["id"]);
    counts.add(mission["count"]);
    claimed.add(mission["is_award"]);
  }
  Value base = player["battle_pass"]["base"];
  return {
      {"base_info", base.set("coin_num", itemCount(player, passSeason().coin))},
      {"mission_info", {{"mission_list", ids}, {"mission_counts", counts}, {"is_award", claimed}}}};
}

ANSWER(mid::BATTLE_PASS_BUY_LEVEL) {
  const int levels = request["lev"].toInt(), pack = passSeason().pack;
  const bool isPack = request["is_discount"].toInt() == 1;
  if (isPack ? levels != pack : levels < 1 || levels >= pack) throw Refusal{notPossible};
  pay(player, "crystal", isPack ? passSeason().tenLevelPrice : levels * passSeason().levelPrice);
  addPassLevels(player, levels);
  return Value::record();
}

ANSWER(mid::BATTLE_PASS_BUY_LIMIT_PURCHASE) {
  if (passBase(player)["limit_purchase_buy"].toInt() >= passSeason().limitedTimes) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", passSeason().limitedPrice);
  earn(passBase(player), "limit_purchase_buy", 1);
  addPassLevels(player, passSeason().limitedLevels);
  return Value::record();
}

ANSWER(mid::BATTLE_PASS_GET_AWARD) {
  Value& base = passBase(player);
  const std::vector<int> gifts = duePassGifts(base);
  if (gifts.empty()) throw Refusal{notPossible};
  claimReached(base);
  Value awards = Value::list();
  for (int gift : gifts) {
    for (const Value& award : grantGift(player, gift)) awards.add(award);
  }
  return {{"awards", awards}};
}

ANSWER(mid::BATTLE_PASS_GET_MISSION_AWARD) {
  const auto place = static_cast<size_t>(request["id"].toInt() - 1);
  const Value mission = player["battle_pass"]["missions"][place];
  if (!mission || mission["is_award"].toInt() == 1 || !isPassMissionDone(mission)) {
    throw Refusal{notPossible};
  }
  runningPass(player).edit("missions").edit(place).set("is_award", 1);
  earn(passBase(player), "point", vyn::tables::battlePassMission->score(mission["id"].toInt()));
  countDeed(player, {deed::missionClaimed, vyn::TaskType::CHALLENGE, mission["id"].integer()});
  return Value::record();
}

VETERAN(battle_pass, Features) {
  followSeason(player, world.now());
  if (player.has("battle_pass")) passBase(player).set("point", 640).set("awarded_lev", 3);
}

}  // namespace server
