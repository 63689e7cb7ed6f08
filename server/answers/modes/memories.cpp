// The memories of school. The player's record of them has `best` floors by heroine, and a `walk`:
//
//   heroine, floor, pos, revivals
//   map, open, enemies   the floor: kinds, revealed grids, and by grid who stands there
//   wounds, drops        of the whole walk
#include "base/tables/misc.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/modes/memories/maze_tables.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/MazeType.h"
#include "names/TeamType.h"
#include "names/mid.h"
#include "server/answers/modes/wounds.h"
#include "server/belongings.h"
#include "server/formation.h"
#include "server/growth.h"
#include "server/red_marks.h"
#include "server/veteran.h"

namespace server::memories {
namespace {

using namespace vyn;

constexpr int mode = CampaignType::MEMORIES_OF_SCHOOL;
constexpr int smallBoxGift = 90131001, bigBoxGift = 90131002, guardianGift = 90131003;
constexpr int rivalGround = 111001;

// From the bottom row up, and each begins at its first grid. m monsters, G the guardian, r a rival,
// b and B boxes.
constexpr std::string_view plans[finalMazeFloor] = {
    "..m..#b"
    ".##m..."
    ".b#.##."
    "###.r.B"
    "b.m.###"
    ".##...#"
    "...##.G",

    "...#..b"
    ".#.m.#."
    "m#.#..m"
    "b#.###."
    "##r..#b"
    "B..#m##"
    "####..G",

    ".m...#B"
    ".###r.."
    "..b#.##"
    "m###..m"
    "...##.#"
    "b#.m..#"
    "##b##G."};

std::string key(int number) { return std::to_string(number); }

DAILY_RESET("memories_left") { return 1; }

int kindOf(char sign) {
  static const std::map<char, int> kinds{
      {'#', mazeWall},  {'m', mazeMonster},         {'G', MazeType::GUARDIAN},
      {'r', mazeRival}, {'b', MazeType::SMALL_BOX}, {'B', MazeType::BIG_BOX}};
  return kinds.contains(sign) ? kinds.at(sign) : int{MazeType::EMPTY};
}

void enterFloor(Value& walk, int floor) {
  const std::vector<int> battles =
      nth(tables::mazePartnerCampaign->monsterBattleIDs(walk["heroine"].toInt()), floor);
  const int guardian = tables::mazeFloor->tableID(floor);
  Value map = Value::list(), enemies = Value::record();
  for (char sign : plans[floor - 1]) {
    const int kind = kindOf(sign);
    map.add(kind);
    const auto stand = [&](int battle, int monster) {
      enemies.set(key(map.size()), {{"battle_id", battle}, {"monster_id", monster}});
    };
    if (kind == mazeMonster && !battles.empty()) {
      const int battle = battles[enemies.size() % battles.size()];
      stand(battle, tables::mazePartnerCampaign->monsterDisplay(battle));
    } else if (kind == MazeType::GUARDIAN) {
      stand(tables::mazeCampaign->fightID(guardian), tables::mazeCampaign->tableID(guardian));
    } else if (kind == mazeRival) {
      stand(rivalGround, tables::mazeFloor->arenaPlayerModel(floor));
    }
  }
  walk.set("floor", floor).set("pos", 1).set("map", map).set("enemies", enemies);
  walk.set("open", Value::record());
}

void beginWalk(Value& player, int heroine, int floor = 1) {
  Value walk{{"heroine", heroine}, {"wounds", Value::record()}, {"drops", Value::record()}};
  enterFloor(walk, floor);
  player.edit("memories").set("walk", walk);
}

Value& walkOf(Value& player) {
  if (!player["memories"].has("walk")) throw Refusal{notPossible};
  return player.edit("memories").edit("walk");
}

int kindAt(const Value& walk, int grid) { return walk["map"][grid - 1].toInt(); }
void setKind(Value& walk, int grid, int kind) { walk.edit("map").edit(size_t(grid - 1)) = kind; }
bool isGuarded(const Value& walk) { return isInTable(walk["map"], Value(MazeType::GUARDIAN)); }

Value progressOf(const Value& player) {
  const Value& walk = player["memories"]["walk"];
  return {{"base_info",
           {{"hero_id", walk["heroine"].toInt()},
            {"now_floor", walk["floor"].toInt()},
            {"now_pos", walk["pos"].toInt()},
            {"reborn_times", walk["revivals"].toInt()},
            {"left_times", player["memories_left"]}}},
          {"drops_info", walk ? walk["drops"] : Value::record()}};
}

Value mazeOf(const Value& player) {
  const Value& walk = player["memories"]["walk"];
  Value maze = Value::record();
  maze.set("map_open", walk["open"])
      .set("maze_map", walk["map"])
      .set("enemy_grids_info", walk["enemies"]);
  return progressOf(player)
      .set("maze_info", maze)
      .set("heroes_status", walk["wounds"])
      .set("max_floor_info", player["memories"]["best"]);
}

// The reply to what has brought awards.
Value withDrops(Value& player, const Value& awards) {
  for (const Value& award : awards) {
    Value& dropped = walkOf(player).edit("drops").edit(award["table_id"].text());
    dropped = dropped.integer() + award["item_num"].integer();
  }
  return progressOf(player).set("awards", awards);
}

// The request's grid, which has to be beside the heroine and of one of these kinds.
int gridBeside(const Value& walk, const Value& request, std::initializer_list<int> kinds) {
  const FogGrid floor = mazeGrid();
  const int grid = request["grid_pos"].toInt();
  if (!floor.contains(grid) || !isInTable(kinds, kindAt(walk, grid)) ||
      !isNeighBour(floor.convertNumToPosition(grid),
                   floor.convertNumToPosition(walk["pos"].toInt()))) {
    throw Refusal{notPossible};
  }
  return grid;
}

// Takes the fight's energy, too.
Team sendTeam(Value& player, const Value& request, int grid) {
  const Value walk = walkOf(player);
  const Team team = checkFormation(player, request);
  refuseFallen(walk["wounds"], heroIDsOf(request["formation"]));
  const std::vector<int>& banned = tables::mazePartnerCampaign->banList(walk["heroine"].toInt());
  for (const Ref<Hero>& hero : team.heroes) {
    if (isInTable(banned, hero->getFirstTableID())) throw Refusal{notPossible};
  }
  pay(player, "energy", tables::mazeFloor->costOf(walk["floor"].toInt(), kindAt(walk, grid)));
  return team;
}

// Returns its awards.
Value clearGrid(Value& player, int grid) {
  const Value walk = walkOf(player);
  setKind(walkOf(player), grid, MazeType::EMPTY);
  walkOf(player).edit("open").set(key(grid), 1);
  const int kind = kindAt(walk, grid);
  if (kind != MazeType::GUARDIAN) {
    return grant(player,
                 {{mazeKeyOf(kind == mazeRival ? MazeType::BIG_BOX : MazeType::SMALL_BOX), 1}});
  }
  Value& best = player.edit("memories").edit("best").edit(walk["heroine"].text());
  best = std::max(best.toInt(), walk["floor"].toInt());
  return grantGift(player, guardianGift);
}

std::vector<Ref<Hero>> rivalsOf(const Value& walk) {
  const int floor = walk["floor"].toInt(), level = 25 + 10 * floor;
  const int leader = tables::mazeFloor->arenaPlayerModel(floor);
  std::vector<Ref<Hero>> rivals;
  for (int place = 0; place < 3; ++place) {
    rivals.push_back(generateHero(
        leader + place,
        {{"partner_id", place + 1}, {"level", level}, {"star", 3}, {"color", 1 + level / 8}}));
  }
  return rivals;
}

Battle fightRivals(const Team& team, const Value& walk, uint32_t seed) {
  BattleSetup setup;
  setup.rules = BattleRules::of(mode, BattleType::CreateReport);
  setup.seed = seed;
  for (const Ref<Hero>& hero : team.heroes) {
    FighterRecord& record = setup.teamA.emplace_back(recordOf(*hero));
    restoreWounds(record, walk["wounds"][key(hero->getHeroID())]);
  }
  if (team.pet) setup.teamA.push_back(recordOf(*team.pet));
  setup.waves.resize(1);
  for (const Ref<Hero>& rival : rivalsOf(walk)) setup.waves[0].push_back(recordOf(*rival));
  return simulateBattle(std::move(setup));
}

// -- The walk

ANSWER(mid::MEMORIES_OF_SCHOOL_GET_INFO) { return mazeOf(player); }

ANSWER(mid::MEMORIES_OF_SCHOOL_START_GAME) {
  const int heroine = request["hero_id"].toInt();
  if (!isInTable(openFunctions(player), memoriesFunction) || player["memories"].has("walk") ||
      !tables::mazePartnerCampaign->has(heroine)) {
    throw Refusal{notPossible};
  }
  if (player["memories_left"].toInt() <= 0) throw Refusal{notEnough};
  player.set("memories_left", player["memories_left"].toInt() - 1);
  beginWalk(player, heroine);
  return mazeOf(player);
}

ANSWER(mid::MEMORIES_OF_SCHOOL_SAVE_MAP) {
  Value& walk = walkOf(player);
  const auto passage = [&](int grid) { return mazePassage(kindAt(walk, grid)); };
  if (!mazeGrid().canReach(walk["pos"].toInt(), request["now_pos"].toInt(), passage)) {
    throw Refusal{notPossible};
  }
  walk.set("pos", request["now_pos"].toInt());
  for (int grid : request["open_grids"].integers()) {
    if (mazeGrid().contains(grid)) walk.edit("open").set(key(grid), 1);
  }
  return Value::record();
}

ANSWER(mid::MEMORIES_OF_SCHOOL_OPEN_BOX) {
  const int grid = gridBeside(walkOf(player), request, {MazeType::SMALL_BOX, MazeType::BIG_BOX});
  const int kind = kindAt(walkOf(player), grid);
  const bool isBig = kind == MazeType::BIG_BOX;
  takeItem(player, mazeKeyOf(kind), 1);
  setKind(walkOf(player), grid, isBig ? MazeType::BIG_BOX_OPEN : MazeType::SMALL_BOX_OPEN);
  return withDrops(player, grantGift(player, isBig ? bigBoxGift : smallBoxGift));
}

ANSWER(mid::MEMORIES_OF_SCHOOL_ENTER_NEXT_FLOOR) {
  Value& walk = walkOf(player);
  if (isGuarded(walk) || walk["floor"].toInt() >= finalMazeFloor) throw Refusal{notPossible};
  enterFloor(walk, walk["floor"].toInt() + 1);
  return mazeOf(player);
}

ANSWER(mid::MEMORIES_OF_SCHOOL_GET_FINAL_AWARD) {
  const Value walk = walkOf(player);
  if (isGuarded(walk) || walk["floor"].toInt() < finalMazeFloor) throw Refusal{notPossible};
  std::vector<Gift> gifts;
  for (int item : tables::mazePartnerCampaign->awards(walk["heroine"].toInt()))
    gifts.push_back({item, 1});
  player.edit("memories").remove("walk");
  const Value awards = grant(player, gifts);
  return progressOf(player).set("awards", awards);
}

ANSWER(mid::MEMORIES_OF_SCHOOL_ABANDON_GAME) {
  player.edit("memories").remove("walk");
  return progressOf(player);
}

ANSWER(mid::MEMORIES_OF_SCHOOL_REBORN_HERO) {
  const int hero = request["partner_id"].toInt(), revivals = walkOf(player)["revivals"].toInt();
  if (!hasFallen(walkOf(player)["wounds"], hero)) throw Refusal{notPossible};
  pay(player, "crystal", mazeRevivalCost(revivals));
  walkOf(player).set("revivals", revivals + 1).edit("wounds").remove(key(hero));
  return Value::record();
}

// -- Fights

ANSWER(mid::MEMORIES_OF_SCHOOL_GET_MONSTER_INFO) {
  return {{"enemy_grids_info", walkOf(player)["enemies"]}};
}

ANSWER(mid::MEMORIES_OF_SCHOOL_GET_ENEMY_INFO) {
  const Value& walk = walkOf(player);
  const int grid = gridBeside(walk, request, {mazeMonster, MazeType::GUARDIAN, mazeRival});
  Value enemy = walk["enemies"][key(grid)];
  if (kindAt(walk, grid) == mazeRival) {
    for (const Ref<Hero>& rival : rivalsOf(walk)) enemy.edit("heros").add(rival->toParams());
  }
  return {{"enemy_info", enemy}};
}

ANSWER(mid::MEMORIES_OF_SCHOOL_START_FIGHT) {
  const int grid = gridBeside(walkOf(player), request, {mazeMonster, MazeType::GUARDIAN});
  sendTeam(player, request, grid);
  beginFight(world, {mode, grid, request});
  return Value::record();
}

ANSWER(mid::MEMORIES_OF_SCHOOL_FIGHT_MONSTER) {
  const int grid = gridBeside(walkOf(player), request, {mazeMonster, MazeType::GUARDIAN});
  const BegunFight fight = endFight(player, mode, grid);
  Value statuses = Value::list();
  for (const auto& [id, status] : request["heroes_status"].fields()) statuses.add(status);
  takeWounds(walkOf(player).edit("wounds"), statuses, heroIDsOf(fight.team["formation"]));
  const bool isWon = request["is_win"].toInt() == 1;
  settleFight(player, fight, isWon);
  if (isWon) return withDrops(player, clearGrid(player, grid));

  // The monsters stay as they were left. A wave that has fallen doesn't come back, even if the
  // heroes haven't walked on yet, and the next one has no wounds. The last wave comes back whole if
  // it fell together with the heroes.
  Value wounds = Value::record();
  for (auto [id, status] : request["enemies_status"].fields())
    wounds.set(id, status.set("health", 1));
  const bool isAlive = std::ranges::any_of(
      wounds.fields(), [](const Value::Field& field) { return field.second["hp"].number() > 0; });
  Value& enemy = walkOf(player).edit("enemies").edit(key(grid));
  int next = std::max(enemy["round"].toInt(), 1);
  if (!isAlive && !tables::battle->monsters(enemy["battle_id"].toInt(), next + 1).empty()) ++next;
  enemy.set("round", std::max(request["round"].toInt(), next));
  enemy.set("enemy_status", isAlive ? wounds : Value());
  return progressOf(player);
}

ANSWER(mid::MEMORIES_OF_SCHOOL_FIGHT_PLAYER) {
  const int grid = gridBeside(walkOf(player), request, {mazeRival});
  const Team team = sendTeam(player, request, grid);
  const Battle battle = fightRivals(team, walkOf(player), static_cast<uint32_t>(world.now()));
  Value statuses = Value::list();
  for (const Fighter* fighter : battle.team(TeamType::A)) {
    if (!fighter->isHero()) continue;
    statuses.add({{"hero_id", fighter->record().heroID},
                  {"hp", fighter->getHp()},
                  {"mp", fighter->getEnergy()},
                  {"is_reborn", fighter->hasReborned() ? 1 : 0}});
  }
  updateWounds(walkOf(player).edit("wounds"), statuses);
  const int star = getBattleStar(battle);
  settleFight(player, {mode, grid, star, request["formation"], request["pet_id"]});
  return withDrops(player, star > 0 ? clearGrid(player, grid) : Value())
      .set("battle_info", {{"star", star},
                           {"battle_id", rivalGround},
                           {"report", writeReport(battle)},
                           {"health_status", {{"team_A", statuses}}}});
}

// The last guardian has fallen, and the award waits.
const Registered<RedMarks> awardWaiting{{memoriesFunction, [](const Value& player) {
                                           const Value& walk = player["memories"]["walk"];
                                           return walk["floor"].toInt() == finalMazeFloor &&
                                                          !isGuarded(walk)
                                                      ? std::vector{1}
                                                      : std::vector<int>();
                                         }}};

// The first heroine's walk has come to this floor and this grid.
PREPARATION(remembering) {
  beginWalk(player, nth(tables::misc->memoriesOfSchoolMazeGirls, 1), words[0].toInt());
  walkOf(player).set("pos", words[1].toInt());
}

}  // namespace
}  // namespace server::memories
