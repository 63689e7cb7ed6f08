#include "base/assets/preload.h"
#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "base/windows/base_scene.h"
#include "engine/files/files.h"
#include "engine/widgets/scroll_view.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/window.h"
#include "names/SKILL_INDEX.h"

namespace vyn {

// Introduces a hero on the battlefield: a mark plays over it, then its name, its card, its story
// and its energy skill come in. A tap sends them out again.
//
// Params: table_id, position {x, y} in the world, and `callback` for when it has closed.
class HeroShowWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    tableID_ = params["table_id"].toInt(10001002);
    callback_ = params["callback"];
    addName();
    addDescription();
    addCards();
    TapOptions anywhere{.scale = PressScale{}, .sound = "none"};
    onTap(
        "container", [this] { leave(); }, anywhere);
  }

  void didOpen(const Value& params) override {
    playVoice();
    const Ref<Node> container = node("container");
    const Ref<SpineEffect> mark = createEffect("skeletons/ui_effect/zhunxing/zhunxing", 0.5f);
    if (!mark) return enter();
    const Point place{static_cast<float>(params["position"]["x"].number()),
                      static_cast<float>(params["position"]["y"].number())};
    container->add(mark, 120).setPosition(container->fromWorld(place) + Point{0, 100});
    mark->play([this, &shown = *mark] {
      shown.setVisible(false);
      enter();
    });
  }

  void didClose(const Value&) override { callback_(); }

  void addName() {
    const Ref<Node> container = node("name_container");
    Label& name = container->add(createLabel(tables::hero->name(tableID_), "title"));
    name.setFontSize(26);
    name.setAnchor(0.5f, 0.5f);
    name.setPosition(container->contentSize().width / 2, container->contentSize().height / 2);
    letters_ = utf8len(name.text());
    name_ = name;
    showLetters(0);
  }

  void showLetters(int count) { name_->setText(utf8str(tables::hero->name(tableID_), 1, count)); }

  void addDescription() {
    Label& story = node("desc_container")->add(make<Label>(tables::hero->getDes(tableID_), 26));
    story.setTextColor({58, 29, 7});
    story.setWrapWidth(460);
    story.setAnchor(0, 1);
    story.setPosition(node("hero_desc_node")->position());

    const int skill = tables::hero->getSkill(tableID_, SKILL_INDEX::Energy);
    setTexts({{"skill_name", tables::skill->name(skill)}});
    setSkillBorder(*node("energy_skill_icon"), skill, 1);
    const Ref<ScrollView> list = node<ScrollView>("skill_desc");
    Ref<Label> text = make<Label>(tables::skill->desc(skill), 22);
    text->setOutline({78, 22, 9}, 1);
    text->setWrapWidth(list->contentSize().width);
    const float height = std::max(text->contentSize().height, list->contentSize().height);
    list->setLength(height);
    text->setAnchor(0, 1);
    text->setPosition(0, height);
    list->addChild(text);
  }

  void addCards() {
    // A hero without a card for this occasion shows the one used on the home screen.
    std::string path = format("images/home_card/%d.png", tableID_ + 1000);
    if (!files().exists(path)) path = format("images/home_card/%d.png", tableID_);
    const Ref<Node> holder = node("hero_card");
    const Point place{(holder->contentSize().width + tables::homeCard->x(tableID_)) / 2,
                      tables::homeCard->y(tableID_) - holder->position().y};
    for (Ref<Node>* card : {&card_, &silhouette_}) {
      *card = holder->add(make<SpriteLoader>(path, DefaultImageType::HOME_CARD));
      (*card)->setAnchor(0.5f, 0);
      (*card)->setPosition(place);
    }
    card_->setOpacity(0);
    silhouette_->setColor({0, 0, 0});
    silhouette_->setPosition(stageSize().width - holder->position().x, place.y);
  }

  void playVoice() {
    const std::string file = nth(tables::hero->dialogSounds(tableID_), 1);
    const double seconds = nth(tables::hero->soundTimes(tableID_), 1);
    if (file.empty() || seconds <= 0) return;
    preloadCharacterSound(
        {tableID_}, [] {}, true);
    model<HeroVoice>().playHeroSound(file, seconds);
  }

  void enter() {
    setShown(
        {{"dusk", true}, {"desc_container", true}, {"name_container", true}, {"hero_card", true}});
    node("container")->cascadeOpacityBelow();
    enterName();

    const Ref<Node> description = node("desc_container");
    const Point home = description->position();
    description->setPosition(0, home.y);
    description->setOpacity(0);
    description->run(sequence(together(fadeIn(0.4), moveTo(0.5, home)), call([this] {
                                setShown({{"desc_bg", false}, {"main_bg", true}});
                              })));

    silhouette_->run(sequence(moveTo(0.5, card_->position()),
                              together(fadeOut(1), on(card_, fadeIn(1))),
                              call([this] { isShowAction_ = false; })));
  }

  void enterName() {
    if (letters_ == 0) return;
    const double all = static_cast<double>(letters_);
    auto reveal = [this](double count) { showLetters(static_cast<int>(count)); };
    auto shine = [this] {
      const Ref<Node> container = node("name_container");
      auto effect = createEffect("skeletons/ui_effect/show_backgroud/show_backgroud");
      if (!effect) return;
      container->add(effect, 120).setPosition(name_->position());
      effect->play();
    };
    name_->run(
        sequence(delay(0.5), count((all - 1) / all, 1, all, reveal), delay(0.5), call(shine)));
  }

  void leave() {
    if (std::exchange(isShowAction_, true)) return;
    setShown({{"desc_bg", true}, {"main_bg", false}});
    auto slideOut = [](const Ref<Node>& node, float x) {
      return on(node, together(fadeOut(0.4), moveTo(0.5, {x, node->position().y})));
    };
    run(sequence(together(slideOut(node("desc_container"), 0), slideOut(node("name_container"), 0),
                          slideOut(card_, stageSize().width)),
                 call([this] { close(); })));
  }

  int tableID_ = 0;
  Value callback_;
  Ref<Label> name_;
  int letters_ = 0;
  Ref<Node> card_, silhouette_;
  bool isShowAction_ = true;  // it is coming in or going out, and takes no tap
};
WINDOW(HeroShowWindow)

}  // namespace vyn
