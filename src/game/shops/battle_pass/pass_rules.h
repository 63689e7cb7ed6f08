#pragma once

#include "game/ui/bars/sidebars.h"
#include "names/RuleStyle.h"

namespace vyn {

// The top bar of the pages that explain the pass.
inline TopSidebar barWithPassRules() {
  return {.rule = "BATTLE_PASS_RULE_TEXT",
          .ruleTitle = "BATTLE_PASS_RULE_TITLE",
          .ruleStyle = RuleStyle::BLUE};
}

}  // namespace vyn
