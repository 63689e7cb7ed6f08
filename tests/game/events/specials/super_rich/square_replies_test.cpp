#include "game/events/specials/super_rich/super_rich.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

SuperRich& square() { return model<SuperRich>(); }
Value stamps() { return square().stamps(); }
Value levelOf(int place) { return square().level(place); }

const Value begun{
    {"base_info", {{"pos", 1}, {"stamps", 100}, {"can_operate", 1}, {"choose_skip", 1}}},
    {"grid_info", Value::list({{{"lev", 0}}, {{"lev", 0}}, {{"lev", 0}}})},
    {"pipe_info", {{"pipe_nums", 0}}},
    {"fight_info", {{"lev", 1}, {"times", 1}}},
    {"mission_info", {{"times", 1}}}};

KeptReply onSquare(const char* name, int mid, Value reply, std::function<void()> ask,
                   std::function<Value()> read, Value then) {
  return {name, Activities::SuperRich, begun,          mid, std::move(reply),
          ask,  std::move(read),       std::move(then)};
}

const KeptReply squareReplies[] = {
    onSquare(
        "TheBoard", mid::MONOPLY_INFO, {{"base_info", {{"stamps", 40}}}},
        [] { square().monoplyInfo(); }, stamps, 40),
    onSquare(
        "AThrow", mid::MONOPLY_DICING, {{"pos", 4}, {"last_dice", 3}, {"total_move", 3}},
        [] { square().monoplyDicing(0); }, [] { return square().pos(); }, 4),
    onSquare(
        "AnEnlargedShop", mid::MONOPLY_OPERATE,
        {{"stamps", 40}, {"pos", 2}, {"grid_info", {{"lev", 1}}}},
        [] { square().monoplyOperate({}, {}); }, [] { return levelOf(2); }, 1),
    onSquare(
        "AnotherPlaceThanThePlayers", mid::MONOPLY_DICING,
        {{"pos", 2}, {"event_pos", 3}, {"event_grid_info", {{"lev", 1}}}},
        [] { square().monoplyDicing(0); }, [] { return levelOf(3); }, 1),
    onSquare(
        "ThePlayersPlaceCountsLast", mid::MONOPLY_DICING,
        {{"pos", 3},
         {"grid_info", {{"lev", 2}}},
         {"event_pos", 3},
         {"event_grid_info", {{"lev", 1}}}},
        [] { square().monoplyDicing(0); }, [] { return levelOf(3); }, 2),
    onSquare(
        "WhatIsFalseIsNotTold", mid::MONOPOLY_SHOP_BUY, {{"stamps", 40}, {"fight_info", false}},
        [] { square().monoplyShopBuy(1, 1); },
        [] {
          return Value::list({square().stamps(), square().fightInfo()["lev"]});
        },
        Value::list({40, 1})),
    onSquare(
        "ANotice", mid::MONOPOLY_SKIP, {{"choose_skip", 0}}, [] { square().monopolySkip(0); },
        [] { return square().chooseSkip(); }, 0),
    onSquare(
        "APipe", mid::MONOPOLY_PIPE_LINK, {{"pipe_nums", 2}}, [] { square().monopolyPipeLink(); },
        [] { return square().pipeInfo()["pipe_nums"]; }, 2),
    onSquare(
        "ACard", mid::MONOPOLY_USE_CARD, {{"can_operate", 0}},
        [] { square().monopolyUseCard(rich::Place::Wheel); }, [] { return square().canOperate(); },
        0),
    onSquare(
        "AnAnsweredLetter", mid::MONOPOLY_FIGHT_WIN, {{"fight_info", {{"lev", 2}, {"times", 0}}}},
        [] { square().monopolyFightWin({}); }, [] { return square().fightInfo()["lev"]; }, 2),
    onSquare(
        "AnErrand", mid::MONOPOLY_MISSION_AWARD, {{"mission_info", {{"times", 0}}}},
        [] { square().monopolyMissionAward(); }, [] { return square().missionInfo()["times"]; }, 0),
};
INSTANTIATE_TEST_SUITE_P(MarketSquare, ReplyKeptTest, testing::ValuesIn(squareReplies), nameOfKept);

}  // namespace
}  // namespace vyn
