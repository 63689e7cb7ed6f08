#include "game/heroes/enchant/enchanting.h"

#include "base/look_up.h"
#include "base/names/constants.h"
#include "base/tables/daily_consume.h"
#include "base/tables/item.h"
#include "base/text/text.h"
#include "game/state/player/self_player.h"
#include "names/DailyConsumeType.h"
#include "names/ItemType.h"
#include "names/mid.h"

namespace vyn {

EnchantChoice::EnchantChoice(const Item& item)
    : preview_(Item::from(item.toParams())), initMoneng(item.getMoneng()) {}

int EnchantChoice::count(int material) const {
  return static_cast<int>(std::ranges::count(materials_, material));
}

void EnchantChoice::add(int material) {
  materials_.push_back(material);
  preview_->addFumo(material);
}

bool EnchantChoice::takeBack(int material) {
  const auto last = std::find(materials_.rbegin(), materials_.rend(), material);
  if (last == materials_.rend()) return false;
  materials_.erase(std::next(last).base());
  preview_->removeFumo(material);
  return true;
}

int EnchantChoice::getTotalFumo() const {
  return std::max(std::min(preview_->getMoneng(), preview_->getTotalFumo()) - initMoneng, 0);
}

int64_t EnchantChoice::price() const {
  return static_cast<int64_t>(getTotalFumo() * tables::item->fumoMana(preview_->getTableID()));
}

MODEL(Enchanting)

std::vector<Backpack::Entry> Enchanting::getMonengItems() {
  const Backpack& bag = selfPlayer().getBackpack();
  std::vector<Backpack::Entry> materials = bag.getItemsByTypes({ItemType::CONSUMABLES});
  std::ranges::reverse(materials);
  std::ranges::copy(bag.getItemsByTypes({ItemType::EQUIPMENT, ItemType::REEL,
                                         ItemType::EQUIPMENT_FRAGMENT, ItemType::REEL_FRAGMENT}),
                    std::back_inserter(materials));
  std::erase_if(materials,
                [](const Backpack::Entry& row) { return tables::item->moneng(row.itemID) <= 0; });
  return materials;
}

// What a super hero wears is enhanced instead.
int Enchanting::maxLevelOf(const Hero& hero, int slot) {
  return hero.hasSuperRules() ? 0 : hero.getEquipByIndex(slot)->getMaxFumoStar();
}

bool Enchanting::isFullyEnchanted(const Hero& hero) {
  for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) {
    const Ref<Item> item = hero.getEquipByIndex(slot);
    if (item->isCollected() && item->getFumoLev() < maxLevelOf(hero, slot)) return false;
  }
  return true;
}

static void applyEnchanting(Hero& hero, int slot, const Value& reply) {
  if (reply.has("fumo_lev")) hero.setFumoLevels(reply["fumo_lev"].integers());
  if (reply.has("fumo")) hero.updateFumo(reply["fumo"].toInt(), slot);
}

void Enchanting::enchant(const Ref<Hero>& hero, int slot, const std::vector<int>& materials,
                         Done done) {
  std::map<int, int> counts;
  for (int material : materials) ++counts[material];
  Ask request(*this, mid::FUMO,
              {{"partner_id", hero->getHeroID()}, {"materials", materials}, {"equip_index", slot}});
  for (const auto& [material, count] : counts) request.spend(material, count);
  request.onOk([hero, slot](const Value& reply) { applyEnchanting(*hero, slot, reply); })
      .then(done);
}

void Enchanting::loadQuickTimes() {
  quickTimes = 0;
  ask(mid::DAILY_CONSUNME_LOAD).onOk([this](const Value& reply) {
    // "3|1": one number for each kind of DailyConsumeType.
    quickTimes = nth(splitToNumber(reply["buy_times"].text(), '|'), DailyConsumeType::Magicka);
  });
}

bool Enchanting::hasQuickTimesLeft() const {
  return quickTimes < tables::dailyConsume->getNum(DailyConsumeType::Magicka);
}

int Enchanting::quickPrice() { return tables::dailyConsume->getCost(DailyConsumeType::Magicka); }

void Enchanting::enchantFully(const Ref<Hero>& hero, int slot, Done done) {
  ask(mid::DAILY_CONSUNME, {{"partner_id", hero->getHeroID()},
                            {"equip_index", slot},
                            {"consume_id", DailyConsumeType::Magicka}})
      .onOk([this, hero, slot](const Value& reply) {
        ++quickTimes;
        applyEnchanting(*hero, slot, reply);
      })
      .then(done);
}

}  // namespace vyn
