#include "base/widgets/chosen_tab.h"
#include "game/heroes/enchant/fumo_window.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/DistanceType.h"

namespace vyn {
namespace {

// The window "fumo_hero": picks the hero for the window "fumo". Heroes who wear something that can
// still be enchanted come first.
class FumoHeroWindow : public BaseWindow {
  static constexpr std::pair<const char*, int> rows[] = {{"all_btn", DistanceType::ALL},
                                                         {"qianpai_btn", DistanceType::QIANPAI},
                                                         {"zhongpai_btn", DistanceType::ZHONGPAI},
                                                         {"houpai_btn", DistanceType::HOUPAI}};

  void willOpen(const Value&) override {
    heros_ = selfPlayer().getHeros();
    std::ranges::sort(heros_, heroNormalSort);
    std::stable_partition(heros_.begin(), heros_.end(), [](const Ref<Hero>& hero) {
      return !Enchanting::isFullyEnchanted(*hero);
    });
    for (const auto& [name, row] : rows) {
      onTap(name, [this, row = row] { refreshSelectedHeroClass(row); },
            {.sound = "ui_switch_page"});
    }
    refreshSelectedHeroClass(DistanceType::ALL);
  }

  void refreshSelectedHeroClass(int chosen) {
    for (const auto& [name, row] : rows) showChosen(*button(name), row == chosen);
    std::vector<Ref<Hero>> shown = heros_;
    std::erase_if(shown, [chosen](const Ref<Hero>& hero) {
      return chosen != DistanceType::ALL && hero->getDistanceType() != chosen;
    });
    list("hero_list")->scrollTo(0);
    list("hero_list")->show(shown, [this](LayoutHost& cell, const Ref<Hero>& hero) {
      setAvatarBorderWithLevelAndHpNewUI(*hero, *cell.node("avatar"));
      cell.setTexts({{"name", hero->getName()}});
      cell.setShown({{"full", Enchanting::isFullyEnchanted(*hero)}});
      onTap(cell, [this, hero] { pick(hero); }, {.swallow = false, .limit = {unlimited, 0.49f}});
    });
  }

  void pick(const Ref<Hero>& hero) {
    const Ref<Hero> own = selfPlayer().getHero(hero->getHeroID());
    if (own) withWindow<FumoWindow>("fumo", [&](FumoWindow& window) { window.setHero(own); });
    close();
  }

  std::vector<Ref<Hero>> heros_;
};
WINDOW(FumoHeroWindow)

}  // namespace
}  // namespace vyn
