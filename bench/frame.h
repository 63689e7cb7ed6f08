#pragma once

#include "bench/bench.h"
#include "engine/graphics/canvas.h"
#include "engine/scene/director.h"

// One frame of the running scene, from its timers to the vertices sent to the graphics card.
class PlayedFrame {
 public:
  void operator()() {
    engine::director().advance(1.0 / 60);
    canvas_.start({1280, 720});
    engine::director().draw(canvas_);
  }
  // Compares a frame with merely transforming its vertices.
  double slowdownOverVertexWork() {
    std::vector<engine::Vertex> vertices(canvas_.vertices().begin(), canvas_.vertices().end()),
        moved;
    return slowdown(std::ref(*this), [&] {
      moved.clear();
      engine::Affine place{0.9f, 0.1f, -0.1f, 0.9f, 20, 10};
      for (const engine::Vertex& vertex : vertices) {
        moved.push_back({place(vertex.at), vertex.picture, vertex.color});
      }
    });
  }

 private:
  engine::Canvas canvas_{{1280, 720}};
};
