#include "game/events/specials/tutor/tutor.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

const Value freshExam{{"campaign_infos", {{"1", {{"challenge_times", 0}}}}}};
const Value satExam{{"challenge_times", 1}};
Value timesSat() { return model<Tutor>().campaignInfo(1)["challenge_times"].toInt(); }

const KeptReply examReplies[] = {{"AllExams",
                                  Activities::Tutor,
                                  Value::record(),
                                  mid::TUTOR_INFO,
                                  {{"campaign_infos", {{"1", satExam}}}},
                                  [] { model<Tutor>().tutorInfo(); },
                                  timesSat,
                                  1},
                                 {"APassedExam",
                                  Activities::Tutor,
                                  freshExam,
                                  mid::TUTOR_END_CAMPAIGN,
                                  {{"campaign_info", satExam}},
                                  [] {
                                    model<Tutor>().tutorEndCampaign({{"campaign_id", 1}});
                                  },
                                  timesSat,
                                  1},
                                 {"AnExamWithOtherHeroes",
                                  Activities::Tutor,
                                  freshExam,
                                  mid::TUTOR_RESET_HERO,
                                  {{"campaign_info", satExam}},
                                  [] { model<Tutor>().tutorResetHero(1); },
                                  timesSat,
                                  1}};
INSTANTIATE_TEST_SUITE_P(Exams, ReplyKeptTest, testing::ValuesIn(examReplies), nameOfKept);

}  // namespace
}  // namespace vyn
