#include "game/shops/energy/energy.h"

#include "base/console.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/translation.h"
#include "base/tables/vip.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

// Shows the offer beside the player's bottles.
constexpr std::string_view bottles = "buy_tili";

MODEL(AddEnergy)

void AddEnergy::onRegister() {
  console("on registering AddEnergy");
  registerEvent(event::ADD_SPIRIT_ENERGY, [](const Event& event) {
    take(selfPlayer().buySpiritEnergyTimes, event.params()["buy_spirit_energy_times"]);
  });
}

void AddEnergy::addEnergy(Done done) {
  ask(mid::ADD_ENERGY)
      .noRetryPrompt()
      .onOk([](const Value& reply) {
        take(selfPlayer().buyEnergyTimes, reply["buy_energy_times"]);
        model<GiftPush>().checkGiftByConditionIndex(GiftCondition::ENERGY_BOUGHT);
      })
      .then(done);
}

int AddEnergy::allowed() {
  return energyPurchasesADay(selfPlayer().vip, selfPlayer().privilegeLeftCardDay);
}

static DailyPurchase energyPurchase(int colorMode) {
  SelfPlayer& player = selfPlayer();
  const int bought = player.buyEnergyTimes;
  const int price = tables::refreshCost->buyEnergyCost(bought + 1);
  const bool isFull = player.getEnergy() >= tables::misc->energyMaxLimit;
  return {.bought = bought,
          .allowed = AddEnergy::allowed(),
          .price = price,
          .question = tr("ADD_ENERGY", price, energyPerPurchase, bought),
          .soldOut = tr("CAN_NOT_ADDENERGY", bought),
          .asksFirst = true,
          .isFull = isFull ? tr("TILI_LIMIT_INFO") : "",
          .colorMode = colorMode,
          .buy = [] { model<AddEnergy>().addEnergy(); }};
}

void offerEnergy(Object& asker, int colorMode, EnergyCap cap) {
  DailyPurchase purchase = energyPurchase(colorMode);
  if (cap == EnergyCap::Skip) purchase.isFull.clear();
  if (!selfPlayer().getBackpack().isHasEnergyItem()) return purchase.offer(asker);
  if (!purchase.hasRoom()) return;
  openWindow(bottles, {{"callback", [colorMode] {
                          // Bottles may have filled the player up meanwhile.
                          const DailyPurchase now = energyPurchase(colorMode);
                          if (!now.hasRoom() || now.pay()) closeWindow(bottles);
                        }}});
}

// The "+" beside the energy leads here.
static const Registered<Feature> buying{
    {.name = "add_energy", .open = [](const Value& params, const Value&) {
       offerEnergy(selfPlayer(), params["colorMode"].toInt());
     }}};

}  // namespace vyn
