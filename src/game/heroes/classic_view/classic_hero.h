#pragma once

#include <string>
#include <vector>

#include "base/vyn.h"

// How the windows of the classic view read and show a hero.
namespace vyn {

class Hero;

// The four skills that these windows have room for. An empty slot is 0 in both.
std::vector<int> getSkillIDs(const Hero& hero);
std::vector<int> getSkillLevels(const Hero& hero);
bool isPassiveSkill(int skill);
// Of the skill in a slot: what it does now, and below it the cool-down if it has one.
std::string skillTextWithCooldown(const Hero& hero, int slot);

int getMaxLevel();  // that any hero can reach
std::string heroKindName(const Hero& hero);

// Each takes the place of what stood in the container.
void fillWithPicture(Node& container, const std::string& path);
void showOverlappingStars(Node& container, const Hero& hero);

}  // namespace vyn
