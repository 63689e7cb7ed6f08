#include "game/modes/campaign/gain_way_item.h"

#include "base/pictures/placing.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/rewards/get_way.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/PetCampaignFloorType.h"

namespace vyn {

GainWayItem::GainWayItem() { loadRes("windows/hero/compose/gain_way_item"); }

Value GainWayItem::paramsOf(int stage) {
  const CampaignTable& stages = *tables::campaign;
  const int type = stages.campaignType(stage);
  Value params{{"campaignID", stage},
               {"campaignType", type},
               {"campaignName", stages.campaignName(stage)},
               {"chapter", stages.chapter(stage)}};
  const bool isElite = type == CampaignTable::ELITE_STAGE;
  if (const auto icon = stages.icon(isElite ? stages.relateCampaign(stage) : stage)) {
    params.set("icon", *icon);
  }
  if (type == CampaignType::PET && stages.getFloorType(stage) == PetCampaignFloorType::SUPER) {
    params.set("petFloor", stages.getFloor(stage));
  }
  return params;
}

void GainWayItem::setParams(const Value& params) {
  setWidth(params["nodeSize"].number());
  model<WorldMap>().loadWorldMap(always([this, params] { layout(params); }));
}

void GainWayItem::setGetWay(int way, float width) {
  const HeroGetWayTable& ways = *tables::heroGetWayTable;
  setWidth(width);
  setTexts({{"campaign_num", ways.getName(way)}, {"campaign_name", ways.getDesc(way)}});
  showIcon(ways.getIcon(way));
}

void GainWayItem::setWidth(float width) {
  if (width <= 0) return;
  const Size size{width, contentSize().height};
  setContentSize(size);
  background()->setContentSize(size);
  node("gain_way_node")->setContentSize(size);
  node("gain_way_node")->setPosition(middleOf(*this));
}

void GainWayItem::layout(const Value& params) {
  const int type = params["campaignType"].toInt(), chapter = params["chapter"].toInt();
  const bool hasMarks = !params["isActivityItem"];
  const bool isElite = hasMarks && type == CampaignTable::ELITE_STAGE;
  const bool isChallenge = hasMarks && type == CampaignTable::CHALLENGE_STAGE;
  const int tries = model<WorldMap>().triesLeft(params["campaignID"].toInt());
  setTexts({{"super_txt", tr(isChallenge ? "CHALLENGE" : "ELITE")},
            {"left_times", "(" + std::to_string(tries) + "/3)"},
            {"campaign_num", chapter > 0 ? tr("TEAM_CHAPTER", chapter) : ""},
            {"campaign_name", params["campaignName"].text()}});
  setShown({{"super_txt", isElite || isChallenge}, {"left_times", isElite}});

  if (params.has("petFloor")) {
    setTexts({{"super_txt", tr("SKYCITY_LEVEL_TITLE_2")},
              {"campaign_num", tr("SKYCITY_LEVEL_TITLE_1")},
              {"campaign_name", tr("SKYCITY_LEVEL_NORMAL", params["petFloor"].toInt())}});
    setShown({{"super_txt", true}, {"left_times", false}});
  } else if (chapter <= 0) {
    node("campaign_name")->setPosition(node("campaign_name")->position() + Point{0, 40});
  }
  showPicture(params);
}

void GainWayItem::showPicture(const Value& params) {
  const CampaignTable& stages = *tables::campaign;
  const int stage = params["campaignID"].toInt(), type = params["campaignType"].toInt();
  const auto lastOf = [](const std::vector<int>& list) { return list.empty() ? 0 : list.back(); };
  const int leader = lastOf(stages.monsterDisplay(stage));
  if ((type == CampaignTable::NORMAL_STAGE || type == CampaignTable::ELITE_STAGE) && leader > 0) {
    node("campaign_icon")->setContentSize({65, 65});
    setAvatarBorder(
        leader, *node("campaign_icon"),
        {.color = lastOf(stages.monsterQuality(stage)), .star = lastOf(stages.monsterStar(stage))});
  } else {
    showIcon(params["icon"].text());
  }
}

void GainWayItem::showIcon(const std::string& path) {
  if (path.empty()) return;
  Node& place = *node("campaign_icon");
  Sprite& icon = addPicture(place, path, {0.5f, 0.5f}, middleOf(place));
  icon.setScale(std::min(place.contentSize().width / icon.contentSize().width,
                         place.contentSize().height / icon.contentSize().height));
}

bool isStageReached(int stage) {
  const WorldMap& world = model<WorldMap>();
  switch (tables::campaign->campaignType(stage)) {
    case CampaignTable::NORMAL_STAGE:
      return stage <= world.normal_campaign_id;
    case CampaignTable::ELITE_STAGE:
      return stage <= world.super_campaign_id;
    default:
      return world.worldMaps.contains(stage);
  }
}

void goToStage(int stage, const Value& itemComposeID) {
  if (!isStageReached(stage)) return toast(tr("CHAPTER_NOT_AVAILABLE"));
  // Closes only the map: the window that needs the item stays open.
  closeWindows({"map_detail_window", "map_window"});
  openFeature("map_window", {{"isStoneCampaign", true},
                             {"chapter", tables::campaign->chapter(stage)},
                             {"campaignID", stage},
                             {"campaignType", tables::campaign->fightType(stage)},
                             {"itemComposeID", itemComposeID}});
}

}  // namespace vyn
