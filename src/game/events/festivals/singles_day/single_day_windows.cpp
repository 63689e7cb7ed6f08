#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/festivals/singles_day/single_day.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "game/home/restore.h"
#include "game/social/friends/social_system.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/NoticeType.h"

namespace vyn {
namespace {

std::vector<Value> asVector(const Value& people) { return {people.begin(), people.end()}; }

// Everybody who was suggested, each of whom can be asked to be a friend.
void openFriendRequests(Object& asker, const Value& people) {
  const auto refusal = [](const Value& person) -> std::string {
    const SocialSystem& social = model<SocialSystem>();
    const int64_t id = person["player_id"].integer();
    if (id == selfPlayer().playerID) return tr("SINGLE_DAY_IS_YOU");
    if (social.isInFriendList(id)) return tr("SINGLE_DAY_IS_FRIEND");
    return social.isInBlackList(id) ? tr("SINGLE_DAY_IS_BLOCKED") : "";
  };
  // Players who were asked stay marked while the window is open.
  const auto asked = std::make_shared<std::set<int64_t>>();
  const auto ask = [asked](const Value& person, const Done& done) {
    if (model<SocialSystem>().getFriendsCount() >= tables::misc->friendNumberLimit) {
      return toast(tr("FRIEND_NUM_LIMIT_TIPS"));
    }
    const int64_t id = person["player_id"].integer();
    openWindow("input_authentic_msg", {{"player_id", id}, {"callback", [asked, id, done] {
                                                             asked->insert(id);
                                                             done();
                                                           }}});
  };
  openPeople(asker, {.title = "SINGLE_DAY_ADD_FRIENDS", .window = "single_day_friends"},
             {.people = [people](size_t) { return asVector(people); },
              .act = ask,
              .caption = "SINGLE_DAY_BEFRIEND",
              .refusal =
                  [asked, refusal](const Value& person) {
                    const bool wasAsked = asked->contains(person["player_id"].integer());
                    return wasAsked ? tr("SINGLE_DAY_WAITS") : refusal(person);
                  },
              .decorate =
                  [](LayoutHost& row, const Value& person) {
                    SocialSystem::setOnlineState(*row.label("note"), person);
                  }});
}

// "single_day": who could sit down beside the player; in company, the letters of each day.
class SingleDayWindow : public BaseWindow {
 public:
  void handleAlertWindow(int news) {
    // News of a companion who has left in the meantime is out of date.
    const bool isOfCompany = news != SingleDay::NewApply && news != SingleDay::Refused;
    if (isOfCompany && pairs_.fellowID() == 0) return;
    const Value& name = pairs_.fellow()["player_name"];
    switch (news) {
      case SingleDay::NewApply:
        askAgain();
        return toast(tr("SINGLE_DAY_NEWS_APPLY"));
      case SingleDay::Accepted:
        return toast(tr("SINGLE_DAY_NEWS_ACCEPTED", name));
      case SingleDay::Refused:
        askAgain();
        return toast(tr("SINGLE_DAY_NEWS_REFUSED"));
      case SingleDay::ShareDone:
        return toast(tr("SINGLE_DAY_NEWS_SHARE", name));
      case SingleDay::StaysTogether:
        return toast(tr("SINGLE_DAY_NEWS_STAYS", name));
      default:  // noticeParting() reports partings
        return;
    }
  }

 private:
  enum Source { Suggested, Asked, Asks };

  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "SINGLE_DAY_RULE", .ruleTitle = "SINGLE_DAY_TITLE"});
    follow(pairs_);
    drawPeople_ = showPeople(
        *this,
        {.people =
             [this](size_t source) {
               source_ = source;
               return people();
             },
         .act = [this](const Value& person, const Done& done) { act(person, done); },
         .caption = "SINGLE_DAY_ASK",
         .refusal = [this](const Value& person) { return refusal(person); },
         .tabs = {"SINGLE_DAY_SUGGESTED", "SINGLE_DAY_ASKED", "SINGLE_DAY_ASKS"},
         .load = [this](size_t source, const Done& done) { loadPeople(source, done); },
         .search = [this](const std::string& typed, const Done& done) { search(typed, done); },
         .empty = "SINGLE_DAY_NOBODY",
         .decorate =
             [this](LayoutHost& row, const Value& person) {
               // Players who ask can be accepted even while they are offline.
               if (source_ == Asks) {
                 return row.setTexts({{"act", tr("SINGLE_DAY_SAY_YES")}, {"note", ""}});
               }
               SocialSystem::setOnlineState(*row.label("note"), person);
               if (source_ == Asked) row.setTexts({{"act", tr("SINGLE_DAY_TAKE_BACK")}});
             }});
    onTap("again", [this] { pairs_.addPartener(pairs_.lastFellow()["player_id"]); });
    onTap("friends", [this] { openFriendRequests(*this, suggested_); });
    onTap("ranks", [this] { openRanks(); });
    onTap("part", [this] { part(); });
    onTap("part_yes", [this] { pairs_.acceptRemove(); });
    onTap("part_no", [this] { pairs_.denyRemove(); });
    onTap("claim", [this] { pairs_.claim(day_); });
    std::vector<std::string> days;
    for (int day = 1; day <= tables::activitySingle->days(); ++day) {
      days.push_back(tr("SINGLE_DAY_DAY", day));
    }
    tabs("days")->setTabs(days, [this](size_t day) {
      day_ = static_cast<int>(day) + 1;
      showDay();
    });
  }

  // Who was asked, and who asks, may have changed. Suggestions stay as they are.
  void loadState(Done loaded) override {
    pairs_.load(ifOk([this, loaded] { pairs_.getApplyList(source_ == Asks, loaded); },
                     [loaded] { loaded(error::ERROR); }));
  }

  void showState() override {
    const bool isPair = pairs_.fellowID() != 0;
    setShown({{"alone", !isPair}, {"pair", isPair}});
    if (isPair) {
      showPair();
    } else {
      showAlone();
    }
    noticeParting();
  }

  // Somebody may have left, or may want to, while the player was away. At the end of the round all
  // pairs part without a message.
  void noticeParting() {
    const SingleDay::Remembered before = pairs_.remembered();
    if (before.round != pairs_.period().start) return pairs_.refreshStateInfo();
    if (before.fellowID == pairs_.fellowID() && before.removeApply == pairs_.removeApply()) return;
    if (before.fellowID != 0 && pairs_.fellowID() == 0) {
      toast(tr("SINGLE_DAY_NEWS_PARTED", before.fellowName));
    } else if (pairs_.removeApply() == SingleDay::AskedByFellow) {
      toast(tr("SINGLE_DAY_PART_WANTED", pairs_.fellow()["player_name"]));
    }
    pairs_.refreshStateInfo();
  }

  // -- Alone

  void showAlone() {
    const Value& last = pairs_.lastFellow();
    setShown({{"again", !last.empty()}, {"asks_news", pairs_.isApplyRedMarkShow()}});
    if (last) setTexts({{"again", tr("SINGLE_DAY_AGAIN", last["player_name"])}});
    drawPeople_();
  }

  std::vector<Value> people() const {
    if (source_ == Suggested) return asVector(suggested_);
    return asVector(pairs_.applyList[source_ == Asked ? "send_list" : "receive_list"]);
  }

  void loadPeople(size_t source, const Done& done) {
    if (source != Suggested) return pairs_.getApplyList(source_ == Asks, done);
    pairs_.getRecommendFellows(
        takeSuggested(ifOk([this, done] { pairs_.getApplyList(false, done); })));
  }
  void search(const std::string& typed, const Done& done) {
    tabs("pages")->choose(Suggested);
    pairs_.searchPlayers(typed, takeSuggested(done));
  }
  // Shows only the reply to the latest request, even if an older one arrives after it.
  Done takeSuggested(const Done& done) {
    const auto takeOver = [this, done, number = ++listsAsked_](const Value& reply) {
      if (number == listsAsked_) {
        if (reply["list"].empty()) return toast(tr("SEARCH_NONE_TEXT"));
        suggested_ = reply["list"];
      }
      done(error::OK, reply);
    };
    return ifOk(takeOver, done);
  }

  void askAgain() {
    pairs_.getApplyList(source_ == Asks, ifOk([this] { showState(); }));
  }

  std::string refusal(const Value& person) const {
    if (person["player_id"].integer() == selfPlayer().playerID) return tr("SINGLE_DAY_IS_YOU");
    if (source_ != Suggested) return "";
    const bool waits = std::ranges::any_of(pairs_.applyList["send_list"], [&](const Value& asked) {
      return asked["player_id"] == person["player_id"];
    });
    return waits ? tr("SINGLE_DAY_WAITS") : "";
  }

  void act(const Value& person, const Done& done) {
    const Value& id = person["player_id"];
    if (source_ == Asks) return pairs_.acceptFellow(id, done);
    if (source_ == Asked) {
      return pairs_.cancelApply(id,
                                ifOk([this, done] { pairs_.getApplyList(source_ == Asks, done); }));
    }
    const auto refused = [this](const Value& reply) {
      const bool wasEnough = pairs_.applyList["send_list"].size() >= SingleDay::maxApplications;
      if (reply.has("error_code") && wasEnough) toast(tr("SINGLE_DAY_ASKED_ENOUGH"));
    };
    pairs_.applyFellow(id, ifOk([this, done] { pairs_.getApplyList(false, done); }, refused));
  }

  // -- In company

  void showPair() {
    if (std::exchange(today_, pairs_.day()) != pairs_.day()) {
      day_ = today_;
      tabs("days")->highlight(static_cast<size_t>(day_ - 1));
    }
    const Value& fellow = pairs_.fellow();
    showFace(*node("own_face"), selfPlayer());
    setPlayerAvatar(*node("fellow_face"), PlayerAvatar::of(fellow));
    setTexts({{"own_name", selfPlayer().playerName},
              {"fellow_name", fellow["player_name"]},
              {"hearts", letters::privity(pairs_.details())}});
    const int removal = pairs_.removeApply();
    const char* text = removal == SingleDay::AskedByFellow ? "SINGLE_DAY_PART_WANTED"
                       : mayForce()                        ? "SINGLE_DAY_PART_FORCE"
                                                           : "SINGLE_DAY_PART_ASKED";
    setTexts({{"removal", removal == SingleDay::None ? "" : tr(text, fellow["player_name"])}});
    setShown({{"together", removal == SingleDay::None},
              {"part_yes", removal == SingleDay::AskedByFellow},
              {"part_no", removal == SingleDay::AskedByFellow},
              {"part", removal != SingleDay::AskedByFellow}});
    showDay();
  }

  void showDay() {
    const bool hasCome = day_ <= pairs_.day();
    setShown({{"letters", hasCome}, {"comes", !hasCome}});
    std::vector<int> numbers;
    for (int letter = 1; letter <= letters::lettersOn(day_); ++letter) numbers.push_back(letter);
    list("letters")->show(numbers,
                          [this](LayoutHost& cell, int letter) { showLetter(cell, letter); });
    const int award =
        fieldAt(pairs_.details(), format("self_daily_infos.%d.award_status", day_)).toInt();
    showRewards(*node("gift"), rewardsOfGift(tables::activitySingle->gift(day_)), {.align = 0});
    setTexts({{"claim", tr(award == letters::Taken ? "CLAIM_DONE" : "OBTAIN")}});
    button("claim")->setEnabled(award == letters::Ready);
  }

  Value share(const char* side, int letter) const {
    return fieldAt(pairs_.details(), letters::placeOf(side, day_, letter));
  }

  void showLetter(LayoutHost& cell, int letter) {
    const Value own = share("self", letter);
    const bool isOpen = own["is_open"].toInt() != 0, isChosen = own["task_id"].toInt() != 0;
    cell.setShown({{"closed", !isOpen}, {"choice", isOpen && !isChosen}, {"shares", isChosen}});
    cell.setTexts({{"hearts", nth(tables::activitySingle->privity(day_), letter)}});
    if (!isOpen) {
      cell.onTap("open", [this, letter] { pairs_.openMission(day_, letter); });
    } else if (!isChosen) {
      showChoice(cell, letter);
    } else {
      showShares(cell, letter);
    }
  }

  void showChoice(LayoutHost& cell, int letter) {
    cell.setTexts({{"choose", tr("SINGLE_DAY_CHOOSE", pairs_.fellow()["player_name"])}});
    const std::vector<int> tasks = letters::tasksOf(day_, letter);
    for (int place = 1; place <= 2; ++place) {
      const std::string name = "task_" + std::to_string(place);
      const int task = nth(tasks, place);
      cell.setTexts({{name, tables::activitySingleMission->desc(task)}});
      cell.onTap(name, [this, task] { pairs_.selectTask(task); });
    }
  }

  void showShares(LayoutHost& cell, int letter) {
    const Value own = share("self", letter);
    cell.setTexts({{"fellow", pairs_.fellow()["player_name"]}});
    showShare(cell, "own", own);
    showShare(cell, "their", share("fellow", letter));
    const int task = own["task_id"].toInt();
    const bool isFight =
        tables::activitySingleMission->type(task) == tables::activitySingleMission->Boss;
    cell.setShown({{"fight", isFight && !letters::isDone(own)},
                   {"together", letters::isDoneByBoth(pairs_.details(), day_, letter)}});
    cell.onTap("fight", [this, task] { openWindow("single_day_boss", {{"mission_id", task}}); });
  }

  static void showShare(LayoutHost& cell, const std::string& whose, const Value& share) {
    const int task = share["task_id"].toInt();
    const bool isDone = letters::isDone(share);
    cell.setTexts(
        {{whose + "_task", tables::activitySingleMission->desc(task)},
         {whose + "_count",
          isDone ? "" : format("%'d/%'d", share["count"].toInt(), letters::needed(task))}});
    cell.setShown({{whose + "_done", isDone}});
  }

  // -- Parting, and ranks

  bool mayForce() const {
    return pairs_.removeApply() == SingleDay::AskedByPlayer &&
           serverTime().getServerTime() >= pairs_.removeTime() + SingleDay::secondsOfSilence;
  }

  void part() {
    const Value& name = pairs_.fellow()["player_name"];
    if (mayForce()) {
      confirm(tr("SINGLE_DAY_PART_FORCE", name), [this] { pairs_.forceDeletePartener(); });
    } else if (pairs_.removeApply() == SingleDay::AskedByPlayer) {
      toast(tr("SINGLE_DAY_PART_WAIT", name));
    } else {
      confirm(tr("SINGLE_DAY_PART_ASK", name), [this] { pairs_.removeFellow(); });
    }
  }

  void openRanks() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "single_day_ranks"},
        std::cref(pairs_.getRankInfo), [this](const Value& reply) {
          Ranking ranking = rankingFromReply(reply, "privity", tr("SINGLE_DAY_HEARTS"),
                                             letters::privity(pairs_.details()));
          ranking.decorate = [](LayoutHost& row, const Value& record, int) {
            if (!record.has("fellow_name")) return;
            row.setTexts({{"name_txt",
                           tr("SINGLE_DAY_PAIR", record["player_name"], record["fellow_name"])}});
          };
          return ranking;
        });
  }

  SingleDay& pairs_ = model<SingleDay>();
  std::function<void()> drawPeople_;
  size_t source_ = Suggested;
  Value suggested_ = Value::list();
  int listsAsked_ = 0;  // of suggestions and of found players
  int day_ = 0, today_ = 0;
};
WINDOW(SingleDayWindow)

// -- The ways in, and back

void load(Done done) { model<SingleDay>().load(std::move(done)); }
const Registered<Feature> benches{{.name = "single_day", .load = load}};

const Registered<ReopenAfterBattle> backToTheBenches{
    {.names = {"single_day"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::SingleDay}});
       openFeature("single_day");
     }}};

const OnPush newsOfPairs{
    Push::Notice, NoticeType::SINGLE_DAY, [](const Value& params) {
      SingleDay& pairs = model<SingleDay>();
      pairs.load(doneIfOk(pairs, [news = params["type"].toInt()] {
        withWindow<SingleDayWindow>(
            "single_day", [news](SingleDayWindow& window) { window.handleAlertWindow(news); });
      }));
    }};

}  // namespace
}  // namespace vyn
