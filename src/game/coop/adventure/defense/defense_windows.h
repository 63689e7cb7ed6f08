#pragma once

#include "game/coop/adventure/defense/adventure_defense.h"
#include "game/coop/rooms/room_windows.h"

// The windows that the defence's model redraws.
namespace vyn {

// "adventure_defense": the monsters, the members and what there is to win.
class AdventureDefenseWindow : public RoomChatWindow {
 public:
  void initRoom();
  void setMonsterStatus();

 private:
  void willOpen(const Value& params) override;
  void addMonsters();
  void showMember(int place);
  void openMemberPopup(int place, const Node& avatar);
  void leave();

  AdventureDefense& room_ = model<AdventureDefense>();
  std::vector<Ref<LayoutHost>> monsters_, members_;
};

// "adventure_defense_monster_detail": the monster at the param `pos`, and who is fighting it.
class AdventureDefenseMonsterDetailWindow : public BaseWindow {
 public:
  void layout();

 private:
  void willOpen(const Value& params) override;
  void willClose(const Value& params) override;
  void showEnemies();
  void challenge();

  AdventureDefense& room_ = model<AdventureDefense>();
  int pos_ = 0, battleID_ = 0;
  float restingX_ = 0;
  bool hasAsked_ = false;
};

}  // namespace vyn
