#include "game/events/specials/jigsaw/jigsaw.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_list.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, FoundPiecesGoIntoTheirPlacesAndAWholeRowPays) {
  play("given event 1410, go_home");
  Value& kept = player().edit("activities").edit("1410").edit("details");
  for (int type = 1; type <= 5; ++type) kept.edit("counts").set(std::to_string(type), 60);
  play("activity_page 1410, jigsaw");
  const auto put = [this](int piece) { play("piece_" + std::to_string(piece) + ", wait 0.5"); };
  for (int piece = 1; piece <= 5; ++piece) put(piece);
  EXPECT_EQ(text("jigsaw/status"), tr("JIGSAW_IN_PLACE", 5));

  const int64_t cocoas = held(50001002);
  play("claims[1]/claim, see_awards");
  EXPECT_EQ(held(50001002), cocoas + 5);

  // One that isn't found yet stays where it is, and none is put twice.
  for (int piece : {1, 7, 21}) {
    EXPECT_NE(errorCodeOf(mid::Put_Jigsaw, {{"jigsaw_id", piece}}), 0) << piece;
  }
}

TEST_F(VeteranTest, PiecesThatWerePutAtOnceAreNotAnnouncedAtHome) {
  play("given event 1410, activity_page 1410, jigsaw, prepare fights_for_pieces 1410");
  play(R"(notice JIGSAW_CHANGE {"type": 2, "count": 20})");
  play("piece_5, wait 1, piece_8, wait 1, go_home, wait 3");
  EXPECT_FALSE(isOpen("jigsaw_view"));
}

TEST_F(VeteranTest, OthersWhoFinishAreAnnouncedWhileThePictureIsOpen) {
  play("activity_page 1411, jigsaw2");
  play(R"(push BROCAST_FINISH_JIGSAW {"msg": {"content": "Mo has done it!"}}, wait 2)");
  EXPECT_TRUE(isShown("main_scene_top/broadcast"));
}

struct TornPictureTest : EventRoundTest, testing::WithParamInterface<int> {
  TornPictureTest() : EventRoundTest(GetParam()) {}
  const char* window() const { return GetParam() == Activities::Jigsaw ? "jigsaw" : "jigsaw2"; }
};

TEST_P(TornPictureTest, RowsArePutTogetherAndAForgottenOnePaysAtTheEnd) {
  skipToStart();
  simulateBusyDay();
  play(window() + std::string(", wait 1"));
  for (int piece = 1; piece <= 5; ++piece) play("piece_" + std::to_string(piece) + ", wait 0.5");
  play("claims[1]/claim, see_awards");
  nextDay();
  simulateBusyDay();
  skipToEnd();
  EXPECT_EQ(letters(tables::activities->name(GetParam())), 1);
  skipToNextRound();
  EXPECT_EQ(text("status"), tr("JIGSAW_IN_PLACE", 0));
}
INSTANTIATE_TEST_SUITE_P(, TornPictureTest,
                         testing::Values(Activities::Jigsaw, Activities::Jigsaw2));

const Value torn{{"jig_infos", Value::list({{{"jigsaw_id", 1}, {"count", 5}, {"is_put", 0}}})}};
Value countOfFirst() { return model<Jigsaw>().piece(1)["count"]; }

const KeptReply jigsawReplies[] = {
    {"TheMap",
     Activities::Jigsaw,
     Value::record(),
     mid::Load_Jigsaw_Info,
     {{"details", torn}},
     [] { model<Jigsaw>().loadInfo(); },
     countOfFirst,
     5},
    {"ThePortrait",
     Activities::Jigsaw2,
     Value::record(),
     mid::LOAD_JIGSAW2_INFO,
     {{"details", torn}},
     [] { model<Jigsaw2>().loadInfo(); },
     [] { return model<Jigsaw2>().piece(1)["count"]; },
     5},
    {"APieceInItsPlace", Activities::Jigsaw, torn, mid::Put_Jigsaw, Value::record(),
     [] { model<Jigsaw>().put(1); }, [] { return jigsaw::isPut(model<Jigsaw>().piece(1)); }, true},
    {"ARowThatIsReached",
     Activities::Jigsaw,
     torn,
     mid::Load_Jigsaw_Info,
     {{"details", {{"can_award", Value::list({1})}, {"is_awards", Value::list({0})}}}},
     [] { model<Jigsaw>().loadInfo(); },
     [] { return hasReadyStep(stepsOf(Activities::Jigsaw)); },
     true}};
INSTANTIATE_TEST_SUITE_P(Jigsaw, ReplyKeptTest, testing::ValuesIn(jigsawReplies), nameOfKept);

}  // namespace
}  // namespace vyn
