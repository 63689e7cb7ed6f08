#include <cmath>

#include "base/tables/misc.h"
#include "game/coop/occult/occult_rules.h"
#include "game/coop/occult/occult_tables.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/FunctionID.h"
#include "names/OccultFunctionType.h"
#include "names/OccultRoomType.h"
#include "names/RoomType.h"
#include "names/mid.h"
#include "server/answers/coop/occult/team_fight.h"
#include "server/answers/modes/wounds.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/formation.h"
#include "server/red_marks.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::mid, vyn::OccultFunctionType, vyn::tables::creatsChapterSelect;

constexpr int occult = vyn::ChatTextType::OCCULT;
constexpr int secondsForBattle = 900;

// -- Tickets and chapters

INITIAL_VALUE("occult_ticket") { return vyn::tables::misc->creatsTicketGet; }

const Registered<AtNewDay> occultTickets{{[](Value& player, World&, int64_t days) {
  const int64_t room = vyn::tables::misc->creatsTicketMax - player["occult_ticket"].integer();
  earn(player, "occult_ticket",
       std::max<int64_t>(std::min(days * vyn::tables::misc->creatsTicketGet, room), 0));
}}};

bool hasCrossed(const Value& player, int chapter) {
  return player["occult_points"].has(std::to_string(chapter));
}

bool hasReached(const Value& player, int chapter) {
  return creatsChapterSelect->has(chapter) &&
         player["lev"].toInt() >= creatsChapterSelect->openLevel(chapter) &&
         (chapter == 1 || hasCrossed(player, chapter - 1));
}

void requireTicket(const Value& player) {
  if (player["occult_ticket"].integer() < 1) throw Refusal{noOccultTicket};
}

// -- The room

Value withoutRoom(World& world) {
  return {{"base_info", occultBaseInfo(world).set("room_id", 0).set("chapter_id", 0)},
          {"room_info", {{"is_close", 1}}},
          {"progress", 0}};
}

Value occultInfo(World& world) {
  if (!Room::exists(world.player, occult)) return withoutRoom(world);
  Value info{{"progress", 0}};
  Value teamFight = Value::record();
  if (Expedition::isUnderWay(world.player)) {
    Expedition map(world);
    info = map.news();
    if (OccultTeamFight::exists(map)) teamFight = OccultTeamFight(map).info();
  }
  return info.set("base_info", occultBaseInfo(world))
      .set("room_info", Room(world, occult).info())
      .set("sub_campaign_info", teamFight);
}

// A reply that the client handles like the push.
Value asPush(int function, Value reply) { return reply.set("function_type", function); }

Value setOut(Room room) {
  Expedition::begin(room);
  return occultInfo(room.world()).set("occult_ticket", room.player()["occult_ticket"]);
}

void refuseOnTheMap(const Value& player) {
  if (Expedition::isUnderWay(player)) throw Refusal{stillOnTheMap};
}

void beginOccultRoom(Room& room) {
  const Value offer = room.state()["offer"];
  const int chapter = (offer ? offer : room.info())["chapter_id"].toInt();
  if (!hasReached(room.player(), chapter)) throw Refusal{chapterNotReached};
  requireTicket(room.player());
  room.setField("chapter_id", chapter);
  room.setField("room_size", vyn::tables::misc->creatsTeamLimit);
  room.setField("campaign_type", vyn::OccultRoomType::MULTI_PLAYER);
  room.setField("start_time", 0);
}

Value offerOccultRoom(World& world) {
  if (Expedition::isUnderWay(world.player) || world.player["occult_ticket"].integer() < 1)
    return {};
  int reached = 1;
  while (hasReached(world.player, reached + 1)) ++reached;
  return {{"chapter_id", 1 + world.now() % reached}};
}

void tellOfOccultRoom(Room& room, RoomKind::Change change) {
  World& world = room.world();
  if (change == RoomKind::Closed && Expedition::isUnderWay(world.player)) {
    Expedition(world).keepAward();
  }
  room.notify(OccultFunctionType::ROOM_CHANGE,
              {{"info", change == RoomKind::Members ? occultInfo(world) : withoutRoom(world)}});
}

void actInOccultRoom(Room& room, int64_t mate) {
  if (Expedition::isUnderWay(room.player())) return takeOccultTurn(Expedition(room.world()), mate);
  if (mate == room.owner() && room.isFull()) {
    room.notify(OccultFunctionType::ROOM_CHANGE, setOut(room));
  }
}

const Registered<RoomKind> occultRoom{{.type = occult,
                                       .selectType = vyn::FriendMsgSelectType::OCCULT,
                                       .function = vyn::FunctionID::ID_OCCULT,
                                       .roomType = vyn::RoomType::OCCULT,
                                       .tell = tellOfOccultRoom,
                                       .offer = offerOccultRoom,
                                       .begin = beginOccultRoom,
                                       .reply = [](Room& room) { return occultInfo(room.world()); },
                                       .act = actInOccultRoom}};

const Registered<RedMarks> occultAwardWaits{{vyn::FunctionID::ID_OCCULT, [](const Value& player) {
                                               return player.has("occult_awards")
                                                          ? std::vector{1}
                                                          : std::vector<int>();
                                             }}};

// Reports the latest map, with the rewards of all that have ended since the player last asked.
Value grantKeptAwards(Value& player) {
  Value info, awards = Value::list();
  for (const Value& kept : Value(player["occult_awards"])) {
    const int chapter = kept["chapter_id"].toInt();
    for (const Value& award : grantChapter(player, chapter, kept["progress"].number())) {
      awards.add(award);
    }
    for (const Value& gift : kept["gifts"]) {
      for (const Value& award : grantGift(player, gift.toInt())) awards.add(award);
    }
    info = Value(kept).set("gifts", {}).set("awards", awards);
  }
  player.remove("occult_awards");
  return info;
}

ANSWER(mid::GET_INFO) {
  const Value award = grantKeptAwards(player);
  return occultInfo(world).set("award_info", award).set("occult_ticket", player["occult_ticket"]);
}

ANSWER(mid::CREATE_ROOM) {
  refuseOnTheMap(player);
  return Room::open(world, occult, {{"chapter_id", request["chapter_id"].toInt()}}).reply();
}

ANSWER(mid::JOIN_ROOM) {
  refuseOnTheMap(player);
  return Room::join(world, occult, request["room_id"]).reply();
}

// A player who leaves a map gets nothing for it.
ANSWER(mid::EXIT_ROOM) {
  Room::leave(world, occult);
  return withoutRoom(world);
}

ANSWER(mid::KICK_MEMBER) {
  Room room(world, occult);
  room.kick(request["player_id"]);
  return room.reply();
}

ANSWER(mid::START_CHALLENGE) {
  Room room(world, occult);
  room.requireOwn();
  return asPush(OccultFunctionType::ROOM_CHANGE, setOut(room));
}

ANSWER(mid::OCCULT_SWEEP) {
  const int chapter = request["chapter_id"].toInt();
  if (!hasCrossed(player, chapter)) throw Refusal{chapterNotReached};
  requireTicket(player);
  pay(player, "occult_ticket", 1);
  countFights(player, vyn::CampaignType::OCCULT, chapter, 1, 1);
  const Value awards = grantChapter(player, chapter, vyn::tables::misc->creatsSweepRewardRate);
  return {{"occult_ticket", player["occult_ticket"]},
          {"award_info",
           {{"chapter_id", chapter}, {"progress", 1}, {"is_sweep", true}, {"awards", awards}}}};
}

// -- The map

// A player who turns to something else calls off the team fight.
Expedition mapForOwnPlans(World& world) {
  Expedition map(world);
  if (OccultTeamFight::exists(map)) {
    map.room.notify(OccultFunctionType::TEAM_QUIT, OccultTeamFight(map).quit(map.room.self()));
  }
  return map;
}

ANSWER(mid::CHANGE_POS) {
  Expedition map = mapForOwnPlans(world);
  const int id = request["campaign_id"].toInt();
  return asPush(OccultFunctionType::CHANGE_POS,
                map.move(map.room.self(), id).set("campaign_info", map.campaign(id)));
}

ANSWER(mid::GET_CAMPAIGN_INFO) {
  return {{"campaign_info", Expedition(world).campaign(request["campaign_id"].toInt())}};
}

ANSWER(mid::GET_CAMPAIGN_AWARD) {
  Expedition map(world);
  const int id = request["campaign_id"].toInt();
  const int gift = vyn::tables::creatsCampaign->specialReward(id);
  const Value campaign = map.campaign(id);
  if (!gift || !vyn::areAllFightsWon(campaign) || campaign["is_awarded"])
    throw Refusal{notPossible};
  map.editCampaign(id).set("is_awarded", true);
  return asPush(OccultFunctionType::FIGHT_STATUS,
                {{"campaign_info", map.campaign(id)}, {"awards", grantGift(player, gift)}});
}

ANSWER(mid::GET_CAMPAIGN_LOG_LIST) {
  const Value log = Expedition(world).room.state()["log"];
  return {{"log_list", Value::List(log.items().rbegin(), log.items().rend())}};
}

ANSWER(mid::GET_MEMBER_STAT_INFO) {
  Expedition map(world);
  const int64_t id = request["player_id"].integer();
  const Value wounds = map.member(id)["hero_status"];
  Value heroes = Value::list();
  for (const Value& hero : map.heroesOfMember(id)) {
    if (wounds.has(hero["partner_id"].text())) heroes.add(hero);
  }
  return {{"player_id", id}, {"heros", heroes}, {"hero_status", wounds}};
}

// -- Alone

int64_t numberOf(Expedition::Stage stage) { return int64_t{stage.campaign} * 100 + stage.sub; }

ANSWER(mid::PREPARE_SINGLE_FIGHT) {
  Expedition map = mapForOwnPlans(world);
  map.claim(map.room.self(), Expedition::Stage::of(request),
            std::llround(vyn::tables::misc->creatsTimeOut2));
  return asPush(OccultFunctionType::FIGHT_STATUS, map.news());
}

ANSWER(mid::QUIT_SINGLE_FIGHT) {
  if (!Expedition::isUnderWay(player)) return withoutRoom(world);
  Expedition map(world);
  if (!OccultTeamFight::exists(map)) map.release(map.room.self());
  return asPush(OccultFunctionType::FIGHT_STATUS, map.news());
}

ANSWER(mid::START_SINGLE_FIGHT) {
  Expedition map = mapForOwnPlans(world);
  const Expedition::Stage stage = Expedition::Stage::of(request);
  map.claim(map.room.self(), stage, secondsForBattle);
  const auto max = static_cast<size_t>(vyn::tables::misc->creatsTeamPeopleLimit);
  const Team team =
      beginFight(world, {vyn::CampaignType::OCCULT, numberOf(stage), request, {.max = max}});
  for (const Ref<Hero>& hero : team.heroes) map.dispatch(map.room.self(), *hero);
  return map.news();
}

ANSWER(mid::SINGLE_FIGHT) {
  const Expedition::Stage stage = Expedition::Stage::of(request);
  BegunFight fight = endFight(player, vyn::CampaignType::OCCULT, numberOf(stage));
  const int star = claimedStar(request["star"]);
  fight.stage = stage.campaign;
  settleFight(player, fight, star);
  // The map may have ended while the player was fighting.
  if (!Expedition::isUnderWay(player)) return withoutRoom(world);
  Expedition map(world);
  const int64_t self = map.room.self();
  if (map.stageOf(self) != stage) throw Refusal{fightIsTaken};
  for (int hero : heroIDsOf(fight.team["formation"])) {
    const std::string id = std::to_string(hero);
    map.wound(self, {{id, request["hero_status"][id]}});
  }
  map.settle(self, star > 0, false, request["monster_status"]);
  const Value news = map.news();
  map.endIfCrossed();
  return asPush(OccultFunctionType::SINGLE_FIGHT, news);
}

// -- Together

ANSWER(mid::TEAM_FIGHT_INVITE) {
  Expedition map = mapForOwnPlans(world);
  if (!map.canFight(map.room.self())) throw Refusal{tooManyDispatched};
  return {{"sub_campaign_info",
           OccultTeamFight::invite(map, map.room.self(), Expedition::Stage::of(request)).info()}};
}

ANSWER(mid::ACCEPT_TEAM_INVITE) {
  Expedition map(world);
  OccultTeamFight fight(map);
  if (request["is_accept"].toInt() != 1) return fight.quit(map.room.self());
  return asPush(OccultFunctionType::TEAM_ACCEPT, fight.accept(map.room.self()));
}

// The fight may be over already, and the map with it.
ANSWER(mid::QUIT_TEAM_FIGHT) {
  if (!Expedition::isUnderWay(player)) return withoutRoom(world);
  Expedition map(world);
  if (OccultTeamFight::exists(map)) OccultTeamFight(map).quit(map.room.self());
  return asPush(OccultFunctionType::SINGLE_FIGHT, occultInfo(world));
}

ANSWER(mid::PICK_TEAM_FORMATION) {
  Expedition map(world);
  return asPush(OccultFunctionType::TEAM_SELECT, OccultTeamFight(map).pick(request));
}

ANSWER(mid::PREPARE_TEAM_FIGHT) {
  Expedition map(world);
  return asPush(OccultFunctionType::TEAM_PREPARE,
                OccultTeamFight(map).setReady(request["is_prepare"].toInt() == 1));
}

ANSWER(mid::TEAM_FIGHT) {
  Expedition map(world);
  OccultTeamFight fight(map);
  if (fight.starter() != map.room.self()) throw Refusal{notPossible};
  const Value fought = fight.fight();
  map.endIfCrossed();
  return fought;
}

ANSWER(mid::GET_TEAM_FIGHT_REPORT) {
  return {{"report", keptReport(player, request["report_key"])}};
}

// -- For walks and tests

VETERAN(occult, Features) { player.set("occult_ticket", 6); }

// given occult_crossed CHAPTER
PREPARATION(occult_crossed) { player.edit("occult_points").set(words[0].text(), 1500); }

// prepare occult_passes CAMPAIGN...: a mate wins all their fights at once.
PREPARATION(occult_passes) {
  Expedition map(world);
  const int64_t mate = map.room.mates().at(0);
  for (const Value& id : words) {
    map.move(mate, id.toInt());
    for (int sub = 1; sub <= std::ssize(map.campaign(id.toInt())["is_win"]); ++sub) {
      if (!map.isFree({id.toInt(), sub})) continue;
      map.claim(mate, {id.toInt(), sub}, 0);
      map.settle(mate, true, false, {});
    }
  }
  map.room.notify(OccultFunctionType::SINGLE_FIGHT, map.news());
  map.endIfCrossed();
}

}  // namespace
}  // namespace server
