#include "game/coop/adventure/adventure_event.h"

#include "base/data/lists.h"
#include "base/names/state_names.h"
#include "base/requests/push.h"
#include "base/storage/small_records.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/home/main_scene.h"
#include "game/ui/window.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(AdventureEvent)

namespace {

const OnPush adventuresAtLogin{Push::LoginPart, mid::GET_ADVENTURE_LIST, [](const Value& reply) {
                                 model<AdventureEvent>().initAdventureEventInfos(reply);
                               }};
const OnPush adventureOccurs{
    Push::Notice, NoticeType::ADVENTURE_EVENT_OCCUR,
    [](const Value& params) { model<AdventureEvent>().onOccurNotice(params); }};
const OnPush adventureFinishes{
    Push::Notice, NoticeType::ADVENTURE_EVENT_FINISH,
    [](const Value& params) { model<AdventureEvent>().onFinishNotice(params); }};

const Registered<WhenHome> adventureNews{{WhenHome::Adventures, [] {
                                            AdventureEvent& adventures = model<AdventureEvent>();
                                            adventures.handleAdventureEventOccurNotice();
                                            adventures.handleAdventureEventFinishNotice();
                                          }}};

bool isHomeRunning() { return static_cast<bool>(director().runningScene().as<MainScene>()); }

}  // namespace

// -- The list

void AdventureEvent::initAdventureEventInfos(const Value& response) {
  adventureEventInfo.clear();
  for (int id : tables::adventureEvent->getEventTableIds()) {
    adventureEventInfo.push_back({id, response["adventure_list"]["list"][std::to_string(id)]});
  }
  sortEvent();
}

void AdventureEvent::reloadAdventureEventInfo(Done done) {
  ask(mid::GET_ADVENTURE_LIST).then({*this, [this, done](int code, const Value& reply) {
                                       initAdventureEventInfos(reply);
                                       done(code, reply);
                                     }});
}

void AdventureEvent::sortEvent() {
  // Idle ones are sorted by their ids as texts.
  std::ranges::sort(adventureEventInfo, {}, [](const Entry& entry) {
    return std::tuple(!entry.event_info["end_time"].isNothing() ? 0 : 1, entry.endTime(),
                      std::to_string(entry.id));
  });
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY);
}

void AdventureEvent::setInfo(int eventId, Value info) {
  const auto entry = std::ranges::find(adventureEventInfo, eventId, &Entry::id);
  if (entry != adventureEventInfo.end()) entry->event_info = std::move(info);
  sortEvent();
}

void AdventureEvent::adventureEventOccur(const Value& event) {
  setInfo(event["eventId"].toInt(), event["eventInfo"]);
}

Value AdventureEvent::infoOf(int eventId) const {
  const auto entry = std::ranges::find(adventureEventInfo, eventId, &Entry::id);
  return entry == adventureEventInfo.end() ? Value() : entry->event_info;
}

AdventureEvent::Earliest AdventureEvent::getStartEarliestTime() const {
  if (adventureEventInfo.empty()) return {};
  const Entry& first = adventureEventInfo.front();
  return {first.id, first.event_info["end_time"].integer(-1)};
}

bool AdventureEvent::isNew(const Entry& entry) const {
  const std::string seen =
      db::record<StateVariable>().getState(selfPlayer().playerID, state::ADVENTURES_SEEN).text();
  const std::vector<int64_t> ends = splitToNumber<int64_t>(seen, '|');
  return entry.endTime() > serverTime().getServerTime() && !isInTable(ends, entry.endTime());
}

bool AdventureEvent::hasNew() const {
  return std::ranges::any_of(adventureEventInfo,
                             [this](const Entry& entry) { return isNew(entry); });
}

void AdventureEvent::markSeen(std::span<const Entry> shown) {
  if (std::ranges::none_of(shown, [this](const Entry& entry) { return isNew(entry); })) return;
  std::vector<std::string> ends;
  for (const Entry& entry : adventureEventInfo) {
    const bool isShown = isInTable(shown, entry.id, &Entry::id);
    if (isShown || !isNew(entry)) ends.push_back(std::to_string(entry.endTime()));
  }
  db::record<StateVariable>().setState(selfPlayer().playerID, state::ADVENTURES_SEEN,
                                       joinText(ends, "|"));
}

// -- Requests

void AdventureEvent::getAdventureEventInfo(int eventId, Done done) {
  ask(mid::GET_ADVENTURE_INFO, {{"table_id", eventId}})
      .onOk([this, eventId](const Value& reply) {
        Value info = infoOf(eventId);
        if (!info.empty()) setInfo(eventId, info.set("detail", reply["detail"]));
      })
      .then(done);
}

void AdventureEvent::buyAdventureItem(const Value& offer, Done done) {
  ask(mid::BUY_ADVENTURE_ITEM, {{"table_id", offer}})
      .grant(tables::adventureShop->itemId(offer.toInt()), 1, Show::AtOnce)
      .then(done);
}

void AdventureEvent::buyAdventureCard(const Value& offer, Done done) {
  ask(mid::BUY_ADVENTURE_CARD, {{"table_id", offer}}).grant("awards").then(done);
}

void AdventureEvent::startAdventureBattleFight(const Value& params, Done done) {
  ask(mid::START_PVP_FIGHT, params).grant("items", Show::ByCaller).then(done);
}

// -- Notices

void AdventureEvent::onOccurNotice(const Value& params) {
  if (!params.empty()) {
    Value info;
    for (const char* field : {"special_data", "end_time", "extra_data", "table_id"}) {
      info.set(field, params[field]);
    }
    AdventureEventOccurIds.add({{"eventId", params["table_id"].text()}, {"eventInfo", info}});
    if (params.has("server_time")) serverTime().resetServerTime(params["server_time"].number());
  }
  handleAdventureEventOccurNotice();
}

void AdventureEvent::onFinishNotice(const Value& params) {
  AdventureEventFinishIds = params;
  handleAdventureEventFinishNotice();
}

Value AdventureEvent::takeOccurred() {
  const Value occurred = std::exchange(AdventureEventOccurIds, {});
  for (const Value& event : occurred) adventureEventOccur(event);
  return occurred;
}

void AdventureEvent::handleAdventureEventOccurNotice() {
  if (AdventureEventOccurIds.empty() || !isHomeRunning()) return;
  // A pop-up that is open takes the waiting adventures itself.
  if (WindowManager::get().isWindowOpen("adventure_occur")) return;
  openWindow("adventure_occur", takeOccurred());
  dispatchEvent(event::ADVENTURE_EVENT_OCCUR);
}

void AdventureEvent::handleAdventureEventFinishNotice() {
  if (AdventureEventFinishIds.empty() || !isHomeRunning()) return;
  const Value finished = std::exchange(AdventureEventFinishIds, {});
  adventureEventFinish(finished["table_id"].toInt());
  openWindow("adventure_finish", finished);
  dispatchEvent(event::ADVENTURE_EVENT_FINISH);
}

}  // namespace vyn
