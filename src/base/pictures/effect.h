#pragma once

#include <optional>

#include "base/pictures/pending_picture.h"
#include "engine/scene/skeleton.h"

namespace vyn {

// A skeleton that plays an effect: a glow behind an item, sparks, a card that moves.
class SpineEffect : public Skeleton {
 public:
  SpineEffect(const std::string& skeletonPath, const std::string& atlasPath, float scale = 1);

  // Calls `onDone` once: at the first event "hit", or else at the end of the track or of its first
  // loop. Playing again drops a callback that is still pending. The usual track is "texiao".
  void play(std::function<void()> onDone = {}, bool loop = false,
            std::optional<float> timeScale = {}, std::string_view trackName = {});
  void stop() { clearTracks(); }

  // Where the bones "Pleft" and "Pright" stood at the start, and how far they are apart.
  const Point leftPoint, rightPoint;
  float getSizeX() const { return rightPoint.x - leftPoint.x; }
};

// The effect of path + ".json" and path + ".atlas", not yet playing. Empty when there is none,
// which is reported.
Ref<SpineEffect> createEffect(const std::string& path, float scale = 1);

// An effect that may still be on the server, and then plays for ever: moving cards and titles.
// It is as large as the picture that would stand in for it.
class EffectLoader : public Node, public PendingPicture {
 public:
  enum Kind {
    HeroCard = 1,
    NewSmallCard = 2,
    HomeCard = 3,
    SmallCard = 4,
    HomeCardSecond = 5,  // the same, playing its second track
    PlayerTitle = 6,
  };
  EffectLoader(const std::string& path, Kind kind, float scale = 1, Point position = {},
               bool flip = false);
};

}  // namespace vyn
