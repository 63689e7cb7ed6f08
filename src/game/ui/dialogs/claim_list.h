#pragma once

#include "game/ui/dialogs/ready_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// A reward that the player may take once a number has reached its target.
struct Claim {
  int id = 0;
  std::string text;
  int64_t progress = 0, target = 0;  // without a target no progress is shown
  bool isClaimed = false;
  std::vector<Reward> rewards = {};

  bool isReady() const { return !isClaimed && progress >= target; }
  // For a goal that `isDone` decides, whatever its count says. An unknown count isn't shown.
  void judge(bool isDone, const Value& count);
};

// Milestones and missions. A window of their own opens with
//
//   openClaims(*this, {.title = "REGATTA_GOALS"},
//              {.rows = [this] { return event_.milestones(); },
//               .claim = [this](const Claim& row, Done done) { event_.claim(row.id, done); }});
//
// and showClaims(*this, {...}) fills any host with a list of the cells windows/dialogs/claim. Its
// layout may leave out any of the nodes. Texts are the keys of translations.
struct ClaimList {
  std::function<std::vector<Claim>()> rows;  // called again after each claim
  std::function<void(const Claim& row, Done done)> claim;

  std::string ready = "OBTAIN", notYet = "CLAIM_NOT_YET", claimed = "CLAIM_DONE";  // captions
  // Below the target the button is grey, unless there is this tip or `go`.
  std::string notYetTip = {};
  std::function<void(const Claim& row)> go = {};
  std::string goCaption = "CLAIM_GO";

  bool readyFirst = false;  // and the claimed ones last
  std::string list = "claims";
  std::string empty = {};  // shown without rows, if not the list's own text
  std::function<void(LayoutHost& cell, const Claim& row)> decorate = {};  // called last
  std::function<void()> afterClaim = {};  // once the list is up to date
};
Ref<BaseWindow> openClaims(Object& asker, ReadyFrame frame, ClaimList claims);
// Call it again whenever the rows have changed by other means.
void showClaims(LayoutHost& host, ClaimList claims);

}  // namespace vyn
