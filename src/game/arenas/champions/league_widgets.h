#pragma once

#include "base/pictures/effect.h"
#include "base/windows/layout_host.h"
#include "game/ui/bars/eco_sidebar.h"

// What several windows of the champions league show alike.
namespace vyn {

class Hero;
class Pet;

std::string leaguePicture(std::string_view name);  // the path, for a name without its ending
EcoSlot cubeSlot();
// Not yet playing; empty when there is no such effect.
Ref<SpineEffect> addLeagueEffect(Node& parent, const std::string& name, Point place, int z = 0);

// Shows the one of "bg_1" to "bg_3" that belongs to the group; none for 0.
void showGroupGround(LayoutHost& host, int group);
Color groupOutline(int group);

// A rank in the pictures of its digits, "r_" or "w_", with its anchor in its middle. Each lies over
// the next by `overlap`. Rank 0 has none.
Ref<Node> rankDigits(int rank, const std::string& style, float overlap = 0);

// The pet's place first, and then the heroes.
void showLeagueTeam(Node& row, const std::vector<Ref<Hero>>& heroes, const Ref<Pet>& pet);

// One card of the defence, from 0 on; empty without a hero or a pet.
Ref<Node> makeDefenseCard(size_t place, const Ref<Hero>& hero, const Ref<Pet>& pet);

}  // namespace vyn
