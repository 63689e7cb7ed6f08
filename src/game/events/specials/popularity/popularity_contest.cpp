#include "game/events/specials/popularity/popularity_contest.h"

#include "base/names/constants.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/windows/window_manager.h"
#include "game/state/player/broadcasts.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/PopularityLoadDataType.h"

namespace vyn {

MODEL(PopularityContest)

PopularityContest::PopularityContest() : EventModel(Activities::PopularityContest) {}

static const OnPush votesOfOthers{
    Push::WorldNotice, NoticeType::POPULARITY_CONTEST, [](const Value& notice) {
      Broadcasts::dispatchToActivity(Activities::PopularityContest, notice);
    }};

int64_t PopularityContest::getStageEndtime() const {
  const auto& time = tables::activityVoteTimeline->time(getStage());
  if (time.size() != 2) return 0;
  return (time.back() - dayCount()) * OneDaySec + details()["base_info"]["day_end_time"].integer();
}

// -- The list

void PopularityContest::toggleSortOrder() {
  order_ =
      order_ == PopularityShowOrder::DOWN ? PopularityShowOrder::UP : PopularityShowOrder::DOWN;
}

void PopularityContest::clear() {
  pollInfo_.clear();
  leaders_.clear();
  startPos_ = 1;
  order_ = PopularityShowOrder::DOWN;
}

std::optional<int> PopularityContest::startOf(int loadType) const {
  constexpr int shownTwice = 5;
  int start = 1;
  if (loadType == PopularityLoadDataType::FRONT) {
    start = startPos_ - tables::misc->voteListQueryNum + shownTwice;
  } else if (loadType == PopularityLoadDataType::BACK) {
    start = getCurrentIndex() - shownTwice;
  }
  if (getTotal() <= start) return std::nullopt;
  return std::max(start, 1);
}

void PopularityContest::getPollList(int loadType, Done done) {
  if (const std::optional<int> start = startOf(loadType)) loadFrom(*start, std::move(done));
}

void PopularityContest::reload(Done done) {
  if (showsLeaders()) return loadFrom(1, std::move(done));
  ask(mid::POPULARITY_POLL_LIST,
      {{"start_pos", 1}, {"query_num", leaders}, {"order", PopularityShowOrder::DOWN}})
      .quiet()
      .onOk([this](const Value& reply) {
        leaders_ = ranked(reply["poll_list"], 1, PopularityShowOrder::DOWN);
      })
      .then(doneIfOk(
          *this, [this, done] { loadFrom(startPos_, done); }, done));
}

void PopularityContest::loadFrom(int start, Done done) {
  ask(mid::POPULARITY_POLL_LIST,
      {{"start_pos", start}, {"query_num", tables::misc->voteListQueryNum}, {"order", order_}})
      .quiet()
      .onOk([this, start](const Value& reply) {
        pollInfo_ = ranked(reply["poll_list"], start, order_);
        startPos_ = start;
        if (!showsLeaders()) return;
        leaders_ = pollInfo_;
        if (leaders_.size() > leaders) leaders_.resize(leaders);
      })
      .then(std::move(done));
}

Value::List PopularityContest::ranked(const Value& page, int start, int order) {
  Value::List entries = page.items();
  for (int place = start; Value & entry : entries) {
    entry.set("rank", order == PopularityShowOrder::DOWN ? place : getTotal() + 1 - place);
    ++place;
  }
  return entries;
}

// -- Votes

// A reply that doesn't name the day leaves the phase as it was.
void PopularityContest::keepBaseInfo(const Value& reply) {
  Value info = reply["base_info"];
  if (!info) return;
  for (const char* field : {"day_count", "day_end_time"}) {
    if (info[field].integer() <= 0) info.set(field, details()["base_info"][field]);
  }
  activityList().setDetail(activity, "base_info", info);
}

void PopularityContest::poll(int hero, int modelID, int kind, int count, Done done) {
  ask(mid::POPULARITY_POLL,
      {{"table_id", hero}, {"model_id", modelID}, {"poll_type", kind}, {"poll_num", count}})
      .spend(tables::activityVoteTicket->itemID(kind), count)
      .grant("awards", Show::ByCaller)
      .onOk(keeps("poll_record"))
      .onOk([this, hero, count](const Value& reply) {
        keepBaseInfo(reply);
        if (reply["poll_info"].isList()) pollInfo_ = ranked(reply["poll_info"], startPos_, order_);
        change([count](Value& details) { addToField(details, "votes", count); });
        if (reply["awards"].empty()) return;
        openWindow("popularity_show_reward", {{"awards", reply["awards"]}, {"table_id", hero}});
      })
      .then(std::move(done));
}

}  // namespace vyn
