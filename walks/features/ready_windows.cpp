// "sample exchange_shop": the windows that features open in one call, with made-up contents.

#include "base/time/calendar.h"
#include "base/windows/toast.h"
#include "game/activities/draws/draw_result.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/dialogs/picture_guide.h"
#include "game/ui/dialogs/rank_window.h"
#include "names/Activities.h"
#include "walks/walk.h"

namespace vyn {
namespace {

constexpr int ticket = 50001013;

void openSampleShop() {
  const std::vector<Goods> goods{
      {.id = 1, .reward = {ticket, 5}, .price = 30, .limit = 2},
      {.id = 2, .reward = {50020001, 10}, .price = 50},
      {.id = 3, .reward = {ticket, 1}, .price = 9, .limit = 0},
      {.id = 4, .reward = {50010011, 1}, .price = 1200, .lock = "From stage 3 on"}};
  openShop(selfPlayer(), {.title = "EXCHANGE", .note = [] { return "Opens again each day"; }},
           {.goods = [goods] { return goods; },
            .money = "crystal",
            .buy = [](const Goods&, int, const Done& done) { done(); }});
}

void openSampleClaims() {
  const std::vector<Claim> rows{{1, "Win three races", 1, 3, false, {{ticket, 5}}},
                                {2, "Win a race", 1, 1, false, {{ticket, 1}, {50020001, 3}}},
                                {3, "Take part", 1, 1, true, {{ticket, 1}}}};
  openClaims(
      selfPlayer(),
      {.title = "OBTAIN", .buttons = {{.caption = "OBTAIN", .action = [] { toast("Taken"); }}}},
      {.rows = [rows] { return rows; }, .claim = [](const Claim&, const Done& done) { done(); }});
}

void openSampleBoard() {
  std::vector<BoardCell> cells;
  for (int id = 1; id <= 12; ++id) {
    cells.push_back({.id = id, .reward = {50010010 + id, id}, .max = 3});
  }
  cells[1].lock = "From level 20 on";
  cells[2].isDone = true;
  cells[3].note = "rare";
  openBoard(selfPlayer(), {.title = "EXCHANGE"},
            {.cells = [cells] { return cells; },
             .min = 2,
             .max = 3,
             .choose = [](const std::vector<int>&, const Done& done) { done(); },
             .preview =
                 [](const std::vector<int>& ids) {
                   return "Chosen: " + std::to_string(ids.size()) + " of 3";
                 }});
}

std::vector<Value> samplePeople() {
  std::vector<Value> people;
  for (int id = 1; id <= 8; ++id) {
    people.push_back({{"player_id", 130000 + id},
                      {"player_name", "Player " + std::to_string(id)},
                      {"lev", 12 * id},
                      {"avatar_id", 10001000 + id}});
  }
  return people;
}

Ranking sampleRanking(size_t board) {
  Value records = Value::list();
  for (const Value& player : samplePeople()) {
    records.add({{"player_info", player}, {"time", 60 + player["lev"].number() / 8}});
  }
  return {.players = board == 2 ? Value::list() : records,
          .person = "player_info",
          .scoreTitle = "Best time",
          .scoreText = [](const Value& record) { return secondsToString(record["time"].number()); },
          .own = {{"rank", board == 0 ? 14 : 0}, {"time", 83}}};
}

void openSampleRanking() {
  openRankings(selfPlayer(), {.title = "RANK"}, {.ranking = sampleRanking});
}

void openSampleRankings() {
  openRankings(selfPlayer(), {.title = "RANK", .note = [] { return "Ends on Sunday"; }},
               {.ranking = sampleRanking, .titles = {"All days", "Monday", "Tuesday"}});
}

void openSamplePeople() {
  const std::vector<Value> people = samplePeople();
  openPeople(selfPlayer(), {.title = "FRIENDS_TITLE"},
             {.people = [people](size_t) { return people; },
              .act =
                  [](const Value&, const Done& done) {
                    toast("Asked");
                    done();
                  },
              .refusal = [](const Value& who) { return who["lev"].toInt() > 50 ? "Asked" : ""; },
              .note = [](const Value& who) { return std::to_string(who["lev"].toInt() * 7); },
              .tabs = {"FRIENDS_TITLE", "GUILD"},
              .search = [](const std::string&, const Done& done) { done(); }});
}

void openSampleGuide() {
  openPictureGuide({.pictures = {"windows/summon/crystal.png", "windows/summon/paper.png"},
                    .captions = {"ACTIVITY_NO_AWARDS", "ACTIVITY_NO_AWARDS"}});
}

void openDrawn(const std::string& window) {
  const Value drawn = Value::list({Value{{"table_id", ticket}, {"item_num", 3}},
                                   Value{{"table_id", 50020001}, {"item_num", 10}},
                                   Value{{"table_id", 50010012}, {"item_num", 1}}});
  openDrawResult(selfPlayer(), {.items = drawn,
                                .text = "You have drawn three times",
                                .again = [window] { openDrawn(window); },
                                .price = {ticket, 3},
                                .window = window});
}

void openSampleCapsule() {
  openWindow("activity_gacha_award",
             {{"awards", Value::list({Value{{"table_id", 50020007}, {"item_num", 5}}})},
              {"table_id", Activities::GaCha}});
}

void openSample(Playthrough& game, Words words) {
  constexpr std::pair<std::string_view, void (*)()> samples[] = {
      {"exchange_shop", openSampleShop},
      {"claim_list", openSampleClaims},
      {"board", openSampleBoard},
      {"ranking", openSampleRanking},
      {"rankings", openSampleRankings},
      {"people_list", openSamplePeople},
      {"picture_guide", openSampleGuide},
      {"capsule", openSampleCapsule},
      {"draw_result", [] { openDrawn("draw_result"); }},
      {"contract_award", [] { openDrawn("activity_contract_award_show"); }},
      {"treasure_award", [] { openDrawn("activity_girls_treasure_award_show"); }}};
  for (const auto& [name, open] : samples) {
    if (name == words[0]) open();
  }
  takeSteps(game, std::vector<std::string>{"wait 0.5"});
}

const Registered<WalkStep> sampleStep{{"sample", openSample, 1}};

}  // namespace
}  // namespace vyn
