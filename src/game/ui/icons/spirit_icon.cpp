#include "game/ui/icons/spirit_icon.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/widgets/tips.h"
#include "base/windows/window_manager.h"
#include "engine/scene/label.h"
#include "engine/scene/touch.h"
#include "game/state/hero/spirit_tables.h"
#include "game/ui/icons/item_icon.h"

namespace vyn {
namespace {

constexpr float side = HunqiDefualtSize;
constexpr Point iconMiddle{side / 2, side / 2};

// How the pieces of one slot look. Slots across from each other are mirrored.
struct SpiritSlot {
  int frame = 1, icon = 1;
  bool mirrored = false;
  float shift = 0;
};
constexpr OneBased slots{SpiritSlot{1, 1},           SpiritSlot{2, 2},
                         SpiritSlot{3, 3},           SpiritSlot{3, 1, true},
                         SpiritSlot{2, 2, true, -9}, SpiritSlot{1, 3, true}};

void addLevel(Node& spirit, int64_t level, bool inMiddle, const SpiritSlot& slot) {
  Label& label = spirit.add(make<Label>("+" + std::to_string(level), 22));
  label.setOutline({59, 59, 94, 255}, 2);
  label.setAnchor(inMiddle ? 0.5f : 1, 1);
  label.setPosition(inMiddle ? side / 2 + slot.shift : side - 4, side - 4);
}

}  // namespace

void setHunqiBorder(Node& container, const SpiritIcon& options) {
  if (Ref<Node> earlier = container.childByName("spirit")) earlier->removeFromParent();
  const bool isOwned = options.item.isRecord();
  const int id = isOwned ? options.item["table_id"].toInt() : options.tableID;
  const int model = tables::spiritEquip->modelId(id), star = tables::spirit->star(model);
  const SpiritSlot slot = slots[tables::spirit->pos(model)];

  Ref<Node> spirit = make<Node>();
  spirit->setName("spirit");
  spirit->setContentSize({side, side});
  if (!options.noBorder) {
    displaySpriteOnContainer(make<Sprite>(Frame::whole(pictures().texture(
                                 getItemBgPath(star), {"images/icon_mask2.png", true}))),
                             *spirit);
  }
  auto addShape = [&](const std::string& name) {
    addPicture(*spirit, "images/hunqi_border/" + name + std::to_string(slot.frame) + ".png",
               {0.5f, 0.5f}, iconMiddle)
        .setFlippedX(slot.mirrored);
  };
  addShape("border_bg_");
  SpriteLoader& icon = spirit->add(
      make<SpriteLoader>("images/hunqi/" + std::to_string(tables::spiritEquip->from(id)) + "_" +
                             std::to_string(slot.icon) + ".png",
                         DefaultImageType::QUESTION_MARK2));
  icon.setAnchor(0.5f, 0.5f);
  icon.setPosition(iconMiddle + Point{slot.shift, 0});
  addShape("border_" + std::string(colorOfQuality(star)) + "_");

  if (!options.noBorder && options.item["is_lock"].integer() != 0) {
    addPicture(*spirit, "windows/hunqi/detail/lock.png", {0, 1}, {6, side - 4});
  }
  if (!options.noLev && isOwned) {
    addLevel(*spirit, options.item["lev"].integer(), options.levShowTop, slot);
  }
  displaySpriteOnContainer(spirit, container);
}

void setHunqiAndAddTips(Node& container, const SpiritIcon& options) {
  const float height = container.contentSize().height;
  Node& square = container.add(make<Node>());
  square.setContentSize({height, height});
  setHunqiBorder(square, options);
  auto showDetail = [&square, item = options.item] {
    if (Ref<BaseWindow> detail = openAnew("hunqi_detail", {{"item1", item}})) {
      adaptToWorldPosition(square, *detail);
    }
  };
  onTap(square, showDetail, {.swallow = false, .scale = PressScale(), .limit = {30, 30}});
}

}  // namespace vyn
