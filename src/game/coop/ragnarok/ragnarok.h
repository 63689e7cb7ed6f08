#pragma once

#include <optional>

#include "game/activities/maps/map_fight.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/rooms/team_room.h"
#include "game/state/hero/teams/saved_teams.h"
#include "names/mid.h"

namespace vyn {

struct AwardStep;

// When the Giants Wake: a map of the fjord, and three giants whom the player fights alone, one
// after the other, or in a room of three, each member one of them. The event's record keeps what
// was won and bought (ragnarok_event.cpp), and this model the room and the fight.
class Ragnarok : public TeamRoom {
 public:
  Ragnarok();
  void onRegister() override;
  Standing standing() const override;  // of the event

  // -- The event. Loading calls `done` only on success, claims and purchases always.

  // Rooms are open once a certain stage was won. Before the first getInfo() they aren't.
  void getInfo(Done done = {});
  bool isFuncOpen() const { return isFuncOpen_.value_or(false); }
  void loadInfo(Done done = {});  // of the shop
  void getTaskInfo(Done done = {});
  // Takes a task's gift, or buys something for runes.
  void getReward(const AwardStep& step, Done done = {});
  // Melts `times` blocks of the ice. The caller shows what was in them.
  void getGachaShopReward(int times, Done done = {});
  void enterShop();
  void enterGachaShop();
  void enterRank();

  void reopenMainWindow();  // over the activities, after a fight

  // The first time, a story comes before it.
  void enterMap();
  Request<> firstEnterMap{*this, mid::RAGNAROK_FIRST_ENTER, {}};
  // base_info and campaign_list. After a fight it still stands as before, so that the map's window
  // can play what has changed.
  Value mapInfo;
  std::optional<MapResult> lastFight;

  // -- The room

  void createHouse(const Value& params, Done done = {});
  Request<> getRoomList{*this, mid::RAGNAROK_GET_ROOM_LIST, {}};
  void quicklyEnterRoom(Done done = {});
  // `done` isn't called while the rooms aren't open.
  void enterRoom(int64_t roomID, bool isPublic, Done done = {});
  void setRoomType(bool isPublic, Done done = {});
  bool roomIsPublic() const { return roomInfo["is_public"].toInt(1) != 0; }
  Request<> prepareRoom{*this, mid::RAGNAROK_PREPARE_ROOM, {}};  // a mate is ready, or no longer
  bool isReady(int64_t playerID) const;
  Value getPlayerInfoByPos(int position) const;
  Levels invitableLevels() const override;
  void notice(const Value& push);

  // -- The fight. Positions count from 1, and the boss stands at the first.

  static constexpr int giants = ragnarok::giants;
  // Whether the player has a ticket, and enough energy. Without the energy, more of it is offered.
  static bool checkTicket();
  bool checkEnergy();

  void singleEnter();
  void singleEnd();
  Request<> teamEnter{*this, mid::RAGNAROK_ENTER_TEAM_FIGHT, {}};  // a push notifies all members
  Request<> teamEnd{*this, mid::RAGNAROK_FINISH_TEAM_FIGHT, {}};   // a push announces this, too
  // {damage, formation, hero_status, pos} of one battle.
  void reportBattle(const Value& result, Done done);

  int getType() const { return fight_.type; }  // of RagnarokType; 0 while there is no fight
  bool isFinished() const { return fight_.isFinished; }
  void setPos(int position) { fight_.position = position; }
  int getPos() const { return fight_.position; }
  // {monster_id, damage, is_dead} of each giant, and what is left of one's life.
  const Value& getMonsterStatus() const { return fight_.monsters; }
  int64_t lifeOf(int position) const;
  int64_t lifeLeft(int position) const;
  int64_t getEnemyHp() const { return lifeLeft(getPos()); }
  bool isDead(int position) const;
  // Whether the player there is in a battle now.
  bool isFighting(int position) const { return fight_.isFighting[position - 1].toInt() != 0; }
  // How many heroes have fallen: the player's, or in a room those of the one at this position.
  int getHeroDeadNum(int position) const;
  bool checkHeroIsDead(int64_t heroID) const;
  // What weakens the boss, as long as he stands and others have fallen.
  std::vector<int> getBuffs() const;

  int64_t secondsLeft() const;
  static std::string createTimeStr(int64_t seconds);  // "2:05", and below a minute "59"

  // Shows how a fight has ended and forgets it, or goes on.
  void checkIsEnd(const std::function<void()>& goOn);
  // One that has begun while the player was elsewhere opens at home.
  void showTeamFight();
  // Forgets the room and the fight.
  void clear();

  // The room's talk, from the beginning of a fight until clear().
  Ref<GroupChatWnd> chat;

  // -- Everybody as strong as can be, whatever the player has made of them

  const std::vector<Ref<Hero>>& getHeros();
  const std::vector<Ref<Pet>>& getPets();
  const std::vector<SavedTeams::Team>& getPresetTeams();

 private:
  struct Fight {
    int type = 0, position = 0;
    int64_t start = 0;
    Value monsters, players;         // by position
    Value fallen = Value::record();  // the heroes; in a room, those of each player by their id
    Value isFighting;                // by position
    bool isFinished = false, isWon = false;
    bool hasEnded = false;  // as the server says; else the room is gone
    Value won;              // what the winner's window shows
    bool isShown = false;
  };

  void loadDetail(int mid, const char* field, Done done);
  void applyRoom(const Value& reply) { roomInfo = reply["room_info"]; }
  void onRoomChange(const Value& push);
  void onTeamFight(const Value& push);
  void begin(Fight fight);
  void setFighting(const Value& push);
  void applyGiants(const Value& monsters, const Value& fallen);
  void applyPrize(const Value& push);
  void applyOutcome(const Value& record, const Value& won);
  void showOutcome();
  static void closeFightWindows();
  void onTimer();
  const Value& fallenOf(int64_t playerID) const;

  Value invitationFields() const override;
  void onExited(const Value&) override;

  std::optional<bool> isFuncOpen_;
  Fight fight_;
  Timer timer_;
  bool waitsForHome_ = false;
  int64_t leftRoomID_ = 0;  // its fight may still be on its way
  std::vector<Ref<Hero>> heroes_;
  std::vector<Ref<Pet>> pets_;
  std::vector<SavedTeams::Team> teams_;
};

}  // namespace vyn
