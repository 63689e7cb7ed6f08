#pragma once

#include <set>

#include "base/models/model.h"
#include "game/state/attributes/attr_values.h"

namespace vyn {

class Hero;

// The attributes from claimed album pages and sets. The server computes them from its own records.
struct AlbumBonus : AttrValues {
  void addPage(int tableID, int qualityStage, int starStage);
  void addSet(int set);
};

// The album rewards collecting: stages claimed on the page of a hero, and whole sets of heroes, add
// to the attributes of all the player's heroes. It is loaded with each record of the player.
class Album : public BaseModel {
 public:
  static constexpr int attributeCount = 50;

  // The album's bonus to an AttributeType; 0 until it is loaded.
  double albumAttr(int type) const { return type <= attributeCount ? albumAttr_[type] : 0; }

  void getAlbumAttrInfo(Done done = {});
  std::vector<int> albumSpecialCollect;  // for each set: 1 when it was claimed
  int albumSpecialCollectedNum = 0;
  // Recalculates the sums. Call it after something was claimed.
  void calculateWhiteAlbumAttr();

  // -- Red marks

  bool albumNormalRedP = false;   // a stage can be claimed
  bool albumSpecialRedP = false;  // a set was completed since the last check
  std::set<int> albumSpecialCanCollect;

  void checkAlbumRedPoint();  // both checks and the event
  void checkAlbumNormal();
  void checkAlbumSpecial();
  void checkSingleHeroAlbumNormal(const Hero& hero);  // after the hero has grown
  void albumRedPointEvent();
  void onHeroAdded(const Hero& hero);

 private:
  AlbumBonus albumAttr_;
  std::set<int> heroMap_;  // heroes owned since the start, by original id
};

}  // namespace vyn
