#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// One item as an object: what a hero or a pet wears in a slot, with its enchanting and enhancing,
// or any row of the item table that a screen shows, composes or drops. Getters return 0, "" or an
// empty list for anything that the table lacks.
class Item : public Object {
 public:
  using Attributes = std::map<int, double>;  // by AttributeType

  static Ref<Item> of(int tableID);
  static Ref<Item> from(const Value& record);

  // The record has table_id, and perhaps item_id, moneng, equip_level and is_collected.
  void populate(const Value& record);
  Value toParams() const;
  std::string toString() const { return toJson(toParams()); }

  // -- From its row

  int getTableID() const { return tableID_; }
  const std::string& getName() const;
  const std::string& getDesc() const;
  const std::string& getSubDesc() const;
  int getLevel() const;  // the hero's level required to wear it
  int getColor() const;  // of ItemQuality
  Ref<Node> getIcon(bool gray = false) const;
  Ref<Node> getSmallIcon() const;

  // -- In a slot

  bool isCollected() const { return collected_; }  // it is worn
  void setCollected() { collected_ = true; }
  void setStateCollected() { setCollected(); }

  const Attributes& getAttr() const;
  // Includes what strength, wisdom and agility add for a hero of this HeroType.
  Attributes getAttrFloat(int heroType = 0) const;

  // -- Enhancing, for what super heroes wear

  int getEquipLevel() const { return equipLevel_; }
  void addEquipLevel(int levels) { equipLevel_ += levels; }
  Attributes getEnhanceEquipAttr() const;  // what its level adds to the plain item
  double getEnhanceEquipAttrByLevel(int attr, int level) const;  // the whole value at that level
  // What the last `levels` levels have added, in the form of getAttrFloat().
  Attributes getEquipAttrFloat(int heroType, int levels) const;

  // -- Enchanting: materials give points, and points fill one level after the other

  int getMoneng() const { return moneng_; }
  void setMoneng(int points) { moneng_ = points; }
  void addFumo(int material);
  void removeFumo(int material);
  const std::vector<int>& getFumoNeed() const;  // the points of each level
  int getMaxFumoStar() const { return static_cast<int>(getFumoNeed().size()); }
  int getTotalFumo() const;
  int getFumoLev() const;
  int getCurrentLevelMoneng() const;  // towards the next level; at the last a full bar
  const Attributes& getFumoAttr() const { return getFumoByLevel(getFumoLev()); }
  const Attributes& getFumoByLevel(int level) const;  // with all levels below it

  // -- In the player's bag

  int64_t getSelfNum() const;
  bool isInBackpack() const { return getSelfNum() > 0; }
  // Its recipe. Positions count from 1.
  const std::vector<int>& getCompose() const;
  const std::vector<int>& getComposeNum() const;
  int getCompose(int position) const;
  int getComposeNum(int position) const;
  int composeMana() const;
  // Whether the bag is enough to make it, missing materials first. Gold isn't counted.
  bool isHasMaterial() const;

  // -- As the drop of a stage

  // The stage's data from the campaign table and the battle table.
  struct Stage {
    int battleID = 0;
    std::vector<int> shownItems = {}, shownMonsters = {};  // on its card
    std::vector<std::vector<int>> waves = {};              // their monsters
    std::vector<double> dropWeights = {};                  // one for each wave
  };
  struct Drop {
    int wave = 0, position = 0;  // of the enemy who carries it, from 1
  };
  void initDrop(const Stage& stage);
  Drop drop_;

 private:
  std::optional<int> itemID_ = -1;
  int tableID_ = 0, moneng_ = 0, equipLevel_ = 0;
  bool collected_ = false;
};

}  // namespace vyn
