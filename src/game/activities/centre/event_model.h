#pragma once

#include "base/time/period.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"

namespace vyn {

// The base of an event's model. What the player has done in the event is in the details of its
// activity's record. The model reads it there, and each request says which fields of its reply
// belong there:
//
//   class Regatta : public EventModel {
//    public:
//     Regatta() : EventModel(Activities::Regatta) {}
//     Detail<int> races{*this, "times"};
//     Request<int> row{*this, mid::DRAGON_BOAT_ROW, {"boat"}, grants, keeps("times", "boat_id")};
//   };
//   MODEL(Regatta)
//
// Its windows follow it, and are redrawn with each change:
//
//   void willOpen(const Value&) override {
//     follow(regatta_);
//     onTap("row", [this] { regatta_.row(boat_); });
//   }
//   void showState() override { setTexts({{"races", regatta_.races()}}); }
class EventModel : public BaseModel {
 public:
  explicit EventModel(int activity) : activity(activity) {}
  void onRegister() override;

  const int activity;  // of Activities

  bool isOpen() const { return activityList().isActivityOpen(activity); }
  Period period() const { return Period::of(record()); }
  // An event is announced, then played. In its last days, players can only claim and spend.
  enum class Phase { Before, Playing, Closing, Over };
  Phase phase() const { return phaseOf(activity); }
  Standing standing() const override { return standingOf(activity); }
  // The same for an event that has no model.
  static Phase phaseOf(int activity);
  // Whether its games are still open tomorrow, so that a new day brings something.
  static bool isPlayedTomorrow(int activity);
  bool isPlayedTomorrow() const { return isPlayedTomorrow(activity); }
  static Standing standingOf(int activity);

  const Value& record() const { return activityList().getActivityInfo(activity); }
  const Value& details() const { return record()["details"]; }

  // Reloads the record: for the loadState() of a window whose data other players change.
  void load(Done done) { activityList().loadSingleActivity(activity, std::move(done)); }
  // Takes an award of the event's page.
  void claim(int award, Done done = {}) {
    activityList().claim(activity, {{"award_id", award}}, std::move(done));
  }

 protected:
  // A field of a reply, and where the details have it, if not at the same place. As a field, ""
  // stands for the whole reply; as a place, for all details that are in the field.
  struct Kept {
    Kept(const char* field) : Kept(field, field) {}
    Kept(const char* field, const char* place) : field(field), place(place) {}
    const char *field, *place;
  };
  // Completes a request: on success, these fields of the reply replace those of the details. What
  // isn't there stays.
  template <class... Fields>
  std::function<void(const Value& reply)> keeps(Fields... fields) {
    return [this, all = std::vector<Kept>{fields...}](const Value& reply) { keep(reply, all); };
  }
  // The same for a request that takes a step of the event with its own message.
  std::function<void(const Value& reply)> claims(int step, int sub = 0) {
    return activityList().claims(activity, step, sub);
  }
  // The same for an award whose number is the first argument: a list of the details has its flag.
  auto ticksOff(const char* flags) {
    return [this, flags](Ask& ask, int award, const auto&...) {
      ask.onOk([this, flag = std::string(flags) + "." + std::to_string(award)](const Value&) {
        activityList().setDetail(activity, flag, 1);
      });
    };
  }
  // For changes that follow from a success without being in the reply.
  void change(const std::function<void(Value& details)>& change) {
    activityList().changeDetails(activity, change);
  }

 private:
  void keep(const Value& reply, const std::vector<Kept>& fields);
};

// A field of an event's details, which may be nested: "base_info.times". It is read at each call,
// and is `otherwise` while nothing is there.
template <class T>
class Detail {
 public:
  Detail(const EventModel& event, const char* place, T otherwise = {})
      : event_(event), place_(place), otherwise_(std::move(otherwise)) {}
  Detail(const Detail&) = delete;

  T operator()() const {
    T value = otherwise_;
    update(value, fieldAt(event_.details(), place_));
    return value;
  }

 private:
  const EventModel& event_;
  const char* place_;
  T otherwise_;
};

}  // namespace vyn
