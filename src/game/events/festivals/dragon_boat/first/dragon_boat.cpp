#include "game/events/festivals/dragon_boat/first/dragon_boat.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/dragon_boat/first/boat_race.h"
#include "game/state/player/self_player.h"

namespace vyn {

int DragonBoat::getBuyTimesCost() const { return tables::misc->dragonBoatBuyTimesCost; }
bool DragonBoat::hasCrystals(int price) {
  if (selfPlayer().crystal >= price) return true;
  toast(tr("CRYSTAL_TIP"));
  return false;
}

Value DragonBoat::getSelfRank(int board) const {
  const int rank = getRankData(board)["self_rank"].toInt();
  for (const Value& entry : getSelfRankInfos(board)) {
    if (rank > 0 && entry["rank"].toInt() == rank) return entry;
  }
  return {{"rank", 0}, {"cost_time", 0}};
}

void DragonBoat::applyRanks(const Value& reply) {
  update(ranks_, reply["rank"]);
  update(ownRanks_, reply["self_rank"]);
  changed();
}

void DragonBoat::loadInfo(Done done) {
  ask(mid::DRAGON_BOAT_LOAD_INFO)
      .onOk(keeps("daily_buy_times", "boat_id"))
      .onOk([this](const Value& reply) {
        // A reply without `times` means that none are left, but an empty reply says nothing about
        // them.
        if (reply.empty()) return;
        activityList().mergeDetails(activity, {{"times", reply["times"].integer()}});
        applyRanks(reply);
      })
      .then(done.onlyOk());
}

void DragonBoat::buyTimes(Done done) {
  ask(mid::DRAGON_BOAT_BUY_TIMES).onOk(keeps("times", "daily_buy_times")).then(done.onlyOk());
}

void DragonBoat::startBoating(int boat, Done done) {
  ask(mid::DRAGON_BOAT_START, {{"boat_id", boat}})
      .onOk(keeps("times"))
      .onOk([this, boat](const Value& reply) {
        rivals_ = reply["match_players"];
        activityList().setDetail(activity, "boat_id", boat);
        race.begin({{"boat_id", boat}, {"match_players", rivals_}});
      })
      .then(done.onlyOk());
}

Value DragonBoat::told(const Result& result) {
  const double seconds = result.hundredths ? static_cast<double>(*result.hundredths) / 100 : -1;
  return {{"cost_time", seconds},
          {"partners", joinText(result.crew, "|")},
          {"boat_id", result.boat},
          {"distance", BoatRace::course},
          {"start_speed", BoatRace::runSpeed}};
}

void DragonBoat::tellResult(const Value& result, Done done, Show show) {
  ask(mid::DRAGON_BOAT_END_BOAT, result)
      .grant([](const Value& reply) { return reply["award"]["awards"]; }, show)
      .onOk(keeps("boat_id"))
      .onOk([this](const Value& reply) {
        race.finish();
        applyRanks(reply["rank_info"]);
      })
      .then(std::move(done));
}

void DragonBoat::endBoating(const Result& result, Done done) {
  keepRace(result);
  tellResult(told(result), std::move(done), Show::ByCaller);
}

int DragonBoat::rejoinRace() {
  rivals_ = details()["race"]["match_players"];
  return details()["race"]["boat_id"].toInt(1);
}

MODEL(DragonBoat)

static const Registered<Feature> regattaFeature{
    {.name = "dragon_boat_main", .load = [](Done done) { model<DragonBoat>().loadInfo(done); }}};

static const Registered<Activity> regatta{
    {.id = Activities::DragonBoat,
     .entries = {{.text = "DRAGONBOAT_ENTER", .feature = "dragon_boat_main"}},
     .status = [](const Value& details) {
       return statusText("DRAGONBOAT_RACES_LEFT", details["times"]);  // sent when the harbour opens
     }}};

}  // namespace vyn
