#include "game/campus/garden/garden.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {
namespace {

int64_t seedsOf(int flower) { return itemCount(tables::activityGardenFlower->seedId(flower)); }

std::string gardenUnitsText(int units) {
  return secondsToString1(static_cast<double>(units * GardenLand::unit));
}

}  // namespace

MODEL(Garden)

Garden::Garden()
    : EventModel(Activities::Garden),
      plant{*this,
            mid::GARDEN_SEEDING,
            {"seed_id", "field_id"},
            [](Ask& ask, int flower, int) {
              ask.spend(tables::activityGardenFlower->seedId(flower), 1);
            },
            merges()} {}

int Garden::exchangeTimes(int offer) const {
  return fieldAt(details(), format("exchange_times.%d", offer)).toInt();
}

// -- The garden on the screen

bool Garden::isSelfGarden() const { return ownerID() == selfPlayer().playerID; }

GardenLand Garden::land(int id) const {
  const GardenLand told = GardenLand::from(entryAt(onScreen()["field_info"], id));
  // One that was just bought is empty.
  return told.isOpen() || id > fieldNum() ? told : GardenLand{.id = id};
}

std::vector<GardenLand> Garden::lands() const {
  std::vector<GardenLand> all;
  const int count = std::min(fieldNum(), tables::misc->activityGardenLandMax);
  for (int id = 1; id <= count; ++id) all.push_back(land(id));
  return all;
}

void Garden::visit(const Value& player, Done done) { look({{"player_id", player}}, done); }
void Garden::visitRandomGarden(Done done) { look({{"random_visit", 1}}, done); }
void Garden::reload(Done done) {
  if (visited_) return visit(ownerID(), done);
  load(done);
}

void Garden::look(const Value& params, Done done) {
  ask(mid::GET_GARDEN_INFO, params)
      .onOk([this](const Value& garden) {
        if (!garden.has("np_info")) return;
        // The player's own garden isn't copied: it is in the event's details.
        const bool isOwn = garden["np_info"]["player_id"].integer() == selfPlayer().playerID;
        visited_ = isOwn ? Value() : garden;
      })
      .then(done.onlyOk());
}

void Garden::goHome(Done done) {
  load(done.after(*this, [this] { visited_ = {}; }));
}

// -- Actions

std::function<void(const Value& reply)> Garden::merges() {
  return [this](const Value& reply) { merge(selfPlayer().playerID, reply); };
}

// A reply may hold a land of the garden that was asked about, or be one itself. It may also hold
// what the player has at home.
void Garden::merge(int64_t owner, const Value& reply) {
  const bool isLand = reply.has("field_id");
  const auto applyLands = [&reply, &land = isLand ? reply : reply["field_info"]](Value& garden) {
    const int id = land["field_id"].toInt();
    if (id >= 1 && id <= tables::misc->activityGardenLandMax)
      setField(garden, format("field_info.%d", id), land);
    if (reply.has("field_num")) garden.set("field_num", reply["field_num"]);
  };
  if (visited_ && owner == ownerID()) applyLands(visited_);
  change([&](Value& garden) {
    if (owner == selfPlayer().playerID) applyLands(garden);
    // In a land, steal_times has another meaning: how often it was picked.
    const Value home = isLand ? Value(reply).set("steal_times", {}) : reply;
    for (const Value& told : {reply["base_info"], home}) {
      for (const char* goods : {"nectar", "gold_seed", "steal_times"}) {
        if (told.has(goods)) garden.set(goods, told[goods]);
      }
    }
  });
}

void Garden::exchange(int offer, int count, Done done) {
  ask(mid::GARDEN_EXCHANGE, {{"idx", offer}, {"num", count}})
      .grant("awards")
      .onOk(merges())
      .onOk([this, offer, count](const Value&) {
        change(
            [=](Value& garden) { addToField(garden, format("exchange_times.%d", offer), count); });
      })
      .then(done);
}

void Garden::tend(int mid, int land, Done done) {
  const int64_t owner = visited_ ? ownerID() : selfPlayer().playerID;
  ask(mid, {{"field_id", land}, {"player_id", owner}})
      .onOk([this, owner](const Value& reply) { merge(owner, reply); })
      .then(done);
}

void Garden::water(int land, Done done) { tend(mid::GARDEN_WATER, land, done); }
void Garden::gain(int land, Done done) { tend(mid::GARDEN_GAIN, land, done); }

void Garden::fertilize(int land, int count, Done done) {
  ask(mid::GARDEN_FERTILIZE,
      {{"field_id", land}, {"player_id", selfPlayer().playerID}, {"nums", count}})
      .spend([count](const Value& reply) -> Value {
        return {{"item_id", tables::misc->activityGardenFertilizeItem},
                {"item_num", reply["cost_num"].toInt(count)}};
      })
      .onOk(merges())
      .then(done);
}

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
  const int64_t now = serverTime().getServerTime();
  return std::ranges::any_of(details()["field_info"].items(), [now](const Value& land) {
    return GardenLand::from(land).isRipe(now);
  });
}

void Garden::runInTurn(std::vector<Step> steps, Done done) {
  if (steps.empty()) return done();
  const Step first = std::move(steps.front());
  steps.erase(steps.begin());
  first({*this, [this, steps, done](int code, const Value& reply) {
           const bool isGivenUp = code != error::OK && !reply;  // and so are the others
           if (isGivenUp) return done();
           runInTurn(steps, done);
         }});
}

void Garden::plantAllLands() {
  std::vector<Step> steps;
  const std::vector<GardenLand> lands = this->lands();
  auto land = lands.begin();
  for (int flower : getCanPlantFlower()) {
    for (int64_t seeds = seedsOf(flower); seeds > 0 && land != lands.end(); ++land) {
      if (land->flower != 0) continue;
      steps.push_back([this, flower, id = land->id](Done next) { plant(flower, id, next); });
      --seeds;
    }
  }
  runInTurn(std::move(steps), {});
}

void Garden::tendAllLands(Done done) {
  const int64_t now = serverTime().getServerTime();
  const auto sums = std::make_shared<Value>(Value{{"nectar", 0}, {"watered", 0}});
  std::vector<Step> steps;
  for (const GardenLand& land : lands()) {
    const bool isRipe = land.isRipe(now);
    if (!isRipe && !land.isThirsty(now)) continue;
    Value params{{"player_id", selfPlayer().playerID}, {"field_id", land.id}};
    if (isRipe) {
      params.set("seed_id", land.flower).set("is_gain", 1);
    } else {
      params.set("is_water", 1);
    }
    const auto count = [sums, isRipe, flower = land.flower](const Value& reply) {
      const int64_t price = tables::activityGardenFlower->price(flower);
      Value& sum = sums->edit(isRipe ? "nectar" : "watered");
      sum = sum.integer() + (isRipe ? price * reply["get_num"].toInt() : 1);
    };
    steps.push_back([this, isRipe, params, count](Done next) {
      ask(isRipe ? mid::GARDEN_GAIN : mid::GARDEN_WATER, params)
          .onOk(merges())
          .onOk(count)
          .then(next);
    });
  }
  runInTurn(std::move(steps), {*this, [sums, done] { done(error::OK, *sums); }});
}

}  // namespace vyn
