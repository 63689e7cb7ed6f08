#include "game/heroes/list/collect_cell.h"

#include "base/names/constants.h"
#include "base/pictures/sprite_loader.h"
#include "base/pictures/star_row.h"
#include "base/tables/hero_ids.h"
#include "base/text/colors.h"
#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/heroes/list/card_marks.h"
#include "game/heroes/list/hero_card_status.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_frame.h"
#include "game/ui/window.h"
#include "names/HeroType.h"
#include "names/SkinDynamicPosType.h"
#include "names/event.h"

namespace vyn {

CollectCell::CollectCell(Ref<Hero> hero) : hero_(std::move(hero)) {
  loadRes("windows/hero_list/hero_list_item");
  const bool isOwned = hero_->isCollected(), isSuper = isSuperHero(hero_->getTableID());
  const int type = isOwned ? hero_->getHeroType() : 0;
  setShown({{"label_level", isOwned},
            {"item_bg1", !isOwned},
            {"item_bg2", isOwned},
            {"strength", type == HeroType::STRENGTH},
            {"wise", type == HeroType::WISE},
            {"agile", type == HeroType::AGILE},
            {"married_icon", hero_->isHeroMarried()}});
  setTexts({{"label_level", levelText(hero_->getLevel(), "LV.")}});
  showName();
  showBorder();
  listen(event::FRESH_EQUIPED_INSCRIPTION, *this, [this](const Event&) { showBorder(); });

  const StarsShown stars(hero_->getStar(), isSuper);
  addStars(*node("node_pos"), {.count = stars.count,
                               .picture = stars.pink ? "windows/common/small_pink_star.png"
                                                     : "windows/common/small_yellow_star.png"});

  const PieceStatus pieces = PieceStatus::of(*hero_);
  showPieces(pieces, isSuper ? "TAITAN_TEXT_9" : "HERO_MAIN_MAX_STAR");
  if (!isOwned) {
    showStillCard();
    if (hero_->canSummon()) addLoop(*background(), "common_effect_hero8/common_effect_hero8", 1);
    return;
  }
  putAt(*node("card"), getSmallCard(*hero_, SkinDynamicPosType::PERSON_DISPLAY), "picture");
  for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) showSlot(slot);
  if (pieces.state == PieceStatus::Gathering && pieces.held >= pieces.needed) {
    addLoop(*node("star_effect_node"), "star_up_effect/star_up_effect");
    setShown({{"bar_text", false}, {"star_effect_node", true}});
  }
}

CollectCell::~CollectCell() = default;

void CollectCell::showName() {
  const std::string_view steps = Color2Level[hero_->getColor()];
  Label &name = *label("name_text"), &grade = *label("grade");
  grade.setText(steps);
  if (!steps.empty()) grade.setTextColor(color::HERO_QUALITY(hero_->getColor()));
  const float room = name.parent()->contentSize().width, gradeWidth = grade.contentSize().width;
  name.setShrinkWidth(room - gradeWidth);
  name.setText(hero_->getName());
  name.setPosition((room - gradeWidth) / 2, name.position().y);
  grade.setPosition(name.bounds().right() + 2, name.position().y);
}

void CollectCell::showBorder() { picture("border")->setPicture(cardFrame(HeroRank::of(*hero_))); }

void CollectCell::showStillCard() {
  putAt(*node("card"),
        make<SpriteLoader>(
            hero_->getSmallCard(), DefaultImageType::SMALL_CARD,
            SpriteLoader::Settings{.gray = !hero_->isCollected(),
                                   .mask = {"images/dynamic_card_small_old.png", true}}),
        "picture");
}

void CollectCell::showSlot(int slot) {
  Node& place = *node(format("icon%d", slot));
  auto cover = [&](const std::string& name) {
    Node& mark = addInMiddle(place, make<Sprite>("windows/common/" + name + ".png"));
    mark.setContentSize(place.contentSize());
    mark.setName(name);
  };
  const EquipSlotStatus status =
      EquipSlotStatus::of(*hero_, slot, {.awakensInAnySlot = false, .levelsAboveOpening = 0});
  switch (status.state) {
    case EquipSlotStatus::Worn:
      setItemBorder(place, status.item);
      break;
    case EquipSlotStatus::Hidden:
      cover("hero_collect_hide");
      break;
    case EquipSlotStatus::CanWear:
      cover("green_plus");
      break;
    case EquipSlotStatus::TooLow:
      cover("white_plus");
      break;
    case EquipSlotStatus::Missing:
      place.setVisible(false);
      break;
  }
  if (!status.canAwaken) return;
  addLoop(place,
          status.state == EquipSlotStatus::Worn ? "awake_twice/awake_twice_effect1"
                                                : "effect_awaken_item/effect_awaken_item1",
          100);
}

void CollectCell::showPieces(const PieceStatus& pieces, const char* whenFull) {
  node<Gauge>("stone_bar")->setPercent(pieces.percent());
  label("bar_text")
      ->setText(pieces.state == PieceStatus::Gathering   ? pieces.count()
                : pieces.state == PieceStatus::CanSummon ? tr("HERO_KEZHAOHUAN")
                                                         : tr(whenFull));
}

void CollectCell::updatePieces() {
  const bool isFull = hero_->isCollected() && hero_->getStar() >= MAX_STAR_LEVEL;
  showPieces(isFull ? PieceStatus{PieceStatus::AllStars} : PieceStatus::of(*hero_),
             "HERO_MAIN_MAX_STAR");
}

}  // namespace vyn
