#include "game/events/common/point_track_view.h"

#include "base/tables/translation.h"
#include "base/text/progress.h"
#include "base/widgets/cell_list.h"
#include "base/windows/toast.h"
#include "engine/widgets/gauge.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "game/ui/rewards/item_tips.h"
#include "names/ColorMode.h"
#include "names/ui_align.h"

namespace vyn {

void showPointTrack(LayoutHost& host, const PointTrack& track, const TrackPlace& place,
                    std::string_view levels, std::string_view unlock) {
  const int reached = track.levelAt(place.points);
  const PointTrack::Progress progress = track.progressAt(place.points);
  host.setTexts({{"lev_txt", reached}, {"point_txt", progressText(progress.done, progress.span)}});
  host.node<Gauge>("progress")->setPercent(progress.percent());

  const bool hasItem = itemCount(track.unlockItem) > 0;
  host.node(unlock)->setVisible(!hasItem);
  host.list(levels)->showCount(track.levels, [=](LayoutHost& cell, size_t index) {
    const int level = static_cast<int>(index) + 1;
    const bool isReached = level <= reached;
    cell.setTexts({{"num", level}});
    const PointTrack::Gift normal = track.normal(level), special = track.special(level);
    setItemAndAddTips(*cell.node("item_container_1"), normal.item, normal.count);
    setItemAndAddTips(*cell.node("item_container_2"), special.item, special.count);
    cell.setShown({{"shadow_1", !isReached},
                   {"shadow_2", !isReached || !hasItem},
                   {"is_signed_1", isReached && level <= place.awardStepNormal},
                   {"is_signed_2", isReached && level <= place.awardStepSpecial}});
  });
}

void showPriceOfLevel(PriceButton& button, const PointTrack& track, int points) {
  const int missing = track.pointsMissing(points);
  button.setMoney("crystal");
  if (missing > 0) return button.setPrice(track.price(missing));
  button.hidePrice();
}

void buyNextLevel(BaseWindow& window, const PointTrack& track, int points,
                  std::function<void(int points)> buy) {
  const int missing = track.pointsMissing(points);
  if (missing == 0) return toast(tr("BEACH_DETAIL_TXT_8"));
  const int price = track.price(missing);
  offer(window,
        {.cost = {{CRYSTAL_ICON, price}},
         .words = tr("BEACH_DETAIL_UNLOCK", price, track.levelAt(points) + 1),
         .colorMode = ColorMode::ACTIVITY,
         .settings = {{"align", ui_align::CENTER}}},
        [buy = std::move(buy), missing] { buy(missing); });
}

}  // namespace vyn
