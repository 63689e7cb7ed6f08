#include "base/pictures/rank_label.h"

#include "base/assets/asset_loader.h"

namespace vyn {

void setRankLabel(Node& container, int rank, std::string_view align) {
  const std::string number = std::to_string(rank);
  Ref<Node> place;
  if (rank >= 1 && rank <= 3) {
    place = make<Sprite>("windows/common/rank/" + number + ".png");
  } else {
    place = loadLabel(number, 44, "rankFonts");
  }
  place->setAnchor(align == "middle" ? 0.5f : align == "right" ? 1 : 0, 0.5f);
  container.addChild(place);
}

}  // namespace vyn
