#pragma once

#include <string_view>

// What players do, as tasks, achievements and activities name it. The server counts it
// (server/deeds.h), and tables use the same texts. A deed that has a single home is named there.
namespace vyn::deed {

// `kind` is the CampaignType and `id` the stage. A won fight counts as both, and so does a sweep.
inline constexpr std::string_view fought = "fought", fightWon = "fight_won";
inline constexpr std::string_view swept = "swept";
inline constexpr std::string_view summoned = "summoned";  // `kind` is the SummonType
inline constexpr std::string_view bought = "bought";      // `kind` is the ShopType, `id` the item
inline constexpr std::string_view goldBought = "gold_bought", energyBought = "energy_bought";
// `id` is the table id of the hero or pet. The `kind` of worn gear is the item of its slot.
inline constexpr std::string_view heroGained = "hero_gained", heroLevelled = "hero_levelled",
                                  heroStarred = "hero_starred", heroPromoted = "hero_promoted",
                                  heroAwakened = "hero_awakened", skillRaised = "skill_raised",
                                  gearWorn = "gear_worn", gearEnchanted = "gear_enchanted",
                                  petHatched = "pet_hatched";
// The fight of an awakening was won as its mission asks: `kind` is the stage and `id` the mission.
inline constexpr std::string_view awakeningTrial = "awakening_trial";
inline constexpr std::string_view missionClaimed = "mission_claimed";  // `kind` is the TaskType
// Crystals were bought for real money, as many as count towards the VIP level.
inline constexpr std::string_view charged = "charged";
// What was spent is named after the money.
inline constexpr std::string_view spent = "spent_", spentCrystals = "spent_crystal",
                                  spentGold = "spent_mana", spentEnergy = "spent_energy";
// Of things in the bag; `id` is the item.
inline constexpr std::string_view itemGot = "item_got", itemSpent = "item_spent";
// The player has come on a new day, and so many days have passed meanwhile. An activity begins with
// one of each.
inline constexpr std::string_view came = "came", daysPassed = "days_passed";

}  // namespace vyn::deed
