#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/vyn.h"

// Brings to the device what the game is about to show and doesn't have yet. `ready` is called at
// once when nothing is missing; otherwise the player sees how far the download is.
namespace vyn {

using PreloadReady = std::function<void()>;

void preloadWindowsByName(const std::string& name, PreloadReady ready);
void preloadActivitiesByTableID(const std::string& id, PreloadReady ready);
// Figures and voices of heroes, pets or monsters.
void preloadCharacters(const std::vector<int>& heroTableIDs, PreloadReady ready);
// Their voices alone. With `noLoading` the player isn't told to wait.
void preloadCharacterSound(const std::vector<int>& heroTableIDs, PreloadReady ready,
                           bool noLoading = false);
// Everything for a fight: its sounds and pictures, and all models that take part.
void preloadBattleInfos(const std::vector<std::string>& sounds,
                        const std::vector<std::string>& images, const std::vector<int>& modelIDs,
                        PreloadReady ready);
// One figure and its voice. The percentage goes to whoever shows the figure.
void preloadCharacterModelWithPath(int modelID, PreloadReady ready,
                                   std::function<void(int percent)> percent = {});
// Has these figures, which lie on the device, read beside the game: they will be seen in a moment.
void prefetchModels(const std::vector<int>& modelIDs);

}  // namespace vyn
