#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/guild/members/tea_talk.h"
#include "names/mid.h"
#include "server/answers/guild/guild.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"

// The tea talk. "tea_cups" are the player's, by kind, each as the number of the mate who paid.
namespace server {
using vyn::mid;
using vyn::TeaKind;

namespace {

constexpr int keepsFirstCups = 75'331;
constexpr int paidByPlayer = -1;
constexpr size_t maxCups = 30;
constexpr int secondsBetweenPresents = 600;

// -- Drinks

const Value& cupsOf(const Value& player, int kind) {
  return player["tea_cups"][std::to_string(kind)];
}

void pourCups(Value& player, int kind, int count, int payer, int64_t now) {
  Value& cups = player.edit("tea_cups").edit(std::to_string(kind));
  while (count-- > 0 && (payer == paidByPlayer || cups.size() < maxCups)) cups.add(payer);
  player.edit("tea_poured").set(std::to_string(kind), now);
}

// Returns who paid for it.
int takeCup(Value& player, int kind) {
  if (cupsOf(player, kind).empty()) throw Refusal{notEnough};
  const int payer = cupsOf(player, kind)[0].toInt();
  player.edit("tea_cups").edit(std::to_string(kind)).remove(size_t{0});
  return payer;
}

// Each kind once a day.
void useForToday(Value& player, const char* list, int kind, int firstKind) {
  requireGuild(player);
  if (kind < firstKind || kind > TeaKind::Special || holdsId(player[list], kind)) {
    throw Refusal{notPossible};
  }
  player.edit(list).add(kind);
}

Value drinkInfo(const Value& player) {
  const auto drunk = [&](int kind) { return holdsId(player["teas_drunk"], kind) ? 1 : 0; };
  const auto poured = [&](int kind) {
    return player["tea_poured"][std::to_string(kind)].integer();
  };
  return {{"normal_drink_times", cupsOf(player, TeaKind::Normal).size()},
          {"special_drink_times", cupsOf(player, TeaKind::Special).size()},
          {"normal_time", poured(TeaKind::Normal)},
          {"special_time", poured(TeaKind::Special)},
          {"buy_drink_status", player["teas_bought"]},
          {"daily_exchange", player["cups_exchanged"]},
          {"free_have_drink", drunk(TeaKind::Free)},
          {"normal_have_drink", drunk(TeaKind::Normal)},
          {"special_have_drink", drunk(TeaKind::Special)}};
}

// The mates take turns to buy a round; every third one is of the best.
void treatByMate(Value& player, int64_t day) {
  const std::vector<int> mates = activeMatesOf(player, startOfDay(day));
  if (mates.empty()) return;
  const int mate = mates[static_cast<size_t>(day) % mates.size()];
  const int kind = day % 3 == 0 ? TeaKind::Special : TeaKind::Normal;
  pourCups(player, kind, TeaKind::of(kind).cups, mate, startOfDay(day));
}

const Registered<AtNewDay> roundOfTheDay{
    {[](Value& player, World& world, int64_t) { treatByMate(player, dayOf(world.now())); }}};

// -- Wishes

// Two of three mates wish for something on a day, and some have been given a piece or two.
Value wishOfMate(const Value& player, int mate, int64_t now) {
  const int64_t turn = dayOf(now) + mate + mate / guildsInRegion;  // mates are that far apart
  const Value heroes = heroesOf(mate);
  const int hero = heroes[static_cast<size_t>(turn) % heroes.size()]["table_id"].toInt();
  const int need = vyn::piecesToWishFor(hero);
  if (turn % 3 == 0 || need == 0) return {};
  const int64_t given = turn % 4 + player["tea_presents"][std::to_string(mate)].integer();
  return {{"item_id", vyn::tables::hero->stoneID(hero)},
          {"current_num", std::min<int64_t>(given, need)},
          {"need_num", need}};
}

Value wishList(const Value& player, int64_t now) {
  Value wishes = Value::list();
  for (int mate : activeMatesOf(player, now)) {
    if (const Value wish = wishOfMate(player, mate, now)) {
      wishes.add(personOf(player, neighbour(mate)["player_id"], now).set("wish_info", wish));
    }
  }
  return wishes;
}

// One mate after the other gives a piece to the player's wish, "tea_wish".
const AsTimePasses matesPresent{[](Value& player, int64_t now) {
  if (!player.has("tea_wish")) return;
  Value& wish = player.edit("tea_wish");
  while (std::ssize(wish["givers"]) < wish["need_num"].integer() && wish["next"].integer() <= now) {
    const std::vector<int> mates = activeMatesOf(player, now);
    if (mates.empty()) return;
    const int64_t turn = wish["next"].integer() / secondsBetweenPresents;
    wish.edit("givers").add(mates[static_cast<size_t>(turn) % mates.size()]);
    wish.set("next", wish["next"].integer() + secondsBetweenPresents);
  }
}};

Value ownWish(const Value& player) {
  const Value& wish = player["tea_wish"];
  if (!wish) return Value::record();
  return {{"item_id", wish["item_id"]},
          {"current_num", wish["givers"].size()},
          {"need_num", wish["need_num"]}};
}

Value wishInfo(const Value& player, int64_t now) {
  Value gifts = Value::list();
  for (int mate : player["tea_wish"]["givers"].integers()) gifts.add(neighbour(mate));
  return {{"self_wish_info", ownWish(player)},
          {"guild_wish_flag", player["tea_wished"]},
          {"gift_list", gifts},
          {"wish_list", wishList(player, now)}};
}

const Registered<OnLeavingGuild> wishEnds{{[](Value& player, World&) {
  const Value wish = ownWish(player);
  player.remove("tea_wish");
  if (wish["current_num"].integer() == 0) return;
  sendMail(player, {.title = "From the tea talk",
                    .content = "Your old guild gathered these for you.",
                    .items = {{wish["item_id"].toInt(), wish["current_num"].integer()}}});
}}};

}  // namespace

DAILY_RESET("teas_drunk") { return Value::list(); }
DAILY_RESET("teas_bought") { return Value::list(); }
DAILY_RESET("cups_exchanged") { return 0; }
DAILY_RESET("tea_wished") { return 0; }
DAILY_RESET("tea_presents") { return Value::record(); }

ANSWER(mid::LOAD_DRINK_INFO) {
  requireGuild(player);
  return drinkInfo(player);
}

ANSWER(mid::BUY_DRINK) {
  const int kind = request["type"].toInt();
  useForToday(player, "teas_bought", kind, TeaKind::Normal);
  const TeaKind tea = TeaKind::of(kind);
  pay(player, "crystal", tea.price);
  earn(player, "guild_coin", tea.coins);
  pourCups(player, kind, tea.cups, paidByPlayer, world.now());
  broadcastInGuild(world, player["player_name"].text() + " treats everybody to tea!");
  return {{"drink_info", drinkInfo(player)}};
}

ANSWER(mid::DO_DRINK) {
  const int kind = request["type"].toInt();
  useForToday(player, "teas_drunk", kind, TeaKind::Free);
  std::string payerName;
  if (kind != TeaKind::Free) {
    const int payer = takeCup(player, kind);
    payerName = (payer == paidByPlayer ? player : neighbour(payer))["player_name"].text();
  }
  earn(player, "energy", TeaKind::of(kind).energy);
  countDeed(player, {"tea_drunk", kind});
  return {{"member_name", payerName}, {"drink_info", drinkInfo(player)}};
}

ANSWER(mid::EXCHANGE_DRINK) {
  requireGuild(player);
  const auto& misc = *vyn::tables::misc;
  const int64_t cups = request["num"].toInt(), today = player["cups_exchanged"].integer() + cups;
  const int64_t points = cups * misc.drinkExchangeActive;
  if (cups < 1 || today > misc.dayExchangeDrinkLimit ||
      player["guild_huoyue"].integer() + points > misc.guildVitalityGuildLimit) {
    throw Refusal{notPossible};
  }
  if (std::ssize(cupsOf(player, TeaKind::Normal)) - cups < misc.guildExchangeDrinkInit) {
    throw Refusal{keepsFirstCups};
  }
  for (int cup = 0; cup < cups; ++cup) takeCup(player, TeaKind::Normal);
  player.set("cups_exchanged", today);
  addHuoyue(player, points);
  return {{"drink_info", drinkInfo(player)}, {"guild_huoyue", player["guild_huoyue"]}};
}

// Also a part of the login, so it doesn't refuse those without a guild.
ANSWER(mid::GET_TEA_TALK_INFO) {
  if (request["is_self"]) return {{"self_wish_info", ownWish(player)}};
  return wishInfo(player, world.now()).set("drink_info", drinkInfo(player));
}

ANSWER(mid::TEA_TALK_QUEST) {
  requireGuild(player);
  const int item = request["item_id"].toInt();
  int need = 0;
  for (const Value& record : player["heros"]) {
    const int hero = Hero::from(record)->getFirstTableID();
    if (vyn::tables::hero->stoneID(hero) == item) need = vyn::piecesToWishFor(hero);
  }
  if (need == 0 || player.has("tea_wish") || player["tea_wished"] != 0) throw Refusal{notPossible};
  player.set("tea_wished", 1);
  player.set(
      "tea_wish",
      {{"item_id", item}, {"need_num", need}, {"next", world.now() + secondsBetweenPresents}});
  return wishInfo(player, world.now());
}

ANSWER(mid::TEA_TALK_PRESENT) {
  requireGuild(player);
  const Value wishes = wishList(player, world.now());
  const Value wish = wishes[placeIn(wishes, "player_id", request["player_id"])]["wish_info"];
  if (!wish || wish["item_id"] != request["item_id"] || wish["current_num"] == wish["need_num"]) {
    throw Refusal{notPossible};
  }
  takeItem(player, wish["item_id"].toInt(), 1);
  Value& given =
      player.edit("tea_presents").edit(std::to_string(*numberFromID(request["player_id"])));
  given = given.integer() + 1;
  earn(player, "friend_medal", vyn::tables::misc->guildDonateScrollReward);
  return {{"wish_list", wishList(player, world.now())}};
}

ANSWER(mid::TEA_TALK_CONFIRM_GIFT) {
  const Value wish = ownWish(player);
  if (wish.empty() || wish["current_num"] != wish["need_num"]) throw Refusal{notPossible};
  player.remove("tea_wish");
  grant(player, {{wish["item_id"].toInt(), wish["need_num"].integer()}});
  return wishInfo(player, world.now());
}

VETERAN(tea, Features) {
  for (int64_t day = dayOf(world.now()) - 5; day <= dayOf(world.now()); ++day) {
    treatByMate(player, day);
  }
}

}  // namespace server
