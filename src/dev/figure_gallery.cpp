#include "base/figures/floats.h"
#include "base/figures/hero_animation.h"
#include "base/figures/shader_sprites.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "engine/core/random.h"
#include "engine/scene/action.h"
#include "engine/widgets/list_view.h"
#include "names/AttributeType.h"
#include "names/HeroClass.h"

namespace vyn {
namespace {

struct Fighter : HeroAnimation {
  using HeroAnimation::HeroAnimation;
  float strength = 1;
};

enum Buff { Blessing = 1, Ghost };

// Shows every hero, pet and monster in all that a figure can do. The chosen one fights a partner;
// in the melee a dozen fight at once.
class FigureGalleryWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    for (int hero : tables::hero->getWholeHeroes()) cast_.push_back({hero, modelOf(hero)});
    for (int pet : tables::hero->getPetsIgnoreShow()) cast_.push_back({pet, modelOf(pet)});
    for (int model : tables::model->modelIDs()) {
      if (model >= firstMonster) cast_.push_back({0, model});
    }
    node("stage")->addChild(sky_, -1000);
    fillShelf();
    nameActions();
    nameSettings();
    choose(0);
  }

 private:
  struct Figure {
    int hero, model;  // monsters are shown without their fighter's row
  };
  static constexpr int firstMonster = 80000001;
  static int modelOf(int hero) { return tables::hero->modelID(hero); }

  void fillShelf() {
    auto fill = [this](size_t index, Ref<Node>) {
      Ref<Button> face = make<Button>(tables::model->avatar(cast_[index].model));
      face->setContentSize({84, 84});
      face->setAnchor(0.5f, 0.5f);
      onTap(*face, [this, index] { choose(index); });
      return face;
    };
    node<ListView>("cast")->setRows({.count = [this] { return cast_.size(); },
                                     .length = [](size_t) { return 92.f; },
                                     .fill = fill});
  }

  void nameActions() {
    auto thenStand = [this] { hero().idle(); };
    onTap("idle", [this] { hero().idle(); });
    onTap("run", [this] { hero().walk(true); });
    onTap("rest", [this] { hero().rest(true); });
    onTap("look", [this] { hero().look(true); });
    onTap("gongji01", [this] { strike(hero(), partner(), 1); });
    onTap("gongji02", [this] { strike(hero(), partner(), 2); });
    onTap("gongji03", [this] { strike(hero(), partner(), 3); });
    onTap("hurt", [=, this] { hero().attacked(thenStand); });
    onTap("win", [=, this] { hero().win(false, thenStand); });
    onTap("treasure", [=, this] { hero().treasure(false, thenStand); });
    onTap("summon", [=, this] { hero().summon(thenStand); });
    onTap("change", [=, this] { hero().change(thenStand); });
    onTap("dead", [this] { hero().die(); });
  }

  void nameSettings() {
    onTap("turn", [this] { hero().flipX(!hero().getFlipX()); });
    onTap("grow", [this] {
      hero().playAttribute({{AttributeType::STRENGTH, 12}, {AttributeType::HP, 240}});
    });
    onSwitch("buff", [this](bool on) {
      if (!on) return hero().removeBuffs({Blessing}, 0, true);
      Ref<Skeleton> leaves = make<Skeleton>("skeletons/effects/blessing");
      hero().addBuffs({{.tableID = Blessing, .resource = leaves, .filter = Tint{-40, 0, -40}}});
    });
    onSwitch("ghost", [this](bool on) {
      if (!on) return hero().removeBuffs({Ghost}, 0, true);
      hero().addBuffs({{.tableID = Ghost, .transparent = 120}});
    });
    onSwitch("mask", [this](bool on) {
      if (on) return hero().setMaskColor({1.2f, 1.25f, 1.5f, 1});
      hero().unsetMaskColor();
    });
    onSwitch("gray", [this](bool on) {
      if (on) {
        hero().setGrayScale(0.9f);
      } else {
        hero().unsetGrayScale();
      }
      if (on) return hero().pause();
      hero().resume();
    });
    onSwitch("slow", [this](bool on) { hero().setTimeScale(on ? 0.3f : 1); });
    onSwitch("dusk", [this](bool on) {
      sky_->setColorDelta(on ? Color{150, 132, 212} : Color{}, 1);
    });
    onTap("melee", [this] { startMelee(); });
  }

  void onSwitch(const std::string& name, std::function<void(bool on)> change) {
    onTap(name, [this, name, change] {
      const bool on = !switchedOn_.erase(name);
      if (on) switchedOn_[name] = change;
      button(name)->setHighlighted(on);
      change(on);
    });
  }

  // -- The stage

  Fighter& hero() { return *fighters_.at(0); }
  Fighter& partner() { return *fighters_.at(1); }

  void clearStage() {
    for (const Ref<Fighter>& fighter : fighters_) fighter->removeFromParent();
    fighters_.clear();
  }

  Fighter& enter(const Figure& figure, Point place, float scale, bool facingLeft) {
    Ref<Fighter> fighter = make<Fighter>(figure.hero, figure.model, scale, true);
    fighter->setPosition(place);
    fighter->flipX(facingLeft);
    fighter->showHeaderView(dice().whole(HeroClass::DEVIL, HeroClass::WIND), dice().whole(1, 60));
    fighter->setHPProgress(1, true);
    fighter->setActionProgress(1, true);
    fighter->idle();
    // Figures further down are drawn in front.
    node("stage")->addChild(fighter, -static_cast<int>(place.y));
    fighters_.push_back(fighter);
    return *fighter;
  }

  void choose(size_t index) {
    clearStage();
    const Figure& figure = cast_[index];
    label("name")->setText(tables::model->name(figure.model));
    label("words")->setText(figure.hero ? tables::hero->getTalkText(figure.hero) : "");
    enter(figure, {470, 200}, 1.3f, false);
    for (auto& [name, change] : switchedOn_) change(true);
    enter(cast_[(index + 1) % cast_.size()], {810, 200}, 1.3f, true).setArrowVisible(true);
  }

  // Two teams of six run in, and then each strikes whomever it faces.
  void startMelee() {
    clearStage();
    setTexts({{"name", tr("FIGURE_MELEE")}, {"words", tr("FIGURE_MELEE_WORDS")}});
    for (size_t i = 0; i < 12; ++i) {
      const bool fromLeft = i % 2 == 0;
      const auto row = static_cast<float>(i / 4);
      const float x = 520 - 45 * row - (i / 2 % 2 ? 150 : 0),
                  y = 330 - 90 * row - (i / 2 % 2 ? 30 : 0);
      Fighter& fighter = enter(cast_[i], {fromLeft ? x - 500 : 1780 - x, y}, 0.75f, !fromLeft);
      fighter.walk(true);
      Action strikeNow = call([this, i] { strike(*fighters_[i], *fighters_[i ^ 1], 0); });
      fighter.run(sequence(moveTo(1.6 + dice().real(), {fromLeft ? x : 1280 - x, y}),
                           call([&fighter] { fighter.idle(); }),
                           forever(sequence(delay(1.5 + 3 * dice().real()), strikeNow))));
    }
  }

  // -- The fight

  // With any attack when none is named.
  void strike(Fighter& striker, Fighter& target, int attack) {
    if (striker.strength <= 0 || target.strength <= 0) return;
    if (attack == 0) attack = dice().whole(1, 3);
    if (attack == 3) striker.playEnergyEffect();
    striker.attack(attack, {.onJiedian = [=, this, &target] { hit(target, attack); },
                            .onComplete = [&striker] { striker.idle(); }});
  }

  void hit(Fighter& target, int attack) {
    if (target.strength <= 0) return;
    const bool hard = dice().chance(0.3);
    const int harm = dice().whole(80, 240) * attack * (hard ? 2 : 1);
    target.strength = std::max(0.f, target.strength - static_cast<float>(harm) / 2500);
    target.setHPProgress(target.strength, true);
    const std::string font = attack == 2 ? "battle_float_magic" : "battle_float_physical";
    const Ref<Node> number =
        hard ? floatingNumber("#" + std::to_string(harm), font + "_baoji", target.headPoint())
             : floatingNumber(std::to_string(harm), font, target.headPoint());
    playFloats(target, {number}, popAndRise());
    if (target.strength > 0) {
      target.attacked([&target] { target.idle(); });
    } else {
      target.die([&target] { target.after(1, [&target] { standUp(target); }); });
    }
  }

  static void standUp(Fighter& fighter) {
    fighter.strength = 1;
    fighter.setHPProgress(1, true);
    fighter.win(false, [&fighter] { fighter.idle(); });
  }

  std::vector<Figure> cast_;
  std::vector<Ref<Fighter>> fighters_;
  std::map<std::string, std::function<void(bool on)>> switchedOn_;
  Ref<ColoredSprite> sky_ = make<ColoredSprite>("images/maps/map_images/1.png");
};

}  // namespace

WINDOW(FigureGalleryWindow)

}  // namespace vyn
