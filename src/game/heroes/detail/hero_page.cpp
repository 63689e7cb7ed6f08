#include "game/heroes/detail/hero_page.h"

#include "base/widgets/mixed_rows.h"
#include "engine/widgets/gauge.h"
#include "game/heroes/detail/hero_main_window.h"

namespace vyn {

void HeroPage::open() {
  if (std::exchange(isBuilt_, true)) return;
  loadRes(layout_);
  build();
  notify(parts_);
}

void HeroPage::notify(unsigned parts) {
  if (!isBuilt_ || !(parts & parts_)) return;
  refresh(parts & parts_);
}

Hero& HeroPage::hero() const { return *screen_.hero(); }

void HeroPage::showRows(ListView& list, std::vector<Ref<Node>> rows) {
  const int64_t id = hero().getHeroID();
  if (std::exchange(listed_, id) != id) list.scrollTo(0);
  showNodes(list, std::move(rows));
}

Ref<BaseNode> loadCell(std::string_view layout) {
  Ref<BaseNode> cell = make<BaseNode>();
  cell->loadRes(layout);
  return cell;
}

void fillGauge(const LayoutHost& host, std::string_view gauge, double part, double whole) {
  host.node<Gauge>(gauge)->setPercent(whole > 0 ? static_cast<float>(part / whole * 100) : 0);
}

}  // namespace vyn
