#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/widgets/frames.h"
#include "game/guide/guide_window.h"
#include "game/items/equip/equip_windows.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/pet.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

// What practice adds to a hero: a title, and below it the points and the awards.
std::vector<AttrRow> practiceRows(const Unit& hero, int item) {
  const HeroTable& heroes = *tables::hero;
  const int id = hero.getTableID();
  const std::vector<int>& points = hero.getPractice();
  const bool hasPractised = std::ranges::any_of(points, [](int point) { return point != 0; });
  std::vector<AttrRow> rows{{tr(hasPractised ? "WASH_ATTRIBUTE" : "WASH_AFTER_GET")}};
  if (hasPractised && hero.isAwaken() &&
      (item == heroes.awakenItemID(id) || item == heroes.awakeTwiceItem(id))) {
    int position = 0;
    for (const char* key : {"LILIANG_ADD", "ZHILI_ZENGJIA", "MINJIE_ZENGJIA"}) {
      rows.push_back({tr(key), nth(points, ++position)});
    }
  }

  const std::vector<double> needs = heroes.getPracticeNeeds(id);
  const std::vector<double> types = heroes.getPracticeAttrType(id);
  const std::vector<double> values = heroes.getPracticeAttrValue(id);
  const bool hasAwards = needs.size() == 3 && types.size() == 3 && values.size() == 3;
  const auto firstAward = std::ssize(rows);
  for (int i = 1; hasAwards && i <= 3; ++i) {
    if (nth(points, i) < nth(needs, i)) continue;
    const std::string& name = tables::attr->name(static_cast<int>(nth(types, i)));
    const auto same =
        std::ranges::find(rows.begin() + firstAward, rows.end(), name, &AttrRow::name);
    if (same == rows.end()) {
      rows.push_back({name, nth(values, i)});
    } else {
      *same->value += nth(values, i);
    }
  }
  for (AttrRow& row : rows) row.color = Color{0, 151, 0, 255};
  rows.front().color = Color{9, 50, 223, 255};
  return rows;
}

// After 21 bytes, but not within a letter.
void breakLongName(std::string& name) {
  size_t end = 21;
  if (name.size() <= end) return;
  while (end > 0 && (name[end] & 0xc0) == 0x80) --end;
  name.insert(end, "\n");
}

std::vector<int> bySlot(const Value& list) {
  std::vector<int> numbers = list.integers();
  numbers.resize(6);
  return numbers;
}

// The reply has the enchanting of all slots, and refunds the old item's.
void applyEnchanting(Unit& hero, const Value& reply) {
  if (!reply["fumo_levels"].empty()) hero.setFumoLevels(bySlot(reply["fumo_levels"]));
  hero.setFumos(reply.has("fumos") ? bySlot(reply["fumos"]) : hero.getFumos());
  const Value& restored = reply["restore_items"];
  if (restored.empty()) return;
  openWindow("alert_award", {{"awards", restored}, {"name", tr("FUMO_RESTORE_NAME")}});
}

void listAttrRows(ListView& list, const std::vector<AttrRow>& rows) {
  list.clear();
  for (AttrRow row : rows) {
    if (row.name == tables::attr->name(AttributeType::HALF_MP)) breakLongName(row.name);
    list.push(makeAttrLine(row, 375));
  }
}

}  // namespace

void listEquipAttrs(ListView& list, const Item& item, const Unit& hero) {
  const int id = item.getTableID();
  listAttrRows(list, attrRows(item.getAttr(), item.getFumoAttr()));
  if (tables::item->isAwakenItem(id) > 0 || tables::item->isAwakeTwiceItem(id) > 0) {
    const Ref<Node> gap = make<Node>();
    gap->setContentSize({1, 20});
    list.push(gap);
    for (const AttrRow& row : practiceRows(hero, id)) list.push(makeAttrLine(row, 375));
  }
  fitDialogTo(list);
}

void EquipConfirmWindow::willOpen(const Value& params) {
  guideID_ = guideStep();
  onTap("btn_equipment_backpack", [this] { openWindow("equipment_backpack"); });
  if (params.has("inscript_id")) return updateInscirption(params["inscript_id"].toInt());

  hero_ = params["hero"].as<Unit>();
  if (!hero_) throw Error("equip_confirm: there is no hero");
  slot_ = params["item_index"].toInt();
  color_ = params["color"].toInt();
  isPreview_ = static_cast<bool>(params["state"]);
  isPet_ = static_cast<bool>(params["is_pet"]);
  onTap("button", [this] { act(); });
}

void EquipConfirmWindow::didOpen(const Value&) {
  addBlockLayer({.touchEnded = [] { closeWindow("item_compose"); }});
  playGuide();
}

void EquipConfirmWindow::updateInscirption(int item) {
  setTexts({{"title", tr("INSCRIPTION_TITLE")}});
  showItem(item);
  listAttrRows(*list("list"), inscriptionRows(item));
  fitDialogTo(*list("list"));
  setShown({{"button", false}, {"label_tips1", false}, {"label_tips2", false}});
}

void EquipConfirmWindow::showState() {
  if (!hero_) return;
  item_ = hero_->getEquipByIndexShow(slot_, color_);
  const int item = item_->getTableID();
  showItem(item);
  listEquipAttrs(*list("list"), *item_, *hero_);
  state_ = stateNow();
  setShown({{"text_ok", state_ == State::Quit},
            {"text_equip", state_ == State::Equip},
            {"compose_formula", state_ == State::Compose},
            {"gain_way", state_ == State::GainWay}});
  showTips();
}

void EquipConfirmWindow::showItem(int item) {
  showItemIcon(*node("icon"), item);
  setTexts({{"label_name", tables::item->name(item)}, {"label_desc", tables::item->desc2(item)}});
  showHeldCount(*this, "label_own_value", "label_own2", itemCount(item));
}

EquipConfirmWindow::State EquipConfirmWindow::stateNow() const {
  if (item_->isCollected()) return State::Quit;
  if (item_->isInBackpack()) return isPreview_ ? State::Quit : State::Equip;
  return item_->getCompose(1) == 0 ? State::GainWay : State::Compose;
}

std::string EquipConfirmWindow::levelText() const {
  return tr(isPet_ ? "ITEM_EREQUIRED_PET_LEVEL" : "ITEM_EREQUIRED_LEVEL", item_->getLevel());
}

void EquipConfirmWindow::showTips() {
  const bool isWorn = !isPreview_ && item_->isCollected();
  const bool isTooLow = !isWorn && hero_->getLevel() < item_->getLevel();
  const std::string binds = tr(isPet_ ? "ITEM_BIND_TIP_PET" : "ITEM_BIND_TIP");
  setTexts(
      {{"label_tips1", isWorn || isPreview_ ? levelText() : binds}, {"label_tips2", levelText()}});
  setShown({{"label_tips1", !isTooLow}, {"label_tips2", isTooLow}});
}

void EquipConfirmWindow::act() {
  closeWindow("guide");
  if (guideID_ == GuideStoryType::GUIDE_EQUIP_THREE) {
    selfPlayer().sendOperationLog(StatID::ID_CLICK_HERO_ITEM_EQUIP);
  }
  switch (state_) {
    case State::Quit:
      passGuideOn();
      closeWindow("item_compose");
      return close();
    case State::Equip:
      if (hero_->getLevel() < item_->getLevel()) return toast(levelText());
      equipItems();
      return passGuideOn();
    case State::Compose:
    case State::GainWay:
      openWindow("item_compose", {{"item", item_}, {"isCompose", state_ == State::Compose}});
  }
}

void EquipConfirmWindow::equipItems() {
  const Done shown = ifOk([this] {
    showState();
    events().send({event::HERO_EQUIP_CHANGED, {{"item_index", slot_}}});
  });
  // Even if this window has closed in the meantime.
  const Done done = shown.after(
      selfPlayer(), [hero = hero_](const Value& reply) { applyEnchanting(*hero, reply); });
  if (const Ref<Hero> hero = hero_.as<Hero>()) hero->equipItems(slot_, done);
  if (const Ref<Pet> pet = hero_.as<Pet>()) pet->equipItems(slot_, done);
}

void EquipConfirmWindow::playGuide() {
  guideID_ = guideStep();
  if (guideID_ != GuideStoryType::GUIDE_EQUIP_THREE) return;
  showGuideWnd(*node("button"), {.hand = Side::Right, .isRound = false});
  StoryData::get().setGuideID(GuideStoryType::GUIDE_EQUIP_FOUR);
}

void EquipConfirmWindow::passGuideOn() {
  if (guideStep() != GuideStoryType::GUIDE_EQUIP_FOUR) return;
  StoryData::get().setGuideID(GuideStoryType::GUIDE_EQUIP_FIVE);
  playGuide();
  withWindow("hero_main", [](BaseWindow& screen) { screen.playGuide(); });
}

WINDOW(EquipConfirmWindow)

}  // namespace vyn
