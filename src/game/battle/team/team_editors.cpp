// The kinds of "battle_select_team" that put a team together for later.
#include "base/tables/misc.h"
#include "game/battle/team/select_team_window.h"
#include "game/ui/window.h"
#include "names/PresetHeroType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Saves a team under a name: a new one, or the one at the place `presetHeroIndex`.
// HERO_PRESET_REFRESH notifies the lists of saved teams.
class PresetSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    if (params["presetHeroType"].toInt() == PresetHeroType::ADJUST_TEAM) {
      place_ = params["presetHeroIndex"].toInt();
    }
    const std::vector<SavedTeams::Team> teams = model<SavedTeams>().getSaveTeams();
    const auto old = std::ranges::find(teams, place_, &SavedTeams::Team::place);
    const bool isNew = old == teams.end();
    if (!isNew && old->pet && !params.has("prePet")) prePet_ = {old->pet};

    firstName_ = isNew ? newName(teams) : old->teamName;
    node<EditBox>("team_name")->setText(firstName_);
    setShown({{"team_name", true}});
    node("button_ok")->setPosition(node("team_name")->position() - Point{0, 70});
  }

  // After a team was deleted, the next number may be that of another one.
  static std::string newName(const std::vector<SavedTeams::Team>& teams) {
    const auto isTaken = [&teams](size_t number) {
      const std::string name = tr("PRESET_TEAM_NAME", number);
      return std::ranges::find(teams, name, &SavedTeams::Team::teamName) != teams.end();
    };
    size_t number = teams.size() + 1;
    while (number <= 2 * teams.size() && isTaken(number)) ++number;
    return tr("PRESET_TEAM_NAME", number);
  }

  bool checkCanLoadPreFormation() const override { return false; }
  Ref<Button> getBattleBtn() override {
    return useOkButton([this] { save(); });
  }

  void save() {
    std::vector<int> heroIDs;
    for (const Ref<Hero>& hero : selectedHeros())
      heroIDs.push_back(static_cast<int>(hero->getHeroID()));
    const std::string typed = trimString(node<EditBox>("team_name")->text());
    model<SavedTeams>().saveTeam(place_, typed.empty() ? firstName_ : typed, heroIDs,
                                 selectedPetID(), ifOk([this] {
                                   dispatchEvent(event::HERO_PRESET_REFRESH);
                                   toast(tr("PRESET_TEAM_SAVED"));
                                   close();
                                 }));
  }

  int place_ = 0;  // from 1; 0 adds a team
  std::string firstName_;
};
SELECT_TEAM(PresetSelectTeam, SelectTeamType::HERO_PRESET)

// A troop for the guild's war, of heroes who are near enough to the player's level and aren't among
// `busyHeros` and `busyPets`. It is returned in UPDATE_GUILD_TROOP, with the `selectTeamId` from
// the params.
class TroopSelectTeam : public SelectTeamWindow {
  bool isBusy(const char* list, int64_t id) const {
    return std::ranges::any_of(params_[list],
                               [id](const Value& busy) { return busy.integer() == id; });
  }
  static bool isFit(const Unit& unit) {
    return unit.getLevel() >= selfPlayer().lev - tables::misc->guildBattleLimit;
  }
  bool canHeroJoinBattle(const Hero& hero) const override {
    return isFit(hero) && !isBusy("busyHeros", hero.getHeroID());
  }
  bool canPetJoinBattle(const Pet& pet) const override {
    return isFit(pet) && !isBusy("busyPets", pet.getPetID());
  }
  bool checkCanLoadPreFormation() const override { return false; }

  Ref<Button> getBattleBtn() override {
    return useOkButton([this] {
      dispatchEvent(event::UPDATE_GUILD_TROOP, {{"params",
                                                 {{"defenseHeroes", selectedHeros()},
                                                  {"pet_id", selectedPetID()},
                                                  {"selectTeamId", params_["selectTeamId"]}}}});
      close();
    });
  }
};
SELECT_TEAM(TroopSelectTeam, SelectTeamType::ADJUST_TROOP)

}  // namespace
}  // namespace vyn
