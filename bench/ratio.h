#pragma once

#include <functional>
#include <string_view>

// Measures the game's work against the plain way of doing the same, in the same run, so that the
// figure holds on any machine. A file in this folder registers its measurements by itself:
//
//   BENCH(LoadsATable) {
//     tellRatio("loading a table / splitting its text", 3, [] { load(); }, [] { split(); });
//   }
namespace bench {

// Prints how many times longer `ours` takes than `plain`, and how many times it may.
void tellRatio(std::string_view what, double atMost, const std::function<void()>& ours,
               const std::function<void()>& plain);

struct Registration {
  explicit Registration(void (*measure)());
};

// Keeps the compiler from leaving out work whose result nobody reads.
inline void use(const auto& result) { asm volatile("" : : "r"(&result) : "memory"); }

}  // namespace bench

#define BENCH(name)                                       \
  static void name();                                     \
  static const bench::Registration register_##name(name); \
  static void name()
