#include "game/heroes/classic_view/hero_view_pages.h"

#include "base/assets/asset_loader.h"
#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/item.h"
#include "base/tables/skill.h"
#include "base/text/colors.h"
#include "base/text/localizer.h"
#include "base/widgets/mixed_rows.h"
#include "game/heroes/classic_view/classic_hero.h"
#include "game/heroes/classic_view/hero_detail_window.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/ui/window.h"

namespace vyn {

bool HeroView::isOwn() const { return player.get() == &selfPlayer(); }

Ref<Player> viewedPlayer(const Value& params) {
  const Ref<Player> player = params["player"].as<Player>();
  return player && player->playerID != selfPlayer().playerID ? player : Ref<Player>(&selfPlayer());
}

Value heroRequestFor(const Player& player) {
  return &player == &selfPlayer() ? Value::record() : Value{{"player_id", player.playerID}};
}

HeroViewPage::HeroViewPage(Ref<HeroView> view, std::string_view layout) : view_(std::move(view)) {
  loadRes(layout);
}

void HeroViewPage::refresh() {
  if (const Ref<Hero> hero = view_->selectedHero()) show(hero);
}

namespace {

class HeroInfoLayer : public HeroViewPage {
 public:
  explicit HeroInfoLayer(const Ref<HeroView>& view)
      : HeroViewPage(view, "windows/classic_view/hero_info") {
    setShown({{"Button_setting", view->isOwn()}, {"Button_pieces", view->isOwn()}});
    onTap("Button_pieces", [] { openWindow("hero_piece"); });
    onTap("Button_setting", [this] {
      openWindow("hero_setting", {{"partner_id", view_->heroID}});
    });
    onTap("Button_card", [this] {
      if (const Ref<Hero> hero = view_->selectedHero()) showHeroDetail(hero);
    });
  }

 private:
  void show(const Ref<Hero>& hero) override {
    setTexts({{"about", hero->getDes()}, {"level_value", hero->getLevel()}});
    showHeroNumbers(*this, *hero);
  }
};

class HeroSkillLayer : public HeroViewPage {
 public:
  explicit HeroSkillLayer(const Ref<HeroView>& view)
      : HeroViewPage(view, "windows/classic_view/hero_skill") {
    refresh();
  }

 private:
  void show(const Ref<Hero>& hero) override {
    const int64_t id = hero->getHeroID();
    if (std::exchange(shown_, id) == id) return showSkills(hero);
    choose(hero, 1);
  }

  void choose(const Ref<Hero>& hero, int slot) {
    chosen_ = slot;
    node<ListView>("ScrollView_skill_desc")->scrollTo(0);
    showSkills(hero);
  }

  void showSkills(const Ref<Hero>& hero) {
    const std::vector<int> skills = getSkillIDs(*hero), levels = getSkillLevels(*hero);
    for (int slot = 1; slot <= std::ssize(skills); ++slot) {
      showSlot(slot, nth(skills, slot), nth(levels, slot), slot == chosen_);
      onTap(format("Button_skill_%d", slot), [this, hero, slot] { choose(hero, slot); });
    }
    describe(*hero, chosen_, nth(levels, chosen_));
  }

  void showSlot(int slot, int skill, int level, bool isChosen) {
    Node& icon = *node(format("skill_%d_icon_container", slot));
    fillWithPicture(icon, skill > 0 ? tables::skill->icon(skill) : "");
    button(format("Button_skill_%d", slot))->setEnabled(skill > 0);
    label(format("Label_skill_%d_lv", slot))->setText(skill > 0 ? std::to_string(level) : "");
    if (isPassiveSkill(skill)) {
      Sprite& shine = icon.add(make<Sprite>());
      shine.setAnchor(0.5f, 0.5f);
      shine.setPosition(middleOf(icon));
      shine.setScale(0.7f);
      shine.run(forever(animate(loadAnimation("a_0", true))));
    }

    Node& highlight = *node(format("skill_%d_highlight", slot));
    highlight.stopActions();
    highlight.setOpacity(255);
    highlight.setVisible(isChosen && skill > 0);
    if (!highlight.visible()) return;
    highlight.run(forever(sequence(fadeTo(0.8, 128), fadeTo(0.8, 255), delay(0.8))));
  }

  void describe(const Hero& hero, int slot, int reached) {
    const int skill = reached > 0 ? hero.getSkillId(slot) : 0;
    label("Label_skill_title")->setText(tables::skill->name(skill));
    ListView& list = *node<ListView>("ScrollView_skill_desc");
    const float width = list.contentSize().width;
    std::vector<Ref<Node>> levels;
    if (skill > 0) {
      const int extra = SKILL_EXTRA[slot];
      const int lastLevel = getMaxLevel() + hero.getBookShelfSkillLevel() - extra;
      levels.push_back(levelRow(width, skillTextWithCooldown(hero, slot), color::FONT_E, 17));
      for (int level = 2; level <= lastLevel; ++level) {
        levels.push_back(levelRow(
            width, levelText(level) + " " + joinText(skillLinesAt(skill, level + extra), ", "),
            level <= reached ? color::FONT_F : color::FONT_L, 0));
      }
    }
    showNodes(list, std::move(levels));
  }

  static Ref<Node> levelRow(float width, const std::string& text, Color ink, float gapBelow) {
    const Ref<Node> row = make<Node>();
    Label& label = row->add(make<Label>(text, 24));
    label.setWrapWidth(width - 20);
    label.setTextColor(ink);
    if (ink != color::FONT_L) label.setShadow(color::BLACK);
    label.setAnchor(0, 0);
    label.setPosition(0, gapBelow);
    row->setContentSize({width, label.contentSize().height + gapBelow});
    return row;
  }

  int64_t shown_ = 0;  // whose skills
  int chosen_ = 1;
};

// The hero's inscriptions, and what the chosen one does.
class HeroRuneLayer : public HeroViewPage {
 public:
  explicit HeroRuneLayer(const Ref<HeroView>& view)
      : HeroViewPage(view, "windows/classic_view/hero_rune") {}

 private:
  void show(const Ref<Hero>& hero) override {
    constexpr int slots = 3;
    for (int slot = 1; slot <= slots; ++slot) {
      Node& icon = *node(format("rune_%d", slot));
      icon.removeAllChildren();
      if (const int item = hero->getInscriptItem(slot)) setItemBorder(icon, item);
      node(format("rune_%d_highlight", slot))->setVisible(view_->rune_slot == slot);
      onTap(format("Button_rune_%d", slot), [this, slot] {
        view_->rune_slot = slot;
        refresh();
      });
    }
    const int chosen = view_->rune_slot ? hero->getInscriptItem(*view_->rune_slot) : 0;
    const char* hint = view_->rune_slot ? "RUNE_SLOT_EMPTY" : "RUNE_SLOT_HINT";
    setTexts({{"rune_name", tables::item->name(chosen)},
              {"rune_desc", chosen ? tables::item->desc1(chosen) : tr(hint)}});
  }
};

}  // namespace

Ref<HeroViewPage> makeHeroInfoLayer(const Ref<HeroView>& view) { return make<HeroInfoLayer>(view); }
Ref<HeroViewPage> makeHeroSkillLayer(const Ref<HeroView>& view) {
  return make<HeroSkillLayer>(view);
}
Ref<HeroViewPage> makeHeroRuneLayer(const Ref<HeroView>& view) { return make<HeroRuneLayer>(view); }

}  // namespace vyn
