#pragma once

#include <ranges>

#include "base/windows/layout_host.h"
#include "engine/widgets/list_view.h"

namespace vyn {

// The list of layouts. Its cells have a layout of their own, whose size is all that it needs:
//
//   list offers cell "windows/recharge/offer" columns 3 size 700,400 well empty "@NO_OFFERS"
//
//   list("offers")->show(ids, [this](LayoutHost& cell, int id) {
//     cell.setTexts({{"name", nameOf(id)}});
//     cell.onTap("buy", [this, id] { buy(id); });
//   });
//
//   gap 6          between two lines         horizontal     it is dragged sideways
//   well           lies in a hollow, which reaches 8 beyond it on all sides
//   empty "..."    is shown while there are no entries; "...",outlined where no paper lies behind
//
// A new cell is made whenever its entry comes into view, so nothing is left in it from another. It
// may go at any time: what has to outlast it, such as the callback of a request, belongs to the
// window. Cells are named "cell_1", "cell_2" and so on.
class CellList : public ListView {
 public:
  // Keeps a copy of the entries, and stays where it was dragged to; refresh() fills the cells
  // again. `fill` may take the entry's position, from 0, as its third argument.
  template <class Entries, class Fill>
  void show(Entries entries, Fill fill) {
    // std::size() would count the fields of a record, which has no items.
    const auto count = static_cast<size_t>(std::distance(std::begin(entries), std::end(entries)));
    showCount(count, [entries = std::move(entries), fill](LayoutHost& cell, size_t index) {
      const auto& entry = *std::next(std::begin(entries), static_cast<ptrdiff_t>(index));
      if constexpr (std::is_invocable_v<const Fill&, LayoutHost&, decltype(entry), size_t>) {
        fill(cell, entry, index);
      } else {
        fill(cell, entry);
      }
    });
  }
  using FillCell = std::function<void(LayoutHost& cell, size_t index)>;
  void showCount(size_t count, FillCell fill);

  // For the entries that are shown next.
  void setCell(const std::string& layout);
  void setGap(float gap) { gap_ = gap; }
  void setEmptyText(const std::string& text);
  void addWell();

  // Empty while the entry is out of view.
  Ref<LayoutHost> cell(size_t index) const { return shown(index).as<LayoutHost>(); }
  // Brings an entry to the beginning of the list, or as near as it goes: below what fades there.
  void scrollToEntry(size_t index, double seconds = 0);

  void visit(Canvas& canvas, const Affine& parentToScreen, const Shade& inherited) override;

 private:
  std::string layout_;
  std::optional<Size> cellSize_;
  float gap_ = 0;
  Ref<Label> emptyText_;
  Ref<Sprite> well_;
};

}  // namespace vyn
