#include "base/tables/hero.h"
#include "game/heroes/classic_view/classic_hero.h"
#include "game/heroes/list/hero_card_status.h"
#include "game/state/backpack/item_count.h"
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
  }

  void showState() override {
    std::vector<Scroll> pieces;
    for (int hero : tables::hero->getOriginHeroIds()) {
      const int64_t count = itemCount(tables::hero->stoneID(hero));
      if (count == 0) continue;
      pieces.emplace_back(
          Value{{"scroll_id", ScrollID::HERO_PIECE}, {"hero_id", hero}, {"num", count}});
    }
    list("piece_list_container")->show(pieces, [this](LayoutHost& cell, const Scroll& piece) {
      fillWithPicture(*cell.node("hero_icon_container"), piece.getIcon());
      cell.setTexts({{"Label_num", countOf(piece)}});
      cell.onTap("background", [this, hero = piece.getHeroID()] {
        openWindow("hero_info", {{"partner_table_id", hero}});
      });
    });
  }

  // For an owned hero the count is towards the next star; with all stars, it is just the pieces.
  static std::string countOf(const Scroll& piece) {
    const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(piece.getHeroID());
    if (!own) return format("%'d/%'d", piece.getScrollNum(), piece.getHeroPiece());
    const PieceStatus status = PieceStatus::of(*own);
    return status.needed > 0 ? status.count() : format("%'d", piece.getScrollNum());
  }
};
WINDOW(HeroPieceWindow)

}  // namespace
}  // namespace vyn
