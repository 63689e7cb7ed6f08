#include <cmath>

#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

// 10,000 sprites of one sheet that move or turn, against their vertices written straight into a
// buffer. Both sides stop at the filled buffer: what the graphics card does with it is the same.
namespace {
using namespace engine;

constexpr int sprites = 10000, side = 8, sheetSide = 64;
constexpr Size screen{1280, 720};

Point placeOf(int sprite, int step) {
  return {static_cast<float>((sprite * 37 + step) % 1270),
          static_cast<float>((sprite * 91 + step) % 710)};
}

float angleOf(int sprite, int step) { return static_cast<float>((sprite + step) % 360); }

Rect frameOf(int sprite) { return {static_cast<float>(sprite % 8 * side), 0, side, side}; }

// The least that must be done to show them.
class Squares {
 public:
  void write(int step, bool turning) {
    Vertex* vertex = vertices_.data();
    uint16_t* index = indices_.data();
    for (int i = 0; i < sprites; ++i) {
      Point across{side, 0};
      if (turning) {
        const float angle = -angleOf(i, step) * 3.14159265f / 180;
        across = Point{std::cos(angle), std::sin(angle)} * side;
      }
      const Point at = placeOf(i, step), up{-across.y, across.x};
      const Rect area = frameOf(i);
      *vertex++ = {at, {area.x, area.top()}, {}};
      *vertex++ = {at + across, {area.right(), area.top()}, {}};
      *vertex++ = {at + up, {area.x, area.y}, {}};
      *vertex++ = {at + across + up, {area.right(), area.y}, {}};
      for (int corner : {0, 1, 2, 2, 1, 3}) *index++ = static_cast<uint16_t>(4 * i + corner);
    }
    keep(vertices_);
  }

 private:
  std::vector<Vertex> vertices_ = std::vector<Vertex>(4 * sprites);
  std::vector<uint16_t> indices_ = std::vector<uint16_t>(6 * sprites);
};

double measure(bool turning) {
  director().setContentScale(1);
  Ref<Node> root = make<Node>();
  Ref<Texture> sheet =
      make<Texture>(sheetSide, sheetSide, std::vector<uint8_t>(sheetSide * sheetSide * 4, 200));
  sheet->setGpuState(Texture::GpuState::Picture);  // as from the second frame on
  for (int i = 0; i < sprites; ++i) {
    root->add(make<Sprite>(Frame{sheet, frameOf(i), false, {}, {side, side}}));
  }
  Canvas canvas(screen);
  Squares squares;
  int step = 0;
  const double ratio = slowdown(
      [&] {
        ++step;
        int i = 0;
        for (const Ref<Node>& sprite : root->children()) {
          sprite->setPosition(placeOf(i, step));
          if (turning) sprite->setRotation(angleOf(i, step));
          ++i;
        }
        canvas.start(screen);
        root->visit(canvas, {}, {});
      },
      [&] { squares.write(++step, turning); });
  endRun();
  return ratio;
}

Bench moving("10,000 moving sprites against their corners", 11, [] { return measure(false); });
Bench turning("10,000 turning sprites against their corners", 4, [] { return measure(true); });

}  // namespace
