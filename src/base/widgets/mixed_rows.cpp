#include "base/widgets/mixed_rows.h"

#include "base/windows/widget.h"
#include "engine/scene/layout.h"

namespace vyn {

void showMixedRows(ListView& list, const std::string& folder, std::vector<MixedRow> rows) {
  constexpr float gap = 6;
  std::map<std::string, float> heights;
  for (MixedRow& row : rows) {
    row.layout = folder + "/" + row.layout;
    if (!heights.contains(row.layout)) {
      heights[row.layout] = loadLayout(row.layout + ".layout")->contentSize().height + gap;
    }
  }
  const auto shared = std::make_shared<const std::vector<MixedRow>>(std::move(rows));
  list.replaceRows(
      {.count = [shared] { return shared->size(); },
       .length = [shared, heights](size_t index) { return heights.at((*shared)[index].layout); },
       .fill =
           [shared](size_t index, const Ref<Node>&) {
             const Ref<BaseNode> row = make<BaseNode>();
             row->loadRes((*shared)[index].layout);
             row->setAnchor(0.5f, 0.5f);
             row->setName("cell_" + std::to_string(index + 1));
             if (const auto& fill = (*shared)[index].fill) fill(*row);
             return row;
           }});
}

void showNodes(ListView& list, std::vector<Ref<Node>> rows) {
  const float place = list.scrolled();
  const bool isWhereDragged = list.isWhereDragged();
  list.clear();
  for (Ref<Node>& row : rows) list.push(std::move(row));
  if (isWhereDragged) return list.dragTo(place);
  list.scrollTo(place);
}

}  // namespace vyn
