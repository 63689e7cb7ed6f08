#include "game/shops/battle_pass/battle_pass.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/rewards/gain_sound.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "battle_pass_get_reward". Its params are the awards of a claim.
class BattlePassGetRewardWindow : public BaseWindow {
  void willOpen(const Value& awards) override {
    playGainSound(awards[0]);
    onTap("btn_ok", [this] { close(); });
    CellList& list = *this->list("list");
    if (awards.size() < perRow) {
      // A few are centred.
      const Size room = list.contentSize();
      const float unused = room.width * static_cast<float>(perRow - awards.size()) / perRow;
      list.setPosition(list.position() + Point{unused / 2, (rowHeight - room.height) / 2});
    }
    list.show(awards.items(), [](LayoutHost& cell, const Value& award) {
      const int told = award["table_id"].toInt();
      const int id = told == -1
                         ? tables::asset->getIdByBackendName(award["type"].text()).value_or(0)
                         : std::max(told, 0);
      if (id != 0) showRewards(*cell.node("item"), {{id, award["item_num"].integer()}});
    });
  }

  void didOpen(const Value& awards) override {
    const auto rows = static_cast<float>((awards.size() + perRow - 1) / perRow);
    const float overflow = rows * rowHeight - 16 - list("list")->contentSize().height;
    if (overflow > 0) list("list")->scrollToEntry(awards.size() - 1, std::min(overflow / 200, 1.f));
  }

  static constexpr size_t perRow = 6;
  static constexpr float rowHeight = 112;
};
WINDOW(BattlePassGetRewardWindow)

// The window "battle_pass_reward_view": all that each track holds, and how much of it is claimed.
class BattlePassRewardViewWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("btn_level_up", [this] { openWindow("battle_pass_buy_senior"); });
    tabs("tracks")->setTabs({tr("BATTLE_PASS_TEXT_11"), tr("BATTLE_PASS_TEXT_12")},
                            [this](size_t tab) {
                              if (std::exchange(shown_, tab) != tab) showTrack(tab == 1);
                            });
    tabs("tracks")->choose(0);
    addBlockLayerWithNoTouchEvent({0, 0, 0, 180});
    follow(pass_);
  }

  void showState() override {
    setTexts(
        {{"btn_level_up", tr(pass_.isBuySenior() ? "BATTLE_PASS_TEXT_18" : "BATTLE_PASS_TEXT_7")}});
  }

  void showTrack(bool senior) {
    const int last = tables::passSeason->loopStart();
    std::vector<Reward> all, claimed;
    tables::battlePassReward->addItems(all, 0, last, senior);
    tables::battlePassReward->addItems(
        claimed, 0, std::min(senior ? seniorLevel_ : normalLevel_, last), senior);
    list("list")->show(all, [claimed](LayoutHost& cell, const Reward& total) {
      const auto part = std::ranges::find(claimed, total.id, &Reward::id);
      const int64_t got = part == claimed.end() ? 0 : part->count;
      setItemAndAddTips(*cell.node("item"), total.id);
      cell.setTexts({{"txt_name", total.name()}, {"txt_num", format("%'d/%'d", got, total.count)}});
      Sprite& bar = *cell.picture("bar");
      fillBar(bar, bar.contentSize().width, total.count > 0 ? float(got) / float(total.count) : 0);
    });
    list("list")->scrollTo(0);
  }

  BattlePass& pass_ = model<BattlePass>();
  const int normalLevel_ = pass_.getNormalLevel(), seniorLevel_ = pass_.getSeniorLevel();
  std::optional<size_t> shown_;
};
WINDOW(BattlePassRewardViewWindow)

}  // namespace
}  // namespace vyn
