#include "base/names/state_names.h"
#include "base/phone/store.h"
#include "base/storage/small_records.h"
#include "game/state/player/self_player.h"
#include "server/veteran.h"
#include "walks/life/resident.h"

// A player who pays meets all that a phone's store can do with a purchase: something else at each
// visit. What was paid for comes exactly once, and the player is told of it.
namespace vyn {
namespace {

constexpr const char* onTheWay = "purchases on the way";  // in the memory, as {id, cents, region}

int64_t lastPurchase(Resident& player) {
  const Value& latest = player.game.world().player["purchases"];
  return latest.empty() ? 0 : latest[latest.size() - 1]["number"].integer();
}

void deliver(Resident& player) {
  const Value paid = player.memory.record[onTheWay];
  player.memory.record.remove(onTheWay);
  for (const Value& purchase : paid) {
    player.diary.write("a purchase arrives: " + toJson(purchase));
    server::prepare(player.game.world(), "purchase", purchase);
  }
}

// -- What the store does, once its question is open

void cancel(Resident& player) { player.tap("common_alert/left"); }

void pay(Resident& player) { player.tap("common_alert/right"); }

void beRefused(Resident& player) {
  player.game.wire().refuseOnce(buyWithPlayMoney);
  pay(player);
}

void loseReply(Resident& player) {
  player.game.wire().loseReplyOnce(buyWithPlayMoney);
  pay(player);
}

void payAndWait(Resident& player) {
  player.game.wire().interceptOnce(buyWithPlayMoney, [](auto&) { return HttpReply{200, "{}"}; });
  pay(player);
  const std::vector<Wire::Exchange>& all = player.game.wire().exchanges;
  const auto wish = std::find_if(all.rbegin(), all.rend(), [](const Wire::Exchange& one) {
    return one.mid == buyWithPlayMoney;
  });
  if (wish == all.rend()) throw Error("no purchase was sent to the store");
  const Value& region = player.game.world().player["region"];
  player.memory.record.edit(onTheWay).add(
      Value::list({wish->params["charge_id"], wish->params["cents"], region}));
}

// The purchase arrives while the player is busy with something else: the campaign comes next.
void payAndPlayOn(Resident& player) {
  payAndWait(player);
  const double minutes = player.chance(0.5) ? 1 : 4;
  scheduler().once(60 * minutes, player.game.wire(), [&player] { deliver(player); });
}

// A phone may end the game while its store is in front.
void payAndBeKilled(Resident& player) {
  payAndWait(player);
  player.game.kill();
  deliver(player);
  player.logIn();
}

void logInto(Resident& player, int region) {
  player.game.kill();
  player.game.start();
  player.game.tap("login/region");
  player.game.tap(format("login_regions/list[%d]", region));
  player.game.tap("login/start");
  player.wait(5);
}

void payAndMove(Resident& player) {
  payAndWait(player);
  const int home = player.game.world().player["region"].toInt();
  logInto(player, home == 1 ? 2 : 1);
  deliver(player);
  player.wait(5);
  logInto(player, home);
  player.memory.forget("guided");  // so has the device
}

struct Fate {
  const char* name;
  void (*live)(Resident& player);
  int brings = 1;
};
constexpr Fate fates[] = {{"is refused", beRefused, 0},
                          {"arrives while something is played", payAndPlayOn},
                          {"is cancelled", cancel, 0},
                          {"arrives after the game was killed", payAndBeKilled},
                          {"arrives, but its reply doesn't", loseReply},
                          {"arrives while another region is shown", payAndMove},
                          {"arrives at the next visit", payAndWait}};

// -- Shops

bool storeAsks() {
  return isInFront("common_alert") && contains(wordsOn(*frontWindow()), "play money");
}

// Taps any price in money until the phone's store asks.
bool askStore(Resident& player) {
  if (player.chance(0.2) && player.enter("battle_pass_main")) {
    player.tap("battle_pass_main/btn_level_up");
  } else {
    player.goHome();
    player.tapAndAnswer("main_scene_top/crystal");
    if (player.chance(0.5)) player.tap("vip_recharge/@RECHARGE_BAGS");
  }
  constexpr int maxWindows = 3;
  for (int i = 0; i < maxWindows && !storeAsks(); ++i) {
    std::vector<Control> offers = controlsInFront();
    std::erase_if(offers, [](const Control& one) { return !contains(one.words, "USD"); });
    if (offers.empty()) return false;
    const size_t choice = player.chance(0.5) ? 0 : offers.size() / 2;
    player.tap(offers[choice]);
  }
  return storeAsks();
}

void checkThanks(Resident& player) {
  player.goHome();
  player.wait(1);
  player.goHome();
  const Value told =
      db::record<StateVariable>().getState(selfPlayer().playerID, state::LAST_PURCHASE_TOLD);
  if (told.integer() == lastPurchase(player)) return;
  player.judge.complain("home", "never said that a purchase has arrived");
}

void buyForMoney(Resident& player) {
  if (!player.manner.pays) return;
  deliver(player);
  checkThanks(player);
  if (!askStore(player)) return;
  const int count = player.memory.add("purchases", "asked for");
  const Fate& fate = fates[static_cast<size_t>(count) % std::size(fates)];
  player.diary.write(format("A purchase that %s", fate.name));
  const int64_t before = lastPurchase(player);
  fate.live(player);
  checkThanks(player);
  const int64_t came = lastPurchase(player) - before;
  if (came == fate.brings || player.memory.record[onTheWay]) return;
  player.judge.complain(format("a purchase that %s", fate.name),
                        format("was credited %d time(s)", came));
}

const Registered<Habit> purchases{{"purchases", 25, buyForMoney}};

}  // namespace
}  // namespace vyn
