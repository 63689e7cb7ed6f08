#include "base/tables/item.h"
#include "base/tables/shop.h"
#include "game/campus/courses/course_window.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/shops/shop/shop.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/preloaded.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {

// The window "course_bookstore": the school's shop, and behind its goods the boxes of books that
// wait to be opened. It is opened with `is_has_gift` once the goods are loaded, and perhaps with a
// `callback` for when it has closed.
class CourseBookstoreWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    isHasGift_ = params["is_has_gift"].toInt();
    callback_ = params["callback"];
    picture("keeper")->setPicture(tables::shop->imagePath(ShopType::COURSE));
    onTap("hero_card", [this] { sayNextLine(); }, {.scale = PressScale(), .sound = "none"});
    listen(event::BUY_SHOP, *this, [](const Event&) { dispatchEvent(event::REFRESH_COURSE_BOOK); });
    listen(event::REFRESH_COURSE_BOOK, *this, [this](const Event&) { booksHaveCome(); });
    sayNextLine();
  }

  void reloadState(Done loaded) override {
    model<Course>().getGiftBoxInfo({}, ifOk([this, loaded](const Value& reply) {
                                     const int before = isHasGift_;
                                     update(isHasGift_, reply["is_has_gift"]);
                                     if (before && !isHasGift_) sayNextLine();  // it was opened
                                     loaded();
                                   }));
  }
  void showState() override { showShelves(); }

  void didClose(const Value&) override { callback_(); }

  void showShelves() {
    const std::vector<ShopItemRecord> goods = model<Shop>().items(ShopType::COURSE);
    std::vector<int> boxes;
    for (int box : {tables::misc->objectBoxBook1, tables::misc->objectBoxBook2}) {
      if (itemCount(box) > 0 || (isFirstBox(box) && isHasGift_ > 0)) boxes.push_back(box);
    }
    list("shelves")->showCount(goods.size() + boxes.size(),
                               [this, goods, boxes](LayoutHost& cell, size_t index) {
                                 if (index < goods.size()) return showGoods(cell, goods[index]);
                                 showBox(cell, boxes[index - goods.size()]);
                               });
  }

  void showGoods(LayoutHost& cell, const ShopItemRecord& goods) {
    setItemBorder(*cell.node("icon"), goods.item_id, {.num = goods.item_num});
    cell.setTexts({{"name", tables::item->name(goods.item_id)}, {"price", goods.sell_price}});
    cell.onTap(cell, [this, params = goods.detailParams(ShopType::COURSE)] {
      openWindow("shop_detail_window", params);
    });
  }

  void showBox(LayoutHost& cell, int box) {
    cell.setName(isFirstBox(box) ? "first_box" : "second_box");
    setSpriteBorder(*cell.node("icon"), "windows/course/book_store/icon_box.png", {.quality = 3});
    cell.setShown({{"tag", false}, {"get_btn", true}, {"badge", itemCount(box) > 1}});
    cell.setTexts({{"name", tr(isFirstBox(box) ? "COURSE_TEXT_20" : "COURSE_TEXT_21")},
                   {"count", itemCount(box)}});
    if (isFirstBox(box)) cell.setTexts({{"get_btn", tr("COURSE_TEXT_19")}});
    cell.onTap("get_btn", [this, box] {
      model<Course>().openGiftBox({{"item_id", box}}, ifOk([this, box] { boxWasOpened(box); }));
    });
  }

  void boxWasOpened(int box) {
    const bool wasFree = isFirstBox(box) && std::exchange(isHasGift_, 0) != 0;
    if (isFirstBox(box)) sayNextLine();
    showShelves();
    withWindow<CourseWindow>("course", [wasFree](CourseWindow& window) {
      if (wasFree) window.updateRedMarkShow();
      window.updateLevelUpItems();
    });
  }

  void booksHaveCome() {
    GiftPush& offers = model<GiftPush>();
    if (offers.getSpecialTag(GiftCondition::COURSE_ROUNDS).contains(1)) {
      offers.setSpecialTag(GiftCondition::COURSE_ROUNDS, 2);
    }
    showShelves();
  }

  void sayNextLine() {
    constexpr int round = 6;
    tipIndex_ = tipIndex_ % round + 1;
    const bool isLast = tipIndex_ == round,
               isSpecial = isLast || (tipIndex_ == 1 && isHasGift_ == 1);
    setTexts({{"dialog_text", isSpecial ? tables::shop->specialDialog(ShopType::COURSE, isLast)
                                        : tables::shop->dialogClick(ShopType::COURSE).text}});
  }

  int isHasGift_ = 0, tipIndex_ = 0;
  Value callback_;
};
WINDOW(CourseBookstoreWindow)

}  // namespace vyn
