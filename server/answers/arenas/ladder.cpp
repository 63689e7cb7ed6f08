#include "server/answers/arenas/ladder.h"

#include "engine/core/random.h"
#include "game/ui/rewards/reward.h"
#include "server/belongings.h"
#include "server/mail.h"
#include "server/people.h"

namespace server {

int Ladder::level(int number) const {
  const int climbed = size + 1 - number;
  return lowestLevel + (highestLevel - lowestLevel) * climbed * climbed / (size * size);
}

Value Ladder::person(int number) const {
  Value rival = otherPlayer(baseNumber + number, std::max(level(number), 10));
  const int64_t id = rival["player_id"].integer();
  if (isRobot(number)) rival.set("player_id", id - id % idsInRegion + number);
  return rival.set("table_id", rival["player_id"].integer() % idsInRegion);
}

int Ladder::numberOf(const Value& id) const {
  const int64_t tableID = id.integer() % idsInRegion;
  if (tableID <= size && isRobot(static_cast<int>(tableID))) return static_cast<int>(tableID);
  const int64_t number = tableID - otherPlayer(baseNumber, 1)["player_id"].integer() % idsInRegion;
  if (number < 1 || number > size - robots) throw Refusal{notPossible};
  return static_cast<int>(number);
}

std::vector<Ref<Unit>> Ladder::team(int number, int which) const {
  constexpr int petLevel = 40;
  const int lev = level(number);
  Value grown{{"level", lev}, {"star", std::min(1 + lev / 20, 5)}, {"color", 1 + lev / 10}};
  std::vector<Ref<Unit>> team;
  for (int id = 5 * which + 1; id <= 5 * which + 5; ++id) {
    team.push_back(generateHero(heroOfRival(number, id), Value(grown).set("partner_id", id)));
  }
  if (lev < petLevel) return team;
  grown.set("pet_id", which + 1).set("table_id", petOfRival(number + which));
  team.push_back(Pet::from(grown.set("lev", lev)));
  return team;
}

Value Ladder::rivalRecord(const Value& player, int number,
                          const std::vector<Ref<Unit>>& team) const {
  Value rival = person(number);
  const Value members = teamRecord(team, isRobot(number));
  for (const auto& [field, value] : members.fields()) rival.set(field, value);
  return rival.set("is_robot", isRobot(number))
      .set("rank", rankOf(player, number))
      .set("win", (size - number) * 2 + number % 7);
}

Value Ladder::rivalRecord(const Value& player, int number) const {
  return rivalRecord(player, number, team(number));
}

Value Ladder::beginning() const { return {{"rank", size + 1}, {"best_rank", size + 1}}; }

int Ladder::holderOf(const Value& player, int rank) const {
  return player[key]["moved"][std::to_string(rank)].toInt(rank);
}

int Ladder::rankOf(const Value& player, int number) const {
  for (int held = 1; held <= size + 1; ++held) {
    if (held != rank(player) && holderOf(player, held) == number) return held;
  }
  throw Refusal{notPossible};
}

void Ladder::swapWith(Value& player, int number) const {
  const int theirs = rankOf(player, number), own = rank(player);
  Value& kept = player.edit(key);
  kept.edit("moved").set(std::to_string(own), number);
  kept.set("rank", theirs).set("best_rank", std::min(kept["best_rank"].toInt(theirs), theirs));
  drawAgain(player);
}

void Ladder::settle(Value& player, int number, bool playerWon) const {
  if (playerWon == (rankOf(player, number) < rank(player))) swapWith(player, number);
}

void Ladder::place(Value& player, int wanted) const {
  if (wanted != rank(player)) swapWith(player, holderOf(player, wanted));
  player.edit(key).set("best_rank", wanted);
}

Value Ladder::ranking(const Value& player, int shown) const {
  Value list = Value::list();
  for (int held = 1; held <= std::min(shown, size + 1); ++held) {
    list.add(held == rank(player) ? asOthersSee(player) : person(holderOf(player, held)));
  }
  return {{"my_rank", rank(player)}, {"rank_info", list}};
}

std::vector<int> Ladder::offered(Value& player) const {
  if (player[key].has("offered")) return player[key]["offered"].integers();
  // One from each third of those who are next ahead. Fewer than nine would leave little choice.
  const int own = rank(player), reach = std::min(3 * std::max(own / 10, 3), own - 1);
  std::vector<int> numbers;
  for (int third = 3; third >= 1; --third) {
    const int first = own - reach * third / 3, last = own - reach * (third - 1) / 3 - 1;
    if (first <= last) numbers.push_back(holderOf(player, engine::dice().whole(first, last)));
  }
  player.edit(key).set("offered", numbers);
  return numbers;
}

void Ladder::scheduleAttack(Value& player, int64_t now) const {
  player.edit(key).set("attack_at", now + engine::dice().whole(20 * 60, 3 * 3600));
}

int Ladder::dueAttacker(Value& player, int64_t now) const {
  const int64_t due = player[key]["attack_at"].integer();
  if (due == 0 || now < due) return 0;
  scheduleAttack(player, now);
  const int from = std::min(rank(player) + engine::dice().whole(1, 8), size + 1);
  return from == rank(player) ? 0 : holderOf(player, from);
}

int heroOfRival(int number, int place) {
  constexpr int first = 10001001, kinds = 16;
  const int step = 1 + 2 * (number / kinds % 4);  // odd, so no hero comes twice
  return first + (number + place * step) % kinds;
}

int petOfRival(int number) {
  constexpr int first = 10003001, kinds = 3;
  return first + number % kinds;
}

Value teamRecord(const std::vector<Ref<Unit>>& team, bool isRobot) {
  Value told{{"heros", Value::record()}};
  int64_t force = 0;
  for (const Ref<Unit>& unit : team) {
    Value record = wholeRecord(*unit).set("force", unit->getZhandouli());
    force += unit->getZhandouli();
    if (const Ref<Hero> hero = unit.as<Hero>()) {
      if (isRobot) record.set("partner_id", hero->getTableID());
      told.edit("heros").set(std::to_string(hero->getHeroID()), record);
    } else {
      told.set("pet", record);
    }
  }
  return told.set("force", force);
}

void sendDailyPrize(Value& player, const vyn::DailyPrizeTable& prizes, int rank,
                    const std::string& title, int64_t days) {
  constexpr int64_t maxDays = 7;
  const int band = prizes.getID(rank);
  if (band == 0) return;
  days = std::min(days, maxDays);
  Mail prize{.title = title};
  for (const vyn::Reward& part : prizes.dailyRewards(band)) {
    prize.add({part.id, part.count * days});
  }
  sendRankPrize(player, days > 1 ? "last " + std::to_string(days) + " days" : "day", rank, prize);
}

}  // namespace server
