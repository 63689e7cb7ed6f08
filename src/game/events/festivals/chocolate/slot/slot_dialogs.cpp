#include "base/tables/misc.h"
#include "game/events/festivals/chocolate/slot/slot_machine.h"
#include "game/events/festivals/chocolate/slot/slot_tables.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// Shows the symbols of a row, which are named symbol1 and so on.
void showSymbols(LayoutHost& row, const std::vector<int>& symbols) {
  constexpr const char* pictures[] = {"apple", "orange", "mapple"};
  for (int reel = 1; reel <= 3; ++reel) {
    const Ref<Sprite> place = row.picture("symbol" + std::to_string(reel));
    const int symbol = nth(symbols, reel);
    place->setVisible(symbol >= 1 && symbol <= 3);
    if (!place->visible()) continue;
    place->setPicture(std::string("windows/chocolate/slot/") + pictures[symbol - 1] + ".png");
  }
}

// Asks for the price of one spin or ten, and lets the player double them. Its params are `times`,
// `is_raise` and `is_coin`.
class ChocolateSlotMachineRaiseWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    times_ = params["times"].toInt(1);
    doubles_ = params["is_raise"].toInt() == 1;
    usesCoins_ = static_cast<bool>(params["is_coin"]);
    const MiscTable& misc = *tables::misc;
    const int price = times_ * misc.activityChocolateSlotMachineDiamondCost;
    const int doubling = times_ * misc.activityChocolateSlotMachineDoubleCost;
    setTexts({{"txt1", usesCoins_ ? tr("ACTIVITY_CHOCOLATE_SLOT_TIP12", times_, times_)
                                  : tr("ACTIVITY_CHOCOLATE_SLOT_TIP1", price, times_)},
              {"txt3", tr("ACTIVITY_CHOCOLATE_SLOT_TIP3", doubling)}});
    showDoubling();
    onTap("btn_click",
          [this] {
            doubles_ = !doubles_;
            showDoubling();
          },
          {.scale = PressScale()});
    onTap("btn_confirm",
          [this, price, doubling] { spin((usesCoins_ ? 0 : price) + (doubles_ ? doubling : 0)); });
  }

 private:
  void showDoubling() {
    setTexts(
        {{"txt2", tr(doubles_ ? "ACTIVITY_CHOCOLATE_SLOT_TIP8" : "ACTIVITY_CHOCOLATE_SLOT_TIP2")}});
    setShown({{"gou", doubles_}});
  }

  void spin(int crystals) {
    if (!checkFunds({{CRYSTAL_ICON, crystals}}, colorMode())) return;
    model<Chocolate>().getChocolateSlot(
        times_, doubles_ ? 1 : 0,
        ifOk(
            [times = times_](const Value& reply) {
              Value spins = reply;
              spins.set("times", times);
              withWindow<ChocolateSlotMachineWindow>(
                  "chocolate_slot_machine",
                  [&](ChocolateSlotMachineWindow& machine) { machine.play(spins); });
            },
            [this](const Value& refusal) {
              if (refusal.has("error_code")) return;  // it has said why
              toast(tr("CHOCOLATE_SLOT_STUCK"));
              close();
            }));
  }

  int times_ = 1;
  bool doubles_ = false, usesCoins_ = false;
};
WINDOW(ChocolateSlotMachineRaiseWindow)

// What each spin of the reply has brought.
class ChocolateSlotMachineAwardWindow : public BaseWindow {
 public:
  void willOpen(const Value& spins) override {
    const bool isDoubled = spins["details"][0]["is_raised"].toInt() == 1;
    if (isDoubled) list("list")->setCell("windows/chocolate/slot/spin_doubled");
    list("list")->showCount(spins["details"].size(), [spins](LayoutHost& row, size_t spin) {
      const int outcome = spins["details"][spin]["idx"].toInt();
      const bool isRarest = tables::activityChocolateSlot->isRarest(outcome);
      const std::vector<Reward> rewards = rewardsOf(spins["awards"][spin]);
      row.setTexts({{"txt_normal", tr("ACTIVITY_CHOCOLATE_SLOT_TIP7", spin + 1)}});
      row.setShown({{"bg_normal", !isRarest}, {"bg_special", isRarest}});
      showSymbols(row, tables::activityChocolateSlot->content(outcome));
      showRewards(*row.node("item_scroll"), rewards, {.align = 0});
      if (const Ref<Node> copy = row.nodeByName("item_scroll2")) {
        showRewards(*copy, rewards, {.align = 0});
      }
    });
  }
};
WINDOW(ChocolateSlotMachineAwardWindow)

// The rules, with what the symbols bring.
class ChocolateSlotMachineRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    const ActivityChocolateSlotGiftTable& prizes = *tables::activityChocolateSlotGift;
    for (int id : prizes.ids()) {
      const Ref<BaseNode> row = make<BaseNode>();
      row->loadRes("windows/chocolate/slot/rule_row");
      const int level = prizes.level(id);
      if (level >= 1 && level <= 3) {
        row->setTexts({{"desc", tr("ACTIVITY_CHOCOLATE_SLOT_TIP" + std::to_string(20 + level))}});
      }
      showSymbols(*row, prizes.show(id));
      // Two symbols leave the third place to the prize.
      const bool isPair = prizes.show(id).size() < 3;
      row->setShown({{"equals", !isPair}, {"equals_pair", isPair}});
      std::vector<Reward> gift = rewardsOfGift(prizes.gift(id));
      if (gift.size() > 1) gift.resize(1);
      showRewards(*row->node(isPair ? "prize_pair" : "prize"), gift, {.align = 0});
      addRow(row);
    }
  }
};
WINDOW(ChocolateSlotMachineRuleWindow)

}  // namespace
}  // namespace vyn
