#include <cmath>

#include "base/names/window_names.h"
#include "engine/widgets/gauge.h"
#include "game/battle/modes/fight.h"
#include "game/battle/results/end_traits.h"
#include "game/state/hero/teams/saved_teams.h"
#include "game/state/progress/campaign_tables.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/PresetHeroType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// What one hero or pet has done.
struct DamageRow {
  Ref<Unit> unit;
  double harms = 0;
  bool hasDied = false;
  HeroIcon look = {};
};
using DamageRows = std::vector<DamageRow>;

DamageRow rowOfFighter(const FighterHandle& handle) {
  const Fighter& fighter = handle.fighter;
  return {handle.hero().as<Unit>(), fighter.harms,
          fighter.isDefeated() || fighter.record().reportDieCount.value_or(-1) != -1};
}

DamageRow rowOfRecord(const Ref<Unit>& unit) {
  const Value& report = unit->getReportData();
  const Value& willDie = unit->notes["willDie"];
  return {unit, unit->notes["harms"].number(report["harms"].number()),
          willDie.isNothing() ? report && report["die_count"].toInt() != -1
                              : static_cast<bool>(willDie)};
}

// There may be a single pet, and side B may be a list of waves.
void gatherRows(const Value& given, DamageRows& rows) {
  for (const Value& entry : given) gatherRows(entry, rows);
  if (const Ref<Unit> unit = given.as<Unit>()) rows.push_back(rowOfRecord(unit));
  const Ref<FighterHandle> fighter = given.as<FighterHandle>();
  if (fighter && fighter->hero().as<Unit>()) rows.push_back(rowOfFighter(*fighter));
}

// The window "battle_result_data": the damage that each has dealt in a fight.
//
//   herosA, herosB, petA, petB   lists of FighterHandle, or of the heroes and pets of a report.
//                                Their notes `harms` and `willDie` count before its figures
//   campaignID, campaignType
//   location                     0 when the player's side is B
//
// The result of replayParams() can be passed as it is.
class BattleResultDataWindow : public BaseWindow {
  static constexpr size_t minLines = 5;

 public:
  void willOpen(const Value& params) override {
    const EndTraits& traits = endTraitsOf(params["campaignType"].toInt());
    DamageRows enemies;
    const bool isSideB = params["location"].toInt(1) == 0;
    const std::string own = isSideB ? "B" : "A", other = isSideB ? "A" : "B";
    auto petsOf = [&](const std::string& side) {
      const char* mainRole = side == "A" ? "main_role_a" : "main_role_b";
      if (params.has(mainRole)) return params[mainRole];  // it fights in the pet's place
      return params[(params.has("pet" + side) ? "pet" : "pets") + side];
    };
    gatherRows(params["heros" + own], own_);
    gatherRows(params["heros" + other], enemies);
    for (const DamageRows* side : {&own_, &enemies}) {
      for (const DamageRow& row : *side) best_ = std::max(best_, row.harms);
    }

    const std::string ownHeading = tr("SELFTEAM") + tr("DAMAGE_OUTPUT");
    setTexts({{"txt_damage_self", ownHeading},
              {"txt_unlimit_damage", ownHeading},
              {"txt_damage_enemy", tr("ENEMY") + tr("DAMAGE_OUTPUT")}});
    setShown({{"unlimit_container", traits.ranksOwnSide},
              {"both_sides", !traits.ranksOwnSide},
              {"btn_save_team", !traits.hidesSaveTeam}});
    onTap("btn_save_team", [this] { saveTeam(); });

    if (traits.ranksOwnSide) std::ranges::stable_sort(own_, std::greater(), &DamageRow::harms);
    gatherRows(petsOf(own), own_);
    if (traits.ranksOwnSide) return showOwnSide();

    gatherRows(petsOf(other), enemies);
    const std::vector<int>& stars = tables::campaign->monsterStar(params["campaignID"].toInt());
    for (size_t i = 0; i < enemies.size(); ++i) {
      if (i < stars.size()) enemies[i].look.star = stars[i];
      if (traits.enemyColor > 0) enemies[i].look.color = traits.enemyColor;
    }
    showBothSides(enemies);
  }

 private:
  void showOwnSide() {
    DamageRows rows = own_;
    std::erase_if(rows, [](const DamageRow& row) { return row.unit->isPet(); });
    rows.resize(std::max(rows.size(), minLines));
    list("unlimit_list")->show(rows, [this](LayoutHost& cell, const DamageRow& row) {
      showRow(cell, row, "bar1");
    });
  }

  void showBothSides(const DamageRows& enemies) {
    DamageRows rows(2 * std::max({own_.size(), enemies.size(), minLines}));
    for (size_t i = 0; i < own_.size(); ++i) rows[2 * i] = own_[i];
    for (size_t i = 0; i < enemies.size(); ++i) rows[2 * i + 1] = enemies[i];
    list("list")->show(rows, [this](LayoutHost& cell, const DamageRow& row, size_t index) {
      const bool isEnemy = index % 2 == 1;
      if (isEnemy) mirror(cell);
      showRow(cell, row, isEnemy ? "bar2" : "bar1");
    });
  }

  static void mirror(LayoutHost& cell) {
    const float width = cell.background()->contentSize().width;
    for (const char* name : {"avatar", "dead_mark", "label", "bar2", "bar_back"}) {
      Node& part = *cell.node(name);
      part.setPosition(width - part.position().x, part.position().y);
      part.setAnchor(1 - part.anchor().x, part.anchor().y);
    }
  }

  void showRow(LayoutHost& cell, const DamageRow& row, const char* bar) const {
    if (!row.unit) return cell.background()->setVisible(false);
    setAvatarBorderNewUI(*row.unit, *cell.node("avatar"), row.look);
    cell.setTexts({{"label", Value(std::ceil(row.harms)).integer()}});
    cell.setShown({{bar, true}, {"dead_mark", row.hasDied}});
    cell.node<Gauge>(bar)->setPercent(static_cast<float>(100 * shareOf(row.harms, best_)));
  }

  void saveTeam() {
    const auto saved = static_cast<int>(model<SavedTeams>().getSaveTeams().size());
    if (saved >= SavedTeams::maxTeams(selfPlayer().vip)) {
      return toast(tr("PRESET_MEMBER_IS_MAX_NUM"));
    }

    Value selected = Value::list(), heroes = Value::list(), pets = Value::list();
    for (const DamageRow& row : own_) {
      const int tableID = row.unit->getFirstTableID();
      if (row.unit->isPet()) {
        const Ref<Pet> pet = selfPlayer().getPetIgnoreAwaken(tableID);
        if (pet && pets.empty()) pets.add(pet);
        continue;
      }
      selected.add(tableID);
      if (const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(tableID)) heroes.add(hero);
    }
    vyn::openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::HERO_PRESET},
                                                {"presetHeroType", PresetHeroType::NEW_TEAM},
                                                {"presetHeroIndex", saved},
                                                {"selected", selected},
                                                {"preHeros", heroes},
                                                {"prePet", pets}});
    close();
  }

  DamageRows own_;
  double best_ = 0;  // the highest damage of a hero; a pet with more has a full bar
};
WINDOW(BattleResultDataWindow)

}  // namespace
}  // namespace vyn
