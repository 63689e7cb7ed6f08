#pragma once

#include <optional>
#include <string>

#include "base/pictures/effect.h"
#include "base/pictures/icon.h"

// Items, money and skills, as they are shown everywhere. Each function adds to a square container,
// and keeps what is already in it.
namespace vyn {

// Money and the like, which rewards and prices name by numbers below 0. The asset table gives the
// same numbers to the same things, and knows some more.
enum CurrencyIcon {
  CRYSTAL_ICON = -1,
  MANA_ICON = -2,
  ARENA_COIN_ICON = -3,
  MARCH_COIN_ICON = -4,
  LUCKY_COIN_ICON = -5,
  WAR_COIN_ICON = -6,
  EXP_ICON = -7,
  VIP_EXP_ICON = -8,
  MAGIC_DUST_ICON = -11,
  MAGIC_LIQUID_ICON = -12,
  ENERGY_ICON = -13,
  SKIN_TICKET_ICON = -17,
  LUCKY_STAR_ICON = -100,
  SKIN_FRAGMENT_ICON = -101,
  BLANK_ICON = -102,
};

// setItemBorder(*slot, 50010013, {.num = 12});
struct ItemIcon {
  bool effect = false;     // glows, from blue to orange
  bool gray = false;       // like unavailable things
  int64_t num = 0;         // shown from 2 on
  bool equipHint = false;  // a dot says that some hero still lacks it
  bool forceNum = false;   // shows 0 and 1 as well
  int superLev = -1;       // the level of super equipment; below 0 none
  bool hideBg = false;     // without background and frame
};
// The id is an item's, a kind of money's, an asset's or a CurrencyIcon. Windows find the nodes
// "clipper" (the picture), "digit_bg" and "num_label" in it (the count) and "element_icon".
void setItemBorder(Node& container, int itemId, const ItemIcon& options = {});

// Equipment in the look of its slots. Some of it borrows its picture from another item.
struct SpecialItemIcon {
  bool gray = false;
  int superLev = -1;
  int64_t num = 0;  // shown from 2 on, in the newer look
};
void setSpecialItemBorder(Node& container, int itemId, const SpecialItemIcon& options = {});
void setSpecialItemBorderNewUI(Node& container, int itemId, const SpecialItemIcon& options = {});

// Any square picture in the shape of an item. Without a quality it has no background and no frame.
struct SpriteIcon {
  std::optional<int> quality = {};
  bool gray = false;
  bool skillStyle = false;  // the frame of skills, whatever the quality
};
void setSpriteBorder(Node& container, const std::string& picture, const SpriteIcon& options = {});
void setSkillBorder(Node& container, int skillId, std::optional<int> quality = {},
                    bool skillStyle = false);

// -- The pieces, by quality from 1 (white) to 6 (red); any other is white.

Ref<Sprite> getBorder(int quality, bool fragmentStyle = false, bool skillStyle = false);
Ref<Sprite> getItemBg(int quality);
std::string getItemBgPath(int quality);
std::string getItemBorder(int quality);        // the path of the usual frame
std::string_view colorOfQuality(int quality);  // "white", as pictures are named
// The glow behind items of the qualities 3 to 5, not yet playing; empty for all others.
Ref<SpineEffect> getItemEffect(int quality, float scale = 0.5f);
// The same, playing behind everything in the container.
void addItemEffect(Node& container, int quality, float scale = 0.5f);

}  // namespace vyn
