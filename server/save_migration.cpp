#include "server/save_migration.h"

#include <cstdio>
#include <string>

#include "game/state/hero/spirit_tables.h"
#include "names/Activities.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
namespace {

// The fields of those saves that hold ids of others, apart from those that end with "player_id".
constexpr std::string_view fieldsOfPeople[] = {
    "accept_players",  "asked",   "asks",           "blacklist",  "class_asked",
    "fellow_id",       "friends", "got_recall",     "gifts_sent", "heroes_hired_from",
    "holder",          "host",    "invited",        "members",    "partner",
    "pets_hired_from", "praise",  "recall_awarded", "room_id",    "start_player",
    "steal_players"};
// Their parts are named by such ids.
constexpr std::string_view recordsByPerson[] = {"cards",   "given", "given_votes", "invited",
                                                "members", "picks", "ready",       "social_times",
                                                "tries",   "until", "votes"};

// The record with all ids of others moved by `way`.
Value withMovedPeople(const Value& value, const std::string& field, int from, int way) {
  const auto isOther = [from](int64_t id) {
    return id >= from && id / idsInRegion == from / idsInRegion;
  };
  if (value.isNumber()) {
    const int64_t id = value.integer();
    const bool isPerson = field.ends_with("player_id") || isInTable(fieldsOfPeople, field);
    return isPerson && isOther(id) ? Value(id + way) : value;
  }
  if (value.isList()) {
    Value list = Value::list();
    for (const Value& item : value) list.add(withMovedPeople(item, field, from, way));
    return list;
  }
  if (!value.isRecord()) return value;
  const bool isByPerson = isInTable(recordsByPerson, field);
  Value record = Value::record();
  for (const auto& [name, part] : value.fields()) {
    const int64_t id = Value(name).integer();
    const bool isElsewhere = name == "players_elsewhere";  // among others of their own
    record.set(isByPerson && isOther(id) ? std::to_string(id + way) : name,
               isElsewhere ? part : withMovedPeople(part, name, from, way));
  }
  if (record.has("region") && isOther(value["player_id"].integer())) {
    record.set("region", (from + way) / idsInRegion);
  }
  return record;
}

// The others lived in region 3, wherever one plays. Now they are found in the player's own region,
// which all that has come since knows from its beginning.
void bringOthersAlong(Value& player) {
  constexpr const char* livesIn = "others_region";
  const int region = player["region"].toInt(firstHome);
  const int before = player[livesIn].toInt(firstHome);
  if (before == region) return;
  player = withMovedPeople(player, "", firstIdOfOthers(before), (region - before) * idsInRegion);
  player.set(livesIn, region);
}

// What a piece of spirit equipment is worth is kept with it. It follows the tables of today.
void renewSpirits(Value& player) {
  for (size_t i = 0; i < player["spirits"].size(); ++i) {
    const Value& piece = player["spirits"][i];
    const int row = vyn::tables::spiritEquip->modelId(piece["table_id"].toInt());
    if (!vyn::tables::spirit->has(row)) continue;
    const double main =
        vyn::tables::spirit->mainTotalValue(row, piece["main"].toInt(), piece["lev"].toInt());
    player.edit("spirits").edit(i).set("main_attr_value", main);
  }
}

// Friendship points bought nothing. They are worth as many friendship coins.
void exchangeFriendshipPoints(Value& player) {
  if (!player.has("social")) return;
  earn(player, "friendship_coin", player["social"].integer());
  player.remove("social");
}

// The red stars of inscriptions and the blue ones went by each other's name.
void exchangeStars(Value& player) {
  constexpr const char *red = "degree_cer", *blue = "graduate_cer", *done = "stars_exchanged";
  if (player.has(done)) return;
  const Value reds = player[blue];
  player.set(blue, player[red]).set(red, reds).set(done, 1);
}

// These two events now count their days from the one on which they began. An old count that was
// kept would never change.
void forgetDayCounts(Value& player) {
  for (int activity : {vyn::Activities::QuilletTravel, vyn::Activities::PARTY}) {
    const std::string id = std::to_string(activity);
    if (!player["activities"][id]["details"].has("day_count")) continue;
    player.edit("activities").edit(id).edit("details").remove("day_count");
  }
}

// One damaged entry mustn't be in the way of the others.
void leaveOutDamage(Value& player) {
  for (const char* field : {"heros", "items", "mails", "pets", "purchases", "spirits"}) {
    if (player.has(field) && !player[field].isList()) {
      std::fprintf(stderr, "server: %s is damaged in the save and was emptied\n", field);
      player.remove(field);
    }
    for (size_t place = player[field].size(); place-- > 0;) {
      if (player[field][place].isRecord()) continue;
      std::fprintf(stderr, "server: entry %zu of %s is damaged in the save and was left out\n",
                   place + 1, field);
      player.edit(field).remove(place);
    }
  }
}

}  // namespace

void migrateSave(Value& player) {
  leaveOutDamage(player);
  bringOthersAlong(player);
  renewSpirits(player);
  exchangeFriendshipPoints(player);
  exchangeStars(player);
  forgetDayCounts(player);
}

}  // namespace server
