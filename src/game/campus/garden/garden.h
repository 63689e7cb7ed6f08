#pragma once

#include "game/activities/centre/event_model.h"
#include "game/campus/garden/garden_land.h"
#include "game/campus/garden/garden_tables.h"
#include "names/mid.h"

namespace vyn {

// The garden, an event: the player's own, and the one that is on the screen. Whether a plant grows,
// thirsts or is ripe follows from the server's clock.
class Garden : public EventModel {
 public:
  Garden();

  // -- The goods of the player's own garden, also at hand while another one is visited

  Detail<int64_t> nectar{*this, "nectar"}, goldSeed{*this, "gold_seed"};
  Detail<int> stealTimes{*this, "steal_times"};
  int exchangeTimes(int offer) const;  // of the nectar shop

  // -- The garden on the screen

  const Value& owner() const { return onScreen()["np_info"]; }
  int64_t ownerID() const { return owner()["player_id"].integer(); }
  bool isSelfGarden() const;
  int fieldNum() const { return onScreen()["field_num"].toInt(); }
  GardenLand land(int id) const;  // one without an id is closed
  std::vector<GardenLand> lands() const;

  void visit(const Value& player, Done done);  // puts that one on the screen
  void visitRandomGarden(Done done);
  void goHome(Done done);  // shows the player's own, as it is now
  void reload(Done done);  // the same as before

  // -- Actions

  Request<> buyField{*this, mid::GARDEN_BUY_FIELD, {}, merges()};
  Request<> buySteal{*this, mid::GARDEN_BUY_STEAL, {}, merges()};
  Request<int, int> buySeed{*this, mid::GARDEN_BUY_SEED, {"shop_idx", "num"}, grants, merges()};
  void exchange(int offer, int count, Done done = {});
  Request<int, int> plant;
  Request<int> dig{*this, mid::GARDEN_DUG, {"field_id"}, merges()};
  Request<> loadLog{*this, mid::GARDEN_LOG, {}}, loadRank{*this, mid::GARDEN_RANK, {}};
  void fertilize(int land, int count, Done done);
  void water(int land, Done done);
  void gain(int land, Done done);

  // These two ask for one land after the other, and a failure doesn't stop them.
  void plantAllLands();
  // Harvests what is ripe and waters what thirsts. `done` gets {nectar, watered}.
  void tendAllLands(Done done);

  // -- What is known of flowers

  struct FlowerInfo {
    int minGain = 0, maxGain = 0;
    std::string iconPath;
    // Growth, yield and price; with a land also its thirst, fertilisers and picks.
    std::vector<std::string> txts;
    std::string stateText;
  };
  static FlowerInfo getFlowerInfos(int flower, const GardenLand* land = nullptr);
  std::vector<int> getCanPlantFlower() const;
  bool isGardenRedPointShow() const;  // a flower is ripe at home

 private:
  using Step = std::function<void(Done next)>;
  void runInTurn(std::vector<Step> steps, Done done);
  void look(const Value& params, Done done);
  void tend(int mid, int land, Done done);
  std::function<void(const Value& reply)> merges();
  void merge(int64_t owner, const Value& reply);
  const Value& onScreen() const { return visited_ ? visited_ : details(); }

  Value visited_;  // another's garden, while it is on the screen
};

}  // namespace vyn
