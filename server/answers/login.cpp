#include "names/mid.h"
#include "server/game.h"

namespace server {
using vyn::mid;

namespace {

// The login brings the replies to all these questions at once.
constexpr int askedAtLogin[] = {mid::LOAD_PLAYER_INFO,
                                mid::PETS_GET,
                                mid::LOAD_HEROS,
                                mid::LOAD_BACKPACK,
                                mid::LOAD_WORLD_MAP,
                                mid::LOAD_TRIAL_INFOS,
                                mid::AWAKE_MISSION_LIST,
                                mid::ACTIVITIES,
                                mid::LOAD_ARENA_FIGHT_RECORDS,
                                mid::LOAD_MARCH,
                                mid::LOAD_SIGN_INFO,
                                mid::LOAD_INVITE_INFOS,
                                mid::PEAK_RECORDS,
                                mid::REGION_GET_ARENA_INFO,
                                mid::LOAD_MAIL_LIST,
                                mid::LOAD_SUMMON_INFO,
                                mid::WORLD_BOSS,
                                mid::GET_SELF_GUILD,
                                mid::PET_CAMPAIGN_RED_POINT,
                                mid::TREASURE_LOAD_INFO,
                                mid::GET_BUILDING_LIST,
                                mid::GUILD_WAR_RED_POINT,
                                mid::GET_TEA_TALK_INFO,
                                mid::GET_OFFLINE_INFO,
                                mid::GET_CLASS_INFO,
                                mid::GET_LIBRARY_INFOS,
                                mid::GET_STUDY_INFOS,
                                mid::GET_GIFT_BOX_INFO,
                                mid::GET_ADVENTURE_LIST,
                                mid::GET_HERO_RECOMMEND_SCORES,
                                mid::RED_POINT,
                                mid::BATTLE_PASS_GET_INFO,
                                mid::HUNQI_START_GAME_GET_INFO};

}  // namespace

ANSWER_ANYBODY(mid::RETRIEVE_TOKEN) {
  player.set("sid", request["sid"].text());
  player.set("region", request["region"].integer(1));
  Value detail = Value::record();
  for (int question : askedAtLogin)
    detail.set(std::to_string(question), game.partOfLogin(question));
  return {{"token", game.newToken()},
          {"region", player["region"]},
          {"log_url", game.settings().address + "/log"},
          {"uid", player["sid"]},
          {"server_time", game.now()},
          {"detail", detail}};
}

ANSWER(mid::LOAD_CHAT_ROOM_INFO) {
  Value room = request["room_id"];
  return {{"host", "127.0.0.1"},
          {"port", game.settings().chatPort},
          {"room_id", room.isNothing() ? player["region"] : room}};
}

}  // namespace server
