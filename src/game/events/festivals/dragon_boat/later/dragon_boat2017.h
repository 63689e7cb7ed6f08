#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/saved_run.h"
#include "game/state/hero/hero.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// The regatta by moonlight: the crew that was saved, the boat that was chosen, and what its pearls
// have bought. A race costs tickets.
class DragonBoat2017 : public EventModel {
 public:
  DragonBoat2017() : EventModel(Activities::DragonBoat2017) {}

  Detail<int> getTimes{*this, "base_info.left_times"};
  Detail<int> dailyTicketNum{*this, "base_info.daily_ticket_num"};
  Detail<Value> getBuyTimes{*this, "buy_limit_info"};  // how often, by the rows of the shop

  // Those of the saved crew who may row; if there are none, Wren.
  std::vector<Ref<Hero>> getTeams() const;

  // The device remembers the boat.
  int getBoatID() const;
  void setBoatID(int boat);

  bool hasShowTip = false;  // the picture that explains the game was seen in this run

  void startBoating(int boat, int tickets, Done done);  // calls `done` only on success
  // Ends the race with this many of its trials passed. What it brings is the player's at once.
  void endBoating(int passed, Done done, Show show = Show::ByCaller);
  SavedRun race{{.event = *this,
                 .place = "race",
                 .name = "moonlight_race",
                 .end = [this](const Value& passed, Done done) {
                   endBoating(passed.toInt(), done, Show::AtOnce);
                 }}};
  // The ids of the crew, joined by "|".
  Request<std::string> saveBoatFormation{
      *this,
      mid::SAVA_BOAT2017_FORMATION,
      {"formation"},
      [this](Ask& ask, const std::string& crew) {
        ask.onOk([this, crew](const Value&) { applyCrew(crew); });
      }};

  std::vector<Goods> goods() const;  // those that the player may see
  void exchange(int goods, Done done);
  Request<> getRankData{*this, mid::DRAGON_BOAT2017_RANK, {}};

 private:
  void applyCrew(const std::string& ids);
};

}  // namespace vyn
