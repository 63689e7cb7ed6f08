#include "game/events/festivals/summer/summer.h"

#include "base/names/constants.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "game/state/player/broadcasts.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/mid.h"

namespace vyn {

MODEL(Summer)

Summer::Summer() : EventModel(Activities::Summer) {}

// The errands stay when a reply doesn't have them.
void Summer::takeOver(const Value& reply) {
  Value told = reply;
  if (told.has("goldfish_info") && !told["goldfish_info"].has("task_list")) {
    told.edit("goldfish_info").set("task_list", tasks());
  }
  keeps("goldfish_info", "big_pass_info", Kept{"task_list", "goldfish_info.task_list"})(told);
}

// Opens the pond whenever a reply has its state.
void Summer::handleResponse(const Value& reply) {
  takeOver(reply);
  if (reply.has("goldfish_info")) openWindow("summer_fishing", {{"below", "summer_shop"}});
}

// -- The pond

EventNews Summer::news() const {
  return {{"pond_news", std::ranges::any_of(tasks(), isTaskDone)},
          {"quiz_news", isSummerRedPointShow()}};
}

bool Summer::isTaskDone(const Value& task) {
  return task["count"].integer() >= tables::activitySummerTask->taskNum(task["task_id"].integer());
}

int Summer::caught(int fish) const {
  return entryAt(details()["goldfish_info"]["caught"], fish).toInt();
}

int Summer::bought(int row) const {
  return entryAt(details()["goldfish_info"]["bought"], row).toInt();
}

double Summer::chance(int fish, int net) {
  const bool isSuper = net == tables::misc->summerGoldFishSuperNetItem;
  const double rate = tables::activitySummerGoldfish->catchRate(fish) * (isSuper ? 2 : 1);
  return std::min(rate, tables::misc->summerGoldFishRateMax) / 100;
}

// Doesn't reopen the pond if the player leaves it before the reply.
void Summer::catchFish(int fish, int net, Done done) {
  const bool isThere = WindowManager::get().isWindowOpen("summer_fishing");
  ask(mid::CATCH_FISH, {{"fish_id", fish}, {"net_item_id", net}})
      .spend(net, 1)
      .grant("awards")
      .onOk([this, isThere](const Value& reply) {
        if (isThere) return takeOver(reply);
        handleResponse(reply);
      })
      .quiet()
      .then(std::move(done));
}

void Summer::buyNet(Done done) {
  const MiscTable& misc = *tables::misc;
  ask(mid::BUY_NET, Value::record())
      .grant(misc.summerGoldFishNetItem, misc.summerGoldFishBuyNum, Show::AtOnce)
      .onOk([this](const Value&) { changed(); })
      .then(std::move(done));
}

void Summer::buyGoldfishItem(int row, int count, Done done) {
  const ActivitySummerGoldfishShopTable& shop = *tables::activitySummerGoldfishShop;
  ask(mid::BUY_GOLDFISH_ITEM, {{"id", row}, {"num", count}})
      .grant(shop.item(row), int64_t{count} * shop.num(row), Show::AtOnce)
      .onOk([this](const Value& reply) { handleResponse(reply); })
      .then(std::move(done));
}

void Summer::getGoldfishRankList(Done done) {
  const auto inOrder = [this](const Value& reply) {
    std::vector<Value> players = reply["rank_list"].items();
    std::ranges::stable_sort(players, std::greater(),
                             [](const Value& one) { return one["total_point"].integer(); });
    fishingRankInfo_ = Value(reply).set("rank_list", players);
  };
  ask(mid::GET_GOLDFISH_RANK_LIST, Value::record()).onOk(inOrder).then(std::move(done));
}

void Summer::getReward(int task, Done done) {
  ask(mid::SUMMER_TASK, {{"task_id", task}})
      .grant("awards")
      .onOk(keeps(Kept{"task_list", "goldfish_info.task_list"}))
      .then(done.onlyOk());
}

// They come with each purchase, which has a window of its own already.
void Summer::updateFishNet(const Value& params) {
  // In one toast: of several only the last would be seen.
  const std::vector<Reward> nets = countItems(params["awards"]);
  if (!nets.empty()) toast(tr("SUMMER_NETS_CAME", priceText(nets)));
  changed();
}
static const OnPush netsHaveCome{Push::Notice, NoticeType::SUMMER_FISH_NET,
                                 [](const Value& params) {
                                   selfPlayer().handleRewardsWithoutShow(params["awards"]);
                                   model<Summer>().updateFishNet(params);
                                 }};

// -- The quiz stair

int Summer::steps() { return tables::misc->summerQuizQuestionNum; }

int Summer::bossAt(int step) {
  const std::vector<double>& places = tables::misc->summerQuizBossPos;
  const auto place = std::ranges::find(places, step);
  if (place == places.end()) return 0;
  return nth(tables::misc->summerQuizBossBattle, static_cast<int>(place - places.begin()) + 1);
}

bool Summer::isQuizTime(int secondsOfDay) {
  return tables::misc->summerQuizStartTime < secondsOfDay &&
         secondsOfDay < tables::misc->summerQuizEndTime;
}

int64_t Summer::nextQuizChange() {
  const MiscTable& misc = *tables::misc;
  const int second = serverTime().getSecondsOfDay();
  const double next = isQuizTime(second)                   ? misc.summerQuizEndTime
                      : second <= misc.summerQuizStartTime ? misc.summerQuizStartTime
                                                           : misc.summerQuizStartTime + OneDaySec;
  return serverTime().getServerTime() - second + static_cast<int64_t>(next);
}

bool Summer::isSummerRedPointShow() const {
  return !climb().empty() && isQuizTime(serverTime().getSecondsOfDay()) && nowPos() == 1;
}

void Summer::anserQuiz(int answer, Done done) {
  ask(mid::ANSER_QUIZ, {{"answer", answer}})
      .onOk([this](const Value& reply) { handleResponse(reply); })
      .then(std::move(done));
}

void Summer::quizRevive(Done done) {
  ask(mid::QUIZ_REVIVE, Value::record())
      .onOk([this](const Value& reply) { handleResponse(reply); })
      .then(std::move(done));
}

void Summer::fightQuizBoss(const Value& team, Done done) {
  ask(mid::FIGHT_QUIZ_BOSS, team)
      .onOk([this](const Value& reply) { handleResponse(reply); })
      .then(std::move(done));
}

void Summer::getQuizRankList(Done done) {
  ask(mid::GET_QUIZ_RANK_LIST, Value::record())
      .onOk([this](const Value& reply) { quizRankInfo_ = reply; })
      .then(std::move(done));
}

// Announces who has reached the top, once the climb is over.
static const OnPush topReached{
    Push::WorldNotice, NoticeType::SUMMER_QUIZ_TIP, [](const Value& notice) {
      const int64_t wait = notice["finish_time"].integer() - serverTime().getServerTime();
      const auto tell = [notice] { Broadcasts::dispatchToActivity(Activities::Summer, notice); };
      if (wait <= 0) return tell();
      scheduler().once(static_cast<double>(wait), model<Summer>(), tell);
    }};

}  // namespace vyn
