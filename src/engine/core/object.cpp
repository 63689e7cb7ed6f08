#include "engine/core/object.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/core/fence.h"

namespace engine {

Error::Error(const std::string& sentence) : std::runtime_error(sentence), trail_(Trail::now()) {}

void throwMissing(const std::type_info& type) {
  throw Error("used an empty Ref<" + className(type) + ">");
}

std::string className(const std::type_info& type) {
  int status = 0;
  char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string name = status == 0 ? readable : type.name();
  std::free(readable);
  return name;
}

Object::~Object() {
  cutTies();
  if (life_) *life_ = nullptr;
}

void Object::cutTies() {
  if (ties_) *ties_ = nullptr;
  ties_.reset();
}

std::shared_ptr<Object*> Witness::of(Object* object) {
  if (!object) return nullptr;
  if (!object->life_) object->life_ = std::make_shared<Object*>(object);
  return object->life_;
}

Tie::Tie(Object& owner) {
  if (!owner.ties_) owner.ties_ = std::make_shared<Object*>(&owner);
  owner_ = owner.ties_;
}

}  // namespace engine
