#include "base/tables/misc.h"
#include "game/social/chat/chat_message.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

const Registered<Feature> fundingFeature{{.name = "crowd_funding", .refusal = [] {
                                            const int level = tables::misc->crowdFundLevLimit;
                                            return selfPlayer().lev < level
                                                       ? tr("FRIEND_OPENS_AT", level)
                                                       : "";
                                          }}};

// The window "crowd_funding": projects that are open, the player's own, and those that can be
// begun. What they bring comes by mail.
class CrowdFundingWindow : public BaseWindow {
  enum Tab { Open, Own, Begin };

  void willOpen(const Value&) override {
    tabs("pages")->setTabs(split(tr("FUNDING_TABS"), ','), [this](size_t) { showState(); });
    tabs("pages")->setLoader([this](size_t tab, const Done& loaded) { load(tab, loaded); });
    tabs("pages")->highlight(Open);
  }

  void loadState(Done loaded) override { load(*tabs("pages")->chosen(), loaded); }

  void load(size_t tab, const Done& loaded) {
    if (tab == Begin) return loaded();
    const Done taken =
        loaded.after(*this, [this, tab](const Value& reply) { fundings_[tab] = reply["list"]; });
    if (tab == Open) return social_.loadFundingList({}, taken);
    social_.loadFundingInfo({}, taken);
  }

  void showState() override {
    setTexts({{"stones", selfPlayer().spiritStone}});
    if (tabs("pages")->chosen() == Begin) return showProjects();
    showFundings();
  }

  void showFundings() {
    const Value& fundings = fundings_[*tabs("pages")->chosen()];
    list("fundings")->show(fundings.items(), [this](LayoutHost& cell, const Value& funding) {
      const int id = funding["table_id"].toInt();
      const bool isOwn = funding["player_id"].integer() == selfPlayer().playerID;
      const bool hasJoined = isOwn || funding["is_invested"].toInt() != 0;
      showProject(cell, id, isOwn, funding["stones"].integer());
      cell.setTexts({{"owner", inOneLine(funding["player_name"].text())},
                     {"btn", tr(hasJoined ? "FUNDING_JOINED" : "FUNDING_INVEST")}});
      cell.countdown("time", funding["end_time"].integer(), {.style = DurationStyle::TwoUnits});
      cell.button("btn")->setEnabled(!hasJoined);
      cell.onTap("btn", [this, id, which = Value{{"id", funding["id"]}}] {
        if (!checkFunds({coins("spirit_stone", table_.participationStone(id))})) return;
        social_.investFunding(which, ifOk([this] { tabs("pages")->choose(Own); }));
      });
    });
  }

  void showProjects() {
    list("fundings")->show(table_.ids(), [this](LayoutHost& cell, int id) {
      showProject(cell, id, true, table_.issueStone(id));
      cell.setTexts({{"time", timeFormatAsHMS(table_.time(id))}, {"btn", tr("FUNDING_BEGIN")}});
      cell.onTap("btn", [this, id] {
        if (!checkFunds({coins("spirit_stone", table_.issueStone(id))})) return;
        social_.releaseFunding({{"table_id", id}}, ifOk([this] { tabs("pages")->choose(Own); }));
      });
    });
  }

  void showProject(LayoutHost& cell, int id, bool isOwn, int64_t stones) const {
    const Reward reward =
        isOwn ? Reward{table_.issueAward(id), table_.issueAwardNum(id)}
              : Reward{table_.participationAward(id), table_.participationAwardNum(id)};
    showRewards(*cell.node("icon"), {reward});
    cell.setTexts({{"name", table_.name(id)},
                   {"progress", tr("FUNDING_PROGRESS", stones, table_.achieveStone(id))},
                   {"price", isOwn ? table_.issueStone(id) : table_.participationStone(id)}});
  }

  SocialSystem& social_ = model<SocialSystem>();
  const IndiegogoTable& table_ = *tables::indiegogo;
  std::array<Value, 2> fundings_;  // of the first two pages
};
WINDOW(CrowdFundingWindow)

}  // namespace
}  // namespace vyn
