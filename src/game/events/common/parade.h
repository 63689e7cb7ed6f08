#pragma once

#include <functional>

#include "engine/scene/node.h"

namespace vyn {
using engine::Node, engine::Ref;

// A field through which figures pass, one after the other in each lane, to be tapped on their way:
//
//   pond_ = node("pond")->add(make<Parade>(size, Parade::Setup{
//       .lanes = 4, .next = [this] { return fish(); }, .tapped = [this](Parade::Passer& fish)
//       {...}}));
//
// A figure faces right, and its position is its middle. When one has passed, another one follows.
class Parade : public Node {
 public:
  // One on its way. It may have left the field by the time a reply arrives.
  struct Passer : Node {
    int id = 0;
    void turnAway();  // goes off at once, and can't be tapped any more
    void vanish(double seconds = 0.3);

   private:
    friend class Parade;
    std::function<void()> gone_;
    bool isLeaving_ = false;
    float way_ = 1;
  };
  struct Next {
    int id;
    Ref<Node> figure;
    double seconds;  // for the whole way
  };
  struct Setup {
    int lanes = 3;
    engine::Size reach{150, 120};  // the area in which a tap hits one
    std::function<Next()> next;
    std::function<void(Passer& passer)> tapped;
  };
  Parade(engine::Size size, Setup setup);
  // A word that rises from there and fades.
  void say(const std::string& word, engine::Point place);

 private:
  void send(int lane, double passed);  // of its way, from 0 to 1

  const Setup setup_;
};

}  // namespace vyn
