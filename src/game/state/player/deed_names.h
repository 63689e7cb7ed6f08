#pragma once

#include <string_view>

#include "names/CampaignType.h"

// Names for the players' actions that tasks, achievements and activities count. The server counts
// them (server/deeds.h), and tables use the same names. An action that only one feature uses is
// named there.
namespace vyn::deed {

// `kind` is the CampaignType and `id` the stage. A won fight counts as both, and so does a sweep.
inline constexpr std::string_view fought = "fought", fightWon = "fight_won";
inline constexpr std::string_view summoned = "summoned";  // `kind` is the SummonType
inline constexpr std::string_view bought = "bought";      // `kind` is the ShopType, `id` the item
inline constexpr std::string_view goldBought = "gold_bought", energyBought = "energy_bought";
// `id` is the table id of the hero or pet. The `kind` of worn gear is the item of its slot.
inline constexpr std::string_view heroGained = "hero_gained", heroLevelled = "hero_levelled",
                                  heroStarred = "hero_starred", heroPromoted = "hero_promoted",
                                  heroAwakened = "hero_awakened", skillRaised = "skill_raised",
                                  gearWorn = "gear_worn", gearEnchanted = "gear_enchanted",
                                  petHatched = "pet_hatched", practised = "practised";
inline constexpr std::string_view presentGiven = "present_given";  // `kind` is the item
inline constexpr std::string_view courseStudied = "course_studied";
// The fight of an awakening was won as its mission asks: `kind` is the stage and `id` the mission.
inline constexpr std::string_view awakeningTrial = "awakening_trial";
inline constexpr std::string_view missionClaimed = "mission_claimed";  // `kind` is the TaskType
// Crystals were bought for real money, as many as count towards the VIP level.
inline constexpr std::string_view charged = "charged";
// What was spent is named after the money.
inline constexpr std::string_view spent = "spent_", spentCrystals = "spent_crystal",
                                  spentGold = "spent_mana", spentEnergy = "spent_energy";
// For things in the bag; `id` is the item.
inline constexpr std::string_view itemGot = "item_got", itemSpent = "item_spent";
// The player has logged in on a new day, and the number of days since the last one. An activity
// begins with one of each.
inline constexpr std::string_view came = "came", daysPassed = "days_passed";

}  // namespace vyn::deed

namespace vyn {

// What was done, or what a goal asks for.
struct Deed {
  std::string_view name;
  int64_t kind = 0;  // which sort of it, such as the CampaignType of a fight
  int64_t id = 0;    // the stage, hero or item
  int64_t count = 1;

  // A goal with a kind or an id counts only actions with the same.
  bool countsFor(const Deed& goal) const {
    return name == goal.name && (goal.id == 0 || id == goal.id) &&
           (goal.kind == 0 || kind == goal.kind || widerKind() == goal.kind);
  }

 private:
  // Elite stages are stages of the campaign, and the arena's special modes are fights in the arena.
  int64_t widerKind() const {
    if (name != deed::fought && name != deed::fightWon) return kind;
    return kind == CampaignType::SUPER        ? int{CampaignType::NORMAL}
           : kind == CampaignType::ARENA_MODE ? int{CampaignType::ARENA}
                                              : kind;
  }
};

}  // namespace vyn
