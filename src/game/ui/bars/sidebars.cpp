#include "game/ui/bars/sidebars.h"

#include "base/names/window_names.h"
#include "base/tables/window.h"
#include "engine/scene/label.h"
#include "engine/widgets/check_box.h"

namespace vyn {
namespace {

struct WndTopSidebar : BaseWidget {
  WndTopSidebar() : BaseWidget(WidgetName::wndTopSidebar) {}
  using LayoutHost::addName;
};

// Where the window's layout says, or at an edge of its background.
void place(BaseWindow& window, Node& bar, const char* node, Point edge) {
  const Ref<Node> background = window.background();
  const Size size = background->contentSize();
  const Ref<Node> mark = window.nodeByName(node);
  bar.setAnchor(edge);
  bar.setPosition(mark ? mark->position() : Point{edge.x * size.width, edge.y * size.height});
  background->addChild(bar, 10);
}

}  // namespace

BaseWidget& addTopSidebar(BaseWindow& window, const TopSidebar& options) {
  Ref<WndTopSidebar> bar = make<WndTopSidebar>();
  const std::string usual = tables::window->title(window.name());
  bar->label("txt_title")->setText(options.title.empty() ? usual : options.title);
  bar->onTap("return_btn",
             [&window, back = options.back] {
               if (back) return back();
               window.close();
             },
             {.sound = "ui_close_window"});

  bar->node("rule")->setVisible(!options.rule.empty());
  bar->onTap("rule", [&window, rule = options.rule, title = options.ruleTitle] {
    window.openWindow("new_text_rule", {{"rule", rule}, {"title_name", title}});
  });

  if (options.hasMoney) {
    Ref<EcoSidebar> money =
        options.money.empty() ? make<EcoSidebar>() : make<EcoSidebar>(options.money);
    money->setName("eco_sidebar");
    money->setAnchor(1, 0.5f);
    bar->node("money")->addChild(money);
    bar->addName(money);
  }
  place(window, *bar, "pos_top_sidebar", {0, 1});
  return *bar;
}

WndLeftSidebar::WndLeftSidebar() : BaseWidget(WidgetName::wndLeftSidebar) {}

void WndLeftSidebar::addSwitch(std::string_view title, std::function<void(bool on)> change) {
  constexpr float first = 40, step = 52;
  const float y = first + step * static_cast<float>(switches_++);
  Ref<CheckBox> box = make<CheckBox>("images/ui/switch_off.png", "images/ui/switch_on.png");
  box->setName(std::string(title));
  box->onChange(std::move(change));
  box->setPosition(44, y);
  background()->addChild(box);
  Label& label = background()->add(make<Label>(title, 19));
  label.setOutline({43, 36, 64, 255}, 2);
  label.setShrinkWidth(100);
  label.setAnchor(0, 0.5f);
  label.setPosition(92, y);
}

WndLeftSidebar& addLeftSidebar(BaseWindow& window) {
  Ref<WndLeftSidebar> bar = make<WndLeftSidebar>();
  place(window, *bar, "pos_left_sidebar", {0, 0});
  return *bar;
}

}  // namespace vyn
