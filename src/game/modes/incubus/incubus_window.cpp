#include "base/assets/preload.h"
#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/windows/scenes.h"
#include "game/battle/team/select_team_window.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/common/ladder_window.h"
#include "game/modes/incubus/incubus.h"
#include "game/modes/incubus/incubus_tables.h"
#include "game/shops/energy/energy.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The chosen team is the bench, and the best of those who stay at home are its reserves.
class DefenceSelectTeam : public SelectTeamWindow {
  void requestFight(BattleParams battle) override {
    Ask(*this, mid::UNLIMIT_START_FIGHT,
        {{"incubus_id", campaignID}, {"formation", battle["formation"]}})
        .then(ifStarted([this](const Value& reply) { enterDefence(reply["drops"]); }));
  }

  std::vector<Ref<Hero>> reserves() const {
    constexpr size_t max = 5;
    const auto bench = selectedHeros();
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    std::erase_if(heroes,
                  [&](const Ref<Hero>& hero) { return isInTable(bench, hero) || isBanned(*hero); });
    std::ranges::sort(heroes, heroNormalSort);
    heroes.resize(std::min(heroes.size(), max));
    return heroes;
  }

  void enterDefence(const Value& drops) {
    const IncubusTable& trials = *tables::incubusTable;
    const Value params{{"id", campaignID},
                       {"herosA", selectedHeros()},
                       {"supportHeros", reserves()},
                       {"partner", trials.partner(campaignID)},
                       {"guard", trials.guard(campaignID)},
                       {"drops", drops}};
    std::vector<int> characters = trials.monsterShow(campaignID);
    characters.push_back(trials.partner(campaignID));
    for (const char* part : {"herosA", "supportHeros"}) {
      for (const Value& hero : params[part]) characters.push_back(hero.as<Hero>()->getTableID());
    }
    WindowManager::get().deleteWindowHistory(name());
    setReturnWindow("unlimitchallenge", {{"trial", campaignID}});
    preloadCharacters(characters,
                      [params] { director().pushScene(makeScene("BattleUnlimit", params)); });
  }
};
SELECT_TEAM(DefenceSelectTeam, SelectTeamType::INCUBUS)

// "unlimitchallenge": the trials of the endless defence. It opens at `trial`, else at the hardest
// that the player's level allows.
class UnlimitChallengeWindow : public LadderWindow {
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.title = tr("INCUBUS_TITLE")});
    const auto hardest =
        std::ranges::find_if(trials_.id_list(), [this](int id) { return isOpen(id); });
    showLadder(params["trial"].toInt(hardest == trials_.id_list().end() ? 0 : *hardest));
  }

  bool isOpen(int id) const { return selfPlayer().lev >= trials_.openLev(id); }
  // Not every server sends how many waves the best fight has passed.
  std::string bestOf(int id) const {
    const Value best = incubus_.getInfoById(id)["best"];
    return best.isNothing() ? "" : tr("INCUBUS_BEST", best.toInt(), wavesOfTrial(id));
  }
  bool canSweep(int id) const {
    return incubus_.getInfoById(id)["best"].toInt(wavesOfTrial(id)) >= wavesOfTrial(id);
  }
  static int wavesOfTrial(int id) { return tables::incubusMonsterTable->waveCount(id); }

  std::vector<Rung> rungs() const override {
    std::vector<Rung> all;
    for (int id : trials_.id_list()) {
      all.push_back({id, trials_.name(id),
                     isOpen(id) ? bestOf(id) : tr("LADDER_OPENS_AT", trials_.openLev(id)),
                     isOpen(id), trials_.enemy(id)});
    }
    std::ranges::reverse(all);
    return all;
  }

  Panel panelOf(int id) override {
    const bool canTry = isOpen(id) && incubus_.times > 0;
    const int energy = trials_.energyCost(id);
    return {trials_.name(id),
            tr("INCUBUS_DESC", tables::hero->name(trials_.partner(id)), wavesOfTrial(id)),
            trials_.enemy(id),
            defenceGround,
            possibleRewards(trials_.awardShow(id)),
            isOpen(id) ? Fact{triesIcon, tr("LADDER_TRIES"), incubus_.times}
                       : levelFact(trials_.openLev(id)),
            {{"fight", tr("MAP_FIGHT"), [this, id] { fight(id); }, canTry, energy, "energy"},
             {"sweep", tr("LADDER_SWEEP"), [this, id] { sweep(id); }, canTry, energy, "energy"},
             {"buy", tr("LADDER_BUY"), [this] { buy(); }, isOpen(id), price()}}};
  }

  bool hasEnergy(int id) {
    if (selfPlayer().getEnergy() >= trials_.energyCost(id)) return true;
    offerEnergy(*this);
    return false;
  }

  void fight(int id) {
    if (!hasEnergy(id)) return;
    openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::INCUBUS},
                                           {"campaignType", CampaignType::INCUBUS},
                                           {"campaignID", id},
                                           {"banPet", true},
                                           {"bannedHeros", trials_.banList(id)}});
  }

  void sweep(int id) {
    if (!canSweep(id)) return toast(tr("INCUBUS_SWEEP_LOCKED"));
    if (!hasEnergy(id)) return;
    incubus_.sweep(id, ifOk([this] { refreshLadder(); }));
  }

  int price() const { return tables::refreshCost->incubusBuyCost(incubus_.buyPre + 1); }

  void buy() {
    const int price = this->price();
    if (incubus_.buyPre >= tables::vip->incubusReset(selfPlayer().vip)) {
      return tellSoldOut(tr("LADDER_SOLD_OUT"));
    }
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("LADDER_BUY_QUESTION", price)},
          [this] { incubus_.buyTimes(ifOk([this] { refreshLadder(); })); });
  }

  const IncubusTable& trials_ = *tables::incubusTable;
  Incubus& incubus_ = model<Incubus>();
};
WINDOW(UnlimitChallengeWindow)

void loadDefences(Done done) { model<Incubus>().loadIncubusInfos(done); }

const Registered<Feature> defenceFeature{
    {.name = "unlimitchallenge", .function = FunctionID::ID_DEFENCE, .load = loadDefences}};
const Registered<ReopenAfterBattle> defenceRestore{
    {.names = {"unlimitchallenge"},
     .order = 12,
     .load = loadDefences,
     .open = [](const SuspendedWindow& window, const Value&) {
       openWindow("time_travel");
       openWindow(window.name, window.params, window.opened);
     }}};
const Registered<HomeButton> defenceButton{{.id = "unlimitchallenge",
                                            .place = "trials",
                                            .order = 60,
                                            .text = "INCUBUS_TITLE",
                                            .picture = "images/icon/function/endless_defence.png",
                                            .function = FunctionID::ID_DEFENCE}};

}  // namespace
}  // namespace vyn
