#include "game/battle/rules/select_target.h"

#include <functional>
#include <span>

#include "base/data/lists.h"
#include "names/AttackType.h"
#include "names/HeroType.h"

namespace vyn {
namespace {

using Query = const TargetQuery&;
using List = const Fighters&;

// -- Building blocks of the rules. Only fighters who are alive and can be aimed at count.

constexpr auto anybody = [](const Fighter&) { return true; };

template <class Test>
Fighters allWho(List list, Test test) {
  Fighters found;
  for (Fighter* fighter : list) {
    if (fighter->isTargetable() && test(*fighter)) found.push_back(fighter);
  }
  return found;
}

// The fighter with the lowest measure; the first of equals.
template <class Measure, class Test = decltype(anybody)>
Fighter* minBy(List list, Measure measure, Test test = anybody) {
  Fighter* best = nullptr;
  for (Fighter* fighter : list) {
    if (!fighter->isTargetable() || !test(*fighter)) continue;
    if (!best || measure(*fighter) < measure(*best)) best = fighter;
  }
  return best;
}

Fighters only(Fighter* fighter) { return fighter ? Fighters{fighter} : Fighters(); }

bool isAmong(List list, const Fighter& fighter) { return isInTable(list, &fighter); }

auto distanceFrom(const Fighter& origin) {
  return [&origin](const Fighter& fighter) { return fighter.distanceTo(origin); };
}

auto negatedDistanceFrom(const Fighter& origin) {
  return [&origin](const Fighter& fighter) { return -fighter.distanceTo(origin); };
}

TargetQuery forSkill(Query q, const SkillRow* skill) {
  return {q.user, q.own, q.other, q.dice, skill};
}

TargetQuery forNextSkill(Query q) { return forSkill(q, nullptr); }

bool isForUnit(Query q) { return q.attackUnit || q.moveUnit; }

double scopeOf(Query q) { return q.skill ? q.skill->scope : isForUnit(q) ? 0 : q.user.getScope(); }

double reachOf(Query q) {
  return q.skill ? q.skill->distance : isForUnit(q) ? 0 : q.user.getDistance();
}

// The origin first, then all within half a width of it.
Fighters around(Fighter* origin, List list, double width) {
  if (!origin) return {};
  Fighters found = allWho(list, [&](const Fighter& fighter) {
    return &fighter != origin && fighter.distanceTo(*origin) <= width / 2;
  });
  if (origin->isTargetable()) found.insert(found.begin(), origin);
  return found;
}

Fighters pickRandom(Query q, List candidates) {
  const double drawn = q.dice.real();
  if (candidates.empty()) return {};
  return {candidates[static_cast<size_t>(drawn * static_cast<double>(candidates.size()))]};
}

template <class Test>
Fighter* nearestWithin(Query q, List list, double reach, Test isInFront) {
  Fighter* nearest = minBy(list, distanceFrom(q.user), [&](const Fighter& fighter) {
    return &fighter != &q.user && isInFront(fighter);
  });
  return nearest && reach > 0 && reach < nearest->distanceTo(q.user) ? nullptr : nearest;
}

// Which side is the front depends on where the friend faces, not the user.
Fighter* frontFriend(Query q) {
  return nearestWithin(q, q.own, q.user.getDistance(), [&](const Fighter& fighter) {
    return (fighter.getX() < q.user.getX()) == fighter.getFlipX();
  });
}

Fighter* frontFoe(Query q) {
  return nearestWithin(q, q.other, reachOf(q), [&](const Fighter& fighter) {
    return (fighter.getX() < q.user.getX()) == q.user.getFlipX();
  });
}

Fighter* weakestOf(List list) {
  return minBy(list, [](const Fighter& f) { return std::pair(f.hpRatio(), f.getHp()); });
}

Fighter* farthestOf(Query q, List list) { return minBy(list, negatedDistanceFrom(q.user)); }

Fighters aheadWithin(Query q, List list, double scope) {
  return allWho(list, [&](const Fighter& fighter) {
    const double ahead = (fighter.getX() - q.user.getX()) * q.user.facing();
    return ahead > 0 && ahead <= scope;
  });
}

// The next link of a chain: the nearest to one of its targets that it hasn't hit yet.
Fighters nextLink(Query q, List list, bool fromFirst) {
  if (!q.attackUnit) return {};
  List struck = q.attackUnit->targets;
  return only(minBy(list, distanceFrom(fromFirst ? *struck.front() : *struck.back()),
                    [&](const Fighter& f) { return &f != &q.user && !isAmong(struck, f); }));
}

Fighters mostEnergetic(List list, bool evenIfFull) {
  return only(minBy(
      list, [](const Fighter& f) { return -f.getEnergy(); },
      [&](const Fighter& f) { return f.isHero() && (evenIfFull || !f.canEnergySkill()); }));
}

const Fighter::SpecialSkill* firstSpecialSkill(Query q) {
  return q.user.specialSkills.empty() ? nullptr : &q.user.specialSkills.front();
}

// -- Rules that are the same for either side

Fighters everybody(Query, List list) { return allWho(list, anybody); }

Fighters nobody(Query, List) { return {}; }

Fighters oneByChance(Query q, List list) { return pickRandom(q, allWho(list, anybody)); }

Fighters weakest(Query, List list) { return only(weakestOf(list)); }

Fighters nearUser(Query q, List list) {
  const double scope = scopeOf(q);
  return allWho(list, [&](const Fighter& fighter) { return fighter.distanceTo(q.user) <= scope; });
}

Fighters userAlone(Query q, List) { return {&q.user}; }

Fighters healthiest(Query, List list) {
  return only(minBy(list, [](const Fighter& f) { return std::pair(-f.hpRatio(), -f.getHp()); }));
}

Fighters nearestFive(Query q, List list) {
  Fighters found = allWho(list, anybody);
  std::ranges::stable_sort(found, {}, [&](const Fighter* f) { return f->distanceTo(q.user); });
  found.resize(std::min<size_t>(found.size(), 5));
  return found;
}

Fighters farthest(Query q, List list) { return only(farthestOf(q, list)); }

Fighters aroundFarthest(Query q, List list) {
  return around(farthestOf(q, list), list, q.user.getScope());
}

Fighters aroundBuffTarget(Query q, List list) {
  const Fighter::SpecialSkill* special = firstSpecialSkill(q);
  return special ? around(special->buffTarget, list, special->skill->scope) : Fighters();
}

Fighters buffTargetAlone(Query q, List) {
  const Fighter::SpecialSkill* special = firstSpecialSkill(q);
  return only(special ? special->buffTarget : nullptr);
}

// -- Rules for friends

Fighters friendInFront(Query q, List) { return only(frontFriend(q)); }

Fighters friendsAhead(Query q, List list) { return aheadWithin(q, list, q.user.getScope()); }

Fighters chainOfFriends(Query q, List list) {
  return isForUnit(q) ? nextLink(q, list, true) : only(frontFriend(q));
}

Fighters nearestToFull(Query, List list) { return mostEnergetic(list, false); }

Fighters weakestInFront(Query q, List list) {
  const double forward = q.user.isTeamA() ? 1 : -1;
  return only(
      minBy(list, [&](const Fighter& f) { return std::pair(f.hpRatio(), -forward * f.getX()); }));
}

// -- Rules for foes

Fighters foeInFront(Query q, List) { return only(frontFoe(q)); }

Fighters foesAhead(Query q, List list) { return aheadWithin(q, list, scopeOf(q)); }

Fighters frontAndBehind(Query q, List list) {
  const Fighter* first = frontFoe(q);
  if (!first) return {};
  const double scope = scopeOf(q);
  return allWho(list, [&](const Fighter& fighter) {
    const double behind = (fighter.getX() - first->getX()) * q.user.facing();
    return behind >= 0 && behind <= scope;
  });
}

Fighters aroundFront(Query q, List list) {
  Fighter* first = frontFoe(forNextSkill(q));
  return around(first, list, scopeOf(q));
}

Fighters chainOfFoes(Query q, List list) {
  return isForUnit(q) ? nextLink(q, list, false) : only(frontFoe(forNextSkill(q)));
}

Fighters bounce(Query q, List list) {
  if (!isForUnit(q)) return only(frontFoe(forNextSkill(q)));
  if (!q.attackUnit) return {};
  const Fighter& last = *q.attackUnit->target;
  return only(minBy(list, distanceFrom(last),
                    [&](const Fighter& f) { return &f != &q.user && &f != &last; }));
}

Fighters frontPair(Query q, List list) {
  Fighter* first = frontFoe(forNextSkill(q));
  if (!first) return {};
  Fighter* second = minDistanceTarget(*first, list);
  return second ? Fighters{first, second} : Fighters{first};
}

Fighters newlyNearUser(Query q, List list) {
  // The sign tells units from skills.
  const int key = q.skill        ? q.skill->id
                  : q.attackUnit ? -q.attackUnit->id
                  : q.moveUnit   ? -q.moveUnit->id
                                 : 0;
  Fighters& taken = q.user.alreadyTargeted[key];
  Fighters found = nearUser(q, list);
  std::erase_if(found, [&](const Fighter* fighter) { return isAmong(taken, *fighter); });
  taken.insert(taken.end(), found.begin(), found.end());
  return found;
}

Fighters fullest(Query, List list) { return mostEnergetic(list, true); }

bool isMoonlit(const Fighter& fighter) { return fighter.isHasBuffByID(MOON_LIGHT_BUFF); }

Fighters oneNotMoonlit(Query q, List list) {
  const Fighters unlit = allWho(list, std::not_fn(isMoonlit));
  return unlit.empty() ? oneByChance(q, list) : pickRandom(q, unlit);
}

Fighters farthestMoonlit(Query q, List list) {
  Fighter* lit = minBy(list, negatedDistanceFrom(q.user), isMoonlit);
  return only(lit ? lit : frontFoe(q));
}

// -- Rules for the units of areas and paths

using Rule = Fighters (*)(Query, List);

// Whom the unit was aimed at, or else whom a rule finds for its skill.
template <Rule rule>
Fighters aimedOr(Query q, List list) {
  if (!q.moveUnit) return rule(q, list);
  if (q.moveUnit->manualTargets) return *q.moveUnit->manualTargets;
  return rule(forSkill(q, q.moveUnit->skill), list);
}

Fighters nearUserByKind(Query q, List list) {
  return nearUser(q, q.skill && q.skill->type == AttackType::CURE ? q.own : list);
}

Fighters swept(Query q, List list) {
  if (!q.moveUnit) return {};
  MoveUnit& unit = *q.moveUnit;
  const double from = unit.flight.start.x, to = unit.getX();
  Fighters found = allWho(list, [&](const Fighter& fighter) {
    const double x = fighter.getX();
    return ((from < x && x <= to) || (to <= x && x < from)) && !isAmong(unit.targets, fighter);
  });
  unit.targets.insert(unit.targets.end(), found.begin(), found.end());
  return found;
}

Fighters aroundFrontButWise(Query q, List list) {
  Fighters found = aimedOr<aroundFront>(q, list);
  std::erase_if(found, [](const Fighter* f) { return f->record().heroType == HeroType::WISE; });
  return found;
}

Fighters underUnit(Query q, List list) {
  if (!q.moveUnit) return {};
  const double x = q.moveUnit->getX(), half = q.moveUnit->skill->scope / 2;
  return allWho(list,
                [&](const Fighter& f) { return x - half < f.getX() && f.getX() <= x + half; });
}

// -- By their numbers

struct NumberedRule {
  int number;
  Rule rule;
};

constexpr NumberedRule rulesA[] = {
    {1, friendInFront},    {2, everybody},       {3, oneByChance},
    {4, weakest},          {5, friendsAhead},    {6, nobody},
    {7, nobody},           {8, nearUser},        {9, chainOfFriends},
    {13, userAlone},       {14, healthiest},     {16, nearestFive},
    {17, farthest},        {18, aroundFarthest}, {19, aroundBuffTarget},
    {23, buffTargetAlone}, {25, nearestToFull},  {28, weakestInFront}};

constexpr NumberedRule rulesB[] = {
    {1, foeInFront},        {2, everybody},        {3, oneByChance},    {4, weakest},
    {5, foesAhead},         {6, frontAndBehind},   {7, aroundFront},    {8, nearUser},
    {9, chainOfFoes},       {10, bounce},          {13, userAlone},     {14, healthiest},
    {15, frontPair},        {16, nearestFive},     {17, farthest},      {18, aroundFarthest},
    {19, aroundBuffTarget}, {23, buffTargetAlone}, {24, newlyNearUser}, {25, fullest},
    {26, oneNotMoonlit},    {27, farthestMoonlit}};

constexpr NumberedRule rulesC[] = {{3, aimedOr<oneByChance>},    {5, aimedOr<foesAhead>},
                                   {8, aimedOr<nearUserByKind>}, {11, swept},
                                   {12, aimedOr<aroundFront>},   {18, aimedOr<aroundFarthest>},
                                   {20, aroundFrontButWise},     {21, underUnit},
                                   {22, aimedOr<frontAndBehind>}};

Rule ruleNumbered(std::span<const NumberedRule> rules, int number) {
  auto found = std::ranges::find(rules, number, &NumberedRule::number);
  return found == rules.end() ? nullptr : found->rule;
}

}  // namespace

bool isTargetRule(TargetRule rule) {
  switch (rule.group) {
    case TargetRule::A:
      return ruleNumbered(rulesA, rule.number);
    case TargetRule::B:
      return ruleNumbered(rulesB, rule.number);
    case TargetRule::AB:
      return rule.number >= 1 && rule.number <= 8;
    case TargetRule::C:
      return ruleNumbered(rulesC, rule.number);
    case TargetRule::D:
      return rule.number == 4;
    default:
      return false;
  }
}

Selection selectTarget(TargetRule rule, const TargetQuery& query) {
  if (!isTargetRule(rule)) return {};
  switch (rule.group) {
    case TargetRule::A:
      return {ruleNumbered(rulesA, rule.number)(query, query.own), {}};
    case TargetRule::B:
      return {ruleNumbered(rulesB, rule.number)(query, query.other), {}};
    case TargetRule::C:
      return {ruleNumbered(rulesC, rule.number)(query, query.other), {}};
    case TargetRule::AB: {
      // What hits all foes helps only the weakest friend.
      const int ownNumber = rule.number == 2 ? 4 : rule.number;
      return {ruleNumbered(rulesA, ownNumber)(forNextSkill(query), query.own),
              ruleNumbered(rulesB, rule.number)(forNextSkill(query), query.other)};
    }
    default: {
      Fighters both = query.own;
      both.insert(both.end(), query.other.begin(), query.other.end());
      return {only(weakestOf(both)), {}};
    }
  }
}

Fighter* minDistanceTarget(const Fighter& fighter, const Fighters& list) {
  return minBy(list, distanceFrom(fighter), [&](const Fighter& f) { return &f != &fighter; });
}

}  // namespace vyn
