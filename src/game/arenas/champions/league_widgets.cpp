#include "game/arenas/champions/league_widgets.h"

#include "base/pictures/placing.h"
#include "base/windows/widget.h"
#include "engine/scene/clip.h"
#include "game/arenas/champions/league_rules.h"
#include "game/arenas/champions/league_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/icons/team_strip.h"
#include "names/SkinDynamicPosType.h"

namespace vyn {

std::string leaguePicture(std::string_view name) {
  return "windows/champions_league/" + std::string(name) + ".png";
}

EcoSlot cubeSlot() { return {.type = leagueCube(), .icon = leaguePicture("icon_cube")}; }

Ref<SpineEffect> addLeagueEffect(Node& parent, const std::string& name, Point place, int z) {
  const Ref<SpineEffect> effect = createEffect("windows/champions_league/texiao/" + name);
  if (!effect) return effect;
  effect->setName(name);
  effect->setPosition(place);
  parent.addChild(effect, z);
  return effect;
}

void showGroupGround(LayoutHost& host, int group) {
  for (int each = 1; each <= leagueGroups; ++each) {
    host.node("bg_" + std::to_string(each))->setVisible(each == group);
  }
}

Color groupOutline(int group) {
  if (group == 3) return {92, 36, 32};
  return group == 2 ? Color{52, 84, 139} : Color{87, 31, 50};
}

Ref<Node> rankDigits(int rank, const std::string& style, float overlap) {
  const Ref<Node> number = make<Node>();
  number->setAnchor(centerAnchor);
  if (rank <= 0) return number;
  Size size{overlap, 0};
  for (char digit : std::to_string(rank)) {
    const Sprite& picture =
        addPicture(*number, leaguePicture(style + digit), {0, 0}, {size.width - overlap, 0});
    size = {picture.bounds().right(), picture.contentSize().height};
  }
  number->setContentSize(size);
  return number;
}

void showLeagueTeam(Node& row, const std::vector<Ref<Hero>>& heroes, const Ref<Pet>& pet) {
  setTeam(row, heroes, pet, {.petPlace = TeamStrip::PetPlace::First, .cell = 64, .gap = 6});
}

Ref<Node> makeDefenseCard(size_t place, const Ref<Hero>& hero, const Ref<Pet>& pet) {
  const std::string style = std::to_string(place % 3 + 1);
  const Ref<BaseNode> card = make<BaseNode>();
  card->loadRes("windows/champions_league/defense_card");
  card->setAnchor(centerAnchor);
  card->picture("frame")->setPicture(leaguePicture("bg_frame" + style));
  card->picture("plate")->setPicture(leaguePicture("bg_name" + style));

  const Point middle = middleOf(*card);
  const Ref<Sprite> stencil = make<Sprite>(leaguePicture("bg_stencil" + style));
  stencil->setAnchor(centerAnchor);
  stencil->setPosition(middle);
  ClipNode& clip = card->node("face")->add(make<ClipNode>(Ref<Node>(stencil)));
  clip.setAlphaThreshold(0.5f);
  if (hero) {
    Node& picture = clip.add(getNormalCard(*hero, SkinDynamicPosType::HERO_MAIN));
    picture.setAnchor(centerAnchor);
    picture.setPosition(middle);
    picture.setScale(stencil->contentSize().height / std::max(picture.contentSize().height, 1.f));
  } else {
    addPicture(clip, leaguePicture("bg_pet"), centerAnchor, middle);
    if (pet) addPicture(clip, pet->getAvatar(2), centerAnchor, middle + Point{0, 14});
  }

  const Ref<Unit> member = hero ? Ref<Unit>(hero) : Ref<Unit>(pet);
  card->setShown({{"add", !member}, {"plate", static_cast<bool>(member)}});
  if (!member) return card;
  writeNarrowName(*card->label("name"), member->getName());
  card->node("stars")->addChild(createHeroStars(*member));
  return card;
}

}  // namespace vyn
