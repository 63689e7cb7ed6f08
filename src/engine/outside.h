#pragma once

#include <memory>

#include "engine/one.h"

namespace engine {

// A service of the world outside: the network, the phone. A run uses the Usual one, unless a test
// or a device puts another in its place.
template <class Service>
struct Outside {
  std::unique_ptr<Service> service;

  template <class Usual>
  static Service& get() {
    auto& service = theOne<Outside>().service;
    if (!service) service = std::make_unique<Usual>();
    return *service;
  }
  static void set(std::unique_ptr<Service> other) { theOne<Outside>().service = std::move(other); }
};

}  // namespace engine
