// Opening, the menus, and the area of the list.
#include "game/battle/team/base_select_team.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/widgets/chosen_tab.h"
#include "game/battle/rules/battle_table.h"
#include "game/state/progress/campaign_tables.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/DistanceType.h"
#include "names/FunctionID.h"
#include "names/LeftMenuType.h"
#include "names/RentMenuType.h"
#include "names/SelectSpType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

struct MenuButton {
  const char* name;
  int value;
};
constexpr MenuButton kindButtons[] = {{"button_zhandui", LeftMenuType::SELF_HERO},
                                      {"button_yongbing", LeftMenuType::RENT_HERO},
                                      {"button_pet", LeftMenuType::SELF_PET}};
constexpr MenuButton classButtons[] = {
    {"button_all", DistanceType::ALL},           {"button_qianpai", DistanceType::QIANPAI},
    {"button_zhongpai", DistanceType::ZHONGPAI}, {"button_houpai", DistanceType::HOUPAI},
    {"button_filter", DistanceType::FILTER},     {"button_search", DistanceType::SEARCH}};

constexpr const char* tabSound = "ui_switch_page";

void setHeight(Node& node, float y) { node.setPosition(node.position().x, y); }

}  // namespace

BaseSelectTeamWindow::BaseSelectTeamWindow(Look look)
    : team_([this](size_t slot) { return slotPlace(slot); }),
      petTeam_([this](size_t slot) { return placeOf(*node(format("avatar_pet%d", slot + 1))); }),
      look_(look),
      leftMenuType_(LeftMenuType::SELF_HERO),
      rentMenuType_(RentMenuType::RENT_HERO),
      ownClass_(DistanceType::ALL),
      rentedClass_(DistanceType::ALL) {}

// -- Opening

void BaseSelectTeamWindow::readParams(const Value& params) {
  type = params["type"].toInt(SelectTeamType::CAMPAIGN);
  campaignType = params["campaignType"].toInt(CampaignType::NORMAL);
  campaignID = params["campaignID"].toInt();
  battleID = params["battleID"].toInt(tables::campaign->fightID(campaignID));
  selectSpType = params["selectSpType"].toInt();
  star_ = params["star"].toInt();
  preHeros_ = params.has("preHeros") ? unitsOf<Hero>(params["preHeros"])
                                     : selfPlayer().getHerosByIDs(params["selected"].integers());
  std::erase(preHeros_, Ref<Hero>());
  prePet_ = unitsOf<Pet>(params["prePet"]);
  showEnemy = static_cast<bool>(params["showEnemy"]);
  enemyHeroes_ = unitsOf<Hero>(params["enemyHeroes"]);
  enemyPets_ = params["enemyPets"].as<Pet>();
  hide_counts = params["hide_counts"].toInt();
  isMercenary = static_cast<bool>(params["isMercenary"]);
  allTeamHeros = unitsOf<Hero>(params["allTeamHeros"]);
  regionAwards = params["awards"];
  assistID = params["assistID"].toInt();
  assistHeroID = params["assistHeroID"].toInt();
  noPreset = static_cast<bool>(params["noPreset"]);
  banPet = static_cast<bool>(params["banPet"]);
  bannedHeros = params["bannedHeros"].integers();
}

void BaseSelectTeamWindow::willOpen(const Value& params) {
  readParams(params);
  if (preHeros_.empty() && params["selected"].empty() && checkCanLoadPreFormation()) {
    loadPreFormation();
  }
  ownHeros_ = initHeros(getHeros());
  rentedHeros_ = initHeros(allTeamHeros);
  ownPets_ = initPets(getPets());
  if (checkCanPresetTeam()) {
    presetTeams_ = model<SavedTeams>().getSaveTeams();
    updatePresetTeams(presetTeams_);
  }

  listHeight_ = node("list_layer")->contentSize().height;
  specialLayout();
  initRightMenu();
  initLeftMenu();
  initTopRentMenu();
  refreshSelectedHeroClass();
}

void BaseSelectTeamWindow::didOpen(const Value&) {
  spTypeDeal();
  initPreHeros(false);
  initPrePets(false);
  getBattleBtn();
  playGuide();
  updateScore();
  afterOpen();
}

void BaseSelectTeamWindow::reloadHeros() {
  ownHeros_ = initHeros(getHeros());
  rentedHeros_ = initHeros(allTeamHeros);
  showList();
}

void BaseSelectTeamWindow::specialLayout() {
  node("battle_team_bg")->setVisible(showEnemy);
  if (!showEnemy) return;
  listHeight_ = 300;
  initEnemys();
}

void BaseSelectTeamWindow::initEnemys() {
  std::ranges::stable_sort(enemyHeroes_, {}, [](const auto& hero) { return hero->getDistance(); });
  const int count = static_cast<int>(enemyHeroes_.size());
  for (int place = 1; place <= std::min(count, MAX_TEAM_MEMBER_NUM); ++place) {
    Node& slot = *node(format("enemy_hero_%d", place));
    const Hero& hero = *enemyHeroes_[static_cast<size_t>(place - 1)];
    if (count - place + 1 < hide_counts) {
      displaySpriteOnContainer(make<Sprite>("images/battle/hide_avatar.png"), slot);
    } else {
      if (isNewer()) {
        setAvatarBorderNewUI(hero, slot);
      } else {
        setAvatarBorder(hero, slot);
      }
    }
  }
  if (!enemyPets_) return;
  if (hide_counts >= 1) {
    node("pet_hide")->setVisible(true);
  } else if (isNewer()) {
    setPetAvatarNewUI(*node("enemy_pet"), enemyPets_, {.hideName = true});
  } else {
    setPetAvatar(*node("enemy_pet"), enemyPets_);
  }
}

void BaseSelectTeamWindow::spTypeDeal() {
  const int open = selectSpType == SelectSpType::SINGLE   ? 1
                   : selectSpType == SelectSpType::TRIPLE ? 3
                                                          : MAX_TEAM_MEMBER_NUM;
  for (int slot = open + 1; slot <= MAX_TEAM_MEMBER_NUM; ++slot) {
    node(format("select_lock_self%d", slot))->setVisible(true);
    node(format("select_lock_enemy%d", slot))->setVisible(true);
  }
}

void BaseSelectTeamWindow::afterOpen() {
  if (isAssistBattle) {
    const Ref<Node> slot = assistHeroNode_.lock();
    const Point place = slot ? slot->toWorld(middleOf(*slot)) : Point{};
    const auto reveal = [this] {
      if (Ref<Node> slot = assistHeroNode_.lock()) moveFadeInAction(*slot, slot->position());
    };
    openWindow("assist_hero_show", {{"table_id", assistHeroID},
                                    {"pos", {{"x", place.x}, {"y", place.y}}},
                                    {"callback", reveal}});
  }
  // A loading window that closes over this one has given up.
  listen(event::WINDOW_DID_CLOSE, *this, [this](const Event& event) {
    if (event["windowName"].view().starts_with("battle_loading")) battleBegan = false;
  });
  listen(event::UPDATE_FILTER_HEROS, *this, [this](const Event&) {
    if (leftMenuType_ == LeftMenuType::SELF_HERO) showHeroClass(DistanceType::FILTER);
  });
  if (!isNewer()) return;
  listen(event::HERO_SEARCH, *this, [this](const Event& event) {
    if (leftMenuType_ != LeftMenuType::SELF_HERO) return;
    searchTxt_ = event["heroName"].text();
    showHeroClass(DistanceType::SEARCH);
  });
}

// -- Menus

bool BaseSelectTeamWindow::isPet() const {
  return !banPet && selfPlayer().isFuncOpen(FunctionID::ID_PET);
}

BaseSelectTeamWindow::Shown BaseSelectTeamWindow::shown() const {
  if (isHeroPreset_) return Shown::Presets;
  if (leftMenuType_ == LeftMenuType::SELF_HERO) return Shown::OwnHeroes;
  if (leftMenuType_ == LeftMenuType::SELF_PET) return Shown::OwnPets;
  return rentMenuType_ == RentMenuType::RENT_PET ? Shown::RentedPets : Shown::RentedHeroes;
}

int& BaseSelectTeamWindow::heroClass() {
  return leftMenuType_ == LeftMenuType::RENT_HERO ? rentedClass_ : ownClass_;
}

void BaseSelectTeamWindow::initRightMenu() {
  for (const MenuButton& row : classButtons) {
    if (row.value >= DistanceType::FILTER) break;
    const auto choose = [this, value = row.value] {
      if (leftMenuType_ == LeftMenuType::SELF_PET) return;
      if (isHeroPreset_ || heroClass() != value) showHeroClass(value);
    };
    onTap(row.name, choose, {.sound = tabSound});
  }

  const auto opener = [this](const char* window) {
    return [this, window] {
      if (leftMenuType_ == LeftMenuType::SELF_HERO) openWindow(window);
    };
  };
  if (isNewer()) {
    onTap("button_filter", opener("hero_filter_wnd"));
    onTap("button_search", opener("hero_search_wnd"));
    onTap("button_collocation", [this] {
      onlyMarked_ = !onlyMarked_;
      refreshSelectedHeroClass();
    });
  } else {
    onTap("button_filter", [] {}, {.press = opener("hero_filter")});
  }

  node("button_preset")->setVisible(checkCanPresetTeam());
  const auto showPresets = [this] {
    if (isHeroPreset_) return;
    isHeroPreset_ = true;
    leftMenuType_ = LeftMenuType::SELF_HERO;
    refreshSelectedHeroClass();
  };
  onTap("button_preset", showPresets, {.sound = tabSound});
}

void BaseSelectTeamWindow::initLeftMenu() {
  // In a row in the newer look, and one below the other in the older.
  Point place = node("button_zhandui")->position();
  const Point step = isNewer() ? Point{134, 0} : Point{0, -85};
  // The button for the player's own heroes is hidden when it would be the only one.
  const bool offered[] = {canRentHero() || isPet(), canRentHero(), isPet()};
  for (size_t i = 0; i < std::size(kindButtons); ++i) {
    Node& kind = *node(kindButtons[i].name);
    kind.setVisible(offered[i]);
    kind.setPosition(place);
    if (offered[i]) place = place + step;
    onTap(kind, [this, i] { chooseKind(kindButtons[i].value); }, {.sound = tabSound});
  }
  if (isNewer()) node("button_preset")->setPosition(place);

  setShown({{"bg_pet", isPet()}, {"rate_bg", !isPet() && type == SelectTeamType::ADVANCED}});
  if (isNewer() && !isPet()) {
    node("hero_places")->setPosition(node("hero_places")->position() - Point{127, 0});
  }
}

void BaseSelectTeamWindow::chooseKind(int kind) {
  leftMenuType_ = kind;
  isHeroPreset_ = false;
  rentMenuType_ = RentMenuType::RENT_HERO;
  refreshSelectedHeroClass();
}

void BaseSelectTeamWindow::showHeroClass(int distanceType) {
  isHeroPreset_ = false;
  heroClass() = distanceType;
  refreshSelectedHeroClass();
}

void BaseSelectTeamWindow::initTopRentMenu() {
  if (!canRentHero()) return;
  onTap("btn_rent_hero", [this] { chooseKind(LeftMenuType::RENT_HERO); });
  onTap("btn_rent_pet", [this] {
    if (isClickRentPet_) return;
    isClickRentPet_ = true;
    rentMenuType_ = RentMenuType::RENT_PET;
    highlightMenus();
    initRentPets([this] {
      isClickRentPet_ = false;
      refreshSelectedHeroClass();
    });
  });
}

void BaseSelectTeamWindow::initRentPets(std::function<void()> loaded) {
  if (isLoadAllTeamPets_ || Registered<PetLender>::all().empty()) return loaded();
  const PetLender lender = Registered<PetLender>::all().back();
  const auto takePets = [this, lender, loaded] {
    rentedPets_ = initPets(rentablePets(lender.getAllTeamPets()));
    isLoadAllTeamPets_ = true;
    loaded();
  };
  lender.loadAllTeamPets(ifOk(takePets, loaded));
}

void BaseSelectTeamWindow::refreshSelectedHeroClass() {
  highlightMenus();
  list("list_layer")->clear();
  node("top_rent_container")->setVisible(leftMenuType_ == LeftMenuType::RENT_HERO && isPet());
  if (isNewer()) {
    updateListPosByLeftMenu();
  } else {
    updateTopRentMenu();
  }
  initTextOfList();
  showList();
}

void BaseSelectTeamWindow::highlightMenus() {
  for (const MenuButton& kind : kindButtons) {
    showChosen(*button(kind.name), kind.value == leftMenuType_ && !(isHeroPreset_ && isNewer()));
  }
  const bool hasClass = !isHeroPreset_ && leftMenuType_ != LeftMenuType::SELF_PET;
  for (const MenuButton& row : classButtons) {
    if (nodeByName(row.name)) showChosen(*button(row.name), hasClass && row.value == heroClass());
  }
  showChosen(*button("button_preset"), isHeroPreset_);
  showChosen(*button("btn_rent_hero"), rentMenuType_ == RentMenuType::RENT_HERO);
  showChosen(*button("btn_rent_pet"), rentMenuType_ == RentMenuType::RENT_PET);
  if (isNewer()) return showChosen(*button("button_collocation"), onlyMarked_);
  button("button_filter")->setEnabled(leftMenuType_ == LeftMenuType::SELF_HERO);
}

// -- The area of the list

bool BaseSelectTeamWindow::hasTopStrip() const {
  return showEnemy || type == SelectTeamType::ADVANCED;
}

void BaseSelectTeamWindow::updateListPosByLeftMenu() {
  const Shown now = shown();
  const bool areRented = now == Shown::RentedHeroes;
  setShown({{"right_menu", now != Shown::OwnPets && now != Shown::RentedPets},
            {"button_filter", !areRented},
            {"button_search", !areRented},
            {"button_collocation", now == Shown::OwnHeroes}});

  // Below the enemy, or else below the top bar.
  constexpr float underEnemy = 454, underBar = 582, gap = 16;
  const float row = hasTopStrip() ? underEnemy : underBar;
  setHeight(*node("menu_row"), row);
  listHeight_ = row - gap - node("list_layer")->position().y;
  setListHeight(listHeight_);
}

void BaseSelectTeamWindow::updateTopRentMenu() {
  const bool hasTabs = node("top_rent_container")->visible();
  const bool givesWay = hasTabs && campaignType == CampaignType::GUILD;
  const float top = node("list_layer")->position().y + listHeight_;
  setListHeight(listHeight_ - (givesWay ? 70 : hasTabs ? 50 : 0));
  setHeight(*node("top_rent_container"), top - 18);
  setHeight(*node("lev_limit_txt"), top + 24 - (givesWay ? 80 : 0));
}

void BaseSelectTeamWindow::reserveRightMargin(float width) {
  Node& area = *node("list_layer");
  area.setContentSize({area.contentSize().width - width, area.contentSize().height});
  for (const char* inTheMiddle : {"lev_limit_txt", "icon_hero", "no_hero_text"}) {
    node(inTheMiddle)->setPosition(node(inTheMiddle)->position() - Point{width / 2, 0});
  }
}

void BaseSelectTeamWindow::setListHeight(float height) {
  Node& area = *node("list_layer");
  area.setContentSize({area.contentSize().width, height});
}

void BaseSelectTeamWindow::initTextOfList() {
  const int level = tables::battle->levLimit(campaignID);
  if (!awakeLine_.empty() || level <= 0) return showLine(awakeLine_);
  showLine(tr("SELECT_HERO_LEV_LIMIT", level, tables::battle->name(campaignID)));
}

void BaseSelectTeamWindow::showLine(const std::string& text, float height) {
  Label& line = *label("lev_limit_txt");
  line.setText(text);
  line.setVisible(!text.empty());
  if (!isNewer()) return;
  setListHeight(listHeight_ - (text.empty() ? 0 : height));
  setHeight(line, node("list_layer")->position().y + listHeight_ - height / 2 + 12);
}

void BaseSelectTeamWindow::checkHeroIcon(bool isEmpty) {
  const Rect area = node("list_layer")->bounds();
  Node& icon = *node("icon_hero");
  const bool isMarked = isEmpty && area.height >= icon.contentSize().height;
  setShown({{"icon_hero", isMarked}, {"no_hero_text", isMarked}});

  const Shown now = shown();
  label("no_hero_text")
      ->setText(tr(now == Shown::Presets      ? "SELECT_TEAM_TEXT_3"
                   : now == Shown::OwnPets    ? "SELECT_TEAM_TEXT_4"
                   : now == Shown::RentedPets ? "SELECT_TEAM_TEXT_5"
                                              : "SELECT_TEAM_TEXT_7"));
  setHeight(icon, area.y + area.height / 2 + 10);
  setHeight(*node("no_hero_text"), icon.position().y - icon.contentSize().height / 2);
}

}  // namespace vyn
