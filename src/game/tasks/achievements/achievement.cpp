#include "game/tasks/achievements/achievement.h"

#include "base/data/lists.h"
#include "base/models/on_login.h"
#include "base/registered.h"
#include "base/requests/push.h"
#include "game/home/main_scene.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

const OnPush achievedWhileAway{Push::LoginPart, mid::GET_OFFLINE_INFO, [](const Value& ids) {
                                 Achievement& achievements = model<Achievement>();
                                 // Achievements from a notice may still be waiting here.
                                 std::vector<int>& news = achievements.newAchievementIds;
                                 for (int id : ids.integers()) {
                                   if (!isInTable(news, id)) news.push_back(id);
                                 }
                                 if (achievements.newAchievementIds.empty()) return;
                                 achievements.updateAchievementRedMark(true);
                                 achievements.handleNewAchievements();
                               }};

const OnPush achievedNow{Push::Notice, NoticeType::ACHIEVEMENT, [](const Value& params) {
                           Achievement& achievements = model<Achievement>();
                           achievements.handleNewAchievementNotice(params);
                           if (const int id = params["achieve_id"].toInt()) {
                             achievements.newAchievementIds.push_back(id);
                           }
                           achievements.handleNewAchievements();
                         }};

// The home screen marks an award that waits.
const OnLogin standingAtLogin{[](const Value&) { model<Achievement>().loadAchievementInfo(); }};

const Registered<WhenHome> achievementNews{
    {WhenHome::News, [] { model<Achievement>().handleNewAchievements(); }}};

bool isPlayerAtHome() { return dynamic_cast<const MainScene*>(&*director().runningScene()); }

}  // namespace

AchievementRecord AchievementRecord::from(const Value& record) {
  AchievementRecord read{record["achieve_id"].toInt(), {}, record["progress"].integer()};
  for (const Value& time : record["complete_time"]) read.complete_time.push_back(time.integer());
  return read;
}

Value AchievementRecord::toParams() const {
  return {{"achieve_id", achieve_id}, {"complete_time", complete_time}, {"progress", progress}};
}

// The reply to the login's request, or to a claim, may have been lost.
void Achievement::onRegister() {
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) { loadAchievementInfo(); });
}

void Achievement::loadAchievementInfo(const Value& params, Done done) {
  ask(mid::LOAD_ACHIEVEMENT_INFO, params)
      .onOk([this](const Value& reply) {
        isLoaded_ = true;
        achieveList.clear();
        for (const Value& record : reply["achieve_list"]) {
          if (tables::achievement->isHide(record["achieve_id"].toInt()) == 1) continue;
          achieveList.push_back(AchievementRecord::from(record));
        }
        applyStanding(reply["base_info"]);
        baseInfo.award_status = reply["base_info"]["award_status"].integers();
        if (getCanAwardLev() > 0) updateAchievementRedMark(true);
      })
      .thenOrQuietly(done);
}

void Achievement::getAchievementAward(const Value& params, Done done) {
  ask(mid::GET_ACHIEVEMENT_AWARD, params).grant("awards").then(done);
}

void Achievement::checkAchievement(const Value& params, Done done) {
  ask(mid::CHECK_ACHIEVEMENT, params).then(done);
}

void Achievement::getOfflineInfo(const Value& params, Done done) {
  ask(mid::GET_OFFLINE_INFO, params).then(done);
}

void Achievement::applyStanding(const Value& info) {
  baseInfo.point_level = info["point_level"].toInt();
  baseInfo.total_points = info["total_points"].toInt();
  baseInfo.rank = info["rank"].toInt();
}

std::vector<AchievementRecord> Achievement::unfinishList() const {
  std::vector<AchievementRecord> open = achieveList;
  std::erase_if(open, [](const auto& record) { return getLatestIndex(record.complete_time) > 0; });
  return open;
}

int Achievement::getLatestIndex(const std::vector<int64_t>& completeTime) {
  int tier = static_cast<int>(completeTime.size());
  while (tier > 0 && nth(completeTime, tier) == 0) --tier;
  return tier;
}

int Achievement::getLatestIndexById(int id) const {
  const auto record = std::ranges::find(achieveList, id, &AchievementRecord::achieve_id);
  return record == achieveList.end() ? 1 : getLatestIndex(record->complete_time);
}

int Achievement::getShowAwardLev() const {
  for (int lev = 2; lev <= std::ssize(baseInfo.award_status); ++lev) {
    const bool isTaken = nth(baseInfo.award_status, lev) == LevelAward::TAKEN;
    if (!isTaken || tables::achievementLevel->isMaxCanAwardLev(lev)) return lev;
  }
  return 0;
}

int Achievement::getCanAwardLev() const {
  for (int lev = 2; lev <= baseInfo.point_level && lev <= std::ssize(baseInfo.award_status);
       ++lev) {
    const bool isDue = nth(baseInfo.award_status, lev) == LevelAward::DUE;
    if (isDue && tables::achievementLevel->hasAward(lev)) return lev;
  }
  return 0;
}

void Achievement::handleNewAchievementNotice(const Value& params) {
  if (!params) return;
  applyStanding(params);
  const AchievementRecord record = AchievementRecord::from(params);
  std::erase_if(achieveList, [&](const auto& old) { return old.achieve_id == record.achieve_id; });
  achieveList.insert(achieveList.begin(), record);
  updateAchievementRedMark(true);
  changed();
}

void Achievement::handleNewAchievements() {
  // An open pop-up goes on to the waiting ones itself.
  auto isDue = [this] {
    return !newAchievementIds.empty() && director().runningScene() && isPlayerAtHome() &&
           !WindowManager::get().isWindowOpen("achievement_get");
  };
  const auto show = [this, isDue] {
    if (isDue()) openWindow("achievement_get", {{"ids", std::exchange(newAchievementIds, {})}});
  };
  if (!isDue()) return;
  if (isLoaded_) return show();
  loadAchievementInfo({}, doneIfOk(*this, show));
}

void Achievement::updateAchievementRedMark(std::optional<bool> show) {
  hasRedMark_ = show.value_or(getCanAwardLev() > 0);
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY);
}

MODEL(Achievement)

}  // namespace vyn
