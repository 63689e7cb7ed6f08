#pragma once

#include "base/windows/layout_host.h"
#include "game/activities/centre/award_step.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/exchange_shop.h"

namespace vyn {

// The steps that a window shows, as they are now; without its name, those of the activity's page.
AwardSteps stepsOf(int activity, const std::string& shop = {});
// The same as rows of a ClaimList. If the server doesn't say whether one was taken, the player may
// try to claim it.
std::vector<Claim> claimsOf(int activity, const std::string& shop);
// The same as a shop:
//
//   openShop(*this, {.title = "REGATTA_SHOP"}, shopOfSteps(activity, "regatta_shop", pearl));
ExchangeShop shopOfSteps(int activity, const std::string& shop, const std::string& money);
// Handles a tap on a step: the player chooses a gift if there is a choice, and confirms the price
// if there is one. Then the step is taken and `done` is called.
void claimStep(int activity, const AwardStep& step, Done done);
// Completes a request that takes a step with its own message. The step's id is `first` plus the
// request's argument. If the reply lacks the awards, they are taken from the step:
//
//   Request<int> buy{*this, mid::REGATTA_BUY, {"id"}, claimsRow(activity, regatta::goods)};
std::function<void(Ask& ask, int row)> claimsRow(int activity, int first = 0);

// Fills the host's list "awards", of the cells windows/activities/centre/award. `changed` is called
// when one was taken or has become due, and has to refill it.
void showAwardList(LayoutHost& host, int activity, const std::function<void()>& changed);
// Brings the first one that can be claimed into view, or else the first that is still to come.
void scrollToOpenAward(CellList& list, int activity);

}  // namespace vyn
