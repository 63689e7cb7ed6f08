#include "base/widgets/chosen_tab.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_rules.h"
#include "game/heroes/library/library_tables.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "library_bg": the backgrounds, to buy and to hang behind the home screen or the heroes' rooms.
class LibraryBGWindow : public BaseWindow {
  void willOpen(const Value&) override { follow(library_); }

  void showState() override {
    list("backgrounds")->show(tables::libraryBG->getIDs(), [this](LayoutHost& cell, int id) {
      showBackground(cell, id);
    });
  }

  int& chosenFor(int place) { return place == BehindHome ? library_.bgMain : library_.bgRoom; }

  void showBackground(LayoutHost& cell, int id) {
    const LibraryBGTable& table = *tables::libraryBG;
    const bool isUsable = nth(library_.bgInfo, id).isUnlock || library_.isLent(id);
    cell.picture("picture")->setPicture(table.getBG(id));
    cell.setTexts({{"name", table.name(id)}, {"price", table.price(id)}});
    cell.setShown({{"places", isUsable}, {"offer", !isUsable}});
    cell.onTap("buy", [this, id] { buy(id); });
    for (const auto& [name, place] : {std::pair("home", BehindHome), {"rooms", BehindRooms}}) {
      showChosen(*cell.button(name), chosenFor(place) == id);
      cell.onTap(name, [this, id, place = place] { hang(id, place); });
    }
  }

  void buy(int id) {
    const int price = tables::libraryBG->price(id);
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("LIBRARY_BG_BUY", price)},
          [this, id] {
            library_.unlockLibraryBG({{"bg_id", id}},
                                     ifOk([this] { list("backgrounds")->refresh(); }));
          });
  }

  void hang(int id, int place) {
    if (chosenFor(place) == id) return;
    auto hung = [&library = library_, &chosen = chosenFor(place), id, place] {
      chosen = id;
      library.showBackground(place);
    };
    library_.setLibraryBG({{"_type", place}, {"bg_id", id}}, {library_, hung});
  }

  Library& library_ = model<Library>();
};
WINDOW(LibraryBGWindow)

}  // namespace
}  // namespace vyn
