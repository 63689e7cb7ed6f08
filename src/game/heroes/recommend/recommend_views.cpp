#include "game/heroes/recommend/recommend_views.h"

#include <cmath>

#include "game/heroes/recommend/hero_recommend.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {

void showRecommendGroup(LayoutHost& host, int group, const std::string& nameIcon) {
  const std::string& emblem = tables::heroRecommendType->icon(group);
  if (!emblem.empty()) host.picture("emblem")->setPicture(emblem);
  if (!nameIcon.empty()) return host.picture("name_icon")->setPicture(nameIcon);
  host.setTexts({{"group_name", tables::heroRecommendType->name(group)}});
}

void leadToRecommendDetail(LayoutHost& host, Node& node, int tableID) {
  host.onTap(node, [tableID] { model<HeroRecommend>().toRecommendDetailWindow(tableID); },
             {.swallow = false, .limit = {unlimited, 4.99f}});
}

void showRankedHero(LayoutHost& cell, int tableID, int rank) {
  setAvatarBorder(*Hero::uncollected(tableID), *cell.node("icon_container"));
  cell.setTexts({{"rank", rank}});
  leadToRecommendDetail(cell, *cell.node("icon_container"), tableID);
}

void showRecommendPlayer(LayoutHost& host, const Value& player) {
  setPlayerInfoContainer(*host.node("player"), player,
                         {.region = "region_txt", .opensCard = false});
  if (player["guild_id"].integer() <= 0) return;
  host.setTexts({{"guild_name", tr("GUILD") + ": " + player["guild_name"].text()}});
}

int64_t forceOf(const Value& record) {
  return Value(std::ceil(record["force"].number())).integer();
}

}  // namespace vyn
