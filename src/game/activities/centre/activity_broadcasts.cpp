#include "game/activities/centre/activity_broadcasts.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "game/activities/draws/draw_tables.h"
#include "game/state/player/broadcasts.h"
#include "names/Activities.h"
#include "names/SystemBroadcast.h"

namespace vyn {
namespace {

using Sentence = const std::string&;

const std::string& nameOfItem(const Value& id) { return tables::item->name(id.integer()); }
int64_t regionOf(const Value& playerID) { return playerID.integer() / 100'000; }

std::string playerAndItem(Sentence text, const Value& msg) {
  return format(text, msg["player_name"], nameOfItem(msg["id"]));
}
std::string regionAndPlayer(Sentence text, const Value& msg) {
  return format(text, msg["region"], msg["player_name"]);
}
std::string couple(Sentence text, const Value& msg) {
  return format(text, msg["from_region"], msg["from_name"], msg["to_region"], msg["to_name"]);
}
// The region, the player and an item, from the fields of these names.
auto prizeIn(const char* region, const char* item) {
  return [=](Sentence text, const Value& msg) {
    return format(text, msg[region], msg["player_name"], nameOfItem(msg[item]));
  };
}

// The prize may be an item that stands for a hero.
std::string turntable(Sentence text, const Value& msg) {
  const int hero = tables::item->heroID(msg["id"].integer());
  return format(text, msg["player_name"], tables::hero->name(hero ? hero : msg["id"].toInt()));
}
std::string popularity(Sentence text, const Value& msg) {
  return format(text, msg["player_name"], msg["region"],
                tables::hero->name(msg["table_id"].toInt()));
}
std::string present(Sentence text, const Value& msg) {
  return format(text, msg["from_player_name"], regionOf(msg["from_player_id"]),
                msg["to_player_name"], regionOf(msg["to_player_id"]), msg["item_num"],
                nameOfItem(msg["item_id"]));
}
std::string luckyBag(Sentence text, const Value& msg) {
  return format(text, msg["region"], msg["player_name"],
                nameOfItem(tables::misc->getValue("activity_anniversary_luckbag_item_id")));
}
std::string contract(Sentence text, const Value& msg) {
  return format(text, msg["region"], msg["player_name"],
                nameOfItem(tables::activityContract->itemID(msg["table_id"].integer())));
}

struct NewsOf {
  int activity;
  std::function<std::string(Sentence, const Value&)> text;
};
struct Filling : Registered<Activity> {
  explicit Filling(const NewsOf& news)
      : Registered({.id = news.activity, .broadcast = news.text}) {}
};
const Filling fillings[] = {
    Filling({Activities::GaCha, playerAndItem}),
    Filling({Activities::BrannocFestival, playerAndItem}),
    Filling({Activities::SqTurntable, turntable}),
    Filling({Activities::Summer, regionAndPlayer}),
    Filling({Activities::StickBless, regionAndPlayer}),
    Filling({Activities::PopularityContest, popularity}),
    Filling({Activities::NewTerms, present}),
    Filling({Activities::Valentine, couple}),
    Filling({Activities::Valentine2, couple}),
    Filling({Activities::SAKURA_WISHES, prizeIn("region", "item_id")}),
    Filling({Activities::LOVELETTER, prizeIn("region", "item_id")}),
    Filling({Activities::SPShop, prizeIn("region", "table_id")}),
    Filling({Activities::CollegeConsume, prizeIn("region_id", "special_item")}),
    Filling({Activities::LUCKY_BAG, luckyBag}),
    Filling({Activities::Contract, contract})};

std::string broadcastText(const Value& msg, const std::vector<int>& rows) {
  const int activity = msg["activity_id"].toInt();
  // Only this one has several sentences, one for each gift.
  const int row = nth(rows, activity == Activities::Valentine ? msg["gift_index"].toInt() : 1);
  for (const Activity* own : Activity::rowsOf(activity)) {
    if (own->broadcast) return own->broadcast(tables::announce->content(row), msg);
  }
  if (msg["msg_type"].integer() != SystemBroadcast::DORM_EXPAND) return "";
  return format(tables::announce->content(SystemBroadcast::DORM_EXPAND), msg["region_id"],
                msg["player_name"]);
}

void sendAcross(Value news) {
  constexpr int seconds = 7;
  if (news["msg"].text().empty()) return;
  withWindow<MainSceneTop>(
      "main_scene_top", [&](MainSceneTop& top) { top.showBroadcast(news.set("time", seconds)); });
}

}  // namespace

void showActivityBroadcast(const Value& msg) {
  const std::vector<int>& rows = tables::announce->getIDByActivityID(msg["activity_id"].toInt());
  sendAcross({{"msg", broadcastText(msg, rows)},
              {"cd", msg.has("activity_id") ? tables::announce->haveCD(nth(rows, 1)) : 1}});
}

void showBrannocBroadcast(const Value& msg) {
  sendAcross({{"msg", playerAndItem(tr("ANNIVERSARY_BRANNOC_ANNOUNCE"), msg)}});
}

}  // namespace vyn
