#pragma once

#include <memory>

#include "engine/core/singleton.h"

namespace engine {

// A service of the world outside: the network, the phone. A run uses the Usual one, unless a test
// or a device puts another in its place.
template <class Interface>
struct Service {
  std::unique_ptr<Interface> service;

  template <class Usual>
  static Interface& get() {
    auto& service = singleton<Service>().service;
    if (!service) service = std::make_unique<Usual>();
    return *service;
  }
  static void set(std::unique_ptr<Interface> other) {
    singleton<Service>().service = std::move(other);
  }
};

}  // namespace engine
