#include "game/modes/campaign/stage_view.h"

#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/widgets/tips.h"
#include "game/ui/icons/hero_icon.h"
#include "names/DefaultImageType.h"

namespace vyn {

Ref<HeroAnimation> makeMonsterFigure(int tableID, float share) {
  const int modelID = tables::hero->modelID(tableID);
  auto figure = make<HeroAnimation>(tableID, modelID, tables::model->uiScale(modelID) * share);
  figure->idle();
  return figure;
}

void showStageModel(Node& container, const std::string& smallBg, int monster, float share) {
  container.removeAllChildren();
  if (!smallBg.empty()) {
    Sprite& place = container.add(make<SpriteLoader>(smallBg, DefaultImageType::SMALL_MAP_BG));
    place.setAnchor(0.5f, 0.5f);
    place.setPosition(middleOf(container));
  }
  if (monster > 0) {
    container.add(makeMonsterFigure(monster, share)).setPosition(middleOf(container).x, 30);
  }
}

void showEnemies(Node& row, const StageEnemies& enemies) {
  row.removeAllChildren();
  const int count = static_cast<int>(enemies.monsters.size());
  for (int i = 0; int monster : enemies.monsters) {
    const bool isBoss = ++i == count;
    const float side = isBoss ? enemies.bossSize : 84;
    Node& slot = row.add(make<Node>());
    slot.setName("enemy_" + std::to_string(i));
    slot.setContentSize({side, side});
    slot.setPosition(96.f * static_cast<float>(i - 1), (84 - side) / 2);
    const int level = nth(enemies.levels, i), quality = nth(enemies.colors, i);
    const HeroLevelIcon look{.color = quality,
                             .star = nth(enemies.stars, i),
                             .level = level,
                             .element = nth(enemies.elements, i)};
    if (enemies.elements.empty()) {
      setAvatarBorderWithLevelAndHp(monster, slot, look);
    } else {
      setAvatarBorderWithLevelAndHpNewUI(monster, slot, look);
    }
    addTips(slot, {{"id", monster},
                   {"lev", level},
                   {"quality", quality},
                   {"isHero", true},
                   {"isBoss", isBoss}});
  }
}

void showStars(LayoutHost& host, int stars) {
  for (int i = 1; i <= 3; ++i) host.node("star" + std::to_string(i))->setVisible(i <= stars);
}

void fillBar(Node& bar, double share) {
  constexpr float narrowest = 16;  // its two round ends
  const float room = bar.parent()->contentSize().width - 2 * bar.position().x;
  const float width = room * static_cast<float>(std::min(share, 1.0));
  bar.setVisible(share > 0);
  bar.setContentSize({std::max(width, narrowest), bar.contentSize().height});
}

}  // namespace vyn
