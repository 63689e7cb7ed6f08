#include "base/widgets/frames.h"

#include <cmath>

#include "base/tables/system_color.h"
#include "base/widgets/tab_bar.h"
#include "base/windows/base_scene.h"
#include "engine/scene/layout_kind.h"

namespace vyn {

static constexpr int helpTag = 1;

DialogFrame::DialogFrame(std::string_view title)
    : panel_(make<Sprite>()),
      ribbon_(make<Sprite>()),
      title_(make<Label>(title)),
      close_(make<Button>()) {
  auto addPart = [this](const Ref<Node>& part, const char* name, const char* style, int z) {
    part->setName(name);
    part->setStyle(style);
    addChild(part, z);
  };
  addPart(panel_, "panel", "panel", 0);
  addPart(ribbon_, "theme", "ribbon", 0);
  addPart(title_, "title", "title", 0);
  addPart(close_, "close", "close", 10);
  panel_->setAnchor(0, 0);
  ribbon_->setAnchor(0.5f, 1);
  DialogFrame::setContentSize({580, 350});
}

void DialogFrame::setContentSize(Size size) {
  Node::setContentSize(size);
  const float ribbon = std::clamp(size.width - 160, 240.f, size.width < 860 ? 400.f : 460.f);
  panel_->setContentSize({size.width, size.height - 24});
  ribbon_->setContentSize({ribbon, 64});
  ribbon_->setPosition(size.width / 2, size.height);
  title_->setShrinkWidth(ribbon - 140);
  title_->setPosition(size.width / 2, size.height - 28);
  close_->setPosition(size.width - 22, size.height - 44);
  if (const Ref<Node> help = childByTag(helpTag)) {
    help->setPosition((size.width + ribbon) / 2 + 26, size.height - 40);
  }
}

void DialogFrame::fitTo(ListView& list) {
  const auto isTabBar = [](const Ref<Node>& node) { return bool(node.as<TabBar>()); };
  if (list.direction() == Direction::Horizontal) return;
  const bool standsAlone = !parent() || parent()->children().size() == 1;
  if (!standsAlone || std::ranges::any_of(children(), isTabBar)) return;
  constexpr float min = 230;
  const float height = list.contentSize().height;
  const Ref<ListView> fitted = fitted_.lock();
  if (fitted && fitted != &list) return;
  if (!fitted) fullHeight_ = height;
  fitted_ = Ref<ListView>(list);
  const float shown = fitted ? height : std::min(height, min);
  setHeightOf(list, std::min(std::max(list.length(), shown), fullHeight_));
}

void fitDialogTo(ListView& list) {
  if (const Ref<DialogFrame> dialog = list.parent().as<DialogFrame>()) dialog->fitTo(list);
}

// The dialog grows around its middle. What stands above the part moves along, and what lies behind
// it grows with it.
void DialogFrame::setHeightOf(Node& part, float height) {
  constexpr float slack = 12;
  const Rect place = part.bounds();
  const float change = height - place.height;
  if (std::abs(change) < 0.5f) return;
  std::vector<Ref<Node>> above, behind;
  for (const Ref<Node>& child : children()) {
    if (child == panel_ || child == ribbon_ || child == title_ || child == close_) continue;
    const Rect box = child->bounds();
    const bool surrounds = box.x < place.x + slack && box.right() > place.right() - slack &&
                           box.y < place.y + slack && box.top() > place.top() - slack;
    if (box.y > place.top() - slack) {
      above.push_back(child);
    } else if (surrounds) {
      behind.push_back(child);
    } else if (box.top() > place.y + slack) {
      return;  // it stands beside the part
    }
  }
  const auto grow = [change](Node& node, float anchor) {
    const Size size = node.contentSize();
    node.setContentSize({size.width, size.height + change});
    node.setPosition(node.position() + Point{0, anchor * change});
  };
  for (const Ref<Node>& node : above) node->setPosition(node->position() + Point{0, change});
  for (const Ref<Node>& node : behind) grow(*node, node->anchor().y);
  grow(*this, anchor().y - 0.5f);
}

void DialogFrame::setRibbon(const std::string& color) {
  ribbon_->setPicture("images/ui/ribbon_" + color + ".png");
  hasOwnRibbon_ = true;
}

void DialogFrame::fillIn(const std::string& title, int colorMode) {
  if (title_->text().empty()) title_->setText(title);
  if (hasOwnRibbon_ || colorMode <= 0) return;
  const std::string& ribbon = tables::systemColor->alertBG(colorMode);
  if (!ribbon.empty()) ribbon_->setPicture(ribbon);
}

static void addHelp(DialogFrame& frame, const std::string& name) {
  Button& help = frame.add(make<Button>(), 10);
  help.setStyle("help");
  help.setName(name);
  help.setTag(helpTag);
  frame.setContentSize(frame.contentSize());
}

PageFrame::PageFrame(std::string title) : title(std::move(title)) { setContentSize(stageSize()); }

void PageFrame::setBackdrop(const std::string& picture) {
  if (backdrop_) return backdrop_->setPicture(picture);
  backdrop_ = make<Sprite>(picture);
  backdrop_->setName("backdrop");
  backdrop_->setAnchor(0, 0);
  backdrop_->setContentSize(contentSize());
  addChild(backdrop_, -1);
}

static const LayoutKind dialogKind(
    "dialog", [](const std::string& title) { return make<DialogFrame>(title); },
    {{"ribbon", [](DialogFrame& frame, const Word& color) { frame.setRibbon(color.text); }},
     {"help", [](DialogFrame& frame, const Word& name) { addHelp(frame, name.text); }},
     {"title_name", [](DialogFrame& frame, const Word& name) { frame.title().setName(name.text); }},
     {"close_name",
      [](DialogFrame& frame, const Word& name) { frame.closeButton()->setName(name.text); }},
     {"no_close", [](DialogFrame& frame) { frame.closeButton()->removeFromParent(); }}});

static const LayoutKind pageKind("page",
                                 [](const std::string& title) { return make<PageFrame>(title); },
                                 {{"backdrop", &PageFrame::setBackdrop},
                                  {"no_bar", [](PageFrame& frame) { frame.hasTopBar = false; }}});

}  // namespace vyn
