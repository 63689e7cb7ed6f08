#include "game/ui/dialogs/typed_text.h"

#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "engine/graphics/legible.h"

namespace vyn {

bool checkLegible(const std::string& text) {
  const bool isLegible = engine::isLegible(text);
  if (!isLegible) toast(tr("TEXT_NOT_LEGIBLE"));
  return isLegible;
}

}  // namespace vyn
