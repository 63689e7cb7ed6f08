#pragma once

#include "engine/scene/edit_box.h"

namespace vyn {

// Asks for a text anew each time: an edit begins with an empty box, and one that ends empty brings
// the usual text back.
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
