#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/requests/ask.h"

namespace vyn {

// A picture that can stand behind the home screen.
struct HomePicture {
  int id;
  std::string path;
  int effect = 1;      // 1 sunshine, 2 thick snow, 3 light snow; any other number is none
  int64_t season = 0;  // the time when its season ends; 0 for a picture of all seasons
};

// Those among which the player chooses. The feature that keeps them registers this; without it,
// home shows the academy at dusk.
struct HomePictures {
  std::function<std::vector<HomePicture>()> all;
  std::function<int()> chosen;
  std::function<void(int id, Done done)> choose;
};

// The one to show now. The first picture of a new season becomes the player's choice by itself,
// once; after that the player may change it again.
std::optional<HomePicture> homePicture();

bool isSnow(int effect);

// What falls or shines over it; empty for none.
Ref<Node> homeEffect(int effect);

}  // namespace vyn
