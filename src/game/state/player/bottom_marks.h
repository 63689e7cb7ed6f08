#pragma once

#include "base/models/model.h"
#include "base/models/red_mark.h"

namespace vyn {

class Hero;

// Whether the bag has something that the hero can wear at once.
bool canEquipSomething(const Ref<Hero>& hero);

// The red marks of the home screen's bottom bar that depend on several features. Each change sends
// MAIN_SCENE_BOTTOM_NOTIFY with the button's index.
class BottomMarks : public BaseModel {
 public:
  enum Index { Chat = 1, Mail = 2, Friends = 3, Heroes = 6 };  // activities share that of friends

  bool isActivity() const { return isActivity_; }  // an activity or the notice board has news
  void setActivity(bool flag);
  void refreshActivityRedMark();

  bool isInviteAward() const { return isInviteAward_.value_or(false); }
  void setInvite(bool flag);
  void refreshFriendRedMark();

  // A hero can wear something, or enough pieces of a new one are there.
  bool hasHeroNews() const { return heroes_.isOn(); }
  // Checks again in the next frame, only once however often it is called until then.
  void checkEquipableAndSummon();

 private:
  static bool canEquipOrSummon();
  void tellOfHeroes();

  bool isActivity_ = false;
  std::optional<bool> isInviteAward_;
  RedMark heroes_{*this, canEquipOrSummon, [this] { tellOfHeroes(); }};
};

}  // namespace vyn
