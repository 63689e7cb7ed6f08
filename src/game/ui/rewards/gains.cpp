#include "game/ui/rewards/gains.h"

#include "base/tables/misc.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "game/ui/rewards/reward_row.h"

namespace vyn {
namespace {

struct Tile {
  Node& icon;
  Label& name;
};

std::vector<Tile> addTiles(ScrollView& row, const std::vector<Reward>& rewards, const char* style) {
  constexpr float side = 92, top = 24;
  const auto [room, height] = row.contentSize();
  const float inView = static_cast<float>(std::clamp<size_t>(rewards.size(), 1, 4));
  const float gap = (room - side * inView) / (inView + 1);
  std::vector<Tile> tiles;
  float x = gap;
  for (const Reward& reward : rewards) {
    const float middle = x + side / 2;
    Node& icon = row.add(make<Node>());
    icon.setContentSize({side, side});
    icon.setAnchor(0.5f, 0.5f);
    icon.setPosition(middle, height - top - side / 2);
    showRewards(icon, {reward});
    // A plain picture has no place for a number.
    Label& name = row.add(make<Label>(reward.picture.empty() ? reward.name() : reward.text()));
    name.setStyle(style);
    name.setFontSize(21);
    name.setWrapWidth(std::min(side + gap - 8, 200.f));
    name.setAlign(Align::Center);
    name.setAnchor(0.5f, 1);
    name.setPosition(middle, height - top - side - 12);
    tiles.push_back({icon, name});
    icon.setName("reward_" + std::to_string(tiles.size()));
    x += side + gap;
  }
  row.setLength(std::max(x, room));
  return tiles;
}

}  // namespace

void showNamedRewards(ScrollView& row, const std::vector<Reward>& rewards) {
  addTiles(row, rewards, "body");
}

void showGains(ScrollView& row, const std::vector<Reward>& gains) {
  double wait = 0;
  for (const auto& [icon, name] : addTiles(row, gains, "gain")) {
    wait += tables::misc->awardShowTime;
    name.setVisible(false);
    name.run(sequence(delay(wait + 0.1), show()));
    icon.setScale(0);
    icon.run(sequence(delay(wait), scaleTo(0.1, 1.1f), scaleTo(0.1, 1)));
  }
}

}  // namespace vyn
