#pragma once

#include "engine/core/value.h"

namespace vyn {

// The prizes of a ranking, in the form that the window "fifth_anni_party_rule" takes:
//
//   openWindow("fifth_anni_party_rule", {{"rule", "FIFTH_ANNI_BOSS_RULE_TEXT"},
//                                        {"title_name", "FIFTH_ANNI_BOSS_RULE_TITLE"},
//                                        {"award", rankTiers(*tables::fifthAnniBossRank)}});
//
// The table has all(), range(tier) and gift(tier), and perhaps titleId(tier) and bubbleId(tier).
template <class Table>
engine::Value rankTiers(const Table& table) {
  engine::Value tiers = engine::Value::list();
  for (int tier = 1; tier <= table.all(); ++tier) {
    const auto [first, last] = table.range(tier);
    engine::Value row{{"first", first}, {"last", last}, {"gift", table.gift(tier)}};
    if constexpr (requires { table.titleId(tier); }) row.set("title_id", table.titleId(tier));
    if constexpr (requires { table.bubbleId(tier); }) row.set("bubble_id", table.bubbleId(tier));
    tiers.add(row);
  }
  return tiers;
}

}  // namespace vyn
