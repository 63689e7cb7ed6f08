#include "game/ui/rewards/merge_kinds.h"

namespace vyn {

Value mergeKinds(const Value& rewards) {
  Value list = Value::list();
  std::map<std::pair<int, std::string>, size_t> rows;
  for (const Value& reward : rewards) {
    const int id = reward[reward.has("table_id") ? "table_id" : "item_id"].toInt();
    const bool isCounted = (id > 0 || reward.has("type")) && reward["is_partner"].integer() == 0 &&
                           !reward.has("to_stone") && !reward.has("spirit_id");
    const auto [row, isNew] = isCounted ? rows.try_emplace({id, reward["type"].text()}, list.size())
                                        : std::pair{rows.end(), true};
    if (isNew) {
      list.add(reward);
    } else {
      Value& first = list.edit(row->second);
      first.set("item_num", first["item_num"].integer() + reward["item_num"].integer());
    }
  }
  return list;
}

}  // namespace vyn
