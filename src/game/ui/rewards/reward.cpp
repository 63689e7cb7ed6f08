#include "game/ui/rewards/reward.h"

#include "base/pictures/placing.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/text/localizer.h"
#include "engine/scene/label.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/spirit_tables.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/icons/spirit_icon.h"

namespace vyn {

std::string Reward::name() const {
  if (!title.empty()) return title;
  if (spirit) return tables::spiritSuit->name(tables::spiritEquip->from(id));
  if (id < 0) return tables::asset->name(id);
  return isHero() ? tables::hero->name(id) : tables::item->name(id);
}

std::string Reward::text() const {
  if (spirit) return name();
  return (id > 0 ? name() + " " : "") + countText(count, "X ");
}

static void showPicture(const std::string& path, Node& square) {
  Ref<Sprite> picture = make<Sprite>(path);
  picture->setScale(square.contentSize().height / picture->contentSize().height);
  displaySpriteOnContainer(picture, square, false);
}

void Reward::showIcon(Node& square, bool showsCount) const {
  if (spirit) {
    setHunqiAndAddTips(square, {.item = spirit});
  } else if (!picture.empty()) {
    showPicture(picture, square);
  } else if (isHero()) {
    setSpriteBorder(square, tables::model->avatar(tables::hero->modelID(id)), {.quality = 5});
  } else if (id != 0) {
    setItemBorder(square, id, {.num = showsCount || id == LUCKY_STAR_ICON ? count : 0});
  }
}

void Reward::showPlainIcon(Node& square) const {
  const std::string& money = tables::asset->transparentIcon(id);
  if (money.empty() || !picture.empty()) return showIcon(square, false);
  showPicture(money, square);
}

bool Reward::isHero() const { return tables::hero->has(id); }

std::vector<Reward> rewardsOfGift(int gift) {
  constexpr int guildCoinAsset = -9, spiritStoneAsset = -10, expAsset = -15;
  const GiftTable& table = *tables::gift;
  std::vector<Reward> rewards{{CRYSTAL_ICON, table.crystal(gift)},
                              {MANA_ICON, table.mana(gift)},
                              {ARENA_COIN_ICON, table.arenaCoin(gift)},
                              {MARCH_COIN_ICON, table.marchCoin(gift)},
                              {expAsset, table.exp(gift)},
                              {SKIN_TICKET_ICON, table.skinCoin(gift)},
                              {SKIN_FRAGMENT_ICON, table.skinFragment(gift)},
                              {ENERGY_ICON, table.energy(gift)},
                              {LUCKY_COIN_ICON, table.luckyCoin(gift)},
                              {guildCoinAsset, table.badge(gift)},
                              {spiritStoneAsset, table.spiritStone(gift)}};
  std::erase_if(rewards, [](const Reward& reward) { return reward.count <= 0; });
  std::ranges::copy(rewardsOf(table.items(gift), table.itemNum(gift)), std::back_inserter(rewards));
  return rewards;
}

// A server sends all money with the id -1 or without one. Its name is the type, or that of a field
// with the amount.
static std::optional<Reward> moneyIn(const Value& entry) {
  const AssetTable& assets = *tables::asset;
  if (entry.has("type")) {
    const std::optional<int> money = assets.getIdByBackendName(entry["type"].text());
    return money ? std::optional(Reward{*money, entry["item_num"].integer()}) : std::nullopt;
  }
  for (const auto& [field, amount] : entry.fields()) {
    const std::optional<int> money = assets.getIdByBackendName(field);
    if (money && amount.integer() > 0) {
      return Reward{*money, entry["item_num"].integer(amount.integer())};
    }
  }
  return std::nullopt;
}

std::vector<Reward> rewardsOf(const std::vector<int>& ids, const std::vector<int>& counts) {
  std::vector<Reward> rewards;
  for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
    rewards.push_back({ids[i], counts[i]});
  }
  return rewards;
}

std::vector<Reward> rewardsOf(const Value& list) {
  std::vector<Reward> rewards;
  for (const Value& entry : list) {
    const Value& id = entry[entry.has("item_id") ? "item_id" : "table_id"];
    const bool isMoney = id.isNothing() || id.toInt() == -1;
    const std::optional<Reward> money = isMoney ? moneyIn(entry) : std::nullopt;
    rewards.push_back(money.value_or(Reward{id.toInt(), entry["item_num"].integer()}));
  }
  return rewards;
}

Value listOf(const std::vector<Reward>& rewards) {
  Value list = Value::list();
  for (const Reward& one : rewards) {
    Value entry{{"item_id", one.id}, {"item_num", one.count}};
    if (one.id < 0) entry.set("type", tables::asset->backendName(one.id));
    list.add(entry);
  }
  return list;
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

Ref<Node> makeRewardLine(const Reward& reward, const RewardLine& look) {
  Ref<Node> line = make<Node>();
  line->setContentSize(look.size);
  Node& icon = line->add(make<Node>());
  icon.setName("icon");
  icon.setContentSize({look.icon, look.icon});
  icon.setAnchor(0.5f, 0.5f);
  icon.setPosition(look.iconAt);
  if (look.framesMoney) {
    reward.showIcon(icon, false);
  } else {
    reward.showPlainIcon(icon);
  }
  Label& text = line->add(make<Label>(reward.text(), look.fontSize));
  text.setName("text");
  text.setTextColor(look.color);
  text.setShrinkWidth(look.size.width - look.textAt.x);
  text.setAnchor(0, 0.5f);
  text.setPosition(look.textAt);
  return line;
}

}  // namespace vyn
