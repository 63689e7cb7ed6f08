#include "game/guild/war/war_tables.h"

#include <ctime>

#include "base/names/constants.h"

namespace vyn {
namespace {

std::tm calendarDay(int day, int daysLater) {
  std::tm fields{};
  fields.tm_year = day / 10000 - 1900;
  fields.tm_mon = day % 10000 / 100 - 1;
  fields.tm_mday = day % 100 + daysLater;
  fields.tm_isdst = -1;
  return fields;
}

// With days beyond the end of the month carried over.
std::tm normalDay(int day, int daysLater) {
  std::tm fields = calendarDay(day, daysLater);
  timegm(&fields);
  return fields;
}

int64_t localMoment(int day, int daysLater, int secondOfDay) {
  std::tm fields = calendarDay(day, daysLater);
  const std::time_t midnight = day > 0 ? std::mktime(&fields) : -1;
  return (midnight == -1 ? 0 : midnight) + secondOfDay;
}

}  // namespace

int GuildBattleTable::getStartMonth(int id, int daysLater) const {
  return has(id) ? normalDay(startDay_(id), daysLater).tm_mon + 1 : 0;
}

int GuildBattleTable::getStartDate(int id, int daysLater) const {
  return has(id) ? normalDay(startDay_(id), daysLater).tm_mday : 0;
}

int64_t GuildBattleTable::getTime(int id, int daysLater) const {
  return localMoment(startDay_(id), daysLater, getStartTime(id));
}

GuildBattleTable::Period GuildBattleTable::period(int id, int daysLater) const {
  return {id, daysLater, getTime(id, daysLater),
          localMoment(endDay_(id), daysLater, getEndTime(id))};
}

int GuildBattleTable::daysOfTurn() const {
  const int64_t seconds = period(ids().back(), 0).end - getTime(ids().front());
  return std::max(1, static_cast<int>((seconds + OneDaySec / 2) / OneDaySec));
}

int GuildBattleTable::seasonOfTurn(int id, int daysLater) const {
  if (!has(id) || daysLater <= 0) return season(id);
  return season(id) + daysLater / daysOfTurn() * season(ids().back());
}

GuildBattleTable::Period GuildBattleTable::periodAt(int64_t time) const {
  if (ids().empty()) throw Error("the guild war has no calendar");
  const int first = ids().front(), last = ids().back();
  const int64_t start = getTime(first);
  const int days = daysOfTurn();
  // Summer time may shift a turn's start to either side of this guess.
  int daysLater = static_cast<int>(((time - start) / (days * OneDaySec) + 1) * days);
  for (int tries = 0; tries < 3 && getTime(first, daysLater) > time; ++tries) daysLater -= days;
  const auto running = std::ranges::partition_point(
      ids(), [&](int id) { return period(id, daysLater).end <= time; });
  return period(running == ids().end() ? last : *running, daysLater);
}

}  // namespace vyn
