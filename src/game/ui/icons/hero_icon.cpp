#include "game/ui/icons/hero_icon.h"

#include "base/names/constants.h"
#include "base/pictures/effect.h"
#include "base/pictures/icon.h"
#include "base/pictures/placing.h"
#include "base/pictures/star_row.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/text/colors.h"
#include "engine/scene/label.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/icons/narrow_name.h"

namespace vyn {
namespace {

// All that is shown of a hero.
struct Face {
  int tableID = 0;
  std::string picture;
  HeroRank rank;
  int star = 0, level = 0;
  int element = 0;
  bool hasSpecialCore = false;  // its own core, which is active
  int house = 0;                // of DormType
  bool houseIsExpanded = false;
  int skinItem = 0;  // the skin that it wears
};

// The two looks draw the same things in other pictures and places.
struct Look {
  const char* mask;
  std::string (*frame)(const HeroRank& rank);
  const char *star, *pinkStar;
  float starOverlap, starShift;
};
constexpr Look classicLook{
    "windows/common/avatar_mask.png",     avatarFrame, "windows/common/small_yellow_star.png",
    "windows/common/small_pink_star.png", 3,           0};
constexpr Look newLook{"windows/common/hero_common/avatar_mask.png",
                       newAvatarFrame,
                       "windows/common/hero_common/icon_hero_star_small.png",
                       "windows/common/hero_common/icon_pink_star_small.png",
                       8,
                       -4};

Face faceOf(int tableID) {
  Face face;
  face.tableID = tableID;
  face.picture = tables::model->avatar(tables::hero->modelID(tableID));
  face.rank.awake = tables::hero->beforeAwaken(tableID) > 0;
  face.rank.isSuper = isSuperHero(tableID);
  return face;
}

int wornSkinItem(const Hero& hero) {
  if (hero.getSkinId() == 0) return 0;
  const std::vector<int>& skins = tables::hero->skinItem(hero.getFirstTableID());
  auto worn = std::ranges::find_if(
      skins, [&](int skin) { return tables::item->skinModel(skin) == hero.getSkinId(); });
  return worn == skins.end() ? 0 : *worn;
}

Face faceOf(const Unit& unit) {
  Face face = faceOf(unit.getTableID());
  face.picture = unit.getAvatar();
  face.rank = HeroRank::of(unit);
  face.star = unit.getStar();
  face.level = unit.getLevel();
  face.element = unit.getElementType();
  face.hasSpecialCore = unit.isActiveSP();
  const auto* hero = dynamic_cast<const Hero*>(&unit);
  if (!hero) return face;
  face.house = tables::dormHouse->maintype(hero->houseTableId);
  face.houseIsExpanded = hero->houseExpandLev > 0;
  face.skinItem = wornSkinItem(*hero);
  return face;
}

// What the caller wants to be shown in place of what the hero has.
void apply(const HeroIcon& options, Face& face) {
  if (options.color) face.rank.color = options.color;
  if (options.star) face.star = *options.star;
  if (options.element) face.element = *options.element;
  face.rank.awakeTwice = face.rank.awake && (face.rank.awakeTwice || options.awakeTwice);
}

Icon addFace(Node& container, const Face& face, const Look& look, int placeholder,
             bool gray = false) {
  return buildIcon(container, {.picture = face.picture,
                               .placeholder = placeholder,
                               .gray = gray,
                               .mask = {look.mask},
                               .showsMask = true,
                               .z = 0,
                               .fitsWidth = true,
                               .frame = look.frame(face.rank),
                               .frameName = "border"});
}

// A node of the frame's own size, scaled like the frame, so that its contents are placed as on it.
Node& addOverFrame(Node& container, const Icon& icon, std::string name) {
  Node& view = container.add(make<Node>());
  view.setName(std::move(name));
  view.setContentSize(icon.frame->contentSize());
  view.setScale(icon.frame->scaleX(), icon.frame->scaleY());
  return view;
}

void addStarsOf(const Face& face, const Look& look, Node& container, const Icon& icon) {
  const StarsShown shown(face.star, face.rank.isSuper);
  addStars(addOverFrame(container, icon, "view"),
           {.count = shown.count,
            .picture = shown.pink ? look.pinkStar : look.star,
            .overlap = look.starOverlap,
            .shift = look.starShift});
}

void addHouse(Node& container, const std::string& picture, Point anchor, Point place) {
  if (!picture.empty()) addPicture(container, picture, anchor, place, 100).setName("house");
}

void addElement(Node& frame, const Face& face, Point place, bool sparkles) {
  const std::string name = std::to_string(face.element);
  Sprite& badge = addPicture(frame,
                             "windows/common/hero_common/small_element_" + name +
                                 (face.hasSpecialCore ? "sp" : "") + ".png",
                             {0, 1}, place);
  if (!face.hasSpecialCore || !sparkles) return;
  Ref<SpineEffect> sparks =
      createEffect("skeletons/ui_effect/element_equip/element_" + name + "xiao");
  if (!sparks) return;
  sparks->setPosition(middleOf(badge));
  sparks->play({}, true);
  badge.addChild(sparks);
}

void addName(const Face& face, Node& container, const Icon& icon) {
  Node& plate = addOverFrame(container, icon, "name_bg");
  const Size size = container.contentSize();
  Ref<Sprite> ground = make<Sprite>("windows/common/name_label_bg.png");
  ground->setSlice(5, 5, 5, 5);
  ground->setContentSize({119, 25});
  plate.setContentSize(ground->contentSize());
  plate.setAnchor(0.5f, 1);
  plate.setPosition(size.width / 2, -2);
  plate.addChild(ground);
  Label& name = plate.add(make<Label>(tables::hero->name(face.tableID), 20));
  name.setShrinkWidth(111);
  name.setAnchor(0.5f, 0.5f);
  name.setPosition(middleOf(plate));
}

// -- In the classic look

void draw(const Face& face, Node& container, const HeroIcon& options) {
  const Size size = container.contentSize();
  Icon icon = addFace(container, face, classicLook, DefaultImageType::SKILL_ICON, options.gray);
  if (!options.hideHouse && face.house > 1) {
    addHouse(container,
             face.houseIsExpanded ? "images/dorm/choose/orange.png"
                                  : tables::dormHouseType->icon(face.house),
             {1, 1}, {size.width + 2, size.height + 2});
  }
  if (face.element != 0) {
    addElement(*icon.frame, face, {0, icon.frame->contentSize().height}, true);
  }
  addStarsOf(face, classicLook, container, icon);
  if (options.glow) addItemEffect(container, 5);
  if (options.showName) addName(face, container, icon);
}

// -- In the newer look

// Puts the hero's rank within its colour, or its element, on the frame's corner.
void addCornerBadge(const Face& face, Sprite& frame, bool elementInCorner) {
  const int color = face.rank.color.value_or(0);
  if (color <= 0) return;
  const float top = frame.contentSize().height;
  const Point aside{-10, top + 11};
  if (face.element != 0) {
    addElement(frame, face, elementInCorner ? Point{0, top} : aside, elementInCorner);
  } else if (!face.rank.isSuper && !Color2Level[color].empty()) {
    addPicture(frame, "windows/common/hero_common/border_quality_" + std::to_string(color) + ".png",
               {0, 1}, aside);
  }
}

void addAwakening(const HeroRank& rank, Sprite& frame) {
  if (!rank.awake) return;
  addPicture(frame,
             rank.awakeTwice ? "windows/common/hero_common/bg_hero_border_awake_twice.png"
                             : "windows/common/hero_common/bg_hero_border_awake.png",
             {}, {});
}

// Shows a skin that brings a skill in the upper corner.
void addSkin(int skinItem, Node& container) {
  if (tables::skinSkill->getSkillID(skinItem) <= 0) return;
  const float width = container.contentSize().width;
  Sprite& badge = addPicture(container, "images/skin_bg.png", {1, 1}, {width + 2, width + 2});
  badge.setScale(width / 86);
  Ref<SpriteLoader> skin =
      make<SpriteLoader>(tables::item->icon(skinItem), DefaultImageType::ITEM_ICON);
  displaySpriteOnContainer(skin, badge);
  skin->setScale(skin->scaleX() * 0.4f, skin->scaleY() * 0.4f);
  skin->setPosition(skin->position() + Point{1, 1});
}

void drawNewUI(const Face& face, Node& container, const HeroIcon& options) {
  const Size size = container.contentSize();
  Icon icon = addFace(container, face, newLook, DefaultImageType::SKILL_ICON, options.gray);
  addAwakening(face.rank, *icon.frame);
  addCornerBadge(face, *icon.frame, true);
  if (face.skinItem != 0) addSkin(face.skinItem, container);
  if (!options.hideHouse && face.house > 1) {
    addHouse(container,
             face.houseIsExpanded ? "images/dorm/choose/new_orange.png"
                                  : tables::dormHouseType->newIcon(face.house),
             {0.5f, 0}, {size.width - 3, 0});
  }
  addStarsOf(face, newLook, container, icon);
  if (options.glow) addItemEffect(container, 5);
  if (options.showName) addName(face, container, icon);
}

// -- With the level

void addLevel(const Face& face, const Icon& icon) {
  if (face.level <= 0) return;
  const Size size = icon.clipper->contentSize();
  Sprite& corner = addPicture(*icon.clipper, "windows/common/lv_di.png", {0.5f, 0.5f},
                              {size.width * 27 / 120, size.height * 49 / 120});
  corner.setScale(icon.picture->scaleX());
  Label& level = corner.add(make<Label>(std::to_string(face.level)));
  level.setAnchor(0.5f, 0.5f);
  level.setPosition(middleOf(corner));
}

void drawWithLevel(const Face& face, Node& container, const Look& look, bool glow) {
  const Size size = container.contentSize();
  Icon icon = addFace(container, face, look, DefaultImageType::AVATAR);
  addLevel(face, icon);
  if (&look == &newLook) {
    addAwakening(face.rank, *icon.frame);
    addCornerBadge(face, *icon.frame, false);
  }
  if (face.house > 1) {
    addHouse(container, tables::dormHouseType->icon(face.house), {1, 1},
             {size.width + 2, size.height + 2});
  }
  addStarsOf(face, look, container, icon);
  if (glow) addItemEffect(container, 5);
}

Face levelFaceOf(int tableID, const HeroLevelIcon& options) {
  Face face = faceOf(tableID);
  if (options.color) face.rank.color = options.color;
  face.star = options.star.value_or(0);
  face.level = options.level.value_or(0);
  face.element = options.element.value_or(0);
  return face;
}

}  // namespace

void setAvatarBorder(int tableID, Node& container, const HeroIcon& options) {
  Face face = faceOf(tableID);
  if (options.modelId != 0) face.picture = tables::model->avatar(options.modelId);
  if (!options.skipSuit) {
    Ref<Hero> own = selfPlayer().getHeroByTableID(tableID);
    if (own) face.rank.suit = own->getInscriptionKuangLevel();
  }
  apply(options, face);
  draw(face, container, options);
}

void setAvatarBorder(const Unit& hero, Node& container, const HeroIcon& options) {
  Face face = faceOf(hero);
  apply(options, face);
  draw(face, container, options);
}

void setAvatarBorderNewUI(int tableID, Node& container, const HeroIcon& options) {
  Face face = faceOf(tableID);
  if (options.modelId != 0) face.picture = tables::model->avatar(options.modelId);
  apply(options, face);
  drawNewUI(face, container, options);
}

void setAvatarBorderNewUI(const Unit& hero, Node& container, const HeroIcon& options) {
  Face face = faceOf(hero);
  apply(options, face);
  drawNewUI(face, container, options);
}

void setAvatarBorderWithLevelAndHp(int tableID, Node& container, const HeroLevelIcon& options) {
  Face face = levelFaceOf(tableID, options);
  face.rank.awake = false;
  drawWithLevel(face, container, classicLook, options.glow);
}

void setAvatarBorderWithLevelAndHp(const Unit& hero, Node& container,
                                   const HeroLevelIcon& options) {
  drawWithLevel(faceOf(hero), container, classicLook, options.glow);
}

void setAvatarBorderWithLevelAndHpNewUI(int tableID, Node& container,
                                        const HeroLevelIcon& options) {
  drawWithLevel(levelFaceOf(tableID, options), container, newLook, options.glow);
}

void setAvatarBorderWithLevelAndHpNewUI(const Unit& hero, Node& container,
                                        const HeroLevelIcon& options) {
  Face face = faceOf(hero);
  if (options.element) face.element = *options.element;
  drawWithLevel(face, container, newLook, options.glow);
}

// -- Parts of it

namespace {

void addFaceAlone(const std::string& picture, Node& container) {
  buildIcon(container, {.picture = picture,
                        .placeholder = DefaultImageType::AVATAR,
                        .mask = {classicLook.mask},
                        .showsMask = true,
                        .z = 0,
                        .fitsWidth = true});
}

}  // namespace

void setNameLabel(Node& container, const Unit& hero, bool outline, Color color) {
  constexpr float gap = 5;
  Node& both = container.add(make<Node>());
  Label& name = both.add(make<Label>(hero.getName()));
  name.setAnchor(0, 0);
  name.setTextColor(color);
  if (outline) name.setOutline(color::WHITE, 2);
  Label& steps = both.add(make<Label>(Color2Level[hero.getColor()]));
  const float room = container.contentSize().width - steps.contentSize().width - gap;
  if (name.contentSize().width > room) name.setText(shortNameOf(hero.getName()));
  const float width = name.contentSize().width;
  steps.setTextColor(color::HERO_QUALITY(hero.getColor()));
  steps.setOutline(color::WHITE, 2);
  steps.setAnchor(0, 0);
  steps.setPosition(width + gap, -3);
  both.setPosition((container.contentSize().width - width - steps.contentSize().width - gap) / 2,
                   2);
}

void justSetAvatar(int tableID, Node& container) {
  addFaceAlone(faceOf(tableID).picture, container);
}

void justSetAvatar(const Unit& hero, Node& container) { addFaceAlone(hero.getAvatar(), container); }

void justSetAvatarBorderAndStar(Node& container, int color, int star) {
  Icon icon;
  icon.frame = getAvatarBorder2(color);
  icon.frame->setName("border");
  displaySpriteOnContainer(icon.frame, container);
  addStars(addOverFrame(container, icon, "view"), {.count = star});
}

void setTeamBorder(const std::string& name, Node& container) {
  Face face;
  face.picture = "images/icon/skill_icon/" + name + "_icon.png";
  Icon icon = addFace(container, face, classicLook, DefaultImageType::SKILL_ICON);
  icon.frame->setName("");
  addOverFrame(container, icon, "view");
}

}  // namespace vyn
