#include "game/campus/garden/garden.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

void putLand(Garden::Record& garden, const Value& record) {
  if (record.has("field_id")) garden.lands[record["field_id"].toInt()] = GardenLand::from(record);
}

std::shared_ptr<Garden::Record> gardenOf(const Value& told) {
  auto garden = std::make_shared<Garden::Record>();
  garden->owner = told["np_info"];
  for (const Value& land : told["field_info"]) putLand(*garden, land);
  take(garden->fieldNum, told["field_num"]);
  take(garden->nectar, told["nectar"]);
  take(garden->goldSeed, told["gold_seed"]);
  take(garden->stealTimes, told["steal_times"]);
  for (const auto& [offer, times] : told["exchange_times"].fields()) {
    garden->exchangeTimes[Value(offer).toInt()] = times.toInt();
  }
  for (int offer = 0; int times : told["exchange_times"].integers())
    garden->exchangeTimes[++offer] = times;
  return garden;
}

int64_t seedsOf(int flower) {
  return selfPlayer().getBackpack().getItemNumByID(tables::activityGardenFlower->seedId(flower));
}

std::string gardenUnitsText(int units) {
  return secondsToString1(static_cast<double>(units * GardenLand::unit));
}

void takeGardenAwards(const Value& reply) {
  if (reply.has("awards")) selfPlayer().handleRewards(reply["awards"]);
}

}  // namespace

MODEL(Garden)

const GardenLand* Garden::getLandInfo(int land) const {
  const auto found = details_->lands.find(land);
  return found == details_->lands.end() ? nullptr : &found->second;
}

bool Garden::isSelfGarden() const { return ownerID() == selfPlayer().playerID; }

std::vector<int> Garden::getCanPlantFlower() const {
  std::vector<int> flowers = tables::activityGardenFlower->ids();
  std::erase_if(flowers, [](int flower) { return seedsOf(flower) == 0; });
  return flowers;
}

Garden::FlowerInfo Garden::getFlowerInfos(int flower, const GardenLand* land) {
  const ActivityGardenFlowerTable& table = *tables::activityGardenFlower;
  FlowerInfo info;
  info.maxGain = table.maxGain(flower);
  info.minGain = info.maxGain - table.witherParam(flower) * table.witherLimit(flower) -
                 table.pickParam(flower) * table.pickLimit(flower);
  info.iconPath = table.icon(flower);
  info.txts = {gardenUnitsText(table.growTime(flower)),
               tr("GARDEN_TIP_FORMAT_TEXT2", info.minGain, info.maxGain),
               tr("GARDEN_TIP_FORMAT_TEXT3", table.price(flower))};
  if (!land) return info;
  const int64_t now = serverTime().getServerTime();
  const int thirst = land->thirst(now);
  info.txts.push_back(thirst > 0 ? gardenUnitsText(thirst) : "0" + tr("UNIT_MINUTE"));
  info.txts.push_back(std::to_string(land->fertilizeTimes));
  info.txts.push_back(std::to_string(land->stealTimes));
  info.stateText =
      tr(land->endTime <= now ? "GARDEN_FLOWER_STATE_TEXT2" : "GARDEN_FLOWER_STATE_TEXT1",
         table.name(flower));
  return info;
}

bool Garden::isGardenRedPointShow() const {
  return std::ranges::any_of(selfDetails_->lands, [](const auto& land) {
    return land.second.isRipe(serverTime().getServerTime());
  });
}

void Garden::loadInfo(Done done) {
  ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", Activities::Garden}})
      .onOk([this](const Value& reply) {
        if (!reply.has("details")) return;
        take(startTime, reply["start_time"]);
        take(endTime, reply["end_time"]);
        details_ = selfDetails_ = gardenOf(reply["details"]);
      })
      .then(done, Ask::OnlyOk);
}

void Garden::getGardenInfo(const Value& params, Done done) {
  ask(mid::GET_GARDEN_INFO, params)
      .onOk([this](const Value& reply) {
        if (!reply.has("np_info")) return;
        details_ = gardenOf(reply);
        closeWindow("garden", {.immediately = true});
        openWindow("garden");
      })
      .then(done);
}

void Garden::handleResponse(const Value& reply, int64_t owner) {
  // The player may have gone to another garden while a row of requests was being sent.
  if (owner == ownerID() || owner == selfPlayer().playerID) {
    Record& garden = owner == ownerID() ? *details_ : *selfDetails_;
    putLand(garden, reply["field_info"]);
    putLand(garden, reply);
    take(garden.fieldNum, reply["field_num"]);
  }
  take(selfDetails_->nectar, reply["nectar"]);
  take(selfDetails_->stealTimes, reply["base_info"]["steal_times"]);
  take(selfDetails_->nectar, reply["base_info"]["nectar"]);
  take(selfDetails_->goldSeed, reply["gold_seed"]);
  // In the record of a land this name counts its picks, and not the player's.
  if (!reply.has("field_id")) take(selfDetails_->stealTimes, reply["steal_times"]);
  if (reply.has("server_time")) serverTime().resetServerTime(reply["server_time"].number());
  dispatchEvent(event::REFRESH_GARDEN_INFO);
}

void Garden::askMerged(int mid, Value params, Done done, std::function<void(const Value&)> also) {
  const int64_t owner = params["player_id"].integer(selfPlayer().playerID);
  ask(mid, std::move(params))
      .onOk([this, also, owner](const Value& reply) {
        if (also) also(reply);
        handleResponse(reply, owner);
      })
      .then(done);
}

void Garden::gardenLog(Done done) { ask(mid::GARDEN_LOG).then(done); }
void Garden::gardenRank(Done done) { ask(mid::GARDEN_RANK).then(done); }
void Garden::gardenBuyField(Done done) { askMerged(mid::GARDEN_BUY_FIELD, {}, done); }
void Garden::gardenBuySteal(Done done) { askMerged(mid::GARDEN_BUY_STEAL, {}, done); }

void Garden::gardenBuySeed(int offer, int count, Done done) {
  askMerged(mid::GARDEN_BUY_SEED, {{"shop_idx", offer}, {"num", count}}, done, takeGardenAwards);
}

void Garden::gardenExchange(int offer, int count, Done done) {
  askMerged(mid::GARDEN_EXCHANGE, {{"idx", offer}, {"num", count}}, done,
            [this, offer, count](const Value& reply) {
              takeGardenAwards(reply);
              selfDetails_->exchangeTimes[offer] += count;
            });
}

void Garden::gardenSeeding(int flower, int land, Done done) {
  ask(mid::GARDEN_SEEDING, {{"seed_id", flower}, {"field_id", land}})
      .spend(tables::activityGardenFlower->seedId(flower), 1)
      .onOk([this](const Value& reply) { handleResponse(reply, selfPlayer().playerID); })
      .then(done);
}

void Garden::gardenFertilize(int land, int count, Done done) {
  askMerged(mid::GARDEN_FERTILIZE,
            {{"field_id", land}, {"player_id", selfPlayer().playerID}, {"nums", count}}, done,
            [count](const Value& reply) {
              selfPlayer().getBackpack().removeItem(tables::misc->activityGardenFertilizeItem,
                                                    reply["cost_num"].toInt(count));
            });
}

void Garden::gardenWater(int land, Done done) {
  askMerged(mid::GARDEN_WATER, {{"field_id", land}, {"player_id", ownerID()}}, done);
}

void Garden::gardenGain(int land, Done done) {
  askMerged(mid::GARDEN_GAIN, {{"field_id", land}, {"player_id", ownerID()}}, done);
}

void Garden::gardenDug(int land, Done done) {
  askMerged(mid::GARDEN_DUG, {{"field_id", land}}, done);
}

void Garden::runInTurn(std::vector<Step> steps, Done done) {
  if (steps.empty()) return done();
  const Step first = std::move(steps.front());
  steps.erase(steps.begin());
  first({*this, [this, steps, done] { runInTurn(steps, done); }});
}

void Garden::plantAllLands() {
  std::vector<Step> steps;
  auto land = details_->lands.begin();
  for (int flower : getCanPlantFlower()) {
    for (int64_t seeds = seedsOf(flower); seeds > 0 && land != details_->lands.end(); ++land) {
      if (land->second.flower != 0) continue;
      steps.push_back(
          [this, flower, id = land->first](Done next) { gardenSeeding(flower, id, next); });
      --seeds;
    }
  }
  runInTurn(std::move(steps), {});
}

void Garden::tendAllLands(Done done) {
  const int64_t now = serverTime().getServerTime();
  const auto sums = std::make_shared<Value>(Value{{"nectar", 0}, {"watered", 0}});
  std::vector<Step> steps;
  for (const auto& [id, land] : details_->lands) {
    const bool isRipe = land.isRipe(now);
    if (!isRipe && !land.isThirsty(now)) continue;
    Value params{{"player_id", selfPlayer().playerID}, {"field_id", id}};
    isRipe ? params.set("seed_id", land.flower).set("is_gain", 1) : params.set("is_water", 1);
    const auto count = [sums, isRipe, flower = land.flower](const Value& reply) {
      const int64_t price = tables::activityGardenFlower->price(flower);
      Value& sum = sums->edit(isRipe ? "nectar" : "watered");
      sum = sum.integer() + (isRipe ? price * reply["get_num"].toInt() : 1);
    };
    steps.push_back([this, isRipe, params, count](Done next) {
      askMerged(isRipe ? mid::GARDEN_GAIN : mid::GARDEN_WATER, params, next, count);
    });
  }
  runInTurn(std::move(steps), {*this, [sums, done] { done(error::OK, *sums); }});
}

}  // namespace vyn
