#include "engine/core/fence.h"

#include <cstdio>

#include "engine/core/object.h"

namespace engine {
namespace {

thread_local Trail* innermost = nullptr;
thread_local TrailWatch* trailWatch = nullptr;
ErrorListener errorListener;
int errors = 0;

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

void onError(ErrorListener listener) { errorListener = std::move(listener); }

int errorCount() { return errors; }

void reportError(const std::string& sentence, const std::string& trail) {
  ++errors;
  std::fprintf(stderr, "error: %s\n%s", sentence.c_str(), trail.c_str());
  if (!errorListener) return;
  // A listener that fails must not report the next error to itself.
  ErrorListener listener;
  std::swap(listener, errorListener);
  try {
    listener(sentence, trail);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "error while reporting one: %s\n", error.what());
  }
  if (!errorListener) errorListener = std::move(listener);
}

void reportCaught() noexcept {
  try {
    try {
      throw;
    } catch (const Error& error) {
      reportError(error.what(), error.trail());
    } catch (const std::exception& error) {
      reportError(error.what());
    } catch (...) {
      reportError("caught something that isn't a std::exception");
    }
  } catch (...) {
    std::fputs("error: out of memory while reporting one\n", stderr);
  }
}

}  // namespace engine
