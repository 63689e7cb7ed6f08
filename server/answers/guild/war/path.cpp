#include "server/answers/guild/war/path.h"

#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/PathWinType.h"
#include "server/answers/guild/guild.h"
#include "server/growth.h"
#include "server/people.h"

namespace server::war {
namespace {

using vyn::FighterRecord, vyn::PathWinType, vyn::TeamType;
using Units = std::vector<Ref<Unit>>;

constexpr int64_t maxSecondsBetweenResults = 240;
constexpr double attackOfBuffLevel = 0.02;

Value describe(Value team, const Units& units) {
  int64_t force = 0;
  for (const Ref<Unit>& unit : units) force += unit->getZhandouli();
  const auto heroes = std::ranges::count_if(units, [](const auto& unit) { return !unit->isPet(); });
  return team.set("force", force).set("hero_num", heroes);
}

// The heroes, then the pet.
Units unitsOf(const Value& team) {
  if (team.has("number")) return unitsOfMate(team["number"].toInt(), team["which"].toInt());
  Units units;
  for (const Value& hero : team["heros"]) units.push_back(Hero::from(hero));
  if (team.has("pet")) units.push_back(Pet::from(team["pet"]));
  return units;
}

// Whose turn it is in a fight, and how its heroes come to it; they are missing for a fresh team.
struct Front {
  size_t team = 0;
  Value heroes = {};
};
Front frontOf(const Value& path, Side side, size_t fight) {
  if (fight == 0) return {};
  const Value& last = path["fights"][fight - 1][side];
  const auto team = static_cast<size_t>(last["team"].integer());
  return last["is_win"].toInt() == 1 ? Front{team, last["heroes"]} : Front{team + 1};
}

// One fight, played. Blue is side A of its report.
class Duel {
 public:
  Duel(const Value& path, size_t fight)
      : path_(path),
        fronts_{frontOf(path, Own, fight), frontOf(path, Enemy, fight)},
        units_{unitsOf(path["teams"][Own][fronts_[Own].team]),
               unitsOf(path["teams"][Enemy][fronts_[Enemy].team])},
        battle_(vyn::simulateBattle(setup(fight))) {}

  Value report() const { return vyn::writeReport(battle_); }

  Value outcome() const {
    const Value after[] = {heroesAfter(Own), heroesAfter(Enemy)};
    const bool hasBlueWon = vyn::getBattleStar(battle_) > 0;
    Value both = Value::list();
    for (Side side : sides) {
      const Side other = side == Own ? Enemy : Own;
      const bool goesOn = hasBlueWon == isBlue(side) && fallen(after[side]) < after[side].size();
      both.add({{"team", fronts_[side].team},
                {"is_win", goesOn ? 1 : 0},
                {"kills", fallen(after[other]) - fallen(fronts_[other].heroes)},
                {"heroes", after[side]}});
    }
    return both;
  }

  static size_t fallen(const Value& heroes) {
    return std::ranges::count_if(heroes, [](const Value& hero) { return hero["hp"] == Value(0); });
  }

 private:
  bool isBlue(Side side) const { return (side == Own) == static_cast<bool>(path_["is_blue"]); }

  vyn::BattleSetup setup(size_t fight) const {
    vyn::BattleSetup made;
    made.rules =
        vyn::BattleRules::of(vyn::CampaignType::GUILD_ARENA, vyn::BattleType::CreateReport);
    made.seed = static_cast<uint32_t>(path_["seed"].integer() + fight);
    made.waves.resize(1);
    for (Side side : sides) {
      for (size_t slot = 0; slot < units_[side].size(); ++slot) {
        const FighterRecord record = fighterAt(side, slot);
        if (record.hp == 0) continue;
        const bool isPet = units_[side][slot]->isPet();
        (isBlue(side) ? made.teamA : isPet ? made.petsB : made.waves[0]).push_back(record);
      }
    }
    return made;
  }

  FighterRecord fighterAt(Side side, size_t slot) const {
    FighterRecord record = vyn::recordOf(*units_[side][slot]);
    const double attack = 1 + (side == Own ? attackOfBuffLevel * path_["buff"].number() : 0);
    record.attributes[vyn::AttributeType::AD] *= attack;
    record.attributes[vyn::AttributeType::AP] *= attack;
    if (const Value& before = fronts_[side].heroes[slot]) {
      record.hp = before["hp"].number();
      record.energy = before["mp"].number();
      record.hasReborn = static_cast<bool>(before["reborn"]);
    }
    return record;
  }

  Value heroesAfter(Side side) const {
    const auto fighters = battle_.team(isBlue(side) ? TeamType::A : TeamType::B);
    Value heroes = Value::list();
    for (const Ref<Unit>& unit : units_[side]) {
      if (unit->isPet()) continue;
      const auto found = std::ranges::find(fighters, Value(unit),
                                           [](const auto* one) { return one->record().unit; });
      heroes.add(found == fighters.end() ? fronts_[side].heroes[heroes.size()] : stateOf(**found));
    }
    return heroes;
  }

  static Value stateOf(const vyn::Fighter& fighter) {
    auto whole = [](double amount) { return std::llround(std::ceil(std::max(amount, 0.0))); };
    return {{"hp", whole(fighter.getHp())},
            {"full", whole(fighter.getHpLimit())},
            {"mp", whole(fighter.getEnergy())},
            {"reborn", fighter.hasReborned()}};
  }

  const Value& path_;
  const Front fronts_[2];
  const Units units_[2];
  const vyn::Battle battle_;
};

Value entryOf(const Value& team, int type, const Value& heroes) {
  const Value& person = team["person"];
  Value entry{{"team_id", team["team_id"]},
              {"type", type},
              {"player_name", person["player_name"]},
              {"player_lev", person["lev"]},
              {"player_avatar", person["avatar_id"]},
              {"player_frame", person["avatar_frame_id"]},
              {"player_conquer_lev", person["conquer_lev"]},
              {"player_conquer_loop_id", person["conquer_loop_id"]}};
  auto append = [&](const char* field, const char* separator, const Value& item) {
    entry.set(field, (entry.has(field) ? entry[field].text() + separator : "") + item.text());
  };
  for (const Ref<Unit>& unit : unitsOf(team)) {
    const Ref<Hero> hero = unit.as<Hero>();
    if (!hero) {
      entry.set("pet_info", {{"table_id", unit->getTableID()},
                             {"star", unit->getStar()},
                             {"lev", unit->getLevel()},
                             {"color", unit->getColor()}});
      continue;
    }
    append("formation_ids", "|", hero->getTableID());
    append("formation_levs", "|", hero->getLevel());
    append("formation_colors", "|", hero->getColor());
    append("formation_stars", "|", hero->getStar());
    append("formation_skin_ids", "|", hero->getSkinId());
    append("formation_awake_stages", "|", hero->awakeTwiceStage());
  }
  for (const Value& hero : heroes) {
    append("team_hps", ",", hero["hp"]);
    append("team_total_hps", ",", hero["full"]);
    append("team_mps", ",", hero["mp"]);
  }
  return entry;
}

}  // namespace

Value teamOfOther(int number, int which) {
  constexpr int firstID = 100'000;  // above the player's own
  return describe({{"team_id", firstID + 2 * number + which},
                   {"person", neighbour(number)},
                   {"number", number},
                   {"which", which}},
                  unitsOfMate(number, which));
}

Value teamOfPlayer(const Value& player, int id, const Units& units) {
  Value team{{"team_id", id}, {"person", asOthersSee(player)}};
  for (const Ref<Unit>& unit : units) {
    if (unit->isPet()) {
      team.set("pet", unit->toParams());
    } else {
      team.edit("heros").add(wholeRecord(*unit));
    }
  }
  return describe(team, units);
}

Value newPath(uint32_t seed, bool isBlue) {
  return {{"teams", Value::list({Value::list(), Value::list()})},
          {"fights", Value::list()},
          {"seed", seed},
          {"is_blue", isBlue}};
}

int resultOf(const Value& path) {
  auto isBeaten = [&](Side side) {
    return frontOf(path, side, path["fights"].size()).team >= path["teams"][side].size();
  };
  if (isBeaten(Own)) return PathWinType::LOSE;
  return isBeaten(Enemy) ? PathWinType::WIN : PathWinType::NOT_END;
}

void fightUntil(Value& path, int64_t elapsed, int64_t length) {
  const auto teams = static_cast<int64_t>(path["teams"][Own].size() + path["teams"][Enemy].size());
  const int64_t each = std::min(maxSecondsBetweenResults, length / std::max<int64_t>(teams, 1));
  while (resultOf(path) == PathWinType::NOT_END) {
    const size_t fight = path["fights"].size();
    if (elapsed < static_cast<int64_t>(fight + 1) * each) return;
    const Value outcome = Duel(path, fight).outcome();
    path.edit("fights").add(outcome);
  }
}

Value reportOf(const Value& path, size_t fight) { return Duel(path, fight).report(); }

Value queueOf(const Value& path, Side side, const std::string& key) {
  constexpr int finished = 1, fighting = 0, waiting = -1;
  const Value& teams = path["teams"][side];
  Value queue = Value::list();
  for (const Value& fight : path["fights"]) {
    const Value& own = fight[side];
    queue.add(entryOf(teams[own["team"].toInt()], finished, own["heroes"])
                  .set("is_win", own["is_win"])
                  .set("report_key", key + std::to_string(queue.size() + 1)));
  }
  const Front front = frontOf(path, side, path["fights"].size());
  const bool isRunning = resultOf(path) == PathWinType::NOT_END;
  for (size_t team = front.team; team < teams.size(); ++team) {
    const bool isFront = team == front.team;
    queue.add(entryOf(teams[team], isFront && isRunning ? fighting : waiting,
                      isFront ? front.heroes : Value()));
  }
  return queue;
}

Tally tallyOf(const Value& path, Side side, size_t team) {
  Tally tally{.alive = path["teams"][side][team]["hero_num"].toInt()};
  for (const Value& fight : path["fights"]) {
    const Value& own = fight[side];
    if (own["team"] != Value(team)) continue;
    const bool hasWon = own["is_win"].toInt() == 1;
    ++tally.fights;
    tally.wins += hasWon;
    tally.kills += own["kills"].toInt();
    tally.alive = hasWon ? static_cast<int>(own["heroes"].size() - Duel::fallen(own["heroes"])) : 0;
  }
  return tally;
}

}  // namespace server::war
