#pragma once

#include <atomic>

#include "engine/core/object.h"
#include "engine/files/file_index.h"

namespace engine {

// Fills the index of files on another thread, and reads all text files once, so that the system
// caches them. Then no frame waits for the disk, not even while a download keeps it busy.
void readAhead(Object& owner);

// What it fills the index with. Of files with one path, that of the first folder counts.
std::shared_ptr<const FileIndex::Entries> learnFiles(const std::vector<std::string>& folders,
                                                     const std::atomic<bool>& stop = false);

}  // namespace engine
