#pragma once

#include "base/text/colors.h"
#include "game/ui/rewards/reward.h"

// Rewards as rules and offers name them: an icon, "x3" beside it, then the next one.
//
//   row.addChild(getItemsWithNum(getFormatItemsByGiftId(gift), 150, {.size = 40}));
namespace vyn {

// -- What to show

// The items with a count above 0.
std::vector<Reward> getFormatItemsByIdNums(const std::vector<int>& ids,
                                           const std::vector<int>& counts);
// The items of a gift, and then the crystals, gold, guild coins and spirit stones in it.
// rewardsOfGift() is for what the player gets: it includes every kind of money, at the front.
std::vector<Reward> getFormatItemsByGiftId(int gift);
// Money, by its name on the server: "crystal", "guild_coin".
Reward moneyReward(const std::string& backendName, int64_t count);

// What a treasure hunt brings besides items. Its ids differ from those of shops and mails.
struct TreasureMoney {
  enum Value {
    CRYSTALS = -1,
    GOLD = -2,
    SEARCH_POINTS = -3,
    STONES = -4,
    DRINK = -5,
    MAGIC_DUST = -11,
    MAGIC_LIQUID = -12,
    ERUDITION_STARS = -21,
    MODEL_STARS = -22,
    GREEN_STARS = -23,
  };
};
// An item or a TreasureMoney. The money takes its picture along, so it looks right in any row.
Reward treasureReward(int id, int64_t count);

// -- How

struct ItemLook {
  Color color = color::WHITE;
  float size = 50;      // of the icon
  bool noTips = false;  // otherwise a held icon explains itself
  float fontSize = 28;
};
// Money is a row of the asset table.
Ref<Node> getItemWithNumBorder(const Reward& item, const ItemLook& look = {});
// Any text in place of the count. Money is a TreasureMoney; nothing is shown for other ids below 0.
Ref<Node> setItemWithTextNode(int id, const std::string& text, const ItemLook& look = {});
// The next item begins `gap` further on, or behind one that is wider. The row ends where the last
// one begins.
Ref<Node> getItemsWithNum(const std::vector<Reward>& items, float gap, const ItemLook& look = {});

}  // namespace vyn
