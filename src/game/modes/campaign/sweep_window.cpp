#include "game/state/progress/world_map.h"
#include "game/ui/rewards/gain_sound.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// Sweeps a stage of any map and lists what each sweep has brought. It opens with {sweep_num,
// campaign_id, campaign_type, sweep_type}, and perhaps a tipMessage to stand below the list.
class SweepWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"tip", params["tipMessage"].text()}});
    onTap("ok", [this] { close(); });
    Value request = Value::record();
    for (const char* field : {"sweep_num", "campaign_id", "campaign_type", "sweep_type"}) {
      request.set(field, params[field]);
    }
    model<WorldMap>().sweep(request,
                            ifOk([this](const Value& reply) { take(reply); }, [this] { close(); }));
  }

  void take(const Value& reply) {
    lines_ = reply["sweeps"].items();
    if (!reply["bonus"].empty()) lines_.push_back({{"awards", reply["bonus"]}, {"isBonus", true}});
    if (!lines_.empty()) playGainSound(lines_.front());
    reveal(1);
  }

  // One line after the other.
  void reveal(size_t count) {
    if (count > lines_.size()) return;
    list("sweeps")->showCount(count, [this](LayoutHost& cell, size_t i) { fill(cell, i); });
    list("sweeps")->scrollToEntry(count - 1, 0.2);
    after(0.25, [this, count] { reveal(count + 1); });
  }

  void fill(LayoutHost& cell, size_t index) {
    const Value& line = lines_[index];
    cell.setTexts(
        {{"name", line["isBonus"] ? tr("MAP_SWEEP_BONUS") : tr("MAP_SWEEP_NUM", index + 1)},
         {"mana", line["mana"].integer()},
         {"exp", tr("MAP_SWEEP_EXP", line["exp"].integer())}});
    cell.setShown({{"mana", line["mana"].integer() > 0},
                   {"exp", line["exp"].integer() > 0},
                   {"nothing", line["awards"].empty()}});
    showRewards(*cell.node("items"), rewardsOf(line["awards"]), {.gap = 10, .align = 0});
  }

  std::vector<Value> lines_;
};
WINDOW(SweepWindow)

}  // namespace
}  // namespace vyn
