#include "game/heroes/detail/attribute_rows.h"
#include "game/heroes/detail/hero_main_window.h"

namespace vyn {
namespace {

class AttributePage : public HeroPage {
 public:
  explicit AttributePage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/info_container", HeroPart::Attributes) {}

 private:
  // The sheet takes long to work out, so it waits until it is looked at.
  void refresh(unsigned) override {
    if (screen_.tab() != HeroMainWindow::Tab::Attributes) return;
    ListView& sheet = *node<ListView>("sheet");
    const int64_t id = hero().getHeroID();
    const float place = std::exchange(shown_, id) == id ? sheet.scrolled() : 0;
    showAttributeSheet(sheet, hero());
    sheet.scrollTo(place);
  }

  int64_t shown_ = 0;  // whose sheet it is
};

}  // namespace

Ref<HeroPage> makeAttributePage(HeroMainWindow& screen) { return make<AttributePage>(screen); }

}  // namespace vyn
