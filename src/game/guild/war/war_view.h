#pragma once

#include "game/guild/war/guild_war.h"
#include "game/ui/window.h"

// What the windows of the guild war show alike.
namespace vyn {

// Layouts have their nodes in pairs that are named after these: "blue" and "red".
std::string ownColour();
std::string enemyColour();

std::string pathName(int path);
// Until a time of the server's clock, rounded up to the minute.
std::string warCountdown(int64_t target);
// The name and the emblem of an enemy that isn't a real guild.
std::string standInName();
std::string standInIcon();
// The other guild's, or the stand-in's.
std::string enemyName();

// One of the player's teams, without the members that the player no longer has.
struct WarTeam {
  WarTeam(const std::string& formation, int petId);
  int64_t power() const;
  // As high as the row, with the pet right behind the heroes.
  void show(Node& row) const;

  std::vector<Ref<Hero>> heroes;
  Ref<Pet> pet;
};

// The face and the level of an entry whose fields begin with "player_".
void showWarPlayer(Node& container, const Value& entry, const char* frameField);

// The coins, if there is a number of them, and the gifts of a place among the fighters.
std::vector<Reward> placeRewards(int place, std::optional<int64_t> coins);

// For what is tapped in a list: a finger that moves this far is dragging.
inline TapOptions unlessDragged(float distance) { return {.limit = {unlimited, distance}}; }

}  // namespace vyn
