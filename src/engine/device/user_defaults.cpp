#include "engine/device/user_defaults.h"

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/core/text.h"
#include "engine/device/host.h"

namespace engine {

UserDefaults& userDefaults() { return singleton<UserDefaults>(); }

UserDefaults::UserDefaults() : file_(host().writableFolder() + "defaults.txt") {
  if (file_.isLost()) file_.rewrite();
}

void UserDefaults::setText(std::string_view key, std::string_view text) {
  if (file_.has(key) && file_.text(key) == text) return;
  file_.set(key, text);
  save();
}

double UserDefaults::number(std::string_view key, double otherwise) const {
  return toNumber(file_.text(key)).value_or(otherwise);
}

void UserDefaults::setNumber(std::string_view key, double number) {
  setText(key, numberText(number));
}

void UserDefaults::remove(std::string_view key) {
  file_.remove(key);
  save();
}

void UserDefaults::save() {
  if (!file_.save()) reportError("the user defaults can't be saved; the disk may be full");
}

}  // namespace engine
