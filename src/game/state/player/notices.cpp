#include "base/requests/push.h"
#include "game/state/player/self_player.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

// The server's notices that concern no single feature, and those that are only passed on. All
// others are handled beside the model that takes them.
namespace vyn {
namespace {

const OnPush higherLevels{Push::Notice, NoticeType::OPEN_LEVEL, [](const Value&) {
                            Ask(selfPlayer(), mid::GET_MAXLEVEL).onOk([](const Value& reply) {
                              update(selfPlayer().maxTeamLev, reply["max_lev"]);
                              update(selfPlayer().maxHeroColor, reply["max_color"]);
                            });
                          }};

const OnPush chargeRewards{Push::Notice, NoticeType::CHARGE_REWARDS, [](const Value& params) {
                             selfPlayer().handlePushedRewards(params["awards"]);
                           }};

const OnPush newAvatar{Push::Notice, NoticeType::AVATAR, [](const Value& params) {
                         const int avatar = params["avatar_id"].toInt();
                         selfPlayer().getBackpack().addItemsByID(avatar, 1);
                       }};

const OnPush roomNotices{Push::Notice, NoticeType::ROOM_NOTICE, [](const Value& params) {
                           handlePush(Push::RoomNotice, params["room_type"].toInt(), params);
                         }};

// With the notice's params, or with one field of them.
OnPush passedOn(int notice, int name, const char* field = nullptr) {
  return {Push::Notice, notice, [name, field](const Value& params) {
            dispatchEvent(name, {{"params", field ? params[field] : params}});
          }};
}

const OnPush noticesAsEvents[] = {
    passedOn(NoticeType::GUILD_BE_APPLYED, event::GUILD_APPLY_NOTICE),
    passedOn(NoticeType::OPEN_SERVER, event::OPEN_SERVICE_ACTIVITY_NOTICE),
    passedOn(NoticeType::MASTER_MISSION, event::UPDATE_MASTER_MISSION, "mission_info"),
    passedOn(NoticeType::MASTER_FRESH, event::REFRESH_MASTER)};

}  // namespace
}  // namespace vyn
