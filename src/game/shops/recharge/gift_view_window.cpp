#include "base/phone/store.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "game/shops/gift_push/gift_push_table.h"
#include "game/shops/recharge/charges.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"
#include "names/DefaultImageType.h"

namespace vyn {
namespace {

// The window "gift_view": all that a gift bag holds. Its params:
//
//   gift_data   {charge_id, end_time}; the end is -1 for a bag without one
//   is_push     it is one of the offers that the game makes, not of the crystal shop
class GiftViewWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const bool isPush = static_cast<bool>(params["is_push"]);
    const BundleTable& table =
        isPush ? static_cast<const BundleTable&>(*tables::giftPush) : *tables::giftbag;
    const int id = params["gift_data"]["charge_id"].toInt();
    const int64_t end = params["gift_data"]["end_time"].integer(-1);
    if (end != -1 && end <= serverTime().getServerTime()) {
      toast(tr("GIFT_VIEW_OVER"));
      return close();
    }

    setTexts({{"title", table.chargeName(id)},
              {"txt_crystal", tr("RECHARGE_BAG_CRYSTALS", table.diamond(id))},
              {"txt_old_price", storePrice(table.originalCharge(id))},
              {"txt_price", storePrice(table.charge(id))},
              {"fnt_present", tr("GIFT_VIEW_WORTH", table.totalValue(id))}});
    const int skinCoins = tables::gift->skinCoin(table.giftId(id));
    setTexts({{"txt_skin_coin", skinCoins}});
    setShown({{"txt_skin_coin", skinCoins > 0},
              {"old_price", table.originalCharge(id) > table.charge(id)},
              {"down_time_txt", end != -1}});
    // The title of a bag is a picture; that of an offer is a text, which its own window shows.
    if (!isPush && !table.title(id).empty()) {
      node("bg_title")
          ->add(make<SpriteLoader>(table.title(id), DefaultImageType::COMMON_TITLE))
          .setAnchor(0.5f, 0.5f);
      label("title")->setVisible(false);
    }
    list("scroll")->show(contentsOf(id, table.giftId(id)), showLine);
    if (end != -1) {
      auto timeLeft = [](int64_t left) {
        return tr("VIP_WINDOW_TEXT_16") + ":" + timeFormatAsHMS(static_cast<double>(left));
      };
      countdown("down_time_txt", end, {.format = timeLeft, .atZero = AtZero::Close});
    }
    onTap("buy_btn", [this, &table, id] {
      storeBuy({id, table.iosProductID(id), Value(table.charge(id)).text(), table.chargeName(id)},
               model<Charges>().getNewIDs());
      close();
    });
  }

 private:
  struct Line {
    Reward thing;
    std::string name, count;
  };

  static std::vector<Line> contentsOf(int id, int gift) {
    constexpr int bagWithHero = 90002082, bagWithRedPackets = 90002189, redPacket = 50001043;
    std::vector<Line> lines;
    if (id == bagWithHero) {
      lines.push_back({{.picture = "images/icon/black_bg.png"}, tr("RANDOM_3_STAR_GIRL"), "x1"});
    }
    if (id == bagWithRedPackets) lines.push_back({{redPacket}, tr("RANDOM_RED_PACKETS"), "x?"});

    const GiftTable& gifts = *tables::gift;
    auto add = [&](const Reward& thing, const std::string& name) {
      if (thing.count > 0) lines.push_back({thing, name, countText(thing.count)});
    };
    for (const Reward& item : getFormatItemsByIdNums(gifts.items(gift), gifts.itemNum(gift))) {
      add(item, item.isHero() ? tables::hero->name(item.id) : tables::item->name(item.id));
    }
    add({MANA_ICON, gifts.mana(gift)}, tr("COIN"));
    add({ENERGY_ICON, gifts.energy(gift)}, tr("ENERGY"));
    return lines;
  }

  static void showLine(LayoutHost& cell, const Line& line) {
    Node& icon = *cell.node("icon_container");
    line.thing.showIcon(icon, false);
    addRewardTips(icon, line.thing);
    cell.setTexts({{"name_txt", line.name}, {"num_txt", line.count}});
  }
};

WINDOW(GiftViewWindow)

}  // namespace
}  // namespace vyn
