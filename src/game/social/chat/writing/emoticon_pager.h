#pragma once

#include "base/windows/layout_host.h"
#include "engine/scene/clip.h"

namespace vyn {

// The panel from which emoticons are picked, with pages that are swiped. The host's layout has
//
//   emotion_container   the panel, hidden until the button is tapped
//   emotion_scroll      in it, the place of one page
//   point_pos           in it, the middle of the pages' dots
//   emotion_cover       below it; a tap on it puts the panel away
class EmoticonPager : public ClipNode {
 public:
  struct Grid {
    size_t columns;  // of two rows
    Point first;     // the lower left corner of the first emoticon's cell
    Point step;
    bool wraps = false;  // the first page follows the last
    bool moves = false;  // else all are still pictures
  };
  // `pick` gets the id of an emoticon that the player may send.
  static Ref<EmoticonPager> addTo(LayoutHost& host, std::string_view button, const Grid& grid,
                                  std::function<void(int id)> pick);
  EmoticonPager(LayoutHost& host, const Grid& grid, std::function<void(int id)> pick);

  void open();
  void close() { host_.setShown({{"emotion_container", false}, {"emotion_cover", false}}); }

 private:
  // Pages lie side by side on a strip, in slots without end where they wrap.
  int pageOf(int slot) const;
  bool hasSlot(int slot) const { return grid_.wraps || (slot >= 0 && slot < pages_); }
  void fillSlot(int slot);
  Ref<Node> createEmotion(int id);
  void swipe(const Touch& touch);
  void turnTo(int slot);
  void updatePointShow();

  LayoutHost& host_;
  const Grid grid_;
  const std::function<void(int id)> pick_;
  const int pages_;
  int slot_ = 0;
  Node& strip_ = add(make<Node>());
};

}  // namespace vyn
