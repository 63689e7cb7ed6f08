#include "game/state/hero/whole_record.h"

#include "game/state/attributes/attr_values.h"
#include "game/state/hero/hero.h"

namespace vyn {

Value wholeRecord(const Unit& unit) {
  Value record = unit.toParams();
  const auto* hero = dynamic_cast<const Hero*>(&unit);
  if (!hero) return record;
  record.set("evo_stage", hero->getEvoStage()).set("evo_attr_points", hero->getEvoAttrPoints());
  for (int type = 1; hero->ownersAlbum && type <= AttrValues::lastType; ++type) {
    const double amount = (*hero->ownersAlbum)[type];
    if (amount != 0) record.edit("album_attr").set(std::to_string(type), amount);
  }
  return record;
}

}  // namespace vyn
