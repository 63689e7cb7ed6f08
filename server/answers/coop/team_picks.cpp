#include "server/answers/coop/team_picks.h"

#include "game/battle/modes/battle_params.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/growth.h"

namespace server {
using vyn::TeamSeat;

namespace {

bool hasHatchedPet(Value& player) {
  return std::ranges::any_of(player["pets"],
                             [](const Value& pet) { return Pet::from(pet)->isBorn() == 1; });
}

Value petOfMate(const Value& member) {
  constexpr int firstPet = 10003001, pets = 3;
  const int level = member["lev"].toInt();
  return Pet::uncollected(firstPet + member["player_id"].toInt() % pets,
                          {{"lev", level}, {"star", 3}, {"color", 1 + level / 12}})
      ->toParams();
}

}  // namespace

TeamPicks TeamPicks::begin(Room room, bool hasPet) {
  Value picks, kept;
  for (int64_t id : room.members()) {
    TeamSeat seat = TeamSeat::of(id, id == room.owner());
    seat.hasPet &= hasPet;
    Value setup{{"formation", Value::list()}, {"is_prepare", 0}};
    // A player without a pet to bring counts as having chosen.
    if (seat.hasPet && seat.playerID == room.self() && !hasHatchedPet(room.player())) {
      setup.set("pet", Value::record());
    }
    picks.set(std::to_string(seat.playerID), setup);
    kept.add({{"player_id", seat.playerID}, {"heroes", seat.heroes}, {"has_pet", seat.hasPet}});
  }
  room.state().set("picks", picks).set("seats", kept);
  return TeamPicks(room);
}

TeamPicks::TeamPicks(Room room) : room_(room) {
  if (!areOpen(room)) throw Refusal{notPossible};
}

void TeamPicks::end() { room_.state().set("picks", {}).set("seats", {}); }

TeamSeat TeamPicks::seatOf(int64_t playerID) {
  const Value seats = room_.state()["seats"];
  const Value& seat = seats[placeIn(seats, "player_id", playerID)];
  if (!seat) throw Refusal{notPossible};
  return {playerID, seat["heroes"].toInt(), static_cast<bool>(seat["has_pet"])};
}

bool TeamPicks::areAllReady() {
  const Value setups = all();
  return std::ranges::all_of(setups.fields(), [](const Value::Field& setup) {
    return setup.second["is_prepare"].toInt() == 1;
  });
}

int64_t TeamPicks::bringerOf(int tableID) {
  const Value setups = all();
  for (const auto& [id, setup] : setups.fields()) {
    const Value& formation = setup["formation"];
    if (placeIn(formation, "table_id", tableID) < formation.size()) return Value(id).integer();
  }
  return 0;
}

void TeamPicks::pick(const Value& request) {
  const TeamSeat seat = seatOf(room_.self());
  if (isReady(seat.playerID)) throw Refusal{notPossible};
  if (request.has("pet_id")) {
    const Ref<Pet> pet = loadPet(room_.player(), request["pet_id"]);
    if (!seat.hasPet || pet->isBorn() != 1) throw Refusal{notPossible};
    setupOf(seat.playerID).set("pet", pet->toParams().set("pet_id", pet->getPetID()));
    return;
  }
  const int position = request["pos"].toInt();
  if (position < 1 || position > seat.heroes) throw Refusal{notPossible};
  const Ref<Hero> hero = loadHero(room_.player(), request["partner_id"]);
  if (isTaken(hero->getTableID())) throw Refusal{alreadyPicked};
  Value& formation = setupOf(seat.playerID).edit("formation");
  while (std::ssize(formation) < position) formation.add(Value::record());
  formation.edit(static_cast<size_t>(position - 1)) = wholeRecord(*hero);
}

void TeamPicks::setReady(bool isReady) {
  const TeamSeat seat = seatOf(room_.self());
  if (isReady && !vyn::hasEnoughPicks(of(seat.playerID), seat.heroes + seat.hasPet)) {
    throw Refusal{notPossible};
  }
  setupOf(seat.playerID).set("is_prepare", isReady ? 1 : 0);
}

TeamPicks::Step TeamPicks::letAct(int64_t mate, const std::function<bool(const Value&)>& mayPick) {
  const Value setup = of(mate);
  if (!setup || isReady(mate)) return Nothing;
  const TeamSeat seat = seatOf(mate);
  if (vyn::pickedHeroCount(setup) < seat.heroes) {
    for (const Value& hero : heroesOf(*numberFromID(mate))) {
      if (isTaken(hero["table_id"].toInt()) || (mayPick && !mayPick(hero))) continue;
      setupOf(mate).edit("formation").add(hero);
      return Picked;
    }
  }
  if (seat.hasPet && !setup.has("pet")) {
    const Value pet = petOfMate(room_.member(mate));
    setupOf(mate).set("pet", pet);
    return Picked;
  }
  setupOf(mate).set("is_prepare", 1);
  return GotReady;
}

std::vector<Ref<Unit>> TeamPicks::team() {
  std::vector<Ref<Unit>> heroes, pets;
  const Value setups = all();
  for (const auto& [id, setup] : setups.fields()) {
    // The player's own heroes fight as they are now.
    const bool isOwn = Value(id).integer() == room_.self();
    for (const Value& hero : setup["formation"]) {
      if (!hero.has("table_id")) continue;
      heroes.push_back(isOwn ? loadHero(room_.player(), hero["partner_id"]) : Hero::from(hero));
    }
    if (const Value& pet = setup["pet"]; !pet.empty()) {
      pets.push_back(isOwn ? loadPet(room_.player(), pet["pet_id"]) : Pet::from(pet));
    }
  }
  std::ranges::stable_sort(heroes, {}, [](const Ref<Unit>& hero) { return hero->getDistance(); });
  heroes.insert(heroes.end(), pets.begin(), pets.end());
  return heroes;
}

TeamPicks::Fought TeamPicks::fight(int campaignType, int battleID) {
  if (!areAllReady()) throw Refusal{notAllReady};
  std::vector<Ref<Unit>> enemies;
  const Value waves = vyn::monstersOf(battleID);
  for (const Value& monster : waves[0]) enemies.push_back(monster.as<Hero>());
  const auto seed = static_cast<uint32_t>(room_.world().now() + room_.id());
  const Value report = simulateFight(campaignType, team(), enemies, seed);

  // The damage that the boss has taken. The heroes' total would also count its helpers, and lack
  // what it does to itself.
  const double damage = report["fighter"]["B|1"]["bear_harms"].number();
  const int star = report["star"].toInt();
  countFights(room_.player(), campaignType, battleID, 1, star > 0);
  const std::string text = toJson(report);
  return {text, keepReport(room_.player(), text), static_cast<int64_t>(damage), star};
}

int64_t keepReport(Value& player, const std::string& report) {
  const int64_t key = player["room_report"]["key"].integer() + 1;
  player.set("room_report", {{"key", key}, {"content", report}});
  return key;
}

Value keptReport(const Value& player, const Value& key) {
  const Value& kept = player["room_report"];
  if (!kept || kept["key"].integer() != key.integer()) throw Refusal{notPossible};
  return Value::list({{{"content", kept["content"]}}});
}

}  // namespace server
