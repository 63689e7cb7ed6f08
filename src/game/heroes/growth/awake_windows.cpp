#include "base/names/constants.h"
#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "base/windows/music.h"
#include "engine/scene/render_target.h"
#include "engine/scene/shapes.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/state/hero/whole_record.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/CardStatus.h"
#include "names/DefaultImageType.h"
#include "names/FBShareType.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {

// "awake_hero_wnd": a light runs up the hero's card and wipes its old picture away. Its params are
// oldHeroID, newHeroID, oldHeroForce and perhaps the `hero`; "awake_complete" follows with them.
class AwakeHeroWindow : public BaseWindow {
  static constexpr float step = 22;

  void willOpen(const Value& params) override {
    params_ = params;
    node("bg_awake")->setOpacity(0);
    addBlockLayerWithNoTouchEvent();
    onTap("background", [this] { leave(); }, {.scale = PressScale(), .sound = "none"});
  }

  void didOpen(const Value&) override {
    hero_ = awakenedHero();
    if (!hero_) return close();
    card_ = getNewHeroCard(*hero_, {.frontMode = CardStatus::AWAKE_CARD});
    card_->find("label_name")->setVisible(false);
    card_->setPosition(middle() + Point{0, 60});
    card_->setScale(0.7f);
    node("node_card")->addChild(card_, 3);
    coverWithOldPicture();
    playMusic(*this, "wake", false);
    timer_ = after(0.1, [this] { startLight(); });
  }

  void willClose(const Value&) override {
    timer_.cancel();
    if (!hero_) return;
    vyn::openWindow("awake_complete", {{"oldHeroID", params_["oldHeroID"]},
                                       {"newHeroID", params_["newHeroID"]},
                                       {"oldHeroForce", params_["oldHeroForce"]},
                                       {"hero", hero_}});
  }

  // The player's list may still have it as it was.
  Ref<Hero> awakenedHero() const {
    if (Ref<Hero> given = params_["hero"].as<Hero>()) return given;
    const int id = params_["newHeroID"].toInt();
    if (Ref<Hero> own = selfPlayer().getHeroByTableID(id)) return own;
    const Ref<Hero> before = selfPlayer().getHeroByTableID(tables::hero->beforeAwaken(id));
    if (!before) return {};
    Ref<Hero> copy = Hero::from(wholeRecord(*before));
    copy->setTableID(id);
    return copy;
  }

  Point middle() const { return middleOf(*node("node_card")); }

  void coverWithOldPicture() {
    Node& container = *card_->find("container");
    const Size size = container.contentSize();
    cover_ = make<RenderTarget>(size);
    cover_->setAnchor(0, 0);
    container.addChild(cover_, 1000);
    auto paint = [this, size](SpriteLoader& old) {
      if (lightY_ > firstLightY) return;  // it came too late
      old.setAnchor(0, 0);
      old.setScale(size.width / old.contentSize().width, size.height / old.contentSize().height);
      cover_->paint(old);
    };
    oldPicture_ =
        make<SpriteLoader>(tables::model->card(tables::hero->modelID(params_["oldHeroID"].toInt())),
                           DefaultImageType::HERO_CARD, SpriteLoader::Settings{.onLoaded = paint});
  }

  Ref<SpineEffect> addEffect(Node& parent, int number, float scale, int z, Point place) {
    Ref<SpineEffect> effect =
        createEffect("skeletons/ui_effect/effect_card/effect_card" + std::to_string(number), scale);
    if (effect) parent.add(effect, z).setPosition(place);
    return effect;
  }

  Point lightAt(float y) const { return {cover_->contentSize().width / 2 + 10, y}; }

  void startLight() {
    if ((light_ = addEffect(*card_, 7, 1.8f, 1000, lightAt(lightY_)))) light_->play({}, true);
    if (auto ball = addEffect(*node("node_card"), 5, 1, 2, middle() + Point{10, 30})) ball->play();
    timer_ = every(0.01, [this] { wipe(); });
  }

  // The eraser's upper edge runs just ahead of the light.
  void wipe() {
    const Size size = cover_->contentSize();
    const float radius = size.width / 2, endY = size.height - 50;
    if (light_) light_->setPosition(lightAt(lightY_));
    Ref<DrawNode> eraser = make<DrawNode>();
    eraser->addCircle({radius, lightY_ + 60 - radius}, radius, {255, 255, 255, 255});
    eraser->setBlend(Blend::Erase);
    cover_->paint(*eraser);
    lightY_ += step;
    if (lightY_ < endY) return;

    timer_.cancel();
    cover_->run(fadeOut(0.3));  // a disc doesn't reach into the corners
    if (light_) light_->run(fadeOut(0.3));
    const Ref<SpineEffect> end = addEffect(*card_, 6, 1.8f, 500, lightAt(endY));
    if (!end) return burst();
    end->play([this] { burst(); }, false, 2);
  }

  void burst() {
    node("bg_awake")->run(fadeIn(1));
    playSound("hero_upstar");
    if (auto rays = addEffect(*node("node_card"), 2, 1, 1, middle() + Point{10, 30})) rays->play();
    card_->run(sequence(scaleTo(0.1, 0.39f), scaleTo(0.4, 0.85f), scaleTo(0.1, 0.7f), call([this] {
                          canCloseWnd = true;
                          node("go_on")->setVisible(true);
                        })));
  }

  void leave() {
    if (!canCloseWnd) return;
    if (selfPlayer().fbShareOpen <= 0) return close();
    openWindow("fb_share", {{"type", FBShareType::HERO_AWAKE},
                            {"heroID", params_["newHeroID"]},
                            {"callback", [this] { close(); }}});
  }

  static constexpr float firstLightY = -40;
  Value params_;
  Ref<Hero> hero_;
  Ref<Node> card_;
  Ref<RenderTarget> cover_;
  Ref<SpriteLoader> oldPicture_;
  Ref<SpineEffect> light_;
  float lightY_ = firstLightY;
  Timer timer_;
  bool canCloseWnd = false;
};
WINDOW(AwakeHeroWindow)

// "awake_complete": before and after, and the new skill. With `isPet` the `hero` is a pet.
class AwakeCompleteWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int newID = params["newHeroID"].toInt();
    const bool isPet = static_cast<bool>(params["isPet"]);
    Ref<Unit> subject = params["hero"].as<Unit>();
    if (!subject && isPet) subject = selfPlayer().getPetByTableID(newID);
    if (!subject && !isPet) subject = selfPlayer().getHeroByTableID(newID);
    if (!subject) return close();

    Node &from = *node("from_icon_container"), &to = *node("to_icon_container");
    if (const Ref<Pet> pet = subject.as<Pet>()) {
      setPetAvatarNewUI(from, pet, {.hideName = true, .plainBorder = true});
      setPetAvatarNewUI(to, pet, {.hideName = true});
    } else {
      const HeroIcon look{.color = subject->getColor(), .star = subject->getStar()};
      setAvatarBorderNewUI(params["oldHeroID"].toInt(), from, look);
      setAvatarBorderNewUI(newID, to, look);
    }
    const int skill = tables::hero->getSkill(newID, SKILL_INDEX::Awake);
    setSkillBorder(*node("skill_container"), skill, 5);
    setTexts({{"power_num_from_text", params["oldHeroForce"]},
              {"power_num_to_text", subject->getZhandouli()},
              {"skill_text", tr("NEW_SKILL") + tables::skill->name(skill)},
              {"skill_des_text", skillText(skill, 1 + SKILL_EXTRA[SKILL_INDEX::Awake])}});
    addCrown(isPet ? "pet_awaken" : "character_awaken");
    addBlockLayer({.closes = false});
  }

  void addCrown(const std::string& name) {
    const Ref<SpineEffect> crown = createEffect("skeletons/ui_effect/awake/" + name);
    if (!crown) return;
    const Size size = background()->contentSize();
    background()->add(crown).setPosition(size.width / 2, size.height - 20);
    crown->play([&crown = *crown] { crown.play({}, true, {}, "texiao02"); }, false, {}, "texiao01");
  }
};
WINDOW(AwakeCompleteWindow)

}  // namespace
}  // namespace vyn
