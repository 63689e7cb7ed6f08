#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "game/activities/centre/activity.h"
#include "game/activities/draws/draw_result.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/pools/pool_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/library_home_card.h"
#include "game/ui/hero_picker/speak_cell.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/AlertType.h"
#include "names/CardStatus.h"
#include "names/ColorMode.h"
#include "names/SkinDynamicPosType.h"

namespace vyn {
namespace {

constexpr int tabCount = 6;

const Registered<Activity> pots{{.id = Activities::CHOCOLATE, .details = {{"pool", fullPool(1)}}}};

// The skin that the hero wears, else the last awakened card, else the first one.
int shownLook(const Hero& hero) {
  const std::vector<SkinData> looks = hero.getSkinDatas();
  int shown = looks.empty() ? 0 : looks.front().modelID;
  for (size_t i = 1; i < looks.size(); ++i) {
    const SkinData& look = looks[i];
    if (!look.isHave) continue;
    const bool isWorn = !hero.isSkinOn() || look.modelID == hero.getSkinId();
    if (look.cardState == CardStatus::SKIN_CARD && isWorn) return look.modelID;
    if (look.cardState == CardStatus::AWAKE_CARD) shown = look.modelID;
  }
  return shown;
}

// The pots of prizes: chocolate coins draw from one until its grand prize is out. Its param is
// `heroID`, who stands beside them.
class ChocolateAwardPoolsWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    follow(feast_);
    singlePlace_ = node("single")->position();
    showHero(params["heroID"].toInt());
    countdown("remain_time", feast_.period().end,
              {.style = DurationStyle::TwoUnits, .ended = [this] { showTime(); }});
    showTime();
    tabs("pools")->setGuard([](size_t tab) {
      if (tab < tabCount) return true;
      toast(tr("ACTIVITY_CHOCOLATE_AWARD_TIP18"));
      return false;
    });
    onTap("excat_1", [this] { drawPrizes(1); }, {.scale = PressScale()});
    onTap("excat_10", [this] { drawPrizes(severalDraws()); }, {.scale = PressScale()});
    onTap("next_pool", [this] { askForNext(); }, {.scale = PressScale()});
    onTap("btn_rule",
          [this] {
            openWindow("new_text_rule", {{"rule", "ACTIVITY_CHOCOLATE_AWARD_TIP8"},
                                         {"title_name", "ACTIVITY_CHOCOLATE_AWARD_TIP7"}});
          },
          {.scale = PressScale()});
  }

  void showState() override {
    const MiscTable& misc = *tables::misc;
    const int left = awardsLeft(), several = severalDraws();
    const auto count = [](int item) { return num2ThousandsStr(itemCount(item)); };
    setTexts({{"coin", count(misc.activityChocolateSlotMachineItemCoin)},
              {"challege", count(misc.activityChocolateFruitItem)},
              {"saodang", count(misc.activityChocolateCampaignSweepItem)},
              {"chongzhi", count(misc.activityChocolatePoolResetItem)},
              {"item_num", count(misc.activityChocolateItem)},
              {"excat_1", drawText(1)},
              {"excat_10", drawText(several)},
              {"award_num", format("%'d/%'d", left, misc.activityChocolatePoolNum)},
              {"pool_num", pool()}});
    for (const auto& [name, times] : {std::pair("excat_1", 1), std::pair("excat_10", several)}) {
      node<PriceButton>(name)->setPrice(misc.activityChocolatePoolCostNums * times,
                                        itemCount(misc.activityChocolateItem));
    }
    // The single draw stands in the middle when it is alone.
    const bool hasSeveral = left >= 2;
    node("several")->setVisible(hasSeveral);
    node("single")->setPosition(singlePlace_ + Point{hasSeveral ? 0.f : 125.f, 0});
    button("next_pool")->setEnabled(base()["go_next"].toInt() == 1);
    showPools();
  }

 private:
  const Value& base() const { return feast_.details()["pool"]["base_info"]; }
  int pool() const { return feast_.poolNumber(); }
  int drawn(int prize) const {
    return feast_.details()["pool"]["drop_info"][std::to_string(prize)].toInt();
  }

  int awardsLeft() const {
    return drawsOf(pool()).left({{"drawn", feast_.details()["pool"]["drop_info"]}});
  }
  // As many as the player can pay for. If that is fewer than two, the button offers ten.
  int severalDraws() const {
    const int cost = std::max(tables::misc->activityChocolatePoolCostNums, 1);
    const int64_t paid = itemCount(tables::misc->activityChocolateItem) / cost;
    const int draws = static_cast<int>(std::min<int64_t>({paid, awardsLeft(), maxDraws}));
    return draws < 2 ? maxDraws : draws;
  }
  static std::string drawText(int times) {
    return tr("ACTIVITY_CHOCOLATE_NUM" + std::to_string(times)) +
           tr("ACTIVITY_CHOCOLATE_AWARD_TIP19");
  }

  void showTime() {
    const bool isOver = serverTime().getServerTime() >= feast_.period().end;
    setTexts(
        {{"remain_time_text", tr(isOver ? "ACTIVITY_CLOSED" : "ACTIVITY_CHOCOLATE_AWARD_TIP16")}});
    node("remain_time")->setVisible(!isOver);
  }

  // -- What is in them

  // The tabs begin with the pool that is drawn from.
  void showPools() {
    if (firstTab_ == pool()) return showPrizes();
    firstTab_ = pool();
    std::vector<std::string> titles;
    for (int tab = 0; tab < tabCount; ++tab) {
      titles.push_back(tr("ACTIVITY_CHOCOLATE_AWARD_TIP10", pool() + tab));
    }
    titles.emplace_back("...");
    tabs("pools")->look.size = {102, 52};
    tabs("pools")->setTabs(titles, [this](size_t) { showPrizes(); });
    tabs("pools")->choose(0);
  }

  void showPrizes() {
    const int shown = pool() + static_cast<int>(tabs("pools")->chosen().value_or(0));
    const bool isCurrent = shown == pool();
    node("hide_award")->setVisible(!isCurrent);
    std::vector<int> prizes = prizesOfPool(shown);
    const int grand = hasGrandPrize(shown) && !prizes.empty() ? prizes.front() : 0;
    const auto left = [this, isCurrent](int prize) {
      return tables::activityChocolatePoolAward->extractTimes(prize) -
             (isCurrent ? drawn(prize) : 0);
    };
    std::stable_partition(prizes.begin(), prizes.end(),
                          [left](int prize) { return left(prize) > 0; });
    list("scroll")->show(prizes, [grand, left](LayoutHost& cell, int prize) {
      const ActivityChocolatePoolAwardTable& table = *tables::activityChocolatePoolAward;
      const bool isGrand = prize == grand;
      const Reward reward{table.itemId(prize), table.itemNum(prize)};
      showRewards(*cell.node("icon"), {reward});
      cell.setTexts({{isGrand ? "mission" : "mission_commom", reward.name()},
                     {"excat_num_txt", format("%'d/%'d", left(prize), table.extractTimes(prize))}});
      cell.setShown({{"important", isGrand},
                     {"mission", isGrand},
                     {"discraption", isGrand},
                     {"commom", !isGrand},
                     {"mission_commom", !isGrand},
                     {"award_gray", left(prize) <= 0}});
    });
  }

  // -- Drawing

  void drawPrizes(int times) {
    const MiscTable& misc = *tables::misc;
    if (awardsLeft() < 1) {
      toast(tr("ACTIVITY_CHOCOLATE_AWARD_TIP1"));
      if (times == 1) toast(tr("ACTIVITY_CHOCOLATE_POOL_TIP2"));
      return;
    }
    if (itemCount(misc.activityChocolateItem) < misc.activityChocolatePoolCostNums * times) {
      if (feast_.stage() != 1) return toast(tr("CHOCOLATE_TOO_FEW_COINS"));
      confirm(tr("ACTIVITY_CHOCOLATE_POOL_TIP1"), [this] { feast_.enterMap(); },
              {{"colorMode", ColorMode::ACTIVITY}});
      return;
    }
    feast_.chocolateDrawPool(times, ifOk([this, times](const Value& reply) {
                               tabs("pools")->choose(0);
                               if (reply["awards"].empty()) return;
                               const std::string number = std::to_string(times);
                               openDrawResult(*this,
                                              {.items = reply["awards"],
                                               .extra = reply["items"],
                                               .text = tr("ACTIVITY_CHOCOLATE_AWARD_POOL_TIP3",
                                                          tr("ACTIVITY_CHOCOLATE_NUM" + number)),
                                               .window = "chocolate_award_show"});
                             }));
  }

  // -- The next one

  void askForNext() {
    const bool isDry = base()["is_dry"].toInt() != 0, takesPot = needsReset(pool());
    if (takesPot && itemCount(tables::misc->activityChocolatePoolResetItem) == 0) {
      return ask("ACTIVITY_CHOCOLATE_AWARD_TIP17", [this] {
        feast_.chocolateInfo(doneIfOk(feast_, [] { vyn::openWindow("chocolate_fruits_main"); }));
        close();
      });
    }
    const char* asLeft =
        takesPot ? "CHOCOLATE_LEAVE_FOR_FRESH_POT" : "ACTIVITY_CHOCOLATE_AWARD_TIP4";
    const char* asDry =
        takesPot ? "ACTIVITY_CHOCOLATE_AWARD_TIP6" : "ACTIVITY_CHOCOLATE_AWARD_TIP5";
    ask(isDry ? asDry : asLeft, [this] { feast_.chocolateGoNext(); });
  }

  void ask(const char* question, std::function<void()> agreed) {
    openWindow("chocolate_award_go_next", {{"alertType", AlertType::YES_NO},
                                           {"message", Value::list({tr(question)})},
                                           {"touchClose", true},
                                           {"callback", [agreed](const Value& agrees) {
                                              if (agrees) agreed();
                                            }}});
  }

  // -- Who looks after them

  void showHero(int tableID) {
    const Ref<Hero> hero = make<Hero>();
    hero->initUnCollected(tableID);
    Node& place = *node("card_container");
    const auto [card, look] =
        getTransparentCard(*hero, SkinDynamicPosType::LIBRARY, shownLook(*hero));
    if (card) {
      card->setAnchor(0.5f, 0);
      card->setPosition(place.contentSize().width / 2 + tables::libraryHomeCard->x(look),
                        tables::libraryHomeCard->y(look));
      place.addChild(card);
    }
    node("talks_pos")
        ->addChild(make<SpeakCell>(Speech{.touchPosition = {-210, -470},
                                          .touchAreaSize = {420, 400},
                                          .msgs = tables::hero->clickDialog(tableID),
                                          .sounds = tables::hero->dialogSounds(tableID),
                                          .times = tables::hero->soundTimes(tableID),
                                          .name = hero->getName(),
                                          .atRandom = true,
                                          .hero = tableID}));
  }

  Chocolate& feast_ = model<Chocolate>();
  int firstTab_ = 0;
  Point singlePlace_;
};
WINDOW(ChocolateAwardPoolsWindow)

}  // namespace
}  // namespace vyn
