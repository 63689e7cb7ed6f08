#include "dev/print_on_screen.h"

#include "base/vyn.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/shapes.h"

namespace vyn {

void printOnScreen(const std::vector<std::string>& lines) {
  const Ref<Scene> scene = director().runningScene();
  if (!scene) return;
  Node& sheet = scene->add(make<ColorLayer>(Color{0, 0, 0, 160}, Size{1000, 500}), 90000);
  sheet.setPosition(140, 110);
  sheet.run(sequence(delay(5), removeSelf()));
  std::string log;
  float y = 0;
  for (const std::string& line : lines) {
    Label& label = sheet.add(make<Label>(line, 18));
    label.setAnchor(0, 0);
    label.setPosition(0, y);
    y += 30;
    log += line + "\n";
  }
  writeFile(host().writableFolder() + "res/battle_report/log.txt", log);
}

}  // namespace vyn
