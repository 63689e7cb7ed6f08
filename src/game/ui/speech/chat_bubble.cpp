#include "game/ui/speech/chat_bubble.h"

#include "base/look_up.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/translation.h"
#include "engine/scene/label.h"
#include "game/ui/speech/chat_bubble_table.h"

namespace vyn {

void addBubbleFrame(Node& node, int bubbleID) {
  constexpr float left = 37, bottom = 25, right = 37, top = 24;
  constexpr Point arrowOffset{41, -37};
  const Size size = node.contentSize();
  const std::string name = std::to_string(bubbleID) + ".png";

  SpriteLoader::Settings settings{.size = {size.width + left + right, size.height + bottom + top}};
  const std::vector<double>& insets = tables::chatBubble->capInsets(bubbleID);
  auto inset = [&](int position) { return static_cast<float>(nth(insets, position)); };
  if (!insets.empty()) settings.capInsets = {inset(1), inset(2), inset(3), inset(4)};
  SpriteLoader& background = node.add(make<SpriteLoader>(
      "images/bubble/bg/" + name, DefaultImageType::BUBBLE_BG, std::move(settings)));
  background.setPosition(-left, -bottom);

  SpriteLoader& arrow =
      node.add(make<SpriteLoader>("images/bubble/arrow/" + name, DefaultImageType::BUBBLE_ARROW));
  arrow.setAnchor(1, 1);
  arrow.setPosition(arrowOffset.x - left, size.height + top + arrowOffset.y);
}

void setBubble(Node& node, int bubbleID) {
  if (bubbleID <= 0) return;
  addBubbleFrame(node, bubbleID);
  Label& words = node.add(make<Label>(tr("CHAT_BUBBLE_TEXT_4"), 22));
  words.setTextColor({96, 99, 131, 255});
  words.setAnchor(0.5f, 0.5f);
  words.setPosition(middleOf(node));
}

}  // namespace vyn
