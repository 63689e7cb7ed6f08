#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/heroes/library/library_rules.h"
#include "game/heroes/library/library_tables.h"
#include "game/state/attributes/favor_tables.h"
#include "game/state/hero/skins/skin_tables.h"
#include "names/FavorState.h"
#include "names/LibraryMissionState.h"
#include "names/NoticeType.h"
#include "names/SystemBroadcast.h"
#include "names/currencyType.h"
#include "names/mid.h"
#include "server/answers/modes/stages.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

// Favour and what it opens. What a hero is ready for follows from its favour; "bonds" keeps, by the
// hero's id, only what the player has done with it: read, rewarded, acts, missions and meal.
namespace server {
using vyn::mid;

namespace {

using vyn::LibraryMissionState, vyn::NoticeType;
namespace tables = vyn::tables;

constexpr int missionOffered = 0, missionAccepted = 2, missionDone = 3;

const Value& bondOf(const Value& player, const Value& hero) {
  return player["bonds"][hero["partner_id"].text()];
}
Value& editBond(Value& player, const Value& partnerID) {
  return player.edit("bonds").edit(partnerID.text());
}

bool hasFavor(const Value& hero) { return tables::hero->isOpenDialog(hero["table_id"].toInt()); }

// Refuses for a hero whose favour can't be won.
Value& friendOf(Value& player, const Value& request) {
  Value& hero = heroOf(player, request["partner_id"]);
  if (!hasFavor(hero)) throw Refusal{notPossible};
  return hero;
}

int formBeforeAwakening(const Value& hero) {
  const int id = hero["table_id"].toInt(), before = tables::hero->beforeAwaken(id);
  return before > 0 ? before : id;
}

int favorLevelOf(const Value& hero) {
  return tables::libraryAmour->getCurrentId(hero["favor_degree"].toInt());
}

Value dialogsOf(const Value& player, const Value& hero) {
  const vyn::LibraryDialogConfigTable& config = *tables::libraryDialogConfig;
  const Value& bond = bondOf(player, hero);
  Value::List dialogs;
  for (int talk : config.ids()) {
    const bool isVow = config.getType(talk) == config.WithMarriage;
    const bool isOpen = isVow ? hero["is_married"].toInt() == 1
                              : hero["favor_degree"].toInt() >= config.getOpenCondition(talk);
    if (!isOpen) continue;
    const std::string key = std::to_string(talk);
    dialogs.push_back({{"dialog_id", talk},
                       {"is_read", isVow || bond["read"].has(key) ? 1 : 0},
                       {"extra_favor", isVow || bond["rewarded"].has(key) ? 0 : 1}});
  }
  std::ranges::reverse(dialogs);
  return dialogs;
}

Value actsOf(const Value& player, const Value& hero) {
  Value acts = Value::list();
  for (int level = 1; level <= favorLevelOf(hero); ++level) {
    const int act = tables::libraryAmour->actId(level);
    if (act == 0) continue;
    const bool isDone = bondOf(player, hero)["acts"].has(std::to_string(act));
    acts.add({{"act_id", act}, {"is_award", isDone ? 1 : 0}});
  }
  return acts;
}

Value missionsOf(const Value& player, const Value& hero) {
  Value missions = Value::list();
  for (int level = 1; level <= favorLevelOf(hero); ++level) {
    const int mission = tables::libraryAmour->missionId(level);
    if (mission == 0) continue;
    const Value& kept = bondOf(player, hero)["missions"][std::to_string(mission)];
    missions.add({{"mission_id", mission},
                  {"mission_state", kept["state"].toInt(missionOffered)},
                  {"progress", kept["progress"].toInt()}});
  }
  return missions;
}

Value logsOf(const Value& hero) {
  const vyn::LibraryHeroLogTable& table = *tables::libraryHeroLog;
  Value logs = Value::list();
  for (int log : table.ids()) {
    const bool isOfVow = table.getLogType(log) == vyn::LibraryDialogConfigTable::WithMarriage;
    const int reached = hero[isOfVow ? "is_married" : "favor_degree"].toInt();
    if (reached >= table.getCondition(log)) logs.add(log);
  }
  return logs;
}

Value bondInfoOf(const Value& player, const Value& hero) {
  return {{"favor_degree", hero["favor_degree"].toInt()},
          {"partner_dialogs", dialogsOf(player, hero)},
          {"partner_missions", missionsOf(player, hero)},
          {"partner_acts", actsOf(player, hero)},
          {"partner_logs", logsOf(hero)}};
}

// Refuses when the list has no such record.
Value recordAmong(const Value& records, const char* key, const Value& request) {
  for (const Value& record : records) {
    if (record[key].integer() == request[key].integer()) return record;
  }
  throw Refusal{notPossible};
}

// Changes a hero's record and sends the client the diary's new lines. Returns the state of the
// bond.
template <class Change>
Value deepenBond(Value& player, World& world, const Value& request, Change change) {
  Value& record = friendOf(player, request);
  const Value logs = logsOf(record);
  change(record);
  const Value hero = record;
  if (logsOf(hero) != logs) {
    world.pushNotice(NoticeType::LIBRARY_PARTNER_LOG,
                     {{"partner_id", hero["partner_id"]}, {"log_info", logsOf(hero)}});
  }
  return bondInfoOf(player, hero).set("partner_dialog", {{"open_dialog", dialogsOf(player, hero)}});
}

Value gainFavor(Value& player, World& world, const Value& request, int64_t amount) {
  return deepenBond(player, world, request, [amount](Value& hero) {
    const int64_t degree = hero["favor_degree"].integer() + std::max<int64_t>(amount, 0);
    hero.set("favor_degree", std::min<int64_t>(degree, tables::misc->libraryFavorLimit));
  });
}

int64_t presentsAsked(const Value& request) {
  const int count = request["gift_num"].toInt();
  if (count < 1) throw Refusal{notPossible};
  return count;
}

// A stage won together raises the heroes' favour, up to the point where only a ring leads on.
void growFonder(const BegunFight& fight, const Value&, Value& player, Value& reply) {
  for (const Ref<Unit>& unit :
       loadTeam(player, fight.team["formation"], {}, fight.team["rent_formation"])) {
    const int64_t id = unit.as<Hero>()->getHeroID();
    const Value before = heroOf(player, id);
    const int degree = before["favor_degree"].toInt();
    if (!hasFavor(before) || degree >= tables::misc->libraryFavorLimit) continue;
    const Value after = Value(before).set("favor_degree", degree + 1);
    heroOf(player, id) = after;
    reply.edit("favor").set(std::to_string(id), degree + 1);
    if (bondInfoOf(player, after).set("favor_degree", degree) != bondInfoOf(player, before)) {
      player.edit("bond_news").add({{"table_id", after["table_id"]}});
    }
  }
}
const Registered<AfterStageWin> bondsOfFights{{growFonder}};

// The mission that a request names, which has to be in this state.
Value& missionIn(int state, Value& player, const Value& request) {
  const Value hero = friendOf(player, request);
  const Value mission = recordAmong(missionsOf(player, hero), "mission_id", request);
  const int openLev = tables::libraryMission->openLev(mission["mission_id"].toInt());
  if (mission["mission_state"].toInt() != state || player["lev"].toInt() < openLev) {
    throw Refusal{notPossible};
  }
  return editBond(player, hero["partner_id"]).edit("missions").edit(mission["mission_id"].text());
}

Value missionListFor(Value& player, const Value& request) {
  return {{"mission_list", missionsOf(player, friendOf(player, request))}};
}

void countHeroMissions(Value& player, const Deed& done) {
  static const std::map<int, std::string_view> deeds = {
      {1, deed::fightWon}, {2, deed::missionClaimed}, {3, deed::summoned}};
  const Value bonds = player["bonds"];
  for (const auto& [hero, bond] : bonds.fields()) {
    for (const auto& [key, mission] : bond["missions"].fields()) {
      const int id = Value(key).toInt(), needed = tables::libraryMission->req(id);
      if (mission["state"].toInt() != missionAccepted) continue;
      if (!done.countsFor({vyn::lookUp(deeds, tables::libraryMission->type(id))})) continue;
      const int64_t progress = std::min<int64_t>(mission["progress"].toInt() + done.count, needed);
      const int state = progress == needed ? int{LibraryMissionState::SUCCESS} : missionAccepted;
      editBond(player, hero).edit("missions").set(key, {{"state", state}, {"progress", progress}});
      const Value told{{"mission_id", id}, {"mission_state", state}, {"progress", progress}};
      player.edit("bond_news").add({{"partner_id", Value(hero).integer()}, {"mission_info", told}});
    }
  }
}

// A hero that has just joined has no record in the client's library yet.
void noteNewFriend(Value& player, const Deed& done) {
  if (done.name == deed::heroGained) player.edit("bond_news").add({{"table_id", done.id}});
}

void tellBondNews(Value& player, World& world) {
  if (!player.has("bond_news")) return;
  for (const Value& news : player["bond_news"]) {
    if (news.has("mission_info")) world.pushNotice(NoticeType::LIBRARY_MISSION, news);
    for (const Value& hero : player["heros"]) {
      if (hero["table_id"] != news["table_id"] || !hasFavor(hero)) continue;
      world.pushNotice(
          NoticeType::LIBRARY_RANDOM_EVENT,
          {{"partner_id", hero["partner_id"]}, {"partner_library_info", bondInfoOf(player, hero)}});
    }
  }
  player.remove("bond_news");
}

const Registered<DeedListener> heroMissions{{countHeroMissions}}, newFriends{{noteNewFriend}};
const Registered<AfterAnswer> bondNews{{tellBondNews}};

vyn::LibraryProgress progressOf(const Value& player, World& world) {
  vyn::LibraryProgress progress;
  progress.lev = player["lev"].toInt();
  progress.chapter = world.replyForLogin(mid::LOAD_WORLD_MAP)["normal_chapter_id"].toInt();
  progress.levelOfHero = [&player](int tableID) {
    for (const Value& hero : player["heros"]) {
      if (hero["table_id"].toInt() == tableID) return hero["lev"].toInt(1);
    }
    return 0;
  };
  progress.hasSkin = [&player](int item) {
    const std::string look = std::to_string(tables::skinSkill->getModelID(item));
    return itemCount(player, item) > 0 ||
           std::ranges::any_of(player["heros"],
                               [&](const Value& hero) { return hero["skin_ids"].has(look); });
  };
  return progress;
}

bool mayHang(const Value& player, int id, int64_t now) {
  const vyn::LibraryBGTable& table = *tables::libraryBG;
  const bool isLent = table.getLimit(id) == table.timeLimited && now < table.getTime(id);
  return table.has(id) && (table.getLimit(id) == table.free || isLent ||
                           isInTable(player["backgrounds"].integers(), id));
}

}  // namespace

ANSWER(mid::GET_LIBRARY_INFOS) {
  Value infos = Value::record(), talks = Value::record();
  for (const Value& hero : player["heros"]) {
    if (hasFavor(hero)) infos.set(hero["partner_id"].text(), bondInfoOf(player, hero));
  }
  for (int talk : tables::libraryTalkTable->ids()) {
    talks.set(std::to_string(talk), isInTable(player["school_talks"].integers(), talk) ? 1 : 0);
  }
  auto hung = [&](const char* field, int first) {
    return mayHang(player, player[field].toInt(), world.now()) ? player[field].toInt() : first;
  };
  return {{"library_infos", infos},
          {"library_talk_infos", talks},
          {"library_cg_infos", player["memories"].items()},
          {"library_bg_infos",
           {{"bg_main", hung("bg_main", vyn::firstHomeBackground)},
            {"bg_room", hung("bg_room", vyn::firstRoomBackground)},
            {"has_buy", player["backgrounds"].items()},
            {"server_time", world.now()}}}};
}

// -- Presents

ANSWER(mid::BUY_GIFT) {
  const int item = request["gift_id"].toInt();
  const int64_t count = presentsAsked(request);
  if (item != vyn::favorGift && item != vyn::marriageRing) throw Refusal{notPossible};
  requireRoom(player, {{item, count}});
  pay(player, "crystal", count * tables::item->priceCrystal(item));
  grant(player, {{item, count}});
  return {{"gift_id", item}, {"gift_num", itemCount(player, item)}};
}

ANSWER(mid::ADD_FAVOR) {
  const Value hero = friendOf(player, request);
  const int item = request["gift_id"].toInt();
  const int64_t count = presentsAsked(request);
  const bool isRing = item == vyn::marriageRing;
  const int state = vyn::Hero::from(hero)->getFavorState();
  const bool fits = isRing ? state == vyn::FavorState::FULL && count == 1
                           : state == vyn::FavorState::NOT_FULL && tables::item->getAmour(item) > 0;
  if (!fits) throw Refusal{notPossible};
  const int form = formBeforeAwakening(hero);
  if (!isRing && count > vyn::giftsToFillFavor(form, item, hero["favor_degree"].toInt())) {
    throw Refusal{notPossible};
  }
  takeItem(player, item, count);
  countDeed(
      player,
      {.name = deed::presentGiven, .kind = item, .id = hero["table_id"].integer(), .count = count});
  if (!isRing) {
    const int worth = vyn::favorOfGift(form, item);
    return gainFavor(player, world, request, count * worth).set("gift_id", item);
  }
  if (itemCount(player, vyn::marriageFrame) == 0) grant(player, {{vyn::marriageFrame, 1}});
  tellRegion(world, vyn::SystemBroadcast::MARRIED, {{"hero_table_id", hero["table_id"]}});
  return deepenBond(player, world, request, [](Value& record) { record.set("is_married", 1); })
      .set("gift_id", item);
}

// -- Talks and acts

ANSWER(mid::GET_HERO_DIALOG) {
  return {{"partner_dialogs", dialogsOf(player, friendOf(player, request))}};
}

ANSWER(mid::READ_DIALOG) {
  const Value hero = friendOf(player, request);
  const Value dialog = recordAmong(dialogsOf(player, hero), "dialog_id", request);
  editBond(player, hero["partner_id"]).edit("read").set(dialog["dialog_id"].text(), 1);
  return {{"dialog", {{"open_dialog", dialogsOf(player, hero)}}}};
}

// {partner_id, dialog_id, choice}
ANSWER(mid::GET_HERO_TALK_AWARD) {
  const Value hero = friendOf(player, request);
  // For the present that a hero had wished for in an adventure.
  if (const int talk = request["dialog_id"].toInt();
      talk >= vyn::DialogueTable::LikedGift && talk <= vyn::DialogueTable::DislikedGift &&
      player["owes_thanks"].integer() == hero["partner_id"].integer()) {
    constexpr int favorOfThanks = 30;
    player.remove("owes_thanks");
    return gainFavor(player, world, request, favorOfThanks);
  }
  const Value dialog = recordAmong(dialogsOf(player, hero), "dialog_id", request);
  if (dialog["extra_favor"].toInt() == 0) throw Refusal{notPossible};
  editBond(player, hero["partner_id"]).edit("rewarded").set(dialog["dialog_id"].text(), 1);
  const vyn::DialogueTable lines(formBeforeAwakening(hero));
  int favor = 0;
  for (int line : lines.getIdListByIdType(dialog["dialog_id"].toInt())) {
    if (lines.isReward(line) != 1) continue;
    const std::vector<int> gains = vyn::splitToNumber(lines.getAmour(line), '|');
    favor += vyn::nth(gains, gains.size() > 1 ? request["choice"].toInt() : 1);
  }
  return gainFavor(player, world, request, favor);
}

ANSWER(mid::GET_HERO_ACT) { return {{"partner_acts", actsOf(player, friendOf(player, request))}}; }

// {partner_id, act_id}
ANSWER(mid::GET_HERO_ACT_AWARD) {
  const Value hero = friendOf(player, request);
  const Value act = recordAmong(actsOf(player, hero), "act_id", request);
  if (act["is_award"].toInt() == 1) throw Refusal{notPossible};
  editBond(player, hero["partner_id"]).edit("acts").set(act["act_id"].text(), 1);
  return gainFavor(player, world, request, tables::libraryAct->amour(act["act_id"].toInt()));
}

// -- Missions, by {partner_id, mission_id}

ANSWER(mid::GET_PARTNER_MISSION) { return missionListFor(player, request); }

ANSWER(mid::ACCEPT_HERO_MISSION) {
  missionIn(missionOffered, player, request) = {{"state", missionAccepted}};
  return missionListFor(player, request);
}

ANSWER(mid::ABANDON_MISSION) {
  missionIn(missionAccepted, player, request) = {{"state", missionOffered}};
  return missionListFor(player, request);
}

ANSWER(mid::GET_HERO_MISSION_AWARD) {
  missionIn(LibraryMissionState::SUCCESS, player, request).set("state", missionDone);
  const int favor = tables::libraryMission->amour(request["mission_id"].toInt());
  return gainFavor(player, world, request, favor);
}

// -- Meals. What one changes is only offered, until the player keeps it.

ANSWER(mid::GET_FEED_INFO) {
  const Value hero = friendOf(player, request);
  return {{"feed_attrs", hero["feed_attrs"].items()},
          {"new_attrs", bondOf(player, hero)["meal"].items()}};
}

// {partner_id, cost_id}
ANSWER(mid::HERO_FEED) {
  const vyn::LibraryFeedCostTable& meals = *tables::libraryFeedCost;
  const vyn::LibraryFeedAttrTable& attrs = *tables::libraryFeedAttr;
  const Value hero = friendOf(player, request);
  const int meal = request["cost_id"].toInt();
  if (!meals.has(meal)) throw Refusal{notPossible};
  pay(player, meals.costType(meal) == vyn::currencyType::MANA ? "mana" : "crystal",
      meals.cost(meal));
  Value offered = Value::list();
  for (int row : attrs.ids()) {
    const double has = hero["feed_attrs"][row - 1].number(), limit = attrs.attrLimit(row);
    const double chance = vyn::nth(meals.initRate(meal), row) -
                          meals.rateChangeStep(meal) * has / std::max(limit, 1.0);
    const bool doesGood = engine::dice().chance(chance);
    const std::vector<double>& span = doesGood ? attrs.incrSpan(row) : attrs.decrSpan(row);
    const int change = engine::dice().whole(static_cast<int>(vyn::nth(span, 1)),
                                            static_cast<int>(vyn::nth(span, 2)));
    offered.add(std::clamp(has + (doesGood ? change : -change), 0.0, limit));
  }
  editBond(player, hero["partner_id"]).set("meal", offered);
  return {{"new_attrs", offered}};
}

ANSWER(mid::SAVE_HERO_FEED) {
  const Value meal = bondOf(player, friendOf(player, request))["meal"];
  if (meal.empty()) throw Refusal{notPossible};
  friendOf(player, request).set("feed_attrs", meal);
  editBond(player, request["partner_id"]).remove("meal");
  return {{"feed_attrs", meal}};
}

// -- Stories, memories and backgrounds

// {talk_id}
ANSWER(mid::GET_SCHOOL_STORY_REWARD) {
  const vyn::LibraryTalkTable& table = *tables::libraryTalkTable;
  const int talk = request["talk_id"].toInt();
  if (!table.has(talk) || isInTable(player["school_talks"].integers(), talk) ||
      !progressOf(player, world).opensTalk(talk)) {
    throw Refusal{notPossible};
  }
  player.edit("school_talks").add(talk);
  earn(player, "mana", table.gold(talk));
  earn(player, "crystal", table.diamond(talk));
  if (table.item(talk) == 0) return {{"awards", Value::list()}};
  return {{"awards", grant(player, {{table.item(talk), table.itemNum(talk)}})}};
}

ANSWER(mid::GET_CG_AWARD) {
  const vyn::LibraryCGTable& table = *tables::libraryCG;
  const int memory = request["index"].toInt();
  const std::vector<bool> met = progressOf(player, world).memoryConditions(memory);
  if (!table.has(memory) || isInTable(player["memories"].integers(), memory) ||
      isInTable(met, false)) {
    throw Refusal{notPossible};
  }
  player.edit("memories").add(memory);
  tellWorld(world, vyn::NoticeType::CG, {{"cg_id", memory}});
  const std::optional<int> item = table.getItem(memory);
  return {{"awards", item ? grant(player, {{*item, table.getNum(memory)}}) : Value::list()}};
}

ANSWER(mid::UNLOCK_BG) {
  const vyn::LibraryBGTable& table = *tables::libraryBG;
  const int id = request["bg_id"].toInt();
  if (table.getLimit(id) == table.free || isInTable(player["backgrounds"].integers(), id)) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", table.price(id));
  player.edit("backgrounds").add(id);
  return Value::record();
}

ANSWER(mid::SET_BG) {
  const int id = request["bg_id"].toInt(), place = request["_type"].toInt();
  const bool isPlace = place == vyn::BehindHome || place == vyn::BehindRooms;
  if (!isPlace || !mayHang(player, id, world.now())) throw Refusal{notPossible};
  player.set(place == vyn::BehindHome ? "bg_main" : "bg_room", id);
  return Value::record();
}

// {partner_id, board_card, board_model_id}
ANSWER(mid::SET_BOARD_HERO) {
  heroOf(player, request["partner_id"]);
  for (size_t i = 0; i < player["heros"].size(); ++i) {
    player.edit("heros").edit(i).remove("is_board");
  }
  heroOf(player, request["partner_id"])
      .set("is_board", 1)
      .set("board_card", request["board_card"].toInt(1))
      .set("board_model_id", request["board_model_id"].toInt());
  return Value::record();
}

// "given favor 11001001 100"
PREPARATION(favor) {
  for (size_t i = 0; i < player["heros"].size(); ++i) {
    Value& hero = player.edit("heros").edit(i);
    if (hero["table_id"].toInt() == words[0].toInt()) hero.set("favor_degree", words[1].toInt());
  }
}

}  // namespace server
