#include "names/mid.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
using vyn::mid;

namespace {

constexpr int leader = 1;  // the job of who leads a guild

Value members(const Value& player) {
  Value own = asOthersSee(player);
  Value list = Value::list({own.set("job", 0).set("is_online", 1)});
  for (int number = 1; number <= 7; ++number) {
    Value member = otherPlayer(number, 18 + 3 * number);
    list.add(member.set("job", number == 7 ? leader : 0).set("is_online", number % 3 == 0 ? 1 : 0));
  }
  return list;
}

}  // namespace

STARTS_WITH("guild_id") { return 3001; }

ANSWER(mid::GET_SELF_GUILD) {
  Value guild = ownGuild(player);
  if (guild.empty()) return guild;
  const Value all = members(player);
  return {{"guild_info", guild.set("guild_leader_name", all[7]["player_name"])},
          {"self_info", {{"job", 0}, {"today_huoyue", 5}, {"huoyue_num", 40}, {"join_time", 0}}},
          {"member_nums", all.size()}};
}

ANSWER(mid::LOAD_TEAM_BY_ID) {
  Value guild = ownGuild(player);
  return guild.empty() ? guild : guild.set("members", members(player));
}

ANSWER(mid::LEAVE_TEAM) {
  if (ownGuild(player).empty()) throw Refusal{notPossible};
  player.set("guild_id", 0);
  return Value::record();
}

}  // namespace server
