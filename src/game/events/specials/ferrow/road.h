#pragma once

#include "game/state/hero/standards/hero_standard.h"

// The road to the old lighthouse, as the player and the server both know it. A party walks from
// point to point, and keeps its wounds until it is home again.
//
// The details of the event hold, besides what belongs to the small house:
//
//   base_info     energy; is_on_road, event_id (0: the way is free), dialog_id, is_tried and
//                 is_avoid (of a danger), fight_fail; shells, spies, extra_partner_num, is_vip;
//                 is_passed and passes, how often the door was reached
//   member_infos  the party: {init_id, table_id, partner_type, partner_id, hp, max_hp, mp,
//                 is_reborn, health, is_friend (of one who came along on the road)}
//   map_info      {points}: an {event_id, state} for each; 0 for what nobody has seen
//   awards        what this walk has brought
namespace vyn {

class Hero;
class Pet;
class Unit;

namespace ferrow {

constexpr int roadLength = 10, maxFighters = 5;
constexpr int lanternVip = 4;  // from this VIP level on a second look ahead is free

enum PartnerType { OwnHero = 1, OwnPet, LentPet, LentHero };
enum Health { Unhurt, Hurt, Fallen };
enum PointState { Unseen, Spied, Here, Passed };

inline bool isFighter(const Value& member) {
  const int type = member["partner_type"].toInt();
  return type != OwnPet && type != LentPet;
}
inline bool isAlive(const Value& member) { return member["health"].toInt() != Fallen; }
void rest(Value& member);
// The party back home: rested, and without the friends who came along on the road.
Value atHome(const Value& members);

// The last point of the map that the party has reached, from 1; 0 before the first.
int pointOn(const Value& map);
// Puts an event before the party: at the point where it stands, or at the next one if it has passed
// that.
void meet(Value& details, int event);
// The dialogues among which the party chooses: after the one that is shown, or the event's first
// ones.
const std::vector<int>& nextDialogues(int event, int dialogue);

// Gives a copy the strength at which everybody walks.
void equaliseStrength(Unit& copy);
// One whom the friends of the lighthouse lend.
Ref<Unit> lentMember(int tableID, bool isPet);

// The best skill of this kind (of FerrowSkillTable) among those of the party who live; 0 for none.
int skillOfParty(const Value& members, int type);
// What it adds: percent, or points of the road. 0 for none.
int bonusOfParty(const Value& members, int type);

// What the end of a dialogue brings this party: shells, oil, percent of life.
int amountOf(const Value& members, int dialogue);
// How likely the party gets round this event, in percent.
int chanceToAvoid(const Value& members, int event);
int priceOfProvision(const Value& members, int item);
// What `count` lent heroes or pets ask for a walk, in gold. Nothing for more than can be lent.
std::optional<int64_t> priceOfHelpers(int count, bool arePets);
std::optional<int64_t> priceOfHelpers(const Value& members);  // of a whole party
// What a guide asks from the party's point on, in gold.
int priceOfGuide(int point);

}  // namespace ferrow
}  // namespace vyn
