#pragma once

#include "engine/widgets/list_view.h"
#include "game/heroes/detail/hero_screen.h"
#include "game/state/hero/hero.h"
#include "game/ui/window.h"

namespace vyn {

class HeroMainWindow;

// One page of the hero's detail screen. It costs nothing until it is first opened, and from then
// on is notified when something that it shows has changed.
class HeroPage : public BaseNode {
 public:
  void open();
  void notify(unsigned parts);  // of HeroPart
  // Another hero is about to be shown, or the window to close.
  virtual void leaveHero() {}

 protected:
  HeroPage(HeroMainWindow& screen, std::string layout, unsigned parts)
      : screen_(screen), layout_(std::move(layout)), parts_(parts) {}

  virtual void build() {}  // once, when the layout is there
  virtual void refresh(unsigned parts) = 0;
  Hero& hero() const;
  // Fills the page's list. It stays where it was dragged to until another hero is shown.
  void showRows(ListView& list, std::vector<Ref<Node>> rows);

  HeroMainWindow& screen_;

 private:
  std::string layout_;
  unsigned parts_;
  bool isBuilt_ = false;
  int64_t listed_ = 0;  // whose rows there are
};

Ref<HeroPage> makePortraitPage(HeroMainWindow& screen);
Ref<HeroPage> makeGrowthPage(HeroMainWindow& screen);
Ref<HeroPage> makeEquipmentPage(HeroMainWindow& screen);
Ref<HeroPage> makeElementPage(HeroMainWindow& screen);
Ref<HeroPage> makeAttributePage(HeroMainWindow& screen);
Ref<HeroPage> makeSkillPage(HeroMainWindow& screen);
Ref<HeroPage> makeBreachPage(HeroMainWindow& screen);
Ref<HeroPage> makeInscriptionPage(HeroMainWindow& screen);
Ref<HeroPage> makeSkinPage(HeroMainWindow& screen);
Ref<HeroPage> makeBookPage(HeroMainWindow& screen);
Ref<HeroPage> makeCardPage(HeroMainWindow& screen);

// -- For all pages

// A cell with this layout.
Ref<BaseNode> loadCell(std::string_view layout);
// Fills the gauge of that name; a whole of 0 leaves it empty.
void fillGauge(const LayoutHost& host, std::string_view gauge, double part, double whole);

}  // namespace vyn
