#pragma once

#include <deque>

#include "engine/core/value.h"
#include "engine/scene/clip.h"

namespace vyn {

// Lines that fly across the screen from right to left, each in one of five lanes.
class Barrage : public engine::ClipNode {
 public:
  Barrage();

  // {region, player_name, msg}. It waits until a lane is free.
  void queue(const engine::Value& record);
  void clearBarrages();

 private:
  int generateBarrageLine() const;  // 0 when all are busy
  void addNewBarrage();

  std::deque<engine::Value> waiting_;
};

}  // namespace vyn
