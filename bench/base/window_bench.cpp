#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/bench.h"
#include "engine/files.h"
#include "engine/one.h"
#include "engine/places.h"
#include "engine/sprite.h"

#include <filesystem>

namespace vyn {
namespace {

constexpr int cells = 50;

// A window of 50 cells with a text each, from its layout, against the same nodes made by hand.
double openAWindow() {
  const std::string folder = std::filesystem::temp_directory_path() / "window_bench/";
  std::string layout = "node background size 800,600\n";
  for (int i = 0; i < cells; ++i) {
    layout += "  picture cell" + std::to_string(i) +
              " \"images/ui/row.png\" size 70,70 slice 18\n" + "    text count" +
              std::to_string(i) + "$Text$ffffffff,2 \"x12\" font 20\n";
  }
  writeFile(folder + "windows/full.layout", layout);
  writeFile(folder + "tables/window/full.tsv",
            "win_name\tclass\tres\nfull\tBaseWindow\twindows/full\n");
  files().setSearchFolders({folder, contentFolder(), picturesFolder()});
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);

  const double ratio = timesAsLong(
      [] {
        openWindow("full");
        closeWindow("full");
      },
      [] {
        Ref<Node> window = make<Node>();
        for (int i = 0; i < cells; ++i) {
          Sprite& cell = window->add(make<Sprite>("images/ui/row.png"));
          cell.setContentSize({70, 70});
          cell.setSlice(18, 18, 18, 18);
          cell.add(make<Label>("x12", 20.0f)).setOutline({255, 255, 255}, 2);
        }
      });
  endRun();
  std::filesystem::remove_all(folder);
  return ratio;
}

Bench figure("opening and closing a window of 100 nodes against making them by hand", 2,
             openAWindow);

}  // namespace
}  // namespace vyn
