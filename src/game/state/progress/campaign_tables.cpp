#include "game/state/progress/campaign_tables.h"

#include "names/CampaignType.h"

namespace vyn {

CampaignTable::CampaignTable() {
  parse("campaign", "campaign_id");
  const Column<std::optional<int>> chapterCell{this, "chapter"}, levelCell{this, "open_lv"};
  for (int id : ids()) {
    if (!kind_(id) || !chapterCell(id) || !levelCell(id)) {
      throw Error("campaign: stage " + std::to_string(id) +
                  " needs a chapter, a campaign_type and an open_lv");
    }
    const int level = *levelCell(id);
    levelOfChapter_.try_emplace(*chapterCell(id), level);
    int& min = minLevelOfType_.try_emplace(*kind_(id), level).first->second;
    min = std::min(min, level);
  }
  parse("pet_campaign", "campaign_id", {{"campaign_type", "floor"}, {"item", "item_display"}});
}

int CampaignTable::campaignType(int id) const {
  return isPetStage(id) ? CampaignType::PET : kind_(id).value_or(0);
}

int CampaignTable::fightType(int id) const {
  const int kind = campaignType(id);
  return kind == NORMAL_STAGE || kind == ELITE_STAGE || kind == CHALLENGE_STAGE ? kind - 1 : kind;
}

std::optional<std::string> CampaignTable::icon(int id) const {
  if (isPetStage(id)) return "images/icon/hero_get_way/7.png";
  if (icon_(id).empty()) return {};
  return icon_(id);
}

}  // namespace vyn
