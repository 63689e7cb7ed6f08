#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/heroes/library/library_gift_table.h"
#include "names/AdventureEventType.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/coop/adventures.h"
#include "server/answers/coop/rooms.h"
#include "server/answers/guild/guild.h"
#include "server/answers/social/friends.h"
#include "server/answers/tasks/growth_left.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/formation.h"
#include "server/mail.h"

// The adventures that the player settles alone.
namespace server {
using vyn::mid;

namespace {
using Encounter = vyn::AdventureEventType;

constexpr int pedlarAdventure = 6;
constexpr int challengersGift = 90156001, thanksForPresent = 90156002;

// -- A challenger of the player's level, who stays until beaten

Value heroesOfChallenger(const Value& id) {
  Value heroes = Value::list();
  for (const Ref<Unit>& hero : bestTeamOf(id.integer())) heroes.add(hero.as<Hero>()->toParams());
  return heroes;
}

// Every other one brings a pet.
Value petOfChallenger(const Value& id) {
  const int number = *numberFromID(id);
  return number % 2 == 0 ? petOfMate(number) : Value();
}

std::vector<Ref<Unit>> teamOfChallenger(const Value& id) {
  std::vector<Ref<Unit>> team = bestTeamOf(id.integer());
  if (const Value pet = petOfChallenger(id)) team.push_back(Pet::from(pet));
  return team;
}

const Registered<AdventureKind> challengers{
    {.kind = Encounter::BATTLE,
     .subject = [](World& world, int64_t turn) -> Value {
       return {{"special_data", strangerNear(world, world.player["lev"].toInt(),
                                             world.player["friends"], world.now() + turn)}};
     },
     .detail = [](World& world, const Value& info) -> Value {
       Value enemy = personOf(world.player, info["special_data"], world.now());
       enemy.set("is_robot", 0).set("heroes", heroesOfChallenger(info["special_data"]));
       return {{"enemy_infos", enemy.set("pet", petOfChallenger(info["special_data"]))}};
     }}};

// -- A hero who wishes for a present that it likes

Value wishOfHero(World& world, int64_t turn) {
  std::vector<Value> wishers;
  for (const Value& hero : world.player["heros"]) {
    if (canGainFavor(hero)) wishers.push_back(hero);
  }
  if (wishers.empty()) return {};
  const Value& wisher = wishers[static_cast<size_t>(turn) % wishers.size()];
  const int taste = vyn::tables::hero->giftLikeType(wisher["table_id"].toInt());
  return {{"special_data", wisher["partner_id"]},
          {"extra_data", vyn::nth(vyn::tables::libraryGift->getitemsByType(taste), 1)}};
}

const Registered<AdventureKind> wishes{{.kind = Encounter::FAVOR,
                                        .subject = wishOfHero,
                                        .detail = [](World&, const Value& info) -> Value {
                                          return {{"gift_item", info["extra_data"]}};
                                        }}};

// The present itself is given as any other. The talk that answers it brings more favour.
void hearOfPresent(Value& player, const Deed& done) {
  if (done.name != deed::presentGiven) return;
  const Value wish = player["adventures"][std::to_string(Encounter::FAVOR)];
  const Value heroes = player["heros"];
  const Value& wisher = heroes[placeIn(heroes, "partner_id", wish["special_data"])];
  if (wish && done.kind == wish["extra_data"].integer() &&
      done.id == wisher["table_id"].integer()) {
    plan(player, "wish_fulfilled", 0, Value::record());
  }
}

const Registered<DeedListener> presentsForWishes{{hearOfPresent}};
const Registered<ScheduledAction> wishFulfilled{
    {"wish_fulfilled", [](Value& player, World& world, const Value&) {
       player.set("owes_thanks", activeAdventure(world, Encounter::FAVOR)["special_data"]);
       finishAdventure(world, Encounter::FAVOR, 0);
       mailGift(player, "You remembered!", "Somebody left this at your door.", thanksForPresent);
     }}};

// -- Offers

Value offerOf(const vyn::AdventureOfferTable& offers, int64_t turn) {
  if (offers.ids().empty()) return {};
  return {{"special_data", vyn::inTurn(offers.ids(), turn)}};
}

Value sellOffer(World& world, int kind, const vyn::AdventureOfferTable& offers,
                const Value& request) {
  const int offer = activeAdventure(world, kind)["special_data"].toInt();
  if (request["table_id"].toInt() != offer || !offers.has(offer)) throw Refusal{notPossible};
  requireRoom(world.player, {{offers.itemId(offer), 1}});
  pay(world.player, "crystal", offers.price(offer));
  constexpr int heroIsGreeted = 6, itemIsShown = 2;
  finishAdventure(world, kind, kind == Encounter::SUMMON ? heroIsGreeted : itemIsShown);
  return {{"awards", Value::list().add(grantReward(world.player, {offers.itemId(offer), 1}))}};
}

const Registered<AdventureKind> pedlars{{pedlarAdventure, [](World&, int64_t turn) {
                                           return offerOf(*vyn::tables::adventureShop, turn);
                                         }}};
const Registered<AdventureKind> wanderers{{Encounter::SUMMON, [](World&, int64_t turn) {
                                             return offerOf(*vyn::tables::adventureSummon, turn);
                                           }}};

}  // namespace

ANSWER(mid::START_PVP_FIGHT) {
  const Value rival = activeAdventure(world, Encounter::BATTLE)["special_data"];
  if (request["enemy_id"].integer() != rival.integer()) throw Refusal{notPossible};
  checkFormation(player, request);
  const Value report = simulateFight(vyn::CampaignType::ARENA,
                                     loadTeam(player, request["formation"], request["pet_id"]),
                                     teamOfChallenger(rival), static_cast<uint32_t>(world.now()));
  const bool isWon = report["star"].toInt() > 0;
  countFights(player, 0, 0, 1, isWon);
  Value reply{{"battle_report", reportList(toJson(report))},
              {"enemy_formation", personOf(player, rival, world.now())},
              {"is_win", isWon ? 1 : 0}};
  if (!isWon) return reply;
  constexpr int untilItIsShown = 8;
  finishAdventure(world, Encounter::BATTLE, untilItIsShown);
  for (const Value& award : grantGift(player, challengersGift)) {
    reply.edit("items").add({{"item_id", award["table_id"]}, {"item_num", award["item_num"]}});
  }
  return reply;
}

ANSWER(mid::BUY_ADVENTURE_ITEM) {
  sellOffer(world, pedlarAdventure, *vyn::tables::adventureShop, request);
  return Value::record();
}

ANSWER(mid::BUY_ADVENTURE_CARD) {
  return sellOffer(world, Encounter::SUMMON, *vyn::tables::adventureSummon, request);
}

}  // namespace server
