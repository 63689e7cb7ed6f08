#include <map>

#include "base/windows/add_layout.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_list.h"
#include "game/events/specials/jigsaw/jigsaw.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

std::string pictureOfPiece(int place) { return format("windows/jigsaw/piece_%d.png", place); }

// -- The activities

AwardSteps rewardsOfPieces(const ActivityFacts& facts) {
  const int activity = facts.record["table_id"].toInt();
  const ActivityAnniJigsawRewardTable& rewards = jigsaw::rewards(activity);
  AwardSteps steps;
  for (int id : rewards.ids()) {
    const std::vector<int>& places = rewards.pieceIds(id);
    const auto isInPlace = [&](int place) { return jigsaw::isPut(facts["jig_infos"][place - 1]); };
    steps.push_back({.id = id,
                     .text = rewards.desc(id),
                     .gifts = {rewards.gift(id)},
                     .progress = std::ranges::count_if(places, isInPlace),
                     .target = std::ssize(places),
                     .counter = "is_awards." + std::to_string(id)});
  }
  return steps;
}

bool isSomethingWaiting(const ActivityFacts& facts) {
  const int activity = facts.record["table_id"].toInt();
  const auto isReady = [&](const Value& piece) { return jigsaw::isReady(activity, piece); };
  return isOneReady(facts) || std::ranges::any_of(facts["jig_infos"], isReady);
}

std::string piecesInPlace(const Value& details) {
  return tr("JIGSAW_IN_PLACE", std::ranges::count_if(details["jig_infos"], jigsaw::isPut));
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
             .most = std::max<int64_t>(count.most, table.amount(id))};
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
          .isWaiting = isSomethingWaiting,
          .entries = {{.text = "JIGSAW_GO", .feature = window}},
          .status = piecesInPlace};
}
const Registered<Activity> tornMap{pageWith<Activities::Jigsaw>("jigsaw")};
const Registered<Activity> tornPortrait{pageWith<Activities::Jigsaw2>("jigsaw2")};

// -- The picture. What isn't in its place yet lies face down.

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
    choose(firstOpen());
  }

  void loadState(Done loaded) override { jigsaw_.loadInfo(std::move(loaded)); }

  void showState() override {
    for (int place = 1; place <= jigsaw::pieces; ++place) showPiece(place);
    setTexts({{"status", piecesInPlace(jigsaw_.details())}});
    showClaims(*this, {.rows = [this] { return claimsOf(jigsaw_.activity, ""); },
                       .claim = [this](const Claim& row,
                                       Done done) { jigsaw_.claim(row.id, std::move(done)); }});
    choose(chosen_);
  }

  void showPiece(int place) {
    const Value& info = jigsaw_.piece(place);
    const bool isReady = jigsaw_.isReady(place);
    BaseNode& piece = *pieces_[static_cast<size_t>(place - 1)];
    piece.setTexts({{"count", format("%'d/%'d", info["count"], amountOf(place))}});
    piece.setShown({{"back", !jigsaw::isPut(info)},
                    {"count", !jigsaw::isPut(info) && !isReady},
                    {"ready", isReady}});
    const Ref<Node> star = piece.node("ready");
    if (isReady && !star->isActing()) {
      star->run(forever(sequence(scaleTo(0.5, 0.86f), scaleTo(0.5, 1))));
    }
  }

  int64_t amountOf(int place) const {
    return jigsaw::table(jigsaw_.activity).amount(jigsaw_.piece(place)["jigsaw_id"].integer());
  }
  int firstOpen() const {
    for (int place = 1; place < jigsaw::pieces; ++place) {
      if (!jigsaw::isPut(jigsaw_.piece(place))) return place;
    }
    return jigsaw::pieces;
  }

  void choose(int place) {
    chosen_ = place;
    const Value& info = jigsaw_.piece(place);
    const int id = info["jigsaw_id"].toInt();
    setTexts({{"what", jigsaw::table(jigsaw_.activity).desc(id)},
              {"how_far", jigsaw::isPut(info) ? tr("JIGSAW_IS_PUT")
                          : jigsaw_.isReady(place)
                              ? tr("JIGSAW_TAP")
                              : format("%'d/%'d", info["count"], amountOf(place))}});
  }

  void tap(int place) {
    playSound(jigsaw_.isReady(place) ? "jigsaw_put" : "ui_button_click");
    choose(place);
    if (jigsaw_.isReady(place)) jigsaw_.put(jigsaw_.piece(place)["jigsaw_id"].toInt());
  }

  Jigsaw& jigsaw_;
  std::vector<Ref<BaseNode>> pieces_;
  int chosen_ = 1;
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

  // With those that were found while it was open.
  void showState() override {
    found_.merge(jigsaw_.takeFound());
    list("found")->show(found_, [this](LayoutHost& cell, int id) {
      cell.picture("piece")->setPicture(pictureOfPiece(id));
      cell.setTexts({{"desc", jigsaw::table(jigsaw_.activity).desc(id)}});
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
