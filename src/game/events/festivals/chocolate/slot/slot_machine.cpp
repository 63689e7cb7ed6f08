#include "game/events/festivals/chocolate/slot/slot_machine.h"

#include "base/phone/identity.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/chocolate/slot/slot_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/speech/marquee.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

const std::string effects = "skeletons/ui_effect/chocolate/";
constexpr float laneHeight = 35;

// When the reels stop, in steps after the start, and what follows.
constexpr int reelStops[] = {60, 90, 120}, cheer = 150, end = 165, endAfterCheer = 201, rest = 261;

int64_t coins() { return itemCount(tables::misc->activityChocolateSlotMachineItemCoin); }

// The track in which a reel stops on its symbol.
const char* stopOn(int symbol) {
  constexpr const char* tracks[] = {"texiao04", "texiao02", "texiao03"};
  return tracks[std::clamp(symbol, 1, 3) - 1];
}

std::string firstSymbol(int outcome) {
  const int symbol = nth(tables::activityChocolateSlot->content(outcome), 1);
  return symbol == 0 ? "" : tr("ACTIVITY_CHOCOLATE_SLOT_TIP" + std::to_string(symbol + 16));
}

std::string firstPrize(int outcome) {
  const std::vector<Reward> gift = rewardsOfGift(tables::activityChocolateSlot->giftId(outcome));
  return gift.empty() ? "" : tables::item->name(gift.front().id);
}

const Registered<Activity> wins{{.id = Activities::CHOCOLATE,
                                 .details = {{"chocolate_slot", {{"award_times", 0}}}},
                                 .broadcast = [](const std::string& sentence, const Value& msg) {
                                   const int outcome = msg["table_id"].toInt();
                                   return format(sentence, msg["region"], msg["player_name"],
                                                 firstSymbol(outcome), firstPrize(outcome));
                                 }}};

}  // namespace

WINDOW(ChocolateSlotMachineWindow)

void ChocolateSlotMachineWindow::willOpen(const Value&) {
  follow(feast_);
  showPrizes();

  machine_ = createEffect(effects + "laohuji");
  if (machine_) {
    node("machine_pos")->addChild(machine_);
    machine_->play({}, true, {}, "texiao01");
  }
  for (int reel = 1; reel <= 3; ++reel) {
    const Ref<Node> frame = node("reel" + std::to_string(reel));  // it clips them
    const Ref<SpineEffect> symbols = createEffect(effects + "xianshi");
    if (!symbols) break;
    symbols->setPosition(frame->contentSize().width / 2, frame->contentSize().height / 2);
    frame->addChild(symbols);
    symbols->play({}, false, {}, stopOn(reel));
    reels_.push_back(symbols);
  }

  onTap("click_on", [this] {
    doubles_ = !doubles_;
    showState();
  });
  onTap("btn_one", [this] { askForSpins(1); });
  onTap("btn_ten", [this] { askForSpins(10); });
  onTap("btn_rule", [this] {
    openWindow("chocolate_slot_machine_rule", {{"rule", "ACTIVITY_CHOCOLATE_SLOT_RULE"},
                                               {"title_name", "ACTIVITY_CHOCOLATE_SLOT_TIP20"}});
  });
  onTap("box", [this] { openChest(); }, {.scale = PressScale()});

  const int lanes = static_cast<int>(node("screen_bullet")->contentSize().height / laneHeight) - 1;
  for (int lane = 1; lane <= lanes; ++lane) freeLanes_.push_back(lane);
  loadNews();
  every(1, [this] { loadNews(); });
  every(3.5, [this] { showNews(); });
}

void ChocolateSlotMachineWindow::showState() {
  const int64_t held = coins();
  setTexts({{"coin_num_txt", held}, {"crystal_num_txt", selfPlayer().crystal}});
  // Coins come first, and crystals when there are too few.
  for (const auto& [name, spins] : {std::pair("btn_one", 1), std::pair("btn_ten", 10)}) {
    PriceButton& button = *node<PriceButton>(name);
    button.setMoney(held >= spins ? "windows/chocolate/map/biscuit.png" : "crystal");
    button.setPrice(held >= spins ? spins
                                  : spins * tables::misc->activityChocolateSlotMachineDiamondCost);
  }
  setShown({{"gou", doubles_}, {"zuanshi_many", doubles_}, {"zuanshi_little", !doubles_}});
  const int spins = feast_.chestSpins();
  showChest(spins, spins / Chocolate::spinsForChest());
}

// The gifts of the rarest outcomes.
void ChocolateSlotMachineWindow::showPrizes() {
  int place = 0;
  for (int outcome : tables::activityChocolateSlot->ids()) {
    if (!tables::activityChocolateSlot->isRarest(outcome)) continue;
    const Ref<Node> shelf = nodeByName("award_container" + std::to_string(++place));
    const int gift = tables::activityChocolateSlot->giftId(outcome);
    if (shelf && gift > 0) showRewards(*shelf, rewardsOfGift(gift));
  }
}

// -- The chest

void ChocolateSlotMachineWindow::showChest(int spins, int due) {
  setTexts({{"txt_chest",
             due > 0 ? tr("ACTIVITY_CHOCOLATE_SLOT_TIP13", due)
                     : tr("ACTIVITY_CHOCOLATE_SLOT_TIP9", Chocolate::spinsForChest() - spins)}});
  Node& chest = *node("lid");
  if (chest.isActing() == (due > 0)) return;
  chest.stopActions();
  chest.setPosition(50, 50);
  chest.setRotation(0);
  if (due == 0) return;
  constexpr double time = 0.2;
  chest.run(forever(sequence(
      together(sequence(moveBy(time, {5, 0}), moveBy(time, {-10, 0}), moveBy(time, {5, 0})),
               sequence(rotateBy(time, 15), rotateBy(time, -30), rotateBy(time, 15))),
      delay(0.6))));
}

void ChocolateSlotMachineWindow::openChest() {
  const int missing = Chocolate::spinsForChest() - feast_.chestSpins();
  if (missing > 0) return toast(tr("ACTIVITY_CHOCOLATE_SLOT_TIP16", missing));
  feast_.chocolateSlotGetExtra();
}

// -- Spinning

void ChocolateSlotMachineWindow::askForSpins(int times) {
  openWindow("chocolate_slot_machine_raise",
             {{"times", times}, {"is_raise", doubles_ ? 1 : 0}, {"is_coin", coins() >= times}});
}

void ChocolateSlotMachineWindow::play(const Value& spins) {
  closeWindow("chocolate_slot_machine_raise");
  spins_ = spins;
  hasTriple_ = std::ranges::any_of(spins["details"], [](const Value& spin) {
    return tables::activityChocolateSlot->isTriple(spin["idx"].toInt());
  });
  if (machine_) machine_->play({}, true, {}, "texiao02");
  step_ = 0;
  steps_ = {};
  act(step_++);
  frames_ = eachFrame([this](double elapsed) {
    for (int due = steps_.advance(elapsed); due > 0 && step_ <= rest; --due) act(step_++);
    if (step_ > rest) frames_.cancel();
  });
}

void ChocolateSlotMachineWindow::act(int step) {
  if (step == 0) {
    setSpinning(true);
    for (const Ref<SpineEffect>& reel : reels_) reel->play({}, true, {}, "texiao01");
  }
  const std::vector<int>& symbols =
      tables::activityChocolateSlot->content(spins_["details"][0]["idx"].toInt());
  for (size_t reel = 0; reel < reels_.size(); ++reel) {
    if (step != reelStops[reel]) continue;
    reels_[reel]->play({}, false, {}, stopOn(nth(symbols, static_cast<int>(reel) + 1)));
    playSound("slot_stop");
  }
  if (step == cheer && hasTriple_) {
    if (machine_) machine_->play({}, true, {}, "texiao03");
    playSound("slot_win");
  }
  if (step == (hasTriple_ ? endAfterCheer : end)) {
    openWindow("chocolate_slot_machine_award", spins_);
    setSpinning(false);
  }
  if (step == rest && machine_) machine_->play({}, true, {}, "texiao01");
}

void ChocolateSlotMachineWindow::setSpinning(bool spinning) {
  setShown({{"close", !spinning}, {"title_container", !spinning}});
  for (const char* name : {"btn_one", "btn_ten"}) button(name)->setEnabled(!spinning);
}

// -- What others have won crosses above the machine

void ChocolateSlotMachineWindow::loadNews() {
  if (isLoading_ || news_.size() > 10 || !feast_.isOpen()) return;
  isLoading_ = true;
  feast_.chocolateSlotList(always([this](const Value& reply) {
    isLoading_ = false;
    for (const Value& record : reply["messages"]) {
      // A player who has doubled appears twice.
      for (int times = record["is_raise"].toInt() == 1 ? 2 : 1; times > 0; --times) {
        news_.push_back(record);
      }
    }
  }));
}

void ChocolateSlotMachineWindow::showNews() {
  bool tellsOfDoubling = true;
  for (int count = engine::dice().whole(2, 6); count > 0 && !news_.empty() && !freeLanes_.empty();
       --count) {
    const auto lane =
        freeLanes_.begin() + engine::dice().whole(0, static_cast<int>(freeLanes_.size()) - 1);
    const int row = *lane;
    freeLanes_.erase(lane);
    showLinesCrossing(linesCrossing_ + 1);
    startMarquee(*node("screen_bullet"),
                 {.text = sentenceOf(news_.front(), tellsOfDoubling),
                  .seconds = static_cast<double>(engine::dice().whole(7, 11)),
                  .y = static_cast<float>(row) * laneHeight,
                  .fontSize = 28,
                  .done = [this, row] {
                    freeLanes_.push_back(row);
                    showLinesCrossing(linesCrossing_ - 1);
                  }});
    news_.erase(news_.begin());
  }
}

// The plate behind the lines shows only while some are crossing.
void ChocolateSlotMachineWindow::showLinesCrossing(int count) {
  linesCrossing_ = count;
  setShown({{"news_plate", count > 0}});
}

std::string ChocolateSlotMachineWindow::sentenceOf(const Value& record,
                                                   bool& tellsOfDoubling) const {
  const int outcome = record["table_id"].toInt(), region = getPlayerRegion(record["player_id"]);
  const bool isDoubled = record["is_raise"].toInt() == 1;
  const bool isFirst = isDoubled && tellsOfDoubling;
  if (isDoubled) tellsOfDoubling = !tellsOfDoubling;
  return isFirst ? tr("ACTIVITY_CHOCOLATE_SLOT_BARRAGE1", region, record["name"].text(),
                      firstPrize(outcome))
                 : tr("ACTIVITY_CHOCOLATE_SLOT_BARRAGE2", region, record["name"].text(),
                      firstSymbol(outcome), firstPrize(outcome));
}

}  // namespace vyn
