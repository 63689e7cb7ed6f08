// From the search for an opponent to the result of a ranked fight.
#include "base/windows/loading_proxy.h"
#include "engine/core/random.h"
#include "game/arenas/common/pvp_select_team.h"
#include "game/arenas/region/region_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_rules.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/formation.h"
#include "game/guild/members/self_guild.h"
#include "game/ui/icons/player_icon.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/RegionArenaMode.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// Shows its `message` with a growing run of dots, until its opener closes it.
class FindingEnemyWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::string message =
        params.has("message") ? params["message"].text() : tr("REGION_ARENA_TIP5");
    setTexts({{"finding_txt", message}});
    every(0.5, [this, message, ticks = size_t{0}]() mutable {
      setTexts({{"finding_txt", message + std::string(++ticks % 7, '.')}});
    });
  }
};
WINDOW(FindingEnemyWindow)

// Presents the opponent, starts the fight, and gives way to the choice of the team.
class FoundEnemyWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    params_ = params;
    setTexts({{"enemy_name", params["playerName"].text()},
              {"win_num", params["winTimes"].toInt()},
              {"win_ratio", winRatio(params["winTimes"].toInt(), params["totalFight"].toInt())},
              {"guild_name", params["guildName"].text()},
              {"server_name", params["serverName"].text()}});
    setPlayerAvatar(*node("avatar"), {.avatarId = params["avatar"].toInt(),
                                      .avatarFrameId = params["avatarFrame"].toInt()});
    const std::optional<int> mode =
        params.has("mode") ? std::optional(params["mode"].toInt()) : std::nullopt;
    const Done goOn = always([this] { after(params_["delay"].number(1), [this] { handOver(); }); });
    model<RegionArena>().startFight(mode, goOn.after(*this, [this](const Value& reply) {
      isBackendBattle_ = reply["is_back_battle"];
    }));
  }

  void handOver() {
    const Value& enemyID = params_["playerID"];
    vyn::openWindow("select_team_rearena",
                    {{"type", SelectTeamType::REGION_ARENA},
                     {"campaignType", CampaignType::REGION_ARENA},
                     {"fighterInfo", {{"my_id", selfPlayer().playerID}, {"enemy_id", enemyID}}},
                     {"enemyHeroes", params_["heros"]},
                     {"pet_info", params_["pet_info"]},
                     {"firstSelect", dice().real() < 0.5 ? 0 : 1},
                     {"mode", params_["mode"]},
                     {"enemyID", enemyID},
                     {"pet_id", params_["pet_id"]},
                     {"isBackendBattle", isBackendBattle_},
                     {"enemyGuildName", params_["guildName"]},
                     {"enemyName", params_["playerName"]},
                     {"enemyServerName", params_["serverName"]},
                     {"selfRegionName", params_["selfRegionName"]},
                     {"enemyRegion", params_["enemyRegion"]}});
    close();
  }

  Value params_, isBackendBattle_ = 1;
};
WINDOW(FoundEnemyWindow)

// The team for a ranked fight, or the defence, out of the heroes as they are on the arena's
// standard. The side that has to choose first (firstSelect) doesn't see all of the opponent's.
class SelectTeamRearenaWindow : public PvpSelectTeamWindow {
 public:
  SelectTeamRearenaWindow() : PvpSelectTeamWindow(Look::Older) {}

 private:
  bool isDefence() const { return type == SelectTeamType::REGION_ARENA_DEFENSE; }
  bool isPractice() const { return params_["mode"].toInt() == RegionArenaMode::PRACTISE; }

  void readParams(const Value& params) override {
    constexpr int petAndTwoHeroes = 3;
    PvpSelectTeamWindow::readParams(params);
    params_ = params;
    regionAwards = region_.awards;
    roster_ = regionRoster(selfPlayer().getHeros(), regionAwards);
    showEnemy = !isDefence();
    enemyPets_ = regionPetOf(params["pet_info"]);
    hide_counts = params["firstSelect"].toInt() == 1 ? petAndTwoHeroes : 0;
    beginWithLastTeam();
  }

  // An attack begins with the team of the last one, and the first with the defence.
  void beginWithLastTeam() {
    std::vector<std::vector<int>> last;
    if (!isDefence()) last = db::record<Formation>().getFormationData(campaignType);
    if (last.empty()) {
      const int64_t petID = params_["pet_id"].integer(region_.getPetID());
      last = {region_.getDefenceFormation().integers(), {static_cast<int>(petID)}};
    }
    last.resize(2);
    preHeros_ = pickByIDs(roster_, last[0]);
    for (int id : last[1]) {
      if (const Ref<Pet> pet = selfPlayer().getPetByID(id)) prePet_ = {regionPet(*pet)};
    }
  }

  Heroes getHeros() const override { return roster_; }

  Pets getPets() const override {
    Pets pets;
    for (const Ref<Pet>& pet : selfPlayer().getPets()) {
      if (pet->isBorn() == 1) pets.push_back(regionPet(*pet));
    }
    return pets;
  }

  void initTextOfList() override {
    constexpr Point besideTheEnemy{988, 576};
    showLine(hide_counts > 0 ? tr("REGION_ARENA_YOU_FIRST") : "");
    node("lev_limit_txt")->setPosition(besideTheEnemy);
  }

  Ref<Button> getBattleBtn() override {
    if (!isDefence()) return PvpSelectTeamWindow::getBattleBtn();
    return useOkButton(
        [this] { region_.saveArenaDefendceFormation(fightParams(), ifOk([this] { close(); })); });
  }

  void startBattle() override {
    recordFormation();
    BattleParams battle = battleParams();
    battle.set("battleType", BattleType::CreateReport)
        .set("isRegionArenaTest", isPractice() ? 1 : 0)
        .set("oldStar", region_.getStar())
        .set("enemy_id", params_["enemyID"]);
    if (params_["isBackendBattle"].toInt(1) == 0) return showFight(battle);
    const auto fought = [this, battle](const Value& reply) {
      if (reply.has("arena_info")) region_.setStar(reply["arena_info"]["star"].toInt());
      // The fight counts also when its report can't be shown, so there is nothing left to choose.
      const std::function<void()> gaveUp = [window = name()] { closeWindow(window); };
      showFight(
          Value(battle).set("battle_report", reply["battle_report"].text()).set("gaveUp", gaveUp));
    };
    region_.fight(fightParams().set("is_practice", isPractice()),
                  ifOk(fought, [this] { battleBegan = false; }));
  }

  void showFight(BattleParams battle) const {
    battle.set("isNewLoading", true)
        .set("myName", selfPlayer().playerName)
        .set("myGuild", model<SelfGuild>().guild_name)
        .set("selfRegionName", params_["selfRegionName"])
        .set("enemyName", params_["enemyName"])
        .set("enemyGuild", params_["enemyGuildName"])
        .set("enemyRegionName", params_["enemyServerName"]);
    WindowManager::get().hideAllWindows();
    LoadingProxy::get().openBattleLoading(battle);
  }

  RegionArena& region_ = model<RegionArena>();
  Value params_;
  Heroes roster_;
};
WINDOW(SelectTeamRearenaWindow)

void sendRegionReport(Fight& fight) {
  if (fight.params["isRegionArenaTest"] != Value(0)) return fight.reportCreated({});
  const Value result{{"report_hero_data", heroData(fight)},
                     {"battle_report", fight.writeReport()},
                     {"star", fight.getBattleStar()},
                     {"lib_mission_formations", fight.libraryFormations}};
  model<RegionArena>().fightResult(
      {{"battle_result", result}, {"enemy_id", fight.params["enemy_id"]}},
      whenRecorded(fight, [&fight](const Value& reply) {
        RegionArena& region = model<RegionArena>();
        region.setStar(reply["arena_info"]["star"].toInt(region.getStar()));
        fight.reportCreated(reply);
      }));
}

Value statusAfterRankedFight(const BattleParams& replay) {
  return {{"mode", replay["isRegionArenaTest"]},
          {"oldStar", replay["oldStar"]},
          {"newStar", model<RegionArena>().getStar()},
          {"isWin", replay["reportStar"].toInt() > 0}};
}

const Registered<BattleMode> rankedFights{{.types = {CampaignType::REGION_ARENA},
                                           .hiddenResult = sendRegionReport,
                                           .returnStatus = statusAfterRankedFight}};

// The stars before the fight turn into those after it.
class RegionArenaResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int before = params["oldStar"].toInt(), now = params["star"].toInt();
    const bool hasWon = params["battleResult"].toInt() == 1;
    setShown({{"won", hasWon}, {"lost", !hasWon}});
    setTexts({{"change", now == before ? tr("REGION_ARENA_STARS_SAME")
                                       : tr("REGION_ARENA_STARS_CHANGE", before, now)}});
    showRegionLevel(*this, before);
    onTap("ok_btn", [this] { close(); });
    if (now == before) return;
    after(0.7, [this, now] {
      showRegionLevel(*this, now);
      for (const char* name : {"badge", "stars"}) {
        node(name)->run(sequence(scaleTo(0.1, 1.25f), ease(Ease::BackOut, scaleTo(0.3, 1))));
      }
    });
  }
};
WINDOW(RegionArenaResultWindow)

}  // namespace
}  // namespace vyn
