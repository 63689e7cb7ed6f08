#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "game/heroes/recommend/recommend_tables.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/growth.h"
#include "server/people.h"

namespace server {
using vyn::mid;

namespace {

using Groups = vyn::HeroRecommendTypeTable;  // the first of AttrRateIndex
constexpr int rivals = 20;

// From 0 to 10, by how good its row says that it is, and by the stars that it comes with.
double scoreOfHero(int hero) {
  const std::vector<double> rates = vyn::tables::hero->attrRates(hero);
  const double usual = std::accumulate(rates.begin(), rates.end(), 0.0) / rates.size();
  const double rarity =
      4 * vyn::tables::hero->initialStar(hero) + 3 * vyn::tables::hero->isSX(hero);
  return std::min(std::round((usual + std::ranges::max(rates)) / 2 + rarity - 6), 100.0) / 10;
}

template <class Worth>
std::vector<int> heroesBy(Worth worth) {
  std::vector<int> heroes = vyn::tables::hero->getWholeHeroes();
  std::ranges::stable_sort(heroes, std::greater(), worth);
  return heroes;
}

std::vector<int> bestOfGroup(int group) {
  return heroesBy([group](int hero) { return vyn::tables::hero->attrRate(hero, group); });
}

int heroAskedFor(const Value& request) {
  const int hero = vyn::getOriginHeroId(request["table_id"].toInt());
  if (!isInTable(vyn::tables::hero->getWholeHeroes(), hero)) throw Refusal{notPossible};
  return hero;
}

Value withForce(Value record) { return record.set("force", Hero::from(record)->getZhandouli()); }

// Who has the hero, and how far it has come with them.
struct Owner {
  Value player, hero;
  bool isMe = false;
};

Owner rivalWith(int hero, int place) {
  const int level = 100 - 4 * place;
  Value player = neighbourOfLevel(level, hero + place);
  Value record{
      {"partner_id", 1},
      {"player_id", player["player_id"]},
      {"table_id", hero},
      {"lev", level},
      {"star", std::max(vyn::MAX_STAR_LEVEL - place / 6, vyn::tables::hero->initialStar(hero))},
      {"color", vyn::isSuperHero(hero) ? 1 : std::max(level * vyn::MAX_HERO_COLOR / 100, 1)}};
  return {player, withForce(record)};
}

// The strongest first.
std::vector<Owner> ownersOf(int hero, const Value& player) {
  std::vector<Owner> owners;
  for (const Value& own : wholeHeroes(player)) {
    if (vyn::getOriginHeroId(own["table_id"].toInt()) != hero) continue;
    owners.push_back({asOthersSee(player), withForce(own), true});
  }
  for (int place = 0; place < rivals; ++place) owners.push_back(rivalWith(hero, place));
  std::ranges::stable_sort(owners, std::greater(),
                           [](const Owner& owner) { return owner.hero["force"].integer(); });
  return owners;
}

Value withGuild(Value person, const Value& player) {
  const std::optional<int> number = numberFromID(person["player_id"]);
  const Value guild = number ? guildOfPerson(player, *number) : ownGuild(player);
  return person.set("guild_id", guild["guild_id"]).set("guild_name", guild["name"]);
}

Value teamAround(int hero, int group, int rank, const Value& player) {
  const int place = group + rank;
  const Value owner = rivalWith(hero, place).player;
  std::vector<int> members = bestOfGroup(group);
  std::erase(members, hero);
  members.erase(members.begin(), members.begin() + rank - 1);
  members.insert(members.begin(), hero);
  members.resize(vyn::MAX_TEAM_MEMBER_NUM);
  Value formation = Value::list();
  for (int member : members) {
    formation.add(rivalWith(member, place).hero.set("partner_id", formation.size() + 1));
  }
  const int pet = vyn::nth(vyn::tables::hero->getPetsIgnoreShow(), rank);
  return {{"formation", formation},
          {"pet_info", Pet::uncollected(pet, {{"lev", owner["lev"]}, {"star", 4}})->toParams()},
          {"player_info", withGuild(owner, player)},
          {"formation_rank", rank}};
}

}  // namespace

ANSWER(mid::GET_HERO_RECOMMEND_SCORES) {
  Value scores = Value::record();
  for (int hero : vyn::tables::hero->getWholeHeroes()) {
    scores.set(std::to_string(hero), scoreOfHero(hero));
  }
  return scores;
}

ANSWER(mid::GET_HERO_SCORE) { return {{"recommend_score", scoreOfHero(heroAskedFor(request))}}; }

ANSWER(mid::GET_RECOMMEND_INFO) {
  Value overall, ofGroups;
  for (int hero : heroesBy(scoreOfHero)) {
    overall.add({{"table_id", hero}, {"recommend_score", scoreOfHero(hero)}});
  }
  for (int group : vyn::tables::heroRecommendType->ids())
    ofGroups.set(std::to_string(group), bestOfGroup(group));
  return {{"total_rank_list", overall}, {"sub_rank_list", ofGroups}};
}

ANSWER(mid::GET_HERO_RECOMMEND_DETAIL) {
  const int hero = heroAskedFor(request);
  const std::vector<Owner> owners = ownersOf(hero, player);
  Value force{{"top_player_info", withGuild(owners[0].player, player)},
              {"top_hero_info", owners[0].hero}};
  if (const auto mine = std::ranges::find(owners, true, &Owner::isMe); mine != owners.end()) {
    force.set("my_hero_info", mine->hero)
        .set("exceed_percent", (owners.end() - mine - 1.0) / rivals);
  }
  Value teams;
  for (int group = 1; group < Groups::illusions; ++group)
    teams.set(std::to_string(group), teamAround(hero, group, 1, player));
  for (int stage = 1; stage <= 2; ++stage) {
    teams.edit(std::to_string(Groups::illusions))
        .add(teamAround(hero, Groups::illusions, stage, player).set("paradise_id", stage));
    teams.edit(std::to_string(Groups::chapters))
        .add(teamAround(hero, Groups::chapters, stage, player).set("chapter_id", stage));
  }
  return {{"recommend_score", scoreOfHero(hero)},
          {"force_info", force},
          {"recommend_formations", teams}};
}

ANSWER(mid::GET_FORCE_RANK_LIST) {
  Value reply{{"my_rank", {{"rank", 0}, {"force", 0}}}};
  for (int rank = 1; Owner & owner : ownersOf(heroAskedFor(request), player)) {
    if (owner.isMe) reply.set("my_rank", {{"rank", rank}, {"force", owner.hero["force"]}});
    reply.edit("rank_list").add(owner.player.set("force", owner.hero["force"]));
    ++rank;
  }
  return reply;
}

}  // namespace server
