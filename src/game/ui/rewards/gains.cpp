#include "game/ui/rewards/gains.h"

#include "base/tables/misc.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "game/ui/rewards/reward_row.h"

namespace vyn {

void showGains(ScrollView& row, const std::vector<Reward>& gains) {
  constexpr float width = 150, side = 92, top = 24;
  const auto [room, height] = row.contentSize();
  const float whole = width * static_cast<float>(gains.size());
  float x = std::max((room - whole) / 2, 0.f);
  double wait = 0;
  for (int number = 0; const Reward& gain : gains) {
    Node& tile = row.add(make<Node>());
    tile.setContentSize({width, height});
    tile.setAnchor(0.5f, 0.5f);
    tile.setPosition(x + width / 2, height / 2);
    x += width;
    Node& icon = tile.add(make<Node>());
    icon.setContentSize({side, side});
    icon.setAnchor(0.5f, 0.5f);
    icon.setPosition(width / 2, height - top - side / 2);
    Reward bare = gain;
    bare.count = 0;  // the name says it
    showRewards(icon, {bare});
    icon.setName("reward_" + std::to_string(++number));
    Label& name = tile.add(make<Label>(gain.text()));
    name.setStyle("gain");
    name.setFontSize(21);
    name.setWrapWidth(width - 8);
    name.setAlign(Align::Center);
    name.setAnchor(0.5f, 1);
    name.setPosition(width / 2, height - top - side - 12);
    wait += tables::misc->awardShowTime;
    name.setVisible(false);
    name.run(sequence(delay(wait + 0.1), show()));
    icon.setScale(0);
    icon.run(sequence(delay(wait), scaleTo(0.1, 1.1f), scaleTo(0.1, 1)));
  }
  row.setLength(std::max(x, room));
}

}  // namespace vyn
