#include "server/answers/arenas/series.h"

#include "base/text/text.h"
#include "game/state/hero/standards/arena_standard.h"
#include "server/answers/arenas/fight_records.h"
#include "server/fights.h"

namespace server {
namespace {

std::vector<Ref<Unit>> teamOfSide(const Value& side, bool isOnEqualFooting) {
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : side["team"]) heroes.push_back(Hero::from(record));
  if (isOnEqualFooting) vyn::formatRegionArenaHerosAwake(heroes);
  std::vector<Ref<Unit>> team(heroes.begin(), heroes.end());
  if (side["pet"].empty()) return team;
  const Ref<Pet> pet = Pet::from(side["pet"]);
  if (isOnEqualFooting) vyn::formatRegionArenaPetsAwake({pet});
  team.push_back(pet);
  return team;
}

Value fightRound(const Value& match, const Value& seed) {
  const bool isEqual = static_cast<bool>(match["is_equal"]);
  return simulateFight(match["type"].toInt(), teamOfSide(match["A"], isEqual),
                       teamOfSide(match["B"], isEqual), static_cast<uint32_t>(seed.integer()));
}

Value looksOfMember(const Value& record) {
  Value shown;
  for (const char* field :
       {"table_id", "star", "color", "current_skin_id", "skin_ids", "illusion_skin_id"}) {
    shown.set(field, record[field]);
  }
  return shown;
}

}  // namespace

Value fightMatch(const MatchTerms& terms, const Value& sideA, const Value& sideB) {
  Value match{{"type", terms.campaignType},
              {"is_equal", terms.isOnEqualFooting},
              {"A", sideA},
              {"B", sideB}};
  int winsA = 0, winsB = 0;
  while (std::max(winsA, winsB) <= terms.rounds / 2) {
    const Value seed = newSeed();
    match.edit("seeds").add(seed);
    ++(fightRound(match, seed)["star"].toInt() > 0 ? winsA : winsB);
  }
  return match.set("A_wins", winsA).set("B_wins", winsB);
}

const Value& winnerOf(const Value& match) {
  return match[match["A_wins"].toInt() > match["B_wins"].toInt() ? "A" : "B"];
}

int roundsOf(const Value& match) { return static_cast<int>(match["seeds"].size()); }

Value roundReport(const Value& match, int round) {
  return reportList(toJson(fightRound(match, match["seeds"][round - 1])));
}

Value roundReply(const Value& match, int round, int refusal) {
  if (round < 1 || round > roundsOf(match)) throw Refusal{refusal};
  Value reply{{"report", roundReport(match, round)}};
  Value record{{"battle_count", roundsOf(match)}};
  std::vector<std::string> teams, pets;
  for (const std::string name : {"A", "B"}) {
    const Value& side = match[name];
    std::vector<std::string> ids;
    for (const Value& hero : side["team"]) {
      ids.push_back(hero["partner_id"].text());
      reply.edit(name + "_partners_info").set(ids.back(), looksOfMember(hero));
    }
    teams.push_back(vyn::joinText(ids, ":"));
    pets.push_back(std::to_string(side["pet"]["pet_id"].integer()));
    if (side["pet"]) reply.edit(name + "_pet_info").set(pets.back(), looksOfMember(side["pet"]));
    record.set(name + "_player_id", side["info"]["player_id"]);
    reply.set(name + "_player_info", side["info"]);
  }
  record.set("team_" + std::to_string(round), vyn::joinText(teams, "|"));
  record.set("pet_id_" + std::to_string(round), vyn::joinText(pets, "|"));
  return reply.set("record_info", record);
}

}  // namespace server
