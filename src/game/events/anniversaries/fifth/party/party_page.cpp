#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "names/Activities.h"

// What the party adds to the event: its button, and what it gives.
namespace vyn {
namespace {

std::string rowOf(const char* list, int row) {
  return std::string("party_info.") + list + "." + std::to_string(row);
}

std::vector<ActivityCount> presentsHad() {
  const FifthAnniPartyGiftTable& presents = *tables::fifthAnniPartyGift;
  std::vector<ActivityCount> counts;
  for (int row : presents.ids()) {
    counts.push_back(
        {.place = rowOf("had", row), .deed = deed::itemGot, .id = presents.itemId(row), .max = 1});
  }
  return counts;
}

AwardSteps prizes(const ActivityFacts& facts) {
  const Value& info = facts["party_info"];
  const FifthAnniPartyAwardTable& awards = *tables::fifthAnniPartyAward;
  AwardSteps steps;
  for (int award : awards.ids()) {
    steps.push_back({.id = party::milestoneSteps + award,
                     .shop = "fifth_anni_party_main",
                     .text = tr("FIFTH_ANNI_PARTY_TEXT_38", award) + ": " +
                             tr("FIFTH_ANNI_PARTY_TEXT_7", awards.sendPoint(award)),
                     .gifts = {awards.giftId(award)},
                     .isOpen = party::isReached(info, award),
                     .counter = rowOf("is_award", award)});
  }
  steps.push_back({.id = party::collectionStep,
                   .shop = "fifth_anni_party_backpack",
                   .text = tr("FIFTH_ANNI_PARTY_TEXT_37"),
                   .gifts = {tables::partyMisc->collectionReward},
                   .isOpen = party::hadAll(info),
                   .counter = "party_info.is_collected"});
  return steps;
}

const Registered<Activity> partyOfPresents{
    {.id = Activities::FifthAnniversary,
     .countsOfTable = presentsHad,
     .steps = prizes,
     .entries = {{.text = "FIFTH_ANNI_GO_PARTY", .feature = "fifth_anni_party_main"}}}};

const Registered<Feature> hall{{.name = "fifth_anni_party_main", .load = [](Done done) {
                                  model<FifthAnniversaryModel>().getInfo(std::move(done));
                                }}};

}  // namespace
}  // namespace vyn
