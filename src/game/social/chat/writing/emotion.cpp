#include "game/social/chat/writing/emotion.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "engine/scene/clip.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"

namespace vyn {

MODEL(Emotion)

size_t EmoticonTable::allCounts() const {
  return std::ranges::count_if(ids(), [this](int id) { return !image(id).empty(); });
}

Emotion::Emotion() {
  for (int id : tables::emoticon->getIds()) {
    if (isUnlocked(id) || tables::emoticon->isShow(id) > 0) emotionList.push_back(id);
  }
}

bool Emotion::isUnlocked(int id) {
  const int item = tables::emoticon->itemID(id);
  return item == 0 || itemCount(item) > 0;
}

Ref<Node> createEmoticon(int id, bool mayMove) {
  const EmoticonTable& table = *tables::emoticon;
  if (table.image(id).empty()) return make<Node>();
  const Ref<Sprite> still = make<Sprite>(table.image(id));
  if (!mayMove || table.isDynamic(id) != 1) return still;
  const Ref<SpineEffect> moving = createEffect(table.path(id), 0.7f);
  if (!moving) return still;

  // The frame hides what an animated emoticon draws beyond its cell.
  const Ref<Sprite> frame = make<Sprite>("windows/chat_window/clip.png");
  frame->setAnchor(0.5f, 0.5f);
  const Ref<Node> emoticon = make<Node>();
  emoticon->setContentSize(still->contentSize());
  ClipNode& clip = emoticon->add(make<ClipNode>(Ref<Node>(frame)));
  clip.setInverted(true);
  clip.setPosition(middleOf(*emoticon));
  clip.add(moving).setPosition(0, -47);
  moving->play({}, true, {}, "halloween");
  return emoticon;
}

}  // namespace vyn
