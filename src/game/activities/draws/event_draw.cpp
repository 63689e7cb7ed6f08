#include "game/activities/draws/event_draw.h"

#include "base/pictures/star_row.h"
#include "base/tables/item.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/draw_result.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"
#include "names/mid.h"
#include "names/ui_align.h"

namespace vyn {

constexpr int maxAtOnce = 10;

// -- The rules

const EventDraw* EventDraw::of(int activity, int number) {
  for (const EventDraw& draw : Registered<EventDraw>::all()) {
    if (draw.activity == activity && draw.number == number) return &draw;
  }
  return nullptr;
}

OptionalCount EventDraw::left(const ActivityFacts& facts) const {
  return ticket ? facts.owned(ticket()) : fieldAt(facts.record["details"], tries);
}

void EventDraw::countDrawn(Value& details, int64_t count, const std::vector<int>& rows) const {
  if (!ticket) addToField(details, tries, -count);
  for (const std::string& number : counted) addToField(details, number, count);
  if (!afterwards) return;
  for (int row : rows) afterwards(details, row);
}

int EventDraw::countOf(Mode mode, int64_t left) {
  return static_cast<int>(std::clamp<int64_t>(left, 0, mode == One ? 1 : maxAtOnce));
}

std::string chanceText(double chance) { return format("%.1f%%", chance * 100); }

// -- Drawing

static ActivityFacts factsHere(int activity) {
  return ActivityFacts::of(activityList().getActivityInfo(activity));
}

PrizePool EventDraw::ownPool() const { return pool(factsHere(activity)); }

OptionalCount EventDraw::left() const { return left(factsHere(activity)); }

std::string EventDraw::textOfLeft() const {
  if (ticket) return tr("DRAW_TICKETS", tables::item->name(ticket()), itemCount(ticket()));
  return statusText("DRAW_TRIES", fieldAt(activityList().details(activity), tries));
}

bool EventDraw::mayDraw() const {
  if (ticket) return checkFunds({{ticket(), 1}});
  if (!hasDraws()) toast(tr("DRAW_NO_TRIES"));
  return hasDraws();
}

void EventDraw::draw(Mode mode, Done done) const {
  Ask request(activityList(), mid::GET_ACTIVITY_REWARD,
              {{"activity_id", activity}, {"sub_award_id", 2 * (number - 1) + mode}});
  if (ticket) request.spend(ticket(), countOf(mode, itemCount(ticket())));
  request.grant("awards", Show::ByCaller)
      .grant("items", Show::ByCaller)
      .onOk([this](const Value& reply) { takeOver(reply); })
      .then(std::move(done));
}

void EventDraw::takeOver(const Value& reply) const {
  activityList().changeDetails(activity, [&](Value& details) {
    countDrawn(details, std::ssize(reply["awards"].items()), reply["rows"].integers());
    if (reply.has(place())) details.set(place(), reply[place()]);
  });
}

void EventDraw::drawAndShow(Mode mode) const {
  if (!mayDraw()) return;
  draw(mode, doneIfOk(activityList(), [this](const Value& reply) { show(reply); }));
}

void EventDraw::show(const Value& reply) const {
  if (result.empty()) {
    vyn::openWindow("alert_award", {{"awards", reply["awards"]}});
    if (told && reply.has("rows")) {
      notice(told(reply["rows"].integers(), factsHere(activity)), {},
             {{"align", ui_align::CENTER}});
    }
    return;
  }
  const size_t count = reply["awards"].size();
  DrawResult shown{.items = reply["awards"],
                   .extra = reply["items"],
                   .text = tr(sentence, tr("ACTIVITY_CHOCOLATE_NUM" + std::to_string(count))),
                   .window = result};
  if (ticket) shown.price = priceOfDraws(ticket(), maxAtOnce);
  if (count == maxAtOnce && left() >= maxAtOnce) {
    shown.again = [this] { drawAndShow(Ten); };
  }
  openDrawResult(activityList(), shown);
}

// -- All prizes

static std::string rarityText(int rarity) {
  return rarity < 2 ? "" : tr(rarity == 2 ? "DRAW_RARE" : "DRAW_EPIC") + " · ";
}

std::vector<BoardCell> EventDraw::prizes() const {
  const PrizePool prizePool = ownPool();
  const std::vector<double> chances = prizePool.chances(activityList().details(activity)[place()]);
  std::vector<BoardCell> cells;
  for (size_t i = 0; i < chances.size(); ++i) {
    const int row = prizePool.prizes[i].id;
    cells.push_back({.id = row,
                     .reward = prize(row),
                     .note = rarityText(rarity ? rarity(row) : 0) + chanceText(chances[i]),
                     .stars = stars ? stars(row) : 0});
    if (look) look(cells.back());
  }
  return cells;
}

void EventDraw::openPrizes() const {
  openBoard(activityList(),
            {.title = title,
             .note = [this] { return textOfLeft(); },
             .follows = &activityList(),
             .window = window},
            {.cells = [this] { return prizes(); }, .columns = 4});
}

// -- The window

namespace {

// A closed letter, bag or chest opens at a tap, and then shows what was inside. Takes the
// activity's table_id.
class EventDrawWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    draw_ = EventDraw::of(params["table_id"].toInt());
    if (!draw_)
      throw Error("no EventDraw is registered for the activity " + params["table_id"].text());
    const EventDraw::ExtraButton& extra = draw_->extraButton;
    setTexts({{"title",
               draw_->title.empty() ? tables::activities->name(draw_->activity) : tr(draw_->title)},
              {"button_3", extra.caption.empty() ? "" : tr(extra.caption)}});
    setShown({{"button_3", !extra.feature.empty()}});
    picture("stage")->setPicture(drawing(""));
    shut();
    onTap("thing", [this] { open(EventDraw::One); });
    onTap("button_1", [this] { open(EventDraw::One); });
    onTap("button_2", [this] { open(EventDraw::Ten); });
    onTap("button_3", [&extra, this] {
      openFeature(extra.feature, {{"table_id", draw_->activity}});
    });
    follow(activityList());
  }
  bool mayShowState() const override { return drawn_.isNothing(); }
  void willClose(const Value&) override { showDrawn(); }

  void showState() override {
    setTexts({{"note", draw_->textOfLeft()}});
    for (auto [name, max] : {std::pair("button_1", 1), {"button_2", maxAtOnce}}) {
      PriceButton& button = *node<PriceButton>(name);
      button.setEnabled(draw_->hasDraws());
      if (draw_->ticket) setPrice(button, priceOfDraws(draw_->ticket(), max));
    }
    showPrizes();
  }

  void showPrizes() {
    const std::vector<BoardCell> prizes = draw_->prizes();
    centre(*list("cells"), prizes.size());
    list("cells")->show(prizes, [](LayoutHost& cell, const BoardCell& prize) {
      Node& icon = *cell.node("icon");
      showRewards(icon, {prize.reward});
      if (prize.stars > 0) setItemStarOnTop(icon, prize.stars);
      cell.setTexts({{"name", prize.name.empty() ? prize.reward.name() : prize.name},
                     {"chance", prize.note}});
    });
  }

  void centre(Node& strip, size_t count) const {
    constexpr float cell = 163;
    const float width = cell * static_cast<float>(std::min<size_t>(count, 5));
    strip.setContentSize({width, strip.contentSize().height});
    strip.setPosition((background()->contentSize().width - width) / 2, strip.position().y);
  }

  // -- Drawing

  std::string drawing(const std::string& state) const {
    return format("images/events/draw/%d%s.png", draw_->activity, state);
  }

  void open(EventDraw::Mode mode) {
    if (!drawn_.isNothing() || !draw_->mayDraw()) return;
    draw_->draw(mode, ifOk([this](const Value& reply) {
                  drawn_ = reply;
                  unwrap();
                }));
  }

  void shut() {
    if (!drawn_.isNothing()) return;
    picture("thing")->setPicture(drawing("_shut"));
    setShown({{"light", false}});
  }

  // It trembles, springs open in a light, and stays so until the prizes cover it.
  void unwrap() {
    Node& thing = *node("thing");
    const auto spring = [this] {
      playSound("coin");
      picture("thing")->setPicture(drawing("_open"));
      setShown({{"light", true}});
    };
    thing.run(sequence(shake(0.3, 0.6f), scaleTo(0.08, 1.06f, 0.9f), call(spring),
                       ease(Ease::BackOut, scaleTo(0.25, 1)), delay(0.35), call([this] {
                         showDrawn();
                         showState();
                       }),
                       delay(0.8), call([this] { shut(); })));
  }

  void showDrawn() {
    if (!drawn_.isNothing()) draw_->show(std::exchange(drawn_, {}));
  }

  const EventDraw* draw_ = nullptr;
  Value drawn_;  // in the bag already, and still to be shown
};
WINDOW(EventDrawWindow)

const Registered<Feature> eventDraw{
    {.name = "event_draw", .open = [](const Value& params, const Value&) {
       if (const EventDraw* draw = EventDraw::of(params["table_id"].toInt())) {
         openWindow(draw->window, {{"table_id", draw->activity}});
       }
     }}};

}  // namespace

// -- The page

Activity drawPage(Activity page) {
  const int id = page.id;
  page.status = [id](const Value&) { return EventDraw::of(id)->textOfLeft(); };
  page.entries.front().hasNews = [id](const ActivityFacts& facts) {
    const EventDraw& draw = *EventDraw::of(id);
    return !draw.ticket && draw.left(facts) > 0;
  };
  return page;
}

ActivityEntry drawEntry() { return {.text = "DRAW_ENTER", .feature = "event_draw"}; }

AwardStep ticketStep(const std::string& text, int item, int64_t price, int limit) {
  return {.id = 101,
          .text = text,
          .items = {{item, 1}},
          .cost = {{CRYSTAL_ICON, price}},
          .limit = limit,
          .isDaily = true,
          .counter = "tickets_bought"};
}

}  // namespace vyn
