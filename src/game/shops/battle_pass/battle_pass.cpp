#include "game/shops/battle_pass/battle_pass.h"

#include "base/requests/backend.h"
#include "base/requests/push.h"
#include "base/requests/reply_extras.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/redmark.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/task.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"
#include "names/redmark.h"

namespace vyn {
namespace {

const OnPush passOfLogin{Push::LoginPart, mid::BATTLE_PASS_GET_INFO,
                         [](const Value& reply) { model<BattlePass>().setInfo(reply); }};

const ReplyExtra passMarks{"redmarks_", [](const Value& marks) {
                             const Value& own = marks[std::to_string(FunctionID::ID_BATTLE_PASS)];
                             if (own) model<BattlePass>().onUpdateRedmark(own);
                           }};

const Registered<OnRecharge> passProducts{{OnRecharge::Product, [](const Value& recharge) {
                                             if (recharge.has("sold_out")) return;
                                             const Value& id = recharge["charge_id"];
                                             if (id.toInt(-1) == tables::passSeason->seniorCharge)
                                               model<BattlePass>().onCharge();
                                             if (id.toInt(-1) == tables::passSeason->deluxeCharge)
                                               model<BattlePass>().onDeluxeCharge();
                                           }}};

// The reply has the new total.
Value newPassCoins(const Value& reply) {
  const Value& coins = reply["base_info"]["coin_num"];
  const int coin = tables::passSeason->coin;
  const int64_t held = itemCount(coin);
  return {{"item_id", coin}, {"item_num", coins.integer(held) - held}};
}

}  // namespace

bool BattlePass::TaskData::isClaimable() const {
  return !is_award && count >= tables::battlePassMission->count(id);
}

void BattlePass::loadInfo(Done done) {
  ask(mid::BATTLE_PASS_GET_INFO)
      .grant(newPassCoins, Show::Nobody)
      .onOk([this](const Value& reply) {
        setInfo(reply);
        resetRedMark(reply);
        changed();
      })
      .then(done);
}

void BattlePass::setInfo(const Value& reply) {
  if (const Value& base = reply["base_info"]) {
    point_ = std::max(base["point"].toInt(), 0);
    isAdvanced_ = base["is_advanced"].toInt() == 1;
    awardedLev_ = std::max(base["awarded_lev"].toInt(), 0);
    advAwardedLev_ = std::max(base["adv_awarded_lev"].toInt(), 0);
    limitPurchaseBuy_ = base["limit_purchase_buy"].toInt();
  }
  if (const Value& info = reply["mission_info"]) {
    missions_.clear();
    for (int id : info["mission_list"].integers()) {
      const int place = static_cast<int>(missions_.size());
      missions_.push_back({id, info["mission_counts"][place].toInt(),
                           info["is_award"][place].toInt() == 1, place + 1});
    }
  }
  awaitNextSeason();
}

// A new season resets points and missions, and no new-day message says so.
void BattlePass::awaitNextSeason() {
  nextSeason_.cancel();
  if (!isOpen()) return;
  const int64_t end = tables::passSeason->at(serverTime().getServerTime()).end;
  nextSeason_ = startCountdown(end, *this, [this](int64_t secondsLeft) {
    if (secondsLeft == 0) backend().askQuietly([this] { loadInfo(); });
  });
}

void BattlePass::buyLevel(const Value& params, Done done) {
  ask(mid::BATTLE_PASS_BUY_LEVEL, params)
      .onOk([this, levels = params["lev"].toInt()](const Value&) { addLevels(levels); })
      .then(done);
}

void BattlePass::buyLimitPurchase(const Value& params, Done done) {
  ask(mid::BATTLE_PASS_BUY_LIMIT_PURCHASE, params)
      .onOk([this](const Value&) {
        ++limitPurchaseBuy_;
        addLevels(tables::passSeason->limitedLevels);
      })
      .then(done);
}

void BattlePass::getAward(const Value& params, Done done) {
  ask(mid::BATTLE_PASS_GET_AWARD, params)
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value&) {
        awardedLev_ = getLevel();
        if (isAdvanced_) advAwardedLev_ = getLevel();
        updateRedMark();
      })
      .then(done);
}

void BattlePass::getMissionAward(const Value& params, Done done, int points) {
  ask(mid::BATTLE_PASS_GET_MISSION_AWARD, params)
      .onOk([this, points, position = params["id"].toInt()](const Value&) {
        for (TaskData& mission : missions_) {
          if (mission.list_id == position) mission.is_award = true;
        }
        addPoints(points);
      })
      .then(done);
}

void BattlePass::addLevels(int levels) {
  addPoints(int64_t{levels} * tables::passSeason->pointsPerLevel);
}

void BattlePass::addPoints(int64_t points) {
  point_ += points;
  dispatchEvent(event::BATTLE_PASS_POINT_CHANGE);
  changed();
  updateRedMark();
}

std::vector<std::vector<BattlePass::TaskData>> BattlePass::getTaskDatas() const {
  std::vector<std::vector<TaskData>> weeks(static_cast<size_t>(getWeek()));
  const int perWeek = std::max(tables::passSeason->missionsPerWeek, 1);
  for (const TaskData& mission : missions_) {
    const auto week = static_cast<size_t>((mission.list_id - 1) / perWeek);
    if (week < weeks.size()) weeks[week].push_back(mission);
  }
  for (std::vector<TaskData>& week : weeks) {
    std::ranges::stable_sort(
        week, {}, [](const TaskData& one) { return std::pair(one.is_award, !one.isClaimable()); });
  }
  return weeks;
}

int BattlePass::getWeek() const {
  const int perWeek = tables::passSeason->missionsPerWeek;
  return perWeek > 0 ? (static_cast<int>(missions_.size()) + perWeek - 1) / perWeek : 0;
}

int BattlePass::getPoint() const {
  const int perLevel = tables::passSeason->pointsPerLevel;
  return perLevel > 0 ? static_cast<int>(point_ % perLevel) : 0;
}

bool BattlePass::isOpen() const {
  return tables::passSeason->isRunning(serverTime().getServerTime());
}

bool BattlePass::isFuncOpen() const { return selfPlayer().isFuncOpen(FunctionID::ID_BATTLE_PASS); }

// -- Red marks

bool BattlePass::isRedMarkShow() const {
  return hasRewardAbove(awardedLev_, false) ||
         (isAdvanced_ && hasRewardAbove(advAwardedLev_, true));
}

bool BattlePass::hasRewardAbove(int claimed, bool senior) const {
  const PassSeason& season = *tables::passSeason;
  if (getLevel() <= claimed) return false;
  if (claimed >= season.loopStart()) return getLevel() - claimed >= season.loopRange;
  for (int level = claimed + 1; level <= getLevel(); ++level) {
    if (tables::battlePassReward->giftOfTrack(level, senior) > 0) return true;
  }
  return false;
}

void BattlePass::updateRedMark() { dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY); }

void BattlePass::onUpdateRedmark(const Value& entry) {
  for (int kind : entry["redmark_list"].integers()) {
    if (kind == redmark::BATTLE_PASS_LEVEL_UP) {
      updateRedMark();
    } else if (WindowManager::get().isWindowOpen("task") &&
               model<Task>().getCurTaskType() == TaskType::CHALLENGE) {
      loadInfo();
    }
  }
}

void BattlePass::resetRedMark(const Value& reply) {
  if (!reply.has("mission_info")) return;
  const std::vector<int> counts = reply["mission_info"]["mission_counts"].integers();
  if (std::ranges::any_of(counts, [](int count) { return count > 0; })) return;
  if (!model<Redmark>().isRedmark(FunctionID::ID_BATTLE_PASS)) return;
  model<Redmark>().removeMark(FunctionID::ID_BATTLE_PASS, redmark::BATTLE_PASS_MISSION_COMPLETE);
  dispatchEvent(event::BACKEND_REDMARK);
}

// -- The store

void BattlePass::onCharge() {
  isAdvanced_ = true;
  updateRedMark();
  changed();
}

void BattlePass::onDeluxeCharge() {
  const PassSeason& season = *tables::passSeason;
  isAdvanced_ = true;
  addPoints(std::max<int64_t>(int64_t{season.deluxeLevel} * season.pointsPerLevel - point_, 0));
  onCharge();
}

MODEL(BattlePass)

}  // namespace vyn
