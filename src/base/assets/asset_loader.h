#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/vyn.h"
#include "engine/widgets/button.h"

// Creates the nodes that a screen shows from the names of the game's files. A picture's name may
// also be that of a frame in one of the sheets of the atlas table; the sheet is read when its first
// frame is needed.
namespace vyn {

inline constexpr std::string_view FONT_NAME = "fonts/main_font.ttf";

// Returns whether a file is there. A missing one is reported to the error log, as these words and
// its path.
inline constexpr std::string_view missingFile = "assetDownloadErrorLog Error! path:";
bool assetDownloadErrorLog(const std::string& path);

// Empty for an empty name. A missing picture is shown as a grey tile.
Ref<Sprite> loadSprite(std::string_view name);
// Empty when no sheet has a frame of this name.
Frame loadFrame(std::string_view name);

// A bitmap font is named as in its table.
Ref<Label> loadLabel(std::string_view text, float fontSize = 24, std::string_view bitmapFont = {});

// "a/b" stands for a/b-normal.png, a/b-selected.png and a/b-disabled.png.
Ref<Button> loadButton(std::string_view name);
// The pictures when normal, pressed and disabled, without ".png". With fewer than three, the first
// one is used for every state. "#" begins the name of a frame.
Ref<Button> loadButton(const std::vector<std::string>& names);

// The nodes of a layout, whose path is given without its ending. A missing file is reported and
// gives nothing.
Ref<Node> loadNodeFromJson(std::string_view path);

FrameAnimation loadAnimation(std::string_view name, bool pngSuffix = false);

// Downloads a figure's files if need be, while the node shows the percentage. The event
// PRELOAD_MODEL_SUCCESS is sent once they are there.
void loadSkeletonAnimation(Node& node, int modelID);

}  // namespace vyn
