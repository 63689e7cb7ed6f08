#include "game/events/festivals/new_term/new_terms.h"

#include "base/tables/translation.h"
#include "game/events/common/daily_finds.h"
#include "game/events/festivals/new_term/new_term_tables.h"

namespace vyn {

MODEL(NewTermsModel)

// An item that the recipe takes twice goes twice.
void NewTermsModel::spendMaterials(Ask& ask, int recipe, int count) {
  for (int item : tables::newTermMake->combination(recipe)) ask.spend(item, count);
}

namespace {

// The gifts for ties, charm and new presents. The ids of the latter two come after those of the
// ties.
AwardSteps termGifts(const ActivityFacts& facts) {
  constexpr int ofCharm = 100, ofCollection = 200;
  const Value& own = facts["base_info"];
  AwardSteps steps;
  const NewTermConnectionTable& ties = *tables::newTermConnection;
  for (int id : ties.ids()) {
    steps.push_back({.id = id,
                     .shop = "new_term_ties",
                     .text = tr("NEW_TERM_ROW", ties.giftName(id), ties.giftText(id)),
                     .gifts = {ties.connectionGift(id)},
                     .progress = own["connection"],
                     .target = ties.connection(id),
                     .counter = "connection_gifts." + std::to_string(id)});
  }
  const NewTermCharmTable& charms = *tables::newTermCharm;
  for (int id : charms.ids()) {
    steps.push_back({.id = ofCharm + id,
                     .shop = "new_term_charm",
                     .text = tr("NEW_TERM_ROW", charms.giftName(id), charms.giftText(id)),
                     .gifts = {charms.charmGift(id)},
                     .progress = own["charm"],
                     .target = charms.charm(id),
                     .counter = "charm_gifts." + std::to_string(id)});
  }
  const NewTermCollectionTable& presents = *tables::newTermCollection;
  for (int place = 0; int item : presents.ids()) {
    const std::string key = std::to_string(item);
    steps.push_back({.id = ofCollection + ++place,
                     .shop = "new_term_collection",
                     .text = tr("NEW_TERM_ROW", presents.name(item), presents.text(item)),
                     .gifts = {presents.collectionGift(item)},
                     .progress = std::min<int64_t>(facts["collection_items"][key].integer(), 1),
                     .target = 1,
                     .counter = "got_items." + key});
  }
  return steps;
}

const Registered<Activity> firstBell{
    withDailyFinds({.id = Activities::NewTerms,
                    .details = {{"base_info", {{"charm", 0}, {"connection", 0}}},
                                {"collection_items", Value::record()},
                                {"got_items", Value::record()}},
                    .steps = termGifts,
                    .entries = {{.text = "NEW_TERM_GO", .feature = "new_term"}},
                    .status = [](const Value& details) {
                      const Value& own = details["base_info"];
                      return statusText("NEW_TERM_STATUS", own["connection"], own["charm"]);
                    }})};

}  // namespace
}  // namespace vyn
