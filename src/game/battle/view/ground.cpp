#include "game/battle/view/ground.h"

#include <filesystem>

#include "engine/scene/skeleton.h"
#include "game/battle/rules/battle_table.h"

namespace vyn {

std::string groundPicture(const std::string& name) {
  return name.ends_with(".png") ? name : "images/maps/map_images/" + name + ".png";
}

void addAmbientEffects(Node& ground, const std::string& picture) {
  const std::string& kind = tables::ground->moves(std::filesystem::path(picture).stem().string());
  if (kind.empty()) return;
  Skeleton& moving = ground.add(make<Skeleton>("skeletons/grounds/" + kind));
  moving.setPosition(ground.contentSize().width / 2, ground.contentSize().height / 2);
  moving.play("texiao", true);
}

}  // namespace vyn
