#pragma once

#include <string_view>

#include "base/registered.h"
#include "engine/core/value.h"

// What the player does, as tasks, achievements and activities count it. An answer says what was
// done and doesn't know who listens:
//
//   countDeed(player, {deed::fightWon, campaignType, stage});
//   countDeed(player, {.name = deed::summoned, .kind = summonType, .count = 10});
//
//   static const Registered<DeedListener> tasks{{[](Value& player, const Deed& deed) { ... }}};
//
// A listener changes only the player, so a refusal takes its counts back with everything else. It
// tells the client by ToldWithReplies, or pushes in an AfterAnswer.
namespace server {
using engine::Value;
using vyn::Registered;

struct Deed {
  std::string_view name;  // tables name it by this text
  int64_t kind = 0;       // which sort of it, such as the CampaignType of a fight
  int64_t id = 0;         // the stage, hero or item
  int64_t count = 1;
};

struct DeedListener {
  void (*hear)(Value& player, const Deed& deed);
};

inline void countDeed(Value& player, const Deed& deed) {
  for (const DeedListener& listener : Registered<DeedListener>::all()) listener.hear(player, deed);
}

// The deeds that several features do or count. One that has a single home is named there.
namespace deed {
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
// Counted by pay() and charge() themselves. What was spent is named after the money: "spent_mana".
inline constexpr std::string_view spent = "spent_", charged = "charged";
}  // namespace deed

}  // namespace server
