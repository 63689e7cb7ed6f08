#include "base/tables/attr.h"
#include "base/tables/item.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/shops/battle_pass/battle_pass_tables.h"
#include "game/shops/shop/shop_detail_window.h"
#include "game/shops/shop/shop_window.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/ItemType.h"
#include "names/ShopType.h"

namespace vyn {
namespace {

// The window "battle_pass_shop": goods for the season's coins, until the season ends.
class BattlePassShopWindow : public ShopWindow {
  std::vector<int> getOpenList() const override { return {ShopType::BATTLE_PASS_SHOP}; }
  std::optional<int64_t> refreshCost() const override { return {}; }
  std::string detailWindow() const override { return "battle_pass_shop_detail"; }

  void updateTime() override {
    countdown("txt_time", tables::passSeason->at(serverTime().getServerTime()).end,
              {.format = [this](int64_t left) { return secondsToString(left); },
               .ended = [this] { updateTime(); }});
  }

  std::string secondsToString(int64_t seconds) const override {
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    std::string text = tr("BATTLE_PASS_TEXT_28");
    if (seconds >= day) text += std::to_string(seconds / day) + tr("BATTLE_PASS_TEXT_29");
    if (seconds >= hour) text += format("%02d", seconds % day / hour) + tr("BATTLE_PASS_TEXT_30");
    if (seconds >= minute)
      text += format("%02d", seconds % hour / minute) + tr("BATTLE_PASS_TEXT_31");
    return text + format("%02d", seconds % minute) + tr("BATTLE_PASS_TEXT_32");
  }
};
WINDOW(BattlePassShopWindow)

// The window "battle_pass_shop_detail": one of its goods, beside the heroes who lack it.
class BattlePassShopDetailWindow : public ShopDetailWindow {
  void willOpen(const Value& params) override {
    ShopDetailWindow::willOpen(params);
    const int item = params["itemID"].toInt();
    setTexts({{"each", tr("SHOP_BUY_ITEM_NUM", params["itemNum"].integer())}});
    showRecommendation(item);
    showWhoLacks(item);
  }

  void showRecommendation(int item) {
    const bool isShown =
        tables::item->type(item) == ItemType::STONE && isFuncOpen(FunctionID::ID_RECOMMEND);
    setShown({{"score_txt", isShown}});
    if (!isShown) return;
    const auto score = model<HeroRecommend>().getHeroRecommendScore(tables::item->heroID(item));
    setTexts({{"score_txt", tr("RECOMMEND_SCORE_TEXT") + ":" + Value(score.value_or(0)).text()}});
  }

  // The three main attributes share a line where they are equal.
  static std::string attributeLines(int item) {
    const auto& all = tables::item->attrs(item);
    std::map<int, double> values(all.begin(), all.end());
    std::vector<std::string> lines;
    auto add = [&](const std::string& name, double value) {
      lines.push_back(name + (value >= 0 ? "+" : "") + Value(value).text());
    };
    auto isLikeFirst = [&](int main) { return values.contains(main) && values[main] == values[1]; };
    if (values.contains(1) && isLikeFirst(2) && isLikeFirst(3)) {
      const auto& name = tables::attr->name;
      add(name(1) + ", " + name(2) + ", " + name(3), values[1]);
      values.erase(values.begin(), values.upper_bound(3));
    }
    for (const auto& [attribute, value] : values) add(tables::attr->name(attribute), value);
    return joinText(lines, "\n");
  }

  std::string description() const override {
    const int item = goods_["itemID"].toInt();
    const ItemTable& table = *tables::item;
    const int type = table.type(item);
    const bool isWorn = type == ItemType::EQUIPMENT || type == ItemType::PET_EQUIP;
    std::string text = isWorn ? attributeLines(item) : getItemUse(item);
    if (type == ItemType::EQUIPMENT_FRAGMENT || type == ItemType::REEL_FRAGMENT ||
        type == ItemType::BOOK_FRAGMENT) {
      const int64_t owned = itemCount(item);
      text += "\n" + tr("FRAGMENT_DESC2", owned, table.itemNum(item));
    }
    if (text.empty() || type == ItemType::BOOK) text = table.desc1(item);
    return table.desc2(item).empty() ? text : text + "\n" + table.desc2(item);
  }

  void showWhoLacks(int item) {
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    std::erase_if(heroes,
                  [item](const Ref<Hero>& hero) { return !hero->getItemHeroHasNotEquip(item); });
    std::ranges::stable_sort(heroes, std::greater(), [](const Ref<Hero>& hero) {
      return std::tuple(hero->getLevel(), hero->getColor(), hero->getZhandouli());
    });
    setShown({{"is_for", !heroes.empty()}});
    if (heroes.empty()) return;
    node("container")->setPosition(node("container")->position() + Point{-100, 0});
    list("is_for_list")->show(heroes, [](LayoutHost& cell, const Ref<Hero>& hero) {
      setAvatarBorder(*hero, *cell.node("item"));
    });
  }
};
WINDOW(BattlePassShopDetailWindow)

}  // namespace
}  // namespace vyn
