#pragma once

#include "base/registered.h"
#include "base/windows/layout_host.h"
#include "game/heroes/recommend/recommend_tables.h"

// What the windows of the recommendations share.
namespace vyn {

// Registered by the illusions, for the teams that are recommended against one of them.
struct IllusionStageNames {
  std::string (*name)(int stage);
};

// Fills "emblem", and "name_icon" or without such a picture "group_name".
void showRecommendGroup(LayoutHost& host, int group, const std::string& nameIcon);

// A tap on the node opens what is recommended for the hero.
void leadToRecommendDetail(LayoutHost& host, Node& node, int tableID);
// The same for a cell of the layout "windows/hero_recommend/ranked_hero", which it fills.
void showRankedHero(LayoutHost& cell, int tableID, int rank);

// Face, name, server and guild, into the layout "windows/hero_recommend/player".
void showRecommendPlayer(LayoutHost& host, const Value& player);
int64_t forceOf(const Value& record);  // rounded up

}  // namespace vyn
