#pragma once

#include <memory>

#include "game/start/loading_games/loading_game.h"

namespace vyn {

class HeroIntroduction;
struct LoadHeroTable;

// Heroes introduce themselves, one after the other and from the beginning again.
class HeroCards : public LoadingGame {
 public:
  HeroCards();
  ~HeroCards() override;
  void play() override;

  void downLoadCompleted() override;

 private:
  std::unique_ptr<const LoadHeroTable> heroes_;  // only while they are shown
  size_t next_ = 0;
  Ref<HeroIntroduction> card_;
};

}  // namespace vyn
