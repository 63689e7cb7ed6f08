#pragma once

#include "base/windows/layout_host.h"
#include "engine/widgets/list_view.h"

namespace vyn {

// A list whose rows have layouts of their own, such as headings between entries. Like a CellList it
// builds only those that are seen, names them "cell_1" and so on, and stays where it was dragged
// to.
struct MixedRow {
  std::string layout;  // below the folder
  std::function<void(LayoutHost& row)> fill = {};
};
void showMixedRows(ListView& list, const std::string& folder, std::vector<MixedRow> rows);

// The same for a few rows that are already built.
void showNodes(ListView& list, std::vector<Ref<Node>> rows);

}  // namespace vyn
