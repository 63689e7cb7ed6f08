#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

// A part of many windows that is known by its name in the widget table, such as the bar with the
// player's money.
class BaseWidget : public LayoutHost {
 public:
  // A name without a row gives an empty node without a name.
  explicit BaseWidget(std::string_view widgetName);
};

// A cell of a list, a tab, or anything else that is made from a layout again and again:
//
//   class ShopCell : public BaseNode {
//    public:
//     ShopCell() { loadRes("windows/shop/cell"); }
//   };
class BaseNode : public LayoutHost {
 public:
  // To be called once, or again after clearRes().
  void loadRes(std::string_view path);
  void clearRes();
};

// Shows one of several layers. The others keep their state, and resume when they are shown again.
class LayerMultiplex : public Node {
 public:
  explicit LayerMultiplex(const std::vector<Ref<Node>>& layers = {});
  void addLayer(const Ref<Node>& layer);
  // Counted from 1.
  void switchTo(int index);
  int enabledLayer() const { return enabled_; }
  void onCleanup() override;

 private:
  std::vector<Ref<Node>> layers_;
  int enabled_ = 1;
};

// The middle of a node in its parent.
Point centerPosition(const Node& node);

}  // namespace vyn
