#include "game/heroes/classic_view/classic_hero.h"
#include "game/state/backpack/scroll.h"
#include "game/ui/window.h"
#include "names/ScrollID.h"

namespace vyn {
namespace {

// "hero_piece": the pieces of heroes that the player holds.
class HeroPieceWindow : public BaseWindow {
  void willOpen(const Value&) override {
    constexpr float cellWidth = 98;
    CellList& grid = *list("piece_list_container");
    grid.setColumns(std::max(static_cast<int>(grid.contentSize().width / cellWidth), 1));
    show({});
  }

  void didOpen(const Value&) override {
    selfPlayer().loadHeroPieces(ifOk([this] {
      std::vector<Scroll> pieces;
      for (const auto& [hero, count] : selfPlayer().getHeroPieces()) {
        pieces.emplace_back(
            Value{{"scroll_id", ScrollID::HERO_PIECE}, {"hero_id", hero}, {"num", count}});
      }
      show(pieces);
    }));
  }

  void show(const std::vector<Scroll>& pieces) {
    list("piece_list_container")->show(pieces, [this](LayoutHost& cell, const Scroll& piece) {
      fillWithPicture(*cell.node("hero_icon_container"), piece.getIcon());
      cell.setTexts({{"Label_num", format("%'d/%'d", piece.getScrollNum(), piece.getHeroPiece())}});
      cell.onTap("background", [this, hero = piece.getHeroID()] {
        openWindow("hero_info", {{"partner_table_id", hero}});
      });
    });
  }
};
WINDOW(HeroPieceWindow)

}  // namespace
}  // namespace vyn
