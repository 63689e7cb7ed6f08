#include "game/start/loading_games/hero_cards.h"

#include "base/data/config_table.h"
#include "base/pictures/effect.h"
#include "base/storage/settings.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/layout_host.h"
#include "engine/device/sound.h"
#include "engine/scene/action.h"
#include "engine/scene/shapes.h"
#include "engine/widgets/scroll_view.h"
#include "game/ui/icons/item_icon.h"

namespace vyn {

// The heroes, in the order of their entrance. What a row lacks shows as its column's name.
struct LoadHeroTable : ConfigTable {
  Column<std::string> name{this, "name", "name"};
  Column<std::string> des{this, "des", "des"};
  Column<std::string> skillName{this, "skill_name", "skill_name"};
  Column<std::string> skillDes{this, "skill_des", "skill_des"};
  Column<std::string> skillIcon{this, "skill_icon", "skill_icon"};
  Column<std::string> card{this, "card", "card"};
  LoadHeroTable() { parse("load_hero"); }
};

namespace {

constexpr double moveTime = 0.5, fadeTime = 0.4;
constexpr Color dark{78, 38, 96};

Ref<Label> makeLabel(std::string_view text, float fontSize, float wrapWidth, Color color) {
  Ref<Label> label = make<Label>(text, fontSize);
  label->setWrapWidth(wrapWidth);
  label->setTextColor(color);
  return label;
}

}  // namespace

// One of them: a mark plays, then the name comes letter by letter, the story and the skill slide in
// from the left, and the card from the right, black at first.
class HeroIntroduction : public LayoutHost {
 public:
  HeroIntroduction(const LoadHeroTable& heroes, int id) {
    setupContentView("windows/hero_show/hero_show_main");
    addName(heroes.name(id));
    addStory(heroes, id);
    addCard(heroes.card(id));
    setShown({{"desc_container", false}, {"name_container", false}, {"hero_card", false}});
    const auto mark = createEffect("skeletons/ui_effect/zhunxing/zhunxing", 0.5f);
    if (mark) {
      node("container")->add(mark, 120).setPosition(850, 400);
      mark->play([this, &shown = *mark] {
        shown.setVisible(false);
        enter();
      });
    } else {
      enter();
    }
  }

  // Nothing happens while it is still coming in, or on its way out.
  void leave(std::function<void()> gone) {
    if (std::exchange(isMoving_, true)) return;
    setShown({{"desc_bg", true}, {"main_bg", false}});
    auto slideOut = [](const Ref<Node>& node, float x) {
      return on(node, together(fadeOut(fadeTime), moveTo(moveTime, {x, node->position().y})));
    };
    run(sequence(together(slideOut(node("desc_container"), 0), slideOut(node("name_container"), 0),
                          slideOut(card_, contentView()->contentSize().width)),
                 call(std::move(gone))));
  }

 private:
  void addName(std::string_view name) {
    constexpr float gap = 10;
    Ref<Node> row = make<Node>();
    float x = 0;
    for (int i = 1; i <= utf8len(name); ++i) {
      Ref<Label> letter = makeLabel(utf8str(name, i, 1), 56, 0, {255, 178, 214});
      letter->setOutline(dark, 3);
      letter->setAnchor(0.5f, 0);
      const Size size = letter->contentSize();
      letter->setPosition(x + size.width / 2, 0);
      letter->setVisible(false);
      row->setContentSize({x + size.width, size.height});
      x += size.width + gap;
      letters_.push_back(letter);
      row->addChild(letter);
    }
    const Ref<Node> container = node("name_container");
    const Size room = container->contentSize();
    row->setAnchor(0.5f, 0.5f);
    row->setPosition(room.width / 2, room.height / 2);
    row->setScale(std::min(1.f, room.width / std::max(1.f, row->contentSize().width)));
    container->addChild(row);
  }

  void addStory(const LoadHeroTable& heroes, int id) {
    setTexts({{"text_tips", tr("HERO_SHOW_SKILL_TIPS")}, {"skill_name", heroes.skillName(id)}});
    Label& story = node("desc_container")->add(makeLabel(heroes.des(id), 24, 500, {84, 58, 52}));
    story.setAnchor(0, 1);
    story.setPosition(node("hero_desc_node")->position());
    setSpriteBorder(*node("energy_skill_icon"), heroes.skillIcon(id), {.quality = 1});

    const Ref<ScrollView> list = node<ScrollView>("skill_desc");
    const Size size = list->contentSize();
    Ref<Label> text = makeLabel(heroes.skillDes(id), 24, size.width, {255, 244, 216});
    text->setOutline(dark, 1);
    const float height = std::max(text->contentSize().height, size.height);
    list->setLength(height);
    text->setAnchor(0, 1);
    text->setPosition(0, height);
    list->addChild(text);
  }

  void addCard(const std::string& picture) {
    const Ref<Node> holder = node("hero_card");
    const Point place{holder->contentSize().width / 2, -holder->position().y};
    for (Ref<Node>* card : {&card_, &silhouette_}) {
      *card = holder->add(make<Sprite>(picture));
      (*card)->setAnchor(0.5f, 0);
      (*card)->setPosition(place);
    }
    card_->setOpacity(0);
    silhouette_->setColor({0, 0, 0});
    silhouette_->setPosition(contentView()->contentSize().width - holder->position().x, place.y);
  }

  void enter() {
    setShown({{"desc_container", true}, {"name_container", true}, {"hero_card", true}});
    node("container")->cascadeOpacityBelow();
    enterName();

    const Ref<Node> story = node("desc_container");
    const Point home = story->position();
    story->setPosition(0, home.y);
    story->setOpacity(0);
    story->run(sequence(together(fadeIn(fadeTime), moveTo(moveTime, home)), call([this] {
                          setShown({{"desc_bg", false}, {"main_bg", true}});
                        })));

    silhouette_->run(sequence(moveTo(moveTime, card_->position()), hide(), on(card_, fadeIn(1)),
                              call([this] { isMoving_ = false; })));
  }

  // Their starts are spread over a second, however many there are.
  void enterName() {
    const double count = static_cast<double>(letters_.size());
    for (size_t i = 0; i < letters_.size(); ++i) {
      letters_[i]->setScale(3);
      letters_[i]->run(sequence(delay(0.5 + static_cast<double>(i) / count), show(),
                                scaleTo(moveTime, 1), call([this, i] {
                                  if (i + 1 == letters_.size()) shineOnName();
                                })));
    }
  }

  void shineOnName() {
    const auto light = createEffect("skeletons/ui_effect/show_backgroud/show_backgroud");
    if (!light) return;
    const Ref<Node> container = node("name_container");
    const Size size = container->contentSize();
    container->add(light, 120).setPosition(size.width / 2, size.height / 2);
    light->play();
  }

  std::vector<Ref<Label>> letters_;
  Ref<Node> card_, silhouette_;
  bool isMoving_ = true;
};

HeroCards::HeroCards() : heroes_(std::make_unique<LoadHeroTable>()) {
  addChild(make<ColorLayer>(Color{0, 0, 0, 200}, contentSize()));
  every(7, [this] {
    if (card_) card_->leave([this] { play(); });
  });
}

HeroCards::~HeroCards() = default;

void HeroCards::play() {
  const std::vector<int>& ids = heroes_->ids();
  if (ids.empty()) return;
  if (card_) card_->removeFromParent();
  card_ = make<HeroIntroduction>(*heroes_, ids.at(next_++ % ids.size()));
  addChild(card_);
  if (sound().isMusicPlaying()) return;
  // The records open after the update. Until then this alone sets the volumes as the player has
  // them.
  if (!db::isOpen()) make<Settings>();
  sound().playMusic("sound/loading.ogg");
}

void HeroCards::downLoadCompleted() {
  LoadingGame::downLoadCompleted();
  if (card_) std::exchange(card_, nullptr)->removeFromParent();
  heroes_ = nullptr;
}

}  // namespace vyn
