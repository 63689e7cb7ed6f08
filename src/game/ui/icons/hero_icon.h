#pragma once

#include <optional>
#include <string>

#include "base/vyn.h"
#include "game/ui/icons/hero_frame.h"

// Heroes as small faces in a frame. Each function adds to a container, and keeps what is already in
// it. Windows find the nodes "border" (the frame), "house" and "view" (the stars) in it.
//
//   setAvatarBorder(*hero, *slot);
//   setAvatarBorder(10001001, *slot, {.color = 5, .star = 3});
namespace vyn {

class Unit;

// Options that are left out are taken from the hero; a row of the hero table has no stars and the
// plainest frame.
struct HeroIcon {
  std::optional<int> color = {}, star = {};
  bool awakeTwice = false;
  bool gray = false;       // like unavailable things
  int modelId = 0;         // of a skin, for a row of the table
  bool skipSuit = false;   // the same; ignores the player's own inscriptions
  bool showName = false;   // on a plate below
  bool hideHouse = false;  // where it lives
  std::optional<int> element = {};
  bool glow = false;
};
void setAvatarBorder(int tableID, Node& container, const HeroIcon& options = {});
void setAvatarBorder(const Unit& hero, Node& container, const HeroIcon& options = {});
void setAvatarBorderNewUI(int tableID, Node& container, const HeroIcon& options = {});
void setAvatarBorderNewUI(const Unit& hero, Node& container, const HeroIcon& options = {});

// With the level in the picture's corner.
struct HeroLevelIcon {
  std::optional<int> color = {}, star = {}, level = {};  // for a row of the table
  std::optional<int> element = {};                       // only in the newer look
  bool glow = false;
};
void setAvatarBorderWithLevelAndHp(int tableID, Node& container, const HeroLevelIcon& options = {});
void setAvatarBorderWithLevelAndHp(const Unit& hero, Node& container,
                                   const HeroLevelIcon& options = {});
void setAvatarBorderWithLevelAndHpNewUI(int tableID, Node& container,
                                        const HeroLevelIcon& options = {});
void setAvatarBorderWithLevelAndHpNewUI(const Unit& hero, Node& container,
                                        const HeroLevelIcon& options = {});

// The name and how far the hero is in its colour ("Wren +2"), in the middle of the container.
void setNameLabel(Node& container, const Unit& hero, bool outline = false,
                  Color color = {71, 56, 31, 255});
// The face alone.
void justSetAvatar(int tableID, Node& container);
void justSetAvatar(const Unit& hero, Node& container);
// The frame and the stars alone.
void justSetAvatarBorderAndStar(Node& container, int color, int star);
// The sign of a guild's team.
void setTeamBorder(const std::string& icon, Node& container);

}  // namespace vyn
