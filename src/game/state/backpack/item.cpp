#include "game/state/backpack/item.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/console.h"
#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/item.h"
#include "engine/core/random.h"
#include "game/state/backpack/enchanting_level.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/player/self_player.h"
#include "names/AttributeType.h"

namespace vyn {
namespace {

Item::Attributes withMainAttributes(const Item::Attributes& plain, int heroType) {
  Item::Attributes all = plain;
  auto convert = [&](int main, int attr, double rate) {
    const double points = lookUp(plain, main);
    if (points > 0) all[attr] = std::ceil(all[attr] + points * rate);
  };
  convert(AttributeType::STRENGTH, AttributeType::HP, STRENGTH_HP_RATE);
  convert(AttributeType::STRENGTH, AttributeType::HUJIA, STRENGTH_HUJIA_RATE);
  convert(AttributeType::WISE, AttributeType::AP, WISE_AP_RATE);
  convert(AttributeType::WISE, AttributeType::MOKANG, WISE_MOKANG_RATE);
  convert(AttributeType::AGILE, AttributeType::AD, AGILE_AD_RATE);
  convert(AttributeType::AGILE, AttributeType::HUJIA, AGILE_HUJIA_RATE);
  convert(AttributeType::AGILE, AttributeType::AD_BAOJI, AGILE_AD_BAOJI_RATE);
  if (plain.contains(heroType)) all[AttributeType::AD] += plain.at(heroType);
  return all;
}

double enhanceRate(int level) { return tables::superEquipEnhance->getRate(level); }

// A dry run of composing from what the bag holds. It doesn't backtrack: the first material that
// can't be had decides.
class TrialComposer {
 public:
  bool compose(int item) {
    const std::vector<int>& materials = tables::item->compose(item);
    const bool needsItself = isInTable(begun_, item);
    if (nth(materials, 1) == 0 || needsItself) return false;

    begun_.push_back(item);
    while (const std::optional<int> missing = firstMissing(item)) {
      if (!compose(*missing)) return false;
    }
    begun_.pop_back();
    for (size_t i = 0; i < materials.size(); ++i) held(materials[i]) -= amount(item, i);
    ++held(item);
    return true;
  }

 private:
  static int amount(int item, size_t material) {
    return nth(tables::item->composeNum(item), static_cast<int>(material) + 1);
  }

  std::optional<int> firstMissing(int item) {
    const std::vector<int>& materials = tables::item->compose(item);
    for (size_t i = 0; i < materials.size(); ++i) {
      int64_t needed = 0;  // a material may be listed twice
      for (size_t before = 0; before <= i; ++before) {
        if (materials[before] == materials[i]) needed += amount(item, before);
      }
      if (held(materials[i]) < needed) return materials[i];
    }
    return {};
  }

  int64_t& held(int item) {
    const auto [place, isNew] = bag_.try_emplace(item);
    if (isNew) place->second = itemCount(item);
    return place->second;
  }

  std::vector<int> begun_;
  std::map<int, int64_t> bag_;
};

}  // namespace

Ref<Item> Item::of(int tableID) {
  Ref<Item> item = make<Item>();
  item->itemID_ = {};
  item->tableID_ = tableID;
  return item;
}

Ref<Item> Item::from(const Value& record) {
  Ref<Item> item = make<Item>();
  item->populate(record);
  return item;
}

void Item::populate(const Value& record) {
  itemID_ = {};
  if (record.has("item_id")) itemID_ = record["item_id"].toInt();
  tableID_ = record["table_id"].toInt();
  moneng_ = record["moneng"].toInt();
  equipLevel_ = record["equip_level"].toInt();
  collected_ = record["is_collected"].integer() != 0;
}

Value Item::toParams() const {
  Value record{{"table_id", tableID_},
               {"moneng", moneng_},
               {"equip_level", equipLevel_},
               {"is_collected", collected_}};
  if (itemID_) record.set("item_id", *itemID_);
  return record;
}

// -- From its row

const std::string& Item::getName() const { return tables::item->name(tableID_); }
const std::string& Item::getDesc() const { return tables::item->desc2(tableID_); }
const std::string& Item::getSubDesc() const { return tables::item->desc1(tableID_); }
int Item::getLevel() const { return tables::item->level(tableID_); }
int Item::getColor() const { return tables::item->quality(tableID_); }

Ref<Node> Item::getIcon(bool gray) const {
  return make<SpriteLoader>(tables::item->icon(tableID_), DefaultImageType::ITEM_ICON,
                            SpriteLoader::Settings{.gray = gray});
}

Ref<Node> Item::getSmallIcon() const { return make<Sprite>(tables::item->smallIcon(tableID_)); }

const Item::Attributes& Item::getAttr() const { return tables::item->attrs(tableID_); }

Item::Attributes Item::getAttrFloat(int heroType) const {
  return withMainAttributes(getAttr(), heroType);
}

// -- Enhancing

Item::Attributes Item::getEnhanceEquipAttr() const {
  if (equipLevel_ < 1) return {};
  Attributes added = getAttr();
  for (auto& [attr, value] : added) value = value * enhanceRate(equipLevel_) - value;
  return added;
}

double Item::getEnhanceEquipAttrByLevel(int attr, int level) const {
  return lookUp(getAttr(), attr) * enhanceRate(level);
}

Item::Attributes Item::getEquipAttrFloat(int heroType, int levels) const {
  Attributes gained = getAttr();
  const double rate = enhanceRate(equipLevel_) - enhanceRate(equipLevel_ - levels);
  for (auto& [attr, value] : gained) value *= rate;
  return withMainAttributes(gained, heroType);
}

// -- Enchanting

void Item::addFumo(int material) { moneng_ += tables::item->moneng(material); }
void Item::removeFumo(int material) { moneng_ -= tables::item->moneng(material); }

static const std::vector<int>& enchantingNeeds(int itemID) {
  static const std::vector<int> none;
  const std::vector<int>& needs = tables::item->fumo(itemID);
  return needs.size() == 1 && needs[0] == 0 ? none : needs;
}

int enchantingLevelOf(int itemID, int points) {
  int level = 0;
  for (int need : enchantingNeeds(itemID)) {
    if ((points -= need) < 0) break;
    ++level;
  }
  return level;
}

const std::vector<int>& Item::getFumoNeed() const { return enchantingNeeds(tableID_); }

int Item::getTotalFumo() const {
  return std::accumulate(getFumoNeed().begin(), getFumoNeed().end(), 0);
}

int Item::getFumoLev() const { return enchantingLevelOf(tableID_, moneng_); }

int Item::getCurrentLevelMoneng() const {
  const std::vector<int>& needs = getFumoNeed();
  const int level = getFumoLev(), fullBar = nth(needs, getMaxFumoStar());
  if (level == getMaxFumoStar()) return fullBar;
  return std::min(moneng_ - std::accumulate(needs.begin(), needs.begin() + level, 0), fullBar);
}

const Item::Attributes& Item::getFumoByLevel(int level) const {
  return tables::item->fumoValuesByLevel(tableID_, level);
}

// -- In the player's bag

int64_t Item::getSelfNum() const { return itemCount(tableID_); }
const std::vector<int>& Item::getCompose() const { return tables::item->compose(tableID_); }
const std::vector<int>& Item::getComposeNum() const { return tables::item->composeNum(tableID_); }
int Item::getCompose(int position) const { return nth(getCompose(), position); }
int Item::getComposeNum(int position) const { return nth(getComposeNum(), position); }
int Item::composeMana() const { return tables::item->composeMana(tableID_); }
bool Item::isHasMaterial() const { return TrialComposer().compose(tableID_); }

// -- As the drop of a stage

void Item::initDrop(const Stage& stage) {
  const auto gap = std::ranges::find_if(stage.waves, &std::vector<int>::empty);
  const int lastWave = std::max(static_cast<int>(gap - stage.waves.begin()), 1);
  const bool isShown = isInTable(stage.shownItems, tableID_);
  if (isShown && !stage.shownMonsters.empty()) {
    drop_ = {lastWave, static_cast<int>(stage.shownMonsters.size())};
    return;
  }

  int wave = lastWave;
  if (stage.dropWeights.empty()) {
    console("================ error drop weight is null ======================");
    console("================ error battleid id " + std::to_string(stage.battleID) +
            " ======================");
  } else {
    // A drop in a wave that isn't fought would be lost.
    wave = std::min(static_cast<int>(dice().weighted(stage.dropWeights)) + 1, lastWave);
  }
  drop_ = {wave, dice().whole(1, std::max(static_cast<int>(nth(stage.waves, wave).size()), 1))};
}

}  // namespace vyn
