#include "game/ui/bars/eco_sidebar.h"

#include "base/models/events.h"
#include "base/names/window_names.h"
#include "base/text/text.h"
#include "base/widgets/tips.h"
#include "base/windows/base_window.h"
#include "game/state/player/self_player.h"
#include "names/EconomicType.h"
#include "names/event.h"

namespace vyn {
namespace {

// What all windows know of money.
struct Money {
  int type;
  const char* name;
  std::string_view more;
};
constexpr Money kinds[] = {{EconomicType::MANA, "coin", WindowName::goldenHand},
                           {EconomicType::CRYSTAL, "crystal", WindowName::vipRecharge},
                           {EconomicType::ENERGY, "energy", WindowName::addEnergy}};

Ref<CurrencyField> makeField(const EcoSidebar::Slot& slot) {
  const Money* money = std::ranges::find(kinds, slot.type, &Money::type);
  if (money == std::end(kinds)) return make<CurrencyField>(slot.picture, slot.more);
  const std::string name = money->name;
  Ref<CurrencyField> field =
      make<CurrencyField>("images/icon/eco/icon_" + name + ".png", money->more);
  field->setName(name);
  if (slot.type == EconomicType::ENERGY) addTips(*field, "energy_tips", {});
  return field;
}

}  // namespace

EcoSidebar::EcoSidebar()
    : EcoSidebar({{EconomicType::MANA}, {EconomicType::CRYSTAL}, {EconomicType::ENERGY}}) {}

EcoSidebar::EcoSidebar(std::vector<Slot> slots) : slots_(std::move(slots)) {
  constexpr float gap = 10;
  Size whole;
  for (const Slot& slot : slots_) {
    const Ref<CurrencyField> field = makeField(slot);
    const Size size = field->contentSize() * slot.scale;
    field->setScale(slot.scale);
    field->setPosition(fields_.empty() ? 0 : whole.width + gap, 0);
    addChild(field);
    fields_.push_back(field);
    whole = {field->position().x + size.width, std::max(whole.height, size.height)};
  }
  setContentSize(whole);
  update();
  for (int change : {event::ECONOMY_AFTER, event::TICK_UPDATE, event::BACKPACK_CHANGED}) {
    listen(change, *this, [this](const Event&) { update(); });
  }
}

void EcoSidebar::addSnow() {
  int lump = 1;
  for (const Ref<CurrencyField>& field : fields_) {
    const Size size = field->contentSize();
    const std::string name = "windows/main_top_window/winter_" + std::to_string(lump) + ".png";
    Sprite& snow = field->add(make<Sprite>(name), 20);
    snow.setAnchor(0.5f, 0.5f);
    snow.setPosition(size.width / 2 - 3, size.height - 5);
    lump = lump % 3 + 1;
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
