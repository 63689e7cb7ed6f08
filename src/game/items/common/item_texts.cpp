#include "game/items/common/item_texts.h"

#include "base/pictures/placing.h"
#include "base/tables/attr.h"
#include "base/tables/item.h"
#include "game/items/inscription/inscription.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/ui/window.h"
#include "names/ItemType.h"

namespace vyn {

std::string AttrRow::valueText() const {
  return value ? (*value < 0 ? "" : "+") + engine::numberText(*value) + suffix : "";
}

std::vector<AttrRow> attrRows(const Item::Attributes& attrs, const Item::Attributes& fumo) {
  const auto& name = tables::attr->name;
  const bool merges = attrs.contains(1) && attrs.contains(2) && attrs.contains(3) &&
                      attrs.at(1) == attrs.at(2) && attrs.at(2) == attrs.at(3);
  std::vector<AttrRow> rows;
  for (const auto& [attr, value] : attrs) {
    if (merges && (attr == 2 || attr == 3)) continue;
    rows.push_back(
        {.name = merges && attr == 1 ? name(1) + ", " + name(2) + ", " + name(3) : name(attr),
         .value = value,
         .fumo = fumo.contains(attr) ? fumo.at(attr) : 0});
  }
  return rows;
}

std::vector<AttrRow> inscriptionRows(int itemID) {
  const Inscription::AttrText own = Inscription::getInscriptionAttrLabelText(itemID);
  std::vector<AttrRow> rows{{own.name, own.value, own.suffix}};
  if (const int suit = tables::item->inscriptSuitId(itemID)) {
    const InscriptionSuitTable& suits = *tables::inscriptionSuit;
    rows.push_back({.name = suits.name(suit), .color = Color{160, 28, 28, 255}});
    rows.push_back({tables::attr->name(nth(suits.attr(suit), 1)), nth(suits.attr_num(suit), 1)});
  }
  return rows;
}

Ref<Node> makeAttrLine(const AttrRow& row, float width) {
  constexpr float lineHeight = 30, gap = 8;
  Ref<Node> line = make<Node>();
  float x = 0;
  auto addText = [&](const char* name, const std::string& text, const char* style) -> Label& {
    Label& label = line->add(make<Label>(text));
    label.setName(name);
    label.setStyle(style);
    label.setFontSize(22);
    label.setShrinkWidth(width * 0.74f);
    label.setAnchor(0, 0);
    label.setPosition(x, 2);
    x += label.contentSize().width + gap;
    return label;
  };
  Label& name = addText("label_attr", row.name, "body");
  Label& value = addText("label_attr_value1", row.valueText(), "value");
  if (row.fumo > 0) addText("label_attr_value2", "+" + engine::numberText(row.fumo), "good");
  if (row.color) {
    name.setTextColor(*row.color);
    value.setTextColor(*row.color);
  }
  line->setContentSize({width, lineHeight * static_cast<float>(std::max(name.lines(), 1))});
  return line;
}

void showHeldCount(LayoutHost& host, std::string_view count, std::string_view suffix,
                   int64_t held) {
  Label& number = *host.label(count);
  number.setText(num2ThousandsStr(held));
  host.node(suffix)->setPosition(number.bounds().right() + 5, host.node(suffix)->position().y);
}

void showItemIcon(Node& container, int itemID, int64_t count) {
  container.removeAllChildren();
  setItemBorder(container, itemID, {.num = count});
}

Ref<Node> addPulsingMark(Node& chosen, float scale) {
  constexpr float rim = 20;
  const Ref<Sprite> mark = make<Sprite>();
  mark->setName("click_on");
  mark->setStyle("chosen");
  mark->setColor({255, 186, 64, 255});
  mark->setContentSize(
      {chosen.contentSize().width + rim * scale, chosen.contentSize().height + rim * scale});
  mark->setAnchor(0.5f, 0.5f);
  mark->setPosition(middleOf(chosen));
  mark->run(forever(sequence(scaleTo(0.3, 1.04f), scaleTo(0.3, 1))));
  chosen.addChild(mark, -1);
  return mark;
}

bool isFragmentItem(int itemID) {
  const int type = tables::item->type(itemID);
  return type == ItemType::EQUIPMENT_FRAGMENT || type == ItemType::REEL_FRAGMENT ||
         type == ItemType::BOOK_FRAGMENT;
}

}  // namespace vyn
