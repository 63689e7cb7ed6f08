#include "base/tables/misc.h"
#include "game/arenas/region/region_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_prizes.h"
#include "game/arenas/region/region_rules.h"
#include "game/ui/icons/team_strip.h"
#include "names/CampaignType.h"
#include "names/RegionArenaMode.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The player's standing, the defence, and the ways to a fight.
class RankedPage : public BaseNode {
 public:
  RankedPage() {
    loadRes("windows/region_arena/ranked");
    onTap("match_btn", [this] { findEnemy(RegionArenaMode::RANKED); });
    onTap("practice_btn", [this] { findEnemy(RegionArenaMode::PRACTISE); });
    onTap("defence_btn", [] {
      openWindow("select_team_rearena", {{"type", SelectTeamType::REGION_ARENA_DEFENSE},
                                         {"campaignType", CampaignType::REGION_ARENA}});
    });
    onTap("missions_btn", [] { openWindow("region_missions"); });
    onTap("boosts_btn", [] { openWindow("region_exchange"); });
    onTap("shop_btn", [] { openFeature("shop", {{"shop_type", ShopType::REGION}}); });
    onTap("rank_btn", [this] {
      region_.getRankInfo({}, ifOk([](const Value& reply) {
                            openPointRanking(tr("RANK"), reply["rank_list"], reply["my_rank"]);
                          }));
    });
    onTap("scores_btn", [this] {
      loadBattleScores(ifOk([](const Value& params) { openWindow("battle_scores", params); }));
    });
    region_.onChange(*this, [this] { show(); });
    listen(event::WINDOW_DID_CLOSE, *this,
           [this](const Event& event) { onClosed(event["windowName"].view()); });
    show();
  }

  // The player can't close the window of a search, so it must not outlast this page.
  void onCleanup() override {
    closeWindow("finding_enemy");
    BaseNode::onCleanup();
  }

 private:
  void onClosed(std::string_view window) {
    if (window == "region_exchange") show();
    // The defence may have changed, and a fight that was never begun doesn't count.
    if (window == "select_team_rearena") region_.getRegionArenaInfo();
  }

  void show() {
    const int stars = region_.getStar();
    const int level = tables::regionArenaLevel->getPlayerArenaLevel(stars);
    showRegionLevel(*this, stars);
    setTexts(
        {{"star_count", stars},
         {"point", region_.kingPoint},
         {"rank", tr("REGION_ARENA_OWN_RANK", region_.getPlayerRank(), region_.getRankPercent())},
         {"wins", winCount(region_.winTimes, region_.totalFightTimes)},
         {"run", region_.comboWinTimes},
         {"left", tr("REGION_ARENA_LEFT", region_.fightsLeft(), tables::misc->regionTimesLeft)}});
    setShown({{"missions_mark", region_.hasMissionReward()}});
    showRewards(*node("daily"), dailyPrizeOfLevel(level), {.align = 0});
    const Bands& bands = tables::regionArenaNewAward->bands;
    showRewards(*node("final"), seasonPrizeOfBand(bands.getID(region_.getPlayerRank()), level),
                {.align = 0});
    showDefence();
  }

  void showDefence() {
    const std::vector<Ref<Hero>> heroes =
        pickByIDs(regionRoster(selfPlayer().getHeros(), region_.awards),
                  region_.getDefenceFormation().integers());
    const Ref<Pet> pet = selfPlayer().getPetByID(region_.getPetID());
    setTeam(*node("defence"), heroes, pet ? regionPet(*pet) : pet, {.cell = 84, .gap = 10});
    setShown({{"no_defence", heroes.empty()}});
  }

  void findEnemy(int mode) {
    constexpr double secondsToSearch = 1.6;  // a screen that only flashes would disturb
    const auto giveUp = [] { closeWindow("finding_enemy"); };
    const auto found = [=, this](const Value& reply) {
      const std::vector<Ref<Hero>> heroes = regionHeroesOf(reply["heros"]);
      if (heroes.empty()) {
        toast(tr("REGION_ARENA_NOBODY"));
        return giveUp();
      }
      after(secondsToSearch, [=, this] { presentEnemy(mode, reply, heroes); });
    };
    openWindow("finding_enemy");
    region_.matchEnemy(mode == RegionArenaMode::PRACTISE, ifOk(found, giveUp));
  }

  void presentEnemy(int mode, const Value& reply, const std::vector<Ref<Hero>>& heroes) {
    closeWindow("finding_enemy");
    const Value& enemy = reply["enemy_info"];
    openWindow("found_enemy", {{"delay", 2},
                               {"avatar", enemy["avatar_id"]},
                               {"avatarFrame", enemy["avatar_frame_id"]},
                               {"winTimes", enemy["win_times"]},
                               {"totalFight", enemy["total_fight"]},
                               {"playerName", enemy["player_name"]},
                               {"serverName", enemy["region_name"]},
                               {"guildName", enemy["guild_name"]},
                               {"playerID", enemy["player_id"]},
                               {"enemyRegion", enemy["region"]},
                               {"heros", heroes},
                               {"pet_info", reply["pet_info"]},
                               {"mode", mode},
                               {"pet_id", region_.getPetID()},
                               {"selfRegionName", selfPlayer().regionName}});
  }

  RegionArena& region_ = model<RegionArena>();
};

}  // namespace

Ref<Node> makeRankedPage() { return make<RankedPage>(); }

}  // namespace vyn
