#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

DragonBoat2017& boats() { return model<DragonBoat2017>(); }
Value savedCrew() { return boats().details()["base_info"]["formation"]; }

const Value before{{"base_info", {{"formation", Value::list({1})}, {"daily_ticket_num", 2}}},
                   {"buy_limit_info", {{"1", 1}}}};

const KeptReply moonlightReplies[] = {
    {"TicketsAfterAStart",
     Activities::DragonBoat2017,
     before,
     mid::START_BOAT2017_FIGHT,
     {{"formation", Value::list({1})}, {"left_times", 7}, {"daily_ticket_num", 3}},
     [] { boats().startBoating(1, 1, {}); },
     [] {
       return Value::list({boats().getTimes(), boats().dailyTicketNum()});
     },
     Value::list({7, 3})},
    {"ARaceThatIsOver",
     Activities::DragonBoat2017,
     {{"race", {{"boat_id", 1}}}},
     mid::GET_ACTIVITY_REWARD,
     {{"awards", Value::list()}},
     [] { boats().endBoating(4, {}); },
     [] { return boats().race.isUnconfirmed(); },
     false},
    {"TheSavedCrew", Activities::DragonBoat2017, before, mid::SAVA_BOAT2017_FORMATION,
     Value::record(), [] { boats().saveBoatFormation("2|5"); }, savedCrew, Value::list({2, 5})},
    {"WhatPearlsHaveBought",
     Activities::DragonBoat2017,
     before,
     mid::DRAGON_BOAT2017_EXCHANGE,
     {{"buy_limit_info", {{"1", 2}}}},
     [] { boats().exchange(1, {}); },
     [] { return boats().getBuyTimes()["1"]; },
     2}};
INSTANTIATE_TEST_SUITE_P(MoonlightRegatta, ReplyKeptTest, testing::ValuesIn(moonlightReplies),
                         nameOfKept);

}  // namespace
}  // namespace vyn
