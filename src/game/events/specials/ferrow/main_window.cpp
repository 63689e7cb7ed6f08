#include "base/tables/misc.h"
#include "base/widgets/frames.h"
#include "base/windows/add_layout.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/party_board.h"
#include "game/events/specials/ferrow/party_view.h"
#include "game/events/specials/ferrow/road.h"
#include "game/events/specials/ferrow/road_stage.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/events/specials/ferrow/stop_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/rewards/reward_row.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "ferrow_main_wnd": where the party is chosen, rests and sets out. With `is_complete` it has just
// come back from the lighthouse.
class FerrowMainWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    addTopSidebar(
        *this, {.rule = "FERROW_RULE", .ruleTitle = "FERROW_ROAD", .money = {{ferrow::lampOil}}});
    follow(road_);
    for (int point = 1; point <= ferrow::roadLength; ++point) {
      stops_.push_back(
          &addLayout(*node("stop_" + std::to_string(point)), "windows/activities/1402/stop"));
    }
    stage_.emplace(*node("stage"));
    scout_.emplace(*node("scout"));
    isBack_ = static_cast<bool>(params["is_complete"]);
    onTap("party", [this] { ifAtHome([this] { chooseParty(*this); }); });
    onTap("pet", [this] { ifAtHome([this] { choosePet(*this); }); });
    onTap("set_out", [this] { setOut(); });
    onTap("go_home", [this] { confirm(tr("FERROW_GIVE_UP"), [this] { road_.resetAdventure(); }); });
    onTap("guide", [this] { sendGuide(); });
    onTap("log", [this] {
      road_.getAdventureLog(ifOk([this](const Value& reply) { showDiscoveries(reply["met"]); }));
    });
    onTap("house", [] { openFeature("ferrow_small_house"); });
    onTap("add_energy", [this] { recover(); });
    onTap("lantern", [this] { takeLantern(); });
  }

  void showState() override {
    const bool isOnRoad = road_.isOnRoad(), hasParty = !road_.getMemberInfos().empty();
    const bool hasPassed = road_.checkIsPass();
    const std::vector<Ref<Hero>> party = road_.getMemberHeros();
    showParty(*list("members"), party, false);
    showWalkers(party);
    for (size_t slot = 1; slot <= ferrow::maxFighters; ++slot) {
      setShown({{"slot_" + std::to_string(slot), slot > party.size()}});
    }
    for (int point = 1; BaseNode * stop : stops_) showStop(*stop, point++);
    background().as<PageFrame>()->setBackdrop(hasPassed ? "windows/activities/1402/road.png"
                                                        : "windows/activities/1402/road_dark.png");
    node("pet_icon")->removeAllChildren();
    const Ref<Pet> pet = road_.getMemberPet();
    if (pet) setPetAvatarNewUI(*node("pet_icon"), pet, {.hideName = true});
    setTexts({{"story", tr(isOnRoad    ? "FERROW_RESTS"
                           : isBack_   ? "FERROW_IS_BACK"
                           : hasPassed ? "FERROW_ONCE_MORE"
                                       : "FERROW_BEGIN")},
              {"energy", energyText()},
              {"cost", isOnRoad ? std::string() : costOfWalk()},
              {"set_out", tr(isOnRoad ? "FERROW_GO_ON" : "FERROW_SET_OUT")}});
    setShown({{"go_home", isOnRoad},
              {"party", !isOnRoad},
              {"no_pet", !pet},
              {"pet_name", !pet},
              {"guide", hasPassed},
              {"house", hasPassed},
              {"lantern_on", road_.hasLantern()},
              {"lantern_off", !road_.hasLantern()},
              {"nobody", !hasParty}});
    showRewards(*node("brought"), isBack_ ? countItems(road_.getAwards()) : std::vector<Reward>());
  }

  // At home they stand together; on the way the first of them marks the stop that they have
  // reached.
  void showWalkers(const std::vector<Ref<Hero>>& party) {
    const int point = road_.isOnRoad() ? road_.point() : 0;
    const auto first = std::ranges::find_if(
        party, [](auto& hero) { return ferrow::isAlive(hero->notes["member"]); });
    const bool isUnderWay = point > 0 && first != party.end();
    stage_->showParty(isUnderWay ? std::vector<Ref<Hero>>() : party);
    scout_->showParty(isUnderWay ? std::vector{*first} : std::vector<Ref<Hero>>());
    if (!isUnderWay) return;
    const Node& stop = *node("stop_" + std::to_string(point));
    node("scout")->setScale(0.8f * stop.scaleX());
    node("scout")->setPosition(stop.position());
  }

  int64_t priceOfHelpers() const {
    return ferrow::priceOfHelpers(road_.getMemberInfos()).value_or(0);
  }
  std::string costOfWalk() const {
    const int energy = tables::misc->ferrowForestCost;
    const int64_t gold = priceOfHelpers();
    return gold == 0 ? tr("FERROW_COST", energy) : tr("FERROW_COST_GOLD", energy, gold);
  }

  // Not every server says how much is left.
  std::string energyText() const {
    const Value& left = road_.details()["base_info"]["energy"];
    return left.isNothing() ? "" : format("%'d/%'d", left, tables::misc->ferrowMaxEnergy);
  }

  template <class Action>
  void ifAtHome(Action action) {
    if (road_.isOnRoad()) return toast(tr("FERROW_WAITS"));
    action();
  }

  // -- On the way

  void setOut() {
    if (road_.isOnRoad()) return openFeature("ferrow_new_adventure");
    if (road_.getMemberInfos().empty()) return chooseParty(*this);
    if (!road_.hasEnergyFor(tables::misc->ferrowForestCost)) return recover();
    if (!checkFunds({{MANA_ICON, priceOfHelpers()}})) return;
    const auto setOut = [this] {
      road_.startAdventure(ifOk([this] {
        isBack_ = false;
        openFeature("ferrow_new_adventure");
      }));
    };
    const auto heroes = std::ranges::count_if(road_.getMemberInfos(), ferrow::isFighter);
    const int max = tables::misc->ferrowForestPartnerNum;
    if (heroes < max) return confirm(tr("FERROW_FEW_ASK", heroes, max), setOut);
    setOut();
  }

  void sendGuide() {
    const bool isOnRoad = road_.isOnRoad();
    const int gold = ferrow::priceOfGuide(isOnRoad ? road_.point() : 0);
    const int energy = isOnRoad ? 0 : tables::misc->ferrowForestSweepCost;
    if (!road_.hasEnergyFor(energy)) return recover();
    offer(*this,
          {.cost = {{MANA_ICON, gold}},
           .words = isOnRoad ? tr("FERROW_GUIDE_TAKES_OVER", gold)
                             : tr("FERROW_GUIDE_ASK", energy, gold)},
          [this] { road_.sweep(ifOk([](const Value& reply) { tellOf(reply); })); });
  }

  // Shows the guide's report, and then what she has brought.
  static void tellOf(const Value& reply) {
    std::vector<std::string> lines;
    for (int event : reply["events"].integers()) {
      for (const std::string& line : tables::ferrowSweepEvent->msg(event)) lines.push_back(line);
    }
    vyn::notice(lines, [awards = reply["awards"]] { selfPlayer().showRewards(awards); },
                {{"title", tr("FERROW_GUIDE")}});
  }

  // -- Energy, and the lantern

  void recover() {
    const int item = tables::misc->ferrowRecoverEnergyItem,
              price = tables::misc->ferrowRecoverEnergyCost;
    const int gain = tables::misc->ferrowRecoverEnergy;
    if (const int64_t held = itemCount(item); held > 0) {
      return askCount(
          *this,
          {.title = tr("FERROW_ENERGY"),
           .item = item,
           .max = held,
           .note = [gain](int count) { return tr("FERROW_ENERGY_GAIN", count * gain); }},
          [this](int count, Done done) {
            road_.recoverEnergy(FerrowFestival::Sandwich, count, done);
          });
    }
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("FERROW_ENERGY_BUY", gain, price)},
          [this] { road_.recoverEnergy(FerrowFestival::Crystals, 1); });
  }

  void takeLantern() {
    if (selfPlayer().vip < ferrow::lanternVip) {
      return toast(tr("FERROW_LANTERN_VIP", ferrow::lanternVip));
    }
    ifAtHome([this] {
      road_.selectVip(road_.hasLantern() ? 0 : 1, ifOk([this] {
                        if (road_.hasLantern()) toast(tr("FERROW_LANTERN_LIT"));
                      }));
    });
  }

  // -- What the player knows of the road

  void showDiscoveries(const Value& met) {
    openBoard(*this, {.title = "FERROW_DISCOVERIES"},
              {.cells =
                   [met] {
                     std::vector<BoardCell> cells;
                     for (int event : tables::ferrowEvent->ids()) {
                       const bool isMet = met.has(std::to_string(event));
                       if (tables::ferrowEvent->type(event) == FerrowEventTable::Fog) continue;
                       cells.push_back({.id = event,
                                        .reward = {.picture = tables::ferrowMazeEvent->icon(event)},
                                        .name = isMet ? tables::ferrowMazeEvent->name(event)
                                                      : tr("FERROW_UNKNOWN"),
                                        .lock = isMet ? std::string() : tr("FERROW_NOT_MET")});
                     }
                     return cells;
                   },
               .tap =
                   [this](const BoardCell& cell, const Done&) {
                     notice(tables::ferrowEvent->note(cell.id), {}, {{"title", cell.name}});
                   }});
  }

  FerrowFestival& road_ = model<FerrowFestival>();
  std::optional<RoadStage> stage_, scout_;
  std::vector<BaseNode*> stops_;
  bool isBack_ = false;
};
WINDOW(FerrowMainWindow)

}  // namespace
}  // namespace vyn
