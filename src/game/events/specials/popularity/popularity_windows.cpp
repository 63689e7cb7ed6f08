#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/common/daily_finds.h"
#include "game/events/common/goals.h"
#include "game/events/specials/popularity/popularity_contest.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/PopularityLoadDataType.h"

namespace vyn {
namespace {

using Kind = PopularityHeroPollType;

int64_t ballots(int kind) {
  return selfPlayer().getBackpack().getItemNumByID(tables::activityVoteTicket->itemID(kind));
}
std::string written(double votes) { return num2ThousandsStr(static_cast<int64_t>(votes)); }

// -- The activity

AwardSteps oneMoreBallot(const ActivityFacts&) {
  return {{.id = 101,
           .text = tr("POPULARITY_ONE_MORE"),
           .items = {{tables::activityVoteTicket->itemID(Kind::SUPER), 1}},
           .cost = {{CRYSTAL_ICON, tables::misc->voteTicketCost}},
           .limit = 5,
           .isDaily = true,
           .counter = "tickets_bought"}};
}

const Registered<Activity> contest{withGoals(
    withDailyFinds({.id = Activities::PopularityContest,
                    .counts = {{"base_info.day_count", deed::daysPassed}},
                    .steps = oneMoreBallot,
                    .entries = {{.text = "POPULARITY_GO", .feature = "popularity_contest"}},
                    .status = [](const Value&) {
                      return tr("POPULARITY_BALLOTS", ballots(Kind::NORMAL), ballots(Kind::SUPER));
                    }}))};

// -- "popularity_contest": the candidates

class PopularityContestWindow : public BaseWindow {
  void willOpen(const Value&) override {
    contest_.clear();
    follow(contest_);
    addTopSidebar(*this, {.title = tables::activities->name(Activities::PopularityContest)});
    onTap("before", [this] { found_ ? showPage() : turnTo(PopularityLoadDataType::FRONT); });
    onTap("after", [this] { turnTo(PopularityLoadDataType::BACK); });
    onTap("order", [this] {
      contest_.turnOrder();
      turnTo(PopularityLoadDataType::NONE);
    });
    onTap("search", [this] { search(); });
    onTap("predict", [this] { choosePrediction(); });
    onTap("own", [this] { showOwnVotes(); });
  }

  void loadState(Done loaded) override { contest_.reload(std::move(loaded)); }

  void showState() override {
    const ActivityVoteTimelineTable& phases = *tables::activityVoteTimeline;
    const int phase = contest_.getStage(), favourite = contest_.getPredictHero();
    setTexts({{"phase", phases.name(phase)},
              {"about", phases.longDes(phase)},
              {"normal", ballots(Kind::NORMAL)},
              {"super", ballots(Kind::SUPER)},
              {"favourite",
               favourite != 0 ? tables::hero->name(favourite) : tr("POPULARITY_NO_FAVOURITE")},
              {"order",
               tr(contest_.getOrder() == PopularityShowOrder::DOWN ? "POPULARITY_BEST_FIRST"
                                                                   : "POPULARITY_LAST_FIRST")}});
    countdown("left", contest_.getStageEndtime(),
              {.text = "POPULARITY_PHASE_ENDS", .style = DurationStyle::TwoUnits});
    setShown({{"nobody", favourite == 0}});
    node("face")->removeAllChildren();
    if (favourite != 0) setAvatarBorder(favourite, *node("face"));
    button("predict")->setEnabled(phases.isChooseFav(phase) == 1);
    button("before")->setEnabled(found_ || contest_.getStartPos() > 1);
    button("after")->setEnabled(found_.isNothing() &&
                                contest_.getCurrentIndex() <= PopularityContest::getTotal());
    showCandidates();
  }

  void showCandidates() {
    const Value::List shown = found_ ? Value::List{found_} : contest_.getPollInfo();
    list("candidates")->show(shown, [this](LayoutHost& row, const Value& entry) {
      showCandidate(row, entry);
    });
  }

  void showCandidate(LayoutHost& row, const Value& entry) {
    const int hero = entry["table_id"].toInt();
    const bool countsSuper = contest_.countsSuper();
    const ActivityVotePartnerTable& candidates = *tables::activityVotePartner;
    const ShownModel shown = getShowModel(countsSuper, entry);
    setAvatarBorder(hero, *row.node("face"), {.modelId = shown.model});
    row.setTexts(
        {{"rank", entry["rank"].integer()},
         {"name", tables::hero->name(hero)},
         {"form",
          candidates.models(hero).size() > 1 ? nth(candidates.modelName(hero), shown.place) : ""},
         {"votes", tr("POPULARITY_VOTES", written(entry["score"].number()))}});
    row.setShown({{"crown", candidates.isPreChampion(hero)},
                  {"vote", candidates.canVote(hero)},
                  {"golden", candidates.canVote(hero)}});
    row.button("golden")->setEnabled(countsSuper);
    row.onTap("vote", [this, hero] { chooseForm(hero, Kind::NORMAL); });
    row.onTap("golden", [this, hero] { chooseForm(hero, Kind::SUPER); });
    row.onTap("voters", [this, hero] { showVoters(hero); });
  }

  void turnTo(int loadType) {
    contest_.getPollList(loadType, ifOk([this] {
                           list("candidates")->scrollTo(0);
                           showPage();
                         }));
  }
  // Instead of who was looked for.
  void showPage() {
    found_ = {};
    showState();
  }

  void search() {
    const std::string typed = node<EditBox>("typed")->text();
    if (typed.empty()) return turnTo(PopularityLoadDataType::NONE);
    const int hero = tables::activityVotePartner->getTableIdByName(typed);
    if (hero == 0) return toast(tr("POPULARITY_NOBODY"));
    lookAt(hero);
  }
  void lookAt(int hero) {
    contest_.getSingleRankById(hero, ifOk([this](const Value& reply) {
                                 found_ = reply["hero_poll_info"];
                                 showState();
                               }));
  }

  // -- Voting

  void chooseForm(int hero, int kind) {
    if (ballots(kind) < 1) {
      return toast(
          tr("POPULARITY_NO_BALLOT", tables::item->name(tables::activityVoteTicket->itemID(kind))));
    }
    const ActivityVotePartnerTable& candidates = *tables::activityVotePartner;
    const std::vector<int>& models = candidates.models(hero);
    if (models.size() < 2) return vote(hero, nth(models, 1), kind);
    const auto forms = [&candidates, hero] {
      std::vector<BoardCell> cells;
      for (int place = 0; int model : candidates.models(hero)) {
        cells.push_back({.id = model, .name = nth(candidates.modelName(hero), ++place)});
      }
      return cells;
    };
    openBoard(*this, {.title = "POPULARITY_FORM", .window = "popularity_form"},
              {.cells = forms,
               .tap =
                   [this, hero, kind](const BoardCell& cell, const Done&) {
                     closeWindow("popularity_form");
                     vote(hero, cell.id, kind);
                   },
               .columns = 2,
               .decorate =
                   [hero](LayoutHost& cell, const BoardCell& shown) {
                     setAvatarBorder(hero, *cell.node("icon"), {.modelId = shown.id});
                   }});
  }

  void vote(int hero, int modelID, int kind) {
    askCount(*this,
             {.title = tr("POPULARITY_VOTE_FOR", tables::hero->name(hero)),
              .item = tables::activityVoteTicket->itemID(kind),
              .most = [kind] { return ballots(kind); },
              .okCaption = tr("POPULARITY_VOTE")},
             [this, hero, modelID, kind](int count, Done done) {
               contest_.poll(hero, modelID, kind, count, ifOk([this, done](const Value& reply) {
                               done(error::OK, reply);
                               if (found_) found_ = reply["poll_detail"];
                               contest_.reload(ifOk([this] { showState(); }));
                             }));
             });
  }

  void showVoters(int hero) {
    contest_.getPollPlayerRankList(
        hero, ifOk([this, hero](const Value& reply) {
          openRankings(*this,
                       {.title = "POPULARITY_VOTERS",
                        .note = [hero] { return tables::hero->name(hero); },
                        .window = "popularity_voters"},
                       {.ranking = [reply](size_t) -> Ranking {
                         return {
                             .players = reply["rank_list"],
                             .score = "score",
                             .scoreTitle = tr("POPULARITY_VOTES_TITLE"),
                             .own = {{"rank", reply["self_rank"]}, {"score", reply["self_score"]}}};
                       }});
        }));
  }

  void choosePrediction() {
    const auto heroes = [] {
      std::vector<BoardCell> cells;
      for (int hero : tables::activityVotePartner->ids()) {
        cells.push_back({.id = hero,
                         .name = tables::hero->name(hero),
                         .isDone = hero == model<PopularityContest>().getPredictHero()});
      }
      return cells;
    };
    openBoard(*this,
              {.title = "POPULARITY_PREDICT",
               .note = [] { return tr("POPULARITY_PREDICT_NOTE"); },
               .follows = &contest_,
               .window = "popularity_predict"},
              {.cells = heroes,
               .choose = [this](const std::vector<int>& chosen,
                                Done done) { contest_.predict(chosen.front(), std::move(done)); },
               .closesAfter = true,
               .decorate =
                   [](LayoutHost& cell, const BoardCell& shown) {
                     setAvatarBorder(shown.id, *cell.node("icon"));
                   }});
  }

  void showOwnVotes() {
    const auto voted = [] {
      std::vector<BoardCell> cells;
      for (const auto& [hero, entry] : model<PopularityContest>().getPollRecord().fields()) {
        double votes = 0;
        const int id = Value(hero).toInt();
        for (int form : tables::activityVotePartner->models(id))
          votes += votesOf(entry, form, true);
        cells.push_back({.id = id,
                         .name = tables::hero->name(id),
                         .note = tr("POPULARITY_VOTES", written(votes))});
      }
      return cells;
    };
    const Ref<BaseWindow> board = openBoard(
        *this, {.title = "POPULARITY_OWN", .follows = &contest_, .window = "popularity_own"},
        {.cells = voted, .decorate = [](LayoutHost& cell, const BoardCell& shown) {
           setAvatarBorder(shown.id, *cell.node("icon"));
         }});
    if (board) board->list("cells")->setEmptyText(tr("POPULARITY_NO_VOTES"));
  }

  PopularityContest& contest_ = model<PopularityContest>();
  Value found_;  // the candidate who was looked for
};
WINDOW(PopularityContestWindow)

// -- "popularity_show_reward" {awards, table_id}: a hero gives thanks for the votes

class PopularityShowRewardWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int hero = params["table_id"].toInt();
    picture("hero")->setPicture(format("images/home_card/%d.png", tables::hero->modelID(hero)));
    setTexts({{"thanks", tr("POPULARITY_THANKS", tables::hero->name(hero))}});
    showRewards(*node("awards"), rewardsOf(params["awards"]));
    onTap("ok", [this] { close(); });
  }
};
WINDOW(PopularityShowRewardWindow)

}  // namespace
}  // namespace vyn
