#include "game/activities/centre/activity_marks.h"

#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "game/activities/announce/notice_board.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/centre/activity_records.h"
#include "game/activities/centre/welfare.h"
#include "game/activities/gifts/login_tables.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/event.h"

namespace vyn {

MODEL(ActivityMarks)

namespace {

bool isOverForMarks(const Value& record) {
  if (!isPermanent(record)) return serverTime().getServerTime() >= record["end_time"].integer();
  const Value& details = record["details"];
  return hasValue(details["is_awarded"], 1) || areAllClaimed(details["is_awards"]);
}

}  // namespace

void ActivityMarks::onRegister() {
  registerEvent(event::VIP_LEVEL_CHANGE, [this](const Event& event) {
    constexpr int lastLevelWithGift = 5;
    const Value& before = event.params()["vip"];
    if (before.isNothing() || before.integer() >= lastLevelWithGift) return;
    vipFlag_ = true;
    refreshRedMark();
  });
  // Some things ripen, open or return at a certain time.
  serverTime().every(60, *this, [this] { refreshSoon(); });
}

const ActivityMarks::Mark& ActivityMarks::getRedMarkMap(int activity) const {
  return lookUp(redMarkMap_, activity);
}

bool ActivityMarks::getBoardRedMark() const { return model<NoticeBoard>().isBoardRedMark(); }

bool ActivityMarks::isActivityShow(int activity) {
  return ActivityList::isLevelReached(activity) && ActivityPage::exists(activity) &&
         tables::activities->isShow(activity) == 1;
}

bool ActivityMarks::activityVanishCheck(const Value& record) {
  return !isActivityShow(activityOf(record)) || isOverForMarks(record);
}

void ActivityMarks::refreshRedMark() {
  redMarkMap_.clear();
  isActivitiesRedMark_ = false;
  const std::map<int, int> seen =
      db::record<ActivitiesIds>().getAllActivitiesIds(selfPlayer().playerID);
  const int64_t today = calendarDay(serverTime().getServerTime());
  for (const Value& record : Value::List(activityList().getActivitiesList())) {
    const int id = activityOf(record);
    Mark mark{.flag = lookUp(seen, id)};
    redMarkMap_[id] = mark;
    if (!isOpenRecord(record) || !isActivityShow(id)) continue;

    if (!seen.contains(id)) mark.state |= NEW_ACTIVITY_STATE;
    if (mark.flag == 0 && calendarDay(record["start_time"].integer()) == today) {
      mark.state |= TODAY_OPEN_STATE;
    }
    if (record.has("details")) applyAwardRule(record, mark);
    if (isOverForMarks(record)) mark.state = 0;
    redMarkMap_[id] = mark;
    // An activity without a row has no cell, so the player could never clear its mark.
    isActivitiesRedMark_ |=
        mark.state != 0 && ActivityList::isLevelReached(id) && tables::activities->has(id);
  }
  refreshBoardMark();
}

void ActivityMarks::refreshBoardMark() {
  model<NoticeBoard>().refreshBoardMark();
  isRedMark_ = isActivitiesRedMark_ || getBoardRedMark();
  model<BottomMarks>().setActivity(isRedMark_);
}

void ActivityMarks::refreshSoon() {
  if (refresh_.running()) return;
  refresh_ = scheduler().once(0, *this, [this] {
    refreshRedMark();
    model<Welfare>().refreshWalfareRedMark();
  });
}

// The rules that have their own state or do more than return a value; all others are registered.
void ActivityMarks::applyAwardRule(const Value& record, Mark& mark) {
  const Value& details = record["details"];
  bool waits = false;
  switch (activityOf(record)) {
    case Activities::LevelChargeGift:
      return applyLevelGiftRule(record, mark);
    case Activities::OnlineReward:
      evaluateOnlineReward(details);
      waits = has(Activities::OnlineReward, GET_AWARD_STATE);
      break;
    case Activities::VipWeekGift:
      waits = vipFlag_;
      if (waits) {
        db::record<VipWeekRedMarkRecord>().addVipWeekRedMarkRecord(1, selfPlayer().playerID,
                                                                   selfPlayer().region);
      }
      break;
    case Activities::SpringDial:
      waits = details["times"].number() > 0;
      if (waits) lightHomeButton();
      break;
    default:
      waits = isAwardWaiting(ActivityFacts::of(record));
  }
  if (waits) mark.state |= GET_AWARD_STATE;
}

// The previous list stays until the next full load, so toldTiers_ notes what was announced.
void ActivityMarks::applyLevelGiftRule(const Value& record, Mark& mark) {
  const Value& tiers = record["details"]["award_infos"];
  auto compare = [this](const std::string& key, const Value& now, const Value& before) {
    const int64_t opened = now["open_time"].integer();
    if (opened > 0 && hasValue(before["open_time"], 0) && toldTiers_.emplace(key, opened).second) {
      isLevelChargePointShow_ = true;
    }
  };
  for (const Value& old : activityList().oldActivities()) {
    if (activityOf(old) != activityOf(record)) continue;
    const Value& oldTiers = old["details"]["award_infos"];
    for (const auto& [key, tier] : tiers.fields()) compare(key, tier, oldTiers[key]);
    for (size_t i = 0; i < tiers.items().size(); ++i) {
      compare(std::to_string(i + 1), tiers[i], oldTiers[i]);
    }
  }
  if (isLevelChargePointShow_ && mark.state == 0) mark.state = NEW_ACTIVITY_STATE;
}

// -- The online reward

void ActivityMarks::onlineActivityCount() {
  const Value& record = activityList().getActivityInfo(Activities::OnlineReward);
  if (isOpenRecord(record) && record.has("details")) evaluateOnlineReward(record["details"]);
}

void ActivityMarks::evaluateOnlineReward(const Value& details) {
  const int64_t taken = details["gift_times"].integer();
  if (taken >= std::ssize(*tables::activityOnlineReward)) return;
  const int64_t due =
      details["award_time"].integer() + tables::activityOnlineReward->getOnlineTime(taken + 1);
  onlineHandle_.cancel();
  onlineHandle_ = startCountdown(due, *this, [this](int64_t left) {
    if (left == 0) showOnlineReward();
  });
}

void ActivityMarks::showOnlineReward() {
  const auto mark = redMarkMap_.find(Activities::OnlineReward);
  if (mark != redMarkMap_.end()) mark->second.state |= GET_AWARD_STATE;
  lightHomeButton();
}

void ActivityMarks::lightHomeButton() {
  isRedMark_ = true;
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY,
                {{"params", {{"index", BottomMarks::Friends}, {"show", true}}}});
}

// -- Clearing

void ActivityMarks::clearRedMarkState(int activity, Clearing kind) {
  activityList().currentClickActivity = activity;
  if (getRedMarkMap(activity).state == 0) return;

  Mark& mark = redMarkMap_[activity];
  bool isCleared = kind == Opened && clearOpenedFlags(activity, mark);
  const bool isVipGiftSeen = kind == Opened && activity == Activities::VipWeekGift;
  if ((kind == AwardTaken || isVipGiftSeen) && (mark.state & GET_AWARD_STATE)) {
    mark.state &= ~GET_AWARD_STATE;
    isCleared = true;
    if (isVipGiftSeen) {
      vipFlag_ = false;
      db::record<VipWeekRedMarkRecord>().setFlagByPlayer(0, selfPlayer().playerID,
                                                         selfPlayer().region);
    }
  }
  if (isCleared) activityList().loadSingleActivity(activity);
  refreshSoon();
}

bool ActivityMarks::clearOpenedFlags(int activity, Mark& mark) {
  ActivitiesIds& seen = db::record<ActivitiesIds>();
  if (mark.state & NEW_ACTIVITY_STATE) {
    seen.setActivitiesIds(selfPlayer().playerID, activity);
    isLevelChargePointShow_ = false;
  }
  if (mark.state & TODAY_OPEN_STATE) mark.flag = 1;
  // Also where the flag was set before: setActivitiesIds() has cleared it.
  if (mark.state > GET_AWARD_STATE && mark.flag == 1) {
    seen.setFlagById(1, selfPlayer().playerID, activity);
  }
  return std::exchange(mark.state, mark.state & GET_AWARD_STATE) > GET_AWARD_STATE;
}

void ActivityMarks::checkVipWeekRedMardInDB() {
  if (!isOpenRecord(activityList().getActivityInfo(Activities::VipWeekGift))) return;
  const std::optional<int> flag = db::record<VipWeekRedMarkRecord>().getVipWeekRedMarkByPlayer(
      selfPlayer().playerID, selfPlayer().region);
  if (flag != 1) return;
  vipFlag_ = true;
  refreshSoon();
}

}  // namespace vyn
