#include "game/events/festivals/dragon_boat/common/crew_window.h"
#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat2017_select_team": who rows by moonlight, and in which boat. Both are kept for all
// races to come.
class DragonBoat2017SelectTeamWindow : public CrewWindow {
  void willOpen(const Value&) override {
    setTexts({{"txt_title", tr("DRAGON_BOAT2017_SELECT_TEAM_TITLE")},
              {"txt_boating", tr("DRAGON_BOAT2017_SELECT_TEAM_GO")}});
    begin({.table = *tables::activityDragonship2,
           .boats = tables::activityDragonship2->getBoatNums(),
           .pictures = "windows/activities/1104/boat",
           .title = "DRAGONBOAT2017_SELECT_TEXT_TIP_TITTLE",
           .max = moonlightSeats,
           .onePerKind = true,
           .comesFirst = isLucky},
          boats_.getBoatID(), boats_.getTeams());
  }

  static bool isLucky(const Hero& hero) { return hero.getFirstTableID() == luckyRower; }

  Point seat(size_t index) override { return {504 - 120 * static_cast<float>(index), 0}; }

  void fillCell(LayoutHost& cell, const Hero& hero) override {
    cell.node("luck")->setVisible(isLucky(hero));
    if (!isLucky(hero)) return;
    cell.setTexts({{"luck", tr("DRAGONBOAT2017_GET_ZONGZI_" + std::to_string(hero.getStar()))}});
  }

  void confirmCrew() override {
    boats_.saveBoatFormation(getFormationStr(crew()), ifOk([this] {
                               boats_.setBoatID(boat());
                               close();
                             }));
  }

  DragonBoat2017& boats_ = model<DragonBoat2017>();
};
WINDOW(DragonBoat2017SelectTeamWindow)

}  // namespace
}  // namespace vyn
