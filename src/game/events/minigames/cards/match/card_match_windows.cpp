#include "base/pictures/effect.h"
#include "game/events/minigames/cards/match/card_match.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

class MatchCard : public LayoutHost {
 public:
  MatchCard() { setupContentView("windows/activities/1161/card_item"); }

  // 0 shows the back.
  void show(int card) {
    setShown({{"bg1", card == 0}, {"bg2", card != 0}});
    const Ref<Node> icon = node("icon_container");
    icon->removeAllChildren();
    if (card == 0) return;
    const auto& cards = *tables::activityCardMatch;
    if (cards.itemId(card) > 0) {
      return setItemAndAddTips(*icon, cards.itemId(card), cards.itemNum(card));
    }
    Ref<Sprite> special = make<Sprite>("windows/activities/1161/main/special_item.png");
    special->setContentSize(icon->contentSize());
    icon->addChild(special);
  }

  // Halfway, when only its edge is seen, the card changes its face.
  void turnTo(int card) {
    node("container")
        ->run(sequence(flip(0.12, 0, 90), call([this, card] { show(card); }), flip(0.12, 90, 0)));
  }
};

// "card_match": the deal lies face down. The player turns two cards at a time; those of a pair stay
// open.
class CardMatchWindow : public BaseWindow {
  static constexpr int columns = 6;

  void willOpen(const Value&) override {
    follow(cards_);
    const Ref<Node> board = node("board");
    for (int place = 1; place <= CardMatch::places; ++place) {
      Ref<MatchCard> card = make<MatchCard>();
      card->setName("card_" + std::to_string(place));
      card->setPosition(static_cast<float>((place - 1) % columns) * 112,
                        static_cast<float>((CardMatch::places - place) / columns) * 142);
      card->onTap(*card->node("container"), [this, place] { turn(place); });
      board->addChild(card);
      places_.push_back(card);
    }
    onTap("btn_memory", [this] {
      openWindow("card_match_memory", {{"details", cards_.details()}});
    });
    onTap("btn_shop", [this] { openCardShop(); });
    onTap("btn_rule", [this] {
      openWindow("new_text_rule",
                 {{"title_name", "CARD_MATCH_RULE_TITLE"}, {"rule", "CARD_MATCH_RULE"}});
    });
    onTap("btn_add", [this] { offerTurns(); });
  }

  // While cards turn, the window shows some that the model already has closed again.
  bool mayShowState() const override { return !isTurning_; }
  void showState() override {
    setTexts({{"turns", tr("CARD_MATCH_TURNS", cards_.turnsLeft())}, {"scores", cards_.scores()}});
    for (int place = 1; place <= CardMatch::places; ++place) {
      places_[static_cast<size_t>(place - 1)]->show(cards_.cardAt(place));
    }
  }

  void turn(int place) {
    if (isTurning_ || cards_.cardAt(place) != 0) return;
    if (cards_.turnsLeft() < 1 && firstPlace() == 0) return offerTurns();
    const int first = firstPlace();
    isTurning_ = true;
    cards_.turn(place,
                ifOk(
                    [this, place, first](const Value& reply) {
                      places_[static_cast<size_t>(place - 1)]->turnTo(reply["card_id"].toInt());
                      after(0.35, [this, place, first, reply] { judge(place, first, reply); });
                    },
                    [this] { endTurn(); }));
  }

  int firstPlace() const { return cards_.details()["first"].toInt(); }

  void judge(int place, int first, const Value& reply) {
    if (first < 1 || first > CardMatch::places) return endTurn();
    if (reply["is_pair"].toInt() == 1) {
      openWindow("card_match_result",
                 {{"card_id", reply["card_id"]}, {"callback", [this] { endTurn(); }}});
      return;
    }
    after(0.7, [this, place, first] {
      for (int closed : {place, first}) places_[static_cast<size_t>(closed - 1)]->turnTo(0);
      after(0.3, [this] { endTurn(); });
    });
  }

  void endTurn() {
    isTurning_ = false;
    showState();
  }

  void offerTurns() {
    const std::optional<int> price = CardMatch::priceOfTurns(cards_.details());
    if (!price) return toast(tr("CARD_MATCH_NO_TURNS"));
    offer(*this,
          {.cost = {{CRYSTAL_ICON, *price}},
           .words = tr("CARD_MATCH_BUY_TURNS", *price),
           .colorMode = ColorMode::ACTIVITY},
          [this] { cards_.buyTurns(); });
  }

  // The server compares the points with the price.
  void openCardShop() {
    openShop(
        *this, {.title = "ACTIVITY_1161_TEXT_4", .follows = &cards_, .window = "card_match_shop"},
        {.goods = [this] { return cards_.goods(); },
         .money = "windows/activities/1161/main/special_item.png",
         .balance = [this] { return cards_.details()["scores"]; },
         .buy = [this](const Goods& goods, int, Done done) { cards_.exchange(goods.id, done); },
         .steps = {ExchangeShop::InStock},
         .soldOut = "ACTIVITY_CARD_MATCH_TEXT4",
         .caption = "ACTIVITY_1161_TEXT_2",
         .limitText = "ACTIVITY_CARD_MATCH_TEXT7",
         .soldOutButton = ExchangeShop::SoldOutButton::Lit});
  }

  CardMatch& cards_ = model<CardMatch>();
  std::vector<Ref<MatchCard>> places_;
  bool isTurning_ = false;
};
WINDOW(CardMatchWindow)

// "card_match_memory": all cards of the deal, each pair side by side.
class ActivityCardMatchMemoryWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"txt_title", tr("ACTIVITY_1161_TEXT_3")}});
    const std::vector<int> cards = params["details"]["cards"].integers();
    const Ref<Node> container = node("card_container");
    for (int slot = 0; slot < CardMatch::places; ++slot) {
      Ref<MatchCard> card = make<MatchCard>();
      card->setPosition(static_cast<float>(slot % 6) * 108 + 10,
                        static_cast<float>(slot / 6) * 138 + 2);
      card->show(nth(cards, slot / 2 + 1));
      container->addChild(card);
    }
  }
};
WINDOW(ActivityCardMatchMemoryWindow)

// "card_match_result": a pair was found. `callback` is called once it has closed.
class ActivityCardMatchResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    for (const auto& [once, forever] :
         {std::pair{"texiao01", "texiao03"}, {"texiao02", "texiao04"}}) {
      const auto light =
          createEffect("skeletons/ui_effect/activity_card_match/activity_card_match");
      if (!light) continue;
      node("card_pos")->addChild(light);
      light->play([&light = *light, forever = forever] { light.play({}, true, {}, forever); },
                  false, {}, once);
    }
    addCard(params["card_id"].toInt(), -20, {-40, -20});
    addCard(params["card_id"].toInt(), 20, {-20, -5});
    onTap("container", [this] { close(); }, {.sound = "ui_close_window"});
  }

  void addCard(int id, float turned, Point place) {
    Ref<MatchCard> card = make<MatchCard>();
    card->show(id);
    card->setAnchor(0.5f, 0.5f);
    card->setScale(1.2f);
    card->setRotation(turned);
    card->setPosition(place);
    card->setVisible(false);
    node("card_pos")->addChild(card, 1);
    after(7. / 15, [&card = *card] { card.setVisible(true); });
  }

  void didClose(const Value&) override { callback_(); }

  Value callback_;
};
WINDOW(ActivityCardMatchResultWindow)

}  // namespace
}  // namespace vyn
