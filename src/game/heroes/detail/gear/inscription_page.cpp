#include "base/data/lists.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/items/inscription/inscription.h"
#include "game/state/backpack/inscription_tables.h"
#include "names/DefaultImageType.h"

namespace vyn {
namespace {

// The hero's three inscriptions, and what they give alone and together.
class InscriptionPage : public HeroPage {
 public:
  explicit InscriptionPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/inscriptions", HeroPart::Inscriptions) {}

 private:
  static constexpr int slots = 3;
  static constexpr uint8_t faint = 128;

  void build() override {
    for (int slot = 1; slot <= slots; ++slot) {
      onTap("socket" + std::to_string(slot),
            [this, slot] {
              openWindow("inscription_equip", {{"hero", &hero()}, {"inscript_type", slot}});
            },
            {.limit = {4.99f, 4.99f}});
    }
  }

  void refresh(unsigned) override {
    std::vector<Ref<Node>> rows;
    std::vector<int> wholeSuit;
    for (const auto& [suit, isWhole] : hero().getSuitInfo()) {
      const InscriptionSuitTable& table = *tables::inscriptionSuit;
      if (isWhole) wholeSuit = table.itemID(suit);
      rows.push_back(makeRow(table.name(suit),
                             gainText(Inscription::getInscriptionSuitAttrLabelText(suit)), isWhole,
                             table.itemID(suit)));
    }
    Node& circle = *node("set_inscription_bg");
    if (wholeSuit.size() >= slots) {
      playEffect(circle, HeroMainEffect::Fuwen3);
    } else {
      showEffect(circle, HeroMainEffect::Fuwen3, false);
    }

    for (int slot = 1; slot <= slots; ++slot) {
      const std::string number = std::to_string(slot);
      const int item = hero().getInscriptItem(slot);
      node("green_plus" + number)->setVisible(item == 0);
      setInscriptionIcon(*node("inscription" + number), item);
      showEffect(*node("socket" + number), HeroMainEffect::Fuwen2,
                 std::ranges::count(wholeSuit, item));
      if (item == 0) continue;
      const ItemTable& items = *tables::item;
      const int level = tables::inscription->level(items.inscriptId(item));
      rows.push_back(makeRow(levelText(level) + " " + items.name(item),
                             gainText(Inscription::getInscriptionAttrLabelText(item)), true,
                             {item}));
    }
    showRows(*node<ListView>("inscription_attr_container"), std::move(rows));
    node("none")->setVisible(hero().getInscriptItems().empty());
  }

  static std::string gainText(const Inscription::AttrText& gain) {
    return gain.name + "+" + engine::numberText(gain.value) + gain.suffix;
  }

  static void setInscriptionIcon(Node& place, int item) {
    place.removeAllChildren();
    if (item == 0) return;
    displaySpriteOnContainer(
        make<SpriteLoader>(tables::item->transparentIcon(item), DefaultImageType::INSCRIPTION),
        place);
  }

  // Its members stand two side by side, below its name.
  Ref<Node> makeRow(const std::string& name, const std::string& gain, bool isActive,
                    const std::vector<int>& members) const {
    const Ref<BaseNode> head = loadCell("windows/hero/inscription_item");
    head->setTexts({{"inscription_name", name}, {"inscription_attr", gain}});
    if (!isActive) head->node("inscription_attr")->setOpacity(faint);
    const Ref<Node> row = make<Node>();
    const auto lines = static_cast<int>(members.size() + 1) / 2;
    float height = 4;
    for (int index = 0; int item : members) {
      BaseNode& member = row->add(loadCell("windows/hero/inscription_item_detail"));
      setInscriptionIcon(*member.node("icon"), item);
      member.label("name")->setText(tables::item->name(item));
      member.cascadeOpacityBelow();
      if (!isInTable(hero().getInscriptItems(), item)) member.setOpacity(faint);
      const Size size = member.contentSize();
      member.setPosition(size.width * static_cast<float>(index % 2),
                         4 + size.height * static_cast<float>(lines - 1 - index / 2));
      height = 4 + size.height * static_cast<float>(lines);
      ++index;
    }
    head->setPosition(0, height);
    row->addChild(head);
    row->setContentSize({head->contentSize().width, height + head->contentSize().height});
    return row;
  }
};

}  // namespace

Ref<HeroPage> makeInscriptionPage(HeroMainWindow& screen) { return make<InscriptionPage>(screen); }

}  // namespace vyn
