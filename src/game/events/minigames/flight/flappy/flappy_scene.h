#pragma once

#include <map>

#include "base/pictures/effect.h"
#include "base/windows/base_scene.h"
#include "base/windows/layout_host.h"
#include "engine/widgets/gauge.h"
#include "game/events/common/pausing_timestep.h"
#include "game/events/minigames/flight/flappy/flappy_course.h"

namespace vyn {

// One flight of the flying game (flappy_course.h). Params: `heroIndex`, who flies, and `isPractice`
// for a flight that isn't reported to the server. The window with its result leaves the scene.
class FlappyBirdScene : public GameScene {
 public:
  explicit FlappyBirdScene(const Value& params);
  void onEnter() override;

  const FlappyCourse& course() const { return course_; }

 private:
  // A picture that passes without end.
  struct Background {
    Ref<Node> layer;
    float width, passed = 0;
  };
  struct GroupView {
    Ref<Node> node, item;
  };

  Background addBackground(std::string_view name, int z);
  void addHero();
  void addTouchLayer();
  void loadUI();
  void setBtns();
  void runStartEffect();

  void passTime(double elapsed);
  void handleEvent(const FlappyCourse::Event& event);
  void show(float ahead);
  void showBackgrounds(float ahead);
  void showGroups(float ahead);
  GroupView makeGroup(const FlappyCourse::Group& group);
  void updateHp();
  void updateSkillBtn();

  void addHeroBuff();
  void removeHeroBuff();
  void buffTip();
  void blink();
  void playPickup(const FlappyCourse::Event& event);
  void playAt(Node& parent, Point place, Ref<SpineEffect>& light, float scale,
              std::string_view animation);
  void gameResult();

  const int heroIndex_;
  const bool isPractice_;
  FlappyCourse course_;
  PausingTimestep steps_{*this, FlappyCourse::stepsPerSecond};

  std::array<Background, 3> backgrounds_;  // near, middle, far
  std::map<int, GroupView> groups_;        // by number
  Ref<Node> hero_;
  Ref<Skeleton> figure_;
  Ref<SpineEffect> pickup_, heart_, ready_;
  std::array<Ref<Node>, 2> buffs_;

  Ref<LayoutHost> display_;
  Ref<Gauge> sweep_;
  int shownHp_ = 3;
};

}  // namespace vyn
