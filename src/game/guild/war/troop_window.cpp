#include "base/names/constants.h"
#include "base/names/window_names.h"
#include "base/tables/misc.h"
#include "game/guild/war/path_window.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Where the player forms teams for the war. Changes stay here until they are saved, all in one
// request; only members who have fallen too far behind the player's level are taken out at once.
class GuildWarTroopWindow : public BaseWindow {
  static constexpr float drag = 10;

  struct Team {
    std::vector<int> heroes;
    int id = 0;  // 0 until it is saved
    int petId = 0;
    bool adjusted = false;
    int64_t power = 0;

    std::string formation() const { return joinText(heroes, "|"); }
    WarTeam members() const { return {formation(), petId}; }
  };

 public:
  void willOpen(const Value&) override {
    takeSavedTroop();
    updateMain();
    listen(event::UPDATE_GUILD_TROOP, *this,
           [this](const Event& event) { applyChoice(event.params()); });
    onTap("add_btn", [this] {
      if (needHeroNum() > 0) return chooseTeam({});
      toast(tr("NO_HERO_TO_ADD"));
    });
    onTap("save_btn", [this] { save([] { toast(tr("SAVE_OK")); }); });
    onTap("close", [this] { askBeforeClosing(); });
  }

  void willClose(const Value&) override {
    withWindow<GuildWarPathWindow>("guild_war_path", [](GuildWarPathWindow& path) {
      path.updateLeftList();
      path.updateRightList();
    });
  }

 private:
  void takeSavedTroop() {
    teams_.clear();
    for (const auto& [id, team] : war_.troopInfo) {
      teams_.push_back({splitToNumber(team.formation, '|'), id, team.petId});
    }
    deleteIds_.clear();
    adjusted_ = false;
  }

  // -- The list

  void updateMain() {
    if (dropUnderlevelled()) {
      save([this] { notice(tr("GUILD_WAR_LEVEL_UP_TAKE_HERO")); });
    } else {
      sortTeamsByPower();
    }
    list("list")->show(teams_, [this](LayoutHost& row, const Team& team, size_t index) {
      team.members().show(*row.node("members"));
      row.setTexts({{"power", team.power}});
      row.onTap(
          "adjust_btn", [this, index] { chooseTeam(index); }, unlessDragged(drag));
      row.onTap(
          "dissolve_btn", [this, index] { dissolve(index); }, unlessDragged(drag));
    });
    setTexts({{"team_num", tr("OWN_TROOP_NUM", teams_.size())},
              {"hero_num", tr("LEFT_HEROS_NUM", needHeroNum())}});
    button("save_btn")->setEnabled(hasUnsaved());
  }

  static int minLevel() { return selfPlayer().lev - tables::misc->guildBattleLimit; }

  // Drops those who have fallen too far behind or aren't owned any more. Returns whether it did.
  bool dropUnderlevelled() {
    const int min = minLevel();
    auto isOut = [min](const auto& unit) { return !unit || unit->getLevel() < min; };
    bool hasDropped = false;
    for (Team& team : teams_) {
      const size_t gone =
          std::erase_if(team.heroes, [&](int id) { return isOut(selfPlayer().getHeroByID(id)); });
      const bool losesPet = team.petId != 0 && isOut(selfPlayer().getPetByID(team.petId));
      if (losesPet) team.petId = 0;
      if (gone > 0 || losesPet) team.adjusted = hasDropped = true;
      if (team.heroes.empty() && team.id != 0) deleteIds_.push_back(team.id);
      team.power = team.members().power();
    }
    std::erase_if(teams_, [](const Team& team) { return team.heroes.empty(); });
    return hasDropped;
  }

  // Those with room for more heroes come first.
  void sortTeamsByPower() {
    std::ranges::stable_sort(
        teams_, {}, [](const Team& team) { return std::pair(team.heroes.size(), -team.power); });
  }

  // Counts the strong heroes who are in no team yet. Weaker ones may be chosen, too.
  int needHeroNum() const {
    constexpr int levelsBehind = 15;
    const int min = selfPlayer().lev - levelsBehind;
    std::set<int64_t> busy;
    for (const Team& team : teams_) busy.insert(team.heroes.begin(), team.heroes.end());
    return static_cast<int>(std::ranges::count_if(selfPlayer().getHeros(), [&](const auto& hero) {
      return hero->getLevel() >= min && !busy.contains(hero->getHeroID());
    }));
  }

  // -- Changes

  void chooseTeam(std::optional<size_t> changed) {
    adjusted_ = true;
    const Value none = Value::list();
    Value params{{"type", SelectTeamType::ADJUST_TROOP},
                 {"selected", none},
                 {"preHeros", none},
                 {"busyHeros", none},
                 {"busyPets", none}};
    for (size_t index = 0; index < teams_.size(); ++index) {
      const Team& team = teams_[index];
      if (index == changed) {
        const WarTeam members = team.members();
        params.set("selected", team.heroes).set("preHeros", members.heroes);
        params.set("prePet", members.pet ? Value::list({members.pet}) : none);
        params.set("selectTeamId", index + 1);
        continue;
      }
      for (int id : team.heroes) params.edit("busyHeros").add(id);
      if (team.petId != 0) params.edit("busyPets").add(team.petId);
    }
    openWindow(WindowName::SelectTeamWnd, params);
  }

  void applyChoice(const Value& choice) {
    if (!choice.has("defenseHeroes")) return;
    std::vector<int> heroes;
    for (const Value& entry : choice["defenseHeroes"]) {
      const Ref<Hero> hero = entry.as<Hero>();
      if (hero && heroes.size() < MAX_TEAM_MEMBER_NUM) {
        heroes.push_back(static_cast<int>(hero->getHeroID()));
      }
    }
    const Value& pet = choice["pet_id"];
    const auto place = static_cast<size_t>(choice["selectTeamId"].integer());
    if (!choice.has("selectTeamId")) {
      teams_.push_back({.heroes = heroes, .petId = pet.toInt(), .adjusted = true});
    } else if (place >= 1 && place <= teams_.size()) {
      Team& team = teams_[place - 1];
      team.adjusted |= team.heroes != heroes || pet.isNothing() || team.petId != pet.toInt();
      team.heroes = heroes;
      team.petId = pet.toInt();
    }
    adjusted_ = true;
    updateMain();
  }

  void dissolve(size_t index) {
    adjusted_ = true;
    teams_.at(index).heroes.clear();
    updateMain();
  }

  // -- Saving

  Value makeParams() const {
    Value params;
    auto add = [&](const std::string& formation, int id, int64_t power, int petId) {
      params.edit("formations").add(formation);
      params.edit("team_ids").add(id);
      params.edit("forces").add(power);
      params.edit("pet_ids").add(petId);
    };
    for (const Team& team : teams_) {
      if (team.adjusted) add(team.formation(), team.id, team.power, team.petId);
    }
    for (int id : deleteIds_) add("-1", id, 0, 0);
    return params;
  }

  bool hasUnsaved() const { return adjusted_ && makeParams().has("team_ids"); }

  void save(std::function<void()> saved) {
    if (!makeParams()) return saved();  // a new team had nobody who may fight
    auto takeOver = [this, saved] {
      takeSavedTroop();
      // Should the server have kept somebody who was dropped, saving again would never end.
      dropUnderlevelled();
      updateMain();
      saved();
    };
    war_.guildWarAddTeam(makeParams(), ifOk(takeOver));
  }

  void askBeforeClosing() {
    if (!hasUnsaved()) return close();
    auto leave = [this] { close(); };
    auto saveAndLeave = [this, leave] {
      auto saved = [leave] {
        toast(tr("SAVE_OK"));
        leave();
      };
      war_.guildWarAddTeam(makeParams(), ifOk(saved, leave));
    };
    confirm(tr("SAVE_TROOP_ALERT"), saveAndLeave, {{"lcallback", leave}, {"lcallBefore", 0}});
  }

  GuildWar& war_ = model<GuildWar>();
  std::vector<Team> teams_;
  std::vector<int> deleteIds_;  // at the next save
  bool adjusted_ = false;       // the player has touched the troop since it was saved
};

WINDOW(GuildWarTroopWindow)

}  // namespace
}  // namespace vyn
