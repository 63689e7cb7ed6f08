#pragma once

#include <cstdint>
#include <functional>
#include <vector>

// What the client and the server both have to know of favour, stories and memories.
namespace vyn {

// Items
inline constexpr int favorGift = 50001113, marriageRing = 50001112, marriageFrame = 120001018;

// The backgrounds that a player begins with, and where one is shown.
inline constexpr int firstHomeBackground = 1, firstRoomBackground = 2;
enum BackgroundPlace { BehindHome = 1, BehindRooms = 2 };

inline constexpr int maxCommentLength = 80;  // about a hero, in letters

// The favour that one such present brings with the hero of this table id; 0 or less if the hero
// dislikes a cheap one.
int favorOfGift(int hero, int item);
// How many of them fill its favour; any number of what it dislikes.
int64_t giftsToFillFavor(int hero, int item, int favorDegree);

// What stories and memories ask of a player.
struct LibraryProgress {
  int lev = 0, chapter = 0;
  std::function<int(int tableID)> levelOfHero;  // of that very form; 0 for one that isn't owned
  std::function<bool(int item)> hasSkin;

  bool opensTalk(int talk) const;
  std::vector<bool> memoryConditions(int memory) const;  // whether each is met

 private:
  int levelInAnyForm(int tableID) const;
};

}  // namespace vyn
