#include "game/events/anniversaries/fourth/claw/claw_show.h"

#include <cmath>

#include "engine/scene/action.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

const std::string folder = "windows/anniversary4th/claw/";

// A grab touches its doll after `touches` seconds and ends after `grab`.
constexpr double touches = 1.18, grab = 2, rises = 5.0 / 12, waits = 121.0 / 300, cycle = 4.0 / 3;
constexpr float swing = 296;  // how far the claw lifts, at scale 1
constexpr float backRow = 0.8f, inFront = 0.75f;

std::string numbered(const char* name, int slot) { return name + std::to_string(slot); }

// A doll sways and rocks this many times while it is carried.
Action swaying(int rounds) {
  constexpr double part = cycle / 4;
  return together(repeat(rounds, sequence(moveBy(part, {-10, 2}), moveBy(part, {10, -2}),
                                          moveBy(part, {10, 2}), moveBy(part, {-10, -2}))),
                  repeat(rounds, sequence(rotateBy(part, 10), rotateBy(part, -10),
                                          rotateBy(part, -10), rotateBy(part, 10))));
}

}  // namespace

ClawShow::ClawShow(LayoutHost& window, double speed) : window_(window), claw_(speed) {
  for (int slot = 1; slot <= Claw::slots; ++slot) places_.push_back(doll(slot).position());
  figure_ = createEffect("skeletons/ui_effect/activity_anniversary_4th/ufocatcher/wawajizhuashou");
  if (figure_) window.node("catcher_node")->addChild(figure_);
}

Node& ClawShow::doll(int slot) const { return *window_.node(numbered("doll_", slot)); }
Node& ClawShow::lit(int slot) const { return *window_.node(numbered("bg_doll_select_", slot)); }

void ClawShow::play(const char* track, bool loop) {
  if (figure_) figure_->play({}, loop, {}, track);
}
Action ClawShow::playing(const char* track, bool loop) {
  return call([this, track, loop] { play(track, loop); });
}

void ClawShow::place(Point at, double scale) {
  if (!figure_) return;
  figure_->setPosition(at);
  figure_->setScale(static_cast<float>(scale));
}

void ClawShow::deal(const std::vector<int>& kinds) {
  // So that they stand a little untidily.
  constexpr Point anchors[] = {{0.5f, 0.5f},  {0.6f, 0.5f},  {0.4f, 0.32f},  {0.45f, 0.4f},
                               {0.5f, 0.5f},  {0.5f, 0.55f}, {0.5f, 0.45f},  {0.5f, 0.5f},
                               {0.4f, 0.45f}, {0.6f, 0.45f}, {0.45f, 0.55f}, {0.5f, 0.5f}};
  for (int slot = 1; slot <= Claw::slots; ++slot) {
    const size_t index = static_cast<size_t>(slot - 1);
    const int kind = index < kinds.size() ? kinds[index] : 0;
    const float size = Claw::isFront(slot) ? 1 : backRow;
    Node& holder = doll(slot);
    holder.stopActions();
    holder.removeAllChildren();
    holder.setPosition(places_[index]);
    holder.setScale(1);
    holder.setRotation(0);
    holder.setOpacity(255);
    holder.setCascadeOpacity(true);
    holder.setZ(Claw::isFront(slot) ? 20 : 10);
    if (kind >= 1 && kind <= std::ssize(anchors)) {
      Sprite& picture = holder.add(make<Sprite>(folder + numbered("doll", kind) + ".png"));
      picture.setAnchor(anchors[kind - 1]);
      picture.setPosition(holder.contentSize().width / 2, holder.contentSize().height / 2);
      picture.setScale(size);
    }
    Node& plate = *window_.node(numbered("bg_doll_", slot));
    plate.setScale(size);
    plate.setVisible(true);
    Node& highlight = lit(slot);
    highlight.stopActions();
    highlight.setScale(size);
    highlight.setOpacity(255);
    highlight.setPosition(places_[index] - Point{0, 35});
    highlight.setVisible(false);
  }
  if (figure_) figure_->stopActions();
  goHome();
  slot_ = 0;
}

void ClawShow::goHome() {
  claw_.goHome();
  before_ = claw_.place();
  scaleBefore_ = claw_.scale();
  place(before_, scaleBefore_);
  play("idle", true);
  isMoving_ = false;
}

void ClawShow::steer(int direction) {
  if (isMoving_) return;
  before_ = claw_.place();
  scaleBefore_ = claw_.scale();
  claw_.steer(direction);
  light(claw_.slot());
}

void ClawShow::draw(float share) {
  if (isMoving_) return;
  place(before_ + (claw_.place() - before_) * share,
        scaleBefore_ + (claw_.scale() - scaleBefore_) * double{share});
}

void ClawShow::light(int slot) {
  if (slot == slot_) return;
  for (int one : {slot_, slot}) {
    if (one == 0) continue;
    window_.node(numbered("bg_doll_", one))->setVisible(one != slot);
    lit(one).setVisible(one == slot);
  }
  slot_ = slot;
}

// The doll and its light jump to the spot below the claw, scaled to the claw's depth.
void ClawShow::hang(int slot) {
  const auto scale = static_cast<float>(claw_.scale());
  const Point from = Claw::placeOf(slot);
  const Point jump{claw_.place().x - from.x, -420 * scale - from.y};
  const float grows =
      scale / static_cast<float>(Claw::isFront(slot) ? Claw::inFront : Claw::atBack);
  for (Node* node : {&doll(slot), &lit(slot)}) {
    node->setPosition(node->position() + jump);
    node->setScale(node->scaleX() * grows);
  }
}

// From the moment at which the claw touches the doll to its fall into the chute.
void ClawShow::carry(int slot, const Way& way, double delay, float rise,
                     std::function<void()> done) {
  const double rounds = (way.acrossSeconds + way.towardsSeconds) / cycle;
  const int whole = static_cast<int>(rounds) + 1;
  doll(slot).setZ(30);
  doll(slot).run(sequence(engine::delay(delay), call([this, slot, jumps = way.jumps] {
                            if (jumps) hang(slot);
                          }),
                          moveBy(rises, {0, rise}), engine::delay(waits),
                          together(sequence(moveBy(way.acrossSeconds, way.across),
                                            together(scaleBy(way.towardsSeconds, way.dollGrows),
                                                     moveBy(way.towardsSeconds, way.dollTowards))),
                                   swaying(whole)),
                          together(ease(Ease::QuadIn, moveBy(0.5, {0, -swing * inFront})),
                                   sequence(engine::delay(0.35), fadeOut(0.15))),
                          call(std::move(done))));
  lit(slot).run(sequence(engine::delay(delay), together(scaleBy(rises, 0.5f), fadeOut(rises))));
  if (!figure_) return;
  figure_->run(sequence(
      engine::delay(delay - touches), playing("start01"), engine::delay(grab),
      playing("move01", true), moveBy(way.acrossSeconds, way.across),
      together(scaleBy(way.towardsSeconds, way.clawGrows), moveBy(way.towardsSeconds, way.towards)),
      engine::delay((whole - rounds) * cycle), playing("unlock")));
}

void ClawShow::lift(std::function<void()> done) {
  isMoving_ = true;
  const int slot = slot_;
  const Point at = claw_.place();
  const auto scale = static_cast<float>(claw_.scale());
  const float depth = static_cast<float>(Claw::inFront) - scale;
  const Point across{Claw::chute.x - at.x, 0};
  const Way way{.across = across,
                .towards = {0, Claw::home.y - at.y},
                .acrossSeconds = std::abs(double{across.x}) / claw_.speed,
                .towardsSeconds = double{depth} * 1000 / claw_.speed,
                .dollGrows = 1 + 0.2f * depth / 0.24f,
                .clawGrows = static_cast<float>(Claw::inFront) / scale,
                .dollTowards = {0, -depth / 1.2f * 150},
                .jumps = true};
  carry(slot, way, touches, swing * scale, std::move(done));
}

void ClawShow::slip(std::function<void()> done) {
  constexpr double part = 17.0 / 60;
  constexpr float lifted = 102;
  isMoving_ = true;
  const int slot = slot_;
  const Point at = claw_.place();
  const Point home = doll(slot).position(), lightHome = lit(slot).position();
  const auto scale = static_cast<float>(claw_.scale());
  const float size = lit(slot).scaleX();
  doll(slot).run(sequence(delay(touches), call([this, slot] { hang(slot); }),
                          moveBy(part, {0, lifted * scale}), moveBy(part, {0, -lifted * scale}),
                          call([this, slot, home, lightHome, size] {
                            doll(slot).setPosition(home);
                            doll(slot).setScale(1);
                            lit(slot).setPosition(lightHome);
                            lit(slot).setScale(size);
                          })));
  lit(slot).run(sequence(delay(touches), scaleBy(part, 0.8f), scaleBy(part, 1 / 0.8f)));
  play("start02");
  const double across = std::abs(double{at.x}) / claw_.speed;
  const double towards = (Claw::inFront - double{scale}) * 1000 / claw_.speed;
  window_.after(grab + across + towards, [this, done = std::move(done)] {
    goHome();
    done();
  });
  if (!figure_) return;
  figure_->run(sequence(delay(grab), moveBy(across, {-at.x, 0}),
                        together(scaleBy(towards, static_cast<float>(Claw::inFront) / scale),
                                 moveBy(towards, {0, Claw::home.y - at.y}))));
}

void ClawShow::fetch(int slot, std::function<void()> done) {
  isMoving_ = true;
  const bool isFront = Claw::isFront(slot);
  const float depth = isFront ? 1 : 0.7f;  // at the back the claw is smaller by this
  const float up = 0.75f * (1 - depth) * 520;
  const double towards = (1 - double{depth}) * 750 / claw_.speed;
  const float x = Claw::placeOf(slot).x;
  const double across = std::abs(double{x}) / claw_.speed;
  const Point toChute{Claw::chute.x - x, 0};
  const Way way{.across = toChute,
                .towards = {0, -up},
                .acrossSeconds = std::abs(double{toChute.x}) / claw_.speed,
                .towardsSeconds = towards,
                .dollGrows = (1 - depth) / 1.5f + 1,
                .clawGrows = 1 / depth,
                .dollTowards = {0, 0.75f * (depth - 1) * 150},
                .jumps = false};
  const double there = towards + across;
  window_.after(there, [this, slot] { light(slot); });
  if (figure_) {
    figure_->run(sequence(together(scaleBy(towards, depth), moveBy(towards, {0, up})),
                          moveBy(across, {x, 0})));
  }
  carry(slot, way, there + touches, swing * 0.75f * depth, std::move(done));
}

}  // namespace vyn
