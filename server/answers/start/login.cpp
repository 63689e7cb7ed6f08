#include "game/state/player/login_parts.h"
#include "names/mid.h"
#include "server/answers/campus/centre_buildings.h"
#include "server/world.h"

namespace server {
using vyn::mid;

ANSWER_BEFORE_LOGIN(mid::RETRIEVE_TOKEN) {
  // A device that only reloads can't throw out another one that has logged in since.
  const std::string token = request["token"].text();
  if (!token.empty() && !world.isToken(token)) throw Refusal{sessionEnded};
  world.enterRegion(request["region"].toInt(1));
  player.set("sid", request["sid"].text());
  const Value all = world.replyForLogin(mid::LOAD_REGIONS);
  for (const Value& known : all["regions"]) {
    if (known["region_id"] == player["region"]) player.set("region_name", known["name"]);
  }
  settleCentre(player, world.now());  // what has ended there strengthens heroes
  Value detail = Value::record();
  for (int question : vyn::loginParts)
    detail.set(std::to_string(question), world.replyForLogin(question));
  // A client that only loads the player again keeps its session.
  return {{"token", world.isToken(token) ? token : world.newToken()},
          {"region", player["region"]},
          {"log_url", world.settings().address + "/log"},
          {"gm_url", player["takes_commands"] ? world.settings().address + "/gm" : Value()},
          {"uid", player["sid"]},
          {"is_new", player["story_id"].toInt() == 0 ? 1 : 0},
          {"server_time", world.now()},
          {"last_news", world.lastPushNumber()},
          {"detail", detail}};
}

ANSWER(mid::LOAD_CHAT_ROOM_INFO) {
  Value room = request["room_id"];
  return {{"host", "127.0.0.1"},
          {"port", world.settings().chatPort},
          {"room_id", room.isNothing() ? player["region"] : room}};
}

}  // namespace server
