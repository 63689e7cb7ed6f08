#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "hero_search": the player types a part of a name, which lists get as the params of
// UPDATE_SEARCH_HEROS.
class HeroSearchWindow : public BaseWindow {
 protected:
  virtual void announce(const std::string& text) {
    dispatchEvent(event::UPDATE_SEARCH_HEROS, {{"params", text}});
  }

 private:
  void willOpen(const Value&) override {
    node<EditBox>("input_box")->onEdit([this](EditEvent event) {
      if (event == EditEvent::Began) label("search_txt")->setVisible(false);
      if (event == EditEvent::Return) takeText();
    });
    onTap("search_btn", [this] {
      if (text_.empty()) return toast(tr("HERO_SEARCH_TIPS"));
      announce(text_);
      close();
    });
  }

  void takeText() {
    const Ref<EditBox> input = node<EditBox>("input_box");
    text_ = input->text();
    input->setText({});
    const Ref<Label> shown = label("search_txt");
    shown->setText(text_.empty() ? tr("HERO_SEARCH_TIPS") : text_);
    shown->setVisible(true);
  }

  std::string text_;
};
WINDOW(HeroSearchWindow)

// The window "hero_search_wnd" is the same, but sends HERO_SEARCH.
class SearchHeroWindow : public HeroSearchWindow {
  void announce(const std::string& text) override {
    dispatchEvent(event::HERO_SEARCH, {{"heroName", text}});
  }
};
WINDOW(SearchHeroWindow)

}  // namespace
}  // namespace vyn
