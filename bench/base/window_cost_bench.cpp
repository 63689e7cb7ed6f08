#include <cstdlib>
#include <filesystem>

#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/screen.h"
#include "engine/scene/sprite.h"

// What windows cost in memory and in drawing, on a real screen.
namespace vyn {
namespace {

// Offers the opaque windows "front" and "behind".
class Pages {
 public:
  Pages() {
    writeFile(folder_ + "windows/page.layout",
              "picture background \"images/ui/backdrop.png\" size 1280,720\n");
    writeFile(folder_ + "tables/bench/window.pages.tsv",
              "win_name\tclass\tres\topaque\tpriority\n"
              "behind\tBaseWindow\twindows/page\t1\t1\n"
              "front\tBaseWindow\twindows/page\t1\t2\n");
    files().setSearchFolders({folder_, contentFolder(), picturesFolder()});
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    screen_.emplace(1280, 720);
    director().setContentScale(2);
    setUpWindows();
    director().replaceScene(make<BaseScene>());
    director().advance(0);
  }
  ~Pages() {
    endRun();
    std::filesystem::remove_all(folder_);
  }

  // Plays until all pictures are on the card. Returns the draw calls of the last frame.
  double show() {
    size_t calls = 0;
    for (int frame = 0; frame < 3; ++frame) {
      director().advance(1.0 / 60);
      Canvas& canvas = screen_->canvas();
      director().draw(canvas);
      calls = canvas.batches().size();
      screen_->present();
      pictures().settle();
    }
    return static_cast<double>(calls);
  }

 private:
  const std::string folder_ = std::filesystem::temp_directory_path() / "window_cost_bench/";
  std::optional<Screen> screen_;
};

std::vector<std::string> allPictures() {
  std::vector<std::string> paths;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(picturesFolder())) {
    if (entry.path().extension() == ".png") {
      paths.push_back(entry.path().lexically_relative(picturesFolder()));
    }
  }
  std::ranges::sort(paths);
  return paths;
}

Bench tour("megabytes that pictures hold after any window of a tour of them all", 256, [] {
  constexpr size_t perWindow = 20;
  Pages pages;
  const std::vector<std::string> paths = allPictures();
  size_t max = 0;
  for (size_t first = 0; first < paths.size(); first += perWindow) {
    Node& window = *openWindow("front");
    for (size_t i = first; i < std::min(first + perWindow, paths.size()); ++i) {
      window.add(make<Sprite>(paths[i])).setScale(0.1f);
    }
    pages.show();
    closeWindow("front");
    pages.show();
    max = std::max(max, pictures().bytes());
  }
  return static_cast<double>(max >> 20);
});

Bench covered("draw calls of a page over scenery and another page against the page alone", 1, [] {
  Pages pages;
  openWindow("front");
  const double alone = pages.show();
  Node& behind = *openWindow("behind");
  for (Node* below : {&behind, static_cast<Node*>(director().runningScene().get())}) {
    below->add(make<Sprite>("images/startup.png"));
  }
  return pages.show() / alone;
});

}  // namespace
}  // namespace vyn
