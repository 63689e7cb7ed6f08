#include <cmath>
#include <numbers>

#include "base/windows/window_manager.h"
#include "engine/scene/input.h"
#include "engine/scene/sprite.h"
#include "walks/walk.h"

// hit_moles, dig, catch_fruit: play these games by what is seen, up to their results.
namespace vyn {
namespace {

// Calls `look` at each step of the game.
void playField(Playthrough& game, const std::string& field, const std::string& result,
               const std::function<void()>& look) {
  constexpr double longest = 1200;
  const auto isOver = [&] {
    return WindowManager::get().isWindowOpen(result) || !WindowManager::get().isWindowOpen(field);
  };
  for (double left = longest; left > 0 && !isOver(); left -= 1. / 30) {
    look();
    game.passTime(1. / 30);
  }
  game.settle();
}

void touchAt(Point place) {
  input().touchBegan(theFinger, place);
  input().touchEnded(theFinger, place);
}

Point middleOf(const Node& node) { return node.worldBounds().middle(); }

Ref<Texture> pictureAt(const std::string& path) { return make<Sprite>(path)->frame().texture; }

void hitMolesStep(Playthrough& game, Words) {
  constexpr int holes = 9, reaction = 8;
  std::array<int, holes> seen{};  // for this many steps
  playField(game, "third_diglett_hammer", "third_diglett_result", [&] {
    for (int hole = 0; hole < holes; ++hole) {
      const Ref<Node> place = findPlace(format("third_diglett_hammer/hole_%d", hole + 1));
      int& steps = seen.at(static_cast<size_t>(hole));
      steps = place->children()[0]->children()[0]->visible() ? steps + 1 : 0;
      if (steps % reaction == reaction - 1) touchAt(middleOf(*place));
    }
  });
}

// Aims at what brings the most for the time that it takes, unless something hangs in front of it.
class Digger {
 public:
  // Returns whether the hook points at what is wanted.
  bool throwsNow() const {
    const Node& hook = *findPlace("gold_catch/gouzi_container");
    const std::vector<Ref<Node>>& things = findPlace("gold_catch/things")->children();
    const auto angleTo = [&](const Node& thing) {
      const Point way = middleOf(thing) - middleOf(hook);
      return std::atan2(-way.x, -way.y) * 180 / std::numbers::pi;
    };
    const Node* best = nullptr;
    double max = 0;
    for (const Ref<Node>& thing : things) {
      if (!thing->visible()) continue;
      const double length = (middleOf(*thing) - middleOf(hook)).length();
      const bool isCovered = std::ranges::any_of(things, [&](const Ref<Node>& other) {
        const double way = (middleOf(*other) - middleOf(hook)).length();
        return other->visible() && way < length &&
               std::abs(angleTo(*other) - angleTo(*thing)) * way < 2500;
      });
      const double worth = worthOf(*thing) / (length + 150);
      if (isCovered || worth <= max) continue;
      best = thing.get();
      max = worth;
    }
    return best && std::abs(angleTo(*best) - hook.rotation()) < 1.6;
  }

 private:
  double worthOf(const Node& thing) const {
    const auto* sprite = dynamic_cast<const Sprite*>(&thing);
    for (const auto& [picture, worth] : worths_) {
      if (sprite && sprite->frame().texture == picture) return worth;
    }
    return 1;
  }

  static Ref<Texture> pictureOf(const std::string& thing) {
    return pictureAt("windows/anniversary4th/gold_catch/" + thing + ".png");
  }
  const std::vector<std::pair<Ref<Texture>, double>> worths_{{pictureOf("zuanshi"), 600},
                                                             {pictureOf("gold_big"), 200},
                                                             {pictureOf("bag"), 200},
                                                             {pictureOf("gold_middle"), 170},
                                                             {pictureOf("gold_small"), 90}};
};

void digStep(Playthrough& game, Words) {
  const Digger digger;
  playField(game, "gold_catch", "gold_result", [&] {
    if (digger.throwsNow()) touchAt({600, 200});
  });
}

// Runs to where the next thing comes down that isn't a bomb.
void catchFruitStep(Playthrough& game, Words) {
  const Ref<Texture> bomb = pictureAt("windows/chocolate_fruits/catch/bomb.png");
  std::map<const Node*, Point> before;
  Point finger{640, 100};
  int steps = 0;
  playField(game, "chocolate_fruits_catch", "chocolate_fruits_result", [&] {
    constexpr float cloth = 126, basket = 1130;
    std::map<const Node*, Point> now;
    float soonest = 1000, aim = 0;
    for (const Ref<Node>& thing : findPlace("chocolate_fruits_catch/fruit_pos")->children()) {
      const Ref<Sprite> picture = thing->children().empty() || !thing->visible()
                                      ? Ref<Sprite>()
                                      : thing->children()[0].as<Sprite>();
      if (!picture || !picture->visible() || picture->frame().texture == bomb) continue;
      const Point place = now[thing.get()] = thing->position();
      const auto last = before.find(thing.get());
      if (last == before.end()) continue;
      const Point speed = place - last->second;
      const float steps = (place.y - cloth) / std::max(-speed.y, 0.5f);
      const float landing = place.x + speed.x * steps;
      if (place.y < cloth || speed.y >= 0 || steps > soonest || landing > basket) continue;
      soonest = steps;
      aim = landing;
    }
    before = std::move(now);
    if (aim > 0) finger.x = aim;
    constexpr int aSecond = 30;  // after a stun the player has to touch again
    if (steps++ % aSecond == 0) {
      input().touchEnded(theFinger, finger);
      input().touchBegan(theFinger, finger);
    }
    input().touchMoved(theFinger, finger);
  });
  input().touchEnded(theFinger, finger);
}

const Registered<WalkStep> hitMoles{{"hit_moles", hitMolesStep}};
const Registered<WalkStep> dig{{"dig", digStep}};
const Registered<WalkStep> catchFruit{{"catch_fruit", catchFruitStep}};

}  // namespace
}  // namespace vyn
