#include "game/ui/rewards/merge_duplicates.h"

namespace vyn {
namespace {

struct Kind {
  int id = 0;
  std::string money = {};  // it has no id; its name is the type or a field
  bool isOfHero = false;   // pieces of a hero that the player already had
  auto operator<=>(const Kind&) const = default;
};

Kind kindOf(const Value& reward) {
  const int id = reward[reward.has("table_id") ? "table_id" : "item_id"].toInt();
  if (id > 0) return {.id = id, .isOfHero = reward["to_stone"].integer() != 0};
  if (reward.has("type")) return {.money = reward["type"].text()};
  for (const auto& [field, amount] : reward.fields()) {
    const bool isAmount = field != "table_id" && field != "item_id" && field != "item_num";
    if (isAmount && amount.integer() > 0) return {.money = field};
  }
  return {};
}

int64_t amountOf(const Value& reward, const Kind& kind) {
  return reward["item_num"].integer(reward[kind.money].integer());
}

}  // namespace

Value mergeDuplicates(const Value& rewards) {
  Value list = Value::list();
  std::map<Kind, size_t> places;
  for (const Value& reward : rewards) {
    if (reward["is_partner"].integer() != 0 || reward.has("spirit_id")) {
      list.add(reward);
      continue;
    }
    const Kind kind = kindOf(reward);
    const auto [place, isNew] = places.try_emplace(kind, list.size());
    const int64_t before = isNew ? 0 : list[place->second]["item_num"].integer();
    if (isNew) list.add(reward);
    list.edit(place->second).set("item_num", before + amountOf(reward, kind));
  }
  return list;
}

}  // namespace vyn
