#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/vyn.h"

// Downloads what the game is about to show and the device doesn't have yet. `ready` is called at
// once when nothing is missing; otherwise the player sees the progress of the download.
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
// One figure and its voice. `percent` gets the progress of the download.
void preloadCharacterModelWithPath(int modelID, PreloadReady ready,
                                   std::function<void(int percent)> percent = {});
// Reads these figures from the disk on another thread, since they will be seen in a moment.
void prefetchModels(const std::vector<int>& modelIDs);

}  // namespace vyn
