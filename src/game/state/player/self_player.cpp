#include "game/state/player/self_player.h"

#include <cmath>

#include "base/names/constants.h"
#include "base/phone/identity.h"
#include "base/requests/chat_room.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/tables/vip.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "game/state/player/avatar_table.h"
#include "game/state/player/login_parts.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/player_table.h"
#include "game/state/progress/story_data.h"
#include "names/EconomicType.h"
#include "names/FunctionClick.h"
#include "names/LevelUpType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(SelfPlayer)

namespace {

const OnPush record{Push::LoginPart, mid::LOAD_PLAYER_INFO,
                    [](const Value& record) { selfPlayer().onPlayerInfo(record); }};

// A push says what was gained, and a login how much there is. A gain would be counted twice if its
// push came after a login that includes it, and not at all if the push overtook an older login, or
// came while the connection was lost. In these cases the login is requested again.
class PushOrder {
 public:
  void notePush(const Value& push) {
    const int64_t number = push["news_number"].integer();
    if (number == 0) return;  // not every server numbers them
    // The last login already included it, or it comes for the second time.
    if (number <= newest_) backend().markOutOfDate();
    newest_ = std::max(newest_, number);
  }
  void noteLogin(const Value& login) {
    const int64_t told = login["last_news"].integer();
    if (std::exchange(newest_, told) > told) backend().markOutOfDate();
  }
  void noteReturn(const Value& room) const {
    if (room.has("last_news") && room["last_news"].integer() != newest_) {
      backend().markOutOfDate();
    }
  }

 private:
  int64_t newest_ = 0;
};

// The day that the client has begun. After an outage overnight, only the login's reply announces
// the next day.
struct KnownDay {
  explicit KnownDay(int64_t time = serverTime().getServerTime())
      : start(time - ServerCalendar(time).secondsOfDay()) {}
  bool operator==(const KnownDay&) const = default;
  int64_t start;
};

int defaultAvatar() { return tables::avatar->icon_(std::lround(tables::misc->defaultAvatarId)); }

}  // namespace

void SelfPlayer::onRegister() {
  OwnHeroes::onRegister();
  trackedFacts().player = []() -> Value {
    const SelfPlayer& player = selfPlayer();
    return {{"uid", player.uid},
            {"region", player.region},
            {"playerID", player.playerID},
            {"playerName", player.playerName},
            {"lev", player.lev}};
  };
  setNotificationDelays();
  // Any reply announces a new day, but an idle player sends no requests.
  serverTime().atSeconds({1}, *this, [this] {
    if (hasLogin()) sendFunctionClick(0);
  });
  registerEvent(event::ECONOMY, [this](const Event& event) {
    if (event.params()) onEconomy(event.params(), event["news"]["funcIDs"]);
  });
  registerEvent(event::RECHARGE, [](const Event& event) {
    backend().askQuietly([&] { runHooks<OnRecharge>(event.params()["params"]); });
    singleton<PushOrder>().notePush(event.params());
  });
  for (int name : {event::RELOAD, event::ILLUSION_NOTICE}) {
    registerEvent(name,
                  [](const Event& event) { singleton<PushOrder>().notePush(event.params()); });
  }
  registerEvent(event::CHAT_SESSION_OPENED,
                [](const Event& event) { singleton<PushOrder>().noteReturn(event.params()); });
  for (int name : {event::ECONOMY_AFTER, event::BACKPACK_CHANGED}) {
    registerEvent(name, [this](const Event&) { changed(); });
  }
  registerEvent(event::PLAYER_NOTICE, [](const Event& event) {
    const Value& notice = event.params();
    handlePush(Push::Notice, notice["notice_type"].toInt(), notice["params"]);
    singleton<PushOrder>().notePush(notice);
  });
  registerEvent(event::LOGIN_RELOADED, [](const Event& event) {
    if (std::exchange(singleton<KnownDay>(), KnownDay()) != KnownDay())
      dispatchEvent(event::NEW_DAY);
    reloadLoginParts(event.params()["detail"]);
    singleton<PushOrder>().noteLogin(event.params());
  });
  registerEvent(event::APP_ENTER_FOREGROUND_EVENT, [this](const Event&) {
    if (playerID <= 0) return;
    getServerTime();
    dispatchEvent(event::UPDATE_MISSION_ONTIME);
  });
}

void SelfPlayer::logIn(const Value& params, Done done) {
  ask(mid::RETRIEVE_TOKEN, params)
      .onOk([this](const Value& reply) {
        uid = reply["uid"].text();
        dispatchLoginParts(reply["detail"]);
        singleton<KnownDay>() = KnownDay();
        singleton<PushOrder>() = {};
        singleton<PushOrder>().noteLogin(reply);
      })
      .then(done);
}

// -- The player's record

void SelfPlayer::onPlayerInfo(const Value& record) {
  if (isSomebodyElse(record["player_id"])) return;
  populate(record);
  lev = record["lev"].toInt(1);
  read(record);
  update(uid, record["uid"]);
  if (avatarId == 0) avatarId = defaultAvatar();
  if (avatarFrame == 0) avatarFrame = std::lround(tables::misc->defaultAvatarFrameId);
  if (!bubbleInfo) {
    bubbleInfo = {{"end_time", 0}, {"bubble_id", tables::misc->getValue("default_bubble")}};
  }
  if (const Value& buff = record["buff_exp"]) {
    expTime = buff["start_time"].integer() + buff["duration"].integer();
  }
  StoryData::get().onDataFromBackend(record);
  hasLogin_ = true;
  genOpenFuncMap();
  while (!isMaxLev() && exp >= getExpLimit()) ++lev;
  runHooks<OnPlayerRecord>(record);
}

// -- Changes that other replies bring

void SelfPlayer::onEconomy(const Value& economy, const Value& newFuncIDs) {
  // The server's amounts include everything that has regenerated until now.
  bringUpToDate();
  if (economy.has("exp")) applyExp(economy["exp"].integer(), newFuncIDs);
  if (economy.has("charge")) applyCharge(economy["charge"].integer());
  applyChanges(economy);
  update(lev, economy["lev"]);
  update(lastEnergy, economy["energy_time"]);
  update(lastSpiritEnergy, economy["spirit_energy_time"]);
  update(lastSkillPoint, economy["skill_time"]);
  if (economy.has("daily_updates")) {
    beginDay(economy[economy.has("updates") ? "updates" : "daily_updates"]);
  }
  // What is no longer full starts to regenerate now.
  bringUpToDate();
  dispatchEvent(event::ECONOMY_AFTER, {{"params", economy}});
}

void SelfPlayer::applyExp(int64_t newExp, const Value& newFuncIDs) {
  exp = newExp;
  const int oldLev = lev;
  const int64_t oldEnergy = getEnergy();
  int64_t newEnergy = oldEnergy;
  for (; !isMaxLev() && exp >= getExpLimit(); ++lev) newEnergy += tables::player->awardEnergy(lev);
  if (lev == oldLev) return;

  dispatchEvent(event::PLAYER_LEVEL_UP, {{"params", {{"lev", lev}}}});
  auto hasReached = [&](int level) { return oldLev < level && lev >= level; };
  if (hasReached(10)) tracking(AFInAppEventType::LEVEL_ACHIEVED);
  if (hasReached(35)) tracking(AFInAppEventType::LEVEL_ACHIEVED_35);
  sendFunctionClick(FunctionClick::ACTIVITIES);
  openWindow("levelup", {{"type_", LevelUpType::LEVELUP},
                         {"vals",
                          {{"oldLev", oldLev},
                           {"newLev", lev},
                           {"oldEnergy", oldEnergy},
                           {"newEnergy", newEnergy},
                           {"newFuncIDs", newFuncIDs}}}});
}

void SelfPlayer::applyCharge(int64_t newCharge) {
  charge = newCharge;
  const int oldVip = vip;
  vip = std::max(vip, tables::vip->getVipLev(charge));
  if (vip == oldVip) return;
  dispatchEvent(event::PLAYER_LEVEL_UP, {{"params", {{"vip", vip}}}});
  dispatchEvent(event::VIP_LEVEL_CHANGE, {{"params", {{"vip", oldVip}}}});
}

void SelfPlayer::beginDay(const Value& counters) {
  // If the local clock still shows the old day, it is a little behind the server's.
  constexpr int atMostBehind = 60;
  const bool isBehind = singleton<KnownDay>() == KnownDay();
  singleton<KnownDay>() = KnownDay(serverTime().getServerTime() + (isBehind ? atMostBehind : 0));
  applyCounters(counters);
  dispatchEvent(event::NEW_DAY);
  // In the day's very first second nothing has begun yet.
  constexpr int underWay = 2;
  const int passed = (serverTime().getSecondsOfDay() + atMostBehind) % OneDaySec - atMostBehind;
  scheduler().once(std::max(0, underWay - passed), *this, [] { dispatchEvent(event::OUTDATED); });
}

bool SelfPlayer::isMaxLev() const { return lev >= maxTeamLev || !tables::player->has(lev + 1); }

int64_t SelfPlayer::getExpLimit() const { return tables::player->totalExp(lev); }

int SelfPlayer::getLevExpTotal() const { return tables::player->diffExp(lev); }

int64_t SelfPlayer::getLevExp() const { return exp - tables::player->totalExp(lev - 1); }

int SelfPlayer::getExpMulti() const { return expForEnergy(lev); }

int SelfPlayer::getVipLimit() const { return tables::vip->chargeReq(vip + 1); }

int64_t SelfPlayer::getEconomicItemNumByType(int type) {
  switch (type) {
    case EconomicType::MANA:
      return mana;
    case EconomicType::CRYSTAL:
      return crystal;
    case EconomicType::ENERGY:
      return getEnergy();
    default:
      return 0;
  }
}

// -- How others see the player

int64_t SelfPlayer::getMyCurrentAvatarID() {
  if (avatarId == 0) avatarId = defaultAvatar();
  // The item has the id of the row, which may differ from the picture's number.
  const int row = tables::avatar->rowOfIcon(static_cast<int>(avatarId));
  const int64_t start = getBackpack().getItemByID(row).startTime;
  const int64_t days = tables::avatar->getAvatarTime(row);
  if (start > 0 && days > 0 && start + days * OneDaySec < serverTime().getServerTime()) {
    avatarId = defaultAvatar();
    getBackpack().delItem(row);
    reenterChatRooms();
  }
  return avatarId;
}

void SelfPlayer::editName(const Value& params, Done done) {
  ask(mid::EDIT_PLAYER_NAME, params)
      .onOk([this, name = params["player_name"].text()](const Value&) { playerName = name; })
      .then(done);
}

void SelfPlayer::searchPlayer(const Value& params, Done done) {
  ask(mid::SEARCH_PLAYER, params).then(done);
}

// -- What the player's progress adds to all heroes

void SelfPlayer::updateConquerLev(int level) {
  conquerLev = level;
  for (const Ref<Hero>& hero : heros_) hero->setConquerSchoolLev(level);
}

void SelfPlayer::updateBookShelfLev(int level) {
  for (const Ref<Hero>& hero : heros_) hero->setBookshelfLevel(level);
}

// -- Small requests

void SelfPlayer::sendFunctionClick(int clickID) {
  ask(mid::FUNCTION_CLICK, {{"click_id", clickID}}).quiet().noRetryPrompt();
}

void SelfPlayer::sendOperationLog(int operationID) {
  ask(mid::SEND_OPERATION_LOG, {{"operation_id", operationID}}).quiet().noRetryPrompt();
}

void SelfPlayer::getServerTime() { ask(mid::QUERY_SERVER_TIME).noRetryPrompt(); }

const std::string& SelfPlayer::getAbtestGroupByKey(const std::string& key) {
  const auto [group, isNew] = abtestGroup_.emplace(key, "A");
  if (isNew) {
    ask(mid::GET_PLAYER_GROUP_BY_KEY, {{"unique_key", key}})
        .quiet()
        .onOk([this, key](const Value& reply) {
          update(abtestGroup_[key], reply.isText() ? reply : reply["group"]);
        });
  }
  return group->second;
}

void SelfPlayer::setPlayerGuideFunction(int guide) {
  ask(mid::SET_PLAYER_GUIDE_FUNCTION, {{"guide_function_id", guide}})
      .onOk([this](const Value& reply) {
        guideFuncList = reply["guide_function_ids"];
        reloadGuideID = reply["guide_return_id"].toInt();
      });
}

void SelfPlayer::setPlayerReturnID(int step) {
  ask(mid::SET_PLAYER_RETURN_ID, {{"guide_return_id", step}}).onOk([this](const Value& reply) {
    reloadGuideID = reply["guide_return_id"].toInt();
  });
}

}  // namespace vyn
