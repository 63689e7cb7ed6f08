#include "server/answers/events/specials/ferrow/walk.h"

#include <cmath>

#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/small_house.h"
#include "names/Activities.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"
#include "server/answers/modes/wounds.h"
#include "server/deeds.h"
#include "server/fights.h"

namespace server {

using namespace vyn::ferrow;
using vyn::Activities, vyn::nth, vyn::FerrowSkillTable, vyn::FerrowEventTable;
using vyn::tables::ferrowEvent, vyn::tables::ferrowEventDialog, vyn::tables::ferrowMazeEvent,
    vyn::tables::misc;

namespace {

constexpr int shellsForOil = 10;
constexpr int sightOfSpies = 3;
constexpr double fullEnergy = vyn::ENERGY_DECIMAL_BASE;

// A party member in its current state, but without its wounds.
Ref<Unit> unitOf(Value& player, const Value& member) {
  const int type = member["partner_type"].toInt();
  if (type == LentHero || type == LentPet) {
    return lentMember(member["table_id"].toInt(), type == LentPet);
  }
  const Value& id = member["partner_id"];
  const Ref<Unit> own =
      type == OwnPet ? Ref<Unit>(loadPet(player, id)) : Ref<Unit>(loadHero(player, id));
  equaliseStrength(*own);
  return own;
}

Value memberOf(Value& player, int number, PartnerType type, const Value& id) {
  Value member{{"init_id", number}, {"partner_type", type}};
  const bool isLent = type == LentHero || type == LentPet;
  member.set(isLent ? "table_id" : "partner_id", id.integer());
  const Ref<Unit> unit = unitOf(player, member);
  const double life = std::ceil(vyn::recordOf(*unit).getHpLimit(false));
  member.set("table_id", unit->getTableID())
      .set("max_hp", type == OwnPet || type == LentPet ? 0 : life);
  return member;
}

void changeLife(Value& member, double by) {
  const double max = member["max_hp"].number();
  const double life = std::clamp(member["hp"].number() + std::round(by), 0.0, max);
  member.set("hp", life).set("health", life <= 0 ? Fallen : life < max ? Hurt : Unhurt);
}

}  // namespace

Walk::Walk(World& world)
    : world_(world), details_(playableDetails(world, Activities::FerrowFestival)) {}

// -- The party

void Walk::choose(const Value& request) {
  if (isOnRoad()) throw Refusal{notPossible};
  details_.set("member_infos", Value::list());
  joinAll(request["partner_ids"], OwnHero);
  joinAll(request["rent_partner_ids"], LentHero);
  const auto heroes = static_cast<int>(members().size());
  joinAll(request["pet_id"], OwnPet);
  joinAll(request["rent_pet_id"], LentPet);
  const int pets = static_cast<int>(members().size()) - heroes;
  if (heroes < 1 || heroes > misc->ferrowForestPartnerNum || pets > misc->ferrowForestPetNum ||
      !priceOfHelpers(members())) {
    throw Refusal{notPossible};
  }
}

void Walk::addFriends(const Value& request) {
  const size_t before = members().size();
  joinAll(request["partner_ids"], OwnHero);
  joinAll(request["rent_partner_ids"], LentHero);
  for (size_t i = before; i < members().size(); ++i) {
    edit("member_infos").edit(i).set("is_friend", 1);
  }
  const int left =
      base()["extra_partner_num"].toInt() - static_cast<int>(members().size() - before);
  if (!isOnRoad() || left < 0) throw Refusal{notPossible};
  editBase().set("extra_partner_num", left);
}

void Walk::joinAll(const Value& ids, PartnerType type) {
  for (int id : heroIDsOf(ids)) {
    if (id != 0) join(id, type);
  }
}

// Nobody comes twice, not even in another form.
void Walk::join(int id, PartnerType type) {
  using Kind = vyn::FerrowRentHeroType;
  const bool isLent = type == LentHero || type == LentPet;
  const std::vector<int>& lent =
      vyn::tables::ferrowHero->ids(type == LentPet ? Kind::PET : Kind::HERO);
  if (isLent && !isInTable(lent, id)) throw Refusal{notPossible};
  if (type == OwnPet && loadPet(world_.player, id)->isBorn() != 1) throw Refusal{notPossible};
  Value member = memberOf(world_.player, static_cast<int>(members().size()) + 1, type, id);
  for (const Value& other : members()) {
    if (vyn::getOriginHeroId(other["table_id"].toInt()) ==
        vyn::getOriginHeroId(member["table_id"].toInt())) {
      throw Refusal{notPossible};
    }
  }
  rest(member);
  edit("member_infos").add(member);
}

// -- Setting out, and home again

void Walk::spendEnergy(int amount) {
  const int64_t had = base()["energy"].integer();
  if (had < amount) throw Refusal{notEnough};
  useTries(boughtEnergy, editBase(), world_.player, had - boughtEnergy.count(base()), amount);
  editBase().set("energy", had - amount);
}

void Walk::setOut() {
  const std::optional<int64_t> helpers = priceOfHelpers(members());
  if (isOnRoad() || members().empty() || !helpers) throw Refusal{notPossible};
  spendEnergy(misc->ferrowForestCost);
  pay(world_.player, "mana", *helpers);
  const bool hasLantern = base()["is_vip"].toInt() == 1;
  editBase()
      .set("is_on_road", 1)
      .set("shells", 0)
      .set("extra_partner_num", 0)
      .set("spies", hasLantern ? 2 : 1);
  const Value unseen{{"event_id", 0}, {"state", Unseen}};
  details_.set("map_info", {{"points", std::vector(size_t{roadLength}, unseen)}});
  details_.set("awards", Value::list()).set("log", Value::list());
}

void Walk::goHome() {
  if (!isOnRoad()) throw Refusal{notPossible};
  editBase()
      .set("is_on_road", 0)
      .set("event_id", 0)
      .set("dialog_id", 0)
      .set("is_tried", 0)
      .set("is_avoid", 0)
      .set("fight_fail", 0)
      .set("extra_partner_num", 0)
      .set("shells", 0);
  details_.set("member_infos", atHome(members()));
  for (int item : vyn::tables::ferrowShop->ids()) {
    if (const int64_t left = itemCount(world_.player, item)) takeItem(world_.player, item, left);
  }
}

void Walk::sellShells() { win({lampOil, base()["shells"].integer() / shellsForOil}); }

void Walk::reachLighthouse() {
  const bool isFirst = base()["is_passed"].toInt() == 0;
  sellShells();
  editBase().set("is_passed", 1).set("passes", base()["passes"].toInt() + 1);
  goHome();
  reply_.set("is_complete", 1).set("is_first_complete", isFirst ? 1 : 0);
}

// -- From point to point

bool Walk::isType(int type) const { return event() != 0 && ferrowEvent->type(event()) == type; }

// Two stalls stand by the road, and the lighthouse at its end. Nothing else comes twice.
int Walk::drawEvent(int point) const {
  constexpr int stalls[] = {4, 8};
  if (point == roadLength) return ferrowEvent->ids().back();
  std::vector<int> events;
  std::vector<double> weights;
  const Value& points = details_["map_info"]["points"];
  for (int id : ferrowEvent->ids()) {
    const bool isStall = ferrowEvent->type(id) == FerrowEventTable::Stall;
    const bool wasHere = std::ranges::any_of(
        points, [id](const Value& one) { return one["event_id"].toInt() == id; });
    if (isStall != isInTable(stalls, point) || (wasHere && !isStall)) continue;
    events.push_back(id);
    weights.push_back(isStall ? 1 : ferrowEvent->rate(id));
  }
  return events[engine::dice().weighted(weights)];
}

void Walk::seeAhead(int point, int state) {
  const auto place = static_cast<size_t>(point - 1);
  if (details_["map_info"]["points"][place]["event_id"].toInt() == 0) {
    const int drawn = drawEvent(point);
    edit("map_info").edit("points").edit(place).set("event_id", drawn);
  }
  edit("map_info").edit("points").edit(place).set("state", state);
}

void Walk::arrive() {
  const int next = point() + 1;
  if (!isOnRoad() || event() != 0 || next > roadLength) throw Refusal{notPossible};
  seeAhead(next, Here);
  meet(details_, details_["map_info"]["points"][next - 1]["event_id"].toInt());
}

void Walk::spy() {
  const int left = base()["spies"].toInt() - 1, here = point();
  if (!isOnRoad() || left < 0 || here >= roadLength) throw Refusal{notPossible};
  editBase().set("spies", left);
  const int sight = sightOfSpies + bonusOfParty(members(), FerrowSkillTable::Lookout);
  for (int next = here + 1; next <= std::min(here + sight, roadLength); ++next) {
    seeAhead(next, Spied);
  }
}

void Walk::leaveFog() {
  if (!isType(FerrowEventTable::Fog)) throw Refusal{notPossible};
  const std::vector<int>& rates = ferrowEvent->branchRate(event());
  const size_t drawn = engine::dice().weighted({rates.begin(), rates.end()});
  meet(details_, ferrowEvent->branch(event())[drawn]);
}

void Walk::getPast() {
  const int past = event(), here = point();
  edit("map_info").edit("points").edit(static_cast<size_t>(here - 1)).set("state", Passed);
  edit("log").add({{"point", here}, {"event_id", past}, {"dialog_id", base()["dialog_id"]}});
  editBase()
      .set("event_id", 0)
      .set("dialog_id", 0)
      .set("is_tried", 0)
      .set("is_avoid", 0)
      .set("fight_fail", 0);
  Value& met = edit("met");
  if (!met.has(std::to_string(past))) {
    met.set(std::to_string(past), 1);
    if (const int gift = ferrowEvent->firstGift(past)) {
      for (const Gift& part : unwrapGift(world_.player, gift)) win(part);
    }
  }
  if (here == roadLength) reachLighthouse();
}

// -- Dialogues

void Walk::answer(int index) {
  const int shown = base()["dialog_id"].toInt();
  const std::vector<int>& ways = nextDialogues(event(), shown);
  if (ways.empty() || isType(FerrowEventTable::Fog)) throw Refusal{notPossible};
  const std::vector<int>& rates = ferrowEventDialog->coinRate(shown);
  const int next = rates.empty() ? nth(ways, index)
                                 : ways[engine::dice().weighted({rates.begin(), rates.end()})];
  if (next == 0) throw Refusal{notPossible};
  editBase().set("dialog_id", next);
}

void Walk::endDialogue(int dialogue, const Value& formation) {
  const int shown = base()["dialog_id"].toInt();
  const std::vector<int>& first = ferrowMazeEvent->dialog(event());
  const bool isNext = dialogue == shown || (shown == 0 && isInTable(first, dialogue));
  const bool isCaught = base()["is_tried"].toInt() == 1;
  if (event() == 0 || dialogue == 0 || !isNext || isCaught ||
      !ferrowEventDialog->next(dialogue).empty()) {
    throw Refusal{notPossible};
  }
  editBase().set("dialog_id", dialogue);
  apply(dialogue, formation);
}

void Walk::apply(int dialogue, const Value& formation) {
  const std::string& kind =
      vyn::tables::ferrowEventResultType->resultType(ferrowEventDialog->resultType(dialogue));
  if (kind == "fight") {
    if (fight(formation)) {
      win({lampOil, ferrowEventDialog->resultNum(dialogue)});
      return getPast();
    }
    editBase().set("dialog_id", 0);
    return;
  }
  const int amount = amountOf(members(), dialogue), type = ferrowEventDialog->skillType(dialogue);
  reply_.set("skill_effect", type == 0 ? 0 : skillOfParty(members(), type));
  if (kind == "shells") {
    editBase().set("shells", base()["shells"].integer() + amount);
  } else if (kind == "oil") {
    win({lampOil, amount});
  } else if (kind == "heal") {
    healAll(amount / 100.0);
  } else if (kind == "hurt") {
    hurt(amount / 100.0);
  } else if (kind == "friend") {
    editBase().set("extra_partner_num", base()["extra_partner_num"].toInt() + 1);
  }
  getPast();
}

// Nobody falls because of the weather alone.
void Walk::hurt(double share) {
  for (size_t i = 0; i < members().size(); ++i) {
    Value& member = edit("member_infos").edit(i);
    if (!isFighter(member) || !isAlive(member)) continue;
    const double loss = std::min(member["max_hp"].number() * share, member["hp"].number() - 1);
    changeLife(member, -loss);
  }
}

void Walk::healAll(double share) {
  for (size_t i = 0; i < members().size(); ++i) {
    Value& member = edit("member_infos").edit(i);
    if (isFighter(member) && isAlive(member)) changeLife(member, member["max_hp"].number() * share);
  }
}

// -- Dangers

void Walk::tryToAvoid() {
  const int chance = chanceToAvoid(members(), event());
  if (chance == 0 || base()["is_tried"].toInt() != 0) throw Refusal{notPossible};
  const bool isAvoided = engine::dice().whole(1, 100) <= chance;
  editBase().set("is_tried", 1).set("is_avoid", isAvoided ? 1 : 0);
}

void Walk::faceDanger() {
  const bool isStorm = isType(FerrowEventTable::Storm);
  const bool isTried = base()["is_tried"].toInt() == 1;
  if (!isStorm && !isTried) throw Refusal{notPossible};
  if (isTried && base()["is_avoid"].toInt() == 1) return getPast();
  const int bonus = bonusOfParty(members(), FerrowSkillTable::Guard);
  hurt(ferrowEvent->damage(event()) * (100 - bonus) / 10'000.0);
  editBase().set("is_tried", 2);  // a party that was seen has to fight
  if (isStorm) getPast();
}

Value Walk::fittest() const {
  std::string ids;
  int count = 0;
  for (const Value& member : members()) {
    if (!isFighter(member) || !isAlive(member) || ++count > maxFighters) continue;
    ids += (ids.empty() ? "" : "|") + member["init_id"].text();
  }
  return {{"partner_ids", ids}};
}

bool Walk::fight(const Value& formation) {
  using vyn::BattleRules, vyn::TeamType;
  const std::vector<int> chosen = heroIDsOf(formation["partner_ids"]);
  vyn::BattleSetup setup;
  setup.rules = BattleRules::of(vyn::CampaignType::FERROW_ENEMY, vyn::BattleType::CreateReport);
  setup.seed = newSeed();
  std::map<int, size_t> places;  // of each fighter's row among the members
  for (int number : chosen) {
    const auto place = static_cast<size_t>(number - 1);
    const Value& member = members()[place];
    if (!isFighter(member) || !isAlive(member) || !member) throw Refusal{notPossible};
    vyn::FighterRecord& record =
        setup.teamA.emplace_back(vyn::recordOf(*unitOf(world_.player, member)));
    restoreWounds(record, member);
    places[record.tableID] = place;
  }
  if (chosen.empty() || chosen.size() > maxFighters || places.size() != chosen.size()) {
    throw Refusal{notPossible};
  }
  for (const Value& member : members()) {
    if (!isFighter(member)) setup.teamA.push_back(vyn::recordOf(*unitOf(world_.player, member)));
  }
  setup.waves.resize(1);
  for (int monster : ferrowEvent->model(event())) {
    setup.waves[0].push_back(vyn::monsterRecord(monster));
  }

  const vyn::Battle battle = vyn::simulateBattle(std::move(setup));
  for (const vyn::Fighter* fighter : battle.team(TeamType::A)) {
    const auto place = places.find(fighter->record().tableID);
    if (!fighter->isHero() || place == places.end()) continue;
    Value& member = edit("member_infos").edit(place->second);
    changeLife(member, std::ceil(fighter->getHp()) - member["hp"].number());
    member.set("mp", std::floor(fighter->getEnergy())).set("is_reborn", fighter->hasReborned());
  }
  const int star = vyn::getBattleStar(battle);
  countFights(world_.player, vyn::CampaignType::FERROW_ENEMY, event(), 1, star > 0);
  reply_.set("battle_info", {{"star", star}, {"report", vyn::writeReport(battle)}});
  editBase().set("fight_fail", star > 0 ? 0 : 1);
  const bool isOneLeft = std::ranges::any_of(
      members(), [](const Value& member) { return isFighter(member) && isAlive(member); });
  if (!isOneLeft) goHome();
  return star > 0;
}

// -- Automatic walks

void Walk::hurryOn() {
  if (!isOnRoad() || base()["is_passed"].toInt() == 0) throw Refusal{notPossible};
  editBase().set("fight_fail", 0);
  const auto isAtDoor = [this] { return event() != 0 && point() == roadLength; };
  while (isOnRoad() && !isAtDoor() && base()["fight_fail"].toInt() == 0) {
    if (event() == 0) {
      arrive();
    } else if (isType(FerrowEventTable::Fog)) {
      leaveFog();
    } else if (base()["is_tried"].toInt() == 1 || isType(FerrowEventTable::Storm)) {
      faceDanger();
    } else if (const int shown = base()["dialog_id"].toInt();
               shown == 0 || !ferrowEventDialog->next(shown).empty()) {
      answer(1);
    } else {
      endDialogue(shown, fittest());
    }
  }
  reply_.remove("battle_info");
}

// A guide gets there without the party, and reports what happened. One in ten loses half of what
// she finds, but never the party's shells.
Value Walk::sweep() {
  using Kind = vyn::FerrowSweepEventType;
  const auto& events = *vyn::tables::ferrowSweepEvent;
  if (base()["is_passed"].toInt() == 0) throw Refusal{notPossible};
  if (!isOnRoad()) spendEnergy(misc->ferrowForestSweepCost);
  pay(world_.player, "mana", priceOfGuide(isOnRoad() ? point() : 0));
  if (isOnRoad()) {
    sellShells();
    goHome();
  }

  const bool hasFallen = engine::dice().chance(0.1);
  std::vector<int> told = events.getSweepEvents();
  told.insert(told.begin(), events.getSingleEvent(Kind::START));
  told.push_back(events.getSingleEvent(hasFallen ? Kind::DEATH : Kind::END));
  const int atDoor = ferrowMazeEvent->dialog(ferrowEvent->ids().back()).front();
  win({lampOil, ferrowEventDialog->resultNum(atDoor) / (hasFallen ? 2 : 1)});
  reply_.set("events", told);
  return end({"base_info"});
}

// -- Provisions

void Walk::useProvision(int item, int number) {
  const auto& provisions = *vyn::tables::ferrowShop;
  const auto place = static_cast<size_t>(number - 1);
  const Value before = members();
  if (!isOnRoad() || !provisions.has(item) || !isFighter(before[place]) || !before[place]) {
    throw Refusal{notPossible};
  }
  takeItem(world_.player, item, 1);
  for (size_t i = 0; i < provisions.types(item).size(); ++i) {
    const double share = provisions.values(item)[i] / 100.0;
    const int type = provisions.types(item)[i];
    if (type == vyn::FerrowShopTable::HealAll) healAll(share);
    Value& member = edit("member_infos").edit(place);
    const bool isToRise = type == vyn::FerrowShopTable::Rise;
    if ((type == vyn::FerrowShopTable::Heal || isToRise) && isAlive(member) != isToRise) {
      changeLife(member, member["max_hp"].number() * share);
    }
    if (type == vyn::FerrowShopTable::Wake && isAlive(member)) {
      member.set("mp", std::min(member["mp"].number() + fullEnergy * share, fullEnergy));
    }
  }
  if (members() == before) throw Refusal{notPossible};  // it would be wasted
}

// -- The end

Value Walk::end(const std::vector<const char*>& told) {
  playableDetails(world_, Activities::FerrowFestival) = details_;
  Value awards = Value::list();
  for (const Gift& gift : won_) {
    if (gift.count > 0) awards.add(grantReward(world_.player, gift));
  }
  Value& brought = playableDetails(world_, Activities::FerrowFestival).edit("awards");
  for (const Value& award : awards) brought.add(award);
  if (!awards.empty()) reply_.set("awards", awards);
  const Value now = detailsNow(world_, Activities::FerrowFestival, told);
  for (const auto& [field, value] : now.fields()) reply_.set(field, value);
  return reply_;
}

}  // namespace server
