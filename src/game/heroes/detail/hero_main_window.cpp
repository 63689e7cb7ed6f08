#include "game/heroes/detail/hero_main_window.h"

#include "base/pictures/placing.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/leaving.h"
#include "game/guide/function_guide.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/heroes/detail/portrait/posing_figure.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/attributes/breach_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

using Panel = HeroMainWindow::Panel;
using Tab = HeroMainWindow::Tab;

template <class Kind>
struct PagePlace {
  Kind kind;
  const char *container, *button;
  Ref<HeroPage> (*make)(HeroMainWindow&);
};

constexpr PagePlace<Panel> panelPlaces[] = {
    {Panel::Detail, "hero_detail_container", "btn_hero_detail", nullptr},
    {Panel::Skins, "equip_info_container", "btn_skin", makeSkinPage},
    {Panel::Books, "book_container", "btn_book", makeBookPage}};

constexpr PagePlace<Tab> tabPlaces[] = {
    {Tab::Main, "card_container", "btn_main", makeGrowthPage},
    {Tab::Attributes, "info_container", "button_shuxing", makeAttributePage},
    {Tab::Skills, "skill_container", "button_jineng", makeSkillPage},
    {Tab::Breach, "breach_container", "button_breach", makeBreachPage},
    {Tab::Inscriptions, "inscription_container", "button_inscription", makeInscriptionPage}};

// Resets what offers have counted of the player's work on one hero.
void forgetOfferCounts() {
  model<GiftPush>().cleanSceneCondition(GiftCondition::SKILL_LEVELS);
  model<GiftPush>().cleanSceneCondition(GiftCondition::STONES_ADDED);
}

}  // namespace

WINDOW(HeroMainWindow)

void showHeroAlone(const Ref<Hero>& hero) {
  openAnew("hero_main", {{"heros", Value::list({hero})}, {"current", 1}});
}

// -- Opening and closing

void HeroMainWindow::willOpen(const Value& params) {
  takeHeroes(params);
  addPages();
  setupButtonClick();
  refresh(HeroPart::Figure | HeroPart::Tabs);
  showTab(Tab::Main);
  showChosen(*button("btn_hero_detail"), true);
  forgetOfferCounts();
  noteEvoProgress(*hero());
  listenForChanges();
  cascadeOpacityBelow();
}

void HeroMainWindow::didOpen(const Value&) { playGuide(); }

void HeroMainWindow::willClose(const Value&) {
  closeWindows({"book_skill_tip", "skill_tips"});
  leaveHero();
  forgetOfferCounts();
}

// The list is copied, so that a roster below can sort its own.
void HeroMainWindow::takeHeroes(const Value& params) {
  for (const Value& entry : params["heros"]) heros_.push_back(entry.as<Hero>());
  current_ = static_cast<size_t>(params["current"].toInt() - 1);
  if (current_ >= heros_.size() || !hero()) throw Error("hero_main: no hero to show");
}

void HeroMainWindow::addPages() {
  auto place = [this](Node& container, Ref<HeroPage> page, int z = 0) {
    container.addChild(page, z);
    return pages_.emplace_back(std::move(page));
  };
  place(*node("portrait"), makePortraitPage(*this))->open();
  for (const auto& tab : tabPlaces)
    tabPages_[tab.kind] = place(*node(tab.container), tab.make(*this));
  for (const auto& panel : panelPlaces) {
    if (panel.make) panelPages_[panel.kind] = place(*node(panel.container), panel.make(*this));
  }
  equipment_ = place(*node("normal_equipment"), makeEquipmentPage(*this));
  elements_ = place(*node("element_equipment"), makeElementPage(*this));
  card_ = place(*node("card_view"), makeCardPage(*this));
  figure_ = PosingFigure::addTo(*node("hero_container"));
  equipment_->open();
}

void HeroMainWindow::setupButtonClick() {
  for (const auto& place : panelPlaces) {
    onTap(place.button,
          [this, panel = place.kind] {
            if (panel == panel_) return;
            playButtonSound();
            showPanel(panel);
            if (panel == Panel::Skins) sendGudieBtnClick("btn_skin");
          },
          {.scale = PressScale(), .sound = "none"});
  }
  for (const auto& place : tabPlaces) {
    onTap(place.button,
          [this, tab = place.kind] {
            const int opensAt = tables::stoneEvolution->level(1);
            if (tab == Tab::Breach && selfPlayer().lev < opensAt) {
              return toast(tr("STONE_EVOLUTION_LEVEL_TIP", opensAt));
            }
            showTab(tab);
            StoryData& story = StoryData::get();
            if (tab != Tab::Skills || story.getGuideID() != GuideStoryType::GUIDE_SKILL_TWO) return;
            closeWindow("guide");
            story.setGuideID(GuideStoryType::GUIDE_SKILL_THREE);
            story.persist();
            playGuide();
          },
          {.scale = PressScale()});
  }

  onTap("last_hero", [this] { lastHero(); }, {.sound = "none"});
  onTap("next_hero",
        [this] {
          nextHero();
          if (guideStep() != GuideStoryType::GUIDE_SKILL_SIX) return;
          StoryData::get().setGuideID(GuideStoryType::GUIDE_SKILL_SEVEN);
          playGuide();
        },
        {.sound = "none"});
  for (const char* arrow : {"last_hero", "next_hero"}) {
    node(arrow)->setVisible(heros_.size() > 1);
    node(arrow)->run(forever(sequence(fadeOut(1), fadeIn(1))));
  }
  const auto hideCard = [this] {
    if (isCardShow_) clickCardButton();
  };
  onTap("card_block", hideCard, {.scale = PressScale(), .sound = "none"});
  interceptBack(*node("card_block"), hideCard);
}

void HeroMainWindow::listenForChanges() {
  const std::pair<int, unsigned> changes[] = {
      {event::ECONOMY, HeroPart::Actions},
      {event::UPDATE_HERO_BOOK, HeroPart::Books | HeroPart::Power | HeroPart::Attributes},
      {event::UPDATE_STONE_EQUIP_CAMPAIGN, HeroPart::Stars | HeroPart::Actions},
      {event::HERO_ELEMENT_EQUIP_CHANGED,
       HeroPart::Elements | HeroPart::Name | HeroPart::Power | HeroPart::Attributes},
      {event::FRESH_EQUIPED_INSCRIPTION,
       HeroPart::Inscriptions | HeroPart::Name | HeroPart::Power | HeroPart::Attributes},
      {event::REFRESH_FAVOR_INFO, HeroPart::Favor}};
  for (const auto& [name, parts] : changes) {
    listen(name, *this, [this, parts = parts](const Event&) { refresh(parts); });
  }
  listen(event::FRESH_EQUIPED_INSCRIPTION, *this, [this](const Event&) { updateCollectWindow(); });
}

// -- The hero

// A refresh turns the card over and restarts the figure and the portrait, so these are left out
// unless the look has changed.
void HeroMainWindow::showState() {
  constexpr unsigned looks = HeroPart::Portrait | HeroPart::Figure;
  takeOwnHero();
  const bool hasNewLook = hero()->getModelID() != shownModelID_;
  refresh(HeroPart::All & ~(HeroPart::Tabs | HeroPart::Card | (hasNewLook ? 0 : looks)));
}

// A hero who awakens is another object afterwards.
void HeroMainWindow::takeOwnHero() {
  if (const Ref<Hero> own = selfPlayer().getHero(hero()->getHeroID())) heros_[current_] = own;
}

void HeroMainWindow::refresh(unsigned parts) {
  takeOwnHero();
  if (parts & HeroPart::Figure) {
    figure_->show(hero(), trySkinModelID_);
    shownModelID_ = hero()->getModelID();
  }
  for (const Ref<HeroPage>& page : pages_) page->notify(parts);
  if (parts & HeroPart::Tabs) showTabs();
  if (parts == HeroPart::All) forgetOfferCounts();
}

void HeroMainWindow::leaveHero() {
  for (const Ref<HeroPage>& page : pages_) page->leaveHero();
  model<SkillTraining>().send();
}

void HeroMainWindow::turn(int step) {
  leaveHero();
  trySkinModelID_ = 0;
  const size_t from = current_, count = heros_.size();
  do {
    current_ = (current_ + (step > 0 ? 1 : count - 1)) % count;
  } while (current_ != from && !(hero() && hero()->isCollected()));
  if (!isElementEquipOpen(*hero())) showElements(false);
  update();
  noteEvoProgress(*hero());
  playSound("ui_switch_page");
}

void HeroMainWindow::updateCollectWindow() {
  if (!WindowManager::get().isWindowOpen("hero_list")) return;
  dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", hero()->getTableID()}});
}

void HeroMainWindow::trySkin(int modelID) {
  trySkinModelID_ = modelID;
  refresh(HeroPart::Portrait);
}

void HeroMainWindow::lookChanged() {
  trySkinModelID_ = 0;
  card_->leaveHero();
  refresh(HeroPart::Portrait | HeroPart::Figure | HeroPart::Card | HeroPart::Skins);
}

// -- Pages

void HeroMainWindow::showTabs() {
  constexpr float rowWidth = 552, gap = 4;
  const bool isSuper = hero()->hasSuperRules();
  const bool hasBreach = !isSuper && selfPlayer().lev >= tables::stoneEvolution->level(1);
  const int shown = hero()->isInscriptionOpen() ? 5 : hasBreach ? 4 : 3;
  // Long captions get more of the row.
  const auto shareOf = [](Button& tab) { return 4 + utf8len(tab.title().text()); };
  int shares = 0;
  for (int index = 0; const auto& place : tabPlaces) {
    Button& tab = *button(place.button);
    tab.setVisible(index++ < shown);
    if (tab.visible()) shares += shareOf(tab);
  }
  float x = gap;
  for (const auto& place : tabPlaces) {
    Button& tab = *button(place.button);
    const float width = rowWidth * static_cast<float>(shareOf(tab)) / static_cast<float>(shares);
    tab.setContentSize({width - gap, tab.contentSize().height});
    tab.setPosition(x + width / 2, tab.position().y);
    if (tab.visible()) x += width;
  }
  if (tab_ == Tab::Inscriptions || (tab_ == Tab::Breach && isSuper)) showTab(Tab::Main);

  const bool hasBooks = checkBookShow(*hero());
  node("btn_book")->setVisible(hasBooks);
  if (panel_ == Panel::Books && !hasBooks) showPanel(Panel::Detail);
}

void HeroMainWindow::showTab(Tab tab) {
  if (tab <= Tab::Skills) model<SkillTraining>().send();
  if (std::exchange(tab_, tab) != tab) tabPages_[tab]->notify(HeroPart::All);
  tabPages_[tab]->open();
  for (const auto& place : tabPlaces) {
    node(place.container)->setVisible(place.kind == tab);
    showChosen(*button(place.button), place.kind == tab);
  }
}

void HeroMainWindow::showPanel(Panel panel) {
  constexpr double seconds = 0.1;
  constexpr Point inPlace{626, 8}, outside{1290, 8};
  const Panel before = std::exchange(panel_, panel);
  if (panel != Panel::Detail) panelPages_[panel]->open();
  for (const auto& place : panelPlaces) {
    Node& container = *node(place.container);
    container.stopActions();
    if (place.kind == before) {
      container.run(sequence(moveTo(seconds, outside), hide()));
    } else if (place.kind == panel) {
      container.setPosition(outside);
      container.run(sequence(delay(seconds), show(), delay(seconds), moveTo(seconds, inPlace)));
    } else {
      container.setVisible(false);
    }
    showChosen(*button(place.button), place.kind == panel);
  }
  const bool wasTrying = panel != Panel::Skins && std::exchange(trySkinModelID_, 0) != 0;
  refresh(HeroPart::Like | (wasTrying ? HeroPart::Skins | HeroPart::Portrait : 0));
}

void HeroMainWindow::showElements(bool elements) {
  showsElements_ = elements;
  if (elements) elements_->open();
  setShown({{"normal_equipment", !elements}, {"element_equipment", elements}});
}

void HeroMainWindow::clickCardButton() {
  card_->open();
  model<SkillTraining>().send();
  Node &view = *node("card_view"), &block = *node("card_block");
  view.stopActions();
  isCardShow_ = !isCardShow_;
  if (!isCardShow_) {
    return view.run(sequence(scaleTo(0.2, 0), hide(), on(block, hide())));
  }
  view.setScale(0);
  view.setVisible(true);
  block.setVisible(true);
  view.run(sequence(delay(0.1), scaleTo(0.1, 1.2f), scaleTo(0.05, 0.95f), scaleTo(0.05, 1)));
}

// -- Shows on the figure

Ref<HeroAnimation> HeroMainWindow::getHeroModel() { return figure_->figure(); }

void HeroMainWindow::cheer(const std::map<int, double>& gains) { figure_->cheer(gains); }

std::map<int, double> HeroMainWindow::getFloatAttrs(std::map<int, double> gains) const {
  return withDerivedGains(std::move(gains), hero()->getHeroType());
}

void HeroMainWindow::playOnFigure(const char* effect) { playEffect(*figure_, effect); }

void HeroMainWindow::playEatExpEffect() {
  playSound("train_exp_up");
  playOnFigure(HeroMainEffect::LevelUp);
}

void HeroMainWindow::playLevelUpEffect() {
  playSound("train_lv_up");
  playOnFigure(HeroMainEffect::Evolve);
  Node& words = *node("level_up_words");
  words.stopActions();
  words.setPosition(middleOf(*figure_));
  words.run(sequence(show(), moveBy(1, {0, 100}), hide()));
}

void HeroMainWindow::playEnhance(const Item& item, int levels) {
  cheer(item.getEquipAttrFloat(hero()->getHeroType(), levels));
  refresh(HeroPart::Growth);
  updateCollectWindow();
}

}  // namespace vyn
