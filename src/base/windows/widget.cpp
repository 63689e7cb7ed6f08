#include "base/windows/widget.h"

#include "base/tables/widget.h"

namespace vyn {

BaseWidget::BaseWidget(std::string_view widgetName) {
  if (!tables::widget->hasWidget(widgetName)) return;
  setName(std::string(widgetName));
  if (tables::widget->canTouch(widgetName)) touch().setSwallow(true);
  const std::string& path = tables::widget->resource(widgetName);
  if (!path.empty()) setupContentView(path);
}

void BaseNode::loadRes(std::string_view path) {
  if (!contentView()) setupContentView(path);
}

void BaseNode::clearRes() { removeContentView(); }

LayerMultiplex::LayerMultiplex(const std::vector<Ref<Node>>& layers) {
  for (const Ref<Node>& layer : layers) addLayer(layer);
}

void LayerMultiplex::addLayer(const Ref<Node>& layer) {
  layers_.push_back(layer);
  if (static_cast<int>(layers_.size()) == enabled_) addChild(layer);
  const Rect around = boundsWithChildren();
  setContentSize({around.width, around.height});
}

void LayerMultiplex::switchTo(int index) {
  if (index < 1 || index > static_cast<int>(layers_.size())) {
    throw Error("Invalid index in MultiplexLayer switchTo message");
  }
  if (index == enabled_) return;
  layers_[static_cast<size_t>(enabled_ - 1)]->removeFromParent(false);
  enabled_ = index;
  addChild(layers_[static_cast<size_t>(index - 1)]);
}

void LayerMultiplex::onCleanup() {
  Node::onCleanup();
  for (const Ref<Node>& layer : layers_) {
    if (!layer->parent()) layer->onCleanup();
  }
  layers_.clear();
}

Point centerPosition(const Node& node) {
  const Point anchor = node.anchor();
  const Size size = node.contentSize();
  return node.position() + Point{(0.5f - anchor.x) * size.width, (0.5f - anchor.y) * size.height};
}

}  // namespace vyn
