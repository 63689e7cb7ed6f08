#include "base/tables/misc.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/coop/illusion/illusion_tables.h"
#include "names/AdventureEventType.h"
#include "names/AdventureFunctionType.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/FunctionID.h"
#include "names/RoomType.h"
#include "names/mid.h"
#include "server/answers/coop/adventures.h"
#include "server/answers/coop/team_picks.h"
#include "server/answers/guild/lending.h"
#include "server/fights.h"
#include "server/mail.h"

// The illusion that is met as an adventure. One fight ends it, alone or in a room. A team's gift
// comes by mail, also to a player who helps in another's room, a few times a day.
namespace server {
using vyn::mid;

DAILY_RESET("illusions_helped") { return 0; }

namespace {
using TeamNotice = vyn::AdventureFunctionType;

constexpr int strayRoom = vyn::ChatTextType::ADVENTURE_ILLUSION;
constexpr int strayAdventure = vyn::AdventureEventType::ILLUSION;
constexpr int rewardedHelps = 3;

int strayBoss() { return vyn::tables::misc->adventureIllusionBoss; }

void beginStrayPicks(Room& room) {
  if (!room.isFull() || TeamPicks::areOpen(room)) throw Refusal{notPossible};
  room.lockRoom();
  room.notify(TeamNotice::ENTER_TEAM_FIGHT, {{"self_infos", TeamPicks::begin(room).all()}});
}

void tellStraySetup(Room& room, int function, int64_t member) {
  room.notify(function, {{"player_id", member}, {"self_info", TeamPicks(room).of(member)}});
}

// The fight ends the room.
Value fightStrayTogether(Room& room) {
  World& world = room.world();
  const auto fought = TeamPicks(room).fight(vyn::CampaignType::ADVENTURE_ILLUSION_COOPERATION,
                                            vyn::tables::illusionCampaign->fightId(strayBoss()));
  if (room.isOwn()) {
    activeAdventure(world, strayAdventure);
    finishAdventure(world, strayAdventure);
  } else {
    earn(world.player, "illusions_helped", 1);
  }
  if (room.isOwn() || world.player["illusions_helped"].toInt() <= rewardedHelps) {
    mailGift(world.player, "The reflection is gone", "It left this behind for your team.",
             vyn::tables::misc->adventureIllusionCoopGift);
  }
  room.notify(TeamNotice::TEAM_FIGHT,
              {{"total_damage", fought.damage}, {"report_key", fought.key}});
  Room::leave(world, strayRoom);
  return {{"battle_report", fought.report}, {"total_damage", fought.damage}};
}

void actAgainstStray(Room& room, int64_t mate) {
  const bool isMaster = mate == room.owner();
  if (!TeamPicks::areOpen(room)) {
    if (isMaster && room.isFull()) beginStrayPicks(room);
    return;
  }
  TeamPicks picks(room);
  switch (picks.letAct(mate)) {
    case TeamPicks::Picked:
      return tellStraySetup(room, TeamNotice::TEAM_FIGHT_SELECT, mate);
    case TeamPicks::GotReady:
      return tellStraySetup(room, TeamNotice::PREPARE_TEAM_FIGHT, mate);
    case TeamPicks::Nothing:
      if (isMaster && picks.areAllReady()) fightStrayTogether(room);
  }
}

const Registered<AdventureKind> strays{
    {strayAdventure, [](World& world, int64_t) {
       const bool isOpen = isInTable(openFunctions(world.player), vyn::FunctionID::ID_ILLUSION);
       return isOpen ? Value{{"special_data", strayBoss()}} : Value();
     }}};

const Registered<RoomKind> strayRooms{
    {.type = strayRoom,
     .selectType = vyn::FriendMsgSelectType::ADVENTURE_ILLUSION,
     .function = vyn::FunctionID::ID_ILLUSION,
     .levelSpan = [] { return vyn::tables::misc->paradiseTeamLimit; },
     .roomType = vyn::RoomType::ADV_TEAM,
     .changeFunction = TeamNotice::ROOM_CHANGE,
     .offer = [](World& world) -> Value {
       // Hosts are of about the player's level, and have met it themselves.
       const int opening = vyn::tables::adventureEvent->level(strayAdventure);
       if (world.player["lev"].toInt() < opening) return {};
       return {{"boss_name", vyn::tables::illusionCampaign->name(strayBoss())}};
     },
     .begin =
         [](Room& room) {
           // The client leaves by itself when the adventure ends, and is given the time for it.
           constexpr int64_t grace = 5, ofOthers = 1800;
           const World& world = room.world();
           const int64_t end = room.isOwn()
                                   ? activeAdventure(world, strayAdventure)["end_time"].integer()
                                   : world.now() + ofOthers;
           room.state().set("end_time", end + grace);
         },
     .act = actAgainstStray}};

}  // namespace

ANSWER(mid::ADVENTURE_ILLUSION_CREATE_TEAM_ROOM) { return Room::open(world, strayRoom).reply(); }

ANSWER(mid::ADVENTURE_ILLUSION_ENTER_TEAM_FIGHT) {
  Room room(world, strayRoom);
  room.requireOwn();
  beginStrayPicks(room);
  return Value::record();
}

ANSWER(mid::ADVENTURE_ILLUSION_PICK_TEAM_FIGHT) {
  Room room(world, strayRoom);
  TeamPicks(room).pick(request);
  tellStraySetup(room, TeamNotice::TEAM_FIGHT_SELECT, room.self());
  return Value::record();
}

ANSWER(mid::ADVENTURE_ILLUSION_PREPARE_TEAM_FIGHT) {
  Room room(world, strayRoom);
  TeamPicks picks(room);
  picks.setReady(!picks.isReady(room.self()));
  tellStraySetup(room, TeamNotice::PREPARE_TEAM_FIGHT, room.self());
  return Value::record();
}

ANSWER(mid::ADVENTURE_ILLUSION_TEAM_FIGHT) {
  Room room(world, strayRoom);
  room.requireOwn();
  return fightStrayTogether(room);
}

ANSWER(mid::FIGHT_PARADISE_FIGHT) {
  activeAdventure(world, strayAdventure, maxFightSeconds);
  const BegunFight fight = fightFromResult(
      player,
      {vyn::CampaignType::ADVENTURE_ILLUSION_SINGLE, strayBoss(), request, {.allowsRent = true}});
  payRent(player, request);
  settleFight(player, fight, claimedStar(request["star"]));
  if (request["total_damage"].integer() <= 0) return {{"awards", Value::list()}};
  finishAdventure(world, strayAdventure);
  return {{"awards", grantGift(player, vyn::tables::misc->adventureIllusionSingleGift)}};
}

}  // namespace server
