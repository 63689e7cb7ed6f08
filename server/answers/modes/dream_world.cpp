// The dream world. The player's record of it:
//
//   tickets, energy   and what was spent towards the next ticket
//   floor             of the current walk, or of the next
//   walk              {kind, pos, open, events, roles}: revealed grids, and by grid the place of
//                     the event that waits
//   counts, claimed   by map kind
#include "base/tables/misc.h"
#include "game/modes/dream_world/dream_tables.h"
#include "names/CampaignType.h"
#include "names/DreamWorldEventType.h"
#include "names/DreamWorldType.h"
#include "names/mid.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/red_marks.h"
#include "server/veteran.h"

namespace server::dream {
namespace {

using namespace vyn;

constexpr int maxTickets = 5;
constexpr int mapKinds[] = {DreamWorldType::STORY, DreamWorldType::CHALLENGE};

std::string key(int number) { return std::to_string(number); }
void raise(Value& number, int64_t by = 1) { number = number.integer() + by; }

INITIAL_VALUE("dream_world") { return {{"tickets", 1}, {"energy", 0}, {"floor", 1}}; }

// -- Tickets: one for each day, and more for energy that is spent

const Registered<AtNewDay> dailyTicket{{[](Value& player, World&, int64_t) {
  Value& tickets = player.edit("dream_world").edit("tickets");
  tickets = std::max(tickets.toInt(), 1);
}}};

const Registered<DeedListener> earnedTickets{{[](Value& player, const Deed& deed) {
  if (deed.name != "spent_energy") return;
  const int price = std::max(tables::misc->getValue("dreamworld_energy2ticket_num").toInt(), 1);
  Value& dream = player.edit("dream_world");
  const int64_t energy = dream["energy"].integer() + deed.count;
  dream.set("tickets", std::min<int64_t>(dream["tickets"].toInt() + energy / price, maxTickets));
  dream.set("energy", energy % price);
}}};

// -- The walk

Value& goingDream(Value& player) {
  if (!player["dream_world"].has("walk")) throw Refusal{notPossible};
  return player.edit("dream_world");
}

int cellAt(const Value& dream, int grid) {
  return tables::dreamWorldMapTable->cellAt(dream["floor"].toInt(), grid);
}
int waitingAt(const Value& dream, int grid) { return dream["walk"]["events"][key(grid)].toInt(); }

Value stateOf(const Value& dream) {
  const Value& walk = dream["walk"];
  return {{"base_info",
           {{"map_type", walk["kind"].toInt()},
            {"is_going", walk["pos"].toInt()},
            {"current_floor", dream["floor"]},
            {"energy_cost", dream["energy"]}}},
          {"cooltime_info", Value::record()},
          {"map_roles", walk["roles"]}};
}

Value mapOf(const Value& dream) {
  Value detail = Value::list();
  for (int grid = 1; grid <= dreamGrid.size(); ++grid) {
    detail.add((dream["walk"]["open"].has(key(grid)) ? "0@" : "1@") + key(waitingAt(dream, grid)));
  }
  return stateOf(dream).set("map_detail", detail);
}

// Nobody gets past what still waits.
void takeProgress(Value& dream, const Value& request) {
  const int from = dreamGrid.convertPositionToNum(tables::dreamWorldMapReplayTable->placeOf(
      dream["floor"].toInt(), dream["walk"]["pos"].toInt()));
  const int to = request["current_grid"].toInt();
  const auto passage = [&](int grid) {
    return tables::dreamWorldMapCellTable->passage(cellAt(dream, grid), waitingAt(dream, grid));
  };
  if (!dreamGrid.canReach(from, to, passage)) throw Refusal{notPossible};
  Value& walk = dream.edit("walk").set("pos", to);
  for (int grid : request["open_grid_ids"].integers()) {
    if (dreamGrid.contains(grid)) walk.edit("open").set(key(grid), 1);
  }
}

void count(Value& dream, const char* what) {
  const std::string kind = dream["walk"]["kind"].text();
  raise(dream.edit("counts").edit(kind).edit(what));
}

// The lines have to follow one another, from the dialogue's first.
void hearStory(Value& dream, int event, const Value& told) {
  const DreamWorldStoryTable& lines = *tables::dreamWorldStoryTable;
  const int dialogue = tables::dreamWorldMapStoryBranchTable->choose(
      tables::dreamWorldMapEventTable->dialogueID(event), dream["walk"]["roles"]);
  std::vector<int> possible{nth(lines.getStoryIDsByDialogueID(dialogue), 1)};
  for (int line : told["dialogue_ids"].integers()) {
    if (!isInTable(possible, line)) throw Refusal{notPossible};
    possible = lines.turnID(line);
    int place = 0;
    for (int character : lines.favorCharacter(line)) {
      raise(dream.edit("walk").edit("roles").edit(key(character)),
            nth(lines.favorParam(line), ++place));
    }
  }
  count(dream, "story");
}

bool winsFight(Value& player, int event, const Value& told) {
  const auto isOwn = [&](const Value& firstID) {
    return std::ranges::any_of(player["heros"], [&](const Value& hero) {
      return Hero::from(hero)->getFirstTableID() == firstID.toInt();
    });
  };
  if (told["formation"].empty() || !std::ranges::all_of(told["formation"], isOwn)) {
    throw Refusal{implausibleResult};
  }
  const int star = claimedStar(told["star"]);
  settleFight(player, {CampaignType::DREAM_WORLD, event, star});
  if (star > 0) count(player.edit("dream_world"), "battle");
  return star > 0;
}

// Returns its awards.
Value carryOut(Value& player, int grid, const Value& told) {
  const DreamWorldMapEventTable& events = *tables::dreamWorldMapEventTable;
  const int cell = cellAt(player["dream_world"], grid);
  const int place = waitingAt(player["dream_world"], grid);
  const std::vector<int>& chain = tables::dreamWorldMapCellTable->events(cell);
  const int event = nth(chain, place), type = events.eventType(event);
  if (type == DreamWorldEventType::BATTLE && !winsFight(player, event, told)) return {};

  Value& dream = player.edit("dream_world");
  if (type == DreamWorldEventType::STORY) hearStory(dream, event, told);
  if (tables::dreamWorldMapCellTable->isBox(cell)) count(dream, "chest");
  const int gift = events.giftID(event, dream["walk"]["kind"].toInt());
  const bool isLast = place >= std::ssize(chain);
  dream.edit("walk").edit("events").set(key(grid), isLast ? Value() : Value(place + 1));

  const int floor = dream["floor"].toInt();
  const auto [x, y] = dreamGrid.convertNumToPosition(grid);
  if (isLast && tables::dreamWorldMapReplayTable->endPoint(floor) == std::vector{x, y}) {
    count(dream, "floor");
    dream.set("floor", floor % dreamFloors + 1).remove("walk");
  }
  return gift > 0 ? grantGift(player, gift) : Value();
}

void beginWalk(Value& dream, int kind) {
  Value events = Value::record();
  for (int grid = 1; grid <= dreamGrid.size(); ++grid) {
    if (!tables::dreamWorldMapCellTable->events(cellAt(dream, grid)).empty())
      events.set(key(grid), 1);
  }
  dream.set("walk", {{"kind", kind}, {"pos", 1}, {"events", events}, {"roles", Value::record()}});
}

ANSWER(mid::GET_DREAM_WORLD_INFO) {
  return stateOf(player["dream_world"]).set("ticket_num", player["dream_world"]["tickets"]);
}

ANSWER(mid::START_DREAM_WORLD_EXPLORE) {
  Value& dream = player.edit("dream_world");
  const int kind = request["map_type"].toInt();
  const bool isOpen = isInTable(openFunctions(player), dreamWorldFunction);
  if (!isOpen || dream.has("walk") || !isInTable(mapKinds, kind)) {
    throw Refusal{notPossible};
  }
  if (dream["tickets"].toInt() <= 0) throw Refusal{notEnough};
  raise(dream.edit("tickets"), -1);
  beginWalk(dream, kind);
  return mapOf(dream);
}

ANSWER(mid::GET_DREAM_WORLD_MAP) { return mapOf(goingDream(player)); }

ANSWER(mid::DREAM_WORLD_UPDATE_MAP) {
  takeProgress(goingDream(player), request);
  return Value::record();
}

ANSWER(mid::DREAM_WORLD_DEAL_EVENT) {
  takeProgress(goingDream(player), request);
  const int grid = request["grid_id"].toInt();
  const GridCell stand = dreamGrid.convertNumToPosition(request["current_grid"].toInt());
  if (!dreamGrid.contains(grid) || !isNeighBour(stand, dreamGrid.convertNumToPosition(grid))) {
    throw Refusal{notPossible};
  }
  // A client that has missed a reply is sent the cell's state, and gets nothing twice.
  const int waiting = waitingAt(player["dream_world"], grid);
  const bool isDue = waiting > 0 && waiting == request["event_idx"].toInt();
  const Value awards = isDue ? carryOut(player, grid, request["extra_data"]) : Value();
  const Value& dream = player["dream_world"];
  return stateOf(dream)
      .set("awards", awards)
      .set("grid_info", {{"event_idx", waitingAt(dream, grid)}});
}

// Nothing cools down here.
ANSWER(mid::DREAM_WORLD_RESET_COOL_TIME) { return {{"cooltime_info", Value::record()}}; }

ANSWER(mid::DREAM_WORLD_GIVE_UP) {
  player.edit("dream_world").remove("walk");
  return stateOf(player["dream_world"]);
}

// -- Tasks

Value taskOf(const Value& dream, int kind, int id) {
  const DreamWorldTaskTable& tasks = *tables::dreamWorldTaskTable;
  const int count = dream["counts"][key(kind)][tasks.counts(id)].toInt();
  return {{"task_id", id},
          {"count", std::min(count, tasks.taskNum(id))},
          {"is_complete", tasks.has(id) && count >= tasks.taskNum(id) ? 1 : 0},
          {"is_award", dream["claimed"][key(kind)][key(id)].toInt()}};
}

bool isClaimable(const Value& task) {
  return task["is_complete"].toInt() > task["is_award"].toInt();
}

ANSWER(mid::DREAM_WORLD_GET_TASK_LIST) {
  Value lists = Value::list();
  for (int kind : mapKinds) {
    Value list = Value::list();
    for (int id : tables::dreamWorldTaskTable->ids())
      list.add(taskOf(player["dream_world"], kind, id));
    lists.add(list);
  }
  return {{"task_list", lists}};
}

ANSWER(mid::DREAM_WORLD_GET_TASK_AWARD) {
  const DreamWorldTaskTable& tasks = *tables::dreamWorldTaskTable;
  const int kind = request["map_type"].toInt(), id = request["task_id"].toInt();
  if (!isClaimable(taskOf(player["dream_world"], kind, id))) throw Refusal{notPossible};
  player.edit("dream_world").edit("claimed").edit(key(kind)).set(key(id), 1);
  Value reply{{"task_info", taskOf(player["dream_world"], kind, id)}};
  if (tasks.item(id, kind) > 0 && tasks.itemNum(id, kind) > 0) {
    reply.set("awards", grant(player, {{tasks.item(id, kind), tasks.itemNum(id, kind)}}));
  }
  if (const int title = tasks.title(id, kind); title > 0) {
    grantTitle(player, title);
    reply.set("is_get_title", 1).set("title_info", player["title_info"]);
  }
  return reply;
}

const Registered<RedMarks> awardsWaiting{
    {dreamWorldFunction, [](const Value& player) {
       for (int kind : mapKinds) {
         for (int id : tables::dreamWorldTaskTable->ids()) {
           if (isClaimable(taskOf(player["dream_world"], kind, id))) return std::vector{1};
         }
       }
       return std::vector<int>();
     }}};

VETERAN(dream_world, Features) {
  player.edit("dream_world").set("tickets", 3);
  // These are left to be found.
  for (const char* finds : {"dreamworld_collection_item_id", "dreamworld_diary_item_id"}) {
    for (int item : tables::misc->getValue(finds).integers()) {
      if (const int64_t owned = itemCount(player, item)) takeItem(player, item, owned);
    }
  }
}

// A walk through the story map; with a column and a row, it has come that far.
PREPARATION(dreaming) {
  Value& dream = player.edit("dream_world");
  beginWalk(dream, DreamWorldType::STORY);
  if (words.empty()) return;
  dream.edit("walk").set("pos",
                         dreamGrid.convertPositionToNum({words[0].toInt(), words[1].toInt()}));
}

PREPARATION(dream_count) {
  player.edit("dream_world").edit("counts").edit("1").set(words[0].text(), words[1].toInt());
}

}  // namespace
}  // namespace server::dream
