#pragma once

#include "game/events/specials/ferrow/road.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/bought_tries.h"

namespace server {

// Counted in `base_info`. Each morning brings free energy, too.
const BoughtTries boughtEnergy{"bought_energy"};

// A party on its way to the old lighthouse, as the details keep it (game/events/specials/ferrow/
// road.h). Each answer takes its steps on a copy, and end() makes them count:
//
//   Walk walk(game);
//   walk.answer(1);
//   return walk.end({"map_info", "base_info"});
class Walk {
 public:
  explicit Walk(World& world);

  const Value& base() const { return details_["base_info"]; }
  Value& editBase() { return details_.edit("base_info"); }
  const Value& members() const { return details_["member_infos"]; }
  const Value& operator[](const char* field) const { return details_[field]; }
  Value& edit(const char* field) { return details_.edit(field); }
  int event() const { return base()["event_id"].toInt(); }
  int point() const { return vyn::ferrow::pointOn(details_["map_info"]); }
  bool isOnRoad() const { return base()["is_on_road"].toInt() == 1; }

  // -- The party

  void choose(const Value& request);      // who walks: own and lent, heroes and a pet
  void addFriends(const Value& request);  // who join on the road

  // -- The way

  void setOut();
  void arrive();  // at the next point
  void spy();
  void leaveFog();
  // The choice `index`, from 1, or what follows the dialogue that is shown.
  void answer(int index);
  // The end of that dialogue, with all that it brings. Those in `formation` fight, should it come
  // to that; its report is the reply's.
  void endDialogue(int dialogue, const Value& formation);
  void tryToAvoid();
  void faceDanger();  // found shelter or not
  void hurryOn();     // by the first choices, as far as the last point or a lost fight
  void goHome();
  Value sweep();  // without the party; returns the base record
  void useProvision(int item, int number);

  // Saves the steps, and returns these fields of the details. The reply's `awards` are what was won
  // just now; if `told` names them, they are all that the walk has brought, the new ones last.
  Value end(const std::vector<const char*>& told = {});
  void win(const Gift& gift) { won_.push_back(gift); }

 private:
  void spendEnergy(int amount);
  void joinAll(const Value& ids, vyn::ferrow::PartnerType type);
  void join(int id, vyn::ferrow::PartnerType type);
  bool isType(int type) const;
  void seeAhead(int point, int state);
  int drawEvent(int point) const;
  void apply(int dialogue, const Value& formation);
  void hurt(double share);
  void healAll(double share);
  bool fight(const Value& formation);
  Value fittest() const;  // a formation
  void getPast();
  void reachLighthouse();
  void sellShells();  // for lamp oil

  World& world_;
  Value details_, reply_ = Value::record();
  std::vector<Gift> won_;
};

}  // namespace server
