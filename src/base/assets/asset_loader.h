#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/vyn.h"
#include "engine/widgets/button.h"

// Makes what a screen shows from the names of the game's files. A picture's name may also be that
// of a frame in one of the sheets of the atlas table; the sheet is read when its first frame is
// needed.
namespace vyn {

inline constexpr std::string_view FONT_NAME = "fonts/main_font.ttf";

// Whether a file that is needed is there; a missing one goes to the error log, which names it after
// these words.
inline constexpr std::string_view missingFile = "assetDownloadErrorLog Error! path:";
bool assetDownloadErrorLog(const std::string& path);

// Empty for an empty name. A picture that isn't there shows as a quiet tile.
Ref<Sprite> loadSprite(std::string_view name);
// Empty when no sheet has a frame of this name.
Frame loadFrame(std::string_view name);

// A bitmap font is named as in its table.
Ref<Label> loadLabel(std::string_view text, float fontSize = 24, std::string_view bitmapFont = {});

// "a/b" stands for a/b-normal.png, a/b-selected.png and a/b-disabled.png.
Ref<Button> loadButton(std::string_view name);
// The pictures when normal, pressed and disabled, without ".png". Fewer than three: the first one
// serves always. "#" begins the name of a frame.
Ref<Button> loadButton(const std::vector<std::string>& names);

// The nodes of a layout, whose path is given without its ending. A missing file is reported and
// gives nothing.
Ref<Node> loadNodeFromJson(std::string_view path);

FrameAnimation loadAnimation(std::string_view name, bool pngSuffix = false);

// Fetches a figure's files if need be. PRELOAD_MODEL_SUCCESS tells when they are there; until then
// the node is told the percentage.
void loadSkeletonAnimation(Node& node, int modelID);

}  // namespace vyn
