#include "game/heroes/enchant/fumo_window.h"

#include "base/look_up.h"
#include "base/names/constants.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/gauge.h"
#include "game/home/home_button.h"
#include "game/items/common/item_texts.h"
#include "game/items/equip/equip_item.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {
namespace {

const Registered<Feature> enchantingFeature{{.name = "fumo", .function = FunctionID::ID_FUMO}};
const Registered<HomeButton> enchantingButton{{.id = "fumo",
                                               .bar = HomeBar::Bottom,
                                               .order = 28,
                                               .text = "FUMO",
                                               .picture = "images/icon/function/enchant.png",
                                               .function = FunctionID::ID_FUMO}};

std::string nameOfLevel(int level) {
  constexpr std::array names{"NO_FUMO",       "PUTONG_FUMO",  "GAOJI_FUMO",
                             "ZHUANJIA_FUMO", "ZONGSHI_FUMO", "CHUANSHUO_FUMO"};
  return tr(names[std::min(static_cast<size_t>(level), names.size() - 1)]);
}

}  // namespace

WINDOW(FumoWindow)

FumoWindow::FumoWindow() = default;
FumoWindow::~FumoWindow() = default;

void FumoWindow::willOpen(const Value&) {
  enchanting_.loadQuickTimes();
  listen(event::NEW_DAY, *this, [this](const Event&) { enchanting_.loadQuickTimes(); });
  setTexts({{"txt_zuanshi", Enchanting::quickPrice()}});
  onTap("choose", [this] { openWindow("fumo_hero"); });
  onTap("btn_fumo", [this] { enchant(); });
  onTap("btn_yijian", [this] { offerQuickEnchant(); });
}

void FumoWindow::showState() {
  if (!hero_) return;
  showGear();
  if (!choice_) return;
  if (known_ != enchantmentOfChosen()) return showChosen();
  if (!choice_->materials().empty()) updateProcess(true);  // there may be gold for it now
  showMaterials();
}

std::pair<int, int> FumoWindow::enchantmentOfChosen() const {
  const Ref<Item> item = hero_->getEquipByIndex(equipIndex);
  return {item->getFumoLev(), static_cast<int>(item->getCurrentLevelMoneng())};
}

void FumoWindow::didOpen(const Value&) { toast(tr("ENCHANT_SELECT_PARTNER")); }

// -- The hero and its equipment

void FumoWindow::setHero(const Ref<Hero>& hero) {
  hero_ = hero;
  equipIndex = 0;
  choice_.reset();
  setShown({{"panel_board", false},
            {"bg_touxiang", false},
            {"hero_side", true},
            {"bg_fumo", true},
            {"panel_work", false},
            {"panel_pick", true}});
  node("hero_place")->setPosition(node("hero_corner")->position());
  button("choose")->setStyle("blue");
  button("choose")->setPosition(node("below_name")->position());
  setTexts({{"txt_hero_name", hero->getName()}});
  node("touxiang")->removeAllChildren();
  setAvatarBorderWithLevelAndHpNewUI(*hero, *node("touxiang"));
  showGear();
}

void FumoWindow::showGear() {
  bool wearsGear = false;
  for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) {
    updateEquipByID(slot);
    wearsGear |= hero_->getEquipByIndex(slot)->isCollected();
  }
  setTexts({{"txt_pick", tr(wearsGear ? "ENCHANT_SELECT_EQUIP" : "ENCHANT_WEARS_NOTHING")}});
}

void FumoWindow::updateEquipByID(int slot) {
  Node& place = *node(format("equip_%d", slot));
  place.removeAllChildren();
  BaseNode& cell = addLayout(place, "windows/fumo_window/equip_cell");
  const Ref<Item> item = hero_->getEquipByIndex(slot);
  cell.setShown({{"not_equip", item->getTableID() == 0}, {"selected", slot == equipIndex}});
  if (!item->isCollected()) return;
  cell.node("container")->add(make<EquipItem>()).setParams(*item);
  onTap(*cell.node("container"), [this, slot] { chooseEquip(slot); });
}

void FumoWindow::chooseEquip(int slot) {
  const bool isFit = Enchanting::maxLevelOf(*hero_, slot) > 0;
  setShown({{"panel_work", isFit}, {"panel_pick", !isFit}});
  choice_.reset();
  if (!isFit) return toast(tr("ENCHANT_UNQUALIFIED"));

  const int before = std::exchange(equipIndex, slot);
  if (before != 0) updateEquipByID(before);
  updateEquipByID(slot);
  showChosen();
  toast(tr(choice_->isFull() ? "ENCHANT_MAX_ALREADY" : "ENCHANT_ADD_MATERIAL"));
}

void FumoWindow::showChosen() {
  hold_.cancel();
  choice_.emplace(*hero_->getEquipByIndex(equipIndex));
  known_ = enchantmentOfChosen();
  const bool isFull = choice_->isFull();
  setShown({{"item_list", !isFull},
            {"prices", !isFull},
            {"fomo_dingji", isFull},
            {"becomes", !isFull},
            {"after", !isFull}});
  updateEquipAttr();
  updateProcess(false);
  if (isFull) return setTexts({{"txt_process", tr("ENCHANT_MAX_ALREADY_LABEL")}});
  showMaterials();
}

void FumoWindow::updateEquipAttr() {
  const Item& item = choice_->preview();
  setTexts({{"txt_equip", item.getName()}, {"fumo_type", nameOfLevel(item.getFumoLev())}});
  showAttributes("attr_list", item.getFumoLev());
}

void FumoWindow::showAttributes(std::string_view name, int level) {
  const Item& item = choice_->preview();
  CellList& rows = *list(name);
  rows.clear();
  for (const AttrRow& row : attrRows(item.getAttr(), item.getFumoByLevel(level))) {
    rows.push(makeAttrLine(row, rows.contentSize().width));
  }
}

void FumoWindow::updateProcess(bool preview) {
  const Item& item = choice_->preview();
  const int target = std::min(item.getFumoLev() + 1, item.getMaxFumoStar());
  const int held = item.getCurrentLevelMoneng(), needed = nth(item.getFumoNeed(), target);
  setShown({{"process_bar", !preview}, {"process_bar2", preview}});
  button("btn_fumo")->setEnabled(!choice_->materials().empty());
  node<Gauge>(preview ? "process_bar2" : "process_bar")
      ->setPercent(100.f * static_cast<float>(held) / static_cast<float>(std::max(needed, 1)));
  setTexts({{"txt_process", format("%'d/%'d", held, needed)}, {"txt_type", nameOfLevel(target)}});
  // What the materials make of it, or else the next level.
  const int before = known_.first, after = std::max(item.getFumoLev(), before + 1);
  setShown({{"reached", item.getFumoLev() > before}});
  setTexts({{"next_type", nameOfLevel(std::min(after, item.getMaxFumoStar()))}});
  showAttributes("gain_list", std::min(after, item.getMaxFumoStar()));

  Label& gold = *label("txt_jinbi");
  const int64_t price = choice_->price();
  gold.setText(choice_->getTotalFumo() > 0 ? num2ThousandsStr(price) : tr("NO_MATERIAL"));
  gold.setStyle(price > selfPlayer().mana ? "bad" : "body");
}

// -- Materials

void FumoWindow::showMaterials() {
  list("item_list")
      ->show(Enchanting::getMonengItems(),
             [this](LayoutHost& cell, const Backpack::Entry& material) {
               fillMaterial(cell, material);
             });
}

void FumoWindow::fillMaterial(LayoutHost& cell, const Backpack::Entry& material) {
  auto updateNums = [this, &cell, material] {
    const int picked = choice_ ? choice_->count(material.itemID) : 0;
    cell.setShown({{"decrease", picked > 0}});
    cell.setTexts({{"txt_num", picked > 0 ? format("%'d/%'d", picked, material.itemNum)
                                          : num2ThousandsStr(material.itemNum)}});
  };
  auto showing = [this, updateNums](bool changed) {
    if (changed) updateProcess(true);
    updateNums();
    return changed;
  };
  setItemBorder(*cell.node("item"), material.itemID);
  updateNums();
  repeatWhileHeld(*cell.node("item"), 0.9f, [=, this] { return showing(addMaterial(material)); });
  repeatWhileHeld(*cell.node("decrease"), 0.8f,
                  [=, this] { return showing(choice_ && choice_->takeBack(material.itemID)); });
}

// A tap is one step. A held finger repeats it, ever faster, until a step changes nothing.
void FumoWindow::repeatWhileHeld(Node& node, float pressed, std::function<bool()> step) {
  constexpr double tick = 0.05;
  constexpr int waiting = 20, ticksPerPace = 40;
  auto begin = [this, &node, step] {
    hold_.cancel();
    hold_ = node.every(tick, [this, step, ticks = -waiting]() mutable {
      if (++ticks <= 0) return;
      const int steps = ticks <= ticksPerPace ? 1 : ticks <= 2 * ticksPerPace ? 5 : 10;
      for (int taken = 0; taken < steps; ++taken) {
        if (!step()) return hold_.cancel();
      }
    });
  };
  onTap(node, [step] { step(); },
        {.scale = PressScale::times(pressed),
         .limit = {19.99f, 19.99f},
         .press = begin,
         .release = [this] { hold_.cancel(); }});
}

bool FumoWindow::addMaterial(const Backpack::Entry& material) {
  if (!choice_) return false;
  if (choice_->isFull() || choice_->count(material.itemID) >= material.itemNum) {
    toast(tr(choice_->isFull() ? "ENCHANT_MAX" : "ENCHANT_OUT_OF_MATERIAL"));
    return false;
  }
  choice_->add(material.itemID);
  return true;
}

// -- Enchanting

void FumoWindow::enchant() {
  if (!choice_ || choice_->materials().empty()) return;
  if (!checkFunds({{MANA_ICON, choice_->price()}})) return;
  enchanting_.enchant(hero_, equipIndex, choice_->materials(), celebrate());
}

void FumoWindow::offerQuickEnchant() {
  if (!choice_) return;
  if (!enchanting_.hasQuickTimesLeft()) return toast(tr("DAILY_TIMES_OVER"));
  if (choice_->isFull()) return toast(tr("ENCHANT_MAX"));
  const int price = Enchanting::quickPrice();
  offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("DAILY_FUMO_INFO", price)},
        [this] { enchanting_.enchantFully(hero_, equipIndex, celebrate()); });
}

Done FumoWindow::celebrate() {
  return ifOk([this, hero = hero_, slot = equipIndex] {
    if (choice_) showChosen();
    if (hero != hero_) return;
    updateEquipByID(slot);
    const Ref<SpineEffect> light = createEffect("windows/fumo_window/common_effect_hero2_new");
    if (!light) return;
    Node& place = *node(format("equip_%d", slot));
    place.add(light).setPosition(place.contentSize().width / 2, place.contentSize().height / 2);
    light->play({}, false, 0.6f);
    Node& word = *node("pic_succeed");
    word.stopActions();
    word.run(sequence(engine::show(), delay(1), engine::hide()));
  });
}

}  // namespace vyn
