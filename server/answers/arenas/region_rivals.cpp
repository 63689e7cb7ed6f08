#include <cmath>
#include <numeric>

#include "base/names/constants.h"
#include "engine/core/random.h"
#include "server/answers/arenas/ladder.h"
#include "server/answers/arenas/region.h"
#include "server/people.h"

// All fight on one standard, so the better ones only have more stars.
namespace server::region {

static constexpr int firstOfSection = 699, pointsApart = 4;

static int starsOf(int number, int place) {
  return std::max(vyn::MAX_STAR_LEVEL - (number + 12 * place) / 60, 1);
}

Value rival(int number) {
  const int fights = 40 + number * 7 % 50;
  return movedToServer(otherPlayer(firstOfSection + number, 100 - number / 4), 4 + number % 4)
      .set("guild_name", otherGuild(number % 23)["name"])
      .set("total_fight", fights)
      .set("win_times", fights * (80 - number / 5) / 100);
}

static const vyn::Registered<ArenaPlayers> cardsOfRivals{
    {firstOfSection + 1, rivals, [](int person) { return rival(person - firstOfSection); }}};

int numberOf(const Value& playerID) {
  const int number = numberFromID(playerID).value_or(0) - firstOfSection;
  if (number < 1 || number > rivals) throw Refusal{notPossible};
  return number;
}

Value rivalHeroes(int number) {
  Value team = Value::list();
  for (int place = 0; place < vyn::MAX_TEAM_MEMBER_NUM; ++place) {
    team.add({{"partner_id", place + 1},
              {"table_id", heroOfRival(number, place)},
              {"star", starsOf(number, place)},
              {"lev", 1},
              {"color", 1}});
  }
  return team;
}

Value rivalPet(int number) {
  return {{"pet_id", 1},
          {"table_id", petOfRival(number)},
          {"star", starsOf(number, vyn::MAX_TEAM_MEMBER_NUM)},
          {"lev", 1},
          {"color", 1}};
}

Value rivalSide(int number) {
  return {{"info", rival(number)}, {"team", rivalHeroes(number)}, {"pet", rivalPet(number)}};
}

RivalRanking::RivalRanking(int64_t now) : hour_(now / 3600) {
  const vyn::RegionSeason season(now);
  const int64_t end = season.timeOf(vyn::PlayoffStage::Qualifying);
  const double gone = static_cast<double>(hour_ * 3600 - season.start());
  progress_ = now >= end ? 1 : std::max(gone, 0.0) / static_cast<double>(end - season.start());
}

int RivalRanking::pointsOf(int number) const {
  constexpr double shareAtStart = 0.5, swing = 12;
  const double lead = (rivals + 1 - number) * pointsApart * std::lerp(shareAtStart, 1, progress_);
  const double form = std::sin(static_cast<double>(hour_) / (4 + number % 7) + number);
  return firstPoints + static_cast<int>(std::lround(lead + swing * form * (1 - progress_)));
}

std::vector<int> RivalRanking::order() const {
  std::vector<int> numbers(rivals);
  std::iota(numbers.begin(), numbers.end(), 1);
  std::ranges::stable_sort(numbers, std::greater(), [this](int one) { return pointsOf(one); });
  return numbers;
}

int RivalRanking::rankOf(int points) const {
  int rank = 1;
  for (int number = 1; number <= rivals; ++number) rank += pointsOf(number) > points;
  return rank;
}

int RivalRanking::drawRival(int points) const {
  constexpr int reach = 8;
  const int rank = rankOf(points);
  return vyn::nth(order(),
                  engine::dice().whole(std::max(rank - reach, 1), std::min(rank + reach, rivals)));
}

Value ownInfo(const Value& player) {
  return asOthersSee(player)
      .set("region_name", player["region_name"])
      .set("guild_name", ownGuild(player)["name"]);
}

Value RivalRanking::ranking(const Value& player, int points, int max, bool isCasual) const {
  const int own = rankOf(points);
  const std::vector<int> numbers = order();
  Value list = Value::list();
  for (int rank = 1; rank <= max; ++rank) {
    const int holder = vyn::nth(numbers, rank - (rank > own));
    const int number = isCasual ? ((holder - 1) ^ 5) + 1 : holder;
    list.add(rank == own ? ownInfo(player).set("point", points)
                         : rival(number).set("point", pointsOf(holder)));
  }
  return list;
}

}  // namespace server::region
