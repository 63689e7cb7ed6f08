#include "game/heroes/list/preset_list.h"

#include "base/names/window_names.h"
#include "game/ui/window.h"
#include "names/PresetHeroType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"
#include "names/ui_align.h"

namespace vyn {

static int presetCount() { return static_cast<int>(model<SavedTeams>().getSaveTeams().size()); }

static int maxPresetNum() { return SavedTeams::maxTeams(selfPlayer().vip); }

std::string presetCountText() { return tr("PRESET_MEMBER_NUM", presetCount(), maxPresetNum()); }

void beginPreset() {
  if (presetCount() >= maxPresetNum()) return toast(tr("PRESET_MEMBER_IS_MAX_NUM"));
  openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::HERO_PRESET},
                                         {"presetHeroType", PresetHeroType::NEW_TEAM},
                                         {"presetHeroIndex", presetCount()}});
}

void adjustPreset(const SavedTeams::Team& team) {
  std::vector<int64_t> selected;
  for (const Ref<Hero>& hero : team.team) selected.push_back(hero->getHeroID());
  std::vector<Ref<Pet>> pets;
  if (team.pet) pets.push_back(team.pet);
  openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::HERO_PRESET},
                                         {"presetHeroType", PresetHeroType::ADJUST_TEAM},
                                         {"presetHeroIndex", team.place},
                                         {"selected", selected},
                                         {"preHeros", team.team},
                                         {"prePet", pets}});
}

void offerToDeletePreset(BaseWindow& asker, const SavedTeams::Team& team) {
  auto remove = [place = team.place] {
    SavedTeams& teams = model<SavedTeams>();
    teams.removeTeam(place,
                     {teams, [](int, const Value&) { dispatchEvent(event::HERO_PRESET_REFRESH); }});
  };
  asker.confirm(tr("PRESET_TEAM_DELETE", team.teamName), remove, {{"align", ui_align::CENTER}});
}

}  // namespace vyn
