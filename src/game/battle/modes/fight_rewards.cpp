#include "game/battle/modes/fight_rewards.h"

#include "game/battle/modes/fight.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/pet.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/item_icon.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

void append(Value& list, const Value& entries) {
  for (const Value& entry : entries) list.add(entry);
}

Value entryOf(const Value& reward) {
  if (const Ref<Item> item = reward.as<Item>()) {
    return {{"item_id", item->getTableID()}, {"item_num", 1}};
  }
  return reward;
}

// Gold is the only money with a place of its own in the end window.
bool isGold(const Value& reward) {
  if (reward["item_id"].toInt() == MANA_ICON) return true;
  return reward["table_id"].toInt() == -1 && (!reward.has("type") || reward["type"] == "mana");
}

}  // namespace

FightRewards::FightRewards(Fight& fight)
    : fight_(fight), player_(selfPlayer()), expMulti_(selfPlayer().getExpMulti()) {}

void FightRewards::add(const Value& rewards, Place place) {
  if (fight_.isReplay() || !player_.holds()) return;
  Value entries = Value::list();
  for (const Value& reward : rewards) entries.add(entryOf(reward));
  selfPlayer().handleRewardsWithoutShow(entries);
  append(lists_[place], entries);
}

void FightRewards::addCommon(const Value& reply) {
  if (!player_.holds()) return;
  raiseHeroes(reply["exps"]);
  raisePets(reply["pet_exps"]);
  for (const char* favor : {"favor", "partner_favor"}) {
    const Value risen = raiseFavor(reply[favor]);
    for (const auto& [id, hasRisen] : risen.fields()) risen_.set(id, hasRisen);
  }
  for (const char* money : {"star_crystal", "tutorCoin"}) {
    if (reply.has(money)) told_.set(money, reply[money]);
  }
  add(reply["awards"]["awards"], InPopup);
}

void FightRewards::setWindowParams(const Value& params) {
  for (const auto& [name, value] : params.fields()) told_.set(name, value);
}

void FightRewards::begin(const BattleParams& replay) {
  risen_ = replay["favorDegreeUp"];
  if (fight_.isReplay()) return;
  append(lists_[Before], replay["responseData"]["items"]);
  for (const char* awards : {"awards", "memories_awards", "twoYearsAwards"}) {
    append(lists_[InPopup], replay[awards]);
  }
  for (const char* money : {"crystal", "glory"}) {
    const Value& amount = replay[std::string("award_") + money];
    if (amount.integer() <= 0) continue;
    lists_[InWindow].add({{"table_id", -1}, {"type", money}, {"item_num", amount}});
  }
}

// The hero in the fight may be a copy of the player's own.
void FightRewards::raiseHeroes(const Value& exps) {
  const int cap = tables::player->heroMaxLev(selfPlayer().lev);
  for (const Value& gain : exps) {
    const std::string id = gain["partner_id"].text();
    const Ref<Hero> hero = selfPlayer().getHero(gain["partner_id"].integer());
    if (!hero || expBefore_.has(id) || gain["exp"].integer() <= 0) continue;
    expBefore_.set(id, {{"level", hero->getLevel()}, {"exp", hero->getExp()}});
    hero->setExp(gain["exp"].integer(), cap);
  }
}

// The pet may be a copy, too. Its cell in the end window reads `add_exp`.
void FightRewards::raisePets(const Value& exps) {
  const Ref<Pet> fought = fight_.pets(TeamType::A)[0].as<Pet>();
  for (const Value& gain : exps) {
    const Ref<Pet> own = selfPlayer().getPetByID(gain["pet_id"].integer());
    if (!own) continue;
    const int64_t before = fought ? fought->getExp() : 0;
    if (gain["exp"].maybeNumber()) {
      own->setExp(gain["exp"].integer(), tables::player->heroMaxLev(selfPlayer().lev));
    }
    if (fought) fought->notes.set("add_exp", own->getExp() - before);
  }
}

Value FightRewards::params() const {
  Value params{{"mana", fight_.battle().dropManaCount()},
               {"items", Value::list()},
               {"spiritItems", Value::list()},
               {"expBefore", expBefore_},
               {"expMulti", expMulti_},
               {"favorDegreeUp", risen_}};
  for (const Value& reward : lists_[InWindow]) {
    if (isGold(reward)) {
      if (reward["item_num"].integer() > 0) params.set("mana", reward["item_num"]);
    } else {
      params.edit(reward.has("spirit_id") ? "spiritItems" : "items").add(reward);
    }
  }
  for (const auto& [name, value] : told_.fields()) params.set(name, value);
  return params;
}

Value FightRewards::take(Place place) { return std::exchange(lists_[place], {}); }

void FightRewards::showRest(Done done) {
  Value rest = take(InWindow);
  for (Place place : {Before, InPopup}) append(rest, take(place));
  if (!rest.empty() || done) selfPlayer().showRewards(rest, std::move(done));
}

Value raiseFavor(const Value& degrees) {
  Value risen = Value::record();
  for (const auto& [id, degree] : degrees.fields()) {
    const Ref<Hero> hero = selfPlayer().getHero(Value(id).integer());
    if (!hero || hero->getFavorDegree() >= degree.toInt()) continue;
    risen.set(id, true);
    hero->setFavorDegree(degree.toInt());
  }
  return risen;
}

}  // namespace vyn
