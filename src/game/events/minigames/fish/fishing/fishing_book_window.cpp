#include <numeric>

#include "base/tables/gift.h"
#include "base/text/marked_text.h"
#include "engine/widgets/gauge.h"
#include "game/events/minigames/fish/fights/fish_pictures.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/events/minigames/fish/fishing/fishing.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "activity_fishing_book" {type_, default_id}: the sixteen fish. Type 1 is the book of
// catches, whose params also hold the server's record of them; type 2 shows them as fighters.
class ActivityFishingBookWindow : public BaseWindow {
  enum Type { FISHING = 1, BATTLE = 2 };

  void willOpen(const Value& params) override {
    follow(fishing_);
    params_ = params;
    isOfCatches_ = params["type_"].toInt() != BATTLE;
    setShown({{"fishing_book", isOfCatches_}, {"battle_book", !isOfCatches_}});
    setTexts(
        {{"title", tr(isOfCatches_ ? "ACTIVITY_FISHING_TEXT_3" : "ACTIVITY_FISHING_TEXT_37")}});
    const int gift = tables::fishMisc->collectionReward;
    showRewards(*node("item"),
                {{nth(tables::gift->items(gift), 1), nth(tables::gift->itemNum(gift), 1)}});
    onTap("claim", [this] { fishing_.claimBook({}); });
    onTap("skill_container", [this] {
      openWindow("activity_fishing_skill_tips", {{"id", selected_}});
    });
    updateSelectIndex(params["default_id"].toInt(1));
  }

  void showState() override { showCollection(); }

  const Value& ownCatch(int fish) const { return params_["self_collect"][std::to_string(fish)]; }
  bool isCaught(int fish) const { return ownCatch(fish)["count"].integer() > 0; }

  void showCollection() {
    if (!isOfCatches_) return;
    const int kinds = caughtKinds(params_["self_collect"]);
    const bool isFull = kinds == ActivityFishTable::count;
    const bool isClaimed = params_["is_award"].integer() == 1 || fishing_.isBookClaimed();
    setTexts({{"txt_bar", format("%'d/%'d", kinds, ActivityFishTable::count)}});
    node<Gauge>("bar")->setPercent(100.f * static_cast<float>(kinds) / ActivityFishTable::count);
    const bool isDue = isFull && !isClaimed;
    node("item")->setOpacity(isDue ? 255 : 110);
    setShown({{"mask", isClaimed}, {"claim", isDue}});
    showRedPoint(*node("claim"), isDue);
  }

  void updateSelectIndex(int fish) {
    if (fish == selected_) return;
    selected_ = fish;
    std::vector<int> all(ActivityFishTable::count);
    std::iota(all.begin(), all.end(), 1);
    list("fish")->show(all, [this](LayoutHost& cell, int id) {
      showFishIcon(*cell.node("icon"), id, isOfCatches_ && !isCaught(id));
      cell.setTexts({{"name", tables::activityFish->name(id)}});
      cell.setShown({{"chosen", id == selected_}});
      if (id == selected_) cell.node("chosen")->run(highlightAnimation());
      cell.onTap(cell, [this, id] { updateSelectIndex(id); });
    });
    const ActivityFishTable& table = *tables::activityFish;
    showFish(*node("pos_fish"), fish);
    setTexts({{"txt_name", table.name(fish)}, {"txt_desc", table.desc(fish)}});
    if (isOfCatches_) return showCatch(fish);
    showFighter(fish);
  }

  void showCatch(int fish) {
    const Value& best = params_["server_collect"][std::to_string(fish)];
    setTexts({{"fishing_num", ownCatch(fish)["count"].integer()},
              {"my_max_mass", Value(ownCatch(fish)["max_weight"].number()).text() + "kg"},
              {"region_max_mass", Value(best["max_weight"].number()).text() + "kg"},
              {"player", best["player_name"]}});
  }

  void showFighter(int fish) {
    const ActivityFishTable& table = *tables::activityFish;
    setTexts({{"txt_hp", tr("ACTIVITY_FISHING_TEXT_30", table.hp(fish))},
              {"txt_atk", tr("ACTIVITY_FISHING_TEXT_31", table.atk(fish))},
              {"txt_def", tr("ACTIVITY_FISHING_TEXT_32", table.def(fish))},
              {"txt_spd", tr("ACTIVITY_FISHING_TEXT_33", table.spd(fish))},
              {"txt_evd", tr("ACTIVITY_FISHING_TEXT_34", table.evd(fish))},
              {"txt_crt", tr("ACTIVITY_FISHING_TEXT_35", table.crt(fish))},
              {"txt_skill_name", table.skill(fish)}});
    showFishSkill(*node("skill_container"), fish);
  }

  Fishing& fishing_ = model<Fishing>();
  Value params_;
  bool isOfCatches_ = true;
  int selected_ = 0;
};
WINDOW(ActivityFishingBookWindow)

// The window "activity_fishing_success", with the reply about the catch.
class ActivityFishingSuccessWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int fish = params["fish_id"].toInt();
    const char* praise = "ACTIVITY_FISHING_TEXT_10";
    if (params["self_max"].integer() == 1) praise = "ACTIVITY_FISHING_TEXT_39";
    if (params["server_max"].integer() == 1) praise = "ACTIVITY_FISHING_TEXT_9";
    setTexts({{"txt_fish_name", tables::activityFish->name(fish)}});
    showFish(*node("pos_fish"), fish);
    const std::string told =
        tr(praise, params["fish_weight"].text(), tables::activityFish->price(fish));
    const Ref<Label> message = getColorlabel({.size = 24, .color = {68, 69, 77}}, told);
    message->setAnchor(0.5f, 0.5f);
    node("pos_txt")->addChild(message);
    constexpr float gap = 5, lastLine = -14;
    const Ref<Node> coin = node("coin");
    coin->setPosition(node("pos_txt")->position() +
                      Point{message->contentSize().width / 2 + gap, lastLine});
  }
};
WINDOW(ActivityFishingSuccessWindow)

// The window "activity_fishing_failure": all its texts are in its layout.
class ActivityFishingFailureWindow : public BaseWindow {};
WINDOW(ActivityFishingFailureWindow)

// The window "activity_fishing_skill_tips" {id}: what a fish can do in a fight.
class ActivityFishingSkillTipsWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int fish = params["id"].toInt();
    addBlockLayer({.color = {0, 0, 0, 0}});
    showFishSkill(*node("icon"), fish);
    setTexts({{"name", tables::activityFish->skill(fish)},
              {"desc", tables::activityFish->skillDesc(fish)}});
  }
};
WINDOW(ActivityFishingSkillTipsWindow)

}  // namespace
}  // namespace vyn
