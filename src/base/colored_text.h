#pragma once

#include <string_view>

#include "engine/label.h"

namespace vyn {

// Shows "Ann has {#ffcc00#won}!" with a yellow word. What has no colour keeps the label's own.
void showColoredText(engine::Label& label, std::string_view text);

}  // namespace vyn
