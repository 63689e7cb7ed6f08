#include "game/shops/gift_push/gift_push.h"

#include "base/data/lists.h"
#include "base/requests/push.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity_list.h"
#include "game/home/daily_popup.h"
#include "game/home/main_scene.h"
#include "game/shops/gift_push/gift_push_table.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(GiftPush)

static const OnPush newOffer{Push::Notice, NoticeType::GIFT_PUSH,
                             [](const Value& offer) { model<GiftPush>().setGift(offer); }};
static const Registered<WhenHome> newOffers{{WhenHome::News, [] { model<GiftPush>().popGift(); }}};

// Offers that were waiting at the login are shown after all other greetings of the day.
static const Registered<DailyPopup> waitingOffers{{DailyPopup::GiftPush, [](const Value& next) {
                                                     GiftPush& gifts = model<GiftPush>();
                                                     if (gifts.giftExist())
                                                       openFeature("gift_push");
                                                     next();
                                                   }}};

GiftPush::GiftPush() { applyLogin(); }

void GiftPush::applyLogin() {
  const Value& details = model<ActivityList>().details(Activities::GiftPushNew);
  dealCountInfos(details);
  giftInfos_.clear();
  for (const Value& offer : details["gift_infos"]) addGift(offer);
  std::ranges::stable_sort(giftInfos_, {}, &Offer::push_time);
}

void GiftPush::onRegister() {
  // The push about a purchase or a new offer may have been lost.
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) {
    applyLogin();
    dispatchEvent(event::MAIN_TOP_ACTIVITIES);
  });
  registerEvent(event::RECHARGE, [this](const Event& event) {
    removeGift(event.params()["params"]["charge_id"].toInt());
  });
  registerEvent(event::WINDOW_DID_CLOSE, [this](const Event&) { popGift(); });
  registerEvent(event::ALERT_ASKED, [this](const Event& event) {
    const Value& alert = event.params();
    const Value& lines = alert[alert.has("message") ? "message" : "txt"];
    const bool isLimit = lines[1].text().find(tr("GIFT_PUSH_TEXT_3")) != std::string::npos;
    if (isLimit) setSceneCondition(GiftCondition::LIMIT_REACHED);
  });
}

// -- Offers

void GiftPush::addGift(const Value& offer) {
  const int id = offer["gift_id"].toInt();
  std::erase_if(giftInfos_, [id](const Offer& pending) { return pending.gift_id == id; });
  giftInfos_.push_back({id, offer["push_time"].integer()});
}

void GiftPush::setGift(const Value& offer) {
  addGift(offer);
  popTag_ = true;
  dispatchEvent(event::MAIN_TOP_ACTIVITIES);
  popGift();
}

void GiftPush::removeGift(int chargeID) {
  const auto bought = std::ranges::find(giftInfos_, chargeID, &Offer::gift_id);
  if (bought == giftInfos_.end()) return;
  giftInfos_.erase(bought);
  dispatchEvent(event::MAIN_TOP_ACTIVITIES);
}

void GiftPush::popGift() {
  if (!popTag_) return;
  pop_.cancel();
  pop_ = scheduler().once(0.7, *this, [this] {
    if (!giftExist() || !WindowManager::get().isInMainWindow()) return;
    popTag_ = false;
    openFeature("gift_push", {{"showIndex", giftInfos_.size()}});
  });
}

void GiftPush::count(int chargeID) {
  popTag_ = false;
  ask(mid::GIFT_PUSH_NEW_CLICK, {{"gift_id", chargeID}}).quiet();
}

// -- What they depend on

void GiftPush::setSceneCondition(int index, double amount) {
  counts_[index] += amount;
  checkGiftByConditionIndex(index);
}

void GiftPush::setSpecialTag(int index, int step) {
  if (index != GiftCondition::COURSE_ROUNDS) return;
  std::set<int>& steps = steps_[index];
  steps.insert(step);
  stepsEnd_.cancel();
  if (steps.size() == 3) return setSceneCondition(index);
  stepsEnd_ = scheduler().once(180, *this, [this, index] { cleanSpecialTag(index); });
}

void GiftPush::getInfo() {
  ask(mid::GIFT_PUSH_INFO).onOk([this](const Value& reply) { dealCountInfos(reply); });
}

void GiftPush::dealCountInfos(const Value& details) {
  const Value& counts = details["condition_info"];
  if (counts) backendCounts_[GiftCondition::SERVER_COUNT] = counts["condition_16"].number();
}

void GiftPush::setBackendCountCondition(int index, int amount) {
  ask(mid::GIFT_PUSH_CONDITION_COUNT, {{"condition", index}, {"count", amount}})
      .onOk([this, index, amount](const Value&) {
        backendCounts_[index] += amount;
        checkGiftByConditionIndex(index);
      });
}

void GiftPush::checkGiftByConditionIndex(int index) {
  const std::map<int, std::vector<int>> offers = tables::giftPush->conditionMap();
  for (int gift : lookUp(offers, index)) checkGift(gift);
}

void GiftPush::checkGift(int chargeID) {
  const GiftPushTable& table = *tables::giftPush;
  const int64_t paid = selfPlayer().charge;
  const bool isPending = isInTable(giftInfos_, chargeID, &Offer::gift_id);
  if (isPending || table.isOpen(chargeID) != 1 || paid < table.chargeSum(chargeID) ||
      paid > table.chargeSumLimit(chargeID)) {
    return;
  }
  const std::vector<std::string> conditions = table.condition(chargeID);
  const bool allHold = std::ranges::all_of(
      conditions, [this](const std::string& condition) { return holds(condition); });
  if (allHold) pushToBackend(chargeID);
}

void GiftPush::pushToBackend(int chargeID) {
  if (model<ActivityList>().isActivityOpen(Activities::GiftPushNew)) {
    ask(mid::GIFT_PUSH_NEW, {{"gift_id", chargeID}}).quiet();
  }
}

}  // namespace vyn
