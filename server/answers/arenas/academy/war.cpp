#include "server/answers/arenas/academy/war.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/format.h"
#include "base/text/text.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "server/belongings.h"
#include "server/fights.h"
#include "server/people.h"

namespace server::academy {
using engine::Ref, vyn::AttributeType, vyn::Hero;

namespace {

constexpr int firstRivalNumber = 5000, firstActionPoints = 10;
constexpr double healing = 0.25, lifeAfterDefeat = 0.25;

// The buffs of ACADEMY_ARENA_BUFF, by how many buff lands they need.
constexpr int moreLife = 1, moreAttack = 2, moreDefence = 3, fasterHealing = 4;

const vyn::AcademyArenaMapTable& landTable() { return *vyn::tables::academyArenaMap; }

bool isSamePair(const AcademyCommand& one, const AcademyCommand& other) {
  return one.from == other.from && one.to == other.to;
}

void addBuffs(vyn::FighterRecord& fighter, int buffLands) {
  const auto raise = [&](int needed, int attribute, double factor) {
    if (buffLands >= needed) fighter.attributes[attribute] *= factor;
  };
  raise(moreLife, AttributeType::HP, 1.1);
  for (int attack : {AttributeType::AD, AttributeType::AP}) raise(moreAttack, attack, 1.1);
  for (int defence : {AttributeType::HUJIA, AttributeType::MOKANG}) {
    raise(moreDefence, defence, 1.2);
  }
}

bool isStanding(const Seat& seat, const Team& team) {
  return std::ranges::any_of(team.heroes, [&](int id) { return seat.recruits.at(id).life > 0; });
}

void sendHome(Seat& seat, Team& team) {
  team.land = seat.base;
  for (int id : team.heroes) seat.recruits.at(id).life = lifeAfterDefeat;
}

Value savedSeat(const Seat& seat) {
  Value saved{{"person", seat.person},
              {"base", seat.base},
              {"action", seat.actionPoints},
              {"summon", seat.summonPoints},
              {"last_team", seat.lastTeamID},
              {"commands", AcademyCommand::toList(seat.commands)},
              {"visited", std::vector(seat.visited.begin(), seat.visited.end())}};
  for (const auto& [id, recruit] : seat.recruits) {
    saved.edit("recruits").add(Value::list({id, recruit.life, recruit.totalHp}));
  }
  for (const Team& team : seat.teams) {
    saved.edit("teams").add(Value::list({team.id, team.land, team.heroes}));
  }
  return saved;
}

Seat loadedSeat(const Value& saved) {
  Seat seat{saved["person"], saved["base"].toInt(), saved["action"].toInt(),
            saved["summon"].toInt(), saved["last_team"].toInt()};
  seat.commands = AcademyCommand::listFrom(saved["commands"]);
  for (int land : saved["visited"].integers()) seat.visited.insert(land);
  for (const Value& row : saved["recruits"]) {
    seat.recruits[row[0].toInt()] = {row[1].number(), row[2].integer()};
  }
  for (const Value& row : saved["teams"]) {
    seat.teams.push_back({row[0].toInt(), row[1].toInt(), row[2].integers()});
  }
  return seat;
}

constexpr int madeUpRivals = 1000, rivalsOfASeason = 4;

// A season's rivals have consecutive numbers, and each comes from a server of its own.
Value madeUpRival(int person) {
  const int seat = 1 + (person - 1) % rivalsOfASeason;
  return movedToServer(otherPlayer(person, 70 + seat * 7), 3 + seat);
}
const vyn::Registered<ArenaPlayers> cardsOfAcademy{{firstRivalNumber, madeUpRivals, madeUpRival}};

Value rivalPerson(int season, int number) {
  return madeUpRival(firstRivalNumber + (season * rivalsOfASeason + number) % madeUpRivals);
}

}  // namespace

Team* Seat::team(int teamID) {
  const auto found = std::ranges::find(teams, teamID, &Team::id);
  return found == teams.end() ? nullptr : &*found;
}

std::vector<int> Seat::teamsOn(int land) const {
  std::vector<int> ids;
  for (const Team& one : teams) {
    if (one.land == land) ids.push_back(one.id);
  }
  return ids;
}

bool Seat::hasCommand(int teamID) const {
  return std::ranges::any_of(commands,
                             [=](const auto& one) { return isInTable(one.teams, teamID); });
}

int Seat::agilityTaken() const {
  int taken = 0;
  for (const auto& [hero, recruit] : recruits) taken += vyn::tables::academyArenaHero->sxCost(hero);
  return taken;
}

// -- The map

War War::begin(const Value& player, int base, int season) {
  War war(player);
  war.seats.push_back({asOthersSee(player), base});
  for (int land : landTable().ids()) {
    war.owners[land] = 0;
    if (landTable().manor(land) == 0 || land == base) continue;
    war.seats.push_back({rivalPerson(season, static_cast<int>(war.seats.size())), land});
  }
  for (Seat& seat : war.seats) {
    seat.actionPoints = firstActionPoints;
    seat.summonPoints = vyn::tables::misc->academySpUpper;
    war.occupy(seat, seat.base);
  }
  return war;
}

War::War(const Value& player, const Value& saved)
    : round(saved["round"].toInt()), player_(&player) {
  for (const Value& seat : saved["seats"]) seats.push_back(loadedSeat(seat));
  for (int land : landTable().ids()) owners[land] = saved["owners"][std::to_string(land)].toInt();
  own().person = asOthersSee(player);
}

Value War::saved() const {
  Value saved{{"round", round}};
  for (const Seat& seat : seats) saved.edit("seats").add(savedSeat(seat));
  for (const auto& [land, owner] : owners) saved.edit("owners").set(std::to_string(land), owner);
  return saved;
}

vyn::AcademyLands War::lands() const {
  vyn::AcademyLands map;
  for (const auto& [id, owner] : owners)
    map[id] = {.owner = owner, .kind = landTable().resource(id)};
  for (const Seat& seat : seats) {
    vyn::markLinkedLands(map, seat.base, seat.base);
    for (const Team& team : seat.teams) ++map[team.land].teams;
  }
  for (auto& [id, land] : map) land.produces = land.kind > 0 && (land.owner == 0 || land.hasV);
  return map;
}

void War::occupy(Seat& seat, int land) {
  owners[land] = seat.base;
  seat.visited.insert(land);
}

int War::agilityOf(const Seat& seat) const { return vyn::yieldOfLands(lands(), seat.base).agility; }

int War::placeOf(const Seat& seat) const {
  const vyn::AcademyLands map = lands();
  const auto isAhead = [&](const Seat& other) {
    return vyn::standingOf(map, other.base) > vyn::standingOf(map, seat.base);
  };
  return 1 + static_cast<int>(std::ranges::count_if(seats, isAhead));
}

// -- Recruits and teams

Ref<Hero> War::hero(const Seat& seat, int tableID) const {
  if (&seat != &seats[0]) {
    const auto stars = 3 + (seat.base + tableID) % 3;
    return vyn::academyHero(tableID, Hero::uncollected(tableID, {{"star", stars}}));
  }
  for (const Value& record : (*player_)["heros"]) {
    const int id = record["table_id"].toInt();
    if (id == tableID || id == vyn::tables::hero->afterAwaken(tableID)) {
      return vyn::academyHero(tableID, Hero::from(record));
    }
  }
  return vyn::academyHero(tableID, {});
}

bool War::mayRecruit(const Seat& seat, int tableID) const {
  const vyn::AcademyArenaHeroTable& pool = *vyn::tables::academyArenaHero;
  return pool.has(tableID) && !seat.recruits.contains(tableID) &&
         pool.commonCost(tableID) <= seat.summonPoints &&
         (pool.sxCost(tableID) == 0 ||
          pool.sxCost(tableID) <= agilityOf(seat) - seat.agilityTaken());
}

void War::recruit(Seat& seat, int tableID) const {
  if (!mayRecruit(seat, tableID)) throw Refusal{notPossible};
  seat.summonPoints -= vyn::tables::academyArenaHero->commonCost(tableID);
  seat.recruits[tableID] = {};
}

void War::saveTeams(Seat& seat, const std::vector<Team>& changed) {
  for (const Team& told : changed) {
    if (told.id == 0) {
      seat.teams.push_back({++seat.lastTeamID, seat.base, told.heroes});
      continue;
    }
    Team* team = seat.team(told.id);
    if (!team) throw Refusal{notPossible};
    if (std::ranges::is_permutation(team->heroes, told.heroes)) continue;
    if (team->land != seat.base || seat.hasCommand(team->id)) throw Refusal{teamIsBusy};
    team->heroes = told.heroes;
  }
  std::erase_if(seat.teams, [](const Team& team) { return team.heroes.empty(); });
  // Beaten teams return to the base, so it has to have room for all of them.
  if (std::ssize(seat.teams) > landTable().ceiling(seat.base)) throw Refusal{tooManyTeams};
  std::set<int> placed;
  for (const Team& team : seat.teams) {
    if (std::ssize(team.heroes) > vyn::MAX_TEAM_MEMBER_NUM) throw Refusal{notPossible};
    for (int id : team.heroes) {
      if (!seat.recruits.contains(id) || !placed.insert(id).second) throw Refusal{notPossible};
    }
  }
}

// -- Commands

int War::objection(const Seat& seat, const AcademyCommand& command) const {
  if (command.teams.empty()) return 0;
  const bool isMove = vyn::lookUp(owners, command.to) == seat.base;
  const auto& reach = isMove ? landTable().move(command.from) : landTable().adj(command.from);
  if (!isInTable(reach, command.to) || landTable().manor(command.to) > 0) return notPossible;

  std::vector<int> free = seat.teamsOn(command.from);
  size_t arriving = seat.teamsOn(command.to).size() + command.teams.size();
  int points = seat.actionPoints;
  for (const AcademyCommand& other : seat.commands) {
    if (isSamePair(other, command)) {
      points += other.price();
      continue;
    }
    for (int team : other.teams) std::erase(free, team);
    if (other.to == command.to) arriving += other.teams.size();
  }
  for (int team : command.teams) {
    if (std::erase(free, team) == 0) return teamIsBusy;
  }
  if (arriving > static_cast<size_t>(landTable().ceiling(command.to))) return noRoom;
  return command.price() > points ? notEnough : 0;
}

void War::order(Seat& seat, const AcademyCommand& command) const {
  if (const int code = objection(seat, command)) throw Refusal{code};
  const auto before = std::ranges::find_if(
      seat.commands, [&](const AcademyCommand& other) { return isSamePair(other, command); });
  if (before != seat.commands.end()) {
    seat.actionPoints += before->price();
    seat.commands.erase(before);
  }
  seat.actionPoints -= command.price();
  if (!command.teams.empty()) seat.commands.push_back(command);
}

// -- A round

std::vector<Clash> War::playRound() {
  for (Seat& seat : seats) moveTeams(seat);
  std::vector<Clash> clashes;
  // Another player strikes first in each round.
  for (size_t turn = 0; turn < seats.size(); ++turn) {
    attack(seats[(turn + static_cast<size_t>(round)) % seats.size()], clashes);
  }
  const vyn::AcademyLands map = lands();
  for (Seat& seat : seats) endRound(seat, map);
  ++round;
  return clashes;
}

void War::moveTeams(Seat& seat) {
  const auto isMove = [&](const AcademyCommand& command) {
    return owners[command.to] == seat.base;
  };
  for (const AcademyCommand& command : seat.commands) {
    if (!isMove(command)) continue;
    for (int team : command.teams) seat.team(team)->land = command.to;
  }
  std::erase_if(seat.commands, isMove);
}

void War::attack(Seat& seat, std::vector<Clash>& clashes) {
  // All who aim at one land storm it together, but for those who were driven home meanwhile.
  std::map<int, std::vector<int>> byTarget;
  for (const AcademyCommand& command : std::exchange(seat.commands, {})) {
    for (int team : command.teams) {
      if (seat.team(team)->land == command.from) byTarget[command.to].push_back(team);
    }
  }
  for (auto& [land, teams] : byTarget) {
    if (const auto holder = std::ranges::find(seats, owners[land], &Seat::base);
        holder != seats.end()) {
      clashes.push_back({&seat, &*holder, land});
      teams = storm(seat, teams, *holder, clashes.back());
    }
    for (int team : teams) seat.team(team)->land = land;
    if (!teams.empty()) occupy(seat, land);
  }
}

std::vector<int> War::storm(Seat& attacker, std::vector<int> teams, Seat& defender, Clash& clash) {
  std::vector<int> garrison = defender.teamsOn(clash.land);
  const auto settle = [](Seat& seat, std::vector<int>& line, bool hasWon) {
    Team& first = *seat.team(line.front());
    if (hasWon && isStanding(seat, first)) return;
    sendHome(seat, first);
    line.erase(line.begin());
  };
  while (!teams.empty() && !garrison.empty()) {
    const bool hasWon = fight(attacker, *attacker.team(teams.front()), defender,
                              *defender.team(garrison.front()), clash);
    settle(attacker, teams, hasWon);
    settle(defender, garrison, !hasWon);
  }
  clash.isTaken = !teams.empty();
  return teams;
}

// Heroes who have fallen in an earlier fight sit it out, and the others bring their wounds.
bool War::fight(Seat& attacker, const Team& a, Seat& defender, const Team& b, Clash& clash) {
  vyn::BattleSetup setup;
  setup.rules = vyn::BattleRules::of(vyn::CampaignType::ARENA, vyn::BattleType::CreateReport);
  // Recruits have no gear, and half of their fights last until the time is up.
  setup.rules.stars = vyn::StarRule::TimeoutCounted;
  setup.seed = newSeed();
  const vyn::AcademyLands map = lands();
  const auto lineUp = [&](Seat& seat, const Team& team, std::vector<vyn::FighterRecord>& side) {
    std::vector<std::string> partners;
    for (int id : team.heroes) {
      Recruit& recruit = seat.recruits.at(id);
      if (recruit.life <= 0) continue;
      const Ref<Hero> fighting = hero(seat, id);
      fighting->setHeroID(id);
      vyn::FighterRecord& record = side.emplace_back(vyn::recordOf(*fighting));
      addBuffs(record, vyn::countBuffLands(map, seat.base));
      const double full = record.getHpLimit(setup.rules.isArena);
      recruit.totalHp = std::llround(full);
      if (recruit.life < 1) record.hp = std::ceil(recruit.life * full);
      partners.push_back(vyn::format("%d:%d:%d:%d", id, fighting->getStar(), fighting->getColor(),
                                     fighting->isAwakeTwice() ? 3 : 0));
    }
    return vyn::joinText(partners, ",");
  };
  Value told{{"A_partners_str", lineUp(attacker, a, setup.teamA)},
             {"B_partners_str", lineUp(defender, b, setup.waves.emplace_back())}};

  const vyn::Battle battle = vyn::simulateBattle(std::move(setup));
  for (const auto& [side, seat] :
       {std::pair{vyn::TeamType::A, &attacker}, {vyn::TeamType::B, &defender}}) {
    for (const vyn::Fighter* fighter : battle.team(side)) {
      if (!fighter->isHero()) continue;
      Recruit& recruit = seat->recruits.at(static_cast<int>(fighter->record().heroID));
      recruit.life = std::clamp(fighter->getHp() / static_cast<double>(recruit.totalHp), 0.0, 1.0);
    }
  }
  const bool hasWon = vyn::getBattleStar(battle) > 0;
  clash.fights.add(told.set("is_win", hasWon ? 1 : 0));
  // Nobody can ask for the fights that the others have among themselves.
  if (&attacker == &own() || &defender == &own()) {
    clash.reports.add(toJson(vyn::writeReport(battle)));
  }
  return hasWon;
}

void War::endRound(Seat& seat, const vyn::AcademyLands& map) {
  const vyn::AcademyYield income = vyn::yieldOfLands(map, seat.base);
  seat.actionPoints =
      std::min(seat.actionPoints + income.action, vyn::tables::misc->academyApUpper);
  seat.summonPoints =
      std::min(seat.summonPoints + income.summon, vyn::tables::misc->academySpUpper);

  std::set<int> cutOff;
  for (const Team& team : seat.teams) {
    if (!map.at(team.land).hasV) cutOff.insert(team.heroes.begin(), team.heroes.end());
  }
  const double healed = healing * (vyn::countBuffLands(map, seat.base) >= fasterHealing ? 2 : 1);
  for (auto& [id, recruit] : seat.recruits) {
    if (!cutOff.contains(id)) recruit.life = std::min(recruit.life + healed, 1.0);
  }
}

}  // namespace server::academy
