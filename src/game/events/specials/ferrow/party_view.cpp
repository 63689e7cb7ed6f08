#include "game/events/specials/ferrow/party_view.h"

#include "base/data/lists.h"
#include "engine/widgets/gauge.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/road.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

void showLife(Gauge& bar, double from, double to) {
  bar.setPercent(static_cast<float>(100 * from));
  if (from == to) return;
  bar.run(ease(Ease::SineOut, count(0.8, 100 * from, 100 * to, [&bar](double percent) {
                 bar.setPercent(static_cast<float>(percent));
               })));
}

void sendForward(FerrowFestival& road, int member) {
  std::vector<int> front = road.front();
  if (std::erase(front, member) > 0) {
    if (front.empty()) return toast(tr("FERROW_FRONT_EMPTY"));
  } else {
    if (front.size() >= ferrow::maxFighters) return toast(tr("FERROW_FRONT_FULL"));
    front.push_back(member);
  }
  road.setFront(front);
}

}  // namespace

void showParty(CellList& list, const std::vector<Ref<Hero>>& party, bool takesTaps) {
  FerrowFestival& road = model<FerrowFestival>();
  list.show(party, [&road, takesTaps](LayoutHost& cell, const Ref<Hero>& hero) {
    const Value& member = hero->notes["member"];
    const int number = member["init_id"].toInt();
    const bool isAlive = ferrow::isAlive(member);
    const bool isInFront = isAlive && isInTable(road.front(), number);
    setAvatarBorderNewUI(*hero, *cell.node("face"), {.gray = !isAlive});
    const double life = member["hp"].number() / std::max(member["max_hp"].number(), 1.0);
    const auto [seen, isNew] = road.seenLife.try_emplace(number, life);
    showLife(*cell.node<Gauge>("life"), std::exchange(seen->second, life), life);
    cell.node<Gauge>("energy")->setPercent(static_cast<float>(member["mp"].number() / 10));
    cell.setTexts({{"place", tr(isAlive ? "FERROW_BEHIND" : "FERROW_FALLEN")}});
    cell.setShown(
        {{"chosen", isInFront && takesTaps}, {"place", !isAlive || (takesTaps && !isInFront)}});
    if (takesTaps && isAlive) {
      cell.onTap(cell, [&road, number] { sendForward(road, number); }, {.scale = PressScale()});
    }
  });
}

}  // namespace vyn
