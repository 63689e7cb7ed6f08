#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"
#include "game/state/hero/hero.h"

namespace vyn {

// Somebody who plays: the one at this device, a friend, a member of the guild. Heroes are loaded
// when they are first asked for.
class Player : public BaseModel {
 public:
  int64_t playerID = 0;  // 0 until it is known
  std::string playerName;
  int lev = 0;

  // Reads who this is from any record of a player.
  virtual void populate(const Value& record);
  // Loads what everybody may know about a player. The reply goes to `done`, and to the player
  // itself when it is this one.
  void load(Done done, int64_t playerID);
  virtual void onPlayerInfo(const Value& record);

  // -- Heroes

  // Loads them once. `params` has the player_id, unless it is the local player.
  void loadHeros(const Value& params = {}, Done done = {});
  void applyHeros(const Value& reply, int conquerLev = 0);
  const std::vector<Ref<Hero>>& getHeros() const { return heros_; }  // empty until they are loaded
  Ref<Hero> getHeroByID(int64_t heroID) const;                       // empty when there is none
  // In the order of the ids; empty where the player doesn't have one, or the id comes again.
  std::vector<Ref<Hero>> getHerosByIDs(const std::vector<int>& ids) const;
  Ref<Hero> getRepHero() const { return repHero_; }  // represents the player among friends
  int sortType = 0;
  using HeroOrder = bool (*)(const Ref<Hero>& a, const Ref<Hero>& b);
  void sortHeros(HeroOrder order);  // for every list that is made afterwards

  // -- Teams, by FormationType

  void loadBattleFormation(int type, int num, Done done = {}, std::optional<int64_t> playerID = {});
  // `params` are those of SET_FORMATION, among them partner_ids.
  void saveFormation(const Value& params, int type, Done done = {});
  bool isDefenceHero(int64_t heroID) const;

 protected:
  bool isSomebodyElse(const Value& playerID) const;

  std::vector<Ref<Hero>> heros_;
  bool herosLoaded_ = false;
  Ref<Hero> repHero_;

 private:
  std::map<std::pair<int, int64_t>, std::vector<int>> formations_;  // by type and player
};

// The base of lists of other players: friends, those who want to be, and so on.
class OtherPlayers : public BaseModel {
 public:
  Ref<Player> getPlayerByID(int64_t playerID) const;  // empty when there is none
  void deletePlayer(int64_t playerID);

 protected:
  std::vector<Ref<Player>> players_;
};

}  // namespace vyn
