#include "base/tables/item.h"
#include "base/text/format.h"
#include "game/activities/centre/activity.h"
#include "game/activities/draws/draw_tables.h"
#include "names/Activities.h"

namespace vyn {

// The push names the prize by its row.
static const Registered<Activity> contractNews{
    {.id = Activities::Contract, .broadcast = [](const std::string& sentence, const Value& msg) {
       const int prize = tables::activityContract->itemID(msg["table_id"].integer());
       return format(sentence, msg["region"], msg["player_name"], tables::item->name(prize));
     }}};

}  // namespace vyn
