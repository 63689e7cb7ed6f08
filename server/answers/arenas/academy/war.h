#pragma once

#include "game/arenas/academy/academy_rules.h"
#include "server/world.h"

// The war over one map of the academy arena: five players, their recruits, teams and commands, and
// how a round is played out. The player and the made-up rivals use the same functions, which
// refuse what the rules forbid.
namespace server::academy {
using vyn::AcademyCommand;

constexpr int ordersClosed = 74'701, noRoom = 74'702, teamIsBusy = 74'703, tooManyTeams = 74'704,
              noBattle = 74'705, signUpClosed = 74'706;

struct Team {
  int id = 0, land = 0;
  std::vector<int> heroes;  // table ids
};

struct Recruit {
  double life = 1;      // as a share of totalHp
  int64_t totalHp = 0;  // 0 until it has fought
};

// One player's place on the map.
struct Seat {
  Value person;  // as others see this player
  int base = 0, actionPoints = 0, summonPoints = 0, lastTeamID = 0;
  std::map<int, Recruit> recruits = {};
  std::vector<Team> teams = {};
  std::vector<AcademyCommand> commands = {};
  std::set<int> visited = {};

  int64_t id() const { return person["player_id"].integer(); }
  Team* team(int teamID);
  std::vector<int> teamsOn(int land) const;
  bool hasCommand(int teamID) const;
  int agilityTaken() const;
};

// An attack on somebody's land, with its fights as a record's detail lists them, and their reports.
struct Clash {
  const Seat *attacker, *defender;
  int land;
  bool isTaken = false;
  Value fights = Value::list(), reports = Value::list();
};

class War {
 public:
  // The player sits first, on this base. `player` has to outlive the war.
  static War begin(const Value& player, int base, int season);
  War(const Value& player, const Value& saved);
  Value saved() const;

  Seat& own() { return seats.at(0); }
  // Owners are named by their bases. Lands that are cut off from them produce nothing.
  vyn::AcademyLands lands() const;
  int agilityOf(const Seat& seat) const;
  int placeOf(const Seat& seat) const;  // in the standings, from 1
  engine::Ref<vyn::Hero> hero(const Seat& seat, int tableID) const;

  bool mayRecruit(const Seat& seat, int tableID) const;
  void recruit(Seat& seat, int tableID) const;
  // Changes teams at the base. The id 0 makes a new one, and a team without heroes is dissolved.
  static void saveTeams(Seat& seat, const std::vector<Team>& changed);
  // The code of the refusal that the command would meet; 0 for none.
  int objection(const Seat& seat, const AcademyCommand& command) const;
  // Replaces the earlier command between the same two lands, and gives back its price.
  void order(Seat& seat, const AcademyCommand& command) const;
  void occupy(Seat& seat, int land);

  // Moves, then attacks, then income and healing.
  std::vector<Clash> playRound();

  std::vector<Seat> seats;
  std::map<int, int> owners;  // by land: its owner's base, or 0
  int round = 1;

 private:
  explicit War(const Value& player) : player_(&player) {}
  void moveTeams(Seat& seat);
  void attack(Seat& seat, std::vector<Clash>& clashes);
  // Returns the attackers who are left when they have taken the land, else none.
  std::vector<int> storm(Seat& attacker, std::vector<int> teams, Seat& defender, Clash& clash);
  bool fight(Seat& attacker, const Team& a, Seat& defender, const Team& b, Clash& clash);
  void endRound(Seat& seat, const vyn::AcademyLands& map);

  const Value* player_;
};

// What a made-up player does with a round: recruits, fills teams and sends them out.
void planRound(War& war, Seat& seat);

}  // namespace server::academy
