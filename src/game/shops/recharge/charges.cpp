#include "game/shops/recharge/charges.h"

#include <cmath>

#include "base/names/state_names.h"
#include "base/names/window_names.h"
#include "base/storage/small_records.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/windows/message_box.h"
#include "base/windows/unasked_news.h"
#include "base/windows/window_manager.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"
#include "game/shops/recharge/charge_table.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "game/ui/rewards/reward.h"
#include "names/mid.h"

namespace vyn {

MODEL(Charges)

namespace {

// Crystals leap up from behind a box, and fall again on both sides of it.
void throwCrystals(const Ref<BaseWindow>& box) {
  playSound("gain_window_sound");
  Node& background = *box->background();
  const Size size = background.contentSize();
  constexpr int count = 30;
  for (int i = 0; i < count; ++i) {
    const float side = static_cast<float>(i * 11 % count) / count * 2 - 1;  // -1 is the left
    Sprite& crystal = background.add(make<Sprite>("images/icon/eco/icon_crystal.png"), -1);
    crystal.setPosition((1 + side / 2) * size.width / 2, size.height / 2);
    crystal.run(
        sequence(delay(0.2 + 0.02 * i),
                 together(bezierBy(1.5, {side * 130, 560}, {side * 340, 480}, {side * 460, -620}),
                          rotateBy(1.5, side * 540)),
                 removeSelf()));
  }
}

void tellOfPurchase(const Value& purchase) {
  Value goods = purchase["items"];
  if (goods) {
    for (const Value& thing : purchase["event_items"]) goods.add(thing);
    return selfPlayer().showPurchase(goods);
  }
  const bool isSoldOut = purchase["sold_out"].integer() != 0;
  std::string words =
      tr(isSoldOut ? "RECHARGE_INSTEAD" : "RECHARGE_SUC", purchase["delta"].integer());
  const int id = purchase["charge_id"].toInt();
  if (const int days = tables::charge->monthCard(id); days > 0 && !isSoldOut) {
    words += "\n" + tr("RECHARGE_CARD_DAYS", tables::charge->chargeName(id), days);
  }
  const char* gap = "\n";
  for (const Reward& thing : rewardsOf(purchase["event_items"])) {
    words += std::exchange(gap, ", ") + thing.text();
  }
  notice(words, {},
         {{"addNewComponent", [](const Value& box) { throwCrystals(box.as<BaseWindow>()); }}});
}

// The number of the last purchase that this device has told the player about.
Value lastTold() {
  return db::record<StateVariable>().getState(selfPlayer().playerID, state::LAST_PURCHASE_TOLD);
}
void setLastTold(int64_t number) {
  db::record<StateVariable>().setState(selfPlayer().playerID, state::LAST_PURCHASE_TOLD,
                                       std::to_string(number));
}

void tellOnce(const Value& purchase) {
  tellWhenFree([purchase] {
    const int64_t number = purchase["number"].integer();  // not every server numbers them
    if (number > 0 && number <= lastTold().integer()) return;
    if (number > 0) setLastTold(number);
    tellOfPurchase(purchase);
  });
}

const Registered<OnRecharge> thanks{{OnRecharge::Goods, tellOnce}};

// Thanks for purchases that arrived while the game was closed or disconnected.
const Registered<OnPlayerRecord> lateThanks{{[](const Value& record) {
  const Value& latest = record["purchases"];
  if (lastTold().isNothing()) {  // another device may have told the player about them
    setLastTold(latest.empty() ? 0 : latest[latest.size() - 1]["number"].integer());
  }
  for (const Value& purchase : latest) {
    if (purchase["number"].integer() > lastTold().integer()) tellOnce(purchase);
  }
}}};

const Registered<OnRecharge> counting{
    {OnRecharge::Shop,
     [](const Value& recharge) { model<Charges>().countPurchase(recharge["charge_id"].toInt()); }}};

}  // namespace

std::string storePrice(double price) { return Value(price).text() + tr("VIP_WINDOW_TEXT_13"); }

int percentOff(double price, double usual) {
  // Counted in cents, so that 8 instead of 10 is exactly 20% off.
  const int64_t cents = std::llround(price * 100), usualCents = std::llround(usual * 100);
  if (usualCents <= std::max<int64_t>(cents, 0)) return 0;
  return static_cast<int>((usualCents - cents) * 100 / usualCents);
}

void Charges::queryChargeData(Done done) {
  ask(mid::QUERY_CHARGE_DATA)
      .noRetryPrompt()
      .onOk([this](const Value& reply) {
        charges = reply["charges"];
        vipGiftBoxData = reply.has("giftbags") ? reply["giftbags"] : Value::list();
        vipChargeData.clear();
        lastbuyTimes.clear();
        for (const Value& charge : charges) {
          vipChargeData[charge["charge_id"].toInt()] = charge["charge_count"].toInt();
          lastbuyTimes[charge["charge_id"].toInt()] = charge["last_buy_time"].integer();
        }
      })
      .then(done.onlyOk());
}

std::vector<int> Charges::getNewIDs() const {
  constexpr int neverNew = 80001001;
  std::vector<int> ids;
  for (auto [id, count] : vipChargeData) {
    if (count == 0 && id != neverNew) ids.push_back(id);
  }
  return ids;
}

void Charges::countPurchase(int chargeID) {
  const auto bought = vipChargeData.find(chargeID);
  if (bought != vipChargeData.end()) ++bought->second;
  Value::List bags = vipGiftBoxData.items();
  std::erase_if(bags,
                [chargeID](const Value& bag) { return bag["charge_id"].toInt() == chargeID; });
  vipGiftBoxData = bags;
  // The open crystal shop shows what was counted here; it needs no new reply.
  if (!WindowManager::get().isWindowOpen(WindowName::vipRecharge)) queryChargeData();
}

}  // namespace vyn
