#include "game/heroes/detail/attribute_rows.h"
#include "game/heroes/detail/hero_main_window.h"

namespace vyn {
namespace {

class AttributePage : public HeroPage {
 public:
  explicit AttributePage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/info_container", HeroPart::Attributes) {}

 private:
  // The sheet is slow to compute, so it waits until it is looked at.
  void refresh(unsigned) override {
    if (screen_.tab() != HeroMainWindow::Tab::Attributes) return;
    showRows(*node<ListView>("sheet"), attributeSheet(hero()));
  }
};

}  // namespace

Ref<HeroPage> makeAttributePage(HeroMainWindow& screen) { return make<AttributePage>(screen); }

}  // namespace vyn
