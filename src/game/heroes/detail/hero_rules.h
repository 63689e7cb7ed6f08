#pragma once

#include <map>
#include <vector>

#include "base/vyn.h"

// What the detail screen offers for one of the player's own heroes.
namespace vyn {

class Hero;

// Which button stands below the equipment. A super hero has at most the last.
enum class ActionButtonState {
  None = -1,
  ACTION_YIJIAN,        // makes and wears all that is missing, and goes on to the next colour
  ACTION_ONEKEYEQUIPS,  // makes and wears what can be had
  ACTION_JINJIE,        // the next colour
  ACTION_ELEMENT,       // the switch to the element equipment
};
ActionButtonState actionButtonFor(const Hero& hero);

bool isElementEquipOpen(const Hero& hero);  // its usual equipment can't get any better
bool hasSeenElements(const Hero& hero);
bool canRankUp(const Hero& hero);
// How often a super hero's item can be enhanced with what is in the bag.
int enhancementsAtHand(const Hero& hero, int slot);
bool checkBookShow(const Hero& hero);
// The share of its breakthrough's stage that is full, including stones that haven't been sent to
// the server yet. Also updates the condition of the gift offers.
double noteEvoProgress(const Hero& hero, int unsentStones = 0);

// The player's heroes that a super hero is made of; empty where one is missing.
std::vector<Ref<Hero>> materialHeroesOf(int superTableID);
int countFinished(const std::vector<Ref<Hero>>& materials);  // those with all their stars
bool isMaterialorSuper(const Hero& hero);

// The skins that bring the hero a skill, whether it has them or could get them.
std::vector<int> getFilteredSkinItemIds(const Hero& hero);

// Gains by AttributeType, with what strength, wisdom and agility bring a hero of this HeroType.
std::map<int, double> withDerivedGains(std::map<int, double> gains, int heroType);

}  // namespace vyn
