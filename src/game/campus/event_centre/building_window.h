#pragma once

#include "game/campus/event_centre/event_centre.h"
#include "game/ui/window.h"

namespace vyn {

// The window of one of the event centre's buildings. It runs the upgrade cycle that all of them
// share (offer, countdown, speed-up, cancel, the notice of the new level) on the nodes of the
// layout windows/event_centre/upgrade.
class BuildingWindow : public BaseWindow {
 public:
  // Shows the level and the countdown as the model has them.
  void updateUpgradeTime();

 protected:
  struct Cycle {
    int type;
    // When the time is over, the server is asked and the notice follows. Otherwise the level simply
    // rises, and the notice waits for the next visit.
    bool asksWhenOver = true;
    bool checksCrystalsFirst = false;
    bool offersUpgrade = true;
  };
  explicit BuildingWindow(Cycle cycle) : cycle_(cycle) {}

  // Once, in willOpen().
  void runUpgradeCycle();
  int type() const { return cycle_.type; }
  int lev() const { return building().lev; }
  const EventCentre::Building& building() const { return centre_.building(cycle_.type); }

  virtual int topLevel() const { return tables::eventCentreTable->maxLev(type()); }
  virtual void offerUpgrade();
  // At the beginning, and with each new level.
  virtual void showLevel() {}
  virtual void upgradeConfirmed() {}

  EventCentre& centre_ = model<EventCentre>();

 private:
  void timeIsOver();
  void speedUp();
  void cancel();
  void confirmIfRisen();

  Cycle cycle_;
  std::optional<int> shownLev_;
  int64_t handledEnd_ = 0;
};

// Kinds of money side by side, each with its amount. Replaces what was in the container.
struct AmountRow {
  enum Kind { Gain, Doubled, Cost } kind = Gain;  // a cost is red where the player lacks it
  float align = 0;                                // 0 begins at the left edge, 0.5 is centred
  int item = 0;                                   // comes first
  int64_t itemCount = 0;
};
void showCentreAmounts(Node& container, const CentreAmounts& amounts, const AmountRow& look = {});
bool canAfford(const CentreAmounts& cost);

// Shows what a reply returns as return_res_id and return_res_num.
void showCentreRefund(const Value& reply);

}  // namespace vyn
