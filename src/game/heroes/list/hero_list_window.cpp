#include "game/heroes/list/hero_list_window.h"

#include "base/names/constants.h"
#include "base/names/window_names.h"
#include "base/tables/hero_ids.h"
#include "base/windows/add_layout.h"
#include "base/windows/scenes.h"
#include "engine/scene/director.h"
#include "game/battle/modes/battle_params.h"
#include "game/heroes/list/card_taps.h"
#include "game/heroes/list/hero_list_cell.h"
#include "game/heroes/list/preset_list.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/player/bottom_marks.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {

WINDOW(HeroListWindow)

static const Registered<HomeButton> rosterButton{
    {.id = "heroes",
     .bar = HomeBar::Bottom,
     .order = 10,
     .text = "HERO_LIST_TITLE",
     .picture = "images/icon/function/heroes.png",
     .feature = "hero_list",
     .hasNews = [] { return model<BottomMarks>().hasHeroNews(); }}};

static const Registered<ReopenAfterBattle> rosterRestore{
    {.names = {"hero_list"},
     .fits = [](const SuspendedWindow& window) { return window.status.has("was_classic_view"); }}};

HeroListWindow::HeroListWindow() = default;
HeroListWindow::~HeroListWindow() = default;

void HeroListWindow::willOpen(const Value&) {
  model<HeroRecommend>().clearRecommend();
  addSidebar();
  addSwitches();
  onTap("btn_new_preset", beginPreset);
  onTap("btn_classic", [this] {
    setReturnWindow(name(), {{"was_classic_view", true}});
    director().pushScene(makeScene("HeroScene"));
  });
  listenForChanges();
}

void HeroListWindow::showState() {
  if (curState_ == Preset) {
    updatePreset();
  } else {
    updateHeroList();
  }
  markGearSwitch();
}

// A red point on the gear switch says that some hero can wear more. Once the cards show their gear,
// they show which hero it is.
void HeroListWindow::markGearSwitch() {
  constexpr Point besideKnob{-128, -6};
  showRedPoint(*gearSwitch_,
               displayType_ == HeroListDisplayType::HERO &&
                   std::ranges::any_of(selfPlayer().getHeros(), canEquipSomething),
               besideKnob);
}

void HeroListWindow::didOpen(const Value& params) {
  playGuide();
  if (params["raisesHeroes"]) openWhoCanGrow();
}

// Opens the first of the best heroes who can wear something more, for a player who was sent here to
// get stronger.
void HeroListWindow::openWhoCanGrow() {
  std::vector<Ref<Hero>> best = selfPlayer().getHeros();
  std::ranges::sort(best, heroNormalSort);
  if (best.size() > MAX_TEAM_MEMBER_NUM) best.resize(MAX_TEAM_MEMBER_NUM);
  const auto found = std::ranges::find_if(best, canEquipSomething);
  if (found != best.end()) openHeroAmong(*found, data_);
}

void HeroListWindow::addSidebar() {
  WndLeftSidebar& bar = addLeftSidebar(*this);
  bar.createSidebarList({tr("HERO_LIST_BTN_ALL"), tr("HERO_LIST_BTN_SEARCH"),
                         tr("HERO_LIST_BTN_FILTER"), tr("HERO_LIST_BTN_PRESET"),
                         tr("HERO_LIST_BTN_RECOMMEND")});
  bar.setBtnVisible(Recommend, isFuncOpen(FunctionID::ID_RECOMMEND));
  bar.tabs().highlight(All);
  bar.registerButton([this](size_t tab) { updateRight(tab); });
}

void HeroListWindow::addSwitches() {
  auto addSwitch = [this](const char* title, auto turned) -> Ref<SidebarTabButton> {
    SidebarTabButton& added = addLeftSidebar(*this).addTabBtn(tr(title));
    added.setOnCall([turned, &added] { turned(true, added); });
    added.setOffCall([turned, &added] { turned(false, added); });
    return &added;
  };
  gearSwitch_ = addSwitch("TXT_EQUIP_STATE", [this](bool on, SidebarTabButton&) {
    displayType_ = on ? HeroListDisplayType::EQUIP : HeroListDisplayType::HERO;
    dispatchEvent(event::HERO_CELL_STATE_CHANGE, {{"state", displayType_}});
    markGearSwitch();
  });
  addSwitch("TXT_COLLOCATION_STATE", [this](bool on, SidebarTabButton&) {
    query_.collocation = on;
    updateHeroList();
  });
  addSwitch("TXT_ORDER_TYPE_1", [this](bool on, SidebarTabButton& order) {
    order.setTitle(tr(on ? "TXT_ORDER_TYPE_2" : "TXT_ORDER_TYPE_1"));
    query_.isInverted = on;
    updateHeroList();
  });
}

void HeroListWindow::listenForChanges() {
  // The team selection has the same search and filter, for a list of its own.
  auto isMeant = [] { return !WindowManager::get().isWindowOpen(WindowName::SelectTeamWnd); };
  listen(event::HERO_SEARCH, *this, [this, isMeant](const Event& search) {
    const Value& text = search["heroName"];
    if (isMeant() && !text.isNothing() && text.text() != tr("HERO_SEARCH_TIPS")) {
      narrowTo(text.text(), {});
    }
  });
  listen(event::HERO_FILTER, *this, [this, isMeant](const Event& filter) {
    if (isMeant()) narrowTo({}, filter["filterParams"]);
  });
  listen(event::HERO_LIST_REFRESH, *this, [this](const Event&) { updateHeroList(); });
  listen(event::HERO_CELL_REFRESH, *this, [this](const Event& change) {
    if (query_.collocation && !change["liked"].isNothing()) updateHeroList();
  });
  listen(event::UPDATE_HERO_COLLECT_STONE, *this,
         [this](const Event& change) { updateCellStone(change["itemComposeID"].toInt()); });
  listen(event::HERO_PRESET_REFRESH, *this, [this](const Event&) { updatePreset(); });
}

void HeroListWindow::updateRight(size_t tab) {
  if (std::exchange(curState_, tab) == All && tab == All) return;
  switch (tab) {
    case All:
      query_.heroName.reset();
      query_.filterParams = {};
      return updateHeroList();
    case Search:
      return openWindow("hero_search_wnd");
    case Filter:
      return openWindow("hero_filter_wnd");
    case Preset:
      showPanel(true);
      return updatePreset();
    case Recommend:
      return openRecommendations(*this);
  }
}

// -- The cards

void HeroListWindow::updateHeroList() {
  showPanel(false);
  data_ = getHeroesData(query_);
  reloadList();
}

void HeroListWindow::narrowTo(std::optional<std::string> heroName, Value filterParams) {
  query_.heroName = std::move(heroName);
  query_.filterParams = std::move(filterParams);
  list("heroes")->scrollTo(0);
  updateHeroList();
}

void HeroListWindow::updateCellStone(int item) {
  const auto found = std::ranges::find(data_, heroOfPieces(item), [](const Ref<Hero>& hero) {
    return getOriginHeroId(hero->getTableID());
  });
  if (found == data_.end()) return;
  // Cards follow only the player's own heroes, and this one may now belong in front.
  if (!(*found)->isCollected()) return updateHeroList();
  dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", (*found)->getTableID()}});
}

void HeroListWindow::reloadList() {
  node("no_heroes")->setVisible(data_.empty());
  list("heroes")->replaceRows(
      {.count = [this] { return data_.size(); },
       .length = [](size_t) { return HeroListCell::size.height + 6; },
       .fill = [this](size_t index, const Ref<Node>&) { return makeCard(index); }});
}

Ref<Node> HeroListWindow::makeCard(size_t index) const {
  constexpr size_t columns = 5;
  const Ref<HeroListCell> card = make<HeroListCell>(data_[index], displayType_);
  card->setName(format("hero_%d", getOriginHeroId(data_[index]->getTableID())));
  card->setAnchor(0.5f, 0.5f);
  setItemAnimation(*card, static_cast<int>(index % columns) + 1);
  return card;
}

// -- The saved teams

void HeroListWindow::showPanel(bool presets) {
  setShown({{"presets_panel", presets}, {"heroes_panel", !presets}});
  for (const Ref<SidebarTabButton>& added : addLeftSidebar(*this).getTabBtns()) {
    added->setVisible(!presets);
  }
}

static void showPresetMembers(LayoutHost& cell, const SavedTeams::Team& team) {
  int64_t power = 0;
  for (int place = 1; const Ref<Hero>& hero : team.team) {
    power += hero->getZhandouli();
    const Ref<Node> seat = cell.nodeByName(format("avatar_%d", place++));
    if (!seat) continue;
    BaseNode& member = addLayout(*seat, "windows/hero_collect/hero_preset_member");
    setAvatarBorderNewUI(*hero, *member.node("avatar"));
    member.setTexts({{"lv_txt", hero->getLevel()}});
    writeNarrowName(*member.label("name_text"), hero->getName());
  }
  if (team.pet) {
    setPetAvatarNewUI(*cell.node("pet"), team.pet);
    power += team.pet->getZhandouli();
  }
  cell.setTexts({{"txt_team_name", team.teamName}, {"zhandouli", power}});
}

void HeroListWindow::updatePreset() {
  setTexts({{"btn_new_preset", presetCountText()}});
  list("presets")->show(
      model<SavedTeams>().getSaveTeams(), [this](LayoutHost& cell, const SavedTeams::Team& team) {
        showPresetMembers(cell, team);
        cell.onTap("btn_delete", [this, team] { offerToDeletePreset(*this, team); });
        cell.onTap("btn_change", [team] { adjustPreset(team); });
      });
}

// -- The guide

Ref<Node> HeroListWindow::cardForGuide(int tableID) {
  auto found = std::ranges::find(data_, tableID, &Hero::getTableID);
  if (found == data_.end()) found = std::ranges::find(data_, true, &Hero::isCollected);
  if (found == data_.end()) return {};
  CellList& cards = *list("heroes");
  const auto index = static_cast<size_t>(found - data_.begin());
  cards.setDragThreshold(unlimited);
  cards.scrollToEntry(index);
  return cards.shown(index);
}

}  // namespace vyn
