#include "game/state/player/broadcasts.h"

#include "base/requests/push.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/format.h"
#include "base/windows/window_manager.h"
#include "game/state/attributes/conquer_tables.h"
#include "game/state/player/player_hooks.h"
#include "names/NoticeType.h"
#include "names/SystemBroadcast.h"
#include "names/event.h"

namespace vyn {

MODEL(Broadcasts)

namespace {

constexpr int secondsAcross = 7, secondsPerAuction = 5;

const Registered<OnPlayerRecord> broadcastsWithRecord{
    {[](const Value&) { model<Broadcasts>().forgetAuctions(); }}};

bool isTopBarOpen() { return WindowManager::get().isWindowOpen("main_scene_top"); }

// -- What fills the sentences

std::string escapedName(const Value& msg, const char* field = "player_name") {
  return Broadcasts::escapedName(msg, field);
}
Value heroName(const Value& id) { return tables::hero->name(id.integer()); }
Value itemName(const Value& id) { return tables::item->name(id.integer()); }

void showDormKey(const Value& msg) {
  Broadcasts::show(msg, {escapedName(msg), itemName(msg["key_item"])});
}

const OnPush sentences[] = {
    {Push::Broadcast, SystemBroadcast::MARRIED,
     [](const Value& msg) {
       Broadcasts::show(msg, {escapedName(msg), heroName(msg["hero_table_id"])});
     }},
    {Push::Broadcast, SystemBroadcast::CONQUER_SCHOOL,
     [](const Value& msg) {
       Broadcasts::show(
           msg, {escapedName(msg), tables::conquerSchool->regionName(msg["region"].integer()),
                 msg["conquer_loop_id"], msg["conquer_lev"]});
     }},
    {Push::Broadcast, SystemBroadcast::ARENA_WINS,
     [](const Value& msg) {
       Broadcasts::show(msg, {escapedName(msg), msg["keep_win_times"]});
     }},
    {Push::Broadcast, SystemBroadcast::ARENA_TOP3,
     [](const Value& msg) {
       Broadcasts::show(msg, {escapedName(msg), escapedName(msg, "enemy_name"), msg["rank"]});
     }},
    {Push::Broadcast, SystemBroadcast::TREASURE_DIAMOND,
     [](const Value& msg) {
       Broadcasts::show(msg, {escapedName(msg), msg["crystal_award"]});
     }},
    {Push::Broadcast, SystemBroadcast::SXHERO,
     [](const Value& msg) {
       Broadcasts::show(msg, {escapedName(msg), heroName(msg["partner_id"])});
     }},
    {Push::Broadcast, SystemBroadcast::AUCTION_OVER,
     [](const Value& msg) {
       Broadcasts::show(msg, {msg["region"], escapedName(msg), itemName(msg["item_id"])});
     }},
    {Push::Broadcast, SystemBroadcast::GET_DORM_KEY, showDormKey},
    {Push::Broadcast, SystemBroadcast::GET_DORM_KEY_NEW, showDormKey},
    {Push::Broadcast, SystemBroadcast::SUPER_PARTNER, [](const Value& msg) {
       Broadcasts::show(msg, {msg["region"], escapedName(msg), heroName(msg["table_id"])});
     }}};

// -- Notices to the whole world that become broadcasts

void broadcastAs(int kind, Value notice) {
  if (!isTopBarOpen()) return;
  dispatchEvent(event::SYSTEM_BROADCAST, {{"params", {{"msg", notice.set("msg_type", kind)}}}});
}

const OnPush worldNotices[] = {
    {Push::WorldNotice, NoticeType::AUCTION_OVER,
     [](const Value& notice) { model<Broadcasts>().queueAuction(notice); }},
    {Push::WorldNotice, NoticeType::CG,
     [](const Value& notice) { broadcastAs(SystemBroadcast::UNLOCK_CG, notice); }},
    {Push::WorldNotice, NoticeType::SUPER_PARTNER,
     [](const Value& notice) { broadcastAs(SystemBroadcast::SUPER_PARTNER, notice); }}};

}  // namespace

void Broadcasts::onRegister() {
  registerEvent(event::SYSTEM_BROADCAST, [](const Event& event) {
    const Value& msg = event.params()["msg"];
    if (isTopBarOpen()) handlePush(Push::Broadcast, msg["msg_type"].toInt(), msg);
  });
  registerEvent(event::WORLD_NOTICE, [](const Event& event) {
    const Value& notice = event.params();
    handlePush(Push::WorldNotice, notice["notice_type"].toInt(), notice["params"]);
  });
}

std::string Broadcasts::escapedName(const Value& msg, const char* field) {
  std::string name = msg[field].text();
  std::ranges::replace(name, '{', '(');
  std::ranges::replace(name, '}', ')');
  return name;
}

void Broadcasts::dispatchToActivity(int activity, Value notice) {
  if (!isTopBarOpen()) return;
  dispatchEvent(event::ACTIVITY_BROADCAST,
                {{"params", {{"msg", notice.set("activity_id", activity)}}}});
}

void Broadcasts::show(const Value& msg, std::initializer_list<Value> values) {
  const int64_t kind = msg["msg_type"].integer();
  if (!tables::announce->has(kind)) return;
  Value news{{"time", secondsAcross},
             {"msg", formatValues(tables::announce->content(kind), values)}};
  if (kind != SystemBroadcast::SUPER_PARTNER) news.set("msg_type", tables::announce->type(kind));
  dispatchEvent(event::SHOW_BROADCAST, {{"params", news}});
}

void Broadcasts::queueAuction(const Value& notice) {
  if (!isTopBarOpen()) return;
  auctionMsgs_.push_back(notice);
  if (auctionMsgs_.size() == 1) showNextAuction();
}

void Broadcasts::showNextAuction() {
  if (auctionMsgs_.empty()) return;
  auctionTimer_ = scheduler().once(secondsPerAuction, *this, [this] {
    auctionMsgs_.pop_front();
    showNextAuction();
  });
  broadcastAs(SystemBroadcast::AUCTION_OVER, auctionMsgs_.front());
}

void Broadcasts::forgetAuctions() {
  auctionMsgs_.clear();
  auctionTimer_.cancel();
}

}  // namespace vyn
