#include "base/model.h"

#include "engine/fence.h"
#include "engine/one.h"

namespace vyn {
namespace {

struct Known {
  std::string name;
  ModelClass::Make make;
};

std::unordered_map<std::type_index, Known>& knownModels() {
  static std::unordered_map<std::type_index, Known> models;
  return models;
}

}  // namespace

ModelClass::ModelClass(std::string name, const std::type_info& type, Make make) {
  knownModels().emplace(type, Known{std::move(name), make});
}

ModelManager& ModelManager::get() { return theOne<ModelManager>(); }

BaseModel& ModelManager::loadModel(const std::type_info& type) {
  if (auto found = models_.find(type); found != models_.end()) return *found->second;
  auto known = knownModels().find(type);
  if (known == knownModels().end()) {
    throw Error("no model was registered for the class " + className(type));
  }
  Trail here("model", known->second.name);
  Ref<BaseModel> made = known->second.make();  // may load other models
  models_[type] = made;
  made->onRegister();
  return *made;
}

void ModelManager::reset() {
  auto last = std::move(models_);
  models_.clear();
}

}  // namespace vyn
