#include <numeric>
#include <set>

#include "base/figures/hero_animation.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/state/hero/hero.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// A hero a day: what is bought on a day lets the player choose among its cards, up to three times.
// The last day lets everybody who took part choose one more, whom they haven't chosen before.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;
constexpr const char* oneMore = "hero_selling_award";  // the steps of the last day

bool mayChoose(Facts facts) {
  const int taken = facts["award_count"].toInt();
  const std::vector<int>& targets = tables::activityHeroSelling->recharge(facts.today());
  return taken < tables::misc->herosellBuyLimit &&
         nth(targets, taken + 1) <= facts["charge_count"].number();
}
bool mayChooseNow(const Value&) {
  return mayChoose(ActivityFacts::of(activityList().getActivityInfo(Activities::HeroSelling)));
}

AwardSteps lastDaysHeroes(Facts facts) {
  const Value heroes = flagsIn(facts["sub_ids"]);
  const auto isNew = [&](const Value& gift) { return !facts["chosen"].has(gift.text()); };
  const bool isOneNew = std::ranges::any_of(heroes, isNew);
  // Missing data doesn't lock the steps: the server decides.
  const Value &day = facts["day_count"], &chosenInAll = facts["all_awards"];
  const auto lastDay = std::ssize(*tables::activityHeroSelling);
  const bool isTime = !hasValue(chosenInAll, 0) && (day.isNothing() || day.integer() == lastDay);
  AwardSteps steps;
  for (const Value& gift : heroes) {
    // A player who has chosen all of them chooses among all.
    steps.push_back({.id = gift.toInt(),
                     .shop = oneMore,
                     .text = tr("HERO_SELL_ONE_MORE"),
                     .gifts = {gift.toInt()},
                     .isOpen = isTime && (isNew(gift) || !isOneNew),
                     .taken = facts["extra_award"].integer(),
                     .afterwards = [](Value& details) { addToField(details, "extra_award", 1); }});
  }
  return steps;
}

std::string howFar(const Value& details) {
  const ActivityHeroSellingTable& table = *tables::activityHeroSelling;
  const int64_t day = activityList().today(Activities::HeroSelling);
  const int64_t bought = details["charge_count"].integer();
  const std::vector<int>& targets = table.recharge(day);
  const auto next = std::ranges::upper_bound(targets, bought);
  const std::string today = tr("HERO_SELL_TODAY", table.name(day));
  if (next == targets.end() || !details.has("charge_count")) return today;
  return today + "\n" + tr("HERO_SELL_NEXT", bought, *next);
}

bool hasOneMore(const Value&) { return hasReadyStep(stepsOf(Activities::HeroSelling, oneMore)); }

const Registered<Activity> heroADay{
    {.id = Activities::HeroSelling,
     .counts = {{"day_count", deed::daysPassed},
                {.place = "charge_count", .deed = deed::charged, .isDaily = true},
                {.place = "award_count", .deed = "hero_chosen", .isDaily = true},
                {"all_awards", "hero_chosen"}},
     .steps = lastDaysHeroes,
     .entries = {{.text = "HERO_SELL_CHOOSE",
                  .feature = "hero_pick",
                  .isShown = mayChooseNow,
                  .hasNews = mayChoose},
                 {.text = "HERO_SELL_LOOK",
                  .feature = "hero_pick",
                  .params = {{"onlyShow", true}},
                  .isShown = [](const Value& details) { return !mayChooseNow(details); }},
                 {.text = "HERO_SELL_ONE_MORE", .feature = oneMore, .isShown = hasOneMore}},
     .status = howFar}};

// -- The last day's choice

void openOneMore(const Value& params, const Value&) {
  std::vector<BoardCell> cells;
  const AwardSteps heroes = stepsOf(Activities::HeroSelling, oneMore);
  for (const AwardStep& hero : heroes) {
    cells.push_back({.id = hero.id,
                     .reward = nth(rewardsOfGift(hero.gift()), 1),
                     .isDone = hero.state() != AwardStep::Ready});
  }
  const Value changed = params["callback"];
  openBoard(activityList(),
            {.title = "HERO_SELL_ONE_MORE",
             .note = [] { return tr("HERO_SELLING_DESC"); },
             .window = oneMore},
            {.cells = [cells] { return cells; },
             .choose =
                 [=](const std::vector<int>& ids, Done done) {
                   const auto hero = std::ranges::find(heroes, ids.front(), &AwardStep::id);
                   const auto sold = [=](const Value& reply) {
                     if (const Value& heroes = reply["info"]["sub_ids"])
                       activityList().setDetail(Activities::HeroSelling, "sub_ids", heroes);
                     done(error::OK, reply);
                     changed();
                   };
                   activityList().claim(Activities::HeroSelling, *hero, {},
                                        doneIfOk(activityList(), sold, done));
                 },
             .caption = "SURE",
             .incomplete = "PLEASE_CHOOSE_HERO",
             .closesAfter = true,
             .columns = static_cast<int>(cells.size() + 1) / 2});
}
const Registered<Feature> oneMoreFeature{{.name = oneMore, .open = openOneMore}};

// -- The cards of a day

// "hero_pick": the params are `itemID`, whose gifts are a hero each, `onlyShow` and `callback`.
// Without an item the day's own is shown.
class ActivitySelectHeroWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    item_ = params["itemID"].toInt();
    callback_ = params["callback"];
    const bool onlyShow = static_cast<bool>(params["onlyShow"]);
    setTexts({{"txt_select", tr("ACTIVITY_HEROSELL_TIP2")},
              {"text_mid", tr(onlyShow ? "ACTIVITY_HEROSELL__CARD" : "CLICK_HERO_CARD")}});
    setShown({{"select_btn", !onlyShow}, {"line", !onlyShow}, {"txt_select", !onlyShow}});
    onTap("select_btn", [this] { claim(); });
  }

  // Cards that have been turned over stay so on the same day.
  void showState() override {
    const int64_t today = activityList().today(Activities::HeroSelling);
    const std::vector<int> gifts =
        tables::item->gifts(item_ ? item_ : tables::activityHeroSelling->item(today));
    if (std::exchange(gifts_, gifts) == gifts) return;
    choose(0);
    std::vector<int> places(gifts_.size());
    std::iota(places.begin(), places.end(), 1);
    list("list")->show(places, [this](LayoutHost& cell, int place) { showCard(cell, place); });
  }

 private:
  static constexpr float cardHeight = 425, flipSeconds = 0.5f;

  // A gift may name a pet.
  static int heroOf(int gift) {
    const int item = nth(tables::gift->items(gift), 1);
    if (const int pet = tables::item->petID(item)) return pet;
    return tables::hero->has(item) ? item : tables::item->heroID(item);
  }

  void showCard(LayoutHost& cell, int place) {
    turned_.erase(place);
    Hero hero;
    hero.initUnCollected(heroOf(nth(gifts_, place)));
    Node& front = *cell.node("card_container");
    front.removeAllChildren();
    const Ref<Node> card = getHeroCard(hero);
    card->setAnchor(0.5f, 0.5f);
    card->setScale(cardHeight / card->contentSize().height);
    card->setPosition(front.contentSize().width / 2, cardHeight / 2);
    front.addChild(card);
    cell.node("hero_container")->removeAllChildren();
    cell.setShown({{"card_container", true}, {"container", false}, {"effect", place == chosen_}});
    cell.onTap(cell, [this, place] { turn(place); }, {.swallow = false, .limit = {20, unlimited}});
  }

  // The figure is made when its card is first turned over.
  static void showFigure(LayoutHost& cell, int heroID) {
    Node& stage = *cell.node("hero_container");
    if (!stage.children().empty()) return;
    const int model = tables::hero->modelID(heroID);
    HeroAnimation& figure =
        stage.add(make<HeroAnimation>(heroID, model, tables::model->uiScale(model) * 0.8f));
    figure.setPosition(stage.contentSize().width / 2, 10);
    figure.idle();
    Label& words = cell.node("text_pos")->add(make<Label>(tables::hero->getDes(heroID), 22.f));
    words.setStyle("note");
    words.setAlign(Align::Center);
    words.setWrapWidth(215);
    cell.setTexts({{"text_name", tables::hero->name(heroID)}});
  }

  void turn(int place) {
    if (const Ref<LayoutHost> old = list("list")->cell(static_cast<size_t>(chosen_ - 1));
        chosen_ != 0 && chosen_ != place && old) {
      old->setShown({{"effect", false}});
    }
    choose(place);
    const Ref<LayoutHost> cell = list("list")->cell(static_cast<size_t>(place - 1));
    cell->setShown({{"effect", true}});
    const bool showsCard = turned_.erase(place) > 0;
    if (!showsCard) {
      turned_.insert(place);
      showFigure(*cell, heroOf(nth(gifts_, place)));
    }
    flip(*cell->node(showsCard ? "container" : "card_container"),
         *cell->node(showsCard ? "card_container" : "container"));
  }

  // One side narrows until it is gone, then the other one grows. A tap during that turns it back.
  static void flip(Node& seen, Node& next) {
    seen.stopActions();
    next.stopActions();
    const auto grow = [&next] {
      if (!next.visible()) next.setScaleX(0);
      next.setVisible(true);
      next.run(scaleTo(flipSeconds, 1, 1));
    };
    if (!seen.visible()) return grow();
    seen.run(sequence(scaleTo(flipSeconds, 0, 1), hide(), call(grow)));
  }

  void choose(int place) {
    chosen_ = place;
    button("select_btn")->setEnabled(place != 0);
  }

  void claim() {
    if (chosen_ == 0) return;
    Ask(selfPlayer(), mid::HERO_SELL_AWARD, {{"gift_id", nth(gifts_, chosen_)}})
        .grant("awards")
        .onOk([gift = nth(gifts_, chosen_)](const Value&) {
          activityList().changeDetails(Activities::HeroSelling, [gift](Value& details) {
            addToField(details, "award_count", 1);
            addToField(details, "all_awards", 1);
            addToField(details, "chosen." + std::to_string(gift), 1);
          });
        })
        .then(ifOk([this] {
          callback_();
          close();
        }));
  }

  int item_ = 0;
  std::vector<int> gifts_;
  Value callback_;
  std::set<int> turned_;  // the places whose figure is seen
  int chosen_ = 0;        // from 1
};
WINDOW(ActivitySelectHeroWindow)

}  // namespace
}  // namespace vyn
