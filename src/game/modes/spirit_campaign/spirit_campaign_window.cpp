#include "base/names/window_names.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/battle_table.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/common/ladder_window.h"
#include "game/state/hero/spirit_tables.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/SelectTeamType.h"
#include "names/mid.h"

namespace vyn {
namespace {

// "hunqi_campaign": the stages in which spirit equipment is won. Its params are the server's reply.
// Where its `passed` doesn't say how many of them the player has won, the server decides. After a
// fight they name the `stage` that was fought again, which stays chosen.
class HunqiCampaignWindow : public LadderWindow {
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.title = tr("SPIRIT_STAGE_TITLE")});
    const std::vector<int>& ids = stages_.ids();
    const int last = static_cast<int>(ids.size());
    isProgressKnown_ = params.has("passed");
    next_ = params["passed"].toInt(last) + 1;
    showLadder(params["stage"].toInt(nth(ids, isProgressKnown_ ? std::min(next_, last) : 1)));
  }

  int placeOf(int id) const {
    return static_cast<int>(std::ranges::find(stages_.ids(), id) - stages_.ids().begin()) + 1;
  }

  std::vector<Rung> rungs() const override {
    std::vector<Rung> all;
    for (int id : stages_.ids()) {
      all.push_back(sequentialRung(id, stages_.name(id), placeOf(id), next_));
      all.back().monster = stages_.model(id);
      if (!isProgressKnown_) all.back().note = {};
    }
    return all;
  }

  Panel panelOf(int id) override {
    const bool hasLevel = selfPlayer().lev >= stages_.level(id);
    return {stages_.name(id),
            stages_.desc(id),
            stages_.model(id),
            nth(tables::battle->maps(stages_.battle(id)), 1),
            possibleRewards(placeOf(id) < next_ ? TableList<int>(stages_.display(id).integers())
                                                : stages_.initDisplay(id)),
            hasLevel ? Fact{spiritEnergy, tr("SPIRIT_STAGE_HAVE"), selfPlayer().getSpiritEnergy()}
                     : levelFact(stages_.level(id)),
            {{"fight", tr("MAP_FIGHT"), [this, id] { fight(id); }, hasLevel && placeOf(id) <= next_,
              stages_.winCostNum(id), spiritEnergy, selfPlayer().getSpiritEnergy()}}};
  }

  void fight(int id) {
    if (selfPlayer().getSpiritEnergy() < stages_.winCostNum(id)) {
      return toast(tr("SPIRIT_STAGE_NO_ENERGY"));
    }
    const bool isRepeated = placeOf(id) < next_;
    WindowManager::get().addWindowHistory(name(), {{"stage", isRepeated ? id : Value()}}, {});
    openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::HUNQI},
                                           {"campaignType", CampaignType::HUNQI},
                                           {"campaignID", id},
                                           {"battleID", stages_.battle(id)}});
  }

  static constexpr const char* spiritEnergy = "images/icon/eco/spirit_energy.png";
  const SpiritCampaignTable& stages_ = *tables::spiritCampaign;
  bool isProgressKnown_ = false;
  int next_ = 1;  // the place of the first that isn't won
};
WINDOW(HunqiCampaignWindow)

void hunqiResult(Fight& fight, bool) {
  const Value request{{"campaign_id", fight.campaignID()},
                      {"star", fight.getBattleStar()},
                      {"campaign_type", fight.campaignType()},
                      {"partner_ids", splitToNumber(fight.params["formation"].text(), '|')},
                      {"pet_id", ownPetIDOf(fight)}};
  submitResult(fight, mid::HUNQI_FIGHT_RESULT, request, [&fight](const Value& reply) {
    fight.rewards.add(reply["items"]);
    fight.rewards.add(reply["spirit_items"]);
    finishAfter(fight, 2);
  });
}
const Registered<BattleMode> spiritMode{{.types = {CampaignType::HUNQI}, .result = hunqiResult}};

void loadSpiritStages(Done done) { Ask(selfPlayer(), mid::HUNQI_GET_CAMPAIGN_INFO).then(done); }

const Registered<Feature> spiritFeature{
    {.name = "hunqi_campaign",
     .function = FunctionID::ID_HUNQI,
     .load = loadSpiritStages,
     .open = [](const Value&, const Value& reply) { openWindow("hunqi_campaign", reply); }}};
const Registered<ReopenAfterBattle> spiritRestore{
    {.names = {"hunqi_campaign"},
     .load = loadSpiritStages,
     .open = [](const SuspendedWindow& window, const Value& reply) {
       openWindow(window.name, Value(reply).set("stage", window.params["stage"]));
     }}};
const Registered<HomeButton> spiritButton{{.id = "hunqi_campaign",
                                           .place = "wonders",
                                           .order = 80,
                                           .text = "SPIRIT_STAGE_TITLE",
                                           .picture = "images/icon/function/spirit_trial.png",
                                           .function = FunctionID::ID_HUNQI}};

}  // namespace
}  // namespace vyn
