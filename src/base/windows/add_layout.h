#pragma once

#include "base/windows/widget.h"

namespace vyn {

// Puts a layout into a node. It stands where the layout itself says:
//
//   addLayout(*node("right"), "windows/faq/info").setTexts({{"mail", address}});
inline BaseNode& addLayout(Node& place, std::string_view path) {
  BaseNode& host = place.add(make<BaseNode>());
  host.loadRes(path);
  return host;
}

}  // namespace vyn
