#include "game/home/profile/avatars.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/names/state_names.h"
#include "base/requests/chat_room.h"
#include "base/storage/database.h"
#include "base/storage/small_records.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/avatar_table.h"
#include "game/state/player/self_player.h"
#include "names/EquipQuality.h"
#include "names/ItemType.h"
#include "names/mid.h"

namespace vyn {
namespace {

void addOnce(std::vector<int>& rows, int row) {
  if (row > 0 && !isInTable(rows, row)) rows.push_back(row);
}

bool wearsSkinOf(const AvatarOwner& owner, int row) {
  const int skin = tables::avatar->partner_id_(row);
  return skin > 0 && std::ranges::any_of(owner.heroes, [skin](const Ref<Hero>& hero) {
           return hero->getSkinId() == skin && hero->hasSkin();
         });
}

bool swimsuitComplete(const AvatarOwner& owner) {
  constexpr int swimsuits[] = {110007026, 110007027, 110007043, 110007049};
  return std::ranges::all_of(swimsuits, [&](int row) { return wearsSkinOf(owner, row); });
}

bool ownsSpecialAvatar(const AvatarOwner& owner, int row) {
  constexpr int ofSkin = 7, ofSet = 11, beachParty = 110006002;
  const int type = tables::avatar->type_(row);
  return (owner.items.contains(row) && owner.secondsLeft(row).value_or(1) > 0) ||
         (type == ofSkin && wearsSkinOf(owner, row)) ||
         (type == ofSet && row == beachParty && swimsuitComplete(owner));
}

bool ownsFrame(const AvatarOwner& owner, int row) {
  constexpr int lastFree = 3, ofVip = 6;
  const int type = tables::avatar->type_(row);
  return type <= lastFree || owner.items.contains(row) ||
         (type == ofVip && tables::avatar->vip_level_(row) <= owner.vip);
}

AvatarSection sortOut(const std::vector<int>& rows, const AvatarOwner& owner,
                      bool (*owns)(const AvatarOwner&, int row)) {
  AvatarSection section;
  for (int row : rows) {
    if (owns(owner, row)) {
      section.owned.push_back(row);
    } else if (tables::avatar->is_show_(row) == 1) {
      section.locked.push_back(row);
    }
  }
  return section;
}

}  // namespace

std::optional<int64_t> AvatarOwner::secondsLeft(int row) const {
  const int64_t start = lookUp(items, row), days = tables::avatar->getAvatarTime(row);
  if (start <= 0 || days <= 0) return {};
  return start + days * OneDaySec - now;
}

std::array<AvatarSection, 4> avatarsOf(const AvatarOwner& owner) {
  const AvatarTable& table = *tables::avatar;
  std::array<AvatarSection, 4> sections;
  sections[BaseAvatars].owned = table.base_avatar;
  for (const Ref<Hero>& hero : owner.heroes) {
    if (hero->getColor() >= EquipQuality::PURPLE) {
      addOnce(sections[HeroAvatars].owned, lookUp(table.hero_avatar, hero->getTableID()));
    }
    if (!hero->isAwaken()) continue;
    addOnce(sections[AwakenAvatars].owned, lookUp(table.awaken_avatar, hero->getTableID()));
    addOnce(sections[HeroAvatars].owned, lookUp(table.hero_avatar, hero->beforeAwakenID()));
  }
  sections[SpecialAvatars] = sortOut(table.specil_avatar, owner, ownsSpecialAvatar);
  return sections;
}

AvatarSection framesOf(const AvatarOwner& owner) {
  return sortOut(tables::avatar->avatar_frame, owner, ownsFrame);
}

MODEL(ChangeAvatar)

AvatarOwner ChangeAvatar::owner() const {
  SelfPlayer& player = selfPlayer();
  AvatarOwner owner{player.getHeros(), player.vip, {}, serverTime().getServerTime()};
  for (const Backpack::Entry& item :
       player.getBackpack().getItemsByTypes({ItemType::AVATAR, ItemType::AVATAR_FRAME})) {
    owner.items[item.itemID] = item.startTime;
  }
  return owner;
}

void ChangeAvatar::changeAvatar(int icon, Done done) {
  ask(mid::SET_AVATAR_ID, {{"avatar_id", icon}})
      .onOk([icon](const Value&) {
        selfPlayer().avatarId = icon;
        reenterChatRooms();
      })
      .then(done);
}

void ChangeAvatar::editAvatarFrame(int row, Done done) {
  ask(mid::EDIT_AVATAR_RRAME, {{"avatar_frame_id", row}})
      .onOk([row](const Value&) {
        selfPlayer().avatarFrame = row;
        reenterChatRooms();
      })
      .then(done);
}

void ChangeAvatar::buyAvatar(int row, Done done) {
  // Takes an expired one away first, or the new one would inherit its start time.
  ask(mid::BUY_AVATAR, {{"id", row}})
      .spend([row](auto&) { return ownedAmounts({row}); })
      .grant(row, 1)
      .then(done);
}

void ChangeAvatar::forget(int row) { selfPlayer().getBackpack().delItem(row); }

void ChangeAvatar::setAvatarOrder(const std::vector<int>& order) {
  avatarOrder = order;
  avatarOrderStr = joinText(order, "@");
  db::record<StateVariable>().setState(selfPlayer().playerID, state::CHANGE_AVATAR_ORDER,
                                       avatarOrderStr);
}

void ChangeAvatar::getAvatarOrder() {
  const Value kept =
      db::record<StateVariable>().getState(selfPlayer().playerID, state::CHANGE_AVATAR_ORDER);
  avatarOrderStr = kept.isNothing() ? "1@1@1@1@1" : kept.text();
  avatarOrder = splitToNumber(avatarOrderStr, '@');
}

}  // namespace vyn
