#pragma once

#include <array>
#include <map>

#include "base/models/model.h"
#include "game/state/hero/hero.h"

// Which faces and frames a player may wear. The server judges by the same rules.
namespace vyn {

// All that it depends on.
struct AvatarOwner {
  std::vector<Ref<Hero>> heroes = {};
  int vip = 0;
  std::map<int, int64_t> items = {};  // those in the bag, each with its start time; 0 for none
  int64_t now = 0;

  // How long an item that the player has will last. Nothing for one that lasts for ever.
  std::optional<int64_t> secondsLeft(int row) const;
};

// Rows of the avatar table, each only once.
struct AvatarSection {
  std::vector<int> owned, locked;  // of the locked ones only those on show
};
enum AvatarKind { BaseAvatars, HeroAvatars, AwakenAvatars, SpecialAvatars };
std::array<AvatarSection, 4> avatarsOf(const AvatarOwner& owner);
AvatarSection framesOf(const AvatarOwner& owner);

// Chooses and buys them.
class ChangeAvatar : public BaseModel {
 public:
  void onRegister() override { getAvatarOrder(); }

  AvatarOwner owner() const;
  void changeAvatar(int icon, Done done);
  void editAvatarFrame(int row, Done done);
  void buyAvatar(int row, Done done);
  void forget(int row);  // one whose days are over

  // Numbers that the device keeps for each player.
  void setAvatarOrder(const std::vector<int>& order);
  void getAvatarOrder();
  std::string avatarOrderStr;
  std::vector<int> avatarOrder;
};

}  // namespace vyn
