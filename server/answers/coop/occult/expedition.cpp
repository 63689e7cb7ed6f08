#include "server/answers/coop/occult/expedition.h"

#include <cmath>

#include "base/tables/misc.h"
#include "game/battle/rules/report.h"
#include "game/coop/occult/occult_rules.h"
#include "game/coop/occult/occult_tables.h"
#include "game/ui/icons/item_icon.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/OccultEventType.h"
#include "names/OccultFunctionType.h"
#include "names/TeamType.h"
#include "server/answers/modes/wounds.h"
#include "server/answers/social/friends.h"
#include "server/answers/tasks/awakening.h"

namespace server {
namespace {

using vyn::ChatTextType, vyn::OccultEventType, vyn::tables::creatsCampaign, vyn::tables::misc;
using Diary = vyn::CreatsDiaryTable;

constexpr int furtherHeroes = 2, fullEnergy = static_cast<int>(vyn::ENERGY_DECIMAL_BASE);
constexpr double healedShare = 0.5;
// Gives the client time to begin showing a fight before its event follows.
constexpr int secondsToEvent = 3;

int livingOf(const Value& wounds) {
  return static_cast<int>(std::ranges::count_if(
      wounds.fields(), [](const Value::Field& hero) { return hero.second["hp"].number() > 0; }));
}

void heal(Value& status) {
  const double whole = status["total_hp"].number();
  status.set("hp", std::min(status["hp"].number() + std::ceil(whole * healedShare), whole));
}

vyn::FighterRecord woundedRecord(Unit& unit, const Value& status) {
  vyn::FighterRecord record = vyn::recordOf(unit);
  restoreWounds(record, status);
  return record;
}

const Registered<ScheduledAction> occultEvent{
    {"occult_event", [](Value&, World& world, const Value& plan) {
       Expedition map(world);
       if (map.room.id() == plan["room_id"].integer()) map.bringAbout(plan["campaign_id"].toInt());
     }}};

}  // namespace

bool Expedition::isUnderWay(const Value& player) {
  const Value& room = player["rooms"][std::to_string(ChatTextType::OCCULT)];
  return room["info"]["start_time"].integer() > 0;
}

Expedition::Expedition(World& world) : room(world, ChatTextType::OCCULT) {
  if (!isUnderWay(world.player)) throw Refusal{notPossible};
}

Expedition Expedition::begin(Room room) {
  if (isUnderWay(room.player()) || !room.isFull()) throw Refusal{notPossible};
  pay(room.player(), "occult_ticket", 1);
  Expedition map(room);
  room.lockRoom();
  room.setField("start_time", map.now());
  room.state().set("end_time", map.now() + std::llround(misc->creatsCampaignDuration));
  room.state().set("dispatch_limit", misc->creatsDispatchHeroLimit);
  for (int id : map.campaignIDs()) {
    if (creatsCampaign->isStartPoint(id) != 1) continue;
    map.open(id);
    for (int64_t member : room.members()) map.move(member, id);
  }
  return map;
}

// -- The map

std::vector<int> Expedition::campaignIDs() const {
  return creatsCampaign->getCampaignIds(chapter(), room.info()["campaign_type"].toInt());
}

Value Expedition::campaign(int id) {
  Value record = campaigns()[std::to_string(id)];
  if (!record) throw Refusal{notPossible};
  return record;
}

void Expedition::open(int id) {
  if (campaigns().has(std::to_string(id))) return;
  const size_t fights = creatsCampaign->getFightIds(id).size();
  editCampaign(id) = {{"campaign_id", id},
                      {"is_win", std::vector<int>(fights)},
                      {"fights", Value::List(fights, Value::record())}};
  if (fights > 0) return;
  for (int next : creatsCampaign->unlockId(id)) open(next);
}

void Expedition::pass(int64_t member, int id) {
  log(Diary::Passed, member, id);
  for (int next : creatsCampaign->unlockId(id)) open(next);
  if (creatsCampaign->eventId(id) == 0) return;
  room.state().set("event_time", now() + secondsToEvent);
  plan(room.player(), "occult_event", now() + secondsToEvent,
       {{"room_id", room.id()}, {"campaign_id", id}});
}

void Expedition::log(int line, int64_t member, int campaignID) {
  room.state().edit("log").add({{"id", line}, {"player_id", member}, {"campaign_id", campaignID}});
}

double Expedition::shareOfWins() {
  double won = 0, all = 0;
  for (int id : campaignIDs()) {
    all += static_cast<double>(creatsCampaign->getFightIds(id).size());
    won += static_cast<double>(
        std::ranges::count(campaigns()[std::to_string(id)]["is_win"].integers(), 1));
  }
  return won / std::max(all, 1.0);
}

double Expedition::progress() {
  const bool isCrossed = std::ranges::any_of(campaignIDs(), [this](int id) {
    return creatsCampaign->isGoal(id) && vyn::areAllFightsWon(campaigns()[std::to_string(id)]);
  });
  return isCrossed ? 1 : shareOfWins();
}

Value Expedition::news() {
  Value stats;
  for (int64_t id : room.members()) {
    const Value one = member(id);
    stats.set(std::to_string(id), {{"hero_stat",
                                    {{"stay_pos", one["stay_pos"]},
                                     {"alive", livingOf(one["hero_status"])},
                                     {"dispatched", one["hero_status"].size()}}},
                                   {"player_info", {{"is_online", one["is_away"] ? 0 : 1}}}});
  }
  const Value wounds = member(room.self())["hero_status"];
  return {{"progress", progress()},
          {"open_campaigns", campaigns()},
          {"hero_stat", stats},
          {"self_dispatch", wounds ? wounds : Value::record()}};
}

// -- The members

Value Expedition::heroesOfMember(int64_t id) {
  if (!room.member(id)) throw Refusal{notPossible};
  return id == room.self() ? room.player()["heros"] : heroesOf(*numberFromID(id));
}

Value Expedition::move(int64_t id, int campaignID) {
  campaign(campaignID);
  editMember(id).set("stay_pos", campaignID);
  return {{"player_id", id}, {"stay_pos", campaignID}};
}

void Expedition::setOnline(int64_t id, bool isOnline) {
  if (member(id).has("is_away") != isOnline) return;
  editMember(id).set("is_away", isOnline ? Value() : Value(true));
  room.notify(vyn::OccultFunctionType::ONLINE,
              {{"player_id", id}, {"is_online", isOnline ? 1 : 0}});
}

bool Expedition::canSend(int64_t id, int64_t heroID, int newOnes) {
  const Value wounds = member(id)["hero_status"];
  if (wounds.has(std::to_string(heroID))) return !vyn::hasFallen(wounds, heroID);
  return std::ssize(wounds) + newOnes < dispatchLimit();
}

bool Expedition::canFight(int64_t id) {
  const Value wounds = member(id)["hero_status"];
  return wounds.empty() || livingOf(wounds) > 0 ||
         std::ssize(wounds) < std::min<ptrdiff_t>(dispatchLimit(), std::ssize(heroesOfMember(id)));
}

void Expedition::dispatch(int64_t id, Hero& hero) {
  const std::string key = std::to_string(hero.getHeroID());
  const bool isSent = member(id)["hero_status"].has(key);
  if (!canSend(id, hero.getHeroID())) throw Refusal{isSent ? heroHasFallen : tooManyDispatched};
  if (isSent) return;
  const double life = std::ceil(vyn::recordOf(hero).getHpLimit(false));
  editMember(id)
      .edit("hero_status")
      .set(key, {{"health", 1}, {"hp", life}, {"total_hp", life}, {"mp", 0}, {"is_reborn", 0}});
}

void Expedition::wound(int64_t id, const Value& statuses) {
  for (const auto& [key, status] : statuses.fields()) {
    const Value before = member(id)["hero_status"][key];
    if (before["hp"].number() <= 0) continue;
    editMember(id)
        .edit("hero_status")
        .edit(key)
        .set("hp", std::clamp(status["hp"].number(), 0.0, before["total_hp"].number()))
        .set("mp", std::clamp(status["mp"].toInt(), 0, fullEnergy))
        .set("is_reborn", std::max(status["is_reborn"].toInt(), before["is_reborn"].toInt()));
  }
}

// -- Fights

bool Expedition::isFree(Stage stage) {
  const Value record = campaigns()[std::to_string(stage.campaign)];
  const Value& fight = record["fights"][stage.sub - 1];
  return fight && !fight.has("player_id") && record["is_win"][stage.sub - 1].toInt() == 0;
}

void Expedition::claim(int64_t id, Stage stage, int64_t seconds) {
  release(id);
  if (member(id)["stay_pos"].toInt() != stage.campaign) throw Refusal{notPossible};
  if (!isFree(stage)) throw Refusal{fightIsTaken};
  editCampaign(stage.campaign).edit("fights").edit(size_t(stage.sub - 1)).set("player_id", id);
  editMember(id).set(
      "stage",
      {{"campaign_id", stage.campaign}, {"sub_id", stage.sub}, {"until", now() + seconds}});
}

void Expedition::release(int64_t id) {
  const Stage stage = stageOf(id);
  if (stage == Stage()) return;
  editCampaign(stage.campaign).edit("fights").edit(size_t(stage.sub - 1)).remove("player_id");
  editMember(id).remove("stage");
}

Value Expedition::fight(int campaignType, int64_t starter, const std::vector<Fighter>& team) {
  const Stage stage = stageOf(starter);
  vyn::BattleSetup setup;
  setup.rules = vyn::BattleRules::of(campaignType, vyn::BattleType::CreateReport);
  setup.seed = static_cast<uint32_t>(now() + starter);
  std::map<int, int64_t> owners;  // by table id, which comes once in a team
  for (const auto& [id, unit] : team) {
    Value status;
    if (const Ref<Hero> hero = unit.as<Hero>()) {
      dispatch(id, *hero);
      status = member(id)["hero_status"][std::to_string(hero->getHeroID())];
    }
    owners[setup.teamA.emplace_back(woundedRecord(*unit, status)).tableID] = id;
  }
  const Value wounds = campaign(stage.campaign)["fights"][stage.sub - 1]["monster_status"];
  setup.waves.resize(1);
  for (const Value& entry : vyn::occultMonsters(stage.campaign, stage.sub, wounds)) {
    Hero& monster = *entry.as<Hero>();
    setup.waves[0].push_back(woundedRecord(monster, monster.notes["healthStatus"]));
  }
  if (setup.teamA.empty() || setup.waves[0].empty()) throw Refusal{notPossible};
  const bool isAlone = campaignType == vyn::CampaignType::OCCULT;
  if (isAlone) vyn::addChapterBuffs(setup, chapter());

  const vyn::Battle battle = vyn::simulateBattle(std::move(setup));
  for (const vyn::Fighter* fighter : battle.team(vyn::TeamType::A)) {
    if (!fighter->isHero()) continue;
    wound(owners[fighter->record().tableID],
          {{std::to_string(fighter->record().heroID), vyn::occultStatus(*fighter)}});
  }
  const Value report = vyn::writeReport(battle);
  settle(starter, report["star"].toInt() > 0, !isAlone,
         vyn::occultStatuses(battle, vyn::TeamType::B));
  return report;
}

void Expedition::settle(int64_t starter, bool isWon, bool isTogether, const Value& monsters) {
  const Stage stage = stageOf(starter);
  const auto index = static_cast<size_t>(stage.sub - 1);
  release(starter);
  Value wounds = campaign(stage.campaign)["fights"][index]["monster_status"];
  for (const Value& monster : vyn::occultMonsters(stage.campaign, stage.sub, wounds)) {
    const std::string id = std::to_string(monster.as<Hero>()->getHeroID());
    if (!isWon && !monsters[id].has("hp")) continue;
    vyn::updateWounds(wounds, {{id, isWon ? Value{{"hp", 0}} : monsters[id]}});
  }
  // Where both sides have fallen, nobody is left to fight.
  isWon = vyn::occultMonsters(stage.campaign, stage.sub, wounds).empty();
  Value& record = editCampaign(stage.campaign);
  record.edit("fights").edit(index).set("monster_status", wounds);
  record.edit("is_win").edit(index) = isWon ? 1 : 0;
  const int alone = isWon ? Diary::Won : Diary::Lost;
  log(isTogether ? (isWon ? Diary::WonTogether : Diary::LostTogether) : alone, starter,
      stage.campaign);
  if (vyn::areAllFightsWon(campaign(stage.campaign))) pass(starter, stage.campaign);
}

// -- Events

void Expedition::bringAbout(int campaignID) {
  const int event = creatsCampaign->eventId(campaignID);
  switch (event) {
    case OccultEventType::AUTO_PASS:
      clearWayBehind(campaignID);
      break;
    case OccultEventType::INCR_DISPATCH_NUM:
      room.state().set("dispatch_limit", dispatchLimit() + furtherHeroes);
      break;
    case OccultEventType::RECOVER_HP:
      changeWounds([](Value& status) {
        if (status["hp"].number() > 0) heal(status);
      });
      break;
    case OccultEventType::RECOVER_MP:
      changeWounds([](Value& status) {
        if (status["hp"].number() > 0) status.set("mp", fullEnergy);
      });
      break;
    case OccultEventType::REVIVE_HERO:
      changeWounds([](Value& status) {
        if (status["hp"].number() <= 0) heal(status);
      });
  }
  room.notify(vyn::OccultFunctionType::EVENT,
              news().set("event_id", event).set("dispatch_limit", dispatchLimit()));
}

void Expedition::changeWounds(void (*change)(Value& status)) {
  for (int64_t id : room.members()) {
    const Value wounds = member(id)["hero_status"];
    for (const auto& hero : wounds.fields()) {
      change(editMember(id).edit("hero_status").edit(hero.first));
    }
  }
}

// The first fight of each place behind it counts as won, as long as another is left there.
void Expedition::clearWayBehind(int campaignID) {
  for (int next : creatsCampaign->unlockId(campaignID)) {
    const bool hasMore = std::ranges::count(campaign(next)["is_win"].integers(), 0) > 1;
    if (hasMore && isFree({next, 1})) editCampaign(next).edit("is_win").edit(size_t{0}) = 1;
  }
}

// -- The end

bool Expedition::endIfCrossed() {
  if (progress() < 1) return false;
  keepAward();
  Room::leave(room.world(), ChatTextType::OCCULT);
  return true;
}

bool Expedition::isBeaten() {
  if (now() <= room.state()["event_time"].integer()) return false;
  return std::ranges::none_of(room.members(), [this](int64_t id) { return canFight(id); });
}

// For the fights that were won, the heroes who still stand or weren't needed, and the time left.
int64_t Expedition::points() {
  const Value wounds = member(room.self())["hero_status"];
  const auto sent = static_cast<double>(wounds.size());
  const auto left = static_cast<double>(room.state()["end_time"].integer() - now());
  return std::llround(1000 * shareOfWins() +
                      500 * misc->creatsSurvivalParam * livingOf(wounds) / std::max(sent, 1.0) +
                      20 * misc->creatsDispatchParam * (dispatchLimit() - sent) +
                      500 * misc->creatsTimeParam * left / misc->creatsCampaignDuration);
}

void Expedition::keepAward() {
  Value award{{"chapter_id", chapter()}, {"progress", progress()}};
  const Value open = campaigns();
  for (const auto& [id, record] : open.fields()) {
    const int gift = creatsCampaign->specialReward(record["campaign_id"].toInt());
    if (gift && vyn::areAllFightsWon(record) && !record["is_awarded"])
      award.edit("gifts").add(gift);
  }
  if (progress() >= 1) {
    award.set("points", points());
    Value& best = room.player().edit("occult_points").edit(std::to_string(chapter()));
    best = std::max(best.integer(), award["points"].integer());
  } else if (isBeaten()) {
    award.set("is_beaten", true);
  }
  room.player().edit("occult_awards").add(award);
}

Value occultBaseInfo(World& world) {
  Value info{{"room_id", 0},
             {"chapter_id", 0},
             {"dispatch_limit", misc->creatsDispatchHeroLimit},
             {"max_points", world.player["occult_points"]},
             {"has_award", world.player.has("occult_awards")}};
  if (!Room::exists(world.player, ChatTextType::OCCULT)) return info;
  Room room(world, ChatTextType::OCCULT);
  if (const Value limit = room.state()["dispatch_limit"]) info.set("dispatch_limit", limit);
  return info.set("room_id", room.id()).set("chapter_id", room.info()["chapter_id"]);
}

Value grantChapter(Value& player, int chapter, double share) {
  const vyn::CreatsChapterSelectTable& table = *vyn::tables::creatsChapterSelect;
  Value awards = Value::list();
  const auto give = [&](int id, double whole) {
    const auto count = static_cast<int64_t>(whole);
    if (count > 0) awards.add(grantReward(player, {id, count}));
  };
  give(vyn::MANA_ICON, table.mana(chapter) * share);
  for (const Gift& gift : giftsOf(table.item(chapter), table.itemNum(chapter))) {
    give(gift.item, static_cast<double>(gift.count) * share);
  }
  const Value missions = awakeningMissions(player);
  for (int position = 0; int mission : table.awakenMissionId(chapter)) {
    ++position;
    if (missions[placeIn(missions, "table_id", mission)]["is_going"].toInt() != 1) continue;
    // There is only one of these, so any share brings it whole.
    if (share > 0) {
      give(vyn::nth(table.awakenItem(chapter), position),
           vyn::nth(table.awakenNum(chapter), position));
    }
  }
  return awards;
}

}  // namespace server
