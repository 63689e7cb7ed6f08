#include "base/console.h"
#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/heroes/library/library_rules.h"
#include "game/items/backpack/backpack_window.h"
#include "game/items/common/item_screens.h"
#include "game/items/common/item_texts.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/window.h"
#include "names/ConsumeItemType.h"
#include "names/mid.h"

// The windows that use up an item of the bag for something else.
namespace vyn {
namespace {

// Opens {item_id, gift_id, num}, or one without a number. The window closes when that is done.
void openGift(BaseWindow& window, const Value& params) {
  const int item = params["item_id"].toInt();
  Ask(selfPlayer(), mid::EXCHAGE_CODE_HERO, params)
      .spend(item, params["num"].integer(1))
      .grant("awards")
      .grant("spirit_awards")
      .onOk([item](const Value&) {
        withBackpack([item](BackpackWindow& bag) {
          bag.updateItemDetail(item);
          bag.refreshDisplayOption();
        });
      })
      .then(window.ifOk([&window] { window.close(); }));
}

int firstItemOf(int gift) { return nth(tables::gift->items(gift), 1); }

// The window "giftbag_use": how many of `item_id`? By its `item_type` they are drunk, given to a
// hero or opened.
class GiftbagUseWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    params_ = params;
    item_ = params["item_id"].toInt();
    const int64_t held = itemCount(item_);
    showItemIcon(*node("img_icon"), item_);
    setTexts({{"name_text", tables::item->name(item_)}});
    showHeldCount(*this, "num_txt", "jian_txt", held);
    picker_.nodes = {.minus = "decrease_button",
                     .plus = "increase_button",
                     .max = "max_button",
                     .count = "use_num_txt"};
    picker_.attach(*this, {.max = isType(ConsumeItemType::LOVE_ITEM) ? maxPresents(held) : held},
                   {});
    node<EditBox>("num_panel")->onEdit([this](EditEvent event) { type(event); });
    button("use_btn")->setEnabled(picker_.max() > 0);
    onTap("use_btn", [this] { use(); });
    onTap("cancel_btn", [this] { close(); });
  }

  bool isType(int type) const { return params_["item_type"].toInt() == type; }

  // No more presents than it takes to fill the hero's favour.
  int64_t maxPresents(int64_t held) const {
    return std::min(held, giftsToFillFavor(params_["hero_table_id"].toInt(), item_,
                                           params_["favor_degree"].toInt()));
  }

  // The box lies over the count, and has a text only while the player types.
  void type(EditEvent event) {
    if (event != EditEvent::Began && event != EditEvent::Return) return;
    EditBox& box = *node<EditBox>("num_panel");
    const bool begins = event == EditEvent::Began;
    const Value typed = box.text();
    box.setText("");
    box.setPlaceholder(begins ? tr("CHAT_INPUT_MESSAGE") : "");
    setShown({{"use_num_txt", !begins}});
    if (begins || typed.view().empty()) return;
    const int count = typed.toInt();
    if (count > 0 && count <= picker_.max()) return picker_.setCount(count);
    toast(tr("BAG_IMPORT_TIP"));
  }

  Done refreshingAndClosing(std::vector<const char*> bags) {
    return ifOk([this, bags] {
      for (const char* name : bags) {
        withWindow<BackpackWindow>(name, [](BackpackWindow& bag) { bag.updateItems(); });
      }
      close();
    });
  }

  void use() {
    const int count = picker_.count();
    const Value amount{{"item_id", item_}, {"item_num", count}};
    if (isType(ConsumeItemType::ENERGY_ITEM)) {
      selfPlayer().useEnergyItem(amount, refreshingAndClosing({"backpack", "equipment_backpack"}));
    } else if (isType(ConsumeItemType::SKILL_POINT)) {
      selfPlayer().useSkillPointItem(amount, refreshingAndClosing({"backpack"}));
    } else if (isType(ConsumeItemType::LOVE_ITEM)) {
      givePresents(count);
    } else if (isInTable(tables::misc->selectEquipGiftIDs, item_)) {
      chooseEquipment(count);
    } else {
      openGift(*this, {{"item_id", item_}, {"gift_id", params_["gift_id"]}, {"num", count}});
    }
  }

  void givePresents(int count) {
    withWindow<GiftBoxScreen>("hero_gift_box", [&](GiftBoxScreen& box) {
      box.addFavorOrMarried(
          {{"gift_id", item_}, {"gift_num", count}, {"partner_id", params_["partner_id"]}},
          params_["item_node"].as<Node>());
    });
    close();
  }

  void chooseEquipment(int count) {
    bool isWhole = true;
    for (int gift : tables::item->gifts(item_)) {
      if (firstItemOf(gift) != 0) continue;
      console(format("%d has no id in gift", gift));
      isWhole = false;
    }
    if (!isWhole) return;
    vyn::openWindow("select_equip", {{"itemID", item_}, {"num", count}});
    close();
  }

  Value params_;
  int item_ = 0;
  CountPicker picker_;
};
WINDOW(GiftbagUseWindow)

// The pieces that come instead of a hero who has already joined. Nothing for others and for items.
std::optional<Reward> piecesInsteadOf(int hero) {
  if (!tables::hero->has(hero) || !selfPlayer().getHeroIgnoreAwaken(hero)) return {};
  return Reward{tables::hero->stoneID(hero), TotalStarSuipian[tables::hero->initialStar(hero)]};
}

// The window "exchage_code_hero": one of the heroes that the item `itemID` invites.
class ExchangeCodeHeroReward : public BaseWindow {
  void willOpen(const Value& params) override {
    addBlockLayer({.color = {0, 0, 0, 225}});
    item_ = params["itemID"].toInt();
  }

  void showState() override {
    constexpr float gap = 40;
    Node& container = *node("container");
    container.removeAllChildren();
    const Size room = container.contentSize();
    Node& row = container.add(make<Node>());
    float x = 0;
    int number = 0;
    for (int gift : tables::item->gifts(item_)) {
      Node& card = row.add(getHeroCard(*Hero::fromTable(firstItemOf(gift))));
      card.setScale(room.height / card.contentSize().height);
      card.setAnchor(0, 0);
      card.setPosition(x, 0);
      TextButton& choose = row.add(make<TextButton>(tr("BACKPACK_CHOOSE")));
      choose.setName(format("choose_%d", ++number));
      choose.setStyle("green");
      choose.setPosition(x + card.bounds().width / 2, -50);
      const int hero = firstItemOf(gift);
      std::string comes = tables::hero->name(hero);
      if (const auto pieces = piecesInsteadOf(hero)) {
        comes = pieces->text();
        Label& note = row.add(make<Label>(tr("BACKPACK_HERO_IS_HERE", pieces->count), 20));
        note.setAnchor(0.5f, 0.5f);
        note.setPosition(x + card.bounds().width / 2, room.height + 14);
      }
      onTap(choose, [this, gift, comes] {
        confirm(tr("BACKPACK_CHOOSE_SURE", comes), [this, gift] {
          openGift(*this, {{"item_id", item_}, {"gift_id", gift}});
        });
      });
      x += card.bounds().width + gap;
    }
    row.setContentSize({std::max(x - gap, 1.0f), room.height});
    row.setScale(std::min(1.0f, room.width / row.contentSize().width));
    row.setAnchor(0.5f, 0.5f);
    row.setPosition(middleOf(container));
  }

  int item_ = 0;
};
WINDOW(ExchangeCodeHeroReward)

// The windows "select_equip" and "select_sx": one of the gifts of `itemID`, `num` times.
class SelectGiftWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int item = params["itemID"].toInt(), count = params["num"].toInt(1);
    setTexts({{"title", tables::item->name(item)}});
    list("list")->show(tables::item->gifts(item), [=, this](LayoutHost& cell, int gift) {
      const Reward first{firstItemOf(gift), int64_t{nth(tables::gift->itemNum(gift), 1)} * count};
      const std::string name =
          first.isHero() ? tables::hero->name(first.id) : tables::item->name(first.id);
      std::string comes = first.count > 1 ? first.text() : name;
      std::string held = first.isHero() ? "" : tr("HAS_NUM", itemCount(first.id));
      if (const auto pieces = piecesInsteadOf(first.id)) {
        comes = pieces->text();
        held = tr("BACKPACK_HERO_IS_HERE", pieces->count);
      }
      showRewards(*cell.node("icon"), {first});
      cell.setTexts({{"name", name}, {"held", held}});
      cell.onTap("choose", [=, this] {
        confirm(tr("BACKPACK_CHOOSE_SURE", comes),
                [=, this] {
                  openGift(*this, {{"item_id", item}, {"gift_id", gift}, {"num", count}});
                },
                {{"rcallBefore", 0}});
      });
    });
  }
};
WINDOW(SelectGiftWindow)

// The window "open_activity_item": opens one of `itemId`. What it held comes with the reply.
class OpenActivityItemWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int item = params["itemId"].toInt();
    showItemIcon(*node("icon"), item, itemCount(item));
    setTexts({{"title", tables::item->name(item)}, {"desc", getItemDesc(item)}});
    onTap("open_btn", [this, item] {
      selfPlayer().openActItem({{"item_id", item}}, ifOk([this] {
                                 withBackpack([](BackpackWindow& bag) { bag.updateItems(); });
                                 close();
                               }));
    });
  }
};
WINDOW(OpenActivityItemWindow)

// The window "exchange_item": one of the Item `item` for one of what it can become, again and
// again.
class ExchangeItemWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Item> item = params["item"].as<Item>();
    if (!item) throw Error("exchange_item: there is no item");
    item_ = item->getTableID();
    showItemIcon(*node("own_icon"), item_);
    explainWhileHeld(*node("own_icon"), item_, {});
    showTitle();
    list("container")
        ->show(tables::item->canExchangeItem(item_), [this](LayoutHost& cell, int target) {
          showItemIcon(*cell.node("icon"), target);
          cell.setShown({{"chosen", target == target_}});
          explainWhileHeld(cell, target, [this, target] { choose(target); });
        });
    onTap("button_ok", [this] { exchange(); });
  }

  void showTitle() {
    setTexts({{"tittle", tr("EXCHANG_ITEM_TITTLE", tables::item->name(item_), itemCount(item_))}});
  }

  void explainWhileHeld(Node& icon, int item, std::function<void()> tapped) {
    auto open = [this, &icon, item] {
      Value params{{"id", item}};
      if (item != item_) params.set("itemHeroList", itemHeroList(item));
      if (const auto tips = vyn::openWindow("new_item_tips", params))
        adaptToWorldPosition(icon, *tips);
    };
    onTap(icon, std::move(tapped),
          {.scale = PressScale(), .limit = {20, unlimited}, .press = open, .release = [] {
             closeWindow("new_item_tips");
           }});
  }

  void choose(int target) {
    target_ = target;
    size_t index = 0;
    for (int shown : tables::item->canExchangeItem(item_)) {
      if (const auto cell = list("container")->cell(index++))
        cell->setShown({{"chosen", shown == target}});
    }
  }

  void exchange() {
    if (itemCount(item_) < 1) return toast(tr("EXCHANGE_ITEM_ABSENCE"));
    if (target_ == 0) return toast(tr("EXCHANGE_CHOOSE_TIP"));
    if (!checkBagRoom({{target_, 1}})) return;
    Ask(selfPlayer(), mid::EXCHANGE_ITEM, {{"item_id", target_}})
        .spend(item_, 1)
        .grant(
            [target = target_](const Value&) {
              return Value{{"item_id", target}, {"item_num", 1}};
            },
            Show::ByCaller)
        .onOk([](const Value&) {
          withBackpack([](BackpackWindow& bag) { bag.updateItems(); });
          toast(tr("EXCHANGE_SUCCESS"));
        })
        .then(ifOk([this] { showTitle(); }));
  }

  int item_ = 0, target_ = 0;
};
WINDOW(ExchangeItemWindow)

}  // namespace
}  // namespace vyn
