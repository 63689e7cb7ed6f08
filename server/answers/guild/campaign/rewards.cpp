#include "base/tables/item.h"
#include "names/mid.h"
#include "server/answers/guild/campaign/campaign.h"
#include "server/mail.h"

// What the bosses drop lies in the guild's store, until a hand-out gives it to the first in its
// queue.
namespace server::guild_campaign {
using vyn::mid;
namespace tables = vyn::tables;

namespace {

constexpr size_t linesOfRecord = 50;

// Without those who have left the guild.
std::vector<int> queueOf(const Value& player, int item) {
  std::vector<int> members = player["guild_campaign"]["queues"][keyOf(item)].integers();
  std::erase_if(members, [&](int member) { return !isMember(player, member); });
  return members;
}

void leaveQueue(Value& player, int member, int item) {
  std::vector<int> members = queueOf(player, item);
  std::erase(members, member);
  player.edit("guild_campaign").edit("queues").set(keyOf(item), members);
}

int inStore(const Value& player, int item) {
  return player["guild_campaign"]["store"][keyOf(item)].toInt();
}

std::vector<int> allRewards() {
  std::vector<int> items;
  for (int chapter : tables::teamDungeonSelect->ids()) {
    std::ranges::copy(tables::teamDungeonSelect->itemDisplay(chapter), std::back_inserter(items));
  }
  return items;
}

void give(Value& player, int member, int item, int64_t time) {
  leaveQueue(player, member, item);
  const int left = inStore(player, item) - 1;
  const Value name = recordOfMember(player, member)["player_name"];
  player.edit("guild_campaign").edit("store").set(keyOf(item), left);
  Value& log = player.edit("guild_campaign").edit("log");
  log.add({{"item_id", item}, {"player_name", name}, {"time", time}});
  if (log.size() > linesOfRecord) log.remove(size_t{0});
  if (member != self) return;

  player.set("guild_rewards_this_week", player["guild_rewards_this_week"].toInt() + 1);
  sendMail(
      player,
      {.title = "Your turn has come",
       .content = "The guild's store sends what you queued for: " + tables::item->name(item) + ".",
       .items = {{item, 1}},
       .sender = ownGuild(player)["name"].text()});
}

Value awardInfo(const Value& player, int item) {
  Value members = Value::list();
  size_t ownPlace = 0;
  for (int member : queueOf(player, item)) {
    members.add(recordOfMember(player, member).set("rank", members.size() + 1));
    if (member == self) ownPlace = members.size();
  }
  return {{"award_id", item},
          {"award_num", inStore(player, item)},
          {"self_rank", ownPlace},
          {"self_apply", ownPlace > 0 ? 1 : 0},
          {"apply_member", members}};
}

// Lists those of all chapters, since an application replaces the last one in whichever chapter.
Value awardLists(const Value& player, int64_t now) {
  Value awards = Value::list(), own = Value::record();
  for (int item : allRewards()) {
    const Value award = awardInfo(player, item);
    awards.add(award);
    if (award["self_rank"].toInt() > 0) own = {{"item_id", item}, {"rank", award["self_rank"]}};
  }
  return {{"award_infos", awards},
          {"self_apply_info", own},
          {"award_next_time", player["guild_campaign"]["next_hand_out"].integer() - now},
          {"guild_equip_apply_times", player["guild_rewards_this_week"]}};
}

}  // namespace

WEEKLY_RESET("guild_rewards_this_week") { return 0; }

int awaitedBy(const Value& player, int member) {
  for (const auto& [item, queue] : player["guild_campaign"]["queues"].fields()) {
    if (holdsId(queue, member)) return Value(item).toInt();
  }
  return 0;
}

void joinQueue(Value& player, int member, int item) {
  player.edit("guild_campaign").edit("queues").edit(keyOf(item)).add(member);
}

void handOut(Value& player, int64_t time) {
  for (int item : allRewards()) {
    for (int member : queueOf(player, item)) {
      if (inStore(player, item) > 0) give(player, member, item, time);
    }
  }
}

ANSWER(mid::LOAD_GUILD_AWARD_LIST) {
  catchUp(player, world);
  return awardLists(player, world.now());
}

ANSWER(mid::APPLY_REWARD) {
  catchUp(player, world);
  const int item = request["award_id"].toInt(), before = awaitedBy(player, self);
  const std::vector<int>& offered =
      tables::teamDungeonSelect->itemDisplay(request["chapter_id"].toInt());
  if (!isInTable(offered, item)) throw Refusal{notPossible};
  if (before != 0) leaveQueue(player, self, before);
  if (item != before) {
    if (player["guild_rewards_this_week"].toInt() >= vyn::weeklyGuildRewards) {
      throw Refusal{tooManyRewards};
    }
    joinQueue(player, self, item);
  }
  return awardLists(player, world.now());
}

ANSWER(mid::GUILD_DISTRIBUTE_RECORD) {
  catchUp(player, world);
  const Value::List& log = player["guild_campaign"]["log"].items();
  return {{"logs", Value::List(log.rbegin(), log.rend())}};
}

}  // namespace server::guild_campaign
