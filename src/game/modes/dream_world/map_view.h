#pragma once

#include "base/vyn.h"
#include "game/modes/dream_world/dream_tables.h"

namespace vyn {

// One floor of the dream world, its fog, and the camera that the player drags over it. Only cells
// near the screen are drawn, on a few layers that all of them share.
class DreamMapView : public Node {
 public:
  explicit DreamMapView(int floor);

  std::function<void(GridCell)> onCellTap;  // of one that is revealed
  bool isHeld = false;                      // against drags

  int cellID(int grid) const { return tables::dreamWorldMapTable->cellAt(floor_, grid); }
  int typeOf(int grid) const { return tables::dreamWorldMapCellTable->type(cellID(grid)); }
  Passage passage(int grid) const;
  const std::vector<int>& convertMapToArray() const { return fog_; }

  void focusOnHero(GridCell hero);
  void refreshTouchNode();
  void clearFog(GridCell hero);
  void refreshMap();
  void updateCell(int grid);
  void openBox(int grid);

  void addHero(const Ref<Node>& figure, GridCell cell);
  static Point heroPlace(GridCell cell);
  static int depthOf(GridCell cell) { return cell.x - cell.y * dreamGrid.columns; }

  // A cell always gets the same one.
  static const std::string& getRandomPath(GridCell cell, const std::vector<std::string>& paths);
  // Over a figure's head.
  static Ref<Node> makeBubble(const std::string& text, float height);

 private:
  static constexpr int undrawn = -1;
  struct Drawn {
    Ref<Node> touchNode, fogImage;
    int fog = undrawn, event = 0;
    std::vector<Ref<Node>> sprites;
    Weak<Sprite> box;
    std::string openedBox;
  };

  void addMapScrollNode();
  void drag(Touch& touch);
  void moveCamera(Point position);
  void addTouchNode(int grid);
  void drawResource(int grid, int layer);
  void drawFigure(int grid);
  void place(const Ref<Node>& drawing, int grid, int layer, Point offset);
  void addSprite(const Ref<Node>& drawing, int grid, int layer, Point offset);
  void clearSprite(int grid);
  Node& layer(int number);

  const int floor_;
  std::vector<int> fog_;
  std::vector<Drawn> drawn_;
  std::map<int, Ref<Node>> layers_;
  Point dragStart_;
  bool isDragged_ = false, hasSecondFinger_ = false;
};

}  // namespace vyn
