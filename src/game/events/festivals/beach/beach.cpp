#include "game/events/festivals/beach/beach.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/beach/beach_tables.h"

namespace vyn {
namespace {

TrackPlace placeIn(const Value& details) {
  return {.points = details["points"].toInt(),
          .awardStepNormal = details["award_step_n"].toInt(),
          .awardStepSpecial = details["award_step_s"].toInt()};
}

bool isLevelGiftWaiting(const ActivityFacts& facts) {
  const PointTrack track = beachTrack();
  const TrackPlace place = placeIn(facts.record["details"]);
  return !track
              .due(place.points, place.awardStepNormal, place.awardStepSpecial,
                   facts.owned(track.unlockItem) > 0)
              .empty();
}

// Whether there is a free game, or an attack left.
bool canPlay(const ActivityFacts& facts) {
  return facts["play_times"].toInt() == 0 || facts["can_attack_times"].toInt() > 0;
}

const Registered<Activity> bubbleReef{
    {.id = Activities::BEACH,
     .entries = {{.text = "BEACH_ENTER", .feature = "beach", .hasNews = canPlay},
                 {.text = "POINT_AWARD", .feature = "beach_detail", .hasNews = isLevelGiftWaiting}},
     .status = [](const Value& details) {
       if (details["is_fighting"].toInt() == 1) {
         return tr("BEACH_ATTACKS_LEFT", details["can_attack_times"].toInt());
       }
       if (!details.has("play_times")) return std::string();
       const int started = details["play_times"].toInt();
       if (started >= tables::misc->beachBuyGameLimit) return tr("BEACH_LIMIT_TIP");
       return started == 0 ? tr("BEACH_FREE") : tr("BEACH_NEXT_GAME", beachGamePrice(started));
     }}};

// Back to the game that is running, or to the door where the next one begins.
const Registered<Feature> beach{{.name = "beach", .open = [](const Value&, const Value&) {
                                   const bool isRunning = model<BeachActivity>().isStart();
                                   openAnew(isRunning ? "beach_main_wnd" : "beach_enter_wnd");
                                 }}};

}  // namespace

int BeachActivity::matrixID() const { return std::max(details()["boss_card_index"].toInt(), 1); }

TrackPlace BeachActivity::place() const { return placeIn(details()); }

bool BeachActivity::isLevelDue() const { return isLevelGiftWaiting(ActivityFacts::of(record())); }

bool BeachActivity::isGameOver() const {
  return bossID() == tables::beachBoss->getBossCount() && bossHp() <= 0;
}

int BeachActivity::critPrice() const {
  return beachPrice(tables::misc->beachBuyCritPrice, buyCritTimes());
}

int BeachActivity::attackPrice() const {
  return beachPrice(tables::misc->beachBuyAttackPrice, buyAttackTimes());
}

std::function<void(const Value& reply)> BeachActivity::keepsGame() {
  return keeps("boss_hp", "boss_card_index", "boss_attack_times", "boss_index", "buy_attack_times",
               "buy_critical_times", "can_attack_times", "is_fighting", "play_times", "points",
               "award_step_n", "award_step_s");
}

const Value& BeachActivity::awardsOf(const Value& reply) {
  return reply.has("awards") ? reply["awards"] : reply["boss_info"]["awards"];
}

void BeachActivity::attack(const std::vector<int>& path, bool isCritical, Done done) {
  ask(mid::BEACH_ATTACK, {{"attack_path", path},
                          {"boss_attack_times", details()["boss_attack_times"]},
                          {"with_critical", isCritical ? 1 : 0}})
      .grant(awardsOf, Show::ByCaller)
      .onOk([keep = keepsGame()](const Value& reply) { keep(reply["boss_info"]); })
      .onOk(keepsGame())
      .then(std::move(done));
}

MODEL(BeachActivity)

}  // namespace vyn
