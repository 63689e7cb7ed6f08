#include "game/ui/bars/eco_sidebar.h"

#include "base/models/events.h"
#include "base/names/window_names.h"
#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/text/format.h"
#include "base/text/text.h"
#include "base/widgets/controls.h"
#include "base/widgets/price_button.h"
#include "base/widgets/tips.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "names/EconomicType.h"
#include "names/FunctionClick.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The usual kinds of money, each with the feature where the player gets more.
struct Money {
  int type;
  std::string name;
  std::string_view more;
};
const Money moneys[] = {{EconomicType::MANA, "coin", WindowName::goldenHand},
                        {EconomicType::CRYSTAL, "crystal", WindowName::vipRecharge},
                        {EconomicType::ENERGY, "energy", WindowName::addEnergy}};

void getMore(const Money& money, int colorMode) {
  if (money.type == EconomicType::CRYSTAL) selfPlayer().sendFunctionClick(FunctionClick::CHARGE);
  const bool asks = money.type == EconomicType::ENERGY;
  openFeature(money.more, asks ? Value{{"colorMode", colorMode}} : Value());
}

int64_t held(const EcoSlot& slot) {
  return slot.amount ? slot.amount() : selfPlayer().changingFields()[slot.money].integer();
}

void explainIcon(Node& icon, const EcoSlot& slot) {
  if (slot.money.empty()) return addTips(icon, {{"id", slot.type}});
  addTips(icon, "eco_tips",
          {{"name", tables::ecoType->getDes(slot.money)},
           {"des", tables::ecoType->getGainDes(slot.money)},
           {"num", [slot] { return held(slot); }},
           {"backendName", slot.money},
           {"noBlock", true}});
}

Ref<CurrencyField> makeField(const EcoSlot& slot, int colorMode) {
  std::string icon = slot.icon;
  std::function<void()> more = slot.add;
  const Money* money = std::ranges::find(moneys, slot.type, &Money::type);
  if (money != std::end(moneys)) {
    icon = "images/icon/eco/icon_" + money->name + ".png";
    if (slot.hasAddButton && !more) more = [money, colorMode] { getMore(*money, colorMode); };
  }
  if (icon.empty())
    icon = slot.money.empty() ? tables::item->icon(slot.type) : pictureOfMoney(slot.money);
  Ref<CurrencyField> field = make<CurrencyField>(icon, std::move(more));
  field->icon->setScale(slot.scale);
  // The usual money needs no explanation: a tap on its field leads to more.
  if (money == std::end(moneys)) explainIcon(*field->icon, slot);
  setButtonColors(*field->plus, colorMode);
  return field;
}

// Beside the field the tips would cover the other money.
void hangBelow(const Node& field, Node& tips) {
  constexpr float gap = 8;
  const Rect place = field.worldBounds();
  const Point corner = tips.parent()->fromWorld({place.right(), place.y});
  const Size size = tips.contentSize();
  tips.setPosition(corner.x - size.width, corner.y - size.height - gap);
}

void explainEnergy(Node& field) {
  auto open = [&field] {
    if (WindowManager::get().isWindowOpen("team")) return;
    if (Ref<BaseWindow> tips = openWindow("energy_tips")) hangBelow(field, *tips);
  };
  onTap(field, {},
        {.scale = PressScale(),
         .mustEndInside = false,
         .sound = "ui_button_click",
         .press = open,
         .release = [] { closeWindow("energy_tips"); }});
}

std::vector<EcoSlot> defaultSlots() {
  std::vector<EcoSlot> slots;
  for (const Money& money : moneys) slots.push_back({.type = money.type, .hasAddButton = true});
  return slots;
}

}  // namespace

CurrencyBar::CurrencyBar(std::vector<EcoSlot> slots, int colorMode) : slots_(std::move(slots)) {
  constexpr size_t max = 4;
  constexpr float gap = 10;
  if (slots_.size() > max) slots_.resize(max);
  setName("eco_sidebar");
  Size whole;
  for (const EcoSlot& slot : slots_) {
    const Ref<CurrencyField> field = makeField(slot, colorMode);
    field->setPosition(fields_.empty() ? 0 : whole.width + gap, 0);
    addChild(field);
    fields_.push_back(field);
    whole = {field->bounds().right(), field->contentSize().height};
  }
  setContentSize(whole);
  update();
  for (int change : {event::ECONOMY_AFTER, event::TICK_UPDATE, event::BACKPACK_CHANGED}) {
    listen(change, *this, [this](const Event&) {
      if (isLive_) update();
    });
  }
}

void CurrencyBar::nameField(size_t index, const std::string& field, const std::string& count) {
  fields_[index]->setName(field);
  fields_[index]->count->setName(count);
  addName(fields_[index]);
  addName(fields_[index]->count);
  addName(fields_[index]->icon);
  addName(fields_[index]->plus);
}

void CurrencyBar::update() {
  for (size_t i = 0; i < slots_.size(); ++i) {
    const EcoSlot& slot = slots_[i];
    fields_[i]->show(slot.money.empty() ? amount(slot.type) : num2ThousandsStr(held(slot)));
  }
}

void CurrencyBar::touchEnable(bool enabled) {
  for (const Ref<CurrencyField>& field : fields_) {
    field->touch().setEnabled(enabled);
    field->plus->touch().setEnabled(enabled);
  }
}

std::string CurrencyBar::amount(int type) {
  SelfPlayer& player = selfPlayer();
  switch (type) {
    case EconomicType::MANA:
      return num2ThousandsStr(player.mana);
    case EconomicType::CRYSTAL:
      return num2ThousandsStr(player.crystal);
    case EconomicType::ENERGY:
      return format("%'d/%'d", player.getEnergy(), player.getEnergyLimit());
    default:
      return num2ThousandsStr(player.getBackpack().getItemNumByID(type));
  }
}

EcoSidebar::EcoSidebar(int colorMode) : CurrencyBar(defaultSlots(), colorMode) {
  for (size_t i = 0; i < fields_.size(); ++i) {
    const Money& money = moneys[i];
    CurrencyField& field = *fields_[i];
    nameField(i, money.name, "txt_" + money.name);
    field.plus->setName(money.name + "_btn");
    if (money.type != EconomicType::ENERGY) {
      const auto tapped = [&money, colorMode] {
        if (money.type == EconomicType::CRYSTAL && selfPlayer().lev < 20) {
          selfPlayer().sendOperationLog(StatID::ID_CLICK_CRYSTAL_LEV_LESS_20);
        }
        getMore(money, colorMode);
      };
      onTap(field, tapped, {.scale = PressScale()});
      continue;
    }
    // Here only the small "+" buys anything, so its touch area is larger.
    explainEnergy(field);
    const Size size = field.plus->contentSize();
    field.plus->setContainerSize({size.width + 40, size.height + 40});
  }
}

void EcoSidebar::addSnow() {
  int lump = 0;
  for (const Ref<CurrencyField>& field : fields_) {
    const Size size = field->contentSize();
    const std::string name = "windows/main_top_window/winter_" + std::to_string(++lump) + ".png";
    Sprite& snow = field->add(make<Sprite>(name), 20);
    snow.setAnchor(0.5f, 0.5f);
    snow.setPosition(size.width / 2 - 3, size.height - (lump == 2 ? 7 : 5));
  }
}

EcoDisplaySidebar::EcoDisplaySidebar(std::vector<EcoSlot> slots, int colorMode)
    : CurrencyBar(std::move(slots), colorMode) {
  for (size_t i = 0; i < fields_.size(); ++i) {
    const std::string number = std::to_string(i + 1);
    nameField(i, "eco_" + number, "txt_eco_val_" + number);
    fields_[i]->icon->setName("pos_icon_" + number);
    fields_[i]->plus->setName("btn_add_" + number);
  }
}

namespace {

// The window "asset_wnd": the main bar over a page that has none of its own. The page opens it in
// didOpen(), so that it lies on top.
class AssetWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override { node("bar")->addChild(make<EcoSidebar>(colorMode())); }
};

WINDOW(AssetWindow)

}  // namespace
}  // namespace vyn
