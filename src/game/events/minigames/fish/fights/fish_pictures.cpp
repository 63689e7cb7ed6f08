#include "game/events/minigames/fish/fights/fish_pictures.h"

#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/text/format.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/ui/icons/item_icon.h"

namespace vyn {
namespace {

std::string pathOf(const char* kind, int fish) {
  return format("windows/activities/1226/%s/%d.png", kind, fish);
}

}  // namespace

Ref<Node> showFish(Node& place, int fish, float scale) {
  place.removeAllChildren();
  Ref<Node> card = make<SpriteLoader>(pathOf("fish", fish), DefaultImageType::QUESTION_MARK);
  card->setAnchor(0.5f, 0.5f);
  card->setPosition(middleOf(place));
  card->setScale(scale);
  place.addChild(card);
  return card;
}

void showFishIcon(Node& place, int fish, bool gray, int quality) {
  place.removeAllChildren();
  setSpriteBorder(
      place, pathOf("fish_icon", fish),
      {.quality = quality ? quality : tables::activityFish->rarity(fish), .gray = gray});
}

void showFishSkill(Node& place, int fish) {
  place.removeAllChildren();
  setSpriteBorder(place, pathOf("skill_icon", fish), {.skillStyle = true});
}

}  // namespace vyn
