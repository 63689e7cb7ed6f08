#include "game/activities/missions/pendants.h"

#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/progress.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/missions/mission_tables.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {

int64_t sealEnergy(const Value& details) {
  int64_t energy = -sealPrice * std::ssize(details["collect_items"].items());
  for (const Value& mission : details["mission_list"]) {
    if (hasValue(mission["is_award"], 1)) {
      energy += tables::activityDecodeMission->energy(mission["mission_id"].integer());
    }
  }
  return energy;
}

bool canOpenSeal(const Value& details) {
  return details["collect_items"].size() < tables::misc->activityDecodePandent.size() &&
         sealEnergy(details) >= sealPrice;
}

namespace {

const Value& decodeDetails() { return activityList().details(Activities::Decode); }

const Registered<Activity> sealedPendants{
    {.id = Activities::Decode,
     .details = {{"collect_items", Value::list()}, {"mission_list", Value::list()}},
     .countsOfTable =
         [] {
           const ActivityDecodeMissionTable& table = *tables::activityDecodeMission;
           return missionsOf(table, table.num);
         },
     .steps =
         [](const ActivityFacts& facts) {
           const ActivityDecodeRewardTable& table = *tables::activityDecodeReward;
           AwardSteps steps;
           for (int id : table.ids()) {
             AwardStep& step =
                 steps.emplace_back(AwardStep{.id = id,
                                              .text = table.desc(id),
                                              .progress = facts["collect_items"],
                                              .target = nth(table.numRequired(id), 1),
                                              .counter = "is_awards." + std::to_string(id)});
             for (int i = 1; i <= std::ssize(table.content(id)); ++i) {
               step.items.push_back({nth(table.content(id), i), nth(table.num(id), i)});
             }
           }
           return steps;
         },
     .entries = {{.text = "DECODE_PENDANTS",
                  .feature = "decode_collection",
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return canOpenSeal(facts.record["details"]);
                      }},
                 {.text = "DECODE_MISSIONS", .feature = "decode_task"},
                 {.feature = "new_text_rule",
                  .isInfoOnly = true,
                  .params = {{"title_name", "DECODE_RULE_TITLE"}, {"rule", "DECODE_RULE"}}}},
     .status =
         [](const Value& details) {
           return details.has("mission_list") ? tr("DECODE_ENERGY", sealEnergy(details)) : "";
         }}};

// -- "decode_collection": which pendants are free

bool isPendantFree(int pendant) {
  return isInTable(decodeDetails()["collect_items"].texts(), std::to_string(pendant));
}

std::vector<BoardCell> pendants() {
  std::vector<BoardCell> cells;
  for (int pendant : tables::misc->activityDecodePandent) {
    const int number = static_cast<int>(cells.size()) + 1;
    cells.push_back({.id = pendant,
                     .reward = {.id = pendant},
                     .name = tr("ACTIVITY_DECODE_PROGRESS_TEXT3", number),
                     .note = isPendantFree(pendant) ? "1/1" : "0/1"});
  }
  return cells;
}

void openSeal() {
  activityList().claim(Activities::Decode, {{"sub_award_id", 1}},
                       doneIfOk(activityList(), [](const Value& reply) {
                         if (!reply.has("pendant"))
                           return activityList().reloadQuietly(Activities::Decode);
                         activityList().changeDetails(Activities::Decode, [&](Value& details) {
                           details.edit("collect_items").add(reply["pendant"].text());
                         });
                         toast(tr("DECODE_FOUND", tables::item->name(reply["pendant"].toInt())));
                       }));
}

void showPendants(const Value&, const Value&) {
  const auto note = [] {
    return tr("ACTIVITY_DECODE_PROGRESS_TEXT2", decodeDetails()["collect_items"].size(),
              tables::misc->activityDecodePandent.size());
  };
  const auto isLit = [] { return canOpenSeal(decodeDetails()); };
  openBoard(activityList(),
            {.title = "ACTIVITY_DECODE_PROGRESS_TEXT1",
             .note = note,
             .buttons = {{.caption = "DECODE_OPEN", .action = openSeal, .isEnabled = isLit}},
             .follows = &activityList(),
             .window = "decode_collection"},
            {.cells = pendants, .decorate = [](LayoutHost& cell, const BoardCell& pendant) {
               cell.node("icon")->setOpacity(isPendantFree(pendant.id) ? 255 : 90);
             }});
}
const Registered<Feature> collection{{.name = "decode_collection", .open = showPendants}};

// -- "decode_task": what brings energy

std::vector<Claim> decodeMissions() {
  const ActivityDecodeMissionTable& table = *tables::activityDecodeMission;
  std::vector<Claim> rows;
  for (const Value& mission : decodeDetails()["mission_list"]) {
    const int id = mission["mission_id"].toInt();
    rows.push_back(
        {.id = id,
         .text = format("%s (%s)", table.content(id),
                        progressText(mission["count"].integer(), table.num(id))),
         .progress = -1,
         .isClaimed = hasValue(mission["is_award"], 1),
         .rewards = {{.count = table.energy(id), .picture = "images/activities/seal_energy.png"}}});
  }
  return rows;
}

void showDecodeMissions(const Value&, const Value&) {
  openClaims(activityList(),
             {.title = "DECODE_MISSIONS", .follows = &activityList(), .window = "decode_task"},
             {.rows = decodeMissions, .decorate = [](LayoutHost& cell, const Claim& row) {
                showRewards(*cell.node("rewards"), row.rewards,
                            {.align = 0, .countsBeside = true, .hasTips = false});
                cell.setShown({{"claim", row.isClaimed}});
              }});
}
const Registered<Feature> decodeTask{{.name = "decode_task", .open = showDecodeMissions}};

}  // namespace
}  // namespace vyn
