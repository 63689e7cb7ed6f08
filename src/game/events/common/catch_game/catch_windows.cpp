#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "engine/scene/input.h"
#include "game/events/common/catch_game/catch_game.h"
#include "game/events/common/loaded_ranking.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/picture_guide.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"
#include "names/AlertType.h"
#include "names/ColorMode.h"
#include "names/ui_align.h"

// The windows around a catching game, apart from the field itself. Each finds its game by its own
// name.
namespace vyn {
namespace {

CatchGame& gameOf(const BaseWindow& window) {
  for (const CatchGameOf& entry : Registered<CatchGameOf>::all()) {
    if (window.name().starts_with(entry.name)) return entry.game();
  }
  throw Error("no catching game has the window " + window.name());
}

class CatchWindow : public BaseWindow {
 protected:
  CatchGame& game() const { return gameOf(*this); }
  // Runs may begin only while the event's games are open.
  void play(void (CatchGame::*start)()) {
    const EventModel& event = game().event;
    if (game().stage() != 1) {
      return toast(tr(event.standing().isOver ? "ACTIVITY_END" : "SAKURA_CLOSED"));
    }
    const int64_t left = event.period().end - serverTime().getServerTime();
    if (CatchGame::isTooLate(event.activity, left)) return toast(tr("CATCH_TOO_LATE"));
    (game().*start)();
  }
};

// -- The way in

class CatchMainWindow : public CatchWindow {
 public:
  void willOpen(const Value&) override {
    const CatchGame::Setup& setup = game().setup;
    follow(game().event);
    setTexts({{"title", tr(setup.title)}, {"rule_text", tr(setup.ruleCaption)}});
    picture("normal_view")->setPicture(setup.view);
    picture("unlimit_view")->setPicture(setup.endlessView);
    node<PriceLabel>("ticket_num")->setMoney(tables::item->icon(setup.ticket));
    node<PriceLabel>("reset_num")->setMoney(tables::item->icon(setup.alsoCounted));
    setShown({{"tickets", setup.ticket != 0}, {"resets", setup.alsoCounted != 0}});
    onTap("exchange_btn", [this] { openShop(); });
    onTap("rule_btn", [this] {
      const CatchGame::Setup& setup = game().setup;
      openWindow(setup.ruleWindow, {{"rule", setup.rule}, {"title_name", setup.ruleTitle}});
    });
    onTap("challege_btn1", [this] { play(&CatchGame::start); });
    onTap("challege_btn2", [this] { play(&CatchGame::startUnlimited); });
    onTap("rank_btn", [this] { game().openRanks(*this); });
    game().endInterrupted();
  }

  void showState() override {
    const CatchGame& game = this->game();
    const int runs = game.unlimitedRuns();
    const int64_t resets = itemCount(game.setup.alsoCounted);
    setTexts({{"crystal_num", selfPlayer().crystal},
              {"reset_num", resets},
              {"ticket_num", game.tickets()},
              {"tip_txt1", game.tickets() > 0
                               ? tr(game.setup.ticketTip)
                               : tr("ACTIVITY_THIRD_DIGLETT_NORMAL_TIP", game.setup.price)},
              {"tip_txt2", runs > 0 ? tr("ACTIVITY_THIRD_DIGLETT_UNLIMIT_TIP", runs)
                                    : tr("ACTIVITY_CHOCOLATE_FRUIT_TEXT11", game.runsToGo())}});
    PriceButton& normal = *node<PriceButton>("challege_btn1");
    normal.setStyle(game.priceOfRun().id == CRYSTAL_ICON ? "gold" : "green");
    setPrice(normal, game.priceOfRun());
    PriceButton& endless = *node<PriceButton>("challege_btn2");
    if (runs > 0) return endless.setPrice(0);
    endless.hidePrice();
  }

 private:
  void openShop() {
    CatchGame& game = this->game();
    vyn::openShop(
        *this, {.title = "EXCHANGE_AWARD", .follows = &game.event, .window = game.window("shop")},
        {.goods = [&game] { return game.goods(); },
         .money = game.setup.money,
         .balance = [&game] { return game.points(); },
         .buy = [&game](const Goods& goods, int count,
                        Done done) { game.exchange(goods.id, count, std::move(done)); },
         .steps = {ExchangeShop::Affordable, ExchangeShop::Count},
         .tooExpensive = "POINT_NOT_ENOUGH",
         .soldOutButton = ExchangeShop::SoldOutButton::Lit});
  }
};

// -- Around a run

// Counts down before the first level and between two; `callback` lets the game go on.
class CatchStartWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    addBlockLayerWithNoTouchEvent({0, 0, 0, 90});
    callback_ = params["callback"];
    const bool isNext = static_cast<bool>(params["is_next"]);
    const bool isEnd = !isNext && !params["is_start"];
    const bool announces = isNext && gameOf(*this).setup.announcesLevels;
    setShown({{"end_container", isEnd}, {"next_container", announces}});
    if (announces) after(1.5, [this] { goOn(); });
    effect_ = createEffect("skeletons/ui_effect/gold_catch/kaunggongdongzuo");
    if (!effect_) return goOn();
    effect_->setVisible(!isEnd);
    node("down_time_container")->addChild(effect_);
    effect_->play([this] { after(0.1, [this] { goOn(); }); }, false, {},
                  isNext ? "texiao02" : "texiao01");
  }

 private:
  // The game begins right now, and a finger that comes down at the same moment has to reach it.
  void goOn() {
    std::exchange(callback_, {})();
    closeWindow(name(), {.immediately = true});
    input().allowTaps();
  }

  Value callback_;
  Ref<SpineEffect> effect_;
};

class CatchGraphicWindow : public PictureGuideWindow {
 public:
  void willOpen(const Value& params) override {
    const CatchGame::Setup& setup = gameOf(*this).setup;
    const Value asked = setup.hasOnePicture ? Value() : params;
    const int first = asked["nowPage"].toInt(1), pages = asked["pageNum"].toInt(1);
    PictureGuide guide{.title = setup.guideTitle, .page = pages > 1 ? first : 1};
    guide.closed = params["callback"];
    for (int page = pages > 1 ? 1 : first; std::ssize(guide.pictures) < pages; ++page) {
      guide.pictures.push_back(setup.pictures + std::to_string(page) + ".png");
      guide.captions.push_back(setup.captions + std::to_string(page));
    }
    showGuide(std::move(guide));
  }
};

// Lies over the field in which the run has ended, and closes it.
class CatchResultWindow : public CatchWindow {
 public:
  void willOpen(const Value& params) override {
    score_ = params["score"].toInt();
    addBlockLayerWithNoTouchEvent();
    const bool isUnlimited = params["bt_type"].integer() == CatchGame::Unlimit;
    setShown({{"unlimit_container", isUnlimited},
              {"limit_container", !isUnlimited},
              {"close_limit", isUnlimited},
              {"restart_btn_limit", isUnlimited},
              {"close", !isUnlimited},
              {"restart_btn", !isUnlimited}});
    if (isUnlimited) {
      showUnlimited(params);
    } else {
      showNormal();
    }

    auto leave = [this] {
      closeWindow(game().setup.field);
      close();
    };
    onTap("close", leave);
    onTap("close_limit", leave);
    for (const char* button : {"restart_btn", "restart_btn_limit"}) {
      onTap(button, [this, isUnlimited] {
        play(isUnlimited ? &CatchGame::startUnlimited : &CatchGame::start);
      });
    }
    onTap("double_btn", [this] { offerTenfold(); });
  }

 private:
  void showUnlimited(const Value& params) {
    hideTenfold();
    const int runs = game().unlimitedRuns();
    setTexts({{"score_text8", tr("GET_POINT_TEXT") + " " + num2ThousandsStr(score_)},
              {"score_text5", params["wave_nums"].integer()},
              {"score_text7", runs}});
    setShown({{"cost_txt", false}});
    button("restart_btn_limit")->setEnabled(runs > 0);
    game().rank(ifOk([this](const Value& reply) {
      const Value& best = reply["self_info"];
      if (best["rank"].toInt() < 1) return;
      setTexts({{"record", tr("CATCH_RECORD", best["score"], best["rank"])}});
    }));
    const std::vector<Reward> rewards = rewardsOf(params["awards"]);
    const bool hasReward = !rewards.empty() && rewards[0].count > 0;
    for (const char* part : {"icon_container", "score_text1", "score_text2", "score_text3",
                             "score_text5", "score_text6"}) {
      node(part)->setVisible(hasReward);
    }
    if (!hasReward) {
      node("score_text8")->setPosition(node("score_text8")->position() - Point{0, 56});
      return;
    }
    showRewards(*node("icon_container"), {{rewards[0].id, 0}});
    setTexts({{"score_text6", countText(rewards[0].count, "X")}});
  }

  void showNormal() {
    picture("limit_view")->setPicture(game().setup.money);
    const bool hasTicket = game().tickets() > 0;
    setTexts({{"score_txt", score_},
              {"cost_txt", hasTicket ? tr("ACTIVITY_CHOCOLATE_FRUIT_TEXT4")
                                     : tr("ACTIVITY_CHOCOLATE_FRUIT_TEXT3", game().setup.price)}});
    setPrice(*node<PriceButton>("restart_btn"), game().priceOfRun());
    node<PriceButton>("double_btn")->setPrice(tables::misc->activityChocolateFritDoubleCost);
    if (score_ <= 0) hideTenfold();
  }

  // The others move into its place.
  void hideTenfold() {
    if (!node("double_btn")->visible()) return;
    setShown({{"double_btn", false}, {"double_txt", false}});
    for (const char* part : {"close", "restart_btn", "cost_txt"}) {
      node(part)->setPosition(node(part)->position() + Point{103, 0});
    }
  }

  void offerTenfold() {
    if (game().event.standing().isOver) return toast(tr("ACTIVITY_END"));
    const int price = tables::misc->activityChocolateFritDoubleCost;
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("ACTIVITY_THIRD_DIGLETT_TEN_TIMES_COST_TIP", price),
           .checksFundsFirst = true,
           .colorMode = ColorMode::ACTIVITY,
           .window = "alert_green",
           .settings = {{"align", ui_align::CENTER}}},
          [this] { game().multiply(ifOk([this] { showTenfold(); })); });
  }

  void showTenfold() {
    notice(tr("ACTIVITY_THIRD_DIGLETT_DOUBLE_GET_TIP", score_ * 10),
           [this] {
             hideTenfold();
             setTexts({{"score_txt", score_ * 10}});
           },
           {{"colorMode", ColorMode::ACTIVITY}, {"align", ui_align::CENTER}});
  }

  int score_ = 0;
};

// -- Kept for games that stop between two levels for a question or a message

class CatchNextStageWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    addBlockLayerWithNoTouchEvent();
    after(3, [callback = params["callback"]] { callback(); });
  }
};

// One line with an answer: `callback` gets whether the player agrees. With `touchClose` a tap
// beside it closes it without one.
class CatchConfirmWindow : public MessageBox {
 public:
  void willOpen(const Value& params) override {
    if (!params["touchClose"]) addBlockLayerWithNoTouchEvent({0, 0, 0, 0});
    setTexts({{"cost_tip_txt", params["message"][0].text()}});
    const Value callback = params["callback"];
    if (params["alertType"].integer() == AlertType::CONFIRM) {
      node("close")->setVisible(false);
      node("sure_btn")->setPosition(263, node("sure_btn")->position().y);
    }
    auto answer = [callback](bool agrees) {
      return Answer{.callback = [callback, agrees] { callback(agrees); }, .before = 0};
    };
    onTap("close", [this, answer] { press(answer(false)); });
    onTap("sure_btn", [this, answer] { press(answer(true)); }, {.sound = "ui_close_window"});
  }
};

WINDOW(CatchMainWindow)
WINDOW(CatchStartWindow)
WINDOW(CatchGraphicWindow)
WINDOW(CatchResultWindow)
WINDOW(CatchNextStageWindow)
WINDOW(CatchConfirmWindow)

}  // namespace

void CatchGame::finish(BaseWindow& field, int mode, int score, int levelsCleared) {
  end(mode, score, levelsCleared,
      field.ifOk(
          [this, mode, score, levelsCleared](const Value& reply) {
            openWindow(window("result"), {{"bt_type", mode},
                                          {"score", reply["score"].toInt(score)},
                                          {"wave_nums", reply["wave_nums"].toInt(levelsCleared)},
                                          {"awards", reply["awards"]}});
          },
          [&field](const Value& reply) {
            if (!reply.has("error_code")) toast(tr("NET_WORK_ERROR_TEXT"));
            field.close();
          }));
}

void CatchGame::openRanks(BaseWindow& asker) {
  openLoadedRanking(asker, {.title = "RANKING_LIST", .window = window("rank")}, std::cref(rank),
                    [](const Value& reply) {
                      return Ranking{.players = reply["rank_info"],
                                     .score = "score",
                                     .scoreTitle = tr("JIFEN_TIP"),
                                     .own = reply["self_info"]};
                    });
}

}  // namespace vyn
