#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "names/Activities.h"
#include "names/mid.h"

// Two by Two. Two players are companions for the event's days, and share what its letters ask for.
namespace vyn {

// What both sides know of the letters. The details hold, for the player (self_) and the companion
// (fellow_), an entry of daily_infos for each day: {award_status, missions}, with a mission
// {is_open, task_id, count} for each letter.
namespace letters {

enum Award { NotYet, Ready, Taken };

// Days and letters count from 1. The tasks of a letter: two to choose from, or one for both.
std::vector<int> tasksOf(int day, int letter);
int lettersOn(int day);
// Where the details keep a share in a letter: of "self" or of the "fellow".
std::string placeOf(const char* side, int day, int letter);
int needed(int task);
bool isDone(const Value& share);
bool isDoneByBoth(const Value& details, int day, int letter);
int doneByBoth(const Value& details, int day);  // how many letters
int privity(const Value& details);              // what all letters have brought so far

}  // namespace letters

// self_base_info holds fellow_id, has_new_apply, remove_apply with remove_time, and last_fellow;
// fellow_base_info is the companion's record, and is there only while there is one.
class SingleDay : public EventModel {
 public:
  SingleDay() : EventModel(Activities::SingleDay) {}

  enum Removal { None, AskedByPlayer, AskedByFellow };
  // A companion who stays silent for this long can be left without an answer.
  static constexpr int64_t secondsOfSilence = 3600;
  static constexpr size_t maxApplications = 5;  // at a time
  // What a notice is about.
  enum News { NewApply = 1, Accepted, Refused, ShareDone, AsksToPart, Parted, StaysTogether };

  int day() const { return static_cast<int>(activityList().today(activity)); }
  Detail<int64_t> fellowID{*this, "self_base_info.fellow_id"};
  Detail<int> removeApply{*this, "self_base_info.remove_apply"};
  Detail<int64_t> removeTime{*this, "self_base_info.remove_time"};
  Detail<bool> isApplyRedMarkShow{*this, "self_base_info.has_new_apply"};
  const Value& fellow() const { return details()["fellow_base_info"]; }
  const Value& lastFellow() const { return details()["self_base_info"]["last_fellow"]; }

  // -- Finding somebody. Suggestions and searches reply with a `list`.

  Request<> getRecommendFellows{*this, mid::SINGLE_DAY_RECOMMEND_FELLOWS, {}};
  Request<std::string> searchPlayers{*this, mid::SINGLE_DAY_SEARCH_PLAYERS, {"msg"}};
  Request<Value> applyFellow{*this, mid::SINGLE_DAY_APPLY_FELLOW, {"player_id"}};
  Request<Value> cancelApply{*this, mid::SINGLE_DAY_CANCEL_APPLY, {"player_id"}};
  // The mark of new applications goes only when they are seen.
  Request<bool> getApplyList{
      *this, mid::SINGLE_DAY_GET_APPLY_LIST, {"is_seen"}, [this](Ask& ask, bool isSeen) {
        ask.onOk([this, isSeen](const Value& reply) {
          applyList = reply;
          if (isSeen) activityList().setDetail(activity, "self_base_info.has_new_apply", 0);
        });
      }};
  Value applyList = Value::record();  // those who were asked: send_list; who ask: receive_list
  Request<Value> acceptFellow{
      *this,
      mid::SINGLE_DAY_ACCEPT_FELLOW,
      {"player_id"},
      keeps("fellow_base_info", "self_base_info", "fellow_daily_infos", "self_daily_infos")};
  // Takes the last companion back.
  Request<Value> addPartener{*this, mid::SINGLE_DAY_ADD_PARTENER, {"player_id"}, loadsPair()};

  // -- Parting

  Request<> removeFellow{*this, mid::SINGLE_DAY_REMOVE_FELLOW, {}, keeps("self_base_info")};
  Request<> acceptRemove{
      *this,
      mid::SINGLE_DAY_ACCEPT_REMOVE,
      {},
      keeps("self_base_info", "self_daily_infos"),
      [this](const Value&) { change([](Value& details) { details.remove("fellow_base_info"); }); }};
  Request<> denyRemove{*this, mid::SINGLE_DAY_DENY_REMOVE, {}, keeps("self_base_info")};
  Request<> forceDeletePartener{*this, mid::SINGLE_DAY_FORCE_DELETE_PARTENER, {}, loadsPair()};

  // -- The letters

  Request<int, int> openMission{*this, mid::SINGLE_DAY_OPEN_MISSION, {"day", "index"}, loadsPair()};
  Request<int> selectTask{*this, mid::SINGLE_DAY_SELECT_TASK, {"mission_id"}, loadsPair()};
  // These two send the team, and then the end, of a fight for the letter `mission_id`.
  void startFight(const Value& team, Done done) {
    ask(mid::SINGLE_DAY_START_FIGHT, team).then(std::move(done));
  }
  void fightResult(const Value& record, Done done) {
    ask(mid::SINGLE_DAY_FIGHT_RESULT, record).onOk(loadsPair()).then(std::move(done));
  }
  Request<> getRankInfo{*this, mid::SINGLE_DAY_RANK_INFO, {}};

  // The companion as this device remembers it, so that a parting in the meantime is noticed.
  struct Remembered {
    int64_t round;  // its start
    int64_t fellowID;
    std::string fellowName;
    int removeApply;
  };
  Remembered remembered() const;
  void refreshStateInfo() const;

 private:
  // Only the server knows what such a request changes for both.
  std::function<void(const Value& reply)> loadsPair() {
    return [this](const Value&) { load({}); };
  }
};

}  // namespace vyn
