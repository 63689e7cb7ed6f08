#include "game/home/scenery/background.h"

#include "base/registered.h"
#include "base/storage/database.h"
#include "base/storage/settings.h"
#include "base/windows/base_scene.h"
#include "engine/files/files.h"
#include "engine/scene/particles.h"
#include "engine/scene/skeleton.h"

namespace vyn {
namespace {

constexpr int sunlight = 1, thickSnow = 2, lightSnow = 3;

Ref<Node> sunshine() {
  const std::string path = "skeletons/ui_effect/common_effect_sunshine/common_effect_sunshine";
  if (!files().exists(path + ".json")) return {};
  Ref<Skeleton> light = make<Skeleton>(path);
  if (!light->animations().empty()) light->play(light->animations().front(), true);
  light->setPosition(stageSize().width / 2, stageSize().height / 2);
  return light;
}

Ref<Node> snow(const std::string& name) {
  const std::string path = "skeletons/ui_effect/common_effect_snow/" + name + ".plist";
  if (!files().exists(path)) return {};
  Ref<Particles> flakes = make<Particles>(path);
  flakes->setPosition(stageSize().width, stageSize().height);
  return flakes;
}

}  // namespace

std::optional<HomePicture> homePicture() {
  const auto& registered = Registered<HomePictures>::all();
  if (registered.empty()) return {};
  const HomePictures& pictures = registered.back();
  const std::vector<HomePicture> all = pictures.all();
  int id = pictures.chosen();

  auto ofSeason =
      std::ranges::find_if(all, [](const HomePicture& picture) { return picture.season > 0; });
  Settings& settings = db::record<Settings>();
  if (ofSeason != all.end() && ofSeason->season > settings.getBGCanLoadTime()) {
    id = ofSeason->id;
    // Remembered once the server knows it too; else the next visit tries again.
    pictures.choose(id, doneIfOk(settings, [&settings, season = ofSeason->season] {
                      settings.setBGCanLoadTime(season);
                    }));
  }
  auto found =
      std::ranges::find_if(all, [&](const HomePicture& picture) { return picture.id == id; });
  return found == all.end() ? std::nullopt : std::optional(*found);
}

bool isSnow(int effect) { return effect == thickSnow || effect == lightSnow; }

Ref<Node> homeEffect(int effect) {
  switch (effect) {
    case sunlight:
      return sunshine();
    case thickSnow:
      return snow("xuehua_yuan_particle_texture");
    case lightSnow:
      return snow("xueqian");
    default:
      return {};
  }
}

}  // namespace vyn
