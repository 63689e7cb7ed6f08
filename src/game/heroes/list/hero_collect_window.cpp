#include "game/heroes/list/hero_collect_window.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/windows/add_layout.h"
#include "game/heroes/list/card_taps.h"
#include "game/heroes/list/collect_cell.h"
#include "game/heroes/list/collect_tabs.h"
#include "game/heroes/list/hero_card_status.h"
#include "game/heroes/list/roster.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr float cellPitch = 185, splitWidth = 90;

// The player's heroes, and then all others as they first come.
std::vector<Ref<Hero>> wholeCollection() {
  std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
  for (const auto& [id, row] : tables::hero->getPartnerDistanceType()) {
    if (tables::hero->beforeAwaken(id) > 0 || isSuperHero(id)) continue;
    if (isInTable(tables::hero->getPetsIgnoreShow(), id)) continue;
    if (!selfPlayer().getHeroIgnoreAwaken(id)) heroes.push_back(Hero::uncollected(id));
  }
  return heroes;
}

bool comesFirstAmongOwn(const Ref<Hero>& a, const Ref<Hero>& b) {
  auto urgency = [](const Hero& hero) {
    const int star = hero.getStar();
    return std::pair(hero.canSummon(),
                     star < MAX_STAR_LEVEL && hero.getSuiPian() >= StarLevelSuipian[star + 1]);
  };
  return urgency(*a) != urgency(*b) ? urgency(*a) > urgency(*b) : heroNormalSort(a, b);
}

std::pair<float, int64_t> nearnessOf(const Ref<Hero>& hero) {
  const PieceStatus pieces = PieceStatus::of(*hero);
  return {pieces.percent(), pieces.held};
}

}  // namespace

WINDOW(HeroCollectWindow)

HeroCollectWindow::HeroCollectWindow() = default;
HeroCollectWindow::~HeroCollectWindow() = default;

void HeroCollectWindow::willOpen(const Value&) {
  model<HeroRecommend>().clearRecommend();
  onCollectTabs(*this, [this](int tab) { selectTab(tab); });
  onTap("button_recommend", [this] { openRecommendations(*this); });
  onTap("button_preset", [this] {
    auto handBack = [this](const Value& tab) {
      if (tab.toInt() == CollectTab::Recommend) return openRecommendations(*this);
      selectTab(tab.toInt());
    };
    openWindow("hero_preset", {{"callback", handBack}});
  });
  listenForChanges();
  highlightCollectTab(*this, tab_);
}

void HeroCollectWindow::showState() { rebuild(); }

void HeroCollectWindow::didOpen(const Value&) { playGuide(); }

void HeroCollectWindow::listenForChanges() {
  listen(event::UPDATE_FILTER_HEROS, *this, [this](const Event&) { rebuild(); });
  listen(event::UPDATE_SEARCH_HEROS, *this, [this](const Event& search) {
    searchText_ = search.params().text();
    rebuild();
    if (tab_ == CollectTab::Search && !isAnybodyFound_) toast(tr("SEARCH_NO_RESULT"));
  });
  listen(event::UPDATE_HERO_COLLECT_STONE, *this,
         [this](const Event& change) { updateStone(change["itemComposeID"].toInt()); });
}

void HeroCollectWindow::selectTab(int tab) {
  list("hero_list_layer")->scrollTo(0);  // while it has the rows of the tab before
  tab_ = tab;
  highlightCollectTab(*this, tab);
  reloadStrip();
}

void HeroCollectWindow::rebuild() {
  auto& [all, filtered, found] = tabs_;
  all = {};
  for (const Ref<Hero>& hero : wholeCollection()) {
    if (hero->isCollected() || hero->canSummon()) {
      all.first.push_back(hero);
    } else if (hero->getSuiPian() > 0 || hero->isShow()) {
      all.second.push_back(hero);
    }
  }
  std::ranges::sort(all.first, comesFirstAmongOwn);
  std::ranges::stable_sort(all.second, std::greater(), nearnessOf);

  filtered = {getFilteredHeros(all.first), getFilteredHeros(all.second)};
  found = all;
  if (tab_ == CollectTab::Search) {
    auto differs = [this](const Ref<Hero>& hero) { return !searchHeroByName(searchText_, *hero); };
    std::erase_if(found.first, differs);
    std::erase_if(found.second, differs);
    isAnybodyFound_ = !found.first.empty() || !found.second.empty();
    if (!isAnybodyFound_) found = all;
  }
  reloadStrip();
}

// -- The strip

Ref<Hero> HeroCollectWindow::heroAt(size_t index) const {
  const auto& [first, second] = shown();
  return index < first.size() ? first[index] : second.at(index - first.size());
}

void HeroCollectWindow::reloadStrip() {
  setShown({{"no_heroes", shown().first.empty() && shown().second.empty()}});
  list("hero_list_layer")
      ->replaceRows({.count = [this] { return shown().first.size() + shown().second.size(); },
                     .length =
                         [this](size_t index) {
                           return cellPitch + (index == shown().first.size() ? splitWidth : 0);
                         },
                     .fill = [this](size_t index, const Ref<Node>&) { return makeItem(index); }});
}

Ref<Node> HeroCollectWindow::makeItem(size_t index) {
  const Ref<Hero> hero = heroAt(index);
  const float indent = index == shown().first.size() ? splitWidth : 0;
  const Ref<Node> item = make<Node>();
  CollectCell& cell = item->add(make<CollectCell>(hero));
  const float height = cell.contentSize().height;
  item->setContentSize({indent + cellPitch, height});
  cell.setName("cell");
  cell.setAnchor(0.5f, 0.5f);
  cell.setPosition(indent + cellPitch / 2, height / 2);
  onTap(cell, [this, hero] { tapped(hero); },
        {.swallow = false, .scale = PressScale::times(0.97f), .limit = {5, 5}});
  if (indent > 0) addLayout(*item, "windows/hero_list/split_line");
  return item;
}

std::vector<Ref<CollectCell>> HeroCollectWindow::builtCells(int tableID) const {
  std::vector<Ref<CollectCell>> cells;
  for (size_t index = 0; index < shown().first.size() + shown().second.size(); ++index) {
    const Ref<Node> item = list("hero_list_layer")->shown(index);
    if (item && (tableID == 0 || heroAt(index)->getTableID() == tableID)) {
      cells.push_back(item->childByName("cell").as<CollectCell>());
    }
  }
  return cells;
}

void HeroCollectWindow::tapped(const Ref<Hero>& hero) {
  closeWindow("guide");
  if (hero->isCollected()) return openHeroAmong(hero, shown().first);
  showHowToGetHero(hero, [self = Weak<HeroCollectWindow>(this)] {
    if (const Ref<HeroCollectWindow> window = self.lock()) window->rebuild();
  });
}

void HeroCollectWindow::updateStone(int item) {
  const int first = heroOfPieces(item);
  for (const Ref<CollectCell>& cell : builtCells()) {
    const Ref<Hero>& hero = cell->hero();
    if (getOriginHeroId(hero->getTableID()) != first) continue;
    if (hero->isCollected() || isInTable(shown().second, hero)) cell->updatePieces();
  }
}

void HeroCollectWindow::onUpdateSmallCard(int tableID) {
  if (!selfPlayer().getHeroByTableID(tableID)) return;
  for (const Ref<CollectCell>& cell : builtCells(tableID)) cell->showStillCard();
}

void HeroCollectWindow::scrollToHero(int64_t heroID) {
  const Heroes& heroes = shown().first;
  const auto found = std::ranges::find(heroes, heroID, &Hero::getHeroID);
  if (found == heroes.end()) return;
  const auto place = static_cast<float>(found - heroes.begin() + 1);
  const auto count = static_cast<float>(heroes.size());
  CellList& strip = *list("hero_list_layer");
  if (count >= 6 && place >= count - 3) {
    strip.scrollTo((count - 6) * cellPitch + 60);
  } else if (count >= 6 && place > 3) {
    strip.scrollTo((place - 4) * cellPitch + 126);
  } else if (place < 3) {
    strip.scrollTo(0);
  }
}

Ref<Node> HeroCollectWindow::cardForGuide(int tableID) {
  list("hero_list_layer")->setDragThreshold(unlimited);
  std::vector<Ref<CollectCell>> cells = builtCells(tableID);
  if (cells.empty()) cells = builtCells();
  return cells.empty() ? Ref<CollectCell>() : cells.front();
}

}  // namespace vyn
