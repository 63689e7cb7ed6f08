#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/vyn.h"
#include "engine/scene/label.h"

// Texts that windows add by code. Those with colours in them, or that shrink to fit a box, are in
// base/text/marked_text.h.
namespace vyn {

// Left-aligned and vertically centred at its position, as texts in rows are.
Ref<Label> createLabel(float fontSize = 24, Color color = {});

// The same in a style of styles.layout: createLabel(name, "body").
Ref<Label> createLabel(std::string_view text, std::string_view style);

// Does something to every text below a node, such as giving it a shadow.
void formatAllLabels(Node& node, const std::function<void(Label&)>& format);

// How high a text gets when it is wrapped.
float stringDisplayHeight(std::string_view text, float fontSize, float maxWidth);

// A number of 0 or more, put together from the pictures of its digits in images/color_num/:
//
//   colorNumLabel(12, "yellow1")
struct NumberLook {
  float dis = 0;         // between two digits
  bool percent = false;  // a percent sign follows
};
Ref<Node> colorNumLabel(double number, const std::string& style, const NumberLook& look = {});

}  // namespace vyn
