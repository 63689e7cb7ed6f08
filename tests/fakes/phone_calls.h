#pragma once

#include "base/phone/android_methods.h"
#include "base/phone/identity.h"
#include "engine/core/singleton.h"
#include "tests/fakes/fake_host.h"
#include "tests/fakes/folder.h"

namespace vyn {

// What an action makes the phone do, a line for each call. Functions are passed as numbers, and
// every call returns 3.
inline std::string callsOn(int platform, const Value& player, const std::function<void()>& action) {
  setHost(std::make_unique<RecordingHost>(freshTestFolder(), platform));
  trackedFacts().player = [player] { return player; };
  std::string calls;
  auto note = [&calls](const std::string& method, const Value& arguments) {
    calls += method + toJson(arguments) + "\n";
    return std::optional<Value>(3);
  };
  if (platform == Host::Android) {
    setBridge(std::make_unique<AndroidBridge>(
        androidMethods(),
        [note](const auto& method, const auto&, const auto& all) { return note(method, all); }));
  } else {
    setBridge(std::make_unique<IOSBridge>(note));
  }
  action();
  endRun();
  return calls;
}

}  // namespace vyn
