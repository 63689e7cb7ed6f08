#include "game/common/eco_sidebar.h"

#include "base/events.h"
#include "base/text.h"
#include "base/window_names.h"
#include "base/windows/base_window.h"
#include "base/windows/tips.h"
#include "game/player/self_player.h"
#include "names/EconomicType.h"

namespace vyn {
namespace {

// What all windows know of money.
void complete(EcoSidebar::Slot& slot) {
  auto set = [&](const char* picture, std::string_view more) {
    slot.picture = picture;
    slot.more = more;
  };
  if (slot.type == EconomicType::MANA) set("images/icon/eco/icon_coin.png", WindowName::goldenHand);
  if (slot.type == EconomicType::CRYSTAL) {
    set("images/icon/eco/icon_crystal.png", WindowName::vipRecharge);
  }
  if (slot.type == EconomicType::ENERGY) {
    set("images/icon/eco/icon_energy.png", WindowName::addEnergy);
  }
}

}  // namespace

EcoSidebar::EcoSidebar()
    : EcoSidebar({{EconomicType::MANA}, {EconomicType::CRYSTAL}, {EconomicType::ENERGY}}) {}

EcoSidebar::EcoSidebar(std::vector<Slot> slots) : slots_(std::move(slots)) {
  float x = 0, height = 0;
  for (Slot& slot : slots_) {
    complete(slot);
    Ref<CurrencyField> field = make<CurrencyField>(slot.picture, slot.more);
    const Size size = field->contentSize() * slot.scale;
    field->setScale(slot.scale);
    field->setPosition(x, 0);
    if (slot.type == EconomicType::ENERGY) addTips(*field, "energy_tips", {});
    addChild(field);
    fields_.push_back(field);
    x += size.width + 10;
    height = std::max(height, size.height);
  }
  setContentSize({x, height});
  update();
  for (int change : {event::ECONOMY_AFTER, event::TICK_UPDATE, event::BACKPACK_CHANGED}) {
    listen(change, *this, [this](const Event&) { update(); });
  }
}

void EcoSidebar::update() {
  for (size_t i = 0; i < slots_.size(); ++i) fields_[i]->show(amount(slots_[i].type));
}

std::string EcoSidebar::amount(int type) {
  SelfPlayer& player = selfPlayer();
  switch (type) {
    case EconomicType::MANA:
      return num2ThousandsStr(player.mana);
    case EconomicType::CRYSTAL:
      return num2ThousandsStr(player.crystal);
    case EconomicType::ENERGY:
      return std::to_string(player.getEnergy()) + "/" + std::to_string(player.getEnergyLimit());
    default:
      return num2ThousandsStr(player.getBackpack().getItemNumByID(type));
  }
}

namespace {

// The window "asset_wnd": the same bar over screens that have none of their own.
class AssetWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override { node("bar")->addChild(make<EcoSidebar>()); }
};

WINDOW(AssetWindow)

}  // namespace
}  // namespace vyn
