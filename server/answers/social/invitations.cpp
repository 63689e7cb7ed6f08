#include "base/tables/misc.h"
#include "game/social/invitations/invite_friends.h"
#include "names/ChatTextType.h"
#include "names/mid.h"
#include "server/answers/coop/rooms.h"
#include "server/answers/social/friends.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

constexpr int unknownInviteCode = 75'201;
constexpr int maxInvited = 5;

std::string inviteCodeOf(const Value& playerID) { return "LAMP" + playerID.text(); }

Value inviteInfos(const Value& player, int64_t now) {
  const vyn::InviteMissionTable& table = *vyn::tables::inviteMission;
  const Value invited = peopleOf(player, player["invited"], now);
  Value missions = Value::list();
  for (int id : table.ids()) {
    const int64_t count = std::ranges::count_if(invited, [&](const Value& person) {
      return person["lev"].toInt() >= vyn::nth(table.condition(id), 2);
    });
    const bool isAwarded = holdsId(player["invite_awarded"], id);
    missions.add({{"table_id", id},
                  {"count", count},
                  {"is_awarded", isAwarded},
                  {"can_award", !isAwarded && count >= vyn::nth(table.condition(id), 1)}});
  }
  return {{"missions", missions}, {"invite_players", invited}};
}

void inviteNext(Value& player) {
  const auto count = static_cast<int>(player["invited"].size());
  if (count < maxInvited) player.edit("invited").add(neighbour(25 + 3 * count)["player_id"]);
}

// The word gets round among the friends' friends.
const Registered<AtNewWeek> somebodyComes{{[](Value& player, World&, int64_t) {
  if (!player["friends"].empty()) inviteNext(player);
}}};

}  // namespace

ANSWER(mid::LOAD_INVITE_INFOS) {
  Value reply = inviteInfos(player, world.now());
  reply.set("invite_code", inviteCodeOf(player["player_id"]));
  reply.set("invitor_id", player["invitor"]["player_id"].integer());
  return reply.set("invitor_name", player["invitor"]["player_name"].text());
}

ANSWER(mid::GET_INVITE_AWARD) {
  const int id = request["table_id"].toInt();
  const Value missions = inviteInfos(player, world.now())["missions"];
  if (!missions[placeIn(missions, "table_id", id)]["can_award"]) throw Refusal{notPossible};
  player.edit("invite_awarded").add(id);
  earn(player, "crystal", vyn::tables::inviteMission->diamond(id));
  return {{"new_infos", inviteInfos(player, world.now())}};
}

// Without a code, the same message invites a friend into a room of the occult.
ANSWER(mid::INVITE_FRIEND) {
  if (!request.has("invite_code")) {
    Room(world, vyn::ChatTextType::OCCULT).invite(request["player_id"]);
    return Value::record();
  }
  if (player["invitor"] || player["lev"].toInt() > vyn::tables::misc->inviteLevLimit) {
    throw Refusal{notPossible};
  }
  const std::string code = request["invite_code"].text(), prefix = inviteCodeOf("");
  const auto number =
      code.starts_with(prefix) ? numberFromID(code.substr(prefix.size())) : std::nullopt;
  if (!number) throw Refusal{unknownInviteCode};
  const Value invitor = neighbour(*number);
  player.set("invitor", invitor);
  sendMail(player, {.title = "Welcome!",
                    .content = "I'm glad you came! This is for your first steps.",
                    .money = {{"crystal", 50}},
                    .sender = invitor["player_name"].text()});
  return {{"invitor_id", invitor["player_id"]}, {"invitor_name", invitor["player_name"]}};
}

// Posts are offered for an awakened hero, a new pet and a high rank in the arena.
INITIAL_VALUE("fbshare_open") { return 1; }

VETERAN(invitations, Features) {
  inviteNext(player);
  inviteNext(player);
}

}  // namespace server
