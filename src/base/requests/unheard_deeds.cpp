#include "base/requests/unheard_deeds.h"

#include <algorithm>

namespace vyn {

void UnheardDeeds::add(int mid, const Value& params, const std::string& key) {
  deeds_.push_back({mid, params, key});
}

std::string UnheardDeeds::takeKey(int mid, const Value& params) {
  const auto same = std::ranges::find_if(
      deeds_, [&](const Deed& deed) { return deed.mid == mid && deed.params == params; });
  if (same == deeds_.end()) return "";
  std::string key = std::move(same->key);
  deeds_.erase(same);
  return key;
}

Value UnheardDeeds::keys() const {
  Value keys = Value::list();
  for (const Deed& deed : deeds_) keys.add(deed.key);
  return keys;
}

}  // namespace vyn
