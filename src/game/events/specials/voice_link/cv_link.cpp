#include "game/events/specials/voice_link/cv_link.h"

#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "game/events/specials/voice_link/voice_tables.h"
#include "names/Activities.h"

namespace vyn {

MODEL(CvLink)

CvLink::CvLink() : EventModel(Activities::CvLink) {}

CvLink::Answer CvLink::answerIn(const Value& details) {
  const Value& base = details["base_info"];
  if (base["is_daily_answer"].toInt() != 1) return {};  // the record may be yesterday's
  const Value record = engine::parseJson(base["record"].text()).value_or(Value());
  return {record["ids"].integers(), record["names"].texts()};
}

int CvLink::Answer::rightOnes() const {
  int count = 0;
  for (size_t i = 0; i < std::min(ids.size(), names.size()); ++i) {
    count += names[i] == tables::activityCvLink->cv(ids[i]);
  }
  return count;
}

namespace {

// The client may still have yesterday's voices.
const Registered<Feature> quiz{{.name = "cv_link", .open = [](const Value&, const Value&) {
                                  CvLink& voices = model<CvLink>();
                                  voices.load(doneIfOk(voices, [] { openWindow("cv_link"); }));
                                }}};

const Registered<Activity> voicesOfTheDay{
    {.id = Activities::CvLink,
     .entries = {{.text = "ACTIVITY_CV_LINK_GO",
                  .feature = "cv_link",
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return hasValue(facts["base_info"]["is_daily_answer"], 0);
                      }},
                 {.text = "ACTIVITY_CV_LINK_WARMUP", .feature = "cv_link_warmup"}},
     .status = [](const Value& details) {
       const Value& isAnswered = details["base_info"]["is_daily_answer"];
       if (isAnswered.isNothing()) return std::string();
       if (hasValue(isAnswered, 0)) return tr("ACTIVITY_CV_LINK_WAITING");
       return tr("ACTIVITY_CV_LINK_ANSWERED", CvLink::answerIn(details).rightOnes());
     }}};

}  // namespace
}  // namespace vyn
