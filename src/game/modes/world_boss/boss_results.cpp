#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/state/player/missing_rewards.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// What ends a fight against any of the three: the damage, the rank, the player ranked just above,
// and what was won.
class BossBattleOverWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    // The founders' fair has other names for its figures.
    const auto figure = [&params](const char* name, const char* atFair) {
      return params[params.has(name) ? name : atFair].integer();
    };
    if (params.has("total_damage")) setTexts({{"total_title", tr("BOSS_TOTAL_EVER")}});
    const int rank = params["my_rank"].toInt();
    setTexts({{"damage", figure("hurt", "self_damage")},
              {"total", figure("total_hurt", "total_damage")},
              {"rank", rank > 0 ? Value(rank) : "-"}});
    setShown({{"above", params.has("pre_name")}, {"first", !params.has("pre_name") && rank == 1}});
    if (params.has("pre_name")) {
      setTexts({{"above_text", tr("BOSS_ABOVE", params["pre_rank"].toInt(),
                                  params["pre_name"].text(), figure("pre_hurt", "pre_damage"))}});
      PlayerAvatar face = PlayerAvatar::of({{"avatar_id", params["pre_avatar"]},
                                            {"avatar_frame_id", params["pre_avatar_frame"]},
                                            {"lev", params["pre_lev"]}});
      face.playerInfo = {};
      setPlayerAvatar(*node("face"), face);
    }
    showRewards(*node("awards"), rewardsOf(params["awards"]));
    onTap("btn_data", [this, params] {
      openWindow("battle_result_data", {{"herosA", params["fighterA"]},
                                        {"herosB", params["fighterB"]},
                                        {"petA", params["petA"]}});
    });
    onTap("btn_return", [this] { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); });
  }
};
WINDOW(BossBattleOverWindow)

BattleMode scoreBossMode(int type, int resultMid, void (*finish)(Fight&, const Value&)) {
  auto result = [=](Fight& fight, bool exited) {
    Value request{{"campaign_id", fight.campaignID()},
                  {"total_damage", bossDamage(fight).total()},
                  {"campaign_type", type},
                  {"formation", fight.params["fightParams"]["formation"]}};
    addRentHero(request, fight);
    addRentPet(request, fight);
    submitResult(fight, resultMid, request, [=, &fight](const Value& reply) {
      fight.rewards.add(reply["award"]["awards"]);
      reloadIfRewardsMissing(reply);
      if (exited) return fight.leave();
      finishAfter(fight, 2, [=, &fight] { finish(fight, reply); });
    });
  };
  return {.types = {type}, .result = result};
}

const Registered<BattleMode> worldBossMode{
    scoreBossMode(CampaignType::ELEMENT, mid::WORLD_BOSS_FIGHT_RESULT, finishElement)};
const Registered<BattleMode> nianMode{
    scoreBossMode(CampaignType::NIAN_BOSS, mid::NIAN_BOSS_FIGHT_RESULT, finishNianBoss)};
const Registered<BattleMode> thiefMode{
    scoreBossMode(CampaignType::THIEF_BOSS, mid::NIAN_BOSS_FIGHT_RESULT, finishThiefBoss)};

}  // namespace
}  // namespace vyn
