#include "base/phone/store.h"

#include "base/phone/identity.h"
#include "base/requests/backend.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/toast.h"
#include "engine/core/singleton.h"
#include "engine/device/bridge.h"
#include "engine/device/host.h"

namespace vyn {
namespace {

constexpr int channel = 3, grownLevel = 7;

bool isGrown() { return trackedFacts().player()["lev"].integer() >= grownLevel; }

struct Store : Object {
  Timer opening;
};

// A second tap mustn't buy twice while the store comes up.
bool mayOpenStore() {
  Store& store = singleton<Store>();
  if (store.opening.running()) return false;
  store.opening = scheduler().once(1, store, [] {});
  return true;
}

}  // namespace

void storeBuy(const StoreOffer& offer, const std::vector<int>& newIDs) {
  if (isAndroid()) return androidPurchase(offer, newIDs);
  if (isIOS()) return sdkPurchase(offer, newIDs);
  if (!mayOpenStore()) return;
  const Value wish{{"charge_id", offer.chargeID}, {"price", offer.price}, {"name", offer.name}};
  if (!bridge().call("buy", wish)) toast(tr("STORE_ONLY_ON_PHONES"));
}

void androidPurchase(const StoreOffer& offer, const std::vector<int>& newIDs) {
  if (!isAndroid() || !mayOpenStore()) return;
  const Value& region = backend().region();
  const std::string id = std::to_string(offer.chargeID);
  const Value nothing([] {});
  // One for each version of the host, which acts on the one that it knows.
  bridge().call("vynPurchases", Value::list({channel, region, isGrown(), nothing, true, id,
                                             joinText(newIDs, "|")}));
  bridge().call("vynNewPurchase", Value::list({channel, region, isGrown(), nothing, id, false,
                                               offer.price, offer.name}));
  bridge().call("vynNPurchase",
                Value::list({channel, region, isGrown(), nothing, id, offer.price, offer.name, 0}));
}

void sdkPurchase(const StoreOffer& offer, const std::vector<int>& newIDs) {
  if (!isIOS() || !mayOpenStore()) return;
  bridge().call("buy", {{"giftbag_id", 0},
                        {"product_id", offer.iosProductID},
                        {"server_id", backend().region().text()},
                        {"channel_id", std::to_string(channel)},
                        {"new_strs", ""},
                        {"is_on", isGrown() ? 1 : 0},
                        {"is_review", backend().GMURL().empty() ? 0 : 1},
                        {"month_card_strs", joinText(newIDs, "|")},
                        {"giftbag_strs", std::to_string(offer.chargeID)}});
}

void sdkPurchaseFinish(const std::vector<int>& ids) {
  if (isAndroid()) bridge().call("vynPurchaseFinish", Value::list({joinText(ids, "|")}));
}

}  // namespace vyn
