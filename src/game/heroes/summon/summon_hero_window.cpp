#include "base/pictures/effect.h"
#include "base/pictures/star_row.h"
#include "base/tables/hero.h"
#include "game/state/progress/story_data.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"
#include "names/CardStatus.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

// "summon_hero": the hero `partnerID` comes out of the light and greets the player. `toStone` is
// the number of pieces into which a hero that the player already had was turned. With `isGuide` the
// first guide goes on afterwards. The window sends SUMMON_HERO_CLOSE on itself.
class SummonHeroWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    isGuide_ = static_cast<bool>(params["isGuide"]);
    id_ = params["partnerID"].toInt();
    onTap("background",
          [this] {
            if (isOver_) return close();
            showAll();
          },
          {.scale = PressScale(), .sound = "none"});
    if (!tables::hero->hasHero(id_)) return;

    hero_ = Hero::uncollected(id_);
    const int64_t pieces = params["toStone"].isNumber() || params["toStone"].isText()
                               ? params["toStone"].integer()
                               : 0;
    setTexts({{"name", hero_->getName()},
              {"about", hero_->getDes()},
              {"words", hero_->getTalkText()},
              {"kind", tr(pieces > 0 ? "SUMMON_HERO_AGAIN" : "SUMMON_HERO_NEW")},
              {"as_pieces", tr("SUMMON_HERO_TO_STONE", pieces)}});
    setShown({{"pieces", pieces > 0}, {"bubble", !hero_->getTalkText().empty()}});
    if (pieces > 0) setItemBorder(*node("piece"), hero_->getSuiPianID(), {.num = pieces});
    card_ = hero_->hasSuperRules() ? getSuperHeroCard(*hero_)
                                   : getNewHeroCard(*hero_, {.frontMode = CardStatus::AWAKE_CARD});
    node("card")->addChild(card_);
    node("card")->setVisible(false);
    figure_ = getHeroModel(*hero_);
    node("figure")->addChild(figure_);
  }

  void didOpen(const Value&) override {
    // Code that waits for the window must still see it close.
    if (!hero_) return run(call([this] { close(); }));
    // The colour of the light hints at the hero's rarity, and it lingers before a rare hero.
    constexpr Color colors[] = {{255, 255, 255}, {150, 215, 255}, {255, 205, 90}};
    const double breath = 0.35 * (rarity() - 1);
    addLight("effect_card5");
    playSound("summon_gather");
    Node& spark = *node("spark");
    spark.setColor(colors[rarity() - 1]);
    spark.run(sequence(ease(Ease::QuadIn, scaleTo(0.7, 1.6f)),
                       together(ease(Ease::SineInOut, scaleTo(breath, 0.7f)), shake(breath, 1.2f)),
                       hide()));
    if (breath > 0) node("dusk")->run(sequence(delay(0.5), fadeTo(breath, 150)));
    run(sequence(delay(0.7 + breath), call([this] { turnCard(); }), delay(0.8),
                 call([this] { showAll(); })),
        revealing);
  }

  int rarity() const { return std::clamp(hero_->getStar(), 1, 3); }

  void didClose(const Value&) override {
    events().send({event::SUMMON_HERO_CLOSE, {}});
    if (!isGuide_) return;
    StoryData& story = StoryData::get();
    const int next = story.getGuideID() < GuideStoryType::GUIDE_START
                         ? GuideStoryType::GUIDE_START
                         : GuideStoryType::GUIDE_SUMMON_START;
    story.setGuideID(next);
    story.persist();
    dispatchEvent(event::PLAY_GUIDE, {{"params", {{"guide_id", next}}}});
  }

  void addLight(const std::string& name) {
    const Ref<SpineEffect> light = createEffect("skeletons/ui_effect/effect_card/" + name);
    if (!light) return;
    node("lights")->addChild(light);
    light->play();
  }

  void turnCard() {
    if (node("card")->visible()) return;
    // Each rarity has its own sound.
    playSound(format("summon_turn_%d", rarity()));
    addLight("effect_card2");
    setShown({{"card", true}, {"glory", true}, {"spark", false}, {"dusk", false}});
    card_->run(ease(Ease::BackOut, flip(0.45, 90, 0)));
    node("flash")->run(sequence(show(), fadeOut(0.35), hide()));
  }

  // The card moves aside for the hero's greeting.
  void showAll() {
    if (!hero_ || isOver_) return;
    stopActions(revealing);
    turnCard();
    isOver_ = true;
    node("stage")->run(ease(Ease::QuadOut, moveBy(0.3, {-270, 0})));
    Node& greeting = *node("greeting");
    greeting.setVisible(true);
    greeting.setScale(0.6f);
    greeting.run(ease(Ease::BackOut, scaleTo(0.3, 1)));
    addStars(*node("stars"),
             {.count = hero_->getStar(), .picture = "windows/common/star_yellow.png"});
    figure_->win(false, [this] { figure_->idle(); });
    playChosenSound(id_);
    node("go_on")->setVisible(true);
  }

  static constexpr int revealing = 1;
  int id_ = 0;
  bool isGuide_ = false, isOver_ = false;
  Ref<Hero> hero_;
  Ref<Node> card_;
  Ref<HeroAnimation> figure_;
};
WINDOW(SummonHeroWindow)

}  // namespace
}  // namespace vyn
