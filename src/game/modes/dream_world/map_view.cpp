#include "game/modes/dream_world/map_view.h"

#include <cmath>
#include <numbers>

#include "base/figures/hero_animation.h"
#include "engine/scene/director.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr float cellSize = 150, cellOnStage = 128, rowLift = 25;
constexpr float activeMargin = 11;  // cells
constexpr float minDrag = 50, maxDrag = 1350;
constexpr int figureLayer = 1000, fogLayer = 10000, speechLayer = 10001;

Point cornerOf(GridCell cell) {
  return {(cell.x - 1) * cellSize, (cell.y - 1) * cellSize + rowLift};
}

}  // namespace

DreamMapView::DreamMapView(int floor)
    : floor_(floor), fog_(model<DreamWorld>().mazeFog), drawn_(dreamGrid.size()) {
  fog_.resize(dreamGrid.size());
  setScale(cellOnStage / cellSize);
  addMapScrollNode();
}

Passage DreamMapView::passage(int grid) const {
  if (fog_[grid - 1] != 0) return Passage::Excluded;
  return tables::dreamWorldMapCellTable->passage(cellID(grid),
                                                 model<DreamWorld>().eventAt(grid) != 0);
}

// -- The camera

void DreamMapView::moveCamera(Point to) {
  setPosition(
      std::clamp(to.x, director().designSize().width - dreamGrid.columns * cellOnStage, 0.f),
      std::clamp(to.y, director().designSize().height - dreamGrid.rows * cellOnStage, 0.f));
}

void DreamMapView::focusOnHero(GridCell hero) {
  moveCamera({(5 - hero.x) * cellOnStage, (3 - hero.y) * cellOnStage});
}

void DreamMapView::addMapScrollNode() {
  Node& catcher = add(make<Node>(), fogLayer);
  catcher.setContentSize({10000, 10000});
  TouchArea& area = catcher.touch();
  area.setSwallow(false);
  area.setFilter([this, &area](Point) {
    hasSecondFinger_ = area.isTouched();
    return true;
  });
  area.listen([this](Touch& touch) { drag(touch); });
  area.setWheel([this](float steps) {
    if (isHeld) return;
    moveCamera(position() - Point{0, steps * cellOnStage});
    refreshTouchNode();
    refreshMap();
  });
}

void DreamMapView::drag(Touch& touch) {
  if (touch.phase == Touch::Phase::Began) {
    isDragged_ = false;
    dragStart_ = position();
    if (isHeld) touch.pass();
  } else if (touch.phase == Touch::Phase::Moved) {
    const Point way = touch.point - touch.start;
    const float far = std::max(std::abs(way.x), std::abs(way.y));
    if (isHeld || hasSecondFinger_ || far >= maxDrag || (far <= minDrag && !isDragged_)) return;
    isDragged_ = true;
    moveCamera(dragStart_ + way);
  } else if (std::exchange(isDragged_, false)) {
    refreshTouchNode();
    refreshMap();
  }
}

// -- Which cells are alive

void DreamMapView::refreshTouchNode() {
  const auto isNear = [](float place, float stage) {
    return place >= 1 - activeMargin && place <= stage / cellOnStage + activeMargin;
  };
  for (int grid = 1; grid <= dreamGrid.size(); ++grid) {
    const auto [x, y] = dreamGrid.convertNumToPosition(grid);
    const bool isActive = isNear(position().x / cellOnStage + x, director().designSize().width) &&
                          isNear(position().y / cellOnStage + y, director().designSize().height);
    Drawn& drawn = drawn_[grid - 1];
    if (isActive && !drawn.touchNode) addTouchNode(grid);
    if (isActive || !drawn.touchNode) continue;
    clearSprite(grid);
    drawn.touchNode->removeFromParent();
    if (drawn.fogImage) drawn.fogImage->removeFromParent();
    drawn = {};
  }
}

void DreamMapView::addTouchNode(int grid) {
  const GridCell cell = dreamGrid.convertNumToPosition(grid);
  Node& node = add(drawn_[grid - 1].touchNode = make<Node>(), grid);
  node.setName(format("map_node_%d_%d", cell.x, cell.y));
  node.setContentSize({cellSize, cellSize});
  node.setPosition(cornerOf(cell));
  node.touch().setSwallow(false);
  node.touch().listen([this, grid, cell](Touch& touch) {
    const Point way = touch.point - touch.start;
    const bool isTap = std::max(std::abs(way.x), std::abs(way.y)) < cellSize / 2;
    if (touch.phase == Touch::Phase::Ended && isTap && fog_[grid - 1] == 0) onCellTap(cell);
  });
}

// -- Fog

void DreamMapView::clearFog(GridCell hero) {
  const auto lift = [this](int grid, double seconds) {
    fog_[grid - 1] = 0;
    if (const Ref<Node> image = std::exchange(drawn_[grid - 1].fogImage, {})) {
      image->run(sequence(fadeOut(seconds), removeSelf()));
    }
  };
  lift(dreamGrid.convertPositionToNum(hero), 0);
  for (int grid : dreamGrid.visibleGrids(hero, [this](int grid) { return typeOf(grid) < 0; })) {
    lift(grid, 0.9);
  }
}

// -- Drawing

void DreamMapView::refreshMap() {
  for (int grid = 1; grid <= dreamGrid.size(); ++grid) {
    const Drawn& drawn = drawn_[grid - 1];
    const int event = model<DreamWorld>().eventAt(grid);
    if (drawn.fog != fog_[grid - 1] || drawn.event != event) updateCell(grid);
  }
}

void DreamMapView::updateCell(int grid) {
  if (!dreamGrid.contains(grid) || !drawn_[grid - 1].touchNode) return;
  Drawn& drawn = drawn_[grid - 1];
  drawn.fog = fog_[grid - 1];
  drawn.event = model<DreamWorld>().eventAt(grid);
  clearSprite(grid);
  if (drawn.fog != 0 && !drawn.fogImage) {
    drawn.fogImage = make<Sprite>("windows/dream_world/explore/fog.png");
    drawn.fogImage->setAnchor(0.5f, 0.5f);
    if (grid * 7 % 5 < 2) drawn.fogImage->setScaleX(-1);  // or its clouds would stand in rows
    place(drawn.fogImage, grid, fogLayer, {cellSize / 2, cellSize / 2});
  }
  const bool hasEvent = drawn.event != 0;
  const bool showsAll = drawn.fog == 0 && (typeOf(grid) <= 0 || hasEvent);
  const int layers = std::ssize(tables::dreamWorldMapCellTable->resID(cellID(grid)));
  for (int k = 1; k <= (showsAll ? layers : std::min(layers, 1)); ++k) drawResource(grid, k);
  if (drawn.fog == 0 && hasEvent) drawFigure(grid);
}

void DreamMapView::drawResource(int grid, int k) {
  const DreamWorldMapCellTable& cells = *tables::dreamWorldMapCellTable;
  const int id = cellID(grid);
  const auto& paths = tables::dreamWorldMapResourceTable->path(nth(cells.resID(id), k));
  if (paths.empty()) return;
  Drawn& drawn = drawn_[grid - 1];
  const bool isRevealed = drawn.fog == 0;
  const auto image = make<Sprite>(isRevealed && cells.isBox(id)
                                      ? paths[0]
                                      : getRandomPath(dreamGrid.convertNumToPosition(grid), paths));
  const double scale = nth(cells.resScale(id), k);
  image->setScale(scale == 0 ? 1 : static_cast<float>(scale));
  image->setAnchor(0, 0);
  if (isRevealed && cells.type(id) >= 1 && cells.type(id) <= cells.lastWithShadow) {
    Sprite& shadow = image->add(make<Sprite>("windows/dream_world/explore/box_shadow.png"), -1);
    shadow.setAnchor(0.5f, 0.5f);
    shadow.setPosition(75, 35);
    drawn.box = image;
    drawn.openedBox = nth(paths, 2);
  }
  addSprite(image, grid, k,
            {static_cast<float>(nth(cells.resPosX(id), k)),
             static_cast<float>(nth(cells.resPosY(id), k)) - (k == 1 ? rowLift : 0)});
}

void DreamMapView::drawFigure(int grid) {
  const DreamWorldMapCellTable& cells = *tables::dreamWorldMapCellTable;
  const int id = cellID(grid);
  if (cells.model(id) == 0) return;
  const auto figure = make<HeroAnimation>(0, cells.model(id), cells.modelScale(id), true);
  figure->idle();
  figure->flipX(true);
  const Point foot{cellSize / 2, cellSize * 0.2f};
  addSprite(figure, grid, figureLayer, foot);
  if (cells.modelDialogue(id).empty()) return;
  const Ref<Node> bubble = makeBubble(cells.modelDialogue(id), figure->headPoint().y);
  addSprite(bubble, grid, speechLayer, foot + bubble->position());
}

void DreamMapView::openBox(int grid) {
  const Drawn& drawn = drawn_[grid - 1];
  const Ref<Sprite> box = drawn.box.lock();
  if (box && !drawn.openedBox.empty()) box->setPicture(drawn.openedBox);
}

Ref<Node> DreamMapView::makeBubble(const std::string& text, float height) {
  const auto layout = make<BaseNode>();
  layout->loadRes("windows/dream_world/explore/dialog");
  layout->label("text")->setText(text);
  Node& container = *layout->node("container");
  const Size size{layout->label("text")->contentSize().width + 28, container.contentSize().height};
  container.setContentSize(size);
  layout->node("text")->setPosition(size.width / 2, size.height / 2);
  layout->setName("bubble");
  layout->setPosition(0, height + 5);
  return layout;
}

const std::string& DreamMapView::getRandomPath(GridCell cell,
                                               const std::vector<std::string>& paths) {
  const double count = static_cast<double>(paths.size());
  double v = cell.y * cell.x * cell.x * (count + 5);
  v = std::abs(std::sin(v * v) + std::numbers::pi) * (count + 997);
  // The standard's distributions differ between libraries; this draw doesn't.
  const uint64_t drawn = static_cast<uint64_t>(v * v) * 0x9e3779b97f4a7c15u >> 33;
  return paths[drawn % paths.size()];
}

Point DreamMapView::heroPlace(GridCell cell) {
  return cornerOf(cell) + Point{cellSize / 2, cellSize * 0.2f};
}

void DreamMapView::addHero(const Ref<Node>& figure, GridCell cell) {
  figure->setPosition(heroPlace(cell));
  layer(figureLayer).addChild(figure, depthOf(cell));
}

Node& DreamMapView::layer(int number) {
  Ref<Node>& layer = layers_[number];
  if (!layer) addChild(layer = make<Node>(), number);
  return *layer;
}

void DreamMapView::place(const Ref<Node>& drawing, int grid, int number, Point offset) {
  const GridCell cell = dreamGrid.convertNumToPosition(grid);
  drawing->setPosition(cornerOf(cell) + offset);
  layer(number).addChild(drawing, depthOf(cell));
}

void DreamMapView::addSprite(const Ref<Node>& drawing, int grid, int number, Point offset) {
  place(drawing, grid, number, offset);
  drawn_[grid - 1].sprites.push_back(drawing);
}

void DreamMapView::clearSprite(int grid) {
  for (const Ref<Node>& sprite : std::exchange(drawn_[grid - 1].sprites, {})) {
    sprite->removeFromParent();
  }
}

}  // namespace vyn
