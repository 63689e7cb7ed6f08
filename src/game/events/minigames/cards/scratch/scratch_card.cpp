#include "game/events/minigames/cards/scratch/scratch_card.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"

namespace vyn {

bool ScratchCard::isWhollyScratched() const { return !isInTable(randCardGroup(), 0); }
bool ScratchCard::isUntouched() const { return std::ranges::count(randCardGroup(), 0) == fields; }

int ScratchCard::price() { return nth(tables::misc->scratchCardCost, 1); }
int ScratchCard::changePrice() { return nth(tables::misc->scratchCardCost, 2); }

void ScratchCard::buyLuckyCoins(int offer, Done done) {
  ask(mid::BUY_LUCKY_COINS, {{"id", offer}})
      .onOk([this, offer](const Value&) {
        if (offer == freeOffer) activityList().setDetail(activity, "is_has_free_coin", 0);
      })
      .then(std::move(done));
}

MODEL(ScratchCard)

static const Registered<Activity> scratchAndSee{
    {.id = Activities::ScratchCard,
     .entries = {{.text = "SCRATCH_ENTER",
                  .feature = "scratch_card",
                  .hasNews = [](const ActivityFacts& facts) {
                    return facts["is_has_free_coin"].toInt() == 1;
                  }}}}};

}  // namespace vyn
