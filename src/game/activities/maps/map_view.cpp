#include "game/activities/maps/map_view.h"

#include <numbers>

#include "base/pictures/sprite_loader.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/gauge.h"
#include "game/activities/maps/stage_map.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/window.h"
#include "names/DefaultImageType.h"

namespace vyn {
namespace {

constexpr double frame = 1. / 30;

Action trembling() {
  return sequence(rotateTo(2 * frame, -18), rotateTo(3 * frame, 9), rotateTo(3 * frame, 0),
                  rotateTo(2 * frame, -14), rotateTo(5 * frame, 9), rotateTo(3 * frame, 0));
}

void actOnMap(Node& point, Action action, std::function<void()> done) {
  point.touch().setEnabled(false);
  point.run(sequence(std::move(action), call([&point, done = std::move(done)] {
                       point.touch().setEnabled(true);
                       if (done) done();
                     })));
}

std::string pointName(int stage) { return "point" + std::to_string(stage); }

}  // namespace

Point placeOf(const MapStageTable& stages, int stage) {
  return {static_cast<float>(stages.posX(stage)), static_cast<float>(stages.posY(stage))};
}

BaseNode& addMapPoint(Node& map, const std::string& layout, const MapStageTable& stages,
                      int stage) {
  BaseNode& point = addLayout(map, layout);
  point.setName(pointName(stage));
  point.setAnchor(0.5f, 0.5f);
  point.setPosition(placeOf(stages, stage));
  if (point.nodeByName("name")) point.setTexts({{"name", stages.campaignName(stage)}});
  const Ref<Sprite> card =
      make<SpriteLoader>(stages.avatar(stage), DefaultImageType::CAMPAIGN_CARD);
  card->setAnchor(0.5f, 0.5f);
  point.node("start")->addChild(card);
  return point;
}

void addRoad(Node& map, const Road& road) {
  const Point way = road.to - road.from;
  const Ref<Gauge> line = make<Gauge>(road.picture);
  line->setAnchor(0, 0.5f);
  line->setPosition(road.from);
  line->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  const float whole = 100 * std::hypot(way.x, way.y) / line->contentSize().width;
  line->setPercent(road.grows ? 0 : whole);
  map.addChild(line, -1);
  if (!road.grows) return;
  line->run(count(1, 0, whole,
                  [&line = *line](double part) { line.setPercent(static_cast<float>(part)); }));
}

void popIn(Node& point, std::function<void()> done) {
  point.setScale(0);
  point.setOpacity(0);
  const Action hop = sequence(scaleTo(frame, 0.21f), scaleTo(3 * frame, 1.155f), delay(3 * frame),
                              scaleTo(2 * frame, 1));
  actOnMap(point, sequence(together(fadeIn(2 * frame), hop), trembling()), std::move(done));
}

void tremble(Node& point, std::function<void()> done) {
  actOnMap(point, trembling(), std::move(done));
}

void bob(Node& arrow) { arrow.run(forever(sequence(moveBy(1, {0, -35}), moveBy(1, {0, 35})))); }

int ownedSkins(const std::vector<int>& skins) {
  return static_cast<int>(
      std::ranges::count_if(skins, [](int skin) { return selfPlayer().hasSkin(skin); }));
}

void showMapSkins(Node& row, const std::vector<int>& skins) {
  std::vector<Reward> icons;
  for (int skin : skins) icons.push_back({skin});
  showRewards(row, icons, {.align = 0});
  for (int i = 1; int skin : skins) {
    Node& icon = *row.find("reward_" + std::to_string(i++));
    if (selfPlayer().hasSkin(skin)) continue;
    icon.setCascadeOpacity(true);
    icon.setOpacity(90);
  }
}

int AwardBags::next() const {
  const auto open = std::ranges::find(steps, false, &Step::isTaken);
  return open == steps.end() ? 0 : static_cast<int>(open - steps.begin()) + 1;
}

bool AwardBags::isDue() const {
  return next() != 0 && steps[static_cast<size_t>(next()) - 1].need <= reached;
}

LayoutHost& showAwardBags(Node& place, const std::string& layout, const AwardBags& bags) {
  place.removeAllChildren();
  BaseNode& panel = addLayout(place, layout);
  const int whole = bags.steps.empty() ? 1 : bags.steps.back().need;
  fillBar(*panel.node("bar"), static_cast<double>(bags.reached) / whole);
  for (int number = 0; const AwardBags::Step& step : bags.steps) {
    const std::string name = std::to_string(++number);
    const Ref<Sprite> bag = panel.nodeByName("bag_" + name).as<Sprite>();
    if (!bag) continue;
    bag->setPicture(step.isTaken ? "images/maps/bag_open.png" : "images/maps/bag_closed.png");
    setGray(*bag, !step.isTaken && step.need > bags.reached);
    panel.setTexts({{"need_" + name, step.need}});
    if (bags.isDue() && number == bags.next()) {
      bag->run(forever(sequence(trembling(), delay(0.8))));
      panel.onTap(*bag, [claim = bags.claim, number] { claim(number); });
    } else {
      addGiftTips(*bag, step.content);
    }
  }
  return panel;
}

}  // namespace vyn
