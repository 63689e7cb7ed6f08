#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/coop/illusion/illusion.h"
#include "game/coop/illusion/illusion_views.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {
namespace {

// "illusion_battle_result": also the best damage, the rank, and the player ranked just above.
class IllusionBattleResultWindow : public IllusionEndWindow {
  void willOpen(const Value& params) override {
    IllusionEndWindow::willOpen(params);
    const int rank = params["rank"].toInt();
    setTexts({{"best", params["damageHighest"].integer()}, {"rank", rank > 0 ? Value(rank) : "-"}});
    setShown({{"above", params.has("pre_name")}, {"first", rank == 1}});
    if (!params.has("pre_name")) return;
    setTexts(
        {{"above_text", tr("BOSS_ABOVE", params["pre_rank"].toInt(),
                           inOneLine(params["pre_name"].text()), params["pre_damage"].integer())}});
    setPlayerAvatar(*node("face"), {.avatarId = params["pre_avatar"].toInt(),
                                    .avatarFrameId = params["pre_avatar_frame"].toInt(),
                                    .level = params["pre_lev"].toInt(),
                                    .conquerLev = params["conquer_lev"].toInt(),
                                    .conquerLoopID = params["conquer_loop_id"].toInt(),
                                    .showLevel = true});
  }
};
WINDOW(IllusionBattleResultWindow)

void illusionResult(Fight& fight, bool exited) {
  Value request = illusionFightRequest(fight);
  request.set("cost_time", fight.battle().count()).set("pet_id", ownPetIDOf(fight));
  submitResult(fight, mid::ILLUSION_FIGHT_RESULT, request, [&fight, exited](const Value& reply) {
    if (exited) return fight.leave();
    finishAfter(fight, 2, [&fight, reply] { finishIllusion(fight, reply); });
  });
}

void illusionCooperationResult(Fight& fight, bool) {
  finishIllusion(fight, model<Illusion>().getDamageResult());
}

const Registered<BattleMode> illusionAlone{
    {.types = {CampaignType::ILLUSION}, .result = illusionResult}};
const Registered<BattleMode> illusionTogether{{.types = {CampaignType::ILLUSION_COOPERATION},
                                               .result = illusionCooperationResult,
                                               .endsReplays = true}};

}  // namespace
}  // namespace vyn
