#include <numeric>

#include "base/widgets/frames.h"
#include "game/battle/results/fight_end.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/party_board.h"
#include "game/events/specials/ferrow/party_view.h"
#include "game/events/specials/ferrow/provisions.h"
#include "game/events/specials/ferrow/road.h"
#include "game/events/specials/ferrow/road_stage.h"
#include "game/events/specials/ferrow/stop_view.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// "ferrow_new_adventure": the party on its way. It shows what lies before it, and what can be done.
class FerrowNewAdventureWindow : public BaseWindow {
  struct Choice {
    std::string caption;
    std::function<void()> act;
  };

  void willOpen(const Value&) override {
    background().as<PageFrame>()->setBackdrop("images/maps/map_images/" + road_.coast() + ".png");
    stage_.emplace(*node("stage"));
    addTopSidebar(*this, {.rule = "FERROW_RULE",
                          .ruleTitle = "FERROW_ROAD",
                          .money = {{.money = "ferrow_shell",
                                     .amount = [this] { return int64_t{road_.shells()}; }}}});
    follow(road_);
    // Reloads the map, which now shows what was seen ahead.
    onTap("spy", [this] { road_.spy(ifOk([this] { road_.load({}); })); });
    onTap("bag", [this] { openBag(*this); });
    onTap("hurry", [this] { confirm(tr("FERROW_HURRY_ASK"), [this] { hurryOn(); }); });
  }

  void showState() override {
    node<CurrencyBar>("eco_sidebar")->update();
    showRoad();
    const std::vector<Ref<Hero>> party = road_.getMemberHeros();
    showParty(*list("members"), party, true);
    stage_->showParty(party);
    showScene();
    setTexts({{"spy", tr("FERROW_SPY", road_.spies())}});
    const bool isOnRoad = road_.isOnRoad();
    setShown({{"spy", isOnRoad && road_.spies() > 0 && road_.point() < ferrow::roadLength},
              {"bag", isOnRoad},
              {"hurry", isOnRoad && road_.checkIsPass() && road_.point() < ferrow::roadLength}});
  }

  // -- The road

  void showRoad() {
    std::vector<int> points(ferrow::roadLength);
    std::iota(points.begin(), points.end(), 1);
    list("points")->show(points, [](LayoutHost& cell, int point) { showStop(cell, point); });
  }

  // -- What lies before the party

  void showScene() {
    const int event = road_.getEventID(), dialogue = road_.dialogue();
    std::string title = tables::ferrowMazeEvent->name(event);
    std::string text = dialogue != 0 ? tables::ferrowEventDialog->dialog(dialogue)
                                     : tables::ferrowMazeEvent->desc(event);
    if (event == 0) {
      const bool isOnRoad = road_.isOnRoad();
      title = tr(isOnRoad ? "FERROW_WAY" : "FERROW_HOME");
      text = isOnRoad                  ? tr("FERROW_WAY_TEXT", ferrow::roadLength - road_.point())
             : road_.checkIsComplete() ? tr("FERROW_HOME_TEXT")
                                       : tr("FERROW_ALL_FELL");
    } else if (road_.checkFightFail()) {
      text = tr("FERROW_LOST_TEXT");
    }
    setTexts({{"title", title}, {"story", text}});
    stage_->meet(event);
    showChoices(choices(event, dialogue));
  }

  // The fewer there are, the larger are their buttons.
  void showChoices(const std::vector<Choice>& choices) {
    const float pitch = 156 / std::max<float>(choices.size(), 1);
    for (size_t i = 0; i < 3; ++i) {
      const std::string name = "choice_" + std::to_string(i + 1);
      const bool isThere = i < choices.size();
      setShown({{name, isThere}});
      if (!isThere) continue;
      setTexts({{name, choices[i].caption}});
      Node& button = *node(name);
      button.setContentSize({button.contentSize().width, std::min(pitch - 2, 62.0f)});
      button.setPosition(button.position().x, 170 - pitch * (i + 0.5f));
      onTap(name, choices[i].act);
    }
  }

  std::vector<Choice> choices(int event, int dialogue) {
    if (!road_.isOnRoad()) return {{tr("FERROW_TO_PARTY"), [this] { goHome(); }}};
    if (event == 0) return onTheWay();
    if (road_.isTried() == 1 || road_.isCanAvoid())
      return {{tr(road_.isCanAvoid() ? "FERROW_AVOIDED" : "FERROW_SEEN"), [this] { face(); }}};
    if (dialogue != 0) return {{tr("FERROW_CONTINUE"), [this, dialogue] { goOn(dialogue); }}};

    std::vector<Choice> choices;
    const int type = tables::ferrowEvent->type(event);
    if (type == FerrowEventTable::Fog) {
      choices.push_back({tr("FERROW_LOOK"), [this] { road_.selectBranch(); }});
    }
    if (type == FerrowEventTable::Storm) {
      choices.push_back({tr("FERROW_THROUGH"), [this] { face(); }});
    }
    for (int index = 1; const std::string& words : tables::ferrowMazeEvent->choice(event)) {
      choices.push_back({words, [this, event, index] { choose(event, index); }});
      ++index;
    }
    if (type == FerrowEventTable::Stall) {
      choices.push_back({tr("FERROW_STALL"), [this] { openStall(*this); }});
    }
    const int chance = ferrow::chanceToAvoid(road_.getMemberInfos(), event);
    if (chance > 0 && road_.isTried() == 0) {
      choices.push_back(
          {tr(type == FerrowEventTable::Storm ? "FERROW_SHELTER" : "FERROW_SLIP", chance),
           [this] { slipPast(); }});
    }
    return choices;
  }

  std::vector<Choice> onTheWay() {
    std::vector<Choice> choices{{tr("FERROW_GO_ON"), [this] { road_.getEvent(); }}};
    if (road_.getExtraPatnerNum() > 0) {
      choices.push_back({tr("FERROW_FRIEND"), [this] { chooseFriend(*this); }});
    }
    return choices;
  }

  // -- Choices

  void choose(int event, int index) {
    const int dialogue = nth(tables::ferrowMazeEvent->dialog(event), index);
    const std::string& kind =
        tables::ferrowEventResultType->resultType(tables::ferrowEventDialog->resultType(dialogue));
    if (kind == "fight") return fight(dialogue);
    road_.selectDialog(index);
  }

  void goOn(int dialogue) {
    if (!tables::ferrowEventDialog->next(dialogue).empty()) return road_.selectDialog(1);
    const int kind = tables::ferrowEventDialog->resultType(dialogue);
    const int amount = ferrow::amountOf(road_.getMemberInfos(), dialogue);
    road_.endCurDialog(dialogue, 1, {}, ifOk([this, kind, amount] {
                         const std::string& text = tables::ferrowEventResultType->toastText(kind);
                         if (text.empty()) return;
                         const std::string note = skillNote(road_.getSkillEffect());
                         toast(format(text, amount) + (note.empty() ? "" : "\n" + note));
                       }));
  }

  void slipPast() {
    const int skill = ferrow::skillOfParty(road_.getMemberInfos(), FerrowSkillTable::Sneak);
    road_.checkAvoidDamage(ifOk([skill] {
      if (skill != 0) toast(skillNote(skill));
    }));
  }

  void face() { road_.avoidDamage(road_.isCanAvoid()); }

  // Afterwards the stops that the party has passed are listed.
  void hurryOn() {
    const int before = road_.point();
    road_.skipAdventure(ifOk([this, before] {
      road_.getAdventureLog(ifOk([this, before](const Value& reply) {
        std::vector<std::string> lines;
        for (const Value& entry : reply["log"]) {
          if (entry["point"].toInt() <= before) continue;
          const std::string& name = tables::ferrowMazeEvent->name(entry["event_id"].toInt());
          lines.push_back(format("%d. %s", entry["point"].toInt(), name));
        }
        if (!road_.isOnRoad()) lines.push_back(tr("FERROW_ALL_FELL"));
        if (!lines.empty()) notice(lines, {}, {{"title", tr("FERROW_HURRY")}});
      }));
    }));
  }

  // Names the skill that has improved the outcome.
  static std::string skillNote(int skill) {
    return skill == 0 ? std::string() : tr("FERROW_SKILL", tables::ferrowSkill->name(skill));
  }

  // -- Fights. The server has fought them by the time they are shown.

  void fight(int dialogue) {
    road_.endCurDialog(dialogue, 1, road_.getFormation(),
                       ifOk([](const Value& reply) { showFight(reply); }));
  }

  static void showFight(const Value& reply) {
    const auto replay =
        replayParams(reply["battle_info"]["report"], {{"campaignType", CampaignType::FERROW_ENEMY},
                                                      {"battleID", MapBattleID::FERROW_ENEMY},
                                                      {"awards", reply["awards"]}});
    if (!replay) return selfPlayer().showRewards(reply["awards"]);
    setReturnWindow("ferrow_new_adventure");
    pushBattleScene(*replay);
  }

  void goHome() {
    close();
    openFeature("ferrow_main_wnd", {{"is_complete", road_.checkIsComplete()}});
  }

  FerrowFestival& road_ = model<FerrowFestival>();
  std::optional<RoadStage> stage_;
};
WINDOW(FerrowNewAdventureWindow)

BattleMode roadFight() {
  BattleMode mode = makeBattleMode({.types = {CampaignType::FERROW_ENEMY}, .endsReplays = true});
  mode.maps = [](const BattleParams&) { return std::vector{model<FerrowFestival>().coast()}; };
  return mode;
}
const Registered<BattleMode> roadFights{roadFight()};

}  // namespace
}  // namespace vyn
