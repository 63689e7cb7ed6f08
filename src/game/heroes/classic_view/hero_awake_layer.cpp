#include "base/assets/asset_loader.h"
#include "base/figures/hero_animation.h"
#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/attr.h"
#include "base/tables/skill.h"
#include "base/text/colors.h"
#include "base/widgets/menus.h"
#include "base/windows/base_scene.h"
#include "base/windows/music.h"
#include "base/windows/tied.h"
#include "engine/scene/particles.h"
#include "engine/scene/shapes.h"
#include "game/heroes/classic_view/classic_hero.h"
#include "game/heroes/classic_view/classic_tables.h"
#include "game/heroes/classic_view/hero_view_pages.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/state/hero/essence_table.h"
#include "game/ui/window.h"
#include "names/HeroAwakeType.h"
#include "names/HeroRarity.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

namespace vyn {
namespace {

// A light pulses until the server has confirmed, and then the awakened hero appears in it. However
// it ends, the music is restored, and the view is notified if the hero has changed.
class AwakeningShow : public ColorLayer {
 public:
  explicit AwakeningShow(int64_t heroID) : ColorLayer(color::BLACK, stageSize()), heroID_(heroID) {
    setName("awakening_show");
    touch().setSwallow(true);
    touch().listen([this](Touch& finger) {
      if (finger.phase == Touch::Phase::Began) mayEndByTouch_ = isConfirmed_;
      if (finger.phase == Touch::Phase::Ended && mayEndByTouch_) removeFromParent();
    });
    Sprite& light = addCentered(make<Sprite>());
    light.setScale(4);
    swell(light);
  }

  void askServer() {
    selfPlayer().awakeHero(
        {{"partner_id", heroID_}},
        {selfPlayer(), [show = Weak<AwakeningShow>(this)](int code, const Value&) {
           const Ref<AwakeningShow> open = show.lock();
           if (open && open->isRunning()) return open->onReply(code);
           if (code == error::OK) dispatchEvent(event::HERO_UPDATE_COMPLETE);
         }});
  }

  void onCleanup() override {
    ColorLayer::onCleanup();
    endMusic(*this);
    if (std::exchange(isConfirmed_, false)) dispatchEvent(event::HERO_UPDATE_COMPLETE);
  }

 private:
  template <class T>
  T& addCentered(Ref<T> child) {
    child->setAnchor(0.5f, 0.5f);
    child->setPosition(middleOf(*this));
    return add(std::move(child));
  }

  void swell(Sprite& light) {
    playMusic(*this, "wake", false);
    light.run(sequence(animate(loadAnimation("juexing/", true)), call([this, &light] {
                         if (!isConfirmed_) return swell(light);
                         light.setVisible(false);
                         showResult();
                       })));
  }

  void onReply(int code) {
    isConfirmed_ = code == error::OK;
    if (!isConfirmed_) errorAlert({}, {}, tied(*this, [this] { removeFromParent(); }));
  }

  void showResult() {
    const Size stage = contentSize();
    addCentered(loadSprite("images/awake_result_bg.png")).setContentSize(stage);
    Sprite& rays = addCentered(loadSprite("images/awake_light.png"));
    rays.setScale(std::hypot(stage.width, stage.height) / std::max(rays.contentSize().width, 1.f));
    rays.run(forever(rotateBy(4, 360)));
    addCentered(make<Particles>("effects/awake_star.plist")).setRemovedAtEnd(true);
    if (const Ref<Hero> hero = selfPlayer().getHero(heroID_)) {
      auto& figure = add(make<HeroAnimation>(hero->getTableID(), hero->getModelID()));
      figure.setPosition(stage.width / 2, 200);
      figure.win(false, [&figure] { figure.idle(); });
    }
    run(sequence(delay(4), removeSelf()));
  }

  const int64_t heroID_;
  bool isConfirmed_ = false, mayEndByTouch_ = false;
};

// The hero before and after it awakens, what that changes, and what it costs.
class HeroAwakeLayer : public HeroViewPage {
 public:
  explicit HeroAwakeLayer(const Ref<HeroView>& view)
      : HeroViewPage(view, "windows/classic_view/hero_awake") {
    tips_ = node("tips_place")->add(make<TipsLayer>());
    tips_->setName("awake_tips");
    tips_->setVisible(false);
  }

 private:
  void show(const Ref<Hero>& hero) override {
    const int rarity = hero->getHeroRarity();
    const bool canAwaken = rarity == HeroRarity::BLUE && view_->isOwn();
    tips_->setVisible(false);
    setShown({{"white_rarity_layer", rarity == HeroRarity::WHITE},
              {"awake_layer", rarity != HeroRarity::WHITE},
              {"blue_rarity_layer", canAwaken},
              {"purle_rarity_layer", rarity == HeroRarity::PURLE}});
    if (rarity == HeroRarity::WHITE) return showForm("white", *hero);

    const int before = hero->getFirstTableID();
    const int after = hero->isAwaken() ? hero->getTableID() : hero->afterAwakenID();
    showForm("blue", *Hero::uncollected(before, {{"star", hero->getStar()}}));
    showForm("purle", *Hero::uncollected(after, {{"star", hero->getStar()}}));
    showChange(before);
    if (!canAwaken) return;
    selfPlayer().loadEssences(ifOk([this, hero] {
      if (hero == view_->selectedHero()) showCost(*hero);
    }));
  }

  void showForm(const std::string& slot, const Hero& hero) {
    fillWithPicture(*node(slot + "_hero_container"), hero.getAvatar());
    showOverlappingStars(*node(slot + "_star_container"), hero);
    const Value params{{"partner_table_id", hero.getTableID()},
                       {"star", hero.getStar()},
                       {"level", getMaxLevel()}};
    onTap("Button_" + slot + "_hero", [params] { openWindow("hero_info", params); });
  }

  void showChange(int hero) {
    const AwakeChangeTable& change = *tables::awakeChange;
    const int kind = change.awakeType(hero);
    setShown({{"awaken_desc_1_skill_change", kind == HeroAwakeType::SKILL_CHANGE},
              {"awaken_desc_1_new_skill", kind == HeroAwakeType::NEW_SKILL},
              {"awaken_desc_1_attr", kind == HeroAwakeType::ATTR_UPGRADE}});
    if (kind == HeroAwakeType::NEW_SKILL) {
      const bool leads = tables::skillNote->isLeaderSkill(change.newSkill(hero)) == 1;
      showSkill("new_skill", change.newSkill(hero));
      setTexts(
          {{"Label_desc_1_new_skill", tr(leads ? "OBTAIN_LEADER_SKILL" : "OBTAIN_NEW_SKILL")}});
    } else if (kind == HeroAwakeType::SKILL_CHANGE) {
      showSkill("origin_skill", change.originSkill(hero));
      showSkill("update_skill", change.updateSkill(hero));
    } else if (kind == HeroAwakeType::ATTR_UPGRADE) {
      const int attr = change.attrID(hero), raise = change.attrUpgradeNum(hero);
      const std::string amount =
          tables::attr->isPercent(attr)
              ? format("%d%%", static_cast<int>(raise * 100.0 / DECIMAL_BASE))
              : std::to_string(raise);
      setTexts(
          {{"Label_desc_1_attr", tr("ATTR_UPGRADE_PROMPT", tables::attr->name(attr), amount)}});
    }
  }

  void showSkill(const std::string& slot, int skill) {
    fillWithPicture(*node(slot + "_container"), tables::skill->icon(skill));
    explainWhileHeld(*node("Button_" + slot), tables::skill->name(skill),
                     skillText(skill, 1 + SKILL_EXTRA[SKILL_INDEX::Awake]));
  }

  void explainWhileHeld(Node& held, const std::string& title, const std::string& text) {
    held.touch().listen([this, title, text](Touch& finger) {
      if (finger.phase == Touch::Phase::Began) {
        tips_->setTitle(title);
        tips_->clearAllDescText();
        tips_->addDescText(text);
      }
      const bool isDown =
          finger.phase == Touch::Phase::Began || finger.phase == Touch::Phase::Moved;
      tips_->setVisible(isDown && finger.isInside());
    });
  }

  static int64_t essencesHeld(int id) { return lookUp(selfPlayer().getEssences(), id); }

  void showCost(const Hero& hero) {
    constexpr int slots = 4;
    const std::vector<HeroEssenceTable::Cost> costs =
        tables::heroEssence->essences(hero.getTableID());
    for (int slot = 1; slot <= slots; ++slot) {
      Node& place = *node(format("Button_essence_%d", slot));
      place.setVisible(slot <= std::ssize(costs));
      if (!place.visible()) continue;
      const auto [id, needed] = nth(costs, slot);
      fillWithPicture(*node(format("essence_%d_container", slot)), tables::essence->icon(id));
      explainWhileHeld(place, tables::essence->name(id), tables::essence->desc(id));
      Label& count = *label(format("Label_essence_%d_num", slot));
      count.setText(format("%'d/%'d", essencesHeld(id), needed));
      count.setTextColor(essencesHeld(id) < needed ? color::RED : color::WHITE);
    }
    onTap("Button_awaken", [this, costs, heroID = hero.getHeroID()] {
      confirm(tr("CONFIRM_AWAKE"), tied(*this, [costs, heroID] { awakenFor(costs, heroID); }));
    });
  }

  static void awakenFor(const std::vector<HeroEssenceTable::Cost>& costs, int64_t heroID) {
    auto isHeld = [](HeroEssenceTable::Cost cost) { return essencesHeld(cost.id) >= cost.num; };
    if (costs.empty() || !std::ranges::all_of(costs, isHeld)) {
      notice(tr("AWAKE_CONDITIONS_UNSATISFIED"));
      return;
    }
    withWindow("hero", [heroID](BaseWindow& host) {
      constexpr int aboveAll = 1000;
      host.add(make<AwakeningShow>(heroID), aboveAll).askServer();
    });
  }

  Ref<TipsLayer> tips_;
};

}  // namespace

Ref<HeroViewPage> makeHeroAwakeLayer(const Ref<HeroView>& view) {
  return make<HeroAwakeLayer>(view);
}

}  // namespace vyn
