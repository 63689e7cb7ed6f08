#include "game/home/bars/home_window.h"

namespace vyn {

// The window "main_scene_left": what is only looked at now and then.
class MainSceneLeftWindow : public HomeWindow {
 public:
  MainSceneLeftWindow() : HomeWindow(HomeBar::Left, {0, -94}, 5, {-130, 0}) {}
};
WINDOW(MainSceneLeftWindow)

}  // namespace vyn
