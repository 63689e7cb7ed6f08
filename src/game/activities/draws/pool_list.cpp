#include "game/activities/draws/pool_list.h"

#include "base/tables/item.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr float icon = 86, step = 114, lineHeight = 104;
constexpr size_t inLine = 6;

void showFace(Node& place, int hero, bool isOwned) {
  setAvatarBorderNewUI(hero, place);
  addTips(place, {{"id", hero}});
  if (!isOwned) return;
  const Ref<Label> mark = createLabel(tr("MULTISKIN_OWN_TEXT"), "outlined");
  mark->setOutline({36, 138, 25}, 2);
  mark->setAnchor(0.5f, 0);
  mark->setPosition(icon / 2, 2);
  place.add(mark, 20);
}

}  // namespace

int heroOfPrize(int item) { return Reward{item}.isHero() ? item : tables::item->heroID(item); }

void PoolListWindow::addPrizes(const std::vector<Reward>& prizes, bool marksOwned) {
  for (size_t from = 0; from < prizes.size(); from += inLine) {
    const Ref<Node> line = make<Node>();
    line->setContentSize({width, lineHeight});
    for (size_t i = from; i < std::min(prizes.size(), from + inLine); ++i) {
      Node& place = line->add(make<Node>());
      place.setContentSize({icon, icon});
      place.setPosition(static_cast<float>(i - from) * step + 16, lineHeight - icon - 4);
      const int hero = heroOfPrize(prizes[i].id);
      if (hero == 0) {
        showRewards(place, {prizes[i]});
      } else {
        showFace(place, hero, marksOwned && selfPlayer().getHeroIgnoreAwaken(hero));
      }
    }
    addRow(line);
  }
}

}  // namespace vyn
