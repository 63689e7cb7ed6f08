#pragma once

#include "base/windows/layout_host.h"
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
};

// Milestones and missions. A window with the layout windows/dialogs/claim_list, or any host with a
// list of the cells windows/dialogs/claim, says:
//
//   showClaims(*this, {.rows = [this] { return event_.milestones(); },
//                      .claim = [this](const Claim& row, Done done) { event_.claim(row.id, done);
//                      }});
//
// Layouts of its own may leave out any of the nodes. Texts are the keys of translations.
struct ClaimList {
  std::function<std::vector<Claim>()> rows;  // as they are now; asked again after each claim
  std::function<void(const Claim& row, Done done)> claim;

  std::string ready = "OBTAIN", notYet = "CLAIM_NOT_YET", claimed = "CLAIM_DONE";  // captions
  // Below the target the button is grey, unless it says this or leads somewhere.
  std::string notYetTip = {};
  std::function<void(const Claim& row)> go = {};
  std::string goCaption = "CLAIM_GO";

  bool readyFirst = false;  // and the claimed ones last
  std::string list = "claims";
  std::function<void(LayoutHost& cell, const Claim& row)> decorate = {};  // comes last
  std::function<void()> afterClaim = {};  // once the list is up to date
};
// Again whenever the rows have changed by other means.
void showClaims(LayoutHost& host, ClaimList claims);

}  // namespace vyn
