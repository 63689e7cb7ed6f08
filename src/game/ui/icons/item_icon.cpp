#include "game/ui/icons/item_icon.h"

#include "base/look_up.h"
#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "engine/scene/label.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/hero/hero.h"
#include "game/state/player/avatar_table.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/spirit_icon.h"
#include "names/ElementEquipType.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

constexpr float pictureSide = 108;  // of items, their backgrounds and frames

const std::map<int, std::string> currencyPictures{
    {CRYSTAL_ICON, "images/icon/zuanshi3.png"},
    {MANA_ICON, "images/icon/mana_icon.png"},
    {ARENA_COIN_ICON, "images/icon/arena_coin.png"},
    {MARCH_COIN_ICON, "images/icon/march_coin.png"},
    {LUCKY_COIN_ICON, "images/icon/lucky_coin.png"},
    {WAR_COIN_ICON, "images/icon/war_coin.png"},
    {EXP_ICON, "images/icon/exp_icon.png"},
    {VIP_EXP_ICON, "images/icon/vip_exp.png"},
    {MAGIC_DUST_ICON, "images/icon/magic_dust.png"},
    {MAGIC_LIQUID_ICON, "images/icon/magic_liquid.png"},
    {ENERGY_ICON, "images/icon/icon_energy.png"},
    {SKIN_TICKET_ICON, "images/icon/zaoxingquan.png"},
    {LUCKY_STAR_ICON, "images/icon/lucky_star_icon.png"},
    {SKIN_FRAGMENT_ICON, "images/icon/skin_fragment.png"},
    {BLANK_ICON, "windows/activities/1156/blank_icon.png"},
};

std::string pathOf(std::string_view begin, int quality) {
  return std::string(begin) + std::string(colorOfQuality(quality)) + ".png";
}

std::string borderPath(int quality, bool fragmentStyle, bool skillStyle) {
  if (fragmentStyle) return pathOf("images/fborder-", quality);
  if (skillStyle) return "images/common/skill_common_border.png";
  return getItemBorder(quality);
}

// What an id stands for.
struct Shown {
  std::string picture;
  int type = 0;  // of ItemType; money has none
  int quality = 0;

  explicit Shown(int id) : picture(lookUp(currencyPictures, id)) {
    if (id == BLANK_ICON) quality = 3;
    if (picture.empty()) picture = tables::ecoType->getEcoPathByID(id);
    if (picture.empty() && id < 0) picture = tables::asset->icon(id);
    if (!picture.empty()) return;
    picture = tables::item->icon(id);
    type = tables::item->type(id);
    quality = tables::item->quality(id);
  }
  bool isFragment() const {
    return type == ItemType::EQUIPMENT_FRAGMENT || type == ItemType::REEL_FRAGMENT ||
           type == ItemType::STONE || type == ItemType::PET_STONE ||
           type == ItemType::BOOK_FRAGMENT;
  }
  const char* cornerMark() const {
    if (type == ItemType::STONE) return "images/f-stone.png";
    if (type == ItemType::PET_STONE) return "images/f-pet.png";
    return isFragment() ? "images/f-equip.png" : nullptr;
  }
};

// Avatars that move are items, too.
IconSpec::Moving movingAvatar(int type, int id, float size) {
  if (type != ItemType::AVATAR || !tables::avatar->isActive(id)) return {};
  return {tables::avatar->iconJson(id), size, {"images/icon_mask_active.png", true}, 96};
}

IconSpec specFor(const Shown& shown, const char* mask, bool gray) {
  return {.picture = shown.picture,
          .placeholder = DefaultImageType::ITEM_ICON,
          .gray = gray,
          .mask = {mask, true},
          .ground = getItemBgPath(shown.quality)};
}

Label& addLabel(Node& parent, std::string_view text, float size, Point anchor, Point place) {
  Label& label = parent.add(make<Label>(text, size));
  label.setAnchor(anchor);
  label.setPosition(place);
  return label;
}

// Its letters don't shrink with the icon, as long as there is room.
void addCount(Node& clipper, int64_t count) {
  constexpr float fontSize = 20, readable = 18;
  const float width = clipper.contentSize().width, inset = 12 * width / pictureSide;
  Sprite& badge = addPicture(clipper, "images/bg_num.png", {1, 0}, {width, inset / 2});
  badge.setName("digit_bg");
  const float badgeWidth = badge.contentSize().width, scale = std::min(1.f, width / badgeWidth);
  badge.setScale(scale);
  Label& label = addLabel(badge, std::to_string(count), std::max(fontSize, readable / scale),
                          {1, 0}, {badgeWidth - inset / scale, 2});
  label.setShrinkWidth((width - 1.5f * inset) / scale);
  label.setOutline({43, 36, 64, 255}, 1.5f);
  label.setName("num_label");
}

bool somebodyLacks(int itemId) {
  return std::ranges::any_of(selfPlayer().getHeros(), [itemId](const Ref<Hero>& hero) {
    return hero->getItemHeroHasNotEquip(itemId);
  });
}

void addSuperLevel(Node& container, int level) {
  const float top = container.contentSize().width;
  addPicture(container, "images/super_equip_tip.png", {0, 1}, {1, top - 1});
  addLabel(container, std::to_string(level), 18, {0.5f, 0.5f}, {17, top - 17})
      .setOutline({0, 0, 0, 255}, 1);
}

void addElement(Node& container, int itemId) {
  const std::string special =
      tables::elementEquip->equipType(itemId) == ElementEquipType::SP_CORE ? "sp" : "";
  Sprite& badge =
      addPicture(container,
                 "windows/common/hero_common/small_element_" +
                     std::to_string(tables::elementEquip->element(itemId)) + special + ".png",
                 {0, 1}, {0, container.contentSize().height});
  badge.setName("element_icon");
  badge.setScale(container.contentSize().height / pictureSide);
}

}  // namespace

void setItemBorder(Node& container, int itemId, const ItemIcon& options) {
  const Shown shown(itemId);
  if (shown.type == ItemType::HUNQI) {
    return setHunqiBorder(container, {.tableID = itemId});
  }
  const Size size = container.contentSize();
  IconSpec design = specFor(
      shown, shown.isFragment() ? "images/icon_mask.png" : "images/icon_mask2.png", options.gray);
  design.moving = movingAvatar(shown.type, itemId, AvatarWidth + 3);
  if (options.hideBg) {
    design.ground.clear();
  } else {
    design.frame = borderPath(shown.quality, shown.isFragment(), false);
  }
  Icon icon = buildIcon(container, design);

  const float zoom = size.height / pictureSide;
  if (const char* mark = shown.cornerMark()) {
    addPicture(container, mark, {0.5f, 0.5f}, {25 * zoom, size.height - 25 * zoom}).setScale(zoom);
  }
  if (options.effect) addItemEffect(container, shown.quality, 0.5f * zoom);
  if (options.num > 1 || (options.forceNum && options.num >= 0)) {
    addCount(*icon.clipper, options.num);
  }
  if (options.superLev >= 0) addSuperLevel(container, options.superLev);
  if (options.equipHint && somebodyLacks(itemId)) {
    addPicture(container, "images/green_point.png", {0.5f, 0.5f},
               {size.width * 13 / 14, size.height * 13 / 14});
  }
  if (shown.type == ItemType::ELEMENT_EQUIP) addElement(container, itemId);
}

// -- Equipment in its slots

namespace {

struct Slot {
  int lastOwnPicture;  // above it, equipment has the picture of the item 40000000 lower
  const char* mask;
  std::string frame;
  int groundQuality;
};

Icon buildSlot(Node& container, int itemId, const Slot& slot, bool gray) {
  Shown shown(itemId);
  bool borrows = itemId > slot.lastOwnPicture && itemId < 80000000;
  shown.picture = tables::item->icon(borrows ? itemId - 40000000 : itemId);
  shown.quality = slot.groundQuality;
  IconSpec design = specFor(shown, slot.mask, gray);
  design.moving = movingAvatar(shown.type, itemId, AvatarWidth);
  design.frame = slot.frame;
  return buildIcon(container, design);
}

}  // namespace

void setSpecialItemBorder(Node& container, int itemId, const SpecialItemIcon& options) {
  const int quality = tables::item->quality(itemId);
  const Slot slot{60000000, "images/icon_mask3.png", pathOf("images/sborder-", quality), quality};
  const Icon icon = buildSlot(container, itemId, slot, options.gray);
  if (options.superLev < 0) return;
  const float width = container.contentSize().width;
  addPicture(*icon.clipper, "images/super_equip_tip.png", {0, 1}, {6, width - 6});
  addLabel(container, std::to_string(options.superLev), 20, {0.5f, 0.5f}, {22, width - 22});
}

void setSpecialItemBorderNewUI(Node& container, int itemId, const SpecialItemIcon& options) {
  const int quality = options.gray ? 1 : tables::item->quality(itemId);
  const Slot slot{61000000, "images/icon_mask2.png", getItemBorder(quality), quality};
  const Icon icon = buildSlot(container, itemId, slot, options.gray);
  const float width = container.contentSize().width;
  if (options.num > 1) {
    addPicture(*icon.clipper, "images/bg_num.png", {1, 0}, {width, 5})
        .setScaleX(std::min(1.0f, width / pictureSide));
    addLabel(container, std::to_string(options.num), 20, {1, 0}, {0.9f * width, 6});
  }
  if (options.superLev >= 0) addSuperLevel(container, options.superLev);
}

// -- Any picture

void setSpriteBorder(Node& container, const std::string& picture, const SpriteIcon& options) {
  IconSpec design{.picture = picture,
                  .placeholder = DefaultImageType::SKILL_ICON,
                  .gray = options.gray,
                  .mask = {"images/icon_mask2.png", true}};
  if (options.quality) {
    design.ground = getItemBgPath(*options.quality);
    design.frame = borderPath(*options.quality, false, options.skillStyle);
  }
  buildIcon(container, design);
}

void setSkillBorder(Node& container, int skillId, std::optional<int> quality, bool skillStyle) {
  setSpriteBorder(container, tables::skill->icon(skillId),
                  {.quality = quality, .skillStyle = skillStyle});
}

// -- The pieces

std::string_view colorOfQuality(int quality) {
  static constexpr OneBased<std::string_view, 6> colors{"white",  "green",  "blue",
                                                        "purple", "orange", "red"};
  return colors[quality >= 1 && quality <= colors.size() ? quality : 1];
}

Ref<Sprite> getBorder(int quality, bool fragmentStyle, bool skillStyle) {
  return make<Sprite>(borderPath(quality, fragmentStyle, skillStyle));
}

std::string getItemBgPath(int quality) { return pathOf("images/common/item_bg_", quality); }

Ref<Sprite> getItemBg(int quality) { return make<Sprite>(getItemBgPath(quality)); }

std::string getItemBorder(int quality) { return pathOf("images/common/item_border_", quality); }

Ref<SpineEffect> getItemEffect(int quality, float scale) {
  if (quality < 3 || quality > 5) return {};
  const std::string number = std::to_string(quality + 1);
  return createEffect(
      "skeletons/ui_effect/common_effect_summon" + number + "/common_effect_summon" + number,
      quality == 3 ? scale : scale * 2);
}

void addItemEffect(Node& container, int quality, float scale) {
  Ref<SpineEffect> glow = getItemEffect(quality, scale);
  if (!glow) return;
  glow->setPosition(middleOf(container));
  glow->play({}, true);
  container.addChild(glow, -100);
}

}  // namespace vyn
