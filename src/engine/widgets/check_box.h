#pragma once

#include "engine/core/callback.h"
#include "engine/widgets/button.h"

namespace engine {

// A button that is on or off, and changes with every tap.
class CheckBox : public Button {
 public:
  explicit CheckBox(std::string_view off = {}, std::string_view on = {});

  bool isOn() const { return isOn_; }
  void setOn(bool on);  // calls no listener
  // Hears every change that the player makes.
  void onChange(std::function<void(bool on)> listener) { changed_.set(*this, std::move(listener)); }

 protected:
  void tapped() override;

 private:
  std::string off_, on_;
  bool isOn_ = false;
  Callback<bool> changed_;
};

}  // namespace engine
