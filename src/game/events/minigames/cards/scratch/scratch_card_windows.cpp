#include <map>

#include "base/widgets/price_button.h"
#include "engine/widgets/check_box.h"
#include "game/events/minigames/cards/scratch/scratch_card.h"
#include "game/social/chat/message_manager.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The nine fields of a card, as the player's own and as those that others share.
class ScratchFields {
 public:
  explicit ScratchFields(LayoutHost& host) {
    for (int field = 1; field <= ScratchCard::fields; ++field) {
      Ref<BaseNode> cell = make<BaseNode>();
      cell->loadRes("windows/activities/1055/field");
      cell->setName("field_" + std::to_string(field));
      cell->setPosition(static_cast<float>((field - 1) % 3) * 142,
                        static_cast<float>((ScratchCard::fields - field) / 3) * 142);
      host.node("fields")->addChild(cell);
      cells_.push_back(cell);
    }
  }

  BaseNode& at(int field) const { return *cells_[static_cast<size_t>(field - 1)]; }

  void show(const std::vector<int>& cards) {
    for (int field = 1; field <= ScratchCard::fields; ++field) {
      const int card = nth(cards, field);
      if (card == 0) times_.erase(field);
      at(field).node("cover")->setVisible(card == 0);
      at(field).node("cover")->setOpacity(255);
      showThing(field, card);
    }
  }

  // A coin rubs the cover away. The gift below it counts `times` times.
  void scratch(int field, int card, int times) {
    BaseNode& cell = at(field);
    times_[field] = times;
    showThing(field, card);
    cell.node("cover")->run(fadeOut(0.5));
    const Ref<Node> coin = cell.node("coin");
    const Point begin = coin->position();
    std::vector<Action> way{show_()};
    for (int stroke = 0; stroke < 6; ++stroke) {
      way.push_back(moveBy(0.08, {stroke % 2 ? -84.f : 84.f, -14}));
    }
    way.push_back(hide());
    way.push_back(call([coin, begin] { coin->setPosition(begin); }));
    coin->run(sequence(std::move(way)));
  }

 private:
  static Action show_() { return vyn::show(); }

  void showThing(int field, int card) const {
    const auto& cards = *tables::activityScratchCard;
    const Ref<Node> thing = at(field).node("thing");
    thing->removeAllChildren();
    if (card == 0) return;
    if (cards.isMultiplierCard(card)) {
      return setSpriteBorder(*thing, cards.getIcon(card), {.quality = 5});
    }
    std::vector<Reward> rewards = rewardsOfGift(cards.getGiftID(card));
    const auto times = times_.find(field);
    for (Reward& reward : rewards) reward.count *= times == times_.end() ? 1 : times->second;
    showRewards(*thing, rewards);
  }

  std::vector<Ref<BaseNode>> cells_;
  std::map<int, int> times_;  // by field
};

// "scratch_card": the player's card, the coins, and what lies on the card.
class ScratchCardWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(card_);
    fields_.emplace(*this);
    for (int field = 1; field <= ScratchCard::fields; ++field) {
      fields_->at(field).onTap(*fields_->at(field).node("cover"),
                               [this, field] { scratch(field); });
    }
    setTexts({{"each_price", tr("SCRATCH_EACH", ScratchCard::price())}});
    onTap("btn_new", [this] { changeCard(); });
    node<CheckBox>("btn_auto")->onChange([this](bool) {
      card_.changeAutoStatus(always([this] { showAuto(); }));
    });
    onTap("btn_add", [this] { openWindow("buy_lucky_coin"); });
    onTap("btn_share", [this] { share(); });
    onTap("btn_rule", [this] {
      openWindow("new_text_rule", {{"title_name", "SCRATCH_RULE_TITLE"}, {"rule", "SCRATCH_RULE"}});
    });
    listen(event::ECONOMY_AFTER, *this, [this](const Event&) { showCoins(); });
  }

  bool mayShowState() const override { return !isScratching_; }
  void showState() override {
    fields_->show(card_.randCardGroup());
    showCoins();
    setTexts({{"multiplier", tr("SCRATCH_MULTIPLIER", card_.multiplier())}});
    PriceButton& change = *node<PriceButton>("btn_new");
    if (card_.isWhollyScratched()) {
      change.hidePrice();
    } else {
      change.setPrice(ScratchCard::changePrice());
    }
    showAuto();
    setShown({{"multiplier", card_.multiplier() > 1}, {"free_mark", card_.hasFreeCoin()}});
    node("btn_share")->setVisible(card_.isWhollyScratched());
    list("things")->show(card_.cardGroup(), [](LayoutHost& cell, int card) {
      const auto& cards = *tables::activityScratchCard;
      if (cards.isMultiplierCard(card)) {
        setSpriteBorder(*cell.node("thing"), cards.getIcon(card), {.quality = 5});
      } else {
        showRewards(*cell.node("thing"), rewardsOfGift(cards.getGiftID(card)));
      }
    });
  }
  void showAuto() { node<CheckBox>("btn_auto")->setOn(card_.isAuto()); }
  void showCoins() { setTexts({{"coin_num_txt", selfPlayer().luckyCoin}}); }

  void scratch(int field) {
    if (isScratching_) return;
    if (selfPlayer().luckyCoin < ScratchCard::price()) return openWindow("buy_lucky_coin");
    isScratching_ = true;
    card_.shuffleScratchCard(field, ifOk(
                                        [this, times = card_.multiplier()](const Value& reply) {
                                          playSound("coin");
                                          showScratched(reply["places"].integers(), times);
                                          after(0.6, [this] { endScratching(); });
                                        },
                                        [this] { endScratching(); }));
  }
  // One after the other, so that each multiplier counts for the next gift.
  void showScratched(const std::vector<int>& places, int times) {
    for (int free : places) {
      if (free < 1 || free > ScratchCard::fields) continue;
      const int card = nth(card_.randCardGroup(), free);
      fields_->scratch(free, card, times);
      times = tables::activityScratchCard->timesAfter(card, times);
    }
  }
  void endScratching() {
    isScratching_ = false;
    showState();
  }

  void changeCard() {
    const int price = card_.isWhollyScratched() ? 0 : ScratchCard::changePrice();
    if (selfPlayer().luckyCoin < price) return openWindow("buy_lucky_coin");
    // Two quick taps on the free button mean one new card.
    if (!card_.isUntouched()) return card_.changeCardsGroup();
    offer(*this, {.cost = {{LUCKY_COIN_ICON, price}}, .words = tr("SCRATCH_UNTOUCHED", price)},
          [this] { card_.changeCardsGroup(); });
  }

  void share() {
    MessageManager& chat = model<MessageManager>();
    if (!chat.isCooledDown(MessageManager::WORLD_CHANNEL)) return;
    const Value& details = card_.details();
    chat.say(MessageManager::WORLD_CHANNEL,
             toJson({{"share_gua", 1},
                     {"player_name", selfPlayer().playerName},
                     {"rand_card_group", details["rand_card_group"]},
                     {"scratch_status", details["scratch_status"]},
                     {"card_group", details["card_group"]}}),
             ChatTextType::LUCKY_COIN);
    toast(tr("SCRATCH_SHARED"));
  }

  ScratchCard& card_ = model<ScratchCard>();
  std::optional<ScratchFields> fields_;
  bool isScratching_ = false;
};
WINDOW(ScratchCardWindow)

// "scratch_card_record": a card that somebody has shared.
class ScratchCardRecordWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::vector<int> cards = params["rand_card_group"].integers();
    std::vector<int> shown;
    for (int field = 1; field <= ScratchCard::fields; ++field) {
      const bool isFree = entryAt(params["scratch_status"], field).toInt() == 1;
      shown.push_back(isFree ? nth(cards, field) : 0);
    }
    ScratchFields(*this).show(shown);
  }
};
WINDOW(ScratchCardRecordWindow)

// "buy_lucky_coin": the offers of lucky coins, of which the first is free.
class BuyCoinWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(card_);
    addBlockLayer({.color = {0, 0, 0, 225}});
  }

  void showState() override {
    list("scroll")->show(tables::activityScratchLuckyCoin->ids(), [this](LayoutHost& cell, int id) {
      const auto& offers = *tables::activityScratchLuckyCoin;
      const bool isFree = id == ScratchCard::freeOffer;
      cell.setTexts({{"coin_num_txt", offers.getName(id)},
                     {"price_txt", offers.getSellPrice(id)},
                     {"desc", offers.getDesc(id)}});
      cell.setShown({{"price_txt", !isFree},
                     {"mana_icon", !isFree},
                     {"buy_txt", !isFree},
                     {"get_txt", isFree && card_.hasFreeCoin()},
                     {"have_get_txt", isFree && !card_.hasFreeCoin()}});
      setSpriteBorder(*cell.node("icon_container"),
                      format("windows/activities/1055/coin_%d.png", id), {.quality = 1});
      cell.node("buy_btn")->setStyle(isFree ? "green" : "gold");
      cell.button("buy_btn")->setEnabled(!isFree || card_.hasFreeCoin());
      // Dragging the list sideways doesn't buy anything.
      cell.onTap("buy_btn",
                 [this, id, isFree] {
                   if (isFree) return takeFree();
                   buy(id);
                 },
                 {.limit = {20, unlimited}});
    });
  }

  void takeFree() {
    if (card_.hasFreeCoin()) get(ScratchCard::freeOffer);
  }
  void buy(int id) {
    const auto& offers = *tables::activityScratchLuckyCoin;
    const int price = offers.getSellPrice(id);
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .brings = {{LUCKY_COIN_ICON, offers.getLuckyCoinNum(id)}},
           .words = tr("COST_TO_BUY_LUCKYCOINS", price, offers.getLuckyCoinNum(id)),
           .checksFundsFirst = true},
          [this, id] { get(id); });
  }
  void get(int id) {
    card_.buyLuckyCoins(
        id, ifOk([id] {
          playSound("coin");
          toast(tr("HAVE_GET_NLUCKYCOINS", tables::activityScratchLuckyCoin->getLuckyCoinNum(id)));
        }));
  }

  ScratchCard& card_ = model<ScratchCard>();
};
WINDOW(BuyCoinWindow)

}  // namespace
}  // namespace vyn
