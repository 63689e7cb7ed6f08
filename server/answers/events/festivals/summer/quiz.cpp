#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/battle/rules/report.h"
#include "game/events/festivals/summer/summer.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/answers/arenas/fight_records.h"
#include "server/belongings.h"
#include "server/fights.h"
#include "server/standings.h"
#include "server/veteran.h"

// The quiz stair, one climb a day. The details keep it as `big_pass_info` (see the client's
// Summer), with the second at which the present question was asked.
namespace server {
namespace {

using vyn::Activities, vyn::CampaignType, vyn::mid, vyn::Summer;

int secondOfDay(int64_t now) { return static_cast<int>(now - startOfDay(dayOf(now))); }

int nextQuestion(const Value& climb) {
  const std::vector<int>& ids = vyn::tables::activitySummerQuiz->ids();
  const std::vector<int> asked = climb["asked"].integers();
  std::vector<int> left;
  for (int id : ids) {
    if (!isInTable(asked, id)) left.push_back(id);
  }
  const std::vector<int>& from = left.empty() ? ids : left;
  return from.at(static_cast<size_t>(engine::dice().whole(0, static_cast<int>(from.size()) - 1)));
}

void askNext(Value& climb, int64_t now) {
  const int question = nextQuestion(climb);
  climb.set("question", question).set("asked_at", now).edit("asked").add(question);
}

Value newClimb(int64_t now) {
  Value climb{{"now_pos", 1}, {"point", 0}, {"revive_at", 0}, {"asked", Value::list()}};
  climb.set("day", dayOf(now));
  askNext(climb, now);
  return climb;
}

// -- The day's ranking. A quick answer brings more. The best still has to read the questions.

constexpr int maxForAnswer = 100, minForAnswer = 40, forBoss = 150;

Standings climbers(int64_t day, double passed = 1) {
  return {.seed = Activities::Summer + day,
          .best = 1860,
          .middle = 900,
          .grown = passed,
          .field = "point"};
}

Standings climbersNow(World& world) {
  const double begin = vyn::tables::misc->summerQuizStartTime,
               end = vyn::tables::misc->summerQuizEndTime;
  const double passed = (secondOfDay(world.now()) - begin) / std::max(end - begin, 1.0);
  return climbers(dayOf(world.now()), std::clamp(passed, 0.05, 1.0));
}

void payClimb(const Value& details, Value& player) {
  const Value& climb = details["big_pass_info"];
  const int rank = climbers(climb["day"].integer()).rank(climb["point"].integer());
  const vyn::ActivitySummerQuizRewardTable& prizes = *vyn::tables::activitySummerQuizReward;
  const int row = rank > 0 ? prizes.rowOf(rank) : 0;
  if (row == 0) return;
  Mail letter{.title = "The quiz stair", .money = {{"crystal", prizes.diamond(row)}}};
  letter.add(giftsOf(prizes.item(row), prizes.itemNum(row)));
  sendRankPrize(player, "day", rank, letter);
}

const Registered<ServedActivity> stair{{.id = Activities::Summer,
                                        .begin = [](const Value&, World& world) -> Value {
                                          return {{"big_pass_info", newClimb(world.now())}};
                                        },
                                        .newDay =
                                            [](Value& details, const Value&, World& world) {
                                              payClimb(details, world.player);
                                              details.set("big_pass_info", newClimb(world.now()));
                                            },
                                        .end = payClimb}};

const Registered<PrizeAnnouncer> othersOnTop{
    {.activity = Activities::Summer,
     .prize = [](const Crowd::Deed&) -> Value { return Value::record(); },
     .perHour = 0.5}};

// -- Climbing

Value& climbOf(World& world) {
  Value& climb = playableDetails(world, Activities::Summer).edit("big_pass_info");
  if (!Summer::isQuizTime(secondOfDay(world.now())) || Summer::isOver(climb)) {
    throw Refusal{notPossible};
  }
  return climb;
}

// Everybody who climbs the step `summerQuizAnnounce` is announced to the region.
void rise(World& world, int points) {
  Value& climb = climbOf(world);
  const int step = climb["now_pos"].toInt() + 1;
  climb.set("point", climb["point"].integer() + points).set("now_pos", step);
  askNext(climb, world.now());
  if (step != vyn::tables::misc->summerQuizAnnounce + 1) return;
  const Value notice{{"player_name", world.player["player_name"]},
                     {"region", world.player["region"]},
                     {"finish_time", world.now()}};
  world.push(world.player["region"].toInt(), mid::WORLD_NOTICE,
             {{"notice_type", vyn::NoticeType::SUMMER_QUIZ_TIP}, {"params", notice}});
}

void slip(World& world) {
  climbOf(world).set("revive_at",
                     world.now() + static_cast<int64_t>(vyn::tables::misc->summerQuizReviveTime));
}

Value told(World& world) { return activityDetails(world, Activities::Summer)["big_pass_info"]; }

}  // namespace

ANSWER(mid::ANSER_QUIZ) {
  const Value climb = climbOf(world);
  if (Summer::hasSlipped(climb) || Summer::bossAt(climb["now_pos"].toInt()) != 0) {
    throw Refusal{notPossible};
  }
  const int answer = request["answer"].toInt();
  if (answer < 1 || answer > 4) throw Refusal{notPossible};
  const int right = vyn::tables::activitySummerQuiz->answer(climb["question"].integer());
  if (answer == right) {
    const auto took = static_cast<int>(
        std::min<int64_t>(world.now() - climb["asked_at"].integer(), maxForAnswer - minForAnswer));
    rise(world, maxForAnswer - took);
  } else {
    slip(world);
  }
  return {{"right_answer", right}, {"big_pass_info", told(world)}};
}

// After a while the player can get up for free.
ANSWER(mid::QUIZ_REVIVE) {
  const Value climb = climbOf(world);
  if (!Summer::hasSlipped(climb)) throw Refusal{notPossible};
  if (world.now() < climb["revive_at"].integer())
    pay(player, "crystal", vyn::tables::misc->summerQuizReviveCost);
  Value& now = climbOf(world);
  now.set("revive_at", 0);
  askNext(now, world.now());
  return {{"big_pass_info", told(world)}};
}

ANSWER(mid::FIGHT_QUIZ_BOSS) {
  const Value climb = climbOf(world);
  const int battle = Summer::bossAt(climb["now_pos"].toInt());
  if (battle == 0 || Summer::hasSlipped(climb)) throw Refusal{notPossible};
  const BegunFight fight =
      fightFromResult(player, {CampaignType::SUMMER_FIGHT_BOSS, battle, request});
  vyn::BattleSetup setup =
      setupOf(CampaignType::SUMMER_FIGHT_BOSS, unitsOf(checkFormation(player, request)), battle);
  setup.seed = newSeed();
  const Value report = vyn::writeReport(vyn::simulateBattle(std::move(setup)));
  const int star = report["star"].toInt();
  settleFight(player, fight, star);
  if (star > 0) {
    rise(world, forBoss);
  } else {
    slip(world);
  }
  return {{"battle_report", reportList(toJson(report))},
          {"is_win", star > 0 ? 1 : 0},
          {"big_pass_info", told(world)}};
}

ANSWER(mid::GET_QUIZ_RANK_LIST) {
  const int64_t own = told(world)["point"].integer();
  const Standings ranking = climbersNow(world);
  return {{"rank_list", ranking.list(player, own)}, {"self_rank", ranking.rank(own)}};
}

// "given quiz_step 7"
PREPARATION(quiz_step) {
  playableDetails(world, Activities::Summer).edit("big_pass_info").set("now_pos", words[0]);
}

}  // namespace server
