#include "base/requests/messages.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/names/names.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// Events with a name of their own.
constexpr std::pair<int, int> otherNames[] = {
    {mid::RETRIEVE_TOKEN, event::TOKEN},
    {mid::LOAD_PLAYER_INFO, event::PLAYER_INFO},
    {mid::LOAD_SCROLLS, event::SCROLLS},
    {mid::LOAD_HERO_PIECES, event::HERO_PIECES},
    {mid::LOAD_ESSENCES, event::ESSENCES},
    {mid::LOAD_HEROS, event::HEROS},
    {mid::LOAD_COLLECTED_HEROS, event::COLLECTED_HEROS},
    {mid::LOAD_WORLD_MAP, event::WORLD_MAP},
    {mid::LOAD_TRIAL_INFOS, event::TRIAL_INFOS},
    {mid::LOAD_FRIEND_REP_HEROS, event::FRIEND_REP_HEROS},
    {mid::OPEN_BUILDING, event::BUILDING_OPEN},
    {mid::BUILIDNG_PARTNER, event::BUILDING_YWC_PARTNER},
    {mid::MARCH_FIGHT_RESULT, event::MARCH_UPDATE},
    {mid::MARCH_OPEN_BOX, event::MARCH_UPDATE},
    {mid::RESTART_MARCH, event::LOAD_MARCH},
    {mid::MARCH_ADVANCE_SWEEP, event::MARCH_ADVANCE},
    {mid::ACTIVITIES, event::LOAD_ACTIVITIES},
    {mid::GET_INVITE_AWARD, event::GET_MISSION_REWARD},
    {mid::LOAD_TEAM_BY_ID, event::LOAD_SELF_GUILD},
    {mid::DAILY_CONSUNME, event::TENFOLD_GOLDEN_HAND},
    {mid::LOAD_ANNOUNCE, event::ANNOUNCE},
    {mid::OLD_PEAK_LOAD_INFO, event::LOAD_OLD_PEAK_ARENA},
    {mid::THIRD_ANNIVERSARY, event::THIRD_ANNIVERSARY_BOSS},
};

// These share the name of an event that is sent elsewhere.
constexpr int silent[] = {
    mid::ACCEPT_FRIEND_REQUEST, mid::BUY_SHOP,        mid::CLOSE_GUILD_CHAT,   mid::ILLUSION_INVITE,
    mid::ILLUSION_NOTICE,       mid::LOAD_MAGIC_SHOP, mid::LOAD_MARKET,        mid::LOAD_SHOP,
    mid::REQUEST_FRIEND,        mid::SHOP_MAGIC_BUY,  mid::SHOP_MAGIC_REFRESH,
};

constexpr int answeredPlainly[] = {
    mid::ACADEMY_RECORD,
    mid::ACCEPT_APPLY_TEAM,
    mid::ARENA_MODE_SCHEDULE,
    mid::CHAMPIONS_GET_FIGHT_RECORD,
    mid::CHAMPIONS_GET_SEASON_TOP,
    mid::FIFTH_ANNI_PARTY_GET_LOGS,
    mid::FIFTH_ANNI_PARTY_GET_RANDOM_PLAYERS,
    mid::FISH_FIGHT_BET,
    mid::FISH_FIGHT_BET_INFO,
    mid::FISH_FIGHT_REPORT,
    mid::FLAPPY_BIRD_GET_RANK_LIST,
    mid::FOURTH_ANNI_PAINT_VISIT_LIST,
    mid::GET_OFFLINE_INFO,
    mid::GET_PLAYER_GROUP_BY_KEY,
    mid::KICK_TEAM,
    mid::LOAD_APPLY_LIST_TEAM,
    mid::LOAD_FRIEND_INFO,
    mid::OLD_PEAK_GET_RECORDS,
    mid::OLD_PEAK_GET_REPORT,
    mid::OLD_PEAK_MATCH_ENEMIES,
    mid::PEAK_RECORDS,
    mid::PLAYER_LOAD_APPLY_LIST_TEAM,
    mid::REFUSE_APPLY_TEAM,
    mid::SANDBAG_FRIEND_INFO,
    mid::SEARCH_PLAYER,
};

constexpr int deflated[] = {
    mid::ARENA_FIGHT_RESULT, mid::PEAK_START_FIGHT,    mid::TREASURE_SAVE_BATTLE_RESULT,
    mid::REARENA_END_FIGHT,  mid::REGION_FIGHT_RESULT, mid::CONQUER_SCHOOL_FIGHT_RESULT,
    mid::SAVE_FURNITURES,
};

}  // namespace

bool isUpload(int mid) { return mid == mid::UPLOAD_SPACE_AVATAR; }
bool isDeflated(int mid) { return isInTable(deflated, mid); }
bool isInBackground(int mid) { return mid == mid::LOAD_CHAT_ROOM_INFO; }
bool isToldOnlyOnce(int mid) { return mid == mid::LOAD_FRIENDS; }

bool isAnsweredPlainly(int mid) { return isInTable(answeredPlainly, mid); }

std::optional<int> eventOf(int mid) {
  auto other = std::ranges::find(otherNames, mid, &std::pair<int, int>::first);
  if (other != std::end(otherNames)) return other->second;
  if (isInTable(silent, mid)) return std::nullopt;
  return valueOf("event", nameOf("mid", mid));
}

}  // namespace vyn
