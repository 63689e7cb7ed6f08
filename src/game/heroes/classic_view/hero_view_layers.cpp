#include "game/heroes/classic_view/hero_view_layers.h"

#include "base/figures/hero_animation.h"
#include "base/node_limits.h"
#include "base/pictures/hero_signs.h"
#include "base/pictures/placing.h"
#include "base/text/colors.h"
#include "base/text/localizer.h"
#include "base/widgets/chosen_tab.h"
#include "engine/widgets/check_box.h"
#include "game/guide/guide_window.h"
#include "game/heroes/classic_view/classic_hero.h"
#include "game/state/hero/hero_slot_table.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/progress/story_data.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/HeroAttribute.h"
#include "names/HeroViewMode.h"
#include "names/event.h"

namespace vyn {
namespace {

// In the order of HeroView::Page and of HeroView::Sort.
const std::vector<std::string> heroViewTabs = {"Button_info", "Button_skill", "Button_awake",
                                               "Button_rune"};
const std::vector<std::string> heroViewSorts = {"CheckBox_level", "CheckBox_star", "CheckBox_class",
                                                "CheckBox_recent_used"};

template <int sort>
bool comesFirstBy(const Ref<Hero>& a, const Ref<Hero>& b) {
  auto worth = [](const Hero& hero) {
    const int64_t first = sort == HeroView::ByLevel   ? hero.getLevel()
                          : sort == HeroView::ByStars ? hero.getStar()
                          : sort == HeroView::ByClass ? -hero.getHeroClass()
                                                      : hero.getFormationTime();
    const int second = sort == HeroView::ByLevel ? hero.getStar() : hero.getLevel();
    return std::tuple(first, second, hero.getTableID());
  };
  if (worth(*a) != worth(*b)) return worth(*a) > worth(*b);
  auto lastResort = [](const Hero& hero) {
    return std::pair(hero.getAttribute(HeroAttribute::HP_LIMIT), -hero.getHeroID());
  };
  return lastResort(*a) > lastResort(*b);
}

void showMovingMark(Node& mark, bool shown, const Action& movement) {
  if (mark.visible() == shown) return;
  mark.setVisible(shown);
  if (shown) return mark.run(movement);
  mark.stopActions();
}

}  // namespace

// -- What both share

HeroViewLayer::HeroViewLayer(Ref<HeroView> view, int mode, std::string_view layout)
    : view_(std::move(view)), mode_(mode) {
  loadRes(layout);
  pages_ = {makeHeroInfoLayer(view_), makeHeroSkillLayer(view_), makeHeroAwakeLayer(view_),
            makeHeroRuneLayer(view_)};
  switcher_ = node("details_layer")
                  ->add(make<LayerMultiplex>(std::vector<Ref<Node>>(pages_.begin(), pages_.end())));
  for (int page = 1; page <= std::ssize(heroViewTabs); ++page) {
    onTap(nth(heroViewTabs, page), [this, page] { touchTab(page); }, {.sound = "none"});
  }
  onTap("Button_collect", [] { openWindow("hero_collect"); });
  refreshDisplayOption();
}

// Never more than the table has, whatever the server says.
size_t HeroViewLayer::slotLimit() {
  return static_cast<size_t>(
      std::clamp(selfPlayer().maxHeroNumLimit_, 0, tables::heroSlot->maxHeroSlotNum()));
}

bool HeroViewLayer::canBuySlots() {
  return selfPlayer().maxHeroNumLimit_ < tables::heroSlot->maxHeroSlotNum();
}

void HeroViewLayer::sortHeros() { view_->player->sortHeros(order()); }

void HeroViewLayer::refresh() {
  if (!isLoaded_) {
    return view_->player->loadHeros(heroRequestFor(*view_->player),
                                    ifOk([this] { onLoaded(); }, [] { errorAlert({}); }));
  }
  if (view_->viewMode == mode_) sortHeros();
  showAll();
}

void HeroViewLayer::onLoaded() {
  isLoaded_ = true;
  if (heroes().empty()) return;
  if (view_->viewMode == mode_) sortHeros();
  if (view_->heroID <= 0) view_->heroID = getNextHeroID();
  showAll();
}

void HeroViewLayer::showAll() {
  findSelection();
  if (view_->isOwn()) selfPlayer().deleteNewHero(view_->heroID);
  showCells();
  showSelection();
}

void HeroViewLayer::findSelection() {
  const auto found = std::ranges::find(heroes(), view_->selectedHero());
  if (found != heroes().end()) selected_ = static_cast<size_t>(found - heroes().begin());
}

void HeroViewLayer::showSelection() {
  for (const Ref<HeroViewPage>& page : pages_) page->refresh();
  refreshDisplayOption();
  showSelectedHero();
}

int64_t HeroViewLayer::getNextHeroID() const {
  if (heroes().empty()) return Hero::nobody;
  return heroes()[std::min(selected_, heroes().size() - 1)]->getHeroID();
}

void HeroViewLayer::showCells() {
  findSelection();
  list("hero_list_layer")->showCount(cellCount(), [this](LayoutHost& cell, size_t index) {
    fillCell(cell, index);
  });
}

void HeroViewLayer::fillCell(LayoutHost& cell, size_t index) {
  const bool hasHero = index < heroes().size();
  cell.setShown({{"hero", hasHero},
                 {"free", !hasHero && index < freePlaces()},
                 {"plus", !hasHero && index >= freePlaces()}});
  // Another window or a login may bring the heroes into another order.
  const Ref<Hero> hero = hasHero ? heroes()[index] : Ref<Hero>();
  auto tapped = [this, hero] {
    if (!takesTaps()) return;
    playButtonSound();
    if (hero) return touchHero(hero->getHeroID());
    openWindow("hero_slots_expand", Value::record());
  };
  if (hasHero || canBuySlots()) cell.onTap("background", tapped, {.sound = "none"});
  if (!hasHero) return;

  fillWithPicture(*cell.node("hero_icon_container"), hero->getAvatar());
  showOverlappingStars(*cell.node("star_container"), *hero);
  cell.setTexts({{"Label_level", hero->getLevel()}});
  if (cell.nodeByName("Label_name")) writeNarrowName(*cell.label("Label_name"), hero->getName());
  if (cell.nodeByName("sep")) cell.setShown({{"sep", index > 0}});
  showMarks(cell, *hero);
}

void HeroViewLayer::showMarks(LayoutHost& cell, const Hero& hero) const {
  const bool isOwn = view_->isOwn();
  cell.setShown(
      {{"rep", hero.isRep() == 1}, {"lock", isOwn && hero.isRep() != 1 && hero.isLock() == 1}});
  showMovingMark(*cell.node("new"), isOwn && selfPlayer().isNewHero(hero.getHeroID()),
                 newIconAnimation());
  showMovingMark(*cell.node("highlight_bg"), hero.getHeroID() == view_->heroID,
                 highlightAnimation());
}

void HeroViewLayer::touchHero(int64_t heroID) {
  if (heroID == view_->heroID) return;
  view_->heroID = heroID;
  view_->rune_slot.reset();
  showAll();
}

void HeroViewLayer::touchTab(int page) {
  if (page != HeroView::Runes && !takesTaps()) return;
  playTabButtonSound();
  view_->displayOption = page;
  refreshDisplayOption();
  afterTabTap();
}

void HeroViewLayer::refreshDisplayOption() {
  for (int page = 1; page <= std::ssize(heroViewTabs); ++page) {
    showChosen(*button(nth(heroViewTabs, page)), page == view_->displayOption);
  }
  switcher_->switchTo(view_->displayOption);
}

// -- One hero

HeroSingleViewLayer::HeroSingleViewLayer(const Ref<HeroView>& view)
    : HeroViewLayer(view, HeroViewMode::SINGLE_VIEW,
                    "windows/classic_view/hero_single_view_layer") {
  if (view->isOwn()) return;
  Node& collect = *node("Button_collect");
  Node& strip = *node("hero_list_layer");
  collect.setVisible(false);
  strip.setContentSize(
      {strip.contentSize().width + collect.contentSize().width, strip.contentSize().height});
}

Player::HeroOrder HeroSingleViewLayer::order() const { return heroSortFunc; }

size_t HeroSingleViewLayer::cellCount() const {
  if (!view_->isOwn()) return heroes().size();
  return std::max(slotLimit(), heroes().size()) + (canBuySlots() ? 1 : 0);
}

void HeroSingleViewLayer::showSelectedHero() {
  const Ref<Hero> hero = getSelectedHero();
  if (!hero) return;
  refreshHeroModel(*hero);
  refreshHeroNameLayer(*hero);
  setShown({{"rep_hero_layer", hero->isRep() == 1}});
}

void HeroSingleViewLayer::refreshHeroModel(const Hero& hero) {
  Node& stand = *node("model_bottom");
  stand.removeAllChildren();
  auto& figure = stand.add(make<HeroAnimation>(hero.getTableID(), hero.getModelID(), 0.8f));
  figure.setPosition(middleOf(stand));
  auto cheer = [&figure] { figure.win(false, [&figure] { figure.idle(); }); };
  cheer();
  figure.every(6, cheer);
}

void HeroSingleViewLayer::refreshHeroNameLayer(const Hero& hero) {
  constexpr float gap = 10;
  Node& line = *node("hero_name_container");
  const float height = line.contentSize().height;
  float x = 0;
  auto append = [&](const Ref<Node>& part, float gapAfter) {
    part->setAnchor(0, 0.5f);
    part->setPosition(x, height / 2);
    line.addChild(part);
    x += part->contentSize().width + gapAfter;
  };
  line.removeAllChildren();
  append(make<Sprite>(heroClassMiddleIconName(hero.getHeroClass())), gap);
  const Ref<Label> name = make<Label>(levelText(hero.getLevel()) + " " + hero.getName(), 30);
  name->setName("hero_name");
  name->setTextColor(heroNameColor(hero.getHeroRarity()));
  name->setShadow(color::BLACK);
  append(name, gap);
  for (int star = 0; star < decorationCount(hero.getStar()); ++star) {
    append(make<Sprite>(heroStarBigIconName(hero.getHeroRarity())), 0);
  }
  line.setContentSize({x, height});
}

bool HeroSingleViewLayer::isDuringHeroGuide() {
  const StoryData& story = StoryData::get();
  return story.getGuideID() < GuideStoryType::GUIDE_ID_QIANGHUA ||
         (story.getStageID() == StoryData::SECOND_STAGE &&
          story.getGuideID() < GuideStoryType::GUIDE_ID_SECOND_XIANGQIAN);
}

void HeroSingleViewLayer::playGuide() { showGuideWnd(*node("Button_rune"), {.isRound = false}); }

void HeroSingleViewLayer::afterTabTap() {
  closeWindow("guide");
  StoryData& story = StoryData::get();
  for (const auto& [untilGuide, step] : {std::pair(GuideStoryType::GUIDE_ID_QIANGHUA, 2),
                                         {GuideStoryType::GUIDE_ID_SECOND_XIANGQIAN, 6}}) {
    if (story.getGuideID() >= untilGuide || story.heroGuideStep >= step) continue;
    story.heroGuideStep = step;
    return dispatchEvent(event::GUIDE_HERO_STEP, {{"params", {{"step", step}}}});
  }
}

// -- The grid

HeroListViewLayer::HeroListViewLayer(const Ref<HeroView>& view)
    : HeroViewLayer(view, HeroViewMode::LIST_VIEW, "windows/classic_view/hero_list_view_layer") {
  constexpr float pitch = 125;
  CellList& grid = *list("hero_list_layer");
  columns_ = std::max<size_t>(static_cast<size_t>(grid.contentSize().width / pitch), 1);
  grid.setColumns(static_cast<int>(columns_));
  if (nth(heroViewSorts, view->sortType).empty()) view->sortType = HeroView::ByLevel;
  for (int sort = 1; sort <= std::ssize(heroViewSorts); ++sort) {
    CheckBox& box = *node<CheckBox>(nth(heroViewSorts, sort));
    box.onChange([this, &box, sort](bool on) {
      if (!on) return box.setOn(true);
      view_->sortType = sort;
      refreshSortType();
    });
  }
  refreshSortType();
}

void HeroListViewLayer::refreshSortType() {
  for (int sort = 1; sort <= std::ssize(heroViewSorts); ++sort) {
    node<CheckBox>(nth(heroViewSorts, sort))->setOn(sort == view_->sortType);
  }
  if (!isLoaded() || heroes().empty()) return;
  sortHeros();
  showCells();
}

Player::HeroOrder HeroListViewLayer::order() const {
  static const std::vector<Player::HeroOrder> orders = {
      comesFirstBy<HeroView::ByLevel>, comesFirstBy<HeroView::ByStars>,
      comesFirstBy<HeroView::ByClass>, comesFirstBy<HeroView::ByLastUse>};
  return nth(orders, view_->sortType);
}

// Every row is full. While more slots can be bought, at least one cell offers them.
size_t HeroListViewLayer::cellCount() const {
  const size_t cells = freePlaces() + (view_->isOwn() && canBuySlots() ? 1 : 0);
  return (cells + columns_ - 1) / columns_ * columns_;
}

}  // namespace vyn
