#pragma once

#include <optional>

#include "game/coop/rooms/room_rules.h"
#include "server/belongings.h"
#include "server/growth.h"

// The rooms in which the player meets made-up mates. Friends who are online accept an invitation,
// strangers or guild mates follow one that is posted to their channel, and now and then one of them
// invites the player. In the room they answer what the player says, and take their turns. A feature
// defines what is played there:
//
//   static const Registered<RoomKind> occult{{.type = ChatTextType::OCCULT, ...}};
//
//   ANSWER(mid::CREATE_ROOM) { return Room::open(world, ChatTextType::OCCULT).reply(); }
//   ANSWER(mid::KICK_MEMBER) { Room(world, ChatTextType::OCCULT).kick(request["player_id"]); ... }
//
// The player is in at most one room of each kind. For walks and tests there are
//
//   prepare room_offer TYPE [friend|guild]      an invitation now, whose room id is 7000 + TYPE
//   prepare room_fills TYPE      strangers take all free places at once
//   prepare room_closes TYPE     prepare room_kicks TYPE (the player)
//   given friends_of_own_level
namespace server {

// Their texts are in content/tables/coop/rooms/message.tsv.
constexpr int roomIsFull = 75'752, notTheMaster = 75'753, levelDoesNotFit = 75'754,
              notAllReady = 75'755, alreadyPicked = 75'756;
using vyn::roomIsGone;

// The online player nearest to a level who isn't in `taken`. `turn` varies the choice.
int64_t strangerNear(World& world, int level, const Value& taken, int64_t turn);
// The heroes with whom a made-up player fights, from the front to the rear.
std::vector<Ref<Unit>> bestTeamOf(int64_t otherID);

class Room;

struct RoomKind {
  int type;                         // of ChatTextType
  int selectType;                   // of FriendMsgSelectType
  int size = vyn::defaultRoomSize;  // unless the room's fields say room_size
  int function = 0;                 // of FunctionID; has to be open
  // How far a member's level may be from the room's.
  int (*levelSpan)() = nullptr;
  bool takesAnyFriend = false;       // one who is invited in person needn't fit
  Value newcomer = Value::record();  // what a new member's record has besides the person

  // For kinds whose pushes are room notices: the RoomType, and the function_type of a change of
  // members, with room_id, self_info and, unless the room is gone, room_info.
  int roomType = 0, changeFunction = 0;
  enum Change { Members, Kicked, Closed };            // Kicked: the player was
  void (*tell)(Room& room, Change change) = nullptr;  // in place of that push

  // The fields of a made-up player's invitation besides type, room_id and room_lev; nothing while
  // the player couldn't follow one. Once it is followed, they are the room's state()["offer"].
  Value (*offer)(World& world) = nullptr;
  // Sets a new room up, the player's own or one that is joined. It may refuse.
  void (*begin)(Room& room) = nullptr;
  // The reply to opening or joining it; null: {room_info}.
  Value (*reply)(Room& room) = nullptr;
  // Each second it is one mate's turn. A refusal undoes the turn.
  void (*act)(Room& room, int64_t mate) = nullptr;
  // Called before a member is taken off the list. It may refuse.
  void (*leaves)(Room& room, int64_t member) = nullptr;
};

class Room {
 public:
  // The one that the player is in. Refuses when there is none.
  Room(World& world, int type);
  static bool exists(const Value& player, int type);
  // Both replace the room that the player was in. `fields` become a part of info().
  static Room open(World& world, int type, Value fields = Value::record());
  static Room join(World& world, int type, const Value& roomID);
  // Rooms of strangers who are looking for mates, as the records of their hosts with a room_id.
  static Value openOnes(World& world, int type);
  // The player goes, if there is a room. Nothing is pushed.
  static void leave(World& world, int type);

  World& world() const { return world_; }
  Value& player() const { return world_.player; }
  const RoomKind& kind() const { return kind_; }

  // {room_id, owner, members, member_infos} and the room's own fields.
  const Value& info() const;
  void setField(const char* name, Value value);
  // The feature's own data, which clients don't get. An `end_time` in it closes the room then.
  Value& state();
  Value reply();

  int64_t id() const { return info()["room_id"].integer(); }
  int64_t owner() const { return info()["owner"].integer(); }
  int64_t self() const { return player()["player_id"].integer(); }
  bool isOwn() const { return owner() == self(); }
  void requireOwn() const;
  std::vector<int64_t> members() const;  // the owner first
  std::vector<int64_t> mates() const;    // all but the player
  const Value& member(int64_t id) const;
  int level() const { return member(owner())["lev"].toInt(); }
  int freePlaces() const;
  bool isFull() const { return freePlaces() <= 0; }

  void invite(const Value& friendID);
  void kick(const Value& memberID);  // by the player, who has to be the owner
  // Strangers see the room in a list and take its free places, unless its is_public is 0 by then.
  void showToStrangers();
  // Nobody comes in or is kicked any more.
  void lockRoom() { state().set("is_shut", true); }
  // The client is notified, and the room is gone: this object must not be used any more.
  void close(RoomKind::Change why = RoomKind::Closed);

  // A room notice of this kind; room_type, function_type and room_id are added.
  void notify(int function, Value params = Value::record());
  void tellMembers();
  // Into the room's chat.
  void say(int64_t mate, const std::string& text);
  // Somebody else comes in, and the client is notified. Refuses when there is no place.
  void admit(int64_t playerID);
  void admitStranger();

 private:
  static Room found(World& world, int type, int64_t id, Value owner, Value fields, Value state);
  Value& record() const;
  void seat(const Value& member);
  void unseat(int64_t id);
  void tell(RoomKind::Change change);
  bool fits(int memberLevel) const;

  World& world_;
  const RoomKind& kind_;
};

}  // namespace server
