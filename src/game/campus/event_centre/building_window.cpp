#include "game/campus/event_centre/building_window.h"

#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "names/event.h"

namespace vyn {

void BuildingWindow::runUpgradeCycle() {
  onTap("lv_up_flag", [this] { offerUpgrade(); });
  onTap("speed_up_btn", [this] { speedUp(); });
  onTap("cancel_btn", [this] {
    confirm(tr("CANCEL_UPGRADE"), [this] { cancel(); }, {{"until", building().upgrade.end()}});
  });
  listen(event::REFRESH_MAGIC_RES, *this, [this](const Event&) { updateUpgradeTime(); });
  serverTime().every(1, *this, [this] { updateUpgradeTime(); });
  updateUpgradeTime();
  confirmIfRisen();
}

void BuildingWindow::updateUpgradeTime() {
  constexpr int lastWithButton = 99;
  if (const auto& due = building().upgrade; due.isRunning() && due.secondsLeft() <= 0) timeIsOver();
  const EventCentre::Work upgrade = building().upgrade;
  const bool runs = upgrade.isRunning() && upgrade.secondsLeft() > 0;
  setShown({{"upgrade_time_bg", runs},
            {"lv_up_flag", !runs && cycle_.offersUpgrade && lev() <= lastWithButton}});
  if (runs) {
    label("upgrade_time_txt")
        ->setText(secondsToString1(static_cast<double>(upgrade.secondsLeft())));
    node<Gauge>("loading_bar")->setPercent(upgrade.percentDone());
  }
  if (shownLev_ == lev()) return;
  const bool hasRisen = shownLev_.has_value();
  shownLev_ = lev();
  label("lv_num")->setText(levelText(lev(), "LV"));
  showLevel();
  if (hasRisen && cycle_.asksWhenOver) confirmIfRisen();
}

void BuildingWindow::timeIsOver() {
  if (!cycle_.asksWhenOver) return centre_.finishUpgrade(type());
  const int64_t end = building().upgrade.end();
  if (std::exchange(handledEnd_, end) == end) return;
  centre_.getBuildingList(ifOk([this] { updateUpgradeTime(); }));
}

void BuildingWindow::offerUpgrade() {
  if (lev() >= topLevel()) return toast(tr("HIGHEST_LEV", tables::eventCentreTable->name(type())));
  if (building().upgrade.isRunning()) return toast(tr("BUILDING_LEVING_UP"));
  openWindow("event_centre_upgrade", {{"type", type()}, {"lev", lev()}});
}

void BuildingWindow::speedUp() {
  EventCentre::Work upgrade = building().upgrade;
  if (upgrade.needTime == 0) upgrade.needTime = buildingLevels(type()).time(lev());
  const int64_t price = EventCentre::getUpgradeCost(upgrade.secondsLeft());
  const auto buy = [this] {
    if (!building().upgrade.isRunning()) return;  // it has ended while the player thought
    centre_.speedUpBuilding(type(), ifOk([this] {
                              dispatchEvent(event::REFRESH_MAGIC_RES);
                              if (!cycle_.asksWhenOver) confirmIfRisen();
                            }));
  };
  offer(*this,
        {.cost = {{CRYSTAL_ICON, price}},
         .words = tr("COST_TO_UPGRADE", price, lev() + 1),
         .checksFundsFirst = cycle_.checksCrystalsFirst,
         .until = upgrade.end()},
        buy);
}

void BuildingWindow::cancel() {
  centre_.cancelEvolveBuilding(type(), ifOk([](const Value& reply) {
                                 dispatchEvent(event::REFRESH_MAGIC_RES);
                                 showCentreRefund(reply);
                               }));
}

void BuildingWindow::confirmIfRisen() {
  if (!building().newEvolve) return;
  centre_.confirmBuildingUpgrade(
      type(), ifOk([this] {
        openWindow("building_levelup", {{"type", type()}, {"lev", lev()}});
        upgradeConfirmed();
      }));
}

namespace {

bool isInStock(const CentreAmount& amount) {
  return amount.money->stock(selfPlayer()) >= amount.count;
}

// An icon with its number beside it, as large as both.
Ref<Node> makeAmount(Ref<Node> icon, float side, const std::string& count, const char* style) {
  constexpr float gap = 6;
  Ref<Node> entry = make<Node>();
  icon->setAnchor(0, 0);
  icon->setContentSize({side, side});
  entry->addChild(icon);
  Label& number = entry->add(createLabel(count, style));
  number.setName("count");
  number.setPosition(side + gap, side / 2);
  entry->setContentSize({side + gap + number.contentSize().width, side});
  return entry;
}

}  // namespace

bool canAfford(const CentreAmounts& cost) { return std::ranges::all_of(cost, isInStock); }

void showCentreAmounts(Node& container, const CentreAmounts& amounts, const AmountRow& look) {
  constexpr float gap = 22;
  const Size room = container.contentSize();
  const bool isCost = look.kind == AmountRow::Cost;
  const char* style = look.kind == AmountRow::Doubled ? "doubled" : isCost ? "affordable" : "body";
  const auto text = [isCost](int64_t count) { return countText(count, isCost ? "" : "x"); };

  std::vector<Ref<Node>> entries;
  if (look.item != 0) {
    const Ref<Node> icon = make<Node>();
    entries.push_back(makeAmount(icon, room.height, text(look.itemCount), style));
    setItemAndAddTips(*icon, look.item);
  }
  for (const CentreAmount& amount : amounts) {
    entries.push_back(makeAmount(make<Sprite>(amount.money->icon), room.height, text(amount.count),
                                 isCost && !isInStock(amount) ? "bad" : style));
  }
  float width = -gap;
  for (const Ref<Node>& entry : entries) width += entry->contentSize().width + gap;
  container.removeAllChildren();
  float x = (room.width - width) * look.align;
  for (const Ref<Node>& entry : entries) {
    entry->setPosition(x, 0);
    x += entry->contentSize().width + gap;
    container.addChild(entry);
  }
}

void showCentreRefund(const Value& reply) {
  if (!reply.has("return_res_id")) return;
  openWindow("recycle_award", {{"resolve_types", reply["return_res_id"]},
                               {"resolve_nums", reply["return_res_num"]},
                               {"resolve_crits", Value::list()}});
}

}  // namespace vyn
