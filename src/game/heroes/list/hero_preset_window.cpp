#include "base/names/window_names.h"
#include "game/heroes/list/collect_tabs.h"
#include "game/heroes/list/preset_list.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "hero_preset": the saved teams, as one tab of the collection. The other tabs are
// handed back to its `callback`, and leaving it leaves the collection too.
class HeroPresetWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    highlightCollectTab(*this, CollectTab::Preset);
    button("button_preset")->touch().setEnabled(false);
    setShown({{"button_recommend", isFuncOpen(FunctionID::ID_RECOMMEND)}});
    onTap("button_recommend", [this] { handBack(CollectTab::Recommend); });
    onCollectTabs(*this, [this](int tab) {
      closeHeroCollectWnd = false;
      if (!callback_.isFunction() && !WindowManager::get().isWindowOpen(listBelow())) return;
      handBack(tab);
      close();
    });
    onTap("btn_set", beginPreset);
    listen(event::HERO_PRESET_REFRESH, *this, [this](const Event&) { showState(); });
  }

  void willClose(const Value&) override {
    if (closeHeroCollectWnd) closeWindow(listBelow());
  }

  static std::string_view listBelow() {
    return WindowManager::get().isWindowOpen("hero_collect") ? "hero_collect"
                                                             : WindowName::heroCollectWnd;
  }

  void handBack(int tab) const {
    if (callback_.isFunction()) callback_(tab);
  }

  void showState() override {
    setTexts({{"btn_set", presetCountText()}});
    list("list")->show(
        model<SavedTeams>().getSaveTeams(), [this](LayoutHost& row, const SavedTeams::Team& team) {
          row.setTexts({{"text_name", team.teamName}});
          setTeam(*row.node("hero_list"), team.team, {},
                  {.petPlace = TeamStrip::PetPlace::None, .cell = 120, .gap = 20, .isNew = false});
          row.onTap("btn_adjust", [team] { adjustPreset(team); });
          row.onTap("btn_delete", [this, team] { offerToDeletePreset(*this, team); });
        });
  }

  Value callback_;
  bool closeHeroCollectWnd = true;
};
WINDOW(HeroPresetWindow)

}  // namespace
}  // namespace vyn
