#include "game/events/festivals/dragon_boat/common/crew_window.h"
#include "game/events/festivals/dragon_boat/first/dragon_boat.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat_select_team": who rows, and in which boat. From here the race begins.
class DragonBoatSelectTeamWindow : public CrewWindow {
  void willOpen(const Value&) override {
    begin({.table = *tables::activityDragonBoat,
           .boats = ActivityDragonBoatTable::boats,
           .pictures = "windows/activities/1060/boat",
           .title = "DRAGONBOAT_SELECT_TEXT_TIP_TITTLE",
           .max = lanternSeats},
          boats_.getLastBoatID());
  }

  Point seat(size_t index) override {
    return node("node_" + std::to_string(index + 1))->position();
  }

  void confirmCrew() override {
    boats_.race.next(always([this] { pay(); }), always([this] { row(boats_.rejoinRace()); }));
  }

  void pay() {
    const int price = tables::activityDragonBoat->crystal(boat());
    if (price <= 0) return start();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("DRAGONBOAT_BUY_BOAT_COST", price),
           .check = [price] { return DragonBoat::hasCrystals(price); }},
          [this] { start(); });
  }

  void start() {
    boats_.startBoating(boat(), ifOk([this] { row(boat()); }));
  }

  void row(int boat) {
    Value team = Value::list();
    for (const Ref<Hero>& hero : crew()) team.add(hero->getHeroID());
    openWindow("dragon_boat_boating", {{"team", team}, {"boatID", boat}});
    close();
  }

  DragonBoat& boats_ = model<DragonBoat>();
};
WINDOW(DragonBoatSelectTeamWindow)

}  // namespace
}  // namespace vyn
