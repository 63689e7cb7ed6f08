#pragma once

#include "game/activities/centre/event_model.h"
#include "game/events/common/saved_run.h"
#include "game/events/minigames/fish/fishing/fishing_tables.h"
#include "names/mid.h"

namespace vyn {

// Angling at the pier of the Reef League. What the angler has chosen, learnt and caught is in the
// event's record.
class Fishing : public EventModel {
 public:
  Fishing();

  int64_t chosen(const FishingGear& gear) const;  // its place in the gear's list, from 1
  int item(const FishingGear& gear) const { return gear.item(chosen(gear)); }
  // How many the player has of what stands at a place. The first rod and hook are everybody's.
  int64_t owned(const FishingGear& gear, int64_t place) const;
  FishingLevel level() const;
  int64_t bought(int row) const;  // of the shop
  Detail<bool> isBookClaimed{*this, "is_award"};

  // Casting takes a bait.
  void start(Done done);
  // The reply says which fish it was. It is sold at once.
  void end(bool isLanded, Done done, Show show = Show::ByCaller);
  // Keeps whether a fish was landed. A cast that broke off before has caught nothing.
  SavedRun line{{.event = *this,
                 .place = "cast",
                 .name = "fishing_cast",
                 .end = [this](const Value& isLanded, Done done) {
                   if (isLanded) return end(true, done, Show::AtOnce);
                   done();
                 }}};
  void choose(const FishingGear& gear, int64_t place, Done done);
  void buy(int row, int count, Done done = {});
  Request<> loadBook{
      *this, mid::ACTIVITY_FISHING_COLLECT_INFO, {}, keeps("is_award", "self_collect")};
  Request<> claimBook{*this, mid::ACTIVITY_FISHING_COLLECT_AWARD, {}, grants, [this](const Value&) {
                        activityList().setDetail(activity, "is_award", 1);
                      }};
};

}  // namespace vyn
