#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/vyn.h"
#include "engine/widgets/button.h"

namespace vyn {

// Stands on a layout and finds its nodes by name. Windows, widgets and the cells of lists are
// layout hosts, and say things like
//
//   label("level")->setText(tr("NEED_LEV", level));
//   onTap("refresh_button", [this] { refresh(); });
//
// In a layout, a node's name may end with how the node is treated:
//
//   title$Text$ffffffff,2$shadow   "title" has a white outline, 2 wide, and a shadow
//   desc$Text$shadow               "desc" has a shadow
//   ok$sound_button                "ok" clicks when it is tapped
//
// The node "background" gives the host its size.
class LayoutHost : public Node {
 public:
  // Empty when there is no such node. Where a name comes twice, the later node has it.
  Ref<Node> nodeByName(std::string_view name) const;
  // For nodes that must be there; without one this throws "arena_refresh: no node 'x'".
  template <class T = Node>
  Ref<T> node(std::string_view name) const {
    Ref<Node> found = needed(name);
    if (Ref<T> fitting = found.as<T>()) return fitting;
    const Node& other = *found;
    failAbout(name, typeid(other), typeid(T));
  }
  Ref<Label> label(std::string_view name) const { return node<Label>(name); }
  Ref<Sprite> picture(std::string_view name) const { return node<Sprite>(name); }
  Ref<Button> button(std::string_view name) const { return node<Button>(name); }
  Ref<Node> background() const { return nodeByName("background"); }
  // All that the layout has made; empty without a layout.
  const Ref<Node>& contentView() const { return contentView_; }

  // Taps click, unless the options name another sound ("none" is silent).
  void onTap(std::string_view name, std::function<void()> action, TapOptions options = {});
  void onTap(Node& node, std::function<void()> action, TapOptions options = {});
  // Fills in several labels: setTexts({{"name", player.name}, {"level", player.level}}).
  void setTexts(const Value& texts);

 protected:
  // Puts a layout, named without its ending, in the place of the one before. Answers whether there
  // is such a file.
  bool setupContentView(std::string_view path);
  void removeContentView();
  // Lets a node that the code has made be found by its name, too.
  void addName(const Ref<Node>& node) { named_.push_back(node); }

 private:
  Ref<Node> needed(std::string_view name) const;
  [[noreturn]] void failAbout(std::string_view name, const std::type_info& found,
                              const std::type_info& wanted) const;
  void parseChildren(const Node& parent);
  void processNodeType(Node& node);

  Ref<Node> contentView_;
  std::vector<Ref<Node>> named_;  // as found in the layout, parents before their children
};

}  // namespace vyn
