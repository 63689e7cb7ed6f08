#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/device/bridge.h"
#include "engine/device/host.h"

namespace engine {

// A device that writes down what it was asked to do. Its folder is empty at first, and its own.
class RecordingHost : public DesktopHost {
 public:
  explicit RecordingHost(const std::string& folder, int platform = Linux)
      : DesktopHost({.folder = emptied(folder)}), platform_(platform) {}

  struct Notification {
    int kind;
    std::string title, text;
    double seconds;
  };
  std::map<int, Notification> notifications;  // by kind
  std::vector<std::string> opened;            // web addresses
  std::vector<std::string> unsaved;           // folders that backups leave out
  std::string copied;                         // on the clipboard
  bool screenStaysOn = false;
  bool canRestart = true;

  int platform() const override { return platform_; }
  bool restart_game() override { return canRestart && DesktopHost::restart_game(); }
  void copyText(const std::string& text) override { copied = text; }
  void keepScreenOn(bool on) override { screenStaysOn = on; }
  void addSkipBackupAttributeToItemAtPath(const std::string& folder) override {
    unsaved.push_back(folder);
  }
  void scheduleLocalNotification(const std::string&, int kind, const std::string& title,
                                 const std::string& text, double seconds) override {
    notifications[kind] = {kind, title, text, seconds};
  }
  void unscheduleLocalNotification(const std::string&, int kind) override {
    notifications.erase(kind);
  }

 protected:
  void browse(const std::string& webAddress) override { opened.push_back(webAddress); }

 private:
  static std::string emptied(const std::string& folder) {
    std::filesystem::remove_all(folder);
    return folder;
  }
  int platform_;
};

// A phone's own side that writes down what it was called with. Without a result a call fails.
class RecordingBridge : public Bridge {
 public:
  struct Call {
    std::string method;
    Value arguments;
  };
  std::vector<Call> calls;
  std::map<std::string, Value> results;

  std::optional<Value> call(const std::string& method, const Value& arguments) override {
    calls.push_back({method, arguments});
    auto place = results.find(method);
    return place == results.end() ? std::nullopt : std::optional(place->second);
  }
};

}  // namespace engine
