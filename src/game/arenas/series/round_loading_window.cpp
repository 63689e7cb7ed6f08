#include "base/names/constants.h"
#include "game/battle/modes/battle_params.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "region_arena_loading": who meets whom in a round, and then its replay. It has the
// params of RoundSeries::setBattleParams().
class RoundLoadingWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"round", tr("SERIES_ROUND", params["round"].toInt(1))},
              {"self_name", params["selfPlayerName"].text()},
              {"enemy_name", params["enemyName"].text()},
              {"self_home", homeOf(params["selfRegionName"], params["selfGuildName"])},
              {"enemy_home", homeOf(params["enemyServerName"], params["enemyGuildName"])}});
    showTeam("self_team", params["selfHeros"], params["selfPet"]);
    showTeam("enemy_team", params["enemyHeros"], params["enemyPet"]);
  }

  void didOpen(const Value& params) override {
    constexpr double secondsToRead = 1.5;
    after(secondsToRead + params["delay"].number(), [this, params] { play(params); });
  }

  static std::string homeOf(const Value& region, const Value& guild) {
    return trimString(region.text() + "   " + guild.text());
  }

  void showTeam(std::string_view row, const Value& members, const Value& pet) {
    std::vector<Ref<Hero>> heroes;
    for (const Value& hero : members) heroes.push_back(hero.as<Hero>());
    setTeam(*node(row), heroes, pet.as<Pet>(), {.petPlace = TeamStrip::PetPlace::NextToHeroes});
  }

  void play(const Value& params) {
    const std::optional<BattleParams> battle =
        replayParams(params["battleReport"], {{"campaignType", params["campaignType"]},
                                              {"battleID", MapBattleID::ARENA},
                                              {"noResult", true},
                                              {"location", params["location"]}});
    if (!battle) {
      toast(tr("SERIES_NO_REPORT"));
      return close();
    }
    // Matches between friends have no arena to return to. The others do, by ReopenAfterBattle.
    if (!params["is_friend"])
      setReturnWindow("region_arena_loading", {{"is_casual", params["is_casual"]}});
    pushBattleScene(*battle);
  }
};
WINDOW(RoundLoadingWindow)

}  // namespace
}  // namespace vyn
