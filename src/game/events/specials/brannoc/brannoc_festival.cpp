#include "game/events/specials/brannoc/brannoc_festival.h"

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/loading_proxy.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity_fields.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/send_result.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "names/Activities.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"

namespace vyn {

MODEL(BrannocFestival)

BrannocFestival::BrannocFestival() : EventModel(Activities::BrannocFestival) {}

std::vector<int> BrannocFestival::idsIn(const char* detail) const {
  return splitToNumber(details()[detail].text(), '|');
}

// -- The road

void BrannocFestival::goForward(Value params, Done done) {
  ask(mid::BRANNOC_GO_FORWARD, std::move(params))
      .grant("awards")
      .onOk(keeps("campaign_id", "event_id", "partner_ids", "status", "walk"))
      .then(std::move(done));
}

int BrannocFestival::currentHero() const {
  const std::vector<int> team = teamIDs();
  const int chosen = details()["current_hero"].toInt();
  return isInTable(team, chosen) ? chosen : nth(team, 1);
}

void BrannocFestival::fight(int battle, int story, int nextLine) {
  storyID = story;
  playingIndex = nextLine;
  WindowManager::get().hideAllWindows();
  LoadingProxy::get().openBattleLoading({{"campaignType", CampaignType::BRANNOC_FESTIVAL},
                                         {"campaignID", campaignID()},
                                         {"battleID", battle},
                                         {"battleType", BattleType::CreateReport},
                                         {"herosA", teamHeros()},
                                         {"herosB", monstersOf(battle)},
                                         {"returnWindow", "brannoc_main"}});
}

namespace {

// Only a defeat is reported at once: after a win the event's story continues first.
void endFestivalFight(Fight& fight) {
  BrannocFestival& fair = model<BrannocFestival>();
  const BrannocFestival::FightResult result{
      .campaignID = fair.campaignID(),
      .eventID = fair.eventID(),
      .star = fight.getBattleStar(),
      .story = fair.storyID,
      .line = fair.playingIndex,
      .proof = {{"battle_id", fight.battleID()}, {"report", fight.writeReport()}}};
  const auto finish = [&fight, &fair, result] {
    fair.result = result;
    fight.reportCreated();
  };
  if (result.star > 0) return finish();
  fair.goForward({{"campaign_id", result.campaignID}, {"event_id", result.eventID}, {"is_succ", 0}},
                 whenRecorded(fight, [finish](const Value&) { finish(); }));
}
const Registered<BattleMode> festivalFights{
    {.types = {CampaignType::BRANNOC_FESTIVAL}, .hiddenResult = endFestivalFight}};

}  // namespace

// -- The team

std::function<void(const Value&)> BrannocFestival::offersGroup() {
  return [this](const Value& reply) {
    const std::vector<std::string> group = flagsIn(reply["partner_ids"]).texts();
    set("random_ids", joinText(group, "|"));
    set("cur_select", "");
  };
}

std::function<void(const Value&)> BrannocFestival::keepsGroup() {
  return [this](const Value& reply) {
    for (const char* field : {"cur_select", "random_ids"}) set(field, reply[field].text());
  };
}

void BrannocFestival::playChangeTeam() {
  if (!lastGroupIds().empty()) return selectLastTeam();
  if (freeChangeTimes() > 0) return buyAndSelectTeam();
  const int price = tables::misc->brannocTeamChange;
  offer(*this,
        {.cost = {{CRYSTAL_ICON, price}},
         .words = tr("SURE_COST_CHANGE_GROUP", price),
         .checksFundsFirst = true},
        [this] { buyAndSelectTeam(); });
}

void BrannocFestival::selectLastTeam() {
  openWindow("brannoc_select_hero",
             {{"ids", lastGroupIds()}, {"cur_select", currentSelectedIds()}});
}

void BrannocFestival::buyAndSelectTeam() {
  getRandomTeam(doneIfOk(*this, [this] { selectLastTeam(); }));
}

bool BrannocFestival::isHaveBrannoc() const {
  return static_cast<bool>(selfPlayer().getHeroIgnoreAwaken(tables::misc->brannocTableID));
}

// -- What is paid

// A match whose reply is lost may have been fought all the same, so the request isn't retried.
void BrannocFestival::payTicket(Ask& ask) {
  ask.quiet().noRetryPrompt().spend(tables::misc->brannocMatchTicket, 1);
}
void BrannocFestival::payTornTicket(Ask& ask) { ask.spend(tables::misc->brannocBrokenCard, 1); }

}  // namespace vyn
