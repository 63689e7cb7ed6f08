#include "game/home/bars/home_menu.h"

#include "base/pictures/feedback.h"
#include "base/tables/function_open.h"
#include "base/tables/translation.h"
#include "base/windows/window_manager.h"

namespace vyn {
namespace {

// The window "home_menu". Its params are a `title` and the ids of its `buttons`.
class HomeMenuWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    label("title")->setText(params["title"].text());
    const std::vector<std::string> ids = params["buttons"].texts();
    constexpr size_t maxInRow = 5;
    constexpr Size cell{164, 156};
    const size_t rows = (ids.size() + maxInRow - 1) / maxInRow;
    const size_t columns = rows ? (ids.size() + rows - 1) / rows : 0;
    const Size grid{cell.width * columns, cell.height * rows};
    fitPanel({std::max(grid.width + 70, 460.0f), grid.height + 114});
    for (size_t i = 0; i < ids.size(); ++i) {
      const float column = i % columns + 0.5f, row = i / columns + 0.5f;
      addButton(ids[i],
                {column * cell.width - grid.width / 2, grid.height / 2 - row * cell.height});
    }
  }

  void fitPanel(Size size) {
    setContentSize(size);
    background()->setContentSize(size);
    contentView()->setContentSize(size);
    contentView()->setPosition(size.width / 2, size.height / 2);
    node("buttons")->setPosition(size.width / 2, size.height / 2 - 20);
  }

  void addButton(const std::string& id, Point place) {
    const HomeButton& button = *HomeButton::withId(id);
    const Ref<BaseNode> entry = makeHomeButton(id, button.picture, tr(button.text));
    entry->setScale(1.3f);
    entry->setPosition(place);
    node("buttons")->addChild(entry);
    setGuideBtns(entry, id);
    showRedPoint(*entry, hasNews({&button}));
    if (!button.isOpen()) return showLocked(*entry, button.function);
    onTap(*entry, [this, &button] { close([&button] { button.open(); }); });
  }

  void showLocked(BaseNode& entry, int function) {
    GrayNode(*entry.node("icon"));
    entry.node("lock")->setVisible(true);
    const int level = tables::functionOpen->level(function);
    if (level > 1) entry.label("level")->setText(tr("HOME_LEVEL", level));
    onTap(entry, [function] { requireFunction(function); });
  }
};
WINDOW(HomeMenuWindow)

}  // namespace

Ref<BaseNode> makeHomeButton(const std::string& id, const std::string& picture,
                             const std::string& name) {
  Ref<BaseNode> node = make<BaseNode>();
  node->loadRes("windows/main_scene/button");
  node->setName(id);
  node->setAnchor(0.5f, 0.5f);
  node->picture("icon")->setPicture(picture);
  node->label("name")->setText(name);
  return node;
}

bool hasNews(const HomeButtons& buttons) {
  return std::ranges::any_of(buttons, [](const HomeButton* button) {
    return button->isOpen() && button->hasNews && button->hasNews();
  });
}

void openHomeMenu(const std::string& title, const HomeButtons& buttons) {
  Value ids = Value::list();
  for (const HomeButton* button : buttons) ids.add(button->id);
  openWindow("home_menu", {{"title", title}, {"buttons", ids}});
}

}  // namespace vyn
