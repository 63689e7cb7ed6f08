#include "game/heroes/list/hero_list_cell.h"

#include "base/names/constants.h"
#include "base/names/window_names.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/heroes/list/card_marks.h"
#include "game/heroes/list/card_taps.h"
#include "game/heroes/list/hero_card_status.h"
#include "game/heroes/list/hero_list_window.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

std::string heroCommon(const std::string& name) {
  return "windows/common/hero_common/" + name + ".png";
}

// One slot of the equipment face.
class HeroEquipItem : public Node {
 public:
  static constexpr float side = 110;

  HeroEquipItem(const Hero& hero, int slot) {
    setContentSize({side, side});
    const EquipSlotStatus status =
        EquipSlotStatus::of(hero, slot, {.awakensInAnySlot = true, .levelsAboveOpening = 1});
    if (status.state == EquipSlotStatus::Hidden) {
      addMark("bg_no_equip", 50);
      addMark("icon_question", 60);
      if (status.canAwaken) addLoop(*this, "effect_awaken_item/effect_awaken_item_new", 70);
      return;
    }
    createItemIcon(status.item, status.state != EquipSlotStatus::Worn);
    if (status.state == EquipSlotStatus::CanWear) addMark("icon_plus_blue", 30);
    if (status.state == EquipSlotStatus::TooLow) addMark("icon_plus_yellow", 30);
    if (status.canAwaken) addLoop(*this, "awake_twice/awake_twice_effect2_new", 70);
  }

 private:
  void addMark(const std::string& name, int z) {
    addInMiddle(*this, make<Sprite>(heroCommon(name)), z).setName(name);
  }

  void createItemIcon(int item, bool gray) {
    Node& icon = addInMiddle(*this, make<Node>());
    icon.setContentSize({side, side});
    setSpriteBorder(icon, tables::item->icon(item),
                    {.quality = tables::item->quality(item), .gray = gray});
  }
};

}  // namespace

HeroListCell::HeroListCell(Ref<Hero> hero, int type, bool hasEvent)
    : hero_(std::move(hero)), isOnlyShown_(type == HeroListDisplayType::ONLYSHOW) {
  setContentSize(size);
  addSmallCard();
  switchState(isOnlyShown_ ? HeroListDisplayType::HERO : type);
  if (hasEvent && !isOnlyShown_) onRegister();
}

HeroListCell::~HeroListCell() = default;

bool HeroListCell::isInColor() const { return isOnlyShown_ || hero_->isCollected(); }

void HeroListCell::addSmallCard() {
  constexpr float fillsFrame = 1.1f;
  const Ref<Node> card =
      isInColor() ? getNewSmallCard(*hero_)
                  : Ref<Node>(make<SpriteLoader>(
                        tables::model->newSmallCard(hero_->getModelID()), DefaultImageType::S_CARD,
                        SpriteLoader::Settings{.gray = true,
                                               .mask = {"images/dynamic_card_small.png", true}}));
  addInMiddle(*this, card, -100).setScale(fillsFrame);
}

// -- Events and taps

void HeroListCell::onRegister() {
  listen(event::HERO_CELL_STATE_CHANGE, *this,
         [this](const Event& change) { switchState(change["state"].toInt()); });
  listen(event::HERO_CELL_REFRESH, *this, [this](const Event& change) {
    if (change["tableID"].toInt() == hero_->getTableID()) updateCell();
  });
  listen(event::HERO_ELEMENT_EQUIP_CHANGED, *this, [this](const Event&) { updateCell(); });
  onTap(*this, [this] { tapped(); },
        {.swallow = false, .scale = PressScale::times(0.97f), .limit = {10, 10}});
}

void HeroListCell::tapped() {
  closeWindow("guide");
  playButtonSound();
  if (!hero_->isCollected())
    return showHowToGetHero(hero_, [] { dispatchEvent(event::HERO_LIST_REFRESH); });
  withWindow<HeroListWindow>(WindowName::heroCollectWnd, [this](const HeroListWindow& roster) {
    openHeroAmong(hero_, roster.data());
  });
}

void HeroListCell::switchState(int type) {
  const bool toFront = type == HeroListDisplayType::HERO;
  if (!toFront && type != HeroListDisplayType::EQUIP) return;
  if (toFront && !front_) createFront();
  if (!toFront && !back_) createBack();
  if (front_) front_->setVisible(toFront);
  if (back_) back_->setVisible(!toFront);
}

void HeroListCell::updateCell() {
  const Ref<Hero> own = selfPlayer().getHeroByTableID(hero_->getTableID());
  if (!own) return;
  hero_ = own;
  if (front_) {
    showGrowth();
    if (!hero_->canEnvolve()) front_->node("bg_can_evolve")->setVisible(false);
  }
  if (back_) {
    showEquips();
    showStoneProgress(*back_);
    showBorders(*back_, true);
  }
}

// -- The faces

Ref<BaseNode> HeroListCell::addFace(std::string_view layout) {
  const Ref<BaseNode> face = make<BaseNode>();
  face->loadRes(layout);
  addChild(face);
  return face;
}

void HeroListCell::createFront() {
  front_ = addFace("windows/hero_collect/hero_cell_front");
  front_->setTexts({{"txt_name", hero_->getName()}});
  putAt(*front_->node("pos_icon_attr"), getHeroAttrIcon(hero_->getTableID()), "attr_icon");
  showGrowth();
  if (isOnlyShown_) return;

  const bool canSummon = hero_->canSummon();
  front_->setShown(
      {{"bg_can_summon", canSummon}, {"bg_can_evolve", !canSummon && hero_->canEnvolve()}});
  if (!canSummon && !hero_->isCollected()) showStoneProgress(*front_);
}

void HeroListCell::createBack() {
  back_ = addFace("windows/hero_collect/hero_cell_back");
  back_->setTexts({{"txt_name", hero_->getName()}});
  if (hero_->isCollected()) showEquips();
  showStoneProgress(*back_);
  showBorders(*back_, true);
}

void HeroListCell::showGrowth() {
  putAt(*front_->node("pos_stars"), createHeroStars(*hero_), "stars");
  showBorders(*front_, false);
  updateFavorProgress();
  if (!isInColor()) return;

  if (hero_->getLevel() > 0) front_->setTexts({{"txt_lev", levelText(hero_->getLevel())}});
  front_->node("icon_collocation")->setVisible(hero_->isCollocation());
  const Ref<Node> element = getHeroElementIcon();
  putAt(*front_->node("pos_quality_txt"), element ? element : getHeroQualityIcon(), "icon_quality");
}

void HeroListCell::showBorders(LayoutHost& face, bool withEquipment) const {
  putAt(*face.node("pos_border"),
        isInColor() ? getSmallCardBorder(*hero_, withEquipment)
                    : make<Sprite>(heroCommon("border_gray")),
        "border");
  if (!hero_->isAwaken() && !hero_->isAwakeTwice()) return;
  const char* wreath = hero_->isAwakeTwice() ? "border_awake_twice" : "border_awake";
  addInMiddle(*face.node("pos_border"), make<Sprite>(heroCommon(wreath))).setName("extra_border");
}

Ref<Node> HeroListCell::getHeroElementIcon() const {
  const int element = hero_->getElementType();
  if (element == 0) return {};
  const Ref<Sprite> ground =
      make<Sprite>(heroCommon(isSuperHero(hero_->getTableID())        ? "small_ur_bg"
                              : hero_->getInscriptionKuangLevel() > 0 ? "small_gold_bg"
                                                                      : "small_red_bg"));
  const bool isItsOwn = hero_->isActiveSP();
  Node& sign = addInMiddle(
      *ground, make<Sprite>(heroCommon(format("big_element_%d%s", element, isItsOwn ? "sp" : ""))));
  sign.setScale(0.55f);
  if (isItsOwn) addLoop(sign, format("element_equip/element_%d", element));
  return ground;
}

Ref<Node> HeroListCell::getHeroQualityIcon() const {
  const int color = hero_->getColor(), suit = hero_->getInscriptionKuangLevel();
  if (Color2Level[color].empty() || isSuperHero(hero_->getTableID()) || suit == 1) return {};
  return make<Sprite>(heroCommon(suit > 1 ? format("hero_quality_suit_%d", suit)
                                          : format("hero_quality_%d", color)));
}

void HeroListCell::updateFavorProgress() {
  const bool hasFavor = hero_->isCollected() && tables::hero->isOpenDialog(hero_->getTableID());
  front_->setShown({{"icon_favor_bg", hasFavor && !hero_->isHeroMarried()},
                    {"icon_married", hasFavor && hero_->isHeroMarried()}});
  const int limit = std::max(tables::misc->libraryFavorLimit, 1);
  front_->node<Gauge>("favor_progress")
      ->setPercent(100.f * static_cast<float>(hero_->getFavorDegree()) / static_cast<float>(limit));
}

void HeroListCell::showStoneProgress(LayoutHost& face) const {
  const PieceStatus pieces = PieceStatus::of(*hero_);
  face.setShown({{"bg_stone_progress", true},
                 {"icon_top_envolve", pieces.state == PieceStatus::AllStars},
                 {"icon_super_tip", pieces.state == PieceStatus::ByItsHeroes}});
  face.node<Gauge>("stone_progress")->setPercent(pieces.percent());
  Label& text = *face.label("txt_stone");
  const bool canSummon = pieces.state == PieceStatus::CanSummon;
  text.setVisible(canSummon || pieces.state == PieceStatus::Gathering);
  text.setText(canSummon ? tr("TXT_HERO_LIST_CAN_SUMMON") : pieces.count());
  text.setTextColor(canSummon ? Color{0x77, 0xf1, 0x5d, 255} : Color{255, 255, 0, 255});
}

void HeroListCell::showEquips() {
  for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) {
    Node& place = *back_->node(format("equip_%d", slot));
    const Ref<HeroEquipItem> item = make<HeroEquipItem>(*hero_, slot);
    item->setScale(place.contentSize().width / HeroEquipItem::side);
    putAt(place, item, format("back_equip_%d", slot));
  }
}

Ref<HeroListCell> createHeroSmallCard(const Ref<Hero>& hero, float width) {
  if (!hero || hero->getTableID() == 0) return {};
  const Ref<HeroListCell> card = make<HeroListCell>(hero);
  if (width > 0) card->setScale(width / HeroListCell::size.width);
  return card;
}

}  // namespace vyn
