#include "game/activities/draws/event_draw.h"

#include "base/tables/item.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/draw_result.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"
#include "names/mid.h"
#include "names/ui_align.h"

namespace vyn {

constexpr int mostAtOnce = 10;

// -- The rules

const EventDraw* EventDraw::of(int activity, int number) {
  for (const EventDraw& draw : Registered<EventDraw>::all()) {
    if (draw.activity == activity && draw.number == number) return &draw;
  }
  return nullptr;
}

int64_t EventDraw::left(const ActivityFacts& facts) const {
  return ticket ? facts.owned(ticket()) : fieldAt(facts.record["details"], tries).integer();
}

int EventDraw::countOf(Mode mode, int64_t left) {
  return static_cast<int>(std::clamp<int64_t>(left, 0, mode == One ? 1 : mostAtOnce));
}

std::string chanceText(double chance) { return format("%.1f %%", chance * 100); }

// -- Drawing

static ActivityFacts factsHere(int activity) {
  return ActivityFacts::of(activityList().getActivityInfo(activity));
}

PrizePool EventDraw::ownPool() const { return pool(factsHere(activity)); }

int64_t EventDraw::left() const { return left(factsHere(activity)); }

std::string EventDraw::textOfLeft() const {
  return ticket ? tr("DRAW_TICKETS", tables::item->name(ticket()), left())
                : tr("DRAW_TRIES", left());
}

void EventDraw::draw(Mode mode, Done done) const {
  Ask request(activityList(), mid::GET_ACTIVITY_REWARD,
              {{"activity_id", activity}, {"sub_award_id", 2 * (number - 1) + mode}});
  if (ticket) request.spend(ticket(), countOf(mode, left()));
  request.grant("awards", Show::ByCaller).grant("items", Show::ByCaller).then(std::move(done));
}

void EventDraw::drawAndShow(Mode mode) const {
  if (left() < 1) return toast(textOfLeft());
  draw(mode, doneIfOk(activityList(), [this](const Value& reply) {
         if (result.empty()) {
           vyn::openWindow("alert_award", {{"awards", reply["awards"]}});
           if (!told) return;
           notice(told(reply["rows"].integers(), factsHere(activity)), {},
                  {{"align", ui_align::CENTER}});
           return;
         }
         const size_t count = reply["awards"].size();
         DrawResult shown{
             .items = reply["awards"],
             .extra = reply["items"],
             .text = tr(sentence, tr("ACTIVITY_CHOCOLATE_NUM" + std::to_string(count))),
             .window = result};
         if (ticket) shown.price = priceOfDraws(ticket(), mostAtOnce);
         if (count == mostAtOnce && left() >= mostAtOnce) {
           shown.again = [this] { drawAndShow(Ten); };
         }
         openDrawResult(activityList(), shown);
       }));
}

// -- All prizes, and the buttons to draw them

static std::string rarityText(int rarity) {
  return rarity < 2 ? "" : tr(rarity == 2 ? "DRAW_RARE" : "DRAW_EPIC") + " · ";
}

void EventDraw::open(bool hasButtons) const {
  const auto prizes = [this] {
    const PrizePool prizePool = ownPool();
    const std::vector<double> chances =
        prizePool.chances(activityList().details(activity)[place()]);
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
  };
  const auto isLit = [this] { return left() > 0; };
  const auto price = [this](int most) -> std::function<Reward()> {
    if (!ticket) return {};
    return [this, most] { return priceOfDraws(ticket(), most); };
  };
  std::vector<ReadyFrame::Button> buttons{{.caption = "DRAW_ONE",
                                           .action = [this] { drawAndShow(One); },
                                           .isLit = isLit,
                                           .price = price(1)},
                                          {.caption = "DRAW_TEN",
                                           .action = [this] { drawAndShow(Ten); },
                                           .isLit = isLit,
                                           .style = "gold",
                                           .price = price(mostAtOnce)}};
  for (const More& one : more) {
    const Value params{{"table_id", activity}};
    buttons.push_back({.caption = one.caption,
                       .action = [feature = one.feature, params] { openFeature(feature, params); },
                       .style = "blue"});
  }
  openBoard(activityList(),
            {.title = title,
             .note = [this] { return textOfLeft(); },
             .buttons = hasButtons ? buttons : std::vector<ReadyFrame::Button>(),
             .follows = &activityList(),
             .window = window},
            {.cells = prizes, .columns = 4});
}

static const Registered<Feature> eventDraw{
    {.name = "event_draw", .open = [](const Value& params, const Value&) {
       if (const EventDraw* draw = EventDraw::of(params["table_id"].toInt())) draw->open();
     }}};

// -- The page

Activity drawPage(Activity page) {
  const int id = page.id;
  page.status = [id](const Value&) { return EventDraw::of(id)->textOfLeft(); };
  page.isWaiting = [id](const ActivityFacts& facts) {
    const EventDraw& draw = *EventDraw::of(id);
    return (!draw.ticket && draw.left(facts) > 0) || isOneReady(facts);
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
