#include "game/events/specials/ferrow/stop_view.h"

#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/ui/window.h"

namespace vyn {

void showStop(LayoutHost& host, int point) {
  const Value& record = model<FerrowFestival>().getMapPointByIndex(point);
  const int event = record["event_id"].toInt(), state = record["state"].toInt();
  host.setTexts({{"number", event == 0 ? std::to_string(point) : std::string()}});
  host.node("icon")->removeAllChildren();
  host.setShown(
      {{"here", state == ferrow::Here},
       {"past", state == ferrow::Passed},
       {"alert", state == ferrow::Spied && tables::ferrowMazeEvent->enemyAlert(event) == 1}});
  if (event != 0) {
    Reward{.picture = tables::ferrowMazeEvent->icon(event)}.showPlainIcon(*host.node("icon"));
  }
  host.onTap(host, [event] {
    toast(event == 0 ? tr("FERROW_NOT_MET") : tables::ferrowMazeEvent->name(event));
  });
}

}  // namespace vyn
