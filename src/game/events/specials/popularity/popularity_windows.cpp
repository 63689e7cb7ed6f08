#include "base/figures/hero_animation.h"
#include "base/pictures/rank_label.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/common/daily_finds.h"
#include "game/events/common/goals.h"
#include "game/events/specials/popularity/popularity_contest.h"
#include "game/state/backpack/item_count.h"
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

int64_t ballots(int kind) { return itemCount(tables::activityVoteTicket->itemID(kind)); }
void tellNoBallot(int kind) {
  const int item = tables::activityVoteTicket->itemID(kind);
  toast(tr("POPULARITY_NO_BALLOT", tables::item->name(item)));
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
    onTap("before", [this] {
      if (found_) return showPage();
      turnTo(PopularityLoadDataType::FRONT);
    });
    onTap("after", [this] { turnTo(PopularityLoadDataType::BACK); });
    onTap("order", [this] {
      contest_.toggleSortOrder();
      turnTo(PopularityLoadDataType::NONE);
    });
    onTap("search", [this] { search(); });
    onTap("predict", [this] { choosePrediction(); });
    onTap("own", [this] { showOwnVotes(); });
    addSteps();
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
    showLeaders();
    Value::List shown;
    if (found_)
      shown = {found_};
    else
      std::ranges::copy_if(contest_.getPollInfo(), std::back_inserter(shown),
                           [](const Value& entry) { return entry["rank"].toInt() > 3; });
    list("candidates")->show(shown, [this](LayoutHost& row, const Value& entry) {
      showCandidate(row, entry);
      setAvatarBorder(entry["table_id"].toInt(), *row.node("face"),
                      {.modelId = getShowModel(contest_.countsSuper(), entry).model});
      if (entry["rank"]) setRankLabel(*row.node("rank"), entry["rank"].toInt(), "middle");
      row.setShown({{"crown", isLastChampion(entry)}});
    });
  }

  static bool isLastChampion(const Value& entry) {
    return tables::activityVotePartner->isPreChampion(entry["table_id"].toInt());
  }

  // They stand there as the form that has most of their votes.
  void showLeaders() {
    const Value::List& leaders = contest_.getLeaders();
    for (size_t i = 0; i < steps_.size(); ++i) {
      BaseNode& step = *steps_[i].node;
      step.setVisible(i < leaders.size());
      if (i >= leaders.size()) continue;
      showCandidate(step, leaders[i]);
      const int model = getShowModel(contest_.countsSuper(), leaders[i]).model;
      if (std::exchange(steps_[i].model, model) != model) showFigure(*step.node("figure"), model);
    }
  }

  static void showFigure(Node& place, int model) {
    constexpr float size = 1.1f;
    place.removeAllChildren();
    place.add(make<HeroAnimation>(0, model, size)).idle();
  }

  void addSteps() {
    constexpr float heights[] = {224, 198, 176};
    for (size_t i = 0; i < steps_.size(); ++i) {
      const int rank = static_cast<int>(i) + 1;
      BaseNode& step =
          addLayout(*node("place_" + std::to_string(rank)), "windows/popularity/place");
      step.node("figure")->setPosition(125, heights[i]);
      step.node("medal")->setPosition(33, heights[i] + 6);
      step.node("words")->setPosition(0, (heights[i] - heights[2]) / 2);
      setRankLabel(*step.node("medal"), rank, "middle");
      steps_[i].node = Ref(&step);
    }
  }

  void showCandidate(LayoutHost& host, const Value& entry) {
    const int hero = entry["table_id"].toInt();
    const ActivityVotePartnerTable& candidates = *tables::activityVotePartner;
    std::vector<std::string> form;
    if (candidates.models(hero).size() > 1) {
      const int place = getShowModel(contest_.countsSuper(), entry).place;
      form.push_back(nth(candidates.modelName(hero), place));
    }
    if (isLastChampion(entry)) form.push_back(tr("POPULARITY_CHAMPION"));
    host.setTexts({{"name", tables::hero->name(hero)},
                   {"form", joinText(form, " · ")},
                   {"votes", tr("POPULARITY_VOTES",
                                written(allVotesOf(hero, entry, contest_.countsSuper())))}});
    host.setShown({{"vote", candidates.canVote(hero)}});
    host.onTap("vote", [this, hero] { vote(hero); });
    host.onTap("voters", [this, hero] { showVoters(hero); });
  }

  void turnTo(int loadType) {
    contest_.getPollList(loadType, ifOk([this] {
                           list("candidates")->scrollTo(0);
                           showPage();
                         }));
  }
  // Closes a search result, and shows the page again.
  void showPage() {
    found_ = {};
    showState();
  }

  void search() {
    const std::string typed = trimString(node<EditBox>("typed")->text());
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

  void vote(int hero) {
    const int kind =
        contest_.countsSuper() && ballots(Kind::NORMAL) < 1 ? Kind::SUPER : Kind::NORMAL;
    if (ballots(kind) < 1) return tellNoBallot(kind);
    const auto voted = [this](const Value& reply) {
      if (found_ && reply["poll_detail"]) found_ = reply["poll_detail"];
      contest_.reload(ifOk([this] { showState(); }));
    };
    openWindow("popularity_vote", {{"table_id", hero}, {"kind", kind}, {"voted", voted}});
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
      const Value votes = model<PopularityContest>().getPollRecord();
      for (const auto& [hero, entry] : votes.fields()) {
        const int id = Value(hero).toInt();
        cells.push_back({.id = id,
                         .name = tables::hero->name(id),
                         .note = tr("POPULARITY_VOTES", written(allVotesOf(id, entry, true)))});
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
  struct Step {
    Ref<BaseNode> node;
    int model = 0;
  };
  std::array<Step, 3> steps_;  // of the podium, from the first on
};
WINDOW(PopularityContestWindow)

// -- "popularity_vote" {table_id, kind, voted}: in which form, with which ballots, how many

class PopularityVoteWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = params["table_id"].toInt();
    voted_ = params["voted"];
    kind_ = params["kind"].toInt();
    setTexts({{"title", tr("POPULARITY_VOTE_FOR", tables::hero->name(hero_))}});
    const ActivityVotePartnerTable& candidates = *tables::activityVotePartner;
    const std::vector<int>& models = candidates.models(hero_);
    tabs("forms")->setTabs(candidates.modelName(hero_), [this, models](size_t place) {
      model_ = models.at(place);
      picture("hero")->setPicture(format("images/home_card/%d.png", model_));
    });
    tabs("forms")->choose(0);
    setShown({{"forms", models.size() > 1}});
    onTap("normal", [this] { choose(Kind::NORMAL); });
    onTap("super", [this] { choose(Kind::SUPER); });
    onTap("ok", [this] { vote(); });
    picker_.attach(*this, {.max = [this] { return ballots(kind_); }}, {});
  }

  void showState() override {
    setTexts({{"normal_owned", tr("HAS_NUM", ballots(Kind::NORMAL))},
              {"super_owned", tr("HAS_NUM", ballots(Kind::SUPER))}});
    setShown({{"normal_chosen", kind_ == Kind::NORMAL},
              {"super_chosen", kind_ == Kind::SUPER},
              {"lock", !contest_.countsSuper()}});
    picker_.setCount(picker_.count());
  }

  void choose(int kind) {
    if (kind == Kind::SUPER && !contest_.countsSuper()) {
      return toast(tables::activityVoteTimeline->longDes(contest_.getStage()));
    }
    if (ballots(kind) < 1) return tellNoBallot(kind);
    kind_ = kind;
    showState();
  }

  void vote() {
    if (picker_.count() < 1) return tellNoBallot(kind_);
    contest_.poll(hero_, model_, kind_, picker_.count(), ifOk([this](const Value& reply) {
                    voted_(reply);
                    close();
                  }));
  }

  PopularityContest& contest_ = model<PopularityContest>();
  int hero_ = 0, model_ = 0, kind_ = Kind::NORMAL;
  Value voted_;  // called with the reply
  CountPicker picker_;
};
WINDOW(PopularityVoteWindow)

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
