#include "base/assets/preload.h"

#include "engine/one.h"

namespace vyn {
namespace {

class NothingMissing : public Preload {
  void window(const std::string&, Ready ready) override { ready(); }
  void model(Node&, int, Ready ready) override { ready(); }
};

struct PreloadOfRun {
  std::unique_ptr<Preload> preload = std::make_unique<NothingMissing>();
};

}  // namespace

void setPreload(std::unique_ptr<Preload> preload) {
  theOne<PreloadOfRun>().preload = std::move(preload);
}

void preloadWindowsByName(const std::string& name, Preload::Ready ready) {
  theOne<PreloadOfRun>().preload->window(name, std::move(ready));
}

void preloadCharacterModelWithPath(Node& node, int modelID, Preload::Ready ready) {
  theOne<PreloadOfRun>().preload->model(node, modelID, std::move(ready));
}

}  // namespace vyn
