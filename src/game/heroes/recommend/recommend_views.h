#pragma once

#include "base/data/config_table.h"
#include "base/registered.h"
#include "base/windows/layout_host.h"

// What the windows of the recommendations share.
namespace vyn {

// The groups in which heroes are ranked, one for each kind of fight.
struct HeroRecommendTypeTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> nameIcon1{this, "name_icon1"};  // the name as a picture, beside its row
  Column<std::string> nameIcon2{this, "name_icon2"};  // and on the card of a team
  Column<std::string> icon{this, "icon"};
  HeroRecommendTypeTable() { parse("hero_recommend_type", "id"); }
};
TABLE(HeroRecommendTypeTable, heroRecommendType)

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
