#include <chrono>

#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/campus/dormitory/room_view/editor_view.h"

// Dragging asks only about the cells under the piece, so a full room costs no more than its
// drawing.
namespace vyn {
namespace {

double millisecondsOfDragging() {
  constexpr int pieces = 200, frames = 300, chair = 50160005, sofa = 50160006;
  files().setSearchFolders({contentFolder(), picturesFolder()});
  setUpWindows();
  const Ref<BaseScene> scene = make<BaseScene>();
  director().replaceScene(scene);
  director().advance(0);

  const HouseRecord villa = HouseRecord::from({{"table_id", 2}, {"expand_lev", 3}});
  RoomPlan plan(villa.size(), {});
  RoomEditor editor(plan, villa.heroNumLimit(), {});
  editor.initItem(sofa);
  for (int i = 1; i < pieces; ++i) editor.initItem(chair);
  RoomView& room = scene->add(make<RoomView>(plan, villa));
  room.zoom(0.5f);
  double best = unlimited;
  {
    EditorView view(editor, room, [] {});
    view.select(plan.piles(DormPanelType::Floor)[0].key());
    FurnitureNode& held = *room.nodeOf(&editor.selection()->pile);
    PlayedFrame frame;
    Touch finger;
    view.touchPiece(held, finger);
    finger.phase = Touch::Phase::Moved;
    for (int round = 0; round < 5; ++round) {
      const auto start = std::chrono::steady_clock::now();
      for (int i = 0; i < frames; ++i) {
        finger.point = {static_cast<float>(i % 12 * 40 - 240), 0};  // a new cell each time
        view.touchPiece(held, finger);
        frame();
      }
      const std::chrono::duration<double, std::milli> time =
          std::chrono::steady_clock::now() - start;
      best = std::min(best, time.count() / frames);
    }
  }
  room.removeFromParent();
  endRun();
  return relativeToVertexWork(best / 1000);
}

Bench dragging("a frame that drags in a room of 200 pieces", 6, millisecondsOfDragging);

}  // namespace
}  // namespace vyn
