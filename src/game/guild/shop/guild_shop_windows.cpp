#include "base/data/lists.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/members/guild_hall.h"
#include "game/shops/shop/shop_window.h"
#include "game/ui/window.h"
#include "names/ShopType.h"

namespace vyn {
namespace {

// The shops that the chapters of the guild's campaign have opened.
class GuildShopWindow : public ShopWindow {
  void willOpen(const Value& params) override {
    closeOnGuildLoss(*this);
    ShopWindow::willOpen(params);
  }

  std::vector<int> getOpenList() const override { return shop_.getGuildOpenList(); }
  bool isOpen(int shopType) const override { return isInTable(shop_.getGuildOpenList(), shopType); }
  void updateTime() override { setTexts({{"txt_time", tr("SHOP_AUTO_REFRESH_TIP")}}); }
  std::string changeWindow() const override { return "guild_shop_change"; }

  Value refreshQuestion(int64_t cost) const override {
    return Value::list({tr("TEAM_DUNGEON_SHOP_REFRESH", cost),
                        tr("SHOP_REFRESH_CONTINUE", shop_.refreshTimes(shopType_))});
  }

  bool mayRefresh(int64_t cost) const override {
    if (tables::shop->isTeamShop(shopType_) != 1 || selfPlayer().teamDungeonCoin >= cost) {
      return true;
    }
    toast(tr("TEAM_DUNGEON_COIN_REFRESH_ABSENCE"));
    return false;
  }
};
WINDOW(GuildShopWindow)

class GuildShopChangeWindow : public ShopChangeWindow {
  void willOpen(const Value& params) override {
    ShopChangeWindow::willOpen(Value(params).set("window", "guild_shop"));
    setTexts({{"title", tr("GUILD_CHAPTER_SHOPS")}});
  }
  void initShopList() override { shopOpenList = shop.getGuildOpenList(); }
};
WINDOW(GuildShopChangeWindow)

// Which shops are listed depends on the guild's chapters.
void loadChapterShops(Done done) {
  Shop& shop = model<Shop>();
  model<GuildCampaign>().loadGuildMap(doneIfOk(
      shop, [&shop, done] { shop.loadShopList({}, done); }, done));
}

const Registered<Feature> chapterShops{{.name = "guild_shop",
                                        .refusal = guildRefusal,
                                        .load = loadChapterShops,
                                        .open = [](const Value& params, const Value&) {
                                          if (model<Shop>().getGuildOpenNum() == 0)
                                            return toast(tr("GUILD_NO_CHAPTER_SHOP"));
                                          openWindow("guild_shop", params);
                                        }}};

const Registered<GuildButton> coinShopButton{{.id = "shop",
                                              .order = 50,
                                              .text = "GUILD_COIN_SHOP",
                                              .picture = "images/icon/function/shop.png",
                                              .params = {{"shop_type", ShopType::GUILD}}}};

const Registered<GuildButton> chapterShopButton{{.id = "guild_shop",
                                                 .order = 60,
                                                 .text = "GUILD_CHAPTER_SHOPS",
                                                 .picture = "images/icon/function/treasure.png"}};

}  // namespace
}  // namespace vyn
