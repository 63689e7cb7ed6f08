#include "base/tables/item.h"
#include "game/ui/speech/chat_bubble_table.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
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
    {36883, "social", "delta"},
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

Value changeMoney(const Value& request, Value& player, Game&) {
  requireCommands(player);
  for (const auto& [id, money, field] : moneyCommands) {
    if (id != request["mid"].toInt()) continue;
    const int delta = request[field].toInt();
    delta < 0 ? pay(player, money, -delta) : earn(player, money, delta);
  }
  return Value::record();
}

const bool answersMoneyCommands = [] {
  for (const MoneyCommand& command : moneyCommands) AddAnswer(command.id, changeMoney, true);
  return true;
}();

// What a preparation does, with these fields as its words.
struct DeedCommand {
  int id;
  const char* preparation;
  std::vector<const char*> fields;
};
const DeedCommand deedCommands[] = {
    {36872, "stages_won", {"table_id"}},
    {36924, "tower_floor", {"floor"}},
    {36934, "conquer_stage", {"campaign_id"}},
    {36939, "offer", {"gift_id"}},
    {36946, "no_adventures", {}},
    {36947, "adventure", {"table_id"}},
};

Value carryOutDeed(const Value& request, Value& player, Game& game) {
  requireCommands(player);
  for (const auto& [id, preparation, fields] : deedCommands) {
    if (id != request["mid"].toInt()) continue;
    Value words = Value::list();
    for (const char* field : fields) words.add(request[field]);
    prepare(game, preparation, words);
  }
  return Value::record();
}

const bool answersDeedCommands = [] {
  for (const DeedCommand& command : deedCommands) AddAnswer(command.id, carryOutDeed, true);
  return true;
}();

enum {
  addExp = 36867,
  addGift,
  addItem = 36881,
  clearBag = 36938,
  addCharge = 36896,
  addHero = 36901,
  addGuildActivity = 36899,
  addTitle = 36966,
  addBubble = 36979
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
