#include "engine/files/paths.h"

namespace engine {

const char* contentFolder() { return CONTENT_FOLDER; }
const char* picturesFolder() { return PICTURES_FOLDER; }
const char* systemFont() { return "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"; }
const char* symbolFont() { return "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf"; }

}  // namespace engine
