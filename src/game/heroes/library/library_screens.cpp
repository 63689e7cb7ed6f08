#include "game/heroes/library/library_screens.h"

#include "base/pictures/sprite_loader.h"
#include "base/tables/misc.h"
#include "engine/widgets/gauge.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_tables.h"
#include "game/state/attributes/favor_tables.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

void HeroRoom::enter(const Value& params) {
  hero_ = params["hero"].as<Hero>();
  if (!hero_) throw Error(name() + " needs a hero");
  backgroundSprite_ = node("bg");
  setBG();
  Library& library = model<Library>();
  library.onChange(*this, [this, &library, shown = library.bgRoom]() mutable {
    if (std::exchange(shown, library.bgRoom) != library.bgRoom) setBG();
  });
  updateCardContainer();
}

void HeroRoom::setBG() {
  const bool wasShown = backgroundSprite_->visible();
  backgroundSprite_->removeFromParent();
  backgroundSprite_ = make<SpriteLoader>(tables::libraryBG->getBG(model<Library>().bgRoom),
                                         DefaultImageType::BG_ROOM);
  backgroundSprite_->setAnchor(0, 0);
  backgroundSprite_->setContentSize(node("container")->contentSize());
  backgroundSprite_->setVisible(wasShown);
  node("container")->addChild(backgroundSprite_, -1);
}

void HeroRoom::updateCardContainer() {
  Library::updateCardContainer(*hero_, *node("card_container"), model<Library>().cardState);
}

void showFavorMeter(LayoutHost& host, const Hero& hero) {
  const int limit = std::max(tables::misc->libraryFavorLimit, 1), degree = hero.getFavorDegree();
  const long bonus = std::lround(100 * hero.getFavorAttrGrowth());
  host.setTexts({{"favor_level", tables::libraryAmour->name(hero.getFavorLev())},
                 {"favor_number", format("%'d/%'d", degree, limit)},
                 {"favor_bonus", tr("FAVOR_GROWTH_BONUS", bonus)}});
  host.setShown({{"favor_heart", !hero.isHeroMarried()}, {"favor_ring", hero.isHeroMarried()}});
  host.node<Gauge>("favor_bar")
      ->setPercent(100 * static_cast<float>(degree) / static_cast<float>(limit));
}

namespace {

// "library_hero_favor": the favour of the param `hero`, in a corner of its room.
class LibraryHeroFavorWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Hero> hero = params["hero"].as<Hero>();
    if (!hero) return close();
    showFavorMeter(*this, *hero);
    listen(event::HERO_CELL_REFRESH, *this,
           [this, hero](const Event&) { showFavorMeter(*this, *hero); });
    listen(event::SET_FAVOR_TOP_SHOW, *this, [this](const Event& event) {
      setShown({{"meter", static_cast<bool>(event.params()["isShow"])}});
    });
  }
};
WINDOW(LibraryHeroFavorWindow)

}  // namespace
}  // namespace vyn
