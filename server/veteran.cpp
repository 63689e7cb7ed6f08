#include "server/veteran.h"

#include <cstring>

namespace server {

void makeVeteran(World& world) {
  const auto& registered = vyn::Registered<VeteranPart>::all();
  std::vector<VeteranPart> parts(registered.begin(), registered.end());
  // By name within a stage, so that the veteran doesn't depend on how the program was linked.
  std::ranges::sort(parts, [](const VeteranPart& a, const VeteranPart& b) {
    return a.order != b.order ? a.order < b.order : std::strcmp(a.name, b.name) < 0;
  });
  world.passTime();
  for (const VeteranPart& part : parts) {
    if (world.player["veteran"].has(part.name)) continue;
    try {
      part.add(world.player, world);
    } catch (const Refusal& refusal) {
      throw engine::Error("preparing the veteran's " + std::string(part.name) +
                          " failed with the error code " + std::to_string(refusal.code));
    }
    world.player.edit("veteran").set(part.name, true);
  }
  world.takePushed();
}

void prepare(World& world, const std::string& name, const Value& words) {
  for (const Preparation& preparation : vyn::Registered<Preparation>::all()) {
    if (preparation.name != name) continue;
    world.passTime();
    try {
      preparation.run(words, world.player, world);
      return world.followUp();
    } catch (const Refusal& refusal) {
      throw engine::Error("the preparation '" + name + "' failed with the error code " +
                          std::to_string(refusal.code));
    }
  }
  throw engine::Error("no Preparation is registered as '" + name + "'");
}

}  // namespace server
