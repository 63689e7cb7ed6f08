#include "game/ui/rewards/get_way.h"

#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"

namespace vyn {

void navigateToHeroGetWay(int way) {
  const HeroGetWayTable& ways = *tables::heroGetWayTable;
  const std::string& window = ways.getWindow(way);
  if (ways.getFuncId(way) && !isFuncOpen(*ways.getFuncId(way))) {
    return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
  }
  if (!hasFeature(window)) return toast(tr("GET_WAY_NOT_OPEN_TIP"));

  openFeature(window, window == "shop" ? Value{{"shop_type", ways.shopType(way)}} : Value());
  if (window == "summon" && guideStep() <= GuideStoryType::GUIDE_SUMMON_FREE_TWO) {
    selfPlayer().sendOperationLog(StatID::ID_CLICK_SUMMON);
  }
}

}  // namespace vyn
