#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The bubbles that players can put around their chat messages. The id names the pictures.
struct ChatBubbleTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<int> isShow{this, "is_show"};  // 1: also to those who lack it
  // What is stretched of the background: left, top, width and height. Empty for none.
  Column<std::vector<double>> capInsets{this, "cap_insets"};
  Column<std::optional<int>> minLength{this, "min_length"};
  ChatBubbleTable() { parse("chat_bubble"); }
};
TABLE(ChatBubbleTable, chatBubble)

}  // namespace vyn
