#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/canvas.h"
#include "engine/graphics/texture.h"
#include "engine/scene/action.h"

// A figure comes in two files that are easily written by hand or by a script.
//
// The atlas cuts a picture into parts. A line names a part and gives left, top, width, height in
// the picture, and the point in the part that lies on its bone; all in units, from the top left.
// The picture lies beside the atlas, unless its path is given:
//
//   picture hero.png
//   arm 2 2 30 64 15 8
//   arm.edge 34 2 34 68 17 10
//
// "arm.edge" is drawn wherever "arm" is, but beneath the whole figure: with it a figure has one
// outline however its parts move.
//
// The skeleton, in JSON, hangs these parts on bones and moves them:
//
//   {
//     "bones": [{"name": "body", "at": [0, 60]},
//               {"name": "arm", "in": "body", "at": [20, 30], "turn": 10, "scale": [1, 1]}],
//     "slots": [{"name": "arm", "bone": "arm", "picture": "arm"}],
//     "animations": {"wave": {
//       "length": 1, "cycle": true,
//       "bones": {"arm": {"turn": [[0, 0], [0.5, 40, "over"]],
//                         "move": [[0, 0, 0]], "scale": [[0, 1]]}},
//       "slots": {"arm": {"picture": [[0, "arm"]], "color": [[0, 255, 255, 255]],
//                         "alpha": [[0, 1]], "depth": [[0, 3]]}},
//       "events": [[0.5, "hit"]]}}
//   }
//
// - A bone stands below the bone that it is "in". Turns are degrees clockwise.
// - Slots are drawn from first to last, those of a higher "depth" later. They may also have a
//   "color", an "alpha" and a "blend" ("normal" or "add"). One without a picture shows nothing.
// - A key is a time, its value, and how the part gets there from the key before: "linear",
//   "smooth" (which is meant when nothing is said), "in", "out", "over", "bounce" or "step".
//   Moves, turns and scales are seen from the bone's own place; what has no key stays there.
// - "length" may be left out: then it is the last key's. With "cycle" everything goes on from
//   its last key to its first, the way it went to its last.
// - A smooth way halts only where the part turns back; other keys it passes without slowing down.
// - "mix" (seconds) lets each animation flow out of the one before. An animation may have its own.
// - "like": "heroes/person" takes over all that another skeleton has. Bones and slots of the same
//   name change only what they say, and pictures come from its own atlas.
namespace engine {

struct BonePose {
  Point at;
  float turn = 0;
  Point scale{1, 1};
};

struct SlotPose {
  float red = 1, green = 1, blue = 1, alpha = 1;
  int picture = -1;
  int depth = 0;
};

struct SkeletonFile {
  struct Part {
    std::string name;
    Ref<Texture> texture;
    Rect area;   // in pixels of the texture
    Rect place;  // in units, seen from the bone
    int edge;    // the part beneath the figure; -1 for none
  };
  struct Bone {
    std::string name;
    int parent;  // -1 for none; parents come first
    BonePose pose;
  };
  struct Slot {
    std::string name;
    int bone;
    Blend blend;
    SlotPose pose;
  };
  enum class Channel { Move, Turn, Scale, Picture, Color, Alpha, Depth };
  struct Key {
    float time;
    float value[3];
    std::optional<Ease> ease;  // nothing: it jumps there
    float speed[3] = {};       // at which smooth ways pass it, per second
  };
  struct Timeline {
    Channel channel;
    size_t target;  // the bone or slot
    std::vector<Key> keys;
  };
  struct Mark {
    float time;
    std::string name;
  };
  struct Animation {
    std::string name;
    float mix, length;
    std::vector<Timeline> timelines;
    std::vector<Mark> events;  // by time
  };

  const Animation* animation(std::string_view name) const;

  std::vector<Part> parts;
  std::vector<Bone> bones;
  std::vector<Slot> slots;
  std::vector<Animation> animations;
};

// Figures of the same files share one. Throws an Error that names the file and the place.
std::shared_ptr<const SkeletonFile> loadSkeleton(const std::string& skeletonPath,
                                                 const std::string& atlasPath);
// Forgets the files that no figure uses.
void dropUnusedSkeletons();

}  // namespace engine
