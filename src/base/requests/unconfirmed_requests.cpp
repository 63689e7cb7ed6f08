#include "base/requests/unconfirmed_requests.h"

#include <algorithm>

namespace vyn {

void UnconfirmedRequests::add(int mid, const Value& params, const std::string& key) {
  requests_.push_back({mid, params, key});
}

std::string UnconfirmedRequests::takeKey(int mid, const Value& params) {
  const auto same = std::ranges::find_if(requests_, [&](const Request& request) {
    return request.mid == mid && request.params == params;
  });
  if (same == requests_.end()) return "";
  std::string key = std::move(same->key);
  requests_.erase(same);
  return key;
}

Value UnconfirmedRequests::keys() const {
  Value keys = Value::list();
  for (const Request& request : requests_) keys.add(request.key);
  return keys;
}

}  // namespace vyn
