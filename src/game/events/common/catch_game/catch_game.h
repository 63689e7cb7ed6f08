#pragma once

#include <string>
#include <vector>

#include "base/registered.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/saved_run.h"
#include "game/ui/dialogs/exchange_shop.h"

namespace vyn {

// A game of skill in which things are caught for points. The model of an event has one as a member,
// and gets with it all the windows around the playing itself (catch_windows.cpp). A run costs a
// ticket or crystals, and after some of them an endless one is free. Points buy goods, and the best
// endless runs are ranked.
class CatchGame {
 public:
  enum Mode { Normal = 1, Unlimit = 2 };  // as `bt_type` on the wire

  struct Setup {
    // Also the prefix of its windows: "gold" has "gold_main", "gold_start", "gold_graphic",
    // "gold_result", "gold_rank" and "gold_shop". It is played in the window `field`.
    std::string name, field;
    std::string record;  // its place in the event's details
    std::string title;   // the key of its name
    struct {
      int start, end, multiply, exchange, rank;
    } requests;
    int ticket, price;  // what a run costs: one of this item, or this many crystals
    // Translations: what is asked and said when there is a ticket, and the rules.
    std::string ticketQuestion, ticketTip, rule, ruleTitle;
    std::string ruleWindow = "new_text_rule";            // shows them
    std::string ruleCaption = "SPRINGLOGIN_RULE_TITLE";  // of the button that opens them
    std::string view, endlessView;                       // pictures of both kinds of run
    // Of the guide. `pictures` and `captions` are followed by the page's number.
    std::string guideTitle, pictures, captions;
    bool hasOnePicture = false;                 // the same one for all pages
    std::string money;                          // the picture of its points
    std::function<std::vector<Goods>()> goods;  // of the shop, without what was bought
    int alsoCounted = 0;                        // an item whose count "reset_num" shows
    bool announcesLevels = false;               // with a text between them, for at most 1.5 seconds
  };
  CatchGame(EventModel& event, Setup setup) : event(event), setup(std::move(setup)) {}

  EventModel& event;
  const Setup setup;
  std::string window(const std::string& which) const { return setup.name + "_" + which; }

  // -- The state

  // 1 while the event's games are open, as the last reply says, or else the calendar. That reply
  // counts until the event enters its next phase.
  int stage() const;
  void applyStage(const Value& reply);
  int challengeTimes() const { return record()["challenge_times"].toInt(); }
  const Value& points() const { return record()["point"]; }  // nothing until the server sends them
  static int runsForFreeOne();
  int unlimitedRuns() const;  // that are free now
  int runsToGo() const;       // until there is one
  int64_t tickets() const;
  Reward priceOfRun() const;  // a ticket, or else crystals
  std::vector<Goods> goods() const;

  // Whether the event ends so soon that nobody could spend a new run's points any more. Where the
  // shop stays open for some days, that doesn't matter.
  static bool isTooLate(int activity, int64_t secondsLeft);

  // -- Runs. Each opens the field in place of an open one, and closes the result of the last.

  void start();  // asks for the price before
  void startUnlimited();
  // The levels cleared count in an endless run only.
  void end(int mode, int score, int levelsCleared, Done done, Show show = Show::ByCaller);
  // The same for the window in which it is played. The result opens on top of that.
  void finish(BaseWindow& field, int mode, int score, int levelsCleared);
  // A run whose end hasn't reached the server is ended with these points before the next one, or
  // when the program comes back.
  void keep(int mode, int score, int levelsCleared) {
    run_.keep(Value::list({mode, score, levelsCleared}));
  }
  void endInterrupted() { run_.endInterrupted(); }

  // Tenfold points, for crystals.
  Request<> multiply{
      event, setup.requests.multiply, {}, grants, [this](const Value& reply) { keep(reply); }};
  Request<int, int> exchange{
      event, setup.requests.exchange, {"idx", "num"}, grants, [this](Ask& ask, int row, int count) {
        countGoods(ask, row, count);
      }};
  Request<> rank{event, setup.requests.rank, {}};
  void openRanks(BaseWindow& asker);  // when the reply is there

  // Keeps the points and runs in a reply, whether to one of these requests or to another one of the
  // event.
  void keep(const Value& reply);

 private:
  const Value& record() const { return event.details()[setup.record]; }
  void change(const std::function<void(Value& record)>& change);
  void countGoods(Ask& ask, int row, int count);
  void askForPrice();
  void begin(Mode mode, bool usesTicket);
  void next(std::function<void()> begin);
  void openField(int mode);
  // The field stays open below its result.
  bool isPlayed() const {
    const WindowManager& windows = WindowManager::get();
    return windows.isWindowOpen(setup.field) && !windows.isWindowOpen(window("result"));
  }

  std::optional<std::pair<EventModel::Phase, int>> toldStage_;
  SavedRun run_{{.event = event,
                 .place = setup.record + ".run",
                 .name = setup.name + "_run",
                 .end =
                     [this](const Value& reached, Done done) {
                       end(reached[0].toInt(), reached[1].toInt(), reached[2].toInt(), done,
                           Show::AtOnce);
                     },
                 .isPlayed = [this] { return isPlayed(); }}};
};

// Tells the windows which game they belong to:
//
//   const Registered<CatchGameOf> gold{
//       {"gold", []() -> CatchGame& { return model<FourthAnniversary>().gold; }}};
struct CatchGameOf {
  std::string_view name;
  CatchGame& (*game)();
};

}  // namespace vyn
