#include "game/activities/centre/activity_broadcasts.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "game/state/player/broadcasts.h"
#include "names/SystemBroadcast.h"

namespace vyn {
namespace {

// A prize may be an item that stands for a hero.
const std::string& heroNamed(int id) {
  const int hero = tables::item->heroID(id);
  return tables::hero->name(hero != 0 ? hero : id);
}

Value toldOf(const Value& msg, const std::string& field) {
  const size_t colon = field.find(':');
  if (colon == field.npos) return msg[field];
  const std::string kind = field.substr(0, colon);
  const int id = msg[field.substr(colon + 1)].toInt();
  if (kind == "item") return tables::item->name(id);
  if (kind == "hero") return heroNamed(id);
  constexpr int playersOfRegion = 100'000;
  if (kind == "region_of") return id / playersOfRegion;
  throw Error("announce: unknown kind of field '" + kind + "'");
}

std::string sentenceOf(int row, const Value& msg) {
  Value told = Value::list();
  for (const std::string& field : tables::announce->fields(row)) told.add(toldOf(msg, field));
  // Values that the sentence has no place for are ignored.
  return format(tables::announce->content(row), told[0], told[1], told[2], told[3], told[4],
                told[5]);
}

std::string broadcastText(const Value& msg, const std::vector<int>& rows) {
  // Where an activity has a sentence for each of its gifts, the push says which.
  const int row = nth(rows, rows.size() > 1 ? msg["gift_index"].toInt() : 1);
  for (const Activity* own : Activity::rowsOf(msg["activity_id"].toInt())) {
    if (own->broadcast) return own->broadcast(tables::announce->content(row), msg);
  }
  if (row != 0) return sentenceOf(row, msg);
  const bool isDormitory = msg["msg_type"].integer() == SystemBroadcast::DORM_EXPAND;
  return isDormitory ? sentenceOf(SystemBroadcast::DORM_EXPAND, msg) : "";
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
  sendAcross({{"msg", tr("ANNIVERSARY_BRANNOC_ANNOUNCE", msg["player_name"],
                         tables::item->name(msg["id"].integer()))}});
}

}  // namespace vyn
