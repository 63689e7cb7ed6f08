#include "game/ui/icons/blink.h"

#include <filesystem>

#include "engine/files/files.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace vyn {

void startBlinking(Node& card, const std::string& picture) {
  const std::string name = std::filesystem::path(picture).stem().string();
  const std::string lids = "images/home_card/blink/" + name + ".png";
  if (!tables::blink->has(name) || !files().exists(lids)) return;
  Sprite& eyes = card.add(make<Sprite>(lids));
  eyes.setName("eyes");
  eyes.setAnchor(0, 0);
  eyes.setPosition(static_cast<float>(tables::blink->x(name)),
                   static_cast<float>(tables::blink->y(name)));
  eyes.setVisible(false);
  card.setCascadeOpacity(true);
  card.setCascadeColor(true);
  const Action blink = sequence(show(), delay(0.13), hide());
  const double lead = 0.4 * (name.back() % 8);  // two speakers don't blink at the same time
  eyes.run(sequence(delay(lead),
                    forever(sequence(delay(2.6), blink, delay(4.1), blink, delay(0.2), blink))));
}

}  // namespace vyn
