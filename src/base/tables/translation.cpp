#include "base/tables/translation.h"

#include "base/registered.h"

namespace vyn {

const std::string& textOfKey(std::string_view key) {
  const std::string& text = tables::translation->translation(key);
  if (text.empty() && !key.empty() && !tables::translation->has(key)) {
    for (const auto& listener : Registered<MissingTextListener>::all()) listener.hear(key);
  }
  return text;
}

}  // namespace vyn
