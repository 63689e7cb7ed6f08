#include "base/data/lists.h"
#include "engine/widgets/check_box.h"
#include "game/state/hero/teams/saved_filter.h"
#include "game/ui/window.h"
#include "names/event.h"
#include "names/ui_align.h"

namespace vyn {
namespace {

// A row of boxes. Its nodes are named after it: "pos" has the boxes "pos_kuang_1" and so on.
struct BoxRow {
  std::string name, textKey;
  std::vector<int> SavedFilter::Flags::*flags;
  const char* field;  // in the filter record
  int firstKind;
};
const BoxRow posRow{"pos", "HERO_FILTER_POS_", &SavedFilter::Flags::herosPos, "posFilter", 2};
const BoxRow typeRow{"type", "HERO_FILTER_TYPE_", &SavedFilter::Flags::herosType, "attrFilter", 1};
const BoxRow powerRow{"power", "HERO_FILTER_POWER_", &SavedFilter::Flags::herosPower, "forceFilter",
                      1};
const BoxRow awakenRow{"awaken", "HERO_FILTER_AWAKEN_", &SavedFilter::Flags::herosAwaken,
                       "awakeFilter", 1};

// The base of both filter windows: a box for each kind of hero, ticked as the player has saved it.
class FilterBoxes : public BaseWindow {
 protected:
  void showBoxes(bool withAwakening) {
    for (const BoxRow* row : {&posRow, &typeRow, &powerRow, &awakenRow}) {
      int number = 0;
      for (int& flag : flags_.*row->flags) {
        const Ref<CheckBox> box = node<CheckBox>(format("%s_kuang_%d", row->name, ++number));
        box->setOn(flag != 0);
        box->onChange([&flag](bool on) { flag = on; });
      }
    }
    if (withAwakening) return;
    node("awaken")->setVisible(false);
    node("rows")->setPosition(node("rows")->position() + Point{0, -30});
  }

  // The error message for the first of these rows in which nothing is ticked, or "".
  std::string complaint(const std::vector<const BoxRow*>& rows) const {
    for (const BoxRow* row : rows) {
      if (!isInTable(flags_.*row->flags, 1)) return tr(row->textKey + "TIP");
    }
    return {};
  }

  void saveAndClose() {
    model<SavedFilter>().saveHeroFilterType(flags_.mask());
    close();
  }

  SavedFilter::Flags flags_ = model<SavedFilter>().getInitSortType();
};

// The window "hero_filter". It shows the kinds of awakening only with checkAwaken; otherwise they
// stay as they are.
class HeroFilterWindow : public FilterBoxes {
  void willOpen(const Value& params) override {
    std::vector rows{&posRow, &typeRow, &powerRow};
    const bool hasAwaken = static_cast<bool>(params["checkAwaken"]);
    showBoxes(hasAwaken);
    if (hasAwaken) rows.insert(rows.begin(), &awakenRow);
    const auto confirmChoice = [this, rows] {
      playTabButtonSound();
      const std::string text = complaint(rows);
      if (text.empty()) return saveAndClose();
      toast(text);
    };
    onTap("ok_btn", confirmChoice, {.sound = "none"});
  }
};
WINDOW(HeroFilterWindow)

// The window "hero_filter_wnd" also sends the choice at once, as HERO_FILTER. With awaken_not_show
// the kinds of awakening stay as they are.
class FilterHeroWindow : public FilterBoxes {
  void willOpen(const Value& params) override {
    showBoxes(!params["awaken_not_show"]);
    onTap("ok_btn", [this] { confirmChoice(); });
  }

  void confirmChoice() {
    const std::string text = complaint({&posRow, &powerRow, &typeRow, &awakenRow});
    if (!text.empty()) return notice(text, {}, {{"align", ui_align::CENTER}});
    dispatchEvent(event::HERO_FILTER, {{"filterParams", filterParams()}});
    saveAndClose();
  }

  // A row that lets everybody through has no text.
  Value filterParams() const {
    Value texts = Value::record();
    for (const BoxRow* row : {&awakenRow, &posRow, &typeRow, &powerRow}) {
      const std::vector<int>& flags = flags_.*row->flags;
      if (!isInTable(flags, 0)) continue;
      std::string kinds;
      for (size_t i = 0; i < flags.size(); ++i) {
        if (flags[i]) kinds += format("%d|", i + static_cast<size_t>(row->firstKind));
      }
      texts.set(row->field, kinds);
    }
    return texts;
  }
};
WINDOW(FilterHeroWindow)

}  // namespace
}  // namespace vyn
