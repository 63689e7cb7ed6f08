#include "game/events/common/catch_game/catch_game.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "names/ColorMode.h"
#include "names/ui_align.h"
#include "names/ui_valign.h"

namespace vyn {

int CatchGame::runsForFreeOne() {
  return std::max(tables::misc->activityAnniversaryDiglettChallengeTimes, 1);
}

int CatchGame::stage() const {
  const EventModel::Phase phase = event.phase();
  if (toldStage_ && toldStage_->first == phase) return toldStage_->second;
  return phase == EventModel::Phase::Playing ? 1 : 2;
}

void CatchGame::applyStage(const Value& reply) {
  if (reply.has("stage")) toldStage_ = {event.phase(), reply["stage"].toInt()};
}

void CatchGame::change(const std::function<void(Value& record)>& change) {
  activityList().changeDetails(event.activity,
                               [&](Value& details) { change(details.edit(setup.record)); });
}

// A reply has only the fields that have changed.
void CatchGame::keep(const Value& reply) {
  change([&reply](Value& record) {
    for (const char* field : {"challenge_times", "inf_score", "point"}) {
      if (reply.has(field)) record.set(field, reply[field]);
    }
  });
}

// Replies don't say how often something was bought, so that is counted here.
void CatchGame::countGoods(Ask& ask, int row, int count) {
  ask.onOk([this, row, count](const Value& reply) {
    keep(reply);
    change([=](Value& record) {
      if (!record.has("exchange_times")) record.set("exchange_times", Value::list());
      addToField(record, "exchange_times." + std::to_string(row), count);
    });
  });
}

int CatchGame::unlimitedRuns() const { return challengeTimes() / runsForFreeOne(); }

// The text counts down from five, as the table has it.
int CatchGame::runsToGo() const { return 5 - challengeTimes() % runsForFreeOne(); }

int64_t CatchGame::tickets() const { return itemCount(setup.ticket); }

Reward CatchGame::priceOfRun() const {
  return tickets() > 0 ? Reward{setup.ticket, 1} : Reward{CRYSTAL_ICON, setup.price};
}

std::vector<Goods> CatchGame::goods() const {
  std::vector<Goods> all = setup.goods();
  for (Goods& goods : all) {
    goods.bought = record()["exchange_times"][goods.id - 1].toInt();
    if (goods.limit == 0) goods.limit = Goods::noLimit;
  }
  return all;
}

bool CatchGame::isTooLate(int activity, int64_t secondsLeft) {
  constexpr int64_t aRun = 300;
  return tables::eventCalendar->closingDays(activity) == 0 && secondsLeft < aRun;
}

void CatchGame::next(std::function<void()> begin) {
  run_.next({event, std::move(begin)},
            {event, [this] { openField(record()["run"]["bt_type"].toInt()); }});
}

void CatchGame::start() {
  next([this] { askForPrice(); });
}

void CatchGame::askForPrice() {
  const bool usesTicket = tickets() > 0;
  offer(event,
        {.cost = {usesTicket ? Reward{setup.ticket, 1} : Reward{CRYSTAL_ICON, setup.price}},
         .words = usesTicket ? tr(setup.ticketQuestion)
                             : tr("ACTIVITY_THIRD_DIGLETT_NORMAL_COST_TIP", setup.price),
         .checksFundsFirst = true,
         .colorMode = ColorMode::ACTIVITY,
         .window = "alert_green",
         .settings = {{"align", ui_align::CENTER}, {"valign", ui_valign::CENTER}}},
        [this, usesTicket] { begin(Normal, usesTicket); });
}

void CatchGame::startUnlimited() {
  next([this] {
    const int runs = tables::misc->activityChocolateLimitLessTimes;
    if (challengeTimes() >= std::max(runs, 1)) return begin(Unlimit, false);
    toast(tr("ACTIVITY_THIRD_DIGLETT_UNLIMIT_NOTIME_TIP", runs));
  });
}

void CatchGame::begin(Mode mode, bool usesTicket) {
  Ask ask(event, setup.requests.start, {{"bt_type", mode}});
  if (usesTicket) ask.spend(setup.ticket, 1);
  ask.grant("awards").onOk([this, mode](const Value& reply) {
    keep(reply);
    run_.begin({{"bt_type", mode}});
    openField(mode);
  });
}

void CatchGame::openField(int mode) {
  keep(mode, 0, 0);
  openAnew(setup.field, {{"bt_type", mode}});
  closeWindow(window("result"));
}

void CatchGame::end(int mode, int score, int levelsCleared, Done done, Show show) {
  Value params{{"score", score}};
  if (mode == Unlimit) params.set("wave_nums", levelsCleared);
  Ask(event, setup.requests.end, params)
      .grant("awards", show)
      .onOk([this](const Value& reply) {
        keep(reply);
        run_.finish();
      })
      .then(std::move(done));
}

}  // namespace vyn
