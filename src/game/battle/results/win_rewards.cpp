#include "game/battle/results/win_rewards.h"

#include <cmath>

#include "base/models/events.h"
#include "base/registered.h"
#include "game/battle/modes/fight.h"
#include "game/battle/results/end_traits.h"
#include "game/state/backpack/item.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"
#include "names/event.h"

namespace vyn {
namespace {

// The hero who has fought may be a copy of the player's.
void creditHeroExp(Value& params) {
  const int cap = tables::player->heroMaxLev(selfPlayer().lev);
  Value before = Value::record();
  for (const Value& gain : params["heroExp"]) {
    const std::string id = gain["partner_id"].text();
    const Ref<Hero> hero = selfPlayer().getHero(gain["partner_id"].integer());
    if (!hero || before.has(id) || gain["exp"].integer() <= 0) continue;
    before.set(id, {{"level", hero->getLevel()}, {"exp", hero->getExp()}});
    hero->setExp(gain["exp"].integer(), cap);
  }
  params.set("expBefore", before);
}

}  // namespace

void gain(Fight& fight, const Value& awards, Show show) {
  selfPlayer().handleRewardsWithoutShow(awards);
  if (show == Show::ByCaller) return;
  for (const Value& award : awards) fight.gained.add(award);
}

std::vector<Reward> countItems(const Value& items) {
  std::map<int, int64_t> counts;
  for (const Value& entry : items) {
    if (const Ref<Item> item = entry.as<Item>()) ++counts[item->getTableID()];
  }
  for (const Reward& entry : rewardsOf(items)) {
    if (entry.count > 0) counts[entry.id] += entry.count;
  }
  std::vector<Reward> rewards;
  for (const auto& [id, count] : counts) rewards.push_back({id, count});
  return rewards;
}

void addToBackpack(const Value& items) {
  for (const Reward& item : countItems(items)) {
    selfPlayer().getBackpack().addItemsByID(item.id, item.count);
  }
}

Value splitAwards(const Value& awards) {
  constexpr int money = -1;
  Value data = Value::record();
  for (const Value& award : awards) {
    if (award["item_num"].integer() <= 0) continue;
    if (award["table_id"].toInt() == money) {
      data.set("mana", award["item_num"]);
    } else {
      data.edit("items").add({{"item_id", award["table_id"]}, {"item_num", award["item_num"]}});
    }
  }
  return data;
}

void creditWin(Value& params, bool withMana) {
  if (params["isCredited"]) return;
  params.set("isCredited", true);
  const int64_t mana = params["mana"].integer();
  if (withMana && mana > 0 && !endTraitsOf(params["campaignType"].toInt()).isManaTold) {
    dispatchEvent(event::ECONOMY, {{"params", {{"mana", selfPlayer().mana + mana}}}});
  }
  addToBackpack(params["items"]);
  for (const Value& record : params["spiritItems"])
    selfPlayer().getBackpack().addSpiritItem(record);
  creditHeroExp(params);
}

void raiseFavor(const Value& degrees, Value& risen) {
  for (const auto& [id, degree] : degrees.fields()) {
    const Ref<Hero> hero = selfPlayer().getHero(Value(id).integer());
    if (!hero || hero->getFavorDegree() >= degree.toInt()) continue;
    risen.set(id, true);
    hero->setFavorDegree(degree.toInt());
  }
}

StudentExp getStudentExp(int base, int multiplier) {
  double ratio = 1;
  for (const MentorRatio& mentor : Registered<MentorRatio>::all()) ratio = mentor.ratio();
  constexpr double roundingError = 1e-9;
  return {std::llround(std::ceil(base * (multiplier + ratio - 1) - roundingError)),
          std::llround(base * (ratio - 1))};
}

}  // namespace vyn
