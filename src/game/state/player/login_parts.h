#pragma once

#include "engine/core/value.h"
#include "names/mid.h"

namespace vyn {

// The login's reply includes the replies to all these requests, so that every model is filled
// before the first scene. A model takes its part in its own .cpp, in the form of that request's
// reply:
//
//   static const OnPush part{Push::LoginPart, mid::LOAD_MAIL_LIST, [](const engine::Value& mails) {
//     model<Mailbox>().onMailList_(mails);
//   }};
//
// The parts are handed out in this order: first the player, whom all others need, and the heroes
// before what belongs to them.
inline constexpr int loginParts[] = {mid::LOAD_PLAYER_INFO,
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

// Hands each part to its model. Parts that failed, and parts that no model takes, are skipped.
void dispatchLoginParts(const engine::Value& detail);
// The same in the middle of the game, when the client may have missed a change. So a model must be
// able to take its part more than once.
void reloadLoginParts(engine::Value detail);

}  // namespace vyn
