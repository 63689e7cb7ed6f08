#include "server/answers/arenas/arena_division.h"

#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "game/arenas/arena/arena.h"
#include "game/arenas/arena/arena_mode.h"
#include "game/battle/rules/report.h"
#include "names/ArenaModeType.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/HeroFromType.h"
#include "names/NoticeType.h"
#include "names/SelectSpType.h"
#include "names/SystemBroadcast.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::ArenaModeType;

constexpr int opponentMoved = 31'001, sealChanged = 31'005;

// 0 when any house may fight.
int houseOfSubMode(int subMode) {
  using vyn::HeroFromType, vyn::SelectSpType;
  return subMode == SelectSpType::WEI   ? HeroFromType::WEI
         : subMode == SelectSpType::SHU ? HeroFromType::SHU
         : subMode == SelectSpType::WU  ? HeroFromType::WU
                                        : 0;
}

bool isArenaOpen(const Value& player) {
  return isInTable(openFunctions(player), vyn::FunctionID::ID_ARENA);
}

}  // namespace

ModeTurn ModeTurn::at(const Value& player, int64_t time) {
  using vyn::SelectSpType;
  constexpr int days = 3;
  constexpr int modes[] = {ArenaModeType::SINGLE, ArenaModeType::LEAD,    ArenaModeType::TRIPLE,
                           ArenaModeType::BAN,    ArenaModeType::PHANTOM, ArenaModeType::CAMP};
  constexpr int houses[] = {0, SelectSpType::WEI, SelectSpType::SHU, SelectSpType::WU};
  const int64_t firstDay = dayOf(time) / days * days;
  ModeTurn turn{.number = firstDay / days + player["arena_mode_shift"].integer(),
                .start = startOfDay(firstDay),
                .end = startOfDay(firstDay + days)};
  turn.mode = modes[turn.number % std::ssize(modes)];
  if (turn.mode == ArenaModeType::CAMP) {
    turn.subMode = houses[turn.number / std::ssize(modes) % std::ssize(houses)];
  }
  return turn;
}

ArenaDivision::ArenaDivision(World& world, const Ladder& ladder, const ModeTurn& turn)
    : world_(world),
      player_(world.player),
      ladder_(ladder),
      mode_(turn.mode),
      subMode_(turn.subMode) {}

ArenaDivision ArenaDivision::ordinary(World& world) {
  if (!isArenaOpen(world.player)) throw Refusal{notPossible};
  return {world, arenaLadder, {}};
}

bool ArenaDivision::mayEnterMode(const Value& player) {
  return isArenaOpen(player) && arenaLadder.rank(player) <= vyn::tables::misc->arenaModeRank &&
         player["arena"]["fight_times"].toInt() >= vyn::tables::misc->arenaModeTimes;
}

ArenaDivision ArenaDivision::inMode(World& world) {
  Value& player = world.player;
  if (!mayEnterMode(player)) throw Refusal{notPossible};
  const ModeTurn turn = ModeTurn::at(player, world.now());
  if (player["arena_mode"]["turn"].integer() != turn.number) {
    player.set("arena_mode", arenaModeLadder.beginning().set("turn", turn.number));
  }
  return {world, arenaModeLadder, turn};
}

// -- Tickets and opponents

bool ArenaDivision::isCoolingDown() const {
  vyn::ArenaSide told;
  told.applyStanding(tickets());
  return told.cooldownLeft(world_.now()) > 0;
}

Value ArenaDivision::tickets() const {
  return {{"left_time", ticketsLeft()},
          {"buy_num", player_[daily("_bought")]},
          {"last_match_time", kept()["last_match_time"].integer()}};
}

Value ArenaDivision::opponents() {
  Value list = Value::list();
  for (int number : ladder_.offered(player_)) list.add(rival(number));
  return list;
}

Value ArenaDivision::standing() {
  const Value enemies = opponents();
  return tickets()
      .set("enemies", enemies)
      .set("rank", ladder_.rank(player_))
      .set("pet_id", kept()["pet_id"].integer());
}

Value ArenaDivision::newOpponents() {
  ladder_.drawAgain(player_);
  return {{"enemies", opponents()}};
}

Value ArenaDivision::buyTickets() {
  const int bought = tickets()["buy_num"].toInt();
  if (ticketsLeft() > 0 || bought >= vyn::tables::vip->numArena(player_["vip"].integer())) {
    throw Refusal{notPossible};
  }
  const int price = vyn::tables::refreshCost->buyArenaCost(bought + 1);
  pay(player_, "crystal", price);
  boughtTickets().add(player_, vyn::ArenaSide::fullTickets, price);
  player_.set(daily("_bought"), bought + 1);
  return tickets();
}

Value ArenaDivision::skipCooldown() {
  const bool mayReset = vyn::tables::vip->arenaReset(player_["vip"].integer()) ||
                        player_["privilege_month_card_end"].integer() > 0;
  if (!mayReset || !isCoolingDown()) throw Refusal{notPossible};
  pay(player_, "crystal", vyn::tables::misc->arenaRefreshCost);
  player_.edit(ladder_.key).set("last_match_time", 0);
  return tickets();
}

// -- Teams

bool ArenaDivision::mayJoin(const Unit& unit, const std::vector<Ref<Unit>>& team) const {
  if (mode_ == 0) return true;
  const vyn::ArenaModeTable& rules = *vyn::tables::arenaMode;
  if (unit.isPet()) return rules.isPet(mode_) > 0;
  if (std::ssize(team) >= rules.heroNum(mode_)) return false;
  if (isInTable(rules.banList(mode_), unit.getFirstTableID())) return false;
  if (mode_ != ArenaModeType::CAMP) return true;
  if (const int house = houseOfSubMode(subMode_)) return unit.getFromType() == house;
  return team.empty() || unit.getFromType() == team.front()->getFromType();
}

// Takes pet_id and leader_id of the request.
ArenaDivision::Lineup ArenaDivision::ownLineup(const Value& heroIDs, const Value& request) const {
  Lineup lineup;
  for (const Ref<Unit>& unit : loadTeam(player_, heroIDs, request["pet_id"])) {
    if (!mayJoin(*unit, lineup.units)) throw Refusal{notPossible};
    lineup.units.push_back(unit);
    const Ref<Hero> hero = unit.as<Hero>();
    if (hero && hero->getHeroID() == request["leader_id"].integer()) {
      lineup.leader = hero->getHeroID();
    }
  }
  if (lineup.units.empty() || (vyn::tables::arenaMode->isLead(mode_) > 0) != (lineup.leader != 0)) {
    throw Refusal{notPossible};
  }
  return lineup;
}

// In a mode, the first of the rival's heroes whom the rules allow.
ArenaDivision::Lineup ArenaDivision::rivalLineup(int number) const {
  if (mode_ == 0) return {ladder_.team(number)};
  Lineup lineup;
  for (int which = 0; which < 3; ++which) {
    for (const Ref<Unit>& unit : ladder_.team(number, which)) {
      if (!unit->isPet() && mayJoin(*unit, lineup.units)) lineup.units.push_back(unit);
    }
  }
  if (vyn::tables::arenaMode->isLead(mode_) > 0) {
    const auto rearmost = std::ranges::max_element(
        lineup.units, {}, [](const Ref<Unit>& unit) { return unit->getDistance(); });
    lineup.leader = rearmost->as<Hero>()->getHeroID();
  }
  const Ref<Unit> last = ladder_.team(number).back();
  if (last->isPet() && mayJoin(*last, lineup.units)) lineup.units.push_back(last);
  return lineup;
}

// The hero whom this rival's attackers may not bring, or 0.
int ArenaDivision::sealOf(int number) const {
  return kept()["is_ban_open"] ? ladder_.team(number, 1).front()->getTableID() : 0;
}

Value ArenaDivision::rival(int number) const {
  const Lineup lineup = rivalLineup(number);
  Value record = ladder_.rivalRecord(player_, number, lineup.units);
  if (lineup.leader) record.edit("heros").edit(std::to_string(lineup.leader)).set("is_leader", 1);
  if (mode_ == ArenaModeType::PHANTOM) {  // the reflections are as strong
    const Ref<Hero> hero = lineup.units.front().as<Hero>();
    const int64_t force = hero->getZhandouli() * vyn::MAX_TEAM_MEMBER_NUM;
    record.edit("heros").edit(std::to_string(hero->getHeroID())).set("force", force);
  }
  return record.set("ban_hero_id", sealOf(number));
}

void ArenaDivision::keepDefense(const std::vector<int>& heroIDs, const Value& request) {
  player_.edit(ladder_.key)
      .set("defense", heroIDs)
      .set("pet_id", request["pet_id"].integer())
      .set("leader_id", request["leader_id"].integer());
}

void ArenaDivision::saveDefense(const Value& request) {
  ownLineup(request["heroIDs"], request);
  keepDefense(request["heroIDs"].integers(), request);
  player_.edit(ladder_.key).set("set_formation_time", world_.now());
}

// -- Challenges

void ArenaDivision::requireChallenge() const {
  const int64_t second = world_.now() - startOfDay(dayOf(world_.now()));
  const bool isCounting =
      vyn::tables::misc->arenaTime1 < second && second < vyn::tables::misc->arenaTime2;
  if (isCounting || ticketsLeft() <= 0 || isCoolingDown()) throw Refusal{notPossible};
}

bool ArenaDivision::mayAvenge(int number) const {
  const auto isLostDefense = [number](const Value& record) {
    return record["kept"]["rival"].toInt() == number && !record.has("mode") &&
           record["is_attack"].toInt() == 0 && record["win"].toInt() == 0;
  };
  return mode_ == 0 && ladder_.rankOf(player_, number) < ladder_.rank(player_) &&
         std::ranges::any_of(arenaFightRecords.all(player_), isLostDefense);
}

int ArenaDivision::challenged(const Value& id, bool isAvenge) {
  requireChallenge();
  const int number = ladder_.numberOf(id);
  const bool isOffered = isInTable(ladder_.offered(player_), number);
  if (isAvenge ? !mayAvenge(number) : !isOffered) throw Refusal{opponentMoved};
  return number;
}

ArenaDivision::Lineup ArenaDivision::attackers(const Value& request, int number) const {
  const Lineup lineup = ownLineup(request["formation"], request);
  const int sealed = sealOf(number);
  for (const Ref<Unit>& unit : lineup.units) {
    if (unit->getFirstTableID() == sealed) throw Refusal{sealChanged};
  }
  return lineup;
}

// A side whose leader falls has lost.
Value ArenaDivision::play(const Lineup& attackers, const Lineup& defenders) const {
  vyn::BattleSetup setup;
  setup.rules = vyn::BattleRules::of(vyn::CampaignType::ARENA, vyn::BattleType::CreateReport);
  if (attackers.leader) {
    setup.rules.end = vyn::EndRule::MainRoles;
    setup.rules.stars = vyn::StarRule::MainRole;
  }
  setup.seed = newSeed();
  setup.waves.resize(1);
  const auto enter = [this](const Lineup& side, auto& heroes, auto& pets) {
    for (const Ref<Unit>& unit : side.units) {
      vyn::FighterRecord fighter = vyn::recordOf(*unit);
      fighter.isMainRole = !unit->isPet() && fighter.heroID == side.leader;
      const size_t copies = mode_ == ArenaModeType::PHANTOM && !unit->isPet() ? 5 : 1;
      std::fill_n(std::back_inserter(unit->isPet() ? pets : heroes), copies, fighter);
    }
  };
  enter(attackers, setup.teamA, setup.teamA);
  enter(defenders, setup.waves[0], setup.petsB);
  return vyn::writeReport(vyn::simulateBattle(std::move(setup)));
}

void ArenaDivision::keepRecord(int number, bool isAttack, bool hasWon, const std::string& report) {
  Value record = duelRecord(player_, ladder_.person(number), isAttack, hasWon);
  if (mode_) record.set("mode", mode_);
  // The rival as it was: a mode's ladder doesn't last.
  record.set("kept",
             {{"rival", number}, {"report", report}, {"card", mode_ ? rival(number) : Value()}});
  arenaFightRecords.add(player_, record, world_.now());
}

void ArenaDivision::tellOfAttack(int number, bool hasWon, int rankBefore) {
  constexpr int podium = 3, longRun = 10;
  const int rank = ladder_.rank(player_), run = hasWon ? kept()["wins_in_a_row"].toInt() + 1 : 0;
  player_.edit(ladder_.key).set("wins_in_a_row", run);
  if (rank <= podium && rank < rankBefore) {
    tellRegion(world_, vyn::SystemBroadcast::ARENA_TOP3,
               {{"enemy_name", ladder_.person(number)["player_name"]}, {"rank", rank}});
  }
  if (hasWon && run % longRun == 0) {
    tellRegion(world_, vyn::SystemBroadcast::ARENA_WINS, {{"keep_win_times", run}});
  }
}

Value ArenaDivision::settleAttack(int number, const Value& request, const std::string& report,
                                  int star) {
  const int type = mode_ ? vyn::CampaignType::ARENA_MODE : vyn::CampaignType::ARENA;
  settleFight(player_, {type, 0, star, request["formation"], request["pet_id"]});
  boughtTickets().use(player_, freeTickets());
  player_.set(daily("_tickets"), std::max(freeTickets() - 1, 0));
  const int best = kept()["best_rank"].toInt(), rankBefore = ladder_.rank(player_);
  ladder_.settle(player_, number, star > 0);
  ladder_.scheduleAttack(player_, world_.now());
  keepRecord(number, true, star > 0, report);
  if (!mode_) tellOfAttack(number, star > 0, rankBefore);

  const int rank = ladder_.rank(player_);
  const int crystals =
      !mode_ && rank < best ? vyn::tables::arenaReward->climbReward(best, rank) : 0;
  earn(player_, "crystal", crystals);
  const int glory = star > 0 ? vyn::tables::misc->arenaWinGloryAward : 0;
  earn(player_, "glory", glory);
  const int fights = kept()["fight_times"].toInt() + 1;
  player_.edit(ladder_.key).set("last_match_time", world_.now()).set("fight_times", fights);
  // A player who has never chosen a defence is defended by the first team that attacked.
  if (kept()["defense"].empty()) {
    keepDefense(vyn::splitToNumber(request["formation"].text(), '|'), request);
  }
  return {{"is_win", star > 0 ? 1 : 0}, {"award_crystal", crystals}, {"award_glory", glory}};
}

Value ArenaDivision::fight(const Value& request) {
  const int number = challenged(request["enemy_id"], request["is_avenge"].toInt() == 1);
  const Lineup own = attackers(request, number);
  const Value enemy = rival(number);
  if (kept()["device_fights"]) return {{"enemy_formation", enemy}};
  const Value report = play(own, rivalLineup(number));
  const std::string text = toJson(report);
  return settleAttack(number, request, text, report["star"].toInt())
      .set("battle_report", reportList(text))
      .set("enemy_formation", enemy);
}

Value ArenaDivision::takeReport(const Value& told) {
  const Value request = Value(told).set("pet_id", told["fighter_info"]["self_pet"]);
  const int number = challenged(told["fighter_info"]["enemy_id"], told["is_avenge"].toInt() == 1);
  constexpr int type = vyn::CampaignType::ARENA;
  const Value& report = told["report"];
  const int star = checkedStar(
      report, type, setupOf(type, attackers(request, number).units, rivalLineup(number).units));
  return settleAttack(number, request, report.isText() ? report.text() : toJson(report), star);
}

void ArenaDivision::defendAgainst(int number) {
  Lineup rivals = rivalLineup(number);
  std::erase_if(rivals.units, [sealed = kept()["ban_hero_id"].toInt()](const Ref<Unit>& unit) {
    return unit->getTableID() == sealed;
  });
  const Value own = kept();
  const Value report = play(rivals, ownLineup(own["defense"], own));
  const bool hasHeld = report["star"].toInt() == 0;
  if (!hasHeld) ladder_.settle(player_, number, false);
  keepRecord(number, false, hasHeld, toJson(report));
  world_.pushNotice(vyn::NoticeType::ARENA);
}

}  // namespace server
