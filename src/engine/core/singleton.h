#pragma once

#include <functional>

#include "engine/core/object.h"

// The things of which a run has one: the event bus, the window manager, the server clock.
namespace engine {

// Called when the run ends, the youngest first.
void atEndOfRun(std::function<void()> undo);

// Drops everything that singleton() made. The next use starts afresh: a test begins like a program.
void endRun();

// The one T of this run, made at first use.
template <class T>
T& singleton() {
  static T* one = nullptr;
  if (!one) {
    one = new T();
    atEndOfRun([] {
      T* last = one;
      one = nullptr;
      if constexpr (std::is_base_of_v<Object, T>) {
        last->release();
      } else {
        delete last;
      }
    });
  }
  return *one;
}

}  // namespace engine
