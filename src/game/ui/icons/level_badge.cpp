#include "game/ui/icons/level_badge.h"

#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "game/state/attributes/conquer_tables.h"
#include "game/state/player/self_player.h"

namespace vyn {

int getLoopBy(int conquerLev, std::optional<int> loopID) {
  int loop = loopID ? *loopID : selfPlayer().conquerLoopID;
  // At the last level the next loop has begun already, but the badge is still that of the old one.
  if (conquerLev == tables::conquerSchoolCampaign->maxLev()) loop = std::max(1, loop - 1);
  if (conquerLev > 0) loop = std::max(1, loop);
  return std::min(tables::misc->conquerSchoolMaxLoop, loop);
}

std::string conquerBadge(int loop) {
  return "images/conquer_lev" + (loop >= 2 ? std::to_string(loop) : "") + ".png";
}

void setLev(Node& container, const LevelBadge& badge) {
  container.removeAllChildren();
  const bool conquered = badge.conquerLev > 0;
  const int loop = conquered ? getLoopBy(badge.conquerLev, badge.loopID) : 0;
  const Point middle = middleOf(container);
  addPicture(container, conquered ? conquerBadge(loop) : "images/level_bg.png", {0.5f, 0.5f},
             middle);

  const int number = conquered ? badge.conquerLev : badge.lev;
  const float squeeze = number >= 100 ? 0.9f : 1;
  Label& label = container.add(make<Label>(std::to_string(number), badge.fontSize * squeeze));
  label.setTextColor(badge.fontColor);
  label.setAnchor(0.5f, 0.5f);
  Point place = middle + (conquered ? Point{0, 1} : Point{-1, 3});
  if (badge.outlineColor && badge.outlineSize > 0) {
    label.setOutline(*badge.outlineColor, badge.outlineSize);
    place = place + Point{1.5f, -2};
  }
  if (loop == 8) place.y += 2;
  label.setPosition(place);
}

void setConquerLev(const Ref<Label>& number, const Ref<Node>& levelBg, const ConquerLevel& level) {
  if (level.conquerLev <= 0 || !number || !levelBg) return;
  Node& parent = *levelBg->parent();
  if (Ref<Node> earlier = parent.childByName(level.badgeName)) earlier->removeFromParent();
  const Point place = levelBg->position() + level.offset;
  Sprite& badge = addPicture(parent, conquerBadge(getLoopBy(level.conquerLev, level.loopID)),
                             {0.5f, 0.5f}, place, 9);
  badge.setName(level.badgeName);
  if (level.scale > 0) badge.setScale(level.scale);
  levelBg->setVisible(false);
  number->setVisible(true);
  number->setZ(10);
  number->setText(std::to_string(level.conquerLev));
  if (level.moveLabel) number->setPosition(place);
}

}  // namespace vyn
