#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/heroes/detail/portrait/live_card.h"
#include "game/heroes/detail/portrait/name_plate.h"
#include "game/heroes/library/library.h"
#include "game/state/hero/library_home_card.h"
#include "game/ui/hero_picker/speak_cell.h"
#include "game/ui/icons/card_picture.h"
#include "names/ElementType.h"
#include "names/FavorState.h"
#include "names/FunctionID.h"
#include "names/SkinDynamicPosType.h"
#include "names/event.h"

namespace vyn {
namespace {

// What stays beside all other pages: the hero at full height, its name, and links to related
// screens.
class PortraitPage : public HeroPage {
 public:
  explicit PortraitPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/portrait",
                 HeroPart::Portrait | HeroPart::Name | HeroPart::Favor | HeroPart::Like |
                     HeroPart::Shortcuts) {}

 private:
  void build() override {
    name_ = node("name_label")->add(make<NamePlate>());
    playEffect(*node("lights"), HeroMainEffect::Background1, true);
    playEffect(*node("lights"), HeroMainEffect::Background2, true);

    onTap("btn_tujian", [this] { screen_.clickCardButton(); });
    onTap("btn_collocation", [this] { toggleLike(); }, {.sound = "none"});
    onTap("btn_live",
          [this] {
            toggleLiveCard(screen_, hero().getModelID(),
                           [this] { screen_.refresh(HeroPart::Portrait | HeroPart::Skins); });
          },
          {.sound = "none"});
    onTap("btn_dorm", [this] { openFeature("hero_house", {{"hero", &hero()}}); });
    onTap("btn_favor", [this] { openWindow("tujian_herodetail", screen_.listParams()); });
    onTap("btn_hunqi", [this] { openFeature("hunqi", screen_.listParams()); }, {.sound = "none"});
    onTap("btn_forum", [this] { openForum(); }, {.sound = "none"});
    onTap("btn_super", [this] {
      if (WindowManager::get().isWindowOpen("super_partner")) return screen_.close();
      openWindow("super_partner", {{"tableID", hero().getTableID()}});
    });
  }

  void refresh(unsigned parts) override {
    if (parts & HeroPart::Portrait) showPortrait();
    if (parts & HeroPart::Name) {
      name_->show(hero());
      showElement();
    }
    if (parts & HeroPart::Favor) showFavor();
    if (parts & (HeroPart::Like | HeroPart::Portrait)) showSwitches();
    if (parts & HeroPart::Shortcuts) showShortcuts();
  }

  // Sparks, glimmer or bubbles drift behind it.
  void showElement() {
    constexpr const char* drifting[] = {"", "embers", "glimmer", "bubbles"};
    const int element = std::clamp(hero().getElementType(), 0, int{ElementType::WATER});
    if (std::exchange(element_, element) == element) return;
    Node& place = *node("element");
    place.removeAllChildren();
    if (element == 0) return;
    place.add(make<Skeleton>(std::string("skeletons/grounds/") + drifting[element]))
        .play("texiao", true);
  }

  void showPortrait() {
    Node& place = *node("card");
    place.removeAllChildren();
    const auto [card, look] =
        getTransparentCard(hero(), SkinDynamicPosType::LIBRARY, screen_.trySkinModelID());
    card->setAnchor(0.5f, 0);
    card->setPosition(place.contentSize().width / 2 + tables::libraryHomeCard->x(look),
                      tables::libraryHomeCard->y(look));
    place.addChild(card);
    node("icon_sx")->setVisible(tables::hero->isSX(hero().getFirstTableID()));
    addDialog();
  }

  void addDialog() {
    constexpr int clickLines = 5, flagsBefore = 4;
    Speech speech{.touchPosition = {-200, -470},
                  .touchAreaSize = {400, 500},
                  .lastFunc = [this] { screen_.lastHero(); },
                  .nextFunc = [this] { screen_.nextHero(); }};
    const std::vector<bool> unlocked = hero().getHeroVoiceState().unlocked;
    for (int line = 1; line <= clickLines; ++line) {
      const HeroTable::Voice voice = tables::hero->getSingleVoiceInfo(hero().getTableID(), line);
      if (voice.dialog.empty() || !unlocked.at(flagsBefore + line - 1)) continue;
      speech.msgs.push_back(voice.dialog);
      speech.sounds.push_back(voice.sound);
      speech.times.push_back(voice.time);
    }
    node("talks_pos")->removeAllChildren();
    node("talks_pos")->addChild(make<SpeakCell>(std::move(speech)));
  }

  void showFavor() {
    const int state = hero().getFavorState();
    const bool isMarried = state == FavorState::MARRIED;
    setShown({{"heart_gray", !isMarried},
              {"heart_married", isMarried},
              {"heart_read", !isMarried && state != FavorState::NOT_OPEN}});
    fillGauge(*this, "heart_read", hero().getFavorDegree(), tables::misc->libraryFavorLimit);
  }

  void showSwitches() {
    const bool isOnSkins = screen_.panel() == HeroMainWindow::Panel::Skins;
    const bool isLiked = hero().isCollocation();
    setShown({{"btn_live", !isOnSkins && hasLiveSwitch(hero().getModelID())},
              {"btn_collocation", !isOnSkins},
              {"icon_collocation_1", !isLiked},
              {"icon_collocation_2", isLiked}});
    button("btn_live")->setHighlighted(isShowDynamicCard(hero()));
  }

  void showShortcuts() {
    const std::pair<const char*, bool> fromBelow[] = {
        {"btn_hunqi", isFunctionOpen(FunctionID::ID_HUNQI)},
        {"btn_super", isMaterialorSuper(hero()) && isFunctionOpen(FunctionID::ID_SUPER_PARTNER)},
        {"btn_favor", true},
        {"btn_dorm", hero().houseId > 0}};
    float y = 200;
    for (const auto& [name, isShown] : fromBelow) {
      Node& shortcut = *node(name);
      shortcut.setVisible(isShown);
      shortcut.setPosition(shortcut.position().x, y);
      if (isShown) y += 80;
    }
  }

  void toggleLike() {
    const auto marked = [hero = screen_.hero()] {
      ifShown(hero, [](HeroMainWindow& screen) { screen.refresh(HeroPart::Like); });
      dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", hero->getTableID()}, {"liked", true}});
    };
    hero().setCollocation({}, doneIfOk(selfPlayer(), marked));
  }

  void openForum() {
    model<Library>().queryForumByPage(
        {{"start_pos", 1}, {"end_pos", 50}, {"table_id", hero().getTableID()}},
        ifOk([hero = screen_.hero()](const Value& reply) {
          openWindow("senior_forum", {{"hero", hero}, {"forum_list", reply["comments"].items()}});
        }));
  }

  Ref<NamePlate> name_;
  int element_ = 0;
};

}  // namespace

Ref<HeroPage> makePortraitPage(HeroMainWindow& screen) { return make<PortraitPage>(screen); }

}  // namespace vyn
