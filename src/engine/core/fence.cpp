#include "engine/core/fence.h"

#include <cstdio>

#include "engine/core/object.h"

namespace engine {
namespace {

thread_local Trail* innermost = nullptr;
thread_local TrailWatch* trailWatch = nullptr;
MistakeListener mistakeListener;
int mistakes = 0;

}  // namespace

Trail::Trail(std::string_view what, std::string_view name)
    : what_(what), name_(name), outer_(innermost) {
  innermost = this;
  if (trailWatch) trailWatch->entered();
}

Trail::~Trail() {
  if (trailWatch) trailWatch->leaving();
  innermost = outer_;
}

std::string Trail::now() {
  std::string lines;
  for (const Trail* place = innermost; place; place = place->outer_) {
    lines += "  in ";
    lines += place->what_;
    if (!place->name_.empty()) lines.append(" ").append(place->name_);
    lines += "\n";
  }
  return lines;
}

void watchTrails(TrailWatch* watch) { trailWatch = watch; }

void onMistake(MistakeListener listener) { mistakeListener = std::move(listener); }

int mistakesSoFar() { return mistakes; }

void reportMistake(const std::string& sentence, const std::string& trail) {
  ++mistakes;
  std::fprintf(stderr, "mistake: %s\n%s", sentence.c_str(), trail.c_str());
  if (!mistakeListener) return;
  // A listener that fails must not bring the next mistake to itself.
  MistakeListener listener;
  std::swap(listener, mistakeListener);
  try {
    listener(sentence, trail);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "mistake while reporting: %s\n", error.what());
  }
  if (!mistakeListener) mistakeListener = std::move(listener);
}

void reportCaught() noexcept {
  try {
    try {
      throw;
    } catch (const Error& error) {
      reportMistake(error.what(), error.trail());
    } catch (const std::exception& error) {
      reportMistake(error.what());
    } catch (...) {
      reportMistake("something was thrown that is no exception");
    }
  } catch (...) {
    std::fputs("mistake: out of memory while reporting one\n", stderr);
  }
}

}  // namespace engine
