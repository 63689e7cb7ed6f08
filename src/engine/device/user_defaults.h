#pragma once

#include <string>
#include <string_view>

#include "engine/files/key_value_file.h"

namespace engine {

// What this device remembers between runs: a few small texts and numbers by name. A change is saved
// at once.
class UserDefaults {
 public:
  UserDefaults();

  std::string text(std::string_view key) const { return std::string(file_.text(key)); }
  void setText(std::string_view key, std::string_view text);
  double number(std::string_view key, double otherwise = 0) const;
  void setNumber(std::string_view key, double number);
  void remove(std::string_view key);

 private:
  void save();
  KeyValueFile file_;
};
UserDefaults& userDefaults();

}  // namespace engine
