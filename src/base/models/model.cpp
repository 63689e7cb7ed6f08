#include "base/models/model.h"

#include "base/models/no_model_access.h"
#include "base/tables/model_define.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"

namespace vyn {
namespace {

thread_local int rulesAtWork = 0;

struct Known {
  std::string name;
  const std::type_info& type;
  ModelClass::Make make;
};

std::vector<Known>& knownModels() {
  static std::vector<Known> models;
  return models;
}

const Known* find(int modelType) {
  const std::string& name = tables::modelDefine->name(modelType);
  auto known = std::ranges::find(knownModels(), name, &Known::name);
  return known == knownModels().end() ? nullptr : &*known;
}

}  // namespace

void BaseModel::onChange(Object& owner, std::function<void()> callback) {
  changes_.listen(0, owner, [callback = std::move(callback)](const Event&) { callback(); });
}

void BaseModel::changed() { changes_.send({}); }

ModelClass::ModelClass(std::string name, const std::type_info& type, Make make) {
  knownModels().push_back({std::move(name), type, make});
}

ModelManager& ModelManager::get() { return singleton<ModelManager>(); }

bool ModelManager::hasModel(int modelType) { return find(modelType) != nullptr; }

BaseModel& ModelManager::loadModel(int modelType) {
  if (const Known* known = find(modelType)) return loadModel(known->type);
  throw Error("no model was registered as '" + tables::modelDefine->name(modelType) + "', type " +
              std::to_string(modelType));
}

NoModelAccess::NoModelAccess() { ++rulesAtWork; }
NoModelAccess::~NoModelAccess() { --rulesAtWork; }

BaseModel& ModelManager::loadModel(const std::type_info& type) {
  if (rulesAtWork > 0) {
    throw Error("rules that also run on the server can't use the model " + engine::className(type));
  }
  auto [place, isNew] = models_.try_emplace(type);
  Ref<BaseModel>& model = place->second;
  if (!isNew) return *model;  // empty while it is being made: then this throws
  try {
    model = make(type);
  } catch (...) {
    models_.erase(type);
    throw;
  }
  model->onRegister();
  return *model;
}

Ref<BaseModel> ModelManager::make(const std::type_info& type) {
  for (const Known& known : knownModels()) {
    if (known.type != type) continue;
    Trail here("model", known.name);
    return known.make();  // may load other models
  }
  throw Error("no model was registered for the class " + className(type));
}

void ModelManager::reset() {
  auto last = std::move(models_);
  models_.clear();
}

}  // namespace vyn
