#pragma once

#include <typeindex>
#include <unordered_map>

#include "base/models/events.h"
#include "base/requests/request.h"

namespace vyn {

// The base of every model. A model keeps one part of what the player has and does (the arena, the
// tasks, the guild), and is the only one that reads the replies about it. There is one of each
// class, made when it is first asked for:
//
//   model<Arena>().buyTicket();
class BaseModel : public Object {
 public:
  // Called once, right after construction: the place to register listeners. From here on
  // model<...>() returns this model.
  virtual void onRegister() {}
  // Calls back whenever the model has changed. Windows say follow(model) instead.
  void onChange(Object& owner, std::function<void()> callback);

  // The state of what the model is about, such as an event. When its next phase or round begins,
  // windows that were opened above those that follow the model close; when it is over, those close
  // as well.
  struct Standing {
    int64_t round = 0;  // when it began
    int phase = 0;
    bool isOver = false;
    std::string_view news = {};  // the text that tells the player, by its key

    bool isSameAs(const Standing& other) const {
      return round == other.round && phase == other.phase;
    }
  };
  virtual Standing standing() const { return {}; }

 protected:
  // Notifies all followers of this model that what they show may be out of date.
  void changed();
  // The handler ends with the model.
  void registerEvent(int name, Channel::Listener handler) {
    listen(name, *this, std::move(handler));
  }
  // Asks the server something; see Ask.
  Ask ask(int mid, Value params = {}) { return Ask(*this, mid, std::move(params)); }

 private:
  Channel changes_;
};

// Goes once into the .cpp of each model.
#define MODEL(Class)                                \
  static const ::vyn::ModelClass registered##Class{ \
      #Class, typeid(Class),                        \
      []() -> ::engine::Ref<::vyn::BaseModel> { return ::engine::make<Class>(); }};

struct ModelClass {
  using Make = Ref<BaseModel> (*)();
  ModelClass(std::string name, const std::type_info& type, Make make);
};

// Keeps the models of this run.
class ModelManager {
 public:
  static ModelManager& get();
  // By its ModelType, for data that refers to models by number.
  BaseModel& loadModel(int modelType);
  // Whether there is a class for it.
  static bool hasModel(int modelType);
  BaseModel& loadModel(const std::type_info& type);
  // Forgets all models and what they listen to. The next one asked for is new.
  void reset();

 private:
  static Ref<BaseModel> make(const std::type_info& type);

  std::unordered_map<std::type_index, Ref<BaseModel>> models_;
};

template <class Model>
Model& model() {
  return static_cast<Model&>(ModelManager::get().loadModel(typeid(Model)));
}

}  // namespace vyn
