#include "game/events/minigames/flight/flappy/flappy_scene.h"

#include <cmath>

#include "base/models/model.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/text/format.h"
#include "base/windows/leaving.h"
#include "base/windows/window_manager.h"
#include "engine/scene/action.h"
#include "game/events/minigames/flight/flappy/flappy_bird.h"
#include "game/events/minigames/flight/flappy/flappy_tables.h"

namespace vyn {
namespace {

// From the back to the front.
struct Layer {
  enum { Far, Center, Groups, Hero, Near, Taps, Display };
};

std::string flappyPicture(std::string_view name) {
  return format("windows/flappy_bird/%s.png", name);
}

float at(const std::vector<double>& numbers, size_t index) {
  return index < numbers.size() ? static_cast<float>(numbers[index]) : 0;
}

FlappyCourse::Partner partnerOf(int index) {
  const auto& partners = *tables::flappyBirdPartner;
  const std::vector<double>& size = partners.collisionSize(index);
  const int skill = partners.skill(index);
  return {.kind = static_cast<FlappyCourse::Partner::Kind>(index),
          .size = {at(size, 0), at(size, 1)},
          .buffTime = tables::flappyBirdSkill->buffTime(skill),
          .skillCD = tables::flappyBirdSkill->skillCD(skill)};
}

std::string_view flapSound(int heroIndex) {
  constexpr std::string_view words[] = {"tianshi", "jingling", "emo", "longqishi"};
  return words[std::clamp(heroIndex, 1, 4) - 1];
}

class FlappyDisplay : public LayoutHost {
 public:
  FlappyDisplay() { setupContentView("windows/flappy_bird/game"); }
};

}  // namespace

FlappyBirdScene::FlappyBirdScene(const Value& params)
    : GameScene("flappy_bgm"),
      heroIndex_(params["heroIndex"].toInt(1)),
      isPractice_(params["isPractice"] == Value(true)),
      course_(stageSize(), partnerOf(heroIndex_)),
      backgrounds_{addBackground("near", Layer::Near), addBackground("center", Layer::Center),
                   addBackground("far", Layer::Far)},
      hero_(make<Node>()),
      display_(make<FlappyDisplay>()) {
  addHero();
  addTouchLayer();
  loadUI();
  setBtns();
  show(0);
}

void FlappyBirdScene::onEnter() {
  GameScene::onEnter();
  runStartEffect();
}

// -- What there is

FlappyBirdScene::Background FlappyBirdScene::addBackground(std::string_view name, int z) {
  Background background{make<Node>(), stageSize().width};
  for (int i = 0; i < 2; ++i) {
    Ref<Sprite> picture = make<Sprite>(flappyPicture(name));
    picture->setScale(background.width / picture->contentSize().width);
    picture->setPosition(background.width * static_cast<float>(i), 0);
    background.layer->addChild(picture);
  }
  addChild(background.layer, z);
  return background;
}

void FlappyBirdScene::addHero() {
  const auto& partners = *tables::flappyBirdPartner;
  const auto scale = static_cast<float>(partners.scale(heroIndex_));
  const std::vector<double>& shift = partners.offset(heroIndex_);
  Ref<Sprite> cloud = make<Sprite>(flappyPicture("cloud"));
  cloud->setAnchor(0.5f, 0.5f);
  cloud->setScale(0.76f);
  cloud->setPosition(0, -26);
  hero_->addChild(cloud, 1);
  figure_ = make<Skeleton>(partners.model(heroIndex_), scale);
  figure_->setName("effect");
  figure_->setPosition(at(shift, 0), -200 * scale + at(shift, 1));
  figure_->play("fly", true);
  hero_->addChild(figure_);
  hero_->cascadeOpacityBelow();
  addChild(hero_, Layer::Hero);
}

// Takes every touch beside the buttons.
void FlappyBirdScene::addTouchLayer() {
  Ref<Node> layer = make<Node>();
  layer->setName("tap_layer");
  layer->setContentSize(stageSize());
  layer->touch().listen([this](Touch& touch) {
    if (touch.phase != Touch::Phase::Began || !course_.tap()) return;
    playSound(format("flappy_%s", flapSound(heroIndex_)));
    figure_->play("click", false);
    figure_->queue("fly", true);
  });
  addChild(layer, Layer::Taps);
}

void FlappyBirdScene::loadUI() {
  addChild(display_, Layer::Display);
  display_->setTexts(
      {{"text_score_1", tr("FLAPPY_BIRD_TEXT_4")}, {"text_score_2", tr("FLAPPY_BIRD_TEXT_5")}});
}

void FlappyBirdScene::setBtns() {
  display_->onTap("return_btn",
                  [this] {
                    if (course_.leave()) playSound("ui_close_window");
                  },
                  {.sound = "none"});

  // A touch on the skill's button never flaps the hero, even while the skill cools down.
  display_->node("skill_place")->touch().setSwallow(true);
  sweep_ = make<Gauge>(flappyPicture(format("10%d_1", heroIndex_)), Gauge::Fill::Ring);
  display_->node("btn_skill")->addChild(sweep_);
  display_->onTap("btn_skill",
                  [this] {
                    if (course_.useSkill()) addHeroBuff();
                  },
                  {.sound = "none"});
}

void FlappyBirdScene::runStartEffect() {
  auto begin = [this] {
    course_.start();
    eachFrame([this](double elapsed) { passTime(elapsed); });
  };
  const auto effect = createEffect("skeletons/ui_effect/gold_catch/kaunggongdongzuo");
  if (!effect) return begin();
  playSound("flappy_daojishi");
  effect->setPosition(stageSize().width / 2, stageSize().height / 2);
  addChild(effect, Layer::Display);
  effect->play(
      [this, begin, &shown = *effect] {
        shown.setVisible(false);
        after(0.1, begin);
      },
      false, {}, "texiao01");
}

// -- What happens

void FlappyBirdScene::passTime(double elapsed) {
  constexpr float step = 1.f / FlappyCourse::stepsPerSecond;
  if (isAskedToLeave()) return steps_.skipFrame();
  if (course_.gameOver()) steps_.skipFrame();
  for (int steps = steps_.advance(elapsed); steps > 0; --steps) {
    course_.step();
    const auto speeds = course_.backgroundSpeeds();
    for (size_t i = 0; i < speeds.size(); ++i) backgrounds_[i].passed += speeds[i] * step;
  }
  for (const FlappyCourse::Event& event : course_.takeEvents()) handleEvent(event);
  show(steps_.share() * step);
}

void FlappyBirdScene::handleEvent(const FlappyCourse::Event& event) {
  using Event = FlappyCourse::Event;
  switch (event.kind) {
    case Event::Hit:
      playSound("flappy_pengzhuang");
      if (course_.hp() > 0) blink();
      break;
    case Event::Healed:
      playSound("flappy_shengming");
      break;
    case Event::PickedUp:
      playSound(event.item == FlappyCourse::Item::Gold ? "flappy_jinbi" : "flappy_zuanshi");
      playPickup(event);
      break;
    case Event::BuffFades:
      buffTip();
      break;
    case Event::SkillReady:
      playSound("flappy_jinenglengquehao");
      playAt(*display_->node("skill_light"), {}, ready_, 4, "texiao01");
      break;
    case Event::Died:
      figure_->play("die01", false);
      figure_->queue("die02", true);
      break;
    case Event::Ended:
      playSound("flappy_youxijieshu");
      gameResult();
      break;
  }
}

void FlappyBirdScene::playPickup(const FlappyCourse::Event& event) {
  const bool isGold = event.item == FlappyCourse::Item::Gold;
  playAt(*this, event.place, pickup_, 2, isGold ? "texiao01" : "texiao02");
  if (!pickup_) return;
  pickup_->stopActions();
  pickup_->run(moveBy(1, {-course_.blockSpeed(), 0}));  // with the course
}

// Each of these lights is made once, and moves to where it is needed.
void FlappyBirdScene::playAt(Node& parent, Point place, Ref<SpineEffect>& light, float scale,
                             std::string_view animation) {
  if (!light) {
    const char* file = &light == &heart_ ? "aixinbuff" : "fx_daoju";
    light = createEffect(format("skeletons/ui_effect/flappy_bird/%s", file), scale);
    if (!light) return;
    parent.addChild(light, Layer::Near);
  }
  light->setPosition(place);
  light->play({}, false, {}, animation);
}

void FlappyBirdScene::blink() {
  hero_->stopActions();
  hero_->run(repeat(3, sequence(fadeOut(0.5), fadeIn(0.5))));
}

void FlappyBirdScene::addHeroBuff() {
  removeHeroBuff();
  const auto& skills = *tables::flappyBirdSkill;
  const int skill = tables::flappyBirdPartner->skill(heroIndex_);
  for (size_t i = 0; i < buffs_.size(); ++i) {
    const auto light =
        createEffect(format("%s%d", skills.buff(skill), i + 1), at(skills.buffScale(skill), i));
    if (!light) continue;
    const std::vector<double>& shift = skills.buffOffset(skill);
    light->setName(format("buff%d", i + 1));
    light->setPosition(at(shift, 2 * i), at(shift, 2 * i + 1));
    hero_->addChild(light, 2);
    light->play({}, i == 1);
    buffs_[i] = light;
  }
  playSound("flappy_shifangjineng");
}

void FlappyBirdScene::removeHeroBuff() {
  for (Ref<Node>& light : buffs_) {
    if (light) std::exchange(light, nullptr)->removeFromParent();
  }
}

void FlappyBirdScene::buffTip() {
  for (const Ref<Node>& light : buffs_) {
    if (light) light->run(repeat(2, sequence(fadeOut(0.5), fadeIn(0.5))));
  }
}

// -- How it looks `ahead` seconds after the last step

void FlappyBirdScene::show(float ahead) {
  hero_->setPosition(course_.hero() + Point{0, course_.rise() * ahead});
  showBackgrounds(ahead);
  showGroups(ahead);
  updateHp();
  updateSkillBtn();
  if (course_.buffCount() == 0) removeHeroBuff();
  display_->setTexts({{"score", course_.score()}});
  if (isPractice_) return;
  model<FlappyBird>().flight.keep(Value::list(
      {heroIndex_, course_.score(), course_.crossNum(), course_.skillNum(), course_.coin()}));
}

void FlappyBirdScene::showBackgrounds(float ahead) {
  const auto speeds = course_.backgroundSpeeds();
  for (size_t i = 0; i < speeds.size(); ++i) {
    const Background& background = backgrounds_[i];
    const float passed = background.passed + speeds[i] * ahead;
    background.layer->setPosition(-std::fmod(passed, background.width), 0);
  }
}

void FlappyBirdScene::showGroups(float ahead) {
  const auto& groups = course_.groups();
  while (!groups_.empty() && (groups.empty() || groups_.begin()->first < groups.front().number)) {
    groups_.begin()->second.node->removeFromParent();
    groups_.erase(groups_.begin());
  }
  for (const FlappyCourse::Group& group : groups) {
    GroupView& view = groups_[group.number];
    if (!view.node) view = makeGroup(group);
    view.node->setPosition(group.x - course_.blockSpeed() * ahead, 0);
    if (view.item) view.item->setVisible(group.item != FlappyCourse::Item::None);
  }
}

FlappyBirdScene::GroupView FlappyBirdScene::makeGroup(const FlappyCourse::Group& group) {
  GroupView view{make<Node>(), nullptr};
  // The end that faces the gap is the picture's upper one.
  const std::string picture = flappyPicture(format("block_%d", group.look));
  Ref<Sprite> lower = make<Sprite>(picture), upper = make<Sprite>(picture);
  lower->setAnchor(0, 1);
  lower->setPosition(0, group.height);
  upper->setFlippedY(true);
  upper->setPosition(0, group.height + group.gap);
  view.node->addChild(lower);
  view.node->addChild(upper);
  if (group.item != FlappyCourse::Item::None) {
    constexpr std::string_view names[] = {"", "heart", "gold", "crystal"};
    view.item =
        make<Sprite>(flappyPicture(format("item_%s", names[static_cast<size_t>(group.item)])));
    view.item->setAnchor(0.5f, 0.5f);
    view.item->setPosition(group.itemPlace);
    view.node->addChild(view.item);
  }
  addChild(view.node, Layer::Groups);
  return view;
}

void FlappyBirdScene::updateHp() {
  const int hp = course_.hp();
  if (hp > shownHp_) playAt(*hero_, {}, heart_, 0.5f, "texiao");
  shownHp_ = hp;
  display_->setShown({{"heart_3_2", hp >= 1}, {"heart_2_2", hp >= 2}, {"heart_1_2", hp >= 3}});
}

void FlappyBirdScene::updateSkillBtn() {
  const int cooling = course_.buffCD();
  const Ref<Sprite> button = display_->picture("btn_skill");
  button->setPicture(flappyPicture(format("10%d_%d", heroIndex_, cooling > 0 ? 2 : 1)));
  button->touch().setEnabled(course_.isSkillReady());
  sweep_->setVisible(cooling > 0);
  const int whole = tables::flappyBirdSkill->skillCD(tables::flappyBirdPartner->skill(heroIndex_));
  if (whole > 0)
    sweep_->setPercent(100 - 100 * static_cast<float>(cooling) / static_cast<float>(whole));
}

// -- The end

// What the hero still touches while it sinks doesn't count.
void FlappyBirdScene::gameResult() {
  const int score = course_.score();
  auto open = [score] { openWindow("flappy_bird_result", {{"score", score}}); };
  if (isPractice_) return open();
  model<FlappyBird>().endGame(heroIndex_, score, course_.crossNum(), course_.skillNum(),
                              course_.coin(), {*this, open});
}

}  // namespace vyn
