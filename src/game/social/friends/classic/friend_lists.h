#pragma once

#include "base/data/config_table.h"
#include "game/state/player/player.h"

// The lists of the classic friends screen. Accepting, refusing or removing somebody here changes
// SocialSystem, too.
namespace vyn {

// The title for a player's points and rank in the arena. The highest row comes first.
struct ArenaAwardTable : ConfigTable {
  Column<int> point{this, "point"};  // at least
  Column<int> rank{this, "rank"};    // at worst; 0 for any
  Column<std::string> rankName{this, "rank_name"};
  ArenaAwardTable() { parse("arena_award"); }
  int getID(int64_t points, int place) const;
};
TABLE(ArenaAwardTable, arenaAward)

class ListedPlayer : public Player {
 public:
  void populate(const Value& record) override;

  int64_t lastTime_ = 0;  // of the last login
  int64_t point = 0;      // in the arena
  int rank = 0;
  Value record;  // as it came
};

class FriendPlayer : public ListedPlayer {
 public:
  void populate(const Value& record) override;
  int64_t socialTime_ = 0;  // when points were sent to this friend; 0 while they can be
};

class NonFriendPlayer : public ListedPlayer {
 public:
  void populate(const Value& record) override;
  int64_t requestTime_ = 0;
};

// A list that is loaded when it is first needed. `done` runs after a failure too, unless its line
// says otherwise.
class PlayerList : public OtherPlayers {
 public:
  void load(Done done);
  size_t size() const { return players_.size(); }
  template <class Kind = ListedPlayer>
  std::vector<Ref<Kind>> players() const {
    std::vector<Ref<Kind>> all;
    for (const Ref<Player>& player : players_) all.push_back(player.as<Kind>());
    return all;
  }
  // The higher number first, then the lower id. Everybody who reads the list sees this order.
  template <class Kind>
  void sortBy(int64_t Kind::*number) {
    std::ranges::sort(players_, {}, [number](const Ref<Player>& player) {
      return std::pair(-((*player.as<Kind>()).*number), player->playerID);
    });
  }

 protected:
  // The first reply is kept for the run, unless RELOAD names `reloadFlag`.
  PlayerList(int mid, int updateEvent, const char* reloadFlag = nullptr)
      : mid_(mid), updateEvent_(updateEvent), reloadFlag_(reloadFlag) {}
  void onRegister() override;

  virtual Ref<Player> makePlayer() const { return make<NonFriendPlayer>(); }
  virtual void fill(const Value& reply);
  // These send the update event.
  void append(const Value& record);
  void drop(const Value& playerIDs);
  void tellOfChange() const { dispatchEvent(updateEvent_); }

 private:
  const int mid_, updateEvent_;
  const char* const reloadFlag_;
  bool loaded_ = false;
};

class Friends : public PlayerList {
 public:
  Friends();
  void onRegister() override;
  // {player_id}; both call `done` only on success.
  void sendSocial(const Value& params, Done done = {});
  void deleteFriend(const Value& params, Done done = {});

  int maxFriendNumLimit_ = 0;

 private:
  Ref<Player> makePlayer() const override { return make<FriendPlayer>(); }
  void fill(const Value& reply) override;
};

// Those who have asked the player.
class GetRequestPlayers : public PlayerList {
 public:
  GetRequestPlayers();
  void acceptFriendRequest(const Value& params);  // {player_id}
  void denyFriendRequest(const Value& params);    // {player_ids}
};

// Those whom the player has asked.
class SendRequestPlayers : public PlayerList {
 public:
  SendRequestPlayers();
  void onRegister() override;
  void requestFriend(const Value& params, Done done = {});        // {player_id}
  void cancelFriendRequest(const Value& params, Done done = {});  // {player_id}
};

class RecommendFriends : public PlayerList {
 public:
  RecommendFriends();
  void onRegister() override;
};

// Asks a player to be a friend, or says in an alert why not.
void requestFriend(int64_t playerID);
// The same without the limit on open requests.
void checkFriend(int64_t playerID);

}  // namespace vyn
