#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/vip.h"
#include "game/activities/centre/activity_fields.h"
#include "game/state/hero/spirit_tables.h"
#include "game/ui/speech/chat_bubble_table.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/growth.h"
#include "server/veteran.h"

// What developers type into the chat. Gifts and heroes show after the next login.
namespace server {

void requireCommands(const Value& player) {
  if (!player["takes_commands"]) throw Refusal{notPossible};
}

namespace {

struct MoneyCommand {
  int id;
  const char *money, *field;
};
constexpr MoneyCommand moneyCommands[] = {
    {36864, "mana", "delta"},
    {36865, "crystal", "delta"},
    {36866, "arena_coin", "delta"},
    {36871, "energy", "delta"},
    {36882, "invitation", "delta"},
    {36883, "friendship_coin", "delta"},  // as "social"
    {36900, "guild_coin", "guild_coin"},
    {36902, "top_coin", "top_coin"},
    {36904, "region_coin", "region_coin"},
    {36914, "magic_dust", "num"},
    {36915, "magic_liquid", "num"},
    {36916, "magic_energy", "num"},
    {36917, "magic_exp", "num"},
    {36919, "king_coin", "delta"},
    {36920, "honor_coin", "honor_coin"},
    {36922, "friendship_coin", "delta"},
    {36923, "brannoc_coin", "delta"},
    {36928, "spirit_stone", "spirit_stone"},
    {36929, "skill_point", "skill_point"},
    {36930, "friend_medal", "delta"},
    {36931, "degree_cer", "degree_cer"},
    {36932, "graduate_cer", "graduate_cer"},
    {36933, "patent_cer", "patent_cer"},
    {36944, "occult_ticket", "times"},
    {36948, "ice_core", "delta"},
    {36951, "skin_fragment", "delta"},
    {36952, "team_dungeon_coin", "delta"},
    {36978, "skin_coin", "delta"},
    {36980, "spirit_energy", "delta"},
};

Value changeMoney(const Value& request, Value& player, World&) {
  requireCommands(player);
  for (const auto& [id, money, field] : moneyCommands) {
    if (id != request["mid"].toInt()) continue;
    const int delta = request[field].toInt();
    if (delta < 0) {
      pay(player, money, -delta);
    } else {
      earn(player, money, delta);
    }
  }
  return Value::record();
}

const bool answersMoneyCommands = [] {
  for (const MoneyCommand& command : moneyCommands) AddAnswer(command.id, changeMoney, true);
  return true;
}();

// Points of an event that is open, where its details keep them.
struct PointsCommand {
  int id, activity;
  const char *place, *field;
};
constexpr PointsCommand pointsCommands[] = {
    {36945, vyn::Activities::WarCamp, "base_info.coin", "delta"},
    {36954, vyn::Activities::Summer, "goldfish_info.points", "delta"},
    {36955, vyn::Activities::Garden, "nectar", "delta"},
    {36956, vyn::Activities::CARD_MATCH, "scores", "delta"},
    {36957, vyn::Activities::StickBless, "base_info.points", "delta"},
    {36958, vyn::Activities::LotteryConsume, "old_tickets", "delta"},
    {36971, vyn::Activities::SuperRich, "base_info.stamps", "add_val"},
    {36972, vyn::Activities::CHOCOLATE, "fruit.point", "add_point"},
    {36973, vyn::Activities::FourthAnniversary, "mine_info.point", "add_point"},
    {36974, vyn::Activities::ThirdAnniversary, "diglett_info.point", "add_point"},
    {36976, vyn::Activities::BEACH, "points", "add_point"},
};

void changePoints(World& world, int activity, const char* place, int64_t delta) {
  Value& details = activityDetails(world, activity);
  const int64_t before = vyn::fieldAt(details, place).integer();
  vyn::setField(details, place, std::max<int64_t>(before + delta, 0));
}

Value changeEventPoints(const Value& request, Value& player, World& world) {
  requireCommands(player);
  for (const auto& [id, activity, place, field] : pointsCommands) {
    if (id == request["mid"].toInt()) {
      changePoints(world, activity, place, request[field].integer());
    }
  }
  return Value::record();
}

const bool answersPointsCommands = [] {
  for (const PointsCommand& command : pointsCommands)
    AddAnswer(command.id, changeEventPoints, true);
  return true;
}();

// Commands that run a preparation, with these fields as its words.
struct PreparationCommand {
  int id;
  const char* preparation;
  std::vector<const char*> fields;
};
const PreparationCommand preparationCommands[] = {
    {36872, "stages_won", {"table_id"}},
    {36924, "tower_floor", {"floor"}},
    {36934, "conquer_stage", {"campaign_id"}},
    {36936, "conquer_tries", {"left_times"}},
    {36939, "offer", {"gift_id"}},
    {36946, "no_adventures", {}},
    {36947, "adventure", {"table_id"}},
    {36964, "all_pieces_found", {}},
};

Value runPreparation(const Value& request, Value& player, World& world) {
  requireCommands(player);
  for (const auto& [id, preparation, fields] : preparationCommands) {
    if (id != request["mid"].toInt()) continue;
    Value words = Value::list();
    for (const char* field : fields) words.add(request[field]);
    prepare(world, preparation, words);
  }
  return Value::record();
}

const bool answersPreparationCommands = [] {
  for (const PreparationCommand& command : preparationCommands)
    AddAnswer(command.id, runPreparation, true);
  return true;
}();

// Commands that this server refuses. The developer's log says why.
struct RefusedCommand {
  int id;
  const char* reason;
};
constexpr RefusedCommand refusedCommands[] = {
    {36870, "Functions open with levels and stages: @exp, @mapopen"},
    {36880, "Runes are items: @item"},
    {36898, "@partner adds a hero, and @item its pieces"},
    {36903, "Heroes awaken by their missions; @item gives the items for them"},
    {36905, "Blessings have no value on this server"},
    {36912, "Drinks are items: @item"},
    {36913, "Chapters open with their stages: @mapopen"},
    {36935, "Teams are beaten with their stage: @conquer_chapter"},
    {36937, "This server invents the others' reports each time"},
    {36940, "No map on this server has fog"},
    {36941, "Heroes awaken by their missions; @item gives the items for them"},
    {36949, "Each event's points have a command of their own"},
    {36960, "A breakthrough can't be undone"},
    {36961, "Power is always recalculated"},
    {36965, "Each event's points have a command of their own, and its things are items: @item"},
    {36968, "Coupons are items: @item"},
    {36969, "The dream world is open as soon as its level is reached: @exp"},
    {36970, "This server has one player, without any roles"},
    {36977, "No event on this server has a witch"},
    {36982, "Spirit gear is strengthened with stones: @spirit_stone"},
};

Value refuseCommand(const Value& request, Value& player, World&) {
  requireCommands(player);
  const auto refused =
      std::ranges::find(refusedCommands, request["mid"].toInt(), &RefusedCommand::id);
  throw Refusal{notPossible, refused == std::end(refusedCommands) ? "" : refused->reason};
}

const bool answersRefusedCommands = [] {
  for (const RefusedCommand& command : refusedCommands) AddAnswer(command.id, refuseCommand, true);
  return true;
}();

enum {
  addExp = 36867,
  addGift,
  addEssence,
  addPet = 36873,
  addItem = 36881,
  addCharge = 36896,
  fillSkillPoints,
  clearBag = 36938,
  addLuckyStars = 36953,
  addMoney = 36963,
  addHero = 36901,
  addGuildActivity = 36899,
  addTitle = 36966,
  addBubble = 36979,
  addSpirits = 36981
};

}  // namespace

ANSWER(addExp) {
  requireCommands(player);
  gainExp(player, std::max(request["delta"].toInt(), 0));
  return Value::record();
}

ANSWER(addCharge) {
  requireCommands(player);
  charge(player, std::max(request["delta"].toInt(), 0));
  return Value::record();
}

ANSWER(addGift) {
  requireCommands(player);
  return {{"items", grantGift(player, request["table_id"].toInt())}};
}

ANSWER(addEssence) {
  requireCommands(player);
  earn(player.edit("essences"), request["table_id"].text().c_str(), request["num"].integer());
  return Value::record();
}

ANSWER(addPet) {
  requireCommands(player);
  const int pet = request["table_id"].toInt();
  if (!vyn::tables::hero->has(pet)) throw Refusal{notPossible};
  return {{"pet", grantPet(player, pet, world.now())}};
}

ANSWER(fillSkillPoints) {
  requireCommands(player);
  const int64_t max =
      vyn::skillPointLimit(player["vip"].integer(), player["privilege_left_card_day"].integer());
  player.set("skill_point", std::max(player["skill_point"].integer(), max));
  return Value::record();
}

ANSWER(addLuckyStars) {
  requireCommands(player);
  changePoints(world, request["act_id"].toInt(), "lucky_star", request["delta"].integer());
  return Value::record();
}

// By its name on the wire.
ANSWER(addMoney) {
  requireCommands(player);
  const std::string money = request["eco_name"].text();
  if (!vyn::tables::asset->getIdByBackendName(money)) throw Refusal{notPossible};
  earn(player, money.c_str(), std::max<int64_t>(request["num"].integer(), 0));
  return Value::record();
}

// Gives `delta` pieces, of each kind in turn.
ANSWER(addSpirits) {
  requireCommands(player);
  constexpr int max = 100;
  for (int number = 0; number < std::min(request["delta"].toInt(), max); ++number) {
    grantSpirit(player, vyn::inTurn(vyn::tables::spiritEquip->ids(), number));
  }
  return Value::record();
}

ANSWER(addItem) {
  requireCommands(player);
  const Gift gift{request["table_id"].toInt(), request["num"].toInt()};
  if (!vyn::tables::item->has(gift.item) || gift.count < 1) throw Refusal{notPossible};
  return {{"items", grant(player, {gift})}};
}

ANSWER(addHero) {
  requireCommands(player);
  return {{"hero", grantHero(player, request["table_id"].toInt())}};
}

ANSWER(clearBag) {
  requireCommands(player);
  player.set("items", Value::list());
  return Value::record();
}

ANSWER(addGuildActivity) {
  requireCommands(player);
  earn(player, "guild_own_huoyue", request["guild_huoyue"].toInt());
  return Value::record();
}

ANSWER(addTitle) {
  requireCommands(player);
  grantTitle(player, request["title_id"].toInt());
  return Value::record();
}

ANSWER(addBubble) {
  requireCommands(player);
  const int bubble = request["bubble_id"].toInt();
  if (!vyn::tables::chatBubble->has(bubble)) throw Refusal{notPossible};
  grantBubble(player, bubble);
  return Value::record();
}

}  // namespace server
