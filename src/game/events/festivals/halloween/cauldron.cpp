#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/wishes/wish_tables.h"
#include "game/events/festivals/halloween/fusion_tables.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The Pumpkin Cauldron: energy brings materials, these are brewed into elements, and elements bring
// gifts. All elements of the region are counted together, too.
namespace vyn {
namespace {

constexpr const char* cauldron = "fusion_brew";
// Their ids come after those of the gifts for elements.
constexpr int ofRecipes = 100, ofMaterials = 200;

AwardStep brewing(int recipe) {
  const ActivityFusionTable& recipes = *tables::activityFusion;
  AwardStep step{.id = ofRecipes + recipe,
                 .shop = cauldron,
                 .text = tr("FUSION_RECIPE", recipes.name(recipe), recipes.elementNum(recipe)),
                 .cost = rewardsOf(recipes.materialIDs(recipe), recipes.materialNums(recipe)),
                 .limit = 0,
                 .afterwards = [count = recipes.elementNum(recipe)](Value& details) {
                   addToField(details, "element_num", count);
                   addToField(details, "region_element", count);
                 }};
  return step;
}

AwardSteps cauldronSteps(const ActivityFacts& facts) {
  AwardSteps steps;
  const ActivityFusionMaterialTable& materials = *tables::activityFusionMaterial;
  constexpr int aDay = 3;  // of each material
  for (int id : materials.ids()) {
    steps.push_back({.id = ofMaterials + id,
                     .text = tr("FUSION_FOR_ENERGY", aDay * materials.consumeDropRate(id)),
                     .items = {{materials.item(id), aDay}},
                     .progress = facts["energy"],
                     .target = aDay * materials.consumeDropRate(id),
                     .isDaily = true,
                     .counter = "found." + std::to_string(id)});
  }
  const ActivityFusionRewardTable& rewards = *tables::activityFusionReward;
  for (int id : rewards.ids()) {
    steps.push_back({.id = id,
                     .text = tr("FUSION_ELEMENTS", rewards.elementReq(id)),
                     .gifts = {rewards.gift(id)},
                     .progress = facts["element_num"],
                     .target = rewards.elementReq(id),
                     .counter = "is_awards." + std::to_string(id)});
    for (int box : rewards.drops(id)) {
      for (const Reward& thing : dropboxRewards(box)) steps.back().items.push_back(thing);
    }
  }
  for (int recipe : tables::activityFusion->ids()) steps.push_back(brewing(recipe));
  return steps;
}

const Registered<Activity> pumpkins{
    {.id = Activities::FUSION,
     .details = {{"element_num", 0}},
     .counts = {{.place = "energy", .deed = deed::spentEnergy, .isDaily = true},
                {.place = "region_element", .deed = "", .othersPerHour = 240}},
     .steps = cauldronSteps,
     .entries = {{.text = "FUSION_BREW", .feature = cauldron}},
     .status = [](const Value& details) {
       return statusText("FUSION_STATUS", details["element_num"]);
     }}};

// -- "fusion_brew": the recipes, with what each takes

void showRecipes(const Value&, const Value&) {
  const auto recipes = [] {
    const ActivityFacts facts =
        ActivityFacts::of(activityList().getActivityInfo(Activities::FUSION));
    std::vector<Claim> rows;
    for (const AwardStep& step : stepsOf(Activities::FUSION, cauldron)) {
      Claim row{.id = step.id, .text = step.text};
      for (const Reward& part : step.cost) {
        row.rewards.push_back(part);
        row.rewards.back().picture = tables::activityFusionMaterial->itemIcon(part.id);
        if (facts.owned(part.id) < part.count) row.progress = -1;
      }
      rows.push_back(row);
    }
    return rows;
  };
  const auto brew = [](const Claim& row, Done done) {
    activityList().claim(Activities::FUSION, activityList().stepOf(Activities::FUSION, row.id), {},
                         std::move(done));
  };
  openClaims(activityList(),
             {.title = "FUSION_BREW",
              .note =
                  [] {
                    return tr("FUSION_STATUS",
                              activityList().details(Activities::FUSION)["element_num"].integer());
                  },
              .follows = &activityList(),
              .window = cauldron},
             {.rows = recipes,
              .claim = brew,
              .ready = "FUSION_BREW_IT",
              .notYet = "FUSION_LACKS",
              .decorate = [](LayoutHost& cell, const Claim& row) {
                showRewards(*cell.node("rewards"), row.rewards, {.align = 0, .countsBeside = true});
              }});
}
const Registered<Feature> brewery{{.name = cauldron, .open = showRecipes}};

}  // namespace
}  // namespace vyn
