#pragma once

#include <map>
#include <memory>

#include "base/models/model.h"
#include "game/campus/garden/garden_land.h"
#include "game/campus/garden/garden_tables.h"

namespace vyn {

// The garden, an activity: the player's own, and the one that is on the screen. Whether a plant
// grows, thirsts or is ripe follows from the server's clock. Each change is told as
// REFRESH_GARDEN_INFO.
class Garden : public BaseModel {
 public:
  struct Record {
    Value owner;
    std::map<int, GardenLand> lands;  // the open ones
    int fieldNum = 0;
    // Only of the own garden.
    int64_t nectar = 0, goldSeed = 0;
    int stealTimes = 0;
    std::map<int, int> exchangeTimes;  // by the row of the nectar shop
  };
  struct FlowerInfo {
    int minGain = 0, maxGain = 0;
    std::string iconPath;
    // Growth, yield and price; with a land also its thirst, fertilisers and picks.
    std::vector<std::string> txts;
    std::string stateText;
  };

  const Record& details() const { return *details_; }  // on the screen
  const Record& selfDetails() const { return *selfDetails_; }
  int64_t startTime = 0, endTime = 0;  // of the activity

  const GardenLand* getLandInfo(int land) const;  // null for a closed one
  int64_t ownerID() const { return details_->owner["player_id"].integer(); }
  bool isSelfGarden() const;
  std::vector<int> getCanPlantFlower() const;
  static FlowerInfo getFlowerInfos(int flower, const GardenLand* land = nullptr);
  bool isGardenRedPointShow() const;

  // Puts the own garden on the screen. `done` hears only of a success.
  void loadInfo(Done done);
  // {player_id} or {random_visit}. Opens the window anew for that garden.
  void getGardenInfo(const Value& params, Done done = {});
  void gardenLog(Done done);
  void gardenRank(Done done);

  void gardenBuyField(Done done = {});
  void gardenBuySteal(Done done = {});
  void gardenBuySeed(int offer, int count, Done done);
  void gardenExchange(int offer, int count, Done done);

  void gardenSeeding(int flower, int land, Done done);
  void gardenFertilize(int land, int count, Done done);
  void gardenWater(int land, Done done);
  void gardenGain(int land, Done done);
  void gardenDug(int land, Done done);

  // These two ask for one land after the other, and a failure doesn't stop them.
  void plantAllLands();
  // Harvests what is ripe and waters what thirsts. `done` gets {nectar, watered}.
  void tendAllLands(Done done);

  // Its lands are those of the `owner`, and its counters the player's.
  void handleResponse(const Value& reply, int64_t owner);

 private:
  using Step = std::function<void(Done next)>;
  void runInTurn(std::vector<Step> steps, Done done);
  // `also` is what else a success changes.
  void askMerged(int mid, Value params, Done done, std::function<void(const Value&)> also = {});

  // At home both are the same record.
  std::shared_ptr<Record> selfDetails_ = std::make_shared<Record>(), details_ = selfDetails_;
};

}  // namespace vyn
