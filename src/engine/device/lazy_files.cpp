#include "engine/device/lazy_files.h"

#include "engine/core/singleton.h"
#include "engine/device/host.h"

namespace engine {

LazyFileManager& lazyFileManager() { return singleton<LazyFileManager>(); }

void LazyFileManager::init() {
  // Beside the files that it lists, so that they are lost together.
  file_ = std::make_unique<KeyValueFile>(host().supportFolder() + host().getPackageName() +
                                         "/lazy_files.txt");
}

KeyValueFile& LazyFileManager::file() const {
  if (!file_) throw Error("the index of lazy files was used before init()");
  return *file_;
}

}  // namespace engine
