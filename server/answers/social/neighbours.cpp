#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/answers/social/friends.h"
#include "server/growth.h"

namespace server {
namespace {

// Of every eight, one has stayed away for weeks and two were here some hours ago. One of sixteen
// is here for a month and gone for the next, so that there are friends to call back. It is never a
// whole number of hours, or a second would change what the client says.
int64_t secondsAway(int number, int64_t now) {
  constexpr int64_t hour = 3600, halfAnHour = hour / 2, month = 30;
  if (number % 8 == 4) return int64_t{20 + number % 30} * vyn::OneDaySec + halfAnHour;
  const int64_t daysGone = (dayOf(now) + number) % (2 * month) - month;
  if (number % 16 == 0 && daysGone >= 0) return daysGone * vyn::OneDaySec + halfAnHour;
  return number % 4 == 3 ? (1 + number % 40) * hour + halfAnHour : 0;
}

std::string inSmallLetters(std::string text) {
  for (char& letter : text)
    letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return text;
}

int tableOfHero(int number, int place) { return 10001001 + (number + 3 * place) % 16; }

const Registered<EachSecond> runDueActions{{[](Value& player, World& world) {
  const Value plans = player["plans"];
  for (const Value& planned : plans) {
    if (planned["due"].integer() > world.now()) continue;
    removeFrom(player.edit("plans"), planned);
    const Value before = player;
    try {
      for (const ScheduledAction& action : Registered<ScheduledAction>::all()) {
        if (planned["errand"].view() == action.name) action.run(player, world, planned);
      }
    } catch (const Refusal&) {
      player = before;  // things have changed since it was planned
    }
  }
}}};

}  // namespace

Value personOf(const Value& player, const Value& id, int64_t now) {
  const std::optional<int> number = numberFromID(id);
  if (!number) throw Refusal{nobodyFound};
  Value person = otherWithID(id);
  int64_t away = secondsAway(*number, now);
  if (const Value& back = player["done_recall"][placeIn(player["done_recall"], "player_id", id)]) {
    person.set("lev", back["cur_lev"]);
    away = 0;
  }
  const int point = 900 + *number * 137 % 1500;
  person.set("is_online", away == 0 ? 1 : 0).set("last_time", now - away);
  person.set("point", point).set("rank", 2400 - point).set("rep_hero", tableOfHero(*number, 0));
  if (!person.has("guild_name")) person.set("guild_name", guildOfPerson(player, *number)["name"]);
  return person.set("is_send_apply", placeIn(player["friend_asked"], "player_id", id) <
                                         player["friend_asked"].size());
}

Value peopleOf(const Value& player, const Value& ids, int64_t now) {
  Value people = Value::list();
  for (const Value& id : ids) people.add(personOf(player, id, now));
  return people;
}

Value findPeople(const Value& player, const std::string& text, int64_t now) {
  if (numberFromID(text)) return Value::list({personOf(player, text, now)});
  auto fits = [wanted = inSmallLetters(vyn::trimString(text))](const Value& person) {
    return !wanted.empty() &&
           (person["player_id"].text() == wanted ||
            inSmallLetters(person["player_name"].text()).find(wanted) != std::string::npos);
  };
  Value found = Value::list();
  if (fits(player)) found.add(asOthersSee(player).set("is_online", 1));
  for (int number = 0; number < knownNeighbours; ++number) {
    const Value person = neighbour(number);
    if (fits(person)) found.add(personOf(player, person["player_id"], now));
  }
  return found;
}

Value heroesOf(int number) { return heroesOf(number, neighbour(number)["lev"].toInt()); }

Value heroesOf(int number, int lev) {
  constexpr int heroes = 8;
  Value records = Value::list();
  for (int place = 0; place < heroes; ++place) {
    const int level = lev - 2 * place;
    const Ref<Hero> hero =
        generateHero(tableOfHero(number, place), {{"partner_id", place + 1},
                                                  {"level", level},
                                                  {"star", std::min(2 + level / 25, 5)},
                                                  {"color", 1 + level / 8}});
    records.add(hero->toParams());
  }
  return records;
}

bool isFriend(const Value& player, const Value& id) { return holdsId(player["friends"], id); }

void requireFriend(const Value& player, const Value& id) {
  if (!isFriend(player, id)) throw Refusal{notPossible};
}

void befriend(Value& player, const Value& id) {
  takeOut(player.edit("friend_requests"), id);
  takeOut(player.edit("friend_asked"), id);
  if (isFriend(player, id)) return;
  if (std::ssize(player["friends"]) >= vyn::tables::misc->friendNumberLimit) {
    throw Refusal{tooManyFriends};
  }
  player.edit("friends").add(id.integer());
}

void plan(Value& player, const char* action, int64_t due, Value fields) {
  player.edit("plans").add(fields.set("errand", action).set("due", due));
}

void pushReload(World& world, const char* flag, const Value& playerID) {
  world.pushToPlayer(vyn::mid::FORCE_RELOAD, {{flag, 1}, {"player_id", playerID}});
}

bool holdsId(const Value& ids, const Value& id) {
  return std::ranges::any_of(ids,
                             [&](const Value& held) { return held.integer() == id.integer(); });
}

bool removeFrom(Value& ids, const Value& id) {
  const auto place = static_cast<size_t>(std::ranges::find(ids, id) - ids.begin());
  if (place == ids.size()) return false;
  ids.remove(place);
  return true;
}

size_t placeIn(const Value& records, const char* field, const Value& number) {
  size_t place = 0;
  while (place < records.size() && records[place][field].integer() != number.integer()) ++place;
  return place;
}

Value takeOut(Value& records, const Value& playerID) {
  const size_t place = placeIn(records, "player_id", playerID);
  const Value record = records[place];
  if (record) records.remove(place);
  return record;
}

}  // namespace server
