#pragma once

#include "base/data/lists.h"
#include "base/names/window_names.h"
#include "base/windows/window_variant.h"
#include "game/battle/modes/battle_params.h"
#include "game/battle/team/base_select_team.h"
#include "names/SelectTeamType.h"

namespace vyn {

// The window "battle_select_team". As it is, it begins with the team that last fought this kind of
// fight, offers the heroes that have the battle's level, and sends them against the battle's
// monsters, or against `enemyHeroes`. Its params but `awards` go on into the battle's.
//
// A mode that wants more derives from it in its own folder, and is made for its SelectTeamType:
//
//   class TowerSelectTeam : public SelectTeamWindow {
//     void readParams(const Value& params) override {
//       SelectTeamWindow::readParams(params);
//       heroStatus_ = model<Tower>().heroStatus;
//     }
//     void requestFight(BattleParams battle) override {
//       model<Tower>().fight(battle["fightParams"], ifStarted([this, battle](const Value& reply) {
//         enterBattle(Value(battle).set("dropMana", reply["drop_mana"]));
//       }));
//     }
//   };
//   SELECT_TEAM(TowerSelectTeam, SelectTeamType::TOWER)
class SelectTeamWindow : public BaseSelectTeamWindow {
 public:
  explicit SelectTeamWindow(Look look = Look::Newer) : BaseSelectTeamWindow(look) {}
  void playGuide() override;

 protected:
  // Asks the server first where the mode needs it, and then enters the battle. `battle` has both
  // sides, the formation, the keys of a rent, a guest and an awakening, and as fightParams
  // {campaign_id, campaign_type, formation, pet_id, rent_...}.
  virtual void requestFight(BattleParams battle) { enterBattle(battle); }
  // For that request: after a failure the team can be changed and sent again.
  template <class Started>
  Done ifStarted(Started started) {
    return ifOk(started, [this] { battleBegan = false; });
  }
  // The heroes enter with the life that they have left.
  void enterBattle(const BattleParams& battle);
  // Which window comes back after the battle: the one opened before this, unless a mode knows
  // better. See setReturnWindow().
  virtual void prepareReturn();

  void readParams(const Value& params) override;
  bool canHeroJoinBattle(const Hero& hero) const override;
  bool checkCanLoadPreFormation() const override { return true; }
  void initPreHeros(bool hidden) override;
  void initPrePets(bool hidden) override;
  void startBattle() override;

  Value params_;  // as it was opened

 private:
  BattleParams battleParams() const;
  Value fightParams() const;
};

// Makes "battle_select_team" of this class for one or several members of SelectTeamType.
#define SELECT_TEAM(Class, ...)                                                   \
  static const ::vyn::Registered<::vyn::WindowVariant> selects##Class{            \
      {::vyn::WindowName::SelectTeamWnd,                                          \
       [](const ::engine::Value& params) {                                        \
         const int types[] = {__VA_ARGS__};                                       \
         return isInTable(types, params["type"].toInt(SelectTeamType::CAMPAIGN)); \
       },                                                                         \
       [] { return ::engine::make<Class>(); }}};

}  // namespace vyn
