#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/scene/sprite.h"

#include <malloc.h>

#include <filesystem>

namespace vyn {
namespace {

constexpr int cells = 50;

// Offers the window "full": 50 cells with a text each.
class FullWindow {
 public:
  FullWindow();
  ~FullWindow() {
    endRun();
    std::filesystem::remove_all(folder_);
  }
  static void openAndClose() {
    openWindow("full");
    closeWindow("full");
  }

 private:
  const std::string folder_ = std::filesystem::temp_directory_path() / "window_bench/";
};

FullWindow::FullWindow() {
  std::string layout = "node background size 800,600\n";
  for (int i = 0; i < cells; ++i) {
    layout += "  picture cell" + std::to_string(i) +
              " \"images/ui/row.png\" size 70,70 slice 18\n" + "    text count" +
              std::to_string(i) + "$Text$ffffffff,2 \"x12\" font 20\n";
  }
  writeFile(folder_ + "windows/full.layout", layout);
  writeFile(folder_ + "tables/test/extra/window.full.tsv",
            "win_name\tclass\tres\nfull\tBaseWindow\twindows/full\n");
  files().setSearchFolders({folder_, contentFolder(), picturesFolder()});
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);
}

Bench time("opening and closing a window of 100 nodes against making them by hand", 3, [] {
  FullWindow window;
  return slowdown(FullWindow::openAndClose, [] {
    Ref<Node> window = make<Node>();
    for (int i = 0; i < cells; ++i) {
      Sprite& cell = window->add(make<Sprite>("images/ui/row.png"));
      cell.setContentSize({70, 70});
      cell.setSlice(18, 18, 18, 18);
      cell.add(make<Label>("x12", 20.0f)).setOutline({255, 255, 255}, 2);
    }
  });
});

Bench memory("memory after opening and closing it 1,000 times against before", 1.001, [] {
  FullWindow window;
  for (int i = 0; i < 10; ++i) FullWindow::openAndClose();  // what is read once stays
  const double before = static_cast<double>(mallinfo2().uordblks);
  for (int i = 0; i < 1000; ++i) FullWindow::openAndClose();
  return static_cast<double>(mallinfo2().uordblks) / before;
});

}  // namespace
}  // namespace vyn
