#include "game/items/backpack/rune_info_window.h"

#include "game/state/backpack/rune.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {

void RuneInfoWindow::willOpen(const Value& params) {
  if (params.has("rune_id")) setRune(params["rune_id"].integer(), params["player_id"].integer());
}

void RuneInfoWindow::setRune(int64_t runeID, int64_t playerID) {
  auto show = [this](const Value& reply) {
    if (!reply.has("table_id")) return close();
    const Ref<Rune> rune = make<Rune>();
    rune->populate(reply);
    showRune(*rune);
  };
  Ask(*this, mid::LOAD_RUNE, {{"rune_id", runeID}, {"player_id", playerID}})
      .then(ifOk(show, [this] { close(); }));
}

void RuneInfoWindow::showRune(const Rune& rune) {
  Node& place = *node("icon");
  place.removeAllChildren();
  if (const Ref<Node> icon = rune.getIcon(false)) {
    icon->setScale(place.contentSize().width / icon->contentSize().width);
    icon->setAnchor(0, 0);
    place.addChild(icon);
  }
  setTexts({{"name", rune.getName()}, {"stars", tr("RUNE_STARS", rune.getStar())}});
  label("name")->setTextColor(rune.getColor());
  std::vector<RuneAttr> attrs{rune.getMainAttr(), rune.getExtraAttr()};
  for (int bonus = 1; bonus <= 4; ++bonus) attrs.push_back(rune.getBonusAttr(bonus));
  std::erase_if(attrs, [](const RuneAttr& attr) { return attr.id == 0; });
  list("attrs")->show(attrs, [](LayoutHost& cell, const RuneAttr& attr) {
    attr.outputToLabel(*cell.label("attr_name"), cell.label("attr_value").get());
  });
}

WINDOW(RuneInfoWindow)

}  // namespace vyn
