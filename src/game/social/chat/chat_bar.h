#pragma once

#include "base/vyn.h"
#include "engine/scene/clip.h"
#include "engine/scene/sprite.h"

namespace vyn {

// The way into the chat: an icon with a mark for what is unread, and beside it a strip that shows
// the newest line for a moment. Of what came while the chat was open, it shows the last afterwards.
class ChatBar : public Node {
 public:
  // Both may be left out.
  explicit ChatBar(Ref<Sprite> background = {}, Ref<Node> chatIcon = {});

  void setWidth(float width);
  void registerListeners();
  void showMessage();
  void removeMessage();

 private:
  float halfIcon() const { return icon_->contentSize().width / 2; }

  Ref<Sprite> background_;
  Ref<Node> icon_;
  Ref<ClipNode> clip_ = make<ClipNode>(Size());
  bool isChatOpen_ = false, isPending_ = false;
  Timer showing_, removal_;
};

}  // namespace vyn
