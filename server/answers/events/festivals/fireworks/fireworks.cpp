// Night of Sparks. The neighbours' fireworks follow from the time; a photo is judged by what was in
// the sky when it was taken.

#include "game/events/festivals/fireworks/firework.h"
#include "game/events/festivals/fireworks/firework_tables.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/belongings.h"
#include "server/crowd.h"

namespace server {
namespace {

using vyn::Firework;
using vyn::mid;
namespace tables = vyn::tables;

constexpr int firesWaiting = 8;            // at most
constexpr int64_t longestInSky = 10 * 60;  // how long a launched one can be seen
constexpr int burstsOfGoodPhoto = 3;

// -- What can be seen

const Crowd neighbours{.seed = vyn::Activities::FIREWORK, .perHour = 90};

int typeOf(const Crowd::Deed& launched) {
  return launched.number(1, static_cast<int>(tables::activityFireworkType->size()));
}

// The player's own come first, then the others' from the oldest on.
Value firesInSky(const Value& details, int64_t now) {
  Value fires = Value::list();
  for (const Value& own : details["own_fires"]) {
    if (own["fire_id"].integer() > now - longestInSky) fires.add(own);
  }
  std::vector<Crowd::Deed> launched = neighbours.latest(now - longestInSky, now, firesWaiting);
  std::ranges::reverse(launched);
  for (const Crowd::Deed& deed : launched) {
    fires.add({{"fire_id", deed.index},
               {"fire_type", typeOf(deed)},
               {"player_name", deed.person()["player_name"]}});
  }
  return fires;
}

// The client may ask about one that has left the sky by now. 0 for one that nobody has launched.
int typeOfFire(const Value& details, int64_t id, int64_t now) {
  for (const Value& own : details["own_fires"]) {
    if (own["fire_id"].integer() == id) return own["fire_type"].toInt();
  }
  if (id < 0 || id >= neighbours.count(now)) return 0;
  const Crowd::Deed deed = neighbours.deed(id);
  return deed.time > now - 6 * longestInSky ? typeOf(deed) : 0;
}

Value nightNow(World& world) {
  return {{"details", activityRecord(world, vyn::Activities::FIREWORK)["details"]}};
}

// -- Photos

// Most of the five bursts have to be in full bloom.
bool isGoodPhoto(int type, const Value& times) {
  const auto& types = *tables::activityFireworkType;
  return std::ranges::count_if(times, [&](const Value& time) {
           return time.number() >= types.middleStage(type) && time.number() <= types.endStage(type);
         }) >= burstsOfGoodPhoto;
}

ANSWER(mid::FIREWORK_TAKE_PHOTO) {
  Value& details = playableDetails(world, vyn::Activities::FIREWORK);
  const int type = typeOfFire(details, request["fire_id"].integer(), world.now());
  const Value& times = request["fire_times"];
  const bool isPossible =
      times.size() <= Firework::bursts && std::ranges::all_of(times, [](const Value& time) {
        return time.number() >= 0 && time.number() <= Firework::longestBurst;
      });
  const int taken = details["photo_times"].toInt();
  if (type == 0 || !isPossible || taken >= Firework::photos) throw Refusal{notPossible};
  const bool isGood = isGoodPhoto(type, times);
  details.set("photo_times", taken + 1);
  if (isGood) {
    vyn::addToField(details, "exchange_ticket", tables::activityFireworkType->shotTicket(type));
  }
  return nightNow(world).set("is_succ", isGood);
}

// -- Sending

// Each level reached has a gift. They are handed over together.
void climb(Value& details, Value& player, World& world) {
  const auto& levels = *tables::activityFireworkFever;
  Value gifts = Value::list();
  for (int next = details["lev"].toInt() + 1;
       levels.has(next) && details["fever"].integer() >= levels.totalReq(next); ++next) {
    details.set("lev", next);
    for (const Value& award : grantGift(player, levels.gift(next))) gifts.add(award);
  }
  if (gifts.empty()) return;
  world.pushNotice(vyn::NoticeType::FIREWORK, {{"items", gifts}});
}

ANSWER(mid::FIREWORK_SEND) {
  const auto& types = *tables::activityFireworkType;
  Value& details = playableDetails(world, vyn::Activities::FIREWORK);
  const int type = request["fire_type"].toInt(), count = request["fire_num"].toInt();
  if (!types.has(type) || count < 1) throw Refusal{notPossible};
  takeItem(player, types.itemID(type), count);
  vyn::addToField(details, "exchange_ticket", int64_t{types.sendTicket(type)} * count);
  vyn::addToField(details, "fever", int64_t{types.fever(type)} * count);
  details.set("own_fires", Value::list({{{"fire_id", world.now()},
                                         {"fire_type", type},
                                         {"player_name", player["player_name"]}}}));
  climb(details, player, world);
  return nightNow(world);
}

// Some are announced to the region.
const Registered<PrizeAnnouncer> launches{
    {.activity = vyn::Activities::FIREWORK, .prize = [](const Crowd::Deed& launched) -> Value {
       return {{"fire_type", typeOf(launched)}};
     }}};

const Registered<ServedActivity> fireworkActivity{
    {.id = vyn::Activities::FIREWORK,
     .begin = [](const Value&, World&) -> Value {
       return {{"photo_times", 0}, {"exchange_ticket", 0}, {"lev", 1}, {"fever", 0}};
     },
     .tell =
         [](Value& details, const Value&, World& world) {
           details.set("fires", firesInSky(details, world.now())).remove("own_fires");
         }}};

}  // namespace
}  // namespace server
