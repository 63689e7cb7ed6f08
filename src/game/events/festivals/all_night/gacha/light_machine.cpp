#include "game/events/festivals/all_night/gacha/lantern_machine.h"
#include "game/state/backpack/item_count.h"

namespace vyn {
namespace {

// The light machine: pools that are emptied one after the other, with coins from the map.
class AllNightLightGachaWindow : public LanternMachineWindow {
  void willOpen(const Value&) override {
    build({.effect = "skeletons/ui_effect/activity_all_night/niudanji",
           .coin = {.type = misc_.lightCoin(), .icon = "windows/activities/1199/gacha/coin_2.png"},
           .rule = "ACTIVITY_POLAR_NIGHT_GACHA_TEXT14",
           .ruleTitle = "ACTIVITY_POLAR_NIGHT_GACHA_TEXT13"});
    setTexts({{"txt_num_one", misc_.lightCost}, {"txt_num_ten", 10 * misc_.lightCost}});
    onTap("btn_one", [this] { turn(1); }, {.scale = PressScale()});
    onTap("btn_ten", [this] { turn(10); }, {.scale = PressScale()});
    onTap("btn_next", [this] { goOn(); }, {.scale = PressScale()});
  }

  int pool() const { return misc_.poolLike(night_.pool()); }

  bool isDrawn(int row) const {
    const Value& drawn = night_.details()["pool_info"]["drop_info"][std::to_string(row)];
    return !drawn.isNothing() && drawn != Value(false);
  }

  // Those that are left come first.
  Tier tierOf(std::vector<int> rows, const char* title) const {
    const auto drawn =
        std::stable_partition(rows.begin(), rows.end(), [this](int row) { return !isDrawn(row); });
    const auto left = static_cast<size_t>(drawn - rows.begin());
    return {tr(title, format("%'d/%'d", left, rows.size())), rows, left};
  }
  Tier purple() const {
    return tierOf(table_.getPurpleIds(pool()), "ACTIVITY_POLAR_NIGHT_GACHA_TEXT15");
  }
  Tier blue() const {
    return tierOf(table_.getBlueIds(pool()), "ACTIVITY_POLAR_NIGHT_GACHA_TEXT16");
  }
  int left() const { return static_cast<int>(purple().left + blue().left); }

  void showState() override {
    const bool isNew = std::exchange(shownPool_, night_.pool()) != night_.pool();
    setTexts({{"txt_pool", tr("ALL_NIGHT_POOL", pool())}});
    showPrizes(table_, purple(), blue(), isNew && hasShown_);
    hasShown_ = true;
  }

  void turn(int times) {
    if (isPlaying()) return;
    const int64_t held = itemCount(misc_.lightCoin());
    if (held < int64_t{misc_.lightCost} * times) {
      return toast(tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT23"));
    }
    if (left() < times) {
      return toast(tr(times == 1 ? "ACTIVITY_POLAR_NIGHT_GACHA_TEXT19"
                                 : "ACTIVITY_POLAR_NIGHT_GACHA_TEXT18"));
    }
    offer(*this,
          {.cost = {{misc_.lightCoin(), int64_t{misc_.lightCost} * times}},
           .words = tr(times == 1 ? "ACTIVITY_POLAR_NIGHT_GACHA_TEXT20"
                                  : "ACTIVITY_POLAR_NIGHT_GACHA_TEXT21")},
          [this, times] {
            night_.lightGachaDraw(times, ifOk([this](const Value& reply) {
                                    play(reply["awards"], table_, table_.getPurpleIds(pool()));
                                  }));
          });
  }

  void goOn() {
    if (isPlaying()) return;
    const auto refuse = [] { toast(tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT22")); };
    if (left() > 0) return refuse();
    night_.lightGachaNextPool(ifOk([] {}, refuse));
  }

  const ActivityPolarNightPoolAwardTable& table_ = *tables::activityPolarNightPoolAward;
  const NightMisc& misc_ = *tables::nightMisc;
  int shownPool_ = 0;
  bool hasShown_ = false;
};
WINDOW(AllNightLightGachaWindow)

}  // namespace
}  // namespace vyn
