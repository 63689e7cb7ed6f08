#include "base/pictures/placing.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/events/anniversaries/fifth/feast_ranks.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/party/choose_presents.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "game/events/anniversaries/fifth/rank_tiers.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/speech/chat_bubble.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "fifth_anni_party_main": the hall, the goals for giving and receiving presents, and the buttons
// to everything else.
class FifthAnniPartyMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("fifth_anni_party_rule", {{"rule", "FIFTH_ANNI_PARTY_RULE_TEXT"},
                                           {"title_name", "FIFTH_ANNI_PARTY_RULE_TITLE"}});
    }});
    follow(party_);
    onTap("btn_rank", [this] { openRanks(); });
    onTap("btn_log", [this] {
      party_.partyGetLogs(
          ifOk([this](const Value& logs) { openWindow("fifth_anni_party_log", logs); }));
    });
    onTap("btn_backpack", [] { openFeature("fifth_anni_party_backpack"); });
    onTap("btn_gift", [this] { openWindow("fifth_anni_party_gift"); });
    onTap("btn_get", [this] { claimAll(); });
  }

  void showState() override {
    const int exp = party_.getCelebrationExp(), whole = tables::partyMisc->pointsPerLevel;
    setTexts({{"txt_celebration", levelText(party_.getCelebrationLev(), "LV.")},
              {"txt_exp", format("%'d/%'d", exp, whole)},
              {"txt_friendship", tr("FIFTH_ANNI_PARTY_TEXT_6", party_.getSendPoint())}});
    node<Gauge>("bar_exp")->setPercent(100.f * static_cast<float>(exp) / static_cast<float>(whole));
    setShown({{"red_backpack", party::isCollectionDue(info())}});
    setDull(*button("btn_get"), !isOneDue());
    showHall();
    list("list")->show(awards_.ids(), [this](LayoutHost& row, int award) { fill(row, award); });
  }

  // The heap grows with the celebration, and beside it stand those who gave last.
  void showHall() {
    constexpr int heaps = 5;
    const int heap = std::min(1 + party_.getCelebrationLev() / 2, heaps);
    picture("heap")->setPicture("windows/activities/1232/party/heap_" + std::to_string(heap) +
                                ".png");
    const Value guests = info()["guests"];
    if (std::exchange(guests_, guests) == guests) return;
    for (size_t i = 0; i < 2; ++i) showGuest(std::to_string(i + 1), guests[i]);
  }

  void showGuest(const std::string& number, const Value& guest) {
    node("guest_" + number)->setVisible(!guest.empty());
    if (guest.empty()) return;
    const Value& person = guest["player_info"];
    Node& place = *node("figure_" + number);
    place.removeAllChildren();
    place.add(makeMonsterFigure(person["avatar_id"].toInt(), 0.6f))
        .setPosition(middleOf(place).x, 0);
    node("present_" + number)->removeAllChildren();
    setItemBorder(*node("present_" + number), guest["item"].toInt(), {.hideBg = true});
    setTexts({{"name_" + number, person["player_name"]}});
    onTap("guest_" + number,
          [this, id = person["player_id"].integer()] { choosePresents(*this, id); });
  }

  // A goal needs a level of the celebration, and then that the player has given enough.
  void fill(LayoutHost& row, int award) {
    const int level = 1 + awards_.receivePoint(award) / tables::partyMisc->pointsPerLevel;
    const bool isTaken = party_.getPartyIsAward(award);
    const bool isLocked = !isTaken && party_.getCelebrationLev() < level;
    const bool isShort = !isTaken && !isLocked && party_.getSendPoint() < awards_.sendPoint(award);
    row.setTexts(
        {{"txt_name", tr("FIFTH_ANNI_PARTY_TEXT_38", award)},
         {"txt_count", tr("FIFTH_ANNI_PARTY_TEXT_7", awards_.sendPoint(award))},
         {"txt_lock", tr("FIFTH_ANNI_PARTY_TEXT_8", level)},
         {"btn_get", tr(isTaken ? "FIFTH_ANNI_PARTY_TEXT_39" : "FIFTH_ANNI_PARTY_TEXT_10")}});
    row.setShown({{"btn_get", !isLocked && !isShort},
                  {"btn_gray", isShort},
                  {"txt_lock", isLocked},
                  {"mask", isLocked}});
    row.button("btn_get")->setEnabled(!isTaken);
    row.button("btn_gray")->setEnabled(false);
    showRewards(*row.node("items"), rewardsOfGift(awards_.giftId(award)),
                {.gap = 8, .align = 0, .countsBeside = true});
    row.onTap("btn_get", [this, award] { party_.partyGetAward(award); });
  }

  bool isOneDue() const {
    return std::ranges::any_of(awards_.ids(),
                               [this](int award) { return party::isDue(info(), award); });
  }

  void claimAll() {
    if (!isOneDue()) return toast(tr("FIFTH_ANNI_PARTY_TEXT_9"));
    party_.partyGetAllAwards();
  }

  void openRanks() {
    openFeastRanks(*this, {.scoreTitle = "FIFTH_ANNI_PARTY_TEXT_14",
                           .window = "fifth_anni_party_rank",
                           .load = party_.partyGetSendRankList,
                           .ownPoints = [this] { return party_.getSendPoint(); }});
  }

  const Value& info() const { return party_.details()["party_info"]; }

  FifthAnniversaryModel& party_ = model<FifthAnniversaryModel>();
  const FifthAnniPartyAwardTable& awards_ = *tables::fifthAnniPartyAward;
  Value guests_;
};
WINDOW(FifthAnniPartyMainWindow)

// "fifth_anni_party_rule" {rule, title_name, award}: the rules, and the prizes of a ranking:
// `award`, which rankTiers() makes from a table, or else those of the party.
class FifthAnniPartyRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    const Value tiers =
        params.has("award") ? params["award"] : rankTiers(*tables::fifthAnniPartyRank);
    for (const Value& tier : tiers) addTier(tier);
  }

  void addTier(const Value& tier) {
    Node& row = addRewards(rankTitle(tier["first"].toInt(), tier["last"].toInt()),
                           rewardsOfGift(tier["gift"].toInt()));
    Node& slot = row.add(make<Node>());
    if (const int title = tier["title_id"].toInt()) {
      slot.setContentSize({165, 48});
      slot.setPosition(width - 180, 18);
      setPlayerTitle(slot, title);
    }
    if (const int bubble = tier["bubble_id"].toInt()) {
      slot.setContentSize({200, 60});
      slot.setScale(0.7f);
      slot.setPosition(width - 180, 20);
      setBubble(slot, bubble);
    }
  }
};
WINDOW(FifthAnniPartyRuleWindow)

// "fifth_anni_party_backpack": all kinds of presents, and the prize for having owned each of them.
class FifthAnniPartyBackpackWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.hasMoney = false});
    follow(party_);
  }

  void showState() override {
    const Value info = party_.details()["party_info"];
    const std::vector<int>& rows = presents_.ids();
    list("list")->show(rows, [this, info](LayoutHost& cell, int row) {
      const int item = presents_.itemId(row);
      const bool wasHad = info["had"][row - 1].toInt() > 0;
      const int64_t held = itemCount(item);
      setItemBorder(*cell.node("icon"), item,
                    {.gray = !wasHad, .num = wasHad ? held : 0, .forceNum = wasHad});
      cell.setTexts({{"txt_name", tables::item->name(item)},
                     {"txt_worth", tr("FIFTH_ANNI_PARTY_WORTH", presents_.point(row))}});
      cell.onTap("icon", [this, item] { setTexts({{"txt_tips", tables::item->desc1(item)}}); });
    });
    const auto had = std::ranges::count_if(info["had"].items(),
                                           [](const Value& one) { return one.toInt() > 0; });
    setTexts({{"txt_count", format("%'d/%'d", had, rows.size())}});
    node<Gauge>("bar")->setPercent(100.f * static_cast<float>(had) /
                                   static_cast<float>(std::max<size_t>(rows.size(), 1)));
    showPrize(party::isCollectionDue(info));
  }

  void showPrize(bool isDue) {
    const std::vector<Reward> prize = rewardsOfGift(tables::partyMisc->collectionReward);
    showRewards(*node("item"), prize, {.hasTips = !isDue});
    setShown({{"red_point", isDue}, {"btn_get", isDue}});
    onTap("btn_get", [this] { party_.partyGetCollectionAward(); });
  }

  FifthAnniversaryModel& party_ = model<FifthAnniversaryModel>();
  const FifthAnniPartyGiftTable& presents_ = *tables::fifthAnniPartyGift;
};
WINDOW(FifthAnniPartyBackpackWindow)

const Registered<Feature> collection{{.name = "fifth_anni_party_backpack", .load = [](Done done) {
                                        model<FifthAnniversaryModel>().partyGetCollectionInfo(
                                            std::move(done));
                                      }}};

}  // namespace
}  // namespace vyn
