#include "base/data/lists.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/activity.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/gacha/gacha_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/purchase.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ColorMode.h"
#include "names/EconomicType.h"

namespace vyn {
namespace {

// What a prize shows: the first item of its gift.
std::vector<Reward> prizeOf(int row) {
  std::vector<Reward> rewards = rewardsOfGift(tables::fifthAnniGacha->giftId(row));
  rewards.resize(std::min<size_t>(rewards.size(), 1));
  return rewards;
}

// "fifth_anni_gacha": the wishing hen. The player picks what may be in her eggs, locks that, and
// then draws.
class FifthAnniGachaWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "FIFTH_ANNI_GACHA_RULE_TEXT",
                          .ruleTitle = "FIFTH_ANNI_GACHA_RULE_TITLE",
                          .money = {{.type = misc_.item,
                                     .icon = "windows/activities/1232/gacha/coin.png",
                                     .hasAddButton = true,
                                     .add = [this] { offerItems(); }},
                                    {.type = EconomicType::CRYSTAL, .hasAddButton = true}}});
    onTap("btn_lock", [this] { lock(); });
    onTap("btn_one", [this] { lay(1); });
    onTap("btn_ten", [this] { lay(10); });
    onTap("btn_refresh", [this] { refresh(); });
    for (int pool = 1; pool <= misc_.commonPool; ++pool) {
      setTexts({{"txt_rate_" + std::to_string(pool),
                 tr("FIFTH_ANNI_GACHA_RATE", nth(misc_.rates, pool))}});
    }
    showCommon();
    follow(hen_);
  }

  void showState() override {
    const bool isLocked = hen_.isGachaLock();
    const bool wasLocked = std::exchange(isLocked_, isLocked);
    for (int pool = 1; pool <= misc_.pickedPools; ++pool) {
      if (isLocked || wasLocked) nthPicks(pool) = hen_.getPoolItems(pool);
      showSlots(pool);
    }
    for (const auto& [name, times] : {std::pair("btn_one", 1), std::pair("btn_ten", 10)}) {
      showPrice(*node<PriceButton>(name), times);
    }
    setTexts({{"txt_straw", itemCount(misc_.resetItem)},
              {"txt_tips", tr(isLocked ? "FIFTH_ANNI_GACHA_LOCKED" : "FIFTH_ANNI_GACHA_TEXT_1")}});
  }

  std::vector<int>& nthPicks(int pool) { return picks_[static_cast<size_t>(pool - 1)]; }

  // -- The eggs, and what the player wishes for

  void showSlots(int pool) {
    constexpr float apart = 155;
    Node& row = *node("pool_items_" + std::to_string(pool));
    row.removeAllChildren();
    const int count = nth(misc_.picks, pool);
    for (int slot = 1; slot <= count; ++slot) {
      BaseNode& cell = addLayout(row, "windows/activities/1232/gacha/slot");
      cell.setName("slot_" + std::to_string(slot));
      cell.setAnchor(0.5f, 0.5f);
      cell.setPosition(static_cast<float>(2 * slot - count - 1) / 2 * apart, 0);
      const int prize = nth(nthPicks(pool), slot);
      cell.picture("egg")->setPicture("windows/activities/1232/gacha/egg_" + std::to_string(pool) +
                                      ".png");
      cell.setShown({{"egg", prize == 0}, {"caption", prize == 0}});
      if (prize != 0) showRewards(*cell.node("item"), prizeOf(prize));
      cell.onTap(cell, [this, pool] { pick(pool); });
    }
  }

  void pick(int pool) {
    if (hen_.isGachaLock()) return;
    openWindow("fifth_anni_gacha_select", {{"pool", pool},
                                           {"num", nth(misc_.picks, pool)},
                                           {"selectItems", nthPicks(pool)},
                                           {"callback", [this](const Value& chosen) {
                                              nthPicks(chosen["pool"].toInt()) =
                                                  chosen["items"].integers();
                                              showState();
                                            }}});
  }

  void lock() {
    if (hen_.isGachaLock()) return toast(tr("FIFTH_ANNI_GACHA_TEXT_18"));
    std::array<std::string, FifthAnniGachaMisc::pickedPools> chosen;
    for (int pool = 1; pool <= misc_.pickedPools; ++pool) {
      if (std::ssize(nthPicks(pool)) < nth(misc_.picks, pool)) {
        return toast(tr("FIFTH_ANNI_GACHA_TEXT_6"));
      }
      chosen[static_cast<size_t>(pool - 1)] = joinText(nthPicks(pool), "|");
    }
    confirm(tr("FIFTH_ANNI_GACHA_TEXT_7"),
            [this, chosen] { hen_.gachaLockPool(chosen[0], chosen[1], chosen[2]); });
  }

  // New wishes cost an item.
  void refresh() {
    if (!hen_.isGachaLock()) return toast(tr("FIFTH_ANNI_GACHA_TEXT_5"));
    const int64_t straw = itemCount(misc_.resetItem);
    if (straw < 1) return toast(tr("FIFTH_ANNI_GACHA_TEXT_9"));
    offer(*this, {.cost = {{misc_.resetItem, 1}}, .words = tr("FIFTH_ANNI_GACHA_TEXT_8", straw)},
          [this] { hen_.gachaRefreshPool(); });
  }

  // -- Drawing. Missing items are paid for in crystals.

  void showPrice(PriceButton& button, int times) {
    const auto [items, crystals] = misc_.priceOf(times, itemCount(misc_.item));
    if (crystals == 0) return setPrice(button, {misc_.item, items});
    button.setMoney("crystal");
    button.setPrice(crystals);
  }

  void lay(int times) {
    if (!hen_.isGachaLock()) return toast(tr("FIFTH_ANNI_GACHA_TEXT_5"));
    const auto [items, crystals] = misc_.priceOf(times, itemCount(misc_.item));
    const std::string question = crystals == 0 ? tr("FIFTH_ANNI_GACHA_TEXT_2", times, times)
                                 : items == 0
                                     ? tr("FIFTH_ANNI_GACHA_TEXT_3", crystals, times)
                                     : tr("FIFTH_ANNI_GACHA_TEXT_4", items, crystals, times);
    offer(*this,
          {.cost = {{misc_.item, items}, {CRYSTAL_ICON, crystals}},
           .words = question,
           .checksFundsFirst = true},
          [this, times] { hen_.gachaDrawPool(times, ifOk([this] { hop(); })); });
  }

  void hop() {
    playSound("hen_lays");
    node("hen")->run(sequence(ease(Ease::QuadOut, moveBy(0.12, {0, 22})),
                              ease(Ease::BounceOut, moveBy(0.4, {0, -22}))));
  }

  void offerItems() {
    const auto buy = [this](int count) {
      return [this, count] {
        if (checkBagRoom({{misc_.item, count}}) &&
            checkFunds({{CRYSTAL_ICON, int64_t{count} * misc_.price}}, colorMode())) {
          hen_.gachaBuyDrawItem(count);
        }
      };
    };
    confirm(tr("FIFTH_ANNI_GACHA_TEXT_17", misc_.price), buy(10),
            {{"leftName", tr("FIFTH_ANNI_GACHA_TEXT_11", misc_.price)},
             {"rightName", tr("FIFTH_ANNI_GACHA_TEXT_12", 10 * misc_.price)},
             {"lcallback", buy(1)},
             {"lcallBefore", 0},
             {"colorMode", ColorMode::ACTIVITY},
             {"touchClose", true}});
  }

  // -- The contents of the white eggs scroll back and forth, until a finger holds them.

  void showCommon() {
    list("common")->show(
        tables::fifthAnniGacha->getPoolItems(misc_.commonPool),
        [](LayoutHost& cell, int row) { showRewards(*cell.node("item"), prizeOf(row)); });
    every(step, [this] { drift(); });
  }

  void drift() {
    CellList& prizes = *list("common");
    const float end = prizes.length() - prizes.contentSize().width;
    if (end <= 0) return;
    const bool isMoved = prizes.touch().isTouched() || prizes.scrolled() != driftedTo_;
    stillFor_ = isMoved ? 0 : stillFor_ + step;
    if (isMoved) way_ = 1;
    driftedTo_ = prizes.scrolled();
    constexpr double pause = 3;
    if (stillFor_ < pause) return;
    constexpr float speed = 10;
    const float next = driftedTo_ + way_ * speed * static_cast<float>(step);
    if (next <= 0 || next >= end) way_ = next <= 0 ? 1.f : -1.f;
    prizes.scrollTo(std::clamp(next, 0.f, end));
    driftedTo_ = prizes.scrolled();
  }

  static constexpr double step = 1.0 / 30;
  FifthAnniversaryModel& hen_ = model<FifthAnniversaryModel>();
  const FifthAnniGachaMisc& misc_ = *tables::fifthAnniGachaMisc;
  // Until they are locked, only the window knows them.
  std::array<std::vector<int>, FifthAnniGachaMisc::pickedPools> picks_;
  bool isLocked_ = true;  // at first, so that showState() takes over earlier picks
  float driftedTo_ = 0, way_ = 1;
  double stillFor_ = 3;
};
WINDOW(FifthAnniGachaWindow)

// "fifth_anni_gacha_select" {pool, num, selectItems, callback}: the player picks `num` prizes of a
// pool. The callback gets {pool, items}, in the pool's order.
class FifthAnniGachaSelectWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    pool_ = params["pool"].toInt();
    max_ = params["num"].toInt();
    callback_ = params["callback"];
    items_ = tables::fifthAnniGacha->getPoolItems(pool_);
    for (int chosen : params["selectItems"].integers()) {
      if (isInTable(items_, chosen)) chosen_.push_back(chosen);
    }
    setTexts({{"txt_tips", tr("FIFTH_ANNI_GACHA_TEXT_14", max_)}});
    onTap("btn_cancel", [this] { close(); });
    onTap("btn_sure", [this] { agree(); });
    show();
  }

  void show() {
    setTexts({{"num", format("%'d/%'d", max_ - static_cast<int>(chosen_.size()), max_)}});
    list("items")->show(items_, [this](LayoutHost& cell, int prize) {
      showRewards(*cell.node("item"), prizeOf(prize));
      const Ref<Node> mark = cell.node("mark");
      mark->setVisible(isInTable(chosen_, prize));
      mark->run(forever(sequence(scaleTo(0.3, 1.04f), scaleTo(0.3, 1))));
      cell.onTap(cell, [this, prize] { toggle(prize); });
    });
  }

  void toggle(int prize) {
    if (std::erase(chosen_, prize) == 0) {
      if (std::ssize(chosen_) >= max_) return toast(tr("FIFTH_ANNI_GACHA_TEXT_16"));
      chosen_.push_back(prize);
    }
    show();
  }

  void agree() {
    std::vector<int> inOrder;
    for (int prize : items_) {
      if (isInTable(chosen_, prize)) inOrder.push_back(prize);
    }
    callback_({{"pool", pool_}, {"items", inOrder}});
    close();
  }

  int pool_ = 0, max_ = 0;
  Value callback_;
  std::vector<int> items_, chosen_;
};
WINDOW(FifthAnniGachaSelectWindow)

const Registered<Feature> hen{{.name = "fifth_anni_gacha", .load = [](Done done) {
                                 model<FifthAnniversaryModel>().getInfo(std::move(done));
                               }}};

const Registered<Activity> wishingHen{
    {.id = Activities::FifthAnniversary,
     .entries = {{.text = "FIFTH_ANNI_GO_GACHA", .feature = "fifth_anni_gacha"}}}};

}  // namespace
}  // namespace vyn
