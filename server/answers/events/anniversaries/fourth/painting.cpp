#include <array>

#include "game/events/anniversaries/fourth/painting/painting_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/rank_gift.h"
#include "server/standings.h"
#include "server/veteran.h"

// The painting board. The details keep it as `act_paint`, which the board reads, with some more:
// `shown_since` is when others began to see the player's own drawing, `votes_before` the votes that
// it had by then, and `given_votes` those that the player has given to others.
namespace server {
namespace {

using vyn::Activities, vyn::CellPicture, vyn::mid;
using Cell = CellPicture::Cell;

constexpr int pictures = vyn::FourthAnniPaintingTable::pictures, ownDrawing = pictures + 1;

Value& boardOf(World& world) {
  return activityDetails(world, Activities::FourthAnniversary).edit("act_paint");
}

// -- Votes

// Others vote for a drawing as long as they see it. They come at their own pace, so that hiding and
// showing it again doesn't make them come sooner.
int64_t votesFor(const Value& board, int64_t now) {
  constexpr Crowd voters{.seed = Activities::FourthAnniversary, .perHour = 1};
  const int64_t since = board["shown_since"].integer();
  return board["votes_before"].integer() +
         (since > 0 ? voters.count(now) - voters.count(since) : 0);
}

void countVotes(Value& board, int64_t now) { board.set("vote_num", votesFor(board, now)); }

void setShown(Value& board, bool isShown, int64_t now) {
  board.set("votes_before", votesFor(board, now)).set("shown_since", isShown ? now : 0);
}

// All neighbours paint. A vote from the player makes a painter rise in the ranking.
constexpr int painters = 648;
Standings votesOfAll(const Value& board, double grown = 1) {
  return {.seed = Activities::FourthAnniversary + 1,
          .rivals = painters,
          .best = 200,
          .middle = 14,
          .grown = grown,
          .highestLevel = 100,
          .lowestLevel = 20,
          .field = "vote_num",
          .given = &board["given_votes"]};
}

// Gifts for whole pictures that nobody has taken.
void mailPictures(const Value& board, Value& player) {
  Mail letter{.title = "From the painting board",
              .content = "You finished these pictures, but never picked up their gifts."};
  for (int picture = 1; picture <= pictures && picture < board["stage"].toInt(); ++picture) {
    if (board["is_award"][picture - 1].toInt() != 0) continue;
    letter.unwrap(player, vyn::tables::fourthAnniPaintingGiftTable->getGift(picture));
  }
  sendMailUnlessEmpty(player, letter);
}

const Registered<ServedActivity> paintingBoard{
    {.id = Activities::FourthAnniversary,
     .begin = [](const Value&, World&) -> Value {
       return {{"act_paint",
                {{"stage", 1},
                 {"map", CellPicture().asMasks()},
                 {"is_award", std::vector<int>(pictures)},
                 {"vote_num", 0},
                 {"not_show", 0}}}};
     },
     .newDay = [](Value& details, const Value&,
                  World& world) { countVotes(details.edit("act_paint"), world.now()); },
     .end =
         [](const Value& details, Value& player) {
           const Value& board = details["act_paint"];
           mailPictures(board, player);
           mailRankGift(player, "The painters' ranking", *vyn::tables::fourthAnniPaintingRankTable,
                        votesOfAll(board).rank(board["vote_num"].integer()), "painters' ranking");
         }}};

// -- Other painters. Each shows one of the six pictures in a way of their own.

CellPicture drawingOf(int number) {
  const CellPicture model = vyn::tables::fourthAnniPaintingTable->picture(1 + number % pictures);
  const bool isMirrored = number / pictures % 2 == 1;
  const int shift = number / (2 * pictures) % (CellPicture::colors - 1);
  CellPicture drawing;
  for (int column = 1; column <= CellPicture::columns; ++column) {
    for (int row = 1; row <= CellPicture::rows; ++row) {
      const int color = model[{column, row}];
      const bool isPlain = color == 0 || color == CellPicture::colors;  // empty or black
      const int other = isPlain ? color : (color - 1 + shift) % (CellPicture::colors - 1) + 1;
      drawing.paint({isMirrored ? CellPicture::columns + 1 - column : column, row}, other);
    }
  }
  return drawing;
}

bool hides(int number) { return number % 9 == 4; }

Value entryOf(const Value& person, int64_t votes, bool isHidden) {
  return {{"player_id", person["player_id"]},
          {"player_info", person},
          {"vote_num", votes},
          {"not_show", isHidden ? 1 : 0}};
}

Standings votesNow(const Value& board, World& world) {
  const Value about = activityRecord(world, Activities::FourthAnniversary);
  return votesOfAll(board, elapsedFraction(about["start_time"].integer(),
                                           about["end_time"].integer(), world.now()));
}

// The whole ranking, as entries.
Value rankedPainters(const Value& player, World& world) {
  const Value board = boardOf(world);
  Value entries = Value::list();
  const int64_t own = board["vote_num"].integer();
  for (const Value& person : votesNow(board, world).list(player, own, painters + 1)) {
    const Value& id = person["player_id"];
    const bool isHidden = id == player["player_id"] ? board["not_show"].toInt() == 1
                                                    : hides(numberFromID(id).value_or(0));
    entries.add(entryOf(person, person["vote_num"].integer(), isHidden));
  }
  return entries;
}

// On the first day not everybody has a vote.
Value painter(int number, const Value& ranked) {
  const Value person = neighbour(number);
  for (const Value& entry : ranked) {
    if (entry["player_id"] == person["player_id"]) return entry;
  }
  return entryOf(person, 0, hides(number));
}

// Refuses for an id that no painter has.
int numberOfPainter(const Value& id) {
  const std::optional<int> number = numberFromID(id);
  if (!number || *number >= painters || neighbour(*number)["player_id"].integer() != id.integer()) {
    throw Refusal{notPossible};
  }
  return *number;
}

}  // namespace

ANSWER(mid::FOURTH_ANNI_PAINT_INFO) {
  Value& board = boardOf(world);
  countVotes(board, world.now());
  Value reply = Value::record();
  for (const char* field : {"map", "stage", "is_award", "vote_num", "not_show"}) {
    reply.set(field, board[field]);
  }
  return reply;
}

// -- The six pictures

ANSWER(mid::FOURTH_ANNI_PAINT_BLOCKS) {
  Value& board = boardOf(world);
  const int stage = board["stage"].toInt();
  if (stage > pictures || request["block_ids"].empty()) throw Refusal{notPossible};
  const CellPicture wanted = vyn::tables::fourthAnniPaintingTable->picture(stage);
  CellPicture painted = CellPicture::ofMasks(board["map"]);
  std::vector<Cell> cells;
  std::array<int, CellPicture::colors + 1> used{};
  for (const Value& block : request["block_ids"]) {
    const Cell cell{block["i"].toInt(), block["j"].toInt()};
    if (wanted[cell] == 0 || painted[cell] != 0) throw Refusal{notPossible};
    painted.paint(cell, 1);
    cells.push_back(cell);
    ++used[static_cast<size_t>(wanted[cell])];
  }
  for (int color = 1; color <= CellPicture::colors; ++color) {
    const int count = used[static_cast<size_t>(color)];
    if (count > 0) takeItem(player, vyn::tables::paintingMisc->paintOf(color), count);
  }
  vyn::paintCells(board, cells);
  return Value::record();
}

ANSWER(mid::FOURTH_ANNI_PAINT_AWARD) {
  Value& board = boardOf(world);
  const int picture = request["award_id"].toInt();
  const auto place = static_cast<size_t>(picture - 1);
  if (picture < 1 || picture > pictures || picture >= board["stage"].toInt() ||
      board["is_award"][place].toInt() != 0) {
    throw Refusal{notPossible};
  }
  board.edit("is_award").edit(place) = 1;
  const int gift = vyn::tables::fourthAnniPaintingGiftTable->getGift(picture);
  return {{"awards", grantGift(player, gift)}};
}

// -- The player's own drawing

ANSWER(mid::FOURTH_ANNI_PAINT_SAVE) {
  Value& board = boardOf(world);
  const CellPicture drawing = CellPicture::ofMap(request["map"]);
  if (board["stage"].toInt() != ownDrawing || request["map"] != drawing.asMap()) {
    throw Refusal{notPossible};
  }
  board.set("map", drawing.asMap());
  const bool isShown = board["not_show"].toInt() == 0 && drawing.countPainted() > 0;
  if (isShown != (board["shown_since"].integer() > 0)) setShown(board, isShown, world.now());
  return Value::record();
}

ANSWER(mid::FOURTH_ANNI_PAINT_SET_SHOW) {
  Value& board = boardOf(world);
  const bool isHidden = request["not_show"].toInt() == 1;
  if (board["stage"].toInt() != ownDrawing) throw Refusal{notPossible};
  board.set("not_show", isHidden ? 1 : 0);
  const bool isShown = !isHidden && CellPicture::ofMap(board["map"]).countPainted() > 0;
  if (isShown != (board["shown_since"].integer() > 0)) setShown(board, isShown, world.now());
  return Value::record();
}

// -- Others

ANSWER(mid::FOURTH_ANNI_PAINT_RANK_LIST) {
  Value& board = boardOf(world);
  countVotes(board, world.now());
  const int64_t votes = board["vote_num"].integer();
  Value list = Value::list();
  for (const Value& entry : rankedPainters(player, world)) {
    if (std::ssize(list) < 50) list.add(entry);
  }
  return {{"rank_list", list},
          {"self_rank", {{"rank", votesNow(board, world).rank(votes)}, {"vote_num", votes}}}};
}

// Six visible drawings, different ones each hour.
ANSWER(mid::FOURTH_ANNI_PAINT_VISIT_LIST) {
  const Value ranked = rankedPainters(player, world);
  const auto hour = static_cast<uint64_t>(world.now() / 3600);
  const uint64_t first = mixed(hour, 0), step = 101;  // no number comes twice
  Value list = Value::list();
  for (uint64_t i = 0; i < painters && std::ssize(list) < 6; ++i) {
    const auto number = static_cast<int>((first + i * step) % painters);
    if (!hides(number)) list.add(painter(number, ranked));
  }
  return list;
}

ANSWER(mid::FOURTH_ANNI_PAINT_VISIT) {
  const Value& id = request["visited_player"];
  const Value ranked = rankedPainters(player, world);
  if (id.integer() == player["player_id"].integer()) {
    const Value& board = boardOf(world);
    if (board["stage"].toInt() != ownDrawing) throw Refusal{notPossible};
    return {{"map", board["map"]},
            {"info", entryOf(asOthersSee(player), board["vote_num"].integer(), false)}};
  }
  const int number = numberOfPainter(id);
  if (hides(number)) throw Refusal{notPossible};
  return {{"map", drawingOf(number).asMap()}, {"info", painter(number, ranked)}};
}

ANSWER(mid::FOURTH_ANNI_PAINT_VOTE) {
  Value& board = boardOf(world);
  const Value& id = request["voted_player"];
  const int64_t votes = request["vote_num"].integer();
  if (votes < 1) throw Refusal{notPossible};
  takeItem(player, vyn::tables::paintingMisc->voteTicket, votes);
  if (id.integer() == player["player_id"].integer()) {
    if (board["stage"].toInt() != ownDrawing) throw Refusal{notPossible};
    for (const char* count : {"votes_before", "vote_num"}) {
      board.set(count, board[count].integer() + votes);
    }
  } else {
    const std::string key = neighbour(numberOfPainter(id))["player_id"].text();
    if (!board["given_votes"].isRecord()) board.set("given_votes", Value::record());
    Value& given = board.edit("given_votes");
    given.set(key, given[key].integer() + votes);
  }
  return Value::record();
}

VETERAN(painting_board, Features) {
  std::vector<Gift> things{{vyn::tables::paintingMisc->voteTicket, 12}};
  for (int paint : vyn::tables::paintingMisc->paints) things.push_back({paint, 150});
  grant(player, things);
}

// "given painted 6 5": all but five cells of the sixth picture. "given painted 7": the player's own
// drawing.
PREPARATION(painted) {
  Value& board = boardOf(world);
  const int stage = words[0].toInt();
  board.set("stage", stage).set("map", CellPicture().asMap());
  if (stage == ownDrawing) return;
  CellPicture painted = vyn::tables::fourthAnniPaintingTable->picture(stage);
  int left = words[1].toInt();
  for (int column = 1; column <= CellPicture::columns && left > 0; ++column) {
    for (int row = 1; row <= CellPicture::rows && left > 0; ++row) {
      if (painted[{column, row}] == 0) continue;
      painted.paint({column, row}, 0);
      --left;
    }
  }
  board.set("map", painted.asMasks());
}

}  // namespace server
