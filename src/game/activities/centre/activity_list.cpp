#include "game/activities/centre/activity_list.h"

#include "base/requests/push.h"
#include "base/time/server_time.h"
#include "engine/core/fence.h"
#include "game/activities/announce/notice_board.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_broadcasts.h"
#include "game/activities/centre/activity_centre.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_marks.h"
#include "game/shops/first_charge/first_charge.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(ActivityList)

namespace {

const OnPush listAtLogin{Push::LoginPart, mid::ACTIVITIES,
                         [](const Value& reply) { activityList().onLoadActivities(reply); }};

// Levels and purchases open activities and count for them.
const Registered<OnRecharge> countPurchase{
    {OnRecharge::Activities, [](const Value&) { activityList().onUpdateActivitiesState(); }}};

void reloadList(const Value&) { activityList().loadActivities(); }
const OnPush changeNotices[] = {{Push::Notice, NoticeType::LEVEL_CHARGE_REDMARK, reloadList},
                                {Push::Notice, NoticeType::GIRL_TRAINING, reloadList},
                                {Push::Notice, NoticeType::GIRL_TRAINING2, reloadList}};

bool isWithinItsTime(const Value& record) {
  const int64_t now = serverTime().getServerTime();
  return record["start_time"].integer() <= now && now < record["end_time"].integer();
}

bool isAllClaimed(const Value& record) {
  return std::ranges::all_of(awardStepsOf(ActivityFacts::of(record)), [](const AwardStep& step) {
    return step.state() == AwardStep::Taken;
  });
}
// The number of steps for which the server hasn't said whether they were taken.
int64_t untoldSteps(const Value& record) {
  return std::ranges::count_if(awardStepsOf(ActivityFacts::of(record)),
                               [](const AwardStep& step) { return !step.taken; });
}

// A first purchase whose award isn't claimed yet.
bool isFirstChargeOffer(const Value& record) {
  const int id = activityOf(record);
  const bool isOffer = id == Activities::FirstRechargeNew || id == Activities::FirstStoreAward ||
                       id == Activities::FirstRecharge;
  return isOffer && isOpenRecord(record) && hasValue(record["details"]["is_awarded"], 0);
}

}  // namespace

void ActivityList::onRegister() {
  // Handled here and not in a callback: a request with a callback also shows its errors, and the
  // player hasn't asked for anything.
  registerEvent(event::LOAD_SINGLE_ACTIVITY,
                [this](const Event& event) { onLoadSingleActivity(event.params()); });
  for (int name : {event::UPDATE_ACTIVITIES_ONTIME, event::APP_ENTER_FOREGROUND_EVENT,
                   event::NEW_DAY, event::OPEN_SERVICE_ACTIVITY_NOTICE}) {
    registerEvent(name, [this](const Event&) {
      if (selfPlayer().hasLogin()) loadActivities();
    });
  }
  registerEvent(event::PLAYER_LEVEL_UP, [this](const Event&) { onUpdateActivitiesState(); });
  registerEvent(event::ACTIVITY_BROADCAST,
                [](const Event& event) { showActivityBroadcast(event.params()["msg"]); });
  registerEvent(event::ACTIVITY_BRANNOC_BROADCAST, [](const Event& event) {
    // Its fields may also be in the push itself.
    const Value& push = event.params();
    showBrannocBroadcast(push.has("msg") ? push["msg"] : push);
  });
  registerEvent(event::UPDATE_POINT_WAY, [this](const Event&) { onUpdatePoint(); });
}

// -- The records

int ActivityList::positionOf(int activity) const { return lookUp(positions_, activity); }

const Value& ActivityList::getActivityInfo(int activity) const {
  return nth(activities_, positionOf(activity));
}

void ActivityList::changeDetails(int activity, const std::function<void(Value& details)>& change) {
  const int position = positionOf(activity);
  if (position == 0) return;
  change(activities_[static_cast<size_t>(position - 1)].edit("details"));
  activityMarks().refreshSoon();
  loadAgainIfOvertaken();
  changed();
}

void ActivityList::mergeDetails(int activity,
                                const std::vector<std::pair<std::string, Value>>& told) {
  changeDetails(activity, [&](Value& details) {
    for (const auto& [place, value] : told) {
      const std::string field = place.substr(0, place.find('.'));
      if (!details.has(field)) told_[activity].insert(field);
      setField(details, place, value);
    }
  });
}

// Keeps the details that only other replies have contained, until the next round.
void ActivityList::addTold(Value& record) {
  const auto told = told_.find(activityOf(record));
  if (told == told_.end()) return;
  const Value& before = getActivityInfo(told->first);
  const bool isSameRound = before["start_time"] == record["start_time"];
  std::erase_if(told->second, [&](const std::string& field) {
    return !isSameRound || !before["details"].has(field) || record["details"].has(field);
  });
  for (const std::string& field : told->second) {
    record.edit("details").set(field, before["details"][field]);
  }
}

// An overtaken reply may be out of date, and newer records may already include what it changes.
void ActivityList::loadAgainIfOvertaken() {
  if (!backend().isOvertaken() || std::exchange(loadsAgain_, true)) return;
  scheduler().once(0, *this, [this] {
    loadsAgain_ = false;
    loadActivities();
  });
}

void ActivityList::setDetail(int activity, std::string_view field, Value value) {
  changeDetails(activity, [&](Value& details) { setField(details, field, std::move(value)); });
}

AwardStep ActivityList::stepOf(int activity, int id, int sub) const {
  const AwardSteps steps = awardStepsOf(ActivityFacts::of(getActivityInfo(activity)));
  const auto found = std::ranges::find_if(steps, [=](const AwardStep& step) {
    return step.id == id && (step.sub == 0 || step.sub == sub);
  });
  return found == steps.end() ? AwardStep() : *found;
}

int64_t ActivityList::today(int activity) const {
  return ActivityFacts::of(getActivityInfo(activity)).today();
}

std::optional<ActivityList::Span> ActivityList::getActivityTimeInterVal(int activity) const {
  const Value& record = getActivityInfo(activity);
  if (!record) return std::nullopt;
  return Span{record["start_time"].integer(), record["end_time"].integer()};
}

bool ActivityList::isLevelReached(int activity) {
  return !selfPlayer().hasLogin() || selfPlayer().lev >= tables::activities->levelReq(activity);
}

bool ActivityList::isActivityOpen(int activity) const {
  return isOpenRecord(getActivityInfo(activity)) && isLevelReached(activity);
}

bool ActivityList::runsNow(int activity) const {
  return isWithinItsTime(getActivityInfo(activity));
}

// -- Loading

void ActivityList::onLoadActivities(const Value& reply) {
  if (!reply["list"].isList()) return;
  loadAgainIfOvertaken();
  Value::List records = reply["list"].items();
  std::erase_if(records, [](const Value& record) { return activityOf(record) == 0; });
  for (Value& record : records) addTold(record);
  oldActivities_ = std::exchange(activities_, std::move(records));
  sort();
  activityMarks().refreshSoon();
  activityMarks().onlineActivityCount();
  tellHome();
  isSkillHalfOpen_ = runsNow(Activities::HalfPriceSkill);
  isMagicShopActivityOpen_ = runsNow(Activities::MagicShop);
  activityMarks().checkVipWeekRedMardInDB();
  model<NoticeBoard>().loadBoardInfoList();
  if (activities_.size() != oldActivities_.size()) {
    withActivityCentre([](ActivityCentre& centre) { centre.rightLayout(); });
  }
  changed();
}

// Two activities for newcomers lead. Then come those that run, then those that have ended.
void ActivityList::sort() {
  const int64_t now = serverTime().getServerTime();
  const auto orderOf = [now](const Value& record) {
    const int id = activityOf(record);
    const bool hasEnded = record["days"].integer() >= 0 && record["end_time"].integer() <= now;
    return std::tuple(id != Activities::GROW_UP, id != Activities::New_Date, hasEnded,
                      tables::activities->seque(id), -int64_t{id});
  };
  std::multimap<decltype(orderOf({})), Value> sorted;
  for (Value& record : activities_) sorted.emplace(orderOf(record), std::move(record));
  activities_.clear();
  positions_.clear();
  for (auto& [order, record] : sorted) add(std::move(record));
}

void ActivityList::add(Value record) {
  const int id = activityOf(record);
  activities_.push_back(std::move(record));
  positions_.try_emplace(id, static_cast<int>(activities_.size()));
}

void ActivityList::tellHome() const {
  dispatchEvent(event::MAIN_TOP_ACTIVITIES);
  const int offer = isFirstChargeShow();
  dispatchEvent(
      event::REFRESH_CHARGE_ACTIVITY_MAIN,
      {{"params",
        {{"isShow", offer ? Value(offer) : Value(false)}, {"hasPoint", hasFirstChargePoint()}}}});
}

void ActivityList::onLoadSingleActivity(Value record) {
  if (activityOf(record) == 0) return;
  addTold(record);
  if (const int position = positionOf(activityOf(record))) {
    activities_[static_cast<size_t>(position - 1)] = std::move(record);
  } else {
    add(std::move(record));
  }
  isSkillHalfOpen_ = runsNow(Activities::HalfPriceSkill);
  loadAgainIfOvertaken();
  changed();
}

void ActivityList::onUpdateActivitiesState() {
  loadActivities(doneIfOk(
      *this, [] { withActivityCentre([](ActivityCentre& centre) { centre.rightLayout(); }); }));
}

void ActivityList::onUpdatePoint() {
  const WindowManager& windows = WindowManager::get();
  if (!windows.isWindowOpen("activities") && !windows.isWindowOpen("get_point_window")) return;
  loadActivities(doneIfOk(*this, [this] {
    if (count_ == 0) return;
    withActivityCentre([&](ActivityCentre& centre) { centre.leftLayout(count_); });
  }));
}

// -- Requests

void ActivityList::loadActivities(Done done) {
  ask(mid::ACTIVITIES, Value::record())
      .onOk([this](const Value& reply) { onLoadActivities(reply); })
      .thenOrQuietly(std::move(done));
}

void ActivityList::loadSingleActivity(int activity, Done done) {
  ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", activity}}).then(std::move(done));
}

void ActivityList::reloadQuietly(int activity, Done done) {
  ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", activity}})
      .quiet()
      .noRetryPrompt()
      .then(std::move(done));
}

void ActivityList::getActivityReward(int activity, const Value& awardID, Done done) {
  getActivityReward2(activity, awardID, {}, std::move(done));
}

void ActivityList::getActivityReward2(int activity, const Value& awardID, const Value& subAwardID,
                                      Done done) {
  Value params{{"activity_id", activity}};
  params.set("award_id", awardID).set("sub_award_id", subAwardID);
  ask(mid::GET_ACTIVITY_REWARD, params).then(std::move(done));
}

void ActivityList::claim(int activity, const AwardStep& step, Value choice, Done done) {
  if (step.id == 0) return;  // it no longer exists
  choice.set("award_id", step.id);
  if (step.sub != 0) choice.set("sub_award_id", step.sub);
  claim(activity, std::move(choice), step, std::move(done));
}

void ActivityList::claim(int activity, Value params, Done done) {
  const AwardStep step =
      stepOf(activity, params["award_id"].toInt(), params["sub_award_id"].toInt());
  claim(activity, std::move(params), step, std::move(done));
}

void ActivityList::claim(int activity, Value params, const AwardStep& step, Done done) {
  Ask request = ask(mid::GET_ACTIVITY_REWARD, params.set("activity_id", activity));
  for (const Reward& part : step.cost) {
    if (part.id > 0) request.spend(part.id, part.count);
  }
  request.grant("awards")
      .onOk(claims(activity, step))
      .onOk([activity](const Value&) {
        activityMarks().clearRedMarkState(activity, ActivityMarks::AwardTaken);
      })
      .then(std::move(done));
}

std::function<void(const Value& reply)> ActivityList::claims(int activity, int step, int sub) {
  return claims(activity, stepOf(activity, step, sub));
}

std::function<void(const Value& reply)> ActivityList::claims(int activity, const AwardStep& step) {
  return [this, activity, step](const Value&) {
    const auto untold = untoldSteps(getActivityInfo(activity));
    changeDetails(activity, [&step](Value& details) { applyClaim(details, step); });
    // Asks the server where the outcome is uncertain: the activity may end with its last award, the
    // step may have opened others, and the server has the last word on points.
    const Value& record = getActivityInfo(activity);
    const bool isOpenQuestion =
        isAllClaimed(record) || untoldSteps(record) > untold || step.points.count > 0;
    if (isOpenQuestion) reloadQuietly(activity);
  };
}

void ActivityList::buyFund(Done done) {
  ask(mid::BUY_FUND, Value::record())
      .onOk([this](const Value&) { setDetail(Activities::GrowthFund, "is_buy", 1); })
      .then(std::move(done));
}

// -- What other features ask

int ActivityList::isFirstChargeShow() const {
  const auto offer = std::ranges::find_if(activities_, isFirstChargeOffer);
  return offer == activities_.end() ? 0 : activityOf(*offer);
}

bool ActivityList::hasFirstChargePoint() const {
  return std::ranges::any_of(activities_, [](const Value& record) {
    if (!isFirstChargeOffer(record)) return false;
    const Value& details = record["details"];
    return activityOf(record) == Activities::FirstStoreAward
               ? details["charge"].number() >= firstStoreTarget
               : hasValue(details["can_award"], 1);
  });
}

}  // namespace vyn
