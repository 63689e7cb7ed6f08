#include "game/ui/speech/marquee.h"

#include "base/text/colors.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"

namespace vyn {

Label& startMarquee(Node& strip, MarqueeLine line) {
  Label& label = strip.add(make<Label>(line.text, line.fontSize));
  label.setTextColor(line.isOwn ? Color{255, 239, 148, 255} : color::WHITE);
  label.setOutline(color::BLACK, 2);
  label.setAnchor(1, 0.5f);
  const float way = strip.contentSize().width + label.contentSize().width;
  label.setPosition(way, line.y);
  const double seconds = line.seconds > 0 ? line.seconds : double{way / line.speed};
  label.run(sequence(moveBy(seconds, {-way, 0}), call([done = std::move(line.done)] {
                       if (done) done();
                     }),
                     removeSelf()));
  return label;
}

}  // namespace vyn
