#include "game/ui/icons/card_picture.h"

#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "base/pictures/star_row.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/media.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/ui/icons/blink.h"
#include "game/ui/icons/hero_frame.h"
#include "names/HeroType.h"
#include "names/SkinDynamicPosType.h"

namespace vyn {
namespace {

// One way of drawing a card.
struct Format {
  EffectLoader::Kind moving;
  int placeholder;
  const char* mask;  // gives it the shape of a card
};
constexpr Format fullCard{EffectLoader::HeroCard, DefaultImageType::HERO_CARD,
                          "images/dynamic_card.png"};
constexpr Format smallCard{EffectLoader::SmallCard, DefaultImageType::SMALL_CARD,
                           "images/dynamic_card_small_old.png"};
constexpr Format newSmallCard{EffectLoader::NewSmallCard, DefaultImageType::S_CARD,
                              "images/dynamic_card_small.png"};
constexpr Format homeCard{EffectLoader::HomeCard, DefaultImageType::HOME_CARD, nullptr};

Ref<Node> stillCard(const Format& format, const std::string& picture) {
  SpriteLoader::Settings settings;
  if (format.mask) settings.mask = {format.mask, true};
  return make<SpriteLoader>(picture, format.placeholder, std::move(settings));
}

Ref<Node> movingCard(const Format& format, int model, float scale, int place) {
  const SkinDynamicTable& table = *tables::skinDynamic;
  return make<EffectLoader>(table.path(model), format.moving, scale, table.pos(model, place));
}

int shownModel(const Hero& hero, int modelID) { return modelID == 0 ? hero.getModelID() : modelID; }

}  // namespace

bool isShowDynamicCard(const Hero& hero, int modelID) {
  const int model = shownModel(hero, modelID), type = tables::model->dynamicType(model);
  return type == 1 || (type != 0 && hero.getDynamicCardState(model) == 1);
}

Ref<Node> getNormalCard(const Hero& hero, int place, int modelID) {
  const int model = shownModel(hero, modelID);
  if (!isShowDynamicCard(hero, model)) return stillCard(fullCard, tables::model->card(model));
  return movingCard(fullCard, model, tables::skinDynamic->cardScale(model, place), place);
}

Ref<Node> getSmallCard(const Hero& hero, int place) {
  const int model = hero.getModelID();
  if (!isShowDynamicCard(hero)) return stillCard(smallCard, tables::model->smallCard(model));
  return movingCard(smallCard, model, tables::skinDynamic->oldSmallCardScale(model), place);
}

Ref<Node> getNewSmallCard(const Hero& hero) {
  const int model = hero.getModelID();
  if (!isShowDynamicCard(hero)) return stillCard(newSmallCard, tables::model->newSmallCard(model));
  return movingCard(newSmallCard, model, tables::skinDynamic->smallCardScale(model),
                    SkinDynamicPosType::NEW_SMALLCARD);
}

TransparentCard getTransparentCard(const Hero& hero, int place, int modelID, float scale) {
  const int model = shownModel(hero, modelID);
  if (isShowDynamicCard(hero, model)) {
    const float own = tables::skinDynamic->homeCardScale(model);
    return {movingCard(homeCard, model, own * scale, place), model};
  }
  const std::string& picture = tables::model->transparentCard(model);
  Ref<Node> card = stillCard(homeCard, picture);
  startBlinking(*card, picture);
  card->setScale(scale);
  return {card, model};
}

Ref<Node> createHeroStars(const Unit& hero) {
  const StarsShown shown(hero.getStar(), isSuperHero(hero.getTableID()));
  const char* picture = shown.pink ? "windows/common/hero_common/icon_pink_star.png"
                                   : "windows/common/hero_common/icon_hero_star.png";
  constexpr float step = 20;
  const Size star = make<Sprite>(picture)->contentSize();
  Ref<Node> stars = make<Node>();
  stars->setAnchor(0.5f, 0.5f);
  stars->setContentSize({star.width + static_cast<float>(shown.count - 1) * step, star.height});
  addStars(*stars, {.count = shown.count,
                    .picture = picture,
                    .overlap = star.width - step,
                    .shift = (step - star.width) / 2,
                    .y = 0,
                    .leftOnTop = true});
  return stars;
}

Ref<Sprite> getHeroAttrIcon(int tableID) {
  const int type = tables::hero->heroType(tableID);
  const char* name = type == HeroType::STRENGTH ? "li" : type == HeroType::WISE ? "zhi" : "min";
  return make<Sprite>(std::string("windows/common/hero_common/icon_attr_") + name + ".png");
}

}  // namespace vyn
