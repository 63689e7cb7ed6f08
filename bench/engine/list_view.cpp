#include "engine/widgets/list_view.h"

#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/scene/label.h"

// A long list is dragged as quickly as a short one.
namespace {
using namespace engine;

Ref<ListView> listOf(size_t rows) {
  Ref<ListView> list = make<ListView>(Size{400, 600});
  list->setRows({.count = [rows] { return rows; },
                 .length = [](size_t) { return 80.0f; },
                 .fill =
                     [](size_t index, Ref<Node> row) {
                       if (!row) row = make<Label>();
                       row.as<Label>()->setText(std::to_string(index % 50));
                       return row;
                     }});
  return list;
}

void drag(ListView& list) {
  for (int step = 0; step < 1000; ++step) list.scrollTo(static_cast<float>(step % 100) * 30);
}

double measure() {
  Ref<ListView> longList = listOf(10000), shortList = listOf(50);
  double ratio = slowdown([&] { drag(*longList); }, [&] { drag(*shortList); });
  longList = shortList = {};
  endRun();
  return ratio;
}

Bench figure("dragging a list of 10,000 rows against one of 50", 1.5, measure);

}  // namespace
