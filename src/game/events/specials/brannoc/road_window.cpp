#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/fair_bar.h"
#include "game/events/specials/brannoc/fair_tables.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr Point atTheGate{770, 560};

// "brannoc_main": the road with its stops. The wagon stands at the one whose event is next, and its
// driver can be changed by a tap on one of the team.
class BrannocMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(
        *this, {.rule = "BRANNOC_RULE", .ruleTitle = "BRANNOC_RULE_TITLE", .money = fairMoney()});
    follow(fair_);
    addRoad();
    onTap("btn_go", [this] {
      if (fair_.isInSecondStage()) return openFeature("brannoc_door");
      meet();
    });
    onTap("btn_team", [this] { fair_.playChangeTeam(); });
    onTap("btn_walk", [this] { buyWalk(); });
  }

  // Back from a fight, the event goes on where it was interrupted.
  void didOpen(const Value&) override {
    const auto result = std::exchange(fair_.result, std::nullopt);
    if (!result) return;
    if (result->star == 0) return toast(tr("BRANNOC_LOST"));
    if (result->campaignID != fair_.campaignID() || result->eventID != fair_.eventID()) return;
    tell(result->story, result->line, result->proof);
  }

  void showState() override {
    showStops();
    showTeam();
    const bool hasArrived = fair_.isInSecondStage();
    const int event = fair_.eventID();
    setTexts({{"event_name", hasArrived ? tr("BRANNOC_ARRIVED") : events_.name(event)},
              {"event_tip", hasArrived ? tr("BRANNOC_ARRIVED_TIP") : events_.tip(event)},
              {"walks", tr("BRANNOC_WALKS", fair_.walk())},
              {"btn_go", tr(hasArrived ? "BRANNOC_GO_FAIR" : "BRANNOC_MEET")},
              {"driver",
               fair_.isHaveBrannoc()
                   ? tr("BRANNOC_DRIVER_BONUS", tables::hero->name(tables::misc->brannocTableID))
                   : ""}});
    const bool isChoosing = !fair_.lastGroupIds().empty();  // from a group that is paid for
    setShown({{"btn_walk", !hasArrived}, {"walks", !hasArrived}, {"changes", !isChoosing}});
    const int changes = fair_.freeChangeTimes();
    setTexts(
        {{"btn_team", tr(isChoosing ? "BRANNOC_CHOOSE_ON" : "BRANNOC_CHANGE_TEAM")},
         {"changes", changes > 0 ? tr("BRANNOC_FREE_CHANGE")
                                 : tr("BRANNOC_PAID_CHANGE", tables::misc->brannocTeamChange)}});
  }

  // -- The road

  void addRoad() {
    Node& map = *node("map");
    const ActivityBrannocTable& bends = *tables::activityBrannoc;
    for (int bend : bends.ids()) {
      Sprite& stone = map.add(make<Sprite>("windows/brannoc/milestone.png"));
      stone.setAnchor(0.5f, 0);
      stone.setPosition(static_cast<float>(bends.x(bend)), static_cast<float>(bends.y(bend)));
    }
    for (int stop : stops_.ids()) {
      Sprite& sign = map.add(make<Sprite>(stops_.icon(stop)), 1);
      sign.setName(format("stop_%d", stop));
      sign.setAnchor(0.5f, 0.1f);
      sign.setPosition(placeOf(stop));
    }
    wagon_ = Ref<Node>(&map.add(make<Node>(), 2));
    wagon_->setName("wagon");
  }

  Point placeOf(int stop) const {
    return {static_cast<float>(stops_.x(stop)), static_cast<float>(stops_.y(stop))};
  }

  // The wagon hides the sign of its stop.
  void showStops() {
    const int now = fair_.isInSecondStage() ? stops_.ids().back() + 1 : fair_.campaignID();
    for (int stop : stops_.ids()) {
      const Ref<Node> sign = node("map")->find(format("stop_%d", stop));
      sign->setVisible(stop != now);
      sign->setOpacity(stop < now ? 110 : 255);
    }
    const Point place = fair_.isInSecondStage() ? atTheGate : placeOf(now);
    if (std::exchange(hasWagon_, true) && wagon_->position() != place) {
      wagon_->stopActions();
      wagon_->run(moveTo(0.8, place));
    } else {
      wagon_->setPosition(place);
    }
    showDriver();
  }

  void showDriver() {
    constexpr float side = 44;
    if (std::exchange(driver_, fair_.currentHero()) == fair_.currentHero()) return;
    wagon_->removeAllChildren();
    wagon_->add(make<Sprite>("windows/brannoc/wagon.png")).setAnchor(0.5f, 0.1f);
    Node& face = wagon_->add(make<Node>());
    face.setContentSize({side, side});
    face.setPosition(-side / 2, 26);
    setAvatarBorder(driver_, face);
  }

  // -- The team

  void showTeam() {
    constexpr float side = 76, gap = 8;
    Node& row = *node("team");
    row.removeAllChildren();
    float x = 0;
    for (int hero : fair_.teamIDs()) {
      Node& slot = row.add(make<Node>());
      slot.setName(format("hero_%d", row.children().size()));
      slot.setContentSize({side, side});
      slot.setPosition(std::exchange(x, x + side + gap), 0);
      setAvatarBorder(hero, slot, {.color = tables::misc->regionHeroColor, .star = 5});
      onTap(slot, [this, hero] { fair_.setCurrentHero(hero); });
    }
  }

  // -- The event

  void meet() {
    const int event = fair_.eventID();
    if (fair_.walk() <= 0) return buyWalk();
    if (events_.isStory(event)) return tell(events_.story(event), 1, Value::record());
    settle(true, Value::record());
  }

  void tell(int story, int line, const Value& proof) {
    const auto ended = [this, proof](const Value& isGood) {
      settle(static_cast<bool>(isGood), proof);
    };
    openWindow("brannoc_story", {{"story", story}, {"line", line}, {"callback", ended}});
  }

  void settle(bool isGood, Value params) {
    params.set("campaign_id", fair_.campaignID())
        .set("event_id", fair_.eventID())
        .set("is_succ", isGood ? 1 : 0);
    fair_.goForward(params, ifOk([isGood] {
                      if (!isGood) toast(tr("BRANNOC_FAILED"));
                    }));
  }

  void buyWalk() {
    const int price = tables::misc->brannocWalkBuy;
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("BRANNOC_BUY_WALK", price)},
          [this] { fair_.buyWalk(); });
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
  const ActivityBrannocCampaignTable& stops_ = *tables::activityBrannocCampaign;
  const ActivityBrannocEventTable& events_ = *tables::activityBrannocEvent;
  Ref<Node> wagon_;
  int driver_ = 0;
  bool hasWagon_ = false;
};
WINDOW(BrannocMainWindow)

// "brannoc_select_hero": the heroes who offer to come along, `ids`, of whom the player takes a
// team. `cur_select` are those who were chosen before. Closing the window keeps the choice.
class BrannocSelectHeroWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    group_ = params["ids"].integers();
    chosen_ = kept_ = params["cur_select"].integers();
    onTap("btn_take", [this] { take(); });
    onTap("btn_give_up", [this] {
      kept_ = chosen_;
      fair_.giveUp(ifOk([this] { close(); }));
    });
  }
  void willClose(const Value&) override {
    if (kept_ != chosen_) fair_.keepChoice(chosen_);
  }

  void showState() override {
    setTexts({{"count", tr("BRANNOC_CHOSEN", chosen_.size(), festivalTeamSize)}});
    button("btn_take")->setEnabled(chosen_.size() == festivalTeamSize);
    list("heroes")->show(group_, [this](LayoutHost& cell, int hero) {
      const bool isChosen = isInTable(chosen_, hero);
      setAvatarBorder(hero, *cell.node("icon"),
                      {.color = tables::misc->regionHeroColor, .star = 5});
      cell.setTexts({{"name", tables::hero->name(hero)}});
      cell.setShown({{"chosen", isChosen}, {"done", isChosen}});
      cell.onTap(cell, [this, hero] { toggle(hero); });
    });
  }

  void toggle(int hero) {
    if (std::erase(chosen_, hero) == 0) {
      if (chosen_.size() == festivalTeamSize) return toast(tr("BRANNOC_TEAM_FULL"));
      chosen_.push_back(hero);
    }
    showState();
  }

  void take() {
    fair_.setTeam(chosen_, ifOk([this] {
                    kept_ = chosen_;
                    close();
                  }));
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
  std::vector<int> group_, chosen_, kept_;
};
WINDOW(BrannocSelectHeroWindow)

}  // namespace
}  // namespace vyn
