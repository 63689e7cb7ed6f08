#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/text/text.h"
#include "game/guide/function_guide.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_raising.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/items/element/element_equip.h"
#include "game/ui/icons/hero_frame.h"
#include "game/ui/icons/hero_icon.h"

namespace vyn {

namespace {

// Around the figure: power, level and stars, and the buttons that raise them.
class GrowthPage : public HeroPage {
 public:
  explicit GrowthPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/growth",
                 HeroPart::Power | HeroPart::Exp | HeroPart::Stars | HeroPart::Actions) {}

  void leaveHero() override { shownPower_.reset(); }

 private:
  void build() override {
    onTap("button_jinjie", [this] { raiseRank(screen_); });
    onTap("button_yijian", [this] { raiseRankWithOneClick(screen_); });
    onTap("button_onekeyequips", [this] { equipWithOneKey(screen_); });
    onTap("button_element", [this] { changeEquipTypeShow(); });
    onTap("btn_upgrade", [this] { raiseSuperStar(screen_); });
    onTap("button_jinhua", [this] {
      if (hero().hasSuperRules()) return raiseSuperStar(screen_);
      raiseStar(screen_);
    });
    onTap("button_linghunshi", [this] {
      openWindow("stone", {{"hero", &hero()}, {"itemComposeID", hero().getSuiPianID()}});
    });
    onTap("button_jingyan", [this] {
      openWindow("add_exp", {{"hero", &hero()}, {"wnd", &screen_}});
    });
    onTap("btn_advance_info", [this] { openWindow("advance_info", {{"hero", &hero()}}); });
  }

  void refresh(unsigned parts) override {
    if (parts & HeroPart::Power) showPower();
    if (parts & HeroPart::Exp) showExp();
    if (parts & HeroPart::Stars) {
      showStars();
      showPieces();
    }
    if (parts & HeroPart::Actions) showActions();
  }

  void showPower() {
    const int64_t power = hero().getZhandouli();
    Label& text = *label("zhandouli_txt");
    text.setText(num2ThousandsStr(power));
    if (power > shownPower_.value_or(power)) {
      text.stopActions();
      text.run(sequence(ease(Ease::SineOut, scaleTo(0.1, 1.3f)), scaleTo(0.2, 1)));
    }
    shownPower_ = power;
  }

  void showExp() {
    const int64_t gained = hero().getExp() - hero().totalExp(hero().getLevel() - 1);
    setTexts({{"lev_txt", hero().getLevel()},
              {"exp_txt", format("%'d / %'d", gained, hero().getAddExp())}});
    fillGauge(*this, "exp_bar", static_cast<double>(gained),
              static_cast<double>(hero().getAddExp()));
  }

  void showStars() {
    constexpr float step = 34;
    const StarsShown stars(hero().getStar(), hero().hasSuperRules());
    const int places = stars.pink ? SUPER_HERO_TOTAL_STARS - MAX_STAR_LEVEL : HERO_TOTAL_STARS;
    for (int place = 1; place <= HERO_TOTAL_STARS; ++place) {
      Sprite& star = *picture("hero_star" + std::to_string(place));
      star.setVisible(place <= places);
      star.setPicture(place > stars.count ? "windows/hero/icon_star_gray.png"
                      : stars.pink        ? "windows/hero/icon_star_pink.png"
                                          : "windows/hero/icon_star.png");
      star.setPosition(step * static_cast<float>(2 * place - places - 1) / 2, 0);
    }
  }

  // A super hero's first stars come from the heroes that it is made of, all others from pieces.
  void showPieces() {
    const int star = hero().getStar();
    const bool isSuper = hero().hasSuperRules(), byHeroes = isSuper && star <= MAX_STAR_LEVEL;
    setShown({{"super_container", byHeroes}, {"normal_container", !byHeroes}});
    if (byHeroes) return showMaterials();

    const bool isFull = star >= (isSuper ? SUPER_HERO_TOTAL_STARS : MAX_STAR_LEVEL);
    const int64_t held = hero().getSuiPian(), needed = StarLevelSuipian[star + 1];
    label("bar_text")
        ->setText(isFull ? tr("HERO_MAIN_MAX_STAR") : format("%'d / %'d", held, needed));
    fillGauge(*this, "bar", isFull ? 1 : static_cast<double>(held),
              isFull ? 1 : static_cast<double>(needed));
    const bool canRise = hero().canEnvolve();
    setShown({{"button_jinhua", canRise}, {"button_linghunshi", !canRise}});
    showEffect(*node("button_jinhua"), HeroMainEffect::Starup, canRise);
  }

  void showMaterials() {
    constexpr float side = 56, gap = 8;
    Node& row = *node("super_hero_container");
    row.removeAllChildren();
    const std::vector<Ref<Hero>> materials = materialHeroesOf(hero().getTableID());
    for (int index = 0; index < std::min<int>(std::ssize(materials), MAX_STAR_LEVEL); ++index) {
      const Ref<Hero>& material = materials[index];
      if (!material) continue;
      Node& face = row.add(make<Node>());
      face.setContentSize({side, side});
      face.setPosition((side + gap) * static_cast<float>(index), 0);
      setAvatarBorder(*material, face, {.hideHouse = true});
      if (material->getStar() >= MAX_STAR_LEVEL) {
        addPicture(face, "windows/hero/icon_star.png", {0.5f, 0.5f}, {side - 6, side - 6}, 5);
      }
      onTap(face, [material] { showHeroAlone(material); },
            {.swallow = false, .scale = PressScale(), .limit = {unlimited, 30}});
    }
    const int star = hero().getStar();
    const bool canRise = star < countFinished(materials) || star == MAX_STAR_LEVEL;
    node("btn_upgrade")->setVisible(canRise);
    showEffect(*node("btn_upgrade"), HeroMainEffect::Starup, canRise);
  }

  void showActions() {
    using enum ActionButtonState;
    const ActionButtonState action = actionButtonFor(hero());
    const bool hasNextColor =
        !hero().hasSuperRules() && hero().getColor() < selfPlayer().maxHeroColor;
    setShown({{"button_yijian", action == ACTION_YIJIAN},
              {"button_onekeyequips", action == ACTION_ONEKEYEQUIPS},
              {"button_jinjie", action == ACTION_JINJIE},
              {"button_element", action == ACTION_ELEMENT},
              {"enhance_hint", action == None},
              {"btn_advance_info", hasNextColor}});
    button("button_jinjie")->setStyle(canRankUp(hero()) ? "green" : "plain");
    showEffect(*node("button_jinjie"), HeroMainEffect::CanUpgrade, canRankUp(hero()));
    if (action != ACTION_ELEMENT) return;
    button("button_element")
        ->setTitle(tr(screen_.showsElements() ? "ELEMENT_EQUIP_TEXT15" : "ELEMENT_EQUIP_TEXT16"));
    node("element_red_point")->setVisible(!hasSeenElements(hero()));
  }

  void changeEquipTypeShow() {
    screen_.showElements(!screen_.showsElements());
    db::record<ElementEquipRedMark>().updateElementEquipRedMark(selfPlayer().playerID,
                                                                hero().getHeroID(), 1);
    showActions();
    if (screen_.showsElements()) sendGudieBtnClick("change_element");
  }

  std::optional<int64_t> shownPower_;
};

}  // namespace

Ref<HeroPage> makeGrowthPage(HeroMainWindow& screen) { return make<GrowthPage>(screen); }

}  // namespace vyn
