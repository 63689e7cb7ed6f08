#include "base/data/lists.h"
#include "base/time/calendar.h"
#include "game/tasks/sign_in/sign_in_partner_table.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

// What each sign-in of a month brings. An item of 0 is the hero of the month.
struct SignInTable : vyn::ConfigTable {
  vyn::Column<int> item{this, "award_item_id"};
  vyn::Column<int> count{this, "award_item_num"};
  SignInTable() { parse("sign_in"); }
};
constinit vyn::Lazy<SignInTable> signInDays;

// Counted from January of the year 0, by the game's days.
int monthOfDay(int64_t day) {
  const vyn::ServerCalendar date(startOfDay(day));
  return date.year() * 12 + date.month() - 1;
}

int daysOfMonth(int64_t day) {
  const int64_t first = day - vyn::ServerCalendar(startOfDay(day)).day() + 1;
  int days = 28;
  while (monthOfDay(first + days) == monthOfDay(day)) ++days;
  return days;
}

// The heroes take turns.
int heroOfMonth(int64_t day) {
  return vyn::inTurn(vyn::tables::signInPartner->ids(), monthOfDay(day));
}

Gift awardOfSignIn(int times, int64_t today) {
  const int item = signInDays->item(times);
  return {item ? item : heroOfMonth(today), signInDays->count(times)};
}

int signTimes(const Value& player, int64_t today) {
  const Value& last = player["sign_in"];
  return last && monthOfDay(last["day"].integer()) == monthOfDay(today) ? last["times"].toInt() : 0;
}

bool hasSigned(const Value& player, int64_t today) {
  return player["sign_in"]["day"].integer() == today;
}

const Registered<ServedActivity> signInPage{{.id = vyn::Activities::DailySignIn}};

}  // namespace

ANSWER(mid::LOAD_SIGN_INFO) {
  const int64_t today = dayOf(world.now());
  Value awards = Value::list();
  for (int times = 1; times <= daysOfMonth(today); ++times) {
    const Gift award = awardOfSignIn(times, today);
    awards.add({{"award_item_id", award.item}, {"award_item_num", award.count}});
  }
  return {{"awards", awards},
          {"partner_id", heroOfMonth(today)},
          {"is_skin", vyn::tables::signInPartner->isSkin(heroOfMonth(today))},
          {"month", monthOfDay(today) % 12 + 1},
          {"sign_times", signTimes(player, today)},
          {"is_signed", hasSigned(player, today) ? 1 : 0}};
}

ANSWER(mid::SIGN) {
  const int64_t today = dayOf(world.now());
  if (hasSigned(player, today)) throw Refusal{notPossible};
  const int times = signTimes(player, today) + 1;
  player.set("sign_in", {{"day", today}, {"times", times}});
  return {{"sign_times", times},
          {"awards", Value::list({grantReward(player, awardOfSignIn(times, today))})}};
}

// On every day of this month but today.
VETERAN(sign_in, Features) {
  const int64_t yesterday = dayOf(world.now()) - 1;
  player.set("sign_in",
             {{"day", yesterday}, {"times", vyn::ServerCalendar(startOfDay(yesterday)).day()}});
}

}  // namespace server
