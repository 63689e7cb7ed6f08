#pragma once

#include "base/widgets/price_button.h"
#include "base/windows/base_window.h"
#include "game/events/common/point_track.h"

namespace vyn {

// The player's progress on a track.
struct TrackPlace {
  int points = 0;
  int awardStepNormal = 0, awardStepSpecial = 0;  // the last levels that were paid
};

// Fills "lev_txt", "point_txt", the gauge "progress" and the list `levels`, whose cells have "num",
// "item_container_1" and "_2", "shadow_1" and "_2", "is_signed_1" and "_2". The button `unlock`,
// which leads to the special gifts, disappears once they are unlocked.
void showPointTrack(LayoutHost& host, const PointTrack& track, const TrackPlace& place,
                    std::string_view levels, std::string_view unlock);
// What the next level costs; nothing at the last one.
void showPriceOfLevel(PriceButton& button, const PointTrack& track, int points);
// Offers the points that are missing to the next level for crystals, and buys them.
void buyNextLevel(BaseWindow& window, const PointTrack& track, int points,
                  std::function<void(int points)> buy);

}  // namespace vyn
