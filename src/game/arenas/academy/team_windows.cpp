#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/text/colors.h"
#include "game/arenas/academy/academy_widgets.h"
#include "game/arenas/academy/academy_window.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// Where heroes are recruited for the season, and the teams made of them are listed.
class AcademyArenaRecruitWindow : public Preloaded<> {
 public:
  void updateTeam() {
    label("team_num")->setText(tr("ACADEMY_ARENA_TEAM_NUM", arena_.teamInfo.size()));
    list("team_list")->show(arena_.teamInfo, [this](LayoutHost& row, const AcademyTeam& team) {
      row.setTexts({{"combat_effectiveness", team.totalForce},
                    {"land", tables::academyArenaMap->name(team.mapID.value_or(0))}});
      showRecruits(row, team.tableIDs);
      row.onTap("operate_btn", [this, team] { adjust(team); });
    });
  }

 private:
  void willOpen(const Value&) override {
    setNamedTabs(*this, "pages",
                 {{"recruit_tag", "ACADEMY_ARENA_RECRUIT"}, {"team_tag", "ACADEMY_ARENA_TEAMS"}},
                 [this](size_t page) {
                   setShown({{"bg1", page == 0}, {"bg2", page == 1}});
                 });
    tabs("pages")->setGuard([this](size_t) { return hasTeams_; });
    showRecruitingPoints(*this);
    setRowFilters(*this, pool_.getIds(), [this](const std::vector<int>& heroes) {
      shown_ = heroes;
      list("hero_list")->show(heroes, [this](LayoutHost& cell, int id) { fillOffer(cell, id); });
      list("hero_list")->scrollToEntry(0);
    });
    onTap("add_btn", [this] {
      openWindow("academy_arena_select_team", {{"teamId", AcademyTeam::newTeam}});
    });
    arena_.getAllTeam(ifOk([this] {
      hasTeams_ = true;
      updateTeam();
    }));
  }

  void reloadState(Done loaded) override {
    arena_.getRecruitList(ifOk([this, loaded] {
      arena_.getAllTeam(ifOk([this, loaded] {
        hasTeams_ = true;
        loaded();
      }));
    }));
  }

  void showState() override {
    showRecruitingPoints(*this);
    list("hero_list")->refresh();
    if (hasTeams_) updateTeam();
  }

  void fillOffer(LayoutHost& cell, int id) {
    setAvatarBorder(*AcademyArena::newAcademyHero(id), *cell.node("avatar"));
    cell.setTexts({{"name", tables::hero->name(id)}});
    if (arena_.recruitHeros.contains(id)) return markRecruited(cell);
    const auto showCost = [&cell](const char* name, int cost, int owned) {
      cell.setTexts({{name, cost}});
      if (cost > owned) cell.label(name)->setStyle("bad");
    };
    showCost("summon_point", pool_.commonCost(id), arena_.playerInfo.summonPoint);
    showCost("agility_point", pool_.sxCost(id), arena_.sxPoint());
    cell.node("icon_agility")->setVisible(pool_.sxCost(id) > 0);
    onTap(cell, [this, id] { askToRecruit(id); }, {.swallow = false, .limit = {20, 20}});
  }

  static void markRecruited(LayoutHost& cell) {
    cell.setShown({{"mask", true}, {"icon_summon", false}, {"icon_agility", false}});
    cell.touch().setEnabled(false);
  }

  void askToRecruit(int id) {
    if (pool_.commonCost(id) > arena_.playerInfo.summonPoint ||
        pool_.sxCost(id) > std::max(arena_.sxPoint(), 0)) {
      return toast(tr("ACADEMY_ARENA_RECRUIT_ABSENCE"));
    }
    const std::string pictures = "windows/academy_arena/icon_";
    // The season may end with this phase. An earlier phase, of a map that wasn't reloaded, says
    // nothing about that.
    const bool isPhaseKnown = arena_.phaseEnd > serverTime().getServerTime();
    offer(*this,
          {.cost = {{.count = pool_.commonCost(id), .picture = pictures + "summon_p.png"},
                    {.count = pool_.sxCost(id), .picture = pictures + "agility_p.png"}},
           .brings = {{id, 1}},
           .words = tr("ACADEMY_ARENA_RECRUIT_TIP", tables::hero->name(id)),
           .until = isPhaseKnown ? arena_.phaseEnd : 0},
          [this, id] { arena_.recruit(id, ifOk([this, id] { showRecruited(id); })); });
  }

  void showRecruited(int id) {
    showRecruitingPoints(*this);
    const auto position = std::ranges::find(shown_, id) - shown_.begin();
    if (const Ref<LayoutHost> cell = list("hero_list")->cell(position)) markRecruited(*cell);
    withWindow<AcademyArenaWindow>("academy_arena", [](auto& map) { map.updateBottom(); });
  }

  void adjust(const AcademyTeam& team) {
    const bool isFree = team.mapID == arena_.baseMapId && !arena_.getCommandInfo(team.id);
    if (!isFree) return toast(tr("ACADEMY_ARENA_ADJUST_TEAM_TIP"));
    openWindow("academy_arena_select_team", {{"teamId", team.id}, {"preIds", team.tableIDs}});
  }

  AcademyArena& arena_ = model<AcademyArena>();
  const AcademyArenaHeroTable& pool_ = *tables::academyArenaHero;
  std::vector<int> shown_;
  bool hasTeams_ = false;
};
WINDOW(AcademyArenaRecruitWindow)

// Makes a team of recruits, or changes one at the base. Takes teamId and preIds, its heroes.
class AcademyArenaSelectTeamWindow : public BaseWindow {
  struct Slot {
    int hero;
    Ref<Node> cell;
  };

  void willOpen(const Value& params) override {
    teamID_ = params["teamId"].toInt(AcademyTeam::newTeam);
    for (int id : params["preIds"].integers()) {
      if (!isFull()) addSlot(id);
    }
    for (size_t i = 0; i < slots_.size(); ++i) slots_[i].cell->setPosition(placeOfSlot(i));
    std::vector<int> recruits;
    for (const auto& [id, recruit] : arena_.recruitHeros) recruits.push_back(id);
    setRowFilters(*this, recruits, [this](const std::vector<int>& ids) {
      shown_ = ids;
      list("list_container")->show(ids, [this](LayoutHost& cell, int id) { fillChoice(cell, id); });
      list("list_container")->scrollToEntry(0);
    });
    showPower();
    onTap("confirm_btn", [this] { save(); });
  }

  // -- Cells

  static void showHero(LayoutHost& cell, int id) {
    const Ref<Hero> hero = AcademyArena::newAcademyHero(id);
    setAvatarBorder(*hero, *cell.node("avatar"));
    showRecruitHealth(*cell.node("bg_hp"), id);
    const std::string_view step = Color2Level[hero->getColor()];
    cell.setTexts({{"lv_txt", hero->getLevel()}, {"step", step}});
    writeNarrowName(*cell.label("name_text"), hero->getName());
    if (step.empty()) return;
    Label& name = *cell.label("name_text");
    name.setPosition(name.position() - Point{15, 0});
    cell.label("step")->setPosition(name.bounds().right() + 2, name.position().y);
    cell.label("step")->setTextColor(color::HERO_QUALITY(hero->getColor()));
  }

  void fillChoice(LayoutHost& cell, int id) {
    showHero(cell, id);
    showMarks(cell, id);
    if (lookUp(arena_.recruitHeros, id).act) return;
    onTap(cell, [this, id] { tapChoice(id); },
          {.swallow = false,
           .scale = engine::PressScale{},
           .limit = {5, 5},
           .press = [&cell] { cell.run(scaleTo(0.3, 0.95f)); },
           .release =
               [&cell] {
                 cell.stopActions();
                 cell.setScale(1);
               }});
  }

  void showMarks(LayoutHost& cell, int id) {
    const bool isChosen = slotOf(id) != slots_.end(), isBusy = lookUp(arena_.recruitHeros, id).act;
    const bool isElsewhere = !isChosen && isInOtherTeam(id);
    cell.setShown({{"mask", isChosen || isBusy || isElsewhere},
                   {"chosen", isChosen},
                   {"tip0", isBusy},
                   {"tip1", isElsewhere}});
  }

  // Empty while the hero is out of view.
  Ref<LayoutHost> listCell(int id) {
    return list("list_container")->cell(std::ranges::find(shown_, id) - shown_.begin());
  }

  Point placeInList(int id) {
    const Ref<Node> cell = listCell(id);
    const Node& seen = cell ? *cell : static_cast<Node&>(*list("list_container"));
    return node("slots")->fromWorld(seen.worldBounds().middle());
  }

  Point placeOfSlot(size_t index) { return node("avatar" + std::to_string(index + 1))->position(); }

  // -- The selection

  bool isFull() const { return std::ssize(slots_) >= MAX_TEAM_MEMBER_NUM; }
  std::vector<Slot>::iterator slotOf(int id) { return std::ranges::find(slots_, id, &Slot::hero); }
  bool isInOtherTeam(int id) const {
    return lookUp(arena_.recruitHeros, id).teamId.value_or(teamID_) != teamID_;
  }

  std::vector<int> selection() const {
    std::vector<int> ids;
    for (const Slot& slot : slots_) ids.push_back(slot.hero);
    return ids;
  }

  // Heroes stand as they will in battle; of two as far back, the one who came first is in front.
  size_t getTeamNo(int id) const {
    const auto behind = std::ranges::find_if(slots_, [id](const Slot& slot) {
      return tables::hero->distance(slot.hero) > tables::hero->distance(id);
    });
    return static_cast<size_t>(behind - slots_.begin());
  }

  size_t addSlot(int id) {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/academy_arena/recruit/hero_item");
    cell->setName("slot_" + std::to_string(id));
    cell->setAnchor(engine::centerAnchor);
    showHero(*cell, id);
    onTap(*cell, [this, id] { clickAvatar(id); });
    node("slots")->addChild(cell);
    const size_t index = getTeamNo(id);
    slots_.insert(slots_.begin() + static_cast<ptrdiff_t>(index), {id, cell});
    return index;
  }

  void tapChoice(int id) {
    if (!isInOtherTeam(id)) return clickAvatar(id);
    confirm(tr("ACADEMY_ARENA_TWO_CONFIRMATIONS"), [this, id] { clickAvatar(id); });
  }

  // Takes the hero in or out.
  void clickAvatar(int id) {
    // Ignores taps while the hero's cell moves into its slot, or fades out on the way back.
    const Ref<Node> travelling = node("slots")->childByName("slot_" + std::to_string(id));
    if (travelling && travelling->isActing()) return;
    if (const auto slot = slotOf(id); slot != slots_.end()) {
      leave(slot);
    } else if (!isFull()) {
      join(id);
    }
    if (const Ref<LayoutHost> cell = listCell(id)) showMarks(*cell, id);
    showPower();
  }

  void join(int id) {
    playChosenSound(AcademyArena::newAcademyHero(id)->getTableID());
    const size_t index = addSlot(id);
    slots_[index].cell->setPosition(placeInList(id));
    slideFrom(index);
  }

  void leave(std::vector<Slot>::iterator slot) {
    slot->cell->cascadeOpacityBelow();
    slot->cell->run(
        sequence(together(fadeOut(0.4), moveTo(0.5, placeInList(slot->hero))), removeSelf()));
    const auto next = slots_.erase(slot);
    slideFrom(static_cast<size_t>(next - slots_.begin()));
  }

  void slideFrom(size_t first) {
    for (size_t i = first; i < slots_.size(); ++i) {
      slots_[i].cell->stopActions();
      slots_[i].cell->run(moveTo(0.3, placeOfSlot(i)));
    }
  }

  void showPower() { setTexts({{"combat_effectiveness", AcademyArena::calcuCe(selection())}}); }

  void save() {
    const std::vector<int> ids = selection();
    arena_.adjustTeam(teamID_, ids, AcademyArena::calcuCe(ids), ifOk([this] {
                        withWindow<AcademyArenaWindow>("academy_arena",
                                                       [](auto& map) { map.updateBaseTeamNum(); });
                        withWindow<AcademyArenaRecruitWindow>(
                            "academy_arena_recruit", [](auto& recruits) { recruits.updateTeam(); });
                        close();
                      }));
  }

  AcademyArena& arena_ = model<AcademyArena>();
  int teamID_ = AcademyTeam::newTeam;
  std::vector<int> shown_;
  std::vector<Slot> slots_;
};
WINDOW(AcademyArenaSelectTeamWindow)

}  // namespace
}  // namespace vyn
