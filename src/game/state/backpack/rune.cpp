#include "game/state/backpack/rune.h"

#include "base/assets/asset_loader.h"
#include "base/names/constants.h"
#include "base/text/format.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "game/state/backpack/rune_tables.h"
#include "names/mid.h"

namespace vyn {
namespace {

std::string bonusField(size_t place) { return "attr_bonus_" + std::to_string(place + 1); }

void readRuneAttr(std::optional<RuneAttr>& attr, const Value& record, const std::string& field) {
  const Value &id = record[field + "_id"], &value = record[field + "_value"];
  if (id.isNothing() && value.isNothing()) return;
  if (!attr) attr.emplace();
  update(attr->id, id);
  update(attr->value, value);
}

void writeRuneAttr(const std::optional<RuneAttr>& attr, Value& record, const std::string& field) {
  if (!attr) return;
  record.set(field + "_id", attr->id);
  record.set(field + "_value", attr->value);
}

}  // namespace

std::string RuneAttr::valueText() const {
  return tables::rune->isRatio(id) ? format("+%.0f%%", value / DECIMAL_BASE * 100)
                                   : "+" + std::to_string(value);
}

void RuneAttr::outputToLabel(Label& name, Label* valueLabel) const {
  name.setText(tables::rune->getAttrName(id) + (valueLabel ? "" : valueText()));
  if (valueLabel) valueLabel->setText(valueText());
}

// -- One rune

void Rune::populate(const Value& record) {
  update(runeID_, record["rune_id"]);
  update(tableID_, record["table_id"]);
  update(star_, record["star"]);
  update(level_, record["power_lev"]);
  update(rarity_, record["rarity"]);
  update(mainAttr_, record["attr_main_id"]);
  readRuneAttr(extra_, record, "attr_extra");
  for (size_t i = 0; i < bonuses_.size(); ++i) readRuneAttr(bonuses_[i], record, bonusField(i));
}

Value Rune::toParams() const {
  Value record{{"rune_id", runeID_},  {"table_id", tableID_}, {"star", star_},
               {"power_lev", level_}, {"rarity", rarity_},    {"attr_main_id", mainAttr_}};
  writeRuneAttr(extra_, record, "attr_extra");
  for (size_t i = 0; i < bonuses_.size(); ++i) writeRuneAttr(bonuses_[i], record, bonusField(i));
  return record;
}

int Rune::getSlot() const { return tables::rune->getSlot(tableID_); }
int Rune::getSetID() const { return tables::rune->getRuneSet(tableID_); }

RuneAttr Rune::mainAt(int level) const {
  return {mainAttr_, tables::rune->getMainValue(mainAttr_, star_, level)};
}

RuneAttr Rune::getBonusAttr(int position) const {
  const size_t place = static_cast<size_t>(position - 1);
  return place < bonuses_.size() ? bonuses_[place].value_or(RuneAttr()) : RuneAttr();
}

std::string Rune::getNextMainAttrValue() const {
  return level_ >= maxLevel ? "" : mainAt(level_ + 1).valueText();
}

std::string Rune::getName() const {
  const RuneTable& table = *tables::rune;
  return (level_ > 0 ? "+" + std::to_string(level_) + " " : "") +
         table.getPrefixName(getExtraAttr().id) + table.getMainName(tableID_) +
         table.getSuffixName(rarity_);
}

Color Rune::getColor() const {
  constexpr OneBased colors{Color{255, 255, 255}, Color{108, 255, 0}, Color{0, 152, 255},
                            Color{234, 0, 255}, Color{255, 150, 0}};
  return colors[std::clamp(rarity_, 1, colors.size())];
}

Ref<Node> Rune::getIcon(bool isCircle) const {
  Ref<Sprite> background = loadSprite(tables::rune->getBackground(rarity_, isCircle));
  if (!background) return {};
  const Size size = background->contentSize();
  Sprite& image = background->add(make<Sprite>(tables::rune->getRuneImage(tableID_)));
  image.setAnchor(0.5f, 0.5f);
  image.setPosition(size.width / 2, size.height / 2);
  return background;
}

int Rune::getUnequipPrice() const { return tables::rune->getUnequipPrice(star_); }
int Rune::getPowerupPrice() const { return tables::rune->getPowerupPrice(level_, star_); }

int64_t Rune::getSellPrice() const {
  const double base = tables::rune->getBaseSellPrice(getSlot(), star_);
  const int ratio = tables::rune->getSellRatio(getSetID(), rarity_, getExtraAttr().id);
  return static_cast<int64_t>(base * ratio / DECIMAL_BASE);
}

void Rune::powerup(Done done) { Ask(*this, mid::POWERUP_RUNE, {{"rune_id", runeID_}}).then(done); }

// -- The bag

void RuneBag::populate(const Value& reply) {
  sets_.clear();
  setsWithNews_.clear();
  for (const Value& record : reply["list"]) {
    Ref<Rune> rune = make<Rune>();
    rune->populate(record);
    addRune(rune);
  }
}

void RuneBag::addRune(const Ref<Rune>& rune) {
  auto order = [](const Ref<Rune>& one) {
    return std::tuple(one->getSlot(), one->getStar(), one->getRarity(), one->getRuneID());
  };
  std::vector<Ref<Rune>>& runes = sets_[rune->getSetID()];
  runes.insert(std::ranges::upper_bound(runes, order(rune), {}, order), rune);
  if (rune->isNew) setsWithNews_.insert(rune->getSetID());
}

Ref<Rune> RuneBag::addRuneWithRuneInfo(const Value& record) {
  Ref<Rune> rune = make<Rune>();
  rune->populate(record);
  rune->isNew = true;
  addRune(rune);
  return rune;
}

Ref<Rune> RuneBag::getRune(int runeID) const {
  for (const auto& [set, runes] : sets_) {
    for (const Ref<Rune>& rune : runes) {
      if (rune->getRuneID() == runeID) return rune;
    }
  }
  return {};
}

Ref<Rune> RuneBag::removeRune(int runeID) {
  Ref<Rune> rune = getRune(runeID);
  if (rune) std::erase(sets_[rune->getSetID()], rune);
  return rune;
}

const std::vector<Ref<Rune>>& RuneBag::runesOf(int set) const { return lookUp(sets_, set); }

int RuneBag::count() const {
  size_t all = 0;
  for (const auto& [set, runes] : sets_) all += runes.size();
  return static_cast<int>(all);
}

}  // namespace vyn
