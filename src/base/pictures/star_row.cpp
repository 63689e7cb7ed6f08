#include "base/pictures/star_row.h"

#include "base/node_limits.h"
#include "base/pictures/placing.h"

namespace vyn {

void addStars(Node& parent, const StarRow& row) {
  const int count = decorationCount(row.count);
  float x = 0;
  for (int star = 0; star < count; ++star) {
    Sprite& picture =
        addPicture(parent, row.picture, row.anchor, {}, row.leftOnTop ? 10 - star : 0);
    const float step = picture.contentSize().width - row.overlap;
    if (star == 0) {
      x = (parent.contentSize().width - static_cast<float>(count) * step) / 2 + row.shift;
    }
    picture.setPosition(x + static_cast<float>(star) * step, row.y);
  }
}

void setItemStarOnTop(Node& container, int count) {
  addStars(container, {.count = count, .y = container.contentSize().height - 5, .anchor = {0, 1}});
}

void addCampaignStar(Node& container, int count) {
  const Sprite& bar = addPicture(container, "images/star_bg.png", {}, {});
  for (int star = 0; star < decorationCount(count); ++star) {
    addPicture(container, "images/star.png", {}, {static_cast<float>(star) * 30 + 4, 5});
  }
  container.setContentSize(bar.contentSize());
}

}  // namespace vyn
