#pragma once

#include "base/windows/layout_host.h"
#include "game/arenas/academy/academy_arena.h"

// What the windows of the academy arena share.
namespace vyn {

// Fills the labels "summon_point", "agility_point" and "agility_point_inc".
void showRecruitingPoints(LayoutHost& window);

// Sets the gauge "hp_bar" below `slot`. It stays full until the server has sent the hero's health.
void showRecruitHealth(Node& slot, int tableID);
// Fills the slots "hero1", "hp1" and so on of a row.
void showRecruits(LayoutHost& row, const std::vector<int>& tableIDs);

// Tabs that are found by their names. The chosen one takes no taps; the first is chosen at once.
struct NamedTab {
  const char *name, *text;
};
void setNamedTabs(LayoutHost& window, std::string_view bar, const std::vector<NamedTab>& tabs,
                  std::function<void(size_t tab)> show);
// The tabs "filters": all heroes, or those of the front, middle or back row.
void setRowFilters(LayoutHost& window, std::vector<int> tableIDs,
                   std::function<void(const std::vector<int>& tableIDs)> show);

}  // namespace vyn
