#include "game/events/anniversaries/fourth/gold/gold_game.h"
#include "game/events/anniversaries/fourth/gold/gold_setup.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/events/common/catch_game.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::Activities;
using vyn::GoldGame;
using vyn::mid;

namespace {

constexpr int spicedCocoa = 50'001'002;

const CatchHost mine{.activity = Activities::FourthAnniversary,
                     .setup = vyn::goldSetup,
                     .isPossible = GoldGame::isPossible,
                     .award = spicedCocoa,
                     .awardNum = 1,
                     .best = 21'000,
                     .middle = 7'000};

const Registered<ServedActivity> prizes{
    {.id = Activities::FourthAnniversary,
     .tell = [](Value& details, const Value&, World&) { mine.hideOwn(details); },
     .run = "mine_info.run",
     .end =
         [](const Value& details, Value& player) {
           const int rank = mine.rank(details);
           if (rank == 0) return;
           const int cocoas = rank <= 10 ? 30 : rank <= 50 ? 20 : 10;
           sendRankPrize(player, "gold mine", rank,
                         {.title = "The gold mine's ranking", .items = {{spicedCocoa, cocoas}}});
         }}};

}  // namespace

ANSWER(mid::FOURTH_ANNIVERSARY_GOLD_START) { return mine.start(request, player, world); }
ANSWER(mid::FOURTH_ANNIVERSARY_GOLD_END) { return mine.end(request, player, world); }
ANSWER(mid::FOURTH_ANNIVERSARY_GOLD_MUL) { return mine.multiply(player, world); }
ANSWER(mid::FOURTH_ANNIVERSARY_GOLD_EXCHANGE) { return mine.exchange(request, player, world); }
ANSWER(mid::FOURTH_ANNIVERSARY_GOLD_RANK) { return mine.ranking(player, world); }

VETERAN(gold_mine, Features) {
  grant(player, {{vyn::goldSetup().ticket, 5}});
  Value& record = activityDetails(world, Activities::FourthAnniversary).edit("mine_info");
  record.set("challenge_times", 6).set("point", 9'000).set("inf_score", 8'200);
}

}  // namespace server
