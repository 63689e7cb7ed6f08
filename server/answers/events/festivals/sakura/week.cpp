// The small events of the blossom weeks.

#include "game/events/festivals/sakura/week/week_tables.h"
#include "names/Activities.h"
#include "server/answers/activities/draws.h"
#include "server/answers/activities/prize_announcer.h"

namespace server {
namespace {

const Draws signpost{vyn::Activities::Outing};

const Registered<PrizeAnnouncer> soldAtTheStall{
    {.activity = vyn::Activities::SakuraSell, .prize = [](const Crowd::Deed& luck) -> Value {
       const auto& table = *vyn::tables::activitySakuraSell;
       const int last = static_cast<int>(table.ids().size()) - 1;
       return {{"id", table.gift(table.ids()[luck.number(0, last)])},
               {"region_id", luck.person()["region"]}};
     }}};

}  // namespace
}  // namespace server
