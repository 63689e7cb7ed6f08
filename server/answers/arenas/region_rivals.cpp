#include "base/names/constants.h"
#include "engine/core/random.h"
#include "server/answers/arenas/region.h"
#include "server/people.h"

// All fight on one standard, so the better ones only have more stars.
namespace server::region {

static constexpr int firstOfSection = 699, pointsApart = 4;

static int pointsOf(int number) { return firstPoints + (rivals + 1 - number) * pointsApart; }

static int starsOf(int number, int place) {
  return std::max(vyn::MAX_STAR_LEVEL - (number + 12 * place) / 60, 1);
}

Value rival(int number) {
  const int fights = 40 + number * 7 % 50;
  return onServer(otherPlayer(firstOfSection + number, 100 - number / 4), 4 + number % 4)
      .set("guild_name", otherGuild(number % 23)["name"])
      .set("point", pointsOf(number))
      .set("total_fight", fights)
      .set("win_times", fights * (80 - number / 5) / 100);
}

static const vyn::Registered<Foreigners> cardsOfRivals{
    {firstOfSection + 1, rivals, [](int person) { return rival(person - firstOfSection); }}};

int numberOf(const Value& playerID) {
  const int number = numberOfOther(playerID).value_or(0) - firstOfSection;
  if (number < 1 || number > rivals) throw Refusal{notPossible};
  return number;
}

Value rivalHeroes(int number) {
  constexpr int firstHero = 10001001, kinds = 16;
  const int step = 1 + 2 * (number / kinds % 4);  // odd: none twice
  Value team = Value::list();
  for (int place = 0; place < vyn::MAX_TEAM_MEMBER_NUM; ++place) {
    team.add({{"partner_id", place + 1},
              {"table_id", firstHero + (number + place * step) % kinds},
              {"star", starsOf(number, place)},
              {"lev", 1},
              {"color", 1}});
  }
  return team;
}

Value rivalPet(int number) {
  constexpr int firstPet = 10003001, kinds = 3;
  return {{"pet_id", 1},
          {"table_id", firstPet + number % kinds},
          {"star", starsOf(number, vyn::MAX_TEAM_MEMBER_NUM)},
          {"lev", 1},
          {"color", 1}};
}

Value rivalSide(int number) {
  return {{"info", rival(number)}, {"team", rivalHeroes(number)}, {"pet", rivalPet(number)}};
}

int rankOf(int points) {
  int rank = 1;
  while (rank <= rivals && pointsOf(rank) > points) ++rank;
  return rank;
}

int drawRival(int points) {
  constexpr int reach = 8;
  const int rank = rankOf(points);
  return engine::dice().whole(std::max(rank - reach, 1), std::min(rank + reach, rivals));
}

Value ownInfo(const Value& player) {
  return asOthersSee(player)
      .set("region_name", player["region_name"])
      .set("guild_name", ownGuild(player)["name"]);
}

Value ranking(const Value& player, int points, int most, bool isCasual) {
  const int own = rankOf(points);
  Value list = Value::list();
  for (int rank = 1; rank <= most; ++rank) {
    const int place = rank - (rank > own);
    const int number = isCasual ? ((place - 1) ^ 5) + 1 : place;
    list.add(rank == own ? ownInfo(player).set("point", points)
                         : rival(number).set("point", pointsOf(place)));
  }
  return list;
}

}  // namespace server::region
