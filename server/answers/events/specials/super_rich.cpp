#include "game/events/specials/super_rich/super_rich.h"

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/specials/super_rich/super_rich_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/events/common/leftover_money.h"
#include "server/belongings.h"
#include "server/fights.h"
#include "server/mail.h"
#include "server/standings.h"
#include "server/veteran.h"

// Round the Market Square. The details keep base_info (where the player stands, the stamps and what
// can be done there), grid_info (the level of each place), pipe_info, fight_info, mission_info and
// shop_info. `earned` is all that ever came in. It counts for the ranking, and only the server
// knows it.
namespace server {
namespace {

using vyn::CampaignType, vyn::mid;
namespace rich = vyn::rich;
namespace Place = vyn::rich::Place;

constexpr int square = vyn::Activities::SuperRich;
constexpr int letterType = CampaignType::SUPER_RICH_CHALLENGE;

const vyn::MiscTable& misc() { return *vyn::tables::misc; }
const vyn::ActivityRichMapTable& map() { return *vyn::tables::activityRichMap; }
const vyn::ActivityRichEventTable& notices() { return *vyn::tables::activityRichEvent; }

// -- The player on the square

class Walker {
 public:
  explicit Walker(Value& details) : details_(details) {}

  int pos() const { return base()["pos"].toInt(1); }
  int type() const { return map().type(pos()); }
  const Value& base() const { return details_["base_info"]; }
  Value& base() { return details_.edit("base_info"); }
  Value& part(const char* name) { return details_.edit(name); }

  int level(int place) const { return details_["grid_info"][place - 1]["lev"].toInt(); }
  void setLevel(int place, int level) {
    details_.edit("grid_info").edit(static_cast<size_t>(place - 1)).set("lev", level);
  }

  void earn(int64_t stamps) {
    const int64_t now = std::max<int64_t>(base()["stamps"].integer() + stamps, 0);
    base().set("stamps", now);
    if (stamps > 0) base().set("earned", base()["earned"].integer() + stamps);
  }
  void pay(int64_t stamps) {
    if (base()["stamps"].integer() < stamps) throw Refusal{notEnough};
    base().set("stamps", base()["stamps"].integer() - stamps);
  }

  void requireOffer(int type) const {
    if (base()["can_operate"].toInt() != 1 || this->type() != type) throw Refusal{notPossible};
  }
  void closeOffer() { base().set("can_operate", 0); }

  // Errands: shops, notices, rounds. Anything beyond what was asked for doesn't count.
  enum Errand { Shops = 1, Notices, Rounds };
  void count(Errand what) {
    Value& mission = details_.edit("mission_info");
    if (mission["times"].toInt() != 1) return;
    const auto place = static_cast<size_t>(what - 1);
    const int now = mission["counts"][place].toInt();
    if (now < mission["reqs"][place].toInt()) mission.edit("counts").edit(place) = now + 1;
  }

  void walk(int steps) {
    const auto places = static_cast<int>(map().size());
    for (int step = 0; step < steps; ++step) {
      base().set("pos", pos() % places + 1);
      if (type() == Place::Gate) passGate();
    }
  }
  // How often a shop can still be opened or enlarged.
  int growthLeft() const {
    int steps = 0;
    for (int place : map().ids()) {
      if (map().type(place) == Place::Shop) steps += rich::largestShop - level(place);
    }
    return steps;
  }
  // Notices can send the player a few places back, which never counts as a round.
  void goBack(int steps) {
    const auto places = static_cast<int>(map().size());
    base().set("pos", (pos() - 1 - steps + places) % places + 1);
  }

  // What a place brings and offers to a player who stops there.
  void arrive() {
    earn(map().point(pos()));
    const int level = this->level(pos());
    bool hasOffer = true;
    switch (type()) {
      case Place::Shop:
        if (level > 0) earn(rich::gainOfShop(level));
        hasOffer = level < rich::largestShop;
        break;
      case Place::Bank:
        hasOffer = level == 0;
        break;
      case Place::Errands:
        hasOffer = details_["mission_info"]["times"].toInt() != 1;
        break;
      case Place::Collector:
        hasOffer = details_["fight_info"]["lev"].toInt() <= rich::letters;
        break;
      case Place::Gate:
      case Place::Notice:
        hasOffer = false;
        break;
      default:
        break;
    }
    base().set("can_operate", hasOffer ? 1 : 0);
  }

  // Savings come back with interest.
  void emptyBank() {
    for (int place : map().ids()) {
      if (map().type(place) != Place::Bank || level(place) == 0) continue;
      setLevel(place, 0);
      earn(misc().activityRichBankGain);
      emptiedBank_ = place;
    }
  }

  // The current state, in the form that replies have.
  Value told(const Value& awards = {}) const {
    Value reply = Value::record();
    for (const char* field :
         {"can_operate", "last_dice", "total_move", "pos", "stamps", "event_type", "choose_skip"}) {
      reply.set(field, base()[field]);
    }
    const Value& grid = details_["grid_info"];
    reply.set("grid_info", grid[pos() - 1])
        .set("pipe_nums", details_["pipe_info"]["pipe_nums"])
        .set("mission_info", details_["mission_info"]);
    if (emptiedBank_ > 0) {
      reply.set("event_pos", emptiedBank_).set("event_grid_info", grid[emptiedBank_ - 1]);
    }
    return awards.empty() ? reply : reply.set("awards", awards);
  }
  // The same with the state of the Rent Collector's letters.
  Value toldWithLetter(const Value& awards = {}) const {
    return told(awards).set("fight_info", details_["fight_info"]);
  }

 private:
  void passGate() {
    earn(map().point(pos()));
    count(Rounds);
    emptyBank();
  }

  Value& details_;
  int emptiedBank_ = 0;  // its place; there is one on the square
};

// -- Notices

int drawNotice() {
  std::vector<double> rates;
  for (int notice : notices().ids()) rates.push_back(notices().rate(notice));
  return notices().ids()[engine::dice().weighted(rates)];
}

// Returns the dice that it has brought or taken, in the form that replies have.
Value carryOut(Walker& walker, int notice, Value& player) {
  const std::string& kind = notices().event(notice);
  const int value = notices().value(notice);
  if (kind == "stamps") walker.earn(value);
  if (kind == "move") {
    if (value > 0) {
      walker.walk(value);
    } else {
      walker.goBack(-value);
    }
    if (walker.type() != Place::Notice) walker.arrive();
  }
  if (kind != "dice") return {};
  const int die = misc().activityRichDiceItem;
  const int64_t count = std::max<int64_t>(value, -itemCount(player, die));
  if (count > 0) grant(player, {{die, count}});
  if (count < 0) takeItem(player, die, -count);
  return {{"event_item", die}, {"event_item_num", count}};
}

Value readNotice(Walker& walker, Value& player) {
  const int notice = drawNotice();
  walker.count(Walker::Notices);
  const bool canBeAverted = notices().canUseCard(notice) == 1;
  walker.base().set("event_type", notice).set("choose_skip", canBeAverted ? 1 : 0);
  return canBeAverted ? Value() : carryOut(walker, notice, player);
}

Value toldWithDice(const Walker& walker, const Value& dice) {
  Value reply = walker.told();
  for (const auto& [field, value] : dice.fields()) reply.set(field, value);
  return reply;
}

// -- The round

Value beginSquare(const Value&, World&) {
  Value grid = Value::list();
  for (size_t place = 0; place < map().size(); ++place) grid.add({{"lev", 0}});
  return {{"base_info", {{"pos", 1}, {"stamps", 0}, {"earned", 0}, {"can_operate", 0}}},
          {"grid_info", grid},
          {"pipe_info", {{"pipe_nums", 0}}},
          {"fight_info", {{"lev", 1}, {"times", misc().activityRichBattleRewardTime}}},
          {"mission_info", {{"times", 0}}},
          {"shop_info", Value::record()}};
}

void bringLetter(Value& details, const Value&, World&) {
  Value& fight = details.edit("fight_info");
  if (fight["lev"].toInt() <= rich::letters)
    fight.set("times", misc().activityRichBattleRewardTime);
}

int64_t earnedIn(const Value& details) { return details["base_info"]["earned"].integer(); }

// A player who comes every day earns about 800 stamps.
Standings neighboursOnSquare(const Value& player, int64_t now) {
  const int64_t day = keptRound(player, square)["first_day"].integer();
  return {.seed = square + day,
          .best = 1800,
          .middle = 600,
          .grown = elapsedFraction(startOfDay(day),
                                   startOfDay(day + vyn::tables::eventCalendar->days(square)), now),
          .field = "stamps"};
}

void payLandlords(const Value& details, Value& player) {
  Standings neighbours = neighboursOnSquare(player, 0);
  neighbours.grown = 1;
  const vyn::ActivityRichRangeRewardTable& tiers = *vyn::tables::activityRichRangeReward;
  const int rank = neighbours.rank(earnedIn(details)), tier = rank > 0 ? tiers.getID(rank) : 0;
  if (tier == 0) return;
  Mail letter{.title = "The market square closes its books",
              .items = giftsOf(tiers.itemIds(tier), tiers.itemNums(tier)),
              .money = {{"crystal", tiers.crystal(tier)}}};
  sendRankPrize(player, "event", rank, letter);
}

int giftForErrand() { return misc().getValue("activity_rich_errand_reward").toInt(); }

void spendStamps(const Value& details, Value& player) {
  constexpr int ownItems = 50'187;
  const vyn::ActivityRichShopTable& table = *vyn::tables::activityRichShop;
  std::vector<LeftoverOffer> shop;
  for (int row : table.ids()) {
    if (table.costType(row) == vyn::ActivityRichShopTable::Crystals) continue;
    const int64_t bought = details["shop_info"][std::to_string(row)].integer();
    shop.push_back({{table.item(row), table.itemNum(row)},
                    table.cost(row),
                    leftOf(table.buyLimit(row), bought)});
  }
  spendLeftoverMoney(player, square, details["base_info"]["stamps"].integer(), shop, ownItems);
}

void closeSquare(const Value& details, Value& player) {
  payLandlords(details, player);
  spendStamps(details, player);
  if (!rich::isErrandDone(details["mission_info"])) return;
  mailGift(player, "Your errand on the market square",
           "It was done, and nobody should work for nothing.", giftForErrand());
}

const Registered<ServedActivity> marketSquare{
    {.id = square,
     .begin = beginSquare,
     .newDay = bringLetter,
     .tell = [](Value& details, const Value&,
                World&) { details.edit("base_info").remove("earned"); },
     .playOut = [](Value& details, Value&) { Walker(details).emptyBank(); },
     .end = closeSquare}};

// -- The places

void enlargeShop(Walker& walker) {
  const int level = walker.level(walker.pos());
  walker.pay(rich::priceOfShop(level));
  walker.setLevel(walker.pos(), level + 1);
  walker.count(Walker::Shops);
}

void takeErrand(Walker& walker) {
  const vyn::ActivityRichMissionTable& errands = *vyn::tables::activityRichMission;
  const int errand = engine::dice().drawOne(errands.ids());
  const std::vector<int>& reqs = errands.req(errand);
  std::vector<int> counts(reqs.size());
  counts[Walker::Shops - 1] = std::max(reqs[Walker::Shops - 1] - walker.growthLeft(), 0);
  walker.part("mission_info") = {{"times", 1}, {"reqs", reqs}, {"counts", counts}};
}

Value spinWheel(Value& player) {
  Value awards = Value::list();
  for (int turn = 0; turn < misc().activityRichWheeelRewardTime; ++turn) {
    for (const Value& one : grantGift(player, misc().activityRichWheelReward)) awards.add(one);
  }
  return awards;
}

// The last pipe brings the water back, and the fountain dries up again. Further ones are linked to
// the next.
Value linkPipes(Walker& walker, int count, Value& player) {
  Value& pipes = walker.part("pipe_info");
  const int linked = pipes["pipe_nums"].toInt() + count, whole = misc().activityRichWaterPipe;
  pipes.set("pipe_nums", linked >= whole ? linked - whole : linked);
  return linked >= whole ? grantGift(player, misc().activityRichWaterPipeReward) : Value::list();
}

// One letter is answered, and the next one lies there.
Value answerLetter(Walker& walker, Value& player) {
  Value& fight = walker.part("fight_info");
  const int letter = fight["lev"].toInt();
  if (letter > rich::letters) throw Refusal{notPossible};
  fight.set("lev", letter + 1);
  if (letter == rich::letters) fight.set("times", 0);
  walker.earn(misc().activityRichBattleReward);
  const vyn::ActivityRichCampaignTable& letters = *vyn::tables::activityRichCampaign;
  return grant(player, giftsOf(letters.itemIds(letter), letters.itemNums(letter)));
}

}  // namespace

ANSWER(mid::MONOPLY_INFO) {
  activityDetails(world, square);
  return detailsNow(world, square,
                    {"base_info", "grid_info", "pipe_info", "fight_info", "mission_info"});
}

ANSWER(mid::MONOPLY_DICING) {
  Walker walker(playableDetails(world, square));
  const int wanted = request["cheat_num"].toInt();
  if (walker.base()["choose_skip"].toInt() == 1 || wanted < 0 || wanted > 6) {
    throw Refusal{notPossible};
  }
  takeItem(player, rich::dieFor(wanted), 1);
  const int thrown = wanted > 0 ? wanted : engine::dice().whole(1, 6);
  walker.base().set("last_dice", thrown).set("total_move", thrown).set("event_type", 0);
  walker.walk(thrown);
  walker.arrive();
  return toldWithDice(walker,
                      walker.type() == Place::Notice ? readNotice(walker, player) : Value());
}

ANSWER(mid::MONOPOLY_SKIP) {
  Walker walker(playableDetails(world, square));
  if (walker.base()["choose_skip"].toInt() != 1) throw Refusal{notPossible};
  const bool isAverted = request["skip"].toInt() == 1;
  if (isAverted) takeItem(player, misc().activityRichPasserByCardItem, 1);
  const int notice = walker.base()["event_type"].toInt();
  walker.base().set("choose_skip", 0).set("averted", isAverted ? notice : 0);
  return toldWithDice(walker, isAverted ? Value() : carryOut(walker, notice, player));
}

ANSWER(mid::MONOPLY_OPERATE) {
  Walker walker(playableDetails(world, square));
  const int type = walker.type();
  walker.requireOffer(type);
  Value awards = Value::list();
  switch (type) {
    case Place::Shop:
      enlargeShop(walker);
      break;
    case Place::Bank:
      walker.pay(misc().activityRichBankCost);
      walker.setLevel(walker.pos(), 1);
      break;
    case Place::Errands:
      takeErrand(walker);
      break;
    case Place::Wheel:
      awards = spinWheel(player);
      break;
    case Place::Collector: {
      const Value fight = walker.part("fight_info");
      if (fight["times"].toInt() < 1) throw Refusal{notEnough};
      beginFight(world, {letterType, fight["lev"].integer(), request});
      Walker challenger(playableDetails(world, square));
      challenger.part("fight_info").set("times", fight["times"].toInt() - 1);
      return challenger.toldWithLetter();  // the offer stands until a fight is won
    }
    default:
      throw Refusal{notPossible};
  }
  walker.closeOffer();
  return walker.told(awards);
}

ANSWER(mid::MONOPOLY_PIPE_LINK) {
  Walker walker(playableDetails(world, square));
  walker.requireOffer(Place::Pipes);
  walker.closeOffer();
  const Value awards = linkPipes(walker, 1, player);
  return walker.told(awards);
}

ANSWER(mid::MONOPOLY_USE_CARD) {
  Walker walker(playableDetails(world, square));
  const int type = request["grid_type"].toInt();
  if (!rich::takesGuestCard(type)) throw Refusal{notPossible};
  walker.requireOffer(type);
  takeItem(player, misc().activityRichVipCardItem, 1);
  walker.closeOffer();
  if (type == Place::Pipes) {
    const Value awards = linkPipes(walker, misc().activityRichWaterPipe, player);
    return walker.told(awards);
  }
  if (type == Place::Collector) {
    const Value awards = answerLetter(walker, player);
    return walker.toldWithLetter(awards);
  }
  Value awards = spinWheel(player);
  for (const Value& one : spinWheel(player)) awards.add(one);
  return walker.told(awards);
}

// It may have begun in time, and end when the event is over.
ANSWER(mid::MONOPOLY_FIGHT_WIN) {
  const int64_t letter = detailsForGameEnd(world, square)["fight_info"]["lev"].integer();
  settleFight(player, endFight(player, letterType, letter), 1);
  Walker walker(detailsForGameEnd(world, square));
  const Value awards = answerLetter(walker, player);
  walker.closeOffer();
  return walker.toldWithLetter(awards);
}

ANSWER(mid::MONOPOLY_MISSION_AWARD) {
  Walker walker(playableDetails(world, square));
  if (!rich::isErrandDone(walker.part("mission_info"))) throw Refusal{notPossible};
  walker.part("mission_info") = {{"times", 0}};
  const Value awards = grantGift(player, giftForErrand());
  return walker.told(awards);
}

// -- Shop and ranks

ANSWER(mid::MONOPOLY_SHOP_BUY) {
  const vyn::ActivityRichShopTable& shop = *vyn::tables::activityRichShop;
  const int row = request["id"].toInt(), count = request["num"].toInt();
  if (!shop.has(row) || count < 1) throw Refusal{notPossible};
  Value& details = activityDetails(world, square);
  const std::string place = "shop_info." + std::to_string(row);
  const int64_t bought = vyn::fieldAt(details, place).integer();
  if (shop.buyLimit(row) > 0 && bought + count > shop.buyLimit(row)) throw Refusal{notPossible};
  const Gift sold{shop.item(row), int64_t{shop.itemNum(row)} * count};
  requireRoom(player, {sold});
  const int64_t price = int64_t{shop.cost(row)} * count;
  if (shop.costType(row) == vyn::ActivityRichShopTable::Crystals) {
    pay(player, "crystal", price);
  } else if (details["base_info"]["stamps"].integer() < price) {
    throw Refusal{notEnough};
  } else {
    vyn::addToField(details, "base_info.stamps", -price);
  }
  vyn::addToField(activityDetails(world, square), place, count);
  const Value awards = grant(player, {sold});
  return Walker(activityDetails(world, square)).told(awards);
}

ANSWER(mid::MONOPOLY_BUY_DICE) {
  playableDetails(world, square);
  const int count = request["num"].toInt();
  if (count < 1 || count > 999) throw Refusal{notPossible};
  requireRoom(player, {{misc().activityRichDiceItem, count}});
  pay(player, "crystal", int64_t{misc().activityRichDiceCost} * count);
  return {{"awards", grant(player, {{misc().activityRichDiceItem, count}})}};
}

ANSWER(mid::MONOPOLY_RANK_LIST) {
  const int64_t own = earnedIn(activityDetails(world, square));
  const Standings neighbours = neighboursOnSquare(player, world.now());
  return {{"rank_list", neighbours.list(player, own)},
          {"own", {{"rank", neighbours.rank(own)}, {"stamps", own}}}};
}

VETERAN(market_square, Features) {
  grant(player, {{misc().activityRichDiceItem, 8},
                 {misc().activityRichRemoteDiceItem, 2},
                 {misc().activityRichPasserByCardItem, 2},
                 {misc().activityRichVipCardItem, 2}});
  Value& base = playableDetails(world, square).edit("base_info");
  base.set("stamps", 180).set("earned", 260);
}

// "given market_place 17": the player stands there, and has just come.
PREPARATION(market_place) {
  Walker walker(playableDetails(world, square));
  walker.base().set("pos", words[0]);
  walker.arrive();
}

}  // namespace server
