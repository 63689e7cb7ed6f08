#pragma once

// Under the Great Fir: won fights bring four things to hang on the tree. Each alone brings a small
// gift, and all four together the star's. A hat comes each day, and is swapped for what one likes.
namespace vyn::christmas {

enum Thing { Box = 50001025, Ball, Sock, Flower, Hat };
// In the order in which texts name them.
inline constexpr Thing onTree[] = {Ball, Flower, Box, Sock};
constexpr int starAward = 5;  // the row that takes all four

// The window in which things are handed in.
inline constexpr const char* window = "christmas_activity";

// Whether the player has one of each for the tree.
bool isTreeComplete();

}  // namespace vyn::christmas
