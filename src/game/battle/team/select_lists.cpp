// What the list of a team selection shows, and its cells.
#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/node_limits.h"
#include "engine/widgets/gauge.h"
#include "game/battle/team/base_select_team.h"
#include "game/state/hero/standards/arena_standard.h"
#include "game/state/hero/teams/saved_filter.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/CampaignType.h"
#include "names/DistanceType.h"
#include "names/HeroFromType.h"
#include "names/SelectSpType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

const std::string cellFolder = "windows/battle/";

struct Grid {
  const char* cell;
  int columns;
};
// In the order of Shown. Without an enemy above it, the list has room for larger faces.
constexpr Grid olderGrids[] = {{"select_team/hero", 5},
                               {"select_team/rent_hero", 4},
                               {"select_team/pet", 5},
                               {"select_team/rent_pet", 4},
                               {"select_team/preset", 1}};
constexpr Grid lowGrids[] = {{"select_team/hero", 9},
                             {"select_team_new/rent_hero", 5},
                             {"select_team/pet", 8},
                             {"select_team_new/rent_pet", 5},
                             {"select_team_new/preset", 1}};
constexpr Grid highGrids[] = {{"select_team_new/hero", 7},
                              {"select_team_new/rent_hero", 5},
                              {"select_team_new/pet", 6},
                              {"select_team_new/rent_pet", 5},
                              {"select_team_new/preset", 1}};

Ref<LayoutHost> loadCell(const char* layout) {
  const Ref<BaseNode> cell = make<BaseNode>();
  cell->loadRes(cellFolder + "select_team/" + layout);
  cell->setAnchor(0.5f, 0.5f);
  return cell;
}

void showLender(LayoutHost& cell, const Unit& unit) {
  cell.setTexts({{"player_name", unit.notes["player_name"]},
                 {"rent_cost", unit.notes["rent_need_mana"].integer()}});
  cell.setShown({{"yongbing_tubiao", true}, {"can_not_rent", !hasFlag(unit, "can_rent")}});
}

bool isDeadStatus(const Value& status) {
  const int health = status["health"].toInt();
  return health != 0 && !(health == 1 && status["hp"].number() >= 1);
}

}  // namespace

// -- Who is listed

BaseSelectTeamWindow::Heroes BaseSelectTeamWindow::getHeros() const {
  return selfPlayer().getHeros();
}

BaseSelectTeamWindow::Pets BaseSelectTeamWindow::getPets() const { return selfPlayer().getPets(); }

bool BaseSelectTeamWindow::canHeroJoinBattle(const Hero& hero) const {
  switch (selectSpType) {
    case SelectSpType::WEI:
      return hero.getFromType() == HeroFromType::WEI;
    case SelectSpType::SHU:
      return hero.getFromType() == HeroFromType::SHU;
    case SelectSpType::WU:
      return hero.getFromType() == HeroFromType::WU;
    default:
      return true;
  }
}

bool BaseSelectTeamWindow::isBanned(const Hero& hero) const {
  return isInTable(bannedHeros, hero.getFirstTableID());
}

void BaseSelectTeamWindow::sortTables(Heroes& heroes) const {
  std::ranges::stable_sort(heroes, heroNormalSort);
  std::stable_partition(heroes.begin(), heroes.end(),
                        [](const auto& hero) { return hasFlag(*hero, "can_rent"); });
}

void BaseSelectTeamWindow::sortByAvailability(Heroes& heroes) const {
  BaseSelectTeamWindow::sortTables(heroes);
  std::stable_partition(heroes.begin(), heroes.end(), [this](const Ref<Hero>& hero) {
    return !checkHeroIsNotUse(*hero) && !checkHeroIsDead(*hero);
  });
}

BaseSelectTeamWindow::Heroes BaseSelectTeamWindow::initHeros(Heroes heroes) const {
  std::erase_if(heroes, [this](const Ref<Hero>& hero) { return !canHeroJoinBattle(*hero); });
  sortTables(heroes);
  return heroes;
}

BaseSelectTeamWindow::Pets BaseSelectTeamWindow::initPets(Pets pets) const {
  std::erase_if(pets,
                [this](const auto& pet) { return pet->isBorn() != 1 || !canPetJoinBattle(*pet); });
  std::ranges::stable_sort(pets, petNormalSort);
  return pets;
}

BaseSelectTeamWindow::Heroes BaseSelectTeamWindow::shownHeros() {
  const bool areOwn = shown() == Shown::OwnHeroes;
  Heroes heroes = areOwn ? ownHeros_ : rentedHeros_;
  const auto keep = [&](auto passes) {
    std::erase_if(heroes, [&](const Ref<Hero>& hero) { return !passes(*hero); });
  };
  if (areOwn && onlyMarked_) keep([](const Hero& hero) { return hero.isCollocation(); });

  const int row = heroClass();
  if (row == DistanceType::FILTER) {
    // The older look has no boxes for the kinds of awakening.
    const int mask = selfPlayer().sortType;
    return getFilteredHeros(heroes,
                            mask > 0 && !isNewer() ? mask | SavedFilter::anyAwakening : mask);
  }
  if (row == DistanceType::SEARCH) {
    keep([this](const Hero& hero) {
      return !searchTxt_.empty() && searchHeroByName(searchTxt_, hero);
    });
  } else if (row != DistanceType::ALL) {
    keep([row](const Hero& hero) { return hero.getDistanceType() == row; });
  }
  return heroes;
}

void BaseSelectTeamWindow::showList() {
  const Shown now = shown();
  const Grid& grid = (!isNewer()      ? olderGrids
                      : hasTopStrip() ? lowGrids
                                      : highGrids)[static_cast<size_t>(now)];
  CellList& cells = *list("list_layer");
  listed_.clear();
  cells.clear();
  cells.setCell(cellFolder + grid.cell);
  cells.setColumns(grid.columns);
  cells.setGap(isNewer() ? 8 : 16);

  if (now == Shown::Presets) {
    cells.show(presetTeams_,
               [this](LayoutHost& cell, const auto& team) { initPresetCell(cell, team); });
  } else if (now == Shown::OwnPets || now == Shown::RentedPets) {
    const Pets& pets = now == Shown::OwnPets ? ownPets_ : rentedPets_;
    listed_.assign(pets.begin(), pets.end());
    cells.show(pets, [this](LayoutHost& cell, const Ref<Pet>& pet) { initPetCell(cell, pet); });
  } else {
    const Heroes heroes = shownHeros();
    listed_.assign(heroes.begin(), heroes.end());
    cells.show(heroes,
               [this](LayoutHost& cell, const Ref<Hero>& hero) { initHeroCell(cell, hero); });
  }
  if (isNewer()) checkHeroIcon(now == Shown::Presets ? presetTeams_.empty() : listed_.empty());
}

// -- The life that heroes have left

const Value& BaseSelectTeamWindow::getListStatus(const Hero& hero) const {
  return heroStatus_[isRented(hero) ? "rent_list" : "self_list"][std::to_string(hero.getHeroID())];
}

bool BaseSelectTeamWindow::showHpBarIgnoreHealth() const {
  return campaignType == CampaignType::MARCH;
}

Value BaseSelectTeamWindow::healthStatusOf(const Hero& hero) const {
  if (const Value& status = getListStatus(hero); status.has("health")) return status;
  return showHpBarIgnoreHealth() ? Value{{"health", 0}, {"hp", 0}, {"mp", 0}} : Value();
}

bool BaseSelectTeamWindow::checkHeroIsDead(const Hero& hero) const {
  return isDeadStatus(getListStatus(hero));
}

void BaseSelectTeamWindow::initHeroStatus(LayoutHost& cell, const Hero& hero) const {
  const Value status = healthStatusOf(hero);
  if (status.isNothing()) return;
  double hp = 100, mp = 0;
  if (isDeadStatus(status)) {
    hp = 0;
  } else if (status["health"].toInt() != 0) {
    hp = 100 * status["hp"].number() / std::max(1.0, hero.getTotalAttr(AttributeType::HP));
    mp = status["mp"].number() / 10;
  }
  cell.node("bars")->setVisible(true);
  cell.node<Gauge>("hp_bar")->setPercent(static_cast<float>(hp));
  cell.node<Gauge>("mp_bar")->setPercent(static_cast<float>(mp));
}

// -- Cells

void BaseSelectTeamWindow::showHero(LayoutHost& cell, const Hero& hero) const {
  Node& avatar = *cell.node("avatar");
  if (isNewer()) {
    setAvatarBorderNewUI(hero, avatar);
  } else {
    setAvatarBorder(hero, avatar);
  }
  cell.setTexts({{"lv_txt", hero.getLevel()}});
  if (isNewer()) {
    writeNarrowName(*cell.label("name_text"), hero.getName());
  } else {
    writeNameAndGrade(cell, hero);
  }
  const bool isDead = checkHeroIsDead(hero);
  cell.setShown({{"dead_text", isDead}, {"shade", isDead}, {"yongbing_tubiao", isRented(hero)}});
}

void BaseSelectTeamWindow::updateHeroCell(LayoutHost& cell, const Hero& hero) {
  if (!checkHeroIsNotUse(hero)) return;
  cell.setShown({{"not_use", true}, {"shade", true}, {"dead_text", false}});  // they share a place
}

void BaseSelectTeamWindow::initHeroCell(LayoutHost& cell, const Ref<Hero>& hero) {
  showHero(cell, *hero);
  initHeroStatus(cell, *hero);
  if (isRented(*hero)) {
    showLender(cell, *hero);
    if (!hasFlag(*hero, "can_rent")) cell.setShown({{"shade", true}});
  }
  updateHeroCell(cell, *hero);
  markCell(cell, *hero);
  if (isBanned(*hero)) return cell.setShown({{"banned", true}, {"shade", true}});
  onCellTap(cell, [this, hero] { beforeClickAvatar(hero); });
}

void BaseSelectTeamWindow::initPetCell(LayoutHost& cell, const Ref<Pet>& pet) {
  Node& avatar = *cell.node("pet");
  if (isNewer()) {
    setPetAvatarNewUI(avatar, pet);
  } else {
    setPetAvatar(avatar, pet);
  }
  if (isRented(*pet)) {
    showLender(cell, *pet);
  } else {
    initPetCellStatus(cell, *pet);
  }
  markCell(cell, *pet);
  onCellTap(cell, [this, pet] {
    if (!battleBegan) beforeClickPetAvatar(pet);
  });
}

void BaseSelectTeamWindow::onCellTap(Node& cell, std::function<void()> action) {
  const auto release = [&cell] {
    cell.stopActions();
    cell.setScale(1);
  };
  onTap(cell, std::move(action),
        {.swallow = false,
         .scale = PressScale{},
         .limit = {5, 5},
         .sound = "none",
         .press = [&cell] { cell.run(scaleTo(0.3, 0.95f)); },
         .release = release});
}

void BaseSelectTeamWindow::markCell(LayoutHost& cell, const Unit& unit) const {
  const bool isChosen = (unit.isPet() ? petTeam_ : team_).find(unit).has_value();
  const bool isOutOfReach = unit.isPet() && isRented(unit) && !hasFlag(unit, "can_rent");
  const Ref<Node> icon = cell.node(unit.isPet() ? "pet" : "marks");
  icon->find("chosen")->setVisible(isChosen);
  icon->find("avatar_mask")->setVisible(isChosen || isOutOfReach);
}

Ref<LayoutHost> BaseSelectTeamWindow::cellOf(const Unit& unit) const {
  for (size_t index = 0; index < listed_.size(); ++index) {
    if (isSameMember(*listed_[index], unit)) return list("list_layer")->cell(index);
  }
  return {};
}

Ref<LayoutHost> BaseSelectTeamWindow::initBottomCell(const Hero& hero) {
  const Ref<LayoutHost> slot = loadCell("hero");
  showHero(*slot, hero);
  initHeroStatus(*slot, hero);
  updateHeroBottomCell(*slot, hero);
  return slot;
}

void BaseSelectTeamWindow::updateHeroBottomCell(LayoutHost& slot, const Hero& hero) {
  if (!hasFlag(hero, "isAssist") || campaignType != CampaignType::NORMAL) return;
  slot.setShown({{"assist", true}});
  slot.setVisible(!isAssistBattle);
  assistHeroNode_ = Ref<Node>(&slot);
}

Ref<LayoutHost> BaseSelectTeamWindow::initPetBottomCell(const Ref<Pet>& pet) const {
  const Ref<LayoutHost> slot = loadCell("pet");
  if (isNewer()) {
    setPetAvatarNewUI(*slot->node("pet"), pet);
  } else {
    setPetAvatar(*slot->node("pet"), pet);
  }
  slot->setShown({{"yongbing_tubiao", isRented(*pet)}});
  return slot;
}

// -- Saved teams

bool BaseSelectTeamWindow::checkCanPresetTeam() const {
  return !noPreset && type != SelectTeamType::HERO_PRESET && type != SelectTeamType::FERROW_BOSS &&
         type != SelectTeamType::FERROW_NOTE;
}

void BaseSelectTeamWindow::updatePresetTeams(std::vector<SavedTeams::Team>& teams) const {
  if (type != SelectTeamType::REGION_ARENA && type != SelectTeamType::REGION_ARENA_DEFENSE) return;
  for (SavedTeams::Team& saved : teams) {
    // Plain copies drop the breach, which doesn't count in that arena.
    for (Ref<Hero>& hero : saved.team) hero = Hero::from(hero->toParams());
    initRegionHeros(saved.team, regionAwards, true);
    formatRegionArenaHeros(saved.team);
  }
}

bool BaseSelectTeamWindow::checkPresetTeamCanUse(const SavedTeams::Team& preset) const {
  const bool mayAll = std::ranges::all_of(preset.team, [this](const Ref<Hero>& hero) {
    return canHeroJoinBattle(*hero) && !isBanned(*hero);
  });
  if (!mayAll) toast(tr("PRESET_MEMBER_NOT_USE"));
  return mayAll;
}

void BaseSelectTeamWindow::initPresetCell(LayoutHost& cell, const SavedTeams::Team& preset) {
  int64_t force = 0;
  float x = 54;
  for (const Ref<Hero>& hero : firstOf(preset.team, MAX_TEAM_MEMBER_NUM)) {
    LayoutHost& icon = cell.node("hero_list")->add(loadCell("hero"));
    icon.setPosition(x, 66);
    x += 120;
    showHero(icon, *hero);
    if (isBanned(*hero)) icon.setShown({{"banned", true}, {"shade", true}});
    updateHeroCell(icon, *hero);
    force += hero->getZhandouli();
  }
  if (isNewer() && preset.pet) {
    setPetAvatarNewUI(*cell.node("pet"), preset.pet);
    force += preset.pet->getZhandouli();
  }
  cell.setTexts({{"text_name", preset.teamName},
                 {"text_zhandouli", tr("TOTAL_FORCE") + tr("COLON")},
                 {"zhandouli", force}});
  cell.setShown({{"text_zhandouli", isNewer()}, {"zhandouli", isNewer()}});
  if (isNewer()) {  // it is as wide as the list
    const float width = list("list_layer")->contentSize().width;
    const float wider = width - cell.contentSize().width;
    Node &ground = *cell.node("ground"), &use = *cell.node("use");
    cell.setContentSize({width, cell.contentSize().height});
    ground.setContentSize(cell.contentSize());
    use.setPosition(use.position() + Point{wider, 0});
  }
  cell.onTap("btn_use", [this, preset] {
    if (!battleBegan && checkPresetTeamCanUse(preset)) showPresetTeam(preset);
  });
}

}  // namespace vyn
