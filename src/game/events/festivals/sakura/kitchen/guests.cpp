#include "base/figures/hero_animation.h"
#include "base/tables/misc.h"
#include "game/battle/results/fight_end.h"
#include "game/events/festivals/sakura/kitchen/fights.h"
#include "game/home/restore.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

// Who comes to eat: guests with a gift, and rivals who want to cook better.
namespace vyn {
namespace {

// -- "sakura_enjoy": the choice of the dish to serve.

void receive(int guest, const Value& awards) {
  openWindow("sakura_enjoy_playing", {{"case", guest},
                                      {"model", tables::activitySakura2Case->getRandomModel(guest)},
                                      {"awards", awards}});
}

// Nobody else comes while a rival waits.
bool meetRival() {
  const int rival = model<Sakura>().eventType();
  if (rival != 0) receive(rival, {});
  return rival != 0;
}

void serve(int dish, const Done& done) {
  if (meetRival()) return;
  Sakura& kitchen = model<Sakura>();
  const auto receiveGuest = [done](const Value& reply) {
    done(error::OK, reply);
    receive(reply["case_id"].toInt(), reply["awards"]);
  };
  kitchen.openEvent(dish, doneIfOk(kitchen, receiveGuest, done));
}

void openDishes(const Value&, const Value&) {
  if (meetRival()) return;
  Sakura& kitchen = model<Sakura>();
  const auto dishes = [] {
    std::vector<BoardCell> cells;
    for (int dish : tables::activitySakura2Cook->ids()) {
      const int64_t count = itemCount(dish);
      if (count > 0) cells.push_back({.id = dish, .reward = {dish, count}});
    }
    return cells;
  };
  openBoard(kitchen,
            {.title = "SAKURA_ENJOY",
             .note = [] { return tr("SAKURA_ENJOY_NOTE"); },
             .buttons = {{.caption = "KITCHEN_GO", .action = [] { openFeature("sakura_main"); }}},
             .follows = &kitchen,
             .window = "sakura_enjoy"},
            {.cells = dishes,
             .tap = [](const BoardCell& cell, const Done& done) { serve(cell.id, done); }});
}
const Registered<Feature> dishesToServe{{.name = "sakura_enjoy", .open = openDishes}};

// -- "sakura_enjoy_playing" {case, model, awards}: the table under the blossoms. After the fight
// with a rival it opens again with isOver.

class SakuraEnjoyPlayingWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const ActivitySakura2CaseTable& cases = *tables::activitySakura2Case;
    const int guest = params["case"].toInt();
    const bool isOver = static_cast<bool>(params["isOver"]);
    const bool isRival = cases.isRival(guest) && !isOver;
    setTexts({{"words", isOver ? tr("SAKURA_RIVAL_OVER") : cases.desc(guest)}});
    setShown({{"fight", isRival}, {"ok", !isRival}});
    addFigure("guest", params["model"].toInt(), 1.3f);
    const std::vector<int>& hosts = tables::misc->activitySakura2SitModel;
    for (int place = 1; place <= std::min<int>(2, std::ssize(hosts)); ++place) {
      addFigure("host_" + std::to_string(place), nth(hosts, place), 0.95f);
    }
    showRewards(*node("awards"), rewardsOf(params["awards"]));
    onTap("ok", [this] { close(); });
    onTap("fight", [guest] {
      const MiscTable& misc = *tables::misc;
      chooseTeam(CampaignType::SAKURA2_COMPETITOR, 0, misc.getValue("sakura_rival_battle").toInt(),
                 tables::activitySakura2Case->rivals(guest),
                 misc.getValue("sakura_rival_pet").toInt());
    });
  }

  void addFigure(const std::string& place, int modelID, float size) {
    const Ref<HeroAnimation> figure = make<HeroAnimation>(0, modelID, size);
    node(place)->addChild(figure);
    figure->idle();
  }
};
WINDOW(SakuraEnjoyPlayingWindow)

const Registered<BattleMode> rivalFights{makeBattleMode(
    {.types = {CampaignType::SAKURA2_COMPETITOR},
     .send = [](const Value& told, Done done) { model<Sakura>().getReward(told, std::move(done)); },
     .report = [](const Fight& fight) -> Value {
       return {{"award_id", 2}, {"sub_award_id", fight.getBattleStar()}};
     }})};

const Registered<ReopenAfterBattle> backToTheTable{
    {.names = {"sakura_enjoy_playing"}, .open = [](const SuspendedWindow& window, const Value&) {
       openWindow("sakura_enjoy_playing", Value(window.params).set("isOver", true));
     }}};
const Registered<ReopenAfterBattle> backToTheKitchen{
    {.names = {"sakura_main", "sakura_enjoy"},
     .open = [](const SuspendedWindow& window, const Value&) { openFeature(window.name); }}};

}  // namespace
}  // namespace vyn
