#include "game/social/chat/chat_links.h"

#include "base/tables/function_open.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activities_table.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/social/chat/message_manager.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/AdventureEventType.h"
#include "names/ChatTextType.h"
#include "names/FunctionID.h"
#include "names/mid.h"

namespace vyn {
namespace {

// Tied to the model, so that a link is followed even if the chat has closed by then.
Done whenLinkAnswers(std::function<void(bool isOk, const Value& reply)> then) {
  return {model<MessageManager>(),
          [then](int code, const Value& reply) { then(code == error::OK, reply); }};
}

// -- Shared records

void openArenaRecord(const Value& payload) {
  const auto open = [](bool isOk, const Value& reply) {
    if (!isOk) return;
    const Value& record = reply["records"];
    const Value& report = record["report"];
    if (report.empty() && report.view().empty()) return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
    openFeature("arena_share", {{"report", report},
                                {"attackerName", record["attack_name"]},
                                {"attackerLev", record["attack_lev"]},
                                {"attackerAvatar", record["attack_avatar"]},
                                {"attackerAvatarFrame", record["attack_avatar_frame"]},
                                {"defenderName", record["defend_name"]},
                                {"defenderLev", record["defend_lev"]},
                                {"defenderAvatar", record["defend_avatar"]},
                                {"defenderAvatarFrame", record["defend_avatar_frame"]},
                                {"isAttack", record["is_attack"]},
                                {"win", record["win"]}});
  };
  Ask(model<MessageManager>(), mid::LOAD_ARENA_FIGHT_RECORDS,
      {{"fighter_id", payload["player_id"]}, {"id", payload["id"]}})
      .then(whenLinkAnswers(open));
}

void openPeakRecord(const Value& payload) {
  const auto& arenas = Registered<SharedPeakRecords>::all();
  if (arenas.empty()) return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
  const SharedPeakRecords& peak = arenas.back();
  const auto open = [payload, formatTeams = peak.formatTeams](bool isOk, const Value& reply) {
    if (!isOk) return;
    if (reply.empty()) return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
    const Value &attacker = payload["attackInfo"], &defender = payload["defendInfo"];
    const bool hasAttacked = payload["player_id"].integer() == attacker["player_id"].integer();
    openFeature(
        "peak_arena_report",
        {{"reportKeys", reply["report_keys"]},
         {"wins", reply["wins"]},
         {"attackInfo", attacker},
         {"defendInfo", defender},
         {"isWin", payload["isWin"]},
         {"isAttack", payload.has("isAttack") ? payload["isAttack"] : Value(hasAttacked)},
         {"attackTeam", formatTeams(reply["attack_formations"], attacker["conquer_lev"].toInt())},
         {"defendTeam",
          formatTeams(reply["defense_formations"], defender["conquer_lev"].toInt())}});
  };
  peak.getPeakRecordsDetail(
      {{"player_id", payload["player_id"]}, {"record_id", payload["record_id"]}},
      whenLinkAnswers(open));
}

// -- Invitations

const InvitationHandler* invitationHandler(int type) {
  const InvitationHandler* found = nullptr;
  for (const InvitationHandler& rooms : Registered<InvitationHandler>::all()) {
    if (rooms.type == type) found = &rooms;
  }
  return found;
}

// The way into a room once the player's level fits.
struct RoomDoor {
  const char* window;
  Value windowParams = {};
  Value request = {};                             // besides the room's id
  const char* tooSoon = "ILLUSION_TEAM_TIPS_22";  // the same room was tried a moment ago
  const char* refused = "ILLUSION_TEAM_TIPS_10";  // none where the model has its own words
  int explainedCode = 0;                          // a refusal whose own text is shown instead
  bool closesChatFirst = false;
};

void goThrough(const RoomDoor& door, const InvitationHandler& rooms, int64_t room) {
  if (!rooms.checkCanJoinRoom(room)) return toast(tr(door.tooSoon));
  const auto enter = [door](bool isOk, const Value& reply) {
    if (isOk) {
      if (door.closesChatFirst) closeWindow("chat");
      openWindow(door.window, door.windowParams);
      if (!door.closesChatFirst) closeWindow("chat");
    } else if (const std::string& reason = tables::message->getContent(door.explainedCode);
               reply["error_code"].toInt() == door.explainedCode && !reason.empty()) {
      toast(reason);
    } else if (door.refused) {
      toast(tr(door.refused));
    }
  };
  rooms.joinRoom(Value(door.request).set("room_id", room), whenLinkAnswers(enter));
}

bool fitsRoomLevel(int opening, int roomLevel, int halfWidth) {
  const int level = selfPlayer().lev;
  const bool fits = level >= opening && std::abs(int64_t{level} - roomLevel) <= halfWidth;
  if (!fits) toast(tr(level < opening ? "ILLUSION_TEAM_TIPS_20" : "ILLUSION_TEAM_TIPS_21"));
  return fits;
}

void joinRagnarok(const InvitationHandler& rooms, int64_t room) {
  if (selfPlayer().lev < tables::activities->levelReq(Activities::Ragnarok)) {
    return toast(tr("RAGNAROK_BOSS_TEAM_25"));
  }
  rooms.getInfo(whenLinkAnswers([rooms, room](bool isOk, const Value&) {
    if (!isOk) return;
    if (!rooms.isFuncOpen()) return toast(tr("RAGNAROK_BOSS_33"));
    if (!rooms.checkTicket()) return toast(tr("RAGNAROK_BOSS_TEAM_26"));
    if (!rooms.checkEnergy()) return;
    goThrough({.window = "ragnarok_prepare",
               .request = {{"is_public", 0}},
               .tooSoon = "RAGNAROK_BOSS_TEAM_5",
               .refused = "RAGNAROK_BOSS_TEAM_27"},
              rooms, room);
  }));
}

void followInvitation(const Value& payload, bool isTeamView) {
  constexpr int defenseOpening = 10;
  const InvitationHandler* rooms = invitationHandler(payload["type"].toInt());
  if (!rooms) return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
  const int64_t room = payload["room_id"].integer();
  const int roomLevel = payload["room_lev"].toInt();
  const auto fitsIllusion = [&] {
    return fitsRoomLevel(tables::functionOpen->level(FunctionID::ID_ILLUSION), roomLevel,
                         tables::misc->paradiseTeamLimit);
  };
  switch (rooms->type) {
    case ChatTextType::ILLUSION:
      if (!fitsIllusion()) return;
      return goThrough({.window = "illusion_prepare", .explainedCode = noIllusionTries}, *rooms,
                       room);
    case ChatTextType::OCCULT:
      if (isTeamView && selfPlayer().lev < tables::functionOpen->level(FunctionID::ID_OCCULT)) {
        return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
      }
      return goThrough({.window = "occult_prepare", .refused = nullptr, .closesChatFirst = true},
                       *rooms, room);
    case ChatTextType::ADVENTURE_ILLUSION:
      if (!fitsIllusion()) return;
      return goThrough({.window = "adventure_illusion_prepare",
                        .windowParams = {{"table_id", AdventureEventType::ILLUSION}},
                        .request = {{"table_id", AdventureEventType::ILLUSION}},
                        .explainedCode = isTeamView ? alreadyInAdventure : 0},
                       *rooms, room);
    case ChatTextType::ADVENTURE_DEFENSE:
      if (!fitsRoomLevel(defenseOpening, roomLevel, tables::misc->adventureDefenseLevelLimit))
        return;
      return goThrough({.window = "adventure_defense",
                        .request = {{"table_id", AdventureEventType::DEFENSE}},
                        .refused = nullptr},
                       *rooms, room);
    case ChatTextType::RAGNAROK:
      return joinRagnarok(*rooms, room);
  }
}

std::string occultChapterName(int chapter) {
  const InvitationHandler* rooms = invitationHandler(ChatTextType::OCCULT);
  return rooms && rooms->chapterName ? rooms->chapterName(chapter) : "";
}

}  // namespace

std::optional<std::string> chatLinkText(int type, const Value& payload) {
  if (!payload.isRecord()) return {};
  const std::string player = payload["player_name"].text(), boss = payload["boss_name"].text();
  const int level = payload["room_lev"].toInt();
  switch (type) {
    case ChatTextType::REPORT:
      if (!payload.has("player_name") || !payload.has("enemy_name")) return {};
      return format("[%s VS %s]", player, payload["enemy_name"].text());
    case ChatTextType::LUCKY_COIN:
      if (!payload.has("player_name")) return {};
      return tr("LUCKY_COIN_SHARED", player);
    case ChatTextType::ILLUSION:
      return tr("ILLUSION_TEAM_TIPS_11", boss, level);
    case ChatTextType::OCCULT:
      return tr("CREATS_TIPS_13", occultChapterName(payload["chapter_id"].toInt(1)),
                payload["force"].integer());
    case ChatTextType::ADVENTURE_ILLUSION:
      return tr("ADVENTURE_PARADISE_TEAM_TIP", boss, level);
    case ChatTextType::ADVENTURE_DEFENSE:
      return tr("ADVENTURE_MONSTER_TEAM_TIP", level);
    case ChatTextType::RAGNAROK:
      return tr("RAGNAROK_BOSS_TEAM_24", boss, level);
  }
  return {};
}

void openChatLink(const Value& payload, bool isTeamView) {
  if (!isTeamView && payload.has("share_gua")) {
    return openFeature("scratch_card_record", {{"rand_card_group", payload["rand_card_group"]},
                                               {"scratch_status", payload["scratch_status"]},
                                               {"card_group", payload["card_group"]}});
  }
  if (!isTeamView && payload.has("record_id")) return openPeakRecord(payload);
  if (isRoomInvitation(payload["type"].toInt())) return followInvitation(payload, isTeamView);
  if (!isTeamView) openArenaRecord(payload);
}

}  // namespace vyn
