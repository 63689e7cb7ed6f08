// The windows that all buildings share: the offer of the next level, the notice of it, and what has
// come back or come out.

#include "base/text/localizer.h"
#include "game/campus/event_centre/building_window.h"
#include "game/ui/rewards/gains.h"
#include "names/ItemQuality.h"
#include "names/event.h"

namespace vyn {
namespace {

// What a level gives, beside what the next one does.
void compareLevels(LayoutHost& host, int type, int lev) {
  const auto describe = [&](const std::string& side, int level) {
    host.label(side + "_lev")->setText(levelText(level, "LV"));
    for (int line = 1; const std::string& text : buildingLevels(type).desc(level)) {
      const Ref<Label> place = host.nodeByName(format("%s_desc_%d", side, line++)).as<Label>();
      if (place) place->setText(text);
    }
  };
  describe("org", lev);
  describe("new", lev + 1);
}

class EventCentreUpgradeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int type = params["type"].toInt(), lev = params["lev"].toInt();
    const BuildingLevelTable& levels = buildingLevels(type);
    const EventCentreTable& buildings = *tables::eventCentreTable;
    compareLevels(*this, type, lev);

    const int required = levels.typeRequest(lev), level = levels.functionRequestLevel(lev);
    const bool isMet = centre_.building(required).lev >= level;
    setTexts({{"title", buildings.name(type)},
              {"require", format("%s %d%s", buildings.name(required), level, tr("LEV_TEXT"))},
              {"time", secondsToString1(levels.time(lev))}});
    if (!isMet) label("require")->setStyle("bad");

    const CentreAmounts cost = upgradeCost(type, lev);
    showCentreAmounts(*node("cost"), cost, {.kind = AmountRow::Cost});
    setShown({{"upgrade_btn", isMet && canAfford(cost)}});
    onTap("upgrade_btn", [this, type] {
      centre_.upgradeBuilding(type, ifOk([this] {
                                dispatchEvent(event::REFRESH_MAGIC_RES);
                                close();
                              }));
    });
  }

  EventCentre& centre_ = model<EventCentre>();
};

class BuildingLevelUpWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int type = params["type"].toInt();
    compareLevels(*this, type, params["lev"].toInt() - 1);
    for (const char* frame : {"org_icon", "new_icon"}) {
      setSpriteBorder(*node(frame), tables::eventCentreTable->icon(type),
                      {.quality = ItemQuality::White});
    }
  }
};

// resolve_types with their resolve_nums; an entry of resolve_crits above 0 means good luck.
class RecycleAwardWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    CentreAmounts amounts =
        centreAmounts(params["resolve_types"].integers(), params["resolve_nums"].integers());
    constexpr size_t kinds = 4;
    if (amounts.size() > kinds) amounts.resize(kinds);
    const bool wasLucky = std::ranges::any_of(params["resolve_crits"].integers(),
                                              [](int crits) { return crits > 0; });
    std::vector<Reward> gains;
    for (const CentreAmount& amount : amounts) {
      gains.push_back({.count = amount.count, .picture = amount.money->icon});
    }
    showGains(*node<ScrollView>("amounts"), gains);
    setShown({{"lucky", wasLucky}});
    onTap("ok", [this] { close(); });
  }
};

}  // namespace

WINDOW(EventCentreUpgradeWindow)
WINDOW(BuildingLevelUpWindow)
WINDOW(RecycleAwardWindow)

}  // namespace vyn
