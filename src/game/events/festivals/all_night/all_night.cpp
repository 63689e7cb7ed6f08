#include "game/events/festivals/all_night/all_night.h"

#include "base/names/constants.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/battle/rules/battle_const.h"
#include "game/events/festivals/all_night/boss/boss_tables.h"
#include "game/events/festivals/all_night/gacha/gacha_tables.h"
#include "names/Activities.h"

namespace vyn {

MODEL(AllNight)

AllNight::AllNight() : EventModel(Activities::AllNight) {}

int AllNight::dayCount() const {
  const int64_t start = details()["start_time"].integer(period().start);
  return static_cast<int>((serverTime().getServerTime() - start + OneDaySec - 1) / OneDaySec);
}

// -- The map

void AllNight::enterMap(int mode) {
  loadMap(doneIfOk(*this, [this, mode] {
    const auto open = [mode] { openWindow("all_night_map", {{"mapMode", mode}}); };
    if (mapInfo()["base_info"]["first_enter"].toInt() != 1) return open();
    openAnew("all_night_map_story", {{"showBG", true}, {"dialogueID", 10'001}, {"callback", open}});
  }));
}

// -- The guests of the night

void AllNight::bossFightResult(const Value& result, Done done) {
  ask(mid::POLAR_NIGHT_BOSS_FIGHT_RESULT, result)
      .accept(battleConst::errorIdFightExist)
      .spend(nightBoss::ticket(), 1)
      .onOk(
          keeps(Kept{"self_rank", "boss_info.rank"}, Kept{"self_damage", "boss_info.self_damage"}))
      .then(std::move(done));
}

// -- The lantern machines

void AllNight::enterLightGacha() { openFeature("all_night_light_gacha"); }
void AllNight::enterDarkGacha() { openFeature("all_night_dark_gacha"); }

void AllNight::payLight(Ask& ask, int times) {
  ask.spend(tables::nightMisc->lightCoin(), int64_t{tables::nightMisc->lightCost} * times);
}

void AllNight::payDark(Ask& ask, int times, int /*pool*/) {
  ask.spend(tables::nightMisc->darkCoin(), times);
}

OptionalCount AllNight::darkCoinsLeft() const {
  return leftOf(tables::nightMisc->darkCoinsADay, details()["gacha_info"]["bought"]);
}

void AllNight::countDarkCoins(int bought) {
  if (!darkCoinsLeft()) return;
  change([bought](Value& details) { addToField(details, "gacha_info.bought", bought); });
}

void AllNight::grantsBox(Ask& ask) {
  ask.grant([](const Value& reply) { return reply["awards"][0]; });
}

}  // namespace vyn
