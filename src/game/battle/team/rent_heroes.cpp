#include "game/battle/team/rent_heroes.h"

#include "base/names/window_names.h"
#include "base/windows/window_manager.h"
#include "game/battle/team/team_sources.h"

namespace vyn {

void selectTeamWithRent(Object& asker, Value params, std::function<void()> opening) {
  const auto& lenders = Registered<HeroLender>::all();
  const auto open = [&lenders, params, opening](int code, const Value&) mutable {
    const bool canHire = code == error::OK;
    params.set("isMercenary", canHire);
    params.set("allTeamHeros",
               rentableHeros(canHire ? lenders.front().getAllTeamHeros() : Value()));
    if (opening) opening();
    openWindow(WindowName::SelectTeamWnd, params);
  };
  const Done loaded{asker, open};
  if (lenders.empty()) return loaded(error::ERROR);
  lenders.front().loadAllTeamHeros({{"campaign_type", params["campaignType"]}}, loaded);
}

}  // namespace vyn
