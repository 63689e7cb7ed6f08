#include "game/events/festivals/beach/fish_board.h"

#include <numbers>

#include "base/tables/media.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr float pitch = 116;     // from one fish to the next
constexpr float fishReach = 40;  // a touch this near to its middle counts
constexpr double betweenBursts = 0.1;

Color lightOf(int kind) {
  return kind == FishShoal::Pink   ? Color{255, 190, 222}
         : kind == FishShoal::Blue ? Color{160, 224, 255}
                                   : Color{255, 176, 130};
}

// The longer the path, the higher the sound.
void plop(size_t length) {
  playSound("beach_connect_" + std::to_string(std::clamp<size_t>(length, 1, 7)));
}

}  // namespace

FishBoard::FishBoard(std::function<void()> pathChanged)
    : pathChanged_(std::move(pathChanged)), links_(make<Node>()) {
  setContentSize({pitch * FishShoal::side, pitch * FishShoal::side});
  addChild(links_);
}

Point FishBoard::middleOf(int place) {
  const int column = (place - 1) % FishShoal::side, row = (place - 1) / FishShoal::side;
  return {pitch * (static_cast<float>(column) + 0.5f), pitch * (static_cast<float>(row) + 0.5f)};
}

void FishBoard::lay(int layout) {
  const FishShoal shoal = FishShoal::of(layout);
  if (layout == laid_ || !shoal.isWhole()) return;
  laid_ = layout;
  shoal_ = shoal;
  for (const Ref<Skeleton>& fish : fish_) fish->removeFromParent();
  fish_.clear();
  for (int place = 1; place <= FishShoal::places; ++place) {
    const std::string& name = FishShoal::nameOf(shoal_.kindAt(place));
    Skeleton& fish = add(make<Skeleton>("skeletons/ui_effect/beach/beach_" + name));
    fish.setPosition(middleOf(place));
    fish_.emplace_back(fish);
    play(place, "idle", true);
    fish.skip(0.37 * place);  // they don't breathe as one
  }
  path_.clear();
  showLinks();
}

void FishBoard::play(int place, const char* animation, bool loop) {
  fish_[static_cast<size_t>(place - 1)]->play(animation, loop);
}

void FishBoard::clearPath() {
  for (int place : path_) play(place, "idle", true);
  path_.clear();
  showLinks();
  pathChanged_();
}

void FishBoard::begin(Point point) {
  clearPath();
  reach(point);
}

void FishBoard::drag(Point from, Point to) {
  const int steps = 1 + static_cast<int>((to - from).length() / fishReach);
  for (int step = 1; step <= steps; ++step) {
    reach(from + (to - from) * (static_cast<float>(step) / static_cast<float>(steps)));
  }
}

void FishBoard::reach(Point point) {
  for (int place = 1; place <= FishShoal::places; ++place) {
    const Point off = point - middleOf(place);
    if (std::abs(off.x) > fishReach || std::abs(off.y) > fishReach) continue;
    const bool isWayBack = path_.size() > 1 && path_[path_.size() - 2] == place;
    if (isWayBack) {
      play(path_.back(), "idle", true);
      path_.pop_back();
    } else if (shoal_.canFollow(path_, place)) {
      play(place, "click", true);
      path_.push_back(place);
    } else {
      return;
    }
    plop(path_.size());
    showLinks();
    return pathChanged_();
  }
}

// A ring around each fish of the path, and a line to the next.
void FishBoard::showLinks() {
  links_->removeAllChildren();
  const auto add = [this](const char* picture, Point place) -> Sprite& {
    Sprite& link = links_->add(make<Sprite>(picture));
    link.setAnchor(centerAnchor);
    link.setPosition(place);
    link.setColor(lightOf(shoal_.kindAt(path_.front())));
    return link;
  };
  for (size_t i = 0; i < path_.size(); ++i) {
    const Point here = middleOf(path_[i]);
    add("windows/beach_activity/main_wnd/ring.png", here);
    if (i == 0) continue;
    const Point way = middleOf(path_[i - 1]) - here;
    Sprite& line = add("windows/beach_activity/main_wnd/line.png", here + way * 0.5f);
    line.setScaleX(way.length() / line.contentSize().width);
    line.setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  }
}

void FishBoard::burst(std::function<void()> done) {
  laid_ = 0;
  bursting_ = every(betweenBursts, [this, done = std::move(done)] {
    if (path_.empty()) {
      bursting_.cancel();
      return done();
    }
    play(path_.front(), "dead", false);
    playSound("beach_" + FishShoal::nameOf(shoal_.kindAt(path_.front())) + "_explode");
    path_.erase(path_.begin());
    showLinks();
    if (!path_.empty()) plop(path_.size());
  });
}

}  // namespace vyn
