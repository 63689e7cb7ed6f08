#include "game/shops/energy/energy.h"

#include "base/console.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/translation.h"
#include "base/tables/vip.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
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
    update(selfPlayer().buySpiritEnergyTimes, event.params()["buy_spirit_energy_times"]);
  });
}

void AddEnergy::addEnergy(Done done) {
  ask(mid::ADD_ENERGY)
      .noRetryPrompt()
      .onOk([](const Value& reply) {
        update(selfPlayer().buyEnergyTimes, reply["buy_energy_times"]);
        model<GiftPush>().checkGiftByConditionIndex(GiftCondition::ENERGY_BOUGHT);
      })
      .then(done);
}

int AddEnergy::allowed() {
  return energyPurchasesADay(selfPlayer().vip, selfPlayer().privilegeLeftCardDay);
}

namespace {

// True also if nothing more can be bought today, since that refusal comes first.
bool hasRoom() {
  SelfPlayer& player = selfPlayer();
  if (player.buyEnergyTimes >= AddEnergy::allowed()) return true;
  if (player.getEnergy() < tables::misc->energyMaxLimit) return true;
  toast(tr("TILI_LIMIT_INFO"));
  return false;
}

bool isOneLeft(int colorMode) {
  const int bought = selfPlayer().buyEnergyTimes;
  if (bought < AddEnergy::allowed()) return true;
  tellSoldOut(tr("CAN_NOT_ADDENERGY", bought), colorMode);
  return false;
}

Reward nextPrice() {
  return {CRYSTAL_ICON, tables::refreshCost->buyEnergyCost(selfPlayer().buyEnergyTimes + 1)};
}

void buyFromBottles(int colorMode) {
  // The bottles may have filled up the energy in the meantime.
  if (hasRoom()) {
    if (!isOneLeft(colorMode) || !checkFunds({nextPrice()}, colorMode)) return;
    model<AddEnergy>().addEnergy();
  }
  closeWindow(bottles);
}

}  // namespace

void offerEnergy(Object& asker, int colorMode, EnergyCap cap) {
  if (cap == EnergyCap::TestFirst && !hasRoom()) return;
  if (selfPlayer().getBackpack().isHasEnergyItem()) {
    openAnew(bottles, {{"callback", [colorMode] { buyFromBottles(colorMode); }}});
    return;
  }
  const Reward price = nextPrice();
  offer(asker,
        {.cost = {price},
         .brings = {{ENERGY_ICON, energyPerPurchase}},
         .words = tr("ADD_ENERGY", price.count, energyPerPurchase, selfPlayer().buyEnergyTimes),
         .check = [colorMode] { return isOneLeft(colorMode); },
         .colorMode = colorMode},
        [] { model<AddEnergy>().addEnergy(); });
}

// The "+" beside the energy leads here.
static const Registered<Feature> buying{
    {.name = "add_energy", .open = [](const Value& params, const Value&) {
       offerEnergy(selfPlayer(), params["colorMode"].toInt());
     }}};

}  // namespace vyn
