#include "game/events/anniversaries/fourth/painting/painters.h"

#include "base/tables/item.h"
#include "engine/core/text.h"
#include "game/events/anniversaries/fourth/painting/paint_grid.h"
#include "game/events/anniversaries/fourth/painting/painting_board.h"
#include "game/events/common/loaded_ranking.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr const char* ranksWindow = "fourth_anni_paint_rank";
constexpr const char* someWindow = "fourth_anni_paint_random_visit";

// The player's record, without the rest of the entry.
Value personOf(const Value& entry) {
  return Value(entry["player_info"]).set("player_id", entry["player_id"]);
}

Value withPersons(const Value& entries) {
  Value list = Value::list();
  for (const Value& entry : entries) list.add(Value(entry).set("player_info", personOf(entry)));
  return list;
}

// Opens the drawing in place of the list that offered it.
void visit(Object& asker, const Value& entry, const char* list) {
  if (entry["not_show"].toInt() == 1) return toast(tr("FOURTH_ANNI_PAINT_TXT14"));
  const auto open = [entry, list](const Value& reply) {
    openWindow("fourth_anni_paint_visit", {{"map", reply["map"]}, {"info", entry}});
    closeWindow(list);
  };
  Ask(asker, mid::FOURTH_ANNI_PAINT_VISIT, {{"visited_player", entry["player_id"]}})
      .then(doneIfOk(asker, open, [] { toast(tr("FOURTH_ANNI_PAINT_TXT14")); }));
}

// Looks for a painter by player ID.
class FourthAnniPaintSearchWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("btn_search", [this] {
      const std::optional<double> number = engine::toNumber(node<EditBox>("input")->text());
      if (!number) return toast(tr("FOURTH_ANNI_PAINT_TXT17"));
      const auto open = [this](const Value& reply) {
        vyn::openWindow("fourth_anni_paint_visit", reply);
        close();
      };
      Ask(*this, mid::FOURTH_ANNI_PAINT_VISIT, {{"visited_player", Value(*number).integer()}})
          .then(ifOk(open, [] { toast(tr("FOURTH_ANNI_PAINT_TXT15")); }));
    });
  }
};

// Somebody's drawing: the params `map` and `info`, the painter's entry.
class FourthAnniPaintVisitWindow : public Preloaded<> {
 public:
  void willOpen(const Value& params) override {
    map_ = params["map"];
    info_ = params["info"];
    setPlayerInfoContainer(*node("painter"), personOf(info_), {.region = "region_txt"});
    onTap("btn_vote", [this] { openWindow("fourth_anni_paint_vote", info_); });
    onTap("rule_btn", [this] {
      openWindow("new_text_rule", {{"rule", "FOURTH_ANNI_PAINT_RULE_TEXT"},
                                   {"title_name", "FOURTH_ANNI_PAINT_RULE_TITLE"}});
    });
  }

  void reloadState(Done loaded) override {
    Ask(*this, mid::FOURTH_ANNI_PAINT_VISIT, {{"visited_player", info_["player_id"]}})
        .onOk([this](const Value& reply) {
          update(map_, reply["map"]);
          update(info_, reply["info"]);
        })
        .then(std::move(loaded));
  }

  void showState() override {
    node<PaintGrid>("blocks")->show(CellPicture::ofMap(map_));
    setTexts({{"vote_num", info_["vote_num"].integer()}});
  }

  void addVotes(int number) {
    info_.set("vote_num", info_["vote_num"].integer() + number);
    showState();
  }

 private:
  Value map_, info_;
};

// Gives tickets to a painter. The params are the painter's entry.
class FourthAnniPaintVoteWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int ticket = tables::paintingMisc->voteTicket;
    owned_ = static_cast<int>(std::min<int64_t>(itemCount(ticket), 9999));
    setPlayerInfoContainer(*node("painter"), personOf(params), {.region = "region_txt"});
    setTexts({{"voted_num", params["vote_num"].integer()},
              {"item_name", tables::item->name(ticket)},
              {"item_num",
               tr("ITEM_OWN") + " " + num2ThousandsStr(owned_) + " " + tr("ITEM_OWN_SUFFIX")}});
    setItemBorder(*node("item_container"), ticket);
    onTap("btn_add", [this] {
      if (chosen_ < owned_) return choose(chosen_ + 1);
      toast(tr("FOURTH_ANNI_PAINT_TXT9"));
    });
    onTap("btn_sub", [this] {
      if (chosen_ > 0) return choose(chosen_ - 1);
      toast(tr("FOURTH_ANNI_PAINT_TXT10"));
    });
    onTap("btn_max", [this] { choose(owned_); });
    onTap("btn_cancel", [this] { close(); });
    onTap("btn_sure", [this, painter = params["player_id"]] {
      if (chosen_ == 0) return toast(tr("FOURTH_ANNI_PAINT_TXT20"));
      confirm(tr("FOURTH_ANNI_PAINT_TXT11"), [this, painter] { vote(painter); });
    });
    choose(0);
  }

  void choose(int number) {
    chosen_ = number;
    setTexts({{"num_txt", format("%'d/%'d", number, owned_)}});
    button("btn_max")->setEnabled(number < owned_);
  }

  void vote(const Value& painter) {
    const auto shown = [number = chosen_](FourthAnniPaintVisitWindow& visit) {
      visit.addVotes(number);
    };
    model<PaintingBoard>().vote(painter.integer(), chosen_,
                                ifOk(
                                    [this, shown] {
                                      withWindow<FourthAnniPaintVisitWindow>(
                                          "fourth_anni_paint_visit", shown);
                                      close();
                                    },
                                    [this] { close(); }));
  }

  int owned_ = 0, chosen_ = 0;
};

class FourthAnniPaintRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::fourthAnniPaintingRankTable);
  }
};

WINDOW(FourthAnniPaintSearchWindow)
WINDOW(FourthAnniPaintVisitWindow)
WINDOW(FourthAnniPaintVoteWindow)
WINDOW(FourthAnniPaintRuleWindow)

}  // namespace

void openPainterRanks(Object& asker) {
  const auto load = [](Done done) { model<PaintingBoard>().loadRanks(std::move(done)); };
  // The list may stay open longer than `asker` exists.
  std::function<void(const Value&)> look = [&asker](const Value& entry) {
    visit(asker, entry, ranksWindow);
  };
  tieTo(Tie(asker), look);
  const auto ranking = [look](const Value& reply) {
    const Value& own = reply["self_rank"];
    return Ranking{
        .players = withPersons(reply["rank_list"]),
        .person = "player_info",
        .score = "vote_num",
        .scoreTitle = tr("FOURTH_ANNI_PAINT_TXT2"),
        .showsRegions = false,
        .own = {{"rank", own["rank"].integer()}, {"vote_num", own["vote_num"].integer()}},
        .decorate = [look](LayoutHost& row, const Value& entry,
                           int) { row.onTap("btn_visit", [look, entry] { look(entry); }); },
        .row = "windows/anniversary4th/painting/rank_item"};
  };
  openLoadedRanking(asker,
                    {.title = "RANKING_LIST",
                     .note = [] { return tr("FOURTH_ANNI_PAINT_TXT24"); },
                     .window = ranksWindow},
                    load, ranking);
}

void openSomePainters(Object& asker, const Value& reply) {
  const auto painters = std::make_shared<Value>(reply);
  const auto load = [&asker, painters](const Done& loaded) {
    Ask(asker, mid::FOURTH_ANNI_PAINT_VISIT_LIST)
        .onOk([painters](const Value& answer) { *painters = answer; })
        .then(loaded);
  };
  openPeople(asker, {.title = "FOURTH_ANNI_PAINT_TXT12", .load = load, .window = someWindow},
             {.people = [painters](size_t) -> std::vector<Value> {
                return withPersons(*painters).items();
              },
              .act = [&asker](const Value& entry, const Done&) { visit(asker, entry, someWindow); },
              .caption = "FOURTH_ANNI_PAINT_TXT3",
              .note =
                  [](const Value& entry) {
                    return tr("FOURTH_ANNI_PAINT_TXT2") + " " + entry["vote_num"].text();
                  }});
}

}  // namespace vyn
