#include "engine/scene/skeleton.h"

#include <cmath>
#include <numeric>

#include "engine/core/fence.h"
#include "engine/graphics/graphics.h"
#include "engine/scene/layout_kind.h"

namespace engine {
namespace {

std::shared_ptr<const SkeletonFile> loadOrReport(const std::string& skeletonPath,
                                                 const std::string& atlasPath) {
  try {
    return loadSkeleton(skeletonPath, atlasPath);
  } catch (const Error& error) {
    reportError(error.what(), error.trail());
    return std::make_shared<const SkeletonFile>();
  }
}

float between(float from, float to, float share) { return from + (to - from) * share; }
Point between(Point from, Point to, float share) { return from + (to - from) * share; }

struct Values {
  float first, second, third;
};

Values valuesAt(const std::vector<SkeletonFile::Key>& keys, float time) {
  size_t next = 0;
  while (next < keys.size() && keys[next].time <= time) ++next;
  const SkeletonFile::Key& from = keys[next > 0 ? next - 1 : 0];
  if (next == 0 || next == keys.size() || !keys[next].ease)
    return {from.value[0], from.value[1], from.value[2]};
  const SkeletonFile::Key& to = keys[next];
  const float length = to.time - from.time, passed = (time - from.time) / length;
  if (*to.ease != Ease::SineInOut) {
    const float share = eased(*to.ease, passed);
    return {between(from.value[0], to.value[0], share), between(from.value[1], to.value[1], share),
            between(from.value[2], to.value[2], share)};
  }
  // A cubic Hermite curve: it meets both keys with their values and speeds.
  const float left = 1 - passed, share = passed * passed * (3 - 2 * passed);
  const float leaving = length * passed * left * left, arriving = length * passed * passed * left;
  auto value = [&](size_t axis) {
    return between(from.value[axis], to.value[axis], share) + leaving * from.speed[axis] -
           arriving * to.speed[axis];
  };
  return {value(0), value(1), value(2)};
}

Affine placeOf(const BonePose& bone) {
  float angle = -bone.turn * 3.14159265358979f / 180;
  float cosine = std::cos(angle), sine = std::sin(angle);
  return {cosine * bone.scale.x, sine * bone.scale.x, -sine * bone.scale.y,
          cosine * bone.scale.y, bone.at.x,           bone.at.y};
}

Color shaded(Color color, const SlotPose& slot) {
  auto times = [](uint8_t byte, float by) {
    return static_cast<uint8_t>(std::clamp(static_cast<float>(byte) * by, 0.f, 255.f) + 0.5f);
  };
  return {times(color.r, slot.red), times(color.g, slot.green), times(color.b, slot.blue),
          times(color.a, slot.alpha)};
}

}  // namespace

Skeleton::Skeleton(const std::string& skeletonPath, const std::string& atlasPath, float scale)
    : file_(loadOrReport(skeletonPath, atlasPath)), scale_(scale) {
  order_.resize(file_->slots.size());
  std::iota(order_.begin(), order_.end(), size_t{0});
}

Skeleton::Turn Skeleton::turnFor(std::string_view animation, bool loop) const {
  return {file_->animation(animation), loop};
}

Skeleton::Track& Skeleton::trackAt(int track) {
  if (track < 0 || track > 15)
    throw Error("a figure has the animation tracks 0 to 15, not " + std::to_string(track));
  auto index = static_cast<size_t>(track);
  if (index >= tracks_.size()) tracks_.resize(index + 1);
  return tracks_[index];
}

bool Skeleton::play(std::string_view animation, bool loop, int track) {
  Turn turn = turnFor(animation, loop);
  if (!turn.animation) return false;
  Track& played = trackAt(track);
  played.next.clear();
  start(played, turn);
  ++changes_;
  return true;
}

bool Skeleton::queue(std::string_view animation, bool loop, int track) {
  Track& later = trackAt(track);
  if (!later.now.animation || later.over) return play(animation, loop, track);
  Turn turn = turnFor(animation, loop);
  if (turn.animation) later.next.push_back(turn);
  return turn.animation;
}

bool Skeleton::isPlaying() const {
  return std::ranges::any_of(tracks_, [](const Track& track) { return track.now.animation; });
}

void Skeleton::start(Track& track, Turn turn) {
  track.now = turn;
  track.time = 0;
  track.begun = track.over = false;
  before_ = pose_;
  mixed_ = 0;
  mixing_ = before_.bones.empty() ? 0 : turn.animation->mix;  // nothing was seen yet
  setupWanted_ = false;
  stale_ = true;
}

void Skeleton::clearTracks() {
  refresh();
  tracks_.clear();
  ++changes_;
  stale_ = setupWanted_;
}

void Skeleton::setToSetupPose() { stale_ = setupWanted_ = true; }

void Skeleton::updateTo(double seconds) {
  for (Track& track : tracks_) {
    if (!track.now.animation) continue;
    track.time = std::min(static_cast<float>(seconds), track.now.animation->length);
    track.begun = seconds > 0;
    track.over = false;
  }
  mixed_ = mixing_;
  stale_ = true;
}

void Skeleton::skip(double seconds) {
  std::vector<const std::string*> untold;
  for (Track& track : tracks_) advance(track, static_cast<float>(seconds), untold);
  stale_ = true;
}

void Skeleton::advance(Track& track, float seconds, std::vector<const std::string*>& news) {
  constexpr float shortest = 0.001f;  // a shorter loop can't be played
  while (track.now.animation && !track.over) {
    const Animation& animation = *track.now.animation;
    float from = track.time;
    track.time = std::min(from + seconds, animation.length);
    for (const SkeletonFile::Mark& event : animation.events) {
      bool ahead = event.time > from || (event.time == from && !track.begun);
      if (ahead && event.time <= track.time) news.push_back(&event.name);
    }
    track.begun = true;
    seconds -= track.time - from;
    if (track.time < animation.length) return;
    news.push_back(nullptr);
    if (!track.next.empty()) {
      Turn next = track.next.front();
      track.next.erase(track.next.begin());
      start(track, next);
    } else if (track.now.loop && animation.length >= shortest) {
      track.time = 0;
      track.begun = false;
    } else {
      track.over = true;  // its last pose stays
    }
  }
}

void Skeleton::step(float seconds) {
  if (isPaused() || !isPlaying()) return;
  setupWanted_ = false;
  seconds *= timeScale_;
  std::vector<const std::string*> news;
  for (Track& track : tracks_) advance(track, seconds, news);
  mixed_ += seconds;
  stale_ = true;

  int before = changes_;
  for (const std::string* event : news) {
    if (changes_ != before) return;
    // Copies, as a handler may replace itself.
    if (event) {
      fenced("a figure's event", [&, handler = eventHandler_] {
        if (handler) handler(*event);
      });
    } else {
      fenced("a figure's end", [handler = completeHandler_] {
        if (handler) handler();
      });
    }
  }
}

void Skeleton::refresh() const {
  if (!stale_) return;
  stale_ = false;
  bool playing = isPlaying();
  if (playing || setupWanted_) {
    pose_.bones.resize(file_->bones.size());
    pose_.slots.resize(file_->slots.size());
    for (size_t i = 0; i < pose_.bones.size(); ++i) pose_.bones[i] = file_->bones[i].pose;
    for (size_t i = 0; i < pose_.slots.size(); ++i) pose_.slots[i] = file_->slots[i].pose;
    for (const Track& track : tracks_) {
      if (track.now.animation) apply(track);
    }
    if (mixed_ < mixing_) blendWithBefore(eased(Ease::SineInOut, mixed_ / mixing_));
  }
  if (!playing) setupWanted_ = false;

  places_.resize(pose_.bones.size());
  for (size_t i = 0; i < places_.size(); ++i) {
    int parent = file_->bones[i].parent;
    Affine own = placeOf(pose_.bones[i]);
    places_[i] = parent < 0 ? own : places_[static_cast<size_t>(parent)] * own;
  }
  auto depth = [this](size_t slot) { return std::pair(pose_.slots[slot].depth, slot); };
  if (!std::ranges::is_sorted(order_, {}, depth)) std::ranges::sort(order_, {}, depth);
}

void Skeleton::apply(const Track& track) const {
  using Channel = SkeletonFile::Channel;
  for (const SkeletonFile::Timeline& timeline : track.now.animation->timelines) {
    auto [first, second, third] = valuesAt(timeline.keys, track.time);
    size_t target = timeline.target;
    switch (timeline.channel) {
      case Channel::Move:
        pose_.bones[target].at = file_->bones[target].pose.at + Point{first, second};
        break;
      case Channel::Turn:
        pose_.bones[target].turn = file_->bones[target].pose.turn + first;
        break;
      case Channel::Scale: {
        Point scale = file_->bones[target].pose.scale;
        pose_.bones[target].scale = {scale.x * first, scale.y * second};
        break;
      }
      case Channel::Picture:
        pose_.slots[target].picture = static_cast<int>(first);
        break;
      case Channel::Color: {
        SlotPose& slot = pose_.slots[target];
        slot.red = first / 255, slot.green = second / 255, slot.blue = third / 255;
        break;
      }
      case Channel::Alpha:
        pose_.slots[target].alpha = first;
        break;
      case Channel::Depth:
        pose_.slots[target].depth = static_cast<int>(first);
        break;
    }
  }
}

void Skeleton::blendWithBefore(float share) const {
  for (size_t i = 0; i < pose_.bones.size(); ++i) {
    const BonePose& from = before_.bones[i];
    BonePose& to = pose_.bones[i];
    to.at = between(from.at, to.at, share);
    to.turn =
        from.turn + std::remainder(to.turn - from.turn, 360.f) * share;  // the short way round
    to.scale = between(from.scale, to.scale, share);
  }
  for (size_t i = 0; i < pose_.slots.size(); ++i) {
    const SlotPose& from = before_.slots[i];
    SlotPose& to = pose_.slots[i];
    to.red = between(from.red, to.red, share);
    to.green = between(from.green, to.green, share);
    to.blue = between(from.blue, to.blue, share);
    to.alpha = between(from.alpha, to.alpha, share);
  }
}

std::vector<std::string> Skeleton::animations() const {
  std::vector<std::string> names;
  for (const Animation& animation : file_->animations) names.push_back(animation.name);
  return names;
}

double Skeleton::duration(std::string_view animation) const {
  const Animation* found = file_->animation(animation);
  return found ? found->length : 0;
}

std::optional<size_t> Skeleton::boneAt(std::string_view name) const {
  auto found = std::ranges::find(file_->bones, name, &SkeletonFile::Bone::name);
  if (found == file_->bones.end()) return std::nullopt;
  return static_cast<size_t>(found - file_->bones.begin());
}

Point Skeleton::bonePosition(std::string_view name) const {
  std::optional<size_t> bone = boneAt(name);
  if (!bone) return {};
  refresh();
  return root()(Point{places_[*bone].tx, places_[*bone].ty});
}

Rect Skeleton::figureBounds() const {
  refresh();
  Rect around;
  for (size_t i = 0; i < file_->slots.size(); ++i) {
    const SlotPose& slot = pose_.slots[i];
    if (slot.picture < 0 || slot.alpha <= 0) continue;
    const SkeletonFile::Part& part = file_->parts[static_cast<size_t>(slot.picture)];
    around = around.with((root() * places_[static_cast<size_t>(file_->slots[i].bone)])(part.place));
  }
  return around;
}

void Skeleton::onEnter() {
  Node::onEnter();
  timer_ = eachFrame([this](double seconds) { step(static_cast<float>(seconds)); });
}

void Skeleton::onExit() {
  timer_.cancel();
  Node::onExit();
}

void Skeleton::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  if (shade.color.a == 0) return;
  refresh();
  if (shade.color.a == 255 || !Graphics::current()) {
    ownPicture_ = nullptr;
    drawParts(canvas, toScreen * root(), shade.color);
  } else {
    drawAsOne(canvas, toScreen, shade.color);
  }
}

// A translucent figure would show its own parts through each other. So it is drawn opaque into a
// picture of its own, and that one is shown.
void Skeleton::drawAsOne(Canvas& canvas, const Affine& toScreen, Color color) {
  constexpr float step = 64;  // its size changes seldom while the figure moves
  Rect seen = toScreen(figureBounds()).within({0, 0, canvas.size().width, canvas.size().height});
  if (seen.empty()) return;
  Point corner{std::floor(seen.x), std::floor(seen.y)};
  int width = static_cast<int>(std::ceil((seen.width + 1) / step) * step);
  int height = static_cast<int>(std::ceil((seen.height + 1) / step) * step);
  if (!ownPicture_ || ownPicture_->width() < width || ownPicture_->height() < height) {
    ownPicture_ = make<Texture>(width, height);
  }
  Rect whole{0, 0, static_cast<float>(ownPicture_->width()),
             static_cast<float>(ownPicture_->height())};
  Canvas inner({whole.width, whole.height});
  drawParts(inner, Affine{1, 0, 0, 1, -corner.x, -corner.y} * toScreen * root(),
            {color.r, color.g, color.b, 255});
  Graphics::current()->wipe(ownPicture_->page());
  Graphics::current()->drawInto(ownPicture_->page(), std::move(inner));
  canvas.picture(ownPicture_, whole, {1, 0, 0, 1, corner.x, corner.y}, whole,
                 {255, 255, 255, color.a});
}

void Skeleton::drawParts(Canvas& canvas, const Affine& toScreen, Color color) {
  Ref<Texture> texture;
  Blend blend = Blend::Normal;
  auto send = [&] {
    canvas.triangles(texture, corners_, indices_, toScreen, blend);
    corners_.clear();
    indices_.clear();
  };
  auto add = [&](int picture, size_t index) {
    const SlotPose& pose = pose_.slots[index];
    if (picture < 0 || pose.alpha <= 0) return;
    const SkeletonFile::Part& part = file_->parts[static_cast<size_t>(picture)];
    const SkeletonFile::Slot& slot = file_->slots[index];
    if (part.texture != texture || slot.blend != blend) {
      send();
      texture = part.texture;
      blend = slot.blend;
    }
    const Affine& toFigure = places_[static_cast<size_t>(slot.bone)];
    const Rect &place = part.place, &area = part.area;
    Color tint = shaded(color, pose);
    auto first = static_cast<uint16_t>(corners_.size());
    corners_.push_back({toFigure(Point{place.x, place.y}), {area.x, area.top()}, tint});
    corners_.push_back({toFigure(Point{place.right(), place.y}), {area.right(), area.top()}, tint});
    corners_.push_back({toFigure(Point{place.x, place.top()}), {area.x, area.y}, tint});
    corners_.push_back({toFigure(Point{place.right(), place.top()}), {area.right(), area.y}, tint});
    for (int corner : {0, 1, 2, 2, 1, 3}) indices_.push_back(static_cast<uint16_t>(first + corner));
  };
  for (size_t slot : order_) {
    int picture = pose_.slots[slot].picture;
    if (picture >= 0) add(file_->parts[static_cast<size_t>(picture)].edge, slot);
  }
  for (size_t slot : order_) add(pose_.slots[slot].picture, slot);
  send();
}

// Plays its first animation in a loop.
static const LayoutKind skeletonKind("skeleton", [](const std::string& path) {
  Ref<Skeleton> figure = make<Skeleton>(path);
  const std::vector<std::string> animations = figure->animations();
  if (!animations.empty()) figure->play(animations.front(), true);
  return figure;
});

}  // namespace engine
