#pragma once

#include "base/data/lists.h"
#include "game/activities/centre/event_model.h"
#include "game/events/festivals/sakura/kitchen/kitchen_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "names/mid.h"

namespace vyn {

// What both kitchens have: ingredients that become dishes.
class Kitchen : public EventModel {
 public:
  Kitchen(int activity, int composeMid, const char* usedItems);

  virtual const CookTable& dishes() const = 0;
  // Takes one piece for each entry of the recipe.
  Request<int> composeItem;

  Detail<std::vector<int>> usedItems;  // the dishes that were cooked already
  bool isItemMaked(int dish) const { return isInTable(usedItems(), dish); }

 private:
  void spendMaterials(Ask& ask, int dish) const;
  void noteRecipe(Ask& ask, int dish, const char* usedItems);
};

// Blossom Kitchen: dishes bring guests, and the road of the blossoms is a chain of fights.
class Sakura : public Kitchen {
 public:
  Sakura();
  const CookTable& dishes() const override { return *tables::activitySakura2Cook; }

  // -- Guests. A rival waits until the fight is over.

  Request<int> openEvent{
      *this,
      mid::OPEN_SAKURA_EVENT,
      {"item_id"},
      [](Ask& ask, int dish) { ask.spend(dish, 1).grant("awards", Show::ByCaller); },
      keeps("event_type")};
  Detail<int> eventType{*this, "event_type"};  // the waiting rival's case; 0 for nobody
  // Sends the result of a fight with a rival. After that the rival is gone, unless the reply says
  // otherwise.
  void getReward(Value params, Done done);

  // -- Fights

  Request<int, int, std::string, int64_t> startFight{
      *this, mid::START_SAKURA_FIGHT, {"campaign_type", "campaign_id", "formation", "pet_id"}};
  void fightResult(const Value& result, Done done);
  Detail<int> nowCampaign{*this, "now_campaign_id"};
  int toldCampaign = 0;  // whose story was told before its first fight
  int wonCampaign = 0;   // in the last fight, until its story was told

  // Rivals at the player's level: heroes in the event's gear, and monsters in the row of the level.
  static std::vector<Ref<Hero>> rivals(const std::vector<int>& tableIDs);
  static Ref<Hero> populateMonsterWithTableID(int tableID);
  static Ref<Pet> populatePetWithTableID(int tableID);

  // The last team that the player has used here, kept on the device.
  void setPreHerosFormation(const std::string& text);
  void setPrePetFormation(int64_t petID);
  std::vector<Ref<Hero>> getPreHeros() const;
  std::vector<Ref<Pet>> getPrePet() const;
};

// Harvest Kitchen: dishes make the village happy.
class Sakura2018 : public Kitchen {
 public:
  Sakura2018();
  const CookTable& dishes() const override { return *tables::activitySakura3Cook; }

  Detail<int64_t> satisfaction{*this, "base_info.satisfaction"};
};

}  // namespace vyn
