#include "server/answers/guild/lending.h"

#include "base/tables/vip.h"
#include "game/guild/lending/guild_lending.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

constexpr int notOnOffer = 75'321, lentEnough = 75'322;
// Far above the player's own ids, so that a team tells them apart.
constexpr int firstLentID = 1'000'000;
constexpr int hoursBetweenHires = 4, maxPaidHours = 72, goldEachHour = 200;

// What differs between heroes and pets.
struct LentKind {
  const char *id, *own;  // the field of its id, and the player's list of them
  const char* loans;     // the player's list of those who are lent, each with the `time`
  const char* hired;     // the ids of the mates who have lent one today
  Value (*recordOf)(int mate);
};
constexpr LentKind lentHeroes{"partner_id", "heros", "lent_heroes", "heroes_hired_from",
                              [](int mate) { return Value(heroesOf(mate)[0]); }};
constexpr LentKind lentPets{"pet_id", "pets", "lent_pets", "pets_hired_from", petOfMate};

int64_t feeFor(const Value& record) { return 1000 + 100 * record["lev"].integer(); }

// -- What the mates offer

Value offerOf(const Value& player, const LentKind& kind, int mate) {
  const Value owner = neighbour(mate);
  Value offer = kind.recordOf(mate);
  const bool canRent = offer["lev"].toInt() <= player["lev"].toInt() &&
                       !holdsId(player[kind.hired], owner["player_id"]);
  return offer.set(kind.id, firstLentID + mate)
      .set("player_id", owner["player_id"])
      .set("player_name", owner["player_name"])
      .set("rent_need_mana", feeFor(offer))
      .set("can_rent", canRent);
}

Value offersOf(const Value& player, const LentKind& kind) {
  requireGuild(player);
  Value offers = Value::list();
  for (int mate : matesOf(player)) offers.add(offerOf(player, kind, mate));
  return offers;
}

Value offersForMarch(const Value& player) {
  Value offers = offersOf(player, lentHeroes);
  const Value& hired = player["march"]["hired"];
  for (size_t place = 0; hired && place < offers.size(); ++place) {
    const bool isHired = offers[place]["partner_id"] == hired;
    offers.edit(place).set("can_rent", isHired).set("have_rent", isHired);
    if (isHired) offers.edit(place).set("rent_need_mana", 0);  // the first fight has paid
  }
  return offers;
}

// A hash serves as the count, so that it changes whenever the list does.
int64_t countOf(const Value& offers) {
  return static_cast<int64_t>(std::hash<std::string>()(toJson(offers)) % 1'000'000'007);
}

void hire(Value& player, const LentKind& kind, const Value& id, const Value& ownerID) {
  const std::optional<int> mate = numberFromID(ownerID);
  if (!mate || id.integer() != firstLentID + *mate ||
      (!isInTable(matesOf(player), *mate) && !holdsId(player["former_mates"], *mate))) {
    throw Refusal{notOnOffer};
  }
  const Value offer = offerOf(player, kind, *mate);
  if (!offer["can_rent"]) throw Refusal{notOnOffer};
  pay(player, "mana", offer["rent_need_mana"].integer());
  player.edit(kind.hired).add(offer["player_id"]);
}

// -- What the player lends

// The guild pays by the hour, and now and then a mate pays the fee.
Value loanAt(const Value& player, const LentKind& kind, Value loan, int64_t now) {
  const Value& owned = player[kind.own];
  const int64_t hours = std::min<int64_t>((now - loan["time"].integer()) / 3600, maxPaidHours);
  const int64_t hired = matesOf(player).empty() ? 0 : hours / hoursBetweenHires;
  const int64_t fee = feeFor(owned[placeIn(owned, kind.id, loan[kind.id])]);
  return loan.set("hired", hired).set("mana", hours * goldEachHour + hired * fee);
}

Value loansOf(const Value& player, const LentKind& kind, int64_t now) {
  requireGuild(player);
  Value loans = Value::list();
  for (const Value& loan : player[kind.loans]) loans.add(loanAt(player, kind, loan, now));
  return loans;
}

Value lend(Value& player, const LentKind& kind, const Value& id, size_t max, int64_t now) {
  requireGuild(player);
  const Value loans = player[kind.loans];
  if (placeIn(loans, kind.id, id) < loans.size()) throw Refusal{notPossible};
  if (loans.size() >= max) throw Refusal{lentEnough};
  player.edit(kind.loans).add({{kind.id, id.integer()}, {"time", now}});
  countDeed(player, {"lent"});
  return {{"rent_info", loansOf(player, kind, now)}};
}

Value takeBack(Value& player, const LentKind& kind, const Value& request, int64_t now) {
  const Value loans = loansOf(player, kind, now);
  const size_t place = placeIn(loans, kind.id, request[kind.id]);
  if (place == loans.size()) throw Refusal{notPossible};
  player.edit(kind.loans).remove(place);
  earn(player, "mana", loans[place]["mana"].integer());
  return {{"rent_list", loansOf(player, kind, now)}};
}

// A fight that is under way keeps whom it has hired, and its result pays.
const Registered<OnLeavingGuild> loansComeHome{{[](Value& player, World& world) {
  player.set("former_mates", matesOf(player));
  int64_t earned = 0;
  for (const LentKind& kind : {lentHeroes, lentPets}) {
    for (const Value& loan : loansOf(player, kind, world.now())) earned += loan["mana"].integer();
    player.remove(kind.loans);
  }
  if (earned == 0) return;
  sendMail(player, {.title = "Back from the guild",
                    .content = "Those you lent have come home with what they earned.",
                    .money = {{"mana", earned}}});
}}};

}  // namespace

DAILY_RESET("heroes_hired_from") { return Value::list(); }
DAILY_RESET("pets_hired_from") { return Value::list(); }
DAILY_RESET("former_mates") { return Value::list(); }

void payRent(Value& player, const Value& request) {
  const Value& formation = request["rent_formation"];
  const std::string hero = formation.isList() ? formation[0].text() : formation.text();
  if (!hero.empty()) {
    hire(player, lentHeroes, hero.substr(0, hero.find('|')), request["rent_player_id"]);
  }
  if (request["rent_pet_id"].integer() != 0) {
    hire(player, lentPets, request["rent_pet_id"], request["rent_pet_player_id"]);
  }
}

void hireForMarch(Value& player, Value& run, const Value& heroID, const Value& ownerID) {
  if (run["hired"] == heroID) return;
  if (run.has("hired")) throw Refusal{notOnOffer};
  hire(player, lentHeroes, heroID, ownerID);
  run.set("hired", heroID);
}

ANSWER(mid::GET_RENT_HEROS) {
  const int type = request["campaign_type"].toInt();
  for (const OtherLender& lender : Registered<OtherLender>::all()) {
    if (lender.campaignType == type) return {{lender.field, lender.offers(world)}};
  }
  const Value offers =
      type == vyn::CampaignType::MARCH ? offersForMarch(player) : offersOf(player, lentHeroes);
  const int64_t count = countOf(offers);
  if (request["rent_count"] == Value(count)) return {{"rent_count", count}};
  return {
      {"rent_count", count},
      {"guild_rent_heroes", {{"rent_type", type}, {"rent_count", count}, {"partners", offers}}}};
}

ANSWER(mid::LOAD_CAN_RENT_PET_LIST) {
  const Value offers = offersOf(player, lentPets);
  const int64_t count = countOf(offers);
  return {{"rent_count", count},
          {"pets", request["rent_count"] == Value(count) ? Value() : offers}};
}

ANSWER(mid::LOAD_SENT_HEROS) { return {{"heroes", loansOf(player, lentHeroes, world.now())}}; }
ANSWER(mid::LOAD_RENT_PET) { return {{"pets", loansOf(player, lentPets, world.now())}}; }

ANSWER(mid::RENT_HERO) {
  const Value id = heroOf(player, request["partner_id"])["partner_id"];
  const auto max = static_cast<size_t>(vyn::tables::vip->employee(player["vip"].integer()));
  return lend(player, lentHeroes, id, max, world.now());
}

ANSWER(mid::RENT_PET) {
  if (loadPet(player, request["pet_id"])->isBorn() != 1) throw Refusal{notPossible};
  return lend(player, lentPets, request["pet_id"], vyn::GuildLending::maxLentPets, world.now());
}

ANSWER(mid::CANCEL_RENT_HERO) { return takeBack(player, lentHeroes, request, world.now()); }
ANSWER(mid::CANCEL_RENT_PET) { return takeBack(player, lentPets, request, world.now()); }

VETERAN(loans, Features) {
  player.edit(lentHeroes.loans)
      .add({{"partner_id", player["heros"][0]["partner_id"]}, {"time", world.now() - 9 * 3600}});
}

}  // namespace server
