#include "base/tables/misc.h"
#include "game/home/profile/avatars.h"
#include "game/state/player/avatar_table.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

namespace {

const vyn::AvatarTable& avatarRows() { return *vyn::tables::avatar; }

vyn::AvatarOwner ownerOfItems(const Value& player, int64_t now) {
  vyn::AvatarOwner owner{.vip = player["vip"].toInt(), .now = now};
  for (const Value& item : player["items"]) {
    const int id = item["table_id"].toInt();
    if (avatarRows().has(id)) owner.items[id] = item["time"].integer();
  }
  return owner;
}

// The faces and frames that the player may wear.
std::vector<int> ownedLooks(const Value& player, int64_t now) {
  vyn::AvatarOwner owner = ownerOfItems(player, now);
  for (const Value& hero : player["heros"]) owner.heroes.push_back(vyn::Hero::from(hero));
  std::vector<int> rows = framesOf(owner).owned;
  for (const vyn::AvatarSection& section : avatarsOf(owner)) {
    rows.insert(rows.end(), section.owned.begin(), section.owned.end());
  }
  return rows;
}

// Starts the countdown of faces that are lent for some days, however they came, and takes back
// those whose time is up.
void ageAvatars(Value& player, int64_t now) {
  for (size_t i = player["items"].size(); i-- > 0;) {
    const int row = player["items"][i]["table_id"].toInt();
    if (avatarRows().getAvatarTime(row) <= 0) continue;
    if (!player["items"][i].has("time")) player.edit("items").edit(i).set("time", now);
    if (ownerOfItems(player, now).secondsLeft(row) > 0) continue;
    player.edit("items").remove(i);
    if (player["avatar_id"].toInt() == avatarRows().icon_(row)) {
      player.set("avatar_id", avatarRows().icon_(vyn::tables::misc->defaultAvatarId));
    }
  }
}
const AsTimePasses avatarsAge{ageAvatars};

}  // namespace

ANSWER(mid::SET_AVATAR_ID) {
  const int icon = request["avatar_id"].toInt();
  auto isChosen = [icon](int row) {
    return avatarRows().avatar_type_(row) == vyn::AvatarTable::Face &&
           avatarRows().icon_(row) == icon;
  };
  if (std::ranges::none_of(ownedLooks(player, world.now()), isChosen)) throw Refusal{notPossible};
  player.set("avatar_id", icon);
  return Value::record();
}

ANSWER(mid::EDIT_AVATAR_RRAME) {
  const int row = request["avatar_frame_id"].toInt();
  if (!isInTable(framesOf(ownerOfItems(player, world.now())).owned, row)) {
    throw Refusal{notPossible};
  }
  player.set("avatar_frame_id", row);
  return Value::record();
}

ANSWER(mid::BUY_AVATAR) {
  const int row = request["id"].toInt();
  const bool isSold = avatarRows().value1_(row) > 0 && avatarRows().value2_(row) > 0;
  if (!isSold || isInTable(ownedLooks(player, world.now()), row)) throw Refusal{notPossible};
  pay(player, "crystal", avatarRows().value2_(row));
  grant(player, {{row, 1}});
  ageAvatars(player, world.now());
  return Value::record();
}

ANSWER(mid::GET_COMMENT_AWARD) {
  if (player["is_commented"].toInt() != 0) throw Refusal{notPossible};
  player.set("is_commented", 1);
  earn(player, "crystal", vyn::tables::misc->commendReward);
  return Value::record();
}

}  // namespace server
