#include "base/pictures/effect.h"
#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/text/progress.h"
#include "engine/widgets/gauge.h"
#include "game/battle/rules/fighter/buff_table.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/events/festivals/snow/snowman.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

int snowItem() { return tables::hero->levelItem(snowman::tableID); }
int coalItem() { return tables::hero->attrItem(snowman::tableID); }

// "snow_info": the player's snowman, who is fed, hardened with coal and dressed here.
class SnowInfoWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "SNOW_INFO_RULE", .ruleTitle = "SNOW_INFO_TITLE"});
    std::vector<int> skills;
    for (int slot = 1; slot <= 4; ++slot) {
      skills.push_back(tables::hero->getSkill(snowman::tableID, slot));
    }
    showSkills(*node("skills"), skills);
    follow(snow_);
    onTap("feed", [this] { feed(); });
    tabs("pages")->setTabs({tr("SNOW_HARDEN"), tr("SNOW_DRESS")}, [this](size_t) { showPage(); });
    tabs("pages")->choose(0);
  }

  void showState() override {
    const Ref<ActivityHero> snowman = snow_.getHero();
    if (!snowman) return close();
    const int level = snowman->getLevel();
    const auto span = static_cast<float>(snowman->getAddExp());
    const auto missing = static_cast<float>(snowman->totalExp(level) - snowman->getExp());
    const bool isGrown = level >= snowman::highestLevel;
    node<Gauge>("exp")->setPercent(isGrown ? 100 : 100 * (1 - missing / span));
    const int nextColor = nth(tables::hero->colorLev(snowman::tableID), snowman->getColor() + 1);
    setTexts({{"level", tr("SNOW_LEVEL", level)},
              {"force", snowman->getZhandouli()},
              {"color", nextColor > 0 ? tr("SNOW_NEXT_COLOR", snowman->getColor(), nextColor)
                                      : tr("SNOW_LAST_COLOR", snowman->getColor())},
              {"snow", itemCount(snowItem())}});
    button("feed")->setEnabled(!isGrown);
    dimSkillsToCome(*snowman);
    showFigure(*snowman);
    const int before = std::exchange(shownLevel_, level);
    if (before > 0 && before < level) {
      playSound("train_lv_up");
      figure_->win(false, [this] { figure_->idle(); });
    }
    showEffect();
    showPage();
  }

  // He learns the later ones only with a better colour.
  void dimSkillsToCome(const ActivityHero& snowman) {
    for (int slot = 0; const Ref<Node>& icon : node("skills")->children()) {
      icon->setOpacity(snowman.getSkillLevel(++slot) > 0 ? 255 : 90);
    }
  }

  // His hat and scarf change with his colour.
  void showFigure(const ActivityHero& snowman) {
    if (std::exchange(shownModel_, snowman.getModelID()) == snowman.getModelID()) return;
    Node& stage = *node("figure");
    stage.removeAllChildren();
    figure_ = stage.add(getHeroModel(snowman));
    figure_->setScale(2.1f);
  }

  // The effect that he wears glows on him as it will in his fights.
  void showEffect() {
    if (std::exchange(shownEffect_, snow_.effect()) == snow_.effect()) return;
    if (glow_) glow_->removeFromParent();
    glow_ = {};
    const int buff = tables::activitySnowEffect->buff(snow_.effect());
    const SkeletonFiles files = tables::dbuff->effectResource(buff);
    if (files.empty()) return;
    const auto scale = static_cast<float>(2 * tables::dbuff->scale(buff).value_or(1));
    glow_ = node("glow")->add(make<SpineEffect>(files.skeleton, files.atlas, scale));
    glow_->play({}, true);
  }

  void feed() {
    const int64_t food = itemCount(snowItem());
    if (food < 1) return toast(tr("SNOW_NO_SNOW"));
    const Ref<ActivityHero> snowman = snow_.getHero();
    const int64_t each = tables::hero->levelItemExp(snowman::tableID);
    const int64_t hunger = snowman->totalExp(snowman::highestLevel) - snowman->getExp();
    askCount(*this,
             {.title = tr("SNOW_FEED"),
              .item = snowItem(),
              .start = static_cast<int>(std::min<int64_t>(food, 10)),
              .max = std::min(food, (hunger + each - 1) / each),
              .okCaption = tr("SNOW_FEED"),
              .note =
                  [record = snowman->toParams(), each](int count) {
                    const Ref<ActivityHero> fed = ActivityHero::from(record);
                    fed->addExp(each * count, snowman::highestLevel);
                    return tr("SNOW_LEVEL_THEN", fed->getLevel());
                  }},
             [this](int count, Done done) { snow_.addExp(count, std::move(done)); });
  }

  void showPage() {
    if (*tabs("pages")->chosen() == 0) return showTraining();
    showWardrobe();
  }

  // -- Coal

  void showTraining() {
    const Ref<ActivityHero> snowman = snow_.getHero();
    if (!snowman) return;
    list("rows")->setCell("windows/snow/training");
    list("rows")->show(
        tables::hero->promoteAttr(snowman::tableID),
        [this, snowman](LayoutHost& cell, double attribute, size_t index) {
          const int position = static_cast<int>(index) + 1, type = static_cast<int>(attribute);
          const int points = nth(snowman->promoteAttrs(), position);
          const int room = snowman::roomFor(*snowman, position);
          cell.setTexts({{"name", tables::attr->name(type)},
                         {"value", format("+%'d", static_cast<int>(snowman->getPromoteAttr(type)))},
                         {"points", format("%'d/%'d", points, points + room)}});
          cell.node<Gauge>("bar")->setPercent(100.f * static_cast<float>(points) /
                                              static_cast<float>(std::max(points + room, 1)));
          cell.button("use")->setEnabled(room > 0);
          cell.onTap("use", [this, position, room] { harden(position, room); });
        });
  }

  void harden(int position, int room) {
    const int64_t coal = itemCount(coalItem());
    if (coal < 1) return toast(tr("SNOW_NO_COAL"));
    askCount(*this,
             {.title = tr("SNOW_HARDEN"),
              .item = coalItem(),
              .start = static_cast<int>(std::min<int64_t>({coal, room, 5})),
              .max = std::min<int64_t>(coal, room),
              .okCaption = tr("SNOW_HARDEN")},
             [this, position](int count, Done done) {
               std::vector<int> lumps(tables::hero->promoteAttr(snowman::tableID).size());
               lumps.at(static_cast<size_t>(position - 1)) = count;
               snow_.addAttr(lumps, std::move(done));
             });
  }

  // -- What he wears

  void showWardrobe() {
    const ActivitySnowEffectTable& effects = *tables::activitySnowEffect;
    list("rows")->setCell("windows/snow/effect");
    list("rows")->show(effects.ids(), [this, &effects](LayoutHost& cell, int id) {
      const bool isWorn = snow_.effect() == id, isUnlocked = snow_.isUnLockEffect(id);
      const int64_t progress = snowman::progressOf(snow_.details(), id);
      cell.picture("icon")->setPicture("windows/snow/effect_" + std::to_string(id) + ".png");
      cell.setTexts({{"name", effects.name(id)},
                     {"buff", tables::dbuff->desc(effects.buff(id))},
                     {"need", isUnlocked ? ""
                                         : format("%s (%s)", effects.reqDesc(id),
                                                  progressText(progress, effects.req(id)))}});
      Button& wear = *cell.button("use");
      wear.setTitle(tr(isWorn ? "SNOW_TAKE_OFF" : "SNOW_PUT_ON"));
      wear.setEnabled(isUnlocked);
      cell.onTap("use", [this, id, isWorn] { snow_.equipEffect(isWorn ? 0 : id, ifOk([] {})); });
    });
  }

  SnowActivity& snow_ = model<SnowActivity>();
  Ref<HeroAnimation> figure_;
  Ref<SpineEffect> glow_;
  int shownLevel_ = 0, shownModel_ = 0, shownEffect_ = 0;
};
WINDOW(SnowInfoWindow)

}  // namespace
}  // namespace vyn
