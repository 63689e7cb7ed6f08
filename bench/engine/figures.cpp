#include <chrono>
#include <cstdio>

#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/scene/skeleton.h"

// One frame of 30 mixed figures, from their animation to the vertices sent to the graphics card,
// compared with transforming as many vertices.
namespace {
using namespace engine;

double measure() {
  files().setSearchFolders({engine::contentFolder(), engine::picturesFolder()});
  director().setContentScale(2);
  constexpr const char* names[] = {"wren",  "bram",  "isolde", "orrin",  "kestrel",
                                   "greta", "sable", "ash",    "puddle", "moth"};
  constexpr const char* animations[] = {"idle", "run", "gongji01"};
  Ref<Scene> scene = make<Scene>();
  director().replaceScene(scene);
  for (int i = 0; i < 30; ++i) {
    std::string name = names[i % 10];
    auto& figure = scene->add(make<Skeleton>("skeletons/heroes/" + name + "/" + name));
    figure.play(animations[i / 10], true);
    figure.setPosition(100 + static_cast<float>(i) * 36, 300);
  }
  PlayedFrame frame;
  frame();
  constexpr int frames = 600;
  auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < frames; ++i) frame();
  std::chrono::duration<double, std::micro> passed = std::chrono::steady_clock::now() - start;
  std::printf("a figure takes %.1f microseconds a frame\n", passed.count() / frames / 30);

  const double ratio = frame.slowdownOverVertexWork();
  scene = nullptr;
  endRun();
  return ratio;
}

const Bench figure("30 mixed figures a frame", 20, measure);

}  // namespace
