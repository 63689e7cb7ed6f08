#include "base/tables/misc.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "game/state/player/player_record.h"
#include "game/state/player/player_table.h"
#include "game/state/player/regenerating_resource.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/clamp_to_now.h"

namespace server {
using vyn::mid;

namespace {

// Fields that are sent with the next reply if they have changed.
const std::vector<std::string> money = [] {
  std::vector<std::string> names{"exp", "charge"};
  const Value known = vyn::PlayerRecord().changingFields();
  for (const auto& [name, value] : known.fields()) names.push_back(name);
  return names;
}();

// Fields that only the player's own record has.
const std::vector<std::string> others = vyn::split(
    "player_id player_name lev max_lev max_color region region_name energy_time "
    "spirit_energy_time skill_time buy_mana_times buy_energy_times buy_spirit_energy_times "
    "buy_skill_times buy_glue_times avatar_id avatar_frame_id guild_id formation save_team "
    "save_team_name save_pet story_id story_state guide_id guide_function_ids guide_return_id "
    "fbshare_open comment_open is_commented privilege_left_card_day privilege_month_card_end "
    "max_hero_num "
    "message_pushes left_card_day left_week_card_day left_month_tili_day month_card_end "
    "bubble_info title_info player_type purchases",
    ' ');

// Those of them that are reset each day.
Value countersOfTheDay(const Value& player) {
  Value counters;
  for (const std::string& name : others) {
    if (resetsDaily(name)) counters.set(name, player[name]);
  }
  return counters;
}

// What regenerates over time, and when the last one came.
constexpr std::pair<const char*, const char*> recoveringAmounts[] = {
    {"energy", "energy_time"},
    {"spirit_energy", "spirit_energy_time"},
    {"skill_point", "skill_time"}};

void recover(Value& player, const char* amount, const char* last, double interval, double limit,
             int64_t now) {
  clampToNow(player, last, now);
  int64_t held = player[amount].integer(), since = player[last].integer();
  vyn::RegeneratingResource(held, since, static_cast<int64_t>(interval),
                            static_cast<int64_t>(limit), now);
  player.set(amount, held);
  player.set(last, since);
}

void recoverAll(Value& player, int64_t now) {
  const auto& misc = *vyn::tables::misc;
  recover(player, "energy", "energy_time", misc.energyIncrTime,
          vyn::tables::player->maxEnergy(player["lev"].integer()), now);
  recover(player, "spirit_energy", "spirit_energy_time",
          misc.getValue("spirit_energy_minute").number(),
          misc.getValue("spirit_energy_up_limit").number(), now);
  recover(
      player, "skill_point", "skill_time", misc.skillPointDuration,
      vyn::skillPointLimit(player["vip"].integer(), player["privilege_left_card_day"].integer()),
      now);
}
const AsTimePasses recovery{recoverAll};
// What an answer has taken from a full amount starts to regenerate at once.
const Registered<AfterAnswer> recoveryAfterSpending{
    {[](Value& player, World& world) { recoverAll(player, world.now()); }}};

// Friendship coins have a second name, from when they were points.
const Value& amountOf(const Value& player, const std::string& name) {
  return player[name == "social" ? "friendship_coin" : name];
}

Value changedMoney(const Value& known, const Value& player) {
  Value changes;
  for (const std::string& name : money) {
    const Value& amount = amountOf(player, name);
    if (amount != amountOf(known, name)) changes.set(name, amount);
  }
  // A client whose clock lags would count again what an amount already holds. Nor does it
  // know in time that the card has run out, and the higher limit with it.
  const bool hasOtherCard = player["privilege_left_card_day"] != known["privilege_left_card_day"];
  for (const auto& [amount, since] : recoveringAmounts) {
    if (hasOtherCard || changes.has(amount))
      changes.set(amount, player[amount]).set(since, player[since]);
  }
  if (player["day"] != known["day"]) {
    changes.set("daily_updates", countersOfTheDay(player));
  }
  return changes;
}
const SyncedField economy{"economy_", changedMoney};

Value openedFunctions(const Value& known, const Value& player) {
  bool hasRisen = false;
  for (const char* name : {"lev", "stage", "vip"}) hasRisen |= player[name] != known[name];
  if (!hasRisen) return {};
  const std::vector<int> old = openFunctions(known);
  std::vector<int> opened = openFunctions(player);
  std::erase_if(opened, [&](int id) { return isInTable(old, id); });
  return opened.empty() ? Value() : Value(opened);
}
const SyncedField newFunctions{"new_funcs_", openedFunctions};

}  // namespace

INITIAL_VALUE("player_name") { return "Lamplighter"; }
INITIAL_VALUE("lev") { return 1; }
INITIAL_VALUE("max_lev") { return 100; }
INITIAL_VALUE("max_color") { return vyn::MAX_HERO_COLOR; }
INITIAL_VALUE("mana") { return 20'000; }
INITIAL_VALUE("crystal") { return 600; }
INITIAL_VALUE("energy") { return 60; }
INITIAL_VALUE("spirit_energy") { return 60; }
INITIAL_VALUE("skill_point") { return 10; }
INITIAL_VALUE("conquer_loop_id") { return 1; }
INITIAL_VALUE("comment_open") { return 1; }
INITIAL_VALUE("is_commented") { return 0; }
INITIAL_VALUE("avatar_id") { return 10001001; }
DAILY_RESET("buy_mana_times") { return 0; }
DAILY_RESET("buy_energy_times") { return 0; }
DAILY_RESET("buy_spirit_energy_times") { return 0; }
DAILY_RESET("buy_skill_times") { return 0; }
DAILY_RESET("buy_glue_times") { return 0; }

ANSWER(mid::LOAD_PLAYER_INFO) {
  requireOwnID(request, player);
  Value record;
  for (const std::string& name : money) record.set(name, amountOf(player, name));
  for (const std::string& name : others) record.set(name, player[name]);
  record.set("uid", player["sid"]);
  record.set("func_ids", openFunctions(player));
  record.set("max_energy", vyn::tables::player->maxEnergy(player["lev"].integer()));
  return record;
}

ANSWER(mid::GET_MAXLEVEL) {
  return {{"max_lev", player["max_lev"]}, {"max_color", player["max_color"]}};
}

ANSWER(mid::FUNCTION_CLICK) { return Value::record(); }
ANSWER(mid::SEND_OPERATION_LOG) { return Value::record(); }

}  // namespace server
