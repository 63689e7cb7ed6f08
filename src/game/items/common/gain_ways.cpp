#include "game/items/common/gain_ways.h"

#include "base/tables/item.h"
#include "base/widgets/frames.h"
#include "game/modes/campaign/gain_way_item.h"
#include "game/state/backpack/item.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "game/ui/rewards/get_way.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// A piece for awakening names only the furthest stage that can be swept.
std::vector<int> stagesOfItem(int item) {
  std::vector<int> stages = tables::item->map(item);
  if (tables::item->isAwakenPiece(item) == 1 && !stages.empty()) {
    int kept = stages.front();
    for (int stage : stages) {
      if (stage >= kept && model<WorldMap>().starOf(stage) == 3) kept = stage;
    }
    stages = {kept};
  }
  std::erase(stages, 0);
  return stages;
}

void enterStage(const Value& way, int item) {
  const int stage = way["campaignID"].toInt();
  switch (way["campaignType"].toInt()) {
    case CampaignTable::NORMAL_STAGE:
    case CampaignTable::ELITE_STAGE:
      return goToStage(stage, item);
    case CampaignType::PET:
      closeWindow("pet_campaign");
      return openFeature("pet_campaign", {{"campaignID", stage}, {"now_floor", way["petFloor"]}});
    case CampaignType::CLOUD_LADDER:
    case CampaignType::CLOUD_ROAD:
    case CampaignType::CLOUD_TEMPLE:
      return openFeature("cloud_city");
    default:
      toast(tr("CHAPTER_NOT_AVAILABLE"));
  }
}

void activityItemGainWay(int type) {
  switch (type) {
    case CampaignType::NORMAL:
    case CampaignType::SUPER:
      return openFeature("map_window", {{"chapter_type", type}});
    case CampaignType::MARCH:
      return openFeature("march");
    case CampaignType::ARENA:
      return openFeature("arena");
    case CampaignType::SUPER_ARENA:
      return openFeature("peak_arena");
    case CampaignType::WU:
    case CampaignType::SHU:
    case CampaignType::WEI:
      return openFeature("trial");
    case CampaignType::WUMIAN:
    case CampaignType::MOMIAN:
      return openFeature("time_trial");
  }
}

void takeWay(int way, int item) {
  constexpr int recipe = 15;  // in the window that makes things
  if (way != recipe) return navigateToHeroGetWay(way);
  openAnew("item_compose", {{"item", Item::of(item)}, {"isCompose", true}});
}

Ref<Node> gainWayRow(const Ref<GainWayItem>& cell, std::function<void()> go) {
  constexpr float gap = 5;
  cell->onTap("gain_way_node", std::move(go), {.limit = {unlimited, 20}});
  const Ref<Node> row = make<Node>();
  row->setContentSize({cell->contentSize().width, cell->contentSize().height + gap});
  row->add(cell).setAnchor(0, 0);
  return row;
}

}  // namespace

std::vector<Ref<Node>> makeGainWays(int itemID, bool isActivityItem) {
  std::vector<Ref<Node>> rows;
  for (int stage : stagesOfItem(itemID)) {
    Value way = GainWayItem::paramsOf(stage);
    if (isActivityItem) {
      const auto icon = tables::campaign->icon(stage);
      way.set("isActivityItem", true).set("icon", icon ? Value(*icon) : Value());
    }
    if (!way.has("icon")) continue;
    const Ref<GainWayItem> cell = make<GainWayItem>();
    cell->setParams(way);
    rows.push_back(gainWayRow(cell, [=] {
      if (isActivityItem) return activityItemGainWay(tables::campaign->fightType(stage));
      enterStage(way, itemID);
    }));
  }
  for (int way : tables::item->gainType(itemID)) {
    if (way == 0) continue;
    const Ref<GainWayItem> cell = make<GainWayItem>();
    cell->setGetWay(way);
    rows.push_back(gainWayRow(cell, [way, itemID] { takeWay(way, itemID); }));
  }
  return rows;
}

void showGainWays(CellList& list, int itemID, bool isActivityItem) {
  const std::vector<Ref<Node>> rows = makeGainWays(itemID, isActivityItem);
  list.clear();
  for (const Ref<Node>& row : rows) list.push(row);
  if (rows.empty()) {
    const Ref<BaseNode> none = make<BaseNode>();
    none->loadRes("windows/backpack_window/detail_none");
    list.push(none);
  }
  fitDialogTo(list);
}

}  // namespace vyn
