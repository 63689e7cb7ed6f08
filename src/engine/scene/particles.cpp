#include "engine/scene/particles.h"

#include <cmath>
#include <limits>

#include "engine/core/value.h"
#include "engine/files/property_list.h"
#include "engine/graphics/pictures.h"

namespace engine {
namespace {

constexpr float degree = 3.14159265358979f / 180;

Point towards(float degrees) { return {std::cos(degrees * degree), std::sin(degrees * degree)}; }

Blend blendFrom(const Value& list) {
  // The numbers that OpenGL has for them.
  constexpr int one = 1, destinationColor = 774;
  if (list["blendFuncDestination"].integer() == one) return Blend::Add;
  if (list["blendFuncSource"].integer() == destinationColor) return Blend::Multiply;
  return Blend::Normal;
}

}  // namespace

Particles::Particles(std::string_view path, std::string_view picture) {
  Value list = readPropertyList(path);
  if (list.isNothing()) return;
  read(list);
  std::string folder(path.substr(0, path.rfind('/') + 1));
  std::string beside = folder + list["textureFileName"].text();
  texture_ = pictures().texture(picture.empty() ? beside : picture);
  restart();
}

void Particles::read(const Value& list) {
  auto number = [&](const std::string& name) { return static_cast<float>(list[name].number()); };
  auto range = [&](const std::string& name, const std::string& variance) {
    return Range{number(name), number(variance)};
  };
  auto withVariance = [&](const std::string& name) { return range(name, name + "Variance"); };

  blend_ = blendFrom(list);
  circles_ = list["emitterType"].integer() == 1;
  duration_ = number("duration");
  life_ = withVariance("particleLifespan");
  max_ = static_cast<size_t>(std::clamp(number("maxParticles"), 0.f, 10000.f));
  perSecond_ = static_cast<float>(max_) / std::max(life_.middle, 0.01f);

  x_.variance = number("sourcePositionVariancex");
  y_.variance = number("sourcePositionVariancey");
  angle_ = withVariance("angle");
  speed_ = withVariance("speed");
  pull_ = {number("gravityx"), number("gravityy")};
  outwards_ = range("radialAcceleration", "radialAccelVariance");
  aside_ = range("tangentialAcceleration", "tangentialAccelVariance");
  startRadius_ = withVariance("maxRadius");
  endRadius_ = withVariance("minRadius");
  anglePerSecond_ = withVariance("rotatePerSecond");

  startSize_ = withVariance("startParticleSize");
  endSize_ = withVariance("finishParticleSize");
  if (endSize_.middle < 0) endSize_ = startSize_;  // it keeps its size
  startTurn_ = withVariance("rotationStart");
  endTurn_ = withVariance("rotationEnd");
  constexpr const char* parts[] = {"Red", "Green", "Blue", "Alpha"};
  for (size_t i = 0; i < 4; ++i) {
    std::string part = parts[i];
    startColor_[i] = range("startColor" + part, "startColorVariance" + part);
    endColor_[i] = range("finishColor" + part, "finishColorVariance" + part);
  }
}

void Particles::restart() {
  flying_.clear();
  due_ = 0;
  // A duration below 0 means for ever.
  secondsLeft_ = duration_ < 0 ? std::numeric_limits<float>::infinity() : duration_;
}

void Particles::onEnter() {
  Node::onEnter();
  timer_ = eachFrame([this](double elapsed) { advance(static_cast<float>(elapsed)); });
}

void Particles::onExit() {
  Node::onExit();
  timer_.cancel();
}

float Particles::pick(const Range& range) {
  auto whole = static_cast<float>(chance_() - chance_.min());
  float share = whole / static_cast<float>(chance_.max() - chance_.min());
  return range.middle + range.variance * (share * 2 - 1);
}

Particles::Course Particles::course(const Range& from, const Range& to, float seconds) {
  float start = pick(from);
  return {start, (pick(to) - start) / seconds};
}

Particles::Particle Particles::born() {
  Particle particle;
  float seconds = std::max(pick(life_), 0.01f);
  particle.secondsLeft = seconds;
  particle.at = {pick(x_), pick(y_)};
  float angle = pick(angle_);
  particle.speed = towards(angle) * pick(speed_);
  particle.outwards = pick(outwards_);
  particle.aside = pick(aside_);
  particle.angle = {angle, pick(anglePerSecond_)};
  particle.radius = course(startRadius_, endRadius_, seconds);
  particle.size = course(startSize_, endSize_, seconds);
  particle.turn = course(startTurn_, endTurn_, seconds);
  for (size_t i = 0; i < 4; ++i) particle.color[i] = course(startColor_[i], endColor_[i], seconds);
  move(particle, 0);  // onto its circle
  return particle;
}

void Particles::move(Particle& particle, float seconds) const {
  if (circles_) {
    particle.angle.advance(seconds);
    particle.radius.advance(seconds);
    particle.at = towards(particle.angle.now) * -particle.radius.now;
  } else {
    float distance = particle.at.length();
    Point out = distance > 0 ? particle.at * (1 / distance) : Point();
    Point push = pull_ + out * particle.outwards + Point{-out.y, out.x} * particle.aside;
    const Point before = std::exchange(particle.speed, particle.speed + push * seconds);
    particle.at = particle.at + (before + particle.speed) * (seconds / 2);
  }
  particle.size.advance(seconds);
  particle.turn.advance(seconds);
  for (Course& part : particle.color) part.advance(seconds);
}

void Particles::advance(float seconds) {
  for (Particle& particle : flying_) particle.secondsLeft -= seconds;
  std::erase_if(flying_, [](const Particle& particle) { return particle.secondsLeft <= 0; });
  for (Particle& particle : flying_) move(particle, seconds);

  due_ += perSecond_ * std::min(seconds, secondsLeft_);
  secondsLeft_ = std::max(secondsLeft_ - seconds, 0.f);
  for (; due_ >= 1; --due_) {
    if (flying_.size() < max_) flying_.push_back(born());
  }
  if (removedAtEnd_ && secondsLeft_ == 0 && flying_.empty()) removeFromParent();
}

void Particles::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  if (flying_.empty()) return;
  auto width = static_cast<float>(texture_->width()),
       height = static_cast<float>(texture_->height());
  auto part = [](const Course& course) {
    return static_cast<uint8_t>(std::clamp(course.now, 0.f, 1.f) * 255);
  };
  corners_.clear();
  indices_.clear();
  for (const Particle& particle : flying_) {
    const auto& [red, green, blue, alpha] = particle.color;
    Color color = Color{part(red), part(green), part(blue), part(alpha)} * shade.color;
    Point across = towards(-particle.turn.now) * (std::max(particle.size.now, 0.f) / 2);
    Point up{-across.y, across.x};
    auto first = static_cast<uint16_t>(corners_.size());
    corners_.push_back({particle.at - across - up, {0, height}, color});
    corners_.push_back({particle.at + across - up, {width, height}, color});
    corners_.push_back({particle.at - across + up, {0, 0}, color});
    corners_.push_back({particle.at + across + up, {width, 0}, color});
    for (int i : {0, 1, 2, 2, 1, 3}) indices_.push_back(static_cast<uint16_t>(first + i));
  }
  canvas.triangles(texture_, corners_, indices_, toScreen, blend_);
}

}  // namespace engine
