#pragma once

#include <span>

#include "base/models/model.h"

namespace vyn {

// What the player has run into on the way: of each kind one adventure at a time, which lasts until
// it is settled or its time is up. The rooms that two of them have are models of their own.
class AdventureEvent : public BaseModel {
 public:
  struct Entry {
    int id = 0;  // its kind
    // {table_id, end_time, special_data, extra_data}, and the `detail` once it was opened. Empty
    // while it is idle.
    Value event_info;
    int64_t endTime() const { return event_info["end_time"].integer(); }
  };
  // One for each kind. Those under way come first, and of them the one that ends soonest.
  std::vector<Entry> adventureEventInfo;

  void initAdventureEventInfos(const Value& response);
  // After a failure all are idle.
  void reloadAdventureEventInfo(Done done);
  void adventureEventOccur(const Value& event);  // {eventId, eventInfo}
  void adventureEventFinish(int eventId) { setInfo(eventId, {}); }

  Value infoOf(int eventId) const;
  int64_t getEndTime(int eventId) const { return infoOf(eventId)["end_time"].integer(); }
  struct Earliest {
    int eventId = -1;
    int64_t time = -1;
  };
  Earliest getStartEarliestTime() const;

  // Whether it is under way, and the player hasn't seen it on the board. The device remembers those
  // that have stood there.
  bool isNew(const Entry& entry) const;
  bool hasNew() const;
  void markSeen(std::span<const Entry> shown);

  // -- Requests

  void getAdventureEventInfo(int eventId, Done done = {});  // the entry keeps the `detail`
  // Both take the offer's row.
  void buyAdventureItem(const Value& offer, Done done = {});
  void buyAdventureCard(const Value& offer, Done done = {});
  void startAdventureBattleFight(const Value& params, Done done = {});

  // -- Notices, which wait until the player is at home

  void onOccurNotice(const Value& params);
  void onFinishNotice(const Value& params);
  void handleAdventureEventOccurNotice();
  void handleAdventureEventFinishNotice();
  // Begins those that have waited, and returns them in the order in which they came.
  Value takeOccurred();

 private:
  void setInfo(int eventId, Value info);
  void sortEvent();

  Value AdventureEventOccurIds;
  Value AdventureEventFinishIds;  // only the last notice
};

}  // namespace vyn
