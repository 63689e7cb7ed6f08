#pragma once

#include "engine/scene/edit_box.h"

namespace vyn {

// Asks for a new text each time: editing begins with an empty box, and if it ends empty, the usual
// text comes back.
class CommonInputBox : public engine::EditBox {
 public:
  CommonInputBox(engine::Size size, std::string_view picture, std::string usualText = {});
  void onEdit(std::function<void(engine::EditEvent)> listener) {
    listener_.set(*this, std::move(listener));
  }

 private:
  engine::Callback<engine::EditEvent> listener_;
};

}  // namespace vyn
