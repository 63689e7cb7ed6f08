#include "game/ui/dialogs/purchase.h"

#include "base/names/window_names.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/features.h"
#include "base/windows/message_box.h"
#include "base/windows/tied.h"
#include "base/windows/toast.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

// `lacksCrystals` tells the shop what brought the player there.
void offerRecharge(const std::string& why, int colorMode, bool lacksCrystals) {
  confirm(splitText(why, '\n'),
          [lacksCrystals] {
            openFeature(WindowName::vipRecharge, {{"windowState", lacksCrystals}});
          },
          {{"colorMode", colorMode}});
}

// Tomorrow it may cost less, or nothing.
void askAboutPrice(const Value& question, Value pay, int colorMode) {
  const Ref<BaseWindow> box = confirm(question, std::move(pay), {{"colorMode", colorMode}});
  if (box) box->closeWhenOutdated();
}

}  // namespace

bool requireCrystals(int64_t price, int colorMode) {
  if (selfPlayer().crystal >= price) return true;
  offerRecharge(tr("ZUANSHI_ABSENCE"), colorMode, true);
  return false;
}

bool requireGold(int64_t price) {
  if (selfPlayer().mana >= price) return true;
  confirm(tr("JINBI_ABSENCE"), [] { openFeature(WindowName::goldenHand); });
  return false;
}

void payCrystals(Object& asker, const CrystalPrice& price, std::function<void()> buy) {
  if (price.comparesFirst && !requireCrystals(price.price, price.colorMode)) return;
  auto pay = [price, buy = std::move(buy)] {
    if (requireCrystals(price.price, price.colorMode)) buy();
  };
  if (!price.question) return pay();
  askAboutPrice(price.question, tied(asker, pay), price.colorMode);
}

std::string withVipHint(const std::string& text) {
  return selfPlayer().getVipLimit() > 0 ? text + "\n" + tr("HIGHER_VIP_ALLOWS_MORE") : text;
}

// Who can't buy any more today learns that first.
bool DailyPurchase::hasRoom() const {
  if (isFull.empty() || bought >= allowed) return true;
  toast(isFull);
  return false;
}

void DailyPurchase::offer(Object& asker) const {
  if (!hasRoom()) return;
  if (bought >= allowed && !asksFirst) return void(pay());
  askAboutPrice(question, tied(asker, [purchase = *this] { purchase.pay(); }), colorMode);
}

bool DailyPurchase::pay() const {
  if (bought >= allowed) {
    offerRecharge(withVipHint(soldOut), colorMode, false);
    return false;
  }
  if (!requireCrystals(price, colorMode)) return false;
  buy();
  return true;
}

}  // namespace vyn
