#include "game/ui/icons/hero_card.h"

#include "base/assets/asset_loader.h"
#include "base/names/constants.h"
#include "base/node_limits.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/pictures/star_row.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "engine/scene/clip.h"
#include "engine/widgets/button.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_frame.h"
#include "game/ui/icons/pet_icon.h"
#include "names/CardStatus.h"
#include "names/HeroType.h"
#include "names/SkinDynamicPosType.h"

namespace vyn {
namespace {

void show(const Node& card, const std::string& name, bool visible) {
  if (Ref<Node> node = card.find(name)) node->setVisible(visible);
}

// A card of this layout with its name, two faces and `stars`; empty without the layout.
Ref<Node> buildCard(const char* layout, const std::string& name, const Ref<Node>& front,
                    const Ref<Node>& back, int stars) {
  Ref<Node> card = loadNodeFromJson(layout);
  if (!card) return {};
  card->setContentSize(card->find("background")->contentSize());
  card->setAnchor(centerAnchor);
  Node& container = *card->find("container");
  front->setName("cardFront");
  back->setName("cardBack");
  back->setVisible(false);
  for (const Ref<Node>& face : {back, front}) displaySpriteOnContainer(face, container);
  if (Ref<Label> label = card->find("label_name").as<Label>()) {
    label->setText(name);
    label->setOutline({0, 0, 0, 188}, 2);
  }
  for (int star = std::max(stars, 0) + 1; star <= MAX_STAR_LEVEL; ++star) {
    show(*card, "card_star" + std::to_string(star), false);
  }
  return card;
}

// Models mostly have the id of their hero.
int modelOf(int tableID) {
  return tables::model->has(tableID) ? tableID : tables::hero->modelID(tableID);
}

// The model that a side of the card shows; 0 when the mode has none for this hero.
int modelFor(int mode, const Hero& hero) {
  switch (mode) {
    case CardStatus::NORMAL_CARD:
      return hero.isAwaken() ? modelOf(hero.beforeAwakenID()) : 0;
    case CardStatus::SKIN_CARD:
      return hero.getSkinId() != 0 ? hero.getModelID() : 0;
    case CardStatus::AWAKE_CARD:
      return modelOf(hero.getTableID());
    default:
      return 0;
  }
}

int frontModel(int mode, const Hero& hero) {
  if (int model = modelFor(mode, hero)) return model;
  return mode == CardStatus::NORMAL_CARD ? modelOf(hero.getTableID()) : hero.getModelID();
}

void addPinkStars(Node& card, int count) {
  for (int star = 1; star <= decorationCount(count); ++star) {
    const std::string number = std::to_string(star);
    Ref<Node> slot = card.find("card_star" + number);
    if (!slot) continue;
    addPicture(*slot->parent(), "windows/common/star_pink.png", centerAnchor, slot->position(),
               slot->z())
        .setName("card_star_pink" + number);
    slot->setVisible(false);
  }
}

void showKind(const Node& card, const Hero& hero, bool pinkWhenMarried) {
  const std::pair<const char*, int> kinds[] = {
      {"agile", HeroType::AGILE}, {"strength", HeroType::STRENGTH}, {"wise", HeroType::WISE}};
  const bool pink = pinkWhenMarried && hero.isHeroMarried();
  for (auto [name, type] : kinds) {
    const bool isIt = hero.getHeroType() == type;
    show(card, name, isIt && !pink);
    show(card, std::string(name) + "_pink", isIt && pink);
  }
  for (int faction = 1; faction <= 4; ++faction) {
    show(card, "party_" + std::to_string(faction), hero.getFromType() == faction);
  }
}

struct CardLook {
  const char* layout;
  bool pinkWhenMarried = false, marksRareSkins = false;
};

Ref<Node> heroCard(const Hero& hero, const HeroCard& options, const CardLook& look) {
  const int front = frontModel(options.frontMode, hero), back = modelFor(options.backMode, hero);
  auto face = [&](int model) { return getNormalCard(hero, SkinDynamicPosType::HERO_MAIN, model); };
  const StarsShown stars(options.hideStars ? 0 : hero.getStar(), hero.isSuper());
  Ref<Node> card = buildCard(look.layout, hero.getName(), face(front),
                             face(back != 0 ? back : front), stars.count);
  if (!card) return {};
  if (stars.pink) addPinkStars(*card, stars.count);
  show(*card, "card_board_married", hero.isHeroMarried());
  show(*card, "card_border", !hero.isHeroMarried());
  showKind(*card, hero, look.pinkWhenMarried);
  if (look.marksRareSkins && hero.getSkinId() != 0) {
    setCardRare(hero, hero.getModelID(), *card, options.frontMode, true);
  }
  if (Ref<Button> live = card->find("live").as<Button>()) {
    const bool hasFace =
        options.frontMode >= CardStatus::NORMAL_CARD && options.frontMode <= CardStatus::AWAKE_CARD;
    live->setVisible(options.showLive && hasFace && tables::model->dynamicType(front) == 2);
    live->setHighlighted(isShowDynamicCard(hero, front));
  }
  return card;
}

}  // namespace

Ref<Node> getHeroCard(const Hero& hero, const HeroCard& options) {
  return heroCard(hero, options, {"windows/hero/card"});
}

Ref<Node> getNewHeroCard(const Hero& hero, const HeroCard& options) {
  return heroCard(hero, options, {"windows/hero_card/card", true, true});
}

Ref<Node> getSuperHeroCard(const Hero& hero, const HeroCard& options) {
  return heroCard(hero, options, {"windows/hero/card", false, true});
}

Ref<Node> getPetCard(const Pet& pet, int frontMode, int backMode) {
  auto face = [&](int mode) {
    bool before = mode == CardStatus::NORMAL_CARD && pet.isAwaken();
    return make<SpriteLoader>(
        tables::model->card(modelOf(before ? pet.beforeAwakenID() : pet.getTableID())),
        DefaultImageType::HERO_CARD,
        SpriteLoader::Settings{.mask = {"images/dynamic_card.png", true}});
  };
  return buildCard("windows/pet/petMainWindow/card", pet.getName(), face(frontMode), face(backMode),
                   pet.getStar());
}

void setCardRare(const Hero& hero, int modelID, Node& card, int mode, bool bigMark) {
  Ref<Sprite> mark = card.find("rare_lev").as<Sprite>();
  if (!mark) return;
  std::optional<int> level;
  if (mode == CardStatus::SKIN_CARD) {
    const std::vector<int>& skins = tables::hero->skinItem(hero.getTableID());
    auto skin = std::ranges::find_if(
        skins, [&](int item) { return tables::skinSkill->getModelID(item) == modelID; });
    if (skin != skins.end()) level = tables::skinSkill->getRareLev(*skin);
  }
  const bool isRare = level && *level != 1;
  mark->setVisible(isRare);
  if (isRare) {
    mark->setPicture("images/icon/rare" + std::to_string(*level) + (bigMark ? "" : "_2") + ".png");
  }
}

// -- Slots

namespace {

// The dark foot of a card, on which its stars stand.
void addFoot(Node& clipper, Size card) {
  Sprite& foot = addPicture(clipper, "windows/arena/bottom.png", {}, {});
  foot.setScaleX(card.width / foot.contentSize().width);
}

void addFrameAndStars(Node& container, Size card, const std::string& frame, int stars,
                      const char* star) {
  displaySpriteOnContainer(make<Sprite>(frame), container);
  Node& view = container.add(make<Node>());
  view.setName("view");
  view.setContentSize(card);
  addStars(view, {.count = stars, .picture = star});
}

const char* cardMask(bool small) {
  return small ? "images/small_card_mask.png" : "images/card_mask.png";
}

// Clips its contents to the shape of a card.
Node& addClipper(Node& container, bool small, float maskScale) {
  Ref<Sprite> mask = make<Sprite>(cardMask(small));
  mask->setAnchor(centerAnchor);
  mask->setPosition(middleOf(container));
  mask->setScale(container.contentSize().height / mask->contentSize().height * maskScale);
  ClipNode& clipper = container.add(make<ClipNode>(mask), -1);
  clipper.setInverted(true);
  clipper.setName("clipper");
  clipper.setContentSize(container.contentSize());
  return clipper;
}

}  // namespace

void setAvatarCard(const Hero& hero, Node& container, bool small) {
  const Size size = container.contentSize(), area = container.find("card")->contentSize();
  Node& clipper = addClipper(container, small, 1.01f);
  Ref<Node> card = getSmallCard(hero, SkinDynamicPosType::PERSON_DISPLAY);
  const float scale = size.height / card->contentSize().height;
  card->setScale(scale);
  card->setAnchor(centerAnchor);
  card->setPosition(middleOf(container));
  clipper.addChild(card);
  addFoot(clipper, area);
  if (hero.isHeroMarried()) {
    addPicture(clipper, "windows/hero_list/married_icon.png", centerAnchor,
               {size.width * 0.75f, size.height * 0.2f})
        .setScale(scale);
  }
  setCardRare(hero, hero.getModelID(), container, CardStatus::SKIN_CARD, true);
  if (Ref<Node> mark = container.find("rare_lev"); mark && small) mark->setScale(0.5f);

  const HeroRank rank = HeroRank::of(hero);
  const StarsShown stars(hero.getStar(), rank.isSuper);
  addFrameAndStars(
      container, area, cardFrame(rank), stars.count,
      stars.pink ? "windows/common/small_pink_star.png" : "windows/common/small_yellow_star.png");
}

void setPetAvatarCard(const Pet& pet, Node& container, bool big) {
  const Size size = container.contentSize();
  Node& card = *container.find("card");
  Sprite& blank = card.add(make<Sprite>(Frame::whole(pictures().texture(
      big ? "images/blank_pet_big.png" : "images/blank_pet.png", {cardMask(!big), true}))));
  blank.setPosition(-1, 0);
  blank.setScale(big ? 1 : 0.94f);
  if (Ref<Node> layout = petInRing(pet, "windows/battle/select_team/pet_avatar")) {
    layout->find("name")->setVisible(false);
    layout->find("name_label_bg")->setVisible(false);
    layout->setAnchor(centerAnchor);
    layout->setPosition(size.width / 2, size.height / 2 + 5);
    layout->setScale(0.85f);
    card.addChild(layout);
  }
  addFoot(addClipper(container, !big, 1), card.contentSize());
  addFrameAndStars(container, card.contentSize(), cardFrame({.color = pet.getColor()}),
                   pet.getStar(), "windows/common/small_yellow_star.png");
}

Ref<Sprite> getSmallCardBorder(const Hero& hero, bool equipStyle) {
  return make<Sprite>(smallCardFrame(HeroRank::of(hero), equipStyle));
}

}  // namespace vyn
