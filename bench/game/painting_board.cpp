#include <cstdio>
#include <ctime>
#include <filesystem>

#include "base/storage/database.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activity_list.h"
#include "game/events/anniversaries/fourth/painting/cell_picture.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The painting board with a drawing that fills it, from its first opening to the end of the next
// frame.
double measurePaintingBoard() {
  const std::string folder = std::filesystem::temp_directory_path() / "painting_bench/";
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(folder);
  db::init();
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  CellPicture drawing;
  for (int column = 1; column <= CellPicture::columns; ++column) {
    for (int row = 1; row <= CellPicture::rows; ++row) {
      drawing.paint({column, row}, 1 + (column + row) % CellPicture::colors);
    }
  }
  const Value board{{"stage", 7}, {"map", drawing.asMap()}};
  activityList().onLoadActivities(
      {{"list", Value::list({{{"table_id", Activities::FourthAnniversary},
                              {"is_open", 1},
                              {"details", {{"act_paint", board}}}}})}});
  PlayedFrame frame;
  frame();
  const std::clock_t start = std::clock();
  openWindow("fourth_anni_paint");
  frame();
  const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  endRun();
  std::filesystem::remove_all(folder);
  std::printf("it opens in %.1f milliseconds\n", 1e3 * seconds);
  return relativeToVertexWork(seconds);
}

const Bench paintingBoard("opening the full painting board", 3000,
                          [] { return bestOfThree(measurePaintingBoard); });

}  // namespace
}  // namespace vyn
