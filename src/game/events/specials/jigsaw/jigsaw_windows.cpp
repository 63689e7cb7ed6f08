#include <map>

#include "base/pictures/placing.h"
#include "base/text/progress.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/gauge.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_list.h"
#include "game/events/common/row_prizes.h"
#include "game/events/specials/jigsaw/jigsaw.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr Color chosenPiece{0xff, 0xd9, 0x8a}, otherPieces{0x8f, 0x86, 0xc8};

std::string pictureOfPiece(int place) { return format("windows/jigsaw/piece_%d.png", place); }

// -- The activities

AwardSteps rewardsOfPieces(const ActivityFacts& facts) {
  const int activity = facts.record["table_id"].toInt();
  const ActivityAnniJigsawRewardTable& rewards = jigsaw::rewards(activity);
  AwardSteps steps;
  for (int id : rewards.ids()) {
    const std::vector<int>& places = rewards.pieceIds(id);
    const auto isInPlace = [&](int place) { return jigsaw::isPut(facts["jig_infos"][place - 1]); };
    const bool isReached = facts["can_award"][id - 1].toInt() == 1;
    const Value done =
        facts["jig_infos"] ? Value(std::ranges::count_if(places, isInPlace)) : Value();
    steps.push_back({.id = id,
                     .text = rewards.desc(id),
                     .gifts = {rewards.gift(id)},
                     .progress = isReached ? std::ssize(places) : done,
                     .target = std::ssize(places),
                     .counter = "is_awards." + std::to_string(id)});
  }
  return steps;
}

bool isPieceReady(const ActivityFacts& facts) {
  const int activity = facts.record["table_id"].toInt();
  return std::ranges::any_of(facts["jig_infos"], [activity](const Value& piece) {
    return jigsaw::isReady(activity, piece);
  });
}

std::string piecesInPlace(const Value& details) {
  return statusText("JIGSAW_IN_PLACE", countOf(details["jig_infos"], jigsaw::isPut));
}

// One count for each type of its pieces.
template <int activity>
std::vector<ActivityCount> countsOfPieces() {
  const ActivityAnniJigsawTable& table = jigsaw::table(activity);
  std::map<int, ActivityCount> counts;
  for (int id : table.ids()) {
    ActivityCount& count = counts[table.type(id)];
    count = {.place = "counts." + std::to_string(table.type(id)),
             .deed = table.goal.deed(id),
             .kind = table.goal.kind(id),
             .id = table.goal.id(id),
             .max = std::max<int64_t>(count.max, table.amount(id))};
  }
  std::vector<ActivityCount> all;
  for (const auto& [type, count] : counts) all.push_back(count);
  return all;
}

template <int activity>
Activity pageWith(const char* window) {
  return {.id = activity,
          .countsOfTable = countsOfPieces<activity>,
          .steps = rewardsOfPieces,
          .entries = {{.text = "JIGSAW_GO", .feature = window, .hasNews = isPieceReady}},
          .status = piecesInPlace};
}
const Registered<Activity> tornMap{pageWith<Activities::Jigsaw>("jigsaw")};
const Registered<Activity> tornPortrait{pageWith<Activities::Jigsaw2>("jigsaw2")};

// -- The picture. It shines faintly through the pieces that aren't in their places yet. The chosen
// one says what it asks for, and leads there.

class JigsawWindow : public BaseWindow {
 public:
  explicit JigsawWindow(Jigsaw& jigsaw = model<Jigsaw>()) : jigsaw_(jigsaw) {}

 private:
  void willOpen(const Value&) override {
    follow(jigsaw_);
    addTopSidebar(*this, {.title = tables::activities->name(jigsaw_.activity)});
    picture("picture")->setPicture(format("windows/jigsaw/picture_%d.png", jigsaw_.activity));
    const Ref<Node> board = node("board");
    const float side = board->contentSize().width / jigsaw::columns;
    for (int place = 1; place <= jigsaw::pieces; ++place) {
      BaseNode& piece = addLayout(*board, "windows/jigsaw/piece");
      piece.setAnchor(0.5f, 0.5f);
      const auto column = static_cast<float>((place - 1) % jigsaw::columns);
      const auto row = static_cast<float>((place - 1) / jigsaw::columns);
      piece.setPosition((column + 0.5f) * side, board->contentSize().height - (row + 0.5f) * side);
      piece.setName("piece_" + std::to_string(place));
      piece.picture("back")->setPicture(pictureOfPiece(place));
      piece.onTap(piece, [this, place] { tap(place); }, {.sound = "none"});
      pieces_.push_back(Ref(&piece));
    }
    onTap("go", [this] { go(); }, {.sound = "none"});
  }

  void loadState(Done loaded) override { jigsaw_.loadInfo(std::move(loaded)); }

  void showState() override {
    for (int place = 1; place <= jigsaw::pieces; ++place) showPiece(place);
    setTexts({{"status", piecesInPlace(jigsaw_.details())}});
    showRowPrizes(*this, jigsaw_, [this] { return prizes(false); });
    showRowPrizes(
        *this, jigsaw_, [this] { return prizes(true); }, 0.5f, "whole");
    showChosen();
  }

  // The prizes for rows of pieces, or the one for the whole picture.
  std::vector<Claim> prizes(bool ofAll) const {
    std::vector<Claim> rows = claimsOf(jigsaw_.activity, "");
    const ActivityAnniJigsawRewardTable& rewards = jigsaw::rewards(jigsaw_.activity);
    std::erase_if(rows, [&rewards, ofAll](const Claim& row) {
      return (rewards.pieceIds(row.id).size() == jigsaw::pieces) != ofAll;
    });
    return rows;
  }

  void showPiece(int place) {
    const Value& info = jigsaw_.piece(place);
    const bool isReady = jigsaw_.isReady(place);
    BaseNode& piece = *pieces_[static_cast<size_t>(place - 1)];
    piece.setTexts({{"count", progressText(info["count"].integer(), amountOf(place))}});
    piece.picture("task")->setPicture(tables::activityJigsawType->icon(typeOf(place)));
    piece.setShown({{"back", !jigsaw::isPut(info)},
                    {"task", !jigsaw::isPut(info) && !isReady},
                    {"count", !jigsaw::isPut(info) && !isReady},
                    {"ready", isReady}});
    const Ref<Node> star = piece.node("ready");
    if (isReady && !star->isActing()) {
      star->run(forever(sequence(scaleTo(0.5, 0.86f), scaleTo(0.5, 1))));
    }
  }

  int idOf(int place) const { return jigsaw_.piece(place)["jigsaw_id"].toInt(); }
  int typeOf(int place) const { return jigsaw::table(jigsaw_.activity).type(idOf(place)); }
  int64_t amountOf(int place) const { return jigsaw::table(jigsaw_.activity).amount(idOf(place)); }

  // The tapped piece. Before any tap, one that can be put, or else the first that is still open.
  int chosen() const {
    if (chosen_ > 0) return chosen_;
    int open = 1;
    for (int place = jigsaw::pieces; place > 0; --place) {
      if (!jigsaw::isPut(jigsaw_.piece(place))) open = place;
    }
    for (int place = open; place <= jigsaw::pieces; ++place) {
      if (jigsaw_.isReady(place)) return place;
    }
    return open;
  }

  void showChosen() {
    const int place = chosen();
    for (int other = 1; other <= jigsaw::pieces; ++other) {
      BaseNode& piece = *pieces_[static_cast<size_t>(other - 1)];
      piece.setZ(other == place ? 1 : 0);
      piece.setScale(other == place ? 1.06f : 1);
      piece.picture("back")->setColor(other == place ? chosenPiece : otherPieces);
    }
    const Value& info = jigsaw_.piece(place);
    const ActivityJigsawTypeTable& types = *tables::activityJigsawType;
    const bool isPut = jigsaw::isPut(info), isReady = jigsaw_.isReady(place);
    const int64_t amount = amountOf(place), count = std::min(info["count"].integer(), amount);
    picture("what_piece")->setPicture(pictureOfPiece(place));
    picture("what_icon")->setPicture(types.icon(typeOf(place)));
    setTexts({{"what", jigsaw::table(jigsaw_.activity).desc(idOf(place))},
              {"how_far", progressText(isPut ? amount : count, amount)},
              {"note", tr(isPut ? "JIGSAW_IS_PUT" : "JIGSAW_BY_DAYS")},
              {"go", tr(isReady ? "JIGSAW_PUT" : "CLAIM_GO")}});
    node<Gauge>("bar")->setPercent(isPut ? 100
                                         : 100.f * static_cast<float>(count) /
                                               static_cast<float>(std::max<int64_t>(amount, 1)));
    const bool leads = isReady || (!isPut && !types.feature(typeOf(place)).empty());
    setShown({{"go", leads}, {"note", !leads}});
  }

  void tap(int place) {
    if (jigsaw_.isReady(place)) return put(place);
    playSound("ui_button_click");
    chosen_ = place;
    showChosen();
  }

  void go() {
    const int place = chosen();
    if (jigsaw_.isReady(place)) return put(place);
    playSound("ui_button_click");
    openFeature(tables::activityJigsawType->feature(typeOf(place)));
  }

  // Resets the choice too, so that the next piece is chosen.
  void put(int place) {
    playSound("jigsaw_put");
    chosen_ = 0;
    jigsaw_.put(idOf(place), ifOk([this, place] {
                  BaseNode& piece = *pieces_[static_cast<size_t>(place - 1)];
                  addPicture(piece, pictureOfPiece(place), {0.5f, 0.5f}, {72, 72})
                      .run(sequence(fadeOut(0.7), removeSelf()));
                }));
  }

  Jigsaw& jigsaw_;
  std::vector<Ref<BaseNode>> pieces_;
  int chosen_ = 0;  // 0 until the player has tapped one
};
WINDOW(JigsawWindow)
struct Jigsaw2Window : JigsawWindow {
  Jigsaw2Window() : JigsawWindow(model<Jigsaw2>()) {}
};
WINDOW(Jigsaw2Window)

// -- "jigsaw_view" {ids}: pieces that have just been found

class JigsawViewWindow : public BaseWindow {
 public:
  explicit JigsawViewWindow(Jigsaw& jigsaw = model<Jigsaw>()) : jigsaw_(jigsaw) {}

 private:
  void willOpen(const Value& params) override {
    for (int id : params["ids"].integers()) found_.insert(id);
    follow(jigsaw_);
    onTap("go", [this] {
      openFeature(jigsaw_.window);
      close();
    });
  }

  // Adds pieces that were found while the window was open.
  void showState() override {
    found_.merge(jigsaw_.takeFound());
    constexpr int columns = 3;
    constexpr float width = 200, height = 210;
    const int inRow = std::clamp(static_cast<int>(found_.size()), 1, columns);
    list("found")->setColumns(inRow);
    list("found")->setContentSize({width * static_cast<float>(inRow), height});
    list("found")->show(found_, [this](LayoutHost& cell, int id) {
      const ActivityAnniJigsawTable& table = jigsaw::table(jigsaw_.activity);
      cell.picture("piece")->setPicture(pictureOfPiece(id));
      cell.picture("task")->setPicture(tables::activityJigsawType->icon(table.type(id)));
      cell.setTexts({{"desc", table.desc(id)}});
    });
  }

  Jigsaw& jigsaw_;
  std::set<int> found_;
};
WINDOW(JigsawViewWindow)
struct Jigsaw2ViewWindow : JigsawViewWindow {
  Jigsaw2ViewWindow() : JigsawViewWindow(model<Jigsaw2>()) {}
};
WINDOW(Jigsaw2ViewWindow)

}  // namespace
}  // namespace vyn
