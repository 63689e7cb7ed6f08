#include "game/state/backpack/local_guides.h"

namespace vyn {

RECORD(LocalGuides, "localGuides")

int LocalGuides::getLocalGuideID(int64_t playerID, int guideID) const {
  return static_cast<int>(
      db::openGameData()
          .rows("SELECT * FROM localGuides WHERE playerID = ? AND localGuideID = ?",
                {playerID, guideID})
          .size());
}

void LocalGuides::setLocalGuideID(int64_t playerID, int guideID) {
  db::openGameData().run("INSERT OR REPLACE INTO localGuides VALUES (?, ?)", {playerID, guideID});
}

}  // namespace vyn
