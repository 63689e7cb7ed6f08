#include "game/events/festivals/all_night/gacha/lantern_machine.h"

#include "base/data/lists.h"
#include "base/pictures/effect.h"
#include "base/pictures/feedback.h"
#include "names/RuleStyle.h"

namespace vyn {
namespace {

constexpr int columns = 5;
constexpr double step = 0.02;  // seconds between two prizes that come in

}  // namespace

std::string ballFor(const Value& awards, const LanternPrizeTable& table,
                    const std::vector<int>& purple) {
  const std::vector<Reward> won = rewardsOf(awards);
  const auto isWon = [&](int row) { return isInTable(won, table.itemId(row), &Reward::id); };
  if (purple.empty()) return "lanqiu";
  if (isWon(purple.front())) return "fenqiu";
  return std::ranges::any_of(purple, isWon) ? "ziqiu" : "lanqiu";
}

void LanternMachineWindow::build(const Look& look) {
  addTopSidebar(*this, {.rule = look.rule,
                        .ruleTitle = look.ruleTitle,
                        .ruleStyle = RuleStyle::BLUE,
                        .money = {look.coin}});
  machine_ = createEffect(look.effect);
  if (machine_) node("pos_gacha")->addChild(machine_);
  follow(night_);
}

void LanternMachineWindow::showPrizes(const LanternPrizeTable& table, const Tier& purple,
                                      const Tier& blue, bool appears) {
  struct Entry {
    std::string title;
    int row;
    bool isPurple, isDrawn;
  };
  std::vector<Entry> entries;
  for (const Tier* tier : {&purple, &blue}) {
    const bool isPurple = tier == &purple;
    entries.push_back({tier->title, 0, isPurple, false});
    for (size_t i = 0; i < tier->rows.size(); ++i) {
      entries.push_back({"", tier->rows[i], isPurple, i >= tier->left});
    }
  }
  const size_t count = entries.size();
  const auto fill = [&table, entries = std::move(entries), appears](size_t index,
                                                                    const Ref<Node>&) {
    const Entry& entry = entries[index];
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes(std::string("windows/activities/1199/gacha/") +
                  (entry.row == 0 ? "reward_title" : "gacha_item"));
    if (entry.row == 0) {
      cell->setShown({{"bg_tag_purple", entry.isPurple}, {"bg_tag_blue", !entry.isPurple}});
      cell->setTexts({{"txt", entry.title}});
    } else {
      const Reward prize{table.itemId(entry.row), table.itemNum(entry.row)};
      showRewards(*cell->node("item"), {prize});
      cell->setShown(
          {{"bg_purple", entry.isPurple}, {"bg_blue", !entry.isPurple}, {"gray", entry.isDrawn}});
      cell->setTexts({{"txt_name", prize.name()}});
    }
    if (appears) setItemAnimation(*cell->node("container"), static_cast<int>(index) + 1, step);
    return cell;
  };
  const auto isTitle = [purples = purple.rows.size()](size_t index) {
    return index == 0 || index == purples + 1;
  };
  const Ref<ListView> prizes = node<ListView>("list");
  prizes->setColumns(columns);
  prizes->replaceRows({.count = [count] { return count; },
                       .length = [isTitle](size_t index) { return isTitle(index) ? 44.f : 132.f; },
                       .fill = fill,
                       .isTitle = isTitle});
}

void LanternMachineWindow::play(const Value& awards, const LanternPrizeTable& table,
                                const std::vector<int>& purple) {
  won_ = awards;
  const auto done = [this] {
    isPlaying_ = false;
    showWon();
    showState();
  };
  if (!machine_) return done();
  isPlaying_ = true;
  machine_->play(done, false, 0.5f, ballFor(awards, table, purple));
}

void LanternMachineWindow::showWon() {
  if (const Value won = std::exchange(won_, Value())) selfPlayer().showRewards(won);
}

}  // namespace vyn
