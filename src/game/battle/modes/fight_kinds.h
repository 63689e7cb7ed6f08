#pragma once

#include "names/CampaignType.h"
#include "names/FormationType.h"
#include "names/InstanceType.h"

// What the kinds of fights have in common.
namespace vyn {

// The FormationType under which the player's team for an instance is saved.
inline int getFormationType(int instanceType) {
  switch (instanceType) {
    case InstanceType::INSTANCE:
      return FormationType::INSTANCE;
    case InstanceType::DUNGEON:
      return FormationType::DUNGEON;
    default:
      return FormationType::ARENA;
  }
}

// Whether the fights of a CampaignType are chosen on the campaign's map.
inline bool isMapWindowCampaignType(int campaignType) {
  switch (campaignType) {
    case CampaignType::NORMAL:
    case CampaignType::SUPER:
    case CampaignType::GUILD:
    case CampaignType::CHALLENGE:
      return true;
    default:
      return false;
  }
}

}  // namespace vyn
