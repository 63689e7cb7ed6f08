#include "game/ui/bars/sidebars.h"

#include "base/names/window_names.h"
#include "base/registered.h"
#include "base/tables/system_color.h"
#include "base/tables/window.h"
#include "base/widgets/controls.h"
#include "base/widgets/frames.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

// Where the window's layout says, or at an edge of its background.
void placeBar(BaseWindow& window, Node& bar, const std::string& name, Point edge) {
  Node& background = *window.node("background");
  const Size size = background.contentSize();
  const Ref<Node> mark = window.nodeByName("pos_" + name);
  bar.setName(name);
  bar.setAnchor(edge);
  bar.setPosition(mark ? mark->position() : Point{edge.x * size.width, edge.y * size.height});
  background.addChild(bar, 10);
  window.addName(bar);
}

std::string titleOf(const BaseWindow& window, const TopSidebar& options) {
  if (!options.title.empty()) return options.title;
  const Ref<PageFrame> page = window.background().as<PageFrame>();
  return page && !page->title.empty() ? page->title : tables::window->title(window.name());
}

class WndTopSidebar : public BaseWidget {
 public:
  WndTopSidebar(BaseWindow& window, const TopSidebar& options)
      : BaseWidget(WidgetName::wndTopSidebar) {
    label("txt_title")->setText(titleOf(window, options));
    setButtonColors(*button("return_btn"), window.colorMode());
    onTap("return_btn", options.back ? options.back : [&window] { window.close(); },
          {.sound = "ui_close_window"});
    if (options.onRule || !options.rule.empty()) addRule(window, options);
    if (options.hasMoney) addMoney(options.money, window.colorMode());
  }

 private:
  void addRule(BaseWindow& window, const TopSidebar& options) {
    Value params{{"rule", options.rule}, {"title_name", options.ruleTitle}};
    if (options.ruleStyle) params.set("style", options.ruleStyle);
    onTap(
        "rule", options.onRule ? options.onRule
                               : [&window, params] { window.openWindow("new_text_rule", params); });
    Label& title = *label("txt_title");
    title.setPosition(title.position() - Point{13, 0});
    if (title.text().size() > 12) title.setFontSize(28);
    Node& rule = *node("rule");
    rule.setPosition(title.bounds().right() + 40, rule.position().y);
    rule.setVisible(true);
  }

  void addMoney(const std::vector<EcoSlot>& slots, int colorMode) {
    const Ref<Node> money = slots.empty() ? Ref<Node>(make<EcoSidebar>(colorMode))
                                          : Ref<Node>(make<EcoDisplaySidebar>(slots, colorMode));
    money->setAnchor(1, 0.5f);
    node("eco_sidebar")->addChild(money);
    addName(money);
  }
};

const Registered<Sidebars> usualBars{
    {.addTop = [](BaseWindow& window) { addTopSidebar(window); },
     .addLeft = [](BaseWindow& window) { addLeftSidebar(window); }}};

}  // namespace

void addTopSidebar(BaseWindow& window, const TopSidebar& options) {
  if (!window.background()) return;
  window.touch().setSwallow(true);
  if (window.nodeByName("top_sidebar")) return;
  const Ref<WndTopSidebar> bar = make<WndTopSidebar>(window, options);
  placeBar(window, *bar, "top_sidebar", {0, 1});
  window.addName(bar->node("eco_sidebar"));
}

SidebarTabButton::SidebarTabButton(std::string_view title) {
  loadRes("windows/common_widgets/tab_btn");
  setTitle(title);
  onTap(*this, [this] { switchTo(!isOn_); },
        {.scale = PressScale(), .mustEndInside = false, .sound = "ui_switch_page"});
}

void SidebarTabButton::setTitle(std::string_view title) { label("txt_btn_name")->setText(title); }

void SidebarTabButton::switchTo(bool on) {
  isOn_ = on;
  setShown({{"btn_state_on", on}, {"btn_state_off", !on}});
  if (on) return onCall_();
  offCall_();
}

WndLeftSidebar::WndLeftSidebar(int colorMode) : BaseWidget(WidgetName::wndLeftSidebar) {
  tabs().setBounce(false);
  const auto& pictures = tables::systemColor->btnImgs(colorMode > 0 ? colorMode : ColorMode::BLUE);
  if (pictures.size() < 3) return;
  TabBar::Look& look = tabs().look;
  look.normal = pictures[0];
  look.chosen = pictures[1];
  look.disabled = pictures[2];
}

void WndLeftSidebar::createSidebarList(const std::vector<std::string>& titles,
                                       const std::vector<bool>& visible) {
  tabs().setTabs(titles, [this](size_t tab) { choose_(tab); });
  for (size_t tab = 0; tab < std::min(titles.size(), visible.size()); ++tab) {
    if (!visible[tab]) tabs().setTabVisible(tab, false);
  }
}

void WndLeftSidebar::setBtnVisible(size_t tab, bool visible) {
  if (tab < getButtonList().size()) getBtnByIdx(tab)->setVisible(visible);
}

SidebarTabButton& WndLeftSidebar::addTabBtn(std::string_view title) {
  constexpr float first = 40, step = 52;
  SidebarTabButton& added = background()->add(make<SidebarTabButton>(title));
  added.setName("switch_" + std::to_string(tabBtns_.size() + 1));
  added.setPosition(0, first + step * static_cast<float>(tabBtns_.size()));
  tabBtns_.push_back(added);
  return added;
}

WndLeftSidebar& addLeftSidebar(BaseWindow& window) {
  if (!window.nodeByName("left_sidebar")) {
    const Ref<WndLeftSidebar> bar = make<WndLeftSidebar>();
    placeBar(window, *bar, "left_sidebar", {0, 0});
    bar->setZ(9);  // the top bar lies over its end
    window.shiftTheme(bar->contentSize().width);
  }
  return *window.node<WndLeftSidebar>("left_sidebar");
}

}  // namespace vyn
